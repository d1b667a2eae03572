"""A small creature with a sword, on which the engine's tests measure. They stay as they are when the characters change."""
import math

from .files import Gltf, write_png
from .shapes import Shape
from .vectors import add, clamp, ease, line, quaternion, sub, times, unit, wave

HEIGHT = 87.82575

# Pictures of the body: for each row of the palette the main colour and that of its marks.
COLORS = {"fur": (92, 164, 214), "light": (246, 240, 222), "ear": (244, 170, 170), "scarf": (222, 84, 74)}
FOLDER = "3d/test/"
ROWS = ("light", "light", "ear", "scarf")


def marked(row, mark=lambda point, part: -1.0):
    """A picture coordinate in a row of the palette; where `mark` is above 0, the colour is that of the row's marks."""
    return lambda point, part: (clamp(0.5 + 0.4 * mark(point, part), 0.02, 0.98), (row + 0.5) / len(ROWS))


# --- The creature

# Name: parent and place in the resting body. Left is +x; the body looks along +z.
BONES = {
    "reference": (None, (0, 0, 0)),
    "_j000": ("reference", (0, 24, 0)),
    "_j002": ("_j000", (0, 37, 0)),
    "_j003": ("_j002", (0, 46, 0)),
    "_j004": ("_j003", (0, 49, 0)),
    "_j006": ("_j002", (10, 42, 0)),
    "_j007": ("_j006", (16, 34.5, 0)),
    "_j100": ("_j007", (20.5, 28, 1)),
    "_j010": ("_j002", (-10, 42, 0)),
    "_j011": ("_j010", (-16, 34.5, 0)),
    "_j101": ("_j011", (-20.5, 28, 1)),
    "_j014": ("_j000", (6.5, 22, 0)),
    "_j015": ("_j014", (7, 13.5, 0.5)),
    "_j016": ("_j015", (7.3, 5, 0)),
    "_j017": ("_j000", (-6.5, 22, 0)),
    "_j018": ("_j017", (-7, 13.5, 0.5)),
    "_j019": ("_j018", (-7.3, 5, 0)),
    "_j020": ("_j004", (10, 74, -1)),
    "_j021": ("_j004", (-10, 74, -1)),
    "_j030": ("_j000", (0, 23, -9)),
    "_j031": ("_j030", (0, 27, -19)),
    "_j200": ("reference", (0, 30, 25)),
    # Its translation and scale are no places: they number the pictures of eyes and mouth.
    "_j201": ("_j004", (0, 49, 0)),
}
HEAD, HEAD_SIZE = (0, 62, 0), (19.5, 16.5, 17)


def add_skeleton(file):
    nodes = {}
    for name, (parent, place) in BONES.items():
        offset = sub(place, BONES[parent][1]) if parent else place
        nodes[name] = file.node(name, nodes.get(parent), offset)
    return nodes


def only(bone):
    return lambda part: ((bone, 1.0),)


def bend(*bones):
    """Weights that go over from bone to bone along a limb, each joint in a soft fold."""

    def weights(part):
        place = part * (len(bones) - 1)
        i = min(int(place), len(bones) - 2)
        share = clamp((place - i - 0.25) * 2)
        return ((bones[i], 1 - share), (bones[i + 1], share))

    return weights


def rounded(radii):
    return [0, radii[0] * 0.75, *radii, radii[-1] * 0.75, 0]


def limb(shape, points, radii, look, weights):
    """A tube with round ends of its own length."""
    path = line(points, len(radii))
    start, end = unit(sub(path[0], path[1])), unit(sub(path[-1], path[-2]))
    path = [add(path[0], times(start, radii[0])), add(path[0], times(start, radii[0] * 0.66)), *path,
            add(path[-1], times(end, radii[-1] * 0.66)), add(path[-1], times(end, radii[-1]))]
    count = len(path)
    shape.tube(path, rounded(radii), look, lambda part: weights(clamp((part * (count - 1) - 2) / (count - 5))))


def body():
    shape = Shape()
    belly = marked(0, lambda p, _: (1 - (p[0] / 8.5) ** 2 - ((p[1] - 29) / 11) ** 2) if p[2] > 0 else -1)
    profile = [(13, 0), (14, 6.5), (17, 10.5), (21, 12.8), (26, 13.6), (31, 13), (36, 11.6), (41, 9.8), (46, 7.6), (50, 5), (51, 0)]
    shape.loft([((0, y, 0), (r, 0, 0), (0, 0, -r * 0.9), bend("_j000", "_j000", "_j002", "_j002")((y - 13) / 38)) for y, r in profile],
               belly, 20)
    face = marked(0, lambda p, _: (1 - (p[0] / 13) ** 2 - ((p[1] - 53.5) / 7.5) ** 2) if p[2] > 0 else -1)
    shape.ball(HEAD, HEAD_SIZE, face, only("_j004"), 24, 14)
    for side, arm, leg, ear in ((1, ("_j006", "_j007", "_j100"), ("_j014", "_j015", "_j016"), "_j020"),
                                (-1, ("_j010", "_j011", "_j101"), ("_j017", "_j018", "_j019"), "_j021")):
        ends = marked(1, lambda _, part: (part - 0.66) * 8)
        limb(shape, [BONES[b][1] for b in arm], [4.2, 4.15, 4.1, 4, 3.9, 4, 4.2, 4.9], ends, bend(*arm))
        limb(shape, [BONES[b][1] for b in leg], [6.2, 6.1, 5.9, 5.5, 5.1, 5, 5, 5], marked(1), bend(*leg))
        shape.ball((7.6 * side, 4, 2.6), (5.6, 4, 8), marked(1, lambda p, _: (p[2] - 3) / 3), only(leg[2]), 12, 7)
        root, tip = BONES[ear][1], (18 * side, HEIGHT, -3)
        inner = marked(2, lambda p, part: min((p[2] - root[2]) / 2 - 0.5, 2 - 5 * abs(part - 0.5)))
        shape.tube(line([add(root, (-2 * side, -5, 0)), add(root, (3 * side, 4, 0)), tip], 8), [0, 5.6, 6.8, 6.9, 6.2, 4.8, 2.6, 0],
                   inner, only(ear), 12, 0.45)
    tail = line([(0, 22, -8), (0, 22, -16), (0, 28, -23), (0, 37, -25), (0, 45, -21)], 10)
    shape.tube(tail, [0, 2.6, 2.8, 3.2, 4, 5, 5.8, 5.4, 3.4, 0], marked(0, lambda _, part: (part - 0.6) * 10), bend("_j030", "_j031", "_j031"))
    ring = []
    for i in range(21):
        angle = 2 * math.pi * i / 20
        outward = (math.sin(angle), 0, math.cos(angle))
        ring.append((add((0, 46, 0), times(outward, 9)), times(outward, 2.4), (0, 2.9, 0), (("_j002", 0.6), ("_j003", 0.4))))
    shape.loft(ring, marked(3), 8)
    limb(shape, [(6, 45, 8.5), (8.5, 37, 12)], [2.4, 2.7, 2.9], marked(3, lambda _, part: (part - 0.75) * 8), only("_j002"))
    return shape


def write_creature():
    folder, code, colors = FOLDER, "mannequin", COLORS
    file = Gltf(HEIGHT)
    nodes = add_skeleton(file)
    names = list(BONES)
    binds = [[1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *times(BONES[name][1], -1), 1] for name in names]
    skin = file.add("skins", {"joints": [nodes[n] for n in names], "inverseBindMatrices": file.values(binds, "f", "MAT4")})
    joints = {name: i for i, name in enumerate(names)}
    file.node("body", mesh=file.mesh(body(), file.material("body_mt", f"{code}.png"), joints), skin=skin)
    file.write(folder + code + ".c3b")

    def palette(x, y):
        row = ROWS[y * len(ROWS) // 64]
        if row == "scarf":
            return (*(colors["scarf"] if x < 32 else colors["light"]), 255)
        return (*(colors["fur"] if x < 32 else colors[row]), 255)

    write_png(folder + code + ".png", 64, 64, palette)


# --- Motions. Each is a function of its progress from 0 to 1 that gives {bone: turn in degrees about x, y, z}; "up", "side"
# and "ahead" move the whole body, "face" numbers the pictures of eyes and mouth.


def both(left, right, turn):
    """The same on both sides."""
    x, y, z = turn
    return {left: (x, y, z), right: (x, -y, -z)}


def arms(upper, lower):
    return {**both("_j006", "_j010", upper), **both("_j007", "_j011", lower)}


def legs(upper, lower):
    foot = -upper - lower
    return {**both("_j014", "_j017", (upper, 0, 0)), **both("_j015", "_j018", (lower, 0, 0)), **both("_j016", "_j019", (foot, 0, 0))}


def idle(t):
    breath = wave(t)
    return {**arms((-12 + 3 * breath, 0, -14 + 3 * breath), (-38 + 4 * wave(t, 1, 0.1), 0, 0)), **legs(-5 + 2 * breath, 10 - 4 * breath),
            "_j002": (2 + 2 * breath, 0, 0), "_j004": (-2 - 2 * wave(t, 1, 0.12), 0, 3 * wave(t, 1, 0.25)),
            "_j030": (0, 16 * wave(t, 2), 0),
            "_j031": (0, 20 * wave(t, 2, -0.15), 0), **both("_j020", "_j021", (0, 0, 4 * wave(t, 1, 0.3))), "up": -0.5 + 0.5 * breath}


def stride(t, swing, bent, lean, arm, hop):
    result = {"_j000": (lean, 6 * wave(t), 0), "_j002": (0, -10 * wave(t), 0), "_j004": (-lean * 0.8, 4 * wave(t), 0),
              "_j030": (0, 14 * wave(t, 1, 0.2), 0), **both("_j020", "_j021", (-lean, 0, 5 * wave(t, 2))),
              "up": hop * abs(wave(t, 1, 0.25)) - 1}
    for shift, thigh, knee, foot, shoulder, elbow, side in ((0, "_j014", "_j015", "_j016", "_j010", "_j011", -1),
                                                            (0.5, "_j017", "_j018", "_j019", "_j006", "_j007", 1)):
        s, lift = wave(t, 1, shift), max(wave(t, 1, shift + 0.25), 0)
        result |= {thigh: (-swing * s - lean, 0, 0), knee: (bent * (0.25 + lift), 0, 0), foot: (-8 + 14 * lift, 0, 0),
                   shoulder: (-arm * s, 0, -18 * side), elbow: (-30 - arm * 0.8, 0, 0)}
    return result


def run(t):
    return stride(t, 46, 70, 16, 48, 5)


def attack(t):
    back, hit, home = ease(t, 0, 0.3), ease(t, 0.34, 0.48), ease(t, 0.65, 1)
    swing = (back - 2.1 * hit) * (1 - home)
    step = hit * (1 - home)
    return {**idle(0), "_j000": (14 * step, 26 * -swing, 0), "_j002": (10 * step, 22 * -swing, 0), "_j004": (-10 * step, 24 * swing, 0),
            "_j010": (-70 * back * (1 - home) - 30 * step - 12, 0, 14 + 60 * back * (1 - hit)),
            "_j011": (-38 - 30 * back * (1 - hit), 0, 0),
            "_j006": (20 * step - 12, 0, -14 + 30 * step), "_j014": (-34 * step - 5, 0, 0), "_j015": (30 * step + 10, 0, 0),
            "_j017": (22 * step - 5, 0, 0),
            "ahead": 22 * step, "up": -2.5 * step - 0.5, "_j030": (0, 30 * swing, 0)}


def hit(t):
    back = ease(t, 0, 0.15) * (1 - ease(t, 0.4, 1))
    return {**idle(0), "_j000": (-16 * back, 0, 0), "_j002": (-14 * back, 12 * back, 0), "_j004": (26 * back, -14 * back, 8 * back),
            **arms((-50 * back - 12, 0, 34 * back - 14), (-60 * back - 38, 0, 0)), **both("_j020", "_j021", (-30 * back, 0, -20 * back)),
            "_j014": (-24 * back - 5, 0, 0), "_j015": (30 * back + 10, 0, 0), "ahead": -9 * back, "up": -0.5 - back, "face": 10}


def fall(t):
    """Backwards, with a little bounce, flat on the back."""
    down = ease(t, 0.1, 0.55) + 0.05 * wave(clamp((t - 0.55) * 4), 0.5)
    return {"_j000": (-88 * min(down, 1.02), 0, 0), "_j004": (16 * down, 0, 10 * ease(t, 0.6, 0.9)),
            **arms((-30 * wave(t * 0.5), 0, 46 * down), (-20 * (1 - down), 0, 0)),
            "_j014": (-26 * wave(clamp(t * 1.2), 0.5) + 4, 0, 8 * down), "_j017": (-34 * wave(clamp(t * 1.2), 0.5) + 2, 0, -10 * down),
            **both("_j020", "_j021", (0, 0, -24 * down)), "_j030": (60 * down, 0, 0),
            "up": -9 * ease(t, 0.1, 0.6) + 6 * wave(clamp(t * 1.8), 0.5), "ahead": -10 * down, "face": 10}


def cheer(t):
    """Two jumps with the arms up, then a proud stand."""
    jump = max(wave(t, 2.5), 0) if t < 0.8 else 0
    crouch = max(-wave(t, 2.5), 0) if t < 0.8 else 0
    up = ease(t, 0, 0.12) * (1 - 0.75 * ease(t, 0.8, 1))
    return {**arms((-20 * up - 10, 0, 100 * up - 12 + 8 * wave(t, 5)), (-24, 0, 18 * up)),
            **legs(-12 * crouch - 18 * jump - 4, 26 * crouch + 34 * jump + 8),
            "_j002": (-6 * up, 0, 0), "_j004": (-10 * up, 0, 8 * wave(t, 2.5, 0.25)), "_j030": (0, 30 * wave(t, 5), 0),
            **both("_j020", "_j021", (0, 0, 16 * jump)),
            "up": 13 * jump - 2.4 * crouch - 0.5, "face": 30}


# Name: function, seconds, keys.
MOTIONS = {"idle": (idle, 2.4, 17), "run": (run, 0.56, 13), "attack": (attack, 1.1, 23), "hit": (hit, 0.7, 13), "fall": (fall, 1.4, 23),
           "win": (cheer, 2.4, 37)}


def write_motion(path, pose, seconds, count):
    file = Gltf(HEIGHT)
    nodes = add_skeleton(file)
    poses = [pose(i / (count - 1)) for i in range(count)]
    tracks = {}
    for name in BONES:
        # A bone that stands still needs no track; the others move from their rest.
        if any(name in p for p in poses):
            tracks[nodes[name], "rotation"] = [quaternion(*p.get(name, (0, 0, 0))) for p in poses]
    hips = BONES["_j000"][1]
    tracks[nodes["_j000"], "translation"] = [add(hips, (p.get("side", 0), p.get("up", 0), p.get("ahead", 0))) for p in poses]
    face = poses[0].get("face", 0)
    tracks[nodes["_j201"], "translation"] = [(0, face, 0)] * 2
    tracks[nodes["_j201"], "scale"] = [(1, face or 1, 1)] * 2
    file.motion(seconds, tracks)
    file.write(path)


def write_weapon():
    """A wooden sword. The hand holds it at the origin, the blade points ahead."""
    folder, code = FOLDER, "sword"
    shape = Shape()

    def part(points, radii, row, flat=1.0):
        shape.tube(points, radii, lambda *_: (0.5, (row + 0.5) / 4), lambda _: (), 8, flat)

    part([(0, 0, z) for z in (-7, -6.9, -6, 4, 4.1)], [0, 1.2, 1.4, 1.2, 0], 0)
    part([(x, 0, 4.5) for x in (-5.5, -5.2, 0, 5.2, 5.5)], [0, 1.4, 1.6, 1.4, 0], 1)
    part([(0, 0, z) for z in (4.5, 4.6, 10, 24, 33, 37)], [0, 2.3, 2.6, 2.8, 2.4, 0], 2, 0.35)
    file = Gltf()
    file.node("weapon", mesh=file.mesh(shape, file.material("weapon_mt", code + ".png")))
    file.write(folder + code + ".c3b")
    colors = ((120, 78, 52), (222, 176, 70), (226, 196, 150), (255, 255, 255))
    write_png(folder + code + ".png", 8, 32, lambda x, y: (*colors[y // 8], 255))


def make():
    write_creature()
    write_weapon()
    for name, motion in MOTIONS.items():
        write_motion(f"{FOLDER}mannequin_{name}.c3b", *motion)

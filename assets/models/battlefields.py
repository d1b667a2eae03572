"""The backgrounds of battles: a clearing to fight in, with things around it, hills and a sky. Their shading is painted on."""
import collections
import json
import math
import random

from .files import Gltf, link, write, write_png
from .shapes import Shape
from .vectors import clamp

# The rows of a background's palette; each runs from its shadow on the left to its light on the right.
ROWS = ("sky", "hill", "leaf", "leaf2", "wood", "stone", "accent", "floor")
Land = collections.namedtuple("Land", "ground speck rows things")


def ink(row, light):
    return (0.03 + 0.94 * clamp(light), (ROWS.index(row) + 0.5) / len(ROWS))


def lit(row, x, radius):
    """Brighter above and on the left."""
    return lambda point, part: ink(row, 0.15 + 0.65 * part - 0.25 * (point[0] - x) / radius)


def no_bones(_):
    return ()


def column(shape, x, z, profile, row, sides=6):
    """`profile`: heights with their radii."""
    widest = max(radius for _, radius in profile)
    shape.loft([((x, y, z), (r, 0, 0), (0, 0, -r), ()) for y, r in profile], lit(row, x, widest), sides)


def blob(shape, x, y, z, radius, height, row):
    shape.ball((x, y, z), (radius, height, radius), lit(row, x, radius), no_bones, 7, 4)


# --- Things, about as large as a person times `s`


def tree(shape, x, z, s):
    column(shape, x, z, [(0, 30 * s), (150 * s, 18 * s)], "wood", 5)
    blob(shape, x, 230 * s, z, 125 * s, 115 * s, "leaf")


def fir(shape, x, z, s):
    column(shape, x, z, [(0, 26 * s), (90 * s, 20 * s)], "wood", 5)
    column(shape, x, z, [(70 * s, 125 * s), (220 * s, 50 * s), (210 * s, 90 * s), (400 * s, 0)], "leaf2")


def old_tree(shape, x, z, s):
    column(shape, x, z, [(0, 110 * s), (60 * s, 66 * s), (480 * s, 48 * s)], "wood", 7)
    blob(shape, x, 560 * s, z, 260 * s, 150 * s, "leaf")


def bush(shape, x, z, s):
    blob(shape, x, 22 * s, z, 62 * s, 46 * s, "leaf2")


def rock(shape, x, z, s):
    column(shape, x, z, [(0, 62 * s), (42 * s, 50 * s), (66 * s, 22 * s), (70 * s, 0)], "stone", 5)


def mushroom(shape, x, z, s):
    column(shape, x, z, [(0, 14 * s), (50 * s, 10 * s)], "floor", 5)
    column(shape, x, z, [(44 * s, 48 * s), (70 * s, 32 * s), (80 * s, 0)], "accent")


def spire(shape, x, z, s):
    column(shape, x, z, [(0, 110 * s), (150 * s, 62 * s), (430 * s, 0)], "stone", 5)


def crystal(shape, x, z, s):
    column(shape, x, z, [(0, 20 * s), (80 * s, 34 * s), (135 * s, 0)], "accent", 4)


def pillar(shape, x, z, s):
    column(shape, x, z, [(0, 60), (30, 60), (32, 40), (300, 36), (302, 56), (330, 56), (331, 0)], "stone", 8)
    column(shape, x, z, [(331, 16), (365, 30), (420, 0)], "accent", 5)


def lantern_post(shape, x, z, s):
    column(shape, x, z, [(0, 10 * s), (190 * s, 8 * s)], "wood", 4)
    blob(shape, x, 225 * s, z, 42 * s, 50 * s, "accent")


DAY = ((214, 236, 246), (88, 160, 232))
WOOD = ((92, 62, 44), (158, 116, 80))
LANDS = {
    "meadow": Land((122, 178, 92), (246, 240, 190), (
        DAY, ((112, 168, 104), (150, 196, 170)), ((52, 122, 70), (150, 206, 100)), ((40, 104, 72), (112, 176, 96)), WOOD,
        ((108, 114, 124), (198, 200, 196)), ((196, 70, 60), (255, 140, 110)), ((122, 178, 92), (206, 184, 132))),
        ((bush, rock, bush), (tree, tree, fir))),
    "forest": Land((62, 112, 78), (150, 186, 110), (
        ((150, 196, 176), (44, 96, 104)), ((50, 96, 76), (86, 140, 124)), ((22, 72, 58), (84, 150, 86)), ((20, 64, 60), (66, 130, 98)),
        ((56, 42, 40), (124, 94, 70)), ((70, 84, 92), (146, 164, 156)), ((186, 84, 44), (255, 196, 96)), ((62, 112, 78), (150, 132, 96))),
        ((mushroom, bush, rock), (old_tree, fir, fir))),
    "volcano": Land((74, 54, 58), (226, 104, 46), (
        ((196, 84, 44), (44, 24, 40)), ((66, 46, 52), (112, 56, 50)), DAY, DAY, WOOD,
        ((40, 30, 40), (128, 92, 88)), ((236, 76, 24), (255, 226, 120)), ((74, 54, 58), (134, 100, 88))),
        ((crystal, rock, rock), (spire,))),
    "roots": Land((52, 62, 58), (110, 214, 190), (
        ((40, 84, 88), (14, 22, 34)), ((34, 44, 48), (52, 74, 74)), ((22, 44, 50), (54, 98, 92)), ((24, 52, 58), (62, 116, 108)),
        ((48, 36, 40), (128, 98, 76)), ((44, 52, 62), (118, 134, 136)), ((30, 150, 150), (176, 255, 226)), ((52, 62, 58), (116, 108, 88))),
        ((), ())),
    "festival": Land((58, 78, 122), (255, 214, 140), (
        ((118, 76, 140), (24, 24, 70)), ((44, 52, 100), (62, 62, 120)), ((130, 70, 130), (240, 156, 192)), ((34, 66, 96), (72, 122, 136)), WOOD,
        ((88, 76, 112), (196, 170, 170)), ((240, 96, 50), (255, 232, 140)), ((110, 90, 120), (204, 170, 146))),
        ((lantern_post, lantern_post, bush), (tree, tree, lantern_post))),
    "arena": Land((126, 172, 100), (170, 204, 130), (
        DAY, ((112, 168, 104), (150, 196, 170)), ((52, 122, 70), (150, 206, 100)), ((40, 104, 72), (112, 176, 96)), WOOD,
        ((140, 134, 132), (240, 232, 214)), ((236, 110, 30), (255, 226, 120)), ((132, 122, 112), (214, 202, 178))),
        ((bush,), (tree, fir))),
}
# Radii of the clearing with the floor's light there: it fades into the ground, or is paved in rings.
TRODDEN = [(0.1, 1), (380, 0.92), (560, 0.7), (700, 0)]
PAVED = [(0.1, 1), (150, 1), (152, 0.45), (170, 0.45), (172, 0.95), (600, 0.85), (602, 0.4), (630, 0.4), (632, 0.8), (760, 0.7), (762, 0), (790, 0)]


def add_rings(shape, radii, place, coordinate):
    """Round the middle, from the inside outwards; `place(radius, k)` gives the k-th point's radius and height."""
    rows = []
    for radius in radii:
        row = []
        for k in range(33):
            r, y = place(radius, k % 32)
            point = (r * math.cos(-math.pi * k / 16), y, r * math.sin(-math.pi * k / 16))
            row.append(shape.point(point, coordinate(point, radius)))
        rows.append(row)
    shape.grid(rows)


def is_in_view(x, z, margin):
    """Between a camera and the fighters: all cameras stand near the long axis."""
    return abs(x) < 620 + margin and -1350 < z < 2200 and not (z < -900 and margin == 0 and abs(x) > 150)


def scatter(shape, makers, count, reach, margin, dice):
    """Most of them behind the enemies, where the player looks."""
    while count:
        angle = dice.gauss(0, 0.28) if count % 3 else dice.uniform(-math.pi, math.pi)
        away = dice.uniform(*reach)
        x, z = away * math.sin(angle), -away * math.cos(angle)
        if not is_in_view(x, z, margin):
            dice.choice(makers)(shape, x, z, dice.uniform(0.8, 1.3))
            count -= 1


def surroundings(seed, paved):
    """The clearing's floor, the hills and the sky."""
    shape = Shape()
    floor = dict(PAVED if paved else TRODDEN)
    wobble = 0 if paved else 0.06
    add_rings(shape, floor, lambda r, k: (r * (1 + wobble * math.sin(k * 1.9 + seed)), 1.5), lambda _, r: ink("floor", floor[r]))
    add_rings(shape, (4200, 5200, 6400), lambda r, k: (r, 620 + 260 * math.sin(k * 2.1 + seed) + 130 * math.sin(k * 5.3) if r == 5200 else -5),
              lambda _, r: ink("hill", r > 4200))
    shape.grid([[shape.point((9000 * math.cos(a) * math.sin(b), 9000 * math.sin(a) - 300, 9000 * math.cos(a) * math.cos(b)), ink("sky", a * 1.6))
                 for b in [-math.pi * k / 8 for k in range(17)]] for a in (0, 0.2, 0.4, 0.7, 1.57)])
    return shape


def things(land, seed, paved):
    dice, shape = random.Random(seed), Shape()
    small, large = land.things
    scatter(shape, small, 14, (900, 1700), 0, dice)
    scatter(shape, large, 24, (1500, 3300), 200, dice)
    if paved:
        for x, z in ((-430, -1000), (430, -1000), (-900, -450), (900, -450), (-900, 450), (900, 450)):
            pillar(shape, x, z, 1)
    return shape


def write_battlefield(path, name, seed, paved=False):
    land, file = LANDS[name], Gltf()
    ground = Shape()
    add_rings(ground, (0.1, 1500, 4400), lambda r, _: (r, 0), lambda p, _: (p[0] / 420, p[2] / 420))
    meshes = {"ground": (ground, "ground.png"), "hills": (surroundings(seed, paved), "palette.png"), "trees": (things(land, seed, paved), "palette.png")}
    for mesh, (shape, picture) in meshes.items():
        index = file.mesh(shape, file.material(mesh + "_mt", picture), normals=False)
        file.node(mesh + "_NOFOG", mesh=index)
    file.write(f"3d/models/bg/{path}.c3b")


def write_pictures(folder, name):
    land, dice = LANDS[name], random.Random(1)
    specks = {(dice.randrange(128), dice.randrange(128)) for _ in range(14)}
    blades = {(x, (y + dy) % 128) for x, y in [(dice.randrange(128), dice.randrange(128)) for _ in range(150)] for dy in range(3)}

    def ground(x, y):
        if (x, y) in specks or (x - 1, y) in specks:
            return (*land.speck, 255)
        patch = math.sin(x * math.pi / 64 + 2 * math.sin(y * math.pi / 64)) * math.sin(y * math.pi / 32)
        return (*(c + round(3 * patch) - 14 * ((x, y) in blades) for c in land.ground), 255)

    def palette(x, y):
        shadow, light = land.rows[y // 4]
        return (*(a + (b - a) * clamp((x - 1) / 29) for a, b in zip(shadow, light)), 255)

    write_png(f"3d/models/bg/{folder}/ground.png", 128, 128, ground)
    write_png(f"3d/models/bg/{folder}/palette.png", 32, 4 * len(ROWS), palette)


def make():
    for folder, name in (("bg_qst01", "meadow"), ("bg_qst02", "forest")):
        write_pictures(folder, name)
        for wave in (1, 2, 3):
            write_battlefield(f"{folder}/{folder}_wave{wave:02}_01", name, wave)
    write_battlefield("bg_qst01/bg_qst01_wave04_01", "meadow", 4, paved=True)

    # The volcano's crystals glow.
    cave = "bg_spc01_02a/bg_spc01_wave{:02}_02a".format
    write_pictures("bg_spc01_02a", "volcano")
    write_battlefield(cave(1), "volcano", 1)
    link(f"3d/models/bg/{cave(2)}.c3b", f"3d/models/bg/{cave(1)}.c3b")
    write_battlefield(cave(3), "volcano", 3, paved=True)
    for wave in (1, 2, 3):
        bloom = {"blurSize": 0.006, "intensity": 0.4, "threshold": [0.7, 0.7, 0.7]}
        write(f"3d/models/bg/{cave(wave)}.ban", (json.dumps({"bloom": bloom}) + "\n").encode())

    # The cave of roots has the shapes of the forest and of the volcano's hall, in colours of its own.
    write_pictures("bg_spc02_02a", "roots")
    for wave, shapes in enumerate(("bg_qst02/bg_qst02_wave01_01", "bg_qst02/bg_qst02_wave02_01", cave(3)), 1):
        link(f"3d/models/bg/bg_spc02_02a/bg_spc02_wave{wave:02}_02a.c3b", f"3d/models/bg/{shapes}.c3b")

    # The mine lies in the same rock.
    for picture in ("ground.png", "palette.png"):
        link(f"3d/models/bg/bg_evt050/{picture}", f"3d/models/bg/bg_spc01_02a/{picture}")
    for wave in (1, 2):
        link(f"3d/models/bg/bg_evt050/bg_evt050_wave{wave:02}_01.c3b", f"3d/models/bg/{cave(1)}.c3b")

    square = "bg_evt010/bg_evt010_wave{:02}_01".format
    write_pictures("bg_evt010", "festival")
    write_battlefield(square(1), "festival", 2, paved=True)
    for wave in (2, 3):
        link(f"3d/models/bg/{square(wave)}.c3b", f"3d/models/bg/{square(1)}.c3b")

    write_pictures("bg_arn01", "arena")
    write_battlefield("bg_arn01/bg_arn01_01", "arena", 5, paved=True)

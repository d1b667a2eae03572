"""What is held or stands about. A hand holds a thing at its origin, and its far end points along +z."""
import math

from .figure import Figure, bands, between, darker, fade, lighter
from .files import Gltf
from .vectors import ease, quaternion, wave

GOLD, WOOD, GRIP, IRON, STEEL = "#f2c14e", "#b9854e", "#5c3c30", "#5c6478", "#dfe8f2"
# Turns what is made upright so that it points ahead.
AHEAD = (90, 0, 0)


def rod(figure, start, end, radius, paint):
    figure.lathe([(start, radius * 0.6), (start + 0.6, radius), (end - 0.6, radius), (end, radius * 0.6)], paint, turn=AHEAD, sides=8)


def sword(length, width, paint, guard=GOLD, curve=0.0):
    figure = Figure()
    rod(figure, -9, 7, 1.9, GRIP)
    figure.ball((0, 0, -10), (2.8,) * 3, guard, sides=6)
    figure.ball((0, 0, 7), (2.8, width + 4, 2.2), guard, sides=8, square=0.8)
    path = [(0, curve * t * t, 8 + length * t) for t in (0, 0.25, 0.5, 0.75, 0.88, 1)]
    figure.tube(path, [width * share for share in (0.8, 0.9, 1, 1, 0.8, 0)], paint, sides=4, flat=0.3, facing=(1, 0, 0))
    return figure


def staff(length, paint=WOOD):
    figure = Figure()
    rod(figure, -length * 0.42, length * 0.58, 1.8, paint)
    return figure, length * 0.58


def orb_staff(color, ring):
    figure, top = staff(104, lighter(WOOD))
    figure.ball((0, 0, top + 10), (6.5,) * 3, fade("#ffffff", color, darker(color)))
    figure.hoop((0, 0, top + 10), 11, 1.5, ring)
    for side in (-1, 1):
        figure.tube([(2 * side, 0, top - 2), (14 * side, 0, top + 2), (22 * side, 0, top + 14)], (1, 4, 0), ring, None, 5, 6, 0.4, (0, 1, 0))
    return figure


def hammer(length, size, paint):
    figure = Figure()
    rod(figure, -14, length, 2, WOOD)
    figure.lathe([(-1.5 * size, size * 0.8), (-1.4 * size, size), (1.4 * size, size), (1.5 * size, size * 0.8)],
                 bands(GOLD, 0.2, paint, 0.8, GOLD), at=(0, 0, length), sides=10)
    return figure


def lantern():
    figure = Figure()
    figure.hoop((0, -4, 0), 4.5, 0.8, GOLD, turn=AHEAD, rings=9)
    figure.lathe([(-8, 2), (-11, 6.5), (-13, 7), (-17, 8), (-22, 6.6), (-25, 5)], bands("#b8322c", 0.34, "#ffe9a0", 0.84, "#b8322c"), sides=8)
    return figure


def banner():
    """It stands on the ground beside its owner."""
    figure = Figure()
    figure.lathe([(190, 0.2), (180, 4), (176, 1.8), (0, 1.8)], bands(GOLD, 0.08, WOOD), at=(52, 0, -16), sides=6)
    figure.tube([(53, 152, -16), (74, 149, -22), (94, 152, -14), (114, 146, -20)], (20, 17, 10, 0), fade("#cf3a32", "#ffb052"), rings=7, flat=0.08)
    return figure


def shield():
    figure = Figure()
    figure.lathe([(4, 22), (7, 22), (9, 18), (12, 6), (15, 3)], bands(STEEL, 0.3, "#3b74b8", 0.8, GOLD), turn=AHEAD)
    return figure


def flute():
    figure = Figure()
    rod(figure, -14, 40, 1.9, bands("#bfe08a", 0.3, "#4f8f48", 0.35, "#bfe08a", 0.7, "#4f8f48", 0.75, "#bfe08a"))
    figure.tube([(0, 0, 36), (6, 0, 44), (14, 0, 48)], (0.5, 4, 0), "#5fb455", None, 5, 6, 0.3, (0, 1, 0))
    return figure


def stone_fist():
    figure = Figure()
    figure.ball((0, 0, 1), (10, 10, 11), fade("#c4bcb0", "#857e78"), sides=8, square=0.65)
    return figure


def hoe():
    figure, top = staff(100)
    figure.ball((0, -9, top - 2), (8, 12, 1.6), fade(IRON, STEEL), sides=8, square=0.5)
    return figure


def book():
    figure = Figure()
    figure.ball((0, 0, 7), (10, 3.8, 13), bands("#7a3a58", 0.4, "#fff6dc", 0.6, "#7a3a58"), sides=12, square=0.3)
    return figure


def axe():
    figure, top = staff(96, GRIP)
    for side in (-1, 1):
        figure.tube([(0, 0, top - 12), (0, 12 * side, top - 12), (0, 25 * side, top - 12)], (6, 10, 19, 12), fade(IRON, IRON, "#ff8a6a"), None, 5, 6, 0.16, (1, 0, 0))
    return figure


def horn():
    figure = Figure()
    figure.lathe([(-6, 2.4), (8, 3.4), (26, 11), (26.5, 10), (14, 3)], bands("#d83a4a", 0.5, "#ffffff"), turn=AHEAD, sides=10)
    return figure


def umbrella():
    figure = Figure()
    rod(figure, -10, 76, 1.3, GRIP)
    figure.lathe([(70, 1.6), (44, 5.4), (16, 8.5)], bands("#2f7f78", 0.8, "#c8f0e8"), turn=AHEAD, sides=12, folds=0.3)
    return figure


def dumbbell():
    figure = Figure()
    rod(figure, -10, 10, 1.8, STEEL)
    for side in (-1, 1):
        figure.ball((0, 0, 12 * side), (8, 8, 5.5), IRON, square=0.7)
    return figure


def dummy():
    figure = Figure({"reference": (None, (0, 0, 0)), "post": ("reference", (0, 6, 0))})
    straw, bending = "#e6c470", between("reference", "post", 4, 30)
    figure.lathe([(12, 16), (9, 24), (0, 26)], "#8f8a84", "reference", sides=10)
    figure.lathe([(110, 4.5), (30, 4.5), (4, 4.5)], WOOD, bending, sides=8)
    figure.lathe([(108, 12), (100, 20), (80, 21), (58, 19), (42, 24)], bands(straw, 0.16, "#b8502e", 0.22, straw, 0.72, "#b8502e", 0.78, straw), "post", folds=0.1)
    figure.tube([(-42, 96, 0), (42, 96, 0)], (4, 4), WOOD, "post")
    figure.ball((0, 124, 0), (19, 18, 18), bands("#f6e8c4", 0.34, "#d8432f", 0.46, "#f6e8c4"), "post", sides=12)
    for side in (-1, 1):
        figure.lathe([(0, 14), (2, 14), (2.6, 1)], bands("#d8432f", 0.36, "#ffffff", 0.68, "#d8432f"), "post", (0, 78, 20 * side), (90 * side, 0, 0))
        figure.ball((7 * side, 121, 16.5), (2.2, 3, 1.5), "#35222e", "post", sides=6)
    return figure


ROPE_SPAN, ROPE_REACH = 64, 70


def rope():
    """From the right hand to the left one, hanging down."""
    figure = Figure()
    angles = [i * math.pi / 12 for i in range(13)]
    path = [(ROPE_SPAN / 2 - math.cos(a) * (ROPE_SPAN / 2 + 12 * math.sin(a)), -ROPE_REACH * math.sin(a), 0) for a in angles]
    figure.tube(path, (1.5, 1.5), bands(WOOD, 0.06, "#f0583c", 0.94, WOOD), rings=19, sides=5)
    return figure


PROPS = {
    "wp000005": lambda: hammer(48, 10, IRON),
    "wp001001": lambda: sword(58, 5, fade("#ff7a3a", "#ffd070", "#fff8e0")),
    "wp001002": lantern, "wp001003": banner, "wp002001": shield, "wp003001": flute, "wp004001": stone_fist,
    "wp005001": lambda: sword(30, 4, STEEL, "#3f9c68"),
    "wp006001": lambda: orb_staff("#5fc0f8", "#7fd0a0"),
    "wp007001": lambda: sword(42, 5.5, fade(STEEL, "#fff0c0"), curve=14),
    "wp008001": horn,
    "wp012001": lambda: sword(62, 6.5, fade("#aab6c8", STEEL), IRON),
    "wp012002": umbrella,
    "wp014001": lambda: sword(68, 2.8, STEEL, IRON, 7),
    "wp015001": lambda: hammer(30, 6, GRIP),
    "wp025001": hoe,
    "wp038001": lambda: sword(66, 2.6, fade("#48c0d8", "#e8ffff"), STEEL),
    "wp038002": book, "wp039001": axe,
    "wp040001": lambda: orb_staff("#7fe8c0", GOLD),
    "gm001001": dumbbell, "gm002001": dummy,
    "gm003001": lambda: sword(56, 3.4, lighter(WOOD), GRIP, 4),
    "gm004001": lambda: sword(18, 3.6, STEEL, "#d8432f"),
    "gm005001": rope,
}
SKIP_SECONDS = 0.6


def model_path(code):
    return f"3d/models/chara/{code}/{code}.c3b"


def write_rope_motion(name, seconds, turn):
    """`turn(t)` is in degrees from hanging down. Over the head the rope stretches."""
    file = Gltf()
    node = file.node("body")
    turns = [turn(i / 16) for i in range(17)]
    file.motion(seconds, {(node, "rotation"): [quaternion(x) for x in turns],
                          (node, "scale"): [(1, 1.22 - 0.22 * math.cos(math.radians(x)), 1) for x in turns]})
    file.write(f"3d/anim/training/gm005001_tr04_{name}.c3b")


def write_dummy_motion():
    file = Gltf()
    sway = [(-26 * wave(i / 20, 2.5) * (1 - i / 20) ** 2, 0, 10 * wave(i / 20, 2) * (1 - i / 20)) for i in range(21)]
    file.motion(0.9, {(file.node("post"), "rotation"): [quaternion(*turn) for turn in sway]})
    file.write("3d/anim/training/gm002001_damage.c3b")


def make():
    for code, prop in PROPS.items():
        prop().write(model_path(code))
    write_dummy_motion()
    write_rope_motion("idle_lp", 2, lambda t: 20 + 4 * wave(t))
    write_rope_motion("training_st", SKIP_SECONDS, lambda t: 20 + 340 * t ** 1.5)
    write_rope_motion("training_lp", SKIP_SECONDS, lambda t: 360 * t)
    write_rope_motion("training_ed", 1.0, lambda t: 380 * ease(t, -0.3, 0.7) if t else 0)
    write_rope_motion("tire", 1.2, lambda t: -50 + 3 * wave(t))

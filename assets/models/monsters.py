"""The monsters. Their bones have the same names and lie where the body wants them."""
import math
from dataclasses import dataclass

import numpy as np

from .faces import Face, add_patches
from .figure import Figure, bands, darker, fade, lighter
from .people import BASE_HEIGHT, BONES, CHEST, FACE, HEAD, HIPS, NECK

# By side. Wings and forelegs are arms.
ARM, LEG, TAIL = {1: "_j100", -1: "_j101"}, {1: "_j016", -1: "_j019"}, "_j030"
SIDES = (-1, 1)
FLAME = fade("#ff6a2a", "#ffa530", "#ffe680")
LEAF, MOSS, BARK, CREAM = "#5fb455", "#7cc063", "#8a6242", "#fff3d8"


def skeleton(hips, head, arm, leg, tail):
    bones = {"reference": (None, (0, 0, 0)), HIPS: ("reference", (0, hips, 0)), CHEST: (HIPS, (0, hips * 1.15, 0)), NECK: (CHEST, head),
             HEAD: (NECK, head), FACE: (HEAD, head), TAIL: (HIPS, tail), "_j200": ("reference", (0, hips, hips))}
    for side in SIDES:
        bones[ARM[side]] = (CHEST, np.multiply(arm, (side, 1, 1)))
        bones[LEG[side]] = (HIPS, np.multiply(leg, (side, 1, 1)))
    return Figure(bones, hips / BONES[HIPS][1][1] * BASE_HEIGHT)


def add_head(figure, at, size, paint, eye_height, face_size, bone=HEAD):
    def surface(x, y):
        depth = 1 - (x / size[0]) ** 2 - ((y - at[1]) / size[1]) ** 2
        return x, y, at[2] + size[2] * math.sqrt(max(depth, 0)) + 0.6

    figure.ball(at, size, paint, bone, sides=22)
    add_patches(figure, eye_height, face_size, surface, bone)


def add_flame(figure, root, height, bone, lean=0.0):
    x, y, z = root
    path = [root, (x + lean * 0.5 + height * 0.08, y + height * 0.4, z - 2), (x + lean - height * 0.06, y + height * 0.75, z - 5), (x + lean + height * 0.1, y + height, z - 8)]
    figure.tube(path, np.multiply((0.22, 0.3, 0.16, 0), height), FLAME, bone, 7)


def add_flower(figure, at, size, color, bone):
    for petal in range(5):
        angle = petal * 2 * math.pi / 5
        figure.ball(np.add(at, (size * math.cos(angle), size * math.sin(angle), 0)), (size * 0.8, size * 0.8, size * 0.4), color, bone, sides=6)
    figure.ball(np.add(at, (0, 0, size * 0.4)), (size * 0.55,) * 3, "#ffd84e", bone, sides=6)


def blob(paint, limbs):
    figure = skeleton(40, (0, 42, 0), (38, 40, 8), (20, 10, 8), (0, 70, 0))
    add_head(figure, (0, 42, 0), (47, 39, 43), paint, 46, 1.35, HIPS)
    for side in SIDES:
        figure.ball((46 * side, 34, 12), (11, 8, 8), limbs, ARM[side], (0, 0, -30 * side))
        figure.ball((21 * side, 6, 16), (12, 7, 15), limbs, LEG[side])
    return figure


def ember():
    figure = blob(fade("#ff7a30", "#ff9a45", "#ffcf80", "#ffe9b5"), "#e8562c")
    for root, height, lean in (((0, 66, 0), 66, 0), ((-24, 62, -4), 42, -16), ((24, 62, -4), 46, 14), ((0, 56, -26), 40, 0)):
        add_flame(figure, root, height, TAIL, lean)
    return figure


def dewdrop():
    figure = blob(fade("#58b4f2", "#7fd0fa", "#c4efff", "#e8fbff"), "#3f97e0")
    figure.tube([(0, 62, 0), (0, 84, -2), (5, 102, -4), (16, 112, -5)], (32, 17, 7, 0), fade("#58b4f2", "#a8e4ff"), TAIL, 8, 14)
    figure.tube([(50, 20, 18), (50, 80, 14), (36, 126, 4)], (1.8, 1.8), LEAF, ARM[1], 6, 5)
    figure.lathe([(8, 2), (5, 22), (-3, 38), (-4, 36), (2, 4)], fade(lighter(LEAF), LEAF, darker(LEAF)), ARM[1], (34, 124, 4), (-14, 0, 16), 16, 0.12)
    return figure


def kegare():
    figure = blob(fade("#4a3468", "#6a4a92", "#8a68b0"), "#35244d")
    for side in SIDES:
        figure.tube([(20 * side, 68, 4), (36 * side, 88, 4), (30 * side, 108, 8)], (11, 8, 0), fade("#35244d", "#d070e8"), TAIL, 6)
    return figure


def bird():
    green, pale = "#5cc48a", "#d9f7c8"
    figure = skeleton(70, (0, 84, 4), (24, 80, 0), (11, 48, 2), (0, 60, -22))
    figure.ball((0, 68, 0), (28, 28, 29), fade(green, green, pale), HIPS, sides=14)
    figure.ball((0, 66, 13), (20, 21, 19), CREAM, HIPS)
    add_head(figure, (0, 106, 8), (31, 27, 28), fade(green, lighter(green), pale), 108, 1.0)
    figure.tube([(0, 100, 32), (0, 99, 42), (0, 95, 51)], (7, 5, 0), "#ffb63d", HEAD, 4, 8, 0.7, (0, 1, 0))
    for i in (-1, 0, 1):
        figure.tube([(i * 3, 128, 12), (i * 9, 146 - abs(i) * 4, 6), (i * 16, 156 - abs(i) * 8, -12)], (2, 6, 5, 0), fade(green, "#ffe56a"), HEAD, 6, 6, 0.5)
        figure.tube([(i * 4, 60, -22), (i * 16, 56, -52), (i * 30, 72, -80)], (3, 8, 9, 0), bands(green, 0.7, "#ffe56a"), TAIL, 7, 6, 0.3, (0, 1, 0))
    for side in SIDES:
        for i in range(4):
            path = [(22 * side, 80, 0), ((50 - i * 3) * side, 96 - i * 11, -3 - i), ((88 - i * 9) * side, 112 - i * 21, -8 - i * 2)]
            figure.tube(path, (5, 9, 8, 0), fade(green, green, pale), ARM[side], 6, 6, 0.3)
        figure.tube([(11 * side, 48, 2), (12 * side, 32, 4)], (2.4, 2), "#ffb63d", LEG[side], sides=5)
        figure.ball((12 * side, 30, 7), (5, 3, 7), "#ffb63d", LEG[side], sides=6)
    return figure


def turtle():
    hide, stone = "#d9bd72", "#8f8a84"
    figure = skeleton(44, (0, 46, 44), (38, 34, 30), (38, 34, -32), (0, 30, -54))
    figure.lathe([(92, 10), (86, 30), (70, 47), (48, 56), (38, 58), (36, 63), (29, 62), (24, 44)], bands(MOSS, 0.34, stone, 0.64, "#6b6560", 0.8, CREAM), HIPS, (0, 0, -6), sides=16)
    for i in range(8):
        angle = i * math.pi / 4 + 0.4
        figure.ball((48 * math.sin(angle), 58, 48 * math.cos(angle) - 6), (15, 13, 8), lighter(stone, 0.2), HIPS, (-24, math.degrees(angle), 0), 6, 0.7)
    figure.tube([(-8, 86, -12), (-12, 106, -12), (-6, 122, -14)], (6, 4, 3), BARK, HIPS, 4, 6)
    for at, size in (((-6, 128, -14), 19), ((-22, 117, -10), 13), ((11, 118, -16), 13)):
        figure.ball(at, (size, size * 0.72, size), fade(lighter(LEAF), LEAF), HIPS, sides=8)
    for at, color in (((22, 90, 14), "#ff9ab8"), ((-22, 88, 20), "#ffffff")):
        add_flower(figure, at, 5, color, HIPS)
    figure.tube([(0, 38, 34), (0, 50, 62)], (16, 15), hide, NECK)
    add_head(figure, (0, 58, 70), (29, 25, 26), fade(hide, hide, CREAM), 61, 0.95)
    for side in SIDES:
        for z, bone in ((30, ARM[side]), (-34, LEG[side])):
            figure.tube([(38 * side, 36, z), (44 * side, 16, z + 2), (45 * side, 0, z + 3)], (12, 13, 15), bands(hide, 0.8, CREAM), bone, 4)
    figure.tube([(0, 30, -56), (0, 28, -74), (0, 36, -84)], (8, 5, 0), hide, TAIL, 4, 6)
    return figure


def wolf():
    coat, mist = "#7f9cc8", "#eef6ff"
    figure = skeleton(62, (0, 84, 34), (17, 62, 26), (18, 62, -34), (0, 72, -48))
    figure.tube([(0, 66, -54), (0, 66, -34), (0, 66, 0), (0, 72, 30), (0, 80, 46)], (8, 23, 22, 27, 16), coat, HIPS, 8, 12, facing=(0, 1, 0))
    for i in range(9):
        angle = i * 2 * math.pi / 9
        way = np.array((math.sin(angle), math.cos(angle), 0))
        figure.tube([way * 12 + (0, 82, 44), way * 26 + (0, 78, 38), way * 36 + (0, 70, 22)], (10, 12, 0), mist, NECK, 5, 6)
    add_head(figure, (0, 104, 50), (30, 26, 27), fade(coat, coat, mist), 108, 1.0)
    figure.ball((0, 95, 76), (12, 8.5, 15), mist, HEAD)
    figure.ball((0, 99, 90), (4.6, 3.4, 3.4), "#2f3048", HEAD, sides=6)
    for side in SIDES:
        figure.tube([(16 * side, 120, 46), (23 * side, 137, 45), (25 * side, 154, 44)], (11, 9, 0), fade(coat, coat, "#3f5488"), HEAD, 5, 8, 0.5)
        figure.tube([(24 * side, 98, 52), (35 * side, 94, 47), (44 * side, 88, 40)], (9, 7, 0), mist, HEAD, 4, 6)
        for z, knee, bone in ((26, 1, ARM[side]), (-34, -8, LEG[side])):
            figure.tube([(16 * side, 68, z), (19 * side, 36, z + knee), (19 * side, 6, z)], (13, 9, 6.5, 7), fade(coat, coat, mist), bone, 6)
            figure.ball((19 * side, 6, z + 4), (9, 6.5, 12), mist, bone, sides=8)
    figure.tube([(0, 72, -48), (4, 84, -74), (10, 112, -84), (4, 138, -70)], (5, 16, 18, 10, 0), fade(coat, mist, "#b8f0ff"), TAIL, 9, facing=(1, 0, 0))
    return figure


def colossus():
    rock, lava = "#5d4f5a", "#ff7a2e"
    stone, glowing = fade(lighter(rock, 0.22), rock, darker(rock, 0.2)), fade("#ffe070", lava)
    figure = skeleton(100, (0, 180, 26), (74, 178, 0), (34, 80, 0), (0, 200, -30))
    figure.ball((0, 100, 0), (48, 36, 40), glowing, HIPS)
    figure.ball((0, 82, 0), (54, 24, 44), stone, HIPS, square=0.7)
    figure.ball((0, 158, -4), (74, 54, 52), stone, CHEST, sides=12, square=0.75)
    figure.ball((0, 142, 45), (17, 19, 10), glowing, CHEST, sides=8)
    add_head(figure, (0, 200, 40), (39, 33, 34), stone, 201, 1.4)
    for side in SIDES:
        figure.tube([(28 * side, 214, 36), (56 * side, 226, 38), (64 * side, 254, 46), (52 * side, 274, 52)], (13, 12, 8, 0), fade("#3a2f3c", CREAM), HEAD, 8)
        figure.ball((84 * side, 186, 0), (36, 32, 36), stone, ARM[side], (0, 0, -20 * side), 8, 0.75)
        figure.tube([(88 * side, 170, 0), (104 * side, 110, 12)], (19, 18), glowing, ARM[side])
        figure.ball((100 * side, 136, 6), (24, 18, 24), stone, ARM[side], sides=8, square=0.7)
        figure.ball((108 * side, 80, 18), (33, 40, 35), bands(rock, 0.42, lava, 0.48, rock), ARM[side], sides=10, square=0.65)
        figure.ball((37 * side, 46, 0), (25, 30, 27), stone, LEG[side], sides=8, square=0.7)
        figure.ball((40 * side, 14, 10), (30, 15, 38), stone, LEG[side], sides=8, square=0.55)
        add_flame(figure, (88 * side, 206, -4), 52, ARM[side], 10 * side)
    add_flame(figure, (0, 196, -30), 92, TAIL)
    return figure


def old_tree():
    bark = fade(lighter(BARK, 0.15), BARK, darker(BARK, 0.25))
    figure = skeleton(100, (0, 130, 0), (46, 160, 0), (28, 56, 0), (0, 214, 0))
    figure.lathe([(232, 52), (206, 42), (160, 44), (110, 45), (70, 50), (42, 56)], bark, HIPS, sides=16, folds=0.1)
    add_head(figure, (0, 156, 16), (46, 50, 40), lighter(BARK, 0.2), 164, 1.6, HIPS)
    figure.tube([(0, 158, 52), (0, 153, 68), (0, 156, 80)], (7, 5.5, 2), bark, HIPS, 4, 6, facing=(0, 1, 0))
    for i in range(-2, 3):
        figure.tube([(i * 13, 132 + abs(i) * 5, 47 - abs(i) * 3), (i * 13, 110, 55 - abs(i) * 3), (i * 9, 72 + abs(i) * 12, 56)], (5, 11, 8, 0), MOSS, HIPS, 6, 6, 0.6)
    # A season on each bough.
    for at, size, color in (((0, 268, -10), 58, LEAF), ((-66, 240, 6), 44, "#f7a8c4"), ((66, 242, 6), 44, "#f0923c"),
                            ((-34, 246, -52), 44, "#e6f2fa"), ((38, 250, -48), 42, "#f2cf4a"), ((-26, 236, 40), 30, MOSS), ((28, 234, 42), 28, LEAF)):
        figure.ball(at, (size, size * 0.72, size), fade(lighter(color), color, darker(color, 0.2)), TAIL, sides=12)
    for i in range(-2, 3):
        figure.tube([(i * 12, 298 - abs(i) * 3, 6 - i * i), (i * 16, 330 - abs(i) * 6, 8 - i * i)], (8, 7, 0), "#f2c14e", TAIL, sides=6)
    for side in SIDES:
        wrist = np.array((104 * side, 112, 26))
        figure.tube([(40 * side, 164, 0), (84 * side, 152, 4), wrist], (17, 12, 12), bark, ARM[side], 6)
        for finger in (-1, 0, 1):
            figure.tube([wrist, wrist + (finger * 14, -18, 12), wrist + (finger * 17, -40, 10)], (8, 6, 0), bark, ARM[side], 4, 6)
        add_flower(figure, (80 * side, 166, 16), 7, "#ffffff", ARM[side])
        for x, z in ((24, 52), (72, 18), (54, -40)):
            figure.tube([(24 * side, 60, 0), ((24 + x) / 2 * side, 24, z * 0.5), (x * side * 1.15, 2, z * 1.15)], (24, 18, 5), bark, LEG[side], 5)
    return figure


@dataclass
class Monster:
    shape: object
    face: Face
    # One of `motions.GAITS`.
    gait: str
    shadow: float = 1.0

    def figure(self):
        figure = self.shape()
        figure.properties += [("shadowScale", self.shadow), ("turnCursorScale", self.shadow)]
        return figure

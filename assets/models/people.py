"""A person's body and clothes. All people have the same bones, and so share their motions."""
import math
from dataclasses import dataclass

import numpy as np

from .faces import Face, add_patches
from .figure import Figure, bands, between, darker, fade, lighter, spline
from .hair import GOLD, dress_head

# What weapons, effects and the hips' movements are sized by.
BASE_HEIGHT = 87.82575
ARMS = {1: ("_j006", "_j007", "_j100"), -1: ("_j010", "_j011", "_j101")}
LEGS = {1: ("_j014", "_j015", "_j016"), -1: ("_j017", "_j018", "_j019")}
HIPS, CHEST, NECK, HEAD, HAIR, CAPE, FACE = "_j000", "_j002", "_j003", "_j004", "_j020", "_j030", "_j201"


def _bones():
    bones = {"reference": (None, (0, 0, 0)), HIPS: ("reference", (0, 62, 0)), CHEST: (HIPS, (0, 78, 0)), NECK: (CHEST, (0, 99, 0)),
             HEAD: (NECK, (0, 105, 0)), HAIR: (HEAD, (0, 132, -14)), CAPE: (CHEST, (0, 96, -8)), "_j200": ("reference", (0, 70, 50)),
             # Its translation and scale are no places: they number the pictures of eyes and mouth.
             FACE: (HEAD, (0, 105, 0))}
    for side in (1, -1):
        for names, parent, places in ((ARMS[side], CHEST, ((13, 94, 0), (21, 77.5, 0), (29, 61, 0))),
                                      (LEGS[side], HIPS, ((7.5, 60, 0), (7.5, 34, 0), (7.5, 9, 0)))):
            for name, (x, y, z) in zip(names, places):
                bones[name], parent = (parent, (x * side, y, z)), name
    return bones


BONES = _bones()
# From the chin up: height, radius across, radius in depth, shift in depth.
SKULL = spline([(103, 3, 3, 8), (105, 10.5, 10.5, 5), (109, 18, 17, 2.5), (114, 22.8, 20.8, 1), (121, 25.3, 23, 0), (130, 26, 24, 0),
                (140, 23, 21.5, 0), (150, 11, 11, 0)], 13)
TRUNK = between(HIPS, CHEST, 68, 82)
LEATHER, STEEL = "#6b4632", "#cfd8e3"


@dataclass
class Person:
    hair: str
    iris: str
    # Methods of `Hairdresser` and of `Tailor`, by name.
    head: str
    clothes: str
    top: str
    trim: str
    bottom: str
    accent: str
    # Of `props.PROPS`, for the right and the left hand; and one of `motions.STANCES`.
    right: str = ""
    left: str = ""
    stance: str = "sword"
    fringe: str = "full"
    eyes: str = "round"
    skin: str = "#ffe3cc"
    tips: str = ""
    boots: str = LEATHER
    # How broad, and how tall.
    build: float = 1.0
    size: float = 1.0
    # Stands beside the person after a win.
    trophy: str = ""

    @property
    def face(self):
        return Face(self.iris, darker(self.hair, 0.45), self.eyes)

    def figure(self):
        figure = Figure(BONES, BASE_HEIGHT)
        figure.lathe(SKULL, self.skin, HEAD, sides=20)
        for side in (-1, 1):
            figure.ball((25.4 * side, 119, 0), (2.6, 4.4, 3.2), self.skin, HEAD, sides=6)
        add_patches(figure, 121, 1, on_skull)
        dress_head(figure, self)
        tailor = Tailor(figure, self)
        tailor.body()
        for name in self.clothes.split():
            getattr(tailor, name)()
        figure.scale(self.size)
        return figure


def on_skull(x, y):
    across, deep, shift = (np.interp(y, SKULL[:, 0], SKULL[:, k]) for k in (1, 2, 3))
    x = min(max(x, -across * 0.95), across * 0.95)
    return x, y, shift + deep * math.sqrt(1 - (x / across) ** 2) + 0.5


def over_legs(point):
    """Skirts follow the thighs, the more the lower and the further aside."""
    share = min(max((66 - point[1]) / 26, 0), 1) * min(abs(point[0]) / 10, 1) * 0.75
    return HIPS, LEGS[1 if point[0] > 0 else -1][0], share


class Tailor:
    def __init__(self, figure, look):
        self.figure, self.look = figure, look

    def _round(self, profile, paint, bind, **more):
        """Round the trunk, as broad as the person is."""
        wide, deep = self.look.build, 1 + (self.look.build - 1) * 0.7
        self.figure.lathe([(y, x * wide, z * deep) for y, x, z in profile], paint, bind, **more)

    def _limbs(self, limbs, span, radii, paint):
        """Covers both arms or legs over a span of their length, from 0 to 1."""
        for names in limbs.values():
            start, joint, end = (np.array(BONES[name][1]) for name in names)
            bind = between(names[0], names[1], joint[1] + 4, joint[1] - 4)
            count = max(len(radii), round((span[1] - span[0]) * 8))
            self.figure.tube([start + (end - start) * t for t in span], np.multiply(radii, self.look.build), paint, bind, count, 9)

    def _front(self, depth):
        return depth * (1 + (self.look.build - 1) * 0.7)

    def body(self):
        look = self.look
        self.figure.tube([(0, 95, 0), (0, 108, 0)], (4.6, 4.2), darker(look.skin, 0.08), NECK)
        self._round([(99.5, 5, 4.5), (97, 11, 7.4), (92, 13, 9.4), (85, 12.6, 10.2), (76, 10.8, 8.6), (68, 12, 9.2)], look.top, TRUNK)
        self._round([(70, 11.6, 9), (62, 13.8, 10), (55, 12, 8.5), (53, 5, 4)], look.bottom, HIPS, sides=10)
        self._limbs(ARMS, (-0.05, 0.95), (3.9, 3.9, 3.5, 3.5, 3), look.skin)
        self._limbs(LEGS, (0, 1), (6.4, 6.3, 5.1, 4.9, 3.8), look.skin)
        for side in (-1, 1):
            hand = look.boots if "gloves" in look.clothes else look.skin
            self.figure.ball(BONES[ARMS[side][2]][1], np.multiply((4.4, 4.9, 4.7), look.build), hand, ARMS[side][2], sides=8)
            self.figure.ball((7.5 * side, 4.8, 3), (5.6 * look.build, 5, 9.4), bands(look.boots, 0.66, darker(look.boots, 0.5)), LEGS[side][2], square=0.8)

    # --- Arms

    def puffs(self):
        self._limbs(ARMS, (-0.14, 0.36), (2.5, 6, 6.6, 5.2, 5.2), bands(self.look.top, 0.8, self.look.trim))

    def sleeves(self):
        self._limbs(ARMS, (-0.13, 0.86), (2.5, 5.4, 5, 4.7, 4.7, 4.8, 5.4), bands(self.look.top, 0.85, self.look.trim))

    def wide_sleeves(self):
        self._limbs(ARMS, (-0.13, 0.84), (2.5, 5.2, 5.4, 6.2, 7.4, 8.6, 9), bands(self.look.top, 0.82, self.look.trim))

    def gloves(self):
        self._limbs(ARMS, (0.62, 0.92), (5.2, 4.5, 4), bands(self.look.trim, 0.3, self.look.boots))

    def bangles(self):
        self._limbs(ARMS, (0.74, 0.84), (4.4, 4.4), GOLD)
        self._limbs(ARMS, (0.22, 0.3), (4.6, 4.6), GOLD)

    def pauldrons(self):
        for side in (-1, 1):
            size = np.multiply((8.6, 6, 8), self.look.build)
            self.figure.ball((16.5 * side, 95.5, 0), size, bands(STEEL, 0.52, GOLD), ARMS[side][0], (0, 0, -28 * side))

    # --- Legs

    def trousers(self):
        self._limbs(LEGS, (-0.04, 0.8), (7, 7.4, 6.8, 6.4, 6.6, 5), self.look.bottom)

    def baggy(self):
        self._limbs(LEGS, (-0.04, 0.9), (7, 7.6, 8.2, 9, 9, 4.8), bands(self.look.bottom, 0.9, self.look.trim))

    def shorts(self):
        self._limbs(LEGS, (-0.04, 0.4), (7, 7.5, 7.6), bands(self.look.bottom, 0.82, lighter(self.look.bottom)))

    def stockings(self):
        self._limbs(LEGS, (0.36, 0.9), (6.2, 5.5, 5.4, 4.6), bands(self.look.trim, 0.1, "#3a3048"))

    def boots(self):
        self._limbs(LEGS, (0.64, 1.03), (7.2, 6.8, 5.6, 5.2, 5), bands(self.look.trim, 0.26, self.look.boots))

    def skirt(self):
        paint = bands(self.look.bottom, 0.76, self.look.trim, 0.86, self.look.bottom)
        self._round([(73, 11, 8.8), (66, 15.5, 12.5), (56, 20, 16.5), (47, 23, 19)], paint, over_legs, sides=20, folds=0.08)

    def tunic(self):
        self._round([(73, 11.4, 9.2), (65, 15.4, 12), (53, 18.4, 14)], bands(self.look.top, 0.82, self.look.trim), over_legs)

    def robe(self):
        paint = bands(self.look.bottom, 0.84, self.look.trim, 0.92, self.look.bottom)
        self._round([(74, 11, 9), (64, 16, 13), (48, 20, 16.5), (32, 23, 19.5), (16, 25.5, 22)], paint, over_legs, sides=20, folds=0.06)

    # --- Over them

    def belt(self):
        self._round([(74.5, 12.2, 10), (69.5, 13.9, 11.4)], LEATHER, HIPS)
        self.figure.ball((0, 72, self._front(11)), (3.6, 3.2, 1.4), GOLD, HIPS, sides=8, square=0.6)

    def sash(self):
        color, front = self.look.accent, self._front(11)
        self._round([(77, 11.8, 9.8), (73, 13, 10.8), (68.5, 14.4, 11.8)], color, HIPS)
        self.figure.ball((5, 72, front), (3.2, 3.2, 2.6), color, HIPS, sides=6)
        for way in (-2, 7):
            self.figure.tube([(5, 72, front), (5 + way * 0.7, 63, front + 4), (5 + way, 52, front + 7)], (1.6, 2.6, 2.8), color, HIPS, 4, 6, 0.3)

    def lapels(self):
        front = self._front(10)
        for side, end in ((1, -4), (-1, 0)):
            path = [(6 * side, 100, 0), (6 * side, 96, front - 2.6), (2 * side, 88, front + 0.2), (end, 78 if end else 85, front - 0.4)]
            self.figure.tube(path, (2, 2), self.look.trim, TRUNK, 6, 6, 0.5)

    def buttons(self):
        self._round([(103, 7, 6.6), (98, 6.6, 6)], self.look.trim, CHEST, sides=10)
        for y, depth in ((91, 9.7), (85, 10.3), (79, 9.3)):
            self.figure.ball((0, y, self._front(depth)), (1.5, 1.5, 1), GOLD, TRUNK, sides=6)

    def bow(self):
        front = self._front(9.6)
        for side in (-1, 1):
            self.figure.tube([(0, 94, front), (9 * side, 94, front - 0.5)], (1.2, 3.4, 4, 1), self.look.accent, CHEST, 4, 6, 0.5)
        self.figure.ball((0, 94, front + 1), (2.1,) * 3, GOLD, CHEST, sides=6)

    def breastplate(self):
        self._round([(96, 10.5, 8.4), (91, 13.8, 10.8), (84, 13.4, 11.6), (78.5, 12, 10)], bands(STEEL, 0.82, GOLD), CHEST)
        self.figure.ball((0, 88, self._front(11.4)), (2.8, 3.6, 1.4), self.look.accent, CHEST, sides=6)

    def apron(self):
        front = self._front(10)
        path = [(0, 91, front - 0.6), (0, 76, front), (0, 62, front + 3.6), (0, 47, front + 8)]
        self.figure.tube(path, np.multiply((6, 7, 10.5, 12), self.look.build), self.look.trim, TRUNK, 5, 8, 0.16)

    def scarf(self):
        color = self.look.accent
        self.figure.hoop((0, 99.5, 0.6), 8.4 * self.look.build, 4, color, CHEST, (10, 0, 0), 7.6, 11, 6)
        for reach in (1, 0.65):
            path = [(-4, 99, -8), (-15, 95, -16), (-29 * reach, 82, -21), (-38 * reach, 66, -22)]
            self.figure.tube(path, (3, 4.4, 4.8, 4), bands(color, 0.8, self.look.trim, 0.9, color), CAPE, 6, 6, 0.25)

    def mantle(self):
        self._round([(102, 7, 6.5), (98.5, 14.5, 10.5), (92, 20.5, 13), (86, 22.5, 14)], bands(self.look.bottom, 0.82, self.look.trim), CHEST, sides=16, folds=0.05)

    def cape(self):
        rings = []
        for y, across, deep in ((99, 11, 8), (90, 17, 14), (70, 23, 19), (48, 28, 24), (26, 32, 28)):
            angles = np.radians(np.linspace(-72, 72, 9))
            folds = 1 + (np.arange(9) % 2 - 0.5) * (99 - y) / 500
            outer = np.stack([across * self.look.build * np.sin(angles), np.full(9, y), -deep * folds * np.cos(angles) - 1], 1)
            rings.append(np.concatenate([outer, outer[::-1] + (0, 0, 1.6)]))
        color = self.look.accent
        self.figure.skin(rings, bands(color, 0.88, self.look.trim), between(CHEST, CAPE, 97, 85))

    def fur(self):
        for i in range(9):
            angle = math.radians(38 + i * 35.5)
            self.figure.ball((13 * self.look.build * math.sin(angle), 99, 10 * math.cos(angle)), (6, 5, 6), "#f6efe2", CHEST, sides=6)

    def satchel(self):
        self.figure.hoop((0, 82, 0), 19 * self.look.build, 1.2, LEATHER, TRUNK, (0, 0, -54), self._front(11.4))
        self.figure.ball((17 * self.look.build, 60, 3), (4.6, 7.5, 9), bands("#b9804c", 0.5, "#96643a"), HIPS, square=0.5)

    def beads(self):
        for i in range(-3, 4):
            self.figure.ball((i * 3.3, 87 + i * i * 1.1, self._front(11.4) - i * i * 0.3), (2.3,) * 3, self.look.accent, CHEST, sides=6)

    def tail(self):
        paint = fade(self.look.hair, self.look.hair, "#fff2e0")
        self.figure.tube([(0, 62, -9), (8, 52, -26), (20, 58, -38), (27, 76, -40)], (2, 7, 9, 6, 0), paint, HIPS, 8)

"""Hair and what is worn on the head. Places on it are (degrees round from the face, degrees up[, distance outwards])."""
import math

import numpy as np

from .figure import bands, between, darker, fade, lighter

HEAD = "_j004"
MIDDLE, SIZE = np.array((0, 129, -1)), np.array((28.2, 27, 26.8))
# Long hair swings with a bone of its own.
SWINGING = between(HEAD, "_j020", 125, 95)
GOLD = "#f2c14e"


def on_head(around, up, out=0.0):
    around, up = math.radians(around), math.radians(up)
    return MIDDLE + (SIZE + out) * (math.cos(up) * math.sin(around), math.sin(up), math.cos(up) * math.cos(around))


class Hairdresser:
    def __init__(self, figure, look):
        self.figure, self.look = figure, look
        base, tips = look.hair, look.tips or darker(look.hair, 0.18)
        # From the crown down, with a ring of light above the brow.
        self.paint = ((0, lighter(base, 0.1)), (0.185, base), (0.2, lighter(base, 0.42)), (0.235, lighter(base, 0.42)), (0.25, base),
                      (0.5, base), (0.9, tips), (1, tips))

    @staticmethod
    def _along(points):
        return (162 - points[:, 1] + 1.1 * np.sin(points[:, 0] * 0.9)) / 84

    def lock(self, path, width, flat=0.42, bind=HEAD, radii=(0.55, 1, 1, 0.72, 0), rings=7):
        self.figure.tube(path, np.multiply(radii, width), self.paint, bind, rings, 6, flat, lambda places: places - MIDDLE, self._along)

    def cap(self):
        arounds = np.arange(20) * 18
        lowest = np.interp(np.abs((arounds + 180) % 360 - 180), (0, 50, 80, 120, 180), (24, 18, -14, -42, -52))
        rings = [[on_head(around, 86 + (low - 86) * t) for around, low in zip(arounds, lowest)] for t in np.linspace(0, 1, 8)]
        rings.append([on_head(around, low, -9) for around, low in zip(arounds, lowest)])
        self.figure.skin(rings, self.paint, HEAD, self._along)

    def fringe(self):
        # Where each lock starts, where it ends and how low, and its width.
        locks = {
            "full": [(-44, -52, -6, 6.5), (-26, -31, 3, 7), (-10, -13, 4, 6.5), (4, 2, -3, 6), (18, 21, 5, 7), (36, 42, 1, 7), (50, 56, -8, 6)],
            "swept": [(44, 56, -6, 6.5), (38, 34, 9, 6), (30, 6, 0, 7.5), (14, -20, 5, 8), (-6, -42, 2, 8), (-34, -58, -10, 7)],
            "parted": [(6, 26, 10, 7), (20, 46, -2, 8), (42, 60, -12, 6.5), (-6, -26, 10, 7), (-20, -46, -2, 8), (-42, -60, -12, 6.5), (2, -3, 4, 3)],
            "short": [(-40, -52, 8, 7), (-20, -28, 14, 7), (0, -4, 7, 7), (20, 22, 15, 7), (40, 50, 8, 7)],
            "none": [],
        }[self.look.fringe]
        for start, end, low, width in locks:
            middle = (start + end) / 2
            self.lock([on_head(start, 68, -1), on_head(middle, (68 + low) / 2, 1.8), on_head(end, low, -0.6)], width)

    def sidelocks(self, bottom):
        for side in (-1, 1):
            self.lock([on_head(62 * side, 48, -1), on_head(68 * side, 10, 1.5), (26 * side, (bottom + 128) / 2, 10), (21.5 * side, bottom, 11)], 5.6, 0.55)

    def back(self, bottom, flare, curl=0.0):
        """Locks all round the back that fall to a height; `flare` is their distance from the neck there."""
        for i, around in enumerate(range(88, 273, 23)):
            way = np.array((math.sin(math.radians(around)), 0, math.cos(math.radians(around))))
            end = bottom + i % 2 * 4
            low = way * (1, 1, 0.75) * flare + (0, 0, -4 - (8 if bottom < 95 else 0))
            path = [on_head(around, 58, -1), on_head(around, 22, 2), on_head(around, -12, 2.4), low * 1.08 + (0, (end + 122) / 2, 0),
                    low + way * curl + (0, end, 0)]
            self.lock(path, 8.6, bind=SWINGING, rings=8, radii=(0.5, 0.95, 1, 1, 0.8, 0))

    def spikes(self, length):
        rows = ((-20, range(105, 256, 37), -24), (16, range(78, 283, 34), -8), (44, range(60, 301, 40), -4), (66, (24, 100, 180, 260, 336), -6))
        for up, arounds, lift in rows:
            for i, around in enumerate(arounds):
                bent = around + (180 - around) * 0.2
                path = [on_head(around, up + 12, -5), on_head(bent, up + 3 + lift / 3, length * 0.35), on_head(bent, up + lift, length + i % 2 * 3)]
                self.lock(path, 9, 0.6, radii=(1, 0.95, 0.55, 0), rings=5)

    def tail(self, root, path, width):
        self.lock([root, *path], width, 0.8, SWINGING, (0.35, 0.95, 1, 0.7, 0.4, 0), 10)
        self.lock([root, *np.add(path, (3, 3, -3))[:-1]], width * 0.7, 0.8, SWINGING, (0.35, 1, 0.8, 0), 7)
        self.figure.ball(root, (5.2, 5.2, 5.2), self.look.accent, HEAD, sides=8)

    def cowlick(self):
        self.lock([on_head(0, 80, -2), (2, 164, 6), (9, 167, 12), (14, 162, 15)], 2.2, 0.7)

    # --- Styles

    def crop(self):
        self.sidelocks(116)
        self.back(110, 24, 2)

    def bob(self):
        self.sidelocks(103)
        self.back(100, 28, -5)

    def long(self):
        self.sidelocks(90)
        self.back(64, 27, 3)

    def spiky(self):
        self.sidelocks(116)
        self.spikes(10)

    def mane(self):
        self.sidelocks(108)
        self.spikes(15)
        self.back(88, 25, 8)

    def ponytail(self):
        self.sidelocks(101)
        self.tail(on_head(168, 46, 2), [(12, 158, -30), (21, 140, -40), (23, 112, -36), (28, 86, -32)], 11)

    def twintails(self):
        self.sidelocks(106)
        for side in (-1, 1):
            self.tail(on_head(102 * side, 36, 2), [(35 * side, 147, -8), (42 * side, 128, -9), (39 * side, 104, -9), (44 * side, 84, -8)], 8.6)

    def buns(self):
        self.crop()
        for side in (-1, 1):
            self.figure.ball(on_head(96 * side, 44, 6), (10.5,) * 3, self.paint, HEAD, along=self._along)
            self.figure.hoop(on_head(96 * side, 44, 1.5), 8.6, 1.8, self.look.accent, HEAD, (0, 0, -46 * side), rings=11)

    def braids(self):
        self.sidelocks(112)
        for side in (-1, 1):
            for i in range(4):
                self.figure.ball(((24 - i * 1.3) * side, 111 - i * 7.5, i * 3.4), (5.8 - i * 0.4, 5.4, 5.4), self.paint, HEAD, sides=7, along=self._along)
            self.figure.ball((19.5 * side, 83, 12), (3, 2, 3), self.look.accent, HEAD, sides=6)
            self.lock([(19.5 * side, 83, 12), (20 * side, 77, 13), (21 * side, 71, 13)], 4, 0.9, rings=5)

    def topknot(self):
        self.sidelocks(114)
        self.tail(on_head(180, 68, 2), [(0, 168, -14), (2, 168, -26), (4, 154, -35)], 7)

    # --- Things on the head

    def ribbon(self):
        for side in (-1, 1):
            self.figure.tube([(6, 153, -17), (6 + 12 * side, 161, -16), (6 + 22 * side, 164, -15)], (2, 7, 8.5, 1), self.look.accent, HEAD, 5, 6, 0.4)

    def headband(self):
        self.figure.hoop((0, 141, -0.5), 28.2, 1.3, self.look.accent, HEAD, (-7, 0, 0), 27.4, 19, 6, 2.6)
        for side in (-1, 1):
            self.figure.tube([(0, 137, -28), (9 * side, 130, -38), (16 * side, 114, -41)], (2, 3.6, 3.2, 0), self.look.accent, SWINGING, 5, 6, 0.3)

    def goggles(self):
        self.figure.hoop((0, 145, -1), 26, 1.2, "#4a3630", HEAD, (-14, 0, 0), 26, 17, 5, 2)
        for side in (-1, 1):
            self.figure.lathe([(-3, 7.4), (3, 7.4), (3.2, 5.6), (4, 3)], bands(GOLD, 0.68, "#9fe6f2"), HEAD, (9 * side, 150, 22), (56, 14 * side, 0), 10)

    def circlet(self):
        self.figure.hoop((0, 143, -0.5), 27.4, 1.1, GOLD, HEAD, (6, 0, 0), 27.6, 19)
        self.figure.ball((0, 141, 28), (3, 4.4, 2), fade("#ffffff", self.look.accent, self.look.accent), HEAD, sides=6)

    def flower(self):
        middle = on_head(52, 36, 4)
        for petal in range(5):
            angle = petal * 2 * math.pi / 5
            place = middle + 4.8 * np.array((math.cos(angle) * 0.75, math.sin(angle), -math.cos(angle) * 0.65))
            self.figure.ball(place, (3.8, 3.8, 2), "#fff3f0", HEAD, (0, 42, 0), 6)
        self.figure.ball(middle + (1.4, 0.5, 1.6), (2.5,) * 3, GOLD, HEAD, sides=6)

    def _pair(self, paint, reach, count):
        for side in (-1, 1):
            for i in range(count):
                path = [on_head(86 * side, 6, -1), (35 * side, 135 + (reach - i * 11) / 2, -2), ((44 + i) * side, 134 + reach - i * 11, -8)]
                self.figure.tube(path, (1.5, 4.2, 3.6, 0), paint, HEAD, 5, 6, 0.3)

    def wings(self):
        self._pair(fade("#ffffff", "#ffffff", "#c8ecf5"), 22, 3)

    def fins(self):
        self._pair(fade(self.look.accent, "#d5f7ff"), 8, 3)

    def beast_ears(self):
        for side in (-1, 1):
            path = np.array([(16 * side, 148, 4), (23 * side, 163, 4), (27 * side, 177, 3)])
            self.figure.tube(path, (9.5, 9, 5, 0), fade(self.look.hair, self.look.hair, "#33222c"), HEAD, 5, 8, 0.45)
            self.figure.tube(path * (0.98, 0.98, 1) + (0, 1, 3), (5, 5, 2.6, 0), "#ffe2d2", HEAD, 4, 6, 0.3)

    def straw_hat(self):
        profile = [(19, 6), (17, 17), (9, 24), (3, 26), (1.5, 28), (-2, 46), (-3.2, 45), (-1, 24)]
        self.figure.lathe(profile, bands("#f0d48c", 0.27, self.look.accent, 0.36, "#f0d48c", 0.66, "#d4b066"), HEAD, (0, 148, -5), (-20, 0, 5), 18)

    def cone_hat(self):
        self.figure.lathe([(22, 1), (12, 22), (0, 47), (-1.5, 46), (4, 20)], bands("#c8a468", 0.2, "#dcbd80", 0.55, "#a98650"), HEAD, (0, 147, -4), (-16, 0, -4), 16)

    def post_cap(self):
        color = self.look.top
        self.figure.lathe([(17, 8), (15, 24), (9, 30), (4, 28), (-2, 28)], bands(color, 0.82, self.look.accent), HEAD, (0, 147, -2), (-12, 0, 0), 16)
        self.figure.ball((0, 150, 27), (19, 1.8, 13), darker(color), HEAD, (2, 0, 0))
        self.figure.ball((0, 159, 25.5), (4, 4, 1.6), GOLD, HEAD, sides=8)

    def beret(self):
        self.figure.ball((5, 155, -4), (29, 10, 28), bands(self.look.top, 0.62, self.look.trim), HEAD, (-12, 0, -13), 14)
        self.figure.ball((8, 166, -6), (3.4,) * 3, self.look.accent, HEAD, sides=6)

    def tall_hat(self):
        profile = [(36, 12), (33, 19), (10, 19), (4, 21), (0, 31), (-2, 30)]
        self.figure.lathe(profile, bands(self.look.top, 0.5, self.look.trim, 0.68, self.look.top), HEAD, (0, 150, -3), (-9, 0, 0))

    def glasses(self):
        for side in (-1, 1):
            self.figure.hoop((11.2 * side, 120.5, 23.6), 8.4, 0.55, "#7a5a38", HEAD, (90, 18 * side, 0), sides=4)
        self.figure.tube([(-3.2, 122, 26), (0, 123, 26.4), (3.2, 122, 26)], (0.55, 0.55), "#7a5a38", HEAD, sides=4)

    def moustache(self):
        for side in (-1, 1):
            path = [(0.5 * side, 114, 23.5), (6 * side, 113, 23), (12 * side, 112, 20.5), (16 * side, 115, 19)]
            self.figure.tube(path, (1, 2.6, 1.8, 0), self.look.hair, HEAD, 6, 6, 0.7)

    def beard(self):
        self.moustache()
        for x, bottom in ((-11, 96), (11, 96), (-5.5, 88), (5.5, 88), (0, 80)):
            path = [(x * 1.3, 107.5 + abs(x) * 0.2, 16 - abs(x) * 0.4), (x * 1.05, 100, 18 - abs(x) * 0.3), (x * 0.55, bottom, 17)]
            self.figure.tube(path, (2.4, 5.4, 4.4, 0), self.look.hair, HEAD, 5, 6, 0.7)


def dress_head(figure, look):
    hairdresser = Hairdresser(figure, look)
    hairdresser.cap()
    hairdresser.fringe()
    for name in look.head.split():
        getattr(hairdresser, name)()

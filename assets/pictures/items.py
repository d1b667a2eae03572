"""The sample world's items and runes. What a player collects has one function that draws it: whatever shows it calls that."""
import math

from PIL import Image, ImageChops, ImageDraw

from draw import CREAM, INK
from painter import GOLD, Painter, darker, lighter

STEEL, BRONZE, PAPER = "#e6eef7", "#c98a4b", "#fff3d0"


class Brush:
    """Draws around a point of a painter's picture: the thing is `size` high and wide, and counts 32 to each side from its
    middle. The light comes from the upper left."""

    def __init__(self, painter, x, y, size, angle=0):
        self.painter, self.x, self.y, self.scale = painter, x, y, size / 64
        self.angle = math.radians(angle)

    def moved(self, x, y, share=1, angle=0):
        """A brush for a part of the thing."""
        (x, y), = self.at([(x, y)])
        return Brush(self.painter, x, y, self.scale * 64 * share, math.degrees(self.angle) + angle)

    def at(self, points):
        sine, cosine = math.sin(self.angle) * self.scale, math.cos(self.angle) * self.scale
        return [(self.x + x * cosine - y * sine, self.y + x * sine + y * cosine) for x, y in points]

    def solid(self, color, *outlines, rim=2, depth=4.5):
        """A body of one or more overlapping parts, with a rim around all of them, a shaded side and a lit edge."""
        fine = self.painter.FINE
        parts = [[(x * fine, y * fine) for x, y in self.at(outline)] for outline in outlines]
        if rim:
            width = round(2 * max(rim * self.scale, 0.9) * fine)
            for part in parts:
                self.painter.pen.line(part + part[:2], INK, width, "curve")

        def mask(shift):
            image = Image.new("L", self.painter.image.size)
            for part in parts:
                ImageDraw.Draw(image).polygon([(x + shift * fine, y + shift * fine) for x, y in part], 255)
            return image

        body, depth = mask(0), depth * self.scale
        self.painter.image.paste(color, None, body)
        if depth:
            self.painter.image.paste(lighter(color, 0.5), None, ImageChops.subtract(body, mask(depth * 0.4)))
            self.painter.image.paste(darker(color, 0.22), None, ImageChops.subtract(body, mask(-depth)))

    def flat(self, color, outline):
        self.painter.polygon(self.at(outline), color)

    def line(self, color, width, points):
        self.painter.line(self.at(points), color, max(width * self.scale, 0.4))


# --- Outlines.


def disc(x, y, rx, ry=None, start=0, end=360):
    steps = [math.radians(start + (end - start) * i / 40) for i in range(41)]
    return [(x + rx * math.cos(angle), y + (ry or rx) * math.sin(angle)) for angle in steps]


def box(left, top, right, bottom, radius=0):
    corners = ((right - radius, top + radius, -90), (right - radius, bottom - radius, 0), (left + radius, bottom - radius, 90),
               (left + radius, top + radius, 180))
    return [point for x, y, start in corners for point in disc(x, y, radius, None, start, start + 90)[::8]]


def curve(*points):
    """A round outline through the points. One that is named twice is a corner."""
    outline = []
    for i, (x1, y1) in enumerate(points):
        (x0, y0), (x2, y2), (x3, y3) = points[i - 1], points[(i + 1) % len(points)], points[(i + 2) % len(points)]
        for t in (step / 8 for step in range(0 if (x1, y1) == (x2, y2) else 8)):
            outline.append(tuple(0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3)
                                 for a, b, c, d in ((x0, x1, x2, x3), (y0, y1, y2, y3))))
    return outline


def star(radius, inner=0.5, rays=5, x=0, y=0):
    reach = [(radius if i % 2 == 0 else radius * inner, math.radians(i * 180 / rays - 90)) for i in range(2 * rays)]
    return [(x + far * math.cos(angle), y + far * math.sin(angle)) for far, angle in reach]


BOLT = [(3, -30), (-20, 6), (-4, 6), (-11, 31), (21, -9), (5, -9), (17, -30)]
FLAME = curve((2, -30), (2, -30), (11, -16), (11, -7), (18, -14), (18, -14), (23, 4), (16, 22), (0, 28), (-16, 22), (-22, 5), (-17, -10),
              (-17, -10), (-10, -2), (-7, -18))
HEART = [(1.7 * 16 * math.sin(t) ** 3, -1.7 * (13 * math.cos(t) - 5 * math.cos(2 * t) - 2 * math.cos(3 * t) - math.cos(4 * t)) - 3)
         for t in (math.radians(6 * i) for i in range(60))]
DROP = curve((0, -29), (0, -29), (14, -6), (19, 10), (12, 24), (0, 28), (-12, 24), (-19, 10), (-14, -6))
SHIELD = curve((0, -28), (0, -28), (12, -22), (24, -21), (24, -21), (22, 6), (0, 29), (0, 29), (-22, 6), (-24, -21), (-24, -21), (-12, -22))
CLOUD = (disc(-15, 6, 14), disc(1, -5, 18), disc(17, 7, 13), box(-15, 4, 17, 20))


# --- Money and strength.


def coin(b):
    """The first champion smiles on it."""
    b.solid("#ffcb3d", disc(0, 0, 27), depth=4)
    b.line("#d9951c", 2, disc(0, 0, 21))
    b.flat("#d9951c", [(-12, -7), (-13, -17), (-6, -12), (0, -19), (6, -12), (13, -17), (12, -7)])
    for side in (-1, 1):
        b.line("#9a5d0a", 3, disc(side * 7.5, 2.5, 4, 4.5, 190, 350))
    b.line("#9a5d0a", 3, disc(0, 5, 8.5, 7.5, 20, 160))


def rainbow_stone(b):
    tip, left, right, foot = (0, -31), (-24, -9), (24, -9), (0, 31)
    b.solid("#ff6f9f", [tip, right, foot, left], depth=0)
    for color, facet in (("#ffb3cc", [tip, left, (-9, -5)]), ("#fff0b8", [tip, (-9, -5), (9, -5)]), ("#9be8f0", [tip, (9, -5), right]),
                         ("#ff6f9f", [left, (-9, -5), foot]), ("#ffa45e", [(-9, -5), (0, -5), foot]), ("#b58cff", [(0, -5), (9, -5), foot]),
                         ("#6aa5f5", [(9, -5), right, foot])):
        b.flat(color, facet)


def strength_ball(b):
    """It lifts a character's level."""
    b.solid("#3d94ec", disc(0, 0, 26), depth=6)
    for y in (-3, 9):
        b.line("white", 5.5, [(-11, y + 5), (0, y - 6), (11, y + 5)])
    b.flat("#d5ecff", disc(-11, -14, 6, 3.6))


def stamina(b):
    b.solid("#4fc766", BOLT, depth=3)


def fighting_spirit(b):
    b.solid("#f0552d", FLAME, depth=4)
    inner = b.moved(0, 8, 0.64)
    inner.flat("#ffb03a", FLAME)
    b.moved(0, 14, 0.36).flat("#fff0b0", DROP)


def sword(b, blade=STEEL):
    """It points up."""
    b.solid(blade, [(0, -32), (5, -25), (5, 12), (-5, 12), (-5, -25)], depth=3)
    b.solid("#b5573f", box(-3, 15, 3, 30, 2), depth=0)
    b.solid(GOLD, box(-12, 11, 12, 17, 3), depth=2)


def arena_medal(b):
    for side in (-1, 1):
        b.solid("#d8432f", [(side * 4, -30), (side * 19, -30), (side * 9, -4), (side * -4, -4)], depth=0)
    b.solid("#b9c7d6", disc(0, 8, 21), depth=4)
    b.line("#8396a8", 2, disc(0, 8, 15.5))
    b.solid("white", star(12, y=9), rim=1.2, depth=0)


def trainer_point(b):
    """A whistle."""
    b.line(INK, 6, disc(-20, -14, 6))
    b.line(GOLD, 2.8, disc(-20, -14, 6))
    b.solid("#3b82c4", disc(-6, 6, 20), box(-8, -14, 30, 3, 3), depth=5)
    b.flat(INK, [(6, -14), (15, -14), (12, -5), (6, -5)])
    b.solid(GOLD, star(11, x=-6, y=8), rim=1.2, depth=0)


# --- Food.


def rice_ball(b):
    b.solid("#ffffff", curve((0, -27), (13, -17), (27, 13), (20, 25), (0, 27), (-20, 25), (-27, 13), (-13, -17)), depth=5)
    b.solid("#2f5a45", box(-11, 6, 11, 27, 2), rim=1.2, depth=3)
    for x, y in ((-4, -14), (5, -9), (-9, -4), (10, -1), (0, -2)):
        b.flat("#5a5046", disc(x, y, 1.5, 2.2))


def lunch_box(b):
    b.solid("#c23b34", box(-29, -22, 29, 24, 7), depth=6)
    b.flat("#5d1f22", box(-24, -17, 23, 18, 4))
    b.flat("#fff3d9", box(-23, -16, -1, 17, 4))
    b.flat("white", disc(-12, 0, 9, 11))
    b.flat("#ffb52e", disc(-12, 0, 5))
    for y in (-15, -4):
        b.flat("#ffd23f", box(2, y, 12, y + 9, 3))
        b.line("#e09a1e", 1.3, disc(7, y + 4.5, 2.4))
    b.flat("#e8743b", box(14, -15, 22, 5, 4))
    for x, y in ((6, 12), (12, 9), (17, 13)):
        b.flat("#4fae55", disc(x, y, 5))


# --- What opens a character's limits: a stone with something that grows.


def stone(b, color, plant):
    b.solid(color, [(0, -31), (22, -18), (22, 15), (0, 30), (-22, 15), (-22, -18)], depth=0)
    b.flat(lighter(color, 0.65), [(0, -31), (-22, -18), (-10, -12), (0, -18)])
    b.flat(lighter(color, 0.4), [(-22, -18), (-10, -12), (-10, 10), (-22, 15)])
    b.flat(darker(color, 0.16), [(22, -18), (22, 15), (10, 10), (10, -12)])
    b.flat(darker(color, 0.28), [(0, 30), (22, 15), (10, 10), (0, 16), (-10, 10), (-22, 15)])
    plant(b)


LEAF_OUTLINE = curve((0, -26), (0, -26), (15, -10), (14, 10), (0, 22), (0, 22), (-14, 10), (-15, -10))


def sprout(b):
    b.solid("#3f8f4a", box(-2, -2, 2, 20, 2), depth=0)
    b.moved(-10, -5, 0.5, -62).solid("#8fdc6a", LEAF_OUTLINE, rim=3.4)
    b.moved(10, -9, 0.56, 55).solid("#8fdc6a", LEAF_OUTLINE, rim=3.2)


def leaf(b):
    b = b.moved(0, 0, 0.84, 24)
    b.line(INK, 6, [(0, 20), (0, 29)])
    b.solid("#3fae55", LEAF_OUTLINE)
    b.line("#d3f5b8", 2.2, [(0, -16), (0, 27)])
    for y in (-4, 6):
        for side in (-1, 1):
            b.line("#d3f5b8", 1.6, [(0, y + 4), (side * 8, y - 3)])


def flower(b):
    petals = [disc(11 * math.sin(angle), -11 * math.cos(angle), 8.5) for angle in (i * math.tau / 5 for i in range(5))]
    b.solid("#ff8fb8", *petals, disc(0, 0, 9), depth=3)
    b.solid(GOLD, disc(0, 0, 5.5), rim=1.2, depth=0)


def fruit(b):
    b.solid("#f57f2a", disc(0, 4, 18, 16), depth=5)
    b.solid("#4a9e5c", [(-13, -11), (-4, -12), (-2, -19), (3, -19), (4, -12), (13, -11), (5, -5), (0, -1), (-5, -5)], rim=1.4, depth=0)


def old_tree(b):
    b.solid("#8a5a35", [(-12, 22), (-5, 12), (-5, 0), (5, 0), (5, 12), (12, 22)], depth=0)
    b.solid("#3f8f5a", disc(-10, -4, 10), disc(10, -4, 10), disc(0, -12, 12), disc(0, -2, 9), depth=4)


# --- Paper.


def ticket(b, color, sign):
    b = b.moved(0, 0, 1, -14)
    b.solid(color, [*disc(-30, 0, 5, None, -90, 90)[::-1], (-30, -18), (30, -18), *disc(30, 0, 5, None, 270, 90), (30, 18), (-30, 18)])
    for y in range(-13, 15, 6):
        b.line(darker(color, 0.35), 2, [(16, y - 1.5), (16, y + 1.5)])
    sign(b.moved(-5, 0, 0.44))


def friend(b):
    """A face, as on the cards of characters."""
    b.solid("#2d6f9f", disc(0, 30, 24, 18, 180, 360), rim=4, depth=0)
    b.solid("#ffd9b3", disc(0, -5, 19), rim=4, depth=0)
    b.flat("#8c5a2b", disc(0, -7, 19.5, None, 180, 360))


def onward(b):
    """Fast, and by itself."""
    for x in (-20, 8):
        b.solid("white", [(x - 6, -22), (x + 20, 0), (x - 6, 22)], rim=4, depth=0)


def cup(b):
    """The championship's, with a heavenly peach."""
    for side in (-1, 1):
        b.line(INK, 12, disc(side * 19, -12, 9))
        b.line(GOLD, 5, disc(side * 19, -12, 9))
    b.solid(GOLD, [(-20, -28), (20, -28), (16, 0), (5, 10), (5, 18), (15, 28), (-15, 28), (-5, 18), (-5, 10), (-16, 0)], rim=4)
    b.moved(0, -14, 0.32).flat("#f0709a", HEART)


def invitation(b):
    """A letter whose seal glows like its sender."""
    b = b.moved(0, 0, 1, -8)
    b.solid(PAPER, box(-29, -20, 29, 21, 4))
    b.line("#b98a5a", 2, [(-27, 19), (-6, 0)])
    b.line("#b98a5a", 2, [(27, 19), (6, 0)])
    b.solid("#ffe2a8", [(-28, -19), (28, -19), (0, 8)], rim=1.3, depth=3)
    b.solid("#d8432f", disc(0, 4, 12), rim=1.6, depth=3)
    b.moved(0, 3, 0.26).flat("#ffd27a", FLAME)


def thanks(b, color, sign):
    """A letter with a ribbon in the colour of what was helped with."""
    b = b.moved(0, 0, 1, 6)
    b.solid(PAPER, box(-23, -28, 23, 26, 3))
    b.line(color, 2.4, box(-18, -23, 18, 21, 2) + [(18, -23)])
    for y in (9, 15):
        b.line("#c9a878", 2, [(-12, y), (4, y)])
    sign(b.moved(0, -8, 0.42))
    for side in (-1, 1):
        b.solid(color, [(15, 14), (15 + side * 9, 30), (15 + side * 2, 28)], rim=1.4, depth=0)
    b.solid(color, disc(15, 14, 8), rim=1.6, depth=3)


def heart(b):
    b.solid("#f0709a", HEART, rim=4)


def crossed_swords(b):
    for angle in (42, -42):
        sword(b.moved(0, 0, 1, angle))


def talisman(b, color, sign):
    """Yellow paper with a sign, on a string."""
    b = b.moved(0, 0, 1, 7)
    b.solid("#ffd95e", [(-18, -25), (-13, -30), (13, -30), (18, -25), (18, 29), (-18, 29)])
    for y in (-19, 23):
        b.line(color, 2.6, [(-13, y), (13, y)])
    b.solid(color, disc(0, -25, 3), rim=1, depth=0)
    sign(b.moved(0, 2, 0.56))


def turtle(b):
    b.solid("#8fd46a", *(disc(x, y, 7.5) for x, y in ((-18, -12), (18, -12), (-18, 18), (18, 18))), disc(0, -23, 9.5), rim=3, depth=0)
    b.solid("#2f8f55", disc(0, 3, 21, 22), rim=3)
    b.flat("#a9e08a", star(11, 0.87, 3, 0, 3))


# --- What works for an hour, or opens something.


def incense_burner(b, color, thing):
    """Its smoke brings more of what it shows."""
    smoke = curve((-4, -10), (-4, -10), (-11, -18), (2, -24), (-1, -32), (-1, -32), (11, -23), (-1, -17), (5, -10), (5, -10))
    b.solid("white", smoke, rim=1.4, depth=0)
    for side in (-1, 1):
        b.solid(color, [(side * 9, 20), (side * 20, 16), (side * 19, 31), (side * 13, 31)], depth=0)
        b.solid(color, box(side * 24 - 2.5, -11, side * 24 + 2.5, 0, 2), depth=0)
    b.solid(lighter(color, 0.25), disc(0, -4, 15, 9, 180, 360), depth=3)
    b.solid(color, curve((-24, 1), (-24, 1), (24, 1), (24, 1), (24, 14), (12, 25), (-12, 25), (-24, 14)), depth=5)
    b.solid(lighter(color, 0.25), box(-27, -4, 27, 2, 3), depth=0)
    thing(b.moved(0, 11, 0.5))


def story_key(b):
    b = b.moved(0, 0, 1, 40)
    b.solid(GOLD, box(-3.5, -6, 3.5, 31, 2), box(0, 13, 13, 19, 1), box(0, 23, 11, 29, 1), disc(0, -16, 15), depth=4)
    b.solid("#e0559a", disc(0, -16, 7.5), rim=1.4, depth=3)


def awakening_gem(b, dark="#7a45c9"):
    """A star, each ray with a lit side."""
    points = star(31, 0.52, y=3)
    b.solid(dark, points, depth=0)
    for ray in range(0, 10, 2):
        b.flat(lighter(dark, 0.55 if ray in (0, 8) else 0.35), [points[ray], points[ray - 1], (0, 3)])
    b.flat(lighter(dark, 0.8), star(9, 0.8, y=3))


def awakening_fragment(b, dark="#8a5bd6"):
    """A ray that broke off that star."""
    b = b.moved(0, 0, 1, 24)
    b.solid(dark, [(0, -31), (14, 10), (4, 28), (-6, 20), (-13, 12)], depth=0)
    b.flat(lighter(dark, 0.6), [(0, -31), (-13, 12), (-6, 20), (1, 8)])
    b.flat(lighter(dark, 0.3), [(1, 8), (-6, 20), (4, 28)])


ITEMS = {
    1010001: stamina, 1010011: rice_ball, 1010012: lunch_box, 1020001: fighting_spirit, 1030001: coin, 1040001: rainbow_stone,
    1050001: strength_ball, 1060001: (stone, "#cfeeda", sprout), 1060002: (stone, "#a9e0c8", leaf), 1060003: (stone, "#cfd6ff", flower),
    1060004: (stone, "#ffe39a", fruit), 1060005: (stone, "#e0c3a0", old_tree), 1070001: (ticket, "#7ec3f5", friend), 1070002: invitation,
    1080001: (incense_burner, BRONZE, coin), 1080002: (incense_burner, "#6b8fa8", strength_ball), 1090001: arena_medal,
    1100001: (talisman, "#d8432f", sword), 1100002: (talisman, "#2f7d4a", turtle), 1110001: (ticket, "#f0655a", cup),
    1120001: (thanks, "#4a9e5c", heart), 1120002: (thanks, "#d8432f", crossed_swords),
    1160001: (ticket, "#8a5bd6", onward), 1170001: awakening_gem, 1170002: awakening_fragment, 1190001: story_key, 1210001: trainer_point,
}



def draw_item(b, number):
    thing, *look = ITEMS[number] if isinstance(ITEMS[number], tuple) else (ITEMS[number],)
    thing(b, *look)


# --- Runes: curved jade with a sign, by their types.


def claws(b, color):
    for x in (-17, 0, 17):
        b.flat(color, curve((x + 9, -28), (x + 9, -28), (x + 5, 2), (x - 9, 28), (x - 9, 28), (x - 4, 0)))


def target(b, color):
    b.line(color, 7, disc(0, 0, 20))
    b.flat(color, disc(0, 0, 8))
    for x, y in ((0, -1), (0, 1), (-1, 0), (1, 0)):
        b.line(color, 7, [(17 * x, 17 * y), (30 * x, 30 * y)])


def gale(b, color):
    for y, length, radius in ((-10, 10, 9), (3, 18, 8), (16, 4, 7)):
        b.line(color, 6.5, [(-28, y), (length, y)])
        b.line(color, 6.5, disc(length, y - radius if y < 10 else y + radius, radius, None, 90 if y < 10 else -90, -140 if y < 10 else 140))


def eye(b, color):
    b.flat(color, curve((-31, 0), (-31, 0), (-12, -17), (12, -17), (31, 0), (31, 0), (12, 17), (-12, 17)))
    b.flat(INK, disc(0, 0, 11))
    b.flat(color, disc(-4, -4, 4))


def whole(*outlines):
    return lambda b, color: [b.flat(color, outline) for outline in outlines]


RUNES = {1: ("#d8432f", claws), 2: ("#4fae55", whole(HEART)), 3: ("#e0559a", target), 4: ("#2fa8a3", gale), 5: ("#f07a2a", whole(FLAME)),
         6: ("#8e2f5c", whole(DROP)), 7: ("#7fa9d6", whole(*CLOUD)), 8: ("#e8b21e", whole(BOLT)), 9: ("#3b72c4", whole(SHIELD)),
         10: ("#8a5a35", eye), 11: ("#8a5bb5", whole(star(20, x=-10, y=8), star(15, x=15, y=-14)))}
JADE = curve(*disc(-3, -6, 25, None, 150, 390)[::5], (11, 12), (10, 17), (20, 17), (27, 23), (19, 31), (0, 31), (-17, 23))


def rune(b, color, sign=None):
    """Without a sign it has the hole that all have."""
    b.solid(color, JADE, depth=6)
    b.flat(lighter(color, 0.7), disc(-15, -18, 5, 3))
    if sign:
        sign(b.moved(-3, -4, 0.52), darker(color, 0.4))
        sign(b.moved(-4, -5.5, 0.52), "white")
    else:
        b.solid(CREAM, disc(-3, -7, 7), rim=1.6, depth=0)


def rune_type(b, color, sign):
    b.solid(color, disc(0, 0, 29))
    sign(b.moved(0, 0, 0.68), "white")


def picture(path, side, thing, *look, share=0.9):
    painter = Painter(side, side)
    thing(Brush(painter, side / 2, side / 2, side * share), *look)
    painter.save(path)


if __name__ == "__main__":
    for item in ITEMS:
        picture(f"2d/common/14_item/common_item_{item}.png", 64, draw_item, item, share=0.8)
    for number, look in RUNES.items():
        picture(f"2d/common/14_item/common_item_24{number:04}.png", 64, rune, *look, share=0.78)

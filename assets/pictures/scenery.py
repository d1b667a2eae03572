"""The places of stories and comics, painted from a few words each. It saves nothing by itself."""
import math
import random

from PIL import Image, ImageColor, ImageDraw

WIDTH, HEIGHT, HORIZON = 640, 1136, 640
FINE = 2

# The top and the foot of the sky, and the light that lies on everything else.
SKIES = {
    "day": ("#5fb0ec", "#dff3fb", None), "dusk": ("#5b4d9a", "#ffc27a", ("#c8643c", 0.25)),
    "night": ("#0d1533", "#3a4a85", ("#141c48", 0.55)), "storm": ("#333a4a", "#7d8796", ("#2c3442", 0.42)),
    "cloudy": ("#93a3b5", "#dde3e8", ("#8894a3", 0.2)),
    "cursed": ("#2c1840", "#a5588c", ("#3c1c50", 0.42)),
}


def mix(first, second, share):
    first, second = (ImageColor.getrgb(color) if isinstance(color, str) else color for color in (first, second))
    return tuple(round(a + (b - a) * share) for a, b in zip(first, second))


class Canvas:
    def __init__(self, sky):
        self.image = Image.new("RGB", (WIDTH * FINE, HEIGHT * FINE))
        self.draw = ImageDraw.Draw(self.image)
        self.sky = sky
        self.chance = random.Random(7)

    def lit(self, color, glows):
        light = SKIES[self.sky][2]
        return color if glows or not light else mix(color, *light)

    def polygon(self, points, color, glows=False):
        self.draw.polygon([(x * FINE, y * FINE) for x, y in points], self.lit(color, glows))

    def box(self, left, top, right, bottom, color, radius=0, glows=False):
        self.draw.rounded_rectangle([v * FINE for v in (left, top, right, bottom)], radius * FINE, self.lit(color, glows))

    def oval(self, x, y, width, height, color, glows=False):
        self.draw.ellipse([v * FINE for v in (x - width, y - height, x + width, y + height)], self.lit(color, glows))

    def scatter(self, count, top, bottom):
        return [(self.chance.uniform(0, WIDTH), self.chance.uniform(top, bottom)) for _ in range(count)]


def sky(c):
    top, foot, _ = SKIES[c.sky]
    for y in range(HEIGHT):
        c.box(0, y, WIDTH, y + 1, mix(top, foot, min(1, y / HORIZON)), glows=True)
    if c.sky == "night":
        for x, y in c.scatter(60, 0, 480):
            c.oval(x, y, 2, 2, "#e8ecff", True)
        return c.oval(490, 190, 52, 52, "#fdf3c8", True)
    for x, y, size in ((120, 170, 1), (500, 280, 0.8), (400, 80, 0.6)):
        cloud(c, x, y, size * (1.9 if c.sky in ("storm", "cloudy") else 1))


def cloud(c, x, y, size, color="#ffffff"):
    for dx, dy, width, height in ((0, 0, 100, 26), (-30, -20, 44, 32), (25, -28, 50, 40)):
        c.oval(x + dx * size, y + dy * size, width * size, height * size, color)


def ridge(c, base, height, color, phase):
    line = [(x, base - height * (0.6 + 0.3 * math.sin(x / 95 + phase) + 0.1 * math.sin(x / 37))) for x in range(0, WIDTH + 8, 8)]
    c.polygon([(0, HEIGHT), *line, (WIDTH, HEIGHT)], color)


def hills(c):
    ridge(c, HORIZON, 230, "#8fb4cf", 1)
    ridge(c, HORIZON, 110, "#6fa982", 4)


def sea(c):
    ridge(c, HORIZON - 110, 90, "#8fb4cf", 2)
    c.box(0, HORIZON - 120, WIDTH, HEIGHT, "#3f9bd0")
    for x, y in c.scatter(22, HORIZON - 110, HORIZON):
        c.box(x, y, x + 40, y + 4, "#cdeefb", 2)


def volcano(c):
    c.polygon([(20, HORIZON), (270, 290), (370, 290), (640, HORIZON)], "#7a5a55")
    c.polygon([(270, 290), (370, 290), (345, 350), (322, 320), (296, 390)], "#ff8a3c", True)
    ridge(c, HORIZON, 90, "#94705a", 2)


def cloud_bank(c):
    for x in range(0, WIDTH + 100, 130):
        cloud(c, x, HORIZON - 30 - x % 3 * 25, 1.5, "#eef5fc")


def rainbow(c):
    for number, color in enumerate(("#f08a8a", "#f7b96a", "#f5e678", "#8fd694", "#7fbef0", "#b79be8", "#bfe3f8")):
        c.oval(320, HORIZON, 400 - number * 22, 440 - number * 22, color)


def ground(color):
    def paint_on(c):
        c.box(0, HORIZON, WIDTH, HEIGHT, color)
        c.oval(320, 900, 400, 190, mix(color, "#fff2cf", 0.3))
        for x, y in c.scatter(46, HORIZON + 10, HEIGHT):
            size = (y - HORIZON) / 40 + 4
            c.oval(x, y, size, size / 3, mix(color, "#243040", 0.14))

    return paint_on


def tree(c, x, y, size, leaves="#3f8f57"):
    c.box(x - 12 * size, y - 130 * size, x + 12 * size, y, "#6e4c33")
    for dx, dy, radius, shade in ((-45, -140, 55, 0), (45, -145, 58, 0), (0, -195, 66, 0.12), (-18, -210, 30, 0.25)):
        c.oval(x + dx * size, y + dy * size, radius * size, radius * size, mix(leaves, "#f5ffb0", shade))


def trees(c):
    for x, y, size in ((40, 690, 1.2), (600, 680, 1), (500, 650, 0.55)):
        tree(c, x, y, size)


def forest(c):
    for x in range(-20, WIDTH + 80, 95):
        tree(c, x, HORIZON + 10, 1.3 + x % 4 * 0.15, "#2f6f52")
    for x in (10, 630):
        tree(c, x, 820, 2.9, "#27603f")


def house(c, x, y, size, roof):
    c.box(x - 90 * size, y - 110 * size, x + 90 * size, y, "#f1e4c8")
    c.polygon([(x + dx * size, y + dy * size) for dx, dy in ((-125, -100), (-70, -175), (70, -175), (125, -100))], roof)
    for dx in (-62, 22):
        c.box(x + dx * size, y - 80 * size, x + (dx + 40) * size, y - 35 * size, "#ffd98a", 3, True)


def village(c):
    for x, y, size, roof in ((330, 645, 0.8, "#4d6a8c"), (70, 690, 1.3, "#a5483a"), (580, 700, 1.4, "#56798a")):
        house(c, x, y, size, roof)


def hall(c):
    house(c, 320, 660, 2.1, "#3d5a80")
    c.box(285, 520, 355, 660, "#8a3a2c")


def posts(c):
    c.box(0, 622, WIDTH, 632, "#9a7448")
    for x in range(20, WIDTH, 75):
        c.box(x, 596, x + 12, 664, "#83603a", 4)
    for x in (70, 570):
        c.box(x - 9, 600, x + 9, 780, "#83603a")
        c.box(x - 55, 650, x + 55, 664, "#83603a", 6)
        c.box(x - 26, 620, x + 26, 730, "#e0bf72", 18)


def lantern(is_lit):
    def paint_on(c):
        for radius, glow in ((120, "#565178"), (86, "#9a7a70")) if is_lit and c.sky == "night" else ():
            c.oval(320, 330, radius, radius, glow, True)
        c.polygon([(270, 680), (296, 380), (344, 380), (370, 680)], "#a9adb5")
        c.box(278, 290, 362, 384, "#ffd76a" if is_lit else "#4a5266", 10, is_lit)
        c.box(262, 376, 378, 396, "#8b909c", 5)
        c.polygon([(245, 298), (320, 232), (395, 298)], "#a5483a")

    return paint_on


def stands(c):
    for row in range(5):
        top = 380 + row * 46
        c.box(0, top, WIDTH, top + 46, mix("#b9a88c", "#e6d8bc", row / 5))
        for x in range(12 + row % 2 * 16, WIDTH, 32):
            c.box(x - 11, top + 22, x + 11, top + 44, c.chance.choice(("#d8432f", "#3b82c4", "#4a9e5c", "#d9a21b")), 6)
            c.oval(x, top + 15, 8, 8, "#f3cfa8")
    c.box(0, 606, WIDTH, HORIZON, "#8a3a2c")
    for x in range(60, WIDTH, 130):
        c.box(x, 270, x + 5, 380, "#6e4c33")
        c.polygon([(x + 5, 270), (x + 65, 292), (x + 5, 314)], "#f59b2f")


def spring(c):
    for x in range(40, WIDTH, 70):
        c.oval(x, 760 + abs(x - 320) / 6, 46, 30, "#8b909c")
    c.oval(320, 900, 350, 135, "#8fdadf")
    for x in (130, 330, 520):
        cloud(c, x, 830 + x % 70, 0.55)


def room(wall, blanket):
    def paint_on(c):
        for corners in ((0, 0, WIDTH, 200), (0, 0, 170, HEIGHT), (470, 0, WIDTH, HEIGHT), (0, 500, WIDTH, HEIGHT)):
            c.box(*corners, wall)
        for corners in ((160, 190, 480, 204), (150, 496, 490, 514), (160, 190, 174, 500), (466, 190, 480, 500), (314, 190, 326, 500),
                        (0, 90, WIDTH, 116), (0, 690, WIDTH, 710)):
            c.box(*corners, "#83603a")
        for x in (120, 460):
            c.box(x, 176, x + 60, 540, blanket, 14)
        for number, y in enumerate(range(710, HEIGHT, 54)):
            c.box(0, y, WIDTH, y + 54, mix("#c79a62", "#b4854e", number % 2))
        c.box(-20, 640, 250, 830, "#6e4c33", 14)
        c.box(-20, 660, 236, 730, "#ffffff", 20)
        c.box(60, 668, 244, 800, blanket, 20)
        c.box(500, 620, 640, 790, "#8f6a42", 6)
        c.box(540, 575, 584, 620, "#b8583c", 8)
        c.oval(562, 548, 38, 36, "#4a9e5c")

    return paint_on


def rain(c):
    for x, y in c.scatter(130, -40, HEIGHT):
        c.polygon([(x, y), (x + 2, y), (x - 14, y + 52), (x - 16, y + 52)], "#c3d0e0", True)


def wind(c):
    for x, y in c.scatter(26, 60, 900):
        c.box(x - 80, y, x + 80, y + 4, "#ffffff", 2)
        c.oval(x + 96, y, 11, 5, "#5bb85f")


def lightning(c):
    c.polygon([(330, 150), (240, 380), (310, 370), (260, 600), (420, 310), (340, 320), (410, 150)], "#ffe45c", True)


def sun(c):
    for radius, color in ((110, "#cfeaf5"), (80, "#fff3b8"), (58, "#ffd54a")):
        c.oval(320, 300, radius, radius, color)


GRASS, SAND, STONE, ASH, CLOUD = (ground(color) for color in ("#7fbf63", "#e2c98f", "#b8b4ac", "#b08a68", "#dce9f7"))
ROOM, WARD = room("#efdfbd", "#5f93c4"), room("#e6f1ee", "#9fd4c0")

# The sky, then what is painted from far to near.
PLACES = {
    "myroom": ("day", hills, ROOM),
    "myroom_03": ("storm", hills, rain, ROOM),
    "hospital_01": ("day", hills, WARD),
    "hospital_03": ("storm", hills, rain, WARD),
    "itsukushima_practice_field": ("day", sea, SAND, posts),
    "itsukushima_practice_field_02": ("storm", sea, SAND, posts, rain),
    "tatara_practice_field_01": ("dusk", volcano, ASH, posts),
    "tatara_practice_field_kegare": ("cursed", volcano, ASH, posts),
    "kumonokuni_practice_field_01": ("day", cloud_bank, CLOUD, posts),
    "kumonokuni_practice_field_04": ("cloudy", cloud_bank, CLOUD, posts, rain),
    "kumonokuni_practice_field_05": ("day", cloud_bank, CLOUD, posts, wind),
    "kumonokuni_practice_field_06": ("storm", lightning, cloud_bank, CLOUD, posts),
    "kumonokuni_practice_field_07": ("day", sun, cloud_bank, CLOUD, posts),
    "kumonokuni_practice_field_08": ("cloudy", cloud_bank, CLOUD, posts),
    "rainbow_road": ("day", rainbow, cloud_bank, CLOUD),
    "izumo_practice_field": ("day", hills, SAND, hall, posts),
    "izumo_plaza": ("day", hills, STONE, hall, trees),
    "meadow": ("day", hills, GRASS, trees),
    "forest": ("cloudy", hills, GRASS, forest),
    "village": ("day", hills, STONE, village, lantern(True)),
    "village_night": ("night", hills, STONE, village, lantern(True)),
    "village_dark": ("night", hills, STONE, village, lantern(False)),
    "hot_spring": ("dusk", hills, STONE, village, spring),
    "arena": ("day", SAND, stands),
}


def paint(place):
    canvas = Canvas(place[0])
    for layer in (sky, *place[1:]):
        layer(canvas)
    return canvas.image.resize((WIDTH, HEIGHT), Image.BOX)

"""The training grounds of a produce run, with their weathers, places and cameras, and the kegare that infest them."""
import math
import random
from dataclasses import dataclass, replace

import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter

from pictures.palette import few_colors

from .faces import Face, Mood, draw_eyes
from .figure import Figure, Part, add_mesh, bands, column, darker, fade, grid_triangles, lighter, write_image
from .files import Gltf, link
from .monsters import add_head
from .vectors import add, ease, look, quaternion, sub, times, wave

FOLDER = "3d/models/bg/"
FIELD_OF_VIEW = 45
# The floor's picture and the light map cover a square of twice this; beyond it their rims go on.
REACH = 1800
YARD_MIDDLE, YARD_SIZE = (0, -120), (560, 800)
WOOD, STONE, PAPER = "#8a5c3c", "#b4b0aa", "#fff4dc"


@dataclass
class Ground:
    model: str
    # Names of pictures, which a weather replaces by those with its ending.
    lightmap: str
    sky_picture: str
    grass: str
    yard: str
    leaves: tuple
    hills: str
    sky: tuple
    # Methods of `Builder`.
    things: str
    clouds: str = "clouds"
    light: str = "#ffffff"
    paved: bool = False


DAY = ("#4f9fe8", "#9fd4fa", "#e8f6ff")
HIGHLAND = Ground("bg_produce03/bg_produce03_training", "bg_produce03_lightmap", "bg_produce03_sky_01", "#8fcf78", "#e8dcb4", ("#58b070", "#7cc878"),
                  "#7fb8a8", ("#7fa8d0", "#b8d0e4", "#eef2f6"), "windmills fence flowers trees")
SHRINE = Ground("bg_produce3_01/bg_produce3_01_training", "lightmap_01", "sky_01", "#5c9c74", "#b8bcb4", ("#2f7860", "#3f8c68"), "#5c8c94",
                ("#4a6ca8", "#a8c0d0", "#f8e4c0"), "gate lanterns rocks pines", paved=True)
GROUNDS = [
    Ground("bg_produce1_01/bg_produce1_training", "bg_produce01_lightmap_01", "bg_qst01_sky_01", "#86c862", "#ecd4a0", ("#4fa850", "#78c058", "#f8b8cc"),
           "#78b490", DAY, "hall fence lanterns flowers trees", "bg_qst01_cloud_01"),
    Ground("bg_produce2_01/bg_produce2_training", "lightmap", "sky", "#c4bc62", "#d8ccbc", ("#e8683a", "#f0a838", "#d0483a"), "#b09484",
           ("#68a0e0", "#c0d8f0", "#ffecd0"), "tower banners rocks trees", paved=True),
    SHRINE,
    replace(SHRINE, model="bg_produce3_01/bg_produce3_02_training", lightmap="lightmap_02", sky_picture="sky_02", grass="#6c6c94", yard="#aca4bc",
            leaves=("#4c4078", "#68508c"), hills="#584c80", sky=("#2c2454", "#8058a0", "#f0a088"), things="ruins lanterns rocks pines", light="#f0e4ff"),
    HIGHLAND,
    replace(HIGHLAND, model="bg_produce03/bg_produce03_training_rainbow", lightmap="lightmap_rainbow", sky_picture="sky_rainbow", sky=DAY,
            things=HIGHLAND.things + " rainbow"),
]
# By a ground's light map: each weather's ending, light and sky.
WEATHERS = {
    "bg_produce01_lightmap_01": [("_storm", "#8c98b8", ("#242c44", "#4c5870", "#8894a4"))],
    "bg_produce03_lightmap": [("_red", "#fff0d0", ("#3c94f0", "#a0d8ff", "#ffe8b8")), ("_blue", "#a4b8dc", ("#485c80", "#7c90ac", "#b4c4d4")),
                              ("_green", "#dcf8e4", ("#48b0b8", "#a0e0d4", "#f0fff0")), ("_yellow", "#b4ac9c", ("#302c48", "#686070", "#d8c478"))],
}


class Builder:
    """Puts things round the yard. The cameras look at it from +z."""

    def __init__(self, ground):
        self.ground, self.figure, self.dice = ground, Figure(), random.Random(ground.things.removesuffix(" rainbow"))
        # Place on the floor and radius.
        self.shadows = []

    def box(self, at, size, paint):
        """`at` is the middle of its underside."""
        root = math.sqrt(0.5)
        self._square([(size[1], size[0] * root, size[2] * root), (0, size[0] * root, size[2] * root)], paint, at)

    def _square(self, profile, paint, at):
        corners = np.array([(1, 1), (1, -1), (-1, -1), (-1, 1)]) * math.sqrt(0.5)
        self.figure.skin([[(at[0] + a * x, at[1] + y, at[2] + b * z) for a, b in corners] for y, x, z in profile], paint)

    def roof(self, at, width, depth, height, color):
        profile = [(height, width * 0.42, 6), (height * 0.42, width * 0.56, depth * 0.36), (8, width * 0.74, depth * 0.74), (0, width * 0.72, depth * 0.72)]
        self._square(profile, fade(lighter(color, 0.2), color, darker(color)), at)

    def _round_the_yard(self, count, nearest, farthest):
        for i in range(count):
            angle = math.radians(-125 + 250 * (i + self.dice.random()) / count)
            away = self.dice.uniform(nearest, farthest) + (620 if abs(angle) < 0.26 else 0)
            yield away * math.sin(angle) * 0.8, -away * math.cos(angle) - 200

    def hills(self):
        for i in range(13):
            angle, height = math.radians(-150 + i * 25), self.dice.uniform(380, 820)
            profile = [(height, 90), (height * 0.82, 520), (height * 0.35, 1150), (-20, 1700)]
            self.figure.lathe(profile, fade(lighter(self.ground.hills), self.ground.hills), at=(5600 * math.sin(angle), 0, -5600 * math.cos(angle)), sides=8)

    def trees(self):
        for x, z in self._round_the_yard(20, 1050, 1500):
            size, color = self.dice.uniform(0.85, 1.25), self.dice.choice(self.ground.leaves)
            self.figure.lathe([(200 * size, 14), (0, 24)], WOOD, at=(x, 0, z), sides=5)
            for dx, y, radius in ((0, 300, 115), (-80, 220, 88), (84, 226, 84)):
                self.figure.ball((x + dx * size, y * size, z + abs(dx) * 0.3), np.multiply((1, 0.85, 1), radius * size), fade(lighter(color), color, darker(color)), sides=8)
            self.shadows.append((x, z, 150 * size))

    def pines(self):
        for x, z in self._round_the_yard(30, 1000, 1550):
            size, color = self.dice.uniform(0.9, 1.5), self.dice.choice(self.ground.leaves)
            self.figure.lathe([(110, 16), (0, 22)], darker(WOOD), at=(x, 0, z), sides=5)
            for y, radius in ((70, 125), (170, 98), (262, 68)):
                self.figure.lathe([((y + 170) * size, 2), (y * size, radius * size)], fade(lighter(color, 0.25), darker(color, 0.2)), at=(x, 0, z), sides=10, folds=0.2)
            self.shadows.append((x, z, 130 * size))

    def rocks(self):
        for x, z in self._round_the_yard(12, 800, 950):
            size = self.dice.uniform(28, 62)
            self.figure.ball((x, size * 0.3, z), (size * 1.3, size, size), fade(lighter(STONE), darker(STONE)), turn=(0, x, 12), sides=6, square=0.8)
            self.shadows.append((x, z, size * 1.5))

    def flowers(self):
        for x, z in self._round_the_yard(14, 820, 960):
            self.figure.ball((x, 14, z), (58, 38, 46), fade(lighter(self.ground.leaves[1]), self.ground.leaves[0]), sides=7)
            color = self.dice.choice(("#ffffff", "#ff9ab8", "#ffe066"))
            for dx, y, dz in ((-28, 40, 22), (6, 50, 16), (32, 34, 28)):
                self.figure.ball((x + dx, y, z + dz), (8, 8, 8), color, sides=4)

    def fence(self):
        for side in (-1, 1):
            posts = [(side * 680 * math.sin(a), -940 * math.cos(a) - 120) for a in np.linspace(0.33, 1.9, 11)]
            for x, z in posts:
                self.box((x, 0, z), (14, 78, 14), fade(lighter(WOOD, 0.45), WOOD))
            for y in (28, 58):
                self.figure.tube([(x, y, z) for x, z in posts], (5, 5), lighter(WOOD, 0.35), sides=4, facing=(0, 1, 0))

    def lanterns(self):
        for x, z in ((-330, -760), (330, -760), (-470, -300), (470, -300)):
            self.figure.lathe([(86, 22), (80, 11), (16, 12), (0, 28)], fade(STONE, darker(STONE)), at=(x, 0, z), sides=6)
            self.box((x, 86, z), (32, 30, 32), "#ffe490")
            self.figure.lathe([(148, 3), (128, 16), (116, 40)], darker(STONE, 0.2), at=(x, 0, z), sides=6)
            self.shadows.append((x, z, 46))

    def banners(self):
        for i, (x, z) in enumerate(((-220, -1000), (220, -1000), (-400, -720), (400, -720), (-520, -320), (520, -320))):
            self.box((x, 0, z), (8, 290, 8), WOOD)
            self.box((x + 34, 100, z), (58, 180, 3), bands(PAPER, 0.12, ("#d8432f", "#3b82c4", "#e0aa26")[i // 2], 0.88, PAPER))

    def _storey(self, at, width, depth, height, roof, timber=WOOD):
        x, y, z = at
        self.box(at, (width, height, depth), fade(darker(PAPER, 0.25), PAPER, PAPER))
        for i in range(6):
            self.box((x + width * (i / 5 - 0.5), y, z + depth / 2), (18, height, 18), timber)
        self.box((x, y + height * 0.7, z + depth / 2), (width, 12, 12), timber)
        self.box((x, y, z + depth / 2), (width / 5, height * 0.7, 8), "#48302c")
        self.roof((x, y + height, z), width, depth * 1.15, height * 0.75, roof)

    def hall(self):
        self.box((0, 0, -1400), (680, 26, 480), fade(lighter(STONE), STONE))
        self._storey((0, 26, -1420), 560, 340, 190, "#4a6c9c")
        self.shadows.append((0, -1380, 380))

    def tower(self):
        self.box((0, 0, -1420), (560, 30, 520), fade(lighter(STONE), STONE))
        for y, width in ((30, 400), (250, 310), (450, 220)):
            self._storey((0, y, -1440), width, width * 0.9, 150, "#3f7870", "#c03c30")
        self.shadows.append((0, -1400, 340))

    def gate(self):
        for x in (-170, 170):
            self.figure.lathe([(340, 18), (0, 23)], bands("#c8402f", 0.88, "#33283a"), at=(x, 0, -1120), sides=8)
        self.box((0, 270, -1120), (420, 24, 22), "#c8402f")
        self.roof((0, 330, -1120), 400, 90, 56, "#3c4458")
        self._storey((0, 0, -1750), 340, 260, 160, "#3c4458")

    def ruins(self):
        for x, z, height in ((-190, -1100, 360), (190, -1100, 360), (-420, -900, 170), (430, -880, 250), (-560, -520, 280), (570, -500, 110)):
            self.figure.lathe([(height, 44), (height - 22, 44), (height - 26, 32), (26, 34), (0, 48)], fade(lighter(STONE), darker(STONE)), at=(x, 0, z), sides=8)
            self.shadows.append((x, z, 70))
        self.box((0, 360, -1100), (500, 46, 90), fade(lighter(STONE), STONE))
        self.figure.lathe([(300, 2), (190, 62), (70, 2)], fade("#f8d0ff", "#a050e0", "#502890"), at=(0, 0, -1300), sides=5)

    def windmills(self):
        for x, z, size in ((-260, -1500, 1), (480, -2300, 1.1)):
            self.figure.lathe([(470 * size, 2), (380 * size, 86), (378 * size, 68), (0, 108)], bands("#d0583c", 0.28, PAPER, 0.9, STONE), at=(x, 0, z), sides=10)
            self.box((x, 0, z + 102), (50, 90, 12), WOOD)
            hub = np.array((x, 350 * size, z + 112))
            for sail in range(4):
                way = np.array((math.cos(sail * math.pi / 2 + size * 7), math.sin(sail * math.pi / 2 + size * 7), 0))
                self.figure.tube([hub, hub + way * 230], (5, 6, 30, 34, 36), bands(WOOD, 0.32, "#ffffff"), sides=4, flat=0.1)
            self.shadows.append((x, z, 150))

    def rainbow(self):
        for i, color in enumerate(("#ff7080", "#ffb060", "#ffe870", "#88e088", "#68c0ff", "#a888f0")):
            radius = 1150 - i * 52
            self.figure.tube([(radius * math.cos(a), radius * math.sin(a) - 240, -3300) for a in np.linspace(0, math.pi, 21)], (28, 28), color, sides=4, flat=0.1)


# --- Pictures


def spot(size, x, z, across, deep=None):
    """The box in a picture of the floor round a place on it."""
    return [(value / REACH + 1) * size / 2 for value in (x - across, z - (deep or across), x + across, z + (deep or across))]


def draw_crest(draw, size, ground):
    """A star in the ring, so that the yard is not bare while nobody trains there."""
    def point(eighths, radius):
        angle = eighths * math.pi / 4
        return tuple(spot(size, radius * math.sin(angle), 40 + radius * math.cos(angle), 0)[:2])

    pale, deep = lighter(ground.yard, 0.65), darker(ground.yard, 0.2)
    draw.ellipse(spot(size, 0, 40, 190), darker(ground.yard, 0.08), pale, 12)
    for ray in range(8):
        tip = point(ray, 200 if ray % 2 else 285)
        for side, color in ((-0.5, pale), (0.5, deep)):
            draw.polygon([point(0, 0), point(ray + side, 85), tip], color)
    draw.ellipse(spot(size, 0, 40, 42), pale, deep, 8)


def floor_picture(ground):
    """Drawn four times as large and a little soft, for a point of it covers many of the screen."""
    size, dice = 4096, random.Random(1)
    image = Image.new("RGB", (size, size), ground.grass)
    draw = ImageDraw.Draw(image)
    for _ in range(260):
        x, z, radius = dice.uniform(-1600, 1600), dice.uniform(-1600, 1600), dice.uniform(25, 90)
        draw.ellipse(spot(size, x, z, radius), dice.choice((lighter(ground.grass, 0.1), darker(ground.grass, 0.06))))
    draw.rectangle(spot(size, 0, -1050, 95, 250), ground.yard)
    draw.ellipse(spot(size, *YARD_MIDDLE, YARD_SIZE[0] + 22, YARD_SIZE[1] + 22), darker(ground.yard, 0.16))
    yard = Image.new("RGB", image.size, ground.yard)
    marks = ImageDraw.Draw(yard)
    for row in range(-12, 10):
        for place in range(-6, 7):
            shade = dice.choice((lighter(ground.yard, 0.16), ground.yard, darker(ground.yard, 0.05)))
            if ground.paved:
                marks.rectangle(spot(size, place * 112 + row % 2 * 56, row * 84, 56, 42), shade, darker(ground.yard, 0.14), 4)
            else:
                marks.ellipse(spot(size, place * 100 + dice.uniform(-50, 50), row * 84 + dice.uniform(-40, 40), dice.uniform(8, 34)), shade)
    for radius, width in ((330, 16), (300, 8)):
        marks.ellipse(spot(size, 0, 40, radius), None, lighter(ground.yard, 0.65), width)
    draw_crest(marks, size, ground)
    mask = Image.new("L", image.size)
    ImageDraw.Draw(mask).ellipse(spot(size, *YARD_MIDDLE, *YARD_SIZE), 255)
    image.paste(yard, mask=mask)
    return few_colors(image.filter(ImageFilter.GaussianBlur(3)).reduce(4))


def light_picture(shadows, light):
    size = 128
    image = Image.new("RGB", (size * 2, size * 2), "white")
    for x, z, radius in shadows:
        if max(abs(x), abs(z)) + radius < REACH - 120:
            ImageDraw.Draw(image).ellipse(spot(size * 2, x + radius * 0.2, z, radius), "#a8b0cc")
    return ImageChops.multiply(image.filter(ImageFilter.GaussianBlur(1.5)).resize((size, size)), Image.new("RGB", (size, size), light))


def gradient_picture(paint):
    return Image.fromarray(column(paint)[:, None].repeat(2, 1).astype(np.uint8))


def write_weather(folder, ground, shadows, ending, light, sky):
    write_image(f"{folder}{ground.lightmap}{ending}.png", light_picture(shadows, light))
    write_image(f"{folder}{ground.sky_picture}{ending}.png", gradient_picture(((0, sky[0]), (0.6, sky[0]), (0.84, sky[1]), (0.97, sky[2]), (1, sky[2]))))
    if not ending or ending == "_storm":
        write_image(f"{folder}{ground.clouds}{ending}.png", gradient_picture(fade("#b8c0d0", "#687088") if ending else fade("#ffffff", "#ffffff", "#d4e0f4")))


# --- Models


def floor():
    steps = (-9000, -REACH, REACH, 9000)
    points = np.array([(x, 0, z) for z in reversed(steps) for x in steps], float)
    return Part(points, grid_triangles(4, 4, False), None, np.clip((points[:, ::2] / REACH + 1) / 2, 0.006, 0.994), [])


def by_height(figure):
    """As one mesh, for a picture that is one gradient."""
    mesh = figure.joined()
    mesh.along[:, 0] = 0.5
    return mesh


def sky():
    figure = Figure()
    figure.lathe([(12000 * math.sin(a) - 200, 12000 * math.cos(a)) for a in np.linspace(1.5, 0, 8)], "#ffffff", sides=16)
    return by_height(figure)


def clouds():
    figure, dice = Figure(), random.Random(2)
    for i in range(9):
        angle, y = math.radians(-60 + i * 14), dice.uniform(1000, 2300)
        for dx, size in ((-420, 230), (0, 350), (440, 250)):
            figure.ball((8600 * math.sin(angle) + dx, y + size * 0.4, -8600 * math.cos(angle)), (size * 1.5, size * 0.7, size), "#ffffff", sides=8)
    return by_height(figure)


def write_ground(ground):
    folder, name = FOLDER + ground.model.split("/")[0] + "/", ground.model.split("/")[1]
    builder = Builder(ground)
    for thing in ["hills", *ground.things.split()]:
        getattr(builder, thing)()
    file = Gltf()
    lightmap = file.add("textures", {"source": file.add("images", {"uri": ground.lightmap + ".png"})})

    def add_node(node, mesh, picture, light_coordinates=None, lit=False):
        material = file.material(node + "_mt", picture + ".png")
        more = {}
        if light_coordinates is not None:
            file.json["materials"][material]["occlusionTexture"] = {"index": lightmap, "texCoord": 1}
            more = {"TEXCOORD_1": light_coordinates}
        file.node(node, mesh=add_mesh(file, mesh, material, lit=lit, more=more))

    things = builder.figure.joined()
    add_node("floor", floor(), name + "_floor", floor().along)
    # They take only the colour of the light, from a corner of its map.
    add_node("things", things, name, np.full(things.along.shape, 0.01), True)
    add_node("sky_NOFOG", sky(), ground.sky_picture)
    puffs = clouds()
    add_node("clouds_NOFOG", puffs, ground.clouds, np.full(puffs.along.shape, 0.01))
    file.write(folder + name + ".c3b")
    write_image(folder + name + ".png", builder.figure.picture())
    write_image(folder + name + "_floor.png", floor_picture(ground))
    for weather in [("", ground.light, ground.sky), *WEATHERS.get(ground.lightmap, ())]:
        write_weather(folder, ground, builder.shadows, *weather)


def write_kegare():
    folder, name = FOLDER + "bg_produce3_01/", "bg_produce3_01_training_kegare_1"
    figure, gloom = Figure(), fade("#6a4a92", "#40295c", "#281a3c")
    add_head(figure, (0, 15, 0), (20, 17, 18), gloom, 17, 0.68, None)
    figure.tube([(0, 26, 0), (3, 38, -2), (-3, 48, -3)], (9, 4, 0), "#6a4a92", rings=5, sides=6)
    figure.lathe([(3, 18), (1, 29)], "#281a3c", sides=12, folds=0.4)
    file = Gltf()
    file.node("body", mesh=add_mesh(file, figure.joined(), file.material("body_mt", name + ".png")))
    file.node("eye", mesh=add_mesh(file, figure.patches["eye"], file.material("eye_mt", "kegare_000.png", True)))
    file.write(folder + name + ".c3b")
    write_image(folder + name + ".png", figure.picture())
    # It blinks, dozes or glares.
    moods = {0: Mood("", 1.25), 1: Mood("", 0.6), 2: Mood("", "down"), 11: Mood("", 0.8, -1), 12: Mood("", 0.5, -1), 21: Mood("", 0.9, 1), 22: Mood("", "tight")}
    for number, mood in moods.items():
        write_image(f"{folder}kegare_{number:03}.png", draw_eyes(Face("#e03868", "#1c1428", "fierce"), mood).resize((64, 64), Image.LANCZOS))


# --- Places and cameras: x, z and heading

MAIN, MONSTER = (-45, 200, 50), (70, 250, -70)
# The third looks on; the fifth wanders in the 400 by 500 to the left of its place and behind it.
COMPANIONS = [(-150, -20, 18), (140, -10, -18), (-250, -360, 24), (20, -210, 0), (230, -380, 0), (-120, -230, 10), (220, -240, -14), (-300, -120, 30), (310, -90, -30)]
AT_DUMMIES = [(90, 30, 0), (-80, -250, 0), *COMPANIONS[2:3], (70, -190, 0), *COMPANIONS[4:5], (300, -90, 0), (-290, -160, 0), (30, -90, 0), (330, -300, 0)]
DUMMIES, KINDS_WITH_DUMMIES = [(-150, 20, 50), (135, 260, -60)], (3, 5)
KEGARE = [(-170, 170), (190, 120), (10, -40), (-270, -170), (270, -190), (-110, -400), (130, -430), (-60, 330), (150, 360), (-340, -520), (350, -540), (0, -620)]


def write_locators(path):
    file = Gltf()

    def place(name, x, z, heading=0):
        file.node(name, place=(x, 0, z), rotation=quaternion(0, heading))

    for kind in range(1, 7):
        has_dummies = kind in KINDS_WITH_DUMMIES
        place(f"mainchara{kind}_1", *((-70, 215, 75) if has_dummies else MAIN))
        place(f"kegare_beat{kind}", *MONSTER)
        for number, companion in enumerate(AT_DUMMIES if has_dummies else COMPANIONS, 1):
            place(f"chara{kind}_{number}", *companion)
        for number, dummy in enumerate(DUMMIES if has_dummies else (), 1):
            place(f"obj{kind}_{number}", *dummy)
    for number, (x, z) in enumerate(KEGARE, 1):
        place(f"kegare1_{number}", x, z, -x / 12)
    file.write(path)


def write_view(path, seconds, view, main_character=None):
    """`view(t)` gives the camera's place, and what it looks at."""
    file = Gltf()
    camera = file.add("cameras", {"type": "perspective", "perspective": {"yfov": math.radians(FIELD_OF_VIEW), "znear": 1}})
    views = [view(i / 24) for i in range(25)]
    node = file.node("camera", place=views[0][0], camera=camera)
    if main_character:
        file.node("mainchara", place=main_character, rotation=quaternion(0, -20))
    file.motion(seconds, {(node, "translation"): [eye for eye, _ in views], (node, "rotation"): [look(*pair) for pair in views]})
    file.write(path)


def gliding(start, end):
    return lambda t: tuple(add(a, times(sub(b, a), ease(t))) for a, b in zip(start, end))


def write_views(stem):
    overview = ((0, 340, 1080), (0, 40, 0))
    write_view(stem + "_cam_0.c3b", 12, lambda t: ((8 + 10 * wave(t), 120, 668), (78, 84, 100)), (0, 0, 100))
    write_view(stem + "_cam_1.c3b", 14, lambda t: (add(overview[0], (34 * wave(t), 0, 0)), overview[1]))
    write_view(stem + "_cam_2.c3b", 0.8, gliding(overview, ((170, 220, 900), (25, 75, 215))))


def make():
    first = FOLDER + GROUNDS[0].model
    write_locators(first + "_locator.c3b")
    write_views(first)
    for ground in GROUNDS:
        write_ground(ground)
        for ending in ("_locator", "_cam_0", "_cam_1", "_cam_2") if ground is not GROUNDS[0] else ():
            link(f"{FOLDER}{ground.model}{ending}.c3b", f"{first}{ending}.c3b")
    link(FOLDER + "bg_produce2_01/bg_produce2_preparation.c3b", FOLDER + GROUNDS[1].model + ".c3b")
    write_view(FOLDER + "bg_produce03/bg_produce03_training_rainbow_cam_9.c3b", 3, gliding(((-120, 120, 670), (-50, 94, 100)), ((0, 260, 1100), (0, 620, -3300))))
    write_kegare()

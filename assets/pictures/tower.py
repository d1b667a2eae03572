"""The tower of the challenge quest: the icons of its floors, the path between them, and its buttons."""
import math

from draw import BLUE, CREAM, ORANGE
from painter import GOLD, Painter, darker, lighter

TOWER, MAP = "2d/quest/zankyo/zankyo_{}.png".format, "2d/quest/zankyo/map/zankyo_{}.png".format
STONE, ROCK, GLASS, NIGHT, RED = "#dfe3f5", "#7c7fb0", "#a8ecff", "#1d2150", "#e0574f"
# The floors' places in Layer.ccbi.
LAYER_HEIGHT = 700
PLACES = ((100, 50), (188, 108), (116, 178), (208, 230), (124, 306), (206, 378), (110, 434), (198, 492), (108, 552), (196, 640))


def picture(path, width, height, paint):
    painter = Painter(width, height)
    paint(painter)
    painter.save(path)


def floor_icon(name, side, paint):
    """Something that stands on a floating slab."""

    def draw_on(p):
        p.island(side / 2, side - 20, side * 0.44, STONE, ROCK)
        paint(p, side / 2, side - 19)

    picture(MAP(f"mapIcon{name}"), side, side, draw_on)


def mirror(p, x, y, size=14, frame=GOLD):
    p.box(x - size * 0.5, y - 5, x + size * 0.5, y, darker(frame), 2, 1)
    p.oval(x, y - 4 - size * 1.15, size * 0.9, size * 1.15, frame, 1.2)
    p.oval(x, y - 4 - size * 1.15, size * 0.68, size * 0.92, GLASS, 0.8)
    p.sparkle(x - size * 0.2, y - 4 - size * 1.45, size * 0.4)


def crystals(p, x, y):
    for dx, size in ((-12, 22), (12, 25), (0, 37)):
        p.crystal(x + dx, y + 1, size, "#b9a0ff")


def gate(p, x, y):
    p.box(x - 11, y - 28, x + 11, y, GLASS)
    for dx in (-13, 13):
        p.box(x + dx - 3, y - 30, x + dx + 3, y + 1, CREAM, 1, 1)
    p.box(x - 20, y - 36, x + 20, y - 29, BLUE, 2, 1)
    p.sparkle(x, y - 15, 7)


def summit(p, x, y):
    p.hall(x, y - 26, 13, 17, CREAM, RED, ORANGE, GLASS)
    p.hall(x, y, 21, 19, CREAM, RED, ORANGE, GLASS)
    for dx in (-31, 31):
        p.sparkle(x + dx, y - 44, 6, GOLD)


def path(p):
    """It comes from the layer below. Its first stretch lies wholly in this picture, so the top layer's ends at its floor."""
    below = (PLACES[-1][0], PLACES[-1][1] - LAYER_HEIGHT)
    for start, end in zip((below,) + PLACES, PLACES):
        steps = round(math.dist(start, end) / 13)
        for step in range(1, steps):
            x, y = (a + (b - a) * step / steps for a, b in zip(start, end))
            p.oval(x, LAYER_HEIGHT - y + 10, 4.4, 3, GLASS, 0.8, NIGHT)


def lock(p):
    p.box(5, 1, 17, 18, None, 6, 2.6, CREAM)
    p.box(2, 10, 20, 24, GOLD, 3, 1.2)
    p.disc(11, 16.5, 2.2, NIGHT)


def tick(p):
    p.disc(10, 10, 9, "#4cb86a", 1.4, "white")
    p.line([(5.5, 10), (9, 13.5), (14.5, 6.5)], "white", 2.2)


def balloon(p):
    p.polygon([(19, 21), (29, 21), (24, 28)], ORANGE)
    p.box(1, 1, 47, 23, CREAM, 10, 1.6, ORANGE)


def mist(p):
    for y in range(p.image.height):
        p.pen.line((0, y, p.image.width, y), (29, 33, 80, round(240 * min(1, 2 - 2 * y / p.image.height))))


def stamp(p):
    p.box(1, 1, 75, 29, None, 6, 2.4, RED)
    p.text(38, 15, "CLEAR", 17, RED, 0)


def button(name, width, color, text, paint):
    def draw_on(p):
        p.box(1, 1, width - 1, 47, color, 9, 1.6, "white")
        paint(p, width / 2, 18)
        p.text(width / 2, 38, text, 10, rim=1.2)

    picture(TOWER(f"btn_{name}"), width, 48, draw_on)


def crown(p, x, y):
    outline = [(-12, -7), (-6, 0), (0, -11), (6, 0), (12, -7), (10, 9), (-10, 9)]
    p.polygon([(x + dx, y + dy) for dx, dy in outline], GOLD, 1)


def chart(p, x, y):
    for dx, height, color in ((-8, 10, GLASS), (0, 21, GOLD), (8, 15, CREAM)):
        p.box(x + dx - 3.6, y + 10 - height, x + dx + 3.6, y + 10, color, 1, 0.9)


floor_icon("1-4A", 60, mirror)
floor_icon("1-4B", 60, crystals)
floor_icon("1-4C", 60, gate)
floor_icon("5", 68, lambda p, x, y: p.hall(x, y, 16, 22, CREAM, BLUE, "#6a8fd8", GLASS))
floor_icon("10", 80, lambda p, x, y: p.hall(x, y, 22, 30, CREAM, RED, "#7a55c0", GLASS))
floor_icon("99", 68, lambda p, x, y: mirror(p, x, y, 18, RED))
floor_icon("100", 84, summit)
picture(MAP("path"), 320, LAYER_HEIGHT, path)
picture(MAP("halo"), 96, 96, lambda p: p.glow(48, 48, 26, GOLD, 230))
picture(MAP("lock"), 22, 25, lock)
picture(MAP("clear"), 20, 20, tick)
picture(MAP("balloon"), 48, 29, balloon)
picture(TOWER("mist"), 320, 52, mist)
picture(TOWER("cleared"), 76, 30, stamp)
picture(TOWER("win10"), 200, 36, lambda p: p.text(100, 18, "계층 돌파!", 24, GLASS, 2.6))
picture(TOWER("win100"), 260, 36, lambda p: p.text(130, 18, "100층 완전 제패!", 26, GOLD, 2.6))
button("rank", 52, lighter(BLUE, 0.2), "랭킹", crown)
button("reward", 52, lighter(BLUE, 0.2), "보상", lambda p, x, y: p.present(x, y, RED))
button("info", 52, lighter(BLUE, 0.2), "공략 정보", chart)
button("difficulty", 62, ORANGE, "난이도", lambda p, x, y: None)

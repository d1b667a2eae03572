"""The title screen: the land of Belmora at dawn, the logo, and what frames the movie or takes its place."""
import math

from draw import BLUE, CREAM, INK, ORANGE, save
from home import paint
from painter import GOLD, Painter, darker, lighter

WIDTH, HEIGHT = 320, 568
WINGS = 54
HORIZON = 285
RAINBOW = ("#f58a8a", "#f8bd7a", "#f8ec94", "#9ade9e", "#8cc4f5", "#b8a2ee")


def sky(p, horizon=HEIGHT):
    p.gradient(0, horizon, "#2f6fc0", "#6db4ee", "#c4e6fa", "#ffe9c4")
    for _ in range(16):
        p.sparkle(p.random.uniform(8, WIDTH - 8), p.random.uniform(8, horizon * 0.3), p.random.uniform(1.2, 3))
    for x, y, size in ((22, 0.52, 20), (300, 0.47, 17), (232, 0.66, 11), (92, 0.72, 10)):
        p.cloud(x, y * horizon, size)


def lantern_tower(p, x, y):
    p.glow(x, y - 112, 44, "#fff2b0", 230)
    p.polygon([(x - 17, y), (x - 9, y - 98), (x + 9, y - 98), (x + 17, y)], "#e9e4da", 1)
    p.polygon([(x + 6, y), (x + 3, y - 97), (x + 8.5, y - 97), (x + 16, y)], "#c9c4c4")
    for height in (45, 75):
        p.box(x - 3, y - height - 9, x + 3, y - height, BLUE, 3, 0.7)
    p.box(x - 16, y - 102, x + 16, y - 96, "#b8503a", 2, 1)
    p.box(x - 11, y - 124, x + 11, y - 102, GOLD, 0, 1)
    p.disc(x, y - 113, 6.5, "#fffbe6")
    p.roof(x, y - 123, 22, 13, "#c8503c")


def world(p):
    sky(p, HORIZON + 20)
    for band, color in enumerate(RAINBOW):
        p.disc(160, 345, 205 - band * 4.5, None, 5, color)
    p.box(-WINGS, HORIZON - 8, WIDTH + WINGS, HEIGHT, "#58b0e0")
    p.mountain(18, HORIZON, 84, 92, "#8aa4cc", "white")
    p.mountain(78, HORIZON, 56, 58, "#9db6d8", "white")
    p.mountain(286, HORIZON, 78, 96, "#a07880", "#ff9a4c")
    p.cloud(296, HORIZON - 104, 9, "#e8dce4")
    p.hills(HORIZON + 16, 9, "#7cc08a", 80, 30)
    lantern_tower(p, 160, HORIZON + 22)
    for x, roof in ((106, "#c8503c"), (214, BLUE)):
        p.hall(x, HORIZON + 20, 17, 17, CREAM, "#b8503a", roof)
    for x, height in ((8, 52), (34, 42), (60, 34), (262, 34), (288, 46), (314, 54)):
        p.pine(x, HORIZON + 34, height)
    p.hills(HORIZON + 46, 6, "#8fd078", 120, 200)
    p.oval(160, 408, 200, 62, "#a8dc84")
    p.hills(470, 7, "#62b468", 110, 60)
    p.hills(515, 5, "#3f9460", 90, 10)
    for _ in range(46):
        x, y = p.random.uniform(4, WIDTH - 4), p.random.uniform(350, 505)
        for petal in range(5):
            p.disc(x + 1.8 * math.cos(petal * 1.257), y + 1.8 * math.sin(petal * 1.257), 1.3, "white" if x % 2 < 1 else "#ffc2d6")
        p.disc(x, y, 1, GOLD)


def logo(p):
    p.text(140, 50, "TALVEK", 62, "white", 8, "white")
    p.text(140, 52, "TALVEK", 62, darker(ORANGE), 5)
    p.text(140, 48, "TALVEK", 62, GOLD, 1.2, lighter(GOLD, 0.6))
    for side in (-1, 1):
        p.polygon([(140 + side * x, y) for x, y in ((60, 90), (98, 90), (90, 99), (98, 108), (60, 108))], "#a8342a", 1.2)
    p.box(64, 85, 216, 104, "#d8432f", 3, 1.2)
    p.text(140, 94.5, "벨모라의 등불", 12, CREAM, 0)
    for x, y, radius in ((18, 18, 9), (262, 16, 11), (272, 76, 6), (9, 78, 5)):
        p.sparkle(x, y, radius)


def movie_frame(p):
    p.box(0, 0, p.width - 0.1, p.height - 0.1, None, 8, 6)
    p.box(1.5, 1.5, p.width - 1.6, p.height - 1.6, None, 6.5, 3, GOLD)


def welcome(p):
    p.box(0, 0, p.width - 0.1, p.height - 0.1, CREAM, 14, 2, BLUE)
    p.text(p.width / 2, p.height / 2, "벨모라의 모험이\n지금 시작된다", 15, INK, 0)
    for x in (20, p.width - 20):
        p.lantern(x, p.height / 2, 8)


land = Painter(WIDTH, HEIGHT, WINGS)
world(land)
# A palette would leave bands in the sky.
save(land.result().convert("RGB"), "2d/title/world.png")
paint("2d/title/sky.png", WIDTH, HEIGHT, sky)
paint("2d/title/logo.png", 280, 112, logo)
paint("2d/title/movie_frame.png", 136, 80, movie_frame)
paint("2d/title/top_bg_tab_tutorial.png", 190, 58, welcome)

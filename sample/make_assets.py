#!/usr/bin/python3
"""Draws what the sample world's game server offers for download: banners, marks and the pictures of announcements and events.
Needs python3-pil and fonts-nanum."""
import json
import sys
from pathlib import Path

HOME = Path(__file__).resolve().parent
sys.path.insert(0, str(HOME.parent / "assets/pictures"))

import home  # noqa: E402
from items import Brush, rainbow_stone, strength_ball  # noqa: E402
from painter import GOLD, lighter  # noqa: E402


def paint(path, *arguments):
    home.paint(HOME / "assets" / path, *arguments)


def night(p):
    p.gradient(0, p.height, "#1c2460", "#5a6fd0")
    p.scatter(p.width // 6, 0, p.height * 0.8, lambda x, y: p.sparkle(x, y, p.random.uniform(0.8, 2.6)))
    p.hills(p.height - 8, 4, "#222a5c", 50)


def shooting_star(p, x, y, size):
    p.polygon([(x + size * 3.4, y - size * 2), (x - size * 0.3, y - size * 0.5), (x + size * 0.4, y + size * 0.5)], "#a9b8f5")
    p.star(x, y, size, GOLD, size / 14)


def moon(p):
    p.disc(16, 16, 14, "#cfe3ff", 1.3)
    for x, y, radius in ((11, 11, 3), (20, 18, 4), (12, 22, 2)):
        p.disc(x, y, radius, "#a3bdea")


# The banners' pictures, by event.

def lanterns(p):
    p.gradient(0, p.height, "#4a1f52", "#e0683f")
    for x in (225, 275):
        p.hall(x, 76, 16, 18, "#5a2f45", "#3a1f35", "#2b1a35")
    for x, y, size in ((20, 12, 5), (70, 8, 4), (130, 11, 5), (190, 13, 7), (240, 20, 11), (282, 16, 8)):
        p.glow(x, y, size * 1.8, GOLD, 130)
        p.lantern(x, y, size)


def stars(p):
    night(p)
    shooting_star(p, 250, 42, 20)
    shooting_star(p, 170, 14, 7)


def balls(p):
    p.gradient(0, p.height, "#1f7a5c", "#9bdc7c")
    for x, y, radius in ((226, 20, 10), (282, 18, 12), (254, 46, 18), (216, 58, 8), (288, 56, 9), (150, 10, 6)):
        strength_ball(Brush(p, x, y, radius * 2.3))


def cup(p):
    p.gradient(0, p.height, "#3a1f6b", "#b06fd6")
    p.glow(256, 32, 30, GOLD, 170)
    for side in (-1, 1):
        p.disc(256 + side * 17, 24, 9, None, 3, GOLD)
    p.polygon([(239, 12), (273, 12), (269, 34), (259, 43), (259, 52), (269, 60), (243, 60), (253, 52), (253, 43), (243, 34)], GOLD, 1.3)
    p.star(256, 26, 8, "white")


def crystals(p):
    p.gradient(0, p.height, "#33307a", "#f59bb0", "#ffe0a0")
    p.scatter(16, 0, 40, lambda x, y: p.sparkle(x, y, 2.5))
    for x, size in ((228, 38), (284, 42), (256, 60)):
        rainbow_stone(Brush(p, x, 68 - size / 2, size))


def tasks(p):
    p.gradient(0, p.height, "#3f97e0", "#c9ecfa")
    p.hills(62, 4, "#7cc26e", 50)
    p.cloud(180, 14, 9)
    home.scroll(p, 236, 36)
    home.present(p, 272, 42)


def banner(p, scene, title):
    scene(p)
    p.text(14, 42, title, 20, rim=2.4, anchor="lm")
    p.round_off(9, 2, "white")


def poster(p, sky, place, title, line):
    """Of an announcement."""
    p.gradient(0, p.height, *sky)
    p.scatter(24, 0, p.height, lambda x, y: p.sparkle(x, y, p.random.uniform(1.5, 4)))
    p.image.alpha_composite(place.image, (5 * p.FINE, 62 * p.FINE))
    p.text(135, 34, title, 24, GOLD, 2.8)
    p.text(135, 300, line, 14)
    p.round_off(12)


def picture(painting):
    painter = home.Painter(260, 210)
    painting(painter)
    return painter


def altar(p):
    p.glow(130, 90, 50, "white", 200)
    p.island(130, 140, 100, "#c9c4f2", "#6f68a0")
    for x, size, color in ((76, 60, "#8ccfff"), (184, 66, GOLD), (130, 120, "#e85d8a")):
        p.crystal(x, 146, size, color)


def mark(p, text, color):
    p.box(0, 0, p.width - 0.2, p.height - 0.2, color, p.height / 2, 1.2, "white")
    p.text(p.width / 2, p.height / 2, text, 9, rim=1)


def table(name):
    return json.loads((HOME / f"tables/{name}.json").read_text("utf-8"))


SCENES = {10: lanterns, 20: stars, 30: balls, 40: cup, 50: crystals, 60: tasks}
titles = {row["eventId"]: row["eventTitle"] for row in table("mEvent")}
images = {row["bannerId"]: row["bannerImagePath"] for row in table("mBanner")}
for row in table("mEventBanner"):
    if images[row["bannerId"]].startswith("2d/banner/"):  # the others ship with the game
        paint(images[row["bannerId"]], 300, 72, banner, SCENES.get(row["eventId"], lanterns), titles[row["eventId"]])

DAWN, DAY = ("#33307a", "#f59bb0", "#ffe0a0"), ("#3f97e0", lighter("#8fd0f5"))
paint("2d/banner/detail_gacha.png", 270, 330, poster, DAWN, picture(altar), "새벽의 부름 뽑기", "새로운 동료가 기다리고 있어요!")
paint("2d/banner/detail_beginner.png", 270, 330, poster, DAY, picture(home.school), "3스텝 수행보너스", "수행을 세 번 마치고 무지개석을 받자!")
paint("2d/home/popup/popup_courses.png", 270, 330, poster, DAWN, picture(home.forge), "새로운 수행지에 도전", "옆으로 넘겨서 골라 보세요!")
for name, text, color, width in (("sale", "SALE", home.RED, 42), ("new", "NEW", home.RED, 42), ("open", "개최 중", "#8a5bb5", 42),
                                 ("double", "강화옥 2배", "#4a9e5c", 54)):
    paint(f"2d/home/badge/badge_{name}.png", width, 15, mark, text, color)

paint("2d/event/point/20/bg.png", 300, 150, lambda p: (night(p), shooting_star(p, 44, 100, 14), shooting_star(p, 240, 36, 10), p.round_off(8)))
for name, text in (("title", "떨어진 별조각을\n모아라"), ("result", "조각 획득!")):
    paint(f"2d/event/point/20/{name}.png", 220, 70, lambda p: p.text(110, 35, text, 24, GOLD, 2.8))
paint("2d/event/point/20/star.png", 32, 32, lambda p: p.star(16, 17, 14.5, GOLD, 1.3))
paint("2d/event/point/20/moon.png", 32, 32, moon)

"""The page of theme events, and the artwork of the sample's one: the festival of a thousand lanterns."""
import math

from draw import BLUE, CREAM, GREY, ORANGE, caption
from painter import GOLD, Painter, darker, lighter

PAGE, FESTIVAL = "2d/eventBase/theme/event_theme_{}.png".format, "2d/event/theme/10/{}.png".format
RED, DUSK = "#e0574f", "#2b2a63"


def plate(p, color):
    p.box(1, 1, p.width - 1, p.height - 1, darker(color, 0.2), 11, 1.6, "white")
    p.box(2.6, 2.6, p.width - 2.6, p.height - 6, color, 9)


def button(name, text, paint):
    p = Painter(68, 58)
    plate(p, BLUE)
    paint(p, 34, 22)
    p.text(34, 45, text, 11, rim=1.2)
    p.save(PAGE(f"btn_{name}"))


def book(p, x, y):
    for side in (-1, 1):
        p.polygon([(x, y - 8), (x + 14 * side, y - 11), (x + 14 * side, y + 8), (x, y + 11)], CREAM, 1)
        for line in (-4, 1):
            p.line([(x + 3 * side, y + line + 1), (x + 11 * side, y + line - 1)], GREY, 1.2)


def question(p, x, y):
    p.disc(x, y, 12, CREAM, 1)
    p.text(x, y, "?", 18, BLUE, 0)


def chart(p):
    p.polygon([(3, 8), (14, 4), (26, 8), (37, 4), (37, 28), (26, 32), (14, 28), (3, 32)], CREAM, 1.2)
    p.line([(8, 25), (16, 17), (23, 22), (30, 13)], RED, 1.8)
    p.star(30, 13, 5, GOLD, 0.8)


def night(p):
    p.gradient(0, 568, "#17163f", DUSK, "#8a4a7c", "#e08a5a", DUSK)
    p.scatter(40, 40, 260, lambda x, y: p.sparkle(x, y, p.random.uniform(1, 3), GOLD))
    p.scatter(26, 120, 300, lambda x, y: p.lantern(x, y, p.random.uniform(2.5, 6), "#f59b4f"))
    p.hills(370, 16, "#4a3570")
    for x in (40, 160, 280):
        p.hall(x, 400, 34, 36, "#6a4a78", RED, "#2f2a5a")
    p.box(0, 400, 320, 568, "#262253")


def fireworks(p):
    for ray in range(14):
        dx, dy = math.cos(ray * math.pi / 7), math.sin(ray * math.pi / 7)
        p.line([(50 + 14 * dx, 50 + 14 * dy), (50 + 36 * dx, 50 + 36 * dy)], "#ff9ad0" if ray % 2 else GOLD, 2)
        p.sparkle(50 + 43 * dx, 50 + 43 * dy, 4)


def logo(p):
    p.text(130, 22, "천 개의", 22, lighter(GOLD, 0.6), 3)
    p.text(130, 58, "등불 축제", 42, GOLD, 4)


def title(p):
    """On buttons that lead to the event."""
    p.gradient(0, p.height, DUSK, "#8a4a7c")
    p.lantern(25, p.height / 2, 14)
    p.text(p.width / 2 + 19, p.height / 2, "천 개의\n등불 축제", 21, GOLD, 2.2)
    p.round_off(14, 3, "white")


button("reward", "보상", lambda p, x, y: p.present(x, y, RED))
button("story", "스토리", book)
button("mission", "미션", lambda p, x, y: p.star(x, y, 14, GOLD, 1))
button("howto", "이용 방법", question)
for path, width, height, paint in (
    (PAGE("btn_quest"), 220, 56, lambda p: plate(p, ORANGE)),
    (PAGE("icon_map"), 40, 36, chart),
    ("2d/common/01_btn/common_btn_sub_m_p_w96.png", 48, 40, lambda p: plate(p, ORANGE)),
    ("2d/common/01_btn/common_btn_sub_m_g_w96.png", 48, 40, lambda p: plate(p, "#aab3bd")),
    (FESTIVAL("night"), 320, 568, night),
    (FESTIVAL("fireworks"), 100, 100, fireworks),
    (FESTIVAL("logo"), 260, 86, logo),
    (FESTIVAL("title"), 156, 72, title),
):
    painter = Painter(width, height)
    paint(painter)
    painter.save(path)
for name, text in (("get", "받기"), ("complete", "완료"), ("notAchieved", "미달성")):
    caption(f"2d/eventBase/theme/exchange/event_theme_exchange_text_{name}.png", text, 24)

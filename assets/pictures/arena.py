"""The arena: its buttons and tabs, and the places of its ranking."""
from draw import BLUE, CREAM, ELEMENTS, GREY, INK, ORANGE, caption, plate, shape, star_points
from items import disc, picture, rainbow_stone

ARENA = "2d/home/pvp/"
GOLD, SILVER, BRONZE, STEEL = "#f2c230", "#b9c4ce", "#c9834a", "#e8eef3"


def sword(draw, x, y, size, side):
    """It points up, and to the right for a side of 1."""

    def at(along, across):
        return (x + side * size * (along + across) * 0.707, y - size * (along - across) * 0.707)

    draw.polygon([at(1.1, 0), at(0.85, 0.15), at(-0.45, 0.15), at(-0.45, -0.15), at(0.85, -0.15)], STEEL, INK, 2)
    draw.polygon([at(-0.5, 0.09), at(-1, 0.09), at(-1, -0.09), at(-0.5, -0.09)], BRONZE, INK, 2)
    draw.polygon([at(-0.42, 0.38), at(-0.6, 0.38), at(-0.6, -0.38), at(-0.42, -0.38)], GOLD, INK, 2)


def swords(draw, x, y, size):
    sword(draw, x, y, size, 1)
    sword(draw, x, y, size, -1)


def target(draw, x, y, size):
    for share, color in ((0.9, ELEMENTS["red"]), (0.62, CREAM), (0.32, ELEMENTS["red"])):
        draw.disc(x, y, size * share, color, INK, 2)


def shield(draw, x, y, size):
    outline = [(0, -1), (0.85, -0.7), (0.75, 0.35), (0, 1), (-0.75, 0.35), (-0.85, -0.7)]
    draw.polygon([(x + dx * size, y + dy * size) for dx, dy in outline], STEEL, INK, 2)
    draw.polygon(star_points(x, y, size * 0.5), ORANGE)


def record(draw, x, y, size):
    draw.box((x - size * 0.75, y - size, x + size * 0.75, y + size), 5, CREAM, INK, 2)
    for line in (-0.5, 0, 0.5):
        draw.box((x - size * 0.45, y + size * line - 2, x + size * 0.45, y + size * line + 2), 2, GREY)


def crown(draw, x, y, size):
    outline = [(-1, -0.6), (-0.5, 0), (0, -0.9), (0.5, 0), (1, -0.6), (0.8, 0.75), (-0.8, 0.75)]
    draw.polygon([(x + dx * size, y + dy * size) for dx, dy in outline], GOLD, INK, 2)


def chest(draw, x, y, size):
    draw.box((x - size, y - size * 0.75, x + size, y + size * 0.8), 8, BRONZE, INK, 2)
    draw.box((x - size, y - size * 0.2, x + size, y), 0, GOLD, INK, 1)
    draw.disc(x, y, size * 0.26, GOLD, INK, 2)


def button_face(width, height, color, icon, text, size):
    def draw_on(draw):
        draw.box((1, 1, width - 2, height - 2), 22, color, "white", 4)
        icon(draw, width / 2, height * 0.38, height * 0.25)
        draw.text(width / 2, height * 0.8, text, size)

    return draw_on


def button(name, width, height, color, icon, text):
    face = button_face(width, height, color, icon, text, 32 if width > 200 else 20)
    shape(f"{ARENA}pvp_btn_{name}.png", width, height, face)


def tag(name, width, height, color, text, size):
    def draw_on(draw):
        draw.box((1, 1, width - 2, height - 2), min(height // 2 - 2, 20), color, "white", 3)
        draw.text(width / 2, height / 2 - 1, text, size)

    shape(f"{ARENA}pvp_{name}.png", width, height, draw_on)


def medal(place, color):
    def draw_on(draw):
        draw.disc(48, 48, 44, color, INK, 3)
        draw.disc(48, 48, 35, None, "white", 3)
        draw.text(48, 46, str(place), 48)

    shape(f"{ARENA}pvp_icon_userrank_{place}.png", 96, 96, draw_on)


def gem(b):
    b.solid(ORANGE, disc(0, 0, 28), depth=0)
    b.flat(CREAM, disc(0, 0, 23))
    rainbow_stone(b.moved(0, 0, 0.56))


button("league", 296, 168, ORANGE, swords, "리그 대전")
button("rival", 296, 168, ELEMENTS["green"], target, "실력 테스트")
for name, icon, text in (("defense", shield, "방어 편성"), ("log", record, "배틀 로그"), ("ranking", crown, "랭킹"), ("reward", chest, "이번 주의 보상")):
    button(name, 144, 120, BLUE, icon, text)
shape(ARENA + "pvp_icon_search.png", 112, 112, lambda draw: swords(draw, 56, 56, 52))
picture(ARENA + "pvp_badge_gem.png", 28, gem)
tag("badge_new", 64, 32, ELEMENTS["red"], "NEW", 18)
tag("badge_reward", 132, 36, ELEMENTS["red"], "도전 가능", 20)
tag("badge_current", 124, 36, ORANGE, "현재 등급", 20)
tag("icon_userrank_other", 104, 56, GREY, "", 20)
for place, color in enumerate((GOLD, SILVER, BRONZE), 1):
    medal(place, color)
for name, text in (("log_at", "공격 로그"), ("log_df", "방어 로그"), ("rank_now", "이번 주"), ("rank_lastweek", "지난 주")):
    caption(f"{ARENA}pvp_test_tab_btn_{name}.png", text, 28)
plate(ARENA + "pvp_mask.png", 64, 64, INK + "c0", 20)

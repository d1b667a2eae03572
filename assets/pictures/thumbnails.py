"""The frames and marks of thumbnails. What lies in them is drawn by `items.py` and, for characters, `models/portraits.py`."""

from draw import CREAM, ELEMENTS, INK, caption, plate, shape, star_points
from home import paint
from items import Brush, RUNES, awakening_fragment, awakening_gem, coin, friend, heart, picture, rune_type, strength_ball

THUMBNAIL = "2d/common/06_thumbnail/common_thumb"
DEEP = {1: "#d8432f", 2: "#3b82c4", 3: "#4a9e5c", 4: "#d9a21b", 5: "#8b98a5"}

# --- Frames and grounds.

METALS = {"silver": ("#b9c4cd", "#eef2f5"), "gold": ("#e0a52a", "#ffe9a8"), "rainbow": ("#e85d8a", "#9be1f5")}


def frame(path, width, height, metal, foot=None):
    """A rim in two colours, the second for a line in it; `foot` colours the corner for the element."""

    def draw_on(draw):
        dark, light = metal
        if foot:
            side = width * 0.34
            draw.polygon([(4, height - 20), (4, height - 4 - side), (4 + side, height - 4), (20, height - 4)], foot)
        draw.box((0, 0, width - 1, height - 1), 20, None, INK, 10)
        draw.box((2, 2, width - 3, height - 3), 18, None, dark, 7)
        draw.box((4, 4, width - 5, height - 5), 16, None, light, 2)

    shape(path, width, height, draw_on)


for metal, colors in METALS.items():
    frame(f"{THUMBNAIL}_card_frame_{metal}.png", 128, 160, colors)
    for letter, element in {"r": 1, "b": 2, "g": 3, "y": 4, "e": 5}.items():
        for suffix, side in {"": 144, "_big": 184}.items():
            frame(f"{THUMBNAIL}nail_battlecharacter_{metal}_{letter}{suffix}.png", side, side, colors, DEEP[element])
frame(f"{THUMBNAIL}_character_evolutionItem.png", 128, 128, ("#8a5bd6", "#e6d5ff"))
for name, color in ELEMENTS.items():
    plate(f"{THUMBNAIL}_card_base_{name}.png", 128, 160, {"#8b98a5": "#d5dbe0"}.get(color, color), 20)
for name, color in {"n": "#dfe6eb", "r": "#fbe3a6", "sr": "#f7cfe0"}.items():
    plate(f"{THUMBNAIL}_item_base_{name}.png", 128, 128, color, 20)
for path, height in {f"{THUMBNAIL}nail_battlecharacter_blank.png": 144, "2d/common/thumnail/chara/common_thumnail_chara_1.png": 160}.items():
    plate(path, 144 if height == 144 else 128, height, "#e6ebef", 20, rim="#b9c4cd")

# --- Runes.

for number, (color, sign) in RUNES.items():
    for size, side in {"s": 18, "l": 30}.items():
        picture(f"2d/magatama/type/rune_type_{number}_{size}.png", side, rune_type, color, sign)
    plate(f"2d/magatama/bar/rune_bar_{number}.png", 560, 48, color, 16, rim=INK)
plate("2d/magatama/magatama_base_headeline_01_none.png", 560, 48, "#8b98a5", 16, rim=INK)
for name, text, color in (("set", "장착 중", "#d8432f"), ("selected", "선택 중", "#3b82c4")):
    shape(f"2d/magatama/magatama_icon_{name}.png", 96, 32,
          lambda draw: (draw.box((1, 1, 94, 30), 12, color, "white", 2), draw.text(48, 15, text, 18)))
for name, text in {"enhance": "강화", "equip": "장착"}.items():
    caption(f"2d/magatama/magatama_text_btn_{name}.png", text, 26)
for count, color in enumerate(("#dfe6eb", "#cfe8d2", "#cfe2f5", "#fbe3a6", "#f7cfe0"), 1):
    plate(f"{THUMBNAIL}_item_base_magatama_{count}.png", 128, 128, color, 20)
for slot in range(6):
    def draw_slot(draw):
        draw.box((2, 2, 125, 125), 20, "#e6ebef", "#b9c4cd", 3)
        for other in range(6):
            draw.disc(36 + other % 3 * 28, 50 + other // 3 * 28, 10, "#f59b2f" if other == slot else "#c9d3da")

    shape(f"2d/magatama/magatama_thumbnail_empty_{slot:02}.png", 128, 128, draw_slot)

# --- The emblems of the arena's titles: the higher, the more feathers.


def draw_emblem(draw, level, color):
    for side in (-1, 1):
        for feather in range(level // 2):
            x, y = 90 + side * (34 + 14 * feather), 30 + 10 * feather
            draw.polygon([(90 + side * 20, 50 + 8 * feather), (x + side * 14, y - 16), (x + side * 12, y + 20), (90 + side * 20, 84)], CREAM, INK, 3)
    draw.polygon([(90, 4), (126, 18), (122, 74), (90, 106), (58, 74), (54, 18)], color, INK, 4)
    draw.polygon(star_points(90, 50, 24), CREAM, INK, 2)


for level, color in enumerate(("#8a5a22", "#8b98a5", "#4a9e5c", "#3b82c4", "#8a5bb5", "#f59b2f"), 1):
    shape(f"2d/pvp/emblem/emblem_{level}.png", 180, 132, lambda draw: draw_emblem(draw, level, color))

# --- Marks.

ICON = "2d/common/13_icon/"
picture(f"{ICON}common_icon_evolution.png", 18, awakening_gem)
picture(f"{ICON}common_icon_evolutionFragment.png", 18, awakening_fragment)
for count in range(2, 6):
    def draw_stars(draw):
        for i in range(count):
            draw.polygon(star_points(12 + 20 * i, 12, 11), "#f7c948", INK, 2)

    shape(f"{ICON}common_icon_star{count}.png", 20 * count + 4, 24, draw_stars)
shape(f"{ICON}common_icon_attribute_master.png", 40, 40, lambda draw: (draw.disc(20, 20, 19, "#8a5bb5", INK, 3), draw.text(20, 19, "스", 20)))
for name, text, color in (("am", "AM", "#f59b2f"), ("pm", "PM", "#3b5a8a")):
    shape(f"{ICON}produce_preparation_icon_{name}.png", 44, 28,
          lambda draw: (draw.box((1, 1, 42, 26), 12, color, INK, 2), draw.text(22, 13, text, 16)))
for number in range(1, 7):
    shape(f"2d/common/icon/icon_check_number_{number}.png", 56, 56,
          lambda draw: (draw.disc(28, 28, 27, "#f59b2f", "white", 3), draw.text(28, 27, str(number), 34)))
for name, color in {"red": "#d8432f", "blue": "#3b82c4"}.items():
    shape(f"2d/battle/battlePreparation/battle_preparation_leadericon_{name}.png", 72, 32,
          lambda draw: (draw.box((1, 1, 70, 30), 12, color, "white", 2), draw.text(36, 15, "리더", 18)))


def helper(p, sign, text, color):
    p.box(0.3, 0.3, p.width - 0.3, 16.7, color, 8, 1.2, "white")
    sign(Brush(p, 10, 8.5, 12.5))
    p.text(p.width / 2 + 6, 8.5, text, 9.5, rim=1)


paint("2d/battle/battlePreparation/battle_preparation_icon_supporter.png", 40, 17, helper, friend, "조력", "#8a5bb5")
paint("2d/battle/battlePreparation/battle_preparation_icon_follow.png", 48, 17, helper, heart, "팔로우", "#4a9e5c")
shape("2d/common/ui/check.png", 56, 56, lambda draw: (draw.disc(28, 28, 27, "#5bb85f", "white", 3),
                                                     draw.polygon([(14, 28), (20, 22), (26, 30), (38, 16), (44, 22), (26, 42)], "white")))
shape("2d/common/ui/plus.png", 48, 48, lambda draw: (draw.box((4, 19, 43, 28), 4, "#9aa5af"), draw.box((19, 4, 28, 43), 4, "#9aa5af")))
shape("2d/common/ui/selected.png", 96, 96, lambda draw: (draw.box((0, 0, 95, 95), 24, None, INK, 12), draw.box((2, 2, 93, 93), 22, None, "#ffe45c", 8)))

# --- The countdown of boosters.

caption("2d/common/ui/remaining.png", "남은 시간", 16)
shape("2d/common/ui/pause.png", 40, 40, lambda draw: (draw.disc(20, 20, 19, "#243040d0", "white", 2), draw.box((13, 11, 17, 28), 1, "white"),
                                                     draw.box((23, 11, 27, 28), 1, "white")))
picture("2d/eventBase/boost/home_icon_boostEvent_both.png", 64,
        lambda b: (strength_ball(b.moved(11, 6, 0.72)), coin(b.moved(-9, -5, 0.72))))

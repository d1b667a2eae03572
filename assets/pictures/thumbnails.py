"""Draws the sample world's items and runes, and the frames of thumbnails. Characters are drawn by `models/portraits.py`."""

from draw import CREAM, ELEMENTS, INK, caption, plate, shape, star, star_points

THUMBNAIL = "2d/common/06_thumbnail/common_thumb"
DEEP = {1: "#d8432f", 2: "#3b82c4", 3: "#4a9e5c", 4: "#d9a21b", 5: "#8b98a5"}

# --- Frames and grounds.

METALS = {"silver": ("#b9c4cd", "#eef2f5"), "gold": ("#e0a52a", "#ffe9a8"), "rainbow": ("#e85d8a", "#9be1f5")}


def frame(path, width, height, metal, foot=None):
    """A rim with a lighter line in it; `foot` colours the corner for the element."""

    def draw_on(draw):
        dark, light = METALS[metal]
        if foot:
            side = width * 0.34
            draw.polygon([(4, height - 20), (4, height - 4 - side), (4 + side, height - 4), (20, height - 4)], foot)
        draw.box((0, 0, width - 1, height - 1), 20, None, INK, 10)
        draw.box((2, 2, width - 3, height - 3), 18, None, dark, 7)
        draw.box((4, 4, width - 5, height - 5), 16, None, light, 2)

    shape(path, width, height, draw_on, 32)


for metal in METALS:
    frame(f"{THUMBNAIL}_card_frame_{metal}.png", 128, 160, metal)
    for letter, element in {"r": 1, "b": 2, "g": 3, "y": 4, "e": 5}.items():
        for suffix, side in {"": 144, "_big": 184}.items():
            frame(f"{THUMBNAIL}nail_battlecharacter_{metal}_{letter}{suffix}.png", side, side, metal, DEEP[element])
frame(f"{THUMBNAIL}_character_evolutionItem.png", 128, 128, "gold", "#8a5bb5")
for name, color in ELEMENTS.items():
    plate(f"{THUMBNAIL}_card_base_{name}.png", 128, 160, {"#8b98a5": "#d5dbe0"}.get(color, color), 20)
for name, color in {"n": "#dfe6eb", "r": "#fbe3a6", "sr": "#f7cfe0"}.items():
    plate(f"{THUMBNAIL}_item_base_{name}.png", 128, 128, color, 20)
for path, height in {f"{THUMBNAIL}nail_battlecharacter_blank.png": 144, "2d/common/thumnail/chara/common_thumnail_chara_1.png": 160}.items():
    plate(path, 144 if height == 144 else 128, height, "#e6ebef", 20, rim="#b9c4cd")

# --- Items: a sign on a coloured ground.

ITEMS = {
    1010001: ("disc", "#5bb85f", "힘"), 1010011: ("rice", "#ffffff", ""), 1010012: ("box", "#c0603a", "특"),
    1020001: ("disc", "#e8743b", "투"), 1030001: ("disc", "#f7c948", "C"), 1040001: ("gem", "#e85d8a", ""),
    1050001: ("disc", "#3b82c4", "옥"), 1060001: ("leaf", "#a9d9a4", "1"), 1060002: ("leaf", "#5bb85f", "2"),
    1060003: ("leaf", "#f2a0bd", "3"), 1060004: ("leaf", "#e8743b", "4"), 1060005: ("leaf", "#8a5a22", "5"),
    1070001: ("ticket", "#9cc7ec", "뽑기"), 1070002: ("ticket", "#f7c948", "초대"), 1080001: ("pot", "#f7c948", "C"),
    1080002: ("pot", "#3b82c4", "옥"), 1090001: ("disc", "#b9c4cd", "\u2605"), 1100001: ("box", "#d8432f", "부적"),
    1100002: ("box", "#4a9e5c", "부적"), 1110001: ("ticket", "#f59b2f", "결투"), 1120001: ("ticket", "#a9d9a4", "감사"),
    1120002: ("ticket", "#f0a090", "감사"), 1160001: ("ticket", "#8a5bb5", "자동"), 1170001: ("gem", "#8a5bb5", ""),
    1170002: ("gem", "#c9b3e0", ""), 1190001: ("box", "#d9a21b", "열쇠"), 1210001: ("disc", "#2d6f9f", "TP"),
}


def draw_item(draw, kind, color, text):
    if kind == "disc":
        draw.disc(64, 64, 44, color, INK, 4)
        draw.disc(64, 64, 36, None, "white", 2)
    elif kind == "rice":
        draw.polygon([(64, 20), (108, 100), (20, 100)], "white", INK, 4)
        draw.box((48, 70, 80, 102), 4, "#2f4a3a", INK, 3)
    elif kind == "gem":
        draw.polygon([(40, 22), (88, 22), (112, 54), (64, 110), (16, 54)], color, INK, 4)
        draw.polygon([(44, 54), (84, 54), (64, 98)], "#ffffff90")
    elif kind == "leaf":
        draw.polygon([(64, 14), (102, 52), (92, 100), (36, 100), (26, 52)], color, INK, 4)
    elif kind == "ticket":
        draw.box((12, 36, 116, 92), 10, color, INK, 4)
        draw.box((22, 44, 106, 84), 6, None, "white", 2)
    elif kind == "pot":
        draw.box((26, 50, 102, 104), 24, color, INK, 4)
        draw.box((38, 34, 90, 50), 6, color, INK, 4)
    else:
        draw.box((26, 24, 102, 104), 10, color, INK, 4)
    if text:
        draw.text(64, 76 if kind == "pot" else 64, text, 40 if len(text) == 1 else 30 if len(text) == 2 else 22)


for item, (kind, color, text) in ITEMS.items():
    shape(f"2d/common/14_item/common_item_{item}.png", 128, 128, lambda draw: draw_item(draw, kind, color, text), 32)

# --- Runes.

RUNES = {1: ("#d8432f", "필"), 2: ("#5bb85f", "생"), 3: ("#f59b2f", "치"), 4: ("#3fb5b0", "속"), 5: ("#c0392b", "공"), 6: ("#8e2f5c", "흡"),
         7: ("#9cc7ec", "회"), 8: ("#f7c948", "기"), 9: ("#3b82c4", "방"), 10: ("#8a5a22", "명"), 11: ("#8a5bb5", "쌍")}


def draw_rune(draw, color, text):
    """A curved jewel with a hole in its head."""
    draw.polygon([(70, 108), (38, 92), (30, 60), (64, 64), (104, 66), (98, 88)], color, INK, 3)
    draw.disc(66, 50, 36, color, INK, 4)
    draw.polygon([(68, 104), (42, 88), (36, 62), (64, 70), (98, 62), (94, 84)], color)
    draw.text(66, 50, text, 32)


for number, (color, text) in RUNES.items():
    shape(f"2d/common/14_item/common_item_24{number:04}.png", 128, 128, lambda draw: draw_rune(draw, color, text), 32)
    for size, side in {"s": 36, "l": 60}.items():
        shape(f"2d/magatama/type/rune_type_{number}_{size}.png", side, side,
              lambda draw: (draw.disc(side / 2, side / 2, side / 2 - 1, color, INK, 2), draw.text(side / 2, side / 2 - 1, text, side // 2)), 32)
    plate(f"2d/magatama/bar/rune_bar_{number}.png", 560, 48, color, 16, rim=INK)
plate("2d/magatama/magatama_base_headeline_01_none.png", 560, 48, "#8b98a5", 16, rim=INK)
for name, text, color in (("set", "장착 중", "#d8432f"), ("selected", "선택 중", "#3b82c4")):
    shape(f"2d/magatama/magatama_icon_{name}.png", 96, 32,
          lambda draw: (draw.box((1, 1, 94, 30), 12, color, "white", 2), draw.text(48, 15, text, 18)), 32)
for name, text in {"enhance": "강화", "equip": "장착"}.items():
    caption(f"2d/magatama/magatama_text_btn_{name}.png", text, 26)
for count, color in enumerate(("#dfe6eb", "#cfe8d2", "#cfe2f5", "#fbe3a6", "#f7cfe0"), 1):
    plate(f"{THUMBNAIL}_item_base_magatama_{count}.png", 128, 128, color, 20)
for slot in range(6):
    def draw_slot(draw):
        draw.box((2, 2, 125, 125), 20, "#e6ebef", "#b9c4cd", 3)
        for other in range(6):
            draw.disc(36 + other % 3 * 28, 50 + other // 3 * 28, 10, "#f59b2f" if other == slot else "#c9d3da")

    shape(f"2d/magatama/magatama_thumbnail_empty_{slot:02}.png", 128, 128, draw_slot, 32)

# --- The emblems of the arena's titles: the higher, the more feathers.


def draw_emblem(draw, level, color):
    for side in (-1, 1):
        for feather in range(level // 2):
            x, y = 90 + side * (34 + 14 * feather), 30 + 10 * feather
            draw.polygon([(90 + side * 20, 50 + 8 * feather), (x + side * 14, y - 16), (x + side * 12, y + 20), (90 + side * 20, 84)], CREAM, INK, 3)
    draw.polygon([(90, 4), (126, 18), (122, 74), (90, 106), (58, 74), (54, 18)], color, INK, 4)
    draw.polygon(star_points(90, 50, 24), CREAM, INK, 2)


for level, color in enumerate(("#8a5a22", "#8b98a5", "#4a9e5c", "#3b82c4", "#8a5bb5", "#f59b2f"), 1):
    shape(f"2d/pvp/emblem/emblem_{level}.png", 180, 132, lambda draw: draw_emblem(draw, level, color), 32)

# --- Marks.

ICON = "2d/common/13_icon/"
star(f"{ICON}common_icon_evolution.png", 36, "#c9b3e0", "#8a5bb5")
shape(f"{ICON}common_icon_evolutionFragment.png", 36, 36, lambda draw: draw.polygon([(18, 3), (32, 18), (18, 33), (8, 18)], "#c9b3e0", INK, 2))
for count in range(2, 6):
    def draw_stars(draw):
        for i in range(count):
            draw.polygon(star_points(12 + 20 * i, 12, 11), "#f7c948", INK, 2)

    shape(f"{ICON}common_icon_star{count}.png", 20 * count + 4, 24, draw_stars)
shape(f"{ICON}common_icon_attribute_master.png", 40, 40, lambda draw: (draw.disc(20, 20, 19, "#8a5bb5", INK, 3), draw.text(20, 19, "사", 20)))
for name, text, color in (("am", "AM", "#f59b2f"), ("pm", "PM", "#3b5a8a")):
    shape(f"{ICON}produce_preparation_icon_{name}.png", 44, 28,
          lambda draw: (draw.box((1, 1, 42, 26), 12, color, INK, 2), draw.text(22, 13, text, 16)))
for number in range(1, 7):
    shape(f"2d/common/icon/icon_check_number_{number}.png", 56, 56,
          lambda draw: (draw.disc(28, 28, 27, "#f59b2f", "white", 3), draw.text(28, 27, str(number), 34)))
for name, color in {"red": "#d8432f", "blue": "#3b82c4"}.items():
    shape(f"2d/battle/battlePreparation/battle_preparation_leadericon_{name}.png", 72, 32,
          lambda draw: (draw.box((1, 1, 70, 30), 12, color, "white", 2), draw.text(36, 15, "리더", 18)))
for name, (text, color) in {"supporter": ("조력", "#8a5bb5"), "follow": ("팔로우", "#4a9e5c")}.items():
    shape(f"2d/battle/battlePreparation/battle_preparation_icon_{name}.png", 72, 32,
          lambda draw: (draw.box((1, 1, 70, 30), 12, color, "white", 2), draw.text(36, 15, text, 18)))
shape("2d/common/ui/check.png", 56, 56, lambda draw: (draw.disc(28, 28, 27, "#5bb85f", "white", 3),
                                                     draw.polygon([(14, 28), (20, 22), (26, 30), (38, 16), (44, 22), (26, 42)], "white")))
shape("2d/common/ui/plus.png", 48, 48, lambda draw: (draw.box((4, 19, 43, 28), 4, "#9aa5af"), draw.box((19, 4, 28, 43), 4, "#9aa5af")))
shape("2d/common/ui/selected.png", 96, 96, lambda draw: (draw.box((0, 0, 95, 95), 24, None, INK, 12), draw.box((2, 2, 93, 93), 22, None, "#ffe45c", 8)))

# --- The countdown of boosters.

caption("2d/common/ui/remaining.png", "남은 시간", 16)
shape("2d/common/ui/pause.png", 40, 40, lambda draw: (draw.disc(20, 20, 19, "#243040d0", "white", 2), draw.box((13, 11, 17, 28), 1, "white"),
                                                     draw.box((23, 11, 27, 28), 1, "white")))
shape("2d/eventBase/boost/home_icon_boostEvent_both.png", 128, 128,
      lambda draw: (draw.disc(84, 70, 40, "#3b82c4", INK, 4), draw.disc(46, 58, 40, "#f7c948", INK, 4), draw.text(46, 58, "C", 40)))

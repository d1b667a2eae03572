"""Treasure boxes: the one that opens after a battle or a run, and the championship's with their banners, steps and captions."""
from draw import BLUE, GREY, INK, ORANGE, caption
from items import Brush, coin, draw_item
from painter import GOLD, Painter, darker, lighter

FOLDER = "2d/eventBase/championship/gacha/"
MAX_LEVEL = 9
# By level: the name, the colour, and the best reward's item and words.
BOXES = {
    1: ("나무 상자", "#b9773f", 1070001, "뽑기 티켓 x3"),
    2: ("은 상자", "#a9b8c6", 1070002, "카일의 초대장"),
    3: ("금 상자", "#e9b233", 1170001, "각성의 보석"),
}


def chest(p, x, y, size, color):
    left, right = x - size, x + size
    p.box(left, y - size * 0.8, right, y + size * 0.2, lighter(color, 0.2), size * 0.45, 1.4)
    p.box(left, y - size * 0.15, right, y + size * 0.8, color, size * 0.12, 1.4)
    for band in (x - size * 0.55, x + size * 0.55):
        p.box(band - size * 0.11, y - size * 0.76, band + size * 0.11, y + size * 0.8, GOLD, 1, 1)
    p.box(x - size * 0.2, y - size * 0.32, x + size * 0.2, y + size * 0.2, GOLD, size * 0.1, 1)
    p.disc(x, y - size * 0.06, size * 0.07, INK)


def opening_chest(wood="#b9642f"):
    """In three pictures, so that the lid can spring open."""
    p = Painter(120, 64)
    p.box(3, 1, 117, 63, wood, 6, 2)
    for y in (24, 42):
        p.line([(5, y), (115, y)], darker(wood), 1.2)
    p.box(1, 53, 119, 63, GOLD, 4, 1.6)
    for x in (24, 96):
        p.box(x - 7, 1, x + 7, 63, GOLD, 2, 1.6)
        for y in (16, 32, 48):
            p.disc(x, y, 1.8, darker(GOLD, 0.4))
    p.box(47, 1, 73, 32, GOLD, 7, 1.6)
    p.disc(60, 17, 3.6, INK)
    p.polygon([(60, 17), (57, 27), (63, 27)], INK)
    p.save("2d/common/ui/chest_body.png")

    p = Painter(124, 56)
    p.box(3, 1, 121, 44, lighter(wood, 0.15), 20, 2)
    p.line([(7, 19), (117, 19)], darker(wood, 0.15), 1.2)
    p.line([(40, 8), (84, 8)], lighter(wood, 0.5), 2.5)
    for x in (26, 98):
        p.box(x - 7, 1, x + 7, 44, GOLD, 3, 1.6)
    p.box(1, 32, 123, 44, GOLD, 4, 1.6)
    p.disc(62, 39, 10, GOLD, 1.6)
    p.disc(62, 39, 5.5, "#e0407a", 1)
    p.save("2d/common/ui/chest_lid.png")

    p = Painter(120, 64)
    for x, y in ((22, 54), (98, 54), (41, 49), (79, 49), (60, 45), (32, 58), (51, 56), (70, 56), (88, 58)):
        coin(Brush(p, x, y, 23))
    for x, y, radius in ((36, 22, 8), (68, 12, 11), (98, 27, 7)):
        p.sparkle(x, y, radius)
    p.save("2d/common/ui/chest_shine.png")


def header(level, name, color):
    p = Painter(312, 84)
    p.box(0, 0, 312, 84, darker(color, 0.55))
    p.scatter(12, 6, 78, lambda x, y: p.sparkle(x, y, 3, GOLD))
    chest(p, 58, 43, 34, color)
    p.text(204, 24, "천도잔 보물 상자", 14)
    p.text(204, 54, name, 30, lighter(color, 0.5))
    p.round_off(12)
    p.save(f"2d/championship/box/header_{level}.png")


def best(level, item_id, words):
    p = Painter(292, 108)
    p.box(0, 0, 292, 108, "#2b2a63")
    p.disc(62, 54, 46, "#4b4a93")
    draw_item(Brush(p, 62, 54, 64), item_id)
    p.text(200, 34, "주요 보상", 16, GOLD)
    p.text(200, 68, words, 20)
    p.round_off(10)
    p.save(f"2d/championship/box/best_{level}.png")


def step(shape, state, color):
    """An arrow in a row of them: the first has no notch, the last no tip."""
    p = Painter(78, 28)
    notch, tip = 1 if shape == "1" else 9, 69 if shape == "6" else 77
    p.polygon([(1, 1), (69, 1), (tip, 14), (69, 27), (1, 27), (notch, 14)], color, 1.2)
    p.save(f"{FOLDER}championship_gacha_step{shape}_{state}.png")


for level, (name, color, item_id, words) in BOXES.items():
    header(level, name, color)
    best(level, item_id, words)
for shape in ("1", "2-5", "6"):
    for state, color in (("past", BLUE), ("active", ORANGE), ("inactive", GREY)):
        step(shape, state, color)

opening_chest()
for level, (_, color, _, _) in BOXES.items():
    p = Painter(64, 56)
    chest(p, 32, 28, 30, color)
    p.save(f"{FOLDER}box_{level}.png")

for level in range(1, MAX_LEVEL + 1):
    caption(f"{FOLDER}championship_gacha_header_text_Lv{level}.png", f"Lv.{level}", 28)
for name, text in (("lvUp", "다음 Lv로"), ("reset", "리셋")):
    caption(f"{FOLDER}championship_gacha_btn_text_{name}.png", text, 28)
for count in (*range(2, 10), 100):
    caption(f"2d/home/gacha/gacha_home_text_gacha_{count}.png", f"{count}회 뽑기")

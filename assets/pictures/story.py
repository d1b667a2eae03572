"""Stories: the text box, the footer, title banners, the places where they play, and the choice of opponents."""
import math

from PIL import Image

from draw import ASSETS, BLUE, CREAM, GREY, INK, ORANGE, RANKS, plate, save, shape, star_points
from scenery import PLACES, paint

NOVEL = "2d/novel/"


def speech(name, arrow_x=None, has_name=True):
    """The frame of what is said; an arrow points up to who says it."""

    def draw_on(draw):
        if arrow_x:
            draw.polygon([(arrow_x - 24, 36), (arrow_x, 0), (arrow_x + 24, 36)], BLUE)
        draw.box((2, 30, 621, 217), 26, CREAM, BLUE, 5)
        if arrow_x:
            draw.polygon([(arrow_x - 18, 37), (arrow_x, 9), (arrow_x + 18, 37)], CREAM)
        if has_name:
            draw.box((18, 12, 168, 52), 20, BLUE)

    shape(f"{NOVEL}produce_novel_text_base_{name}.png", 624, 220, draw_on)


speech("narrate", has_name=False)
speech("0")
speech("1", 204)
speech("2", 452)


def switch(name, text, color):
    def draw_on(draw):
        draw.box((0, 0, 119, 55), 22, color, "white", 3)
        draw.text(60, 27, text, 26)

    shape(f"{NOVEL}novel_config_text_{name}.png", 120, 56, draw_on)


for prefix, text in (("x2_", "▶▶ x2"), ("x4_", "▶▶ x4"), ("", "자동")):
    switch(prefix + "on", text, ORANGE)
    switch(prefix + "off", text, GREY)
switch("log", "기록", BLUE)
plate(NOVEL + "novel_config_base.png", 64, 64, INK + "90", 24)

# What lies beneath a story's answers: a shade that ends softly above and below.
band = Image.new("RGBA", (4, 160))
for row in range(160):
    share = min(1, min(row + 0.5, 159.5 - row) / 72)
    band.paste((27, 51, 71, round(140 * share * share * (3 - 2 * share))), (0, row, 4, row + 1))
save(band, NOVEL + "choices_band.png")


def clock(draw):
    draw.disc(80, 80, 78, CREAM, ORANGE, 8)
    for hour in range(12):
        draw.disc(80 + 58 * math.sin(hour * math.pi / 6), 80 + 58 * math.cos(hour * math.pi / 6), 3 if hour % 3 else 5, INK)


shape(NOVEL + "novel_clock.png", 160, 160, clock)
shape(NOVEL + "novel_clock_hand.png", 16, 160, lambda draw: draw.box((3, 30, 12, 88), 4, INK))

# Title banners, by the kind of story.
BANNERS = {"normal": BLUE, "event": "#e85d8a", "master": "#8a5bb5", "sto_chara": "#4a9e5c", "special": "#d9a21b",
           "main_chara": ORANGE, "shinra": "#8c2f3a"}
for name, color in BANNERS.items():
    def banner(draw):
        draw.box((40, 14, 621, 113), 30, color, CREAM, 5)
        draw.disc(76, 64, 60, INK, CREAM, 5)
        # A stage's number lies on it.
        draw.polygon(star_points(76, 67, 50), "#3d5a78")

    shape(f"2d/produce/novel/produce_novel_base_title_{name}.png", 624, 128, banner)
for name, text, color in (("am", "오전", ORANGE), ("pm", "오후", "#5a5fc0"), ("inactive", "★", GREY)):
    shape(f"{NOVEL}produce_novel_icon_{name}.png", 96, 96, lambda draw: (draw.disc(48, 48, 46, color), draw.text(48, 47, text, 32)))
for count in range(2, 6):
    shape(f"2d/produce/novel/produce_novel_tag_icon_{count}.png", 112, 48,
          lambda draw: (draw.box((0, 0, 111, 47), 22, "#d8432f", "white", 3), draw.text(56, 23, f"{count}인 합동", 22)))

# The places, each with its layout.
for name, place in PLACES.items():
    save(paint(place), f"{NOVEL}bg/{name}.png")
    (ASSETS / f"ccbi/parts/novel/novel_bg/bg_nv_{name}.ccbi").write_text(
        f'{{"base": "parts/novel/novel_bg/Place.ccbi", "nodes": {{"picture": {{"image": "{NOVEL}bg/{name}.png"}}}}}}\n')


# Things that stories hold up.
def lantern(flame):
    def draw_on(draw):
        draw.box((0, 0, 319, 319), 24, "#1c2744", CREAM, 8)
        for radius, glow in ((130, "#33385a"), (105, "#5b4f60"), (82, "#9a7358")) if flame else ():
            draw.disc(160, 170, radius, glow)
        draw.disc(160, 74, 26, None, "#8a6a48", 7)
        draw.box((112, 106, 208, 240), 22, "#ffe9a8" if flame else "#56617a", "#8a6a48", 6)
        draw.polygon([(96, 116), (160, 78), (224, 116)], "#8a3a2c")
        draw.box((104, 232, 216, 252), 6, "#8a3a2c")
        if flame:
            draw.polygon([(160, 138), (181, 192), (139, 192)], ORANGE)
            draw.disc(160, 198, 22, ORANGE)
        draw.disc(160, 204, 10, "white" if flame else "#d8432f")

    return draw_on


shape(NOVEL + "picture/lantern_lit.png", 320, 320, lantern(True))
shape(NOVEL + "picture/lantern_out.png", 320, 320, lantern(False))
shape(NOVEL + "picture/spark.png", 48, 48, lambda draw: draw.polygon(star_points(24, 26, 22), "#ffd76a"))

# The choice of opponents before a match.
CHOICE = NOVEL + "battleDiffuculty/"
for name, colors in (("blue", ["#3b82c4"]), ("red", ["#d8432f"]), ("rainbow", ["#e85d8a", ORANGE, "#e8cf45", "#5bb85f", "#3b82c4", "#8a5bb5"])):
    def back(draw):
        for number, color in enumerate(colors):
            inset = number * 9
            draw.box((inset, inset, 159 - inset, 159 - inset), 22, color)
        draw.box((0, 0, 159, 159), 22, None, INK, 5)

    shape(f"{CHOICE}common_thumbnail_battlecharacter_reverse_{name}.png", 160, 160, back)
for name, color in RANKS.items():
    shape(f"{CHOICE}produce_select_battleDiffuculty_rank_{name}.png", 104, 104,
          lambda draw: (draw.disc(52, 52, 50, color, "white", 5), draw.text(52, 50, name.upper(), 58)))


def tag(path, text, color, width=128, size=24):
    shape(path, width, 44, lambda draw: (draw.box((0, 0, width - 1, 43), 21, color, "white", 3), draw.text(width / 2, 21, text, size)))


tag(CHOICE + "recommend.png", "추천", "#d8432f")
tag(CHOICE + "seed.png", "시드", "#8a5bb5", 88)
for number, (text, color) in enumerate((("무난", "#4a9e5c"), ("도전", ORANGE), ("강적", "#d8432f")), 1):
    tag(f"2d/produce/battle/difficulty_{number}.png", text, color)
tag("2d/produce/battle/difficulty_text.png", "강한 상대일수록 포인트를 많이 얻습니다", BLUE, 520, 22)

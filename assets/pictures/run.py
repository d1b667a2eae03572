"""A produce run: its header, hub, transitions and weather popups, and the digits of its points."""
import json
import math
import random

from PIL import Image, ImageDraw, ImageFont

from draw import ASSETS, BLUE, CREAM, ELEMENTS, FONT, GREY, INK, ORANGE, caption, plate, save, shape
from scenery import PLACES, paint

RED, GREEN, GOLD, PURPLE = ELEMENTS["red"], ELEMENTS["green"], "#ffd75e", ELEMENTS["purple"]
TABLE = ASSETS.parent / "sample/tables/mProduce.json"
COURSES = tuple(zip((row["produceTitle"] for row in json.loads(TABLE.read_text())), (BLUE, RED, PURPLE)))


def token(path, side, color, text="", rim="white"):
    half = side / 2
    shape(path, side, side, lambda draw: (draw.disc(half, half, half - 1, color, rim, 3), draw.text(half, half - 1, text, side * 5 // 9)))


def button(path, width, height, color, text="", size=30):
    def draw_on(draw):
        draw.box((0, 0, width - 1, height - 1), 30, INK)
        draw.box((0, 0, width - 1, height - 9), 30, color, "white", 4)
        draw.text(width / 2, height / 2 - 5, text, size)

    shape(path, width, height, draw_on)


def link(path, target):
    file = ASSETS / path
    file.parent.mkdir(exist_ok=True)
    file.unlink(missing_ok=True)
    file.symlink_to(target)


def rays(middle, outer, inner, count):
    angles = [(inner if i % 2 else outer, math.pi * i / count) for i in range(2 * count)]
    return [(middle + radius * math.cos(angle), middle + radius * math.sin(angle)) for radius, angle in angles]


# --- The header

HEADER = "2d/produce/header/produce_"
TURN = HEADER + "section_icon_turn_"
for number, (_, color) in enumerate(COURSES, 1):
    plate(f"{HEADER}header_turn_bg_{number:02}.png", 632, 72, color, 20, rim=INK)
for section in range(1, 5):
    caption(f"{HEADER}section_text_{section}.png", f"{section}의 권")
for name, side, color in (("active", 36, CREAM), ("inactive", 28, "#3c4c60"), ("exam", 52, "#f08a7a"), ("exam_inactive", 40, "#5c3c40"),
                          ("now", 54, ORANGE), ("exam_now", 58, ORANGE)):
    token(f"{TURN}{name}.png", side, color, rim=GREY if "inactive" in name else "white")
token(HEADER + "icon_turn_event.png", 46, "#9be08f")
token(TURN + "magatama.png", 22, GOLD)
caption(TURN + "swords.png", "VS", 22)
caption(TURN + "event.png", "!", 28)
plate(HEADER + "home_header_energy_bg.png", 320, 28, "#1d4a6d", 12, rim=INK)
for name, color in (("01", "#6fd06a"), ("02", GOLD), ("03", RED), ("03_light", "#803020")):
    shape(f"{HEADER}home_header_energy_bar_{name}.png", 320, 28, lambda draw: draw.box((3, 3, 316, 24), 9, color))

# --- Points and bonds

for number, (name, color) in enumerate((("힘", RED), ("기술", ELEMENTS["yellow"]), ("육체", GREEN), ("정신", ELEMENTS["blue"])), 1):
    token(f"2d/produce/common/icon/produce_exp_icon_{number:02}_s.png", 40, color, name[0])
    caption(f"2d/produce/common/text/produce_training_exp_get_title_{number}.png", name, 24)

BOND = "2d/produce/trainingSelect/evaluation/produce_gauge_friendry_"
plate(BOND + "base.png", 96, 16, INK, 8)
for level, color in enumerate(("#7fb2e0", "#55c8d8", "#6fd06a", GOLD, ORANGE, "#ff6a9a"), 1):
    shape(f"{BOND}lv_{level:02}.png", 96, 16, lambda draw: draw.box((2, 2, 93, 13), 6, color))
for name, color, width in (("x1", BLUE, 4), ("x1_rev", BLUE, 4), ("boost", GOLD, 8)):
    shape(f"2d/produce/training/produce_training_base_character_{name}.png", 112, 128,
          lambda draw: draw.box((0, 0, 111, 127), 16, None, color, width))


def digits(name, color):
    """A bitmap font of signs and digits."""
    letters, width, height = "+-0123456789", 26, 40
    sheet = Image.new("RGBA", (width * len(letters), height))
    lines = [f'info face="{name}" size=34', f"common lineHeight={height} base={height} scaleW={sheet.width} scaleH={height} pages=1",
             f'page id=0 file="{name}.png"']
    for place, letter in enumerate(letters):
        ImageDraw.Draw(sheet).text(((place + 0.5) * width, height / 2), letter, color, ImageFont.truetype(FONT, 32), "mm",
                                   stroke_width=3, stroke_fill=INK)
        lines.append(f"char id={ord(letter)} x={place * width} y=0 width={width} height={height} xoffset=0 yoffset=0 xadvance=21 page=0")
    save(sheet, f"fonts/{name}.png")
    (ASSETS / f"fonts/{name}.fnt").write_text("\n".join(lines) + "\n")


for name, color in (("-_gold", GOLD), ("-_green", "#9be08f"), ("_green", "#9be08f"), ("_orange", ORANGE), ("_red", "#ff6a55")):
    digits(f"produce_pt_num{name}-export", color)

# --- The hub

HOME = "2d/produce/home/produce_home_"
for name, color in (("", ORANGE), ("_rorezo", "#4d7fa8"), ("_kegare", PURPLE)):
    button(f"{HOME}btn_training_base{name}.png", 352, 136, color)
button(HOME + "btn_battle.png", 352, 136, RED, "배틀 개시", 52)
token(HOME + "icon_notice.png", 36, RED, "!")
token(HOME + "icon_trick.png", 44, GREEN, "!")
button(HOME + "icon_tag.png", 112, 52, "#e85d8a", "태그", 24)

# --- Transitions and cut-ins

ANIMATION = "2d/animation/produce/"
SECTION = ANIMATION + "sectionAnim/produce_section_anim_"
shape(ANIMATION + "sun.png", 220, 220, lambda draw: (draw.polygon(rays(110, 108, 80, 12), ORANGE), draw.disc(110, 110, 72, GOLD)))
shape(ANIMATION + "burst.png", 440, 440, lambda draw: (draw.polygon(rays(220, 218, 150, 18), "#d4d4d4"), draw.polygon(rays(220, 192, 132, 18), "white")))


def speed_lines(draw):
    """Light in the middle, and in the colour that a layout gives it."""
    for row in range(90):
        shade = 232 - abs(row - 45) * 2
        draw.box((0, 2 * row, 639, 2 * row + 2), 0, (shade,) * 3)
    dice = random.Random(4)
    for y in range(16, 164, 6):
        left, shade = dice.randint(-200, 600), dice.choice((255, 255, 120))
        draw.box((left, y, left + dice.randint(120, 420), y + dice.choice((1, 2, 3))), 1, (shade,) * 3)
    for y in (0, 170):
        draw.box((0, y, 639, y + 9), 0, "white")


shape(ANIMATION + "band.png", 640, 180, speed_lines)
shape(ANIMATION + "ribbon.png", 520, 120, lambda draw: (
    draw.polygon([(0, 24), (519, 24), (490, 66), (519, 108), (0, 108), (29, 66)], "#1d4a6d", "white", 3),
    draw.box((44, 4, 475, 115), 22, BLUE, "white", 5)))
glow = Image.new("RGBA", (256, 256), "white")
glow.putalpha(Image.radial_gradient("L").point(lambda distance: max(0, 255 - distance * 3 // 2)))
save(glow, ANIMATION + "glow.png")
for section in range(1, 5):
    caption(f"{SECTION}text_{section}.png", f"{section}의 권", 72)
for number, (title, color) in enumerate(COURSES, 1):
    button(f"{SECTION}text_headline_base{number:02}.png", 300, 60, color, title, 26)
    plate(f"{SECTION}makimono{number:02}_b.png", 500, 240, CREAM, 4, rim=color)
    for end in "ac":
        shape(f"{SECTION}makimono{number:02}_{end}.png", 48, 300,
              lambda draw: (draw.box((14, 0, 33, 299), 8, "#6b4a2f"), draw.box((0, 20, 47, 279), 12, color, INK, 3)))
for battle, title in enumerate(("1회전", "2회전", "3회전", "준준결승", "준결승", "결승전", "특별전"), 1):
    usual = f"produce_txt_battle_{battle:02}.png"
    caption(ANIMATION + usual, title, 80)
    for number in range(1, len(COURSES) + 1):
        link(f"{ANIMATION}produce_txt_battle_produce{number:02}_{battle:02}.png", usual)
for name, place in (("13", "itsukushima_practice_field"), ("14", "izumo_practice_field"), ("27_01", "tatara_practice_field_01"),
                    ("29_01", "kumonokuni_practice_field_01")):
    link(f"2d/novel/novel_bg/NovelBg{name}.png", f"../bg/{place}.png")
link("2d/test/test_bg_ProduceAction.png", "../novel/novel_bg/NovelBg13.png")

# --- The weather

WEATHER = "2d/produce/specified/03/"
MAP = WEATHER + "rainbowBridgeMap/rainbowBridgeMap_"


def bow(draw):
    for band, color in enumerate(("#ff6a55", ORANGE, GOLD, "#6fd06a", "#55a8e8", PURPLE, (0, 0, 0, 0))):
        draw.disc(300, 304, 290 - 14 * band, color)


shape(MAP + "bow.png", 600, 320, bow)
token(MAP + "point.png", 48, CREAM, rim=INK)
shape(MAP + "me.png", 40, 44, lambda draw: draw.polygon([(1, 1), (38, 1), (20, 42)], RED, "white", 3))
for number in range(1, 4):
    token(f"{MAP}icon_boss{number}.png", 60, RED, str(number))

WEATHERS = (("gray", "구름", "효과 없음"), ("red", "맑음", "동료 이벤트 발생률 UP"), ("blue", "비", "매 턴 스태미나 회복"),
            ("green", "강풍", "요령 포인트 UP"), ("yellow", "천둥", "이벤트 포인트 UP"), ("rainbow", "무지개", "모든 날씨 효과 발동"))


def weather_sign(name, color):
    def cloud(draw, y):
        for x, rise, radius in ((21, 0, 8), (31, 6, 11), (43, 1, 9)):
            draw.disc(x, y - rise, radius, "white")
        draw.box((21, y, 43, y + 8), 0, "white")

    def draw_on(draw):
        draw.disc(32, 32, 31, color, "white", 3)
        if name == "red":
            draw.disc(32, 32, 11, "white")
            for ray in range(8):
                draw.disc(32 + 19 * math.cos(ray * math.pi / 4), 32 + 19 * math.sin(ray * math.pi / 4), 3.5, "white")
        elif name == "green":
            for left, right, y in ((16, 42, 19), (11, 53, 29), (22, 47, 39)):
                draw.box((left, y, right, y + 6), 3, "white")
        elif name == "yellow":
            draw.polygon(((38, 9), (18, 36), (30, 36), (26, 55), (46, 27), (34, 27)), "white")
        elif name == "rainbow":
            for radius, band in ((23, RED), (18, GOLD), (13, GREEN), (8, color)):
                draw.disc(32, 34, radius, band)
            draw.polygon(((8, 38), (56, 38), (53, 47), (44, 55), (32, 58), (20, 55), (11, 47)), color)
        else:
            cloud(draw, 28 if name == "blue" else 34)
            for x in (22, 32, 42) if name == "blue" else ():
                draw.box((x - 2, 41, x + 2, 51), 2, "white")

    shape(f"{WEATHER}home/icon_btn_status_{name}.png", 64, 64, draw_on)


for name, title, effect in WEATHERS:
    color = ELEMENTS.get(name, GREY)
    button(f"{WEATHER}home/popup_rainbowMiracle_header_{name}.png", 220, 64, color, title)
    weather_sign(name, color)
    caption(f"{WEATHER}home/home_icon_weather_effect_{name}.png", effect, 24)
for name, title in (("rainbowBridge", "무지개 다리"), ("conversion_m", "포인트 변환")):
    for state, color in (("active", ORANGE), ("inactive", GREY)):
        button(f"{WEATHER}home/home_btn_{name}_{state}.png", 256, 104, color, title)
plate(WEATHER + "home/gauge_back.png", 192, 28, INK, 12)
shape(WEATHER + "home/gauge_bar.png", 192, 28, lambda draw: draw.box((3, 3, 188, 24), 10, "#55c8d8"))

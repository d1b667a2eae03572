"""A run's preparation, trainings and rewards: tabs, training buttons, the hub's small buttons, weather, cut-ins and ranks."""
import math

from PIL import Image

from draw import ASSETS, BLUE, CREAM, ELEMENTS, GREY, INK, ORANGE, RANKS, caption, dark_caption, save
from painter import Painter, darker, lighter

PRODUCE, ANIMATION = "2d/produce/", "2d/animation/produce/"
RED, GOLD, PURPLE = ELEMENTS["red"], "#ffd34d", ELEMENTS["purple"]
COURSES = {1: ELEMENTS["green"], 2: RED, 3: PURPLE}


def picture(path, width, height, paint):
    painter = Painter(width, height)
    paint(painter)
    painter.save(path)


def board(path, width, height, color, radius=8, rim=INK, paint=None):
    def whole(p):
        p.box(0, 0, width, height, darker(color), radius, 1.5, rim)
        p.box(1.5, 1.5, width - 1.5, height - 4, color, radius - 1.5)
        if paint:
            paint(p)

    picture(path, width, height, whole)


def rays(p, radius, count, color):
    for number in range(count):
        angles = [math.tau * (number + share) / count for share in (0, 0.5)]
        p.polygon([(radius, radius)] + [(radius * (1 + math.cos(a)), radius * (1 + math.sin(a))) for a in angles], color)
    p.fade()


# --- The preparation.

TAB = PRODUCE + "preparetion/prduce_preparation_header_bg"
for name, color in {"": ORANGE, **{f"_produce{number:02}": color for number, color in COURSES.items()}}.items():
    for state, fill in (("on", color), ("off", "#51647a")):
        corners = [(1, 1), (94, 1), (105, 14), (94, 27), (1, 27), (10, 14)]
        picture(f"{TAB}{name}_{state}.png", 106, 28, lambda p: p.polygon(corners, fill, 1.5))

for shape in "AB":
    for suffix, color in (("", "#dff1fb"), ("_max", "#ffe9a8")):
        board(f"{PRODUCE}preparetion/baloon_recommendationLv_base_{shape}{suffix}.png", 136, 26, color, 12, BLUE)

caption("2d/common/text/text_decide_main.png", "주인공 결정")
caption("2d/common/text/text_decide_nakama.png", "동료 결정")
caption("2d/common/09_text/btn/common_text_btn_next_l.png", "다음으로")
caption("2d/common/09_text/btn/produce_text_btn_p_menu_item.png", "아이템")
for name, text in {"giveup": "수행 포기", "interruption": "수행 중단", "check": "덱 확인", "edit": "편성", "help": "도움말",
                   "howto": "수행 방법", "deck": "덱", "other": "기타"}.items():
    caption(f"{PRODUCE}menu/produce_menu_text_{name}.png", text)
for number, text in enumerate(("HP", "공격력", "방어력", "민첩", "치명타 확률", "치명타 데미지", "회피율", "명중률"), 1):
    caption(f"2d/common/text/common_status_text_{number}_m.png", text, 18 if len(text) > 5 else 22)
    dark_caption(f"2d/common/text/common_status_text_{number}_l.png", text)


def start_picture(number):
    """A strip of the course's landscape."""
    stem = f"2d/home/produce/place/place{number:02}/home_produce_{number:02}"
    scenery = Image.open(ASSETS / f"{stem}_bg.png").convert("RGBA")
    height = scenery.width * 120 // 260
    top = (scenery.height - height) // 3
    painter = Painter(260, 120)
    painter.image.paste(scenery.crop((0, top, scenery.width, top + height)).resize(painter.image.size))
    place = Image.open(ASSETS / f"{stem}_place.png").convert("RGBA")
    place = place.resize((place.width * 690 // place.height, 690))
    painter.image.alpha_composite(place, ((painter.image.width - place.width) // 2, 20))
    painter.round_off(10)
    painter.save(f"{stem}_startConfirm.png")


for course in COURSES:
    start_picture(course)
    board(f"{PRODUCE}header/produce_complete_rankRatio_bg_{course:02}.png", 300, 96, darker(COURSES[course], 0.35), 14, "white")
board(PRODUCE + "section/section_novel_btn_special.png", 280, 60, ORANGE)
grey_plus = Image.open(ASSETS / "2d/common/btn/common_btn_plus_enabled.png").convert("RGBA").convert("LA")
save(grey_plus, "2d/common/btn/common_btn_plus_disabled.png")


# --- Trainings. Their signs are 36 points wide.

def steps(p):
    p.polygon([(8, 27), (8, 21), (14, 21), (14, 15), (21, 15), (21, 9), (28, 9), (28, 27)], "white", 1.2)


def dumbbell(p):
    p.box(9, 16, 27, 20, "white", 1, 1)
    for x in (6, 23):
        p.box(x, 10, x + 7, 26, "white", 2, 1.2)


def shield(p):
    p.polygon([(18, 7), (27, 10), (26, 22), (18, 30), (10, 22), (9, 10)], "white", 1.2)


def boot(p):
    p.polygon([(11, 8), (20, 8), (20, 18), (28, 22), (28, 27), (11, 27)], "white", 1.2)


def target(p):
    for radius, color in ((11, "white"), (7, RED), (3, "white")):
        p.disc(18, 18, radius, color, 1)


def flame(p):
    p.polygon([(18, 6), (25, 16), (26, 23), (22, 29), (14, 29), (10, 23), (12, 15), (15, 18)], "white", 1.2)


TRAININGS = (("기초력", GREY, steps), ("완력", RED, dumbbell), ("지구력", ELEMENTS["yellow"], shield), ("각력", ELEMENTS["green"], boot),
             ("기술력", ELEMENTS["blue"], target), ("집중력", PURPLE, flame))
SELECT = PRODUCE + "trainingSelect/produce_training_menu_"
for number, (text, color, sign) in enumerate(TRAININGS, 1):
    picture(f"{PRODUCE}common/icon/produce_training_selecter_icon_{number:02}.png", 36, 36,
            lambda p: (p.disc(18, 18, 17, color, 1.5), sign(p)))
    for name, side in ((f"training_{number}", 36), (f"training_{number}_wide", 36), (f"training_{number}_specialty", 20)):
        icon = Image.open(ASSETS / f"{PRODUCE}common/icon/produce_training_selecter_icon_{number:02}.png").convert("RGBA")
        save(icon.resize((2 * side, 2 * side), Image.LANCZOS), f"{PRODUCE}training/{name}.png")
    caption(f"{SELECT}text_s_{number:02}.png", text + " 특훈", 32)
    caption(f"{SELECT}text_{number:02}.png", text, 24)
    caption(f"{PRODUCE}training/training_{number}_name.png", text, 24)

MONSTERS = {1: "#a58bc9", 3: PURPLE, 5: "#55307d"}
for name, color in {"inactive": "#dff1fb", "active": ORANGE, "inactive_rorezo": "#7fd6c2", "active_kegare": "#c45bd0",
                    **{f"inactive_kegarex{count}": color for count, color in MONSTERS.items()}}.items():
    board(f"{SELECT}btn_{name}.png", 50, 64, color, 10, "white" if name.startswith("active") else INK)
for count, color in MONSTERS.items():
    board(f"{PRODUCE}training/produce_training_base_kegare_x{count}.png", 96, 28, color, 13)
for level, color in enumerate((BLUE, "#b9791c", "#b5301f"), 1):
    board(f"{PRODUCE}training/produce_training_base_menu_{level:02}.png", 200, 42, color, 16, "white")
    board(f"{PRODUCE}training/produce_training_base_injury_{level:02}.png", 100, 42, darker(color, 0.45), 16, "white")
board(PRODUCE + "trainingSelect/slider.png", 44, 18, ORANGE, 9, "white",
      lambda p: [p.polygon([(22 + 15 * side, 8), (22 + 7 * side, 4), (22 + 7 * side, 12)], "white") for side in (-1, 1)])
# The light has gone out before the edge.
picture(ANIMATION + "halo.png", 96, 96, lambda p: p.glow(48, 48, 20, "white", 255))
picture(ANIMATION + "rays.png", 160, 160, lambda p: rays(p, 80, 12, (255, 255, 255, 255)))
picture(ANIMATION + "white.png", 8, 8, lambda p: p.box(-1, -1, 9, 9, "white"))
picture(ANIMATION + "sparkle.png", 20, 20, lambda p: p.sparkle(10, 10, 10))

TAG = ANIMATION + "specialTag/produce_training_sptag_koma_"
PANEL = [(10, 2), (148, 2), (140, 128), (2, 128)]
for name in ("red", "blue", "green", "yellow"):
    color = ELEMENTS[name]
    for grade, shine in {"mychara": lighter(color, 0.5), "silver": "#d5dde5", "gold": GOLD, "rainbow": "#f7b8ff"}.items():
        picture(f"{TAG}{name}_{grade}.png", 150, 130,
                lambda p: (p.polygon(PANEL, color), p.polygon([(7, 50), (147, 14), (143, 80), (3, 116)], shine)))
    picture(f"{TAG}{name}_frame.png", 150, 130, lambda p: p.line(PANEL + PANEL[:2], lighter(color, 0.7), 4))
    picture(f"{TAG}{name}_w.png", 150, 130, lambda p: p.polygon(PANEL, lighter(color, 0.85)))


# --- The hub's small buttons.

def moon(p, x, color):
    p.disc(x, 18, 11, "white", 1.2)
    p.disc(x + 6, 14, 8, color)


def path_sign(p, x, color):
    p.tree(x, 30, 24, "white")


def scroll(p, x, color):
    p.box(x - 10, 8, x + 10, 29, "white", 3, 1.2)
    for y in (14, 19, 24):
        p.line([(x - 6, y), (x + 6, y)], color, 1.5)


HOME = PRODUCE + "home/produce_home_"
for active, inactive, text, hue, sign in (("sleep", "sleep_inactive", "휴식", ELEMENTS["blue"], moon),
                                          ("play", "play_inactive", "산책", ELEMENTS["green"], path_sign),
                                          ("teacher_active", "teacher_inactive", "스승", PURPLE, scroll)):
    for name, color in ((active, hue), (inactive, "#8b98a5")):
        for size, width in (("m", 96), ("s", 50)):
            board(f"{HOME}btn_{name}_{size}.png", width, 56, color, 12, "white",
                  lambda p: (sign(p, width / 2, color), p.text(width / 2, 42, text, 14)))

for name, color, text in (("unavailable", "#8b98a5", "난이도"), ("available", ORANGE, "발동 가능"), ("on", RED, "발동 중"),
                          ("burst", "#8f1d12", "버스트!")):
    board(f"{HOME}btn_tatara_extremeTraining_{name}.png", 144, 56, color, 12, "white",
          lambda p: (p.text(98, 17, "극한특훈", 14), p.text(98, 37, text, 13, GOLD)))
for name, color in (("to49", "#5ee4e3"), ("over50", GOLD), ("100", RED), ("back", INK)):
    picture(f"{HOME}gauge_tatara_spartaGauge_{name}.png", 46, 46,
            lambda p: p.disc(23, 23, 22.5, INK if name == "back" else None, 6, color))


# --- Weather.

WEATHER = PRODUCE + "specified/03/"
for name in ("red", "blue", "green", "yellow"):
    picture(f"{WEATHER}gauge/bar_{name}.png", 64, 8, lambda p: p.box(0, 0, 64, 8, lighter(ELEMENTS[name], 0.2), 2))
picture(WEATHER + "gauge/groove.png", 68, 12, lambda p: p.box(0, 0, 68, 12, INK, 4))
picture(WEATHER + "gauge/drops.png", 14, 40, lambda p: p.gradient(0, 40, "#ff8a8a", "#fff08a", "#9be59b", "#8ccfff", "#c0a2ff"))
picture(WEATHER + "gauge/drop.png", 14, 18,
        lambda p: (p.polygon([(7, 1), (12, 10), (2, 10)], "#8ccfff"), p.disc(7, 11.5, 5.5, "#8ccfff"), p.disc(5, 11, 1.5, "white")))
for name, color in {"gray": GREY, **{name: ELEMENTS[name] for name in ("red", "blue", "green", "yellow")}, "rainbow": "#e85d8a"}.items():
    board(f"{WEATHER}home/home_btn_rainbowMiracle_{name}.png", 56, 56, color, 12, "white")


# --- Rewards.

for number, (text, color) in enumerate((("힘", RED), ("기술", ELEMENTS["yellow"]), ("육체", ELEMENTS["green"]), ("정신", ELEMENTS["blue"])), 1):
    board(f"{PRODUCE}reward/produce_exp_base_{number:02}_l.png", 76, 62, CREAM, 10, color,
          lambda p: (p.box(1, 1, 75, 22, color, 9), p.text(38, 12, text, 14)))
for number, (text, color) in enumerate((("최상", "#e85d8a"), ("좋음", ORANGE), ("보통", ELEMENTS["yellow"]), ("나쁨", ELEMENTS["blue"]),
                                        ("최악", PURPLE))):
    board(f"{PRODUCE}reward/condition_{number}.png", 96, 44, color, 20, "white", lambda p: p.text(48, 20, text, 22))
for name in ("red", "blue", "green", "yellow"):
    for rarity, rim in enumerate((INK, "#d5dde5", GOLD, "#f7b8ff"), 1):
        board(f"2d/common/06_thumbnail/produce_knack_base_{name}_{rarity:02}.png", 140, 34, ELEMENTS[name], 8, rim)
for letter, color in RANKS.items():
    picture(f"{ANIMATION}Produce_finalrank_txt_{letter.upper()}.png", 150, 130,
            lambda p: (p.text(75, 62, letter.upper(), 104, "white", 8), p.text(75, 62, letter.upper(), 104, lighter(color, 0.15), 3, "white")))
save(Image.open(ASSETS / "2d/character/np004001/np004001_standing.png"), ANIMATION + "produce_complete_Advisor_doriro.png")

"""The home screen: the courses' places and skies, the fighters' ground, tabs, buttons and marks, and the list of events."""
import math

from PIL import Image, ImageFilter

from draw import BLUE, CREAM, GREY, INK, ORANGE, RANKS, caption, save
from items import Brush, rainbow_stone
from painter import GOLD, Painter, darker, lighter, mix

# As wide as a tablet shows.
WIDE, HIGH = 428, 568
RED = "#d8432f"


def paint(path, width, height, painting, *arguments):
    painter = Painter(width, height)
    painting(painter, *arguments)
    painter.save(path)
    return painter


def words(path, width, height, text, size, fill="white"):
    paint(path, width, height, lambda p: p.text(width / 2, height / 2, text, size, fill, size / 8))


# The courses: a sky, and a place that floats before it.

def meadow_sky(p):
    p.gradient(0, HIGH, "#3f97e0", "#8fd0f5", "#e9f7e6", "#e9f7e6")
    p.glow(330, 190, 60, "#fffbe0", 220)
    for x, width, height in ((30, 110, 130), (170, 130, 105), (300, 100, 120), (410, 110, 150)):
        p.mountain(x, 420, width, height, "#93bbdc", "#f4fbff")
    p.hills(415, 10, "#8fc9a8", 70)
    p.scatter(26, 425, 440, lambda x, y: p.pine(x, y, 24, "#69b08f"))
    p.hills(455, 9, "#7cc26e", 110, 60)
    p.hills(495, 7, "#5eae5c", 90, 10)
    p.scatter(60, 465, 520, lambda x, y: p.disc(x, y, 1.4, p.random.choice(("white", "#ffe680", "#ffc2d6"))))


def school(p):
    p.island(130, 140, 116, "#86cf6f", "#a3795a")
    for x, y, height in ((62, 130, 62), (196, 128, 70), (216, 138, 48)):
        p.pine(x, y, height)
    p.hall(130, 68, 26, 26, CREAM, RED, "#35608c")
    p.hall(130, 128, 46, 38, CREAM, RED, "#35608c")
    p.box(76, 127, 184, 135, "#c9c6bd", 1, 1)
    p.polygon([(117, 135), (143, 135), (154, 162), (106, 162)], "#ecdcae")
    p.tree(42, 146, 66, "#ffaac8")
    for x in (72, 188):
        p.lantern(x, 101, 4.5)
    for x, color in ((96, ORANGE), (164, RED)):
        p.flag(x, 156, 30, color)
    for x, y in ((186, 154), (202, 150)):  # straw dummies
        p.line([(x, y), (x, y - 16)], "#6b4a33", 2)
        p.line([(x - 7, y - 12), (x + 7, y - 12)], "#6b4a33", 2)
        p.oval(x, y - 10, 3.6, 5.5, "#e6c06a", 0.7)
        p.disc(x, y - 19, 3.2, "#f1d68e", 0.7)


def ember_sky(p):
    p.gradient(0, HIGH, "#3a2a63", "#b04f6a", "#ffb066", "#ffb066")
    p.glow(110, 360, 70, "#fff0b0", 230)
    p.disc(110, 360, 30, "#fff3c4")
    for x, width, height in ((10, 100, 110), (220, 130, 100), (380, 130, 170)):
        p.mountain(x, 430, width, height, "#8a4463", "#ff8a3c" if x > 300 else None)
    p.hills(430, 10, "#6a3555", 60)
    p.hills(470, 8, "#4f2b48", 100, 40)
    p.line([(x, 492 + 7 * math.sin(x / 30)) for x in range(0, WIDE + 6, 6)], "#ff7a33", 4)
    p.scatter(50, 120, 470, lambda x, y: p.disc(x, y, p.random.uniform(0.6, 1.6), "#ffd08a"))


def forge(p):
    p.island(130, 140, 116, "#b08a6a", "#5d4658")
    p.mountain(70, 134, 50, 92, "#6f5266", "#ff7a33")
    for x, y, size in ((186, 24, 8), (198, 12, 6)):
        p.cloud(x, y, size, "#ead9dc")
    p.polygon([(166, 128), (172, 36), (192, 36), (200, 128)], "#b5573f", 1)
    for y in range(46, 126, 11):
        p.line([(172 - (y - 36) / 16, y), (192 + (y - 36) / 12, y)], "#8c3f30", 0.9)
    p.box(168, 32, 196, 39, "#4a4455", 1, 1)
    p.hall(124, 132, 44, 42, "#d9b78c", "#5a3d2e", "#4a4455", "#ff9a3c")
    p.glow(124, 122, 16, "#ffd45e", 190)
    p.line([(124, 133), (116, 143), (128, 152), (120, 163)], "#ff7a33", 7)
    p.line([(124, 133), (116, 143), (128, 152), (120, 163)], GOLD, 2.5)
    p.polygon([(162, 138), (196, 138), (190, 145), (183, 146), (187, 155), (171, 155), (175, 146), (168, 144)], "#8794a6", 1)
    for x, y in ((52, 150), (66, 154), (80, 151)):  # blades that cool in the ground
        p.polygon([(x - 2, y), (x - 2, y - 20), (x + 2, y - 20), (x + 2, y)], "#e6eef7", 0.6)
        p.line([(x - 5, y - 20), (x + 5, y - 20)], GOLD, 2)
        p.line([(x, y - 20), (x, y - 27)], RED, 2)
    for x, y, size in ((216, 146, 26), (228, 146, 16)):
        p.crystal(x, y, size, "#ff7a5c")


def rainbow_sky(p):
    p.gradient(0, HIGH, "#6f7fe0", "#b9b4f5", "#ffe3f0", "#ffe3f0")
    p.rainbow(214, 440, 260, 9, "#d9cdf5")
    p.scatter(30, 110, 330, lambda x, y: p.sparkle(x, y, p.random.uniform(1.5, 4)))
    for y, color in ((420, "#fff5fa"), (455, "#e6dcfa"), (495, "#c9c4f2")):
        for x in range(-20, WIDE + 60, 62):
            p.cloud(x + y % 40, y + p.random.uniform(-8, 8), 30, color)
        p.box(0, y + 8, WIDE, HIGH, color)


def shrine(p):
    p.rainbow(130, 128, 108, 4.5)
    p.island(130, 140, 116, "#9fe0c0", "#8f88b8")
    for y, half, height in ((50, 14, 17), (86, 22, 23), (130, 32, 29)):
        p.hall(130, y, half, height, "white", "#e85d8a", "#4fb3ad")
    p.star(130, 13, 8, GOLD, 0.8)
    p.oval(130, 149, 48, 10, "#7fd0f5", 1, "white")
    p.polygon([(116, 158), (144, 158), (142, 196), (118, 196)], "#a9e2fa")
    for x in (123, 131, 138):
        p.line([(x, 160), (x, 184 + x % 9)], "white", 1)
    p.tree(50, 144, 62, "#c0a2ff")
    p.tree(212, 144, 56, "#8ccfff")
    for x, y, size, color in ((78, 152, 20, "#ff9ec4"), (184, 153, 24, "#ffe680"), (196, 156, 14, "#9be5e0")):
        p.crystal(x, y, size, color)


SOFT_EDGE = 28
COURSES = {1: (meadow_sky, school), 2: (ember_sky, forge), 3: (rainbow_sky, shrine)}


def courses():
    for number, (sky, place) in COURSES.items():
        stem = f"2d/home/produce/place/place{number:02}/home_produce_{number:02}"
        behind = paint(f"{stem}_bg.png", WIDE, HIGH, sky).result()
        behind.alpha_composite(paint(f"{stem}_place.png", 260, 210, place).result(), (168, 400))
        blurred = behind.crop((136, 320, 720, 900)).filter(ImageFilter.GaussianBlur(6))
        # Its edges melt into the place behind it.
        inside = Image.new("L", blurred.size)
        inside.paste(255, (SOFT_EDGE, SOFT_EDGE, blurred.width - SOFT_EDGE, blurred.height - SOFT_EDGE))
        blurred.putalpha(inside.filter(ImageFilter.GaussianBlur(SOFT_EDGE / 2)))
        save(blurred, f"{stem}_blur.png")
    paint("2d/home/produce/home_produce_cloud.png", 90, 44, lambda p: p.cloud(43, 24, 24))


def fighters_ground(p):
    """The horizon lies where the page's camera has it."""
    p.gradient(0, 260, "#3f97e0", "#9fd8f7", "#f2faf0")
    for x, y, size in ((70, 150, 16), (330, 140, 20)):
        p.cloud(x, y, size)
    for x, width, height in ((40, 90, 60), (190, 110, 48), (370, 100, 70)):
        p.mountain(x, 225, width, height, "#9cc0de", "#f4fbff")
    p.scatter(46, 226, 232, lambda x, y: p.pine(x, y, p.random.uniform(26, 40), "#56a37e"))
    p.box(0, 222, WIDE, 252, "#efe3c8", 0, 1)
    for x in range(4, WIDE, 30):
        p.box(x, 222, x + 4, 252, RED)
    p.box(-2, 217, WIDE + 2, 224, "#35608c", 0, 1)
    p.hall(214, 252, 34, 40, CREAM, RED, "#35608c")
    p.gradient(252, HIGH, "#e9d6a6", "#cfae78")
    for x in range(-900, 1400, 110):
        p.line([(214 + (x - 214) * 0.18, 252), (x, HIGH)], "#c9ab78", 0.9)
    for y in (262, 277, 299, 331, 378, 446):
        p.line([(0, y), (WIDE, y)], "#c9ab78", 0.9)
    for radius, width in ((190, 4), (150, 1.5)):
        p.oval(214, 365, radius, radius * 0.38, None, width, "#fbf1d4")
    for x, color in ((70, ORANGE), (130, BLUE), (296, BLUE), (356, ORANGE)):
        p.flag(x, 256, 58, color)


# Icons, each about 30 points around its middle.

def book(p, x, y):
    for side in (-1, 1):
        p.polygon([(x, y - 7), (x + side * 15, y - 10), (x + side * 15, y + 11), (x, y + 13)], RED, 1.2)
        p.polygon([(x, y - 9), (x + side * 12, y - 13), (x + side * 12, y + 7), (x, y + 11)], CREAM, 1.2)
    p.star(x - 6, y - 2, 4.5, ORANGE)
    for row in range(3):
        p.line([(x + 3, y - 5 + row * 4.5), (x + 9, y - 7 + row * 4.5)], GREY, 1.2)


def house(p, x, y):
    p.hall(x, y + 13, 12, 16, CREAM, RED, "#35608c")


def swords(p, x, y):
    for side in (-1, 1):
        def at(along, across):
            return x + side * (along + across) * 0.707, y + (across - along) * 0.707
        p.polygon([at(-8, -2.8), at(14, -2.8), at(20, 0), at(14, 2.8), at(-8, 2.8)], "#eef4fb", 1.2)
        p.polygon([at(-17, -1.8), at(-9, -1.8), at(-9, 1.8), at(-17, 1.8)], RED, 1.2)
        p.polygon([at(-10, -6), at(-7, -6), at(-7, 6), at(-10, 6)], GOLD, 1.2)


def gem(p, x, y):
    rainbow_stone(Brush(p, x, y, 31))
    p.sparkle(x + 12, y - 10, 5, GOLD)
    p.sparkle(x - 12, y + 7, 4)


def shield(p, x, y):
    p.polygon([(x - 12, y - 10), (x, y - 14), (x + 12, y - 10), (x + 11, y + 5), (x, y + 15), (x - 11, y + 5)], "#4a9e5c", 1.3)
    p.star(x, y, 8, GOLD, 0.8)


def stall(p, x, y):
    p.box(x - 11, y - 4, x + 11, y + 12, CREAM, 1, 1.2)
    p.disc(x, y + 5, 4.5, GOLD, 1)
    p.box(x - 14, y - 12, x + 14, y - 1, "white", 3, 1.2)
    for left in (-12.6, -2.5, 7.6):
        p.box(x + left, y - 10.8, x + left + 5, y - 2.2, RED, 1)


def bars(p, x, y):
    for row in (-8, 0, 8):
        p.box(x - 12, y + row - 3, x + 12, y + row + 3, "white", 3, 1.2)


def scroll(p, x, y):
    p.box(x - 10, y - 11, x + 10, y + 11, CREAM, 0, 1.2)
    for edge in (-11, 11):
        p.box(x - 13, y + edge - 2.5, x + 13, y + edge + 2.5, "#c98a4b", 2.5, 1.2)
    p.line([(x - 5, y), (x - 1, y + 4), (x + 6, y - 5)], RED, 2.6)


def festival(p, x, y):
    p.lantern(x, y, 9)
    p.sparkle(x + 12, y - 7, 4.5, GOLD)
    p.sparkle(x - 12, y + 5, 3.5)


def present(p, x, y):
    for side in (-1, 1):
        p.oval(x + side * 5, y - 10, 5, 3.5, GOLD, 1.1)
    p.box(x - 10, y - 3, x + 10, y + 12, "#e85d8a", 1, 1.2)
    p.box(x - 12, y - 8, x + 12, y - 1, "#ff8fb3", 1, 1.2)
    p.box(x - 2.5, y - 8, x + 2.5, y + 12, GOLD, 0, 0.9)


def cards(p, x, y):
    p.polygon([(x - 16, y - 9), (x - 2, y - 13), (x + 3, y + 10), (x - 10, y + 13)], "#ffe9a8", 1.2)
    p.box(x - 6, y - 14, x + 14, y + 13, CREAM, 2, 1.2)
    p.box(x - 2, y + 2, x + 10, y + 11, BLUE, 4)
    p.disc(x + 4, y - 4, 5.5, "#8c5a2b")
    p.disc(x + 4, y - 2.5, 4.3, "#ffd9b3")


def question(p, x, y):
    p.disc(x, y, 12, CREAM, 1.3)
    p.text(x, y, "?", 18, BLUE, 0.4, BLUE)


def lock(p, x, y):
    p.box(x - 5.5, y - 10, x + 5.5, y + 4, None, 5.5, 3, INK)
    p.box(x - 8, y - 3, x + 8, y + 9, GOLD, 2, 1.2)
    p.disc(x, y + 3, 2, INK)


def button_face(p, color, radius):
    p.gradient(0, p.height, lighter(color, 0.35), color, darker(color, 0.12))
    p.box(0, p.height - 5, p.width, p.height, darker(color, 0.3))
    p.box(2.5, 2.5, p.width - 2.5, p.height - 5, None, radius - 2, 1, lighter(color, 0.65))
    p.round_off(radius, 1.6)


def icon_button(path, side, color, icon, text):
    def painting(p):
        button_face(p, color, 11)
        icon(p, side / 2, side * 0.4)
        p.text(side / 2, side - 9, text, 10 if len(text) < 5 else 9)

    paint(path, side, side, painting)


def header():
    for name, color, icon, text in (("shop", ORANGE, stall, "상점"), ("menu", BLUE, bars, "메뉴"), ("mission", "#4a9e5c", scroll, "미션"),
                                    ("event", "#8a5bb5", festival, "이벤트"), ("appeal", RED, present, "특가")):
        icon_button(f"2d/home/header/home_btn_{name}.png", 46, color, icon, text)
    for name, color in {"background": "#dff1fb", "new": RED, "active": GOLD}.items():
        paint(f"2d/home/home_banner_page_{name}.png", 6, 6, lambda p: p.disc(3, 3, 2.9, color, 0.8))
    paint("2d/home/home_icon_event.png", 36, 36, festival, 18, 18)


def footer():
    for name, icon in {"comic": book, "produce": house, "battle": swords, "gacha": gem, "guild": shield}.items():
        paint(f"2d/home/footer/home_footer_icon_{name}.png", 40, 36, icon, 20, 18)
    paint("2d/home/footer/home_footer_tab.png", 62, 54, button_face, BLUE, 10)
    paint("2d/home/footer/home_footer_tab_active.png", 62, 54, button_face, ORANGE, 10)
    paint("2d/home/home_icon_lock.png", 20, 22, lock, 10, 11)
    paint("2d/home/home_icon_reward.png", 28, 28, present, 14, 15)


def produce_page():
    paint("2d/home/produce/home_btn_produce.png", 164, 62, button_face, ORANGE, 22)
    words("2d/home/produce/home_text_btn_produce.png", 140, 36, "수행 시작", 25)
    words("2d/home/produce/home_text_btn_produce_continue.png", 140, 36, "수행 재개", 25)
    icon_button("2d/home/produce/home_btn_character.png", 58, BLUE, cards, "수행 캐릭터")
    icon_button("2d/home/produce/home_btn_howto.png", 46, GREY, question, "설명")
    for rank, color in (RANKS | {"none": "#b8c2cc"}).items():
        def medal(p, x, y):
            p.disc(x, y, 13, color, 1.3)
            p.text(x, y, "-" if rank == "none" else rank.upper(), 14)
        icon_button(f"2d/home/produce/home_produce_record_RewardButton_{rank}.png", 46, "#d9a21b", medal, "랭크 보상")


def battle_page():
    def quests(p):
        p.gradient(0, 84, "#5fb4ee", "#d9f1fb")
        p.cloud(98, 16, 9)
        p.mountain(88, 60, 44, 40, "#93bbdc", "white")
        p.hills(54, 4, "#7cc26e", 40)
        p.hills(68, 3, "#5eae5c", 30, 20)
        p.round_off(12)

    def arena(p, sky, stone):
        p.gradient(0, 84, *sky)
        for x in (62, 86, 110):
            p.flag(x, 30, 20, GOLD)
        for top, left in ((26, 52), (46, 44)):
            p.box(left, top, 130, top + 22, stone, 0, 1)
            for x in range(left + 5, 124, 13):
                p.box(x, top + 5, x + 8, top + 20, darker(stone, 0.5), 4)
        p.box(0, 66, 124, 84, darker(stone, 0.3))
        p.round_off(12)

    paint("2d/home/battle/home_battle_bg.png", WIDE, HIGH, fighters_ground)
    paint("2d/home/battle/home_btn_quest.png", 124, 84, quests)
    paint("2d/home/battle/home_btn_arena.png", 124, 84, arena, ("#b8344a", "#ffb066"), "#f0d9a8")
    paint("2d/home/battle/home_btn_arena_inactive.png", 124, 84, arena, ("#66707d", "#aab4bf"), "#b8c2cc")
    paint("2d/eventBase/championship/home_btn_championship_inactive.png", 124, 84, arena, ("#5d5878", "#aaa4bf"), "#bdb8cc")
    words("2d/home/battle/home_text_btn_quest.png", 100, 28, "퀘스트", 20)
    words("2d/home/battle/home_text_btn_arena.png", 100, 28, "투기장", 20)
    words("2d/home/battle/home_text_btn_arena_inactive.png", 100, 28, "투기장", 20, "#c9d3da")
    words("2d/eventBase/championship/home_text_btn_championship.png", 100, 28, "천도잔", 20, GOLD)
    icon_button("2d/home/battle/home_btn_character.png", 58, RED, cards, "배틀 캐릭터")
    paint("2d/home/home_sparkle.png", 16, 16, lambda p: p.sparkle(8, 8, 7.5, "#fff3b0"))


def comic_page():
    def paper(p):
        p.gradient(0, HIGH, "#ffe9a8", "#ffc98a")
        for row in range(0, HIGH + 14, 14):
            for x in range(row % 28 // 2, WIDE + 14, 14):
                p.disc(x, row, 1 + 2.4 * row / HIGH, mix("#ffdd8a", "#f7b067", row / HIGH))

    def burst(p, color):
        p.box(0, 0, p.width, p.height, color)
        for ray in range(0, 360, 20):
            p.polygon([(230, 60)] + [(230 + 400 * math.cos(math.radians(a)), 60 + 400 * math.sin(math.radians(a))) for a in (ray, ray + 9)],
                      lighter(color, 0.2))

    def cover(p, color, title, line):
        burst(p, color)
        p.text(18, 46, title, 25, rim=2.6, anchor="lm")
        p.text(18, 78, line, 12, anchor="lm")
        p.round_off(12, 2.5)

    def shelf(p):
        p.gradient(0, 130, "#5fb4ee", "#e9f7e6")
        for x, width, height in ((40, 70, 60), (250, 80, 76)):
            p.mountain(x, 110, width, height, "#93bbdc", "white")
        p.hills(108, 5, "#7cc26e", 60)
        p.tree(28, 122, 70, "#ffaac8")
        p.hall(262, 120, 22, 24, CREAM, RED, "#35608c")
        p.text(150, 52, "탈베크 만화관", 28, rim=3)
        p.round_off(12, 2.5)

    paint("2d/home/comic/home_comic_bg.png", WIDE, HIGH, paper)
    paint("2d/home/comic/home_comic_header.png", 300, 130, shelf)
    paint("2d/home/comic/home_btn_comic_main.png", 300, 120, cover, "#e0583f", "메인 만화", "벨모라들의 모험 이야기")
    paint("2d/home/comic/home_btn_comic_character.png", 300, 120, cover, "#3b82c4", "캐릭터 만화", "동료들의 숨은 이야기")


def game_flow(p):
    steps = ((gem, "#8a5bb5", "뽑기", "새로운 동료를 만나자"), (house, "#4a9e5c", "수행", "배틀 캐릭터를 키우자"),
             (swords, RED, "배틀", "퀘스트와 투기장에 도전!"), (present, ORANGE, "보상", "동료를 강화해 다시 수행으로"))
    for number, (icon, color, title, line) in enumerate(steps):
        top = 4 + number * 84
        p.box(4, top, 266, top + 64, lighter(color, 0.85), 14, 2, color)
        p.disc(40, top + 32, 24, lighter(color, 0.2), 1.5)
        icon(p, 40, top + 32)
        p.text(76, top + 21, title, 18, color, 0.3, color, "lm")
        p.text(76, top + 45, line, 13, INK, 0, anchor="lm")
        if number < len(steps) - 1:
            p.polygon([(123, top + 68), (147, top + 68), (135, top + 80)], GOLD, 1.2)


def events():
    def tag(p, color, text):
        p.box(0, 0, 55.8, 17.8, color, 9, 1)
        p.text(28, 9, text, 10, rim=1)

    for name, color, text in (("event", "#8a5bb5", "이벤트"), ("campaign", "#4a9e5c", "캠페인"), ("gacha", "#e85d8a", "뽑기"),
                              ("mission", ORANGE, "미션")):
        paint(f"2d/eventBase/eventList/eventList_tag_{name}.png", 56, 18, tag, color, text)
    caption("2d/common/09_text/btn/event_text_btn_item_exchange.png", "교환", 28)
    caption("2d/common/09_text/btn/event_text_btn_item_exchange_no.png", "교환 완료", 24)


if __name__ == "__main__":
    for part in (courses, header, footer, produce_page, battle_page, comic_page, events):
        part()
    paint("2d/tutorial/popup_gameLoop.png", 270, 326, game_flow)

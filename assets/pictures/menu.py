"""The main menu: its icons, which others use beside their titles, and its captions."""
import math

from draw import BLUE, CREAM, GREY, ORANGE, dark_caption
from home import RED, book, paint, present, question
from painter import GOLD, lighter

SKIN = "#ffd9b3"


def notice(p, x, y):
    p.box(x - 11, y - 10, x + 11, y + 13, CREAM, 2, 1.2)
    for row, end in enumerate((7, 4, 7)):
        p.line([(x - 7, y - 1 + row * 4.5), (x + end, y - 1 + row * 4.5)], GREY, 1.6)
    p.box(x - 6, y - 13.5, x + 6, y - 7, ORANGE, 2, 1.2)


def person(p, x, y, hair, coat):
    p.box(x - 8, y + 2, x + 8, y + 14, coat, 6, 1.2)
    p.disc(x, y - 3, 6.5, hair, 1.2)
    p.oval(x, y - 1.4, 4.6, 4.4, SKIN)


def friends(p, x, y):
    person(p, x + 6, y - 3, "#e0a13c", "#4a9e5c")
    person(p, x - 6, y, "#8c5a2b", RED)


def gear(p, x, y):
    for tooth in range(8):
        angle = math.radians(tooth * 45)
        along, across = (math.cos(angle), math.sin(angle)), (-math.sin(angle), math.cos(angle))
        p.polygon([(x + out * along[0] + side * across[0], y + out * along[1] + side * across[1])
                   for out, side in ((7, -3.6), (14, -2.6), (14, 2.6), (7, 3.6))], "#a9b8c6", 1.2)
    p.disc(x, y, 10, "#a9b8c6", 1.2)
    p.disc(x, y, 9, "#a9b8c6")
    p.disc(x, y, 4, CREAM, 1.2)


def pass_card(p, x, y):
    p.box(x - 15, y - 10, x + 15, y + 11, CREAM, 2.5, 1.2)
    p.box(x - 14, y - 9, x + 14, y - 5, BLUE, 1)
    p.disc(x - 7, y + 1.5, 4, "#8c5a2b")
    p.disc(x - 7, y + 2.5, 3, SKIN)
    p.box(x - 11.5, y + 6, x - 2.5, y + 9.4, ORANGE, 1.5)
    for row in (0, 4.5):
        p.line([(x + 1, y + row), (x + 11, y + row)], GREY, 1.6)


def two_phones(p, x, y):
    for side, color in ((-1, BLUE), (1, "#4a9e5c")):
        p.box(x + side * 9.5 - 5.5, y - 11, x + side * 9.5 + 5.5, y + 11, "#3b4654", 2, 1)
        p.box(x + side * 9.5 - 3.8, y - 8.4, x + side * 9.5 + 3.8, y + 7, lighter(color, 0.4), 0.5)
    p.polygon([(x - 7, y - 2.5), (x + 2, y - 2.5), (x + 2, y - 6.5), (x + 9, y), (x + 2, y + 6.5), (x + 2, y + 2.5), (x - 7, y + 2.5)],
              ORANGE, 1.2)


def megaphone(p, x, y):
    p.polygon([(x - 6, y + 3), (x - 2, y + 3), (x + 1, y + 12), (x - 4, y + 12)], "#3b4654", 1)
    p.polygon([(x - 8, y - 5), (x + 8, y - 12), (x + 8, y + 10), (x - 8, y + 3)], RED, 1.2)
    p.box(x - 13, y - 5.5, x - 7, y + 3.5, CREAM, 1.5, 1.2)
    p.oval(x + 8, y - 1, 2.6, 11, lighter(RED, 0.5), 1.2)
    for dy in (-8, -1, 6):
        p.line([(x + 12.5, y - 1 + (dy + 1) * 0.8), (x + 16, y - 1 + (dy + 1) * 1.1)], GOLD, 1.8)


def letter(p, x, y):
    p.box(x - 14, y - 9, x + 14, y + 11, CREAM, 2, 1.2)
    for side in (-1, 1):
        p.line([(x + side * 13, y + 10), (x + side * 4, y + 1)], GREY, 1.1)
    p.polygon([(x - 13.5, y - 8.5), (x + 13.5, y - 8.5), (x, y + 4)], "#ffe9a8", 1.2)
    p.disc(x, y + 2.5, 3.4, RED, 0.8)


ENTRIES = {"info": (notice, "공지"), "present": (present, "선물 박스"), "friend": (friends, "친구"), "help": (question, "도움말"),
           "option": (gear, "옵션"), "mydata": (pass_card, "내 데이터"), "acountedit": (two_phones, "데이터 연동"),
           "tw": (megaphone, "소식"), "wiki": (letter, "문의"), "story": (book, "스토리"), "title": (None, "타이틀로")}

if __name__ == "__main__":
    for name, (icon, words) in ENTRIES.items():
        dark_caption(f"2d/menu/menu_text_btn_{name}.png", words)
        if icon:
            paint(f"2d/menu/menu_icon_{name}.png", 36, 32, icon, 18, 16)

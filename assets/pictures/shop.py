"""The shop: its tabs, plates, marks and goods."""
from draw import BLUE, CREAM, GREY, INK, ORANGE, caption, plate
from home import RED, paint
from items import Brush, arena_medal, coin, rainbow_stone, rice_ball, trainer_point
from painter import GOLD, darker, lighter

COLORS = ("#8ccfff", "#ff9ec4", GOLD, "#9be59b", "#c0a2ff")


def gems(p, x, y, size, count):
    for number in reversed(range(count)):
        side = (number + 1) // 2 * (-1) ** number
        own = size * (1 - 0.2 * abs(side))
        rainbow_stone(Brush(p, x + side * size * 0.8 / count, y - own / 2, own))


def gift(p, x, y, size, color):
    half = size / 2
    for side in (-1, 1):
        p.oval(x + side * half * 0.35, y - size * 0.85, half * 0.36, half * 0.24, GOLD, 1)
    p.box(x - half * 0.85, y - size * 0.6, x + half * 0.85, y, color, 2, 1.2)
    p.box(x - half, y - size * 0.78, x + half, y - size * 0.54, lighter(color), 2, 1.2)
    p.box(x - half * 0.16, y - size * 0.78, x + half * 0.16, y, GOLD, 0, 0.8)


def medal(p, x, y, size, color, text):
    p.disc(x, y - size / 2, size / 2, color, 1.2)
    p.disc(x, y - size / 2, size * 0.37, lighter(color), 0.8, darker(color))
    p.text(x, y - size / 2, text, size * 0.38, rim=1)


def mark(path, text, color, width=46):
    paint(path, width, 16, lambda p: (p.box(0, 0, width - 0.2, 15.8, color, 8, 1.2, "white"), p.text(width / 2, 8, text, 9, rim=1)))


def poster(p, color, title):
    p.gradient(0, p.height, darker(color, 0.5), lighter(color))
    p.scatter(26, 0, p.height, lambda x, y: p.sparkle(x, y, p.random.uniform(1, 3.5)))
    gems(p, 226, 62, 54, 5)
    gift(p, 214, 72, 38, color)
    p.text(12, 40, title, 19, GOLD, 2.4, anchor="lm")
    p.round_off(9, 2, "white")


def lock(p):
    p.disc(14, 11, 8, None, 3, CREAM)
    p.box(2, 12, 26, 30, GOLD, 3, 1.2)
    p.disc(14, 21, 2.5, INK)


def one(thing):
    return lambda p, x, y, size: thing(Brush(p, x, y - size / 2, size * 1.1))


TABS = {1: ("추천", gift, RED), 2: ("무지개석", gems, 3), 3: ("제니", one(coin)), 4: ("투기장", one(arena_medal)), 5: ("스킬", one(trainer_point)),
        6: ("회복", one(rice_ball))}
BUNDLES = {104: (RED, "새내기\n응원 세트"), 105: ("#8a5bb5", "호화\n수행 세트"), 204: ("#3b82c4", "30일\n별빛 세트"),
           205: ("#4a9e5c", "한 걸음씩\n성장 꾸러미")}

if __name__ == "__main__":
    for name, color, rim in (("dark", "#1c2440d0", None), ("list", "#dff1fb", BLUE), ("special", "#fff3cf", ORANGE), ("price", ORANGE, "#cf7416")):
        plate(f"2d/shop/plate_{name}.png", 64, 64, color, 14, rim)
    for ending, color in (("", GREY), ("_on", ORANGE)):
        plate(f"2d/common/08_tab/common_btn_tab_m_p{ending}.png", 152, 104, color, 18, INK)
    for name, color in (("on", ORANGE), ("off", GREY)):
        plate(f"2d/common/btn/cesa_btn_{name}.png", 192, 72, color, 18, INK)
    caption("2d/common/btn/btn_text_register.png", "등록")
    caption("2d/shop/shop_text_btn_learnSkill.png", "습득", 24)
    for number, (text, icon, *more) in TABS.items():
        paint(f"2d/shop/common_shop_tabIcon_{number}.png", 44, 46, lambda p: (icon(p, 22, 30, 27, *more), p.text(22, 38, text, 10, rim=1.3)))
    for name, text, color in (("sale", "SALE", RED), ("bought", "구입 완료", "#4a9e5c"), ("trainerSkill", "스킬", BLUE), ("reached", "달성", RED)):
        mark(f"2d/shop/shop_icon_{name}.png", text, color)
    paint("2d/shop/shop_icon_lock.png", 28, 32, lock)
    for goods, count in ((201, 1), (202, 3), (203, 5)):
        paint(f"2d/shop/goods_{goods}.png", 64, 64, gems, 32, 58, 50, count)
    for goods, (color, title) in BUNDLES.items():
        paint(f"2d/shop/goods_{goods}.png", 64, 64, lambda p: (gems(p, 32, 48, 44, 5), gift(p, 32, 62, 38, color)))
        paint(f"2d/shop/set_{goods}.png", 268, 80, poster, color, title)
    for rarity in range(1, 7):
        paint(f"2d/shop/skill_{rarity}.png", 64, 64, medal, 32, 58, 50, COLORS[rarity % 5], f"★{rarity}")

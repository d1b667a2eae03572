"""The popups around quests: drops, usage rankings, the extra areas' banners, and what a cleared area opens."""
from PIL import Image

from draw import ASSETS, BLUE, CREAM, GREY, INK, ORANGE, caption, gauge
from items import Brush, picture, rainbow_stone, rune, strength_ball
from painter import GOLD, Painter, darker, lighter

RANKING = "2d/quest/skillranking/skillrank_"
RED, GREEN, PURPLE = "#d8432f", "#4a9e5c", "#8a5bb5"


def paint(path, width, height, painting, *arguments):
    painter = Painter(width, height)
    painting(painter, *arguments)
    painter.save(path)


# --- Drops.


def slot_rune(p, slot):
    rune(Brush(p, 33, 31, 46), "#3fb5b0")
    p.disc(17, 47, 10, ORANGE, 1.2)
    p.text(17, 47, str(slot), 13)


for slot in range(1, 7):
    paint(f"2d/common/icon/rune/icon_rune_{slot}_00.png", 64, 64, slot_rune, slot)
for name, text in {"g_item": "아이템", "g_revolution": "각성 조각", "g_magadama": "곡옥", "g_itemMagadama": "아이템·곡옥",
                   "p_itemMagadama": "아이템·곡옥"}.items():
    caption(f"2d/common/09_text/btn/questDrop_text_btn_{name}.png", text, 28)

# --- The extra areas, each with its boss.


def boss_banner(p, model, color, ornament):
    p.gradient(0, p.height, darker(color, 0.7), darker(color, 0.15))
    p.hills(88, 9, darker(color, 0.6))
    for x in (140, 162):
        ornament(p, x)
    boss = Image.open(ASSETS / f"2d/character/{model}/{model}_standing.png").convert("RGBA")
    boss = boss.crop(boss.getbbox())
    scale = min(112 * p.FINE / boss.width, 94 * p.FINE / boss.height)
    boss = boss.resize((round(boss.width * scale), round(boss.height * scale)), Image.LANCZOS)
    p.image.alpha_composite(boss, (216 * p.FINE - boss.width // 2, 100 * p.FINE - boss.height))
    p.round_off(12)


def cave(p):
    """At half the size at which it is shown."""
    p.gradient(0, p.height, "#1f1838", "#54407f")
    for number, x in enumerate(range(0, p.width + 1, 18)):
        p.polygon([(x - 11, 0), (x + 11, 0), (x, 16 + number * 7 % 4 * 7)], "#151028")
    p.hills(226, 7, "#2c2250")
    for x, size in ((34, 16), (118, 12), (150, 22), (168, 13)):
        p.crystal(x, 240, size, "#b79af0")


paint("2d/quest/extra_area_bg.png", 214, 330, cave)
paint(RANKING + "btn_bossselect_2.png", 280, 104, boss_banner, "mt028001", RED, lambda p, x: p.crystal(x, 104, 22, ORANGE))
paint(RANKING + "btn_bossselect_1.png", 280, 104, boss_banner, "mt029001", GREEN, lambda p, x: p.pine(x, 104, 28))

# --- Usage rankings.

for name, color in {"rank1": GOLD, "rank2": "#b9c4ce", "rank3": "#c9834a", "other": GREY}.items():
    paint(f"{RANKING}icon_rank_{name}.png", 28, 28, lambda p: (p.disc(14, 14, 13, color, 1.2), p.disc(14, 14, 10, lighter(color))))
gauge(RANKING + "rate_bar{}_l.png", ("_bg", ""), 200, 28, ORANGE)
gauge(RANKING + "rate_bar{}_s.png", ("_bg", ""), 200, 24, "#5bb8e8")
for floor in range(5, 9):
    caption(f"{RANKING}tab_text_{floor}.png", f"{floor}층", 34)
for floor in range(50, 101, 10):
    caption(f"2d/quest/zankyo/skillrank_tab_text_{floor}.png", f"{floor}층", 34)

# --- What a cleared area opens.


def strength_balls(p):
    for x, y, size in ((17, 38, 28), (43, 38, 28), (30, 20, 36)):
        strength_ball(Brush(p, x, y, size))
    p.sparkle(52, 10, 7, GOLD)


def crossed_swords(p):
    p.disc(28, 28, 26, BLUE, 1.5)
    for side in (-1, 1):
        p.line([(28 - side * 15, 43), (28 + side * 16, 12)], INK, 7)
        p.line([(28 - side * 14, 42), (28 + side * 15, 13)], "#eef4fb", 4.5)
        p.line([(28 - side * 14, 33), (28 - side * 5, 42)], GOLD, 3.5)


def explanation(p, steps):
    """Three cards, each a little picture beside a heading and its text."""
    for number, (sign, heading, text) in enumerate(steps):
        top = 4 + number * 112
        p.box(2, top, 274, top + 104, "white", 10, 1.2, GREY)
        p.box(10, top + 10, 90, top + 94, "#dff1fb", 8)
        sign(p, 50, top + 52)
        p.text(182, top + 24, heading, 15, BLUE, 0)
        p.text(182, top + 66, text, 11.5, INK, 0)


def tower(p, x, y):
    for storey in range(3):
        half, foot = 20 - storey * 4, y + 36 - storey * 22
        p.box(x - half, foot - 16, x + half, foot, CREAM, 0, 1)
        p.roof(x, foot - 14, half + 9, 9, PURPLE)


def summit(p, x, y):
    p.mountain(x, y + 32, 34, 44, GREY)
    p.flag(x, y - 10, 26, RED)


def stars(p, x, y):
    for dx, dy in ((-18, 12), (18, 12), (0, -14)):
        p.star(x + dx, y + dy, 16, GOLD, 1.2)


def six_slots(p, x, y):
    for slot in range(6):
        rune(Brush(p, x + (slot % 3 - 1) * 24, y - 15 + slot // 3 * 30, 22), (RED, GREEN, BLUE)[slot % 3])


paint("2d/quest/boostQuest/bootstQuest_areaIconChara.png", 60, 54, strength_balls)
paint("2d/common/icon/footer_pvp_icon.png", 56, 56, crossed_swords)
picture("2d/common/14_item/common_item_241101.png", 44, rune, PURPLE)
paint("2d/tutorial/popup_questChallenge.png", 276, 336, explanation, (
    (tower, "100층의 신전", "한 층을 클리어하면\n다음 층이 열립니다."),
    (lambda p, x, y: rainbow_stone(Brush(p, x, y, 56)), "층마다 보상", "처음 클리어한 층에서\n보상을 받을 수 있습니다."),
    (summit, "정상을 향해", "길드원이 오른 층을 보며\n함께 정상에 도전하세요.")))
paint("2d/tutorial/popup_hardplay.png", 276, 336, explanation, (
    (lambda p, x, y: rune(Brush(p, x, y, 56), PURPLE), "황천에서 곡옥을", "황천의 보스를 쓰러뜨리면\n곡옥을 얻을 수 있습니다."),
    (stars, "깊을수록 귀하게", "깊은 계층일수록\n별이 많은 곡옥이 나옵니다."),
    (six_slots, "모아서 세트 효과", "같은 종류를 함께 장비하면\n세트 효과가 생깁니다.")))

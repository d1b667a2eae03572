"""The gachas: banners, buttons, and the papers, stars and words of a draw."""
import math

from PIL import Image

from draw import ASSETS, BLUE, CREAM, ELEMENTS, INK, ORANGE, caption, plate
from home import RED, paint, words
from painter import GOLD, darker, lighter
from shop import mark

HOME, WALL = "2d/home/gacha/", "2d/gacha/animation/"
BANNERS = {
    "2d/gacha/banner_always.png": ("#3b62c4", "별빛 동료 뽑기", ("ch040002", "ch039002", "ch038002")),
    "2d/gacha/banner_dawn.png": ("#e85d8a", "새벽의 부름", ("ch038002", "ch001002")),
    "2d/gacha/banner_welcome.png": ("#4a9e5c", "새내기 11연 뽑기", ("ch002001", "ch007001")),
    HOME + "home_banner_GachaTicket_01.png": (ORANGE, "티켓 뽑기", ("ch025001", "ch028001")),
    HOME + "gacha_text_tab_tutorial.png": ("#8a5bb5", "첫 번째 만남", ("ch002001", "ch001001")),
}
PAPERS = {"normal": "#c9a27a", "silver": "#b4c8e0", "gold": "#ffc63c"}


def sky(p, color):
    p.gradient(0, p.height, darker(color, 0.6), color, lighter(color, 0.4))
    p.scatter(36, 0, p.height, lambda x, y: p.sparkle(x, y, p.random.uniform(0.8, 3)))


def banner(p, color, title, cast):
    sky(p, color)
    p.glow(240, 44, 44, "white", 150)
    for number, code in enumerate(cast):
        figure = Image.open(ASSETS / f"2d/character/{code}/{code}_standing.png").convert("RGBA").resize((96 * p.FINE, 144 * p.FINE))
        p.image.alpha_composite(figure, ((214 - 42 * (len(cast) - 1 - number)) * p.FINE, 0), (0, 8 * p.FINE))
    p.text(12, 42, title, 20, GOLD, 2.6, anchor="lm")
    p.round_off(10, 2, "white")


def rays(p):
    for ray in range(12):
        edge = [(80 + 120 * math.cos(angle), 80 + 120 * math.sin(angle)) for angle in (math.radians(30 * ray + side) for side in (-6, 6))]
        p.polygon([(80, 80), *edge], "white")
    fading = Image.radial_gradient("L").resize(p.image.size).point(lambda far: max(0, 150 - far))
    p.image.putalpha(Image.composite(fading, Image.new("L", p.image.size), p.image.getchannel("A")))


def paper(p, color):
    p.gradient(0, p.height, lighter(color, 0.7), color)
    p.round_off(6, 3, CREAM)


def scraps(p, color):
    p.scatter(14, 6, p.height - 6, lambda x, y: p.polygon([(x - 4, y - 2), (x + 2, y - 5), (x + 4, y + 2), (x - 2, y + 5)], color))


def seal(p, text):
    p.disc(36, 36, 32, RED, 2.5, GOLD)
    p.text(36, 36, text, 15)


def summoning_seal(p, is_open):
    """What the movies of a draw show: a card in a ring of stars, which waits for a touch and then shines."""
    x, y = 140, 160
    for ray in range(16 if is_open else 0):
        corners = [(x + reach * math.cos((ray + side) * math.pi / 8), y + reach * math.sin((ray + side) * math.pi / 8))
                   for reach, side in ((40, -0.4), (138 - ray % 2 * 22, 0), (40, 0.4))]
        p.polygon(corners, "#fff6d0")
    for radius, width in ((98, 2.5), (76, 1.2)):
        p.disc(x, y, radius, None, width, GOLD)
    for step in range(12):
        p.star(x + 86 * math.cos(step * math.pi / 6), y + 86 * math.sin(step * math.pi / 6), 7, GOLD)
    p.box(x - 38, y - 52, x + 38, y + 52, "white" if is_open else "#4a4f8c", 7, 3, GOLD)
    p.star(x, y + 2, 25, GOLD if is_open else "#c9c4f2")
    if not is_open:
        p.text(x, 296, "화면을 터치하세요", 18)


if __name__ == "__main__":
    for path, look in BANNERS.items():
        paint(path, 300, 86, banner, *look)
    for name, text, color in (("ticket", "티켓", ORANGE), ("beginner", "새내기", "#4a9e5c"), ("recommend", "추천", RED),
                              ("pickup", "픽업", "#e85d8a"), ("rare", "레어", BLUE)):
        mark(f"{HOME}gacha_text_tab_{name}.png", text, color, 60)
    for element, color in ELEMENTS.items():
        plate(f"2d/common/02_headline/common_headline_charaname_m_w280_{element}.png", 280, 44, color, 22)
    mark("2d/gacha/badge_bargain.png", "특가", RED, 30)
    for name, color in (("pink", "#f0649a"), ("purple", "#9a6bd0")):
        plate(f"{HOME}gacha_btn_p_w168_{name}.png", 168, 108, color, 20, INK, darker(color))
    for path, text in ((HOME + "gacha_home_text_gacha_11", "11회 뽑기"), (HOME + "gacha_text_btn_tab_chara_mini", "캐릭터"),
                       (HOME + "gacha_text_btn_tab_ticket_mini", "티켓"), ("2d/gacha/btn_text_onemore", "한 번 더"),
                       ("2d/gacha/gacha_reward_text_bonus", "각성 보너스!"), ("2d/gacha/gacha_reward_text_bonus_master", "스승 각성 보너스!")):
        caption(f"{path}.png", text)
    words("2d/gacha/gacha_text_new.png", 100, 40, "NEW!", 30, "#ff7a8c")
    words("2d/gacha/gacha_text_result.png", 160, 36, "뽑기 결과", 26, GOLD)
    paint("2d/gacha/featured.png", 72, 72, seal, "확률\nUP!")
    paint("2d/character/ch001001/ch001001_gacha_detail_img.png", 72, 72, seal, "첫\n동료")
    paint("2d/gacha/star.png", 34, 34, lambda p: p.star(17, 18, 16, GOLD, 1.5))
    paint("2d/gacha/rays.png", 160, 160, rays)
    paint("2d/gacha/cutin_band.png", 260, 130, lambda p: (sky(p, "#e85d8a"), p.round_off(0, 3, GOLD)))
    paint(WALL + "seal.png", 280, 320, summoning_seal, False)
    paint(WALL + "seal_open.png", 280, 320, summoning_seal, True)
    for name, color in PAPERS.items():
        for panel in range(11):
            paint(f"{WALL}paper_{name}_{panel // 6 + 1}-{panel % 6 + 1}.png", 92, 120, paper, color)
    for variant, ending, color in ((1, "", "#3b62c4"), (2, "2", "#d9782b")):
        paint(f"{WALL}bg_image{ending}.png", 200, 270, sky, color)
        paint(f"{WALL}paper{ending}Blur.png", 200, 80, scraps, CREAM)
        for name in ("1", "2-5", "6-11", "6-11blur"):
            paint(f"{WALL}paperB{variant}_{name}.png", 160, 280, scraps, lighter(color, 0.6))

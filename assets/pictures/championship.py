"""The championship: the emblems of its ranks, its panel's own buttons, and the words of its matches."""
from arena import BRONZE, GOLD, SILVER, button_face, chest, swords, target
from draw import BLUE, ELEMENTS, GREY, INK, ORANGE, gauge, shape, star_points

FOLDER = "2d/eventBase/championship/"
SHIELD = [(0, -1), (0.45, -0.82), (0.85, -0.8), (0.8, 0.3), (0, 1), (-0.8, 0.3), (-0.85, -0.8), (-0.45, -0.82)]
# The shield's colour, its rim's, and the feathers of a wing.
RANKS = {
    "C": (ELEMENTS["green"], BRONZE, 0),
    "B": (ELEMENTS["blue"], SILVER, 1),
    "A": (ELEMENTS["purple"], SILVER, 2),
    "A+": (ELEMENTS["red"], GOLD, 3),
    "S": (ORANGE, GOLD, 4),
}


def emblem(title, color, rim, feathers):
    def draw_on(draw):
        for feather in range(feathers):
            for side in (-1, 1):
                y = 62 + 22 * feather
                tip = (96 + side * (93 - 7 * feather), y - 30 + 6 * feather)
                draw.polygon([(96, y), tip, (96 + side * (76 - 7 * feather), y + 12), (96, y + 34)], rim, INK, 2)
        for size, fill in ((72, rim), (58, color)):
            draw.polygon([(96 + x * size, 104 + y * size) for x, y in SHIELD], fill, INK, 3)
        draw.polygon(star_points(96, 28, 22), rim, INK, 2)
        draw.text(96, 98, title, 76 if len(title) == 1 else 58)

    shape(f"{FOLDER}rankEmblem/{title.replace('+', 'plus')}.png", 192, 184, draw_on)


def button(name, width, height, color, icon, text, size):
    shape(f"{FOLDER}championship_btn_{name}.png", width, height, button_face(width, height, color, icon, text, size))


def word(path, width, height, text, size, color):
    shape(FOLDER + path, width, height, lambda draw: draw.text(width / 2, height / 2, text, size, color))


def verdict(name, text, color):
    def draw_on(draw):
        draw.box((1, 1, 142, 54), 26, color, "white", 3)
        draw.text(72, 27, text, 30)

    shape(f"{FOLDER}battleAnimation/championship_battle_roundResult_{name}.png", 144, 56, draw_on)


for title, look in RANKS.items():
    emblem(title, *look)
button("battle", 248, 168, ORANGE, swords, "대전하기", 32)
button("rival", 176, 168, ELEMENTS["green"], target, "실력 테스트", 26)
button("box", 176, 168, ELEMENTS["purple"], chest, "보물 상자", 26)
button("reward", 144, 120, BLUE, chest, "랭킹 보상", 20)
gauge(FOLDER + "championship_rankGauge_w184{}.png", ("_base", ""), 368, 24, GOLD)
for number in (1, 2):
    word(f"battleTop/championship_battle_text_round{number}.png", 220, 52, f"ROUND {number}", 44, GOLD)
word("battleAnimation/championship_anim_rankup_text.png", 400, 88, "RANK UP!", 76, GOLD)
for name, text, color in (("win", "승리", ORANGE), ("lose", "패배", ELEMENTS["blue"]), ("draw", "무승부", GREY)):
    verdict(name, text, color)

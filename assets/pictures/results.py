"""Before and after a battle: tabs, marks, and the banners of events in a result."""
from draw import BLUE, GREY, INK, ORANGE
from items import fighting_spirit, picture, stamina, strength_ball
from painter import GOLD, Painter


def plate(path, width, height, color, text, size):
    p = Painter(width, height)
    p.box(1, 1, width - 1, height - 1, color, height / 2 - 1, 1.2)
    p.text(width / 2, height / 2, text, size)
    p.save(path)


for name, text in (("mychara", "내 캐릭터"), ("friend", "조력자")):
    for state, fill in (("p", "white"), ("n", "#c9d6e2")):
        p = Painter(90, 22)
        p.text(45, 11, text, 14, fill)
        p.save(f"2d/common/09_text/btn/common_text_tab_btn_{name}_{state}.png")

for path, thing in {"common/header/common_header_icon_stamina": stamina, "common/header/common_header_icon_arena_p": fighting_spirit,
                    "battle/battleResult_icon_strengthBall": strength_ball}.items():
    picture(f"2d/{path}.png", 22, thing)

plate("2d/battle/battleResult_icon_booster.png", 54, 18, ORANGE, "부스터", 10)
plate("2d/eventBase/boost/battleResult_icon_boostEvent.png", 54, 18, "#e0559a", "이벤트", 10)
for name, color, text in (("win", ORANGE, "승리"), ("lose", BLUE, "패배"), ("draw", GREY, "무승부")):
    plate(f"2d/home/pvp/pvp_icon_log_{name}.png", 56, 24, color, text, 13)
plate("2d/event/point/20/result.png", 240, 30, "#3c9c7a", "이벤트 포인트 획득!", 14)

p = Painter(264, 80)
p.gradient(0, 80, "#2b2a63", "#8a4a7c")
p.scatter(14, 4, 76, lambda x, y: p.sparkle(x, y, 2, GOLD))
p.round_off(10, 1, INK)
p.save("2d/event/theme/10/result.png")

p = Painter(64, 64)
p.lantern(32, 34, 15)
p.save("2d/event/theme/10/lantern.png")

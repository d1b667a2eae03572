"""What all screens share: panels, buttons and the captions on them."""
import math

from PIL import Image, ImageDraw, ImageFont

from draw import (ASSETS, BLUE, CREAM, ELEMENTS, FONT, GREY, INK, ORANGE, RANKS, caption, dark_caption, gauge, plate, rank, save,
                  shape, star, stripes)
from items import coin, picture, rainbow_stone

CAPTIONS = {
    "2d/common/09_text/btn/common_text_btn_": {
        "n_close": "닫기", "p_confirm": "확인", "n_no": "아니요", "p_yes": "예", "p_ok": "OK", "n_back": "돌아가기",
        "reject.png": "거부", "agree.png": "동의", "n_quit": "종료", "p_change": "변경", "p_search": "검색", "p_shop": "상점", "shop_p": "상점",
    },
    "2d/common/09_text/btn/resources-auto/common_text_btn_": {"p_store": "스토어로"},
    "2d/common/09_text/btn/friend_text_btn_p_": {
        "follow": "팔로우", "follower": "팔로워", "id_search": "ID 검색", "id_recommend": "추천", "search": "검색",
    },
    "2d/common/09_text/btn/option_text_btn_": {
        "g_off_s": "0", "n_off_s": "0", **{f"{kind}_{step}": str(step) for kind in "gp" for step in range(1, 6)},
        "g_normal": "표준", "p_normal": "표준", "g_simple": "간이", "p_simple": "간이",
        "g_on": "ON", "p_on": "ON", "g_off": "OFF", "n_off": "OFF",
    },
    "2d/home/gacha/gacha_home_text_gacha_": {"0": "무료 뽑기", "1": "1회 뽑기", "10": "10회 뽑기"},
    "2d/quest/skillranking/skillrank_tab_switch_text_": {"character": "캐릭터", "skill": "스킬"},
    "2d/menu/wiki/": {"guide": "공략 가이드"},
    "2d/common/text/common_text_": {"close": "닫기", "back": "돌아가기", "decide": "결정", "skip": "SKIP", "nobody": "없음"},
}
# What lists are sorted by: "g" while another order is chosen, "p" for the chosen one.
SORTS = {
    "battlechara": {
        "rank": "랭크", "point": "총획득P", "training": "수행순", "name": "이름", "attribute": "속성", "type": "타입", "level": "레벨",
        "specialtyTraining": "특기 특훈", "use": "사용순", "bonus": "랭킹", "ampm": "오전/오후",
    },
    "magatama": {"mainoption": "메인 효과", "powerup": "강화치", "rarelity": "레어도", "suboption": "서브 효과"},
}
for list_name, orders in SORTS.items():
    CAPTIONS[f"2d/common/09_text/btn/{list_name}_text_btn_"] = {f"{kind}_sort_{name}": text for kind in "gp" for name, text in orders.items()}
CAPTIONS["2d/common/09_text/btn/common_text_btn_"].update(
    {f"{kind}_{way}_order": text for kind in "gp" for way, text in {"ascending": "오름차순", "descending": "내림차순"}.items()})
TIPS = [
    "특훈하기 전에\n스태미나를 확인하세요", "인연이 깊은 동료와 함께하면\n특훈의 효과가 커집니다",
    "곡옥은 한 번 장착하면\n언제든지 바꿀 수 있습니다", "길드에 가입하면\n매일 보상을 받습니다",
]


def tip(number, text):
    image = stripes(640, 1136, "#dff1fb", "#d2eaf8")
    draw = ImageDraw.Draw(image)
    draw.rounded_rectangle((40, 400, 600, 700), 40, fill=CREAM, outline=BLUE, width=4)
    draw.text((320, 470), f"TIP {number}", BLUE, ImageFont.truetype(FONT, 44), anchor="mm")
    draw.multiline_text((320, 580), text, INK, ImageFont.truetype(FONT, 34), anchor="mm", align="center", spacing=16)
    save(image, f"2d/common/11_tips/common_tips_bg_{number:02}.png")


def draw_money(draw):
    draw.box((0, 0, 195, 35), 17, "#1d4a6d", INK, 3)
    draw.disc(178, 17.5, 14, ORANGE, INK, 3)
    draw.box((170, 16, 186, 19), 1, "white")
    draw.box((176.5, 9.5, 179.5, 25.5), 1, "white")


def arrow(path, color):
    points = [(2, 9), (18, 9), (18, 2), (34, 14), (18, 26), (18, 19), (2, 19)]
    shape(path, 36, 28, lambda draw: draw.polygon(points, color, INK, 2))


def symbol(path, text, size, color):
    """A sign that floats over a character's head."""
    font = ImageFont.truetype(FONT, size)
    left, top, right, bottom = font.getbbox(text, stroke_width=4)
    image = Image.new("RGBA", (right - left, bottom - top))
    ImageDraw.Draw(image).text((-left, -top), text, color, font, stroke_width=4, stroke_fill="white")
    save(image, path)


plate("2d/common/ui/panel.png", 96, 96, CREAM, 28, rim=BLUE)
plate("2d/common/ui/card.png", 96, 96, "#ffffff", 20, rim="#d6dde2")
plate("2d/common/ui/title.png", 96, 68, BLUE, 24)
plate("2d/common/common_scrollBar_bg.png", 8, 24, "#d6dde2", 4)
plate("2d/common/scrollBar.png", 8, 24, BLUE, 4)
for width in (226, 374):
    plate(f"2d/common/01_btn/common_btn_sub_m_p_w{width}.png", width, 80, ORANGE, 36, rim=INK, shade="#cf7416")
    plate(f"2d/common/01_btn/common_btn_sub_m_n_w{width}.png", width, 80, GREY, 36, rim=INK, shade="#5d7084")
    plate(f"2d/common/01_btn/common_btn_sub_m_g_w{width}.png", width, 80, "#c9d3da", 36, rim=GREY, shade="#aab6c0")
for folder, texts in CAPTIONS.items():
    for name, text in texts.items():
        caption(f"{folder}{name}.png", text)

plate("2d/common/ui/balloon.png", 96, 96, "#ffffff", 46, rim=INK)
plate("2d/common/ui/track.png", 48, 12, "#c9d3da", 6)
plate("2d/download/resource_dl_gauge_body.png", 520, 28, ORANGE, 14)
plate("2d/download/tiny_resource_dl_gauge_body.png", 120, 12, ORANGE, 6)
save(stripes(128, 128, "#e8f3fa", "#ddedf7"), "2d/common/ui/stripes.png")
for number, text in enumerate(TIPS, 1):
    tip(number, text)
HEADER = "2d/common/header/"
gauge(HEADER + "home_header_{}_exp.png", ("bg", "bar"), 120, 28, "#5bb85f")
gauge(HEADER + "produce_home_header_energy_quest_{}.png", ("bg", "bar"), 292, 30, "#5bb85f")
gauge(HEADER + "produce_home_header_energy_arena_{}.png", ("bg", "bar"), 292, 30, "#e8743b")
shape(HEADER + "home_header_money.png", 196, 36, draw_money)
picture(HEADER + "home_header_icon_coin.png", 14, coin)
picture(HEADER + "home_header_icon_gem.png", 14, rainbow_stone)

ICONS = "2d/common/13_icon/common_icon_"
for name, color in {"plus": "#5bb85f", "minus": "#ffffff", "shortage": "#d8432f"}.items():
    arrow(f"{ICONS}arrow_{name}.png", color)

arrow_up = [(14, 2), (26, 16), (19, 16), (19, 26), (9, 26), (9, 16), (2, 16)]
shape(ICONS + "arrow_up.png", 28, 28, lambda draw: draw.polygon(arrow_up, "#5bb85f", INK, 2))
for size, side in {"s": 24, "m": 32, "l": 48}.items():
    star(f"{ICONS}star_gold_{size}_p.png", side, "#ffe45c")
    star(f"{ICONS}star_gold_{size}_n.png", side, "#8b98a5")
    star(f"{ICONS}star_gold_{size}_rainbow.png", side, "#ff8fb4", "#7fd4f5")


def draw_caution(draw):
    draw.polygon([(16, 2), (30, 28), (2, 28)], "#f7c948", INK, 2)
    draw.box((14.5, 10, 17.5, 20), 1, INK)
    draw.disc(16, 24, 2, INK)


shape(ICONS + "caution_m.png", 32, 32, draw_caution)
shape("2d/common/04_border/common_border_solid_vert_gray.png", 6, 6, lambda draw: draw.box((0, 0, 5, 5), 0, "#9aa5af"))

plate("2d/common/ui/badge.png", 40, 40, "#d8432f", 20, rim="#ffffff")
plate("2d/common/ui/tab_on.png", 72, 72, ORANGE, 20, rim=INK)
plate("2d/common/ui/tab_off.png", 72, 72, GREY, 20, rim=INK)
shape("2d/common/ui/tap_ring.png", 96, 96, lambda draw: draw.disc(48, 48, 46, None, "white", 6))

for name, color in ELEMENTS.items():
    plate(f"2d/common/02_headline/common_headline_charaname_m_w360_{name}.png", 360, 48, color, 12)
for name, text in {"red": "불", "blue": "물", "green": "바람", "yellow": "땅", "white": "무"}.items():
    color = ELEMENTS.get(name, ELEMENTS["empty"])
    shape(f"2d/common/icon/icon_element_{name}.png", 40, 40, lambda draw: (draw.disc(20, 20, 19, color, INK, 3), draw.text(20, 19, text[0], 20)))
for name, color in RANKS.items():
    rank(f"2d/common/icon/common_icon_rank_{name}.png", name.upper(), color)

SKILL = "2d/common/06_thumbnail/common_thumb_skill_"


def skill_base(path, width, height, color, light):
    """A card in the element's colour; `light` is how high the ground for small print is."""

    def draw_on(draw):
        draw.box((0, 0, width - 1, height - 1), 16, color)
        if light:
            draw.box((8, height - 8 - light, width - 9, height - 9), 10, INK)

    shape(path, width, height, draw_on)


def skill_frame(path, width, height, rims):
    def draw_on(draw):
        for i, color in enumerate(rims):
            draw.box((4 * i, 4 * i, width - 1 - 4 * i, height - 1 - 4 * i), 16 - 3 * i, None, color, 4)

    shape(path, width, height, draw_on)


def draw_clock(color):
    return lambda draw: (draw.disc(12, 12, 11, color), draw.box((11, 4, 13, 13), 1, "white"), draw.box((11, 11, 18, 13), 1, "white"))


for name in ("red", "blue", "green", "yellow", "white"):
    color = ELEMENTS.get(name, ELEMENTS["empty"])
    skill_base(f"{SKILL}m_base_{name}.png", 260, 120, color, 44)
    skill_base(f"{SKILL}s_base_{name}.png", 180, 72, color, 0)
    shape(f"{SKILL}m_icon_clock_{name}.png", 24, 24, draw_clock(color))
    shape(f"{SKILL}m_text_auto_{name}.png", 56, 24, lambda draw: draw.text(28, 12, "AUTO", 18, color))
    shape(f"{SKILL}m_text_auto_{name}_light.png", 56, 24, lambda draw: draw.text(28, 12, "AUTO", 18))
    skill_frame(f"{SKILL}m_auto_light_{name}.png", 260, 120, ["#fff6c8", color])
for name, rims in {"silver": ["#c9d3da"], "gold": ["#c98a12", "#f7c948"], "rainbow": ["#e85d8a", "#7fd4f5"]}.items():
    for size, width, height in (("m", 260, 120), ("s", 180, 72)):
        skill_frame(f"{SKILL}{size}_frame_{name}.png", width, height, rims)
        skill_frame(f"{SKILL}{size}_frame_{name}_auto.png", width, height, ["#ffffff", *rims])
for name, text in {"tokugi": "특기", "higi": "비기", "ougi": "오의"}.items():
    caption(f"{SKILL}m_icon_title_{name}.png", text, 20)
for number, color in enumerate(("#dff1fb", "#ffe45c"), 1):
    shape(f"2d/common/skillfullTraining/skillgull_training_icon_{number}.png", 160, 160, lambda draw: draw.disc(80, 80, 78, color, BLUE, 6))

# Lists of friends, presents, tickets and bonuses.
for path, text in {
    "2d/common/09_text/btn/friend_text_btn_n_release": "해제",
    "2d/common/09_text/btn/present_text_btn_use": "사용",
    "2d/common/09_text/btn/present_text_btn_g_receive": "받기",
    "2d/quest/skillranking/skillrank_text_btn_status": "상세",
    "2d/quest/skillranking/skillrank_text_btn_lebelbonus": "Lv.보너스",
}.items():
    caption(path + ".png", text)
for name, color in {"gold": "#f7c948", "gray": "#9aa5af"}.items():
    diamond = [(16, 2), (30, 16), (16, 30), (2, 16)]
    shape(f"{ICONS}diamond_{name}.png", 32, 32, lambda draw: draw.polygon(diamond, color, INK, 2))
plate("2d/common/01_btn/present_btn_use.png", 130, 72, "#5bb85f", 32, rim=INK, shade="#3f8a43")
plate("2d/common/01_btn/common_btn_sub_s_p_w130.png", 130, 72, ORANGE, 32, rim=INK, shade="#cf7416")
plate("2d/common/01_btn/common_btn_sub_s_n_w130.png", 130, 72, GREY, 32, rim=INK, shade="#5d7084")
for count in range(11):
    caption(f"2d/home/gacha/gacha_text_btn_count_{count}.png", f"{count}회")
for suffix, color in {"": BLUE, "_g": GREY}.items():
    plate(f"2d/common/02_headline/common_headline_square_m_w200{suffix}.png", 200, 44, color, 12)
for name, color in {"gold": "#e0a92e", "red": "#c9564a"}.items():
    plate(f"2d/produceCharacter/charadetail_event_bg_{name}_mini.png", 260, 120, color, 16, rim=INK)
for number, color in enumerate(("#3b82c4", "#d8432f"), 1):
    plate(f"2d/common/status/common_status_bg_{number:02}.png", 160, 48, color, 16)
for number, (text, color) in enumerate((("△", "#8b98a5"), ("○", "#3b82c4"), ("◎", "#5bb85f"), ("☆", ORANGE)), 1):
    # The blank in the name is the game's.
    shape(f"2d/storyCharacter/storycharacter_icon_ growth_type_{number}.png", 56, 56,
          lambda draw: (draw.disc(28, 28, 26, color, INK, 3), draw.text(28, 27, text, 32)))
for number in range(6):
    star(f"2d/common/14_item/trainer_skill_{number:02}.png", 64, "#f7c948")

# What the ranks of a course give, by the course's number.
HEADERS = "2d/home/produce/rewardList_achieve_header_"


def reward_header(path, text):
    shape(path, 560, 72, lambda draw: (draw.box((4, 4, 555, 67), 20, BLUE, INK, 4), draw.text(280, 35, text, 30)))


for number, name in {1: "백 일의 수행", 2: "풀무골의 극한특훈", 3: "무지개 언덕"}.items():
    caption(f"2d/produce/achievePopup/place_acheive_name_{number:02}.png", name, 32)
    caption(f"2d/produce/achievePopup/place_achieve_header_{number:02}.png", "첫 달성 보상", 34)
    reward_header(f"{HEADERS}place_{number:02}.png", name)
for name, color in RANKS.items():
    rank(f"2d/common/icon/common_rank_icon_{name}_m.png", name.upper(), color)
    reward_header(f"{HEADERS}rank_{name}.png", f"랭크 {name.upper()} 달성 보상")

NOVEL = "2d/novel/"
for number, color in enumerate(("#dff1fb", "#f8d9d2", "#fdebc4", "#d9dff5", "#cfd8e0", "#fbdce8", "#e0f0d8"), 1):
    plate(f"{NOVEL}novel_koma_{number:02}.png", 400, 520, color, 16, rim=INK)
SYMBOLS = {
    "gloomy": ("|||", "#3b5a8a"), "question": ("?", "#3b82c4"), "notice": ("\u2234", "#f59b2f"), "sweat_a": ("\u2018", "#3b82c4"),
    "exclamation": ("!", "#d8432f"), "inspire": ("\u2605", "#f7b52f"), "lively_a": ("\u2606", "#f59b2f"),
    "lively_b": ("\u2606", "#5bb85f"), "angry": ("#", "#d8432f"), "pentup_a": ("\u3002", "#8b98a5"),
    "pentup_b": ("\u3002", "#8b98a5"), "pentup_c": ("\u3002", "#8b98a5"), "sweat_b": (";", "#3b82c4"),
    "heart": ("\u2665", "#e85d8a"), "note": ("\u266a", "#4a9e5c"),
}
for name, (text, color) in SYMBOLS.items():
    symbol(f"{NOVEL}produce_novel_emotion_{name}.png", text, 72, color)

# The trainee's condition, from the best to the worst, and the fighting spirit.
for number, (angle, color) in enumerate(((-90, "#d8432f"), (-45, "#f59b2f"), (0, "#5bb85f"), (45, "#3b82c4"), (90, "#3b5a8a"),
                                         (-90, "#e85d8a")), 1):
    def draw_tension(draw):
        turn = math.radians(angle)
        points = [(-20, -7), (2, -7), (2, -18), (22, 0), (2, 18), (2, 7), (-20, 7)]
        turned = [(28 + x * math.cos(turn) - y * math.sin(turn), 28 + x * math.sin(turn) + y * math.cos(turn)) for x, y in points]
        draw.disc(28, 28, 27, CREAM, INK, 3)
        draw.polygon(turned, color, INK, 2)

    shape(f"2d/produce/header/produce_header_tension_{number:02}.png", 56, 56, draw_tension)

rank("2d/common/ui/info.png", "?", BLUE)

# What a new player's guide points with.
pointer = [(36, 4), (68, 42), (50, 42), (50, 92), (22, 92), (22, 42), (4, 42)]
shape("2d/common/ui/pointer.png", 72, 96, lambda draw: draw.polygon(pointer, ORANGE, INK, 4))
shape("2d/common/ui/alert_ring.png", 128, 128, lambda draw: (draw.disc(64, 64, 62, None, INK, 12), draw.disc(64, 64, 60, None, "#ffe45c", 8)))

for name, points in {"left": [(60, 8), (60, 48), (24, 28)], "right": [(28, 8), (28, 48), (64, 28)]}.items():
    shape(f"2d/common/ui/arrow_{name}.png", 88, 56, lambda draw: draw.polygon(points, ORANGE, INK, 4))

DOTS = {"icon/common_icon_dot_select": ORANGE, "icon/common_icon_dot_noselect": "#c9d3da",
        "10_carousel/common_carousel_icon_active": ORANGE, "10_carousel/common_carousel_icon_inactive": "#c9d3da"}
for name, color in DOTS.items():
    shape(f"2d/common/{name}.png", 20, 20, lambda draw: draw.disc(10, 10, 9, color, INK, 2))


def digit(path, text, color):
    shape(path, 28, 40, lambda draw: draw.text(14, 19, text, 34, color))


for name, color in {"gold": "#f7c948", "green": "#7fd48a", "red": "#ff8a7a"}.items():
    for sign, text in {**{str(i): str(i) for i in range(10)}, "plus": "+", "minus": "-"}.items():
        digit(f"2d/produce/common/text/produce_num_pt_{name}_{sign}.png", text, color)

# Popups.
shape(ICONS + "checkBox_base.png", 40, 40, lambda draw: draw.box((2, 2, 37, 37), 8, "#ffffff", INK, 3))
shape(ICONS + "check_m.png", 40, 40, lambda draw: draw.polygon([(8, 20), (13, 15), (18, 21), (29, 8), (34, 13), (18, 31)], "#4a9e5c", INK, 2))
octagon = [(126 + 124 * math.sin(i * math.pi / 4), 126 - 124 * math.cos(i * math.pi / 4)) for i in range(8)]
inner = [(126 + (x - 126) / 2, 126 + (y - 126) / 2) for x, y in octagon]
shape("2d/common/ui/octagon.png", 252, 252, lambda draw: (draw.polygon(octagon, "#dff1fb", BLUE, 3), draw.polygon(inner, None, "#a9c8dd", 2)))
for name, color in RANKS.items():
    shape(f"2d/common/icon/produce_finalresult_stamp_{name}.png", 96, 96, lambda draw: (
        draw.disc(48, 48, 46, None, color, 6), draw.text(48, 46, name.upper(), 52 if len(name) == 1 else 40, color)))
for number, color in enumerate((BLUE, "#4a9e5c", "#8a4b4b"), 1):
    plate(f"2d/common/05_popup/common_popup_license_{number}.png", 600, 960, CREAM, 28, rim=color)


def draw_congratulations(draw):
    draw.box((2, 2, 537, 277), 24, "#fdebc4", ORANGE, 6)
    draw.dark_text(270, 110, "축하합니다!", 56, "#cf7416")
    draw.dark_text(270, 190, "길드에 가입했습니다", 36)


shape("2d/gvg/guild_joinCongrats_banner.png", 540, 280, draw_congratulations)

# By course.
HOWTO = (("함께 수행할\n캐릭터를 고르세요", "특훈을 골라\n능력치를 올리세요", "스태미나가 줄면\n휴식하세요", "시합에서 이기면\n새로운 길이 열립니다"),
         ("특훈을 거듭하면\n특훈 난이도가 오릅니다", "50부터 극한특훈으로\n포인트를 더 얻습니다", "100이 되면 버스트!\n휴식할 수 없습니다"),
         ("함께 특훈한 동료의 속성이\n날씨 게이지를 채웁니다", "네 게이지가 가득 차면\n무지개 다리를 놓으세요", "무지개 아래에서 특훈하며\n다리 위의 예선에 도전!",
          "3의 권부터는 가득 찬 게이지로\n포인트도 변환합니다"))


def howto(course, number, text):
    def draw_on(draw):
        draw.box((0, 0, 519, 579), 24, "#dff1fb", BLUE, 4)
        draw.disc(260, 170, 90, ORANGE, INK, 4)
        draw.text(260, 166, str(number), 96)
        for line, part in enumerate(text.split("\n")):
            draw.dark_text(260, 360 + 60 * line, part, 40)

    shape(f"2d/produce/howto/produce{course:02}_howto_{number:02}.png", 520, 580, draw_on)


for course, pages in enumerate(HOWTO, 1):
    for number, text in enumerate(pages, 1):
        howto(course, number, text)

for sign, color in {"minus_disabled": "#c9d3da", "minus_enabled": GREY, "plus_enabled": ORANGE}.items():
    shape(f"2d/common/btn/common_btn_{sign}.png", 80, 80, lambda draw: (
        draw.disc(40, 40, 38, color, INK, 4), draw.box((21, 36, 59, 44), 2, "white"),
        sign[0] == "p" and draw.box((36, 21, 44, 59), 2, "white")))

# Beyond the game's edges on tall screens.
for side in ("header", "footer"):
    plate(f"2d/common/belt/portrait_belt_{side}.png", 640, 240, "#16334a", 0)

# The look of events: a popup's title bar and icon, and the mark of a story that is there only meanwhile.
plate("2d/battleCharacter/battle_character_bg_orange.png", 96, 68, "#f59b2f", 24)
shape("2d/eventBase/theme/icon_themeEvent_limitedStory.png", 124, 34,
      lambda draw: (draw.box((1, 1, 122, 32), 15, "#d8432f", "white", 2), draw.text(62, 16, "한정 스토리", 20)))

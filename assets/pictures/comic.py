"""Comics: the lists' banners and captions, the covers, and the pages that the sample server hands out. The characters are
their standing pictures, so draw those first."""
import functools
import json

from PIL import Image, ImageDraw, ImageFont

from draw import ASSETS, BLUE, CREAM, FONT, GREY, INK, ORANGE, caption, plate, save, shape
from scenery import PLACES, paint

SAMPLE = ASSETS.parent / "sample"
EXPRESSIONS = json.loads((SAMPLE / "tables/mCharacterExpression.json").read_text())
NORMAL, SAD, ANGRY, SURPRISED, RELAXED, SMILE, SERIOUS, SHY, TROUBLED, SMUG, HURT, ASLEEP = range(1, 13)
SERIN, LUKAN, MIR, TOBAN, DORIRO, HARGEN, RUBO, KYLE, MONGSIL, BIRD, GRAUM = 1001, 1002, 1003, 1004, 2004, 2010, 2008, 1028, 3001, 3003, 3028
PANEL, GUTTER = (460, 360), 14

# A panel is a place, who speaks, with which face, and the words. Two make a page.
COMICS = {
    "story/1": [
        ("village_night", SERIN, SMILE, "오늘 밤 등불 당번은\n바로 나!"),
        ("village_night", SERIN, RELAXED, "천 년이나 안 꺼졌는데\n설마 오늘 꺼지겠어?"),
        ("village_night", SERIN, ASLEEP, "딱 오 분만…\n쿨…"),
        ("village_dark", SERIN, SURPRISED, "……어라?\n왜 이렇게 깜깜하지?"),
        ("village_dark", DORIRO, SERIOUS, "네 탓이 아니야.\n누가 불꽃을\n삼켜 버렸어까악!"),
        ("village_dark", SERIN, SERIOUS, "그래도 당번은 저예요.\n제가 찾아올게요!"),
    ],
    "story/2": [
        ("village", SERIN, TROUBLED, "계단 밑에서\n탄내가 나는데…"),
        ("village", MONGSIL, SAD, "뀨우…\n(딸꾹)"),
        ("village", SERIN, SURPRISED, "불똥을 주워 먹었구나!\n물, 물 어디 있지?"),
        ("hot_spring", MONGSIL, RELAXED, "뀨우우~♪"),
        ("hot_spring", DORIRO, SURPRISED, "우물이 왜\n펄펄 끓어까악?!"),
        ("hot_spring", SERIN, SHY, "…우리 마을에\n온천이 생겼어요."),
    ],
    "story/3": [
        ("arena", RUBO, SMILE, "첫 출전, 세린 선수!\n상대는 불티 카일!"),
        ("arena", KYLE, SMUG, "봐주지 않는다!\n필살, 불꽃 돌진!"),
        ("arena", SERIN, SURPRISED, "앗, 신발 끈이\n풀렸네. (쏙)"),
        ("arena", KYLE, HURT, "숙이는 게 어딨어어어!\n(장외)"),
        ("arena", HARGEN, SERIOUS, "…완벽한 회피였다.\n언제 익혔느냐."),
        ("arena", SERIN, SHY, "바, 방금요."),
    ],
    "story/4": [
        ("village_night", SERIN, SURPRISED, "그라움? 여기까지\n웬일이에요?"),
        ("village_night", GRAUM, TROUBLED, "…춥다."),
        ("village_night", SERIN, SMILE, "그럼 이 담요를\n덮어 보세요!"),
        ("village_night", GRAUM, SAD, "…탔다."),
        ("village", MONGSIL, RELAXED, "뀨우~♪\n(곁에 모여든다)"),
        ("village", GRAUM, SMILE, "…따뜻하다."),
    ],
    "character/1": [
        ("izumo_practice_field", HARGEN, SERIOUS, "긴장될 때는\n숨을 깊이 들이쉬어라."),
        ("izumo_practice_field", SERIN, SERIOUS, "흐으으으읍!"),
        ("izumo_practice_field", SERIN, HURT, "(……………)"),
        ("izumo_practice_field", HARGEN, SURPRISED, "내쉬어라!\n내쉬는 것까지다!"),
    ],
    "character/2": [
        ("myroom", LUKAN, SMILE, "소풍 도시락\n십 인분 완성!"),
        ("myroom", LUKAN, SERIOUS, "간이 맞는지\n하나씩만 먹어 볼까."),
        ("meadow", SERIN, SMILE, "루칸, 배고파요!\n맛은 어때요?"),
        ("meadow", LUKAN, SHY, "…전부\n맛있었어."),
    ],
    "character/3": [
        ("village", MIR, SMILE, "옆집에 심부름\n다녀올게요!"),
        ("forest", MIR, NORMAL, "옆집 마당이\n많이 넓어졌네."),
        ("tatara_practice_field_01", MIR, TROUBLED, "옆집에\n화산도 있었나?"),
        ("rainbow_road", MIR, SMILE, "실례합니다!\n간장 좀 빌려주세요!"),
    ],
    "character/4": [
        ("meadow", TOBAN, SERIOUS, "오늘은 주먹 지르기\n천 번이다."),
        ("meadow", BIRD, ASLEEP, "삐…\n(주먹 위에서 잠듦)"),
        ("village_night", SERIN, SURPRISED, "토반, 아직도\n그 자세예요?"),
        ("village_night", TOBAN, RELAXED, "쉿.\n…아직 한 번째다."),
    ],
}


@functools.cache
def place(name):
    return paint(PLACES[name])


def figure(group, face, height):
    row = next(row for row in EXPRESSIONS if (row["characterGroupId"], row["characterExpressionType"]) == (group, face))
    image = Image.open(ASSETS / row["poseImagePath"]).convert("RGBA")
    image.alpha_composite(Image.open(ASSETS / row["faceImagePath"]).convert("RGBA"))
    return image.resize((image.width * height // image.height, height), Image.LANCZOS)


def scene(where, group, face, size, middle):
    """The character before the place, with its middle at that part of the width."""
    width, height = size
    image = place(where).resize((width, width * 1136 // 640), Image.LANCZOS)
    top = max(0, int(image.height * 0.62) - height)
    image = image.crop((0, top, width, top + height))
    actor = figure(group, face, height)
    image.paste(actor, (int(width * middle) - actor.width // 2, 0), actor)
    return image


def panel(where, group, face, words, is_left):
    image = scene(where, group, face, PANEL, 0.25 if is_left else 0.75)
    draw, font = ImageDraw.Draw(image), ImageFont.truetype(FONT, 21)
    x, y, side = (338, 96, -1) if is_left else (122, 96, 1)
    left, top, right, bottom = draw.multiline_textbbox((x, y), words, font, "mm", 6, "center")
    draw.rounded_rectangle((left - 14, top - 18, right + 14, bottom + 18), 24, "white", INK, 3)
    tail = [(x - 12, bottom + 15), (x + side * 56, bottom + 54), (x + 12, bottom + 15)]
    draw.polygon(tail, "white")
    draw.line(tail, INK, 3)
    draw.multiline_text((x, y), words, INK, font, "mm", 6, "center")
    draw.rectangle((0, 0, PANEL[0] - 1, PANEL[1] - 1), None, INK, 4)
    return image


for name, panels in COMICS.items():
    for number in range(len(panels) // 2):
        page = Image.new("RGB", (PANEL[0] + 2 * GUTTER, 2 * PANEL[1] + 3 * GUTTER), "white")
        for row in range(2):
            page.paste(panel(*panels[2 * number + row], is_left=row == 0), (GUTTER, GUTTER + row * (PANEL[1] + GUTTER)))
        save(page, SAMPLE / f"comics/{name}/{number + 1}.png")

COVERS = {
    "title_1": ("village_dark", SERIN, SURPRISED), "title_2": ("hot_spring", MONGSIL, RELAXED), "title_3": ("arena", KYLE, SMUG),
    "title_4": ("village_night", GRAUM, TROUBLED),
    "thumbnail/comic_ch001": ("izumo_practice_field", SERIN, SMILE), "thumbnail/comic_ch002": ("myroom", LUKAN, SMILE),
    "thumbnail/comic_ch003": ("forest", MIR, TROUBLED), "thumbnail/comic_ch004": ("meadow", TOBAN, RELAXED),
}
for name, cover in COVERS.items():
    save(scene(*cover, (240, 280), 0.5), f"2d/comic/{name}.png")

for name, text, color in (("main", "메인 만화", BLUE), ("chara", "캐릭터 만화", ORANGE)):
    def banner(draw):
        draw.box((0, 0, 583, 119), 24, color)
        for x in range(24, 584, 36):
            draw.disc(x, 14, 5, CREAM)
            draw.disc(x, 105, 5, CREAM)
        draw.text(292, 58, text, 44)

    shape(f"2d/home/manga_banner_header_{name}.png", 584, 120, banner)
for name, text in (("home", "홈으로"), ("list", "만화 일람"), ("charamanga", "캐릭터 만화"), ("next", "다음 화")):
    caption(f"2d/home/manga_text_btn_{name}.png", text)
plate("2d/common/01_btn/common_btn_sub_m_n_w168.png", 168, 80, GREY, 24, rim=INK, shade="#5f7386")
plate("2d/comic/curtain.png", 264, 132, "#8c2f3a", 16, rim="#d9a21b")

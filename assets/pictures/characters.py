"""The lists and details of characters, and the screens of runes: captions, name plates, grounds and small marks."""
from PIL import Image

from draw import CREAM, ELEMENTS, GREY, INK, ORANGE, caption, plate, save, shape

BUTTON_TEXT = "2d/common/09_text/btn/"
CAPTIONS = {
    BUTTON_TEXT + "battlechara_text_btn_g_skill_tab_s": "스킬",
    BUTTON_TEXT + "battlechara_text_btn_g_magatama_tab_s": "곡옥",
    BUTTON_TEXT + "battlechara_text_btn_g_magatama_tab_s_lock": "곡옥 (잠김)",
    BUTTON_TEXT + "battlechara_text_btn_p_magatama_edit": "곡옥 편집",
    BUTTON_TEXT + "battlechara_text_btn_g_magatama_edit_lock": "곡옥 (잠김)",
    BUTTON_TEXT + "battlechara_text_btn_p_secession_l": "탈퇴",
    BUTTON_TEXT + "battlechara_text_btn_p_license": "정보 카드",
    BUTTON_TEXT + "charaDetail_text_btn_main": "주인공 일람",
    BUTTON_TEXT + "charaDetail_text_btn_master": "스승 일람",
    "2d/common/text/text_get_dir": "입수",
    "2d/common/text/produce_character_detail_data_text": "데이터",
    "2d/common/text/characterdetail_tab_text_skill": "스킬",
    "2d/common/text/characterdetail_tab_text_story": "스토리",
    "2d/common/text/characterdetail_tab_text_bonus": "보너스",
    "2d/magatama/magatama_text_btn_sell": "판매",
    "2d/magatama/magatama_text_btn_release": "제거",
    "2d/magatama/magatama_text_set_option_active": "세트 효과 발동 중",
    "2d/magatama/magatama_text_set_option_inactive": "세트 효과 없음",
    "2d/produce/novel/produce_novel_icon_am": "AM",
    "2d/produce/novel/produce_novel_icon_pm": "PM",
}


def ground(path, top, bottom):
    """Wide enough for any screen."""
    image = Image.composite(Image.new("RGB", (256, 256), bottom), Image.new("RGB", (256, 256), top), Image.linear_gradient("L"))
    save(image.resize((900, 1136)), path)


for path, text in CAPTIONS.items():
    caption(f"{path}.png", text, 26)
for element, color in ELEMENTS.items():
    plate(f"2d/common/02_headline/common_headline_charaname_m_w592_{element}.png", 592, 48, color, 16)
plate("2d/common/01_btn/storychara_list_btn_sub_s_p.png", 160, 72, ORANGE, 20, rim="#8a4a0c", shade="#cf7416")
plate("2d/common/01_btn/storychara_list_btn_sub_s_g.png", 160, 72, "#a9b2bb", 20, rim="#56616c", shade="#8b98a5")
plate("2d/magatama/magatama_icon_set_option_active.png", 28, 28, ORANGE, 14, rim=CREAM)
plate("2d/magatama/magatama_icon_set_option_inactive.png", 28, 28, GREY, 14, rim=CREAM)
plate("2d/magatama/magatama_plate.png", 64, 64, "#ffffff", 16)
plate("2d/magatama/magatama_shade.png", 64, 64, INK, 16)
ground("2d/produceCharacter/storychara_list_bg_blue.png", "#4d9bd6", "#dff1fb")
ground("2d/magatama/magatama_bg.png", "#2b3566", "#3f7fa8")
# It repeats sideways, and its middle lies in the middle of the screen, which begins 568 pixels above.
shape("2d/battleCharacter/battlechara_detail_bg_scroll_design.png", 32, 2048,
      lambda draw: [draw.disc(x, 456 + y, max(2 + y / 110, 1), "#ffffff48")
                    for y in range(-448, 1600, 32) for x in (16 - y // 2 % 32, 48 - y // 2 % 32)])

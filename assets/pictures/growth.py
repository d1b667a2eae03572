"""Levels, limit breaks and awakenings, and the login bonus that a limit break may bring."""
from PIL import Image

from draw import CREAM, GREY, ORANGE, caption, plate, save

CAPTIONS = {
    "2d/common/09_text/btn/common_text_btn_quest_p": "퀘스트",
    "2d/common/09_text/btn/common_text_btn_p_generation_m": "생성",
    "2d/produceCharacter/animation/storychara_text_cutin_main": "주인공",
    "2d/produceCharacter/animation/storychara_text_cutin_master": "스승",
}

for path, text in CAPTIONS.items():
    caption(f"{path}.png", text, 28)
for name, color in (("light", "#4f7fa6"), ("dark", "#3f6a8e")):
    save(Image.new("RGB", (568, 44), color), f"2d/produceCharacter/bonus_bg_02_{name}.png")
for kind, color in enumerate((GREY, "#2d6f9f", ORANGE), 1):
    plate(f"2d/loginbonus/loginbonus_thumbnail_{kind}.png", 128, 160, CREAM, 16)
    plate(f"2d/loginbonus/loginbonus_frame_{kind}.png", 128, 160, "#00000000", 16, rim=color)
save(Image.new("RGBA", (64, 64), "#ffffff00"), "2d/loginbonus/loginbonus_popup_bg_scroll.png")

"""Levels, limit breaks and awakenings, and the login bonus that a limit break may bring."""
from PIL import Image

from draw import caption, save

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

"""Login bonuses, the board of missions, and the list of stories."""
import json
import math

from draw import ASSETS, BLUE, CREAM, ORANGE, caption
from home import RED, paint, words
from items import Brush, rune
from painter import GOLD, darker, lighter

GREEN, PURPLE = "#4a9e5c", "#8a5bb5"
CAPTIONS = "2d/common/09_text/btn/"


def poster(p, text, color, size):
    p.gradient(0, p.height, darker(color), lighter(color))
    p.scatter(22, 0, p.height, lambda x, y: p.sparkle(x, y, p.random.uniform(1.5, 4)))
    p.hills(p.height - 10, 5, darker(color, 0.35), 50)
    p.text(p.width / 2, p.height / 2 - 3, text, size, "white", size / 8)
    p.round_off(10)


def stamp(p, color):
    p.disc(20, 20, 18, CREAM, 3, color)
    p.line([(11, 20), (18, 27), (30, 13)], color, 4.5)


def stripes(p):
    p.gradient(0, p.height, "#fff3d0", "#fff3d0")
    for x in range(-p.height, p.width, 64):
        p.polygon([(x, p.height), (x + 32, p.height), (x + 32 + p.height, 0), (x + p.height, 0)], "#ffe9b0")


def login_bonuses():
    for number, color in enumerate((BLUE, PURPLE, ORANGE), 1):
        paint(f"2d/loginbonus/loginbonus_thumbnail_{number}.png", 52, 62,
              lambda p: (p.box(0, 0, 52, 62, color, 7), p.box(2, 15, 50, 60, lighter(color, 0.85), 5)))
        paint(f"2d/loginbonus/loginbonus_frame_{number}.png", 52, 62, lambda p: p.box(0, 0, 52, 62, None, 7, 1.5, darker(color)))
    paint("2d/loginbonus/loginbonus_get_stamp.png", 40, 40, stamp, RED)
    paint("2d/loginbonus/loginbonus_get_stamp_blue.png", 40, 40, stamp, BLUE)
    paint("2d/loginbonus/loginbonus_popup_bg_scroll.png", 64, 64, stripes)
    titles = {"welcome": ("어서 오세요,\n탈베크에!", BLUE), "monthly": ("이달의\n도장판", RED), "serin": ("세린의\n성장 응원", ORANGE),
              "rank": ("D랭크\n달성 축하", PURPLE), "three_days": ("사흘간의\n깜짝 선물", GREEN)}
    for name, (text, color) in titles.items():
        paint(f"2d/loginbonus/title_{name}.png", 257, 136, poster, text, color, 32)


def tab(p, text, color, thing=None):
    if thing:
        thing(Brush(p, 19, 17, 28), color)
    else:
        p.star(19, 17, 13, color, 1.2)
    p.text(19, 42, text, 11)


def lock(p):
    p.box(6, 2, 18, 20, None, 6, 3, "#c9d3dd")
    p.box(2, 11, 22, 27, GOLD, 3, 1.3)
    p.disc(12, 19, 2.4, darker(GOLD, 0.7))


def missions():
    tabs = {"tab_daily": ("매일", GOLD), "tab_total": ("누적", "#8ccfff"), "tab_festival": ("축제", "#ff8a8a"),
            "tab_snow": ("눈꽃", "white"), "group_story": ("스토리", GOLD), "group_rune": ("곡옥", "#9be59b", rune)}
    for name, arguments in tabs.items():
        paint(f"2d/mission/{name}.png", 38, 52, tab, *arguments)
    banners = {"quest": ("퀘스트에 도전하자", GREEN), "produce": ("수행으로 강해지자", ORANGE), "rune": ("곡옥의 힘", PURPLE),
               "pvp": ("투기장으로", RED), "all_clear": ("모두 클리어!", BLUE), "snow": ("첫눈 오는 밤", "#5a8fd0"),
               "total": ("누적 미션", "#4a86c8")}
    for name, (text, color) in banners.items():
        paint(f"2d/mission/banner_{name}.png", 300, 72, poster, text, color, 24)
    paint("2d/mission/lock.png", 24, 28, lock)
    paint("2d/mission/play.png", 32, 32, lambda p: (p.disc(16, 16, 15, ORANGE, 1.3), p.polygon([(12, 9), (24, 16), (12, 23)], "white")))
    paint("2d/mission/clear.png", 92, 36, lambda p: (p.box(1, 1, 91, 35, CREAM, 7, 3, RED), p.text(46, 18, "CLEAR", 20, RED, 0)))
    for name, color in (("bar_back", "#c9d3dd"), ("bar", ORANGE)):
        paint(f"2d/mission/{name}.png", 110, 10, lambda p: p.box(0, 0, 110, 10, color, 4))
    for name, text in (("story_clear", "미션 클리어!"), ("rune_clear", "곡옥 미션 클리어!"), ("next", "다음 미션")):
        words(f"2d/mission/text_{name}.png", 280, 48, text, 30, GOLD)
    caption("2d/mission/mission_btn_text_next.png", "도전하기")
    for name, text in (("completed", "완료"), ("in_expired", "기간 종료"), ("in_progress", "진행 중")):
        caption(f"{CAPTIONS}mission_text_btn_g_{name}.png", text, 23)
    for state, fill in (("p", "white"), ("g", "#dfe7ee")):
        for name, text in ((f"mission_text_btn_{state}_story_misshon", "스토리 미션"), (f"mission_text_btn_{state}_basic_misshon", "기본 미션"),
                           (f"story_quest_text_btn_{state}", "퀘스트"), (f"story_event_text_btn_{state}", "이벤트")):
            words(f"{CAPTIONS}{name}.png", 90, 22, text, 14, fill)


def chapter(p, color):
    p.gradient(0, p.height, "#8fd0f5", "#e9f7e6")
    p.hills(32, 4, color, 30)
    for x, height in ((16, 22), (46, 28)):
        p.tree(x, 38, height, darker(color))
    p.round_off(8, 1.3)


def stories():
    for area in json.loads((ASSETS.parent / "sample/tables/mQuestArea.json").read_text()):
        if area["areaType"] != 4:
            paint(f"2d/quest/story/story_area{area['questAreaId']}.png", 64, 46, chapter, ("#2f8058", "#7cc26e")[area["questAreaId"] % 2])


def rays(p):
    for ray in range(12):
        ends = [math.radians(ray * 30 + side) for side in (-6, 6)]
        p.polygon([(70, 70)] + [(70 + 70 * math.cos(angle), 70 + 70 * math.sin(angle)) for angle in ends], "#6b5420")


if __name__ == "__main__":
    for part in (login_bonuses, missions, stories):
        part()
    paint("2d/mission/rays.png", 140, 140, rays)

"""The chat, the comment boards, profiles and guilds."""
from draw import BLUE, CREAM, GREY, INK, ORANGE, caption, dark_caption, plate
from painter import GOLD, Painter

RED, GREEN, PURPLE = "#d8432f", "#4a9e5c", "#8a5bb5"
CAPTIONS = {
    "2d/common/09_text/btn/guild": {
        "Visit_text_btn_apply": "가입 신청", "_text_btn_inviteDeny": "거부", "_text_btn_join": "가입", "_text_btn_invite": "권유",
        "_text_btn_n_guildLeave": "길드 탈퇴", "_text_btn_n_guildDissolve": "길드 해산", "_text_btn_n_sort_chara": "캐릭터",
        "_text_btn_p_sort_chara": "캐릭터", "_text_btn_requestCancel": "취소", "_text_btn_tab_invited": "권유 중"},
    "2d/common/09_text/btn/userdata_text_btn_": {
        "n_block": "블록", "n_unblock": "블록 해제", "n_unfollow": "팔로우 해제", "tab_guild": "길드", "tab_produce": "수행",
        "tab_pvp": "대전", "tab_trainerSkill": "스킬"},
    "2d/characterTalk/charatalk_": {"thumnail_battlechara_non": "비공개"},
}


def paint(path, width, height, painting, *arguments):
    painter = Painter(width, height)
    painting(painter, *arguments)
    painter.save(f"2d/{path}.png")


def tag(p, text, color):
    p.box(0.5, 0.5, p.width - 0.6, p.height - 0.6, color, min(p.width, p.height) / 2 - 1, 1)
    p.text(p.width / 2, p.height / 2, text, p.height * 0.58, rim=0.8)


def chat_tab(p):
    """Narrow, since it lies over every screen's left edge."""
    p.box(-10, 1, 13, 35, BLUE, 7, 1.2)
    p.polygon([(3, 19), (2.5, 25), (7.5, 20)], "white")
    p.oval(6, 17, 5.2, 4.6, "white")
    for x in (3.4, 6, 8.6):
        p.disc(x, 17, 0.85, BLUE)


def person(p, color):
    size = p.width
    p.box(1, 1, size - 1, size - 1, color, size / 4, 1.2)
    p.disc(size / 2, size * 0.38, size * 0.17, "white")
    p.box(size * 0.24, size * 0.58, size * 0.76, size * 0.84, "white", size * 0.12)


def shield(p, x, y, size, color):
    outline = ((0, -1), (0.8, -0.7), (0.75, 0.3), (0, 1), (-0.75, 0.3), (-0.8, -0.7))
    p.polygon([(x + dx * size, y + dy * size) for dx, dy in outline], color, size / 14)
    p.star(x, y - size * 0.05, size * 0.48, GOLD)


def hall(p, flags=0.93):
    p.gradient(0, p.height, "#5aa9e6", "#cfeafa", "#e9f7e6")
    p.hills(p.height * 0.7, 10, "#8fc9a8", 70)
    p.hills(p.height * 0.85, 8, "#6cb866", 110, 60)
    for x in range(20, p.width, 48):
        p.flag(x, p.height * flags, 34, RED if x % 96 == 20 else ORANGE)


def banner(p, text):
    hall(p, 0.66)
    shield(p, p.width / 2, p.height * 0.34, p.height * 0.27, GREEN)
    p.box(12, p.height * 0.65, p.width - 12, p.height * 0.91, "#2f7a4c", 8, 1.2, GOLD)
    p.text(p.width / 2, p.height * 0.78, text, 17)
    p.round_off(10)


def floor(p, number):
    p.hall(26, 48, 15, 22, CREAM, RED, "#35608c")
    p.text(26, 42, f"{number}F", 14, GOLD)


def strip(p, color, rim_color):
    p.box(1, 1.5, p.width - 1, p.height - 1.5, color, 8, 1, rim_color)


for start, texts in CAPTIONS.items():
    for end, text in texts.items():
        caption(f"{start}{end}.png", text, 26)
for kind, color, shade in (("p", ORANGE, "#cf7416"), ("n", GREY, "#5d7084"), ("g", "#b4bcc4", "#949da6")):
    plate(f"2d/common/01_btn/common_btn_sub_s_{kind}_w164.png", 164, 72, color, 32, rim=INK, shade=shade)
plate("2d/common/01_btn/common_btn_sub_s_g_w226.png", 226, 72, "#b4bcc4", 32, rim=INK, shade="#949da6")
plate("2d/common/03_base/common_base_info_cream.png", 96, 96, "#f3ead2", 14)
plate("2d/common/chat/chat_ground.png", 96, 96, "#3d6485", 14)

paint("common/02_headline/common_full_header_general", 304, 34, strip, BLUE, BLUE)
paint("common/02_headline/common_full_header_guildChat", 304, 34, strip, GREEN, GREEN)
paint("common/chat/chat_tab", 16, 36, chat_tab)
paint("common/chat/chat_profile", 40, 40, person, GREY)
for number in range(1, 101):
    paint(f"common/chat/icon_reach{number}f", 52, 52, floor, number)

paint("characterTalk/charatalk_cell_normal", 300, 60, strip, "white", "#c9d3dc")
paint("characterTalk/charatalk_cell_best", 300, 60, strip, "#fff3cf", ORANGE)
for place, color in enumerate((ORANGE, GREY, "#b0703c"), 1):
    paint(f"characterTalk/charatalk_best{place}", 44, 14, tag, f"BEST {place}", color)

for name, text, color in (("badge_following", "팔로우", BLUE), ("badge_friend", "친구", ORANGE), ("icon_follower", "팔로워", GREEN),
                          ("icon_block", "블록", RED)):
    paint(f"userdata/userdata_{name}", 40, 16, tag, text, color)
paint("userdata/userdata_icon_tap", 28, 14, tag, "TAP", RED)

paint("gvg/guild_bg", 428, 568, hall)
paint("gvg/guild_search_banner", 280, 104, banner, "함께할 길드를 찾아보세요!")
paint("gvg/guild_establishCongrats_banner", 270, 150, banner, "길드 설립을 축하합니다!")
# The points of arena and championship, wherever somebody is shown with his.
paint("gvg/guild_icon_rate", 24, 24, shield, 12, 12, 11, RED)
paint("common/13_icon/common_icon_pvp_rate", 18, 18, shield, 9, 9, 8.3, RED)
paint("eventBase/championship/championship_icon_championshipPoint", 18, 18, shield, 9, 9, 8.3, PURPLE)
paint("gvg/guild_icon_news", 18, 18, tag, "!", RED)
for name, color in (("online", "#28f62c"), ("offline", GREY)):
    paint(f"gvg/guildMember_icon_{name}", 10, 10, lambda p: p.disc(5, 5, 4.4, color, 0.8))
for role, (text, color) in enumerate((("길드장", RED), ("부길드장", ORANGE), ("간식 담당", PURPLE), ("길드원", BLUE)), 1):
    paint(f"gvg/role/role_{role}", 64, 20, tag, text, color)
for name, sign, color in (("invite", "+", GREEN), ("applyList", "!", ORANGE), ("log", "≡", PURPLE), ("search", "?", BLUE)):
    paint(f"gvg/guildMenu_icon_{name}", 32, 32, tag, sign, color)
for name, text in {"applyList": "가입 신청자", "invite": "권유", "log": "길드 로그", "search": "길드 검색", "setting": "길드 설정"}.items():
    dark_caption(f"2d/gvg/guildMenu_text_btn_{name}.png", text)
paint("gvg/guildMenu_icon_setting", 32, 32, shield, 16, 16, 14, GREEN)

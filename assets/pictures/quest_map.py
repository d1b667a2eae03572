"""The maps of the quests, the places on them, and the list of an area's stages."""
import math

from draw import CREAM, INK, ORANGE, caption, plate, star
from painter import GOLD, Painter, darker, lighter

RED, WOOD, SAND = "#d8432f", "#8a5f3c", "#f3dfae"
# The band of a stage's name, and its card.
DIFFICULTIES = (("normal", "#3f9a5a", CREAM), ("hard", "#d8602f", "#fff1e2"), ("extra", "#7a48b0", "#f3eafc"))


def paint(path, width, height, painting, *arguments):
    painter = Painter(width, height)
    painting(painter, *arguments)
    painter.save(path)


def curve(points, steps=14):
    """A smooth line through the points."""
    padded = [points[0], *points, points[-1]]
    line = []
    for a, b, c, d in zip(padded, padded[1:], padded[2:], padded[3:]):
        for t in (step / steps for step in range(steps)):
            line.append(tuple(b[i] + t * (c[i] - a[i] + t * (2 * a[i] - 5 * b[i] + 4 * c[i] - d[i] + t * (3 * (b[i] - c[i]) + d[i] - a[i]))) / 2
                              for i in (0, 1)))
    return line + [points[-1]]


def stroke(p, line, color, width):
    p.line(line, color, width)
    for x, y in line:
        p.disc(x, y, width / 2, color)


def road(p, points, edge, surface, dots):
    line = curve(points)
    stroke(p, line, edge, 15)
    stroke(p, line, surface, 11)
    for x, y in line[::3]:
        p.disc(x, y, 1.5, dots)
    return line


def plant(p, count, box, keep_clear, thing):
    """Things in a box, back to front; `keep_clear` are points with the room that each needs."""
    left, top, right, bottom = box
    places = [(p.random.uniform(left, right), p.random.uniform(top, bottom)) for _ in range(count)]
    for x, y in sorted(places, key=lambda place: place[1]):
        if all(math.hypot(x - cx, y - cy) > room for cx, cy, room in keep_clear):
            thing(round(x), round(y))


def cottage(p, x, y, size, roof, wall=CREAM):
    p.box(x - size, y - size, x + size, y, wall, 0, 0.8)
    p.box(x - size * 0.3, y - size * 0.65, x + size * 0.3, y, GOLD, 0, 0.6)
    p.polygon([(x - size * 1.35, y - size), (x - size * 0.7, y - size * 1.9), (x + size * 0.7, y - size * 1.9), (x + size * 1.35, y - size)], roof, 0.8)


# The maps. Their layouts name the same places, counted from below.

def story_land(p):
    p.box(0, 0, 428, 860, "#58b6e0")
    coast = curve([(-10, 770), (50, 800), (130, 812), (220, 796), (290, 760), (350, 742), (440, 690)])
    stroke(p, coast, "#8fd8ee", 44)
    stroke(p, coast, "#f2fcff", 20)
    stroke(p, coast, SAND, 15)
    p.polygon(coast + [(440, 0), (-10, 0)], "#a2d873")
    for x, y in ((300, 815), (388, 796), (400, 835), (240, 845), (90, 850)):
        p.line([(x + step, y - 2 * abs(math.sin(step / 3.2))) for step in range(21)], "#d5f3fc", 1.2)
    p.polygon([(198, 834), (224, 834), (219, 841), (203, 841)], WOOD, 0.8)
    p.polygon([(210, 832), (210, 810), (224, 830)], "white", 0.8)

    regions = (("#8ccb6a", (640, 610, 630, 660, 625)), ("#5aa865", (590, 570, 580, 606, 585)), ("#b79a72", (440, 452, 432, 410, 425)),
               ("#a0836c", (400, 420, 392, 350, 372)), ("#b4c4dc", (280, 268, 284, 300, 280)), ("#e8f1fa", (236, 246, 250, 232, 244)))
    for color, heights in regions:
        p.polygon(curve([(-10 + 112 * i, y) for i, y in enumerate(heights)]) + [(440, 0), (-10, 0)], color)
    for x, y, rx in ((290, 690, 40), (60, 700, 34), (235, 750, 26)):
        p.oval(x, y, rx, rx * 0.3, "#b7e486")

    river = curve([(440, 262), (372, 312), (300, 385), (215, 450), (170, 520), (215, 590), (300, 640), (325, 700), (338, 768)])
    stroke(p, river[:-5], "#e3f6e0", 16)
    stroke(p, river[:-5], "#58b6e0", 12)
    # It widens to the sea's own colour.
    banks = [[(330 + 16 * t + side * (5 + 27 * t ** 3), 728 + 62 * t) for t in (i / 12 for i in range(13))] for side in (-1, 1)]
    p.polygon(banks[0] + banks[1][::-1], "#58b6e0")
    p.line(river[6:-4], "#8fd8ee", 2.5)
    way = road(p, [(105, 790), (150, 715), (215, 660), (228, 604), (284, 555), (262, 470), (150, 400), (215, 325), (225, 262), (170, 210)],
               "#b08d5a", SAND, "#d0ac72")
    for x, y in ((228, 604), (225, 446)):
        p.box(x - 13, y - 11, x + 13, y + 11, "#c98d52", 3, 1)
        for plank in (-6, 0, 6):
            p.line([(x - 12, y + plank), (x + 12, y + plank)], WOOD, 0.8)

    clear = [(x, y + 8, 22) for x, y in way + river] + [(150, 705, 66), (284, 545, 64), (140, 385, 66), (170, 195, 66)]
    for x, y, width, height in ((30, 120, 90, 100), (150, 95, 80, 80), (270, 110, 90, 98), (395, 130, 85, 110), (330, 190, 66, 84), (50, 215, 56, 74),
                                (400, 240, 52, 66)):
        p.mountain(x, y, width, height, "#8fa6cc", "white")
    plant(p, 34, (0, 200, 428, 275), clear, lambda x, y: p.pine(x, y, 24, "#5f93a0"))
    plant(p, 34, (0, 310, 428, 405), clear, lambda x, y: p.mountain(x, y, 20, 27, "#7f625c", "#f08a4b" if x % 3 == 0 else None))
    plant(p, 130, (0, 462, 428, 600), clear, lambda x, y: p.pine(x, y, 32, "#2a7a55") if x % 3 else p.tree(x, y, 32, "#3a9a6a"))
    plant(p, 70, (0, 630, 300, 770), clear, lambda x, y: p.disc(x, y, 1.8, ("white", "#ffe36e", "#ff9fb4")[x % 3]))
    plant(p, 20, (0, 635, 428, 705), clear, lambda x, y: p.tree(x, y, 28, "#f7a8c0" if x % 3 == 0 else "#5cb85c"))
    for x, y, roof in ((70, 768, RED), (232, 735, "#3b82c4"), (262, 742, RED), (245, 762, ORANGE)):
        cottage(p, x, y, 8, roof)


def garland(p, start, end):
    line = [(start[0] + (end[0] - start[0]) * t, start[1] + (end[1] - start[1]) * t + 40 * t * (1 - t)) for t in (i / 24 for i in range(25))]
    p.line(line, "#c9b9e6", 0.7)
    for number, (x, y) in enumerate(line[2::4]):
        p.lantern(x, y + 7, 4, ("#f2683c", GOLD, "#ff8fb0")[number % 3])


def festival_town(p):
    for top, color in ((0, "#1b1c4a"), (70, "#25245a"), (120, "#332c6a"), (155, "#4a3778")):
        p.box(0, top, 428, 640, color)
    p.scatter(40, 0, 150, lambda x, y: p.sparkle(x, y, 2.2, "#fff3c0"))
    p.disc(130, 112, 20, "#fff0b8")
    for x, y, radius, color in ((300, 110, 30, "#ff8fb0"), (350, 150, 18, GOLD), (215, 140, 15, "#8fe0ff")):
        for angle in (math.radians(step * 24) for step in range(15)):
            p.line([(x + radius * share * math.cos(angle), y + radius * share * math.sin(angle)) for share in (0.45, 1)], color, 1.3)
    p.hills(195, 12, "#2b2f62", 80)
    p.hills(230, 7, "#34487a", 110, 40)
    p.hills(420, 8, "#3a5582", 130, 10)
    way = road(p, [(235, 650), (210, 560), (150, 500), (235, 430), (215, 375), (268, 325)], "#6a5a86", "#c9a98e", GOLD)
    clear = [(x, y + 8, 28) for x, y in way] + [(150, 490, 72), (268, 315, 72)]

    def building(x, y):
        cottage(p, x, y, 10, ("#a8405a", "#5a4a9a")[x % 2], "#d8c2b0") if y % 3 else p.tree(x, y, 34, "#b8709e")

    plant(p, 75, (0, 235, 428, 635), clear, building)
    for start, end in (((40, 300), (190, 280)), ((250, 440), (400, 470)), ((40, 570), (190, 585)), ((260, 540), (400, 525))):
        garland(p, start, end)


# The places, each on a mound.

def place(p, ground, rock, things):
    p.oval(58, 101, 54, 10, (26, 22, 51, 70))
    p.oval(58, 92, 54, 15, rock, 1.2)
    p.oval(58, 86, 54, 15, ground, 1.2)
    things(p)


def meadow(p):
    p.tree(24, 84, 52, "#5cb85c")
    p.polygon([(52, 88), (57, 40), (75, 40), (80, 88)], CREAM, 1)
    p.polygon([(53, 41), (66, 24), (79, 41)], RED, 1)
    p.box(62, 74, 70, 88, WOOD, 2, 0.8)
    for angle in (math.radians(30 + 90 * step) for step in range(4)):
        sail = [(0, 0), (32, 0), (32, 9), (9, 7)]
        p.polygon([(66 + a * math.cos(angle) - b * math.sin(angle), 45 + a * math.sin(angle) + b * math.cos(angle)) for a, b in sail], "white", 0.9)
    p.disc(66, 45, 3, WOOD, 0.8)
    p.flag(96, 88, 26, ORANGE)
    for x, y, color in ((38, 92, "white"), (46, 88, "#ff9fb4"), (86, 93, "#ffe36e"), (22, 89, "#ffe36e")):
        p.disc(x, y, 2.2, color)


def old_forest(p):
    for x, height in ((16, 48), (100, 54)):
        p.pine(x, 87, height, "#256b4d")
    p.polygon([(38, 92), (49, 78), (50, 48), (68, 48), (69, 78), (80, 92)], "#7a5538", 1)
    for shade, lift, share in ((INK, 0, 1.05), ("#23806a", 0, 1), ("#3aa585", 3, 0.85), ("#86d9a8", 9, 0.3)):
        for x, y, radius in ((34, 42, 19), (83, 42, 19), (58, 42, 19), (46, 24, 19), (71, 23, 19)):
            p.disc(x - lift / 2, y - lift, radius * share, shade)
    p.oval(59, 80, 5, 8, "#ffe9a8", 1)
    for x in (30, 88):
        p.box(x - 1.5, 87, x + 1.5, 94, CREAM)
        p.oval(x, 86, 6, 3.6, RED, 0.8)


def volcano(p, rock="#6e4f52", fire="#ff8a3c"):
    p.cloud(66, 14, 12, "#d8cfd6")
    p.polygon([(14, 88), (32, 62), (46, 30), (70, 30), (84, 58), (102, 88), (58, 95)], rock, 1.2)
    p.polygon([(70, 31), (83, 58), (100, 87), (72, 92), (68, 60)], darker(rock, 0.2))
    p.polygon([(46, 31), (70, 31), (74, 46), (67, 42), (63, 58), (56, 42), (48, 52), (43, 42)], fire)
    p.oval(58, 30, 12, 3.5, lighter(fire, 0.55), 1)
    p.box(46, 68, 66, 93, "#2a1c2c", 9, 1)
    p.crystal(24, 94, 18, fire)
    p.crystal(92, 95, 22, fire)


def underworld(p):
    p.mountain(34, 86, 26, 58, "#5a4470")
    p.mountain(80, 86, 28, 74, "#5a4470", "#ff8a3c")
    for color, radius in (("#2a1c3c", 22), ("#8a4fd0", 17), ("#c79bff", 11), ("#fff0ff", 5)):
        p.oval(58, 70, radius * 0.85, radius, color)
    for x in (37, 79):
        p.box(x - 3, 44, x + 3, 93, RED, 1, 1)
    p.roof(58, 46, 34, 11, "#3a3050")
    for x in (16, 100):
        p.crystal(x, 92, 20, "#b98af5")


def tower(p):
    for tier, (y, half, height) in enumerate(((92, 25, 22), (62, 19, 16), (38, 13, 13))):
        p.hall(58, y, half, height, CREAM, RED, lighter("#3b6fb4", tier * 0.1))
    p.sparkle(58, 8, 8, GOLD)
    for x in (14, 102):
        p.crystal(x, 92, 24, "#8fe0ff")


def mine(p):
    p.mountain(58, 90, 48, 66, "#8f8798")
    p.box(43, 60, 73, 92, "#2a2438", 3, 3, WOOD)
    for x, y, radius in ((24, 86, 9), (92, 86, 10), (80, 94, 6), (58, 84, 7)):
        p.disc(x, y, radius, "#5fc8f0", 1)
        p.disc(x - radius / 3, y - radius / 3, radius / 3, "white")


def festival_gate(p):
    p.tree(16, 86, 44, "#e890b4")
    p.tree(100, 86, 44, "#e890b4")
    for x in (36, 80):
        p.box(x - 3, 38, x + 3, 92, RED, 1, 1)
    p.roof(58, 40, 38, 16, "#4a5aa8")
    for x, size in ((47, 5), (58, 7), (69, 5)):
        p.lantern(x, 56, size, GOLD if size == 5 else "#f2683c")


def festival_street(p):
    p.hall(58, 90, 32, 28, "#ffe2b8", RED, "#a8405a")
    p.lantern(58, 24, 15)
    for x in (12, 104):
        p.line([(x, 90), (x, 50)], WOOD, 1.6)
        p.lantern(x, 54, 6, GOLD)


PLACES = {
    "area/area_101": ("#b4e57f", "#b98d5c", meadow),
    "area/area_102": ("#62b877", "#7a5f48", old_forest),
    "area/area_201": ("#a3786a", "#5a4044", volcano),
    "area/area_202": ("#7fa86a", "#4a5a3c", lambda p: volcano(p, "#6b5a44", "#7fd88a")),
    "area/area_501": ("#c4b49c", "#7a6a5c", mine),
    "area/area_400101": ("#8a86c0", "#4a4478", festival_gate),
    "area/area_400102": ("#c09a9a", "#5a4070", festival_street),
    "mapanimation/area09_island": ("#8a6f92", "#453550", underworld),
    "mapanimation/area10_castle": ("white", "#8fa6cc", tower),
}


# Marks and plates.

def ribbon(p):
    for side in (-1, 1):
        p.polygon([(66 + side * dx, y) for dx, y in ((52, 6), (65, 6), (61, 15), (65, 24), (52, 24))], "#1d4a6d", 1)
    p.box(8, 1, 124, 23, "#2d6f9f", 5, 1.4, GOLD)


def lock(p):
    p.disc(24, 24, 23, (26, 22, 51, 170))
    p.box(16, 9, 32, 32, None, 8, 3.4, "#dfe6ee")
    p.box(12, 20, 36, 38, GOLD, 3, 1.2)
    p.disc(24, 27, 2.6, INK)
    p.box(23, 27, 25, 34, INK)


def boss(p):
    for side in (-1, 1):
        p.polygon([(20 + side * dx, y) for dx, y in ((5, 12), (15, 1), (14, 17))], CREAM, 1)
    p.disc(20, 23, 15, RED, 1.3)
    for side in (-1, 1):
        p.polygon([(20 + side * dx, y) for dx, y in ((2, 23), (11, 17), (9, 24))], GOLD, 0.8)
    p.box(13, 28, 27, 32, "white", 2, 0.8)


def mark(path, width, text, color, height=17, size=10):
    def painting(p):
        p.box(0.5, 0.5, width - 0.5, height - 0.5, color, height / 2.4, 1, "white")
        p.text(width / 2, height / 2, text, size, "white", 0.9, darker(color, 0.5))

    paint(path, width, height, painting)


def frame(p, *colors):
    p.gradient(0, 39, *colors)
    p.box(2.5, 2.5, 36.5, 36.5, (0, 0, 0, 0), 3)
    for x, y in ((0, 0), (38, 0), (0, 38), (38, 38)):
        p.box(x, y, x + 1, y + 1, (0, 0, 0, 0))


def maps():
    paint("2d/quest/map/map_bg_01.png", 428, 860, story_land)
    paint("2d/quest/map/map_bg_event10.png", 428, 640, festival_town)
    paint("2d/quest/map/map_cloud.png", 70, 36, lambda p: p.cloud(34, 20, 20))
    for path, look in PLACES.items():
        paint(f"2d/quest/{path}.png", 116, 112, place, *look)
    paint("2d/quest/quest_area_ribbon.png", 132, 26, ribbon)
    paint("2d/quest/quest_icon_lock.png", 48, 48, lock)
    paint("2d/quest/quest_icon_boss.png", 40, 40, boss)
    star("2d/quest/quest_icon_star_gold.png", 34, GOLD, "#ffb830")
    star("2d/quest/quest_icon_star_black.png", 34, "#66707d")
    plate("2d/eventBase/theme/map/event_theme_map_btn.png", 160, 160, "#4a3778", 36, GOLD)
    caption("2d/eventBase/theme/map/event_theme_map_text_event.png", "이벤트 맵", 26)
    caption("2d/eventBase/theme/map/event_theme_map_text_quest.png", "퀘스트 맵", 26)
    caption("2d/common/09_text/btn/common_text_eventTop.png", "이벤트 TOP", 28)


def stage_list():
    for number, (name, color, card) in enumerate(DIFFICULTIES, 1):
        paint(f"2d/quest/quest_atage_select_bg_{number}.png", 312, 70, lambda p: p.box(0, 0, 311.8, 69.8, card, 9, 2, color))
        paint(f"2d/quest/quest_belt_headline_{name}.png", 216, 22, lambda p: (p.box(0, 0, 30, 22, color, 7), p.polygon([(8, 0), (216, 0), (204, 22), (0, 22), (0, 8)], color)))
    paint("2d/quest/quest_stage_shadow.png", 312, 70, lambda p: p.box(0, 0, 311.8, 69.8, (16, 26, 44, 130), 9))
    paint("2d/quest/quest_frame_enemy_silver.png", 39, 39, frame, "#c9d3da", "#7f93a6")
    paint("2d/quest/quest_frame_enemy_rainbow.png", 39, 39, frame, "#ff7a7a", GOLD, "#7ad87a", "#6ab8ff", "#b08aff")
    mark("2d/quest/quest_mark_story.png", 62, "스토리", "#3b82c4")
    mark("2d/quest/quest_mark_gem.png", 62, "첫 보상", "#d8588a")
    mark("2d/quest/quest_mark_clear.png", 66, "CLEAR!", "#e8a818", 24, 14)
    mark("2d/quest/quest_mark_difficulty_open.png", 94, "다음 난이도 해방!", RED)
    paint("2d/quest/quest_icon_change.png", 12, 14, lambda p: p.polygon([(2, 2), (10, 7), (2, 12)], "white", 1))
    for name, text in (("normal", "Normal"), ("hard", "Hard"), ("hell", "Super Hard")):
        paint(f"2d/quest/quest_text_difficulty_{name}.png", 96, 22, lambda p: p.text(48, 11, text, 15))
    plate("2d/common/01_btn/common_btn_sub_s_p_w226.png", 226, 72, ORANGE, 32, rim=INK, shade="#cf7416")


maps()
stage_list()

"""The battle's bars, numbers, marks and words."""
from PIL import Image, ImageChops, ImageDraw, ImageFont

from draw import BLUE, CREAM, ELEMENTS, FINE, FONT, GREY, INK, ORANGE, caption, plate, save, shape

HERE = "2d/battle/battle_"
SKY, NIGHT = "#4cc3ff", (22, 34, 52)


def shaded(width, height, top, bottom):
    """From one colour above to the other below."""
    ramp = Image.linear_gradient("L").resize((width, height))
    return Image.composite(Image.new("RGBA", ramp.size, bottom), Image.new("RGBA", ramp.size, top), ramp)


def word(path, text, size, top, bottom, box=None):
    """Heavy letters in two colours, with a dark rim."""
    font, weight = ImageFont.truetype(FONT, size), max(1, size // 30)
    rim = weight + max(3, size // 14)
    left, up, right, down = font.getbbox(text, stroke_width=rim, anchor="mm")
    width, height = box or (right - left + 3 & ~1, down - up + 3 & ~1)
    middle = (width / 2 - (left + right) / 2, height / 2 - (up + down) / 2)
    image, mask = Image.new("RGBA", (width, height)), Image.new("L", (width, height))
    ImageDraw.Draw(image).text(middle, text, INK, font, "mm", stroke_width=rim, stroke_fill=INK)
    ImageDraw.Draw(mask).text(middle, text, 255, font, "mm", stroke_width=weight, stroke_fill=255)
    image.paste(shaded(width, height, top, bottom), mask=mask)
    save(image, path)


def band(path, width, height, color, line=None):
    """It fades out at both ends."""
    image = Image.new("RGBA", (width, height))
    for x in range(width):
        share = min(1, min(x, width - 1 - x) / (width * 0.22))
        image.paste((*color, int(225 * share)), (x, 0, x + 1, height))
        for y in (0, height - 2) if line else ():
            image.paste((*line, int(255 * share)), (x, y, x + 1, y + 2))
    save(image, path)


def bars():
    shape(HERE + "gauge_base.png", 88, 26, lambda draw: draw.box((0, 0, 87.5, 25.5), 5, "#3a4658", INK, 3))
    shape(HERE + "boss_gauge_base.png", 448, 38, lambda draw: draw.box((0, 0, 447.5, 37.5), 6, "#3a4658", "#0e1622", 3))
    white = ("white", "white")
    for name, size, colors in (
        ("hp_green", (80, 12), ("#b4f58a", "#3cb043")), ("hp_blue", (80, 12), ("#9fe0ff", "#2c8ee0")), ("hp_white", (80, 12), white),
        ("speed_yellow", (80, 6), ("#ffe680", ORANGE)), ("speed_white", (80, 6), white),
        ("boss_hp", (440, 20), ("#ffa07a", "#e02f3c")), ("boss_hp_white", (440, 20), white),
        ("boss_speed", (440, 6), ("#ffe680", ORANGE)), ("boss_speed_white", (440, 6), white),
    ):
        save(shaded(*size, *colors), f"{HERE}{name}.png")


def numbers():
    for name, size, colors in (("damage_s", 36, ("white", "#ffe2d0")), ("damage_w", 42, ("#ffe0a0", "#ff7a1e")),
                               ("damage_l", 50, ("#fffbc0", "#ffb400")), ("green", 36, ("#eaffd8", "#4be060"))):
        for digit in range(10):
            word(f"2d/frames/battle_number_{name}_{digit}.png", str(digit), size, *colors)
    for wave in range(1, 10):
        word(f"2d/frames/battle_cutin_wave_{wave}.png", str(wave), 96, "#fffbc0", ORANGE)


# A sign that players can read at a glance; warm ones help, cold ones harm, as with the words of tags.
BUFFS = {
    "attackUp": "공+", "defenseUp": "방+", "speedUp": "속+", "criticalRateUp": "치+", "criticalResistanceUp": "저+", "shield": "막",
    "invincible": "무", "immunity": "면", "counter": "반", "reflect": "사", "patient": "인", "sacrifice": "희", "heal": "회", "reborn": "혼",
    "skillChargeDown": "턴-", "": "!",
}
DEBUFFS = {
    "attackDown": "공-", "defenseDown": "방-", "speedDown": "속-", "missUp": "빗", "skillChargeUp": "턴+", "stun": "기", "freeze": "빙",
    "sleep": "잠", "provoke": "도", "damage": "독", "burn": "화", "bomb": "폭", "interruptBuf": "강x", "interruptHeal": "회x",
    "interruptReborn": "혼x", "silence": "침", "forget": "망", "brand": "각",
}
CORNER_MARKS = {"+": [(1, 11), (13, 11), (7, 1)], "-": [(1, 1), (13, 1), (7, 11)], "x": [(1, 3), (13, 3), (13, 9), (1, 9)]}


def status_icon(name, sign, color):
    def draw_on(draw):
        draw.box((0, 0, 31.5, 31.5), 6, color, INK, 2)
        draw.text(14, 16, sign[0], 20)
        if sign[1:]:
            draw.polygon([(18 + x, y) for x, y in CORNER_MARKS[sign[1]]], "#ffe060", INK, 1.2)

    shape(f"{HERE}status_icon_{name}.png", 32, 32, draw_on)


def marks():
    for signs, color in ((BUFFS, "#e8762c"), (DEBUFFS, "#5a4fc8")):
        for name, sign in signs.items():
            status_icon(name, sign, color if name else GREY)
    for name, color in (("performer", "#ffd23f"), ("friend", ORANGE), ("enemy", SKY)):
        shape(f"{HERE}target_cursor_{name}.png", 36, 32, lambda draw: draw.polygon([(1, 2), (18, 8), (35, 2), (18, 31)], color, INK, 2.5))
    for name, text, color, tip in (("strong", "유리", "#2fb04a", "+"), ("weak", "불리", "#d8432f", "-")):
        def draw_on(draw):
            draw.box((0, 0, 71, 29), 14, color, INK, 2.5)
            draw.polygon([(7 + x, 9 + y) for x, y in CORNER_MARKS[tip]], "white")
            draw.text(43, 14.5, text, 20)

        shape(f"{HERE}affinity_{name}.png", 72, 30, draw_on)
    band(HERE + "bg_alert_p.png", 240, 36, (74, 24, 16))
    band(HERE + "bg_alert_n.png", 240, 36, (22, 30, 84))
    shape(HERE + "speech_tail.png", 28, 20, lambda draw: (draw.polygon([(0, 2), (28, 2), (14, 20)], BLUE), draw.polygon([(3, 0), (25, 0), (14, 14)], CREAM)))


def choosing():
    for name, color, dark in (("orange", ORANGE, (140, 70, 10)), ("blue", SKY, (16, 70, 130))):
        for suffix, side in (("", 152), ("_big", 192)):
            shape(f"{HERE}thumnail_select_{name}{suffix}.png", side, side, lambda draw: draw.box((0, 0, side - 1, side - 1), 18, None, color, 6))
        banner = f"{HERE}select_text_{name}_"
        shape(banner + "frame.png", 464, 152, lambda draw: draw.box((0, 0, 463, 151), 14, None, color, 5))
        band(banner + "bg.png", 452, 42, dark)
        shape(banner + "ef.png", 24, 28, lambda draw: draw.polygon([(1, 1), (23, 14), (1, 27), (8, 14)], color, INK, 2))
        side = "아군" if name == "orange" else "적"
        caption(banner + "all.png", f"눌러서 {side} 전체에", 26)
        caption(banner + "random.png", f"눌러서 무작위 {side}에게", 26)
    shape(HERE + "skill_glow.png", 268, 128, lambda draw: draw.box((0, 0, 267, 127), 18, (255, 240, 190, 70)))


def elements_ring(draw):
    """Each beats the next."""
    for i, (name, text) in enumerate((("red", "불"), ("green", "바"), ("yellow", "땅"), ("blue", "물"), ("red", "불"))):
        x = 18 + 52 * i
        draw.disc(x, 18, 16, ELEMENTS[name], INK, 2)
        draw.text(x, 18, text, 17)
        if i < 4:
            draw.polygon([(x + 21, 11), (x + 32, 18), (x + 21, 25)], "#b9c6d4")


def switch(name, on, draw_sign):
    def draw_on(draw):
        if on:
            draw.box((0, 0, 107, 51), 11, ORANGE)
        draw_sign(draw, "white" if on else "#b9c6d4")

    shape(f"{HERE}footer_{name}_{'on' if on else 'off'}.png", 108, 52, draw_on)


def panels():
    save(shaded(16, 64, (*NIGHT, 170), (*NIGHT, 235)), HERE + "panel.png")
    save(shaded(16, 32, "#27405e", "#16222f"), HERE + "footer.png")
    shape(HERE + "plate.png", 40, 40, lambda draw: draw.box((0, 0, 39.7, 39.7), 12, (*NIGHT, 205)))
    band(HERE + "band.png", 640, 72, NIGHT, (245, 200, 100))
    plate(HERE + "footer_button.png", 116, 64, "#3f5a78", 14, "#0e1622", "#2c425c")
    for on in (False, True):
        switch("auto", on, lambda draw, color: draw.text(54, 25, "AUTO", 28, color))
        switch("speed", on, lambda draw, color: draw.text(54, 25, "▶▶ x2" if on else "▶ x1", 24, color))
    shape(HERE + "footer_elements.png", 244, 36, elements_ring)


def cut_ins():
    gold, silver = ("#fffbc0", ORANGE), ("white", "#8fa8c4")
    for name, text, size, colors in (("start", "배틀 시작!", 84, gold), ("wave", "WAVE", 80, silver), ("win", "승리!", 120, gold),
                                     ("lose", "패배…", 110, ("#d8e4f4", "#5a6fa8")), ("draw", "무승부", 104, silver),
                                     ("boss", "강적 출현!", 84, ("#ffd0b0", "#e02f3c"))):
        word(f"{HERE}cutin_{name}.png", text, size, *colors)
    rays = Image.new("L", (256 * FINE, 256 * FINE))
    for turn in range(0, 360, 30):
        ImageDraw.Draw(rays).pieslice((0, 0, rays.width - 1, rays.height - 1), turn, turn + 13, 255)
    fading = Image.radial_gradient("L").point(lambda value: max(0, 200 - value * 9 // 8))
    image = Image.new("RGBA", fading.size, "#ffe9a8")
    image.putalpha(ImageChops.multiply(fading, rays.resize(fading.size, Image.BOX)))
    save(image, HERE + "cutin_rays.png")


def sudden_death():
    folder, red = "2d/eventBase/championship/battleAnimation/championship_anim_", ("#ffd0b0", "#e02f3c")
    for digit in range(10):
        word(f"{folder}timesup{digit}_text.png", str(digit), 66, "#fffbc0", ORANGE)
        word(f"{folder}bonus_{digit}_text.png", str(digit), 110, *red)
    word(folder + "bonus_percent_text.png", "%", 76, *red)


def menu():
    option = "2d/battle/option/battle_option_text_btn_"
    caption(option + "restart.png", "재개")
    for kind in "pn":
        for name, text, size in (("manual", "수동", 30), ("auto", "자동", 30), ("left", "왼쪽", 22), ("center", "중앙", 22), ("right", "오른쪽", 22)):
            caption(f"{option}{name}_{kind}.png", text, size)
    chosen, other = (ORANGE, 28, INK, "#cf7416"), ("#c9d3da", 28, GREY, "#aab6c0")
    for name, width, look in (("p_w62", 62, chosen), ("g_w62", 62, other), ("g_w130", 130, other)):
        plate(f"2d/common/01_btn/common_btn_sub_s_{name}.png", width, 72, *look)


for group in (bars, numbers, marks, choosing, panels, cut_ins, sudden_death, menu):
    group()

#!/usr/bin/env python3
"""Writes the stand-ins for the effects of battles, and their few pictures; `engine/kit/EffectLayer.h` tells what the words of
a layer mean. Run it after a change here and commit the results."""
import math

from models.files import write, write_png
from models.vectors import clamp

SIDE = 64


def line(distance, width):
    return clamp(1.5 - abs(distance) / width * 1.5)


def star(x, y):
    angle = math.atan2(x, -y) * 5 % (2 * math.pi)
    return clamp((0.42 + 0.53 * (abs(angle - math.pi) / math.pi) ** 1.4 - math.hypot(x, y)) * 20)


def sleep(x, y):
    return max(line(abs(y) - 0.6, 0.2), line(x + y, 0.26) * (abs(y) < 0.7)) * (abs(x) < 0.65)


def dial(x, y):
    """A ring with four notches, so that its turning shows."""
    r = math.hypot(x, y)
    notch = clamp((r - 0.55 - min(abs(x), abs(y)) * 1.4) * 20) * (r < 0.86)
    return max(line(r - 0.88, 0.1), notch, 0.3 * r * (r < 0.88))


# How opaque each picture is, with x and y from -1 to 1. The layers colour them.
PICTURES = {
    "ring": lambda x, y: line(math.hypot(x, y) - 0.86, 0.12),
    "bubble": lambda x, y: max(line(math.hypot(x, y) - 0.88, 0.09), 0.55 * math.hypot(x, y) ** 3 * (math.hypot(x, y) < 0.88)),
    "puff": lambda x, y: clamp((1 - math.hypot(x, y)) * 2.5),
    "spark": lambda x, y: clamp((1 - abs(x) ** 0.55 - abs(y) ** 0.55) * 6),
    "slash": lambda x, y: clamp((0.95 - math.hypot(x, y)) * 20) * clamp((math.hypot(x + 0.2, y - 0.2) - 0.95) * 12),
    "plus": lambda x, y: float(min(abs(x), abs(y)) < 0.25 and max(abs(x), abs(y)) < 0.8),
    "arrow": lambda x, y: float(abs(y + 0.35 - abs(x)) < 0.35 and abs(x) < 0.8),
    "shard": lambda x, y: clamp((0.95 - abs(x) * 2.2 - abs(y)) * 14),
    "star": star, "sleep": sleep, "dial": dial,
}
ELEMENTS = {"fire": "ff6a2a", "water": "3aa8ff", "wind": "58e070", "earth": "f0b030", "none": "ffe9a8"}


def hit(color):
    return (12, f"glow color {color} size 60 130 cover 0.5", "spark color ffffff size 110 30 turn 20",
            f"ring color {color} size 20 95 cover 0.8", f"spark color {color} size 26 8 count 9 burst 10 125 spin 200 cover 0.8")


def shot(color):
    return (12, f"glow color {color} size 62 62 steady cover 0.7", "glow color ffffff size 34 34 steady",
            f"spark color {color} size 22 4 count 7 burst 8 52 stream cover 0.8")


def blast(color):
    return (22, f"ring color {color} size 40 460 flat height 6 cover 0.8", f"glow color {color} size 200 420 height 50 cover 0.4",
            f"puff color {color} size 60 14 count 14 circle 60 400 rise 170 cover 0.6")


def rising(picture, color, start=10, way=170, more=""):
    return (27, f"ring color {color} size 30 95 flat height 6 cover 0.8", f"glow color {color} size 90 120 height 80 cover 0.2",
            f"{picture} color {color} size 20 14 count 7 circle 55 60 height {start} rise {way} scatter 60 cover 0.9 {more}")


# Name: life in frames of 1/30 s, then its layers. A person is 160 tall, and effects begin at the feet unless a script says
# otherwise.
EFFECTS = {
    "11_energyball_fix": (24, "glow color b060ff size 160 260 cover 0.6", "spark color e0b0ff size 50 10 count 8 burst 180 10"),
    "particle_blink": (24, "glow color ffe080 size 14 26", "spark color fff6c8 size 7 2 count 8 burst 4 22 spin 120"),
    "ef_atk_sui_ougi_out": blast(ELEMENTS["water"]),
    "ef_bf_burn": (24, "puff color ff5a1e size 24 6 count 8 circle 34 16 height 30 rise 130 stream cover 0.7",
                   "glow color ffd040 size 26 8 count 5 circle 22 10 height 30 rise 90 stream"),
    "ef_bf_poison": (45, "bubble color a040d8 size 8 20 count 7 circle 30 42 height 50 rise 120 stream cover 1"),
    "ef_bf_freeze_loop": (45, "shard color a8e4ff size 70 70 count 5 circle 36 36 height 50 steady cover 0.6"),
    "ef_bf_freeze_out": (15, "shard color c8f0ff size 34 10 count 10 burst 20 130 height 70 spin 300 cover 0.7"),
    "ef_bf_sleep": (50, "sleep color dff1fb size 8 22 count 3 circle 18 40 height 150 rise 60 stream cover 1"),
    "ef_bf_stun": (36, "star color ffd23f size 15 15 count 4 circle 42 42 height 165 orbit 360 steady cover 1"),
    "ef_bf_miss_up": (45, "puff color 40385a size 20 32 count 5 circle 30 36 height 130 orbit 360 stream cover 1"),
    "ef_bf_immunity": (20, "bubble color ffe9a8 size 90 110 height 80 cover 0.4"),
    "ef_bf_reflection": (15, "bubble color e090ff size 110 90 height 80 cover 0.5", "spark color ffffff size 90 20 height 90"),
    "ef_bf_shield_up": (18, "bubble color 70d0ff size 85 112 height 80 cover 0.6"),
    "ef_bf_starjump": (18, "star color ffe060 size 20 6 count 6 burst 10 70 spin 240 cover 0.8"),
    "ef_bt_heal": rising("plus", "70f090"),
    "ef_bt_buff": rising("arrow", "ffb040"),
    "ef_bt_debuff": rising("arrow", "a060f0", 170, -150, "turn 180"),
    "ef_bt_revive": rising("star", "fff0a0", more="spin 200"),
    "ef_bt_charge": (18, "glow color ffe9a8 size 30 110 height 90", "spark color ffe060 size 8 24 count 10 burst 150 10 height 90 cover 0.6"),
    "ef_bt_slash": (9, "slash color ffffff size 80 115 spin 70 cover 0.6", "slash color ffe9a8 size 95 135 turn -20 spin 70"),
    "ef_bt_smoke": (20, "puff color d8d0c0 size 24 52 count 8 circle 20 110 height 16 rise 24 cover 1"),
    "ef_aura_sp01": (60, "spark color ffe080 size 9 3 count 9 circle 42 30 height 10 rise 150 orbit 90 stream cover 0.6",
                     "ring color ffe080 size 36 62 flat height 5 cover 0.3"),
    "ef_tr_kegare_hit": (16, "glow color ffffff size 60 150 height 50 cover 0.5",
                         "puff color 6a4a92 size 30 8 count 12 burst 20 150 height 50 cover 1"),
    # These two are placed 70 below the feet.
    "ef_ui_training_001_in": (14, "ring color ffd860 size 30 190 flat height 96 cover 0.7", "glow color fff0b0 size 90 190 height 190"),
    "ef_ui_training_001_loop": (24, "ring color ffb030 size 45 75 flat height 76 cover 0.7",
                                "shard color ffc040 size 30 12 count 10 circle 52 36 height 90 rise 160 stream cover 0.5"),
    **{f"ef_bt_{kind.__name__}_{element}": kind(color) for kind in (hit, shot, blast) for element, color in ELEMENTS.items()},
}
for look, color in {"red": "ff7a1e", "green": "20e0c0", "autofocus": "ff2040"}.items():
    EFFECTS[f"ef_ui_battlecursor_{look}_in"] = (9, f"ring color {color} size 170 80 flat cover 0.8")
    EFFECTS[f"ef_ui_battlecursor_{look}_loop"] = (45, f"dial color {color} size 84 84 flat spin 90 steady cover 1",
                                                  f"ring color {color} size 80 116 flat cover 0.6")
    EFFECTS[f"ef_ui_battlecursor_{look}_out"] = (8, f"ring color {color} size 84 130 flat cover 0.6")


def main():
    for name, opacity in PICTURES.items():
        write_png(f"3d/bishamon/texture/{name}.png", SIDE, SIDE,
                  lambda x, y: (255, 255, 255, 255 * opacity((x + 0.5) * 2 / SIDE - 1, (y + 0.5) * 2 / SIDE - 1)))
    for name, (life, *layers) in EFFECTS.items():
        pictures = dict.fromkeys(layer.split()[0] for layer in layers)
        lines = [life, *(f"texture {picture}" for picture in pictures), *(f"layer {layer}" for layer in layers)]
        write(f"3d/bishamon/bmsln/{name}.bmb", "".join(f"{each}\n" for each in lines).encode())


if __name__ == "__main__":
    main()

#!/usr/bin/env python3
"""Writes the stand-ins for sounds, movies and effects: short texts that say how long each one lasts, in place of what
only the media kits' own tools can make. Run it after a change here and commit the results.

  .acb  a line for each cue: name, seconds; 0 plays until it is stopped
  .usm  width, height, seconds
  .bmb  life in frames of 1/30 s, 0 is endless; then lines "texture NAME" and "model NAME"
"""
import pathlib
import struct
import zlib

ASSETS = pathlib.Path(__file__).resolve().parent

SOUND_EFFECTS = ["se_" + name for name in """
    1001 1002 1003 1004 1005 1006 1007 1008 1009 1010 1011 1013 1015 1016 1017 1019 2002 2005 2006 2008 2009 2010
    2011 2015 2027 2046 3001_1 3001_2 3002 3003 3004 3005 3006 3007 3008 3010 3011 3013 3014 3015 3016 3017 3018
    3019 3020 3021 3022 3023 3024 3025 3026 3027 3028 3029 3031 3032 3033 3035 3036 3037 3038 3039 3040 3041 3042
    3043 3044 3045 3046 3047 3048 3049 3050 3051 3052 3053 4001 4002 4004_2 4004_3 4006 4007 4008 4009 4010 4103
    4202 5001 5002 5004 6001 7001 8001 8002 8003_1 8003_2 8004 8005 8006 8007 8008 8010 9001 9004 9005 9006 9007
    9011
""".split()] + [f"se_3030_{partners}" for partners in range(1, 6)] + ["talvek_produce_05"]

BATTLE_EFFECTS = ["se_bt_" + name for name in """
    in_shot_01_l in_shot_water_01_s out_blow_01_s out_blow_02_s out_strike_01_l out_sword_01_l
""".split()]

MUSIC = """
    bt_event_03 bt_produce_01 bt_pvp_01 bt_quest_01 bt_quest_02 bt_quest_03 bt_quest_04 bt_quest_05 bt_quest_06
    gacha_01 mypage_01 produce_01 produce_02 produce_03 produce_04 produce_06 produce_07 produce_08 produce_09
    quest_01 title_01
""".split()

TUTORIAL_VOICES = [f"doriro_nv_{number:03}" for number in (11, 13, 16, 21, 22, 24)]
TITLE_CALLS = [f"chara{number}_title_007" for number in range(1, 8)]

# What a character can say. Other characters than the first stay silent.
CHARACTER_VOICES = (
    [f"gacha_{number:03}" for number in range(1, 4)]
    + [f"mypage_{number:03}" for number in range(1, 4)]
    + [f"produce_{number:03}" for number in (*range(1, 6), *range(8, 16))]
    + [f"battle_{number:03}" for number in range(1, 27)]
    + [f"vo_{number:03}" for number in range(1, 12)]
)

MOVIES = {
    "splash": "640 1136 6",
    "opening": "1136 640 10",
    "tutorial01": "852 1136 8",
    "gachaStart1": "852 1136 4",
    "gachaStart2": "852 1136 4",
    "gachaloop1": "852 1136 2",
    "gachaloop2": "852 1136 2",
}

# Plain glows; those of battles are drawn by make_effects.py.
EFFECTS = """
    ef_aura_sp02 ef_bs_kyubi_skillA_hit ef_bt_kinuha_skillB_in_smoke ef_ui_gacha
    s
""".split()


def write(path, content):
    file = ASSETS / path
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(content if isinstance(content, bytes) else content.encode())


def write_sheet(path, cues, seconds):
    write(path + ".acb", "".join(f"{cue} {seconds}\n" for cue in cues))


def glow(size=32):
    """A soft white disc as PNG."""
    rows = b""
    for y in range(size):
        rows += b"\0"
        for x in range(size):
            distance = ((x + 0.5 - size / 2) ** 2 + (y + 0.5 - size / 2) ** 2) ** 0.5 / (size / 2)
            rows += b"\xff\xff\xff" + bytes([int(255 * max(0, 1 - distance) ** 1.5)])

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    header = struct.pack(">IIBBBBB", size, size, 8, 6, 0, 0, 0)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b"")


def main():
    # The home screen takes the system sheet in the bundle's place, so both have all.
    write_sheet("sound/bundle-se", SOUND_EFFECTS + BATTLE_EFFECTS, 0.3)
    write_sheet("sound/se/system-se", SOUND_EFFECTS + BATTLE_EFFECTS, 0.3)
    write_sheet("sound/se/battle-se", BATTLE_EFFECTS + [cue for cue in SOUND_EFFECTS if cue.startswith("se_4")], 0.3)
    write_sheet("sound/se/battle-event", BATTLE_EFFECTS, 0.3)
    for name in MUSIC:
        write_sheet(f"sound/bgm/bgm_{name}", [f"bgm_{name}"], 0)
    write_sheet("sound/voice/character/ch001001", CHARACTER_VOICES, 1)
    write_sheet("sound/voice/tutorial", TUTORIAL_VOICES, 1)
    write_sheet("sound/voice/titlecall", TITLE_CALLS, 1)
    for name, content in MOVIES.items():
        write(f"movie/{name}.usm", content + "\n")
    for name in EFFECTS:
        write(f"3d/bishamon/bmsln/{name}.bmb", "45\ntexture glow\n")
    write("3d/bishamon/texture/glow.png", glow())


if __name__ == "__main__":
    main()

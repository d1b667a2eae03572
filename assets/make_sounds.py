#!/usr/bin/python3
"""Plays the tunes and effects of synth/ into sound/wave/, and writes the cue sheets that name them. Run it after a change
and commit the results. Needs python3-numpy and vorbis-tools.

A sheet (.acb) has a line for each cue: its name, its seconds (0 repeats until it is stopped), and, unless it is silent, an Ogg
or WAV file of the package and perhaps a pitch (2 is an octave higher). The seconds alone decide when the game sees it end.
The game copies a sheet to its data folder once: after a change, delete `sound` there.
"""
import pathlib
import shutil
import subprocess
import sys

from models.cast import characters, code_of, look_of
from models.people import Person
from synth import effects, music
from synth.instruments import RATE

ASSETS = pathlib.Path(__file__).resolve().parent
SHORTEST_EFFECT, VOICE_SECONDS = 0.3, 1

# The cues "se_..." of each sound; behind a colon, by how many semitones it is higher.
SYSTEM_EFFECTS = {
    "tap": "1001 1002:2 1015:-2 4007:4",
    "tick": "1005:-3 1006 1010:2",
    "confirm": "1003 1008:2 1016:4 3001_1:-5",
    "cancel": "1004 3001_2:-3",
    "refuse": "1009 2008:3 5001:-2",
    "pop": "1007 2005:5 2006:-3 2009:2 3033:-5",
    "swish": "3022 3035:2 3036:-2 4004_3:-3 8003_1:3 8003_2",
    "coin": "1013 1019:2 2002:3 2015:-2 3043 3051:4 9004:-3",
    "rise": "2010:2 3010 3029:2 3030_1 3030_2:2 3030_3:4 3030_4:5 3030_5:7 3037:3 3038:5 4006 8008:4 9005:2",
    "fall": "2011:-3 3011 3028:-2 3031:-5 3042",
    "chime": "1011 2046:2 3006:-3 3013 3014:-5 3015:-2 3017:2 3018:4 3019:-3 3032 3041 5004:2 6001 7001:-2 8005:-3 8010:2 9007:4",
    "sparkle": "1017 2027 3007:-2 3016 3020:-2 3040 3044:-4 3048 3049:-3 3053:2 4008 4010:-2 5002 8001:-5 8004:-3 8006 9001:-2 9011",
    "swell": "3026 3027:2 3045:-2 3046:2 3047:4 3050:3 3052 8002 9006",
    "roll": "3002:2 3003 3004:3 3005:-3",
    "call": "3023 3024:2 3025:4 4004_2",
    "fanfare": "3008:2 3021:4 3039:5 4001 4009:2 8007:5",
    "lament": "4002",
    "thud": "4103:3",
    "slash": "4202:5",
}
BATTLE_EFFECTS = {
    "shot": "bt_in_shot_01_l test003:-4",
    "rise": "test002",
    "splash": "bt_in_shot_water_01_s",
    "thud": "bt_out_blow_01_s:4 bt_out_blow_02_s:2 bt_out_strike_01_l",
    "slash": "bt_out_sword_01_l",
}
# The cues "bgm_..." of each tune.
MUSIC = {
    "title": "title_01 produce_03",
    "home": "mypage_01 produce_01",
    "battle": "bt_quest_01 bt_quest_02:1 bt_quest_03 bt_quest_04:1 bt_quest_05 bt_quest_06:1 bt_event_03:-1 bt_produce_01 bt_pvp_01:1",
    "run": "produce_02 produce_04:-2 produce_06:-1 produce_07:1 produce_08:-3 produce_09:2",
    "story": "quest_01",
    "gacha": "gacha_01",
}
# What a character can say: the numbers of each kind of line, and the sounds that take turns for them.
LINES = {
    "gacha": (range(1, 4), ("greet", "cheer")),
    "mypage": (range(1, 4), ("greet", "talk", "cheer")),
    "produce": ((*range(1, 6), *range(8, 16)), ("talk", "cheer", "greet")),
    "battle": (range(1, 27), ("shout", "cheer")),
    "vo": (range(1, 12), ("talk", "greet")),
}
TUTORIAL_LINES, GUIDE_SEMITONES = (11, 13, 16, 21, 22, 24), 7
TITLE_CALLERS = 7


def write_wave(name, sound):
    file = ASSETS / f"sound/wave/{name}.ogg"
    file.parent.mkdir(parents=True, exist_ok=True)
    command = ["oggenc", "--quiet", "--raw", "--raw-chan=1", f"--raw-rate={RATE}", "--quality=2", "--serial=1", f"--output={file}", "-"]
    subprocess.run(command, input=(sound * 32767).astype("<i2").tobytes(), check=True)


def pitch_of(semitones):
    return 2 ** (semitones / 12)


def cue_line(name, seconds, wave, semitones=0):
    return f"{name} {seconds:.3g} sound/wave/{wave}.ogg" + (f" {pitch_of(semitones):.3f}\n" if semitones else "\n")


def cues_of(table):
    """(name, sound, semitones)"""
    for wave, names in table.items():
        for name, _, semitones in (entry.partition(":") for entry in names.split()):
            yield name, wave, int(semitones or 0)


def effect_line(name, wave, semitones):
    seconds = len(effects.play(wave)) / RATE / pitch_of(semitones)
    return cue_line(name, max(round(seconds, 1), SHORTEST_EFFECT), wave, semitones)


def effect_lines(table):
    return sorted(effect_line(f"se_{name}", wave, semitones) for name, wave, semitones in cues_of(table))


def write_sheet(path, lines):
    file = ASSETS / f"sound/{path}.acb"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text("".join(lines))


def write_effect_sheets():
    system = effect_lines(SYSTEM_EFFECTS) + [effect_line("talvek_produce_05", "confirm", -2)]
    battle = effect_lines(BATTLE_EFFECTS)
    # The home screen takes the system sheet in the bundle's place, so both have all.
    write_sheet("bundle-se", system + battle)
    write_sheet("se/system-se", system + battle)
    write_sheet("se/battle-se", battle + [line for line in system if line.startswith("se_4")])
    write_sheet("se/battle-event", battle)


def voice_semitones(row):
    """The larger the lower; the number parts those of one build."""
    look = look_of(row)
    bulk = look.size * look.build if isinstance(look, Person) else look.shadow
    return round(max(3 - 20 * (bulk - 1), -14) + row["characterGroupId"] * 3 % 7 * 0.6 - 2, 1)


def write_voice_sheets():
    # A character's other forms speak with the voice of the first.
    speakers = {row["characterGroupId"]: row for row in reversed(characters())}
    for group, row in speakers.items():
        write_sheet(f"voice/character/{code_of(group * 100 + 1)}",
                    [cue_line(f"{kind}_{number:03}", VOICE_SECONDS, f"voice_{waves[(number + group) % len(waves)]}", voice_semitones(row))
                     for kind, (numbers, waves) in LINES.items() for number in numbers])
    write_sheet("voice/tutorial", [cue_line(f"doriro_nv_{number:03}", VOICE_SECONDS, "voice_talk", GUIDE_SEMITONES) for number in TUTORIAL_LINES])
    callers = [speakers[group] for group in sorted(speakers)[:TITLE_CALLERS]]
    write_sheet("voice/titlecall", [cue_line(f"chara{number}_title_007", VOICE_SECONDS, "voice_greet", voice_semitones(row))
                                    for number, row in enumerate(callers, 1)])


def main():
    if not shutil.which("oggenc"):
        sys.exit("make_sounds.py: oggenc is missing; install the package vorbis-tools")
    for name, tune in music.TUNES.items():
        write_wave(name, music.play(tune))
    for name in effects.SOUNDS:
        write_wave(name, effects.play(name))
    for name, wave, semitones in cues_of(MUSIC):
        write_sheet(f"bgm/bgm_{name}", [cue_line(f"bgm_{name}", 0, wave, semitones)])
    write_effect_sheets()
    write_voice_sheets()


if __name__ == "__main__":
    main()

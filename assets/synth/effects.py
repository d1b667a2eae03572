"""The short sounds. Cues share them, each at a pitch of its own."""
from .instruments import air, at_peak, bell, drum, flute, glide, harp, horn, run, together, wood

VOWELS = {"a": (1, 0.6, 0.45, 0.2, 0.06), "o": (1, 0.55, 0.12), "i": (1, 0.15, 0.05, 0.12, 0.1)}


def speech(*syllables):
    """Blips in place of words: (vowel, notes that it slides through, seconds)."""
    entries, start = [], 0
    for vowel, notes, seconds in syllables:
        entries.append((start, glide(notes, seconds, VOWELS[vowel])))
        start += seconds + 0.02
    return together(*entries)


def fanfare(notes, chord, step, last):
    held = len(notes) * step
    return together((0, run(horn, notes, step, step)), *((held, 0.6 * horn(note, last)) for note in chord), (held, 0.5 * bell(chord[-1] + 12, last)))


# The sound and its peak.
SOUNDS = {
    "tap": (wood(81, 0.1), 0.2),
    "tick": (wood(88, 0.04), 0.1),
    "confirm": (run(wood, [79, 84], 0.06, 0.18), 0.22),
    "cancel": (run(wood, [76, 71], 0.06, 0.16), 0.2),
    "refuse": (run(wood, [58, 57], 0.1, 0.14), 0.24),
    "pop": (glide([67, 74, 83], 0.09), 0.16),
    "swish": (air(0.24, 1800, 0.09), 0.14),
    "coin": (run(bell, [88, 93], 0.05, 0.1), 0.16),
    "rise": (run(harp, [72, 76, 79, 84], 0.045, 0.1), 0.22),
    "fall": (run(harp, [72, 68, 65, 60], 0.06, 0.1), 0.22),
    "chime": (run(bell, [79, 84, 88], 0.08, 0.45), 0.22),
    "sparkle": (run(bell, [84, 88, 91, 86, 93, 91, 96], 0.055, 0.35), 0.2),
    "swell": (together((0, run(harp, [60, 64, 67, 69, 72, 76, 79, 81, 84, 88], 0.075, 0.3)), (0, air(0.9, 2600, 0.6))), 0.24),
    "roll": (together(*((i * 0.055, (0.4 + i / 24) * air(0.09, 700)) for i in range(14))), 0.2),
    "call": (fanfare([67, 67], [60, 67, 72], 0.09, 0.35), 0.24),
    "fanfare": (fanfare([60, 64, 67, 72, 67], [64, 67, 72], 0.11, 0.7), 0.28),
    "lament": (run(flute, [69, 67, 64, 62, 57], 0.19, 0.6), 0.2),
    "thud": (together((0, drum(0.22)), (0, 0.7 * air(0.1, 600))), 0.34),
    "slash": (together((0, air(0.16, 3000, 0.03)), (0.04, 0.6 * drum()), (0.04, 0.15 * bell(95, 0.08))), 0.28),
    "shot": (together((0, glide([88, 74, 64], 0.18)), (0, 0.8 * air(0.2, 1400))), 0.18),
    "splash": (together((0, air(0.25, 2200)), *((i * 0.05, 0.4 * glide([note, note + 9], 0.07)) for i, note in enumerate((72, 79, 75)))), 0.2),
    "voice_greet": (speech(("a", [65, 67], 0.09), ("i", [69, 68], 0.08), ("o", [67, 72], 0.17)), 0.17),
    "voice_talk": (speech(("o", [66, 67], 0.07), ("a", [69, 69], 0.07), ("i", [67, 66], 0.07), ("a", [68, 64], 0.14)), 0.17),
    "voice_cheer": (speech(("i", [67, 69], 0.07), ("a", [71, 75, 73], 0.22)), 0.18),
    "voice_shout": (speech(("a", [68, 72, 69], 0.14)), 0.18),
}


def play(name):
    return at_peak(*SOUNDS[name])

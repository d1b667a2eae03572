"""The tunes: loops of eight bars with four beats each."""
from dataclasses import dataclass
from typing import Callable

import numpy as np

from .instruments import RATE, air, bass, bell, drum, flute, harp, horn, pad, together, wood

LOUDNESS = 0.06
MAJOR = (0, 2, 4, 5, 7, 9, 11)
ECHOES = ((0.75, 0.2), (1.5, 0.08))  # beats later, strength


@dataclass
class Tune:
    """Notes and chords are degrees of the major scale on `key`: 1 to 7, then 8, 9, a, b, c, d above them. In `melody` and in
    the patterns a sign is half a beat; "-" holds the note and "." rests. The pattern `figure` counts the notes of the chord."""
    beats_a_minute: int
    key: int
    lead: Callable
    chords: str
    melody: str
    figure: str
    bass_line: str
    drums: str = ""  # o: the low one, x: the brush


TUNES = {
    "title": Tune(92, 62, flute, "15634145", "5--58-9a 9--75--- 6--68-ac a--97--- 8--9a-8- 5-8-a--- b-a-9-8- 9-----..",
                  "01232121", "0---0---"),
    "home": Tune(100, 65, wood, "16251645", "3.5.8.5. 6.8.a-8. 9.6.4.6. 5-7.9-.. a.9.8.5. 6.8.3-5. 6.4.6.8. 7.5.2-..",
                 ".1.2.1.2", "0-..2-..", "..x...x."),
    "battle": Tune(144, 60, horn, "64566453", "6--6a-9a 8--68-9- 9--75-79 a---6-.. d--ca-9a b--a8-6- 7-9-c-b- a---7-..",
                   "02120212", "0.00.020", "o.x.oox."),
    "run": Tune(120, 67, flute, "14151451", "1.35-35. 6-8-6-4. 5.35-31. 2--35-.. 1.35-58. 8-6-4-6. 5-7-9-7. 8---....",
                "0.120.12", "0.2.0.2.", "o.x.o.x."),
    "story": Tune(76, 65, bell, "13416425", "5---3-5- 7---5--- 6--54-6- 5------- 8---7-6- 6---4-3- 2-4-6-8- 7---5---",
                  "0.2.3.2.", "0-------"),
    "gacha": Tune(112, 69, bell, "45364511", "6.8.a-8. 7.9.5--- 5.7.a-7. 8.6.3--- 4.6.8-a. 9.7.5-7. 8-5-a-9- 8---....",
                  "01230123", "0--0--2-", "..x...xx"),
}


def note_of(tune, degree):
    octave, step = divmod(degree - 1, 7)
    return tune.key + 12 * octave + MAJOR[step]


def signs(pattern):
    """(start, sign, length), in half beats."""
    pattern = pattern.replace(" ", "")
    for start, sign in enumerate(pattern):
        if sign not in "-.":
            rest = pattern[start + 1:]
            yield start, sign, 1 + len(rest) - len(rest.lstrip("-"))


def accompaniment(tune, root, half):
    """One bar."""
    chord = [note_of(tune, root + above) - (12 if root > 2 else 0) for above in (0, 2, 4, 7)]
    entries = [(0, 0.09 * pad(note, 8.6 * half)) for note in chord[:3]]
    entries += [(start * half, 0.24 * harp(chord[int(sign)], 2 * half)) for start, sign, _ in signs(tune.figure)]
    entries += [(start * half, 0.4 * bass(chord[int(sign)] - 12, length * half)) for start, sign, length in signs(tune.bass_line)]
    entries += [(start * half, 0.6 * drum() if sign == "o" else 0.14 * air(0.07, 3500)) for start, sign, _ in signs(tune.drums)]
    return together(*entries)


def play(tune):
    half = 30 / tune.beats_a_minute
    entries = [(bar * 8 * half, accompaniment(tune, int(root), half)) for bar, root in enumerate(tune.chords)]
    entries += [(start * half, 0.7 * tune.lead(note_of(tune, int(sign, 16)), length * half)) for start, sign, length in signs(tune.melody)]
    sound, length = together(*entries), round(len(tune.chords) * 8 * half * RATE)
    # What rings beyond the end is heard at the beginning, so that the loop has no seam.
    loop = np.pad(sound, (0, -len(sound) % length)).reshape(-1, length).sum(0)
    loop = loop + sum(strength * np.roll(loop, round(beats * 2 * half * RATE)) for beats, strength in ECHOES)
    return loop * LOUDNESS / np.sqrt(np.mean(loop ** 2))

"""What all sounds are played on. A sound is an array of samples from -1 to 1; notes are MIDI numbers, 60 is the middle C."""
import numpy as np

RATE = 22050


def times(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def hertz(note):
    return 440 * 2 ** ((note - 69) / 12)


def shaped(sound, attack=0.004, release=0.03):
    """Without a click at either end."""
    t = np.arange(len(sound)) / RATE
    return sound * np.minimum(t / attack, 1) * np.minimum(t[::-1] / release, 1)


def struck(note, seconds, decay, partials):
    """`partials`: (ratio, strength); the higher ones die sooner."""
    t = times(seconds)
    return shaped(sum(strength * np.sin(2 * np.pi * hertz(note) * ratio * t) * np.exp(-t * ratio ** 0.7 / decay)
                      for ratio, strength in partials if hertz(note) * ratio < RATE * 0.4))


def bell(note, seconds=0.6):
    return struck(note, seconds + 0.15, seconds / 2.5 + 0.05, [(1, 1), (2, 0.25), (4, 0.12)])


def wood(note, seconds=0.2):
    return struck(note, min(seconds, 0.4) + 0.05, min(seconds / 3, 0.16), [(1, 1), (4, 0.25)])


def harp(note, seconds=0.5):
    return struck(note, seconds + 0.2, 0.3, [(1, 1), (2, 0.45), (3, 0.2), (4, 0.08)])


def bass(note, seconds):
    return struck(note, seconds, 0.6, [(1, 1), (2, 0.5), (3, 0.18)])


def blown(note, seconds, partials, attack):
    t = times(seconds)
    phase = 2 * np.pi * hertz(note) * t + np.minimum(t * 2, 1) * hertz(note) * 0.0007 * np.sin(2 * np.pi * 5 * t)
    sound = sum(strength * np.sin(phase * ratio) for ratio, strength in enumerate(partials, 1))
    return shaped(sound * np.exp(-t * 0.5), attack, min(seconds / 3, 0.3))


def flute(note, seconds):
    return blown(note, seconds, (0.75, 0.16, 0.06), 0.04)


def horn(note, seconds):
    return blown(note, seconds, (0.6, 0.33, 0.2, 0.09, 0.04), 0.025)


def pad(note, seconds):
    return blown(note, seconds, (0.8, 0.2), 0.3)


def glide(notes, seconds, partials=(1, 0.15)):
    """Slides through the notes."""
    t = times(seconds)
    phase = 2 * np.pi * np.cumsum(hertz(np.interp(t, np.linspace(0, seconds, len(notes)), notes))) / RATE
    return shaped(sum(strength * np.sin(phase * ratio) for ratio, strength in enumerate(partials, 1)), 0.01, seconds / 2)


def air(seconds, middle, attack=0.004):
    """Noise within an octave or so of `middle` hertz."""
    t = times(seconds)
    band = np.exp(-np.log2(np.maximum(np.fft.rfftfreq(len(t), 1 / RATE), 1) / middle) ** 2 * 1.5)
    noise = np.fft.irfft(np.fft.rfft(np.random.default_rng(middle).normal(size=len(t))) * band, len(t))
    return shaped(noise / np.abs(noise).max() * (1 - t / seconds) ** 2, attack)


def drum(seconds=0.16):
    return glide([55, 40, 34], seconds) * np.exp(-times(seconds) * 12)


def together(*entries):
    """Entries are (seconds from the start, sound)."""
    result = np.zeros(max(round(start * RATE) + len(sound) for start, sound in entries))
    for start, sound in entries:
        result[round(start * RATE):][:len(sound)] += sound
    return result


def run(instrument, notes, step, last):
    """One note after the other; the last one is held."""
    return together(*((i * step, instrument(note, last if i == len(notes) - 1 else step * 1.5)) for i, note in enumerate(notes)))


def at_peak(sound, peak):
    return sound * peak / np.abs(sound).max()

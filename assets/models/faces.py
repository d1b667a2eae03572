"""Eyes and mouths, drawn in the units of a person's head: x from its middle, y from the height of the eyes."""
import math
from dataclasses import dataclass

from PIL import Image, ImageChops, ImageDraw

from .figure import darker, lighter, spline

# Half width, bottom and top.
EYE_BOX, MOUTH_BOX = (21, -11, 15), (8, -16, -6)
INK = "#35222e"
EYE_X = 11.2


@dataclass(frozen=True)
class Face:
    iris: str
    brow: str = INK
    # "round" with lashes, "keen", "calm" (always shut), or a creature's "bead" and "fierce".
    kind: str = "round"


@dataclass(frozen=True)
class Mood:
    mouth: str
    # How far the eyes are open; or, shut, one of "down", "up" and "tight".
    lid: object = 1.0
    # Above 0 the brows' inner ends sink.
    frown: float = 0.0
    raised: float = 0.0
    blush: float = 1.0
    pupil: float = 1.0
    tear: bool = False


# A model's pictures by number: the tens are calm, hurt, in battle, happy and tired; the ones half and wholly shut.
FRAMES = {
    0: Mood("smile"), 1: Mood("", 0.5), 2: Mood("", "down"), 10: Mood("cry", "tight", -1),
    20: Mood("firm", 0.92, 0.9), 21: Mood("", 0.5, 0.9), 22: Mood("", "down", 0.9),
    30: Mood("laugh", "up", raised=1), 40: Mood("wavy", 0.55, -1),
}
# Of the standing pictures, in the order of their numbers.
EXPRESSIONS = {
    "normal": Mood("smile"), "sad": Mood("pout", 0.8, -1.3, tear=True), "angry": Mood("shout", 0.85, 1.6, pupil=0.85),
    "surprised": Mood("round", 1.08, -0.3, 2, pupil=0.7), "relaxed": Mood("smile", 0.82, -0.4),
    "smile": Mood("laugh", "up", raised=1, blush=1.3), "serious": Mood("flat", 0.85, 0.9, blush=0.4),
    "shy": Mood("wavy", 0.85, -0.9, blush=2.4), "troubled": Mood("wavy", 0.6, -1.2), "smug": Mood("smirk", 0.68, 0.7),
    "hurt": Mood("cry", "tight", -1, tear=True), "asleep": Mood("small", "down"),
}


class Canvas:
    FINE = 16

    def __init__(self, box):
        self.box = box
        self.image = Image.new("RGBA", (2 * box[0] * self.FINE, (box[2] - box[1]) * self.FINE))

    def _mask(self, points):
        mask = Image.new("L", self.image.size)
        ImageDraw.Draw(mask).polygon([((x + self.box[0]) * self.FINE, (self.box[2] - y) * self.FINE) for x, y in points], 255)
        return mask

    def fill(self, points, color, within=None, opacity=1.0):
        mask = self._mask(points)
        if within:
            mask = ImageChops.multiply(mask, self._mask(within))
        layer = Image.new("RGBA", self.image.size, color)
        layer.putalpha(mask.point([round(value * opacity) for value in range(256)]))
        self.image.alpha_composite(layer)

    def stroke(self, points, width, color=INK):
        """As with a brush: thin at both ends."""
        curve = spline(points, 20)
        upper, lower = [], []
        for i, (x, y) in enumerate(curve):
            dx, dy = curve[min(i + 1, 19)] - curve[max(i - 1, 0)]
            half = width / 2 * (0.3 + 0.7 * math.sin(math.pi * i / 19) ** 0.6) / math.hypot(dx, dy)
            upper.append((x - dy * half, y + dx * half))
            lower.append((x + dy * half, y - dx * half))
        self.fill(upper + lower[::-1], color)


def oval(x, y, across, up):
    return [(x + across * math.cos(i * math.pi / 16), y + up * math.sin(i * math.pi / 16)) for i in range(32)]


def outline(*curves):
    return [tuple(point) for curve in curves for point in spline(curve, 16)]


def draw_open_eye(canvas, face, mood, side):
    def at(*points):
        return [(side * (EYE_X + x), y) for x, y in points]

    tall = {"round": 6.6, "keen": 5.0, "bead": 6.0, "fierce": 4.4}[face.kind]
    bottom = -tall * 0.92
    top = bottom + (tall - bottom) * mood.lid
    slant = mood.frown * 0.8 + {"keen": 0.5, "fierce": 1.9}.get(face.kind, 0)
    lid = at((-5.4, top - 3.4 - slant), (-2.8, top - 0.6 - slant * 0.7), (2, top), (5.2, top - 1.6 + slant * 0.5), (6.8, top - 4 + slant))
    white = outline(lid, at((6.3, min(top - 4, -1.5)), (4.4, bottom + 0.9), (0, bottom), (-3.8, bottom + 0.8), (-5.2, min(top - 4, -2))))
    x, across, up = side * (EYE_X + 0.1), 4.5 * mood.pupil, (tall + 0.5) * mood.pupil
    if face.kind == "bead":
        across, up = 4.2, 5.8
    else:
        canvas.fill(white, "#fff6b8" if face.kind == "fierce" else "#ffffff")
    if face.kind == "fierce":
        across *= 0.62
    iris = oval(x, -0.3, across, up)
    canvas.fill(iris, darker(face.iris, 0.7), white)
    canvas.fill(oval(x, -1.2 * mood.pupil, across * 0.84, up * 0.78), darker(face.iris, 0.25), white)
    canvas.fill(oval(x, -up * 0.5, across * 0.7, up * 0.42), face.iris, white)
    canvas.fill(oval(x, -up * 0.68, across * 0.45, up * 0.2), lighter(face.iris, 0.6), white)
    canvas.fill(oval(x, 0.3, across * 0.42, up * 0.45), darker(face.iris, 0.85), white)
    canvas.fill(oval(x - 1.7, min(top - 3.2, 2.6), 1.6 * mood.pupil, 1.8 * mood.pupil), "white", white)
    canvas.fill(oval(x + 2.1 * mood.pupil, -up * 0.42, 0.7, 0.7), "white", white)
    if face.kind == "bead":
        return
    canvas.stroke(lid, 1.9 if face.kind == "round" else 1.6)
    canvas.stroke(at((0.6, bottom), (3, bottom + 0.3), (4.8, bottom + 1.3)), 0.55)
    if face.kind == "round":
        canvas.stroke(at((4.4, top - 1.4), (6.4, top - 1.2 + slant * 0.5), (8, top - 0.2 + slant * 0.5)), 1.1)


def draw_eyes(face, mood):
    canvas = Canvas(EYE_BOX)
    lid = "down" if face.kind == "calm" and not isinstance(mood.lid, str) else mood.lid
    for side in (-1, 1):
        def at(*points):
            return [(side * (EYE_X + x), y) for x, y in points]

        if face.kind != "fierce":
            for size in (1, 0.75):
                canvas.fill(oval(side * 14.6, -8, 4.4 * size, 2.2 * size), "#ff7580", opacity=min(0.16 * mood.blush, 0.5))
        if lid == "tight":
            canvas.stroke(at((5, 3), (0, 1), (-4.8, -1.4)), 1.7)
            canvas.stroke(at((5, -4), (0, -2.4), (-4.8, -1.4)), 1.5)
        elif isinstance(lid, str):
            rise = 3.8 if lid == "up" else -2.2
            canvas.stroke(at((-5.2, -2), (-2.4, -2 + rise * 0.85), (2.4, -2 + rise * 0.85), (6, -2)), 1.8)
        else:
            draw_open_eye(canvas, face, mood, side)
        if face.kind != "bead" or mood.frown:
            y = (9.4 if face.kind == "round" else 8) + mood.raised
            brow = at((-5, y - 1.7 * mood.frown), (0, y + 0.9 - 0.5 * mood.frown), (5.4, y + 0.7 * mood.frown))
            canvas.stroke(brow, 1.0 if face.kind == "round" else 1.7, face.brow)
        if mood.tear:
            canvas.fill(oval(side * (EYE_X + 5), -5.6, 1.5, 1.8), "#bfe9ff")
    return canvas.image


LINE_MOUTHS = {
    "smile": [(-3, 0.6), (-1.3, -0.6), (1.3, -0.6), (3, 0.6)], "flat": [(-2.2, -0.2), (0, 0), (2.2, -0.2)],
    "firm": [(-2.6, 0.1), (0, -0.5), (2.8, 0.5)], "pout": [(-2.4, -0.9), (0, 0.3), (2.4, -0.9)],
    "smirk": [(-2.6, -0.2), (0.6, -0.6), (3.6, 1.2)], "wavy": [(-3.2, -0.4), (-1.6, 0.4), (0, -0.4), (1.6, 0.4), (3.2, -0.4)],
}
OPEN_MOUTHS = {
    "laugh": outline([(-4, 1.4), (0, 1), (4, 1.4)], [(4, 1.4), (2.4, -2.4), (0, -3.4), (-2.4, -2.4), (-4, 1.4)]),
    "shout": outline([(-3.8, -2.4), (-2.4, 1), (0, 1.6), (2.4, 1), (3.8, -2.4)], [(3.8, -2.4), (0, -2.8), (-3.8, -2.4)]),
    "cry": oval(0, -0.6, 3, 2), "round": oval(0, -0.6, 2, 2.5), "small": oval(0, -0.4, 1.1, 1.2),
}


def draw_mouth(face, mood):
    canvas = Canvas(MOUTH_BOX)
    middle = -10.6
    if mood.mouth in LINE_MOUTHS:
        canvas.stroke([(x, y + middle) for x, y in LINE_MOUTHS[mood.mouth]], 0.85, "#7a3438")
    else:
        shape = [(x, y + middle) for x, y in OPEN_MOUTHS[mood.mouth]]
        canvas.fill([(x * 1.12, (y - middle + 0.7) * 1.18 + middle - 0.7) for x, y in shape], "#5c2530")
        canvas.fill(shape, "#a83a48")
        canvas.fill(oval(0, middle - 2.8, 3, 2), "#f58f92", shape)
    if face.kind in ("round", "keen", "calm"):
        canvas.fill(oval(0.2, -6.7, 0.55, 0.4), "#b5705c", opacity=0.7)
    return canvas.image


def add_patches(figure, eye_height, size, surface, bone="_j004"):
    """`size` is against a person's face."""
    for name, (half, bottom, top) in (("eye", EYE_BOX), ("mouth", MOUTH_BOX)):
        figure.patch(name, (half * size, eye_height + bottom * size, eye_height + top * size), surface, bone)

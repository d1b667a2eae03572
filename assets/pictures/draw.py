"""The colours and tools that all pictures are drawn with. Two pixels are one point."""
import math
import pathlib

from PIL import Image, ImageDraw, ImageFont

from palette import few_colors

ASSETS = pathlib.Path(__file__).resolve().parents[1]
FONT = "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf"
# Drawn larger and shrunk, for smooth edges.
FINE = 4

INK = "#243040"
CREAM, BLUE, ORANGE, GREY = "#fbf7ec", "#2d6f9f", "#f59b2f", "#7f93a6"
ELEMENTS = {"red": "#d8432f", "blue": "#3b82c4", "green": "#4a9e5c", "yellow": "#d9a21b", "purple": "#8a5bb5", "empty": "#8b98a5"}
RANKS = {"g": "#8b98a5", "f": "#7f93a6", "e": "#4a9e5c", "d": "#3b82c4", "c": "#2d6f9f", "b": "#8a5bb5", "a": "#d8432f",
         "s": "#f59b2f", "ss": "#e85d8a"}


def save(image, path):
    file = ASSETS / path
    file.parent.mkdir(parents=True, exist_ok=True)
    few_colors(image).save(file, optimize=True)


def plate(path, width, height, color, radius, rim=None, shade=None):
    """A rounded plate with a rim; `shade` darkens its lower edge, as of a button that can be pressed."""
    image = Image.new("RGBA", (width * FINE, height * FINE))
    draw = ImageDraw.Draw(image)

    def box(inset, lift, fill):
        inset, lift = inset * FINE, lift * FINE
        corners = (inset, inset, width * FINE - 1 - inset, height * FINE - 1 - inset - lift)
        draw.rounded_rectangle(corners, radius * FINE - inset, fill=fill)

    box(0, 0, rim or color)
    if shade:
        box(4, 0, shade)
        box(4, 6, color)
    elif rim:
        box(4, 0, color)
    save(image.resize((width, height), Image.LANCZOS), path)


def caption(path, text, size=30):
    font = ImageFont.truetype(FONT, size)
    left, top, right, bottom = font.getbbox(text, stroke_width=3)
    image = Image.new("RGBA", (right - left + 2 & ~1, bottom - top + 2 & ~1))
    ImageDraw.Draw(image).text((-left, -top), text, "white", font, stroke_width=3, stroke_fill=INK)
    save(image, path)


def dark_caption(path, text, size=30):
    """For a light ground."""
    font = ImageFont.truetype(FONT, size)
    left, top, right, bottom = font.getbbox(text)
    image = Image.new("RGBA", (right - left + 2 & ~1, bottom - top + 2 & ~1))
    ImageDraw.Draw(image).text((-left, -top), text, INK, font)
    save(image, path)


def stripes(width, height, light, dark, step=64):
    image = Image.new("RGB", (width, height), light)
    draw = ImageDraw.Draw(image)
    for x in range(-height, width, 2 * step):
        draw.polygon([(x, height), (x + step, height), (x + step + height, 0), (x + height, 0)], fill=dark)
    return image


def shape(path, width, height, draw_on):
    """`draw_on` draws with coordinates from 0 to width and height."""
    image = Image.new("RGBA", (width * FINE, height * FINE))
    draw_on(Fine(ImageDraw.Draw(image)))
    save(image.resize((width, height), Image.LANCZOS), path)


class Fine:
    """Draws in pixels of the result."""

    def __init__(self, draw):
        self.draw = draw

    def text(self, x, y, text, size, fill="white"):
        font = ImageFont.truetype(FONT, size * FINE)
        self.draw.text((x * FINE, y * FINE), text, fill, font, "mm", stroke_width=2 * FINE, stroke_fill=INK)

    def dark_text(self, x, y, text, size, fill=INK):
        self.draw.text((x * FINE, y * FINE), text, fill, ImageFont.truetype(FONT, size * FINE), "mm")

    def disc(self, x, y, radius, fill, rim=None, width=0):
        corners = [v * FINE for v in (x - radius, y - radius, x + radius, y + radius)]
        self.draw.ellipse(corners, fill, rim, int(width * FINE))

    def polygon(self, points, fill, rim=None, width=0):
        self.draw.polygon([(x * FINE, y * FINE) for x, y in points], fill, rim, int(width * FINE))

    def line(self, points, color, width):
        self.draw.line([(x * FINE, y * FINE) for x, y in points], color, int(width * FINE), "curve")

    def box(self, corners, radius, fill, rim=None, width=0):
        self.draw.rounded_rectangle([v * FINE for v in corners], radius * FINE, fill, rim, int(width * FINE))


def gauge(path, suffixes, width, height, color):
    """The groove of a gauge and what fills it."""
    back, bar = (path.format(suffix) for suffix in suffixes)
    plate(back, width, height, "#1d4a6d", height // 2, rim=INK)
    shape(bar, width, height, lambda draw: draw.box((4, 4, width - 5, height - 5), height // 2 - 4, color))


def star_points(x, y, radius):
    """The ten corners, from the top on."""
    rays = [(radius if i % 2 == 0 else radius * 0.5, math.radians(i * 36 - 90)) for i in range(10)]
    return [(x + ray * math.cos(angle), y + ray * math.sin(angle)) for ray, angle in rays]


def star(path, side, color, shine=None):
    """`shine` colours the right half. The rim is wide enough for a small star on a ground of its own colour."""
    rim = max(2.6, side / 14)

    def draw_on(draw):
        points = star_points(side / 2, side * 0.54, (side - rim) / 2)
        draw.polygon(points, color)
        if shine:
            draw.polygon([points[0], *points[1:6]], shine)
        draw.line(points + points[:2], INK, rim)

    shape(path, side, side, draw_on)


def rank(path, text, color):
    def draw_on(draw):
        draw.disc(28, 28, 27, color, INK, 3)
        draw.disc(28, 28, 22, None, "white", 2)
        draw.text(28, 27, text, 30 if len(text) == 1 else 24)

    shape(path, 56, 56, draw_on)

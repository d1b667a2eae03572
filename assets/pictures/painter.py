"""A painter for landscapes and icons, and the things that stand in them. It counts in points from the upper left."""
import math
import random

from PIL import Image, ImageChops, ImageColor, ImageDraw, ImageFilter, ImageFont

from draw import INK, save, star_points

ROUND_FONT = "/usr/share/fonts/truetype/nanum/NanumSquareRoundB.ttf"
GOLD = "#ffd45e"


def mix(first, second, share):
    return tuple(round(a + (b - a) * share) for a, b in zip(rgb(first), rgb(second)))


def rgb(color):
    return ImageColor.getrgb(color)[:3] if isinstance(color, str) else color[:3]


def darker(color, share=0.25):
    return mix(color, "#1a1633", share)


def lighter(color, share=0.3):
    return mix(color, "white", share)


class Painter:
    FINE = 6  # pixels to a point while painting; two remain

    def __init__(self, width, height, wings=0):
        """A wide screen shows `wings` more on each side: at places below 0 and above the width."""
        self.width, self.height, self.wings = width, height, wings
        self.image = Image.new("RGBA", ((width + 2 * wings) * self.FINE, height * self.FINE))
        self.pen = ImageDraw.Draw(self.image)
        self.random = random.Random(width * height)

    def _fine(self, points):
        return [((x + self.wings) * self.FINE, y * self.FINE) for x, y in points]

    def polygon(self, points, fill, rim=0):
        self.pen.polygon(self._fine(points), fill)
        if rim:
            self.line(points + points[:2], INK, rim)

    def line(self, points, color, width):
        self.pen.line(self._fine(points), color, round(width * self.FINE), "curve")

    def oval(self, x, y, rx, ry, fill, rim=0, rim_color=INK):
        self.pen.ellipse(self._fine([(x - rx, y - ry), (x + rx, y + ry)]), fill, rim_color if rim else None, round(rim * self.FINE))

    def disc(self, x, y, radius, fill, rim=0, rim_color=INK):
        self.oval(x, y, radius, radius, fill, rim, rim_color)

    def box(self, left, top, right, bottom, fill, radius=0, rim=0, rim_color=INK):
        corners = [round(v) for point in self._fine([(left, top), (right, bottom)]) for v in point]
        self.pen.rounded_rectangle(corners, round(radius * self.FINE), fill, rim_color if rim else None, round(rim * self.FINE))

    def star(self, x, y, radius, fill, rim=0):
        self.polygon(star_points(x, y, radius), fill, rim)

    def sparkle(self, x, y, radius, fill="white"):
        rays = [(radius if i % 2 == 0 else radius / 4, math.radians(i * 45)) for i in range(8)]
        self.polygon([(x + ray * math.cos(angle), y + ray * math.sin(angle)) for ray, angle in rays], fill)

    def text(self, x, y, text, size, fill="white", rim=1.6, rim_color=INK, anchor="mm"):
        font = ImageFont.truetype(ROUND_FONT, round(size * self.FINE))
        self.pen.text(self._fine([(x, y)])[0], text, fill, font, anchor, align="center", spacing=3 * self.FINE,
                      stroke_width=round(rim * self.FINE), stroke_fill=rim_color)

    def gradient(self, top, bottom, *colors):
        rows = range(round(top * self.FINE), round(bottom * self.FINE))
        for number, y in enumerate(rows):
            place = number / len(rows) * (len(colors) - 1)
            self.pen.line((0, y, self.image.width, y), mix(colors[int(place)], colors[int(place) + 1], place % 1))

    def glow(self, x, y, radius, color, strength=160):
        small = Image.new("L", (self.width + 2 * self.wings, self.height))
        x += self.wings
        ImageDraw.Draw(small).ellipse((x - radius, y - radius, x + radius, y + radius), strength)
        light = Image.new("RGBA", self.image.size, color)
        light.putalpha(small.filter(ImageFilter.GaussianBlur(radius / 2.5)).resize(self.image.size, Image.BILINEAR))
        self.image.alpha_composite(light)

    def fade(self):
        """Makes soft light of what was painted in one colour, which goes out towards the rim."""
        # This gradient has 181 where it meets the middle of an edge.
        light = Image.radial_gradient("L").resize(self.image.size).point(lambda distance: max(0, min(255, (181 - distance) * 2)))
        soft = self.image.getchannel("A").filter(ImageFilter.GaussianBlur(self.FINE * 0.6))
        self.image = Image.new("RGBA", self.image.size, self.image.getpixel((self.image.width // 2, self.image.height // 2)))
        self.image.putalpha(ImageChops.multiply(soft, light))

    def round_off(self, radius, rim=2, rim_color=INK):
        """Cuts all that was painted to a rounded plate."""
        mask = Image.new("L", self.image.size)
        ImageDraw.Draw(mask).rounded_rectangle((0, 0, mask.width - 1, mask.height - 1), radius * self.FINE, 255)
        self.image.putalpha(mask)
        self.box(0, 0, self.width - 0.1, self.height - 0.1, None, radius, rim, rim_color)

    def result(self):
        return self.image.resize(((self.width + 2 * self.wings) * 2, self.height * 2), Image.LANCZOS)

    def save(self, path):
        save(self.result(), path)

    # Things. Those that stand are placed by the middle of their foot.

    def hills(self, y, height, color, length=90, shift=0):
        ridge = [(x, y - height * (math.sin((x + shift) / length * 2) + math.sin((x + shift) / length * 3.3) / 3))
                 for x in range(-self.wings, self.width + self.wings + 4, 3)]
        self.polygon(ridge + [(self.width + self.wings, self.height), (-self.wings, self.height)], color)

    def mountain(self, x, y, width, height, color, cap=None):
        top = (x, y - height)
        self.polygon([(x - width, y), top, (x + width, y)], color)
        self.polygon([top, (x + width, y), (x + width * 0.2, y), (x + width * 0.02, y - height * 0.5)], darker(color, 0.12))
        if cap:
            edge = [(0.28, 0.72), (0.14, 0.77), (0.04, 0.68), (-0.1, 0.78), (-0.28, 0.72)]
            self.polygon([top] + [(x + dx * width, y - dy * height) for dx, dy in edge], cap)

    def cloud(self, x, y, size, color="white"):
        for dx, dy, radius in ((-1, 0.2, 0.5), (-0.35, -0.15, 0.75), (0.45, 0, 0.62), (1.1, 0.28, 0.42)):
            self.disc(x + dx * size, y + dy * size, radius * size, color)
        self.box(x - size, y + 0.2 * size, x + 1.1 * size, y + 0.7 * size, color)

    def pine(self, x, y, height, color="#2f8058"):
        self.box(x - height * 0.05, y - height * 0.2, x + height * 0.05, y, "#6b4a33")
        for tier in range(3):
            base, half = y - height * (0.14 + 0.24 * tier), height * (0.3 - 0.07 * tier)
            tip = (x, base - height * 0.4)
            self.polygon([(x - half, base), tip, (x + half, base)], lighter(color, 0.08 * tier))
            self.polygon([(x + half * 0.2, base), tip, (x + half, base)], darker(color, 0.16))

    def tree(self, x, y, height, color):
        self.polygon([(x - height * 0.08, y), (x - height * 0.03, y - height * 0.6), (x + height * 0.04, y - height * 0.6),
                      (x + height * 0.08, y)], "#6b4a33")
        puffs = ((-0.24, 0.55, 0.21), (0.24, 0.56, 0.22), (0, 0.58, 0.2), (-0.12, 0.77, 0.22), (0.14, 0.78, 0.21))
        for shade, lift, share in ((darker(color, 0.16), 0, 1), (color, 0.04, 0.88), (lighter(color, 0.35), 0.11, 0.36)):
            for dx, dy, radius in puffs:
                self.disc(x + (dx - lift / 2) * height, y - (dy + lift) * height, radius * height * share, shade)

    def roof(self, x, y, half, height, color):
        """With eaves that curve up."""
        slope = [(half * (0.45 + 0.55 * t ** 1.8), -height * (1 - t) - height * 0.22 * t ** 6) for t in (i / 10 for i in range(11))]
        slope.append((half * 0.84, height * 0.1))
        self.polygon([(x + dx, y + dy) for dx, dy in slope] + [(x - dx, y + dy) for dx, dy in reversed(slope)], color, 1)
        for rib in range(-4, 5):
            self.line([(x + rib * half * 0.1, y - height + 1), (x + rib * half * 0.18, y)], lighter(color, 0.18), 0.8)
        self.box(x - half * 0.5, y - height - 2, x + half * 0.5, y - height + 1.5, GOLD, 1.5, 0.8)

    def hall(self, x, y, half, height, wall, pillar, roof, window="#ffe9a8"):
        self.box(x - half, y - height, x + half, y, wall, 0, 1)
        for bay in (-1, 0, 1):
            middle = x + bay * half * 0.64
            self.box(middle - half * 0.2, y - height * 0.72, middle + half * 0.2, y - (height * 0.25 if bay else 0), window, 0, 0.8)
            self.line([(middle, y - height * 0.72), (middle, y - (height * 0.25 if bay else 0))], darker(pillar), 0.7)
        for place in (-0.96, -0.32, 0.32, 0.96):
            self.box(x + place * half - 1.8, y - height, x + place * half + 1.8, y, pillar, 0, 0.6)
        self.roof(x, y - height + 1, half * 1.45, height * 0.62, roof)

    def lantern(self, x, y, size, color="#f2683c"):
        self.line([(x, y - size * 2), (x, y + size * 1.7)], GOLD, size / 6)
        self.oval(x, y, size * 0.85, size, color, size / 9)
        self.oval(x, y, size * 0.4, size * 0.86, lighter(color, 0.45))
        for side in (-1, 1):
            self.box(x - size * 0.4, y + side * size - size * 0.14, x + size * 0.4, y + side * size + size * 0.14, INK)

    def flag(self, x, y, height, color):
        self.line([(x, y), (x, y - height)], "#6b4a33", 1.4)
        self.polygon([(x, y - height), (x + height * 0.42, y - height * 0.86), (x, y - height * 0.68)], color, 0.7)

    def crystal(self, x, y, size, color):
        left, right, tip = (x - size * 0.36, y - size * 0.62), (x + size * 0.36, y - size * 0.62), (x, y - size)
        self.polygon([(x, y), left, tip, right], color, size / 22)
        self.polygon([(x - size * 0.03, y - size * 0.12), (left[0] + size * 0.07, left[1]), (x - size * 0.03, tip[1] + size * 0.09)],
                     lighter(color, 0.55))

    def present(self, x, y, color):
        """By its middle."""
        self.box(x - 11, y - 8, x + 11, y + 10, color, 2, 1)
        self.box(x - 2.5, y - 8, x + 2.5, y + 10, GOLD, 0, 0.8)
        for dx in (-4, 4):
            self.oval(x + dx, y - 10, 4.4, 3, GOLD, 0.8)

    def rainbow(self, x, y, radius, band, sky=None):
        for number, color in enumerate(("#ff8a8a", "#ffc078", "#fff08a", "#9be59b", "#8ccfff", "#c0a2ff")):
            r = radius - number * band
            self.pen.arc(self._fine([(x - r, y - r), (x + r, y + r)]), 180, 360, mix(color, sky, 0.4) if sky else color,
                         round((band + 0.3) * self.FINE))

    def island(self, x, y, half, grass, rock):
        """A floating piece of land; `y` is the middle of its top."""
        under = [(-1, 0), (-0.9, 0.22), (-0.68, 0.27), (-0.55, 0.43), (-0.3, 0.41), (-0.05, 0.56), (0.2, 0.43), (0.45, 0.46),
                 (0.62, 0.3), (0.88, 0.23), (1, 0)]
        points = [(x + dx * half, y + dy * half) for dx, dy in under]
        self.polygon(points, rock, 1.2)
        for index in (1, 3, 5, 7):
            self.polygon([points[index], points[index + 1], (points[index + 1][0] - 4, y)], darker(rock, 0.2))
        self.oval(x, y + 3, half + 1, half * 0.21, darker(grass, 0.2), 1.2)
        self.oval(x, y, half, half * 0.2, grass)

    def scatter(self, count, top, bottom, paint):
        for _ in range(count):
            paint(self.random.uniform(0, self.width), self.random.uniform(top, bottom))

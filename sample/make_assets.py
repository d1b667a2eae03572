#!/usr/bin/env python3
"""Draws the banners that the sample world's game server offers for download. Needs python3-pil and fonts-nanum."""
import json
from pathlib import Path

from PIL import Image, ImageDraw, ImageFont

HOME = Path(__file__).resolve().parent
FONT = "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf"
WIDTH, HEIGHT, FINE = 600, 144, 3  # drawn larger and shrunk, for smooth edges
COLORS = [("#c2462f", "#f2a541"), ("#2b3f8c", "#7fb4e8"), ("#2f7d5b", "#a8d08d"), ("#5b2f7d", "#c79be0"), ("#8c5a2b", "#f0cf7a"),
          ("#2f6d7d", "#9bd6d2")]


def draw(path, text, dark, light):
    image = Image.new("RGB", (WIDTH * FINE, HEIGHT * FINE), dark)
    pen = ImageDraw.Draw(image)
    for number in range(7):  # lanterns, smaller towards the left
        x, radius = (WIDTH - 30 - 70 * number) * FINE, (34 - 4 * number) * FINE
        y = (50 + 20 * (number % 2)) * FINE
        pen.line((x, 0, x, y), light, FINE * 2)
        pen.ellipse((x - radius, y - radius, x + radius, y + radius), light)
    image = image.resize((WIDTH, HEIGHT), Image.LANCZOS)
    ImageDraw.Draw(image).text(
        (24, HEIGHT - 24), text, "white", ImageFont.truetype(FONT, 42), "ls", stroke_width=4, stroke_fill=dark
    )
    path.parent.mkdir(parents=True, exist_ok=True)
    image.quantize(64).save(path, optimize=True)


tables = {name: json.loads((HOME / f"tables/{name}.json").read_text("utf-8")) for name in ("mBanner", "mEvent", "mEventBanner")}
titles = {row["eventId"]: row["eventTitle"] for row in tables["mEvent"]}
images = {row["bannerId"]: row["bannerImagePath"] for row in tables["mBanner"]}
for row, colors in zip(tables["mEventBanner"], COLORS):
    draw(HOME / "assets" / images[row["bannerId"]], titles[row["eventId"]], *colors)

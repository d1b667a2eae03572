#!/usr/bin/python3
"""Plays some tours and puts a picture of each into the README's row. Options go on to ./run. Needs python3-pil."""

import subprocess
import sys
from pathlib import Path

from PIL import Image

HOME = Path(__file__).resolve().parent.parent
SHOTS = {"title-movie": "small", "home": "home", "produce": "hub", "quest": "open", "battle": "third"}
WIDTH, HEIGHT, GAP = 192, 341, 6

row = Image.new("RGB", (len(SHOTS) * (WIDTH + GAP) - GAP, HEIGHT), "white")
for place, (tour, shot) in enumerate(SHOTS.items()):
    subprocess.run([HOME / "run", "--offscreen", "--tour", tour, *sys.argv[1:]], check=True)
    picture = Image.open(HOME / "build/tours" / tour / f"{shot}.png").convert("RGB")
    row.paste(picture.resize((WIDTH, HEIGHT), Image.LANCZOS), (place * (WIDTH + GAP), 0))
row.save(HOME / "docs/screens.jpg", quality=88, subsampling=0, optimize=True)

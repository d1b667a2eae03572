#!/usr/bin/python3
"""Draws the pictures of the features that are named, or of all: `make_pictures.py home shop`. A feature is a file in
pictures/. Run it after a change there and commit the results. Needs python3-pil and fonts-nanum."""
import os
import pathlib
import runpy
import sys

FOLDER = pathlib.Path(__file__).resolve().parent / "pictures"
FEATURES = sorted(file.stem for file in FOLDER.glob("*.py") if file.stem != "draw")

# For pictures as small as these, threads cost more than they bring.
os.environ.setdefault("OMP_NUM_THREADS", "1")
sys.path.insert(0, str(FOLDER))
for feature in sys.argv[1:] or FEATURES:
    if feature not in FEATURES:
        sys.exit(f"No such feature: {feature}. There are: {', '.join(FEATURES)}")
    try:
        runpy.run_path(str(FOLDER / f"{feature}.py"), run_name="__main__")
    except ModuleNotFoundError as error:
        sys.exit(f"make_pictures: {error}. Install python3-pil, and run this with /usr/bin/python3")

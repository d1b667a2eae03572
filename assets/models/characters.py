"""A model with its faces for each character of the sample tables, and for the kegare."""
from PIL import Image

from . import cast
from .faces import FRAMES, draw_eyes, draw_mouth
from .figure import write_image
from .files import link
from .people import Person
from .props import model_path

EYE_SIZE, MOUTH_SIZE = (128, 128), (64, 32)
AURA_RARITY = 5


def write_face(stem, face, frames, written):
    """`written` knows the pictures so far, of which many serve several characters."""
    for number in frames:
        mood = FRAMES[number]
        pictures = {"eye": draw_eyes(face, mood).resize(EYE_SIZE, Image.LANCZOS)}
        if mood.mouth:
            pictures["mouth"] = draw_mouth(face, mood).resize(MOUTH_SIZE, Image.LANCZOS)
        for kind, picture in pictures.items():
            path = f"{stem}_{kind}.{number:03}.png"
            first = written.setdefault(picture.tobytes(), path)
            if first == path:
                write_image(path, picture, 48)
            else:
                link(path, first)


def write_character(code, look, frames, written):
    figure = look.figure()
    if isinstance(look, Person):
        held = {"weaponR": look.right, "weaponL": look.left, "weaponWin": look.trophy}
        figure.properties += [(key, model_path(prop)) for key, prop in held.items() if prop]
        figure.properties.append(("shadowScale", round(0.62 * look.size, 2)))
    figure.write(model_path(code))
    write_face(model_path(code).removesuffix(".c3b"), look.face, frames, written)


def make():
    written = {}
    for row in cast.characters():
        code = cast.code_of(row["characterId"])
        write_character(code, cast.look_of(row), FRAMES, written)
        if row["rarityType"] >= AURA_RARITY:
            link(f"3d/bishamon/bmsln/ef_aura_{code}.bmb", "3d/bishamon/bmsln/ef_aura_sp01.bmb")
    write_character("mt000000", cast.KEGARE, [0], written)

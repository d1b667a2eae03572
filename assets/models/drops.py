"""What falls out of beaten enemies. Each stands on y = 0."""
from .files import Gltf, write_png
from .shapes import Shape


def no_bones(_):
    return ()


def shaded(_, part):
    return (0.1 + 0.8 * part, 0.5)


def coin(shape):
    rings = [(-3, 0), (-3, 16), (-5, 18), (-5, 24), (5, 24), (5, 18), (3, 16), (3, 0)]
    shape.loft([((0, 24, z), (r, 0, 0), (0, r, 0), ()) for z, r in rings], lambda _, part: (0.1 + 1.6 * abs(part - 0.5), 0.5), 14)


def turned(profile, sides):
    return lambda shape: shape.loft([((0, y, 0), (r, 0, 0), (0, 0, -r), ()) for y, r in profile], shaded, sides)


# Code: its shape, its dark and its light colour.
DROPS = {
    "gm007001": (turned([(0, 0), (3, 14), (14, 21), (28, 17), (42, 7), (56, 0)], 10), (40, 150, 90), (170, 240, 130)),  # energy
    "gm008001": (coin, (196, 130, 20), (240, 200, 70)),
    "gm009001": (turned([(0, 0), (30, 26), (44, 15), (44.1, 0)], 6), (200, 50, 110), (255, 170, 205)),  # a gem
    "gm010001": (lambda shape: shape.ball((0, 22, 0), (22, 22, 22), shaded, no_bones, 12, 7), (40, 100, 200), (150, 215, 255)),  # strength
}


def make():
    for code, (build, dark, light) in DROPS.items():
        shape, file, folder = Shape(), Gltf(), f"3d/models/chara/{code}/"
        build(shape)
        file.node("drop", mesh=file.mesh(shape, file.material("drop_mt", code + ".png")))
        file.write(f"{folder}{code}.c3b")
        write_png(f"{folder}{code}.png", 8, 2, lambda x, _: (*(a + (b - a) * x / 7 for a, b in zip(dark, light)), 255))

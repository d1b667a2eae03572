"""The arena's background."""
import math

from .files import Gltf, write_png
from .shapes import Shape


def make():
    """A meadow with trees and hills under a friendly sky."""
    folder = "3d/models/bg/bg_arn01/"
    file = Gltf()

    def add_mesh(name, shape, picture):
        file.node(name, mesh=file.mesh(shape, file.material(name + "_mt", picture)))

    def disc(radii, height, coordinate):
        shape = Shape()
        rows = []
        for r in radii:
            row = []
            for k in range(33):
                angle = -2 * math.pi * k / 32
                place = (r * math.cos(angle), height(r, k % 32), r * math.sin(angle))
                row.append(shape.point(place, coordinate(place, r, k)))
            rows.append(row)
        shape.grid(rows)
        return shape

    add_mesh("ground", disc([0.1, 300, 900, 2600], lambda *_: 0, lambda p, *_: (p[0] / 400, p[2] / 400)), "grass.png")
    add_mesh("hills", disc([1900, 2300, 2900], lambda r, k: [-5, 260 + 150 * math.sin(k * 2.1) + 70 * math.sin(k * 5.3), -5][(r > 1900) + (r > 2300)],
                           lambda p, r, _: (0.5, 0.55 if r == 2300 else 0.9)), "sky.png")
    sky = Shape()
    sky.grid([[sky.point((9000 * math.cos(a) * math.sin(b), 9000 * math.sin(a) - 300, 9000 * math.cos(a) * math.cos(b)), (0.5, 0.48 * (1 - a / 1.57)))
               for b in [-2 * math.pi * k / 24 for k in range(25)]] for a in [i * 1.57 / 8 for i in range(9)]])
    add_mesh("sky_NOFOG", sky, "sky.png")
    trees = Shape()
    for i in range(26):
        angle, away, size = i * 2.4, 720 + 137 * i % 900, 0.8 + 0.13 * (i * 7 % 6)
        x, z = away * math.sin(angle), away * math.cos(angle)
        trees.tube([(x, y * size, z) for y in (0, 1, 90, 91)], [0, 16 * size, 12 * size, 0], lambda *_: (0.1, 0.5), lambda _: (), 7)
        trees.ball((x, 150 * size, z), (70 * size, 85 * size, 70 * size), lambda p, part: (0.4 + 0.5 * part, 0.5), lambda _: (), 10, 6)
    add_mesh("trees", trees, "trees.png")
    file.write(folder + "bg_arn01_01.c3b")

    def grass(x, y):
        blade = (x * 13 + y * 7 + x * y) % 11
        tile = 6 if (x < 32) == (y < 32) else 0
        return (126 + tile + blade, 186 + tile + blade, 98 + tile, 255)

    def heaven(x, y):
        if y >= 32:
            t = (y - 32) / 31
            return (118 + 10 * t, 176 - 8 * t, 140 - 46 * t, 255)
        return (96 + 4.6 * y, 168 + 2.4 * y, 236 + 0.4 * y, 255)

    write_png(folder + "grass.png", 64, 64, grass)
    write_png(folder + "sky.png", 4, 64, heaven)
    write_png(folder + "trees.png", 64, 4, lambda x, y: (134, 98, 70, 255) if x < 16 else (70 + x, 134 + x, 84, 255))

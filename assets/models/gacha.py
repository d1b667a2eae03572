"""The altar at which characters are drawn, its cameras, and the stones that a second copy leaves."""
import math
import random

from .figure import Figure, bands, darker, fade, lighter
from .files import Gltf, link, write_camera
from .props import GOLD, model_path
from .vectors import quaternion

STONES = {"gm011001": "#6fcf7c", "gm012001": "#5fb4e8", "gm013001": "#ffc63c", "gm014001": "#f06ab0"}
# The game puts a stone below the floor, close before the camera.
STONE_HEIGHT = 108
# Name: the camera's way, what it looks at, its field of view, seconds.
CAMERAS = {
    "camera_idle_test": ((0, 110, 520), (0, 110, 520), (0, 85, 0), 45, 1),
    "camera_zoom_test": ((0, 110, 520), (0, 150, 60), (0, 190, -300), 45, 0.8),
    "gach_camera_start": ((-170, 320, 480), (60, 70, 330), (0, 50, 0), 45, 1),
    "gach_camera_end": ((60, 70, 330), (0, 105, 480), (0, 80, 0), 42, 0.32),
    "gach_camera_loop": ((0, 105, 480), (0, 105, 480), (0, 80, 0), 42, 3),
}


def crystal(figure, at, size, color):
    profile = [(size, 0.2), (size * 0.35, size * 0.5), (-size * 0.3, size * 0.45), (-size, 0.2)]
    figure.lathe(profile, fade(lighter(color, 0.7), color, darker(color)), at=at, sides=6)


def altar():
    figure, chance = Figure(), random.Random(1)
    figure.ball((0, 300, -760), (2400, 900, 20), fade("#141238", "#1c1a50", "#4a3890", "#e88ab0", "#ffd0a0", "#ffd0a0"), sides=32, square=0.4)
    figure.lathe([(-24, 1), (-24, 400), (-25, 900)], fade("#7a68c0", "#443c88", "#302868"), sides=32)
    for top, radius in ((-12, 170), (0, 125)):
        rings = [(top, radius * share) for share in (0.01, 0.3, 0.6, 0.66, 0.72, 0.9, 1)] + [(top - 12, radius)]
        figure.lathe(rings, bands("#fff6dc", 0.3, GOLD, 0.45, "#c9c4f2", 0.72, GOLD, 0.86, "#6f68a0"), sides=32)
    for side in (-1, 1):
        for x, z, color in ((135, -120, "#8ccfff"), (190, -380, "#ff9ec4")):
            figure.lathe([(150, 24), (138, 24), (134, 15), (0, 17), (-24, 26)], bands(GOLD, 0.3, "#dcd8f8", 0.8, "#8f88c8"), at=(side * x, 0, z))
            crystal(figure, (side * x, 200, z), 36, color)
    for radius, thickness in ((150, 6), (128, 2)):
        figure.hoop((0, 150, -300), radius, thickness, GOLD, turn=(90, 0, 0), rings=41)
    for ray in range(12):
        crystal(figure, (178 * math.sin(ray * math.pi / 6), 150 + 178 * math.cos(ray * math.pi / 6), -300), 12, GOLD)
    for _ in range(90):
        figure.ball((chance.uniform(-600, 600), chance.uniform(160, 720), -700), (chance.uniform(1.5, 4),) * 3, "#fff6dc", sides=4)
    return figure


def make():
    altar().write("3d/models/bg/bg_gacha/bg_gacha.c3b")
    link("3d/sceneconfig/GachaResultSingle.bin", "3d/sceneconfig/Default.bin")
    for name, shot in CAMERAS.items():
        write_camera(f"3d/camera/{name}.c3b", *shot)
    for code, color in STONES.items():
        stone, idle = Figure(), Gltf()
        crystal(stone, (0, STONE_HEIGHT, 0), 20, color)
        stone.write(model_path(code))
        idle.motion(4, {(idle.node("body"), "rotation"): [quaternion(0, 360 * i / 16, 0) for i in range(17)]})
        idle.write(f"3d/anim/misc/{code}_idle.c3b")

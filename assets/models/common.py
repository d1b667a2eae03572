"""Plain pictures that models fall back on, and their shadow."""
import math

from .files import write_png
from .vectors import ease


def make():
    write_png("2d/common/ui_dummy.png", 2, 2, lambda *_: (0, 0, 0, 0))
    write_png("2d/common/white_dummy.png", 2, 2, lambda *_: (255, 255, 255, 255))
    write_png("3d/common/shadow.png", 64, 64, lambda x, y: (0, 0, 0, 110 * ease(1.05 - math.hypot(x - 31.5, y - 31.5) / 32, 0, 0.5)))

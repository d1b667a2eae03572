"""The tower's backgrounds: the lake below its map, and the halls of its battles. They lie with the sample's server as a
package, which the game downloads when the tower is first entered."""
import random

from .battlefields import LANDS, WOOD, Land, crystal, pillar, rock, spire, write_battlefield, write_pictures
from .files import Gltf, link, write
from .shapes import Shape

FOLDER = "../../../../sample/assets/3d/models/bg/bg_spc01"  # from that of the backgrounds
NIGHT = ((120, 110, 190), (20, 22, 64))
# The camera flies along z above this line, and looks down.
FLIGHT_X, FLIGHT_START, FLIGHT_END = 141, 15200, 7600
LAKE = Land((40, 52, 112), (170, 214, 255), (
    NIGHT, ((44, 46, 104), (86, 84, 156)), NIGHT, NIGHT, WOOD,
    ((52, 56, 112), (176, 182, 226)), ((70, 130, 226), (196, 244, 255)), ((62, 68, 132), (150, 160, 212))),
    ((crystal, crystal, rock), (spire,)))


def write_lake(path):
    dice, water, shores, file = random.Random(1), Shape(), Shape(), Gltf()
    water.grid([[water.point((x, 0, z), (x / 420, z / 420)) for x in (FLIGHT_X + 900, FLIGHT_X - 900)] for z in (FLIGHT_END, FLIGHT_START)])
    for step, z in enumerate(range(FLIGHT_END, FLIGHT_START, 190)):
        side = 1 if step % 2 else -1
        thing = pillar if step % 5 == 0 else dice.choice((crystal, crystal, rock))
        thing(shores, FLIGHT_X + side * dice.uniform(200, 250), z, dice.uniform(0.7, 1.2))
    for mesh, shape, picture in (("water", water, "ground.png"), ("shores", shores, "palette.png")):
        file.node(mesh + "_NOFOG", mesh=file.mesh(shape, file.material(mesh + "_mt", picture), normals=False))
    file.write(f"3d/models/bg/{path}.c3b")


def make():
    LANDS["lake"] = LAKE
    write(f"3d/models/bg/{FOLDER}/.package", b"")
    write_pictures(FOLDER, "lake")
    write_lake(f"{FOLDER}/bg_spc01_home")
    hall = (FOLDER + "/bg_spc01_wave{:02}_01").format
    write_battlefield(hall(1), "lake", 1, paved=True)
    for wave in (2, 3):
        link(f"3d/models/bg/{hall(wave)}.c3b", f"3d/models/bg/{hall(1)}.c3b")

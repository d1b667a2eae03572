"""Where fighters stand, and the cameras that watch them."""
from .files import Gltf, write_camera
from .vectors import quaternion


PARTY_Z, ENEMY_Z = 320, -360
# Between neighbours, by their number. The enemies are farther from the camera, so they need more.
PARTY_GAPS = {1: 0, 2: 170, 3: 160, 4: 132, 5: 108}
ENEMY_GAPS = {1: 0, 2: 230, 3: 220, 4: 180, 5: 146}


def write_location(name, enemy_place, fly_in):
    """Places for one to five fighters a side, facing each other, seen over the players' shoulders. The enemies count from the
    left, the party from the right."""
    file = Gltf()
    root = file.node("loc_root")
    for count in range(1, 6):
        for k in range(count):
            across = k - (count - 1) / 2
            party = (-across * PARTY_GAPS[count], 0, PARTY_Z + 12 * abs(across) - 12)
            file.node(f"p{count}_{k + 1}", root, party, rotation=quaternion(0, 180, 0))
            file.node(f"e{count}_{k + 1}", root, enemy_place(across, count))
    file.write(f"3d/loc/{name}.c3b")
    write_camera(f"3d/loc/{name}_cam.c3b", fly_in, (0, 800, 1750), (0, 0, 190), 36, 0.8)


def in_a_row(across, count):
    return (across * ENEMY_GAPS[count], 0, ENEMY_Z + (70 * (abs(across) % 2) if count == 5 else 0))


def round_a_boss(across, count):
    """The middle has more room, and the others stand before it."""
    return (across * ENEMY_GAPS[count] * (1.15 if count == 3 else 0.95), 0, ENEMY_Z + (110 if across else -30))


# Name: the camera's way, what it looks at, its field of view. A screen is narrow, so all look along the line of the attack.
# "sn" rides on the attacker, who looks along +z and stops 180 before the target; the others stand on the stage.
CLOSE_UPS = {
    "atk_sn_01": ((380, 260, -520), (310, 220, -440), (0, 85, 95), 46),
    "atk_sn_02": ((-560, 190, 660), (-500, 170, 560), (0, 85, 85), 46),
    "atk_sn_03": ((-400, 110, -480), (-340, 130, -430), (0, 100, 95), 48),
    "atk_sf_01": ((430, 330, 1250), (340, 280, 1130), (0, 70, 40), 40),
    "atk_sf_02": ((-430, 300, -1290), (-340, 260, -1170), (0, 70, -80), 40),
    "atk_sf_03": ((-330, 620, 1150), (-280, 520, 1060), (0, 50, 20), 42),
    "atk_a_01": ((190, 380, 1200), (110, 330, 1080), (0, 70, -120), 48),
    "atk_a_02": ((-200, 220, 1180), (-110, 250, 1060), (0, 90, -120), 48),
    "atk_a_03": ((0, 760, 1150), (0, 620, 1080), (0, 30, -40), 48),
    "def_s_01": ((190, 160, -260), (120, 140, -180), (0, 90, 300), 42),
    "def_m_01": ((170, 260, -860), (90, 220, -760), (0, 80, 300), 44),
    "def_a_01": ((-150, 380, -980), (-70, 320, -880), (0, 70, 320), 48),
    # For scripts, riding on a fighter: before its face, and up at a boss.
    "skill_face": ((-170, 110, 400), (-90, 130, 330), (0, 110, 0), 42),
    "boss_in": ((220, 70, 620), (-120, 170, 860), (0, 150, 0), 46),
}


def make():
    write_location("loc_s_01", in_a_row, (160, 860, 2000))
    # A boss brings the location of its name; tables can ask for the other one.
    for name in ("loc_mt028_01", "loc_boss_01"):
        write_location(name, round_a_boss, (-160, 700, 2050))
    for name, shot in CLOSE_UPS.items():
        write_camera(f"3d/camera/bt_cam_{name}.c3b", *shot, 1.6)
    # Into the arena, where the camera then rests.
    write_camera("3d/camera/bg_cam_arn_in.c3b", (500, 900, 2100), (0, 330, 1100), (0, 120, -600), 45, 1.6)
    write_camera("3d/camera/bg_cam_arn_loop.c3b", (0, 330, 1100), (0, 330, 1100), (0, 120, -600), 45)
    # What the tests of cameras play.
    write_camera("3d/camera/plain_approach.c3b", (-3, 106, 590), (-3, 99, 521), (0, 60, 0), 30)

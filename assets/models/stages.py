"""Where fighters stand, and the cameras that watch them."""
from .files import Gltf, write_camera
from .vectors import quaternion


def write_stage():
    """Places for one to five fighters a side, facing each other, seen over the players' shoulders."""
    file = Gltf()
    file.node("loc_root")
    for side, z, turn in (("p", 110, 180), ("e", -110, 0)):
        for count in range(1, 6):
            for k in range(count):
                x = (k - (count - 1) / 2) * 50
                back = 44 * (k % 2) if count > 2 else 0
                file.node(f"{side}{count}_{k + 1}", place=(x, 0, z + (back if side == "p" else -back)), rotation=quaternion(0, turn, 0))
    file.write("3d/loc/loc_s_01.c3b")
    write_camera("3d/loc/loc_s_01_cam.c3b", (130, 480, 940), (80, 390, 800), (0, 36, 10), 34)


# Close-ups are taken beside a fighter, the others before the stage of the draw.
CLOSE_UPS = ["bt_cam_def_s_01", "bt_cam_def_m_01", "bt_cam_def_a_01", *(f"bt_cam_atk_{kind}_0{i}" for kind in ("sn", "sf", "a") for i in (1, 2, 3))]
VIEWS = ["camera_idle_test", "camera_zoom_test", "gach_camera_start", "gach_camera_loop", "gach_camera_end", "bg_cam_arn_in", "bg_cam_arn_loop"]


def make():
    write_stage()
    for name in CLOSE_UPS:
        write_camera(f"3d/camera/{name}.c3b", (95, 70, 190), (70, 62, 165), (0, 42, 0), 40)
    for name in VIEWS:
        write_camera(f"3d/camera/{name}.c3b", (-3, 106, 590), (-3, 99, 521), (0, 60, 0), 30)

"""From a pose to the turns of bones, and from poses to a motion's file.

A person's pose says where things are, and arms and legs find their way there:
  at                  how far the hips are from their rest
  hips, chest, head   turns in degrees about x (bowing), y (to the left) and z
  left, right         the hands, in the space of the chest;  left_aim, aim: where what they hold points
  left_foot, right_foot   the ankles, in the world;  toes: how far the left and the right foot tip down
  knees               how far they point outwards;  wind: how far hair and cape fly back
A monster's pose has `at`, `size`, and turns by the names of bones.
"""
import math

import numpy as np

from .figure import add_bones, normalized, rotation
from .files import Gltf
from .people import ARMS, BONES, CAPE, CHEST, FACE, HAIR, HEAD, HIPS, LEGS
from .vectors import ease

STANDING = dict(at=(0, -1, 0), hips=(0, 0, 0), chest=(0, 0, 0), head=(0, 0, 0), left=(23, 61, 4), right=(-23, 61, 4),
                left_aim=(0, 0, 1), aim=(0, 0, 1), left_foot=(9, 9, 0), right_foot=(-9, 9, 0), toes=(0, 0), knees=0.15, wind=0)
IDENTITY = np.eye(3)


def pose(base=STANDING, **changes):
    return {**base, **changes}


def moved(base, **offsets):
    return {**base, **{key: np.add(base[key], offset) for key, offset in offsets.items()}}


def blend(one, other, share):
    return {key: np.multiply(one[key], 1 - share) + np.multiply(other[key], share) for key in one}


def keys(*times_and_poses):
    """A motion through poses: time from 0 to 1, pose, time, pose, ..."""
    times, poses = times_and_poses[::2], times_and_poses[1::2]

    def at(t):
        i = min(max(np.searchsorted(times, t) - 1, 0), len(times) - 2)
        return blend(poses[i], poses[i + 1], ease(t, times[i], times[i + 1]))

    return at


def frame(along, hinge):
    along = normalized(along)
    across = normalized(np.cross(hinge, along))
    return np.stack([np.cross(across, along), across, along], 1)


def reach(names, root, goal, bulge, rest_bulge):
    """The turns in the world of a limb's two bones, whose joint bulges towards `bulge`."""
    start, joint, end = (np.array(BONES[name][1], float) for name in names)
    upper, lower = np.linalg.norm(joint - start), np.linalg.norm(end - joint)
    way = normalized(goal - root)
    distance = np.clip(np.linalg.norm(goal - root), 6, upper + lower - 0.05)
    hinge, rest_hinge = normalized(np.cross(way, bulge)), np.cross(end - start, rest_bulge)
    to_joint = (upper ** 2 - lower ** 2 + distance ** 2) / (2 * distance)
    bent = way * to_joint + np.cross(hinge, way) * math.sqrt(max(upper ** 2 - to_joint ** 2, 0))
    return (frame(bent, hinge) @ frame(joint - start, rest_hinge).T, frame(way * distance - bent, hinge) @ frame(end - joint, rest_hinge).T)


def person_turns(p):
    """Each bone's turn against its parent."""
    def place(name):
        return np.array(BONES[name][1], float)

    hips = rotation(*p["hips"])
    turns = {HIPS: hips, CHEST: rotation(*p["chest"]), HEAD: rotation(*p["head"]),
             HAIR: rotation(p["wind"] * 0.6 - p["head"][0] * 0.5), CAPE: rotation(p["wind"])}
    for side, hand, aim, foot, toe in ((1, "left", "left_aim", "left_foot", 0), (-1, "right", "aim", "right_foot", 1)):
        arm, leg = ARMS[side], LEGS[side]
        upper, lower = reach(arm, place(arm[0]), np.array(p[hand], float), (side * 0.7, -0.5, -0.6), (0, 0, -1))
        turns |= {arm[0]: upper, arm[1]: upper.T @ lower, arm[2]: lower.T @ frame(p[aim], (-1, 0, 0))}
        root = place(HIPS) + p["at"] + hips @ (place(leg[0]) - place(HIPS))
        upper, lower = reach(leg, root, np.array(p[foot], float), hips @ (side * p["knees"], 0.25, 1), (0, 0, 1))
        ankle = rotation(p["toes"][toe], p["hips"][1] * 0.6 + side * 8)
        turns |= {leg[0]: hips.T @ upper, leg[1]: upper.T @ lower, leg[2]: lower.T @ ankle}
    return turns


def monster_turns(p):
    return {name: rotation(*turn) for name, turn in p.items() if name.startswith("_")}


def placements(figure, turns, at):
    """For each bone its turn in the world, and where it lies."""
    result = {}
    for name, (parent, place) in figure.bones.items():
        turn, origin = result[parent] if parent else (IDENTITY, np.zeros(3))
        offset = np.subtract(place, figure.bones[parent][1] if parent else 0) + (at if name == HIPS else 0)
        result[name] = (turn @ turns.get(name, IDENTITY), origin + turn @ offset)
    return result


def quaternions(matrices):
    """Each on the side of the one before, so that they blend the short way."""
    result = []
    for m in matrices:
        products = np.array([[1 + m[0, 0] - m[1, 1] - m[2, 2], m[0, 1] + m[1, 0], m[0, 2] + m[2, 0], m[2, 1] - m[1, 2]],
                             [m[0, 1] + m[1, 0], 1 - m[0, 0] + m[1, 1] - m[2, 2], m[1, 2] + m[2, 1], m[0, 2] - m[2, 0]],
                             [m[0, 2] + m[2, 0], m[1, 2] + m[2, 1], 1 - m[0, 0] - m[1, 1] + m[2, 2], m[1, 0] - m[0, 1]],
                             [m[2, 1] - m[1, 2], m[0, 2] - m[2, 0], m[1, 0] - m[0, 1], 1 + np.trace(m)]])
        q = normalized(products[np.argmax(np.diag(products))])
        result.append(-q if result and q @ result[-1] < 0 else q)
    return result


def write_motion(path, figure, turns_of, motion, seconds, face=0, rate=15):
    """`motion(t)` gives the pose at a time from 0 to 1; `face` numbers the pictures of eyes and mouth."""
    count = max(round(seconds * rate), 12) + 1
    poses = [motion(i / (count - 1)) for i in range(count)]
    turns = [turns_of(p) for p in poses]
    file = Gltf(figure.height)
    nodes = add_bones(file, figure.bones)
    tracks = {(nodes[name], "rotation"): quaternions([turn.get(name, IDENTITY) for turn in turns]) for name in turns[0]}
    tracks[nodes[HIPS], "translation"] = [np.add(figure.bones[HIPS][1], p["at"]) for p in poses]
    if "size" in poses[0]:
        tracks[nodes[HIPS], "scale"] = [p["size"] for p in poses]
    tracks[nodes[FACE], "translation"] = [(0, face, 0)] * 2
    tracks[nodes[FACE], "scale"] = [(1, face or 1, 1)] * 2
    file.motion(seconds, {key: track if np.ptp(track, axis=0).max() > 1e-4 else track[:2] for key, track in tracks.items()})
    file.write(path)

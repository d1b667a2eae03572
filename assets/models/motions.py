"""The motions of people and monsters. Each is a function of its progress, from 0 to 1, that gives a pose as `rig` reads it."""
import numpy as np

from . import cast, rig
from .figure import Figure
from .files import link
from .monsters import ARM, LEG, TAIL
from .people import BASE_HEIGHT, BONES, CHEST, HEAD, HIPS, Person
from .props import SKIP_SECONDS
from .rig import STANDING, keys, moved, pose
from .vectors import ease, wave

CALM, HURT, FIERCE, HAPPY, TIRED = 0, 10, 20, 30, 40

# --- People's poses

APART = dict(left_foot=(13, 9, 7), right_foot=(-13, 9, -7))
STANCES = {
    "sword": pose(at=(0, -4, 0), hips=(2, -14, 0), chest=(2, 4, 0), head=(-2, 9, 0), right=(-27, 70, 15), aim=(-0.35, 0.7, 0.75), left=(27, 70, 10), **APART),
    "guard": pose(at=(0, -7, 0), hips=(5, -12, 0), chest=(3, 2, 0), head=(-6, 9, 0), right=(-29, 76, 14), aim=(-0.45, 1, 0.35), left=(22, 78, 22),
                  left_aim=(0.3, 0, 1), left_foot=(17, 9, 7), right_foot=(-17, 9, -7), knees=0.4),
    "staff": pose(hips=(0, -6, 2), chest=(0, 2, -3), head=(0, 4, 4), right=(-33, 72, 14), aim=(-0.16, 1, 0.1), left=(9, 82, 16),
                  left_foot=(8, 9, 4), right_foot=(-9, 9, -2)),
}
READY = STANCES["sword"]
WOUND_UP = pose(READY, at=(0, -6, -8), hips=(-4, -34, 0), chest=(-8, -20, 0), head=(6, 44, 0), right=(-34, 116, -4), aim=(-0.3, 0.7, -0.8), left=(22, 86, 24))
STRUCK = pose(READY, at=(0, -14, 24), hips=(14, 22, 0), chest=(12, 16, 0), head=(-18, -30, 0), right=(-25, 94, 31), aim=(-0.55, 0.42, 1), left=(32, 76, -14),
              left_foot=(12, 10, -4), right_foot=(-11, 9, 44), toes=(25, 0), wind=30)
CROUCHED = pose(at=(0, -17, -3), hips=(16, 0, 0), chest=(14, 0, 0), head=(4, 0, 0), left=(9, 84, 17), right=(-12, 84, 17), aim=(-0.6, 0.8, 0.4),
                left_foot=(16, 9, 0), right_foot=(-16, 9, 0), knees=0.5)
SPREAD = pose(CROUCHED, at=(0, -3, 0), hips=(-3, 0, 0), chest=(-10, 0, 0), head=(-10, 0, 0), left=(42, 112, 6), right=(-42, 112, 6), aim=(-0.4, 1, 0), wind=32)
POWERED = pose(CROUCHED, at=(0, -12, 0), hips=(2, 0, 0), chest=(-6, 0, 0), head=(-4, 0, 0), left=(30, 74, 10), right=(-30, 74, 10), wind=22)
TRIUMPH = pose(hips=(0, 8, -3), chest=(-5, 0, -3), head=(-6, -6, 8), right=(-38, 118, 8), aim=(-0.35, 1, 0.1), left=(17, 70, 3),
               left_foot=(12, 9, 2), right_foot=(-11, 9, 0), wind=12)
SLUMPED = pose(at=(0, -8, -3), hips=(14, 0, 0), chest=(16, 0, 0), head=(12, 0, 0), left=(15, 64, 18), right=(-15, 64, 18), knees=-0.15,
               left_foot=(12, 9, 0), right_foot=(-12, 9, 0))
PANTING = pose(SLUMPED, at=(0, -11, -9), hips=(30, 0, 0), chest=(12, 0, 0), head=(-16, 0, 0), left=(16, 62, 14), right=(-16, 62, 14), knees=0.2)
ON_BACK = pose(at=(0, -49, -26), hips=(-80, 0, 0), chest=(0, 0, 0), head=(14, 18, 0), left=(44, 84, -6), right=(-44, 90, -6),
               left_foot=(14, 6, 22), right_foot=(-12, 6, 17), toes=(-65, -55), wind=-8)
KNEELING = pose(at=(0, -43, -8), hips=(8, 0, 0), chest=(16, 0, 0), head=(22, 0, 8), left=(14, 62, 18), right=(-14, 62, 18),
                left_foot=(17, 6, -18), right_foot=(-17, 6, -18), toes=(120, 120), knees=0)
FLYING = pose(at=(0, 22, -26), hips=(-52, 0, 0), chest=(12, 0, 0), head=(20, 0, 0), left=(26, 92, 30), right=(-26, 92, 30),
              left_foot=(12, 66, 16), right_foot=(-12, 56, 12), toes=(-40, -30), wind=-20)
SEATED = pose(at=(0, -50, 0), head=(5, 0, 0), left=(24, 68, 16), right=(-24, 68, 16), left_foot=(-6, 6, 17), right_foot=(6, 6, 24), knees=2.5, toes=(30, 30))
LIFTING = pose(at=(0, -4, 0), left=(27, 63, 6), right=(-27, 63, 6), left_foot=(15, 9, 0), right_foot=(-15, 9, 0), knees=0.4)
SKIPPING = pose(left=(32, 72, 8), right=(-32, 72, 8), left_foot=(7, 9, 0), right_foot=(-7, 9, 0))
ON_GUARD = pose(READY, right=(-4, 76, 22), left=(2, 71, 17), aim=(0, 0.75, 0.8), hips=(3, 8, 0), head=(-2, -10, 0), left_foot=(10, 9, -11), right_foot=(-9, 9, 13))
AKIMBO = pose(left=(16, 70, 3), right=(-16, 70, 3), left_foot=(12, 9, 0), right_foot=(-12, 9, 0))
FOLDED = pose(left=(-6, 82, 15), right=(6, 79, 16), head=(0, 0, 4))
REACHING = pose(READY, at=(0, -6, 8), hips=(6, 16, 0), head=(-6, -14, 0), right=(-16, 94, 34), aim=(0, 0.6, 1), left=(34, 80, -6), wind=26)


def airborne(base, height):
    return moved(base, at=(0, height, 0), left_foot=(0, height * 1.2, -height * 0.2), right_foot=(0, height * 1.1, 0), toes=(height, height))


# --- People's motions


def breathing(base, depth=1.0):
    def at(t):
        breath, late = wave(t) * depth, wave(t, 1, -0.12) * depth
        return moved(base, at=(0, breath * 0.9 - 0.5, 0), chest=(-1.5 * late, 0, 0), head=(1.5 * late, 0, wave(t, 1, 0.25)),
                     left=(0, late, 0), right=(0, late, 0), wind=3 + 3 * wave(t, 1, -0.25))

    return at


def striding(step, lift, lean, base=STANDING):
    def at(t):
        swing, result = wave(t), dict(base)
        for side, foot, hand in ((1, "left_foot", "left"), (-1, "right_foot", "right")):
            raised = max(side * wave(t, 1, 0.25), 0)
            result[foot] = (8 * side, 9 + lift * raised + lean * 0.25 * max(-side * swing, 0), step * side * swing)
            result[hand] = (24 * side, 63 + lean * 0.8, 5 - step * 0.75 * side * swing)
        return pose(result, at=(0, -3.2 - lean * 0.15 + (1.4 - lean * 0.25) * wave(t, 2, 0.25), 0), hips=(lean, -7 * swing, 0), chest=(0, 13 * swing, 0),
                    head=(-lean * 0.7, -6 * swing, 0), toes=(-22 * swing + lean, 22 * swing + lean), aim=(-0.3, 0.35, 1), wind=6 + lean * 1.8 + 4 * wave(t, 2))

    return at


def slash(stance):
    return keys(0, stance, 0.3, WOUND_UP, 0.45, STRUCK, 0.66, moved(STRUCK, chest=(4, 8, 0), aim=(0.2, -0.3, 0)), 1, stance)


def leap(stance):
    high = airborne(pose(WOUND_UP, at=(0, 0, 10), wind=-10), 46)
    return keys(0, stance, 0.2, CROUCHED, 0.42, high, 0.56, moved(STRUCK, at=(0, -6, 0), aim=(0, -0.2, 0)), 0.76, STRUCK, 1, stance)


def conjure(stance):
    return keys(0, stance, 0.25, pose(CROUCHED, at=(0, -8, 0)), 0.42, TRIUMPH, 0.54, REACHING, 0.78, REACHING, 1, stance)


def cheer(stance):
    return keys(0, stance, 0.12, CROUCHED, 0.24, airborne(SPREAD, 26), 0.36, pose(CROUCHED, at=(0, -10, 0)), 0.48, TRIUMPH,
                0.7, moved(TRIUMPH, head=(0, 0, 4), wind=8), 0.88, TRIUMPH, 1, stance)


def flinch(force, turn=0):
    thrown = moved(READY, at=(turn * -0.3, -3 * force, -11 * force), hips=(-12 * force, turn, 0), chest=(-10 * force, turn * 0.6, turn * 0.3),
                   head=(16 * force, 0, turn * 0.4), left=(4, 16, 8), right=(-4, 14, 4), wind=-14)
    return keys(0, READY, 0.16, thrown, 0.42, rig.blend(READY, thrown, 0.8), 1, READY)


def swaying(base, amount):
    return lambda t: moved(base, at=(amount * 0.3 * wave(t, 1, 0.25), 0, 0), chest=(amount * 0.4 * wave(t), 0, amount * 0.5 * wave(t, 1, 0.25)),
                           head=(amount * 0.6 * wave(t, 1, -0.1), 0, amount * wave(t, 1, 0.15)))


def trembling(base):
    return lambda t: moved(breathing(base)(t), chest=(0, 1.2 * wave(t, 6), 0), wind=8 * wave(t, 3))


def there_and_back(base, other, hold=0.15):
    return keys(0, base, 0.5 - hold, other, 0.5 + hold, other, 1, base)


def repeating(base, one, other, times):
    """Goes to and fro between two poses, and returns."""
    def at(t):
        return rig.blend(base, rig.blend(one, other, 0.5 + 0.5 * wave(t, times)), ease(t, 0, 0.18) * (1 - ease(t, 0.82, 1)))

    return at


def skip(t):
    """In the air when the rope passes below."""
    return airborne(moved(SKIPPING, at=(0, -4 * max(-wave(t, 1, 0.25), 0), 0), wind=8 - 8 * wave(t)), 15 * max(wave(t, 1, 0.25), 0))


def throw(base):
    return keys(0, base, 0.2, WOUND_UP, 0.33, pose(STRUCK, at=(0, -9, 10), right_foot=(-11, 9, 22)), 0.6, REACHING, 1, base)


def curl(hand, side):
    return there_and_back(LIFTING, pose(LIFTING, **{hand: (34 * side, 108, 10)}, chest=(-3, 0, 7 * side), head=(0, 18 * side, 0)), 0.06)


def beat(hit, ready, blow, seconds):
    return keys(0, READY, (hit - 0.25) / seconds, ready, hit / seconds, blow, 0.8, blow, 1, READY), seconds, FIERCE


WAVING = repeating(STANDING, pose(right=(-44, 108, 8), head=(0, 0, 6)), pose(right=(-32, 120, 12), head=(0, 0, 6)), 4)
CLAPPING = repeating(STANDING, pose(left=(4, 86, 22), right=(-4, 86, 22)), pose(left=(16, 86, 20), right=(-16, 86, 20)), 5)
STRETCHING = repeating(STANDING, pose(SPREAD, chest=(-6, 0, 16), wind=0), pose(SPREAD, chest=(-6, 0, -16), wind=0), 1)
NODDING = repeating(FOLDED, pose(FOLDED, head=(16, 0, 0)), FOLDED, 3)
KICK = pose(READY, at=(0, -2, 22), hips=(-24, 24, 0), head=(16, -20, 0), right_foot=(-4, 70, 70), left_foot=(6, 9, 16), toes=(0, -50), left=(34, 90, 8), wind=20)

# Motion, seconds, face.
BATTLE = {
    "walk": (striding(15, 7, 2), 0.8, CALM), "run": (striding(25, 18, 16), 0.52, FIERCE),
    "bt_buff": (keys(0, READY, 0.3, CROUCHED, 0.46, SPREAD, 0.8, moved(SPREAD, wind=-12), 1, READY), 1.6, FIERCE),
    "hit": (flinch(1), 0.7, HURT), "hitright": (flinch(1, 30), 0.7, HURT), "hitleft": (flinch(1, -30), 0.7, HURT), "hardhit": (flinch(1.9), 0.95, HURT),
    "hitblow_st": (keys(0, READY, 0.45, FLYING, 1, moved(FLYING, hips=(-8, 0, 0))), 0.6, HURT),
    "hitblow_lp": (swaying(FLYING, 6), 0.6, HURT),
    "hitblow_ed": (keys(0, FLYING, 0.22, ON_BACK, 0.42, ON_BACK, 0.72, CROUCHED, 1, READY), 1.1, HURT),
    "lose01": (keys(0, READY, 0.28, rig.blend(FLYING, READY, 0.45), 0.55, ON_BACK, 0.66, moved(ON_BACK, at=(0, 5, 0)), 0.78, ON_BACK, 1, ON_BACK), 1.4, HURT),
    "lose02": (keys(0, READY, 0.25, pose(SLUMPED, head=(-16, 0, 0)), 0.6, pose(KNEELING, head=(0, 0, 0)), 0.85, KNEELING, 1, KNEELING), 1.5, HURT),
    "status001": (breathing(SLUMPED, 2), 2.6, TIRED), "status002": (swaying(SLUMPED, 14), 1.6, TIRED),
    "status003": (lambda t: pose(CROUCHED, at=(0, -8, 0), knees=-0.2), 1.0, TIRED),
}
TRAINING = {
    "tr01_idle_lp": (breathing(AKIMBO, 1.5), 2), "tr01_training_lp": (trembling(POWERED), 1.2),
    "tr01_training_st": (keys(0, POWERED, 0.22, CROUCHED, 0.34, SPREAD, 0.6, SPREAD, 0.8, POWERED, 1, POWERED), 1.8),
    "tr01_training_ed": (keys(0, POWERED, 0.5, SLUMPED, 1, AKIMBO), 1.1),
    "tr02_idle_lp": (breathing(LIFTING), 2), "tr02_training_r": (curl("right", -1), 1), "tr02_training_l": (curl("left", 1), 1),
    "tr02_tire_st": (keys(0, LIFTING, 1, PANTING), 0.7), "tr02_tire_lp": (breathing(PANTING, 2.5), 0.9), "tr02_tire_ed": (keys(0, PANTING, 1, LIFTING), 0.7),
    "tr03_idle_lp": (breathing(SEATED, 0.7), 3.2),
    "tr04_idle_lp": (breathing(SKIPPING, 0.6), 2), "tr04_training_lp": (skip, SKIP_SECONDS),
    "tr04_training_st": (lambda t: rig.blend(SKIPPING, skip(t), ease(t)), SKIP_SECONDS + 0.15),
    "tr04_training_ed": (lambda t: rig.blend(skip(t * 1.6), SKIPPING, ease(t)), 1),
    "tr04_tire": (breathing(pose(PANTING, left=(32, 68, 10), right=(-32, 68, 10)), 2.5), 1.2),
    "tr05_idle_lp": (breathing(READY), 2), "tr05_training": (throw(READY), 1), "tr05_lose": (there_and_back(READY, SLUMPED), 1.4),
    "tr06_idle_lp": (breathing(ON_GUARD), 1.8), "tr06_training_lp": (striding(25, 18, 22), 0.4),
    "tr06_training": (keys(0, WOUND_UP, 0.32, STRUCK, 1, STRUCK), 0.65),
    "tr06_training_ed": (keys(0, STRUCK, 0.42, CROUCHED, 0.6, airborne(ON_GUARD, 20), 0.8, moved(ON_GUARD, at=(0, -6, 0)), 1, ON_GUARD), 1),
    "tr06_wait01_lp": (repeating(ON_GUARD, pose(ON_GUARD, right=(-14, 104, 24), aim=(-0.5, 1, -0.1)), pose(ON_GUARD, aim=(0, 0.1, 1)), 2), 1.8),
    "tr06_wait02_lp": (repeating(ON_GUARD, airborne(ON_GUARD, 8), moved(ON_GUARD, at=(0, -4, 0)), 3), 1.6),
    "tr06_wait03_lp": (there_and_back(ON_GUARD, pose(AKIMBO, right=(-26, 92, 12), aim=(-0.5, 0.6, -1), head=(0, 24, 6))), 1.9),
    "tr91_idle01_lp": (breathing(STANDING), 2.4), "tr91_turn01": (striding(4, 5, 0), 0.9),
    "tr91_walk01_lp": (striding(17, 7, 2), 0.9), "tr91_walk02_lp": (striding(20, 11, 8), 0.65),
    "tr92_idle_lp": (breathing(STANDING), 2.4), "tr92_action01": (WAVING, 2), "tr93_idle_lp": (breathing(AKIMBO), 2.4), "tr93_actionn01": (CLAPPING, 2),
    "tr94_idle_lp": (breathing(FOLDED), 2.4), "tr94_action01": (NODDING, 2), "tr95_idle_lp": (breathing(STANDING), 2.4), "tr95_action01": (STRETCHING, 2.4),
    "tr96_idle_lp": (breathing(AKIMBO), 2.4), "tr96_action01": (cheer(AKIMBO), 2.2),
}
# By the number in their files' names: muscles, aim, martial arts, legs, basics, meditation.
BEATS = {1: beat(0.75, airborne(WOUND_UP, 30), STRUCK, 1.5), 2: beat(0.75, pose(CROUCHED, left_aim=(0.6, 0.8, 0.4)), pose(STRUCK, left=(14, 84, 32)), 1.5),
         3: beat(0.6, WOUND_UP, STRUCK, 1.3), 4: beat(0.55, CROUCHED, KICK, 1.2), 5: beat(0.75, WOUND_UP, STRUCK, 1.5),
         6: beat(0.75, CROUCHED, pose(REACHING, left=(12, 92, 32)), 1.5)}
RAINBOWS = {1: (repeating(POWERED, SPREAD, POWERED, 2), 2), 2: (throw(READY), 1), 3: (slash(ON_GUARD), 1.1), 4: (striding(10, 22, 4), 0.45),
            5: (cheer(POWERED), 2.2), 6: (lambda t: airborne(breathing(SEATED)(t), 26 + 5 * wave(t)), 2.4)}


def stance_motions(stance):
    return {"bt_idle_lp": (breathing(stance), 2.4, CALM), "bt_attack": (slash(stance), 1.1, FIERCE), "bt_skill": (leap(stance), 1.6, FIERCE),
            "bt_cast": (conjure(stance), 1.3, FIERCE), "bt_win": (cheer(stance), 2.4, HAPPY)}


# --- Monsters. Distances are those of a monster whose hips are as high as a person's.

# How far the body bobs and squashes, and how far the arms beat and the legs swing.
GAITS = {"hop": (12, 0.1, 22, 14), "fly": (9, 0.02, 38, 8), "trot": (2, 0.02, 0, 30), "stomp": (2, 0.015, 6, 20)}
HIP_HEIGHT = BONES[HIPS][1][1]


def creature(at=(0, 0, 0), lean=0.0, roll=0.0, twist=0.0, squash=0.0, nod=0.0, beat=0.0, raised=0.0, step=0.0, tail=0.0):
    """Squashed, it stays on the ground."""
    result = {"at": np.add(at, (0, -squash * HIP_HEIGHT, 0)), "size": (1 + squash * 0.6, 1 - squash, 1 + squash * 0.6),
              HIPS: (lean, twist, roll), CHEST: (lean * 0.15, 0, 0), HEAD: (nod, 0, roll * 0.5), TAIL: (-lean * 0.3, tail, tail * 0.5)}
    for side in (-1, 1):
        result |= {ARM[side]: (-raised + step * side, 0, beat * side), LEG[side]: (-step * side - lean * 0.6, 0, 0)}
    return result


def monster_motions(gait):
    bob, soft, beats, swing = GAITS[gait]
    hovers, jelly = gait == "fly", soft * 2 + 0.04

    def idle(t):
        return creature((0, bob * wave(t, 2) * hovers, 0), squash=soft * 0.6 * wave(t, 2), nod=3 * wave(t, 1, 0.2),
                        beat=beats * wave(t, 4 if hovers else 2, 0.2) * (1 if hovers else 0.5), tail=11 * wave(t, 2, 0.3))

    def going(lean):
        return lambda t: creature((0, bob * abs(wave(t)), 0), lean, 4 * wave(t), squash=soft * wave(t, 2, 0.25), beat=beats * wave(t, 2),
                                  step=swing * wave(t), tail=14 * wave(t, 1, 0.2))

    def recoil(force, twist=0):
        return keys(0, rest, 0.16, creature((0, 2, -13 * force), -14 * force, twist * 0.3, twist, jelly, 18, 24), 1, rest), 0.6 + 0.1 * force, HURT

    rest, low = idle(0), creature(lean=8, squash=jelly, nod=12)
    reared = creature((0, 8, -12), -18, squash=-jelly / 2, nod=-14, raised=110 if gait == "stomp" else 40, beat=24)
    pounced = creature((0, 3, 36), 20, squash=jelly / 2, nod=8, raised=56, tail=20)
    roaring = creature((0, 10, 0), -16, squash=-jelly, nod=-22, beat=48, raised=30)
    thrown = creature((0, 34, -24), -42, nod=20, beat=40)
    fallen = creature((0, -10 - 20 * hovers, -6), -6, 82, squash=soft, nod=16, beat=-10) if gait != "hop" else creature(squash=0.55, beat=-20, tail=50)
    return {
        "bt_idle_lp": (idle, 2.2, CALM), "walk": (going(3), 0.9, CALM), "run": (going(12), 0.5, FIERCE),
        "bt_attack": (keys(0, rest, 0.3, reared, 0.45, pounced, 0.62, pounced, 1, rest), 1.1, FIERCE),
        "bt_skill": (keys(0, rest, 0.2, low, 0.42, moved(reared, at=(0, 44, 14)), 0.56, pounced, 0.76, pounced, 1, rest), 1.6, FIERCE),
        "bt_cast": (keys(0, rest, 0.32, low, 0.54, roaring, 0.78, roaring, 1, rest), 1.3, FIERCE),
        "bt_buff": (keys(0, rest, 0.3, low, 0.46, roaring, 0.8, roaring, 1, rest), 1.6, FIERCE),
        "bt_win": (keys(0, rest, 0.15, low, 0.3, moved(roaring, at=(0, 20, 0)), 0.45, low, 0.6, moved(roaring, at=(0, 20, 0)), 0.78, low, 1, rest), 2, HAPPY),
        "hit": recoil(1), "hitright": recoil(1, 28), "hitleft": recoil(1, -28), "hardhit": recoil(2),
        "hitblow_st": (keys(0, rest, 0.5, thrown, 1, thrown), 0.6, HURT), "hitblow_lp": (lambda t: moved(thrown, at=(0, 3 * wave(t), 0)), 0.6, HURT),
        "hitblow_ed": (keys(0, thrown, 0.3, low, 1, rest), 0.9, HURT),
        "lose01": (keys(0, rest, 0.25, reared, 0.6, fallen, 0.7, moved(fallen, at=(0, 4, 0)), 0.82, fallen, 1, fallen), 1.4, HURT),
        "status_lp": (lambda t: creature(lean=8 + 3 * wave(t), roll=6 * wave(t, 1, 0.25), squash=soft, nod=18, beat=-8), 2, TIRED),
    }


def portrait_poses(look):
    """For the standing picture, for talking, and for the cut-in."""
    if not isinstance(look, Person):
        return creature(beat=8, tail=8), creature(beat=8), creature(lean=6, roll=-8, beat=26, raised=24)
    stance = STANCES[look.stance]
    upright = dict(at=(0, -1.5, 0), hips=(0, 0, 3), chest=(-2, 0, -4), head=(0, 6, 5), wind=8)
    standing = pose(stance, **upright, left_foot=(11, 9, 4), right_foot=(-10, 9, -2), right=(-30, 72, 12), aim=(-0.24, 1, 0.2))
    if look.stance == "sword":
        standing = pose(standing, right=(-26, 64, 10), aim=(-0.42, -0.66, 0.6), left=(28, 76, 12) if look.left else (17, 70, 3))
    talking = pose(STANDING, **upright, left=standing["left"], right=(-23, 62, 6), aim=(-0.1, -1, 0.25))
    if look.stance != "sword":
        talking = pose(talking, right=(-33, 70, 6), aim=(-0.14, 1, -0.1))
    striking = pose(stance, hips=(6, 14, -6), chest=(2, 6, -4), head=(-4, -4, -2), right=(-33, 92, 18), aim=(-0.18, 1, -0.05), left=(24, 88, 26), wind=30)
    return standing, talking, striking


# --- Files


def battle_path(code, name):
    return f"3d/anim/battle/{code}_{name}.c3b"


def write_people():
    body = Figure(BONES, BASE_HEIGHT)

    def write(path, motion, seconds, face=CALM):
        rig.write_motion(path, body, rig.person_turns, motion, seconds, face, 15 if "_lp" in path else 24)

    for name, motion in BATTLE.items():
        write(battle_path("ch001001", name), *motion)
    for name, motion in TRAINING.items():
        write(f"3d/anim/training/ch000001_{name}.c3b", *motion)
    for number in BEATS:
        write(f"3d/models/bg/bg_produce3_01/battle_training_anim_{number}.c3b", *BEATS[number])
        write(f"3d/models/bg/bg_produce03/training_anim_rainbow_{number}.c3b", *RAINBOWS[number])
    # The first of each stance owns its files. Those of "ch001001" serve all who have none.
    owners = {}
    for row in cast.characters():
        look, code = cast.look_of(row), cast.code_of(row["characterId"])
        if not isinstance(look, Person):
            continue
        owner = owners.setdefault(look.stance, code)
        for name, motion in stance_motions(STANCES[look.stance]).items():
            if owner == code:
                write(battle_path(code, name), *motion)
            elif owner != "ch001001":
                link(battle_path(code, name), battle_path(owner, name))


def write_monster_motion(path, look, motion, seconds, face):
    figure = look.figure()
    share = figure.height / BASE_HEIGHT
    rig.write_motion(path, figure, rig.monster_turns, lambda t: {**motion(t), "at": motion(t)["at"] * share}, seconds, face, 20)


def write_monsters():
    owners = {}
    for row in cast.characters():
        look, code = cast.look_of(row), cast.code_of(row["characterId"])
        if isinstance(look, Person):
            continue
        owner = owners.setdefault(look.gait, code)
        for name, motion in monster_motions(look.gait).items():
            if owner == code:
                write_monster_motion(battle_path(code, name), look, *motion)
            else:
                link(battle_path(code, name), battle_path(owner, name))
        link(battle_path(code, "lose02"), battle_path(owner, "lose01"))

    rest, gone = creature(), creature((0, 150, -420), -400, squash=0.0)
    dying = keys(0, rest, 0.1, creature((0, 0, -10), -20, squash=0.3), 0.8, gone, 1, {**gone, "size": (0.001,) * 3})
    write_monster_motion("3d/models/chara/mt000000/mt000000_idle_lp.c3b", cast.KEGARE, *monster_motions("hop")["bt_idle_lp"])
    write_monster_motion("3d/models/chara/mt000000/mt000000_die.c3b", cast.KEGARE, dying, 0.9, HURT)


def make():
    write_people()
    write_monsters()

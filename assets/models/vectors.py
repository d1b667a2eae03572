"""Arithmetic on tuples, and curves over time."""
import math


def add(a, b):
    return tuple(x + y for x, y in zip(a, b))


def sub(a, b):
    return tuple(x - y for x, y in zip(a, b))


def times(a, f):
    return tuple(x * f for x in a)


def cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


def unit(a):
    size = math.sqrt(sum(x * x for x in a))
    return times(a, 1 / size) if size else (0, 1, 0)


def clamp(x, low=0.0, high=1.0):
    return max(low, min(high, x))


def quaternion(x=0, y=0, z=0):
    """Turns about z, then x, then y, in degrees."""

    def axis(i, angle):
        half = math.radians(angle) / 2
        return [math.sin(half) if k == i else 0.0 for k in range(3)] + [math.cos(half)]

    def product(a, b):
        v = add(add(times(b[:3], a[3]), times(a[:3], b[3])), cross(a[:3], b[:3]))
        return [*v, a[3] * b[3] - sum(p * q for p, q in zip(a[:3], b[:3]))]

    return product(axis(1, y), product(axis(0, x), axis(2, z)))


def look(eye, target):
    """The turn of a camera that looks from one point to another."""
    x, y, z = sub(target, eye)
    return quaternion(math.degrees(math.atan2(y, math.hypot(x, z))), math.degrees(math.atan2(-x, -z)), 0)


def line(points, count):
    """Even steps along a path."""
    result = []
    for i in range(count):
        place = i / (count - 1) * (len(points) - 1)
        k = min(int(place), len(points) - 2)
        result.append(add(points[k], times(sub(points[k + 1], points[k]), place - k)))
    return result


def wave(t, turns=1.0, shift=0.0):
    return math.sin(2 * math.pi * (t * turns + shift))


def ease(t, start=0.0, end=1.0):
    t = clamp((t - start) / (end - start))
    return t * t * (3 - 2 * t)

"""Meshes in the making."""
import math

from .vectors import add, cross, sub, times, unit


class Shape:
    """Triangles with picture coordinates and bone weights."""

    def __init__(self):
        self.points, self.coordinates, self.weights, self.triangles = [], [], [], []

    def point(self, place, coordinate, weights=()):
        self.points.append(tuple(place))
        self.coordinates.append(coordinate)
        self.weights.append(weights)
        return len(self.points) - 1

    def grid(self, rows):
        """Joins rows of equally many points."""
        for one, two in zip(rows, rows[1:]):
            for a, b, c, d in zip(one, one[1:], two, two[1:]):
                self.triangles += [t for t in ((a, b, c), (c, b, d)) if len(set(t)) == 3]

    def loft(self, rings, look, sides=14):
        """A closed skin over rings (middle, half axis, other half axis, weights). `look(point, part)` gives the picture's
        coordinate, `part` running from 0 at the first ring to 1 at the last."""
        rows = []
        for i, (middle, a, b, weights) in enumerate(rings):
            part = i / (len(rings) - 1)
            if not any(a):
                rows.append([self.point(middle, look(middle, part), weights)] * (sides + 1))
                continue
            row = []
            for k in range(sides):
                angle = 2 * math.pi * k / sides
                place = add(middle, add(times(a, math.cos(angle)), times(b, math.sin(angle))))
                row.append(self.point(place, look(place, part), weights))
            rows.append(row + row[:1])
        self.grid(rows)

    def tube(self, path, radii, look, weights, sides=10, flat=1.0):
        """Round a path with rounded ends; `weights(part)` for each ring."""
        rings = []
        count = len(path)
        for i, (place, radius) in enumerate(zip(path, radii)):
            along = unit(sub(path[min(i + 1, count - 1)], path[max(i - 1, 0)]))
            side = unit(cross(along, (0, 0, 1) if abs(along[2]) < 0.8 else (0, 1, 0)))
            rings.append((place, times(side, radius), times(cross(side, along), -radius * flat), weights(i / (count - 1))))
        self.loft(rings, look, sides)

    def ball(self, middle, size, look, weights, sides=14, rows=9):
        rings = []
        for i in range(rows + 1):
            angle = math.pi * i / rows
            r = math.sin(angle) if 0 < i < rows else 0
            place = add(middle, (0, -math.cos(angle) * size[1], 0))
            rings.append((place, (size[0] * r, 0, 0), (0, 0, -size[2] * r), weights(i / rows)))
        self.loft(rings, look, sides)

    def normals(self):
        sums = [(0, 0, 0)] * len(self.points)
        for a, b, c in self.triangles:
            normal = cross(sub(self.points[b], self.points[a]), sub(self.points[c], self.points[a]))
            for i in (a, b, c):
                sums[i] = add(sums[i], normal)
        return [unit(n) for n in sums]

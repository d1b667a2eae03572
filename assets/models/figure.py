"""A figure put together from closed, painted parts, each tied to bones. It is written as a model, or posed and drawn."""
import io
import math
from dataclasses import dataclass

import numpy as np
from PIL import Image, ImageColor

from .files import Gltf, write

# A paint is a column of the figure's picture; a part runs down it from its start to its end.
PAINT_WIDTH, PAINT_LENGTH = 4, 64
GL_TYPES = {"float32": 5126, "int8": 5120, "uint8": 5121, "uint16": 5123}


# --- Paints: a colour, or a tuple of (place from 0 to 1, colour)


def rgb(color):
    return np.array(ImageColor.getrgb(color)[:3], float)


def mixed(one, other, share):
    return "#%02x%02x%02x" % tuple(int(c) for c in rgb(one) * (1 - share) + rgb(other) * share)


def lighter(color, share=0.3):
    return mixed(color, "#fffaf0", share)


def darker(color, share=0.3):
    return mixed(color, "#241c38", share)


def fade(*colors):
    return tuple((i / (len(colors) - 1), color) for i, color in enumerate(colors))


def bands(*colors_and_edges):
    """Colour, edge, colour, edge, ..., colour."""
    colors, edges = colors_and_edges[::2], (0, *colors_and_edges[1::2], 1)
    return tuple(stop for i, color in enumerate(colors) for stop in ((edges[i] + 1e-4, color), (edges[i + 1], color)))


def column(paint):
    stops = ((0, paint), (1, paint)) if isinstance(paint, str) else paint
    places, colors = [place for place, _ in stops], np.array([rgb(color) for _, color in stops])
    along = np.linspace(0, 1, PAINT_LENGTH)
    return np.stack([np.interp(along, places, colors[:, channel]) for channel in range(3)], 1)


# --- Geometry


def normalized(vectors):
    vectors = np.asarray(vectors, float)
    return vectors / np.maximum(np.linalg.norm(vectors, axis=-1, keepdims=True), 1e-9)


def rotation(x=0, y=0, z=0):
    """Turns about z, then x, then y, in degrees."""
    (sx, cx), (sy, cy), (sz, cz) = ((math.sin(math.radians(a)), math.cos(math.radians(a))) for a in (x, y, z))
    return (np.array([[cy, 0, sy], [0, 1, 0], [-sy, 0, cy]]) @ np.array([[1, 0, 0], [0, cx, -sx], [0, sx, cx]])
            @ np.array([[cz, -sz, 0], [sz, cz, 0], [0, 0, 1]]))


def spline(points, count):
    """`count` points on a smooth curve through the given ones."""
    points = np.asarray(points, float)
    padded = np.concatenate([[2 * points[0] - points[1]], points, [2 * points[-1] - points[-2]]])
    place = np.linspace(0, len(points) - 1, count)
    first = np.minimum(place.astype(int), len(points) - 2)
    t = (place - first).reshape(-1, *[1] * (points.ndim - 1))
    a, b, c, d = (padded[first + k] for k in range(4))
    return b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))


def grid_triangles(rows, columns, closed):
    row, place = np.meshgrid(np.arange(rows - 1), np.arange(columns - (not closed)), indexing="ij")
    a, b = (row * columns + place).ravel(), (row * columns + (place + 1) % columns).ravel()
    return np.concatenate([np.stack([a, b, a + columns], 1), np.stack([a + columns, b, b + columns], 1)])


def vertex_normals(points, triangles):
    a, b, c = (points[triangles[:, k]] for k in range(3))
    sums = np.zeros_like(points)
    for k in range(3):
        np.add.at(sums, triangles[:, k], np.cross(b - a, c - a))
    return normalized(sums)


def between(first, second, start, end):
    """A binding that goes over from one bone to another between two heights."""
    return lambda point: (first, second, min(max((point[1] - start) / (end - start), 0), 1))


@dataclass
class Part:
    points: np.ndarray
    triangles: np.ndarray
    paint: object
    # Of a painted part, how far down the paint each point lies; of a face's patch, the picture's coordinates.
    along: np.ndarray
    # For each point two bones and the share of the second.
    binding: list


class Figure:
    """A `bind` is a bone's name, or a function from a point to (bone, other bone, the other's share)."""

    def __init__(self, bones=None, height=None):
        # Name: parent and place at rest.
        self.bones = bones or {}
        self.height = height
        self.parts = []
        # "eye" and "mouth".
        self.patches = {}
        self.properties = []

    def skin(self, rings, paint, bind=None, along=None):
        """Over rings of equally many points, shut at both ends. `along(points)` places them in the paint."""
        rings = np.asarray(rings, float)
        count, sides = rings.shape[:2]
        points = np.concatenate([rings.reshape(-1, 3), rings[[0, -1]].mean(1)])
        ring, last = np.arange(sides), (count - 1) * sides
        after = (ring + 1) % sides
        triangles = np.concatenate([grid_triangles(count, sides, True),
                                    np.stack([after, ring, np.full(sides, count * sides)], 1),
                                    np.stack([last + ring, last + after, np.full(sides, count * sides + 1)], 1)])
        a, b, c = (points[triangles[:, k]] for k in range(3))
        if np.sum(a * np.cross(b, c)) < 0:
            triangles = triangles[:, ::-1]
        way = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(rings, axis=0), axis=2).mean(1))])
        shares = along(points) if along else np.concatenate([np.repeat(way / way[-1], sides), [0, 1]])
        self.parts.append(Part(points, triangles, paint, np.clip(shares, 0, 1), self._binding(points, bind)))

    @staticmethod
    def _binding(points, bind):
        return [bind(point) if callable(bind) else (bind, bind, 0) for point in points]

    def lathe(self, profile, paint, bind=None, at=(0, 0, 0), turn=(0, 0, 0), sides=14, folds=0.0, along=None):
        """Upright, by rows of (y, radius[, radius in depth[, shift in depth]]). `folds` pleats it towards its end."""
        angles = np.arange(sides) * 2 * math.pi / sides
        rings = []
        for i, (y, across, *more) in enumerate(profile):
            deep, shift = (*more, *(across, 0)[len(more):])
            pleat = 1 + folds * i / len(profile) * (np.arange(sides) % 2 * 2 - 1)
            rings.append(np.stack([across * pleat * np.sin(angles), np.full(sides, y), deep * pleat * np.cos(angles) + shift], 1))
        self.skin(np.array(rings) @ rotation(*turn).T + at, paint, bind, along)

    def ball(self, at, size, paint, bind=None, turn=(0, 0, 0), sides=10, square=1.0, along=None):
        """Painted from the top down. A `square` below 1 makes it a box with round corners."""
        rows = max(sides * 2 // 3, 4)
        down, around = np.meshgrid((np.arange(rows) + 0.35) / (rows - 0.3) * math.pi, (np.arange(sides) + 0.5) * 2 * math.pi / sides,
                                   indexing="ij")
        unit = np.stack([np.sin(down) * np.sin(around), np.cos(down), np.sin(down) * np.cos(around)], 2)
        self.skin(np.sign(unit) * np.abs(unit) ** square * size @ rotation(*turn).T + at, paint, bind, along)

    def tube(self, path, radii, paint, bind=None, rings=None, sides=8, flat=1.0, facing=(0.01, 0.02, 1), along=None):
        """Along a curve through the path. It is `flat` times as thick towards `facing`, which may be a function of the place."""
        rings = rings or max(len(path), len(radii))
        path, radii = spline(path, rings), np.maximum(spline(radii, rings), 0.08)
        ahead = normalized(np.gradient(path, axis=0))
        side = normalized(np.cross(ahead, facing(path) if callable(facing) else facing))
        out = np.cross(side, ahead) * flat
        angles = (np.arange(sides) * 2 * math.pi / sides)[None, :, None]
        ring = side[:, None] * np.cos(angles) + out[:, None] * np.sin(angles)
        self.skin(path[:, None] + ring * radii[:, None, None], paint, bind, along)

    def hoop(self, at, radius, thickness, paint, bind=None, turn=(0, 0, 0), deep=None, rings=15, sides=5, flat=1.0):
        """Lying flat before it is turned; `flat` times as tall as thick."""
        angles, turned = np.linspace(0, 2 * math.pi, rings), rotation(*turn)
        path = np.stack([radius * np.sin(angles), 0 * angles, -(deep or radius) * np.cos(angles)], 1) @ turned.T + at
        self.tube(path, [thickness] * 2, paint, bind, sides=sides, flat=flat, facing=turned @ (0, 1, 0))

    def patch(self, name, box, surface, bone):
        """Carries a picture of the face. `box` is (half width, bottom, top); `surface(x, y)` gives the point on the head."""
        half, bottom, top = box
        rows, columns = 7, 11
        points = np.array([surface(x, y) for y in np.linspace(bottom, top, rows) for x in np.linspace(-half, half, columns)])
        coordinates = np.stack([points[:, 0] / half / 2 + 0.5, (top - points[:, 1]) / (top - bottom)], 1)
        self.patches[name] = Part(points, grid_triangles(rows, columns, False), None, coordinates, self._binding(points, bone))

    def scale(self, factor):
        for part in self.parts + list(self.patches.values()):
            part.points = part.points * factor
        self.bones = {name: (parent, np.multiply(place, factor)) for name, (parent, place) in self.bones.items()}
        if self.height:
            self.height *= factor

    # --- As one mesh

    def paints(self):
        return list(dict.fromkeys(part.paint for part in self.parts))

    def picture(self):
        columns = np.stack([column(paint) for paint in self.paints()], 1).repeat(PAINT_WIDTH, 1)
        width = 2 ** math.ceil(math.log2(columns.shape[1]))
        return Image.fromarray(np.pad(columns, ((0, 0), (0, width - columns.shape[1]), (0, 0)), "edge").astype(np.uint8))

    def joined(self):
        """All parts as one, with coordinates in the picture."""
        paints, width = self.paints(), self.picture().width
        starts = np.cumsum([0] + [len(part.points) for part in self.parts])
        coordinates = [np.stack([np.full(len(part.along), (paints.index(part.paint) + 0.5) * PAINT_WIDTH / width),
                                 (1 + part.along * (PAINT_LENGTH - 2)) / PAINT_LENGTH], 1) for part in self.parts]
        return Part(np.concatenate([part.points for part in self.parts]),
                    np.concatenate([part.triangles + start for part, start in zip(self.parts, starts)]), None,
                    np.concatenate(coordinates), [entry for part in self.parts for entry in part.binding])

    def write(self, path):
        """The model, and beside it its picture and properties. The face's pictures are the caller's."""
        stem, name = path.removesuffix(".c3b"), path.removesuffix(".c3b").rsplit("/")[-1]
        file = Gltf(self.height)
        skin = {"skin": add_skeleton(file, self.bones)} if self.bones else {}
        body = add_mesh(file, self.joined(), file.material("body_mt", name + ".png"), list(self.bones))
        file.node("body", mesh=body, **skin)
        for kind, patch in self.patches.items():
            material = file.material(f"{kind}_mt", f"{name}_{kind}.000.png", True)
            file.node(kind, mesh=add_mesh(file, patch, material, list(self.bones)), **skin)
        file.write(path)
        write_image(stem + ".png", self.picture())
        if self.properties:
            write(stem + ".csv", "".join(",".join(map(str, row)) + "\n" for row in self.properties).encode())


# --- Files


def write_image(path, image, colors=0):
    """Few colours make a small file."""
    data = io.BytesIO()
    (image.quantize(colors, Image.FASTOCTREE) if colors else image).save(data, "PNG", optimize=True)
    write(path, data.getvalue())


def add_values(file, array, kind, **more):
    """Rows of three bytes take four, as the format demands."""
    view = {"buffer": 0, "byteOffset": len(file.bytes)}
    if array.ndim > 1 and array[0].nbytes == 3:
        array, view["byteStride"] = np.pad(array, ((0, 0), (0, 1))), 4
    data = array.tobytes()
    file.bytes += data + b"\0" * (-len(data) % 4)
    view = file.add("bufferViews", {**view, "byteLength": len(data)})
    return file.add("accessors", {"bufferView": view, "componentType": GL_TYPES[array.dtype.name], "count": len(array), "type": kind, **more})


def add_mesh(file, part, material, bones=(), lit=True, more=None):
    # Coarse places pack better.
    points = (np.round(part.points * 32) / 32).astype(np.float32)
    attributes = {"POSITION": add_values(file, points, "VEC3", min=points.min(0).tolist(), max=points.max(0).tolist())}
    for name, coordinates in {"TEXCOORD_0": part.along, **(more or {})}.items():
        if 0 <= coordinates.min() and coordinates.max() <= 1:
            attributes[name] = add_values(file, np.round(coordinates * 65535).astype(np.uint16), "VEC2", normalized=True)
        else:
            attributes[name] = add_values(file, coordinates.astype(np.float32), "VEC2")
    if lit:
        normals = np.round(vertex_normals(part.points, part.triangles) * 127).astype(np.int8)
        attributes["NORMAL"] = add_values(file, normals, "VEC3", normalized=True)
    if bones:
        joints = [(bones.index(first), bones.index(second), 0, 0) for first, second, _ in part.binding]
        weights = [(255 - round(share * 255), round(share * 255), 0, 0) for _, _, share in part.binding]
        attributes["JOINTS_0"] = add_values(file, np.array(joints, np.uint8), "VEC4")
        attributes["WEIGHTS_0"] = add_values(file, np.array(weights, np.uint8), "VEC4", normalized=True)
    indices = add_values(file, part.triangles.astype(np.uint16).ravel(), "SCALAR")
    return file.add("meshes", {"primitives": [{"attributes": attributes, "indices": indices, "material": material}]})


def add_bones(file, bones):
    nodes = {}
    for name, (parent, place) in bones.items():
        offset = np.subtract(place, bones[parent][1] if parent else 0)
        nodes[name] = file.node(name, nodes.get(parent), [float(x) for x in offset])
    return nodes


def add_skeleton(file, bones):
    nodes = add_bones(file, bones)
    binds = [[1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *np.negative(place), 1] for _, place in bones.values()]
    return file.add("skins", {"joints": list(nodes.values()), "inverseBindMatrices": file.values(binds, "f", "MAT4")})

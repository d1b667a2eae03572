"""Writes pictures, models, motions and cameras. Paths count from the assets folder."""
import json
import math
import os
import pathlib
import struct
import zlib

from .vectors import add, clamp, ease, look, sub, times

ROOT = pathlib.Path(__file__).resolve().parent.parent


def write(path, data):
    path = ROOT / path
    path.parent.mkdir(parents=True, exist_ok=True)
    # It may be a link, and its target must stay.
    path.unlink(missing_ok=True)
    path.write_bytes(data)


def link(path, target):
    """A second name for a file, instead of the same bytes again."""
    path = ROOT / path
    path.parent.mkdir(parents=True, exist_ok=True)
    path.unlink(missing_ok=True)
    path.symlink_to(os.path.relpath(ROOT / target, path.parent))


def write_png(path, width, height, pixel):
    """`pixel(x, y)` gives red, green, blue and opacity from 0 to 255; y counts from the top."""
    rows = b"".join(b"\0" + bytes(int(clamp(c, 0, 255)) for x in range(width) for c in pixel(x, y)) for y in range(height))

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    head = struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)
    write(path, b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


class Gltf:
    """A binary glTF file in the making."""

    def __init__(self, height=None):
        self.bytes = b""
        self.json = {"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": []}], "nodes": []}
        if height:
            self.json["scenes"][0]["extras"] = {"height": height}

    def add(self, kind, item):
        items = self.json.setdefault(kind, [])
        items.append(item)
        return len(items) - 1

    def values(self, rows, code, kind, normalized=False, **more):
        """Packs tuples; `code` is a letter of the struct module."""
        types = {"f": 5126, "B": 5121, "H": 5123, "h": 5122}
        data = b"".join(struct.pack(f"<{len(row)}{code}", *row) for row in rows)
        view = self.add("bufferViews", {"buffer": 0, "byteOffset": len(self.bytes), "byteLength": len(data)})
        self.bytes += data + b"\0" * (-len(data) % 4)
        entry = {"bufferView": view, "componentType": types[code], "count": len(rows), "type": kind, **more}
        return self.add("accessors", {**entry, "normalized": True} if normalized else entry)

    def node(self, name, parent=None, place=(0, 0, 0), **more):
        node = {"name": name, **more}
        if any(place):
            node["translation"] = [round(x, 5) for x in place]
        index = self.add("nodes", node)
        siblings = self.json["scenes"][0]["nodes"] if parent is None else self.json["nodes"][parent].setdefault("children", [])
        siblings.append(index)
        return index

    def material(self, name, picture=None, blend=False):
        material = {"name": name}
        if picture:
            texture = self.add("textures", {"source": self.add("images", {"uri": picture})})
            material["pbrMetallicRoughness"] = {"baseColorTexture": {"index": texture}}
        if blend:
            material["alphaMode"] = "BLEND"
        return self.add("materials", material)

    def mesh(self, shape, material, joints=None, normals=True):
        """Without normals a background takes no light."""
        low, high = ([f(p[i] for p in shape.points) for i in range(3)] for f in (min, max))
        attributes = {
            "POSITION": self.values(shape.points, "f", "VEC3", min=low, max=high),
            "TEXCOORD_0": self.values(shape.coordinates, "f", "VEC2"),
        }
        if normals:
            attributes["NORMAL"] = self.values(shape.normals(), "f", "VEC3")
        if joints:
            attributes["JOINTS_0"] = self.values([[joints[n] for n, _ in w] + [0] * (4 - len(w)) for w in shape.weights], "B", "VEC4")
            parts = [round(w[0][1] * 255) for w in shape.weights]
            attributes["WEIGHTS_0"] = self.values([(part, 255 - part, 0, 0) for part in parts], "B", "VEC4", normalized=True)
        indices = self.values([(i,) for triangle in shape.triangles for i in triangle], "H", "SCALAR")
        return self.add("meshes", {"primitives": [{"attributes": attributes, "indices": indices, "material": material}]})

    def motion(self, seconds, tracks):
        """`tracks`: {(node, "rotation"): [values at even times]}; tracks of equal length share their times."""
        samplers, channels, times_of = [], [], {}
        for (node, path), keys in tracks.items():
            count = len(keys)
            if count not in times_of:
                moments = [(seconds * i / (count - 1),) for i in range(count)]
                times_of[count] = self.values(moments, "f", "SCALAR", min=[0], max=[seconds])
            if path == "rotation":
                output = self.values([[round(x * 32767) for x in key] for key in keys], "h", "VEC4", normalized=True)
            else:
                output = self.values(keys, "f", "VEC3")
            samplers.append({"input": times_of[count], "output": output})
            channels.append({"sampler": len(samplers) - 1, "target": {"node": node, "path": path}})
        self.add("animations", {"samplers": samplers, "channels": channels})

    def write(self, path):
        if self.bytes:
            self.json["buffers"] = [{"byteLength": len(self.bytes)}]
        text = json.dumps(self.json, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        chunks = struct.pack("<II", len(text), 0x4E4F534A) + text
        if self.bytes:
            chunks += struct.pack("<II", len(self.bytes), 0x004E4942) + self.bytes
        write(path, struct.pack("<III", 0x46546C67, 2, 12 + len(chunks)) + chunks)


def write_camera(path, start, end, target, field_of_view, seconds=1.0):
    file = Gltf()
    camera = file.add("cameras", {"type": "perspective", "perspective": {"yfov": math.radians(field_of_view), "znear": 1}})
    eyes = [add(start, times(sub(end, start), ease(i / 12))) for i in range(13)]
    node = file.node("camera", place=start, camera=camera)
    file.motion(seconds, {(node, "translation"): eyes, (node, "rotation"): [look(eye, target) for eye in eyes]})
    file.write(path)

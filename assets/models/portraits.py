"""The flat pictures of the characters. They are drawn from the models, so that both show the same person."""
import json

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from . import cast, motions, props, rig
from .faces import EXPRESSIONS, Mood, draw_eyes, draw_mouth
from .figure import column, lighter, normalized, rotation, vertex_normals, write_image
from .files import link
from .people import Person
from .workers import in_parallel

# Drawn larger and shrunk, for smooth edges.
FINE = 2
LIGHT = normalized((-0.45, 0.55, 0.75))
SHADE, LINE = np.array((0.84, 0.78, 0.88)), np.array((44, 28, 48))
BATTLE_CRY = Mood("laugh", 0.95, 1.1)
COLORS = 128


def posed(look, pose):
    """The figure's parts and its face's patches, each with its points in the pose; and where the bones are."""
    figure, is_person = look.figure(), isinstance(look, Person)
    turns = rig.person_turns(pose) if is_person else rig.monster_turns(pose)
    places = rig.placements(figure, turns, np.array(pose["at"], float))

    def bent(part):
        names = {name for entry in part.binding for name in entry[:2]}
        by_bone = {name: (part.points - figure.bones[name][1]) @ places[name][0].T + places[name][1] for name in names}
        return np.array([by_bone[a][i] * (1 - share) + by_bone[b][i] * share for i, (a, b, share) in enumerate(part.binding)])

    parts = [(part, bent(part)) for part in figure.parts]
    for code, hand in ((look.right, "_j101"), (look.left, "_j100")) if is_person else ():
        turn, origin = places[hand]
        parts += [(part, part.points * look.size @ turn.T + origin) for part in (props.PROPS[code]().parts if code else ())]
    return parts, {name: (patch, bent(patch)) for name, patch in figure.patches.items()}


def rasterize(size, points, triangles, values, depth, target):
    """Writes the values of the triangles that face the viewer where they are nearer than `depth`. Points are in pixels."""
    corners = points[triangles]
    a, b, c = corners[:, 0], corners[:, 1], corners[:, 2]
    areas = (b[:, 0] - a[:, 0]) * (c[:, 1] - a[:, 1]) - (b[:, 1] - a[:, 1]) * (c[:, 0] - a[:, 0])
    lows = np.maximum(np.ceil(corners[:, :, :2].min(1)), 0).astype(int)
    highs = np.minimum(np.floor(corners[:, :, :2].max(1)) + 1, size).astype(int)
    for i in np.nonzero((areas < -1e-6) & (highs > lows).all(1))[0]:
        (left, top), (right, bottom) = lows[i], highs[i]
        x, y = np.arange(left, right)[None] - a[i, 0], np.arange(top, bottom)[:, None] - a[i, 1]
        u, v = b[i] - a[i], c[i] - a[i]
        s, t = (x * v[1] - y * v[0]) / areas[i], (y * u[0] - x * u[1]) / areas[i]
        z = a[i, 2] + s * u[2] + t * v[2]
        nearest = depth[top:bottom, left:right]
        shown = (s >= -1e-6) & (t >= -1e-6) & (s + t <= 1 + 1e-6) & (z > nearest)
        nearest[shown] = z[shown]
        first, second, third = values[triangles[i]]
        target[top:bottom, left:right][shown] = first + s[shown, None] * (second - first) + t[shown, None] * (third - first)


class Drawing:
    """A posed character in flat colours and lines, without a face as yet."""

    FAR = -1e4

    def __init__(self, look, pose, size, frame, turn=-16):
        """`frame(all points, middle of the eyes, width of the face)` gives the middle of the picture and the height that it spans."""
        self.face, self.size = look.face, size
        parts, patches = posed(look, pose)
        view = rotation(5) @ rotation(0, turn)
        eyes = patches["eye"][1] @ view.T
        middle, span = frame(np.concatenate([points for _, points in parts]) @ view.T, eyes.mean(0), np.ptp(patches["eye"][0].points[:, 0]))
        self.pixels = np.multiply(size, FINE)
        self.zoom = self.pixels[1] / span

        def to_pixels(points):
            return (points @ view.T - (middle[0], middle[1], 0)) * (self.zoom, -self.zoom, 1) + (*self.pixels / 2, 0)

        shape = self.pixels[::-1]
        self.depth, surface = np.full(shape, self.FAR), np.zeros((*shape, 5), np.float32)
        for number, (part, points) in enumerate(parts, 1):
            values = np.column_stack([vertex_normals(points, part.triangles) @ view.T, part.along, np.full(len(points), number)])
            rasterize(self.pixels, to_pixels(points), part.triangles, values, self.depth, surface)
        self.patches = {}
        for name, (patch, points) in patches.items():
            self.patches[name] = np.full((*shape, 2), -1, np.float32)
            rasterize(self.pixels, to_pixels(points), patch.triangles, patch.along, self.depth.copy(), self.patches[name])
        self.body = self._ink(self._paint(parts, surface, isinstance(look, Person)))

    def _paint(self, parts, surface, is_person):
        self.numbers = np.rint(surface[..., 4]).astype(int)
        paints = np.array([column("#000000")] + [column(part.paint) for part, _ in parts])
        colors = paints[self.numbers, np.rint(np.clip(surface[..., 3], 0, 1) * 63).astype(int)]
        light = normalized(surface[..., :3]) @ LIGHT
        # A person's first part is the head, and a face stays bright.
        shaded = light < np.where((self.numbers == 1) & is_person, -0.25, 0.3)
        # What lies before a point, a little towards the light, throws its shadow there.
        towards = (round(2.2 * self.zoom), round(1.0 * self.zoom))
        shaded |= (np.roll(self.depth, towards, (0, 1)) > self.depth + 1.2) & (np.roll(self.numbers, towards, (0, 1)) != self.numbers)
        colors[shaded] *= SHADE
        return colors

    def _ink(self, colors):
        covered = self.numbers > 0
        edges = np.zeros(covered.shape, bool)
        for axis in (0, 1):
            step = np.abs(np.diff(self.depth, axis=axis, append=self.depth.take([-1], axis)))
            other = np.diff(self.numbers, axis=axis, append=self.numbers.take([-1], axis)) != 0
            contrast = np.abs(np.diff(colors, axis=axis, append=colors.take([-1], axis))).sum(2)
            edges |= other & ((step > 0.9) | (contrast > 110)) | (step > 7)
        width = min(max(self.zoom * 0.3, 1.2), 2.4)
        inner, rim = grown(edges, width * 0.55), grown(covered, width * 1.5) & ~covered
        colors[inner] = colors[inner] * 0.38 + LINE * 0.5
        colors[rim] = LINE
        return Image.fromarray(np.dstack([colors, (covered | rim) * 255]).astype(np.uint8))

    def _features(self, mood):
        image = Image.new("RGBA", self.body.size)
        for name, picture in (("eye", draw_eyes(self.face, mood)), ("mouth", draw_mouth(self.face, mood))):
            coordinates, layer = self.patches[name], np.zeros((*self.depth.shape, 4), np.uint8)
            shown = coordinates[..., 0] >= 0
            x, y = (np.clip(coordinates[shown], 0, 0.999) * picture.size).astype(int).T
            layer[shown] = np.asarray(picture)[y, x]
            image.alpha_composite(Image.fromarray(layer))
        return image

    def _shrunk(self, image):
        return image.resize(self.size, Image.BOX)

    def faceless(self):
        return self._shrunk(self.body)

    def only_face(self, mood):
        return self._shrunk(self._features(mood))

    def whole(self, mood=EXPRESSIONS["normal"]):
        return self._shrunk(Image.alpha_composite(self.body, self._features(mood)))


def grown(mask, radius):
    result, reach = mask.copy(), int(radius + 0.5)
    padded = np.pad(mask, reach)
    for y in range(-reach, reach + 1):
        for x in range(-reach, reach + 1):
            if x * x + y * y <= (radius + 0.4) ** 2:
                result |= padded[reach + y:reach + y + mask.shape[0], reach + x:reach + x + mask.shape[1]]
    return result


# --- Frames


def whole_figure(aspect, least=0):
    def frame(points, eyes, face):
        low, high = points.min(0), points.max(0)
        span = max((high[1] - low[1]) * 1.05, (high[0] - low[0]) * 1.04 / aspect, least)
        return ((low[0] + high[0]) / 2, low[1] + span * 0.48 if least else (low[1] + high[1]) / 2), span

    return frame


def round_face(faces, eyes_from_top, bodies=0):
    """It spans so many widths of the face, and at least that share of the body's: a giant's small head alone tells nobody who
    he is."""
    def frame(points, eyes, face):
        span = max(face * faces, np.ptp(points[:, 0]) * bodies)
        return (eyes[0] + face * 0.1, eyes[1] - (0.5 - eyes_from_top) * span), span

    return frame


def on_plate(image, color, radius):
    plate = Image.new("RGBA", image.size, lighter(color, 0.45))
    glow = Image.new("L", image.size)
    ImageDraw.Draw(glow).ellipse((image.width * 0.1, image.height * 0.1, image.width * 0.9, image.height * 0.9), 170)
    plate.paste("#fffaf0", mask=glow.filter(ImageFilter.GaussianBlur(image.width / 10)))
    plate.alpha_composite(image)
    return rounded(plate, radius)


def rounded(image, radius):
    mask = Image.new("L", (image.width * 4, image.height * 4))
    ImageDraw.Draw(mask).rounded_rectangle((8, 8, mask.width - 9, mask.height - 9), radius * 4, 255)
    result = Image.new("RGBA", image.size)
    result.paste(image, mask=mask.resize(image.size, Image.BOX))
    return result


def write_picture(path, image, colors=COLORS):
    """With a palette: chosen for the opaque pixels by their numbers, so that faces keep their tones."""
    pixels = np.asarray(image)
    solid = pixels[..., 3] > 215
    if solid.sum() < colors * 40:
        return write_image(path, image, 48)
    edge_colors = 16
    inside = Image.fromarray(pixels[solid][None, :, :3]).quantize(colors - edge_colors, Image.MAXCOVERAGE, 2)
    edge = Image.fromarray(pixels[~solid][None]).quantize(edge_colors, Image.FASTOCTREE) if (~solid).any() else None
    numbers = np.zeros(solid.shape, np.uint8)
    numbers[solid] = np.asarray(inside)[0] + edge_colors
    palette = np.zeros((256, 4), np.uint8)
    opaque = np.reshape(inside.getpalette(), (-1, 3))[:colors - edge_colors]
    palette[edge_colors:edge_colors + len(opaque)] = np.column_stack([opaque, np.full(len(opaque), 255)])
    if edge:
        numbers[~solid] = np.asarray(edge)[0]
        palette[numbers[~solid]] = np.asarray(edge.convert("RGBA"))[0]
    result = Image.fromarray(numbers, "P")
    result.putpalette(palette[:colors].tobytes(), "RGBA")
    write_image(path, result)


def expression_paths(character_id):
    code = cast.code_of(character_id)
    stem = f"2d/character/{code}/{code}"
    return stem + "_pose.png", {name: f"{stem}_face_{name}.png" for name in EXPRESSIONS}


def draw_character(row, leads_group):
    look = cast.look_of(row)
    is_person = isinstance(look, Person)
    standing, talking, striking = motions.portrait_poses(look)
    color = cast.ELEMENT_COLORS[row["elementType"]]

    write_picture(row["standingImagePath"], Drawing(look, standing, (400, 600), whole_figure(2 / 3, 188)).whole())
    cut_in = Drawing(look, striking, (320, 320), round_face(2.9, 0.42) if is_person else whole_figure(1), -24)
    write_picture(row["cutInImagePath"], cut_in.whole(BATTLE_CRY))
    head = Drawing(look, talking, (256, 320), round_face(2.35, 0.52) if is_person else round_face(2.7, 0.52, 0.78)).whole()
    write_picture(row["btnImagePath"], rounded(head.resize((128, 160), Image.LANCZOS), 20))
    square = head.crop((0, 22, 256, 278))
    write_picture(row["battleThumbnailImagePath"], on_plate(square.resize((144, 144), Image.LANCZOS), color, 20))
    write_picture(row["squareThumbnailImagePath"], on_plate(square.resize((160, 160), Image.LANCZOS), color, 20))
    if row["characterId"] < 300000:
        variant = "" if leads_group else f"_{row['characterId']}"
        link(f"2d/gacha/comic/ch{row['characterGroupId']}{variant}_character_cutin_comic.png", row["cutInImagePath"])
    if not leads_group:
        return
    bust = Drawing(look, talking, (376, 496), round_face(3.0, 0.43) if is_person else whole_figure(376 / 496))
    pose_path, face_paths = expression_paths(row["characterId"])
    write_picture(pose_path, bust.faceless())
    for name, mood in EXPRESSIONS.items():
        write_image(face_paths[name], bust.only_face(mood), 48)


def write_expression_table(leaders):
    rows = []
    for group, character_id in leaders.items():
        pose_path, face_paths = expression_paths(character_id)
        rows += [{"characterGroupId": group, "characterExpressionType": number, "poseImagePath": pose_path, "faceImagePath": path}
                 for number, path in enumerate(face_paths.values(), 1)]
    (cast.TABLES / "mCharacterExpression.json").write_text("[\n" + ",\n".join("    " + json.dumps(row) for row in rows) + "\n]\n")


def make():
    rows, leaders = cast.characters(), {}
    for row in rows:
        leaders.setdefault(row["characterGroupId"], row["characterId"])
    in_parallel(draw_character, [(row, row["characterId"] in leaders.values()) for row in rows])
    write_expression_table(leaders)

#!/usr/bin/env python3
"""Writes the stand-ins for movies and effects: short texts that say how long each one lasts, in place of what
only the media kits' own tools can make. Run it after a change here and commit the results.

  .usm  width, height, seconds; then lines "shot BACKDROP FIGURE...", pictures that share the time, and "sound FILE"
  .bmb  life in frames of 1/30 s, 0 is endless; then lines "texture NAME" and "model NAME"
"""
import pathlib
import struct
import zlib

ASSETS = pathlib.Path(__file__).resolve().parent


def shot(place, *cast):
    return " ".join([f"shot 2d/novel/bg/{place}.png", *(f"2d/character/{code}/{code}_standing.png" for code in cast)])


def summoning(seconds, sky, seal, *more):
    return [f"852 1136 {seconds}", f"shot 2d/gacha/animation/{sky}.png 2d/gacha/animation/{seal}.png", *more]


MOVIES = {
    "splash": ["640 1136 6", "shot 2d/title/sky.png 2d/title/logo.png"],
    "opening": ["1136 640 10", "sound sound/wave/title.ogg",
                shot("village", "ch002001", "ch001001", "ch003001"),
                shot("meadow", "mt001001", "mt003001", "mt002001"),
                shot("itsukushima_practice_field", "ch006001", "ch007001", "ch005001"),
                shot("tatara_practice_field_kegare", "mt005001", "mt028001", "mt029001"),
                shot("rainbow_road", "ch039002", "ch001002", "ch040002")],
    "tutorial01": ["852 1136 8", "sound sound/wave/story.ogg", shot("village_night"), shot("village_dark"),
                   shot("tatara_practice_field_kegare", "mt028001"), shot("meadow", "ch001001")],
    "gachaloop1": summoning(2, "bg_image", "seal", "sound sound/wave/gacha.ogg"),
    "gachaloop2": summoning(2, "bg_image2", "seal", "sound sound/wave/gacha.ogg"),
    "gachaStart1": summoning(4, "bg_image", "seal_open"),
    "gachaStart2": summoning(4, "bg_image2", "seal_open"),
}

# Plain glows; those of battles are drawn by make_effects.py.
EFFECTS = """
    ef_aura_sp02 ef_bs_kyubi_skillA_hit ef_bt_kinuha_skillB_in_smoke ef_ui_gacha
    s
""".split()


def write(path, content):
    file = ASSETS / path
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(content if isinstance(content, bytes) else content.encode())


def glow(size=32):
    """A soft white disc as PNG."""
    rows = b""
    for y in range(size):
        rows += b"\0"
        for x in range(size):
            distance = ((x + 0.5 - size / 2) ** 2 + (y + 0.5 - size / 2) ** 2) ** 0.5 / (size / 2)
            rows += b"\xff\xff\xff" + bytes([int(255 * max(0, 1 - distance) ** 1.5)])

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    header = struct.pack(">IIBBBBB", size, size, 8, 6, 0, 0, 0)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b"")


def main():
    for name, lines in MOVIES.items():
        write(f"movie/{name}.usm", "\n".join(lines) + "\n")
    for name in EFFECTS:
        write(f"3d/bishamon/bmsln/{name}.bmb", "45\ntexture glow\n")
    write("3d/bishamon/texture/glow.png", glow())


if __name__ == "__main__":
    main()

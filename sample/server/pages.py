"""What all web pages share: a picture at the head, and a style for browsers. The game shows them in a look of its own."""

import struct
import sys
from pathlib import Path

from aiohttp import web

HOME = Path(__file__).resolve().parents[2]
ADDRESS = "/front/assets/assets"
PICTURES = {"img/comic/": ["sample/comics"], "img/head/": ["sample/pages", "sample/assets", "assets"]}
STYLE = (
    "body{max-width:600px;margin:auto;padding:8px 12px;background:#fbf7ec;color:#243040;font:16px/1.6 sans-serif}"
    "img{max-width:100%;height:auto}h1{font-size:24px}h2{font-size:19px;color:#2d6f9f}"
    "a{display:block;padding:10px 16px;border:2px solid #d5dbe5;border-radius:12px;background:#fff;color:inherit;"
    "text-decoration:none}"
)


def find_picture(path):
    """The file behind an address, or none."""
    for start, folders in PICTURES.items():
        for folder in folders if path.startswith(start) else ():
            picture = (HOME / folder / path.removeprefix(start)).resolve()
            if HOME / folder in picture.parents and picture.suffix == ".png" and picture.is_file():
                return picture
    return None


async def send_picture(request):
    picture = find_picture(request.match_info["path"])
    if not picture:
        print(f"server: there is no such picture, and no function is marked @page: {request.path}", file=sys.stderr)
        raise web.HTTPNotFound()
    return web.Response(body=picture.read_bytes(), content_type="image/png")


def dress(body, head, is_from_news):
    """The whole page. The picture's size keeps its place until it has come."""
    width, height = struct.unpack(">II", find_picture(f"img/head/{head}").read_bytes()[16:24])
    back = f"<p><a href='{ADDRESS}/html/announce.html'>소식 목록으로</a>" if is_from_news else ""
    return (
        "<!doctype html><meta charset=utf-8><meta name=viewport content='width=device-width'><title>탈베크</title>"
        f"<style>{STYLE}</style><img src='{ADDRESS}/img/head/{head}' width={width} height={height} alt=''>{body}{back}"
    )

"""The asset server: offers the files of a folder, with the lists by which the game finds out what is new."""

import asyncio
import hashlib
import json
import zlib
from functools import lru_cache
from pathlib import Path

from aiohttp import web

PACKAGE_MARK = ".package"  # a file in each folder that the game fetches by itself, when it is needed
DEFLATED = {".ccbi", ".csv", ".json", ".lua", ".plist", ".txt", ".xml"}


@lru_cache(maxsize=10000)
def read(path, _changed):
    """A file as it is sent, and its line in the list. The time of its last change makes the cache notice a new one."""
    content = path.read_bytes()
    sent = zlib.compress(content) if path.suffix in DEFLATED else content
    entry = {"md5": hashlib.md5(sent).hexdigest(), "size": len(sent)}
    return sent, entry | ({"basesize": len(content)} if path.suffix in DEFLATED else {})


class Assets:
    def __init__(self, folder, take_fault):
        self.folder, self.take_fault = Path(folder).resolve(), take_fault

    def manifests(self, package):
        """The version, the list, and its packed form, for the main package ("") or that of a folder."""
        packages = [path.parent for path in self.folder.rglob(PACKAGE_MARK)]
        inner = [path for path in packages if path != self.folder / package]
        files = [path for path in sorted((self.folder / package).rglob("*")) if path.is_file() and path.name != PACKAGE_MARK]
        files = [path for path in files if not any(other in path.parents for other in inner if package == "")]
        assets = {str(path.relative_to(self.folder)): read(path, path.stat().st_mtime_ns)[1] for path in files}
        content = {"assets": assets}
        if package == "":
            content["sub"] = sorted(f"{path.relative_to(self.folder)}/" for path in packages)
        project = json.dumps(content).encode()
        return {
            "version.manifest": json.dumps({"version": str(zlib.crc32(project)), "projectFileSize": len(project)}).encode(),
            "project.manifest": zlib.compress(project),
        }

    async def answer(self, request):
        path = self.folder / request.match_info["path"]
        if self.folder not in path.resolve().parents:
            raise web.HTTPNotFound()
        if path.name in ("version.manifest", "project.manifest"):
            return web.Response(body=self.manifests(str(path.parent.relative_to(self.folder)).removeprefix("."))[path.name])
        if not path.is_file() or self.take_fault("missing-asset"):
            raise web.HTTPNotFound()
        content, _ = read(path, path.stat().st_mtime_ns)
        if self.take_fault("damaged-asset"):
            content = bytes([content[0] ^ 1]) + content[1:] if content else b"?"
        start = request.http_range.start or 0
        response = web.StreamResponse(status=206 if start else 200, headers={"Content-Length": str(len(content) - start)})
        await response.prepare(request)
        if self.take_fault("slow-asset"):
            await response.write(content[start : (start + len(content)) // 2])
            await asyncio.sleep(30)
            if request.transport:  # else the client didn't wait
                request.transport.close()
            return response
        await response.write(content[start:])
        return response

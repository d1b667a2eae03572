"""Copies of the device and the world: what a kill at that moment would leave behind."""

import shutil
from pathlib import Path


class Moments:
    """For each request that changes the world two: before its answer arrives, and just before the next request."""

    def __init__(self, folder, world_file):
        self.folder, self.world_file = folder and Path(folder), world_file
        self.count, self.last = 0, ""

    def before(self, api):
        if self.last:
            self.take(f"{self.last}-answered")
        self.last = ""

    def after(self, api, has_changed):
        if self.folder and has_changed:
            self.last = api.replace("/", "_")
            self.take(f"{self.last}-lost")

    def take(self, name):
        self.count += 1
        copy, session = self.folder / f"{self.count:03}-{name}", Path(self.world_file).parent
        copy.mkdir(parents=True)
        shutil.copy(self.world_file, copy)
        shutil.copytree(session / "data", copy / "data")
        if (key_chain := session / "data.keychain").exists():
            shutil.copy(key_chain, copy)

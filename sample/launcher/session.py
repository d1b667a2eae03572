"""The player's devices and the server that they talk to."""

import http.client
import shutil
import sqlite3
import subprocess
import sys
from contextlib import closing

from places import SAMPLE
from tours import TourError

ACTIVITY = "jp.co.brenmoss.vantorquelle.AppActivity"
STORAGE = "HrmmDm7v4wQkRjg8YSGfkA9vLjZL7mJr"  # the file of the game's `LocalStorage`
MISSING = "Missing: "
HAD_MISTAKES = 3  # the checked game's exit code when it did all steps all the same


class Session:
    """All that lasts lies in one folder: the world, and of each device the game's data with the key chain beside it."""

    def __init__(self, built, program, folder, server_options):
        self.built, self.program, self.folder, self.server_options = built, program, folder, server_options
        self.data, self.package = folder / "data", folder / "package"
        self.missing = set()

    def __enter__(self):
        self.package.mkdir(parents=True, exist_ok=True)
        # The server ends when its input closes, so it never outlives this process.
        command = ["/usr/bin/python3", SAMPLE / "server", "--piped", "--state", self.folder / "world.json", *self.server_options]
        self.server = subprocess.Popen(command, stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True)
        port = self.server.stdout.readline().strip()
        if not port:
            raise TourError("the server does not start")
        self.address = f"127.0.0.1:{port}"
        self.install()
        return self

    def __exit__(self, *_):
        self.server.communicate()

    def install(self):
        """The build's package, with settings that name this server."""
        for part in ("assets", "fonts"):
            (self.package / part).unlink(missing_ok=True)
            (self.package / part).symlink_to(self.built / "package" / part)
        settings = (SAMPLE / "settings.json").read_text(encoding="utf-8")
        (self.package / "settings.json").write_text(settings.replace("@SERVER@", self.address), encoding="utf-8")

    def order(self, line):
        """Whether the server took it, and its words."""
        with closing(http.client.HTTPConnection(self.address)) as connection:
            connection.request("POST", "/control", line.encode())
            answer = connection.getresponse()
            return answer.status == 200, answer.read().decode()

    def store(self, values):
        if not values:
            return
        self.data.mkdir(exist_ok=True)
        with closing(sqlite3.connect(self.data / STORAGE)) as storage, storage:
            storage.execute("create table if not exists data (key text primary key, value text not null)")
            storage.executemany("insert or replace into data values (?, ?)", values.items())

    def change_device(self):
        """The one that is used lies always in the same place."""
        for end in ("", ".keychain"):
            used, other, between = (self.folder / f"{name}{end}" for name in ("data", "other-data", "between"))
            for old, new in ((used, between), (other, used), (between, other)):
                if old.exists():
                    old.rename(new)

    def prepare(self, tour, launch):
        if launch.device == "other":
            self.change_device()
        if launch.device == "fresh":
            shutil.rmtree(self.data)
            self.data.with_suffix(".keychain").unlink(missing_ok=True)
        if not self.data.exists():
            self.store(tour.new_device())
        self.store(launch.stored)
        for line in launch.orders:
            is_taken, words = self.order(line)
            if not is_taken:
                raise TourError(f'the server does not take "{line}": {words}')

    def play(self, tour, game_options, is_checked, working_folder):
        """Gives the exit code: 0 if every launch went well."""
        result = 0
        for launch in tour.launches:
            self.prepare(tour, launch)
            code = self.launch(launch.steps, game_options, is_checked, working_folder)
            result = code or result
            if code not in (0, HAD_MISTAKES):
                break
        return result

    def command(self, steps, options, is_checked=True):
        java = ["java", "-cp", self.built / "talvek.jar", f"-Djava.library.path={self.built}", ACTIVITY]
        command = [self.built / self.program] if is_checked else java
        command += ["--assets", self.package, "--data", self.data, "--control", f"http://{self.address}/control"]
        return [*command, "--do", steps, *options]

    def launch(self, steps, options, is_checked, working_folder):
        file = self.folder / "launch.steps"
        file.write_text("".join(f"{step}\n" for step in steps), encoding="utf-8")
        command = self.command(f"@{file}", options, is_checked)
        with subprocess.Popen(command, cwd=working_folder, stdin=subprocess.DEVNULL, stderr=subprocess.PIPE) as game:
            for line in (line.decode(errors="replace") for line in game.stderr):
                if line.startswith(MISSING):
                    self.missing.add(line.removeprefix(MISSING).strip())
                elif not (is_checked and line.startswith("TextureCache: no picture")):  # they are listed at the end
                    print(line, end="", file=sys.stderr, flush=True)
        return game.returncode

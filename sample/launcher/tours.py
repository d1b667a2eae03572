"""Reads tours. The steps that need more than the game's process are taken out here; the rest is the game's to read."""

import re
from dataclasses import dataclass, field
from pathlib import Path

from places import PLAYERS, TOURS

OUTSIDE_QUOTES = r'(?=(?:[^"]*"[^"]*")*[^"]*$)'
DEEPEST = 20
DEVICES = ("", "fresh", "other")  # after a restart
SEED = "1"
TOUR_DATE = "2026-03-04T12:00:00+09:00"
GAME_ZONE = "KST-9"


class TourError(Exception):
    pass


@dataclass
class Launch:
    """One life of the game's process, and what is prepared before it."""

    device: str = ""  # one of DEVICES
    orders: list = field(default_factory=list)
    stored: dict = field(default_factory=dict)
    steps: list = field(default_factory=list)


def read_file(path):
    try:
        lines = path.read_text(encoding="utf-8").splitlines()
    except OSError:
        names = " ".join(sorted(tour.stem for tour in TOURS.glob("*.steps")))
        raise TourError(f"there is no {path}. The tours are: {names}") from None
    return [re.sub(r'^((?:[^"]|"[^"]*")*?)(^|\s)#.*', r"\1", line) for line in lines]


class Tour:
    """A tour by its name and steps that follow it, either of which may be absent."""

    def __init__(self, player, name, more_steps, percent=100):
        self.player, self.launches, self.words = player, [Launch()], {}
        if name:
            self.add([f"tour {name}"])
            self.cut(percent)
        self.add(read_file(Path(more_steps[1:])) if more_steps.startswith("@") else re.split(";" + OUTSIDE_QUOTES, more_steps))
        self.player = self.player or "new"

    def cut(self, percent):
        """Keeps the first part of the steps."""
        left = sum(len(launch.steps) for launch in self.launches) * percent // 100
        for number, launch in enumerate(self.launches):
            if left < len(launch.steps):
                del launch.steps[left:], self.launches[number + 1 :]
                return
            left -= len(launch.steps)

    def new_device(self):
        """What the player's device holds before its first launch."""
        return {} if self.player == "new" else Tour("new", None, f"@{PLAYERS / self.player}.steps").launches[0].stored

    def compare_belongings(self):
        """Device and server have to agree at the end of each launch that came home. A walk compares them by itself."""
        for steps in (launch.steps for launch in self.launches):
            end = len(steps) - (steps[-1:] == ["kill"])
            if any(re.search(r"\bHome$", step) for step in steps) and not re.match("agree|wander", steps[end - 1]):
                steps.insert(end, "agree")

    def spell_out(self, match):
        if match[1] not in self.words:
            raise TourError(f"no step before has said what {match[0]} stands for")
        return self.words[match[1]]

    def add(self, steps, depth=0):
        if depth > DEEPEST:
            raise TourError("a tour begins with itself")
        for step in filter(None, map(str.strip, steps)):
            step = re.sub(r"\$([A-Z_]+)", self.spell_out, step)
            word, _, rest = step.partition(" ")
            launch = self.launches[-1]
            if word == "let":
                name, _, text = rest.partition(" ")
                self.words[name] = text
            elif len(several := re.split(";" + OUTSIDE_QUOTES, step)) > 1:
                self.add(several, depth + 1)
            elif word == "tour":
                self.add(read_file(Path(rest) if rest.endswith(".steps") else TOURS / f"{rest}.steps"), depth + 1)
            elif word == "player":
                self.player = self.player or rest
            elif word == "restart":
                if rest not in DEVICES:
                    raise TourError(f'"{step}": a device is "fresh" or "other"')
                launch.steps.append("kill")
                self.launches.append(Launch(rest))
            elif word == "wander":
                launch.steps.append(step)
                self.add(["restart", "tour start", "agree"], depth + 1)
            elif word == "server" and not launch.steps:
                launch.orders.append(rest)
            elif word == "stored":
                if launch.steps:
                    raise TourError(f'"{step}" has to stand before the first step of a launch')
                key, _, value = rest.partition(" ")
                launch.stored[key] = value
            elif word == "server" and next((each for each in reversed(launch.steps) if each in ("away", "return")), "") == "away":
                raise TourError(f'"{step}" has to stand before "away" or behind "return": in between the game hears no answer')
            else:
                launch.steps.append(step)

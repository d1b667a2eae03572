"""Plays tours with requests that fail, and looks whether the player can go on each time.

A replay plays the tour step by step. The server lets the next request fail that has not failed yet, the popup is closed, and
the last steps are done again. Where that works the replay goes on, so one of them tries many requests. Where it does not, all
that is left to ask is whether the player gets home.
"""

import re
import shutil
import subprocess
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass

from session import Session
from tours import SEED, TOUR_DATE, TourError

REFUSAL, LOST_CONNECTION = 'PopupFrame "시험용 에러"', 'PopupFrame "통신 실패"'
CLOSE = ("_leftButton", "_centerButton", "_rightButton")
LOOKS = ("see", "gone", "scene")
PRESSES = ("press", "tap", "hold", "drag", "back")
NOT_REPEATED = ("server", "java", "log", "wait")
PRESSES_TO_REPEAT = 3
PATIENCE, PATIENCE_FOR_POPUPS = 15, 2  # seconds of the game's time
AGAIN, HOME, UNASKED = "again", "home", "-"
STUCK, DIFFERS, BROKEN = "STUCK", "DIFFERS", "BROKEN"
FAILURES = (STUCK, DIFFERS, BROKEN)


@dataclass
class Way:
    """How a request fails, and how the player closes what he is told."""

    fault: str
    popup: str = REFUSAL
    buttons: tuple = CLOSE
    before: tuple = ()
    after: tuple = ()
    repeats_itself: bool = False


WAYS = {
    "refused": Way("refused"),
    "away": Way("refused", before=("away", "frames 3", "return", "wait 1")),
    "cut": Way("cut", LOST_CONNECTION),
    "retried": Way("cut", LOST_CONNECTION, CLOSE[::-1], repeats_itself=True),
    "support": Way("contact-support", after=("press PopupWebview/_closeButton, PopupWebview/_centerButton",)),
    "token": Way("wrong-token", repeats_itself=True),
}


class Game:
    """A launch that is told its steps one by one. `script` keeps those that were done, as a tour that repeats them."""

    def __init__(self, session, script, log):
        self.session, self.script, self.patience = session, script, 120
        command = session.command("converse", ["--offscreen", "--seed", SEED])
        pipes = {"stdin": subprocess.PIPE, "stdout": subprocess.PIPE, "stderr": log}
        self.process = subprocess.Popen(command, cwd=session.folder, text=True, **pipes)

    def do(self, step, patience=None):
        """ "done", "failed", "refused" if a request failed before, or nothing when the game has ended."""
        if step.startswith("patience "):
            self.patience = step.split()[1]
            self.script.append(step)
            return "done"
        if step.startswith("server "):
            is_taken, _ = self.session.order(step.removeprefix("server "))
            result = "done" if is_taken else "failed"
        else:
            try:
                print(f"patience {patience or self.patience}; {step}", file=self.process.stdin, flush=True)
            except BrokenPipeError:
                return ""
            answers = (line.strip() for line in self.process.stdout)
            result = next((line for line in answers if line in ("done", "failed", "refused")), "")
        if result == "done":
            self.script.append(step)
        return result

    def end(self):
        """Gives the exit code."""
        self.process.communicate()
        return self.process.returncode


class Replay:
    """One play of a tour, in which the wanted requests fail one after the other; `outcomes` has those that did."""

    def __init__(self, tour, way, wanted, folder, built):
        self.tour, self.way, self.wanted, self.folder, self.built = tour, way, wanted, folder, built
        self.outcomes, self.steps_of = {}, {}  # by request
        self.script, self.last, self.is_tried_again = [f"player {tour.player}"], None, False

    def play(self):
        self.folder.mkdir(parents=True)
        world = ["--player", self.tour.player, "--seed", SEED, "--date", TOUR_DATE]
        session = Session(self.built, "checked_game", self.folder, world)
        with session, open(self.folder / "log.txt", "w", encoding="utf-8") as log:
            self.session = session
            for number, launch in enumerate(self.tour.launches):
                session.prepare(self.tour, launch)
                self.script += ["restart fresh" if launch.is_on_new_device else "restart"] * (number > 0)
                self.script += [f"stored {key} {value}" for key, value in launch.stored.items()]
                self.script += [f"server {order}" for order in launch.orders]
                self.arm()
                self.game = Game(session, self.script, log)
                goes_on = self.play_steps(launch.steps)
                if self.game.end() and self.outcomes.get(self.last) in (AGAIN, HOME):
                    self.outcomes[self.last] = BROKEN
                if not goes_on:
                    break
        (self.folder / "repeat.steps").write_text("".join(f"{line}\n" for line in self.script), encoding="utf-8")
        return self

    def arm(self):
        """The next wanted request that has not failed yet is to fail."""
        if left := self.wanted - self.outcomes.keys():
            self.session.order(f"{self.way.fault} at {' '.join(sorted(left))}")

    def take_failed(self, step):
        """The wanted request that has just failed, if any."""
        failed = None
        for name in self.session.order("recent")[1].split():
            self.steps_of.setdefault(name.rstrip("!"), step)
            if name.endswith("!") and name.rstrip("!") in self.wanted:
                failed = name.rstrip("!")
        return failed

    def play_steps(self, steps):
        """False when the tour could not go on."""
        at, farthest, goal, places = 0, 0, 0, []
        while at < len(steps):
            step, word = steps[at], steps[at].split()[0]
            if word == "kill":
                self.game.do(step)
                return True
            if word == "shot" or (self.wanted and step.startswith("server asked")) or (at < farthest and word in NOT_REPEATED):
                at += 1
                continue
            farthest = max(farthest, at)
            line = len(self.script)
            result = self.game.do(step, PATIENCE if self.is_tried_again else None)
            if failed := self.take_failed(step):
                self.script.insert(line, f"server {self.way.fault} at {failed}")
                self.last, self.is_tried_again, self.outcomes[failed] = failed, True, AGAIN
                self.close_popup(step if result == "refused" else "")
                places = self.places(steps, at, result == "done")
                goal = next((i for i in range(at + 1, len(steps)) if steps[i].split()[0] in LOOKS + PRESSES), at)
                at = places.pop(0)
            elif result == "done":
                if self.is_tried_again and at >= goal:
                    self.is_tried_again = False
                    self.arm()
                at += 1
            elif result == "failed" and self.is_tried_again and places:
                at = places.pop(0)
            elif result != "refused":  # that was the tour's own doing, or nobody was to hear of it
                self.lead_home(step, result)
                return False
        return True

    def places(self, steps, at, is_done):
        """Where the tour may go on: at the step itself, which the title wants twice, at the presses before it, or after it."""
        presses = [i for i in range(at) if steps[i].split()[0] in PRESSES][-PRESSES_TO_REPEAT:]
        following = [at + 1] if is_done and at + 1 < len(steps) else []
        return following + [at] if self.way.repeats_itself else [at, at, *presses[::-1], *following]

    def close_popup(self, interrupted):
        if self.way.fault == "wrong-token":
            return
        for step in self.way.before:
            self.game.do(step)
        if self.game.do(f"see {self.way.popup}", PATIENCE_FOR_POPUPS) != "done":
            return  # not every failure is told
        if " until " in interrupted:
            self.script.insert(-1, f"{interrupted.split(' until ')[0]} until {self.way.popup}")
        self.game.do("press " + ", ".join(f"{self.way.popup}/{button}" for button in self.way.buttons), PATIENCE)
        for step in self.way.after:
            self.game.do(step, PATIENCE)

    def lead_home(self, step, result):
        if not self.last:
            raise TourError(f'{self.folder}: the tour fails by itself at "{step}"')
        self.session.order("calm")
        self.script.append(f"# In vain: {step}")
        if not result:
            self.outcomes[self.last] = BROKEN
        elif self.game.do("home") != "done":
            self.outcomes[self.last] = STUCK
            self.script.append("home")
        elif self.game.do("agree") != "done":
            self.outcomes[self.last] = DIFFERS
            self.script.append("agree")
        else:
            self.outcomes[self.last] = HOME


def own_faults(tour):
    """Requests that the tour lets fail itself."""
    orders = [f"server {order}" for launch in tour.launches for order in launch.orders]
    steps = orders + [step for launch in tour.launches for step in launch.steps]
    return {name for step in steps if (found := re.match(r"server \S+ at (.+)", step)) for name in found[1].split()}


def try_way(tour, name, wanted, folder, built):
    """Replays the tour until each of these requests has failed once in this way. Gives the outcomes with their folders."""
    found = {}
    while left := wanted - found.keys():
        replay = Replay(tour, WAYS[name], left, folder / f"{name}-{len(found)}", built).play()
        if not replay.outcomes:
            break
        found |= {request: (outcome, replay.folder) for request, outcome in replay.outcomes.items()}
    return found | {request: (UNASKED, replay.folder) for request in wanted - found.keys()}


def find_requests(tours, pool, folder, built):
    """Plays each tour as it is. Gives the requests to try of each; what another one sends at the same step is left out."""
    plain = {name: pool.submit(Replay(tour, None, set(), folder / name / "plain", built).play) for name, tour in tours.items()}
    known, wanted = set(), {}
    for name, tour in tours.items():
        try:
            sent = set(plain[name].result().steps_of.items()) - known
        except TourError as error:
            print(error, flush=True)
            continue
        known |= sent
        wanted[name] = {request for request, _ in sent} - own_faults(tour)
    return wanted


def fail_each(tours, cases, jobs, folder, built):
    """`tours` by name, and cases "WAY:REQUEST", without which all are tried. Prints a table, and gives the exit code."""
    shutil.rmtree(folder, ignore_errors=True)
    rows, failures = {}, []
    with ThreadPoolExecutor(jobs) as pool:
        wanted = {} if cases else find_requests(tours, pool, folder, built)
        replays = []
        for name, tour in tours.items():
            for way in WAYS:
                chosen = {case.partition(":")[2] for case in cases if case.startswith(f"{way}:")} or wanted.get(name)
                if chosen:
                    replays.append((name, way, pool.submit(try_way, tour, way, chosen, folder / name, built)))
        for name, way, replay in replays:
            if replay.exception():
                failures.append(f"{name} {way}: {replay.exception()}")
                continue
            for request, (outcome, place) in replay.result().items():
                rows.setdefault(f"{name} {request}", {})[way] = outcome
                if outcome in FAILURES or (cases and outcome == UNASKED):
                    failures.append(f"{outcome} {name}: {request} {way}, see {place}/")
    width = max(map(len, rows), default=0)
    print(" " * width, *(f"{way:8}" for way in WAYS))
    for row, outcomes in sorted(rows.items()):
        print(row.ljust(width), *(f"{outcomes.get(way, '')!s:8}" for way in WAYS))
    print(*failures, sep="\n", flush=True)
    return 1 if failures else 0

"""Plays tours with requests that fail, and looks whether the player can go on each time.

A replay plays the tour step by step. The server lets a request fail, the popup is closed, and the last steps are done again.
Then the same request fails in the next way, and in the end it is answered. So one replay tries many requests in all ways. Where
the tour does not go on, all that is left to ask is whether the player gets home; the next replay tries what is left.
"""

import re
import subprocess
import threading
from collections import Counter
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass

from session import Session
from tours import SEED, TOUR_DATE, TourError

REFUSAL, LOST_CONNECTION = 'PopupFrame "시험용 에러"', 'PopupFrame "통신 실패"'
CLOSE = ("_leftButton", "_centerButton", "_rightButton")
LOOKS = ("see", "gone", "scene")
PRESSES = ("press", "tap", "hold", "drag", "back")
NOT_REPEATED = ("server", "java", "log", "wait")
PRESSES_TO_REPEAT = 8
PATIENCE, PATIENCE_FOR_POPUPS, PATIENCE_FOR_PRESSES = 5, 2, 20  # seconds of the game's time
LONGEST_STEP = 900  # real seconds, after which the game hangs
ROOM_ON_DEVICE = "java answer getFreeDiskSpace 6000000000"
STEPS_TO_TRUST = 3  # in a row: the tour goes on, and may take its time, as for a battle
MOST_REFUSALS = 20  # of one step, which it then meets for ever
WIDTH = 50  # of the table's first column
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


# In the order in which a request suffers them: once it was cut, the server has done its part.
WAYS = {
    "refused": Way("refused"),
    "away": Way("refused", before=("away", "frames 3", "return", "wait 1")),
    "support": Way("contact-support", after=("press PopupWebview/_closeButton, PopupWebview/_centerButton",)),
    "token": Way("wrong-token", popup="", repeats_itself=True),
    "retried": Way("cut", LOST_CONNECTION, CLOSE[::-1], repeats_itself=True),
    "cut": Way("cut", LOST_CONNECTION),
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
            watchdog = threading.Timer(LONGEST_STEP, self.process.kill)
            watchdog.start()
            try:
                print(f"patience {patience or self.patience}; {step}", file=self.process.stdin, flush=True)
                answers = (line.strip() for line in self.process.stdout)
                result = next((line for line in answers if line in ("done", "failed", "refused")), "")
            except BrokenPipeError:
                return ""
            finally:
                watchdog.cancel()
        if result == "done":
            self.script.append(step)
        return result

    def end(self):
        """Gives the exit code."""
        self.process.communicate()
        return self.process.returncode


class Replay:
    """One play of a tour, in which requests fail in the ways that are wanted of each; `outcomes` has those cases that came."""

    def __init__(self, tour, wanted, folder, built):
        self.tour, self.wanted, self.folder, self.built = tour, wanted, folder, built
        self.outcomes, self.steps_of = {}, {}  # by request and way; by request
        self.script, self.last, self.is_tried_again = [f"player {tour.player}"], None, False

    def play(self):
        self.folder.mkdir(parents=True)
        world = ["--player", self.tour.player, "--seed", SEED, "--date", TOUR_DATE]
        session = Session(self.built, "checked_game", self.folder, world)
        with session, open(self.folder / "log.txt", "w", encoding="utf-8") as log:
            self.session = session
            for request, ways in self.wanted.items():
                session.order(f"try {request} {' '.join(WAYS[way].fault for way in ways)}")
            for number, launch in enumerate(self.tour.launches):
                session.prepare(self.tour, launch)
                self.script += [f"restart {launch.device}".strip()] * (number > 0)
                self.script += [f"stored {key} {value}" for key, value in launch.stored.items()]
                self.script += [f"server {order}" for order in launch.orders]
                self.game = Game(session, self.script, log)
                goes_on = self.play_steps(launch.steps)
                if self.game.end() and self.outcomes.get(self.last) in (AGAIN, HOME):
                    self.outcomes[self.last] = BROKEN
                if not goes_on:
                    break
        (self.folder / "repeat.steps").write_text("".join(f"{line}\n" for line in self.script), encoding="utf-8")
        return self

    def play_steps(self, steps):
        """False when the tour could not go on."""
        at, farthest, goal, places, refusals, done = 0, 0, 0, [], Counter(), 0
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
            patience = PATIENCE_FOR_PRESSES if " until " in step else PATIENCE
            result = self.game.do(step, patience if self.is_tried_again and done < STEPS_TO_TRUST else None)
            done = done + 1 if result == "done" else 0
            if self.has_failed(step, line):
                self.is_tried_again = True
                self.close_popup(step if result == "refused" else "")
                places = self.places(steps, at, result == "done")
                goal = [at, *(i for i in range(at + 1, len(steps)) if steps[i].split()[0] in LOOKS + PRESSES)][:4][-1]
                at, done = places.pop(0), 0
            elif result == "done" or (word == "server" and self.last):  # what it counts is changed by failures
                if self.is_tried_again and at >= goal:
                    self.is_tried_again = False
                    self.session.order("next")
                at += 1
            elif result == "failed" and self.is_tried_again and places:
                at = places.pop(0)
            elif result == "refused" and refusals[at] < MOST_REFUSALS:
                refusals[at] += 1  # that was the tour's own doing, or nobody was to hear of it
            else:
                self.lead_home(step, result)
                return False
        return True

    def has_failed(self, step, line):
        """Whether a wanted request did since this line of the script."""
        names = self.session.order("recent")[1].split()
        for name in names:
            self.steps_of.setdefault(name.rstrip("!"), step)
        failed = [name[:-1] for name in names if name.endswith("!")]
        for request in failed:
            way = next(way for way in self.wanted[request] if (request, way) not in self.outcomes)
            self.last = request, way
            self.outcomes[self.last] = AGAIN
            self.script.insert(line, f"server {WAYS[way].fault} at {request}")
        return bool(failed)

    def places(self, steps, at, is_done):
        """Where the tour may go on: at the step itself, at the presses before it, or after it. The title wants each twice."""
        presses = [i for i in range(at) if steps[i].split()[0] in PRESSES][-PRESSES_TO_REPEAT:]
        following = [at + 1] if is_done and at + 1 < len(steps) else []
        if WAYS[self.last[1]].repeats_itself:
            return following + [at]
        return [at, at, *presses[-1:], *presses[::-1], *following]

    def close_popup(self, interrupted):
        way = WAYS[self.last[1]]
        if not way.popup:
            return
        for step in way.before:
            self.game.do(step)
        # The request may fail while its popup is waited for. Not every failure is told.
        if all(self.game.do(f"see {way.popup}", PATIENCE_FOR_POPUPS) != "done" for _ in range(2)):
            self.session.order("next")
            return
        if " until " in interrupted:
            self.script.insert(-1, f"{interrupted.split(' until ')[0]} until {way.popup}")
        line, press = len(self.script), "press " + ", ".join(f"{way.popup}/{button}" for button in way.buttons)
        self.game.do(press, PATIENCE)
        for step in way.after:
            self.game.do(step, PATIENCE)
        if self.has_failed(press, line):
            self.close_popup("")

    def lead_home(self, step, result):
        if not self.last:
            raise TourError(f'{self.folder}: the tour fails by itself at "{step}"')
        self.script.append(f"# In vain: {step}")
        self.session.order("calm")
        if result:
            self.game.do(ROOM_ON_DEVICE)  # some tours fill it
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


def steps_of(tour):
    return [step for launch in tour.launches for step in [f"server {order}" for order in launch.orders] + launch.steps]


def is_unreliable(tour):
    """The restless finger never does the same twice, and in other tours the next requests fail, whichever they are."""
    return any(re.match(r"wander |server (cut|maintenance|new-version) \d+$", step) for step in steps_of(tour))


def own_faults(tour):
    """Requests that the tour lets fail itself."""
    return {name for step in steps_of(tour) if (found := re.match(r"server \S+ at (.+)", step)) for name in found[1].split()}


def try_requests(tour, wanted, known, folder, built):
    """Gives the outcome of each case, with its folder. Without wanted ones all are, but for those of `known` steps."""
    if not wanted:
        new = set(Replay(tour, {}, folder / "plain", built).play().steps_of.items()) - known
        known |= new
        wanted = {request: list(WAYS) for request, _ in new if request not in own_faults(tour)}
    found, cases = {}, {(request, way) for request, ways in wanted.items() for way in ways}
    while cases - found.keys():
        left = {request: [way for way in ways if (request, way) not in found] for request, ways in wanted.items()}
        replay = Replay(tour, left, folder / f"{len(found)}", built).play()
        if not replay.outcomes:
            break
        found |= {case: (outcome, replay.folder) for case, outcome in replay.outcomes.items()}
    return {case: found.get(case, (UNASKED, replay.folder)) for case in cases}


def fail_each(tours, cases, jobs, folder, built):
    """`tours` by name, and cases "WAY:REQUEST", without which all are tried. Prints a table, and gives the exit code."""
    wanted = {}
    for way, _, request in sorted((case.partition(":") for case in cases), key=lambda case: list(WAYS).index(case[0])):
        wanted.setdefault(request, []).append(way)
    failures, counts, known = [], Counter(), set()
    with ThreadPoolExecutor(jobs) as pool:
        played = {name: tour for name, tour in tours.items() if not is_unreliable(tour)}
        replays = {name: pool.submit(try_requests, tour, wanted, known, folder / name, built) for name, tour in played.items()}
        print(" " * WIDTH, *(f"{way:8}" for way in WAYS), flush=True)
        for name, replay in replays.items():
            if replay.exception():
                failures.append(f"{name}: {replay.exception()}")
                print(failures[-1], flush=True)
                continue
            outcomes = replay.result()
            counts.update(outcome for outcome, _ in outcomes.values())
            for request in sorted({request for request, _ in outcomes}):
                found = [outcomes.get((request, way), ("",))[0] for way in WAYS]
                print(f"{name} {request}".ljust(WIDTH), *(f"{outcome:8}" for outcome in found), flush=True)
            for (request, way), (outcome, place) in outcomes.items():
                if outcome in FAILURES or (cases and outcome == UNASKED):
                    failures.append(f"{outcome} {name}: {request} {way}, see {place}/")
    print(*failures, sep="\n")
    print(f"{len(replays)} tours:", ", ".join(f"{count} {outcome}" for outcome, count in counts.most_common()), flush=True)
    return 1 if failures else 0

"""Plays tours and kills the game around each request that changes something, then looks whether its player gets home.

The tour itself is played once. Beside it the server keeps copies of device and world, as a kill would leave them: before the
answer has arrived, and before the next request. From each copy the game is launched again.
"""

import shutil
from collections import Counter
from concurrent.futures import ThreadPoolExecutor

from failures import BROKEN, DIFFERS, FAILURES, HOME, PATIENCE, STUCK, Game
from session import Session
from tours import SEED, TOUR_DATE

TUTORIAL = "tutorial"
PLAYERS_NAME = "java reply openKeyboard nativeDoneCallback|벨모라"


def play(tour, folder, built):
    """Gives the moments, the earliest first."""
    moments = folder / "moments"
    moments.mkdir(parents=True)
    world = ["--player", tour.player, "--seed", SEED, "--date", TOUR_DATE, "--moments", str(moments)]
    with Session(built, "checked_game", folder / "tour", world) as session:
        session.play(tour, ["--offscreen", "--seed", SEED], True, folder)
    return sorted(moments.iterdir())


def launch_again(moment, player, built):
    """Gives what came of it, and leaves the folder only where that is a failure."""
    with Session(built, "checked_game", moment, ["--player", player]) as session, open(moment / "log.txt", "w", encoding="utf-8") as log:
        game = Game(session, [], log)
        game.do(PLAYERS_NAME)
        outcome = HOME if game.do("home") == "done" else STUCK
        # The tutorial wants more than presses that lead back: it is enough that it goes on.
        is_newcomer = player == "new" or "user_register" in moment.name
        if outcome == STUCK and is_newcomer and game.do("gone Title", PATIENCE) == "done":
            outcome = TUTORIAL
        if outcome != STUCK and game.do("agree") != "done":
            outcome = DIFFERS
        code = game.end()
    if code < 0 or (code and outcome not in FAILURES):
        outcome = BROKEN
    if outcome not in FAILURES:
        shutil.rmtree(moment)
    return outcome


def try_tour(tour, moments, known, pool, built):
    """Gives the outcomes of the moments that no tour had before: those of the same request behind the same one."""
    names = ["", *(moment.name.partition("-")[2] for moment in moments)]
    fresh = []
    for moment, case in zip(moments, zip(names, names[1:])):
        if case in known:
            shutil.rmtree(moment)
        else:
            known.add(case)
            fresh.append(moment)
    return dict(zip(fresh, pool.map(lambda moment: launch_again(moment, tour.player, built), fresh)))


def kill_each(tours, jobs, folder, built):
    """`tours` by name. Prints what was found, and gives the exit code."""
    failures, counts, known = [], Counter(), set()
    with ThreadPoolExecutor(1) as player, ThreadPoolExecutor(jobs) as pool:
        for name, moments in zip(tours, player.map(lambda name: play(tours[name], folder / name, built), tours)):
            outcomes = try_tour(tours[name], moments, known, pool, built)
            counts.update(outcomes.values())
            found = [f"{outcome} {moment}/" for moment, outcome in outcomes.items() if outcome in FAILURES]
            print(f"{name}: {len(outcomes)} of {len(moments)} moments", *found, sep="\n  ", flush=True)
            failures += found
    print(f"{len(tours)} tours:", ", ".join(f"{count} {outcome}" for outcome, count in counts.most_common()), flush=True)
    return 1 if failures else 0

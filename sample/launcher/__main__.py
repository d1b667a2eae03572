"""What `./run` does: builds the game, starts the sample world's server, and lets a person or a tour play."""

import argparse
import fcntl
import os
import shutil
import subprocess
import sys
import threading
from datetime import date
from pathlib import Path

from failures import fail_each
from kills import kill_each
from places import HOME, PLAYERS, TOURS
from session import Session
from tours import GAME_ZONE, SEED, TOUR_DATE, Tour, TourError

EXAMPLES = """examples:
  ./run --player veteran                       play with everything open
  ./run --player veteran --date 2026-03-12     the same while the championship runs
  ./run --tour home                            watch a tour, then play on
  ./run --offscreen --tour home --do "look"    no display needed; pictures land in build/tours/home/

Steps: engine/host/Steps.h. Tours: tests/play/tours/README.md.
While the game runs in a window, lines typed here are orders for the server, such as "forward 86400"."""
CHECKED_GAME = "checked_game"
SHEET_COLUMNS, SHEET_LABEL_HEIGHT = 5, 14


def day(text):
    try:
        return date.fromisoformat(text)
    except ValueError:
        raise argparse.ArgumentTypeError(f"{text} is no day such as 2026-03-12") from None


def read_options():
    parser = argparse.ArgumentParser(
        prog="./run",
        description="Builds and starts the game, with the sample world's server beside it.",
        epilog=EXAMPLES,
        formatter_class=argparse.RawDescriptionHelpFormatter,
    )
    players = ["new", *sorted(path.stem for path in PLAYERS.glob("*.steps"))]
    parser.add_argument("--player", choices=players, help="who plays; each is kept in a folder of its own below data/")
    parser.add_argument("--fresh", action="store_true", help="forgets this player's device and world first")
    parser.add_argument("--date", type=day, metavar="YYYY-MM-DD", help="the day on which the world begins; it gets a folder of its own")
    parser.add_argument("--tour", metavar="NAME", help="plays tests/play/tours/NAME.steps on a fresh device in a fresh world")
    parser.add_argument("--cut", metavar="PERCENT", type=int, default=100, help="plays only so much of the tour's steps")
    parser.add_argument("--do", metavar="STEPS", default="", help='"STEP; STEP" or @FILE; after the tour, if there is one')
    parser.add_argument("--offscreen", action="store_true", help="without a window and as fast as it goes; ends with the steps")
    parser.add_argument("--into", metavar="FOLDER", type=Path, help="for a tour's pictures and device; it is emptied first")
    parser.add_argument("--size", metavar="WxH", help="of the picture in pixels; 640x1136, or what fits the screen")
    parser.add_argument("--seed", help="makes chance repeatable, as it is in tours")
    parser.add_argument("--sanitized", action="store_true", help="uses the build of ./test instead of an optimised one")
    parser.add_argument("--built", metavar="FOLDER", type=Path, help="uses this build as it is")
    parser.add_argument("--program", default=CHECKED_GAME, help="of the build, to play a tour with; see bench/README.md")
    parser.add_argument("--fail-each", metavar="WAY:REQUEST", nargs="*", help="plays the tour again with each of its requests failing, or just these")
    parser.add_argument("--kill-each", action="store_true", help="launches the game anew from a kill around each of the tour's requests")
    parser.add_argument("--jobs", type=int, default=4, help="how many of those replays or launches at a time")
    parser.add_argument("--verbose", action="store_true", help="prints requests and answers")
    options = parser.parse_args()
    if not options.tour and (options.kill_each or options.fail_each is not None):
        parser.exit(1, "run: of which tour? Of all: --tour '*'\n")
    if not options.offscreen and not any(map(os.environ.get, ("DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"))):
        parser.exit(1, "run: there is no display for a window. Without one: ./run --offscreen --tour home\n")
    return options


def build(is_sanitized):
    """Gives the build's folder. The compiler's progress is shown."""
    folder = HOME / "build" / ("test" if is_sanitized else "run")
    if not (folder / "build.ninja").exists():
        print("run: the first build takes some minutes", flush=True)
    subprocess.run([HOME / "tools" / "build", folder.name, "checked_game"], check=True)
    return folder


def occupy(folder):
    """Keeps the others out until this process ends."""
    folder.mkdir(parents=True, exist_ok=True)
    try:
        fcntl.flock(os.open(folder, os.O_RDONLY), fcntl.LOCK_EX | fcntl.LOCK_NB)
    except BlockingIOError:
        raise TourError(f"this player is already playing, in {os.path.relpath(folder)}/") from None


def empty(folder):
    for path in folder.iterdir():
        shutil.rmtree(path) if path.is_dir() and not path.is_symlink() else path.unlink()


def pass_orders(session):
    for line in sys.stdin:
        if line.strip():
            print(session.order(line.strip())[1], end="", flush=True)


def make_sheet(folder):
    """All pictures of a tour on one, at half their size; only where Pillow is installed."""
    try:
        from PIL import Image, ImageDraw
    except ImportError:
        return
    paths = sorted(folder.glob("*.png"), key=lambda path: path.stat().st_mtime_ns)
    if len(paths) < 2:
        return
    pictures = [Image.open(path).convert("RGB").reduce(2) for path in paths]
    width, height = pictures[0].width + 4, pictures[0].height + SHEET_LABEL_HEIGHT
    rows = -(-len(paths) // SHEET_COLUMNS)
    sheet = Image.new("RGB", (width * min(len(paths), SHEET_COLUMNS), height * rows), "white")
    for number, (path, picture) in enumerate(zip(paths, pictures)):
        x, y = number % SHEET_COLUMNS * width, number // SHEET_COLUMNS * height
        ImageDraw.Draw(sheet).text((x + 2, y + 1), path.stem.encode("ascii", "replace").decode(), fill="black")
        sheet.paste(picture, (x, y + SHEET_LABEL_HEIGHT))
    sheet.save(folder / "sheet.png", compress_level=1)


def try_tours(options, built):
    """Several tours, which are played again with failures or kills."""
    tours = {}
    for pattern in options.tour.split(","):
        for name in sorted(path.stem for path in TOURS.glob(f"{pattern}.steps")) or [pattern]:
            tours[Path(name).stem] = Tour(options.player, name, options.do, options.cut)
            tours[Path(name).stem].compare_belongings()

    into = (options.into or HOME / "build" / ("kills" if options.kill_each else "failures")).resolve()
    for name in tours:
        occupy(into / name)
        empty(into / name)
    if options.kill_each:
        return kill_each(tours, options.jobs, into, built)
    return fail_each(tours, options.fail_each, options.jobs, into, built)


def play(options):
    os.environ["TZ"] = GAME_ZONE
    built = options.built.resolve() if options.built else build(options.sanitized)
    if options.fail_each is not None or options.kill_each:
        return try_tours(options, built)
    tour = Tour(options.player, options.tour, options.do, options.cut)
    if options.tour and options.cut == 100 and options.program == CHECKED_GAME:
        tour.compare_belongings()
    results = (options.into or HOME / "build" / "tours" / Path(options.tour).stem).resolve() if options.tour else None
    name = f"{tour.player}-{options.date}" if options.date else tour.player
    folder = results / "device" if results else HOME / "data" / name
    occupy(results or folder)
    if results or options.fresh:
        empty(results or folder)
    server_options = ["--player", tour.player] + ["--verbose"] * options.verbose
    game_options = ["--offscreen"] * options.offscreen + (["--size", options.size] if options.size else [])
    if seed := options.seed or (results and SEED):
        server_options += ["--seed", seed]
        game_options += ["--seed", seed]
    if start := options.date or (results and TOUR_DATE):
        server_options += ["--date", str(start)]

    # A person's game is loaded by its Java activity, which sanitizers do not allow.
    is_checked = bool(results or options.sanitized or options.built)
    with Session(built, options.program, folder, server_options) as session:
        if not options.offscreen:
            threading.Thread(target=pass_orders, args=[session], daemon=True).start()
        code = session.play(tour, game_options, is_checked, results)
    if session.missing:
        print("Asked for and missing:", *sorted(session.missing), sep="\n  ")
    if results:
        make_sheet(results)
        print(f"Tour {options.tour}: {'FAILED' if code else 'done'}; pictures in {os.path.relpath(results)}/", flush=True)
    return code


try:
    sys.exit(play(read_options()))
except TourError as error:
    sys.exit(f"run: {error}")
except (subprocess.CalledProcessError, KeyboardInterrupt):
    sys.exit(1)

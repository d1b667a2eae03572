from pathlib import Path

HOME = Path(__file__).resolve().parents[2]
SAMPLE = HOME / "sample"
PLAYERS = SAMPLE / "players"
TOURS = HOME / "tests" / "play" / "tours"

"""What a person types or leaves behind may be wrong: the sample's server says so in a sentence."""

import subprocess
import sys
import tempfile
from http.client import HTTPConnection
from pathlib import Path

SERVER = ["/usr/bin/python3", "-B", Path(__file__).resolve().parent.parent.parent / "sample/server", "--piped"]
ANSWERS = {
    "item 1010011 3": "done",
    "item 5 3": "no such item: 5",
    "gift 1 5 1": "no such item: 5",
    "gift 12 5 1": "no such rune: 5",
    "gift 99 5 1": "99 is not a valid Gift",
    "gift 2 0 1": "done",  # energy has no id
}
DAMAGED = ("", '{"players": {"1', "[1]")

failures = []
with subprocess.Popen(SERVER, stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True) as server:
    address = f"127.0.0.1:{server.stdout.readline().strip()}"
    for order, expected in ANSWERS.items():
        connection = HTTPConnection(address)
        connection.request("POST", "/control", order)
        if (answer := connection.getresponse().read().decode().strip()) != expected:
            failures.append(f"{order}: {answer}")
        connection.close()
    server.stdin.close()

with tempfile.TemporaryDirectory() as folder:
    world = Path(folder, "world.json")
    for text in DAMAGED:
        world.write_text(text, encoding="utf-8")
        end = subprocess.run([*SERVER, "--state", world], stdin=subprocess.DEVNULL, capture_output=True, text=True)
        if end.returncode != 1 or end.stderr.count("\n") != 1 or "is damaged; ./run --fresh" not in end.stderr:
            failures.append(f"a world that reads {text!r}: {end.stderr}")

sys.exit("\n".join(failures) or 0)

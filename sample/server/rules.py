"""The rules: their tables, what they forbid, and what the game itself names by number."""

import json
import os
import sys
import zlib
from pathlib import Path

STATUSES = {  # of a fighter: the column of its row, and the key in an answer
    "hp": "h",
    "attack": "a",
    "defense": "d",
    "speed": "s",
    "criticalHitRate": "chr",
    "criticalHitDamage": "chd",
    "effectResistance": "er",
    "effectHitRate": "ehr",
}
STRENGTH_BALL = 1050001
EVOLUTION = 3  # what an item is for
FIRST_OF_OTHERS = 200000  # characters from here on are nobody's: those of the story, and enemies
DECK_SIZE = 4
CHAMPIONSHIP = 6  # of events
HOUR, DAY, WEEK = 3600, 24 * 3600, 7 * 24 * 3600


class Refusal(Exception):
    """What the rules forbid; the client shows the words."""

    def __init__(self, message, status=3000, **fields):
        super().__init__(message)
        self.answer = {"status": status, "errorTitle": "확인", "errorMessage": message, "errorPopupType": 1} | fields


def refuse_if(is_wrong, message, status=3000):
    if is_wrong:
        raise Refusal(message, status)


def read_rows(path, content):
    """Of a table's file. A slip in it ends the program with the place."""
    try:
        return json.loads(content)
    except json.JSONDecodeError as error:
        sys.exit(f"{os.path.relpath(path)}:{error.lineno}: {error.msg}")


class Tables:
    """The rules: each table is a file with a list of rows."""

    def __init__(self, folder):
        contents = {path: path.read_bytes() for path in sorted(Path(folder).glob("m*.json"))}
        self.rows = {path.stem: read_rows(path, content) for path, content in contents.items()}
        self.digests = {path.stem: zlib.crc32(content) for path, content in contents.items()}
        self.note_changes()

    def note_changes(self, *names):
        """Tables with other rows than before are another version, which devices download."""
        self.digests = self.digests | {name: zlib.crc32(json.dumps(self.rows[name]).encode()) for name in names}
        self.version = zlib.crc32(json.dumps(self.digests).encode()) & 0x7FFFFFFF

    def all(self, name, **columns):
        return [row for row in self.rows.get(name, ()) if all(row.get(key) == value for key, value in columns.items())]

    def first(self, name, **columns):
        return next(iter(self.all(name, **columns)), {})

    def config(self, kind, default):
        return int(self.first("mConfig", configType=kind).get("configValue", default))

    def highest(self, name, column, limit, **columns):
        """The row with the highest value that is not above the limit."""
        rows = [row for row in self.all(name, **columns) if row[column] <= limit]
        return max(rows, key=lambda row: row[column], default={})

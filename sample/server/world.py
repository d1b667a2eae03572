"""The state of the sample world: the players with all that they own, their guilds, and what they have said.

A player's data is kept in the very rows that the download brings to the game, so there is one shape to know.
"""

import hashlib
import json
import os
import random
import secrets
import sys
import time
from pathlib import Path

import seasons
from kinds import GEMS, POINTS
from player import Player
from rules import refuse_if

FIRST_USER_ID = 100_000_000  # the game searches for ids of nine or ten digits
UNKNOWN_USER = 2007
LISTS = (  # the player's tables that may have any number of rows
    "Rune ProduceCharacter BattleCharacter BattleCharacterSkill BattleCharacterEventBonus BattleCharacterLog Item Comic "
    "BattleCharacterRankCount ProduceRank QuestStage QuestStageClearCount ChallengeQuestStage PvpWinCount PvpRate PvpDeck "
    "PvpEventDeck StoryMission ThemeEventStory TrainerSkill"
).split()


class World:
    """Everything that outlives a request. Fresh when its file is not there yet."""

    def __init__(self, tables, file=None, seed=None, date=None):
        self.tables, self.file, self.random = tables, file, random.Random(seed)
        self.channels, self.broadcast = {}, None  # the chat's: who is in which channel, and how to tell all of them
        self.dismiss = None  # and how to send a player's device to the title
        self.data = {"nextId": 1000, "forward": 0, "players": {}, "guilds": {}, "versions": {}}
        self.data |= {"neighbours": [], "comments": [], "orders": [], "links": {}}
        if file and os.path.exists(file):
            self.data |= read_state(file)
            for data in self.data["players"].values():
                fill_in(data, self.new_player(data["id"], ""))
                Player(self, data).mend_gifts()
        else:
            self.data["forward"] = int(date.timestamp() - time.time()) if date else 0
            self.populate()
        self.begin_season()
        self.kept = ""
        self.keep()

    def begin_season(self):
        """Unless it is still the same: the events of the last one are forgotten."""
        season = seasons.set_terms(self.tables, self.now())
        last = self.data.setdefault("season", season)
        self.data["season"] = season
        for player in self.players() if last != season else ():
            seasons.forget(player)
            if seasons.month_at(last) != seasons.month_at(season):
                seasons.begin_month(player, last)
        self.data["versions"][str(self.tables.version)] = self.tables.digests

    def keep(self):
        """After a request that went well."""
        state = json.dumps(self.data, ensure_ascii=False)
        if self.file and state != self.kept:
            Path(f"{self.file}.new").write_text(state, encoding="utf-8")
            os.replace(f"{self.file}.new", self.file)
        self.kept = state

    def undo(self):
        """After one that was refused halfway."""
        self.data = json.loads(self.kept)

    def now(self):
        return int(time.time()) + self.data["forward"]

    def new_id(self):
        self.data["nextId"] += 1
        return self.data["nextId"]

    def player(self, user_id):
        data = self.data["players"].get(str(user_id))
        refuse_if(not data, "유저를 찾을 수 없습니다.", UNKNOWN_USER)
        return Player(self, data)

    def players(self):
        return [Player(self, data) for data in self.data["players"].values()]

    def neighbours(self):
        """Those whom nobody plays."""
        return [other for other in self.players() if other.id in self.data["neighbours"]]

    def named(self, name):
        """The neighbour, whatever the players call themselves."""
        return next(other for other in self.neighbours() if other.user["name"] == name)

    def add_player(self, name):
        user_id = FIRST_USER_ID + self.new_id()
        self.data["players"][str(user_id)] = self.new_player(user_id, name)
        return self.player(user_id)

    def new_player(self, user_id, name):
        """All that is kept of a player."""
        now = self.now()
        level = self.tables.first("mUserLevel", level=1)
        energy = {"firstEnergy": level.get("maxFirstEnergy", 50), "secondEnergy": self.tables.config(105, 5)}
        energy |= {f"{kind}MaxRecoveryDatetime": now for kind in energy} | {"maxFirstEnergy": energy["firstEnergy"]}
        status = dict.fromkeys(
            ("totalExp", "totalProduceCompleteCount", "leaderProduceCharacterId", "leaderUserBattleCharacterId"), 0
        )
        money = dict.fromkeys((*GEMS, *POINTS.values(), "totalPurchaseAmount", "monthlyTotalPurchaseAmount"), 0)
        tutorial = {f"{name}TutorialStatusType": 1 for name in ("produceCharacter", "rune", "pvpBattle", "pvpDeck", "guild")}
        rows = {f"iUser{name}": [] for name in LISTS} | {
            "iUser": [{"userId": user_id, "name": name, "birthday": 0, "registerDatetime": now}],
            "iUserStatus": [status | energy | {"level": 1, "maxFollowCount": level.get("maxFollowCount", 20)}],
            "iUserMoney": [money | {"freeGem": 3000, "coin": 100000}],
            "iUserTutorial": [tutorial | {"userId": user_id, "tutorialStatusType": 1}],
        }
        data = {"id": user_id, "rows": rows, "seen": now, "gifts": [], "follows": [], "guild": 0, "fights": []}
        data |= {"arena": {"rate": 1000}, "cup": {"points": 0, "streak": 0, "box": 1, "taken": {}}}
        return data | {"counts": {}, "bought": {}, "themes": {}}

    def populate(self):
        """The neighbours, for lists, rankings and fights. Each is ahead of the one before in everything."""
        for number, name in enumerate(("미나", "서준", "하늘", "도윤", "지우", "은채", "현우", "소라")):
            neighbour = self.add_player(name)
            neighbour.start_party(level=3 + 6 * number, offset=number)
            level = self.tables.first("mUserLevel", level=2 + 4 * number)
            neighbour.status |= {key: level[key] for key in ("level", "totalExp", "maxFirstEnergy", "maxFollowCount")}
            self.data["neighbours"].append(neighbour.id)
            neighbour.status["totalProduceCompleteCount"] = len(neighbour.rows["iUserBattleCharacter"])
            neighbour.data["arena"] |= {"rate": 900 + 50 * number, "wins": 10 + 5 * number, "bestStreak": 2 + number // 2}
            neighbour.data["cup"]["points"] = 150 * number


def read_state(file):
    """A damaged file ends the program: what it kept is lost."""
    try:
        return dict(json.loads(Path(file).read_text(encoding="utf-8")))
    except (TypeError, ValueError):
        sys.exit(f"server: {os.path.relpath(file)} is damaged; ./run --fresh starts this player anew")


def fill_in(data, defaults):
    """Gives what an older server kept the fields that it did not know."""
    for key, value in defaults.items():
        kept = data.setdefault(key, value)
        if isinstance(value, dict):
            fill_in(kept, value)
        elif isinstance(value, list) and value:  # a table with one row
            fill_in(kept[0], value[0])


def secret():
    return secrets.token_hex(16)


def digest(text):
    """What is kept of a secret."""
    return hashlib.sha256(text.encode()).hexdigest()

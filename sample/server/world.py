"""The state of the sample world: the rules' tables, and the players with all that they own.

A player's data is kept in the very rows that the download brings to the game, so there is one shape to know.
"""

import hashlib
import json
import math
import os
import random
import secrets
import time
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
GEMS = ("freeGem", "bonusGem", "staffGem", "paidGem")  # in the order in which they are spent
PRICES = {4: "coin", 5: "friendPoint", 6: "pvpPoint", 7: "gvgPoint", 9: "trainerPoint"}
GIFTS = {
    4: "friendPoint",
    5: "pvpPoint",
    7: "coin",
    8: "paidGem",
    9: "staffGem",
    10: "freeGem",
    14: "bonusGem",
    15: "trainerPoint",
}
ITEM, FIRST_ENERGY, SECOND_ENERGY, CHARACTER, RUNE = 1, 2, 3, 11, 12
STRENGTH_BALL = 1050001
EVOLUTION = 3  # what an item is for
BOOSTERS = {14: 1, 12: 2}  # their types, by what an item is for: strength balls, coins
FIRST_OF_OTHERS = 200000  # characters from here on are nobody's: those of the story, and enemies
DECK_SIZE = 4
FIRST_USER_ID = 100_000_000  # the game searches for ids of nine or ten digits
UNKNOWN_USER = 2007
LISTS = (  # the player's tables that may have any number of rows
    "Rune ProduceCharacter BattleCharacter BattleCharacterSkill BattleCharacterEventBonus BattleCharacterLog Item Comic "
    "BattleCharacterRankCount ProduceRank QuestStage QuestStageClearCount ChallengeQuestStage PvpWinCount PvpRate PvpDeck "
    "PvpEventDeck StoryMission ThemeEventStory TrainerSkill"
).split()


class Refusal(Exception):
    """What the rules forbid; the client shows the words."""

    def __init__(self, message, status=3000, **fields):
        super().__init__(message)
        self.answer = {"status": status, "errorTitle": "확인", "errorMessage": message, "errorPopupType": 1} | fields


def refuse_if(is_wrong, message, status=3000):
    if is_wrong:
        raise Refusal(message, status)


class Tables:
    """The rules: each table is a file with a list of rows."""

    def __init__(self, folder):
        contents = {path.stem: path.read_bytes() for path in sorted(Path(folder).glob("m*.json"))}
        self.rows = {name: json.loads(content) for name, content in contents.items()}
        self.digests = {name: zlib.crc32(content) for name, content in contents.items()}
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


class World:
    """Everything that outlives a request. Fresh when its file is not there yet."""

    def __init__(self, tables, file=None, seed=None, date=None):
        self.tables, self.file, self.random = tables, file, random.Random(seed)
        self.channels, self.broadcast = {}, None  # the chat's: who is in which channel, and how to tell all of them
        self.data = {"nextId": 1000, "forward": 0, "players": {}, "guilds": {}, "versions": {}}
        self.data |= {"neighbours": [], "comments": [], "orders": [], "links": {}}
        if file and os.path.exists(file):
            self.data |= json.loads(Path(file).read_text(encoding="utf-8"))
        else:
            self.data["forward"] = int(date.timestamp() - time.time()) if date else 0
            self.populate()
        self.data["versions"][str(tables.version)] = tables.digests
        self.kept = ""
        self.keep()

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
        refuse_if(not data, "플레이어를 찾을 수 없습니다.", UNKNOWN_USER)
        return Player(self, data)

    def players(self):
        return [Player(self, data) for data in self.data["players"].values()]

    def add_player(self, name):
        user_id, now = FIRST_USER_ID + self.new_id(), self.now()
        level = self.tables.first("mUserLevel", level=1)
        energy = {"firstEnergy": level.get("maxFirstEnergy", 50), "secondEnergy": self.tables.config(105, 5)}
        energy |= {f"{kind}MaxRecoveryDatetime": now for kind in energy} | {"maxFirstEnergy": energy["firstEnergy"]}
        status = dict.fromkeys(
            ("totalExp", "totalProduceCompleteCount", "leaderProduceCharacterId", "leaderUserBattleCharacterId"), 0
        )
        money = dict.fromkeys((*GEMS, *PRICES.values(), "totalPurchaseAmount", "monthlyTotalPurchaseAmount"), 0)
        tutorial = {f"{name}TutorialStatusType": 1 for name in ("produceCharacter", "rune", "pvpBattle", "pvpDeck", "guild")}
        rows = {f"iUser{name}": [] for name in LISTS} | {
            "iUser": [{"userId": user_id, "name": name, "birthday": 0, "registerDatetime": now}],
            "iUserStatus": [status | energy | {"level": 1, "maxFollowCount": level.get("maxFollowCount", 20)}],
            "iUserMoney": [money | {"freeGem": 3000, "coin": 100000}],
            "iUserTutorial": [tutorial | {"userId": user_id, "tutorialStatusType": 1}],
        }
        data = {"id": user_id, "rows": rows, "seen": now, "gifts": [], "follows": [], "guild": 0, "fights": []}
        data |= {"arena": {"rate": 1000}, "cup": {"points": 0, "streak": 0, "box": 1, "taken": {}}}
        data |= {"counts": {}, "bought": {}, "themes": {}}
        self.data["players"][str(user_id)] = data
        return Player(self, data)

    def populate(self):
        """The neighbours: players whom nobody plays, for lists, rankings and fights."""
        for number, name in enumerate(("미나", "서준", "하늘", "도윤", "지우", "은채", "현우", "소라")):
            neighbour = self.add_player(name)
            neighbour.start_party(level=3 + 6 * number, offset=number)
            neighbour.status["level"] = 1 + 2 * number
            self.data["neighbours"].append(neighbour.id)
            neighbour.data["arena"]["rate"] = 900 + 50 * number
            neighbour.data["cup"]["points"] = 150 * number


class Player:
    """What one player has. Changes stay in the world's data."""

    def __init__(self, world, data):
        self.world, self.tables, self.data, self.id, self.rows = world, world.tables, data, data["id"], data["rows"]
        self.user, self.status = self.rows["iUser"][0], self.rows["iUserStatus"][0]
        self.money, self.tutorial = self.rows["iUserMoney"][0], self.rows["iUserTutorial"][0]

    def find(self, table, **columns):
        found = (row for row in self.rows[table] if all(row.get(key) == value for key, value in columns.items()))
        return next(found, None)

    def own(self, table, **columns):
        """A row that must be there: what a request names has to be the player's."""
        row = self.find(table, **columns)
        refuse_if(row is None, "가지고 있지 않습니다.")
        return row

    def note(self, table, keys, **values):
        """Changes the row with these keys, or adds it."""
        row = self.find(table, **keys)
        if row is None:
            row = dict(keys)
            self.rows[table].append(row)
        row |= values
        return row

    def today(self):
        """Counts that start anew each day."""
        day = self.world.now() // (24 * 3600)
        if self.data.get("today", {}).get("day") != day:
            self.data["today"] = {"day": day}
        return self.data["today"]

    def is_now(self, row, prefix=""):
        """Whether its term is running."""
        start, end = (f"{prefix}StartDatetime", f"{prefix}EndDatetime") if prefix else ("startDatetime", "endDatetime")
        return row[start] <= self.world.now() < row[end]

    def in_force(self, table, **columns):
        """The newest row whose term is running."""
        rows = [row for row in self.tables.all(table, **columns) if self.is_now(row)]
        return max(rows, key=lambda row: row["startDatetime"], default={})

    # Among the others.

    def strangers(self, count=20):
        """Players to meet."""
        others = [other for other in self.world.players() if other.id != self.id and other.id not in self.data["follows"]]
        return self.world.random.sample(others, min(count, len(others)))

    def followers(self):
        return [other for other in self.world.players() if self.id in other.data["follows"]]

    def rank(self, points):
        """The place by these points: "arena" or "cup"."""
        key = {"arena": "rate", "cup": "points"}[points]
        return 1 + sum(other.data[points][key] > self.data[points][key] for other in self.world.players())

    def role(self):
        guild = self.world.data["guilds"].get(str(self.data["guild"]))
        return guild["members"][str(self.id)]["role"] if guild else 0

    def leader_character(self):
        fighter = self.find("iUserBattleCharacter", userBattleCharacterId=self.status["leaderUserBattleCharacterId"])
        return fighter["characterId"] if fighter else 0

    def brief(self):
        """As guilds list their people."""
        keys = {"ui": self.id, "un": self.user["name"], "l": self.status["level"], "ri": self.role()}
        return keys | {"pr": self.data["arena"]["rate"], "lbci": self.leader_character()}

    # What the player does counts for missions and events.

    def progress(self, kind, stage=None):
        """Counts it. The answer tells which story missions it ends; their rewards go to the gift box."""
        for counts in (self.data["counts"], self.today()):
            counts[kind] = counts.get(kind, 0) + 1
            if stage and self.tables.first("mQuestArea", questAreaId=stage["questAreaId"]).get("eventId"):
                counts["theme"] = counts.get("theme", 0) + 1
        ended = []
        for group in self.tables.all("mStoryMissionGroup"):
            keys = {"storyMissionGroupId": group["storyMissionGroupId"]}
            row = self.note("iUserStoryMission", keys)
            row.setdefault("storyMissionId", 1)  # the one that is next
            mission = self.tables.first("mStoryMission", storyMissionId=row["storyMissionId"], **keys)
            if mission and self.has_done(mission):
                ended.append({"smgi": group["storyMissionGroupId"], "smi": row["storyMissionId"]})
                row["storyMissionId"] += 1
                self.send_rewards(mission["rewardGroupId"], mission["missionTitle"])
        return {"asm": ended} if ended else {}

    def has_done(self, mission):
        kind = {2: "produce", 3: "arena", 6: "rune", 7: "levelup"}.get(mission["transitionType"])
        if kind:
            return self.data["counts"].get(kind, 0) > 0
        area, difficulty, stage = map(int, mission["transitionValue"].split(","))
        return bool(self.find("iUserQuestStage", questAreaId=area, difficultyType=difficulty, questStageId=stage))

    def add_event_points(self, point_type, count):
        """To the point event that is running, if there is one, in the form of an answer."""
        for row in self.tables.all("mPointEventPointType", pointType=point_type):
            if self.is_now(self.tables.first("mEvent", eventId=row["eventId"]), "event"):
                key = f"points{row['eventId']}-{point_type}"
                self.data["counts"][key] = min(row["possessionLimit"], self.data["counts"].get(key, 0) + count)
                return {"eventId": row["eventId"], "pointType": point_type, "getPoint": count}
        return {}

    # Energy: kept as the moment at which it is full.

    def _energy_rules(self, kind):
        if kind == "first":
            return self.status["maxFirstEnergy"], self.tables.config(107, 300)
        return self.tables.config(105, 5), self.tables.config(108, 3600)

    def energy(self, kind="first"):
        maximum, interval = self._energy_rules(kind)
        stored, left = self.status[f"{kind}Energy"], self.status[f"{kind}EnergyMaxRecoveryDatetime"] - self.world.now()
        return max(stored, maximum) if left <= 0 or stored >= maximum else max(0, maximum - math.ceil(left / interval))

    def add_energy(self, count, kind="first"):
        maximum, interval = self._energy_rules(kind)
        current = self.energy(kind)
        refuse_if(current + count < 0, "에너지가 부족합니다.")
        full = self.status[f"{kind}EnergyMaxRecoveryDatetime"]
        if current >= maximum:
            full = self.world.now() + (maximum - current) * interval
        self.status[f"{kind}Energy"] = current + count
        self.status[f"{kind}EnergyMaxRecoveryDatetime"] = full - count * interval

    # Boosters double what battles drop. They burn at once; while an event doubles it anyway, their time stands still.

    def boost(self, item_id, count):
        item, now = self.tables.first("mItem", itemId=item_id), self.world.now()
        if item.get("purposeType") not in BOOSTERS:
            return
        kind = BOOSTERS[item["purposeType"]]
        running = next((booster for booster in self.boosters() if booster["boosterType"] == kind), {"startDatetime": now})
        start = running.get("endDatetime", now)
        end = start + count * item["effectValue"] * 3600
        for event in sorted(self.tables.all("mBoosterEvent", boosterType=kind), key=lambda row: row["startDatetime"]):
            if event["startDatetime"] < end and event["endDatetime"] > start:
                end += event["endDatetime"] - max(start, event["startDatetime"])
        booster = {"itemId": item_id, "boosterType": kind, "startDatetime": running["startDatetime"], "endDatetime": end}
        self.data.setdefault("boosters", {})[str(kind)] = booster

    def boosters(self):
        return [row for row in self.data.get("boosters", {}).values() if row["endDatetime"] > self.world.now()]

    def boost_marks(self):
        """As results show them for coins and strength balls: 1 nothing, 2 a booster, 3 an event."""
        types = {booster["boosterType"] for booster in self.boosters()}
        events = {row["boosterType"] for row in self.tables.all("mBoosterEvent") if self.is_now(row)}
        coin, strength_ball = (3 if kind in events else 2 if kind in types else 1 for kind in (2, 1))
        return {"coinActiveBoosterType": coin, "strengthBallActiveBoosterType": strength_ball}

    # Money, gifts and experience.

    def pay(self, price_type, amount, item_id=0):
        refuse_if(amount < 0, "잘못된 금액입니다.")
        if price_type == 1:
            return self.take_item(item_id, amount)
        purses = {2: GEMS[1:], 3: GEMS}.get(price_type) or (PRICES[price_type],)
        refuse_if(sum(self.money[purse] for purse in purses) < amount, "잔액이 부족합니다.")
        for purse in purses:
            part = min(amount, self.money[purse])
            self.money[purse] -= part
            amount -= part

    def item_count(self, item_id):
        return (self.find("iUserItem", itemId=item_id) or {"count": 0})["count"]

    def take_item(self, item_id, count):
        refuse_if(count < 0 or self.item_count(item_id) < count, "아이템이 부족합니다.")
        if count:
            self.note("iUserItem", {"itemId": item_id}, count=self.item_count(item_id) - count)

    def give(self, gift_type, gift_id, count):
        """Credits a gift; what the game can't work out by itself is in the result."""
        if gift_type == ITEM:
            most = self.tables.first("mItem", itemId=gift_id).get("maxCount", 999999)
            self.note("iUserItem", {"itemId": gift_id}, count=min(most, self.item_count(gift_id) + count))
            self.boost(gift_id, count)
        elif gift_type in (FIRST_ENERGY, SECOND_ENERGY):
            self.add_energy(count, "first" if gift_type == FIRST_ENERGY else "second")
            return {"us": self.us()}
        elif gift_type == CHARACTER:
            return {"pc": self.draw(gift_id, self.tables.first("mCharacter", characterId=gift_id).get("itemId"))}
        elif gift_type == RUNE:
            return {"rl": [rune_map(self.add_rune(gift_id)) for _ in range(count)]}
        elif gift_type in GIFTS:
            self.money[GIFTS[gift_type]] += count
        return {}

    def rewards(self, group_id):
        return [
            {key: row[key] for key in ("giftType", "giftId", "count")}
            for row in self.tables.all("mReward", rewardGroupId=group_id)
        ]

    def send_gift(self, gift_type, gift_id, count, comment):
        """Into the gift box, where the player receives it."""
        now = self.world.now()
        gift = {"ugi": self.world.new_id(), "gt": gift_type, "gi": gift_id, "cou": count, "com": comment}
        self.data["gifts"].append(gift | {"sent": now, "until": now + 30 * 24 * 3600})

    def send_rewards(self, group_id, comment):
        for reward in self.rewards(group_id):
            self.send_gift(reward["giftType"], reward["giftId"], reward["count"], comment)

    def drop(self, drops):
        """What a battle brings."""
        self.money["coin"] += drops["c"]
        self.money["freeGem"] += drops["fg"]
        self.give(ITEM, STRENGTH_BALL, drops["sb"])
        if drops["fe"]:
            self.add_energy(drops["fe"])

    def add_exp(self, count):
        self.status["totalExp"] += count
        while next_level := self.tables.first("mUserLevel", level=self.status["level"] + 1):
            if self.status["totalExp"] < next_level["totalExp"]:
                break
            missing = next_level["maxFirstEnergy"] - self.status["maxFirstEnergy"]
            self.status |= {key: next_level[key] for key in ("level", "maxFirstEnergy", "maxFollowCount")}
            if missing > 0:
                self.status["firstEnergyMaxRecoveryDatetime"] = self.world.now()
                self.status["firstEnergy"] = max(self.status["firstEnergy"], next_level["maxFirstEnergy"])
            for reward in self.rewards(next_level["rewardGroupId"])[:1]:
                self.give(*reward.values())

    def us(self):
        """The short form of the player's state; energies as of now."""
        state = self.status
        return {
            "l": state["level"],
            "te": state["totalExp"],
            "fe": self.energy("first"),
            "mfe": state["maxFirstEnergy"],
            "femrd": state["firstEnergyMaxRecoveryDatetime"],
            "se": self.energy("second"),
            "semrd": state["secondEnergyMaxRecoveryDatetime"],
        }

    def um(self):
        money = self.money
        paid = money["paidGem"] + money["staffGem"] + money["bonusGem"]
        return {"pg": paid, "fg": money["freeGem"], "c": money["coin"], "pp": money["pvpPoint"], "tp": money["trainerPoint"]}

    # Characters and runes.

    def draw(self, character_id, token=None):
        """A character of a draw: new, or an awakening of the one that is there, with an item: the token, or a stone of
        its rarity. In the form of an answer."""
        character = self.tables.first("mCharacter", characterId=character_id)
        owned = self.find("iUserProduceCharacter", characterId=character_id)
        if not owned:
            rarity = character.get("rarityType", 1)
            keys = {"userId": self.id, "characterId": character_id, "rarityType": rarity, "level": 1}
            self.rows["iUserProduceCharacter"].append(keys | {"awakenCount": 0, "lastUsedDatetime": 0})
            return {"gt": CHARACTER, "gi": 0, "ci": character_id}
        owned["awakenCount"] = min(10, owned["awakenCount"] + 1)
        stone = self.tables.highest("mItem", "rarityType", character.get("rarityType", 1), purposeType=EVOLUTION)
        token = token or stone.get("itemId", 0)
        self.give(ITEM, token, 1)
        return {"gt": ITEM, "gi": token, "ci": character_id}

    def add_rune(self, rune_id=0):
        rules = self.tables.first("mRune", runeId=rune_id) or self.world.random.choice(self.tables.all("mRune"))
        options = self.tables.all("mRuneMainEnhanceOption", rarityType=rules["rarityType"], plusCount=0)
        main = self.world.random.choice(options) if options else {}
        rune = {
            "userId": self.id,
            "userRuneId": self.world.new_id(),
            "runeId": rules["runeId"],
            "positionNo": self.world.random.randint(1, 6),
            "plusCount": 0,
            "useFlag": 0,
            "registerDatetime": self.world.now(),
            "mainBattleStatusType": main.get("mainBattleStatusType", 2),
            "mainEffectCalcType": main.get("mainEffectCalcType", 1),
            "mainEffectValue": main.get("mainEffectValue", 10),
        }
        self.rows["iUserRune"].append(rune)
        return rune

    def rune_id(self, rune_type, rarity):
        return self.tables.first("mRune", runeType=rune_type, rarityType=rarity).get("runeId", 0)

    def raise_rune(self, rune):
        """One level, if there is one: its row holds the gain. Each third brings a sub option."""
        rarity, plus = self.tables.first("mRune", runeId=rune["runeId"])["rarityType"], rune["plusCount"] + 1
        kind = {key: rune[key] for key in ("mainBattleStatusType", "mainEffectCalcType")}
        step = self.tables.first("mRuneMainEnhanceOption", rarityType=rarity, plusCount=plus, **kind)
        if not step:
            return False
        rune |= {"plusCount": plus, "mainEffectValue": round(rune["mainEffectValue"] + step["mainEffectValue"], 2)}
        if plus % 3 == 0 and plus <= 12 and f"subEffectCalcType{plus // 3}" not in rune:
            option = {"BattleStatusType": self.world.random.randint(1, 4), "EffectCalcType": 1, "EffectValue": 2 * plus}
            rune |= {f"sub{key}{plus // 3}": value for key, value in option.items()}
        return True

    def add_fighter(self, character_id, name, statuses, skills, **more):
        fighter_id, now = self.world.new_id(), self.world.now()
        row = {"userBattleCharacterId": fighter_id, "userId": self.id, "characterId": character_id, "name": name}
        row |= {key: round(statuses[key]) for key in STATUSES} | {f"rune{slot}": 0 for slot in range(1, 7)}
        row |= {"rank": self.rank_of(statuses, skills), "lockFlag": 0, "createDatetime": now, "lastUsedDatetime": now}
        row |= {"experiencePoint": 0} | more
        self.rows["iUserBattleCharacter"].append(row)
        for skill in skills:
            self.rows["iUserBattleCharacterSkill"].append({"userBattleCharacterId": fighter_id} | skill)
        awakened = (self.find("iUserProduceCharacter", characterId=character_id) or {}).get("awakenCount", 0)
        for bonus in self.tables.all("mThemeEventCharacterEventBonus", characterId=character_id, awakenCount=awakened):
            keys = {"userBattleCharacterId": fighter_id, "eventId": bonus["eventId"]}
            self.rows["iUserBattleCharacterEventBonus"].append(keys | {"eventBonus": bonus["eventBonus"]})
        return row

    def points_of(self, statuses, skills):
        """As the game works it out: points for each status and each skill."""
        points = 0
        for number, status in enumerate(STATUSES, 1):
            row = self.tables.highest("mProduceBattleStatusRank", "minValue", statuses[status], battleStatusType=number)
            points += row.get("assessmentPoint", 0)
        for skill in skills:
            row = self.tables.first("mSkillCondition", skillId=skill["skillId"], skillLevel=skill["skillLevel"])
            points += row.get("assessmentPoint", 0)
        return points

    def rank_of(self, statuses, skills):
        points = self.points_of(statuses, skills)
        return self.tables.highest("mProduceTotalRank", "minAssessmentPoint", max(0, points - 1)).get("rank", 1)

    def statuses_at(self, character_id, level):
        """A straight line up to the middle level, and another one to level 100."""
        statuses = dict.fromkeys(STATUSES, 100)
        names = list(STATUSES)
        for curve in self.tables.all("mCharacterStatus", characterId=character_id):
            middle = min(99, max(2, curve["middleLevel"]))
            low, high = (curve["minValue"], curve["middleValue"]), (curve["middleValue"], curve["maxValue"])
            (start, end), part = (
                (low, (level - 1) / (middle - 1)) if level <= middle else (high, (level - middle) / (100 - middle))
            )
            if 1 <= curve["battleStatusType"] <= len(names):
                statuses[names[curve["battleStatusType"] - 1]] = start + part * (end - start)
        return statuses

    def start_party(self, level=10, offset=0, size=6):
        """Characters to play with at once, without the tutorial."""
        known = [
            row for row in self.tables.all("mCharacter") if self.tables.all("mDefaultSkill", characterId=row["characterId"])
        ]
        for character in (known[offset:] + known[:offset])[:size]:
            self.draw(character["characterId"])
            self.add_ready_fighter(character["characterId"], level)
        for _ in range(size if self.tables.all("mRune") else 0):
            self.add_rune()
        self.set_leaders()
        ids = [row["userBattleCharacterId"] for row in self.rows["iUserBattleCharacter"][:DECK_SIZE]]
        self.set_deck(dict(enumerate(ids, 1)))

    def add_ready_fighter(self, character_id, level):
        """One that no run has made, with the skills that the character knows by itself."""
        leader_skills = {row["skillId"] for row in self.tables.all("mSkill", skillType=1)}
        rows = [row for row in self.tables.all("mDefaultSkill", characterId=character_id) if row["skillId"] not in leader_skills]
        skills = [
            {"skillId": row["skillId"], "skillLevel": row["skillLevel"], "skillSlotType": slot} for slot, row in enumerate(rows, 1)
        ]
        name = self.tables.first("mCharacter", characterId=character_id)["name"]
        fighter = self.add_fighter(character_id, name, self.statuses_at(character_id, level), skills)
        others = [row for row in self.tables.all("mCharacter") if character_id != row["characterId"] < FIRST_OF_OTHERS]
        log = {"userBattleCharacterId": fighter["userBattleCharacterId"], "produceId": 1}
        for slot, member in enumerate((others[level % 7 :] + others)[:6], 1):  # as if these had trained with it
            log[f"produceCharacter{slot}"] = f"{member['characterId']},{member['rarityType']},{min(level, 15)},{self.id},{slot % 3}"
        self.rows["iUserBattleCharacterLog"].append(log)
        return fighter

    def log_map(self, fighter):
        log = self.find("iUserBattleCharacterLog", userBattleCharacterId=fighter["userBattleCharacterId"])
        if not log:
            return {}
        members = {f"pc{slot}": log[f"produceCharacter{slot}"] for slot in range(1, 7) if f"produceCharacter{slot}" in log}
        return {"bcl": {"pi": log["produceId"]} | members}

    def set_leaders(self):
        """The first ones, while the player has chosen none."""
        for table, column, leader in (
            ("iUserProduceCharacter", "characterId", "leaderProduceCharacterId"),
            ("iUserBattleCharacter", "userBattleCharacterId", "leaderUserBattleCharacterId"),
        ):
            if self.rows[table] and not self.find(table, **{column: self.status[leader]}):
                self.status[leader] = self.rows[table][0][column]

    def set_deck(self, places):
        self.rows["iUserPvpDeck"] = [{f"internal{place}": fighter_id for place, fighter_id in places.items()}]

    # The forms in which others see it.

    def fighter_map(self, row):
        skills = [
            skill
            for skill in self.rows["iUserBattleCharacterSkill"]
            if skill["userBattleCharacterId"] == row["userBattleCharacterId"]
        ]
        runes = [self.find("iUserRune", userRuneId=row[f"rune{slot}"]) for slot in range(1, 7) if row[f"rune{slot}"]]
        return {
            "ui": self.id,
            "un": self.user["name"],
            "ubci": row["userBattleCharacterId"],
            "ci": row["characterId"],
            "n": row["name"],
            "r": row["rank"],
            "ep": row["experiencePoint"],
            "sl": [{"si": skill["skillId"], "sl": skill["skillLevel"], "sst": skill["skillSlotType"]} for skill in skills],
            "rl": [rune_map(rune) for rune in runes if rune],
        } | {key: row[column] for column, key in STATUSES.items()} | self.log_map(row)

    def trainee_map(self, row):
        return {
            "ci": row["characterId"],
            "rt": row["rarityType"],
            "l": row["level"],
            "ac": row["awakenCount"],
            "ui": self.id,
            "un": self.user["name"],
        }

    def leaders(self):
        """The two leading characters, each only if there is one."""
        trainee = self.find("iUserProduceCharacter", characterId=self.status["leaderProduceCharacterId"])
        fighter = self.find("iUserBattleCharacter", userBattleCharacterId=self.status["leaderUserBattleCharacterId"])
        return ({"lpc": self.trainee_map(trainee)} if trainee else {}) | ({"lbc": self.fighter_map(fighter)} if fighter else {})

    def deck_map(self, deck=None):
        """The defenders by place, as "bc1" to "bc4"."""
        deck = deck or next(iter(self.rows["iUserPvpDeck"]), {})
        fighters = {
            place: self.find("iUserBattleCharacter", userBattleCharacterId=deck.get(f"internal{place}"))
            for place in range(1, DECK_SIZE + 1)
        }
        return {f"bc{place}": self.fighter_map(row) for place, row in fighters.items() if row}


def rune_map(rune):
    answer = {"uri": rune["userRuneId"], "ri": rune["runeId"], "pn": rune["positionNo"], "pc": rune["plusCount"]}
    answer |= {"mect": rune["mainEffectCalcType"], "mbst": rune["mainBattleStatusType"], "mev": rune["mainEffectValue"]}
    if "bonusEffectCalcType" in rune:
        answer |= {"bect": rune["bonusEffectCalcType"], "bbst": rune["bonusBattleStatusType"], "bev": rune["bonusEffectValue"]}
    for number in range(1, 5):
        if f"subEffectCalcType{number}" in rune:
            answer[f"sect{number}"] = rune[f"subEffectCalcType{number}"]
            answer[f"sbst{number}"] = rune[f"subBattleStatusType{number}"]
            answer[f"sev{number}"] = rune[f"subEffectValue{number}"]
    return answer


def secret():
    return secrets.token_hex(16)


def digest(text):
    """What is kept of a secret."""
    return hashlib.sha256(text.encode()).hexdigest()

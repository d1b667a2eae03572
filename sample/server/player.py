"""What one player has, and how it changes."""

import math

from forms import rune_map
from kinds import ENERGIES, FILLED, PURSES, Gift, Price
from rules import DAY, DECK_SIZE, EVOLUTION, FIRST_OF_OTHERS, HOUR, STATUSES, STRENGTH_BALL, refuse_if
from seasons import day_of

BOOSTERS = {14: 1, 12: 2}  # their types, by what an item is for: strength balls, coins
POINTS_OF_A_RUN = 4  # what a run earns for each point by which its fighter is ranked, about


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
        """Counts that start anew each day, as the clears of quests do."""
        day = day_of(self.world.now())
        if self.data.get("today", {"day": 0})["day"] < day:
            self.data["today"] = {"day": day}
            self.rows["iUserQuestStageClearCount"] = []
        return self.data["today"]

    def is_now(self, row, prefix=""):
        """Whether its term is running. That of what has no end goes on."""
        start, end = (f"{prefix}StartDatetime", f"{prefix}EndDatetime") if prefix else ("startDatetime", "endDatetime")
        return row[start] <= self.world.now() and (not row[end] or self.world.now() < row[end])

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
        others = (other for other in self.world.players() if other.user["name"])
        return 1 + sum(other.data[points][key] > self.data[points][key] for other in others)

    def role(self):
        guild = self.world.data["guilds"].get(str(self.data["guild"]))
        return guild["members"][str(self.id)]["role"] if guild else 0

    def leader_character(self):
        fighter = self.find("iUserBattleCharacter", userBattleCharacterId=self.status["leaderUserBattleCharacterId"])
        return fighter["characterId"] if fighter else 0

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

    def refill(self, kind):
        maximum = self._energy_rules(kind)[0]
        refuse_if(self.energy(kind) >= maximum, "이미 가득 차 있습니다.")
        self.add_energy(maximum - self.energy(kind), kind)

    # Boosters double what battles drop. While an event doubles it anyway, their time stands still.

    def boost(self, item_id):
        """In place of one of its kind that is burning."""
        item, now = self.tables.first("mItem", itemId=item_id), self.world.now()
        kind = BOOSTERS[item["purposeType"]]
        end = now + item["effectValue"] * HOUR
        for event in sorted(self.tables.all("mBoosterEvent", boosterType=kind), key=lambda row: row["startDatetime"]):
            if event["startDatetime"] <= end and event["endDatetime"] > now:
                end += event["endDatetime"] - max(now, event["startDatetime"])
        booster = {"itemId": item_id, "boosterType": kind, "startDatetime": now, "endDatetime": end}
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
        if price_type == Price.ITEM:
            return self.take_item(item_id, amount)
        purses = PURSES[price_type]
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
        if gift_type == Gift.ITEM:
            item = self.tables.first("mItem", itemId=gift_id)
            refuse_if(item.get("purposeType") in BOOSTERS, "향로는 바로 사용됩니다.")
            self.note("iUserItem", {"itemId": gift_id}, count=min(item.get("maxCount", 999999), self.item_count(gift_id) + count))
        elif gift_type == Gift.BOOSTER:
            self.boost(gift_id)
        elif gift_type in ENERGIES:
            self.add_energy(count, ENERGIES[gift_type])
            return {"us": self.us()}
        elif gift_type == Gift.CHARACTER:
            return {"pc": self.draw(gift_id, self.tables.first("mCharacter", characterId=gift_id).get("itemId"))}
        elif gift_type == Gift.RUNE:
            return {"rl": [rune_map(self.add_rune(gift_id)) for _ in range(count)]}
        elif gift_type in FILLED:
            self.money[FILLED[gift_type]] += count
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
        self.data["gifts"].append(gift | {"sent": now, "until": now + 30 * DAY})

    def mend_gifts(self):
        """An older server sent boosters as items, which can't be received."""
        for gift in self.data["gifts"]:
            if gift["gt"] == Gift.ITEM and self.tables.first("mItem", itemId=gift["gi"]).get("purposeType") in BOOSTERS:
                gift["gt"] = Gift.BOOSTER

    def send_rewards(self, group_id, comment):
        for reward in self.rewards(group_id):
            self.send_gift(reward["giftType"], reward["giftId"], reward["count"], comment)

    def drop(self, drops):
        """What a battle brings."""
        self.money["coin"] += drops["c"]
        self.money["freeGem"] += drops["fg"]
        self.give(Gift.ITEM, STRENGTH_BALL, drops["sb"])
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
            return {"gt": Gift.CHARACTER, "gi": character_id, "ci": character_id}
        owned["awakenCount"] = min(10, owned["awakenCount"] + 1)
        stone = self.tables.highest("mItem", "rarityType", character.get("rarityType", 1), purposeType=EVOLUTION)
        token = token or stone.get("itemId", 0)
        self.give(Gift.ITEM, token, 1)
        return {"gt": Gift.ITEM, "gi": token, "ci": character_id}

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
        row |= {key: int(statuses[key]) for key in STATUSES} | {f"rune{slot}": 0 for slot in range(1, 7)}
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
                statuses[names[curve["battleStatusType"] - 1]] = round(start + part * (end - start))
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
        statuses = self.statuses_at(character_id, level)
        experience = POINTS_OF_A_RUN * self.points_of(statuses, skills)
        fighter = self.add_fighter(character_id, name, statuses, skills, experiencePoint=experience)
        others = [row for row in self.tables.all("mCharacter") if character_id != row["characterId"] < FIRST_OF_OTHERS]
        log = {"userBattleCharacterId": fighter["userBattleCharacterId"], "produceId": 1}
        for slot, member in enumerate((others[level % 7 :] + others)[:6], 1):  # as if these had trained with it
            log[f"produceCharacter{slot}"] = f"{member['characterId']},{member['rarityType']},{min(level, 15)},{self.id},{slot % 3}"
        self.rows["iUserBattleCharacterLog"].append(log)
        return fighter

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

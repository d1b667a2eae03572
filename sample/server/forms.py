"""The forms in which others see a player and what he has."""

from rules import CHAMPIONSHIP, DECK_SIZE, STATUSES


def brief(player):
    """As guilds list their people. During the championship the game shows its points in the place of the arena's."""
    keys = {"ui": player.id, "un": player.user["name"], "l": player.status["level"], "ri": player.role()}
    cup = player.tables.first("mEvent", eventType=CHAMPIONSHIP)
    points = player.data["cup"]["points"] if cup and player.is_now(cup, "event") else player.data["arena"]["rate"]
    return keys | {"pr": points, "lbci": player.leader_character()}


def leaders(player):
    """The two leading characters, each only if there is one."""
    trainee = player.find("iUserProduceCharacter", characterId=player.status["leaderProduceCharacterId"])
    fighter = player.find("iUserBattleCharacter", userBattleCharacterId=player.status["leaderUserBattleCharacterId"])
    return ({"lpc": trainee_map(player, trainee)} if trainee else {}) | ({"lbc": fighter_map(player, fighter)} if fighter else {})


def deck_map(player, deck=None):
    """The defenders by place, as "bc1" to "bc4"."""
    deck = deck or next(iter(player.rows["iUserPvpDeck"]), {})
    fighters = {
        place: player.find("iUserBattleCharacter", userBattleCharacterId=deck.get(f"internal{place}"))
        for place in range(1, DECK_SIZE + 1)
    }
    return {f"bc{place}": fighter_map(player, row) for place, row in fighters.items() if row}


def fighter_map(player, row):
    skills = [
        skill
        for skill in player.rows["iUserBattleCharacterSkill"]
        if skill["userBattleCharacterId"] == row["userBattleCharacterId"]
    ]
    runes = [player.find("iUserRune", userRuneId=row[f"rune{slot}"]) for slot in range(1, 7) if row[f"rune{slot}"]]
    return {
        "ui": player.id,
        "un": player.user["name"],
        "ubci": row["userBattleCharacterId"],
        "ci": row["characterId"],
        "n": row["name"],
        "r": row["rank"],
        "ep": row["experiencePoint"],
        "sl": [{"si": skill["skillId"], "sl": skill["skillLevel"], "sst": skill["skillSlotType"]} for skill in skills],
        "rl": [rune_map(rune) for rune in runes if rune],
    } | {key: row[column] for column, key in STATUSES.items()} | log_map(player, row)


def log_map(player, fighter):
    log = player.find("iUserBattleCharacterLog", userBattleCharacterId=fighter["userBattleCharacterId"])
    if not log:
        return {}
    members = {f"pc{slot}": log[f"produceCharacter{slot}"] for slot in range(1, 7) if f"produceCharacter{slot}" in log}
    return {"bcl": {"pi": log["produceId"]} | members}


def trainee_map(player, row):
    return {
        "ci": row["characterId"],
        "rt": row["rarityType"],
        "l": row["level"],
        "ac": row["awakenCount"],
        "ui": player.id,
        "un": player.user["name"],
    }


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

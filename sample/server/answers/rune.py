"""Runes."""

from answers.mission import progress
from answers.table import answers, order, page, veteran
from kinds import Price
from rules import refuse_if

HP, SPEED = 2, 4  # sets of two and of four
FIXED = 1
RUNE_AREA_CONFIG = 115


def opening_stages(player):
    """Who has cleared them can use runes."""
    stages = player.tables.all("mQuestStage", questAreaId=player.tables.config(RUNE_AREA_CONFIG, 0), difficultyType=1)
    return [{key: stage[key] for key in ("questAreaId", "difficultyType", "questStageId")} for stage in stages]


def are_runes_open(player):
    return all(player.find("iUserQuestStage", **stage) for stage in opening_stages(player))


def release(player, fighter, slot):
    if worn := player.find("iUserRune", userRuneId=fighter[f"rune{slot}"]):
        worn["useFlag"] = 0
    fighter[f"rune{slot}"] = 0


@answers("rune/equip/release")
def equip(player, sent):
    fighter = player.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"])
    for step in sent["operations"]:
        rune = player.own("iUserRune", userRuneId=step["userRuneId"])
        refuse_if(step["equipFlag"] and (rune["useFlag"] or rune["positionNo"] != step["positionNo"]), "장착할 수 없습니다.")
        release(player, fighter, step["positionNo"])
        if step["equipFlag"]:
            fighter[f"rune{step['positionNo']}"], rune["useFlag"] = rune["userRuneId"], 1
    return progress(player, "rune")


@answers("rune/enhance")
def enhance(player, sent):
    rune = player.own("iUserRune", userRuneId=sent["userRuneId"])
    rarity, plus = player.tables.first("mRune", runeId=rune["runeId"])["rarityType"], rune["plusCount"] + 1
    cost = player.tables.first("mRuneEnhanceCost", rarityType=rarity, plusCount=plus)
    refuse_if(not cost, "더 이상 강화할 수 없습니다.")
    player.pay(Price.COIN, cost["cost"])
    is_good = plus <= 3 or player.world.random.random() < 0.7
    if is_good:
        player.raise_rune(rune)
    if sent.get("functionTutorialFinishFlag"):
        player.tutorial["runeTutorialStatusType"] = 3
    options = {key: value for key, value in rune.items() if key.startswith(("main", "sub", "bonus"))}
    answer = {"successFlag": is_good, "plusCount": rune["plusCount"], "totalCoin": player.money["coin"]}
    return answer | options | progress(player, "rune")


def sale_price(tables, rune):
    by_position, (for_bonus,), by_options = (
        [float(part) for part in tables.first("mConfig", configType=kind).get("configValue", "1").split(",")]
        for kind in (118, 119, 120)
    )
    options = sum(f"subEffectCalcType{number}" in rune for number in range(1, 5))
    factor = (for_bonus if rune.get("bonusBattleStatusType") else 0) + by_options[min(options, len(by_options) - 1)]
    price = tables.first("mRune", runeId=rune["runeId"])["salePrice"]
    return int(0.5 + price * by_position[min(rune["positionNo"], len(by_position)) - 1] * factor)


@answers("rune/sale")
def sell_runes(player, sent):
    coin = 0
    for rune_id in sent["userRuneIds"]:
        rune = player.own("iUserRune", userRuneId=rune_id)
        refuse_if(rune["useFlag"], "장착 중인 곡옥은 팔 수 없습니다.")
        coin += sale_price(player.tables, rune)
        player.rows["iUserRune"].remove(rune)
    player.money["coin"] += coin
    return {"coin": coin}


@page("rune/howto.html")
def how_to(world, query):
    return (
        "<h1>곡옥이란</h1><p>배틀 캐릭터에 장착하면 스테이터스가 오릅니다. 곡옥마다 맞는 위치가 정해져 있습니다."
        "<h2>세트 효과</h2><p>같은 종류의 곡옥을 2개 또는 4개 장착하면 세트 효과가 발동합니다."
        "<h2>강화</h2><p>제니로 강화합니다. +3, +6, +9, +12마다 보조효과가 생깁니다. 실패해도 곡옥은 사라지지 않습니다."
    )


# The veteran's, and orders.


def grow(player, rune, plus):
    """As so many enhancements would."""
    while rune["plusCount"] < plus and player.raise_rune(rune):
        pass
    return rune


@veteran
def collect_runes(player):
    """His first fighter wears both kinds of set; for each slot there are spare runes, some grown, some with a bonus."""
    fighter = player.rows["iUserBattleCharacter"][0]
    for position in range(1, 7):
        worn = grow(player, player.add_rune(player.rune_id(HP if position <= 2 else SPEED, 3)), position)
        worn |= {"positionNo": position, "useFlag": 1}
        fighter[f"rune{position}"] = worn["userRuneId"]
        for rarity, plus in ((1, 0), (2, 3), (3, 9), (5, 12)):  # there is none of the last rarity: one of chance
            rune = player.add_rune(player.rune_id(HP, rarity))
            # The better ones are worth more of his coins.
            grow(player, rune, min(plus, 3 + 3 * player.tables.first("mRune", runeId=rune["runeId"])["rarityType"]))
            rune["positionNo"] = position
            if rarity >= 3:
                rune |= {"bonusBattleStatusType": 2, "bonusEffectCalcType": FIXED, "bonusEffectValue": 5 * rarity}


@order("wearing")
def expect_worn(player, count):
    """wearing COUNT: fails unless his fighters wear so many runes."""
    found = sum(bool(rune["useFlag"]) for rune in player.rows["iUserRune"])
    refuse_if(found != int(count), f"it is {found}")


@order("unlock_runes")
def unlock_runes(player):
    """unlock_runes: the area that opens the runes is cleared."""
    for stage in opening_stages(player):
        player.note("iUserQuestStage", stage, clearTime=95)

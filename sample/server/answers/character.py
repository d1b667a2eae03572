"""Characters: the growth of those in training, and what happens to fighters."""

from answers.mission import FOR_LIMIT_BREAK, earn, progress
from answers.rune import release
from answers.table import answers
from kinds import Gift, Price
from rules import STRENGTH_BALL, refuse_if

MAX_AWAKENING = 10
ANY_CHARACTER = 0
LEVELS_PER_STAR = 5


@answers("produce/character/levelup")
def level_up(player, sent):
    character = player.own("iUserProduceCharacter", characterId=sent["characterId"])
    level = character["level"]
    steps = [player.tables.first("mProduceCharacterLevel", level=level + 1 + step) for step in range(max(0, sent["plusLevel"]))]
    highest = 10 + LEVELS_PER_STAR * character["rarityType"]
    refuse_if(not steps or not all(steps) or level + len(steps) > highest, "더 이상 올릴 수 없습니다.")
    player.take_item(STRENGTH_BALL, sum(step["itemCount"] for step in steps))
    player.pay(Price.COIN, sum(step["coin"] for step in steps))
    character["level"] = level + len(steps)
    return {"afterLevel": character["level"]} | progress(player, "levelup")


@answers("produce/character/evolution")
def evolve(player, sent):
    character = player.own("iUserProduceCharacter", characterId=sent["characterId"])
    cost = player.tables.first("mProduceCharacterEvolution", rarityType=character["rarityType"])
    refuse_if(not cost, "더 이상 올릴 수 없습니다.")
    player.take_item(cost["itemId"], cost["itemCount"])
    player.pay(Price.COIN, cost["coin"])
    character["rarityType"] += 1
    if sent.get("functionTutorialFinishFlag"):
        player.tutorial["produceCharacterTutorialStatusType"] = 3
        return {}  # the guide has the word; a later limit break brings the card
    card = player.tables.first("mLoginBonus", loginBonusType=FOR_LIMIT_BREAK, conditionValue=str(sent["characterId"]))
    return {"characterLoginBonus": first for first in earn(player, card, sent["characterId"])}


@answers("produce/character/awaken")
def awaken(player, sent):
    character = player.own("iUserProduceCharacter", characterId=sent["characterId"])
    pieces = 0
    for used in sent["items"]:
        rule = player.tables.first("mCharacterAwaken", itemId=used["itemId"])
        refuse_if(rule.get("awakenLimitCharacterId", -1) not in (ANY_CHARACTER, sent["characterId"]), "이 캐릭터에게 쓸 수 없는 아이템입니다.")
        player.take_item(used["itemId"], used["count"])
        pieces += used["count"] * (100 if rule["awakenItemEffectType"] == 1 else 1)
    steps = pieces // 100
    refuse_if(steps < 1 or character["awakenCount"] + steps > MAX_AWAKENING, "각성할 수 없습니다.")
    for count in range(character["awakenCount"] + 1, character["awakenCount"] + steps + 1):
        player.pay(Price.COIN, player.tables.first("mCharacterAwakenConsumeCoin", awakenCount=count).get("coin", 0))
    character["awakenCount"] += steps
    return {"afterAwakenCount": character["awakenCount"]}


@answers("evolution/item/exchange")
def exchange_items(player, sent):
    for wanted in sent["exchangeItems"]:
        rule = player.tables.first("mExchangeEvolutionItem", itemId=wanted["itemId"])
        refuse_if(not rule, "교환할 수 없는 아이템입니다.")
        player.take_item(rule["exchangeItemId"], rule["exchangeItemCount"] * wanted["count"])
        player.pay(Price.COIN, rule["coin"] * wanted["count"])
        player.give(Gift.ITEM, wanted["itemId"], wanted["count"])


# Fighters.


@answers("battle/character/change/name")
def rename_fighter(player, sent):
    player.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"])["name"] = sent["name"]


@answers("battle/character/sell")
def sell_fighters(player, sent):
    price = 0
    for fighter_id in sent["userBattleCharacterIds"]:
        fighter = player.own("iUserBattleCharacter", userBattleCharacterId=fighter_id)
        refuse_if(fighter["lockFlag"], "잠긴 캐릭터는 팔 수 없습니다.")
        price += player.tables.highest("mBattleCharacterSalePrice", "rank", fighter["rank"]).get("price", 100)
        for slot in range(1, 7):
            release(player, fighter, slot)
        for table in ("", "Skill", "EventBonus", "Log"):
            rows = player.rows[f"iUserBattleCharacter{table}"]
            rows[:] = [row for row in rows if row["userBattleCharacterId"] != fighter_id]
    player.money["coin"] += price
    player.set_leaders()
    return {"price": price}

"""Characters, runes and comics."""

from answers.missions import FOR_LIMIT_BREAK, earn
from answers.table import answers, page
from world import STRENGTH_BALL, refuse_if, rune_map

MAX_AWAKENING = 10
ANY_CHARACTER = 0
LEVELS_PER_STAR = 5
LESSON_SET, ATTACK = 2, 2


# Characters in training.


@answers("produce/character/levelup")
def level_up(player, sent):
    character = player.own("iUserProduceCharacter", characterId=sent["characterId"])
    level = character["level"]
    steps = [player.tables.first("mProduceCharacterLevel", level=level + 1 + step) for step in range(max(0, sent["plusLevel"]))]
    highest = 10 + LEVELS_PER_STAR * character["rarityType"]
    refuse_if(not steps or not all(steps) or level + len(steps) > highest, "더 이상 올릴 수 없습니다.")
    player.take_item(STRENGTH_BALL, sum(step["itemCount"] for step in steps))
    player.pay(4, sum(step["coin"] for step in steps))
    character["level"] = level + len(steps)
    return {"afterLevel": character["level"]} | player.progress("levelup")


@answers("produce/character/evolution")
def evolve(player, sent):
    character = player.own("iUserProduceCharacter", characterId=sent["characterId"])
    cost = player.tables.first("mProduceCharacterEvolution", rarityType=character["rarityType"])
    refuse_if(not cost, "더 이상 올릴 수 없습니다.")
    player.take_item(cost["itemId"], cost["itemCount"])
    player.pay(4, cost["coin"])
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
        player.pay(4, player.tables.first("mCharacterAwakenConsumeCoin", awakenCount=count).get("coin", 0))
    character["awakenCount"] += steps
    return {"afterAwakenCount": character["awakenCount"]}


@answers("evolution/item/exchange")
def exchange_items(player, sent):
    for wanted in sent["exchangeItems"]:
        rule = player.tables.first("mExchangeEvolutionItem", itemId=wanted["itemId"])
        refuse_if(not rule, "교환할 수 없는 아이템입니다.")
        player.take_item(rule["exchangeItemId"], rule["exchangeItemCount"] * wanted["count"])
        player.pay(4, rule["coin"] * wanted["count"])
        player.give(1, wanted["itemId"], wanted["count"])


@answers("leader/produce/character/set")
def choose_trainee(player, sent):
    player.own("iUserProduceCharacter", characterId=sent["characterId"])
    player.status["leaderProduceCharacterId"] = sent["characterId"]


# Fighters.


@answers("leader/battle/character/set")
def choose_fighter(player, sent):
    player.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"])
    player.status["leaderUserBattleCharacterId"] = sent["userBattleCharacterId"]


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


# Runes.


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
    return player.progress("rune")


@answers("rune/enhance")
def enhance(player, sent):
    rune = player.own("iUserRune", userRuneId=sent["userRuneId"])
    rarity, plus = player.tables.first("mRune", runeId=rune["runeId"])["rarityType"], rune["plusCount"] + 1
    cost = player.tables.first("mRuneEnhanceCost", rarityType=rarity, plusCount=plus)
    refuse_if(not cost, "더 이상 강화할 수 없습니다.")
    player.pay(4, cost["cost"])
    is_good = plus <= 3 or player.world.random.random() < 0.7
    if is_good:
        player.raise_rune(rune)
    if sent.get("functionTutorialFinishFlag"):
        player.tutorial["runeTutorialStatusType"] = 3
    options = {key: value for key, value in rune.items() if key.startswith(("main", "sub", "bonus"))}
    answer = {"successFlag": is_good, "plusCount": rune["plusCount"], "totalCoin": player.money["coin"]}
    return answer | options | player.progress("rune")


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


@answers("tutorial/rune")
def tutorial_runes(player, sent):
    refuse_if(player.tutorial["runeTutorialStatusType"] > 1, "이미 받았습니다.")
    player.tutorial["runeTutorialStatusType"] = 2
    player.money["coin"] += 5000
    runes = [player.add_rune(player.rune_id(LESSON_SET, 1)) for _ in range(2)]
    for position, rune in enumerate(runes, 1):  # the guide points at what the first one adds to the attack
        first = player.tables.first("mRuneMainEnhanceOption", rarityType=1, plusCount=0, mainBattleStatusType=ATTACK)
        rune |= {"positionNo": position} | {key: value for key, value in first.items() if key.startswith("main")}
    return {"coin": 5000, "runes": [rune_map(rune) for rune in runes]}


# Comics.


@page("comic/tutorial/comic_tutorial.html")
def tutorial_comic(world, query):
    lines = (
        "세린: 수행은 어떻게 하는 거예요?",
        "도리로: 턴마다 훈련을 하나 고르게. 동료가 있는 훈련은 효과가 더 크지.",
        "세린: 그럼 쉬지 않고 훈련만 할래요!",
        "도리로: 체력이 떨어지면 다치기 쉽네. 쉬는 것도 수행이야.",
        "세린: 쿨…",
        "도리로: 배우는 게 빠르군.",
    )
    return "<h1>수행의 기본</h1>" + "".join(f"<p>{line}" for line in lines) + "<p><a href='endread://'>끝까지 읽었습니다</a>"


@answers("comic/top")
def comics(player, sent):
    return {"headerImagePath": "2d/home/comic/home_comic_header.png"}


@answers("comic/read/complete")
def read_comic(player, sent):
    comic = player.tables.first("mComic", comicId=sent["comicId"])
    refuse_if(not comic, "없는 만화입니다.")
    is_new = not player.find("iUserComic", comicId=sent["comicId"])
    player.note("iUserComic", {"comicId": sent["comicId"]}, rewardReceivedFlag=True)
    if is_new:
        player.send_rewards(comic["rewardGroupId"], "만화를 읽은 보상")
    return {"rewardGroupId": comic["rewardGroupId"] if is_new else 0}

"""What the world offers: gachas, the shop, events, missions and the gift box. No table of the rules has the first two."""

import json

from answers.table import answers, order, page
from world import FIRST_OF_OTHERS, refuse_if

DAY = 24 * 3600
GEM, COIN, ARENA_POINT, TRAINER_POINT = 3, 4, 6, 9  # prices
ONCE, DAILY, UNLIMITED, FOR_EVER, APPEAL = 7, 2, 1, 5, 8  # limits of purchases
RARE_GACHA, GEMS_FOR_ONE = 1, 50
WELCOME_DRAWS, CHARACTER_TICKET = 3, 6
RARITY_CHANCES = {5: 3, 4: 12, 3: 85}
FIRST_PARTY = (100101, 100201, 100301, 100401, 100501, 100601, 100701)
DEVICE_MONEY = 8
PAID_GEMS = (8, 9)  # gifts that the game counts as soon as the store has sold them
SET, STEPS = 2, 3  # kinds of goods that bring something later: on each of the next days, or with the player's level
SET_DAYS, SET_REWARD = 30, 10100


# Gachas.


def rare_gachas(player):
    """For everybody; one that raises a few characters for a while; and one with a few cheap draws of eleven."""
    best = [row["characterId"] for row in player.tables.all("mCharacter", rarityType=5) if row["characterId"] < FIRST_OF_OTHERS]
    usual = [
        {"bdi": 3, "dlt": 2, "af": "paidDraw" not in player.today(), "pt": 2, "p": 20, "dc": 1, "dbc": "하루 한 번"},
        {"bdi": 1, "dlt": 1, "af": True, "pt": GEM, "p": GEMS_FOR_ONE, "dc": 1},
        {"bdi": 2, "dlt": 1, "af": True, "pt": GEM, "p": 10 * GEMS_FOR_ONE, "dc": 10, "dbc": "★4 이상 1명 확정"},
    ]
    eleven = [{"bdi": 1, "dlt": 1, "af": True, "pt": GEM, "p": 300, "dc": 11, "db": "2d/gacha/badge_bargain.png"}]
    left = WELCOME_DRAWS - player.data["bought"].get("gacha3", 0)
    offers = [("always", best, usual, {}), ("dawn", best[:2], usual, {"gct": 4, "ed": (player.world.now() // DAY + 7) * DAY})]
    offers += [("welcome", [100701], eleven, {"gct": 2, "rc": left})] * (left > 0)
    for gacha_id, (name, featured, buttons, more) in enumerate(offers, 1):
        banner = f"2d/gacha/banner_{name}.png"
        lineup = [{"ci": character_id, "pusi": 0, "iip": "2d/gacha/featured.png"} for character_id in featured]
        keys = {"rgi": gacha_id, "ii": 1, "di": gacha_id, "gt": RARE_GACHA, "rl": lineup, "bl": buttons}
        yield keys | {"gip": banner, "hip": banner, "du": f"assets/html/gacha/{name}.html"} | more


@page("gacharate.html")
def rates(world, query):
    lines = "".join(f"<p>★{rarity}{' 이하' * (rarity == 3)}: {chance}%" for rarity, chance in RARITY_CHANCES.items())
    return f"<h1>뽑기 확률</h1>{lines}<p>소개된 캐릭터는 같은 등급의 다른 캐릭터보다 3배 잘 나옵니다."


@page("gacha/always.html")
@page("gacha/dawn.html")
@page("gacha/welcome.html")
def description(world, query):
    return "<h1>새로운 동료를 만나세요</h1><p>10회 뽑기에서는 ★4 이상이 1명 확정!<p>하루 한 번, 유료 보석 20개로 뽑을 수 있습니다."


@page("GachaCautions.html")
def cautions(world, query):
    return "<h1>주의 사항</h1><p>이미 있는 캐릭터를 뽑으면 각성이 오르고 해방석을 받습니다.<p>보석은 무료 보석부터 사용됩니다."


@answers("gacha/top")
def gachas(player, sent):
    return {"rgl": list(rare_gachas(player))}


def pick(player, lowest=1, featured=()):
    chance = player.world.random
    rarity = chance.choices(list(RARITY_CHANCES), RARITY_CHANCES.values())[0]
    known = [row for row in player.tables.all("mCharacter") if row["characterId"] < FIRST_OF_OTHERS]
    found = [
        row
        for row in known
        if row["rarityType"] >= lowest and (row["rarityType"] == rarity or rarity == 3 >= row["rarityType"])
    ]
    ids = [row["characterId"] for row in found or known]
    return chance.choice([*ids, *(2 * [character_id for character_id in featured if character_id in ids])])


@answers("gacha/rare/draw")
def draw_rare(player, sent):
    gacha = next((row for row in rare_gachas(player) if row["rgi"] == sent["rareGachaId"]), {"bl": []})
    button = next((row for row in gacha["bl"] if row["bdi"] == sent["buttonDisplayId"]), None)
    refuse_if(not button or not button["af"], "지금은 뽑을 수 없습니다.")
    player.pay(button["pt"], button["p"])
    if button["dlt"] == 2:
        player.today()["paidDraw"] = 1
    featured = [row["ci"] for row in gacha["rl"]]
    results = [
        player.draw(pick(player, 4 if button["dc"] == 10 and number == 9 else 1, featured)) for number in range(button["dc"])
    ]
    if "rc" not in gacha:
        return {"rl": results, "um": player.um()}
    player.data["bought"][f"gacha{gacha['rgi']}"] = WELCOME_DRAWS - gacha["rc"] + 1
    player.send_rewards(70001, "새내기 뽑기 덤")
    return {"rl": results, "um": player.um(), "bl": player.rewards(70001)}


@answers("gacha/other/draw")
def draw_other(player, sent):
    gacha, count = player.tables.first("mOtherGacha", priceItemId=sent["priceItemId"]), sent["drawCount"]
    refuse_if(not gacha or not 1 <= count <= 10, "지금은 뽑을 수 없습니다.")
    player.take_item(sent["priceItemId"], gacha["price"] * count)
    is_certain = gacha["gachaType"] == CHARACTER_TICKET
    return {"rl": [player.draw(gacha["characterId"] if is_certain else pick(player)) for _ in range(count)], "um": player.um()}


@answers("tutorial/gacha/draw")
def draw_first_party(player, sent):
    """The same for everybody: a trainee and her companions. Who asks again, having lost the answer, hears it again."""
    ids = [character_id for character_id in FIRST_PARTY if player.tables.first("mCharacter", characterId=character_id)]
    for character_id in ids:
        if not player.find("iUserProduceCharacter", characterId=character_id):
            player.draw(character_id)
    player.set_leaders()
    return {"characterIds": ids, "leaderProduceCharacterId": player.status["leaderProduceCharacterId"]}


# The shop.


def goods(goods_id, shop, name, price_type, price, reward, limit=(UNLIMITED, 0), kind=1, **more):
    keys = {
        "gi": goods_id,
        "di": goods_id,
        "gt": kind,
        "sht": shop,
        "gn": name,
        "c": name,
        "pt": price_type,
        "p": price,
        "pi": 0,
    }
    # Without a picture the game shows that of the item.
    images = {"gip1": f"2d/shop/goods_{goods_id}.png" if price_type == DEVICE_MONEY else "", "gip2": ""}
    return keys | images | {"plt": limit[0], "plv": limit[1], "sat": 1, "rgi": reward} | more


def bundle(picture, detail, **more):
    """What goods on sale have beside the rest."""
    return {"gip1": f"2d/shop/goods_{picture}.png", "gip2": f"2d/shop/set_{picture}.png", "c": detail, "sat": 2} | more


def pictured(item_id):
    return {"gip1": f"2d/common/14_item/common_item_{item_id}.png"}


STEP_PACKAGE = bundle(205, "플레이어 레벨이 오를 때마다 선물이 도착합니다.", sbi=1, rtuu=7 * DAY)
GOODS = [
    goods(104, 1, "새내기 응원 세트", GEM, 400, 50001, (FOR_EVER, 2), **bundle(104, "모험의 시작에 딱 맞는 세트입니다.", di=1, rtuu=240)),
    goods(105, 1, "호화 수행 세트", GEM, 900, 50017, (ONCE, 1), **bundle(105, "수행에 필요한 것을 모았습니다.", di=2, rtuu=3 * DAY)),
    goods(101, 1, "별 셋 확정 티켓", GEM, 300, 70002, (DAILY, 1)),
    goods(102, 1, "강화옥 100개", GEM, 50, 30100),
    goods(103, 1, "강화옥 향로", GEM, 40, 110002),
    goods(201, 2, "무지개석 60개", DEVICE_MONEY, 1200, 18001, pi=1),
    goods(202, 2, "무지개석 320개", DEVICE_MONEY, 5900, 18002, pi=2),
    goods(203, 2, "무지개석 980개", DEVICE_MONEY, 17000, 18003, pi=3),
    goods(204, 2, "30일 별빛 세트", DEVICE_MONEY, 5900, 18001, kind=SET, pi=11,
          **bundle(204, "무지개석 60개를 바로 받고,\n30일 동안 매일 100개를 선물로 받습니다.", di=1)),
    goods(205, 2, "한 걸음씩 성장 꾸러미", DEVICE_MONEY, 11000, 18002, (APPEAL, 1), kind=STEPS, pi=12, di=2, **STEP_PACKAGE),
    goods(301, 3, "제니 10000", GEM, 30, 20100, **pictured(1030001)),
    goods(302, 3, "제니 30000", GEM, 80, 20300, **pictured(1030001)),
    goods(303, 3, "제니 향로", GEM, 40, 110001),
    goods(401, 4, "뽑기 티켓", ARENA_POINT, 200, 70001, (DAILY, 3)),
    goods(402, 4, "각성의 보석", ARENA_POINT, 2000, 170001, (ONCE, 1)),
    goods(501, 5, "스태미나 30", GEM, 20, 40030, **pictured(1010001)),
    goods(502, 5, "스태미나 100", GEM, 50, 40100, **pictured(1010001)),
    goods(503, 5, "투혼 3", GEM, 30, 41003, **pictured(1020001)),
    *(goods(600 + 10 * kind + level, 6, f"★{kind} 오의 전수", TRAINER_POINT, 5 * level, 0, tsi=10 * kind + level,
            gip1=f"2d/shop/skill_{kind}.png", c=f"초기 레어도 ★{kind} 캐릭터의 오의 성공률이 오릅니다.")
      for kind in range(1, 7) for level in range(1, 4)),
]  # fmt: skip


def bought(player, goods_row):
    return (player.today() if goods_row["plt"] == DAILY else player.data["bought"]).get(f"goods{goods_row['gi']}", 0)


def seconds_until_reset(player, row):
    if row["plt"] == UNLIMITED:
        return 0
    return DAY - player.world.now() % DAY if row["plt"] == DAILY else 10 * 365 * DAY


@order("advertise")
def advertise(player):
    """advertise: from the next start on the home offers the set and the step package."""
    player.data["advertised"] = True


def advertisements(player):
    offered = [row for row in GOODS if player.data.get("advertised") and is_available(player, row)]
    sets = {"goods": row for row in offered if row["gt"] == SET}
    return sets | {"purchasableGoodsList": [row for row in offered if row["plt"] == APPEAL]}


@answers("shop/info/get")
def shop(player, sent):
    records = [
        {"gi": row["gi"], "c": bought(player, row), "rtua": seconds_until_reset(player, row)}
        for row in GOODS
    ]
    left = player.data.get("set", {"left": 0})["left"]
    deliveries = {"rlbc": left, "ed": player.world.now() + left * DAY} if left else {}
    return {
        "mtpa": player.money["monthlyTotalPurchaseAmount"],
        "bil": [50, 70],
        "pll": [row for row in records if row["c"]],
        "gl": [row | deliveries if row["gt"] == SET else row for row in GOODS],
        "usb": [{"sbi": int(key), "c": count} for key, count in player.data.get("steps", {}).items()],
    }


def count_purchase(player, row):
    counts = player.today() if row["plt"] == DAILY else player.data["bought"]
    counts[f"goods{row['gi']}"] = bought(player, row) + 1


def is_available(player, row):
    if row["gt"] == SET:
        return not player.data.get("set", {"left": 0})["left"]
    if "tsi" in row:
        return not player.find("iUserTrainerSkill", trainerSkillId=row["tsi"])
    return row["plt"] == UNLIMITED or bought(player, row) < row["plv"]


def deliver(player):
    """What sets and step bonuses bring by now, into the gift box."""
    delivery, day = player.data.get("set", {"left": 0}), player.today()["day"]
    if delivery["left"] and delivery["day"] < day:
        delivery |= {"left": delivery["left"] - 1, "day": day}
        player.send_rewards(SET_REWARD, "30일 별빛 세트")
    for step_bonus_id, count in player.data.get("steps", {}).items():
        steps = player.tables.all("mStepBonusReward", stepBonusId=int(step_bonus_id))
        reached = [step for step in steps if step["conditionValue"] <= player.status["level"]]
        for step in reached[count:]:
            player.send_rewards(step["rewardGroupId"], step["description"])
        player.data["steps"][step_bonus_id] = len(reached)


@answers("shop/purchase")
def buy(player, sent):
    row = next((row for row in GOODS if row["gi"] == sent["goodsId"] and row["pt"] != DEVICE_MONEY), None)
    refuse_if(not row or not is_available(player, row), "구입할 수 없는 상품입니다.")
    player.pay(row["pt"], row["p"], row["pi"])
    count_purchase(player, row)
    if "tsi" in row:
        player.note("iUserTrainerSkill", {"trainerSkillId": row["tsi"]})
    for reward in player.rewards(row["rgi"]):
        # The default shop's goods come as gifts; the others are there at once.
        player.send_gift(*reward.values(), row["gn"]) if row["sht"] == 1 else player.give(*reward.values())
    return {"us": player.us(), "um": player.um(), "remainingTimeUntilAvailable": seconds_until_reset(player, row)}


@answers("product/android/purchase", "product/ios/purchase")
def verify_receipt(player, sent):
    """There is no store: each receipt counts once."""
    order = str(sent.get("orderId") or sent["transactionId"])
    product = json.loads(sent["purchaseData"]).get("productId") if "purchaseData" in sent else sent["receipt"]
    product_id = player.tables.first("mAndroidProduct", storeProductId=product).get("productId")
    row = next((row for row in GOODS if row["pt"] == DEVICE_MONEY and row["pi"] == product_id), None)
    refuse_if(not order or not row, "영수증을 확인할 수 없습니다.")
    if order not in player.world.data["orders"]:
        player.world.data["orders"].append(order)
        count_purchase(player, row)
        for total in ("totalPurchaseAmount", "monthlyTotalPurchaseAmount"):
            player.money[total] += row["p"]
        for reward in player.rewards(row["rgi"]):
            player.give(*reward.values()) if reward["giftType"] in PAID_GEMS else player.send_gift(*reward.values(), row["gn"])
        if row["gt"] == SET:
            left = player.data.get("set", {"left": 0})["left"]
            player.data["set"] = {"left": left + SET_DAYS, "day": 0}
        if row["gt"] == STEPS:
            player.data.setdefault("steps", {}).setdefault(str(row["sbi"]), 0)
        deliver(player)
    return {"um": player.um()}


# The gift box.


@answers("gift/list/get")
def gifts(player, sent):
    """Those that came since the last look. Its date and the time are both the server's."""
    now = player.world.now()
    player.data["gifts"] = [gift for gift in player.data["gifts"] if gift["until"] > now]
    new = [gift for gift in player.data["gifts"] if gift["sent"] >= sent["lastReceiptDatetime"]]
    keys = ("ugi", "gt", "gi", "cou", "com")
    return {"gl": [{key: gift[key] for key in keys} | {"rt": gift["until"] - now} for gift in new], "nd": now}


@answers("gift/receive")
def receive(player, sent):
    answer = {}
    for gift_id in dict.fromkeys(sent["userGiftIds"]):
        gift = next((gift for gift in player.data["gifts"] if gift["ugi"] == gift_id), None)
        refuse_if(not gift, "이미 받은 선물입니다.")
        answer |= player.give(gift["gt"], gift["gi"], gift["cou"])
        player.data["gifts"].remove(gift)
    return answer


# Missions.

# What each one counts; a number is an area that has to be cleared to its end.
MISSIONS = {
    101: "login",
    102: "quest",
    103: "produce",
    104: "arena",
    201: "quest",
    202: "produce",
    203: "follow",
    301: "theme",
    302: 400102,
}
DAILY_GROUP = 1


def mission_state(player, mission, group):
    rule = MISSIONS.get(mission["basicMissionId"], "quest")
    counts = player.today() if group["basicMissionGroupType"] == DAILY_GROUP else player.data["counts"]
    if isinstance(rule, int):
        stages = player.tables.all("mQuestStage", questAreaId=rule)
        cleared = {
            (row["difficultyType"], row["questStageId"]) for row in player.rows["iUserQuestStage"] if row["questAreaId"] == rule
        }
        count = int(all((row["difficultyType"], row["questStageId"]) in cleared for row in stages))
    else:
        count = min(mission["quota"], counts.get(rule, 0))
    received = f"mission{mission['basicMissionId']}" in counts
    return {"bmi": mission["basicMissionId"], "c": count, "cf": count >= mission["quota"], "rrf": received}


def mission_groups(player):
    for group in player.tables.all("mBasicMissionGroup"):
        if group["startDatetime"] <= player.world.now() < group["rewardReceiveEndDatetime"]:
            missions = player.tables.all("mBasicMission", basicMissionGroupId=group["basicMissionGroupId"])
            yield group, [mission_state(player, mission, group) for mission in missions]


@answers("mission/list/get")
def missions(player, sent):
    ends = {"ed": "endDatetime", "rred": "rewardReceiveEndDatetime"}
    return {
        "bmgl": [
            {"bmgi": group["basicMissionGroupId"], "ubml": states} | {key: group[column] for key, column in ends.items()}
            for group, states in mission_groups(player)
        ]
    }


def receivable(player):
    return {
        state["bmi"]: group for group, states in mission_groups(player) for state in states if state["cf"] and not state["rrf"]
    }


@answers("mission/reward/receive")
def receive_mission_reward(player, sent):
    group = receivable(player).get(sent["basicMissionId"])
    refuse_if(not group, "받을 수 없는 보상입니다.")
    counts = player.today() if group["basicMissionGroupType"] == DAILY_GROUP else player.data["counts"]
    counts[f"mission{sent['basicMissionId']}"] = 1
    mission = player.tables.first("mBasicMission", basicMissionId=sent["basicMissionId"])
    player.send_rewards(mission["rewardGroupId"], mission["missionTitle"])


# Events.


@answers("event/top")
def events(player, sent):
    now = player.world.now()
    return {
        "events": [row for row in player.tables.all("mEvent") if row["publishStartDatetime"] <= now < row["publishEndDatetime"]]
    }


POINT_GOODS = [  # how many points buy what, and how often
    {"pointType": 1, "displayId": 1, "usePoint": 100, "purchaseLimitType": 5, "purchaseLimitValue": 5, "rewardGroupId": 70001},
    {"pointType": 1, "displayId": 2, "usePoint": 20, "purchaseLimitType": 1, "purchaseLimitValue": 0, "rewardGroupId": 20010},
    {"pointType": 2, "displayId": 1, "usePoint": 50, "purchaseLimitType": 7, "purchaseLimitValue": 1, "rewardGroupId": 170001},
]
POINT_CONDITIONS = [
    {"pointType": 1, "internalId": 1, "getPoint": 50, "conditionDescription": "수행을 마친다"},
    {"pointType": 2, "internalId": 1, "getPoint": 10, "conditionDescription": "퀘스트를 클리어한다"},
]


@answers("event/point/top")
def point_event(player, sent):
    prefix = f"points{sent['eventId']}-"
    types = player.tables.all("mPointEventPointType", eventId=sent["eventId"])
    counts = [{"pointType": row["pointType"], "displayId": row["displayId"]} for row in POINT_GOODS]
    return {
        "mpointEventConditionList": POINT_CONDITIONS,
        "mpointEventGoodsList": POINT_GOODS,
        "mpointEventPointTypeList": types,
        "iuserPointEventList": [
            {"pointType": row["pointType"], "point": player.data["counts"].get(f"{prefix}{row['pointType']}", 0)}
            for row in types
        ],
        "iuserPointEventPurchaseCountList": [
            row | {"purchaseCount": player.data["bought"].get(f"{prefix}{row['pointType']}-{row['displayId']}", 0)}
            for row in counts
        ],
    }


@answers("event/point/item/exchange")
def exchange_points(player, sent):
    key = f"points{sent['eventId']}-{sent['pointType']}"
    wanted = {"pointType": sent["pointType"], "displayId": sent["displayId"]}
    row = next((row for row in POINT_GOODS if row | wanted == row), None)
    bought_key = f"{key}-{sent['displayId']}"
    count, points = player.data["bought"].get(bought_key, 0), player.data["counts"].get(key, 0)
    refuse_if(
        not row or points < row["usePoint"] or (row["purchaseLimitType"] != UNLIMITED and count >= row["purchaseLimitValue"]),
        "교환할 수 없습니다.",
    )
    player.data["counts"][key], player.data["bought"][bought_key] = points - row["usePoint"], count + 1
    player.send_rewards(row["rewardGroupId"], "이벤트 포인트 교환")


@answers("event/theme/story/release")
def release_story(player, sent):
    player.take_item(sent["itemId"], 1)
    keys = {key: sent[key] for key in ("questAreaId", "difficultyType", "questStageId", "eventId", "novelPartType")}
    player.note("iUserThemeEventStory", keys)

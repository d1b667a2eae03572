"""The shop. No table of the rules has its goods."""

import json

from answers.table import answers, order
from kinds import ENERGIES, Gift, Limit, Price
from rules import DAY, WEEK, refuse_if
from seasons import midnight, month_at, season_at

PAID_GEMS = (Gift.PAID_GEM, Gift.STAFF_GEM)  # gifts that the game counts as soon as the store has sold them
SET, STEPS = 2, 3  # kinds of goods that bring something later: on each of the next days, or with the player's level
SET_DAYS, SET_REWARD = 30, 10100
RECEIPT_INVALID = 3104  # the device doesn't send it again, and sells on


def goods(goods_id, shop, name, price_type, price, reward, limit=(Limit.NONE, 0), kind=1, **more):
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
    images = {"gip1": f"2d/shop/goods_{goods_id}.png" if price_type == Price.MONEY else "", "gip2": ""}
    return keys | images | {"plt": limit[0], "plv": limit[1], "sat": 1, "rgi": reward} | more


def bundle(picture, detail, **more):
    """What goods on sale have beside the rest."""
    return {"gip1": f"2d/shop/goods_{picture}.png", "gip2": f"2d/shop/set_{picture}.png", "c": detail, "sat": 2} | more


def pictured(item_id):
    return {"gip1": f"2d/common/14_item/common_item_{item_id}.png"}


STEP_PACKAGE = bundle(205, "무지개석 320개를 바로 받고, 정해진 유저 레벨에 오를 때마다 선물이 도착합니다.", sbi=1)
GOODS = [
    goods(104, 1, "새내기 응원 세트", Price.GEM, 400, 50001, (Limit.FOR_EVER, 2), **bundle(104, "모험의 시작에 딱 맞는 세트입니다.", di=1)),
    goods(105, 1, "호화 수행 세트", Price.GEM, 900, 50017, (Limit.FOR_EVER, 1), **bundle(105, "수행에 필요한 것을 모았습니다.", di=2)),
    goods(101, 1, "카일의 초대장", Price.GEM, 300, 70002, (Limit.DAILY, 1)),
    goods(102, 1, "강화옥 100개", Price.GEM, 50, 30100),
    goods(103, 1, "강화옥 향로", Price.GEM, 40, 110002, **pictured(1080002)),
    goods(201, 2, "무지개석 60개", Price.MONEY, 1200, 18001, pi=1),
    goods(202, 2, "무지개석 320개", Price.MONEY, 5900, 18002, pi=2),
    goods(203, 2, "무지개석 980개", Price.MONEY, 17000, 18003, pi=3),
    goods(204, 2, "30일 별빛 세트", Price.MONEY, 5900, 18001, kind=SET, pi=11,
          **bundle(204, "무지개석 60개를 바로 받고,\n30일 동안 매일 100개를 선물로 받습니다.", di=1)),
    goods(205, 2, "한 걸음씩 성장 꾸러미", Price.MONEY, 11000, 18002, (Limit.APPEAL, 1), kind=STEPS, pi=12, di=2, **STEP_PACKAGE),
    goods(301, 3, "제니 10,000", Price.GEM, 30, 20100, **pictured(1030001)),
    goods(302, 3, "제니 30,000", Price.GEM, 80, 20300, **pictured(1030001)),
    goods(303, 3, "제니 향로", Price.GEM, 40, 110001, **pictured(1080001)),
    goods(401, 4, "뽑기 티켓", Price.PVP_POINT, 200, 70001, (Limit.DAILY, 3)),
    goods(402, 4, "각성의 보석", Price.PVP_POINT, 2000, 170001, (Limit.FOR_EVER, 1)),
    goods(403, 4, "이야기 열쇠", Price.PVP_POINT, 100, 70019),
    # However much is missing.
    goods(501, 5, "에너지 완전 회복", Price.GEM, 40, 40100, **pictured(1010001)),
    goods(503, 5, "투기장 완전 회복", Price.GEM, 30, 41003, **pictured(1020001)),
    *(goods(600 + 10 * kind + level, 6, f"★{kind} 오의 전수", Price.TRAINER_POINT, 5 * level, 0, tsi=10 * kind + level,
            gip1=f"2d/shop/skill_{kind}.png", c=f"초기 레어도 ★{kind} 캐릭터의 오의 성공률이 오릅니다.")
      for kind in range(1, 7) for level in range(1, 4)),
]  # fmt: skip


def on_sale(player):
    """Some are sold in a player's first week only, or in a month's first season."""
    now, beginning = player.world.now(), player.user["registerDatetime"]
    season, end = season_at(now)
    # A term ends with a day's last second.
    ends = {104: beginning + WEEK} | dict.fromkeys((105, 205), end - 1 if season == month_at(now) else now)
    if player.data.get("advertised"):  # whatever the day
        ends[205] = end - 1
    for row in GOODS:
        if row["gi"] not in ends:
            yield row
        elif ends[row["gi"]] > now:
            yield row | {"rtuu": ends[row["gi"]] - now}


def described(player, row):
    """Goods without words of their own tell what their item is for."""
    rewards = player.rewards(row["rgi"]) if row["c"] == row["gn"] else []
    item = rewards and player.tables.first("mItem", itemId=rewards[0]["giftId"])
    return row | {"c": item["comment"]} if item else row


def bought(player, goods_row):
    return (player.today() if goods_row["plt"] == Limit.DAILY else player.data["bought"]).get(f"goods{goods_row['gi']}", 0)


def seconds_until_reset(player, row):
    """0 where nothing begins anew. What is offered at home the game counts only until a reset."""
    return {Limit.DAILY: midnight(player.today()["day"] + 1) - player.world.now(), Limit.APPEAL: 10 * 365 * DAY}.get(row["plt"], 0)


@order("advertise")
def advertise(player):
    """advertise: from the next start on the home offers the set and the step package."""
    player.data["advertised"] = True


def advertisements(player):
    offered = [row for row in on_sale(player) if player.data.get("advertised") and is_available(player, row)]
    sets = {"goods": row for row in offered if row["gt"] == SET}
    return sets | {"purchasableGoodsList": [row for row in offered if row["plt"] == Limit.APPEAL]}


@answers("shop/info/get")
def shop(player, sent):
    records = [
        {"gi": row["gi"], "c": bought(player, row), "rtua": seconds_until_reset(player, row)}
        for row in GOODS
    ]
    delivery = player.data.get("set", {"left": 0})
    deliveries = {}
    if left := delivery["left"]:  # one a day, until a day's last second
        next_day = max(delivery["day"] + 1, player.today()["day"])
        deliveries = {"rlbc": left, "ed": midnight(next_day + left) - 1}
    return {
        "mtpa": player.money["monthlyTotalPurchaseAmount"],
        "bil": [50, 70],
        "pll": [row for row in records if row["c"]],
        "gl": [row | deliveries if row["gt"] == SET else described(player, row) for row in on_sale(player)],
        "usb": [{"sbi": int(key), "c": count} for key, count in player.data.get("steps", {}).items()],
    }


def count_purchase(player, row):
    counts = player.today() if row["plt"] == Limit.DAILY else player.data["bought"]
    counts[f"goods{row['gi']}"] = bought(player, row) + 1


def is_available(player, row):
    if row["gt"] == SET:
        return not player.data.get("set", {"left": 0})["left"]
    if "tsi" in row:
        return not player.find("iUserTrainerSkill", trainerSkillId=row["tsi"])
    return row["plt"] == Limit.NONE or bought(player, row) < row["plv"]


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
    row = next((row for row in on_sale(player) if row["gi"] == sent["goodsId"] and row["pt"] != Price.MONEY), None)
    refuse_if(not row or not is_available(player, row), "구입할 수 없는 상품입니다.")
    player.pay(row["pt"], row["p"], row["pi"])
    count_purchase(player, row)
    if "tsi" in row:
        player.note("iUserTrainerSkill", {"trainerSkillId": row["tsi"]})
    for reward in player.rewards(row["rgi"]):
        # The default shop's goods come as gifts, as those do that the gift box asks about; the others are there at once.
        if row["sht"] == 1 or reward["giftType"] in (Gift.CHARACTER, Gift.BOOSTER):
            player.send_gift(*reward.values(), row["gn"])
        elif reward["giftType"] in ENERGIES:
            player.refill(ENERGIES[reward["giftType"]])
        else:
            player.give(*reward.values())
    return {"us": player.us(), "um": player.um(), "remainingTimeUntilAvailable": seconds_until_reset(player, row)}


@answers("product/android/purchase", "product/ios/purchase")
def verify_receipt(player, sent):
    """There is no store: each receipt counts once."""
    order = str(sent.get("orderId") or sent["transactionId"])
    product = json.loads(sent["purchaseData"]).get("productId") if "purchaseData" in sent else sent["receipt"]
    product_id = player.tables.first("mAndroidProduct", storeProductId=product).get("productId")
    row = next((row for row in GOODS if row["pt"] == Price.MONEY and row["pi"] == product_id), None)
    refuse_if(not order or not row, "영수증을 확인할 수 없습니다.", RECEIPT_INVALID)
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
    return {"um": player.um(), "mtpa": player.money["monthlyTotalPurchaseAmount"]}

"""The championship's treasure boxes. Who has drawn the best reward may take the next box; an empty one is replaced at once."""

from answers.table import answers, order, page, veteran
from world import refuse_if

ITEM = 1
MAX_DRAWS = 100
VETERAN_TICKETS = 300


def rules_of(player):
    return player.tables.first("mPvpEventBoxGacha", pvpEventBoxGachaLevel=player.data["cup"]["box"])


def rewards_of(player):
    """All that the player's box held, by their numbers."""
    rows = player.tables.all("mPvpEventBoxGachaReward", pvpEventBoxGachaRewardId=rules_of(player).get("pvpEventBoxGachaRewardId"))
    return {row["rewardInternalId"]: row for row in rows}


def box(player):
    """The treasure box of the player's level, and what is left in it."""
    taken = player.data["cup"]["taken"]
    return rules_of(player), {key: row["content"] - taken.get(str(key), 0) for key, row in rewards_of(player).items()}


def has_best_reward(player):
    left = box(player)[1]
    return any(row["bestRewardFlag"] and not left[key] for key, row in rewards_of(player).items())


def replace_box(player):
    """The last one is filled again."""
    last = max(row["pvpEventBoxGachaLevel"] for row in player.tables.all("mPvpEventBoxGacha"))
    player.data["cup"] |= {"box": min(last, player.data["cup"]["box"] + 1), "taken": {}}


@veteran
def give_tickets(player):
    player.give(ITEM, rules_of(player)["priceItemId"], VETERAN_TICKETS)


@order("box")
def set_box(player, level, remaining=None):
    """box LEVEL [REMAINING]: he has a treasure box of this level, full or with so many rewards, the best among them."""
    taken = {}
    player.data["cup"] |= {"box": int(level), "taken": taken}
    surplus = sum(box(player)[1].values()) - int(remaining) if remaining else 0
    for key, row in rewards_of(player).items():
        taken[str(key)] = 0 if row["bestRewardFlag"] else min(surplus, row["content"])
        surplus -= taken[str(key)]


@order("best_drawn")
def take_best_reward(player):
    """best_drawn: the best reward is gone from his treasure box."""
    player.data["cup"]["taken"] |= {str(key): row["content"] for key, row in rewards_of(player).items() if row["bestRewardFlag"]}


@order("expect_box")
def expect_box(player, tickets, remaining):
    """expect_box TICKETS REMAINING: fails unless he has so many tickets, and so many rewards are left in his box."""
    rules, left = box(player)
    found = player.item_count(rules["priceItemId"]), sum(left.values())
    refuse_if(found != (int(tickets), int(remaining)), f"tickets and rewards are {found}")


@page("event/championship/box_gacha.html")
def how_to(world, query):
    return (
        "<h1>보물 상자</h1><p>천도잔에서 모은 티켓으로 상자 안의 보상을 하나씩 뽑습니다. 뽑은 보상은 선물함으로 들어갑니다."
        "<h2>다음 상자</h2><p>주요 보상을 뽑으면 다음 Lv로 진행할 수 있습니다. 상자를 모두 비우면 바로 진행됩니다."
        "<h2>리셋</h2><p>마지막 상자는 몇 번이든 다시 채울 수 있습니다."
    )


@answers("/pvp/event/boxgacha/top")
def box_top(player, sent):
    count = sum(box(player)[1].values())
    return {"boxGachaLevel": player.data["cup"]["box"], "remainingCount": count, "nextLevelFlag": has_best_reward(player)}


@answers("/pvp/event/boxgacha/change/level")
def next_box(player, sent):
    refuse_if(not has_best_reward(player), "아직 바꿀 수 없습니다.")
    replace_box(player)


@answers("/pvp/event/boxgacha/reward/info/get")
def box_rewards(player, sent):
    return {"remainingRewards": [{"rewardInternalId": key, "remainingCount": count} for key, count in box(player)[1].items()]}


@answers("/pvp/event/boxgacha/draw")
def draw_from_box(player, sent):
    (rules, left), count = box(player), sent["drawCount"]
    refuse_if(not 1 <= count <= min(MAX_DRAWS, sum(left.values())), "상자에 남은 보상이 부족합니다.")
    player.take_item(rules["priceItemId"], rules["price"] * count)
    rewards, taken, results = rewards_of(player), player.data["cup"]["taken"], []
    for key in player.world.random.sample([key for key, number in left.items() for _ in range(number)], count):
        row = rewards[key]
        taken[str(key)] = taken.get(str(key), 0) + 1
        player.send_gift(row["giftType"], row["giftId"], row["count"], rules["pvpEventBoxGachaTitle"])
        results.append({"gt": row["giftType"], "gi": row["giftId"], "c": row["count"]})
    if count == sum(left.values()):
        replace_box(player)
    return {"rl": results}

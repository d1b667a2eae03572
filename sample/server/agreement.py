"""Whether a device and the server agree about what the player has, and about what he is offered."""

from answers.quest import clears_today
from answers.shop import advertisements
from kinds import GEMS
from seasons import day_of

ENERGIES = ("firstEnergy", "secondEnergy")  # they grow with time, and the two clocks differ a little


def count(player):
    """By the names that `tools/wander/Belongings.cpp` uses."""
    has = {key: player.money[key] for key in ("coin", "friendPoint", "pvpPoint", "trainerPoint")}
    has["gem"] = sum(player.money[kind] for kind in GEMS)
    has |= {name: player.energy(name.removesuffix("Energy")) for name in ENERGIES}
    has |= {"leader": player.status["leaderUserBattleCharacterId"], "leadingTrainee": player.status["leaderProduceCharacterId"]}
    has["run"] = int("run" in player.data)
    has |= {f"item{row['itemId']}": row["count"] for row in player.rows["iUserItem"]}
    has |= {f"fighter{row['userBattleCharacterId']}": 1 for row in player.rows["iUserBattleCharacter"]}
    has |= {f"rune{row['userRuneId']}": 1 + row["plusCount"] for row in player.rows["iUserRune"]}
    return has | count_today(player)


def count_today(player):
    """None where the device is still in a day that the server has forgotten."""
    today = player.today()
    limited = [row["questAreaId"] for row in player.tables.all("mQuestArea") if row["dailyClearableCount"]]
    counts = {f"clears{area}": clears_today(player, questAreaId=area) for area in limited}
    counts["unfollows"] = today.get("unfollows", 0)
    return counts if today["day"] == day_of(player.world.now()) else dict.fromkeys(counts)


def offers(player):
    """What he may still buy at home."""
    offered = advertisements(player)
    return {f"offer{row['gi']}": 1 for row in [offered.get("goods"), *offered["purchasableGoodsList"]] if row}


def differences(world, words):
    """Of the words "name=count" that a device sent: by name, its count and the server's."""
    device = {name: int(number) for name, number in (word.split("=") for word in words if word != "home")}
    lag, player = world.now() - device.pop("time"), world.player(device.pop("user"))
    energies = {name: count(player)[name] for name in ENERGIES}
    # By the device's clock, which does not follow the order `forward` before it has asked for the time.
    world.data["forward"] -= lag
    # The device may have its reasons to keep an offer back.
    server = count(player) | {name: number for name, number in offers(player).items() if name in device}
    world.data["forward"] += lag
    # An answer may have told them meanwhile, by the server's clock.
    server |= {name: number for name, number in energies.items() if abs(device.get(name, 0) - number) <= 1}
    unknown = {name for name, number in server.items() if number is None}
    pairs = {name: (device.get(name, 0), server.get(name, 0)) for name in (device | server).keys() - unknown}
    return {name: pair for name, pair in pairs.items() if abs(pair[0] - pair[1]) > (name in ENERGIES)}

"""Two people play in one world: what one of them does takes nothing from the other."""

import sys
from datetime import datetime, timezone
from pathlib import Path

sys.dont_write_bytecode = True
SAMPLE = Path(__file__).resolve().parent.parent.parent / "sample"
sys.path.insert(0, str(SAMPLE / "server"))

import answers  # noqa: E402
from rules import DAY, WEEK, Tables  # noqa: E402
from world import World  # noqa: E402

WIN, LOSS, CUP = 1, 2, 40
TOWER = {"challengeQuestId": 1, "difficultyType": 1}
NO_DROPS = {"c": 0, "sb": 0, "fg": 0, "fe": 0}
failures = []


def expect(what, found, expected):
    if found != expected:
        failures.append(f"{what}: {found}, not {expected}")


def ask(player, api, **sent):
    return answers.all[api](player, sent) or {}


def begin(date):
    """A world with two players, whom their next matches lead to each other."""
    world = World(Tables(SAMPLE / "tables"), seed=1, date=datetime.fromisoformat(date).replace(tzinfo=timezone.utc))
    players = [world.add_player(name) for name in ("가을", "겨울")]
    for player in players:
        player.start_party(size=8)
    return world, *players


def deck(player, first):
    """Four of his fighters, in the form of a request."""
    fighters = player.rows["iUserBattleCharacter"][first : first + 4]
    return [{"internalId": place, "userBattleCharacterId": row["userBattleCharacterId"]} for place, row in enumerate(fighters, 1)]


def ids(fighters):
    return [fighter["ubci"] for fighter in fighters.values()]


def meet(player, other, api, **sent):
    while (found := ask(player, api, **sent))["eui"] != other.id:
        pass
    return found


def fight(player, other, result):
    meet(player, other, "pvp/matching")
    ask(player, "pvp/fight", deck=deck(player, 0), enemyUserId=other.id)
    return ask(player, "pvp/result", battleResultType=result, enemyUserId=other.id, dropReward=NO_DROPS)


world, own, other = begin("2026-03-04")
for player in (own, other):
    player.data["arena"]["rate"] = 1750  # far above the neighbours

# The logs keep the decks that fought, and what was offered is dropped, whatever the other defends with by now.
meet(own, other, "pvp/matching")
ask(other, "pvp/deck/update", deck=deck(other, 4)[:2])
begun = ask(own, "pvp/fight", deck=deck(own, 4), enemyUserId=other.id)
expect("enemies who drop", len(begun["drl"]), 4)
ask(own, "pvp/result", battleResultType=WIN, enemyUserId=other.id, dropReward=NO_DROPS)
for player, is_attack, enemy, first in ((own, True, other, 0), (other, False, own, 4)):
    entry = ask(player, "pvp/log/list/get", attackLogGetFlag=is_attack)["all" if is_attack else "dll"][0]
    fought = ids(ask(player, "pvp/log/attack/detail/get", internalId=entry["ii"])["deck"])
    expect(f"deck in the log, {is_attack=}", fought, [row["userBattleCharacterId"] for row in deck(enemy, first)])

# The ranking shows with whom a player attacked, or who defends him if he never did.
for one, fought in ((own, deck(own, 4)), (other, deck(other, 4)[:2])):
    for api in ("pvp/deck/rankin/thisweek/get", "pvp/deck/rankin/lastweek/get"):
        expected = [row["userBattleCharacterId"] for row in fought]
        expect(f"deck in the ranking, {api}", ids(ask(own, api, targetUserId=one.id)["ed"]), expected)

# Who has no name yet is in no ranking, and takes nobody's place.
world.add_player("").data["arena"]["rate"] = 5000
entries = ask(own, "pvp/rank/thisweek/get")["prl"]
expect("first in the ranking", (entries[0]["ui"], entries[0]["pRank"]), (own.id, own.rank("arena")))

# Who is beaten on Monday has last week's reward by last week's points, however late he comes for it.
fight(other, own, LOSS)
other.data["arena"]["rate"] = 1700
world.data["forward"] += WEEK
fight(own, other, WIN)
world.data["forward"] += 31 * DAY
expect("last week's title", ask(other, "home/info/get")["pvpReward"]["pvpTitleId"], 4)
expect("its reward", "투기장 주간 보상" in str(ask(other, "gift/list/get", lastReceiptDatetime=0)), True)

# A floor that was begun in the last month counts for that month: it is paid, and those below it can be won anew.
world.begin_season()
quest = {"cqi": 1, "dt": 1, "brt": WIN}
answers.orders["climb"](own, 4)
ask(own, "challengequest/start", **TOWER, questStageId=5)
world.data["forward"] += 31 * DAY
world.begin_season()
expect("reward of last month's floor", "fcr" in ask(own, "challengequest/finish", **quest, qsi=5), True)
ask(own, "challengequest/start", **TOWER, questStageId=1)
expect("reward of this month's floor", "fcr" in ask(own, "challengequest/finish", **quest, qsi=1), True)

# The championship's logs, with two decks each.
world, own, other = begin("2026-03-12")
for player in (own, other):
    player.data["cup"]["points"] = 5000
world.add_player("").data["cup"]["points"] = 9000
expect("first in the championship", ask(own, "pvp/event/rank/top/get")["prl"][0]["ui"], own.id)
meet(own, other, "pvp/event/battle/matching", rmf=False)
ask(other, "pvp/event/deck/update", d={"FIRST": deck(other, 4)[:1]})
rounds = [{"rt": 1, "d": deck(own, 4)}, {"rt": 2, "d": deck(own, 0)}]
begun = ask(own, "pvp/event/battle/start", md=rounds, eui=other.id, wsbrf=False)
expect("enemies who drop in both rounds", len(begun["drl"]), 8)
ask(own, "pvp/event/battle/finish", brt=WIN, eui=other.id, dr=NO_DROPS, ei=CUP, abrt={"1": WIN, "2": WIN})
for player, key, enemy, firsts in ((own, "all", other, (0, 4)), (other, "dll", own, (4, 0))):
    entry = ask(player, "pvp/event/log/list/get", eventId=CUP)[key][0]
    fought = [ids(one["d"]) for one in ask(player, "pvp/event/log/attack/detail/get", internalId=entry["ii"])["perr"]]
    expected = [[row["userBattleCharacterId"] for row in deck(enemy, first)] for first in firsts]
    expect(f"decks in the championship's log, {key}", fought, expected)

sys.exit("\n".join(failures) or 0)

"""The championship: matches of two rounds, winning streaks, ranks, and the rewards at its end."""

from answers.arena import LOSS, POINTS_FOR_WIN, deck_of, keep_log, opponent
from answers.battles import WIN, end_battle, prepare_battle
from answers.boxes import rules_of
from answers.table import answers, order
from world import DECK_SIZE, ITEM, refuse_if

CHAMPIONSHIP = 6  # of events
TICKET_BONUS = 9
ROUNDS = {1: "FIRST", 2: "SECOND"}
# What a match brings. A draw changes neither points nor medals.
POINTS = {WIN: 100, LOSS: -20}
MEDALS = {WIN: POINTS_FOR_WIN, LOSS: POINTS_FOR_WIN // 5}
TICKETS = {WIN: 3}
STREAK_SECONDS, REMATCH_SECONDS = 1800, 30
RANK_UP_REWARDS = {4: 30100, 3: 10100, 2: 10300, 1: 10500}  # by rank; 1 is the highest


def event_of(player):
    return player.tables.first("mEvent", eventType=CHAMPIONSHIP)


def refuse_unless_running(player):
    refuse_if(not player.is_now(event_of(player), "event"), "천도잔 기간이 아닙니다.")


def ticket_item(player):
    return rules_of(player).get("priceItemId", 0)


def cup_decks(player):
    """The defenders of both rounds. Where he has chosen none, the arena's stand in, and his other fighters after them."""
    rows = {row["roundType"]: row for row in player.rows["iUserPvpEventDeck"]}
    in_arena = next(iter(player.rows["iUserPvpDeck"]), {}).values()
    others = [row["userBattleCharacterId"] for row in player.rows["iUserBattleCharacter"]]
    others = [fighter_id for fighter_id in others if fighter_id not in in_arena]
    rows.setdefault(2, {f"internal{place}": fighter_id for place, fighter_id in enumerate(others[:DECK_SIZE], 1)})
    return [{"rt": number, "d": player.deck_map(rows.get(number))} for number in ROUNDS]


def add_points(player, count):
    """Each rank sends its reward once. Gives the ranks that did so now, the lowest first."""
    own = player.data["cup"]
    best = max(own["points"], own.get("best", 0))
    own["points"] = max(0, own["points"] + count)
    own["best"] = max(best, own["points"])
    ranks = sorted(player.tables.all("mPvpEventRank", eventId=event_of(player)["eventId"]), key=lambda row: row["pointFrom"])
    reached = [row["rankId"] for row in ranks if best < row["pointFrom"] <= own["points"]]
    for rank in reached:
        player.send_rewards(RANK_UP_REWARDS[rank], "랭크 업 보상")
    return [{"rank": rank, "rewardGroupId": RANK_UP_REWARDS[rank]} for rank in reached]


@order("cup")
def set_points(player, count):
    """cup POINTS: he has exactly so many in the championship."""
    player.data["cup"]["points"] = int(count)


@order("defended")
def add_defence_points(player, count):
    """defended POINTS: his defence has won so many in the championship. He hears of new ranks at his next visit."""
    own = player.data["cup"]
    own["untold"] = own.get("untold", []) + add_points(player, int(count))


# At home.


def announced_championship(player):
    """In the form of the home's active events. It is named as long as its rewards can be fetched."""
    event, own = event_of(player), player.data["cup"]
    if not event or not player.is_now(event, "publish"):
        return {}
    state = {"eventId": event["eventId"], "battlePoint": own["points"], "alreadyReadNovelFlag": own.get("visited", False)}
    return {"pvpEvent": state}


def final_result(player):
    """What the place earns, once, for who took part; in the form of the home's answer."""
    event, own = event_of(player), player.data["cup"]
    if not own.get("visited") or own.get("rewarded") or player.world.now() < event["eventEndDatetime"]:
        return {}
    own["rewarded"], place = True, player.rank("cup")
    group = player.tables.highest("mPvpEventRankingReward", "rankFrom", place, eventId=event["eventId"])["rewardGroupId"]
    player.send_rewards(group, "천도잔 랭킹 보상")
    result = {"eventId": event["eventId"], "battlePoint": own["points"], "rank": place, "rewards": player.rewards(group)}
    return {"pvpEventReward": result}


# The panel and the defence.


@answers("/pvp/event/top")
def standing(player, sent):
    own = player.data["cup"]
    own["visited"] = True
    own.setdefault("rewarded", player.world.now() >= event_of(player)["eventEndDatetime"])  # who comes too late gets nothing
    answer = {"battlePoint": own["points"], "battlePointRank": player.rank("cup")}
    answer |= {"winningStreakCount": own["streak"], "winStreakBonusRemainingTime": own.get("streakEnd", 0)}
    answer |= {"boxGachaLevel": own["box"], "ticketCount": player.item_count(ticket_item(player))}
    answer["decks"] = [{"rt": row["roundType"], "d": defenders(row)} for row in player.rows["iUserPvpEventDeck"]]
    return answer | {"unConfirmPvpEventRankUpRewards": own.pop("untold", [])}


def defenders(row):
    ids = (row[f"internal{place}"] for place in range(1, DECK_SIZE + 1))
    return [{"userBattleCharacterId": fighter_id} for fighter_id in ids if fighter_id]


@answers("/pvp/event/deck/update")
def set_defence(player, sent):
    empty = {f"internal{place}": 0 for place in range(1, DECK_SIZE + 1)}
    player.rows["iUserPvpEventDeck"] = [
        {"roundType": number} | empty | deck_of(player, sent["d"].get(name, [])) for number, name in ROUNDS.items()
    ]


# Matches.


@answers("/pvp/event/battle/matching")
def match(player, sent):
    refuse_unless_running(player)
    own, now = player.data["cup"], player.world.now()
    other = opponent(player, lambda one: one.data["cup"]["points"])
    player.data["match"] = other.id
    if sent["rmf"]:
        own["rematch"] = now + REMATCH_SECONDS
    leader = {"elpc": other.leaders()["lpc"]} if "lpc" in other.leaders() else {}
    answer = {"eui": other.id, "en": other.user["name"], "eul": other.status["level"], "epebd": cup_decks(other)}
    return answer | leader | {"rmrt": own.get("rematch", 0), "eubp": other.data["cup"]["points"]}


@answers("/pvp/event/battle/start")
def start_match(player, sent):
    refuse_unless_running(player)
    for deck in sent["md"]:
        deck_of(player, deck["d"])
    refuse_if(player.data.get("match") != sent["eui"], "상대가 바뀌었습니다.")
    player.add_energy(-1, "second")
    if sent["wsbrf"]:
        player.data["cup"]["streak"] = 0
    decks = cup_decks(player.world.player(sent["eui"]))
    enemies = [(deck["rt"], place, row["r"]) for deck in decks for place, row in enumerate(deck["d"].values(), 1)]
    answer = prepare_battle(player, enemies, cup=sent["eui"])
    return answer | {"cabt": answer.pop("coinActiveBoosterType"), "sbabt": answer.pop("strengthBallActiveBoosterType")}


@answers("/pvp/event/battle/finish")
def end_match(player, sent):
    """A match that has begun counts, even if the championship is over by now."""
    result, other, own = sent["brt"], player.world.player(sent["eui"]), player.data["cup"]
    end_battle(player, result, sent["dr"], cup=other.id)
    keep_log(player, other, result, sent["ei"], rounds=sent["abrt"])
    bonus = player.tables.highest(
        "mPvpEventWinStreakBonus", "winningStreakCount", own["streak"], eventId=sent["ei"], winningStreakBonusType=TICKET_BONUS
    )
    tickets, medals = TICKETS.get(result, 1) + int(bonus.get("bonusIncremental", 0)), MEDALS.get(result, 0)
    player.give(ITEM, ticket_item(player), tickets)
    player.money["pvpPoint"] += medals
    own |= {"streak": own["streak"] + 1 if result == WIN else 0, "streakEnd": player.world.now() + STREAK_SECONDS}

    before = own["points"]
    reached = add_points(player, POINTS.get(result, 0))
    answer = player.progress("arena") | {"us": player.us(), "pr": player.rank("cup"), "agtc": tickets, "pp": medals}
    answer["opep"] = {"beforeBattlePoint": before, "afterBattlePoint": own["points"]}
    return answer | ({"rub": {"rewardGroupId": reached[-1]["rewardGroupId"]}} if reached else {})

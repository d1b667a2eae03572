"""The championship: matches of two rounds, winning streaks, ranks, treasure boxes, and the rewards at its end."""

from answers.mission import progress
from answers.pvp import LOSS, OPPOSITE, POINTS_FOR_WIN, deck_of, fight, fights, keep_log, opponent, ranking_entry
from answers.quest import WIN, end_battle, prepare_battle
from answers.table import answers, order, page, reminds_of, revokes, veteran
from forms import deck_map, leaders
from kinds import Gift
from rules import CHAMPIONSHIP, DECK_SIZE, HOUR, refuse_if

TICKET_BONUS = 9
ROUNDS = {1: "FIRST", 2: "SECOND"}
# What a match brings. A draw changes neither points nor medals.
POINTS = {WIN: 100, LOSS: -20}
MEDALS = {WIN: POINTS_FOR_WIN, LOSS: POINTS_FOR_WIN // 5}
TICKETS = {WIN: 3}
STREAK_SECONDS, REMATCH_SECONDS = 1800, 30
RANK_UP_REWARDS = {4: 30100, 3: 10100, 2: 10300, 1: 10500}  # by rank; 1 is the highest
TOP_PLACES, NEAR_PLACES = 100, 3
MAX_DRAWS, VETERAN_TICKETS = 100, 300  # of a treasure box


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
    return [{"rt": number, "d": deck_map(player, rows.get(number))} for number in ROUNDS]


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


@page("event/championship/howto.html", "2d/banner/banner_championship.png")
@page("event/championship/help_top.html", "2d/banner/banner_championship.png")
def about_the_championship(world, query):
    return (
        "<h1>천도잔</h1><p>두 개의 덱으로 두 라운드를 겨룹니다. 이긴 라운드가 더 많으면 승리입니다."
        "<p>승리하면 승점이 오르고, 새 랭크에 오를 때마다 보상을 받습니다."
        "<h2>연승</h2><p>2연승부터는 30분 동안 HP와 공격력이 오르고 티켓을 더 받습니다. 티켓으로는 보물 상자를 열 수 있습니다."
        "<h2>최종 순위</h2><p>대회가 끝나면 순위에 따라 보상과 칭호를 받습니다."
    )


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
    own["told"] = own.pop("untold", [])
    return answer | {"unConfirmPvpEventRankUpRewards": own["told"]}


@revokes("/pvp/event/top")
def tell_again(player):
    own = player.data["cup"]
    own["untold"] = own.pop("told", []) + own.get("untold", [])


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
    other = opponent(player, points)
    player.data |= {"match": other.id, "matchDecks": cup_decks(other)}
    if sent["rmf"]:
        own["rematch"] = now + REMATCH_SECONDS
    leader = {"elpc": leaders(other)["lpc"]} if "lpc" in leaders(other) else {}
    answer = {"eui": other.id, "en": other.user["name"], "eul": other.status["level"], "epebd": player.data["matchDecks"]}
    return answer | leader | {"rmrt": own.get("rematch", 0), "eubp": other.data["cup"]["points"]}


@answers("/pvp/event/battle/start")
def start_match(player, sent):
    refuse_unless_running(player)
    own = [{"rt": deck["rt"], "d": deck_map(player, deck_of(player, deck["d"]))} for deck in sent["md"]]
    refuse_if(player.data.get("match") != sent["eui"], "상대가 바뀌었습니다.")
    player.add_energy(-1, "second")
    if sent["wsbrf"]:
        player.data["cup"]["streak"] = 0
    decks = player.data.get("matchDecks") or cup_decks(player.world.player(sent["eui"]))
    enemies = [(deck["rt"], place, row["r"]) for deck in decks for place, row in enumerate(deck["d"].values(), 1)]
    answer = prepare_battle(player, enemies, cup=sent["eui"], decks=[own, decks])
    return answer | {"cabt": answer.pop("coinActiveBoosterType"), "sbabt": answer.pop("strengthBallActiveBoosterType")}


@answers("/pvp/event/battle/finish")
def end_match(player, sent):
    """A match that has begun counts, even if the championship is over by now."""
    result, other, own = sent["brt"], player.world.player(sent["eui"]), player.data["cup"]
    battle = end_battle(player, result, sent["dr"], cup=other.id)
    keep_log(player, other, result, sent["ei"], battle.get("decks"), rounds=sent["abrt"])
    bonus = player.tables.highest(
        "mPvpEventWinStreakBonus", "winningStreakCount", own["streak"], eventId=sent["ei"], winningStreakBonusType=TICKET_BONUS
    )
    tickets, medals = TICKETS.get(result, 1) + int(bonus.get("bonusIncremental", 0)), MEDALS.get(result, 0)
    player.give(Gift.ITEM, ticket_item(player), tickets)
    player.money["pvpPoint"] += medals
    own |= {"streak": own["streak"] + 1 if result == WIN else 0, "streakEnd": player.world.now() + STREAK_SECONDS}

    before = own["points"]
    reached = own["reached"] = add_points(player, POINTS.get(result, 0))
    answer = progress(player, "arena") | {"us": player.us(), "pr": player.rank("cup"), "agtc": tickets, "pp": medals}
    answer["opep"] = {"beforeBattlePoint": before, "afterBattlePoint": own["points"]}
    return answer | ({"rub": {"rewardGroupId": reached[-1]["rewardGroupId"]}} if reached else {})


@reminds_of("/pvp/event/battle/finish")
def tell_new_ranks_later(player):
    """At his next visit, with those that the defence has won."""
    own = player.data["cup"]
    own["untold"] = own.get("untold", []) + [rank | {"attackFlag": True} for rank in own.pop("reached", [])]


# The ranking, and the logs of past fights.


def points(player):
    return player.data["cup"]["points"]


def ranking(player, choose):
    """`choose` is given the index of the player's own entry, and gives the slice that is sent."""
    everybody = [other for other in player.world.players() if other.user["name"] or other.id == player.id]
    everybody.sort(key=lambda other: -points(other))
    own = [other.id for other in everybody].index(player.id)
    entries = [ranking_entry(other, other.rank("cup")) for other in everybody[choose(own)]]
    return {"prl": entries, "rtua": HOUR - player.world.now() % HOUR}


@answers("/pvp/event/rank/top/get")
def best_players(player, sent):
    return ranking(player, lambda own: slice(TOP_PLACES))


@answers("/pvp/event/rank/near/get")
def near_players(player, sent):
    return ranking(player, lambda own: slice(max(0, own - NEAR_PLACES), own + NEAR_PLACES + 1))


@answers("/pvp/event/log/list/get")
def cup_fights(player, sent):
    return fights(player, True, sent["eventId"]) | fights(player, False, sent["eventId"])


@answers("/pvp/event/log/attack/detail/get", "/pvp/event/log/defense/detail/get")
def cup_fight(player, sent):
    entry = fight(player, sent["internalId"])
    # They are kept as the attacker saw them.
    rounds = {number: result if entry["isAttack"] else OPPOSITE.get(result, result) for number, result in entry["rounds"].items()}
    decks = entry.get("deck") or cup_decks(player.world.player(entry["ui"]))
    return {"perr": [deck | {"brt": rounds.get(str(deck["rt"]), entry["brt"])} for deck in decks]}


@order("attacked_in_cup")
def be_attacked(player, outcome):
    """attacked_in_cup win|lose: a neighbour fights his defence in the championship, which wins or loses both rounds."""
    result, event_id = LOSS if outcome == "win" else WIN, player.tables.first("mPvpEventRank")["eventId"]
    keep_log(opponent(player, points), player, result, event_id, rounds={"1": result, "2": result})


# The treasure boxes. Who has drawn the best reward may take the next box; an empty one is replaced at once.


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
    player.give(Gift.ITEM, rules_of(player)["priceItemId"], VETERAN_TICKETS)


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


@page("event/championship/box_gacha.html", "2d/banner/banner_championship.png")
def how_to(world, query):
    return (
        "<h1>보물 상자</h1><p>천도잔에서 모은 티켓으로 상자 안의 보상을 하나씩 뽑습니다. 뽑은 보상은 선물 박스로 들어갑니다."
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

"""Fights with other players: the arena with its rivals, and what the championship shares with it."""

from answers.mission import progress
from answers.quest import WIN, end_battle, prepare_battle
from answers.table import answers, order, revokes
from forms import deck_map, leaders
from rules import DECK_SIZE, HOUR, refuse_if
from seasons import week_of

LOSS = 2
OPPOSITE = {WIN: LOSS, LOSS: WIN}
RATE_STEP, POINTS_FOR_WIN = 20, 10
WEEKLY_REWARDS = {1: 10050, 2: 10100, 3: 10300, 4: 10500, 5: 10500, 6: 11000}  # by title


def deck_of(player, entries):
    """The player's fighters that a request places, by place."""
    deck = {entry["internalId"]: entry["userBattleCharacterId"] for entry in entries if 1 <= entry["internalId"] <= DECK_SIZE}
    for fighter_id in deck.values():
        player.own("iUserBattleCharacter", userBattleCharacterId=fighter_id)
    return {f"internal{place}": deck[place] for place in sorted(deck)}


def ranked(players, points):
    """The most points first, in the form of a ranking. Who has as many shares the place."""
    players = sorted((other for other in players if other.user["name"]), key=lambda other: -points(other))
    all_points = [points(other) for other in players]
    return [ranking_entry(other, 1 + all_points.index(points(other))) | {"pRate": points(other)} for other in players[:100]]


def ranking_entry(other, place=0):
    leader = {key: value for key, value in leaders(other).items() if key == "lpc"}
    arena = {"pRate": other.data["arena"]["rate"], "pRank": place, "bp": other.data["cup"]["points"]}
    return {"ui": other.id, "un": other.user["name"], "ul": other.status["level"]} | arena | leader


def opponent(player, points):
    """One of the three nearest."""
    others = sorted(player.strangers(), key=lambda other: abs(points(other) - points(player)))
    others = [other for other in others if deck_map(other)][:3]
    refuse_if(not others, "상대를 찾을 수 없습니다.")
    return player.world.random.choice(others)


def keep_log(player, other, result, kind, decks=None, **more):
    """Each side has a record of the fight, and sees it from its own end. `decks` fought: the player's and the other's."""
    own_deck, other_deck = decks or (None, None)
    entry = {"ii": player.world.new_id(), "bd": player.world.now(), "event": kind}
    for side, enemy, is_attack, outcome, deck in (
        (player, other, True, result, other_deck),
        (other, player, False, OPPOSITE.get(result, result), own_deck),
    ):
        own = entry | {"ui": enemy.id, "isAttack": is_attack, "brt": outcome, "deck": deck}
        if side.id not in player.world.data["neighbours"]:  # nobody reads theirs
            side.data["fights"] = [*side.data["fights"], own | more][-50:]


def fights(player, is_attack, kind):
    found = [entry for entry in player.data["fights"][::-1] if entry["isAttack"] == is_attack and entry["event"] == kind]
    enemies = [(entry, player.world.player(entry["ui"])) for entry in found]
    points = [{"per": enemy.rank("cup"), "pep": enemy.data["cup"]["points"]} for _, enemy in enemies]
    shown = [{key: entry[key] for key in ("ii", "brt", "bd")} | ranking_entry(enemy) for entry, enemy in enemies]
    return {"all" if is_attack else "dll": [entry | more for entry, more in zip(shown, points) if "lpc" in entry]}


def fight(player, internal_id):
    found = next((entry for entry in player.data["fights"] if entry["ii"] == internal_id), None)
    refuse_if(not found, "기록이 없습니다.")
    return found


# The arena.


@answers("pvp/top")
def arena(player, sent):
    answer = {"pvpRank": player.rank("arena"), "pvpRate": player.data["arena"]["rate"]}
    if sent["firstRequestFlag"]:
        answer["weeklyRewards"] = [weekly_reward(player, title_id) for title_id in WEEKLY_REWARDS]
    return answer


def weekly_reward(player, title_id):
    return {"pvpTitleId": title_id, "rewards": player.rewards(WEEKLY_REWARDS[title_id])}


def this_week(player):
    return week_of(player.tables, player.world.now())


def count_last_week(player):
    """Once the week of his last fight is over, his title is settled."""
    own = player.data["arena"]
    if own.get("fought", this_week(player)) == this_week(player):
        return
    del own["fought"]
    own["title"] = next(
        row["pvpTitleId"]
        for row in player.tables.all("mPvpTitle")  # the best first
        if own["rate"] >= row["pvpRateMin"] and (not row["pvpRankMin"] or player.rank("arena") <= row["pvpRankMin"])
    )


def reward_last_week(player):
    """What the home tells of it. The gift is sent only now, since it doesn't keep for ever."""
    count_last_week(player)
    title = player.data["arena"].pop("title", None)
    if not title:
        return {}
    player.send_rewards(WEEKLY_REWARDS[title], "투기장 주간 보상")
    return {"pvpReward": weekly_reward(player, title)}


@answers("pvp/matching")
def match(player, sent):
    other = opponent(player, lambda one: one.data["arena"]["rate"])
    player.data["match"] = other.id
    leader = leaders(other).get("lpc")
    unknown = player.data.pop("unknownOpponent", {})
    fighters = player.data["matchDecks"] = {place: fighter | unknown for place, fighter in deck_map(other).items()}
    answer = {"eui": other.id, "en": other.user["name"], "eul": other.status["level"], "ed": fighters}
    return answer | ({"elpc": leader} if leader else {})


@order("unknown_opponent")
def send_unknown_fighters(player):
    """unknown_opponent: the fighters of his next one in the league are of a character that no table has."""
    player.data["unknownOpponent"] = {"ci": 999999}


@answers("pvp/fight")
def fight_player(player, sent):
    own = deck_map(player, deck_of(player, sent["deck"]))
    refuse_if(player.data.get("match") != sent["enemyUserId"], "상대가 바뀌었습니다.")
    player.add_energy(-1, "second")
    fighters = player.data.get("matchDecks") or deck_map(player.world.player(sent["enemyUserId"]))
    enemies = [(1, place, row["r"]) for place, row in enumerate(fighters.values(), 1)]
    answer = prepare_battle(player, enemies, enemy=sent["enemyUserId"], decks=[own, fighters])
    player.data["arena"]["deck"] = own
    return answer | {"ii": player.world.new_id()}


@revokes("pvp/fight", "pvp/rival/fight", "/pvp/event/battle/start")
def give_point_back(player):
    if player.data.pop("battle", None):
        player.add_energy(1, "second")


@answers("pvp/result")
def end_fight(player, sent):
    result, other = sent["battleResultType"], player.world.player(sent["enemyUserId"])
    battle = end_battle(player, result, sent["dropReward"], enemy=other.id)
    for one in player.world.players():  # by the points and places with which it ended
        count_last_week(one)
    player.data["arena"]["fought"] = this_week(player)
    answer = {"pvpPoint": POINTS_FOR_WIN if result == WIN else POINTS_FOR_WIN // 5 if result == LOSS else 0}
    player.money["pvpPoint"] += answer["pvpPoint"]
    for one in player.world.players():  # whoever is passed had a better rank until now
        one.data["arena"]["bestRank"] = best_rank(one)
    step = {WIN: RATE_STEP, LOSS: -RATE_STEP}.get(result, 0)
    for side, key, change in ((player, "ownPvpRate", step), (other, "enemyPvpRate", -step)):
        before = side.data["arena"]["rate"]
        if side.data["arena"].get("week") != this_week(player):
            side.data["arena"] |= {"week": this_week(player), "rateBefore": before}
        side.data["arena"]["rate"] = max(0, before + change)
        answer[key] = {"beforeRate": before, "afterRate": side.data["arena"]["rate"]}
    own = player.data["arena"]
    own |= {"wins": own.get("wins", 0) + (result == WIN), "streak": own.get("streak", 0) + 1 if result == WIN else 0}
    own |= {"bestStreak": max(own.get("bestStreak", 0), own["streak"]), "bestRank": best_rank(player)}
    player.rows["iUserPvpRate"] = [{"pvpRate": own["rate"]}]
    keep_log(player, other, result, 0, battle.get("decks"))
    return answer | progress(player, "arena") | {"us": player.us(), "te": player.status["totalExp"]}


@order("attacked")
def be_attacked(player, outcome):
    """attacked win|lose: a neighbour fights his defence, which wins or loses."""
    keep_log(opponent(player, lambda one: one.data["arena"]["rate"]), player, LOSS if outcome == "win" else WIN, 0)


@answers("pvp/rival/fight")
def fight_rivals(player, sent):
    refuse_if(not player.tables.first("mPvpEnemyGroup", pvpEnemyGroupId=sent["pvpEnemyGroupId"]), "없는 상대입니다.")
    player.add_energy(-1, "second")
    enemies = [(1, enemy["internalId"], enemy["rank"]) for enemy in sent["enemyBattleCharacters"]]
    return prepare_battle(player, enemies, rivals=sent["pvpEnemyGroupId"])


@answers("pvp/rival/result")
def end_rival_fight(player, sent):
    group, answer = sent["pvpEnemyGroupId"], {}
    end_battle(player, sent["battleResultType"], sent["dropReward"], rivals=group)
    if sent.get("functionTutorialFinishFlag"):
        player.tutorial["pvpBattleTutorialStatusType"] = 3
    if sent["battleResultType"] == WIN:
        wins = (player.find("iUserPvpWinCount", pvpEnemyGroupId=group) or {"winCount": 0})["winCount"]
        answer["lastWinDatetime"] = player.world.now()
        player.note("iUserPvpWinCount", {"pvpEnemyGroupId": group}, winCount=wins + 1, **answer)
        place = player.tables.first("mPvpEnemyGroup", pvpEnemyGroupId=group)["displayId"]
        for row in player.tables.all("mPvpReward", pvpType=2, displayId=place):
            for reward in player.rewards(row["rewardGroupId"]):
                player.give(*reward.values())
    return answer | progress(player, "arena") | {"us": player.us(), "te": player.status["totalExp"]}


@answers("pvp/deck/update")
def set_defence(player, sent):
    player.rows["iUserPvpDeck"] = [deck_of(player, sent["deck"])]
    player.tutorial["pvpDeckTutorialStatusType"] = 3


@answers("pvp/deck/get")
def defence_of(player, sent):
    return {"ed": deck_map(player.world.player(sent["targetUserId"]))}


@answers("pvp/deck/rankin/thisweek/get", "/pvp/deck/rankin/lastweek/get")
def last_attackers_of(player, sent):
    """As they fought. Who has never attacked is known by his defence."""
    other = player.world.player(sent["targetUserId"])
    return {"ed": other.data["arena"].get("deck") or deck_map(other)}


def ranking(players, points, now):
    return {"prl": ranked(players, points), "rtua": HOUR - now % HOUR}


@answers("pvp/rank/thisweek/get")
def arena_ranking(player, sent):
    return ranking(player.world.players(), lambda one: one.data["arena"]["rate"], player.world.now())


@answers("pvp/rank/lastweek/get")
def old_arena_ranking(player, sent):
    """As it was when the week ended, so without those who have come since."""
    world, week = player.world, this_week(player)

    def points(one):
        arena = one.data["arena"]
        return arena["rateBefore"] if arena.get("week") == week else arena["rate"]

    def was_there(one):
        return one.id in world.data["neighbours"] or week_of(world.tables, one.user["registerDatetime"]) < week

    return ranking(filter(was_there, world.players()), points, world.now())


def best_rank(player):
    return min(filter(None, (player.rank("arena"), last_rank(player), player.data["arena"].get("bestRank"))))


def last_rank(player):
    """That of last week, or 0."""
    return next((entry["pRank"] for entry in old_arena_ranking(player, {})["prl"] if entry["ui"] == player.id), 0)


@answers("pvp/log/list/get")
def arena_fights(player, sent):
    return fights(player, sent["attackLogGetFlag"], 0)


@answers("pvp/log/attack/detail/get", "pvp/log/defense/detail/get")
def arena_fight(player, sent):
    entry = fight(player, sent["internalId"])
    other = player.world.player(entry["ui"])
    return {"pRank": other.rank("arena"), "deck": entry.get("deck") or deck_map(other)}

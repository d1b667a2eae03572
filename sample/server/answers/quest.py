"""Quests, and what battles of all kinds share."""

import random
from collections import Counter

from answers import event
from answers.mission import progress
from answers.rune import are_runes_open, sale_price
from answers.table import answers, order, page, revokes
from forms import leaders
from kinds import GEMS, Gift, Price
from rules import STRENGTH_BALL, refuse_if

WIN = 1
CONTINUE_PRICE = 30
DROPS = ("c", "sb", "fg", "fe")
STORY_AREA, RUNE_SLOTS = 1, 6
MOST_RUNES, COIN_ITEM = 116, 1030001  # a setting; what shows coins
DAILY_AREA, POINT_OF_BATTLES = 5, 2
PARTIES, PARTY_SIZE, SKILLS_OF_A_PARTY, PLACES = 1000, 4, 6, 20


def prepare_battle(player, enemies, **about):
    """Decides the drops before the battle. `enemies` are (wave, place, rank)."""
    chance, marks = player.world.random, player.boost_marks()
    coins, balls = (2 if mark > 1 else 1 for mark in marks.values())
    drops = []
    for wave, place, rank in enemies:
        drop = {"c": coins * (chance.randint(10, 30) + 2 * rank), "sb": balls * chance.randint(0, 3)}
        drop |= {"fg": int(chance.random() < 0.05), "fe": 0}
        drops.append({"w": wave, "ii": place} | drop)
    exp = sum(player.tables.highest("mEnemyExp", "rank", rank).get("exp", 10) for _, _, rank in enemies)
    total = {key: sum(drop[key] for drop in drops) for key in DROPS}
    player.data["battle"] = about | {"exp": exp, "drops": total, "coins": coins, "balls": balls}
    return {"drl": drops, "us": player.us()} | marks


def end_battle(player, result, drops=None, **about):
    """Pays for a battle that was begun, and for no more than it offered."""
    battle = player.data.pop("battle", None)
    refuse_if(not battle or any(battle.get(key) != value for key, value in about.items()), "시작하지 않은 배틀입니다.")
    if drops is not None:
        player.drop({key: max(0, min(drops.get(key, 0), battle["drops"][key])) for key in DROPS})
    if result == WIN:
        player.add_exp(battle["exp"])
    return battle


def credited(player, reward):
    """Gives a reward, and says so in the form of a battle's answer. A rune too many is sold."""
    answer = {"gt": reward["giftType"], "gi": reward["giftId"], "c": reward["count"]}
    brought = player.give(*reward.values())
    if "rl" in brought and len(player.rows["iUserRune"]) > player.tables.config(MOST_RUNES, 500):
        price = sale_price(player.tables, player.rows["iUserRune"].pop())
        return credited(player, {"giftType": Gift.COIN, "giftId": COIN_ITEM, "count": price})
    if "pc" in brought:
        answer |= brought["pc"] | {"c": 1}
    return answer | ({"r": brought["rl"][0]} if "rl" in brought else {})


# Quests.


def stage_keys(area, difficulty, stage):
    return {"questAreaId": area, "difficultyType": difficulty, "questStageId": stage}


def clears_today(player, **keys):
    """Of an area, or of one of its stages."""
    player.today()
    rows = [row for row in player.rows["iUserQuestStageClearCount"] if row | keys == row]
    return sum(row["clearCount"] for row in rows)


def left_today(player, area):
    """How often an area may still be cleared today; None for without end."""
    limit = player.tables.first("mQuestArea", questAreaId=area).get("dailyClearableCount", 0)
    return max(0, limit - clears_today(player, questAreaId=area)) if limit else None


@answers("quest/start", "tutorial/quest/start")
def start_quest(player, sent):
    keys = stage_keys(sent["questAreaId"], sent["difficultyType"], sent["questStageId"])
    stage = player.tables.first("mQuestStage", **keys)
    refuse_if(not stage or left_today(player, sent["questAreaId"]) == 0, "지금은 도전할 수 없는 퀘스트입니다.")
    event_id = player.tables.first("mQuestArea", questAreaId=sent["questAreaId"]).get("eventId")
    refuse_if(event_id and not event.is_open(player, event_id, "event"), "이벤트는 종료되었습니다.")
    energy = player.in_force("mQuestStageConsumeEnergy", **keys).get("questEnergy", stage["questEnergy"])
    player.add_energy(-energy)
    enemies = [(enemy["wave"], enemy["internalId"], enemy["rank"]) for enemy in sent["enemyBattleCharacters"]]
    return prepare_battle(player, enemies, stage=keys, energy=energy)


@revokes("quest/start", "tutorial/quest/start", "challengequest/start")
def give_energy_back(player):
    player.add_energy(player.data.pop("battle", {}).get("energy", 0))


@page("kyokadamaquest.html")
def about_the_mine(world, query):
    return (
        "<h1>강화옥 광산</h1><p>수행 캐릭터의 레벨을 올리는 강화옥을 얻을 수 있는 퀘스트입니다. 어려운 스테이지일수록 많이 나옵니다."
        "<h2>하루 세 번</h2><p>모든 스테이지를 합쳐 하루에 세 번 클리어할 수 있습니다. 패배하면 횟수는 줄지 않습니다."
    )


def draw_treasure(player, keys, battle):
    """What a won stage may bring: boosted as the enemies' drops were, and coins for a rune that he can't use yet."""
    group = player.in_force("mQuestStageRewardGroup", **keys).get("questStageRewardGroupId")
    roll, chances = player.world.random.random() * 100, player.tables.all("mQuestStageReward", questStageRewardGroupId=group)
    factors = {COIN_ITEM: battle.get("coins", 1), STRENGTH_BALL: battle.get("balls", 1)}
    rewards = [(player.rewards(chance["rewardGroupId"])[0], chance["rate"]) for chance in chances]
    for reward, rate in rewards:
        if roll < rate:
            if reward["giftType"] == Gift.RUNE and not are_runes_open(player):
                reward = next((other for other, _ in rewards if other["giftType"] == Gift.COIN), reward)
            return reward | {"count": factors.get(reward["giftId"], 1) * reward["count"]}
        roll -= rate
    return None


def fit_to_stage(player, rune, stage):
    """In the story, a stage drops runes for the slot of its number; the seventh for any."""
    if stage <= RUNE_SLOTS:
        rune["pn"] = player.find("iUserRune", userRuneId=rune["uri"])["positionNo"] = stage


@answers("quest/finish")
def finish_quest(player, sent):
    keys, won = stage_keys(sent["qai"], sent["dt"], sent["qsi"]), sent["brt"] == WIN
    battle = end_battle(player, sent["brt"], sent["dr"], stage=keys)
    if not won:
        return {"us": player.us(), "qla": {"t": "한 걸음 더!", "ad": "수행으로 더 강한 배틀 캐릭터를 키워 보세요."}}
    answer = {}
    is_first = not player.find("iUserQuestStage", **keys)
    best = (player.find("iUserQuestStage", **keys) or {}).get("clearTime", sent["ct"])
    player.note("iUserQuestStage", keys, clearTime=min(best, sent["ct"]))
    player.note("iUserQuestStageClearCount", keys, clearCount=clears_today(player, **keys) + 1)
    area = player.tables.first("mQuestArea", questAreaId=sent["qai"])

    treasure, ordered = draw_treasure(player, keys, battle), player.data.pop("nextDrop", None)
    if treasure := player.rewards(ordered)[0] if ordered else treasure:
        answer["r"] = credited(player, treasure)
    if "r" in answer.get("r", {}) and area.get("areaType") == STORY_AREA:
        fit_to_stage(player, answer["r"]["r"], sent["qsi"])
    first = player.tables.first("mQuestStageFirstClearReward", **keys)
    if is_first and first:
        answer["fcr"] = credited(player, player.rewards(first["rewardGroupId"])[0])
    if points := player.add_event_points(POINT_OF_BATTLES, 10):
        answer["eventPoint"] = points
    if area.get("eventId"):
        answer |= event.win(player, area["eventId"], keys, is_first, sent["ownBattleCharacters"])
    if area.get("areaType") == DAILY_AREA:
        answer["qlc"] = left_today(player, sent["qai"]) or 0
    return answer | progress(player, "quest", stage=keys) | {"us": player.us()}


@order("drop")
def order_drop(player, group):
    """drop GROUP: the next quest that he wins drops the first reward of this group."""
    player.data["nextDrop"] = int(group)


@answers("quest/continue")
def continue_quest(player, sent):
    refuse_if(not player.data.get("battle"), "시작하지 않은 배틀입니다.")
    player.data["battle"]["gems"] = {kind: player.money[kind] for kind in GEMS}
    player.pay(Price.GEM, CONTINUE_PRICE)
    return {"um": player.um()}


@revokes("quest/continue")
def give_gems_back(player):
    player.money.update(player.data["battle"].pop("gems"))


@answers("quest/supporter/list/get")
def fight_supporters(player, sent):
    shown = [leaders(other) for other in player.strangers()]
    return {"efuil": player.data["follows"], "osl": [leader["lbc"] for leader in shown if "lbc" in leader]}


# Which characters and skills clear a stage most.


def usage(player, sent, table, key, picks):
    """So few players make no statistics: parties are drawn from everybody's fighters, with the tastes of the floor."""
    floor = [sent.get(name) for name in ("questAreaId", "questStageId", "cqi", "dt", "qlo")]
    chance = random.Random(str(floor))
    known = sorted({row[key] for other in player.world.players() for row in other.rows[table]})
    if not known:
        return []
    tastes = [chance.uniform(0.2, 1) ** 2 for _ in known]
    uses = Counter(used for _ in range(PARTIES) for used in sorted(set(chance.choices(known, tastes, k=picks))))
    ranked = enumerate(uses.most_common(PLACES), 1)
    return [{key: used, "useRate": 100 * count / PARTIES, "rank": place} for place, (used, count) in ranked]


@answers("quest/character/rank/get")
def rank_characters(player, sent):
    return {"crl": usage(player, sent, "iUserBattleCharacter", "characterId", PARTY_SIZE)}


@answers("quest/skill/rank/get")
def rank_skills(player, sent):
    ranking = usage(player, sent, "iUserBattleCharacterSkill", "skillId", SKILLS_OF_A_PARTY)
    return {"srl": ranking, "skillRanks": ranking}

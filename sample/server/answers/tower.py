"""The tower of challenge quests: its floors, and who else climbs it."""

from answers.mission import progress
from answers.quest import WIN, credited, end_battle, prepare_battle, rank_characters, rank_skills
from answers.table import answers, order
from forms import brief, leaders
from rules import HOUR, refuse_if
from seasons import month_at

PROGRESS, CLEARED = "iUserChallengeQuestStage", "clearedMaxChallengeQuestStageId"
NORMAL, TOP_FLOOR, RANKED = 1, 100, 100
HIGHEST_LEVEL = 40  # that no neighbour has
# How far they have come in the normal tower.
NEIGHBOURS = {"소라": 100, "현우": 100, "은채": 100, "지우": 100, "마루": 97, "보라": 88, "도윤": 64, "라온": 60}
NEIGHBOURS |= {"하늘": 42, "다솜": 37, "서준": 12, "미나": 4, "가람": 3, "나래": 3}


def tower_keys(quest_id, difficulty):
    return {"challengeQuestId": quest_id, "difficultyType": difficulty}


def cleared(player, keys):
    """The highest floor; 0 for none."""
    if player.id in player.world.data["neighbours"] and keys["difficultyType"] == NORMAL:
        floor = NEIGHBOURS.get(player.user["name"], 0)
        return floor - (floor == TOP_FLOOR and top_time(player, keys) > player.world.now())
    return (player.find(PROGRESS, **keys) or {}).get(CLEARED, 0)


def reach(player, keys, floor):
    player.note(PROGRESS, keys, **{CLEARED: floor})
    if floor == TOP_FLOOR:
        player.data[f"towerTop{keys['difficultyType']}"] = player.world.now()


def top_time(player, keys):
    """When he cleared the top floor, since the month began. The stronger a neighbour, the sooner."""
    theirs = month_at(player.world.now()) + (HIGHEST_LEVEL - player.status["level"]) * 2 * HOUR + player.id % 3600
    return player.data.get(f"towerTop{keys['difficultyType']}", theirs)


@answers("challengequest/start/")
def start_floor(player, sent):
    keys, floor = tower_keys(sent["challengeQuestId"], sent["difficultyType"]), sent["questStageId"]
    refuse_if(not player.in_force("mChallengeQuest", **keys), "개최 기간이 아닙니다.")
    stage_keys = {"challengeQuestStageId": floor, "difficultyType": sent["difficultyType"]}
    stage = player.tables.first("mChallengeQuestStage", **stage_keys)
    refuse_if(not stage or floor > cleared(player, keys) + 1, "아직 오를 수 없는 층입니다.")
    price = player.in_force("mChallengeQuestStageConsumeEnergy", **stage_keys) or stage
    energy = price["questEnergy"] if floor > cleared(player, keys) else 0
    player.add_energy(-energy)
    enemies = [(wave, 1, floor) for wave, _ in enumerate(stage["waveIndices"].split(","), 1)]
    begun = {"month": month_at(player.world.now()), "cleared": cleared(player, keys)}
    return prepare_battle(player, enemies, tower=keys, floor=floor, energy=energy, **begun)


def first_clear_rewards(player, keys, floor):
    group = player.tables.first("mChallengeQuest", **keys)["challengeQuestStageRewardGroupId"]
    for row in player.tables.all("mChallengeQuestStageReward", challengeQuestStageRewardGroupId=group):
        if row["questStageIdFrom"] <= floor <= row["questStageIdTo"]:
            return player.rewards(row["rewardGroupId"])
    return []


@answers("challengequest/finish")
def finish_floor(player, sent):
    """A win counts for the month in which its fight began."""
    keys, floor, answer = tower_keys(sent["cqi"], sent["dt"]), sent["qsi"], {}
    battle, month = end_battle(player, sent["brt"], tower=keys, floor=floor), month_at(player.world.now())
    if sent["brt"] == WIN and floor > battle.get("cleared", cleared(player, keys)):
        if battle.get("month", month) == month:
            reach(player, keys, floor)
        if given := [credited(player, reward) for reward in first_clear_rewards(player, keys, floor)]:
            answer["fcr"] = given if len(given) > 1 else given[0]
    return answer | progress(player, "tower") | {"us": player.us()}


answers("/challengequest/character/rank/get")(rank_characters)
answers("/challengequest/skill/rank/get")(rank_skills)


@answers("challengequest/user/rank/get")
def rank_climbers(player, sent):
    """Who has cleared the top floor, the earliest first."""
    keys = tower_keys(sent["cqi"], sent["dt"])
    rows = [
        {"un": other.user["name"], "ul": other.status["level"], "rd": top_time(other, keys)} | leaders(other)
        for other in player.world.players()
        if cleared(other, keys) == TOP_FLOOR
    ]
    return {"url": sorted(rows, key=lambda row: row["rd"])[:RANKED]}


@answers("challengequest/guild/member/progress/get/")
def guild_in_tower(player, sent):
    keys, guild = tower_keys(sent["challengeQuestId"], sent["difficultyType"]), player.data["guild"]
    members = [other for other in player.world.players() if guild and other.data["guild"] == guild and other.id != player.id]
    climbers = [other for other in members if cleared(other, keys)]
    return {"progresses": [brief(other) | {"ii": other.leader_character(), "p": cleared(other, keys)} for other in climbers]}


@order("climb")
def climb(player, floor, difficulty=NORMAL):
    """climb FLOOR [DIFFICULTY]: he has cleared the tower up to there."""
    quest = player.in_force("mChallengeQuest", difficultyType=int(difficulty))
    reach(player, tower_keys(quest["challengeQuestId"], quest["difficultyType"]), int(floor))

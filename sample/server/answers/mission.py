"""Missions and login bonuses."""

from answers.table import answers, order, veteran
from rules import refuse_if
from seasons import month_at

# What each basic mission counts; a number is an area that has to be cleared to its end.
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
    401: "lastMonth",
}
DAILY_GROUP = 1
STORY_GROUP, RUNE_GROUP = 1, 2
TO_QUEST = 1  # where a mission leads
RANK_D, GROWN_RUNE = 31, 3
# When a story mission that names no stage is done, by its group and number.
GOALS = {
    (STORY_GROUP, 2): lambda player: player.data["counts"].get("produce"),
    (STORY_GROUP, 4): lambda player: player.data["counts"].get("levelup"),
    (STORY_GROUP, 5): lambda player: player.data["counts"].get("arena"),
    (STORY_GROUP, 8): lambda player: player.find("iUserProduceRank", produceId=2),
    (STORY_GROUP, 9): lambda player: any(row["rank"] >= RANK_D for row in player.rows["iUserBattleCharacter"]),
    (STORY_GROUP, 11): lambda player: player.rows["iUserChallengeQuestStage"],
    (RUNE_GROUP, 2): lambda player: any(rune["useFlag"] for rune in player.rows["iUserRune"]),
    (RUNE_GROUP, 3): lambda player: any(rune["plusCount"] >= GROWN_RUNE for rune in player.rows["iUserRune"]),
}


def progress(player, kind, stage=None):
    """What the player does counts for missions and events. The answer tells which story missions it ends; their rewards go to
    the gift box."""
    for counts in (player.data["counts"], player.today()):
        counts[kind] = counts.get(kind, 0) + 1
        if stage and player.tables.first("mQuestArea", questAreaId=stage["questAreaId"]).get("eventId"):
            counts["theme"] = counts.get("theme", 0) + 1
    ended = []
    for group in player.tables.all("mStoryMissionGroup"):
        keys = {"storyMissionGroupId": group["storyMissionGroupId"]}
        row = player.note("iUserStoryMission", keys)
        row.setdefault("storyMissionId", 1)  # the one that is next
        while mission := player.tables.first("mStoryMission", storyMissionId=row["storyMissionId"], **keys):
            if not has_done(player, mission):
                break
            ended.append({"smgi": group["storyMissionGroupId"], "smi": row["storyMissionId"]})
            row["storyMissionId"] += 1
            player.send_rewards(mission["rewardGroupId"], mission["missionTitle"])
    return {"asm": ended} if ended else {}


def has_done(player, mission):
    if goal := GOALS.get((mission["storyMissionGroupId"], mission["storyMissionId"])):
        return bool(goal(player))
    area, difficulty, stage = map(int, mission["transitionValue"].split(","))
    return bool(player.find("iUserQuestStage", questAreaId=area, difficultyType=difficulty, questStageId=stage))


def mission_state(player, mission, group):
    rule = MISSIONS[mission["basicMissionId"]]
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


@order("mission")
def set_story_mission(player, group_id, mission_id):
    """mission GROUP NUMBER: the story mission that is next; one more than there are, and all are done."""
    count = len(player.tables.all("mStoryMission", storyMissionGroupId=int(group_id)))
    refuse_if(not 1 <= int(mission_id) <= count + 1, f"group {group_id} has {count} missions")
    player.note("iUserStoryMission", {"storyMissionGroupId": int(group_id)}, storyMissionId=int(mission_id))


@veteran
def pass_early_missions(player):
    """He knows all about runes. The story waits for his next run."""
    set_story_mission(player, STORY_GROUP, 2)
    set_story_mission(player, RUNE_GROUP, len(player.tables.all("mStoryMission", storyMissionGroupId=RUNE_GROUP)) + 1)


# Login bonuses.

DAILY, MONTHLY, FOR_LIMIT_BREAK, FOR_RANK = range(1, 5)
# In the home's answer: the cards that must be earned.
EARNED_LISTS = {FOR_LIMIT_BREAK: "clbl", FOR_RANK: "ftrlbl"}


def days_of(player, card):
    return player.tables.all("mLoginBonusReward", loginBonusId=card["loginBonusId"])


def stamp(player):
    """The day's stamp on each card, whose gift goes into the gift box. The month's last day comes again and again."""
    answer = {"nlbl": [], "clbl": [], "ftrlbl": []}
    visits, month = player.data["counts"].get("login", 0), month_at(player.world.now())
    this_month = player.data["stamps"] if player.data.get("stamps", {}).get("month") == month else {"month": month, "count": 0}
    for card in player.tables.all("mLoginBonus"):
        days, kind = days_of(player, card), card["loginBonusType"]
        if not days or not player.is_now(card):
            continue
        if kind in EARNED_LISTS:
            answer[EARNED_LISTS[kind]] += stamp_earned(player, card)
        elif kind == MONTHLY or visits < len(days):
            day = days[min(this_month["count"] if kind == MONTHLY else visits, len(days) - 1)]
            player.send_rewards(day["rewardGroupId"], card["title"])
            answer["nlbl"].append({"lbi": card["loginBonusId"], "rdi": day["displayId"], "di": card["displayId"]})
    player.data["stamps"] = this_month | {"count": this_month["count"] + 1}
    return answer


def stamp_earned(player, card):
    """A list of the next stamp; empty if the player hasn't earned the card, or has filled it."""
    earned = player.data.get("earnedCards", {}).get(str(card["loginBonusId"]))
    days = days_of(player, card)
    if not earned or earned["di"] >= len(days):
        return []
    player.send_rewards(days[earned["di"]]["rewardGroupId"], card["title"])
    earned["di"] += 1
    return [dict(earned)]


def earn(player, card, character_id):
    """Gives him the card, once, with its first stamp. In the form of `stamp_earned`."""
    cards = player.data.setdefault("earnedCards", {})
    if not card or str(card["loginBonusId"]) in cards:
        return []
    cards[str(card["loginBonusId"])] = {"ci": character_id, "lbi": card["loginBonusId"], "di": 0}
    return stamp_earned(player, card)

"""Theme events: their page, the points that their quests bring, and the rewards for points and challenges."""

from answers.table import answers, order, veteran
from world import refuse_if

FESTIVAL, NORMAL, PROLOGUE = 10, 1, 1
POINTS_OF_A_WIN, VETERAN_POINTS = 20, 280
# By event: the area and the stage to clear, and the reward group.
CHALLENGES = {FESTIVAL: ((400101, 1, 10030), (400102, 1, 30100), (400102, 3, 10100))}


def is_open(player, event_id, term):
    """The term is "event" for its quests, and "publish" for its rewards."""
    event = player.tables.first("mEvent", eventId=event_id)
    return bool(event) and player.is_now(event, term)


def points(player, event_id):
    return player.data["themes"].get(str(event_id), 0)


def stage_of(area, stage):
    return {"questAreaId": area, "difficultyType": NORMAL, "questStageId": stage}


def party_bonus(player, event_id, party):
    """The sum of what its fighters bring to the event, a supporter too."""
    members = {member["ubci"] for member in party}
    rows = (row for other in player.world.players() for row in other.rows["iUserBattleCharacterEventBonus"])
    return sum(row["eventBonus"] for row in rows if row["eventId"] == event_id and row["userBattleCharacterId"] in members)


def win(player, event_id, stage, is_first, party):
    """What a won quest of the event adds to its answer. A challenge's reward goes to the gift box."""
    gained = round(POINTS_OF_A_WIN * (1 + party_bonus(player, event_id, party)))
    total = player.data["themes"][str(event_id)] = points(player, event_id) + gained
    answer = {"themeEventPoint": {"eventId": event_id, "getPoint": gained, "totalPoint": total}}
    for area, number, group in CHALLENGES.get(event_id, ()):
        if is_first and stage == stage_of(area, number):
            player.send_rewards(group, "챌린지 보상")
            reward = player.rewards(group)[0]
            answer["themeEventReward"] = {"gt": reward["giftType"], "gi": reward["giftId"], "c": reward["count"]}
    return answer


def challenges(player, event_id):
    return [
        {
            "displayId": number,
            "conditionDescription": f"{player.tables.first('mQuestArea', questAreaId=area)['areaName']} {stage} 클리어",
            "rewardGroupId": group,
            "receivedFlag": bool(player.find("iUserQuestStage", **stage_of(area, stage))),
        }
        for number, (area, stage, group) in enumerate(CHALLENGES.get(event_id, ()), 1)
    ]


@answers("/event/theme/top")
def theme_event(player, sent):
    event_id = sent["eventId"]
    area = player.tables.first("mQuestArea", eventId=event_id)
    # The game asks when it has told the opening story.
    if area and is_open(player, event_id, "event"):
        player.note("iUserThemeEventStory", stage_of(area["questAreaId"], 1) | {"eventId": event_id, "novelPartType": PROLOGUE})
    received = [int(key.split("-")[1]) for key in player.data["bought"] if key.startswith(f"theme{event_id}-")]
    answer = {"themeEventType": player.tables.first("mThemeEvent", eventId=event_id).get("themeEventType", 1)}
    if rewards := challenges(player, event_id):
        answer["themeEventChallengeReward"] = {"rewardTitle": "챌린지 보상", "rewards": rewards}
    return answer | {"totalPoint": points(player, event_id), "receivedRewards": received}


@answers("/event/theme/reward/get")
def receive_theme_reward(player, sent):
    event_id = sent["eventId"]
    reward = player.tables.first("mThemeEventReward", eventId=event_id, displayId=sent["displayId"])
    key = f"theme{event_id}-{sent['displayId']}"
    refuse_if(not is_open(player, event_id, "publish"), "보상 수령 기간이 아닙니다.")
    refuse_if(not reward or key in player.data["bought"] or points(player, event_id) < reward["conditionPoint"], "받을 수 없는 보상입니다.")
    player.data["bought"][key] = 1
    player.send_rewards(reward["rewardGroupId"], "이벤트 보상")


@veteran
@order("lanterns")
def set_points(player, count=VETERAN_POINTS):
    """lanterns COUNT: he has so many points in the festival."""
    player.data["themes"][str(FESTIVAL)] = int(count)

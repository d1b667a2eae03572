"""Events: their list, those that pay in points, and theme events with their quests."""

from answers.table import answers, order, page, veteran
from kinds import Limit
from rules import refuse_if

FESTIVAL, NORMAL, PROLOGUE = 10, 1, 1
QUEST_STORIES = (2, 3, 4)  # before a battle, after it, and at the end of the area
POINTS_OF_A_WIN = 20
VETERAN_LANTERNS, VETERAN_POINTS = 280, 600
# By event: the area and the stage to clear, and the reward group.
CHALLENGES = {FESTIVAL: ((400101, 1, 10030), (400102, 1, 30100), (400102, 3, 10100))}
POINT_GOODS = [  # how many points buy what, and how often
    {"pointType": 1, "displayId": 1, "usePoint": 100, "purchaseLimitType": Limit.FOR_EVER, "purchaseLimitValue": 5, "rewardGroupId": 70001},
    {"pointType": 1, "displayId": 2, "usePoint": 20, "purchaseLimitType": Limit.NONE, "purchaseLimitValue": 0, "rewardGroupId": 20010},
    {"pointType": 2, "displayId": 1, "usePoint": 50, "purchaseLimitType": Limit.FOR_EVER, "purchaseLimitValue": 1, "rewardGroupId": 170001},
]
POINT_CONDITIONS = [
    {"pointType": 1, "internalId": 1, "getPoint": 50, "conditionDescription": "수행을 마친다"},
    {"pointType": 2, "internalId": 1, "getPoint": 10, "conditionDescription": "퀘스트를 클리어한다"},
]


@answers("event/top")
def events(player, sent):
    return {"events": [row for row in player.tables.all("mEvent") if player.is_now(row, "publish")]}


@page("event/campaign/30.html", "2d/banner/banner_ball.png")
def about_the_campaign(world, query):
    return "<h1>강화옥이 쏟아지는 날</h1><p>매달 1일부터 7일까지는 배틀에서 얻는 강화옥이 늘어납니다."


# Point events.


@page("event/point/20/howto.html", "2d/banner/banner_star.png")
def about_the_star_shards(world, query):
    return (
        "<h1>떨어진 별조각을 모아라</h1><p>수행에서 별조각을, 퀘스트에서 달조각을 얻습니다."
        "<h2>교환</h2><p>모은 조각은 아이템과 교환할 수 있습니다. 마지막 날에는 교환만 할 수 있습니다."
    )


@answers("event/point/top")
def point_event(player, sent):
    prefix = f"points{sent['eventId']}-"
    types = player.tables.all("mPointEventPointType", eventId=sent["eventId"])
    counts = [{"pointType": row["pointType"], "displayId": row["displayId"]} for row in POINT_GOODS]
    return {
        "mpointEventConditionList": POINT_CONDITIONS,
        "mpointEventGoodsList": POINT_GOODS,
        "mpointEventPointTypeList": types,
        "iuserPointEventList": [
            {"pointType": row["pointType"], "point": player.data["counts"].get(f"{prefix}{row['pointType']}", 0)}
            for row in types
        ],
        "iuserPointEventPurchaseCountList": [
            row | {"purchaseCount": player.data["bought"].get(f"{prefix}{row['pointType']}-{row['displayId']}", 0)}
            for row in counts
        ],
    }


@answers("event/point/item/exchange")
def exchange_points(player, sent):
    key = f"points{sent['eventId']}-{sent['pointType']}"
    wanted = {"pointType": sent["pointType"], "displayId": sent["displayId"]}
    row = next((row for row in POINT_GOODS if row | wanted == row), None)
    bought_key = f"{key}-{sent['displayId']}"
    count, points = player.data["bought"].get(bought_key, 0), player.data["counts"].get(key, 0)
    refuse_if(
        not row or points < row["usePoint"] or (row["purchaseLimitType"] != Limit.NONE and count >= row["purchaseLimitValue"]),
        "교환할 수 없습니다.",
    )
    player.data["counts"][key], player.data["bought"][bought_key] = points - row["usePoint"], count + 1
    player.send_rewards(row["rewardGroupId"], "이벤트 포인트 교환")


@order("points")
def set_points(player, event_id, point_type, count):
    """points EVENT TYPE COUNT: he has exactly so many of a point event's."""
    player.data["counts"][f"points{event_id}-{point_type}"] = int(count)


@veteran
def collect_points(player):
    for row in player.tables.all("mPointEventPointType"):
        set_points(player, row["eventId"], row["pointType"], VETERAN_POINTS)


# Theme events: their page, the points that their quests bring, and the rewards for points and challenges.


def is_open(player, event_id, term):
    """The term is "event" for its quests, and "publish" for its rewards."""
    event = player.tables.first("mEvent", eventId=event_id)
    return bool(event) and player.is_now(event, term)


def points(player, event_id):
    return player.data["themes"].get(str(event_id), 0)


def stage_of(area, stage):
    return {"questAreaId": area, "difficultyType": NORMAL, "questStageId": stage}


def party_bonus(player, event_id, party):
    """The sum of what his own fighters bring to the event. A supporter's bonus is not shown, so it doesn't count."""
    members = {member["ubci"] for member in party}
    rows = [row for row in player.rows["iUserBattleCharacterEventBonus"] if row["eventId"] == event_id]
    return sum(row["eventBonus"] for row in rows if row["userBattleCharacterId"] in members)


def win(player, event_id, stage, is_first, party):
    """What a won quest of the event adds to its answer. A challenge's reward goes to the gift box. The stories that he was told
    he can read after the event, too."""
    for part in QUEST_STORIES:
        player.note("iUserThemeEventStory", stage | {"eventId": event_id, "novelPartType": part})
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
            "conditionDescription": f"{player.tables.first('mQuestStage', **stage_of(area, stage))['stageName']} 클리어",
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


@answers("event/theme/story/release")
def release_story(player, sent):
    player.take_item(sent["itemId"], 1)
    keys = {key: sent[key] for key in ("questAreaId", "difficultyType", "questStageId", "eventId", "novelPartType")}
    player.note("iUserThemeEventStory", keys)


@veteran
@order("lanterns")
def set_lanterns(player, count=VETERAN_LANTERNS):
    """lanterns COUNT: he has so many points in the festival."""
    player.data["themes"][str(FESTIVAL)] = int(count)


@page("event/theme/10/howto.html", "2d/banner/banner_festival.png")
def about_the_festival(world, query):
    return (
        "<h1>천 개의 등불 축제</h1><p>축제 퀘스트에서 등불을 모아 보상을 받으세요."
        "<h2>기간</h2><p>매달 1일, 11일, 21일에 새로 시작합니다. 마지막 날에는 보상만 받을 수 있습니다."
        "<h2>보너스</h2><p>축제에 어울리는 캐릭터는 보너스를 받습니다."
    )

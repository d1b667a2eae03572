"""The home: what has happened since the last visit, and banners, marks, announcements and the beginners' event."""

from datetime import datetime

from answers.championship import announced_championship, final_result
from answers.event import FESTIVAL as FESTIVAL_EVENT
from answers.event import PROLOGUE, is_open
from answers.mission import STORY_GROUP, progress, receivable, stamp
from answers.pvp import reward_last_week
from answers.quest import DAILY_AREA, left_today
from answers.shop import advertisements, deliver
from answers.table import answers, order, page
from kinds import Gift
from rules import refuse_if
from seasons import ZONE

THEME_EVENT = 4
SECOND_COURSE, SECOND_COURSE_MISSION = 2, 8
SHOP, EVENT, MISSION, QUEST, ARENA = range(1, 6)
GEM_ITEM = 1040001
BADGES = [  # the button, the picture, and whether a press takes it away
    (SHOP, "sale", True),
    (EVENT, "open", True),
    (QUEST, "double", False),
]
NEW_COURSES = {"title": "새로운 수행지", "contentsPath": "2d/home/popup/popup_courses.png", "transitionType": 5, "transitionValue": "1", "buttonString": "보러 가기"}
FESTIVAL = {"title": "천 개의 등불 축제", "contentsPath": "assets/html/event/theme/10/howto.html", "transitionType": 0}
BEGINNER_EVENT = {"bannerId": 70, "lapsCount": 3, "giftType": Gift.FREE_GEM, "giftId": GEM_ITEM, "count": 50}
NOTICES = [{"informationId": 1, "title": "샘플 월드에 오신 것을 환영합니다", "path": "assets/html/information/1.html"}]
# What is rare in the life of a player.
NEWS = ("helper",)


@answers("home/before")
def before_home(player, sent):
    return {"todaysFollowReleaseCount": player.today().get("unfollows", 0), "homePopups": popups(player)} | advertisements(player)


@answers("information/get")
def notices(player, sent):
    """Only what is news to the device."""
    written = 1_700_000_000
    if sent["lastUpdateDatetime"] >= written:
        return {"informations": []}
    return {"informations": NOTICES, "lastUpdateDatetime": written}


@page("announce.html", "news.png")
def announcement(world, query):
    """The day's news come first. What has no end is no news."""
    events = [row for row in world.tables.all("mEvent") if row["publishEndDatetime"]]
    events = [row for row in events if row["eventStartDatetime"] <= world.now() < row["eventEndDatetime"]]
    lines = [event_line(world.tables, event) for event in sorted(events, key=lambda event: event["displayId"])]
    notices = "".join(f"<p>{link(notice['path'], notice['title'])}" for notice in NOTICES)
    return (
        f"<h1>{day(world.now())}의 소식</h1><p>오늘 처음 접속하면 로그인 보너스를 받습니다. 메뉴의 「선물 박스」에서 수령하세요!"
        f"<h2>진행 중인 이벤트</h2>{''.join(lines)}<h2>공지</h2>{notices}"
    )


def event_line(tables, event):
    text = f"{event['eventTitle']} ({day(event['eventEndDatetime'] - 1)}까지)"
    banner = tables.first("mEventBanner", eventId=event["eventId"]).get("bannerId")
    path = tables.first("mBanner", bannerId=banner).get("detailPath", "")
    return f"<p>{link(path, text)}" if path.endswith(".html") else f"<li>{text}"


def link(path, text):
    return f"<a href='{path.removeprefix('assets/html/')}?news'>{text}</a>"


def day(time):
    date = datetime.fromtimestamp(time, ZONE)
    return f"{date.month}월 {date.day}일"


@answers("home/info/get")
def home(player, sent):
    player.world.begin_season()  # a month's first visit may come before the download, and has its stamp
    player.data.pop("runLeftBehind", None)  # he is where he is told
    answer = {"iuserBoosters": player.boosters()} | reward_last_week(player) | final_result(player) | decorations(player) | news(player)
    beginner = beginner_event(player)
    deliver(player)
    if "login" not in player.today():
        answer["loginBonus"] = stamp(player)
        answer |= progress(player, "login")
    gifts = [gift for gift in player.data["gifts"] if gift["until"] > player.world.now()]
    answer |= {"giftCount": len(gifts), "missionRewardCount": len(receivable(player))}
    if player.data["guild"]:
        answer["userGuildHomeInfo"] = {"gi": player.data["guild"], "ri": player.role()}
    events = {row["eventType"]: row["eventId"] for row in player.tables.all("mEvent") if player.is_now(row, "event")}
    read = {row["eventId"] for row in player.rows["iUserThemeEventStory"] if row["novelPartType"] == PROLOGUE}
    names = {THEME_EVENT: "themeEvent"}
    answer["activeEvent"] = ({} if is_second_course_next(player) else beginner) | {
        name: {"eventId": events[kind], "alreadyReadNovelFlag": events[kind] in read}
        for kind, name in names.items()
        if kind in events
    }
    answer["activeEvent"] |= announced_championship(player)
    left = [left_today(player, row["questAreaId"]) for row in player.tables.all("mQuestArea", areaType=DAILY_AREA)]
    return answer | ({"strengthBallQuestLeftClearCount": left[0] or 0} if left else {})


def popups(player):
    """The device shows those with a higher number than before. The festival's comes while its quests are open. The other
    courses wait for the end of the beginners' event and of a run that is open, unless he has found the second by himself."""
    shown = {1: FESTIVAL} if is_open(player, FESTIVAL_EVENT, "event") else {}
    can_choose = player.data["counts"].get("beginner") and "run" not in player.data
    shown |= {2: NEW_COURSES} if can_choose and SECOND_COURSE in new_courses(player) else {}
    return [popup | {"homePopupId": number, "displayId": number, "popupType": 3} for number, popup in shown.items()]


def is_second_course_next(player):
    """Then the beginners' event, for which the device opens the first course, stands back."""
    return bool(player.find("iUserStoryMission", storyMissionGroupId=STORY_GROUP, storyMissionId=SECOND_COURSE_MISSION))


def new_courses(player):
    """Those that he has never finished."""
    courses = {row["produceId"] for row in player.tables.all("mProduce") if row["produceId"] >= SECOND_COURSE}
    return sorted(courses - {row["produceId"] for row in player.rows["iUserProduceRank"]})


def course_badges(player):
    """The second course comes first once the beginners' event is over, and at each visit while it is the next mission."""
    pushed = player.world.now() + 1 if is_second_course_next(player) else player.data["counts"].get("beginner", 0)
    return [
        {"produceId": course, "badgeImagePath": badge("new"), "startDatetime": pushed}
        | {"focusFlag": bool(pushed) and course == SECOND_COURSE}
        for course in new_courses(player)
    ]


def decorations(player):
    events = [row for row in player.tables.all("mEvent") if player.is_now(row, "publish")]
    banners = [
        {"bannerId": banner["bannerId"], "displayId": event["displayId"], "startDatetime": banner["startDatetime"]}
        for event in events
        for banner in player.tables.all("mEventBanner", eventId=event["eventId"])
    ]
    badges = [
        {"homeButtonBadgeId": number, "homeButtonType": button, "displayId": 1, "readManageFlag": goes, "resourcePath": badge(name)}
        for number, (button, name, goes) in enumerate(BADGES, 1)
        if button != QUEST or player.in_force("mBoosterEvent")
    ]
    return {
        "homeBanners": banners,
        "homeButtonBadges": badges,
        "gachaFooterInfos": [{"rareGachaId": 1, "gachaFooterImagePath": badge("new")}],
        "produceHomeBadges": course_badges(player),
    }


def badge(name):
    return f"2d/home/badge/badge_{name}.png"


def beginner_event(player):
    """Runs until the player has finished its runs; its gift then goes into the gift box."""
    counts = player.data["counts"]
    if counts.get("produce", 0) < BEGINNER_EVENT["lapsCount"]:
        return {"produceBeginnerEvent": BEGINNER_EVENT}
    if not counts.get("beginner"):
        counts["beginner"] = player.world.now()
        player.send_gift(BEGINNER_EVENT["giftType"], BEGINNER_EVENT["giftId"], BEGINNER_EVENT["count"], "3스텝 수행보너스")
    return {}


@order("news")
def order_news(player, name):
    """news helper: it greets him at his next visit of the home."""
    refuse_if(name not in NEWS, f"no such news: {name}")
    player.data.setdefault("news", []).append(name)


def news(player):
    ordered, answer = player.data.pop("news", []), {}
    if "helper" in ordered:
        answer["helperReward"] = {"prc": 3, "phc": 3, "brc": 2, "bhc": 2}
    return answer

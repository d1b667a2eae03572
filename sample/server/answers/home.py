"""What the operators put on the home screen: banners, marks, announcements and the beginners' event."""

from answers.table import order, veteran
from world import refuse_if

SINCE = 1704067200
SHOP, EVENT, MISSION, QUEST, ARENA = range(1, 6)
FREE_GEM, GEM_ITEM = 10, 1040001
BADGES = [  # the button, the picture, and whether a press takes it away
    (SHOP, "sale", True),
    (EVENT, "open", True),
    (QUEST, "double", False),
]
POPUPS = [
    {"title": "새로운 수행지", "contentsPath": "2d/home/popup/popup_courses.png", "transitionType": 5, "transitionValue": "1", "buttonString": "보러 가기"},
    {"title": "천 개의 등불 축제", "contentsPath": "assets/html/event/theme/10/howto.html", "transitionType": 0},
]
BEGINNER_EVENT = {"bannerId": 70, "lapsCount": 3, "giftType": FREE_GEM, "giftId": GEM_ITEM, "count": 50}
VETERAN_POINTS = 600
# What is rare in the life of a player.
NEWS = ("helper",)


def popups():
    """The device remembers which it has shown."""
    return [popup | {"homePopupId": number, "displayId": number, "popupType": 3} for number, popup in enumerate(POPUPS, 1)]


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
    ]
    newest = max(row["produceId"] for row in player.tables.all("mProduce"))
    return {
        "homeBanners": banners,
        "homeButtonBadges": badges,
        "gachaFooterInfos": [{"rareGachaId": 1, "gachaFooterImagePath": badge("new")}],
        "produceHomeBadges": [{"produceId": newest, "badgeImagePath": badge("new"), "focusFlag": False, "startDatetime": SINCE}],
    }


def badge(name):
    return f"2d/home/badge/badge_{name}.png"


def beginner_event(player):
    """Runs until the player has finished its runs; its gift then goes into the gift box."""
    counts = player.data["counts"]
    if counts.get("produce", 0) < BEGINNER_EVENT["lapsCount"]:
        return {"produceBeginnerEvent": BEGINNER_EVENT}
    if not counts.get("beginner"):
        counts["beginner"] = 1
        player.send_gift(BEGINNER_EVENT["giftType"], BEGINNER_EVENT["giftId"], BEGINNER_EVENT["count"], "3스텝 수행보너스")
    return {}


@order("news")
def order_news(player, name):
    """news helper: it greets him at his next visit of the home."""
    refuse_if(name not in NEWS, f"no such news: {name}")
    player.data.setdefault("news", []).append(name)


@order("points")
def set_points(player, event_id, point_type, count):
    """points EVENT TYPE COUNT: he has exactly so many of a point event's."""
    player.data["counts"][f"points{event_id}-{point_type}"] = int(count)


@veteran
def collect_points(player):
    for row in player.tables.all("mPointEventPointType"):
        set_points(player, row["eventId"], row["pointType"], VETERAN_POINTS)


def news(player):
    ordered, answer = player.data.pop("news", []), {}
    if "helper" in ordered:
        answer["helperReward"] = {"prc": 3, "phc": 3, "brc": 2, "bhc": 2}
    return answer

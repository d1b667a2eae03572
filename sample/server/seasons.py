"""The calendar: days, the arena's weeks, and events that come again on the 1st, the 11th and the 21st of each month. The
tables have one row of each event, and it gets the term of today's season whenever a device downloads them, as it does on each
new day, or asks for the home."""

from datetime import datetime, timedelta, timezone

from rules import DAY, HOUR, WEEK

ZONE = timezone(timedelta(hours=9))
FIRST_MIDNIGHT = -9 * HOUR
FIRST_SUNDAY = 3 * DAY  # by UTC, as the arena's settings
FIRST_DAYS = (1, 11, 21)
OLD_FESTIVAL, FESTIVAL, PIECES, BOOST = 5, 10, 20, 30
EVENTS = (FESTIVAL, PIECES, 50)
FESTIVAL_MISSIONS, OLD_MISSIONS = 3, 4  # those of the last month can still be rewarded
MONTHLY_CARD = 2
SEASONAL_ROWS = ("iUserQuestStage", "iUserQuestStageClearCount")


def day_of(time):
    """The number of its day, which begins at midnight in the game's time zone."""
    return (time - FIRST_MIDNIGHT) // DAY


def midnight(day):
    return FIRST_MIDNIGHT + day * DAY


def week_of(tables, time):
    """The number of the arena's week, which ends when the arena closes for the count."""
    return (time - FIRST_SUNDAY - tables.config(113, 0) * DAY - tables.config(112, 18) * HOUR) // WEEK


def season_at(now):
    """Its beginning, and that of the next one."""
    today = datetime.fromtimestamp(now, ZONE).replace(hour=0, minute=0, second=0, microsecond=0)
    start = today.replace(day=max(day for day in FIRST_DAYS if day <= today.day))
    end = start + timedelta(days=10) if start.day != FIRST_DAYS[-1] else (start + timedelta(days=15)).replace(day=1)
    return int(start.timestamp()), int(end.timestamp())


def month_at(now):
    return int(datetime.fromtimestamp(now, ZONE).replace(day=1, hour=0, minute=0, second=0, microsecond=0).timestamp())


def set_terms(tables, now):
    """A term ends with a day's last second. The last day is left for rewards, where there are some. The boost has the month's
    first week, and the old festival had the last month."""
    start, end = season_at(now)[0], season_at(now)[1] - 1
    terms = {event: (start, end - DAY * (event in (FESTIVAL, PIECES)), end) for event in EVENTS}
    terms[BOOST] = (month_at(now), month_at(now) + WEEK - 1, month_at(now) + WEEK - 1)
    terms[OLD_FESTIVAL] = (month_at(month_at(now) - DAY), month_at(now) - 1, month_at(now) - 1)
    for event, (first, last, published) in terms.items():
        for row in tables.all("mEvent", eventId=event):
            row |= {"eventStartDatetime": first, "publishStartDatetime": first}
            row |= {"eventEndDatetime": last, "publishEndDatetime": published}
        for row in tables.all("mEventBanner", eventId=event):
            row["startDatetime"] = first
    for event, missions in ((FESTIVAL, FESTIVAL_MISSIONS), (OLD_FESTIVAL, OLD_MISSIONS)):
        first, last, _ = terms[event]
        for row in tables.all("mQuestArea", eventId=event):
            row |= {"startDatetime": first, "endDatetime": last}
        for row in tables.all("mBasicMissionGroup", basicMissionGroupId=missions):
            row |= {"startDatetime": first, "endDatetime": last, "rewardReceiveEndDatetime": end}
    for row in tables.all("mLoginBonus", loginBonusType=MONTHLY_CARD):
        row |= {"startDatetime": month_at(now), "endDatetime": month_at(month_at(now) + 32 * DAY) - 1}
    for row in tables.all("mChallengeQuest"):
        row["endDatetime"] = month_at(month_at(now) + 32 * DAY)
    tables.note_changes("mEvent", "mEventBanner", "mQuestArea", "mBasicMissionGroup", "mLoginBonus", "mChallengeQuest")
    return start


def drop(kept, *beginnings):
    for key in [key for key in kept if key.startswith(beginnings)]:
        del kept[key]


def begin_month(player, last):
    """The tower is climbed anew, and what may be paid in a month is counted anew. The old festival counts the quests won in its
    month: none, if the last season was before."""
    player.money["monthlyTotalPurchaseAmount"] = 0
    player.rows["iUserChallengeQuestStage"] = []
    drop(player.data, "towerTop")
    counts = player.data["counts"]
    drop(counts, "mission4")
    is_its_month = month_at(last) == month_at(month_at(player.world.now()) - DAY)
    counts["lastMonth"] = counts.get("quest", 0) - counts.get("beforeMonth", 0) if is_its_month else 0
    counts["beforeMonth"] = counts.get("quest", 0)


def forget(player):
    """What he did in the events of the last season."""
    player.data["themes"] = {}
    for kept in (player.data["counts"], player.data["bought"]):
        drop(kept, "theme", "points", "mission3")
    areas = {row["questAreaId"] for row in player.tables.all("mQuestArea", eventId=FESTIVAL)}
    for table in SEASONAL_ROWS:
        player.rows[table] = [row for row in player.rows[table] if row["questAreaId"] not in areas]

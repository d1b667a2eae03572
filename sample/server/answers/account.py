"""Registration, sessions, the bulk download, the home and the tutorial."""

import hmac
import time
from datetime import datetime, timezone

from answers.arena import reward_last_week
from answers.battles import DAILY_AREA, left_today
from answers.championship import announced_championship, final_result
from answers.home import beginner_event, decorations, news, popups
from answers.missions import stamp
from answers.offers import advertisements, deliver, receivable
from answers.players import welcome
from answers.table import answers
from world import ITEM, STRENGTH_BALL, digest, refuse_if, secret

DAY = 24 * 3600
CHAT_GROUPS = "1,2"
THEME_EVENT = 4


@answers("app/review/check", session=False)
def check_version(world, sent):
    return {"reviewFlag": False}


@answers("date/get", session=False)
def get_date(world, sent):
    return {"nowDate": world.now()}


@answers("user/register/", session=False)
def register(world, sent):
    player = world.add_player("")
    if world.skip_tutorial:
        player.start_party()
        player.tutorial |= {key: 3 for key in player.tutorial if key != "userId"}
    welcome(player)
    device = sent.get("deviceId") or secret()
    return new_credentials(player) | {"userId": player.id, "deviceId": device, "tutorialSkipFlag": world.skip_tutorial}


def new_credentials(player):
    """Only their digests are kept."""
    credentials = {"uuid": secret(), "signature": secret()}
    player.data["login"] = {key: digest(value) for key, value in credentials.items()}
    return credentials


@answers("user/auth/", session=False)
def sign_in(world, sent):
    player = world.player(sent["ui"])
    login = player.data.get("login", {"uuid": "", "signature": ""})
    refuse_if(not all(hmac.compare_digest(digest(sent[key]), kept) for key, kept in login.items()), "로그인 정보가 올바르지 않습니다.", 2005)
    player.data["seen"], world.data["playing"] = world.now(), player.id
    until = time.strftime("%Y-%m-%dT%H:%M:%S", time.localtime(world.now() + DAY))
    return {"sessionKey": secret(), "expireDatetime": until, "nowDate": world.now()}


@answers("data/download/")
def download(player, sent):
    """The player's tables, and of the rules those that changed since the version that the client has."""
    known = player.world.data["versions"].get(str(sent["mdv"]), {})
    tables = player.tables
    return {
        "master": {name: rows for name, rows in tables.rows.items() if known.get(name) != tables.digests[name]},
        "user": player.rows,
        "mmdv": tables.version,
        "defaultChannel": 1,
        "channelGroup": CHAT_GROUPS,
    }


@answers("home/before")
def before_home(player, sent):
    return {"todaysFollowReleaseCount": player.today().get("unfollows", 0), "homePopups": popups()} | advertisements(player)


@answers("information/get")
def notices(player, sent):
    """Only what is news to the device."""
    written = 1_700_000_000
    if sent["lastUpdateDatetime"] >= written:
        return {"informations": []}
    notice = {"informationId": 1, "title": "샘플 월드에 오신 것을 환영합니다", "path": "assets/html/information/1.html"}
    return {"informations": [notice], "lastUpdateDatetime": written}


@answers("home/info/get")
def home(player, sent):
    answer = {"iuserBoosters": player.boosters()} | reward_last_week(player) | final_result(player) | decorations(player) | news(player)
    beginner = beginner_event(player)
    deliver(player)
    if "login" not in player.today():
        answer["loginBonus"] = stamp(player)
        answer |= player.progress("login")
    answer |= {"giftCount": len(player.data["gifts"]), "missionRewardCount": len(receivable(player))}
    if player.data["guild"]:
        answer["userGuildHomeInfo"] = {"gi": player.data["guild"], "ri": player.role()}
    events = {row["eventType"]: row["eventId"] for row in player.tables.all("mEvent") if player.is_now(row, "event")}
    read = {row["eventId"] for row in player.rows["iUserThemeEventStory"]}
    names = {THEME_EVENT: "themeEvent"}
    answer["activeEvent"] = beginner | {
        name: {"eventId": events[kind], "alreadyReadNovelFlag": events[kind] in read}
        for kind, name in names.items()
        if kind in events
    }
    answer["activeEvent"] |= announced_championship(player)
    left = [left_today(player, row["questAreaId"]) for row in player.tables.all("mQuestArea", areaType=DAILY_AREA)]
    return answer | ({"strengthBallQuestLeftClearCount": left[0] or 0} if left else {})


@answers("user/device/update", "transition/exec", "maintenance/check", "debug/user/change")
def take_note(player, sent):
    """Nothing here depends on it."""


@answers("user/birthday/register")
def set_birthday(player, sent):
    refuse_if(player.user["birthday"] or not 1900 <= sent["year"] <= 2100 or not 1 <= sent["month"] <= 12, "등록할 수 없습니다.")
    # 0 would be none.
    player.user["birthday"] = int(datetime(sent["year"], sent["month"], 1, tzinfo=timezone.utc).timestamp()) or 1
    return {"birthday": player.user["birthday"]}


@answers("user/name/change")
def set_name(player, sent):
    name = str(sent["name"]).strip()
    refuse_if(
        not 1 <= len(name) <= 20 or any(row["word"] and row["word"] in name for row in player.tables.all("mNgWord")),
        "사용할 수 없는 이름입니다.",
    )
    player.user["name"] = name


@answers("inherit/google", "inherit/facebook", "inherit/twitter")
def inherit(player, sent):
    """The first player with these tokens links an account to them; whoever comes next takes it over."""
    tokens = [
        str(sent[key]) for key in ("idToken", "accessToken", "authToken", "authTokenSecret", "twitterUserId") if sent.get(key)
    ]
    links, key = player.world.data["links"], digest("\n".join(tokens))
    refuse_if(not tokens, "로그인 정보가 올바르지 않습니다.")
    if links.setdefault(key, player.id) == player.id:
        return {}
    other = player.world.player(links[key])
    return new_credentials(other) | {"userId": other.id, "deviceId": secret()}


# The tutorial.

FIRST_FIGHTERS = (102801, 102501)


@answers("tutorial/register/name")
def take_first_name(player, sent):
    """With it come the two fighters of the first quests."""
    set_name(player, sent)
    fighters = [
        player.find("iUserBattleCharacter", characterId=character_id) or player.add_ready_fighter(character_id, level=10)
        for character_id in FIRST_FIGHTERS
        if player.tables.first("mCharacter", characterId=character_id)
    ]
    player.set_leaders()
    return {"battleCharacters": [player.fighter_map(fighter) for fighter in fighters]}


@answers("tutorial/status/update")
def reach(player, sent):
    player.tutorial["tutorialStatusType"] = max(player.tutorial["tutorialStatusType"], sent["tutorialStatusType"])


@answers("tutorial/skip")
def skip_tutorial(player, sent):
    if not player.rows["iUserProduceCharacter"]:
        player.start_party()
    player.tutorial |= {key: 3 for key in player.tutorial if key != "userId"}


@answers("tutorial/produce/character")
def first_growth(player, sent):
    """What the first level-up and evolution cost."""
    refuse_if(player.tutorial["produceCharacterTutorialStatusType"] > 1, "이미 받았습니다.")
    player.tutorial["produceCharacterTutorialStatusType"] = 2
    items = [{"itemId": STRENGTH_BALL, "count": 200}] + [{"itemId": item_id, "count": 50} for item_id in (1060001, 1060002, 1060003)]
    for item in items:
        player.give(ITEM, item["itemId"], item["count"])
    player.money["coin"] += 50000
    return {"coin": 50000, "items": items}

"""Registration, sessions, the bulk download, the home and the tutorial."""

import hmac
import time

from answers.table import answers
from world import Refusal, digest, secret

DAY = 24 * 3600
CHAT_GROUPS = "1,2"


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
    credentials = {"uuid": secret(), "signature": secret()}
    player.data["login"] = {key: digest(value) for key, value in credentials.items()}
    device = sent.get("deviceId") or secret()
    return credentials | {"userId": player.id, "deviceId": device, "tutorialSkipFlag": world.skip_tutorial}


@answers("user/auth/", session=False)
def sign_in(world, sent):
    player = world.player(sent["ui"])
    login = player.data.get("login", {"uuid": "", "signature": ""})
    if not all(hmac.compare_digest(digest(sent[key]), kept) for key, kept in login.items()):
        raise Refusal("로그인 정보가 올바르지 않습니다.", 2005)
    player.data["seen"] = world.now()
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
    return {"todaysFollowReleaseCount": player.today().get("unfollows", 0)}


@answers("home/info/get")
def home(player, sent):
    return {"giftCount": len(player.data["gifts"])}

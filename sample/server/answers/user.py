"""Accounts: registration, sessions, the bulk download, the move to another device; and profiles."""

import hmac
import time
from collections import Counter
from datetime import datetime, timezone

from answers.chat import channel_of, seconds_away
from answers.guild import guild_map, settle
from answers.pvp import best_rank, last_rank
from answers.players import become_veteran, welcome
from answers.produce import call_off_run
from answers.table import answers, page
from forms import fighter_map, leaders, rune_map, trainee_map
from rules import DAY, refuse_if
from world import digest, secret

CHAT_GROUPS = "1,2"
FIRST_FIGHTERS = (102801, 102501)
SAMPLE_CODE = "SAMPLE"
NETWORKS = {"google": "Google", "facebook": "Facebook", "twitter": "Twitter"}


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
    """Only their digests are kept. Those before are good until the new ones sign in: the answer may never arrive."""
    credentials = {"uuid": secret(), "signature": secret()}
    player.data["next_login"] = {key: digest(value) for key, value in credentials.items()}
    return credentials


def accepts(player, name, sent):
    login = player.data.get(name)
    return bool(login) and all(hmac.compare_digest(digest(sent[key]), kept) for key, kept in login.items())


@answers("user/auth/", session=False)
def sign_in(world, sent):
    player = world.player(sent["ui"])
    if accepts(player, "next_login", sent):
        player.data["login"] = player.data.pop("next_login")
        # An open run ends with the move; he is told at home.
        if "run" in player.data:
            player.data["runLeftBehind"] = True
        # Who plays on there would do so in vain.
        world.dismiss(player.id, "이 데이터는 다른 기기로 옮겨졌습니다.")
    refuse_if(not accepts(player, "login", sent), "로그인 정보가 올바르지 않습니다.", 2005)
    player.data["seen"], world.data["playing"] = world.now(), player.id
    until = time.strftime("%Y-%m-%dT%H:%M:%S", time.localtime(world.now() + DAY))
    return {"sessionKey": secret(), "expireDatetime": until, "nowDate": world.now()}


@answers("data/download/")
def download(player, sent):
    """The player's tables, and of the rules those that changed since the version that the client has."""
    player.world.begin_season()
    player.today()  # a new day begins without yesterday's clears
    # What a lesson gave stays, but none goes on that was broken off by the end of the game.
    player.tutorial |= {key: 3 for key, status in player.tutorial.items() if status == 2 and key != "tutorialStatusType"}
    if sent.get("hasRun") is False:
        call_off_run(player)
    known = player.world.data["versions"].get(str(sent["mdv"]), {})
    tables = player.tables
    return {
        "master": {name: rows for name, rows in tables.rows.items() if known.get(name) != tables.digests[name]},
        "user": player.rows,
        "run": player.data.get("run", {}),
        "isRunLeftBehind": player.data.get("runLeftBehind", False),
        "mmdv": tables.version,
        "defaultChannel": 1,
        "channelGroup": CHAT_GROUPS,
    }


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


@answers("tutorial/register/name")
def take_first_name(player, sent):
    """With it come the two fighters of the first quests, where the one that he raises will lead."""
    set_name(player, sent)
    fighters = [
        player.find("iUserBattleCharacter", characterId=character_id) or player.add_ready_fighter(character_id, level=10)
        for character_id in FIRST_FIGHTERS
        if player.tables.first("mCharacter", characterId=character_id)
    ]
    return {"battleCharacters": [fighter_map(player, fighter) for fighter in fighters]}


@answers("leader/produce/character/set")
def choose_trainee(player, sent):
    player.own("iUserProduceCharacter", characterId=sent["characterId"])
    player.status["leaderProduceCharacterId"] = sent["characterId"]


@answers("leader/battle/character/set")
def choose_fighter(player, sent):
    player.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"])
    player.status["leaderUserBattleCharacterId"] = sent["userBattleCharacterId"]


# Profiles.


def facts(player):
    """The short keys in which lists show a player."""
    counts = {
        "tpcc": player.status["totalProduceCompleteCount"],
        "fc": len(player.data["follows"]),
        "ferc": len(player.followers()),
    }
    arena = {"pRate": player.data["arena"]["rate"], "pRank": player.rank("arena"), "pep": player.data["cup"]["points"]}
    login = {"etfll": seconds_away(player), "ch": channel_of(player)}
    return (
        {"ui": player.id, "un": player.user["name"], "ul": player.status["level"]} | counts | arena | login | leaders(player)
    )


def profile(player):
    """What the tabs of a profile show."""
    ranks = Counter(  # by their letters
        player.tables.first("mProduceTotalRank", rank=row["rank"]).get("rankInitialId", 1)
        for row in player.rows["iUserBattleCharacter"]
    )
    known = [
        player.tables.first("mTrainerSkill", trainerSkillId=row["trainerSkillId"]) for row in player.rows["iUserTrainerSkill"]
    ]
    levels = {row["trainerSkillKey"]: row["level"] for row in sorted(filter(None, known), key=lambda row: row["level"])}
    arena = player.data["arena"]
    places = {"event": 0, "maxRank": best_rank(player), "lastRank": last_rank(player)}
    answer = {
        "battleCharacterDistributions": [{"r": rank, "c": count} for rank, count in ranks.items()],
        "trainerSkills": [{"sk": rarity, "l": level} for rarity, level in levels.items()],
        "pvpResults": [places | {"maxWinStreakCount": arena.get("bestStreak", 0), "totalWinCount": arena.get("wins", 0)}],
        "followerCount": len(player.followers()),
    }
    guild = player.world.data["guilds"].get(str(player.data["guild"]))
    return answer | ({"guildBasicInfo": guild_map(player.world, guild)} if guild else {})


@answers("/user/mydata/get")
def own_profile(player, sent):
    ranks = {"pvpRank": player.rank("arena"), "pvpRate": player.data["arena"]["rate"], "pvpEventTitle": ""}
    return profile(player) | ranks | {"pvpEventRank": player.rank("cup"), "pvpEventPoint": player.data["cup"]["points"]}


@answers("user/search")
def find_user(player, sent):
    settle(player)  # his profile names his guild
    other = player.world.player(sent["targetUserId"])
    info = facts(other) | {"ff": player.id in other.data["follows"], "per": other.rank("cup")}
    if "lbc" in info:
        keys = {"characterId": "ci", "name": "n", "rank": "r", "userBattleCharacterId": "ubci"}
        info["lbc"] = {long: info["lbc"][short] for long, short in keys.items()}
    return profile(other) | {
        "userInfo": info,
        "elapsedTimeFromLastLogged": info["etfll"],
        "channel": info["ch"],
        "pvpEventTitle": "",
    }


@answers("battle/character/list/get")
def fighters_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"bcl": [fighter_map(other, row) for row in other.rows["iUserBattleCharacter"]]}


@answers("battle/character/detail/get")
def fighter_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"bci": fighter_map(other, other.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"]))}


@answers("produce/character/detail/get")
def trainee_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"produceCharacterInfo": trainee_map(other, other.own("iUserProduceCharacter", characterId=sent["characterId"]))}


@answers("rune/detail/get")
def rune_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"userRune": rune_map(other.own("iUserRune", userRuneId=sent["userRuneId"]))}


# To another device.


@answers("inherit/google", "inherit/facebook", "inherit/twitter")
def inherit(player, sent):
    """The first player with these tokens links an account to them; whoever comes next takes it over."""
    tokens = [
        str(sent[key]) for key in ("idToken", "accessToken", "authToken", "authTokenSecret", "twitterUserId") if sent.get(key)
    ]
    links, key = player.world.data["links"], digest("\n".join(tokens))
    refuse_if(not tokens, "로그인 정보가 올바르지 않습니다.")
    other = player.world.player(links.setdefault(key, player.id))
    # An account without a name has nothing to lose: its device was only tried, maybe before the old one was backed up.
    if other.id == player.id or player.user["name"] and not other.user["name"]:
        links[key] = player.id
        return {}
    return new_credentials(other) | {"userId": other.id, "deviceId": secret(), "isNameless": not other.user["name"]}


@page("device_migration_regist.html", "2d/menu/account.png")
def choose_network(world, query):
    links = "".join(f"<p><a href='app://migration/{path}'>{name} 계정으로 연동</a>" for path, name in NETWORKS.items())
    return f"<h1>SNS 연동</h1><p>처음 연동하면 데이터가 백업됩니다. 백업한 계정으로 연동하면 그 데이터를 가져옵니다.{links}"


@page("device_migration_code.html", "2d/menu/account.png")
def enter_code(world, query):
    """The desktop's web view has no forms, so the one code that the sample world knows is a link."""
    link = f"<a href='device_migration_confirm.html?code={SAMPLE_CODE}'>샘플 코드 입력</a>"
    return f"<h1>연동 코드</h1><p>연동 코드가 있으면 그 데이터를 가져옵니다. 이 샘플 월드에는 코드가 하나 있습니다.<p>{link}"


@page("device_migration_confirm.html", "2d/menu/account.png")
def confirm_code(world, query):
    """The code belongs to a veteran who is made for it, so it opens nobody else's account."""
    if query.get("code") != SAMPLE_CODE:
        return "<p>연동 코드가 올바르지 않습니다."
    player = world.add_player("")
    become_veteran(player)
    player.user["name"] = "이사온베테랑"
    account = new_credentials(player) | {"userId": player.id, "deviceId": secret(), "callback": "onChanged"}
    parameters = "&".join(f"{key}={value}" for key, value in account.items())
    return (
        f"<h1>{player.user['name']}</h1><p>이 데이터를 가져오면 지금 기기의 데이터는 사라집니다."
        f"<p><a href='app://system/changeUser?{parameters}'>1. 데이터 가져오기</a><p><a href='app://restart'>2. 다시 시작</a>"
    )

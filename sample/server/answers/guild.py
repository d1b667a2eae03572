"""Guilds. Their times are in milliseconds on the board, in the log and where the player last read them; else in seconds."""

import copy
from functools import partial

from answers.chat import TALK, belongings, channel_of, seconds_away
from answers.table import answers, order
from forms import brief
from rules import DAY, HOUR, refuse_if

MASTER, MEMBER = 1, 4  # roles in a guild
MANAGERS = (MASTER, 2)
FORMER_MASTER_ROLE = 19  # a setting
SEARCH_POLICY, HIDDEN = "5", 2
JOIN_POLICY, OPEN, BY_APPROVAL = "3", 1, 2
BOARD_PAGE, LONGEST_LIST = 50, 20
MORE_PEOPLE = ("가람", "나래", "다솜", "라온", "마루", "보라")
# Id, name, introduction, emblem, policies, capacity, and the members with their roles.
GUILDS = (
    (501, "새벽 원정대", "해 뜨기 전에 한 판! 꾸준한 분을 기다립니다.", 100101, {"1": 2, "2": 1, JOIN_POLICY: BY_APPROVAL}, 30,
     {"소라": 1, "현우": 2, "은채": 3, "지우": 4, "가람": 4, "나래": 4}),
    (502, "느긋한 찻집", "누구나 바로 들어올 수 있어요. 차 한 잔 하고 가세요.", 100201, {"1": 1, "2": 4, JOIN_POLICY: OPEN}, 30,
     {"도윤": 1, "다솜": 4}),
    (503, "불꽃 형제단", "정예만 모였습니다. 지금은 자리가 없습니다.", 100301, {"1": 3, "2": 3, JOIN_POLICY: BY_APPROVAL}, 2,
     {"라온": 1, "마루": 2}),
)
BOARD_POSTS = 70


def guild_map(world, guild):
    master = next((int(user_id) for user_id, member in guild["members"].items() if member["role"] == MASTER), 0)
    info = {"gi": guild["id"], "gn": guild["guildName"], "i": guild["introduction"], "mc": guild["memberComment"]}
    info |= {"it": guild["iconType"], "ii": guild["iconId"], "gmai": {"n": world.player(master).user["name"], "ui": master}}
    return info | {"gmei": {"gmco": len(guild["members"]), "gmca": guild["capacity"]}}


def guild_of(player, sent, roles=None):
    """The guild that the request names, which has to be the player's own; with roles, the player must have one of them."""
    guild = player.world.data["guilds"].get(str(sent["guildId"]))
    refuse_if(not guild or player.data["guild"] != guild["id"], "길드원이 아닙니다.")
    refuse_if(roles and guild["members"][str(player.id)]["role"] not in roles, "권한이 없습니다.")
    return guild


def find_guild(player, sent):
    guild = player.world.data["guilds"].get(str(sent["guildId"]))
    refuse_if(not guild, "없는 길드입니다.")
    return guild


def log(world, guild, text):
    last = guild["log"][-1]["ldt"] if guild["log"] else 0
    guild["log"].append({"ldt": max(last + 1, world.now() * 1000), "lc": text})


def join(player, guild, role=MEMBER):
    refuse_if(player.data["guild"] or len(guild["members"]) >= guild["capacity"], "가입할 수 없습니다.")
    player.data["guild"] = guild["id"]
    guild["members"][str(player.id)] = {"role": role, "joined": player.world.now()}
    for other in player.world.data["guilds"].values():
        other["requests"].pop(str(player.id), None)
        other["invites"].pop(str(player.id), None)
    log(player.world, guild, f"{player.user['name']} 님이 가입했습니다.")


def leave(player, guild):
    del guild["members"][str(player.id)]
    player.data["guild"] = 0
    log(player.world, guild, f"{player.user['name']} 님이 떠났습니다.")


def configure(guild, sent):
    guild |= {key: str(sent[key])[:200] for key in ("guildName", "introduction", "memberComment") if key in sent}
    guild |= {key: sent[key] for key in ("iconType", "iconId") if key in sent}
    guild["policies"] |= texts(sent.get("policyChangeInfo", {}))


def texts(choices):
    """As the state keeps them, whose keys are texts."""
    return {str(policy): choice for policy, choice in choices.items()}


@answers("guild/establishment/")
def build_guild(player, sent):
    rules = {row["configType"]: row["configValue"] for row in player.tables.all("mGuildConfig")}
    guild = {
        "id": player.world.new_id(),
        "guildName": "길드",
        "introduction": rules.get(2, ""),
        "memberComment": rules.get(3, ""),
    }
    guild |= {"iconType": int(rules.get(4, 1)), "iconId": int(rules.get(5, 100101)), "policies": {}, "capacity": 30}
    guild |= {"members": {}, "requests": {}, "invites": {}, "log": [], "board": []}
    configure(guild, sent)
    player.world.data["guilds"][str(guild["id"])] = guild
    join(player, guild, MASTER)
    attract_applicants(player.world, guild)
    return {"guildId": guild["id"]}


@answers("guild/setting/change/")
def change_guild(player, sent):
    configure(guild_of(player, sent, MANAGERS), sent)


def dissolve(world, guild):
    for user_id in guild["members"]:
        world.player(user_id).data["guild"] = 0
    del world.data["guilds"][str(guild["id"])]


@answers("guild/dissolution/")
def end_guild(player, sent):
    dissolve(player.world, guild_of(player, sent, [MASTER]))


def ranked_members(world, guild):
    return sorted(map(world.player, guild["members"]), key=lambda other: -other.data["arena"]["rate"])


@answers("guild/top/")
def guild_top(player, sent):
    guild = find_guild(player, sent)
    best = ranked_members(player.world, guild)[:5]
    ranking = [{"un": other.user["name"], "gri": other.role(), "lpci": other.leader_character()} for other in best]
    return {"guildBasicInfo": guild_map(player.world, guild), "policyInfo": guild["policies"], "rankingInfo": ranking}


@answers("guild/member/list/")
def members(player, sent):
    guild, now = find_guild(player, sent), player.world.now()
    found = ranked_members(player.world, guild)
    times = [{"etfll": seconds_away(other), "etfj": now - guild["members"][str(other.id)]["joined"], "ch": channel_of(other)}
             for other in found]
    return {"guildMemberList": [brief(other) | time for other, time in zip(found, times)]}


@answers("guild/member/leave/")
def leave_guild(player, sent):
    guild = guild_of(player, sent)
    refuse_if(player.role() == MASTER, "길드장은 떠날 수 없습니다.")
    leave(player, guild)


@answers("guild/member/forcedwithdraw/")
def kick(player, sent):
    guild = guild_of(player, sent, MANAGERS)
    other = player.world.player(sent["targetUserId"])
    refuse_if(other.data["guild"] != guild["id"] or other.role() <= player.role(), "권한이 없습니다.")
    leave(other, guild)


@answers("guild/member/role/setting/")
def set_role(player, sent):
    guild = guild_of(player, sent, MANAGERS)
    other, role = player.world.player(sent["targetUserId"]), player.tables.first("mGuildRole", guildRoleId=sent["roleId"])
    refuse_if(other.data["guild"] != guild["id"] or other.role() == MASTER or not role, "바꿀 수 없습니다.")
    is_handed_over = sent["roleId"] == player.role() == MASTER
    holders = sum(member["role"] == sent["roleId"] for member in guild["members"].values())
    refuse_if(holders >= role["capacity"] and not is_handed_over, "이 담당은 상한 인원이 다 찼습니다.")
    log(player.world, guild, f"{other.user['name']} 님이 {role['name']}이 되었습니다.")
    guild["members"][str(other.id)]["role"] = sent["roleId"]
    if is_handed_over:
        left = player.tables.first("mGuildConfig", configType=FORMER_MASTER_ROLE).get("configValue", MEMBER)
        guild["members"][str(player.id)]["role"] = int(left)


def is_listed(guild):
    return guild["policies"].get(SEARCH_POLICY) != HIDDEN


GUILD_LISTS = {  # which guilds each request lists
    "guild/list/recommend/": lambda player, sent, guild: is_listed(guild),
    "guild/list/friend/": lambda player, sent, guild: any(
        str(user_id) in guild["members"] for user_id in player.data["follows"]
    ),
    "guild/search/id/": lambda player, sent, guild: guild["id"] == sent["guildId"],
    "guild/search/name/": lambda player, sent, guild: is_listed(guild) and sent["guildName"] in guild["guildName"],
    "guild/search/policy/": lambda player, sent, guild: is_listed(guild)
    and texts(sent["searchPolicyConditionInfo"]).items() <= guild["policies"].items(),
    "guild/request/sent/list/": lambda player, sent, guild: str(player.id) in guild["requests"],
    "guild/invite/receive/list/": lambda player, sent, guild: str(player.id) in guild["invites"],
}


def list_guilds(fits, player, sent):
    found = [guild for guild in player.world.data["guilds"].values() if fits(player, sent, guild)][:LONGEST_LIST]
    more = [{"rd": guild["requests"].get(str(player.id), 0)} | guild["invites"].get(str(player.id), {}) for guild in found]
    guilds = [{"gbi": guild_map(player.world, guild)} | dates for guild, dates in zip(found, more)]
    return {"guild": guilds[0]} if "guildId" in sent and guilds else {"guildList": guilds}


for path, fits in GUILD_LISTS.items():
    answers(path)(partial(list_guilds, fits))


# Ways into a guild: players ask, managers invite.


@answers("guild/request/send/")
def ask(player, sent):
    guild = find_guild(player, sent)
    if guild["policies"].get(JOIN_POLICY) == OPEN:
        join(player, guild)
        return {"joinedGuildId": guild["id"]}
    refuse_if(len(guild["members"]) >= guild["capacity"], "길드에 빈자리가 없습니다.")
    asked = [other for other in player.world.data["guilds"].values() if str(player.id) in other["requests"]]
    refuse_if(
        player.data["guild"]
        or guild in asked
        or len(asked) >= int(player.tables.first("mGuildConfig", configType=26).get("configValue", 3)),
        "신청할 수 없습니다.",
    )
    guild["requests"][str(player.id)] = player.world.now()
    return {"joinRequestGuildCount": len(asked) + 1}


@answers("guild/request/cancel/")
def stop_asking(player, sent):
    find_guild(player, sent)["requests"].pop(str(player.id), None)


@answers("guild/request/receive/list/")
def applicants(player, sent):
    guild = guild_of(player, sent, MANAGERS)
    return {
        "requestedList": [brief(player.world.player(user_id)) | {"rd": time} for user_id, time in guild["requests"].items()]
    }


@answers("guild/request/approve/")
def accept(player, sent):
    refuse(player, sent)
    join(player.world.player(sent["targetUserId"]), guild_of(player, sent))


@answers("guild/request/deny/")
def refuse(player, sent):
    refuse_if(not guild_of(player, sent, MANAGERS)["requests"].pop(str(sent["targetUserId"]), None), "가입 신청이 없습니다.")


@answers("guild/invite/send/")
def invite(player, sent):
    guild, other = guild_of(player, sent, MANAGERS), player.world.player(sent["targetUserId"])
    refuse_if(other.data["guild"], "이미 길드에 가입한 유저입니다.")
    guild["invites"][str(other.id)] = {"id": player.world.now(), "im": str(sent["inviteMessage"])[:200]}


@answers("guild/invite/cancel/")
def stop_inviting(player, sent):
    guild_of(player, sent, MANAGERS)["invites"].pop(str(sent["targetUserId"]), None)


@answers("guild/invite/sent/list/")
def invited(player, sent):
    guild = guild_of(player, sent)
    return {
        "inviteList": [
            brief(player.world.player(user_id)) | {"id": entry["id"]} for user_id, entry in guild["invites"].items()
        ]
    }


@answers("guild/invite/recommend/list/")
def worth_inviting(player, sent):
    return {"inviteList": [brief(other) | {"id": 0} for other in player.strangers() if not other.data["guild"]]}


@answers("guild/invite/approve/")
def follow_invitation(player, sent):
    decline(player, sent)
    join(player, find_guild(player, sent))


@answers("guild/invite/deny/")
def decline(player, sent):
    refuse_if(not find_guild(player, sent)["invites"].pop(str(player.id), None), "권유가 없습니다.")


# Its board, log and badges.


@answers("guild/chat/list/")
def read_board(player, sent):
    """The newest first: those after the last one read, or a page of those before it."""
    guild, last = guild_of(player, sent), sent["lastReadChatSendDatetime"]
    if sent["isGetPast"]:
        found = [post for post in guild["board"] if post["sdt"] < last][-BOARD_PAGE:]
    else:
        found = [post for post in guild["board"] if post["sdt"] > last][-BOARD_PAGE:]
    return {"chatMessages": found[::-1], "memberComment": guild["memberComment"]}


def post(player, sent, **content):
    guild = guild_of(player, sent)
    last = guild["board"][-1]["sdt"] if guild["board"] else 0
    about = {"sdt": max(last + 1, player.world.now() * 1000), "ui": player.id, "un": player.user["name"]}
    guild["board"].append(about | {"it": 1, "iid": player.leader_character()} | content)


@answers("guild/chat/send/")
def post_message(player, sent):
    post(player, sent, mt=0, m=str(sent["message"])[:200])


@answers("guild/chat/battlecharacter/send/")
def post_fighter(player, sent):
    row = player.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"])
    name = row["name"].replace(",", " ")
    post(player, sent, mt=6, m="", iin=f"{row['characterId']},{row['userBattleCharacterId']},{name},{row['rank']}")


@answers("guild/log/list/")
def read_log(player, sent):
    found = [entry for entry in guild_of(player, sent)["log"] if entry["ldt"] > sent["lastReadLogLoggingDatetime"]]
    return {"guildLogs": found[::-1][:BOARD_PAGE]}


@answers("guild/notice/info/")
def notices(player, sent):
    """How much is new since the times that the client names."""
    if "invitedLastReadTime" in sent:
        settle(player)
    guild = player.world.data["guilds"].get(str(player.data["guild"]), {"requests": {}, "members": {}, "board": []})
    invites = [other["invites"].get(str(player.id)) for other in player.world.data["guilds"].values()]
    times = {
        "joinRequestLastReadTime": ("unreadJoinRequestCount", guild["requests"].values()),
        "memberListLastReadTime": ("unreadMemberListCount", [entry["joined"] * 1000 for entry in guild["members"].values()]),
        "bbsLastReadTime": ("unreadBbsMessageCount", [entry["sdt"] for entry in guild["board"]]),
        "invitedLastReadTime": ("unreadInvitedCount", [entry["id"] for entry in invites if entry]),
    }
    counts = {key: sum(time > sent[name] for time in found) for name, (key, found) in times.items() if name in sent}
    return counts | {"guildId": player.data["guild"]}


@answers("tutorial/guild/")
def end_guild_tutorial(player, sent):
    player.tutorial["guildTutorialStatusType"] = 3


# The neighbours' guilds. They appear when somebody first looks for one or at a neighbour's profile, so that the world's other
# lists begin small, and take nobody's place in a ranking.


def settle(player):
    world = player.world
    if world.data.setdefault("settled", False):
        return
    world.data["settled"] = True
    for name, model in zip(MORE_PEOPLE, world.neighbours()):
        newcomer = world.add_player(name)
        newcomer.rows |= {table: copy.deepcopy(rows) for table, rows in model.rows.items() if table != "iUser"}
        newcomer.data["arena"] |= {key: model.data["arena"].get(key, 0) for key in ("wins", "bestStreak")}
        newcomer.data["arena"]["rate"] = model.data["arena"]["rate"] // 2
        world.data["neighbours"].append(newcomer.id)
    for guild in GUILDS:
        found(world, *guild)
    invitation = {"id": world.now() - HOUR, "im": "같이 하실래요? 자리를 비워 두었어요."}
    if not player.data["guild"]:
        world.data["guilds"]["501"]["invites"][str(player.id)] = invitation


def found(world, guild_id, name, introduction, emblem, policies, capacity, roles):
    guild = {"id": guild_id, "guildName": name, "introduction": introduction, "memberComment": "접속하면 게시판에 인사해 주세요."}
    guild |= {"iconType": 1, "iconId": emblem, "policies": dict(policies), "capacity": capacity}
    guild |= {"members": {}, "requests": {}, "invites": {}, "log": [], "board": []}
    members = [world.named(member) for member in roles]
    for number, member in enumerate(members):
        joined = world.now() - (40 - 6 * number) * DAY
        member.data["guild"] = guild_id
        guild["members"][str(member.id)] = {"role": roles[member.user["name"]], "joined": joined}
        guild["log"].append({"ldt": joined * 1000, "lc": f"{member.user['name']} 님이 가입했습니다."})
    for number in range(BOARD_POSTS):
        member, left = members[number % len(members)], BOARD_POSTS - number
        about = {"sdt": (world.now() - left * 50 * 60) * 1000, "ui": member.id, "un": member.user["name"]}
        kind = left if left <= 6 else 0
        content = {"mt": kind, "m": TALK[number % len(TALK)], "iin": board_values(member)[kind]}
        guild["board"].append(about | {"it": 1, "iid": member.leader_character()} | content)
    world.data["guilds"][str(guild_id)] = guild


def board_values(member):
    """By message type."""
    rune, fighter, trainee = belongings(member)
    fighter_id, character_id, told = fighter["userBattleCharacterId"], fighter["characterId"], f"{fighter['name']},{fighter['rank']}"
    return ("", "1,30", f"{rune['runeId']},{rune['userRuneId']},{rune['positionNo']},9", f"true,{fighter_id},{character_id},{told}",
            f"false,{trainee['characterId']},5", f"{trainee['characterId']}", f"{character_id},{fighter_id},{told}")


def attract_applicants(world, guild):
    """A new guild is noticed at once, and joined if it is open. The first neighbour waits to be invited."""
    for other in world.neighbours()[1:] if world.data.get("settled") else ():
        if other.data["guild"]:
            continue
        if guild["policies"].get(JOIN_POLICY) == OPEN:
            join(other, guild)
        else:
            guild["requests"][str(other.id)] = world.now()


@order("join")
def join_neighbours(player, guild_id):
    """join GUILD: he is a plain member of this one of the neighbours' guilds, 501 or 502."""
    settle(player)
    guild = player.world.data["guilds"][guild_id]
    if player.data["guild"]:
        expel(player)
    guild["invites"].pop(str(player.id), None)
    guild["members"][str(player.id)] = {"role": MEMBER, "joined": player.world.now()}
    player.data["guild"] = guild["id"]


@order("master")
def become_master(player):
    """master: his guild's master hands it over to him."""
    guild = player.world.data["guilds"][str(player.data["guild"])]
    master = next(user_id for user_id, member in guild["members"].items() if member["role"] == MASTER)
    set_role(player.world.player(master), {"guildId": guild["id"], "targetUserId": player.id, "roleId": MASTER})


@order("expel")
def expel(player):
    """expel: his guild has expelled him."""
    leave(player, player.world.data["guilds"][str(player.data["guild"])])


@order("dissolve")
def dissolve_his(player):
    """dissolve: his guild is no more."""
    dissolve(player.world, player.world.data["guilds"][str(player.data["guild"])])

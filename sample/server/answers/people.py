"""Other people: profiles, who follows whom, what is said about characters, and guilds."""

from collections import Counter
from functools import partial

from answers import society
from answers.table import answers
from world import refuse_if, rune_map

MASTER, SECOND, MEMBER = 1, 2, 4  # roles in a guild
MANAGERS = (MASTER, SECOND)
SEARCH_POLICY, HIDDEN = "5", 2
BOARD_PAGE, LONGEST_LIST = 50, 20


# Profiles.


def facts(player):
    """The short keys in which lists show a player."""
    counts = {
        "tpcc": player.status["totalProduceCompleteCount"],
        "fc": len(player.data["follows"]),
        "ferc": len(player.followers()),
    }
    arena = {"pRate": player.data["arena"]["rate"], "pRank": player.rank("arena"), "pep": player.data["cup"]["points"]}
    login = {"etfll": player.world.now() - player.data["seen"], "ch": society.channel_of(player)}
    return (
        {"ui": player.id, "un": player.user["name"], "ul": player.status["level"]} | counts | arena | login | player.leaders()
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
    place = {"event": 0, "maxRank": player.rank("arena"), "lastRank": player.rank("arena")}
    answer = {
        "battleCharacterDistributions": [{"r": rank, "c": count} for rank, count in ranks.items()],
        "trainerSkills": [{"sk": rarity, "l": level} for rarity, level in levels.items()],
        "pvpResults": [place | {"maxWinStreakCount": arena.get("streak", 0), "totalWinCount": arena.get("wins", 0)}],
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
    return {"bcl": [other.fighter_map(row) for row in other.rows["iUserBattleCharacter"]]}


@answers("battle/character/detail/get")
def fighter_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"bci": other.fighter_map(other.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"]))}


@answers("produce/character/detail/get")
def trainee_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"produceCharacterInfo": other.trainee_map(other.own("iUserProduceCharacter", characterId=sent["characterId"]))}


@answers("rune/detail/get")
def rune_of(player, sent):
    other = player.world.player(sent["targetUserId"])
    return {"userRune": rune_map(other.own("iUserRune", userRuneId=sent["userRuneId"]))}


# Following.


@answers("follow/list/get", "follow/info/get")
def follows(player, sent):
    found = [facts(player.world.player(user_id)) for user_id in player.data["follows"]]
    return {"fdil": found, "fil": found}


@answers("follower/list/get")
def followers(player, sent):
    start = 100 * max(0, sent["groupIndex"])
    return {"fil": [facts(other) for other in player.followers()[start : start + 100]]}


@answers("follow/follower/count/get")
def count_follows(player, sent):
    return {"followCount": len(player.data["follows"]), "followerCount": len(player.followers())}


@answers("follow/recommend/list/get")
def recommend(player, sent):
    found = [facts(other) for other in player.strangers()]
    return {"fril": [other for other in found if "lpc" in other]}


@answers("follow/add")
def follow(player, sent):
    other = player.world.player(sent["targetUserId"])
    refuse_if(
        other.id == player.id
        or other.id in player.data["follows"]
        or len(player.data["follows"]) >= player.status["maxFollowCount"],
        "팔로우할 수 없습니다.",
    )
    player.data["follows"].append(other.id)
    return {"fdi": facts(other)} | player.progress("follow")


def unfollow(player, user_id):
    refuse_if(user_id not in player.data["follows"], "팔로우하지 않은 플레이어입니다.")
    player.data["follows"].remove(user_id)


@answers("follow/release")
def release_follow(player, sent):
    today = player.today()
    refuse_if(today.get("unfollows", 0) >= player.tables.config(110, 10), "오늘은 더 이상 해제할 수 없습니다.")
    unfollow(player, sent["targetUserId"])
    today["unfollows"] = today.get("unfollows", 0) + 1


@answers("follower/release")
def release_follower(player, sent):
    unfollow(player.world.player(sent["targetUserId"]), player.id)


# What players say about characters.


def comments(player, sent):
    keys = {"characterType": sent["characterType"], "characterId": sent["characterId"]}
    return [row for row in player.world.data["comments"] if row | keys == row]


def comment(player, sent):
    found = next((row for row in comments(player, sent) if row["ii"] == sent["internalId"]), None)
    refuse_if(not found, "없는 글입니다.")
    return found


@answers("character/evaluation/list/get")
def read_comments(player, sent):
    """The newest first, or the best liked."""
    society.comment_on(player.world, sent["characterType"], sent["characterId"])
    by_likes = sent["evaluationSortType"] != 1
    return {"el": sorted(comments(player, sent), key=lambda row: (row["lc"] if by_likes else 0, row["ii"]), reverse=True)}


@answers("character/evaluation/write")
def write_comment(player, sent):
    keys = {"characterType": sent.get("characterType", 1), "characterId": sent["characterId"], "ii": player.world.new_id()}
    row = keys | {
        "ui": player.id,
        "un": player.user["name"],
        "ul": player.status["level"],
        "lc": 0,
        "com": str(sent["comment"])[:200],
    }
    if trainee := player.find("iUserProduceCharacter", characterId=sent["characterId"]):
        row |= {"l": trainee["level"], "rt": trainee["rarityType"], "ac": trainee["awakenCount"]}
    if sent.get("userBattleCharacterId"):
        fighter = player.own("iUserBattleCharacter", userBattleCharacterId=sent["userBattleCharacterId"])
        row |= {"ubci": fighter["userBattleCharacterId"], "ubcn": fighter["name"], "ubcr": fighter["rank"]}
    player.world.data["comments"].append(row)
    return {"internalId": row["ii"]}


@answers("character/evaluation/like")
def like_comment(player, sent):
    comment(player, sent)["lc"] += 1


@answers("character/evaluation/delete")
def delete_comment(player, sent):
    found = comment(player, sent)
    refuse_if(found["ui"] != player.id, "다른 사람의 글입니다.")
    player.world.data["comments"].remove(found)


# Guilds. Their times are in milliseconds on the board, in the log and where the player last read them; else in seconds.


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
    log(player.world, guild, f"{player.user['name']}님이 가입했습니다.")


def leave(player, guild):
    del guild["members"][str(player.id)]
    player.data["guild"] = 0
    log(player.world, guild, f"{player.user['name']}님이 떠났습니다.")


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
    society.attract_applicants(player.world, guild)
    return {"guildId": guild["id"]}


@answers("guild/setting/change/")
def change_guild(player, sent):
    configure(guild_of(player, sent, MANAGERS), sent)


@answers("guild/dissolution/")
def dissolve(player, sent):
    guild = guild_of(player, sent, [MASTER])
    for user_id in guild["members"]:
        player.world.player(user_id).data["guild"] = 0
    del player.world.data["guilds"][str(guild["id"])]


@answers("guild/top/")
def guild_top(player, sent):
    guild = find_guild(player, sent)
    members = sorted(
        (player.world.player(user_id) for user_id in guild["members"]), key=lambda other: -other.data["arena"]["rate"]
    )
    ranking = [{"un": other.user["name"], "gri": other.role(), "lpci": other.leader_character()} for other in members[:5]]
    return {"guildBasicInfo": guild_map(player.world, guild), "policyInfo": guild["policies"], "rankingInfo": ranking}


@answers("guild/member/list/")
def members(player, sent):
    guild, now = find_guild(player, sent), player.world.now()
    found = [(player.world.player(user_id), member) for user_id, member in guild["members"].items()]
    times = [{"etfll": now - other.data["seen"], "etfj": now - member["joined"], "ch": society.channel_of(other)}
             for other, member in found]
    return {"guildMemberList": [other.brief() | time for (other, _), time in zip(found, times)]}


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
    log(player.world, guild, f"{other.user['name']}님이 {role['name']}이 되었습니다.")
    guild["members"][str(other.id)]["role"] = sent["roleId"]
    if is_handed_over:
        guild["members"][str(player.id)]["role"] = SECOND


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
    if guild["policies"].get(society.JOIN_POLICY) == society.OPEN:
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
        "requestedList": [player.world.player(user_id).brief() | {"rd": time} for user_id, time in guild["requests"].items()]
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
    refuse_if(other.data["guild"], "이미 길드에 가입한 플레이어입니다.")
    guild["invites"][str(other.id)] = {"id": player.world.now(), "im": str(sent["inviteMessage"])[:200]}


@answers("guild/invite/cancel/")
def stop_inviting(player, sent):
    guild_of(player, sent, MANAGERS)["invites"].pop(str(sent["targetUserId"]), None)


@answers("guild/invite/sent/list/")
def invited(player, sent):
    guild = guild_of(player, sent)
    return {
        "inviteList": [
            player.world.player(user_id).brief() | {"id": entry["id"]} for user_id, entry in guild["invites"].items()
        ]
    }


@answers("guild/invite/recommend/list/")
def worth_inviting(player, sent):
    return {"inviteList": [other.brief() | {"id": 0} for other in player.strangers() if not other.data["guild"]]}


@answers("guild/invite/approve/")
def follow_invitation(player, sent):
    decline(player, sent)
    join(player, find_guild(player, sent))


@answers("guild/invite/deny/")
def decline(player, sent):
    refuse_if(not find_guild(player, sent)["invites"].pop(str(player.id), None), "초대가 없습니다.")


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
        society.settle(player)
    guild = player.world.data["guilds"].get(str(player.data["guild"]), {"requests": {}, "members": {}, "board": []})
    invites = [other["invites"].get(str(player.id)) for other in player.world.data["guilds"].values()]
    times = {
        "joinRequestLastReadTime": ("unreadJoinRequestCount", guild["requests"].values()),
        "memberListLastReadTime": ("unreadMemberListCount", [entry["joined"] * 1000 for entry in guild["members"].values()]),
        "bbsLastReadTime": ("unreadBbsMessageCount", [entry["sdt"] for entry in guild["board"]]),
        "invitedLastReadTime": ("unreadInvitedCount", [entry["id"] for entry in invites if entry]),
    }
    return {key: sum(time > sent[name] for time in found) for name, (key, found) in times.items() if name in sent}


@answers("tutorial/guild/")
def end_guild_tutorial(player, sent):
    player.tutorial["guildTutorialStatusType"] = 3

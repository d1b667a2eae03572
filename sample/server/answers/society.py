"""The neighbours as company: they follow the veteran, run guilds, comment on characters and tell their news in the chat."""

import copy

from answers.table import order, veteran
from world import rune_map

MINUTE, HOUR, DAY = 60, 3600, 86400
JOIN_POLICY, OPEN, BY_APPROVAL = "3", 1, 2
PLAIN_MEMBER = 4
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
TALK = ("좋은 아침이에요!", "오늘 수행은 잘 풀리네요.", "곡옥 강화가 또 실패했어요…", "보스는 속성을 맞춰 가면 훨씬 쉬워요. 회복 담당도 꼭 데려가세요!",
        "간식 사 왔습니다.", "다들 수고하셨어요.")
COMMENTS = ("처음 키우기에 딱 좋아요.", "오의를 배우고 나면 완전히 달라집니다. 끝까지 키워 보세요!", "이야기가 재미있어요.", "속도를 올려 주면 좋아요.",
            "그냥 귀여워서 씁니다.")
BOARD_POSTS = 70


def named(world, name):
    return next(other for other in world.players() if other.user["name"] == name)


def neighbours(world):
    return [other for other in world.players() if other.id in world.data["neighbours"]]


def channel_of(player):
    """Of the chat; 0 while offline. Some neighbours are always there."""
    if player.id in player.world.data.get("neighbours", ()):
        return player.status["level"] % 3
    return player.world.channels.get(player.id, 0)


@veteran
def gather_followers(player):
    """And something for their profiles to show."""
    for other in neighbours(player.world)[:4]:
        other.data["follows"].append(player.id)
    for other in neighbours(player.world):
        other.rows["iUserTrainerSkill"] = [
            {"trainerSkillId": row["trainerSkillId"]} for row in player.tables.all("mTrainerSkill", level=1)
        ]


# Guilds. They appear when somebody first looks for one, so that the world's other lists begin small.


def settle(player):
    world = player.world
    if world.data.setdefault("settled", False):
        return
    world.data["settled"] = True
    for number, (name, model) in enumerate(zip(MORE_PEOPLE, neighbours(world))):
        newcomer = world.add_player(name)
        newcomer.rows |= {table: copy.deepcopy(rows) for table, rows in model.rows.items() if table != "iUser"}
        newcomer.data["seen"] -= 5 * HOUR * number**2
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
    members = [named(world, member) for member in roles]
    for number, member in enumerate(members):
        joined = world.now() - (40 - 6 * number) * DAY
        member.data["guild"] = guild_id
        guild["members"][str(member.id)] = {"role": roles[member.user["name"]], "joined": joined}
        guild["log"].append({"ldt": joined * 1000, "lc": f"{member.user['name']}님이 가입했습니다."})
    for number in range(BOARD_POSTS):
        member, left = members[number % len(members)], BOARD_POSTS - number
        about = {"sdt": (world.now() - left * 50 * MINUTE) * 1000, "ui": member.id, "un": member.user["name"]}
        kind = left if left <= 6 else 0
        content = {"mt": kind, "m": TALK[number % len(TALK)], "iin": board_values(member)[kind]}
        guild["board"].append(about | {"it": 1, "iid": member.leader_character()} | content)
    world.data["guilds"][str(guild_id)] = guild


def belongings(member):
    return (member.rows[f"iUser{table}"][0] for table in ("Rune", "BattleCharacter", "ProduceCharacter"))


def board_values(member):
    """By message type."""
    rune, fighter, trainee = belongings(member)
    fighter_id, character_id, told = fighter["userBattleCharacterId"], fighter["characterId"], f"{fighter['name']},{fighter['rank']}"
    return ("", "1,30", f"{rune['runeId']},{rune['userRuneId']},{rune['positionNo']},9", f"true,{fighter_id},{character_id},{told}",
            f"false,{trainee['characterId']},5", f"{trainee['characterId']}", f"{character_id},{fighter_id},{told}")


def attract_applicants(world, guild):
    """A new guild is noticed at once. The first neighbour waits to be invited."""
    if world.data.get("settled"):
        guild["requests"] |= {str(other.id): world.now() for other in neighbours(world)[1:] if not other.data["guild"]}


# Comments, written when a board is first read.


def comment_on(world, side, character_id):
    boards = world.data.setdefault("commented", [])
    if [side, character_id] in boards or world.player_kind == "new":
        return
    boards.append([side, character_id])
    for number, (other, text) in enumerate(zip(neighbours(world), COMMENTS)):
        row = {"characterType": side, "characterId": character_id, "ii": world.new_id(), "com": text, "lc": number * 17 % 40}
        row |= {"ui": other.id, "un": other.user["name"], "ul": other.status["level"]}
        row |= {"l": 10 + 5 * number, "rt": 3 + number % 3, "ac": number}
        if fighter := other.find("iUserBattleCharacter", characterId=character_id):
            row |= {"ubci": fighter["userBattleCharacterId"], "ubcn": fighter["name"], "ubcr": fighter["rank"]}
        world.data["comments"].append(row)


# The world chat.


def poster(other):
    return {"uin": {"ui": other.id, "un": other.user["name"]}}


def chat_post(other, text):
    return {"cn": 1, "um": poster(other) | {"m": text}}


def small_talk(world):
    """What a veteran finds in the first channel."""
    return [chat_post(other, text) for other, text in zip(neighbours(world), TALK[:2])] if world.player_kind == "veteran" else []


@order("join")
def join(player, guild_id):
    """join GUILD: he is a plain member of this one of the neighbours' guilds, 501 or 502."""
    settle(player)
    guild = player.world.data["guilds"][guild_id]
    guild["invites"].pop(str(player.id), None)
    guild["members"][str(player.id)] = {"role": PLAIN_MEMBER, "joined": player.world.now()}
    player.data["guild"] = guild["id"]


@order("say")
def say(player, name, *words):
    """say NAME TEXT: this neighbour posts in the world chat."""
    player.world.broadcast(chat_post(named(player.world, name), " ".join(words)))


@order("chatter")
def chatter(player):
    """chatter: news of every kind in the world chat, and two pinned lines."""
    other = named(player.world, "소라")
    (rune, fighter, trainee), who = belongings(other), poster(other)
    pinned = [{"message": text, "fixingFlag": 1} for text in ("천 개의 등불 축제가 열리고 있습니다.", "서로 예의를 지켜 주세요.")]
    for message in (
        {"cn": 5, "informations": pinned},
        {"cn": 2, "qcc": who | {"cqsi": 50, "dt": 1}},
        {"cn": 3, "rme": who | {"rin": rune_map(rune)}},
        {"cn": 4, "bcr": who | {"pf": {"ftf": True, "bc": other.fighter_map(fighter)}}},
        {"cn": 6, "gmr": who | {"ci": trainee["characterId"]}},
        {"cn": 7, "pce": who | {"ftf": True, "pc": other.trainee_map(trainee)}},
    ):
        player.world.broadcast(message)

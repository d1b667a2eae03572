"""Who is where in the world chat, and what the neighbours say there. Its connections are those of `chat` beside this folder."""

from answers.table import order
from forms import fighter_map, rune_map, trainee_map
from rules import HOUR

TALK = ("좋은 아침이에요!", "오늘 수행은 잘 풀리네요.", "곡옥 강화가 또 실패했어요…", "보스는 속성을 맞춰 가면 훨씬 쉬워요. 회복 담당도 꼭 데려가세요!",
        "간식 사 왔습니다.", "다들 수고하셨어요.")


def channel_of(player):
    """Of the chat; 0 while offline. Some neighbours are always there."""
    if player.id in player.world.data.get("neighbours", ()):
        return player.status["level"] % 3
    return player.world.channels.get(player.id, 0)


def seconds_away(player):
    """Since his last login."""
    if player.id in player.world.data.get("neighbours", ()):
        return 0 if channel_of(player) else HOUR * (1 + player.id % 40)
    return player.world.now() - player.data["seen"]


def poster(other):
    return {"uin": {"ui": other.id, "un": other.user["name"]}}


def chat_post(other, text):
    return {"cn": 1, "um": poster(other) | {"m": text}}


def small_talk(world):
    """What a veteran finds in the first channel."""
    return [chat_post(other, text) for other, text in zip(world.neighbours(), TALK[:2])] if world.player_kind == "veteran" else []


def belongings(member):
    return (member.rows[f"iUser{table}"][0] for table in ("Rune", "BattleCharacter", "ProduceCharacter"))


@order("say")
def say(player, name, *words):
    """say NAME TEXT: this neighbour posts in the world chat."""
    player.world.broadcast(chat_post(player.world.named(name), " ".join(words)))


@order("chatter")
def chatter(player):
    """chatter: news of every kind in the world chat, and two pinned lines."""
    other = player.world.named("소라")
    (rune, fighter, trainee), who = belongings(other), poster(other)
    pinned = [{"message": text, "fixingFlag": 1} for text in ("천 개의 등불 축제가 열리고 있습니다.", "서로 예의를 지켜 주세요.")]
    for message in (
        {"cn": 5, "informations": pinned},
        {"cn": 2, "qcc": who | {"cqsi": 50, "dt": 1}},
        {"cn": 3, "rme": who | {"rin": rune_map(rune)}},
        {"cn": 4, "bcr": who | {"pf": {"ftf": True, "bc": fighter_map(other, fighter)}}},
        {"cn": 6, "gmr": who | {"ci": trainee["characterId"]}},
        {"cn": 7, "pce": who | {"ftf": True, "pc": trainee_map(other, trainee)}},
    ):
        player.world.broadcast(message)

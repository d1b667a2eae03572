"""What players say about characters."""

from answers.table import answers
from rules import refuse_if

COMMENTS = ("처음 키우기에 딱 좋아요.", "오의를 배우고 나면 완전히 달라집니다. 끝까지 키워 보세요!", "이야기가 재미있어요.", "민첩을 올려 주면 좋아요.",
            "그냥 귀여워서 씁니다.")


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
    comment_on(player.world, sent["characterType"], sent["characterId"])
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


def comment_on(world, side, character_id):
    """The neighbours do, when a board is first read."""
    boards = world.data.setdefault("commented", [])
    if [side, character_id] in boards or world.player_kind == "new":
        return
    boards.append([side, character_id])
    for number, (other, text) in enumerate(zip(world.neighbours(), COMMENTS)):
        row = {"characterType": side, "characterId": character_id, "ii": world.new_id(), "com": text, "lc": number * 17 % 40}
        row |= {"ui": other.id, "un": other.user["name"], "ul": other.status["level"]}
        row |= {"l": 10 + 5 * number, "rt": 3 + number % 3, "ac": number}
        if fighter := other.find("iUserBattleCharacter", characterId=character_id):
            row |= {"ubci": fighter["userBattleCharacterId"], "ubcn": fighter["name"], "ubcr": fighter["rank"]}
        world.data["comments"].append(row)

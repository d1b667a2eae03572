"""What the lists of characters and the screens of runes have to show."""

from answers.table import order, page, veteran
from world import refuse_if

MASTER_ROLE = 2
HP, SPEED = 2, 4  # sets of two and of four
FIXED = 1
RUNE_AREA_CONFIG = 115


def grow(player, rune, plus):
    """As so many enhancements would."""
    while rune["plusCount"] < plus and player.raise_rune(rune):
        pass
    return rune


@veteran
def collect_runes(player):
    """His first fighter wears both kinds of set; for each slot there are spare runes, some grown, some with a bonus."""
    fighter = player.rows["iUserBattleCharacter"][0]
    for position in range(1, 7):
        worn = grow(player, player.add_rune(player.rune_id(HP if position <= 2 else SPEED, 3)), position)
        worn |= {"positionNo": position, "useFlag": 1}
        fighter[f"rune{position}"] = worn["userRuneId"]
        for rarity, plus in ((1, 0), (2, 3), (3, 9), (5, 99)):
            rune = grow(player, player.add_rune(player.rune_id(HP, rarity)), plus)
            rune["positionNo"] = position
            if rarity >= 3:
                rune |= {"bonusBattleStatusType": 2, "bonusEffectCalcType": FIXED, "bonusEffectValue": 5 * rarity}


@veteran
def meet_a_master(player):
    for character in player.tables.all("mCharacter"):
        group = player.tables.first("mCharacterGroup", characterGroupId=character["characterId"] // 100)
        if group.get("roleType") == MASTER_ROLE and not player.find("iUserProduceCharacter", characterId=character["characterId"]):
            player.draw(character["characterId"])
            return


@order("wearing")
def expect_worn(player, count):
    """wearing COUNT: fails unless his fighters wear so many runes."""
    found = sum(bool(rune["useFlag"]) for rune in player.rows["iUserRune"])
    refuse_if(found != int(count), f"it is {found}")


@order("unlock_runes")
def unlock_runes(player):
    """unlock_runes: the area that opens the runes is cleared."""
    for stage in player.tables.all("mQuestStage", questAreaId=player.tables.config(RUNE_AREA_CONFIG, 0), difficultyType=1):
        player.note("iUserQuestStage", {key: stage[key] for key in ("questAreaId", "difficultyType", "questStageId")}, clearTime=95)


@page("rune/howto.html")
def how_to(world, query):
    return (
        "<h1>곡옥이란</h1><p>배틀 캐릭터에 장착하면 스테이터스가 오릅니다. 곡옥마다 맞는 위치가 정해져 있습니다."
        "<h2>세트 효과</h2><p>같은 종류의 곡옥을 2개 또는 4개 장착하면 세트 효과가 발동합니다."
        "<h2>강화</h2><p>제니로 강화합니다. +3, +6, +9, +12마다 보조효과가 생깁니다. 실패해도 곡옥은 사라지지 않습니다."
    )

"""The tutorial, and the first lessons of single features."""

from answers.table import answers
from forms import rune_map
from kinds import Gift
from rules import STRENGTH_BALL, refuse_if

FIRST_PARTY = (100101, 100201, 100301, 100401, 100501, 100601, 100701)
LESSON_SET, ATTACK = 2, 2


@answers("tutorial/status/update")
def reach(player, sent):
    player.tutorial["tutorialStatusType"] = max(player.tutorial["tutorialStatusType"], sent["tutorialStatusType"])


@answers("tutorial/skip")
def skip_tutorial(player, sent):
    if not player.rows["iUserProduceCharacter"]:
        player.start_party()
    player.set_leaders()
    player.tutorial |= {key: 3 for key in player.tutorial if key != "userId"}


@answers("tutorial/gacha/draw")
def draw_first_party(player, sent):
    """The same for everybody: a trainee and her companions. Who asks again, having lost the answer, hears it again."""
    ids = [character_id for character_id in FIRST_PARTY if player.tables.first("mCharacter", characterId=character_id)]
    for character_id in ids:
        if not player.find("iUserProduceCharacter", characterId=character_id):
            player.draw(character_id)
    player.status["leaderProduceCharacterId"] = player.status["leaderProduceCharacterId"] or next(iter(ids), 0)
    return {"characterIds": ids, "leaderProduceCharacterId": player.status["leaderProduceCharacterId"]}


@answers("tutorial/produce/character")
def first_growth(player, sent):
    """What the first level-up and evolution cost."""
    refuse_if(player.tutorial["produceCharacterTutorialStatusType"] > 1, "이미 받았습니다.")
    player.tutorial["produceCharacterTutorialStatusType"] = 2
    items = [{"itemId": STRENGTH_BALL, "count": 200}] + [{"itemId": item_id, "count": 50} for item_id in (1060001, 1060002, 1060003)]
    for item in items:
        player.give(Gift.ITEM, item["itemId"], item["count"])
    player.money["coin"] += 50000
    return {"coin": 50000, "items": items}


@answers("tutorial/rune")
def tutorial_runes(player, sent):
    refuse_if(player.tutorial["runeTutorialStatusType"] > 1, "이미 받았습니다.")
    player.tutorial["runeTutorialStatusType"] = 2
    player.money["coin"] += 5000
    runes = [player.add_rune(player.rune_id(LESSON_SET, 1)) for _ in range(2)]
    for position, rune in enumerate(runes, 1):  # the guide points at what the first one adds to the attack
        first = player.tables.first("mRuneMainEnhanceOption", rarityType=1, plusCount=0, mainBattleStatusType=ATTACK)
        rune |= {"positionNo": position} | {key: value for key, value in first.items() if key.startswith("main")}
    return {"coin": 5000, "runes": [rune_map(rune) for rune in runes]}

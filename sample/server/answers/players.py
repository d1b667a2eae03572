"""Who a newly registered player is: new, a beginner or a veteran; and the orders that change what he has."""

from answers.mission import STORY_GROUP, set_story_mission
from answers.table import order, orders, veteran_shares
from kinds import POINTS, Gift
from rules import FIRST_OF_OTHERS, refuse_if

FIRST_AREA, TUTORIAL_STAGES = 101, 2
STORY_AREA, BOSS_AREA, NORMAL = 1, 2, 1
DONE = 3  # of a tutorial
CLEAR_SECONDS = 95
VETERAN_LEVEL = 30
VETERAN_STAGES = 6  # of an area; the deepest floors of the caves are left to him
VETERAN_PARTIES = ((60, 0, 8), (35, 3, 5), (15, 7, 3))  # level, first character, size
VETERAN_RUNES = 20  # beside one for each fighter
VETERAN_MONEY = dict.fromkeys(POINTS.values(), 20000) | {"coin": 5000000, "freeGem": 30000, "paidGem": 5000}
# How many of each item, by what it is for: strength balls, evolution, tickets, awakening and the like.
VETERAN_ITEMS = {2: 50000, 3: 300, 8: 20, 16: 20, 17: 200, 19: 20}
# Where the ids of gifts are; those that are missing are money and energy.
GIFT_IDS = {
    Gift.ITEM: ("mItem", "itemId"),
    Gift.CHARACTER: ("mCharacter", "characterId"),
    Gift.RUNE: ("mRune", "runeId"),
    Gift.BOOSTER: ("mItem", "itemId"),
}


def clear(player, stage):
    keys = {key: stage[key] for key in ("questAreaId", "difficultyType", "questStageId")}
    player.note("iUserQuestStage", keys, clearTime=CLEAR_SECONDS)


def become_beginner(player):
    """Just out of the tutorial; those of single features are still to come."""
    player.user["name"] = "새내기"
    player.start_party(size=4)
    player.tutorial["tutorialStatusType"] = DONE
    for stage in player.tables.all("mQuestStage", questAreaId=FIRST_AREA, difficultyType=NORMAL)[:TUTORIAL_STAGES]:
        clear(player, stage)
    set_story_mission(player, STORY_GROUP, 2)


def become_veteran(player):
    """Every feature is open, and there is enough of everything. The harder difficulties are left to be cleared."""
    player.user["name"] = "베테랑"
    player.tutorial |= {key: DONE for key in player.tutorial if key != "userId"}
    level = player.tables.highest("mUserLevel", "level", VETERAN_LEVEL)
    player.status |= {key: level[key] for key in ("level", "totalExp", "maxFirstEnergy", "maxFollowCount")}
    player.status["firstEnergy"] = level["maxFirstEnergy"]
    player.money |= VETERAN_MONEY
    gather_characters(player)
    for _ in range(VETERAN_RUNES):
        player.add_rune()
    for item in player.tables.all("mItem"):
        if item["purposeType"] in VETERAN_ITEMS:
            player.give(Gift.ITEM, item["itemId"], VETERAN_ITEMS[item["purposeType"]])
    for area in player.tables.all("mQuestArea"):
        if area["areaType"] in (STORY_AREA, BOSS_AREA):
            clear_stages(player, area["questAreaId"], VETERAN_STAGES)
    for share in veteran_shares:
        share(player)


def gather_characters(player):
    for level, offset, size in VETERAN_PARTIES:
        player.start_party(level, offset, size)
    for character in player.tables.all("mCharacter"):
        if character["characterId"] < FIRST_OF_OTHERS:
            player.draw(character["characterId"])
    for number, character in enumerate(player.rows["iUserProduceCharacter"]):
        character |= {"level": 1 + number * 4 % 15, "awakenCount": number % 3}


KINDS = {"new": lambda player: None, "beginner": become_beginner, "veteran": become_veteran}


def welcome(player):
    """At the registration. Orders that came before it are carried out now."""
    world = player.world
    KINDS[world.player_kind](player)
    world.data["playing"] = player.id
    for word, words in world.data.pop("waitingOrders", []):
        orders[word](player, *words)


def row_with(player, column):
    rows = [row for row in (player.user, player.money, player.status, player.tutorial) if column in row]
    refuse_if(not rows, f"no such column: {column}")
    return rows[0]


def known_id(player, table, column, text):
    """The id, if the table has it."""
    refuse_if(not player.tables.first(table, **{column: int(text)}), f"no such {column.removesuffix('Id')}: {text}")
    return int(text)


@order("set")
def set_value(player, column, value):
    """set COLUMN VALUE: his name, or a column of his money, status or tutorials, as in "set coin 0"."""
    row = row_with(player, column)
    row[column] = type(row[column])(value)


@order("expect")
def expect_value(player, column, value):
    """expect COLUMN VALUE: fails unless it is so. An item's id stands for how many he has."""
    found = player.item_count(int(column)) if column.isdigit() else row_with(player, column)[column]
    refuse_if(str(found) != value, f"it is {found}")


@order("item")
def set_item(player, item_id, count):
    """item ID COUNT: he has exactly so many."""
    player.note("iUserItem", {"itemId": known_id(player, "mItem", "itemId", item_id)}, count=int(count))


@order("energy")
def set_energy(player, count, kind="first"):
    """energy COUNT [second]: he has exactly so much."""
    player.add_energy(int(count) - player.energy(kind), kind)


@order("gift")
def send_gift(player, gift_type, gift_id, count):
    """gift TYPE ID COUNT: into his gift box."""
    kind = Gift(int(gift_type))
    if kind in GIFT_IDS:
        known_id(player, *GIFT_IDS[kind], gift_id)
    player.send_gift(kind, int(gift_id), int(count), "운영팀의 선물")


@order("cleared")
def clear_stages(player, area, count, difficulty=NORMAL):
    """cleared AREA COUNT [DIFFICULTY]: the first stages of the area; -5 stands for all but the fifth."""
    stages = player.tables.all("mQuestStage", questAreaId=int(area), difficultyType=int(difficulty))
    refuse_if(not stages, f"no such area: {area}")
    count = int(count)
    for number, stage in enumerate(stages, 1):
        if number <= count or (count < 0 and number != -count):
            clear(player, stage)


@order("fighter")
def give_fighter(player, character_id, level):
    """fighter CHARACTER LEVEL: one fighter more."""
    player.add_ready_fighter(known_id(player, "mCharacter", "characterId", character_id), int(level))
    player.set_leaders()


@order("party")
def give_party(player, level, size):
    """party LEVEL SIZE: so many fighters more."""
    player.start_party(int(level), 0, int(size))

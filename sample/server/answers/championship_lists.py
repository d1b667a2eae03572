"""The championship's ranking, and its logs of past fights."""

from answers.arena import LOSS, fight, fights, keep_log, opponent, ranking_entry
from answers.battles import WIN
from answers.championship import cup_decks
from answers.table import answers, order

HOUR = 3600
TOP_PLACES, NEAR_PLACES = 100, 3
OPPOSITE = {WIN: LOSS, LOSS: WIN}


def points(player):
    return player.data["cup"]["points"]


def ranking(player, choose):
    """`choose` is given the index of the player's own entry, and gives the slice that is sent."""
    everybody = sorted(player.world.players(), key=lambda other: -points(other))
    own = [other.id for other in everybody].index(player.id)
    entries = [ranking_entry(other, other.rank("cup")) for other in everybody[choose(own)]]
    return {"prl": entries, "rtua": HOUR - player.world.now() % HOUR}


@answers("/pvp/event/rank/top/get")
def best_players(player, sent):
    return ranking(player, lambda own: slice(TOP_PLACES))


@answers("/pvp/event/rank/near/get")
def near_players(player, sent):
    return ranking(player, lambda own: slice(max(0, own - NEAR_PLACES), own + NEAR_PLACES + 1))


@answers("/pvp/event/log/list/get")
def cup_fights(player, sent):
    return fights(player, True, sent["eventId"]) | fights(player, False, sent["eventId"])


@answers("/pvp/event/log/attack/detail/get", "/pvp/event/log/defense/detail/get")
def cup_fight(player, sent):
    entry = fight(player, sent["internalId"])
    # They are kept as the attacker saw them.
    rounds = {number: result if entry["isAttack"] else OPPOSITE.get(result, result) for number, result in entry["rounds"].items()}
    decks = cup_decks(player.world.player(entry["ui"]))
    return {"perr": [deck | {"brt": rounds.get(str(deck["rt"]), entry["brt"])} for deck in decks]}


@order("attacked_in_cup")
def be_attacked(player, outcome):
    """attacked_in_cup win|lose: a neighbour fights his defence in the championship, which wins or loses both rounds."""
    result, event_id = LOSS if outcome == "win" else WIN, player.tables.first("mPvpEventRank")["eventId"]
    keep_log(opponent(player, points), player, result, event_id, rounds={"1": result, "2": result})

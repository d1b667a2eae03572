"""Login bonuses, and orders for trying missions."""

from answers.table import order, veteran

DAILY, MONTHLY, FOR_LIMIT_BREAK, FOR_RANK = range(1, 5)
STORY_GROUP, RUNE_GROUP = 1, 2
# In the home's answer: the cards that must be earned.
EARNED_LISTS = {FOR_LIMIT_BREAK: "clbl", FOR_RANK: "ftrlbl"}


def days_of(player, card):
    return player.tables.all("mLoginBonusReward", loginBonusId=card["loginBonusId"])


def stamp(player):
    """The day's stamp on each card, whose gift goes into the gift box. The month's last day comes again and again."""
    answer = {"nlbl": [], "clbl": [], "ftrlbl": []}
    visits = player.data["counts"].get("login", 0)
    for card in player.tables.all("mLoginBonus"):
        days, kind = days_of(player, card), card["loginBonusType"]
        if not days or not player.is_now(card):
            continue
        if kind in EARNED_LISTS:
            answer[EARNED_LISTS[kind]] += stamp_earned(player, card)
        elif kind == MONTHLY or visits < len(days):
            day = days[min(visits, len(days) - 1)]
            player.send_rewards(day["rewardGroupId"], card["title"])
            answer["nlbl"].append({"lbi": card["loginBonusId"], "rdi": day["displayId"], "di": card["displayId"]})
    return answer


def stamp_earned(player, card):
    """A list of the next stamp; empty if the player hasn't earned the card, or has filled it."""
    earned = player.data.get("earnedCards", {}).get(str(card["loginBonusId"]))
    days = days_of(player, card)
    if not earned or earned["di"] >= len(days):
        return []
    player.send_rewards(days[earned["di"]]["rewardGroupId"], card["title"])
    earned["di"] += 1
    return [dict(earned)]


def earn(player, card, character_id):
    """Gives him the card, once, with its first stamp. In the form of `stamp_earned`."""
    cards = player.data.setdefault("earnedCards", {})
    if not card or str(card["loginBonusId"]) in cards:
        return []
    cards[str(card["loginBonusId"])] = {"ci": character_id, "lbi": card["loginBonusId"], "di": 0}
    return stamp_earned(player, card)


@order("mission")
def set_story_mission(player, group_id, mission_id):
    """mission GROUP NUMBER: the story mission that is next."""
    player.note("iUserStoryMission", {"storyMissionGroupId": int(group_id)}, storyMissionId=int(mission_id))


@veteran
def pass_early_missions(player):
    """He knows all about runes. The story waits for his next run."""
    set_story_mission(player, STORY_GROUP, 2)
    set_story_mission(player, RUNE_GROUP, len(player.tables.all("mStoryMission", storyMissionGroupId=RUNE_GROUP)) + 1)

"""The kinds of gifts, prices and limits, as tables, requests and answers number them, and the purses of a player that they mean."""

from enum import IntEnum


class Gift(IntEnum):
    ITEM = 1
    FIRST_ENERGY = 2
    SECOND_ENERGY = 3
    FRIEND_POINT = 4
    PVP_POINT = 5
    COIN = 7
    PAID_GEM = 8
    STAFF_GEM = 9
    FREE_GEM = 10
    CHARACTER = 11
    RUNE = 12
    BOOSTER = 13  # begins to work when it is received
    BONUS_GEM = 14
    TRAINER_POINT = 15


class Price(IntEnum):
    ITEM = 1
    PAID_GEM = 2
    GEM = 3
    COIN = 4
    FRIEND_POINT = 5
    PVP_POINT = 6
    GUILD_POINT = 7
    MONEY = 8  # the device's store takes it
    TRAINER_POINT = 9


class Limit(IntEnum):
    """How often something can be bought."""

    NONE = 1
    DAILY = 2
    FOR_EVER = 5
    APPEAL = 8  # offered at home


GEMS = ("freeGem", "bonusGem", "staffGem", "paidGem")  # in the order in which they are spent
POINTS = {
    Price.COIN: "coin",
    Price.FRIEND_POINT: "friendPoint",
    Price.PVP_POINT: "pvpPoint",
    Price.GUILD_POINT: "gvgPoint",
    Price.TRAINER_POINT: "trainerPoint",
}
PURSES = {Price.PAID_GEM: GEMS[1:], Price.GEM: GEMS} | {price: (purse,) for price, purse in POINTS.items()}
ENERGIES = {Gift.FIRST_ENERGY: "first", Gift.SECOND_ENERGY: "second"}
FILLED = {  # by the gifts
    Gift.FRIEND_POINT: "friendPoint",
    Gift.PVP_POINT: "pvpPoint",
    Gift.COIN: "coin",
    Gift.PAID_GEM: "paidGem",
    Gift.STAFF_GEM: "staffGem",
    Gift.FREE_GEM: "freeGem",
    Gift.BONUS_GEM: "bonusGem",
    Gift.TRAINER_POINT: "trainerPoint",
}

"""Which characters and skills clear a floor most."""

import random
from collections import Counter

from answers.table import answers

PARTIES, PARTY_SIZE, SKILLS_OF_A_PARTY, PLACES = 1000, 4, 6, 20


def usage(player, sent, table, key, picks):
    """So few players make no statistics: parties are drawn from everybody's fighters, with the tastes of the floor."""
    floor = [sent.get(name) for name in ("questAreaId", "questStageId", "cqi", "dt", "qlo")]
    chance = random.Random(str(floor))
    known = sorted({row[key] for other in player.world.players() for row in other.rows[table]})
    if not known:
        return []
    tastes = [chance.uniform(0.2, 1) ** 2 for _ in known]
    uses = Counter(used for _ in range(PARTIES) for used in sorted(set(chance.choices(known, tastes, k=picks))))
    ranked = enumerate(uses.most_common(PLACES), 1)
    return [{key: used, "useRate": 100 * count / PARTIES, "rank": place} for place, (used, count) in ranked]


@answers("quest/character/rank/get", "/challengequest/character/rank/get")
def rank_characters(player, sent):
    return {"crl": usage(player, sent, "iUserBattleCharacter", "characterId", PARTY_SIZE)}


@answers("quest/skill/rank/get", "/challengequest/skill/rank/get")
def rank_skills(player, sent):
    ranking = usage(player, sent, "iUserBattleCharacterSkill", "skillId", SKILLS_OF_A_PARTY)
    return {"srl": ranking, "skillRanks": ranking}

#pragma once

#include "app/parameter/BattleResult.h"

namespace talvek::api {

// What requests tell the server of a battle: its parties, and what happened in it.
namespace battle_report {

// The place of a fighter in its party, from 1.
VariantMap partyEntry(int number, const parameter::user::BattleCharacter& character);
VariantVector party(const scene::BattleResult& result);
// Master characters of the party.
VariantVector characterIds(const scene::BattleResult& result);

enum class SkillOrder { APPEARANCE, TABLE };
// How many of the party have a skill.
VariantVector skills(const scene::BattleResult& result, SkillOrder order);

// How many enemies of a rank fell.
VariantVector defeatedEnemies(const scene::BattleResult& result);
VariantVector defeatedEnemies(const scene::BattleResult& result, int minRank, int maxRank);
// Of the ranks that produced characters can have.
VariantVector defeatedProducedEnemies(const scene::BattleResult& result);

VariantMap drops(const scene::BattleResult& result);

}  // namespace battle_report

}  // namespace talvek::api

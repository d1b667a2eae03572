#pragma once

#include "app/parameter/Tower.h"
#include "app/parts/quest/QuestBattle.h"

namespace talvek::parts {

// The battle for a floor, against enemies that came out of the mirror. At its end it reports to the server, shows the
// result and leads back to the tower.
scene::BattleRecords::Argument* createTowerBattle(const parameter::master::ChallengeQuest* quest,
                                                  const parameter::tower::StageDef& floor,
                                                  const parameter::tower::Enemies& enemies, const QuestParty& party);

}  // namespace talvek::parts

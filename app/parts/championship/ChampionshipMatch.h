#pragma once

#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parts/championship/ChampionshipDecks.h"

namespace talvek::parameter::master {
class Event;
}

// A match of the championship inside the battle's scene, when the scene that began it is gone.
namespace talvek::parts::championship {

constexpr auto DRAW_CONSEQUENCE = "※투기장 메달, 승점은 변동되지 않습니다.";

// Wins count against losses.
BattleResultType overallResult(BattleResultType round1, BattleResultType round2);

// Copies of the fighters, raised by the rates of a winning streak.
scene::BattleRecords::Party createParty(const Deck& deck, float hpBonus, float attackBonus);

// Two rounds with their cut-ins, then the report and the result. Without fighters yet. The match counts for this event even if
// that ends meanwhile.
RefPtr<scene::BattleRecords::Argument> createMatch(const parameter::master::Event* event,
                                                   const std::vector<ActiveBoosterType>& boosters);

}  // namespace talvek::parts::championship

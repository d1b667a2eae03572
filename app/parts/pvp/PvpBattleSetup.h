#pragma once

#include <string>
#include <vector>

#include "app/parameter/BattleResult.h"

// What all fights in the arena have in common.
namespace talvek::parts::pvp {

constexpr auto BACKGROUND = "3d/models/bg/bg_arn01/bg_arn01_01.c3b";
// What a fight costs.
constexpr int POINTS_PER_FIGHT = 1;

// Whether the player can pay for a fight. If not, he is offered the shop.
bool checkArenaPoints();

// Without fighters yet.
RefPtr<scene::BattleRecords::Argument> createArgument(const std::string& title);
// Against another player: the survivor is shown off, the enemies heal with care, and a long fight wears everybody down.
void applyLeagueRules(scene::BattleRecords::Argument& argument);
// The enemies carry the drops in order; what is left over is lost.
void addFighters(scene::BattleRecords::Argument& argument, const std::vector<parameter::user::BattleCharacter*>& party,
                 const std::vector<parameter::user::BattleCharacter*>& enemies,
                 const std::vector<scene::BattleRecords::Reward>& drops);
// Asks whether to end the fight as a draw, and tells what that means.
scene::BattleRecords::Argument::NodeHook createDrawQuestion(const std::string& consequence);

}  // namespace talvek::parts::pvp

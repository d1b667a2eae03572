#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/BattleResult.h"

namespace talvek::parameter::master {
class PvpEnemyGroup;
}
namespace talvek::parts {
class BattlePreparation;
class PvpArena;
}  // namespace talvek::parts

// What all fights in the arena have in common.
namespace talvek::parts::pvp {

constexpr auto BACKGROUND = "3d/models/bg/bg_arn01/bg_arn01_01.c3b";
constexpr int DECK_SIZE = 4;
// What a fight costs.
constexpr int POINTS_PER_FIGHT = 1;

// The enemies by their places.
using EnemySlots = std::map<int, std::shared_ptr<parameter::user::BattleCharacter>>;

// Whether the player can pay for a fight. If not, he is offered the shop with this question.
bool checkArenaPoints(const std::string& question = "상점으로 이동하시겠습니까?");

// With all groups, and not yet opened.
PvpArena* createRivalList();
EnemySlots createRivals(const parameter::master::PvpEnemyGroup& group, int strength);
// With the player's deck for attacks. The caller keeps the enemies.
void fillPreparation(BattlePreparation& preparation, const std::string& title, const std::string& enemyName,
                     const EnemySlots& enemies);

// Without fighters yet.
RefPtr<scene::BattleRecords::Argument> createArgument(const std::string& title);
// Against another player: the survivor is shown off, the enemies heal with care, and a long fight wears everybody down.
void applyLeagueRules(scene::BattleRecords::Argument& argument);
// Copies of the fighters to which the list points.
template <class Fighters>
scene::BattleRecords::Entries entriesOf(const Fighters& fighters) {
    scene::BattleRecords::Entries entries;
    for (const auto* const fighter : fighters)
        entries.push_back(std::make_shared<scene::BattleRecords::EntryCharacter>(*fighter));
    return entries;
}
// The enemies carry the drops in order; what is left over is lost.
void addWave(scene::BattleRecords::Argument& argument, const std::string& background,
             const scene::BattleRecords::Entries& enemies, const std::vector<scene::BattleRecords::Reward>& drops);
// One party against one wave.
void addFighters(scene::BattleRecords::Argument& argument, const std::vector<parameter::user::BattleCharacter*>& party,
                 const std::vector<parameter::user::BattleCharacter*>& enemies,
                 const std::vector<scene::BattleRecords::Reward>& drops);
// Asks whether to end the fight as a draw, and tells what that means.
scene::BattleRecords::Argument::NodeHook createDrawQuestion(const std::string& consequence);

}  // namespace talvek::parts::pvp

/*
 * Gathers the steps that lead to an arena fight: checking the points, listing the rivals, filling
 * the preparation screen and building the argument for the battle scene. An argument starts with
 * createArgument, gets its fighters from addFighters or wave by wave from addWave, and can take
 * the league rules on top. The fighters go in as copies, so the battle has its own objects apart
 * from the decks they come from.
 */
#include "app/parts/pvp/PvpBattleSetup.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/pvp/PvpArena.h"
#include "app/parts/shop/OpenShop.h"
#include "app/scene/battle/Battle.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"

namespace talvek::parts::pvp {

namespace master = parameter::master;
using Records = scene::BattleRecords;

namespace {

constexpr auto BGM = "sound/bgm/bgm_bt_pvp_01";
constexpr int TURNS_UNTIL_DRAW = 150;
// Just below popups.
constexpr int RIVAL_LIST_Z = 499;

// Sorted by displayId for the list. Groups with the same displayId keep their order from the
// master data.
std::vector<const master::PvpEnemyGroup*> rivalGroups() {
    std::vector<const master::PvpEnemyGroup*> groups;
    for (const auto& group : rules().getPvpEnemyGroups()) groups.push_back(&group);
    std::stable_sort(groups.begin(), groups.end(), [](auto* a, auto* b) { return a->displayId < b->displayId; });
    return groups;
}

}  // namespace

// Only checks and spends nothing. With a price of 1 it fails at 0 points, and the player has then
// already been told, so the caller can simply stop.
bool checkArenaPoints(const std::string& question) {
    if (parameter::EnergyHelper::getCurrentSecondEnegry() >= POINTS_PER_FIGHT) return true;
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "투기장 포인트가 부족합니다.\n" + question,
                              PopupFrame::closing([] { openShop(master::ShopType::ENERGY); }));
    return false;
}

PvpArena* createRivalList() {
    PvpArena* const list = PvpArena::create();
    if (!list) return nullptr;
    list->setLocalZOrder(RIVAL_LIST_Z);
    list->setRivalList(rivalGroups());
    return list;
}

EnemySlots createRivals(const master::PvpEnemyGroup& group, int strength) {
    auto rows = rules().getPvpEnemyPtrList(group.pvpEnemyGroupId, strength);
    std::stable_sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return a->internalId < b->internalId; });
    EnemySlots rivals;
    // Slots follow internalId from 0. Six rows fill slots 0 to 3 and the last two are left out;
    // two rows give only slots 0 and 1, without null entries for the others.
    for (int slot = 0; slot < std::min(int(rows.size()), DECK_SIZE); ++slot) {
        rivals[slot] = std::make_shared<parameter::user::BattleCharacter>();
        rivals[slot]->setEnemy(rows[slot]);
    }
    return rivals;
}

void fillPreparation(BattlePreparation& preparation, const std::string& title, const std::string& enemyName,
                     const EnemySlots& enemies) {
    preparation.setTitle(title);
    preparation.setPlayerName(player().name);
    preparation.setEnemyName(enemyName);
    preparation.setEnergy(POINTS_PER_FIGHT);
    preparation.setBattleRestrictionType(master::BattleRestrictionType::UNIQUE_CHARACTER);
    // The slots are laid out first, then the player's deck and the enemies go into them.
    preparation.setupSlot(DECK_SIZE, DECK_SIZE, false, true, false, true);
    preparation.setPvpCharacterDeck(appData().getPvpAttackDeckIndex());
    for (const auto& [slot, enemy] : enemies) preparation.addEnemyCharacter(slot, enemy.get());
}

RefPtr<Records::Argument> createArgument(const std::string& title) {
    // `adopt` takes over the reference that `new` starts with instead of adding a second one,
    // which would keep the argument from being freed.
    auto argument = RefPtr<Records::Argument>::adopt(new Records::Argument);
    argument->battleType = BattleType::PVP;
    argument->title = title;
    argument->bgm = BGM;
    argument->drawTurnCount = TURNS_UNTIL_DRAW;
    return argument;
}

void applyLeagueRules(Records::Argument& argument) {
    argument.winAction = scene::Battle::getCharacterHighlightWinAction(0);

    const auto numbers =
        StringUtil::splitToInt(rules().getConfigValue(master::Config::Type::CHAMPIONSHIP_BATTLE).asString(), ',');
    // A text such as "30,50" gives {30, 50}. With fewer than two numbers aiParam keeps its value,
    // and numbers after the second are ignored.
    if (numbers.size() >= 2) argument.aiParam = {numbers[0], numbers[1]};

    std::vector<const master::PvpElapsedTurnEffect*> steps;
    // The term is checked here, while the fight is being set up, not again on each turn. If no
    // step is in force, extraRuleFunc is left alone.
    for (const auto& step : rules().getPvpElapsedTurnEffects())
        if (UnixTime::getInstance()->isValidTerm(step.startDatetime, step.endDatetime)) steps.push_back(&step);
    if (!steps.empty()) argument.extraRuleFunc = scene::Battle::getDefaultExtraRuleFunc(steps);
}

void addWave(Records::Argument& argument, const std::string& background, const Records::Entries& enemies,
             const std::vector<Records::Reward>& drops) {
    Records::Wave& wave = argument.waveList.emplace_back();
    wave.background = background;
    wave.enemies = enemies;
    // The entries are shared pointers, so a reward is written to the caller's fighters too, and
    // the same entries should not serve two waves with different drops. With three drops for two
    // enemies the third is dropped; with fewer drops the later enemies keep the reward they had.
    for (size_t i = 0; i < std::min(drops.size(), wave.enemies.size()); ++i) wave.enemies[i]->reward = drops[i];
}

// Neither list may hold a null, because entriesOf dereferences each pointer to copy the fighter.
void addFighters(Records::Argument& argument, const std::vector<parameter::user::BattleCharacter*>& party,
                 const std::vector<parameter::user::BattleCharacter*>& enemies, const std::vector<Records::Reward>& drops) {
    argument.party.members = entriesOf(party);
    addWave(argument, BACKGROUND, entriesOf(enemies), drops);
}

Records::Argument::NodeHook createDrawQuestion(const std::string& consequence) {
    // The text is captured by value, since the hook runs long after the caller's string may be
    // gone.
    return [consequence](scene::Battle* battle) {
        // The fight waits, or the answer might come when it is over.
        battle->pauseGame(true);
        // Yes retires from the battle, no lets it go on. Both check that the battle still exists
        // when the answer comes.
        PopupUtil::showYesNoPopup("확인", "무승부로 종료합니다.\n종료합니까?\n" + consequence,
                                  PopupFrame::closing(whileAlive(battle, [battle] { battle->retire(true); })), nullptr,
                                  whileAlive(battle, [battle] { battle->pauseGame(false); }));
        // The popup is shown by PopupUtil itself; the empty node only satisfies the hook, which
        // has to return one.
        return SceneNode::create();
    };
}

}  // namespace talvek::parts::pvp

#include "app/parts/pvp/PvpBattleSetup.h"

#include "app/parameter/EnergyHelper.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/OpenShop.h"
#include "app/scene/Battle.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"

namespace talvek::parts::pvp {

namespace master = parameter::master;
using Records = scene::BattleRecords;

namespace {

constexpr auto BGM = "sound/bgm/bgm_bt_pvp_01";
constexpr int TURNS_UNTIL_DRAW = 150;

Records::Entries entriesOf(const std::vector<parameter::user::BattleCharacter*>& fighters) {
    Records::Entries entries;
    for (const auto* const fighter : fighters) entries.push_back(std::make_shared<Records::EntryCharacter>(*fighter));
    return entries;
}

}  // namespace

bool checkArenaPoints() {
    if (parameter::EnergyHelper::getCurrentSecondEnegry() >= POINTS_PER_FIGHT) return true;
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "투기장 포인트가 부족합니다.\n상점으로 이동하시겠습니까?",
                              PopupFrame::closing([] { openShop(master::ShopType::ENERGY); }));
    return false;
}

RefPtr<Records::Argument> createArgument(const std::string& title) {
    auto argument = RefPtr<Records::Argument>::adopt(new Records::Argument);
    argument->battleType = BattleType::PVP;
    argument->title = title;
    argument->bgm = BGM;
    argument->drawTurnCount = TURNS_UNTIL_DRAW;
    return argument;
}

void applyLeagueRules(Records::Argument& argument) {
    const master::Data& tables = *master::Data::getInstance();
    argument.winAction = scene::Battle::getCharacterHighlightWinAction(0);

    const auto numbers = StringUtil::splitToInt(tables.getConfigValue(master::Config::Type::CHAMPIONSHIP_BATTLE).asString(), ',');
    if (numbers.size() >= 2) argument.aiParam = {numbers[0], numbers[1]};

    std::vector<const master::PvpElapsedTurnEffect*> steps;
    for (const auto& step : tables.getPvpElapsedTurnEffects())
        if (UnixTime::getInstance()->isValidTerm(step.startDatetime, step.endDatetime)) steps.push_back(&step);
    if (!steps.empty()) argument.extraRuleFunc = scene::Battle::getDefaultExtraRuleFunc(steps);
}

void addFighters(Records::Argument& argument, const std::vector<parameter::user::BattleCharacter*>& party,
                 const std::vector<parameter::user::BattleCharacter*>& enemies, const std::vector<Records::Reward>& drops) {
    argument.party.members = entriesOf(party);
    Records::Wave& wave = argument.waveList.emplace_back();
    wave.background = BACKGROUND;
    wave.enemies = entriesOf(enemies);
    for (size_t i = 0; i < std::min(drops.size(), wave.enemies.size()); ++i) wave.enemies[i]->reward = drops[i];
}

Records::Argument::NodeHook createDrawQuestion(const std::string& consequence) {
    return [consequence](scene::Battle* battle) {
        // The fight waits, or the answer might come when it is over.
        battle->pauseGame(true);
        PopupUtil::showYesNoPopup("확인", "무승부로 종료합니다.\n종료합니까?\n" + consequence,
                                  PopupFrame::closing(whileAlive(battle, [battle] { battle->retire(true); })), nullptr,
                                  whileAlive(battle, [battle] { battle->pauseGame(false); }));
        return SceneNode::create();
    };
}

}  // namespace talvek::parts::pvp

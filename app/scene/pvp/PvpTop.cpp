/*
 * Runs the arena's top screen. init builds the layout, buttons, camera and headers; onEnter then
 * chooses between the tutorial, the rival list and the plain top, and updateUserInfo fetches the
 * player's standing. _screenType tells which sub-screen is open, and updateVisible stores it and
 * derives from it what is seen of chat, headers and layout. Entry, the request and some of the
 * buttons first ask isAggregateTime, which also puts up the notice that leads home.
 */
#include "app/scene/pvp/PvpTop.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/home/HomeHeader.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/pvp/PvpArena.h"
#include "app/parts/pvp/PvpBattleLog.h"
#include "app/parts/pvp/PvpBattleSetup.h"
#include "app/parts/pvp/PvpDefenseDeck.h"
#include "app/parts/pvp/PvpEmblem.h"
#include "app/parts/pvp/PvpRanking.h"
#include "app/parts/pvp/PvpWeeklyAward.h"
#include "app/parts/shop/OpenShop.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/championship/ChampionshipTopArgument.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/pvp/ArenaScenery.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "lib/cc/Members.h"

namespace talvek::scene {

using parameter::user::Pvp;

namespace {

constexpr auto KEY_SHOP_BADGE = "DISPLAYED_PVP_SHOP_BADGE";

void goHome() { changeToHome(HomeType::BATTLE, Manager::REPLACE); }

void goToChampionship() {
    auto* const argument = createArgument<ChampionshipTopArgument>();
    argument->returnType = ChampionshipTopArgument::TO_ARENA;
    Manager::getInstance()->changeScene("ChampionshipTop", argument);
}

// A popup that can't be created is passed over without a word.
template <class Popup>
void openPopup() {
    if (Popup* const popup = Popup::create()) popup->open();
}

}  // namespace

PvpTop::PvpTop() = default;
PvpTop::~PvpTop() = default;

// --- Building.

bool PvpTop::init() {
    if (!Base::init()) return false;
    activate3dLayer(arena::FIELD_OF_VIEW, arena::FAR_PLANE);
    _layout = BuilderNode::createFromFile("ccbi/scene/pvp/ScenePvpTop.ccbi");
    if (!_layout) return false;
    addChild(_layout);
    setContentSize(Engine::getInstance()->visibleSize());
    setupButtons();
    // Starts hidden; updateVisible or showUserInfo brings it up.
    _layout->setVisible(false);
    setBackGround();
    addHeaders();
    return true;
}

void PvpTop::setupButtons() {
    _layout->setHandler("battleBtn", [this] { clickedUserBattleBtn(); });
    _layout->setHandler("arenaBtn", [this] { clickedTrainingBattleBtn(); });
    _layout->setHandler("weeklyRewardBtn", [this] { clickedShowWeeklyRewardBtn(); });
    _layout->setHandler("battleLogBtn", [this] { clickedShowBattleLogBtn(); });
    _layout->setHandler("rankingBtn", [this] { clickedShowRankingBtn(); });
    _layout->setHandler("editDefenseDeckBtn", [this] { clickedDefenseDeckBtn(); });
    _layout->getVariableAs<parts::ButtonReturn*>("_closeButton")->returnCallback = [] { goHome(); };

    _layout->setHandler("_championshipButton", goToChampionship);
    showMembers(_layout, parameter::EventManager::getInstance()->getActiveChampionship() != nullptr, {"_championshipButton"});

    // The badge shows until the shop has been opened once from here. The flag is kept in the
    // user's store, so the badge stays away on later visits too.
    _layout->setHandler("_btnShop", [this] {
        parts::openShop(parameter::master::ShopType::PVP);
        AppData::getUserKVS()->setBoolForKey(KEY_SHOP_BADGE, true);
        showMembers(_layout, false, {"_btnShopBadge"});
    });
    showMembers(_layout, !AppData::getUserKVS()->getBoolForKey(KEY_SHOP_BADGE, false), {"_btnShopBadge"});
}

void PvpTop::setBackGround() {
    setBackgroundModel(parts::pvp::BACKGROUND);
    arena::flyIn(*this);
}

void PvpTop::addHeaders() {
    _homeHeader = parts::HomeHeader::create();
    addChild(_homeHeader);
    _energyHeader = arena::addEnergyHeader(*this);
}

void PvpTop::onEnter() {
    Base::onEnter();
    arena::playMusic();
    parts::Chat::getInstance()->show();
    arena::trimHeader(*_homeHeader);
    // What stands above is done on each entry. The rest is only for a scene that shows no
    // sub-screen yet, so coming back doesn't throw the player out of one.
    if (_screenType != ScreenType::None) return;

    _energyHeader->setVisible(false);
    showMembers(_layout, Pvp::canBattleRival(), {"_pvpRewardBadge"});
    TutorialManager& tutorial = *TutorialManager::getInstance();
    if (!tutorial.isEndedPvpBattleTutorial()) {
        // A mask means that the tutorial is already running, so it isn't started again. Otherwise
        // an unknown state begins with the novel, and any other state goes on from where it stood.
        if (_tutorialMask || isAggregateTime()) return;
        if (tutorial._pvpBattleTutorialState == TutorialManager::PVP_UNKNOWN) return runTutorialNovel();
        return goOnWithTutorial();
    }
    const Argument* const argument = getArgument<Argument>();
    if (argument && argument->openRivalList) clickedTrainingBattleBtn();
    updateUserInfo();
    // Top is set only if the argument has not led to a rival list, which it would otherwise
    // replace.
    if (!_rivalList) updateVisible(ScreenType::Top);
}

// --- What is shown.

void PvpTop::updateVisible(ScreenType type) {
    _screenType = type;
    if (type == ScreenType::None) return;
    const bool isBrowsing = type == ScreenType::Top || type == ScreenType::RivalList;
    parts::Chat::getInstance()->setVisible(isBrowsing);
    if (type == ScreenType::LeaguePreparation) return;
    _homeHeader->setVisible(isBrowsing);
    _energyHeader->setVisible(!isBrowsing);
    if (type != ScreenType::RivalPreparation) _layout->setVisible(type == ScreenType::Top);
    if (type == ScreenType::RivalList && _rivalList) _rivalList->setVisible(true);
}

// One request at a time: _requesting turns further calls away until the answer has come. Both
// callbacks are dropped if the scene has gone, and a request that is given up leads home.
void PvpTop::updateUserInfo() {
    if (_requesting || isAggregateTime()) return;
    auto* const request = api::PvpTop::create();
    request->_onGivenUp = whileAlive(this, [] { goHome(); });
    request->request(whileAlive(this, [this] {
        _requesting = false;
        showUserInfo();
        if (_tutorialMask && TutorialManager::getInstance()->_pvpBattleTutorialState == TutorialManager::PVP_UNKNOWN)
            introduceArena();
    }));
    _requesting = true;
    updateVisible(_screenType);
}

void PvpTop::showUserInfo() {
    const parameter::user::UserState& state = player().state;
    _layout->setLabelText("rateLabel", state.getPvpRateString());
    _layout->setLabelText("rankLabel", state.getPvpRankString());
    showMembers(_layout, Pvp::canBattleRival(), {"_gemBadge"});
    // With a rate of 1420 and a next title from 1500 the label tells 80. The next title also
    // depends on rank, so the rate may already be past its minimum; max then gives 0. Without a
    // next title the label keeps its text.
    if (const auto* const next = rules().findPvpTitleNext(state.pvpRate, state.pvpRank))
        _layout->setLabelText("nextPtLabel", "다음 랭크까지%d", std::max(0, next->pvpRateMin - state.pvpRate));
    setPvpTitleInfo(rules().findPvpTitleCurrent(state.pvpRate, state.pvpRank));
    // The answer may come while a sub-screen is open, and the layout must not appear behind it.
    if (_screenType == ScreenType::None || _screenType == ScreenType::Top) _layout->setVisible(true);
}

// Without a title or its emblem the old emblem stays. Otherwise the parent is emptied first, so
// that repeated calls don't pile emblems up.
void PvpTop::setPvpTitleInfo(const parameter::master::PvpTitle* title) {
    auto* const emblem = title ? parts::PvpEmblem::createFromFile(title->pvpTitleCcbiPathL.c_str()) : nullptr;
    if (!emblem) return;
    SceneNode* const parent = _layout->getVariable("_nodeEmblemParent");
    parent->removeAllChildren();
    parent->addChild(emblem);
    emblem->setRarity(title->starCount);
    showMembers(_layout, title->pvpRankMin > 1, {"_nextBg"});
}

// Not a plain question: when it answers true it has already put up the popup, so the caller need
// only stop. During the tutorial it is false whatever the time.
bool PvpTop::isAggregateTime() {
    if (_tutorialMask || Pvp::getRemainingTimeUntilReopening() <= 0) return false;
    parts::PopupUtil::showTextPopup(
        "집계 중", "지금 랭킹 집계 중입니다.", [] { goHome(); }, this);
    return true;
}

// --- Buttons.

void PvpTop::clickedShowWeeklyRewardBtn() { openPopup<parts::PvpWeeklyAward>(); }

void PvpTop::clickedShowBattleLogBtn() {
    if (!isAggregateTime()) openPopup<parts::PvpBattleLog>();
}

void PvpTop::clickedShowRankingBtn() {
    if (!isAggregateTime()) openPopup<parts::PvpRanking>();
}

// The callbacks tie the editor to _screenType: entering sets DefenseDeck, a decision closes the
// editor, and closing brings Top back. _enteredCallback is set before setup() and addChild, so
// that it is in place when the editor enters.
void PvpTop::clickedDefenseDeckBtn() {
    auto* const editor = parts::PvpDefenseDeck::create();
    if (!editor) return;
    editor->_enteredCallback = [this] { updateVisible(ScreenType::DefenseDeck); };
    if (!TutorialManager::getInstance()->isEndedPvpDefenseDeckTutorial()) explainDefense();
    editor->setup();
    editor->_decidedCallback = [editor](const auto&) { editor->close(); };
    editor->_closedCallback = [this] { updateVisible(ScreenType::Top); };
    addChild(editor);
}

}  // namespace talvek::scene

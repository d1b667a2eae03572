/*
 * Leads the player through a visit to the championship, from the check that one is active to the
 * way out. The first entry plays the story if it is unread and otherwise builds the view, whose
 * panel stays hidden until the server's standing arrives. The standing then sets off a chain: the
 * guide if the story was just read, the rank-up animation, and the reward popups, each starting
 * when the one before has finished. The gacha, the defence editor and the ranking replace the
 * panel through cover() and give it back through uncover(). _championshipTop also serves as the
 * sign that the view exists.
 */
#include "app/scene/championship/ChampionshipTop.h"

#include <algorithm>

#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/championship/ChampionshipDefenseDeckEdit.h"
#include "app/parts/championship/ChampionshipGacha.h"
#include "app/parts/championship/ChampionshipRanking.h"
#include "app/parts/championship/ChampionshipRankupAnimation.h"
#include "app/parts/championship/ChampionshipRewardList.h"
#include "app/parts/championship/ChampionshipTop.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/home/HomeHeader.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/pvp/ArenaScenery.h"
#include "engine/base/Text.h"
#include "lib/cc/OneByOne.h"

namespace talvek::scene {

using parameter::EventManager;
using parts::PopupFrame;

namespace {

constexpr auto HOW_TO_TITLE = "이용 방법";

}  // namespace

// --- The visit.

bool ChampionshipTop::init() {
    if (!Base::init()) return false;
    activate3dLayer(arena::FIELD_OF_VIEW, arena::FAR_PLANE);
    return true;
}

void ChampionshipTop::onEnter() {
    Base::onEnter();
    arena::playMusic();
    // The view is still there after a return from another scene, so nothing is requested or built
    // again. Only the chat is set to match, hidden while the battle preparation is open.
    if (_championshipTop) {
        if (_battlePreparation) parts::Chat::getInstance()->setVisible(!_battlePreparation->isVisible());
        return;
    }

    _championshipInfo = EventManager::getInstance()->getActiveChampionship();
    if (!_championshipInfo) return parts::showChampionshipClosed([this] { changeScene(); });
    _event = _championshipInfo->event;
    // After the story the scene enters again with no panel yet, so it passes through here a second
    // time and then builds the view.
    _championshipInfo->alreadyReadNovelFlag ? createView() : playStory();
}

void ChampionshipTop::onEnterTransitionDidFinish() {
    Base::onEnterTransitionDidFinish();
    // Hides the chat once more when the transition is over, for a return with the battle
    // preparation still open.
    if (_battlePreparation && _battlePreparation->isVisible()) parts::Chat::getInstance()->setVisible(false);
}

void ChampionshipTop::playStory() {
    auto* const story = createArgument<NovelArgument>();
    story->title = _event->eventTitle;
    story->scriptPath = format("script/event/championship/%d.lua", _event->eventId);
    story->finishCallback = whileAlive(this, [this] {
        // The flag must be set before the scene returns, because onEnter() reads it to choose
        // between the story and the view.
        EventManager::getInstance()->setAlreadyReadChampionshipNovelFlag(true);
        _isNovelJustRead = true;
        Manager::getInstance()->returnScene();
    });
    Manager::getInstance()->pushScene("Novel", story);
}

void ChampionshipTop::createView() {
    // The panel has to exist before the request is made, since showStanding() writes straight into
    // it.
    addPanel();
    requestTop();

    const auto* const rank = rules().findPvpEventRank(_event->eventId, _championshipInfo->battlePoint);
    // Points that match no rank get the general background.
    setBackgroundModel(rank ? rank->bgFilePath : parts::pvp::BACKGROUND);
    arena::flyIn(*this);

    addChild(_header = parts::HomeHeader::create());
    arena::trimHeader(*_header);
    _header->setVisible(false);
    _energyHeader = arena::addEnergyHeader(*this);
    _energyHeader->setVisible(false);
}

void ChampionshipTop::addPanel() {
    _championshipTop = parts::ChampionshipTop::create();
    _championshipTop->onBattle = [this] {
        if (parts::pvp::checkArenaPoints()) requestBattleMatching(false);
    };
    _championshipTop->onArena = [this] { openArena(); };
    _championshipTop->onGacha = [this] { openGacha(); };
    _championshipTop->onEditDefense = [this] { openDefenseEditor(); };
    _championshipTop->onReturn = [this] { changeScene(); };
    _championshipTop->onRank = [this] { openRanking(); };
    _championshipTop->onReward = [this] { showRankingRewardPopup(); };
    _championshipTop->onInfo = [this] { openHowtoPopup(); };
    // showStanding() reveals the panel once it has real values to show.
    _championshipTop->setVisible(false);
    addChild(_championshipTop);
}

// Without the answer nothing is shown, not even the return button: who gives up leaves.
void ChampionshipTop::requestTop() {
    auto* const request = api::PvpEventTop::create();
    request->onStanding(_event->eventId, whileAlive(this, [this](const auto& standing) { showStanding(standing); }));
    request->_onGivenUp = whileAlive(this, [this] { changeScene(); });
    // The last argument tells whether the first defence deck is still empty. front() requires
    // defenseDecks to have at least one entry.
    request->request(_event->eventId, _championshipInfo->defenseDecks.front().empty());
}

void ChampionshipTop::showStanding(const api::PvpEventTop::Standing& standing) {
    _winningStreakCount = standing.winningStreakCount;
    _championshipTop->setRank(standing.rank);
    _championshipTop->setPoint(_event->eventId, standing.battlePoint);
    _championshipTop->setConsecutiveVictorysCount(_event->eventId, standing.winningStreakCount, standing.bonusEndTime);
    _championshipTop->setTicket(standing.ticketCount, standing.ticketItemId);
    _championshipTop->setPeriod(_event->eventStartDatetime, _event->eventEndDatetime);
    _championshipTop->setEndPeriod(_event->publishEndDatetime);
    _championshipTop->setVisible(true);

    const std::string guide = rules().getConfigValue(parameter::master::Config::Type::CHAMPIONSHIP_HOW_TO_USE).asString();
    // The exchange comes first in the condition, so the mark is used up even when no guide is
    // configured. A later standing then goes straight to the rank-ups.
    if (!std::exchange(_isNovelJustRead, false) || guide.empty()) return presentRankUps(standing.rankUps);
    auto* const page =
        parts::PopupWebview::createWithPath(guide, HOW_TO_TITLE, PopupFrame::PopupType::Large, PopupFrame::ButtonNum::Close);
    // The list is copied into the callback, since the standing is only a reference and may be gone
    // by the time the player closes the page.
    page->setCloseCallback(whileAlive(this, [this, rankUps = standing.rankUps] { presentRankUps(rankUps); }));
    page->open(this);
}

// The higher a rank, the smaller its id.
void ChampionshipTop::presentRankUps(const std::vector<api::PvpEventTop::RankUp>& rankUps) {
    // An empty range would leave minmax_element() without an element to point at.
    if (rankUps.empty()) return;
    std::vector<int64_t> rewardGroupIds;
    for (const auto& rankUp : rankUps) rewardGroupIds.push_back(rankUp.rewardGroupId);
    const auto [highest, lowest] =
        std::minmax_element(rankUps.begin(), rankUps.end(), [](const auto& a, const auto& b) { return a.rankId < b.rankId; });
    _isRankByDefense = highest->isByDefense;
    // The starting rank is taken to be one below the lowest one gained. Gained ids 7, 6 and 5 make
    // the animation go from 8 to 5, and a single 5 makes it go from 6 to 5.
    runRankupAnimation(lowest->rankId + 1, highest->rankId, rewardGroupIds);
}

void ChampionshipTop::runRankupAnimation(int beforeRankId, int afterRankId, const std::vector<int64_t>& rewardGroupIds) {
    // presentRankUps() cannot cause this, as its starting id is at least one larger than the final
    // one; the check matters to other callers.
    if (beforeRankId == afterRankId) return;
    auto* const animation = parts::ChampionshipRankupAnimation::create();
    animation->setPvpRank(rules().findPvpEventRankByRankId(_event->eventId, beforeRankId),
                          rules().findPvpEventRankByRankId(_event->eventId, afterRankId));
    // The rewards wait for the animation's end. The ids are captured by value because the
    // parameter is a reference.
    animation->onFinished = [this, rewardGroupIds] { openRewardPopup(rewardGroupIds); };
    addChild(animation);
}

// Queues one popup per reward group, in the order given, and each calls done to let the next one
// open. The message about a successful defence comes last, and not at all when there are no reward
// groups.
void ChampionshipTop::openRewardPopup(std::vector<int64_t> rewardGroupIds) {
    if (rewardGroupIds.empty()) return;
    OneByOne* const steps = OneByOne::create(this);
    for (const int64_t id : rewardGroupIds) steps->add([id](const OneByOne::Done& done) { parts::showRankUpReward(id, done); });
    if (!_isRankByDefense) return;
    steps->add([](const OneByOne::Done& done) {
        parts::PopupUtil::showTextPopup("확인", "방어에 성공해\n랭크 업이 되었습니다.", done);
    });
}

void ChampionshipTop::changeScene() {
    const Argument* const argument = getArgument<Argument>();
    // A visit without an argument ends at home. A return type other than the two handled here
    // leaves the scene as it is.
    const int returnType = argument ? argument->returnType : Argument::TO_HOME;
    if (returnType == Argument::TO_ARENA) return Manager::getInstance()->changeScene("PvpTop");
    if (returnType != Argument::TO_HOME) return;
    changeToHome(HomeType::BATTLE);
}

// --- Screens that take the panel's place.

void ChampionshipTop::cover(SceneNode* screen) {
    _championshipTop->setVisible(false);
    addChild(screen);
}

// Undoes cover(). The screen may be destroyed by this, so whatever is needed from it has to be
// read before the call.
void ChampionshipTop::uncover(SceneNode* screen) {
    _championshipTop->setVisible(true);
    screen->removeFromParent();
}

void ChampionshipTop::openGacha() {
    auto* const gacha = parts::ChampionshipGacha::createWithEventId(_event->eventId);
    gacha->onClose = [this, gacha] {
        // Draws may have used up tickets, so the panel takes the new count from the gacha while
        // that still exists. Without a price item the old count stays.
        if (const auto* const tickets = gacha->priceItem()) _championshipTop->setTicket(tickets->count, tickets->master->itemId);
        _championshipTop->updateGiftCount();
        uncover(gacha);
    };
    cover(gacha);
}

void ChampionshipTop::openDefenseEditor() {
    // The championship can end while the panel is open, so this is checked anew before the editor
    // appears.
    if (!EventManager::getInstance()->getActiveChampionship()) return parts::showChampionshipClosed();
    auto* const editor = parts::ChampionshipDefenseDeckEdit::create();
    editor->setDefenseDeck(parts::championship::toShown(_championshipInfo->defenseDecks));
    editor->onClose = [this, editor] { uncover(editor); };
    // Sends the decks and closes the editor only when the update has succeeded.
    editor->onDecide = [this, editor](auto&&...) {
        auto* const request = api::PvpEventDeckUpdate::create();
        // The ids are taken when the request is made, so they are the decks that were sent even if
        // the editor has changed since. Storing them does not depend on the editor; only the
        // closing is tied to its life.
        request->_onSuccess = [ids = editor->getDeckIds(),
                               close = whileAlive(editor, [this, editor] { uncover(editor); })](auto&&...) {
            EventManager::getInstance()->setChampionshipDefenseDeck(ids);
            close();
        };
        request->request(_event->eventId, editor->getDecks());
    };
    cover(editor);
}

void ChampionshipTop::openRanking() {
    auto* const ranking = parts::ChampionshipRanking::create();
    ranking->event = _event;
    ranking->setUser(player().name, player().auth.userId, player().state.level);
    ranking->setBattlePoint(_championshipInfo->battlePoint);
    ranking->setRank(_championshipInfo->rank);
    ranking->setProduceCharacter(player().getProduceLeader());
    ranking->onClose = [this, ranking] { uncover(ranking); };
    cover(ranking);
}

void ChampionshipTop::showRankingRewardPopup() {
    auto* const popup = parts::ChampionshipRewardList::create(_event->eventId, _championshipInfo->rank);
    // The popup is not a child placed by cover(), so closing it only has to bring the panel back.
    popup->setCloseCallback([this] { _championshipTop->setVisible(true); });
    _championshipTop->setVisible(false);
    popup->open(this);
}

void ChampionshipTop::openHowtoPopup() {
    // Opens above the panel, which stays visible, so no close callback is needed to restore it.
    parts::PopupWebview::createWithPath("assets/html/event/championship/help_top.html", HOW_TO_TITLE,
                                        PopupFrame::PopupType::WideIconTitleEvent, PopupFrame::ButtonNum::One)
        ->open(this);
}

}  // namespace talvek::scene

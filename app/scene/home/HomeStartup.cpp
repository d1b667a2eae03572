/*
 * Leads the player through the popups that meet him at home, one step at a time. init sends the
 * requests and queues the steps; each step gets a `done` that moves the sequence on, and calls it
 * straight away when it has nothing to show. The announcement needs no answer and covers the
 * waiting time, then awaitAnswers holds the sequence until _info is filled and the follow list is
 * settled. News from the server is struck off only when its popup closes.
 */
#include "app/scene/home/HomeStartup.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/home/ApiHome.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Goods.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/Loading.h"
#include "app/parts/championship/PopupChampionshipFinalResult.h"
#include "app/parts/friend/PopupHelpReward.h"
#include "app/parts/guild/PopupJoinedGuild.h"
#include "app/parts/home/HomeHeader.h"
#include "app/parts/home/HomeMission.h"
#include "app/parts/home/HomePurchase.h"
#include "app/parts/mission/LoginBonusController.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/pvp/PopupPvpReward.h"
#include "app/parts/shop/PopupPurchaseConfirm.h"
#include "app/parts/shop/ShopHelper.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/Home.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/draw/Sprite.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::scene {

namespace {

using parameter::master::Goods;
using parameter::user::HomePopup;
using parts::PopupFrame;
using ButtonNum = PopupFrame::ButtonNum;
using ButtonSprite = PopupFrame::ButtonSprite;
using ButtonType = PopupFrame::ButtonType;
using PopupType = PopupFrame::PopupType;

constexpr auto ANNOUNCEMENT_PAGE = "assets/html/announce.html";
constexpr int ANNOUNCEMENT_Z = 65535;
// Names the scheduled wait, so that it can end itself.
constexpr auto KEY_AWAIT_ANSWERS = "HomeStartup::awaitAnswers";

constexpr int REMINDER_HOUR = 20, MAX_REMINDERS = 3;

constexpr auto GAME_FLOW_IMAGE = "2d/tutorial/popup_gameLoop.png";
constexpr float GAME_FLOW_LIFT = 5, ARROW_LIFT = 30;
constexpr int TRANSITION_TEXT_SIZE = 14;

PopupFrame* createPicturePopup(PopupType type, ButtonNum buttons, Sprite* picture, const std::string& title) {
    PopupFrame* const popup = PopupFrame::create(type, buttons, picture);
    popup->setTitle(title);
    return popup;
}

// Whoever leaves before the news is closed finds it at the next home.
std::function<void()> seen(api::HomeInfo::News news, const std::function<void()>& done) {
    // Struck off first, so that the news is gone before the sequence moves on.
    return [news, done] {
        api::HomeInfoGet::forget(news);
        done();
    };
}

// Used for pictures only, as web pages get the large frame anyway. A number outside the range from
// Small to MediumBanner falls back to Large instead of becoming an invalid enumerator.
PopupType frameOf(const HomePopup& entry) {
    const bool isKnown = entry.popupType >= int(PopupType::Small) && entry.popupType <= int(PopupType::MediumBanner);
    return isKnown ? PopupType(entry.popupType) : PopupType::Large;
}

// Its second button leads to another screen, and the popup then closes without telling.
PopupFrame* createHomePopup(const HomePopup& entry, const std::function<void()>& onTransition) {
    // Type 0 leads nowhere, so such a popup has just a button to close it.
    const ButtonNum buttons = entry.transitionType == 0 ? ButtonNum::One : ButtonNum::Two;
    // A path with ".html" anywhere in it opens as a web page; any other, such as "2d/a.png", is
    // loaded as a picture.
    PopupFrame* const popup =
        entry.contentsPath.find(".html") != std::string::npos
            ? parts::PopupWebview::createWithPath(entry.contentsPath, entry.title, PopupType::Large, buttons)
            : createPicturePopup(frameOf(entry), buttons, Sprite::create(entry.contentsPath), entry.title);
    popup->setLocalZOrder(layer::POPUP_TOP);
    popup->setButton(buttons == ButtonNum::One ? ButtonType::Center : ButtonType::Left, ButtonSprite::Close);
    if (buttons == ButtonNum::One) return popup;

    popup->setButton(ButtonType::Right, entry.buttonString, TRANSITION_TEXT_SIZE);
    // The entry is captured as a copy, because showHomePopup erases the original from the store
    // while the popup is still open.
    popup->setButtonCallback(ButtonType::Right, [entry, onTransition](PopupFrame* pressed) {
        parts::MissionHelper::transitionScene(entry.transitionType, StringUtil::splitToInt(entry.transitionValue, ','));
        // The callback set by show would queue the next home popup. Without it, onTransition alone
        // ends the step, and the popups that still wait are kept for a later home.
        pressed->setCloseCallback(nullptr);
        pressed->close();
        onTransition();
    });
    return popup;
}

// Asks for the birthday, then checks the payment, then buys. `done` follows whatever the outcome
// of the purchase, so a failed one doesn't hold up the sequence. The goods are copied, since the
// confirmation's close callback drops the set from the store.
void buySpecialSet(PopupFrame* confirmation, const Goods& goods, const std::function<void()>& done) {
    const auto buy = whileAlive(confirmation, [confirmation, goods, done] {
        confirmation->close();
        parts::buyInStore(goods, [done](bool) { done(); });
    });
    // The offer stays open beneath whatever asks or refuses, and the sequence waits for it.
    parts::withBirthday([price = goods.price, buy] { parts::checkPayment(price, buy); });
}

}  // namespace

// Both are defined here, where LoginBonusController is a complete type; the header only declares
// it, which is not enough to destroy the unique_ptr.
HomeStartup::HomeStartup() = default;
HomeStartup::~HomeStartup() = default;

bool HomeStartup::init(Home* home, InfoCallback onInfo) {
    if (!SceneNode::init()) return false;
    _home = home;
    setName("HomeStartup");
    setLocalZOrder(layer::POPUP);
    NodeUtil::createTouchGuard(this);

    if (!player().followListLoaded) {
        _isFollowListPending = true;
        auto* const request = api::GetFollowList::create();
        // Serves success and giving up alike: the home can do without the follow list, so its
        // failure must not block awaitAnswers.
        const auto settle = whileAlive(this, [this] { _isFollowListPending = false; });
        request->_onGivenUp = settle;
        request->request(settle);
    }
    // Has to be stored before the request goes out, as the answer calls it without a check.
    _onInfo = std::move(onInfo);
    requestInfo();

    using Self = HomeStartup;
    _steps = OneByOne::create(this);
    // awaitAnswers must stay ahead of the steps for the guild, the two rewards of contests and the
    // helpers, which all dereference _info unchecked.
    _steps->add(this, &Self::showAnnounce, &Self::awaitAnswers, &Self::tellEndedRun, &Self::showLoginBonuses,
                &Self::appealGoodsIfNeed, &Self::offerSpecialSet, &Self::showGuildNews, &Self::showPvpReward,
                &Self::showChampionshipReward, &Self::showHelperReward, &Self::explainGameFlow, &Self::showStoryMissions,
                &Self::showHomePopup);
    return true;
}

// There is no home without the answer, so it is asked for again whenever the player gives up.
void HomeStartup::requestInfo() {
    // Runs again for each new attempt, but not once the node has left the stage or the manager is
    // leaving the scene.
    _request = api::HomeInfoGet::create();
    _request->_onGivenUp = whileAlive(this, [this] {
        if (isOnStage() && !Manager::getInstance()->isLeaving()) requestInfo();
    });
    _request->request(whileAlive(this, [this](api::HomeInfo info) {
        // Cleared so that awaitAnswers has no request left to report on; _info is set before
        // _onInfo hands it out.
        _request = nullptr;
        _info = std::make_shared<const api::HomeInfo>(std::move(info));
        _onInfo(_info);
    }));
}

// Replaces the popup's close callback, so it suits popups whose closing has a consequence. Where
// only the buttons call `done`, as in appealGoodsIfNeed, the popup is opened directly.
void HomeStartup::show(PopupFrame* popup, const Callback& onClosed) {
    popup->setCloseCallback(onClosed);
    popup->open(_home);
}

// --- The steps.

void HomeStartup::showAnnounce(const Callback& done) {
    // The flag belongs to the class Home and not to this node, so a later home skips the
    // announcement as long as it stays set.
    if (std::exchange(Home::_informationShowed, true)) return done();
    auto* const popup = parts::PopupWebview::createWithPath(ANNOUNCEMENT_PAGE, "공지", PopupType::WideIconTitle, ButtonNum::One);
    popup->setLocalZOrder(ANNOUNCEMENT_Z);
    show(popup, done);
}

// Goes on at once if both answers are there, and otherwise shows the loading sign and polls. The
// failure of the home's request is reported only from here, so it doesn't disturb the
// announcement.
void HomeStartup::awaitAnswers(const Callback& done) {
    const auto isAnswered = [this] { return _info && !_isFollowListPending; };
    if (isAnswered()) return done();

    parts::Loading::show();
    const auto wait = [this, isAnswered, done](float) {
        if (isAnswered()) {
            parts::Loading::remove();
            done();
            // Comes last, since ending the schedule may free this closure and the `done` it holds.
            return unschedule(KEY_AWAIT_ANSWERS);
        }
        // _request is emptied before the report: the failure is told once, and a new request that
        // requestInfo stores in the course of it isn't overwritten. The polling goes on for that
        // one.
        if (_request && _request->hasFailure()) std::exchange(_request, nullptr)->reportFailure();
    };
    schedule(wait, KEY_AWAIT_ANSWERS);
}

// The mark is cleared only when the note is dismissed, so a player who leaves earlier is told at
// the next home.
void HomeStartup::tellEndedRun(const Callback& done) {
    if (!AppData::getUserKVS()->getBoolForKey(KEY_RUN_ENDED, false)) return done();
    const auto note = [done] {
        AppData::getUserKVS()->setBoolForKey(KEY_RUN_ENDED, false);
        done();
    };
    parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "진행 중이던 수행이 종료되었습니다.", note, _home);
}

void HomeStartup::showLoginBonuses(const Callback& done) {
    // Kept in a member because the controller has to outlive this call. The step doesn't check for
    // bonuses itself; it ends when the controller calls back.
    _loginBonusController = parts::LoginBonusController::create(_home, seen(api::HomeInfo::LOGIN_BONUS, done));
}

void HomeStartup::appealGoodsIfNeed(const Callback& done) {
    parts::dropUnpayableOffers();
    const Goods* const unread = appData().getUnreadTopPriorityAppealGoodsParam();
    if (!unread) return done();
    // Copied, because the pointer leads into the stores while the callbacks run later.
    const Goods goods = *unread;
    const auto onBuy = [goods, done](PopupFrame* confirmation) {
        parts::withBirthday(whileAlive(confirmation, [=] { parts::buyAppealGoods(confirmation, goods, done); }));
    };
    PopupFrame* const popup = parts::PopupPurchaseConfirm::StepUpPackageAtHome::create(goods, onBuy);
    if (!popup) return done();
    // Declining records the offer as shown, so that it no longer counts as unread. On the other
    // path buyAppealGoods receives `done`.
    popup->setButtonCallback(ButtonType::Left, [id = goods.goodsId, done](PopupFrame* pressed) {
        appData().recordShowedGoodsId(id);
        pressed->close();
        done();
    });
    popup->open(_home);
}

// A set that delivers day by day: offered again when it has run out, else the player is reminded of the days to come.
void HomeStartup::offerSpecialSet(const Callback& done) {
    const std::shared_ptr<Goods> goods = appData().getSpecialGoods();
    if (!goods) return done();
    const auto forget = [] { appData().dropSpecialGoods(); };
    if (goods->remainingCount >= 1) {
        // At most MAX_REMINDERS, and one fewer than the remaining count: 1 left gives 0, 3 give 2,
        // 10 give 3.
        parts::addSpecialSetSchedule(sentence("오늘 분의 %s을 받지 않았습니다", goods->name.c_str()), REMINDER_HOUR,
                                     std::min(goods->remainingCount - 1, MAX_REMINDERS));
        forget();
        return done();
    }
    // Unlike the other ways out, this one leaves the set in the store.
    if (!parts::isPayable(goods->price)) return done();

    // The captured shared_ptr keeps the set alive after `forget` has dropped it from the store.
    auto* const popup = parts::PopupPurchaseConfirm::SpecialSet::create(
        *goods, [goods, done](PopupFrame* confirmation) { buySpecialSet(confirmation, *goods, done); });
    if (!popup) return done();
    popup->setReBuyableState();
    popup->setButtonCallback(ButtonType::Left, [done](PopupFrame* pressed) {
        done();
        pressed->close();
    });
    // Closing only forgets the set; `done` comes from the left button or from the end of the
    // purchase.
    show(popup, forget);
}

// Having joined takes precedence: if both flags are set, only that popup appears, and closing it
// strikes off all the guild news.
void HomeStartup::showGuildNews(const Callback& done) {
    const Callback onClosed = seen(api::HomeInfo::GUILD, done);
    if (_info->hasJoinedGuild) return show(make<parts::PopupJoinedGuild>(), onClosed);
    if (!_info->hasLostGuild) return done();
    parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "길드 정보가 갱신되었습니다.", onClosed, _home);
}

void HomeStartup::showPvpReward(const Callback& done) {
    if (!_info->pvpReward) return done();
    auto* const popup = parts::PopupPvpReward::create();
    // The popup gets the address of a value inside _info, which this node keeps alive.
    popup->setPvpReward(&*_info->pvpReward);
    show(popup, seen(api::HomeInfo::PVP_REWARD, done));
}

void HomeStartup::showChampionshipReward(const Callback& done) {
    if (!_info->championshipReward) return done();
    auto* const popup = make<parts::PopupChampionshipFinalResult>();
    popup->setReward(&*_info->championshipReward);
    show(popup, seen(api::HomeInfo::CHAMPIONSHIP_REWARD, done));
}

void HomeStartup::showHelperReward(const Callback& done) {
    if (!_info->helperReward) return done();
    const auto& reward = *_info->helperReward;
    auto* const popup = make<parts::PopupHelpReward>();
    // Two pairs, produce before battle, each with the rewards ahead of the helps; a swapped order
    // is easy to miss.
    popup->setParameter({reward.produceRewardCount, reward.produceHelpCount}, {reward.battleRewardCount, reward.battleHelpCount});
    show(popup, seen(api::HomeInfo::HELPER_REWARD, done));
}

// The flag is set by pointAtStoryMission and not here, so leaving with the picture still open
// brings it back next time.
void HomeStartup::explainGameFlow(const Callback& done) {
    if (AppData::getUserKVS()->getBoolForKey(TutorialManager::KEY_TUTORIAL_STORY_MISSION, false)) return done();
    Sprite* const picture = Sprite::create(GAME_FLOW_IMAGE);
    picture->setPositionY(GAME_FLOW_LIFT);
    PopupFrame* const popup = createPicturePopup(PopupType::Large, ButtonNum::One, picture, "게임의 흐름");
    popup->setButton(ButtonType::Center, ButtonSprite::Close);
    popup->setButtonColor(ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setButtonCallback(ButtonType::Center, whileAlive(this, [this, done](PopupFrame* pressed) {
                                 // The mask is up before the popup goes.
                                 pointAtStoryMission(done);
                                 pressed->close();
                             }));
    popup->open(_home);
    _home->focusPage(HomeType::PRODUCE);
}

// Points an arrow at the mission button and shows a line of text. Reading it hides the alert and
// then the text box, and only after that does the sequence go on and the mask disappear. The flag
// is set first, so leaving midway doesn't repeat the lesson.
void HomeStartup::pointAtStoryMission(const Callback& done) {
    AppData::getUserKVS()->setBoolForKey(TutorialManager::KEY_TUTORIAL_STORY_MISSION, true);
    auto* const mask = parts::TutorialMask::create();
    _home->addChild(mask, layer::POPUP);
    // The name must match the one in the header's layout, as the result is used without a check.
    const SceneNode* const button = _home->getHeader()->getStoryMissionNode()->getVariable("_nodeButtonMoveParent");
    mask->showArrow(button->getWorldPosition() + Vec2(0, ARROW_LIFT), parts::TutorialMask::DOWN, "");
    const auto leave = [mask, done] {
        done();
        mask->removeFromParent();
    };
    const auto onRead = [mask, leave] {
        mask->hideAlert();
        mask->hideTextBox(leave);
    };
    mask->showTextBox(std::string("초반은 이 미션에 따라 진행하자!"), onRead, 0);
}

// Those that a lesson held back, or that the home's own answer has ended.
void HomeStartup::showStoryMissions(const Callback& done) { parts::MissionHelper::openClearedStoryMissionPopup(done); }

// The step comes again for each one.
void HomeStartup::showHomePopup(const Callback& done) {
    // With two popups waiting, the step shows the first, queues itself, shows the second, queues
    // itself again, then finds the list empty and ends.
    const std::vector<HomePopup>& waiting = appData().getHomePopups();
    if (waiting.empty()) return done();
    PopupFrame* const popup = createHomePopup(waiting.front(), done);
    // Marked at once: a page that a failing request closes before it has opened must not come again and again.
    appData().saveMaxHomePopupId(waiting.front().homePopupId);
    appData().getHomePopups().erase(waiting.begin());
    // The new step is added before `done`, so that the sequence doesn't run out in between and
    // count as over.
    show(popup, whileAlive(this, [this, done] {
             _steps->add(this, &HomeStartup::showHomePopup);
             done();
         }));
}

}  // namespace talvek::scene

/*
 * Runs the page of a theme event. The event is handed over before the page enters the scene;
 * entering then either plays the opening story, or starts the music and asks the server for points
 * and received rewards. The answer is kept in members from which the badge, the labels and the
 * reward popup are filled. The popup reports each received reward back, so the page stays current
 * without asking again. Callbacks that may come after the page has gone are wrapped in whileAlive.
 */
#include "app/parts/event/ThemeEventTop.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/common/Badge.h"
#include "app/parts/event/ThemeEventRewardList.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/novel/PopupStory.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/LocalStorage.h"
#include "lib/Localized.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr auto KEY_QUEST_SEEN = "AppData::KEY_CHALLENGE_QUEST_LAST_EVENT_ID";
constexpr auto KEY_REWARD_SEEN = "AppData::KEY_CHALLENGE_REWARD_LAST_EVENT_ID";
constexpr int FIRST_MISSION_GROUP = 1;

// Only the start carries the year; the end is given as month, day and time.
std::string formatPeriod(const master::Event& event) {
    return dateAndTime("%Y/%m/%d  %H:%M", event.eventStartDatetime) + dateAndTime("  〜  %m/%d  %H:%M", event.eventEndDatetime);
}

}  // namespace

// The page is found by the event's id: event 12 opens assets/html/event/theme/12/howto.html. The
// popup is already open when it is returned.
PopupFrame* ThemeEventTop::showGuide(int eventId) {
    auto* const popup = PopupWebview::createWithPath(format("assets/html/event/theme/%d/howto.html", eventId), "이용 방법",
                                                     PopupFrame::PopupType::WideIconTitle, PopupFrame::ButtonNum::One);
    popup->layout()->setSpriteTexture("_bgSprite", "2d/battleCharacter/battle_character_bg_orange.png");
    popup->layout()->setSpriteTexture("_iconSprite", "2d/home/home_icon_event.png");
    popup->open();
    return popup;
}

// --- Set-up.

bool ThemeEventTop::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventTop.ccbi")) return false;
    // Handlers are attached to named members of the layout, so the layout has to be loaded first.
    setupHandler();
    blockTouchEvent();
    // No rewards are known yet, so this shows a count of zero; apply() counts again when the
    // server has answered.
    setBadgeNum();
    updateBadgeCount();
    updateNewBadge();
    return true;
}

void ThemeEventTop::setupHandler() {
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] { leave(); };
    // The comic button is a layout of its own, and the part that takes the tap is its inner
    // member.
    layout()->getVariableAs<BuilderNode*>("_comicButton")->setHandler("_btn", [this] { onTouchedComicButton(); });
    setHandler("_questButton", [this] { onTouchedQuestButton(); });
    setHandler("_rewardButton", [this] { onTouchedRewardButton(); });
    setHandler("_storyButton", [this] { onTouchedStoryButton(); });
    setHandler("_howToButton", [this] { onTouchedHowToButton(); });
    setHandler("_buttonMission", [this] { openMissions(); });
}

// Valid only after setThemeEvent, since it reads through the stored pointer.
int ThemeEventTop::getEventId() const { return _themeEvent->event->eventId; }

void ThemeEventTop::setThemeEvent(const master::ThemeEvent* themeEvent) {
    // Stored first, because getEventId and the show methods below read it.
    _themeEvent = themeEvent;
    _rewards = rules().getThemeEventRewardPtrList(getEventId());
    // Decided once, here, and not updated while the page stays open. The end itself counts as
    // over: with an end at 1000, the event runs at 999 and has ended at 1000. It must be set
    // before showPeriod, which chooses its text by it.
    _isEventEnded = UnixTime::getInstance()->getUnixTime() >= themeEvent->event->eventEndDatetime;
    showHeader();
    showPointIcon(layout()->getVariable("_itemIconNode"), themeEvent);
    showPeriod();
}

void ThemeEventTop::showHeader() {
    const std::vector<std::string>& paths = _themeEvent->headerImagePaths;
    if (paths.empty()) return;
    // The last picture is for players who have cleared the last area, the first for everybody
    // else. With a single path both are the same.
    const bool isCleared = parameter::QuestHelper::isLastAreaCleared(getEventId());
    _headerNode = BuilderNode::createFromFile((isCleared ? paths.back() : paths.front()).c_str());
    // The page works without a header; onStoryFinished checks the pointer for this reason.
    if (!_headerNode) return;
    _headerNode->setAnchor({0.5f, 0.5f});
    layout()->getVariable("_bgNode")->addChild(_headerNode);
}

void ThemeEventTop::showPeriod() {
    const master::Event& event = *_themeEvent->event;
    layout()->setLabelText("_eventPeriodLabel", _isEventEnded ? " 이벤트 기간이 종료되었습니다." : formatPeriod(event));
    // Shown for an ended event too, because rewards can be received until the publishing ends,
    // which is a separate time.
    layout()->setLabelText("_rewardPeriodLabel", dateAndTime("보상 수령기간  %m/%d  %H:%M  까지", event.publishEndDatetime));
}

// --- Entering.

void ThemeEventTop::onEnter() {
    BuilderPart::onEnter();
    // After the end neither the story nor the event's music is played; the page goes straight to
    // the server for the rewards.
    if (_isEventEnded) return requestEventThemeTop();
    parameter::EventManager* const events = parameter::EventManager::getInstance();
    // An event that is already active is left as it is, together with its state.
    if (!events->getActiveThemeEvent())
        events->setActiveThemeEventInfo(
            std::make_unique<parameter::ThemeEventInfo>(parameter::ThemeEventInfo{_themeEvent, false}));
    if (!events->isAlreadyReadThemeEventNovel()) return playStory();
    playMusic();
    requestEventThemeTop();
}

void ThemeEventTop::playMusic() const { Audio::getInstance()->playBGM(player().getThemeEventBgmPath(getEventId()), 0); }

void ThemeEventTop::playStory() {
    // Set before the scene changes. When the page enters again after the story, onEnter finds the
    // flag and goes on to the music and the request instead of starting the story once more.
    parameter::EventManager::getInstance()->setAlreadyReadThemeEventNovelFlag(true);
    // Makes leave() do nothing until the story has finished.
    _isReady = false;
    auto* const story = scene::createArgument<scene::NovelArgument>();
    story->scriptPath = _themeEvent->novelPath;
    story->title = _themeEvent->event->eventTitle;
    story->finishCallback = whileAlive(this, [this] { onStoryFinished(); });
    scene::Manager::getInstance()->pushScene("Novel", story);
}

// Coming back, the page plays its music and asks the server.
void ThemeEventTop::onStoryFinished() {
    if (_headerNode) _headerNode->runAnimation("in");
    // Must be set before the return, since the request made on coming back may be given up and
    // then calls leave(), which would otherwise be ignored.
    _isReady = true;
    player().readPrologueStory(getEventId());
    scene::Manager::getInstance()->returnScene();
}

// --- What the server tells.

void ThemeEventTop::requestEventThemeTop() {
    auto* const request = api::EventThemeTop::create();
    request->onTop(whileAlive(this, [this](const api::EventThemeTop::Answer& answer) { apply(answer); }));
    // The page would claim that he has no points.
    request->_onGivenUp = whileAlive(this, [this] { leave(); });
    request->request(getEventId());
}

void ThemeEventTop::apply(const api::EventThemeTop::Answer& answer) {
    _themeEventType = answer.themeEventType;
    _totalPoint = answer.totalPoint;
    // Added to the ids already known, so after a second request an id may stand there twice. This
    // does not matter, as the readers only ask whether an id occurs at all.
    _receivedRewardIds.insert(_receivedRewardIds.end(), answer.receivedRewardIds.begin(), answer.receivedRewardIds.end());
    // A filled title is what later tells the reward button that the event has challenges.
    if (answer.hasChallenges) {
        _challengeRewardTitle = answer.challengeTitle;
        _challengeRewards = answer.challengeRewards;
    }
    layout()->setLabelText("_pointLabel", "%d", _totalPoint);
    showMembers(layout(), _themeEventType == master::ThemeEvent::TYPE_COMIC, {"_comicButton"});
    setBadgeNum();
    updateNewBadge();
}

// Counts rewards that are reached but not received. With 250 points, rewards at 100, 200 and 300,
// and the first one received, the badge shows 1.
void ThemeEventTop::setBadgeNum() {
    const auto isClaimable = [this](const master::ThemeEventReward* reward) {
        return reward->conditionPoint <= _totalPoint &&
               std::count(_receivedRewardIds.begin(), _receivedRewardIds.end(), reward->displayId) == 0;
    };
    layout()->getVariableAs<Badge*>("_badge")->setString(int(std::count_if(_rewards.begin(), _rewards.end(), isClaimable)));
}

// The number comes from the shared app data, not from this page, so it is read again whenever the
// mission list calls back.
void ThemeEventTop::updateBadgeCount() {
    layout()->getVariableAs<Badge*>("_partsBadgeMission")->setString(appData()._missionBadgeCount);
}

void ThemeEventTop::updateNewBadge() { showMembers(layout(), false, {"_questNewBadge", "_rewardNewBadge"}); }

bool ThemeEventTop::noteSeen(const char* badge, const char* key) const {
    const bool isNew = layout()->getVariable(badge)->isVisible();
    if (isNew) AppData::getUserKVS()->setIntegerForKey(key, getEventId());
    return isNew;
}

// --- Buttons.

void ThemeEventTop::onTouchedQuestButton() {
    // The page can still be opened for its rewards after the end, but the quests are closed and
    // the player only gets a notice.
    if (_isEventEnded) {
        PopupUtil::showTextPopup(localized(Localized::CONFIRM), "이벤트는 종료되었습니다.");
        return;
    }
    noteSeen("_questNewBadge", KEY_QUEST_SEEN);
    auto* const argument = scene::createArgument<scene::QuestTopArgument>();
    argument->mapType = scene::QuestTopArgument::THEME_EVENT_MAP;
    argument->themeEvent = _themeEvent;
    scene::Manager::getInstance()->changeScene("QuestTop", argument);
}

void ThemeEventTop::onTouchedRewardButton() {
    const bool hasChallenges = !_challengeRewardTitle.empty();
    const bool isNew = hasChallenges && noteSeen("_rewardNewBadge", KEY_REWARD_SEEN);
    if (isNew) updateNewBadge();
    // Both popups are used through their common base, so everything below is the same for either.
    ThemeEventRewardListBase* list = nullptr;
    if (hasChallenges)
        list = make<ThemeEventRewardListChallenge>();
    else
        list = make<ThemeEventRewardList>();
    // The total goes first, because rows copy it when they are made.
    list->setTotalPoint(_totalPoint);
    list->setRewardList(_rewards, _receivedRewardIds, _challengeRewards, isNew);
    list->onReceivedReward(whileAlive(this, [this](const master::ThemeEventReward* reward) {
        // Remembered here so that the badge and the next popup know of it without another request.
        _receivedRewardIds.push_back(reward->displayId);
        setBadgeNum();
    }));
    // With an answer lost, the stored ids may be out of date, so the server is asked for them
    // again.
    list->onLoss(whileAlive(this, [this] { requestEventThemeTop(); }));
    list->setCloseCallback(whileAlive(this, [this] { setBadgeNum(); }));
    // Comes last: the variant with tabs builds its tables on opening, from the lists set above.
    list->open();
}

void ThemeEventTop::onTouchedStoryButton() { PopupStory::create()->open(_themeEvent->event); }

void ThemeEventTop::onTouchedHowToButton() { showGuide(getEventId()); }

void ThemeEventTop::onTouchedComicButton() {
    if (_themeEventType == master::ThemeEvent::TYPE_COMIC)
        scene::changeToHome(scene::HomeArgument::COMICS, scene::Manager::FADE_BLACK);
}

void ThemeEventTop::openMissions() {
    const auto groups = rules().getActiveBasicMissionGroupPtrList();
    // The last active group is chosen, so with groups 3 and 5 the list opens on 5. Without any,
    // group 1 is used.
    PopupMissionList::show(groups.empty() ? FIRST_MISSION_GROUP : groups.back()->basicMissionGroupId,
                           whileAlive(this, [this] { updateBadgeCount(); }));
}

// Serves both the return button and a request that was given up. The home music starts before the
// scene is replaced.
void ThemeEventTop::leave() {
    if (!_isReady) return;
    Audio::getInstance()->playBGM("sound/bgm/bgm_mypage_01", 0);
    scene::changeToHome(scene::HomeArgument::BATTLE, scene::Manager::REPLACE);
}

}  // namespace talvek::parts

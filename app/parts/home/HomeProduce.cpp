/*
 * Shows the courses that are open now as pages to swipe through, and puts a saved run in front of
 * them when there is one. `onPageShow` looks for the run first and builds the pages afterwards,
 * and `onExit` takes the pages down again. `_produceIds` runs parallel to the pages, so an index
 * in one is valid in the other, and it is empty while there is no scroll view. `_interruptionData`
 * marks a loaded run and decides what the main button does. The course last chosen is carried over
 * through the key-value store.
 */
#include "app/parts/home/HomeProduce.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/home/HomeProduceParts.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/PopupProduceRestart.h"
#include "app/parts/produce/ProduceInterruptionData.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/produce/ProduceHelper.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

using parameter::user::KEY_PRODUCE_ID;
using scene::TutorialManager;

namespace {

// The course to open when none has been stored, and after an outdated run has been dropped.
constexpr int FIRST_COURSE = 1;
// Lets `placeOf` find the place inside its holder. It only has to differ from the tags of the
// holder's other children.
constexpr int PLACE_TAG = 120943;
constexpr auto KEY_LEVEL_BADGE_DISPLAYED = "LV_BADGE_DISPLAYED";

// The dots are scaled as a whole, so their step is divided by the scale beforehand: 13 / 0.85 is
// about 15.3, which comes out as 13 on the screen.
constexpr float ICON_STEP = 13, ICON_SCALE = 0.85f;

bool isProduceTutorial() { return TutorialManager::getInstance()->isEqual(TutorialManager::GO_TO_PRODUCE); }

// The second call fills `thisRun`, from which `loadSavedRun` and `isRunOutdated` read afterwards.
// It is skipped when there is no file.
bool loadRun() { return thisRun::localSave().hasSaveDataFile() && thisRun::whole().loadFromSaveData(); }

// The course has been renewed since the run began, or is no more.
bool isRunOutdated() {
    const auto* const course = rules().findProduceByProduceId(thisRun::progress().produceId);
    // A run begun at 100 is outdated once its course starts at 200. One begun at the very start
    // still counts.
    return !course || thisRun::base()._startDatetime < course->startDatetime;
}

}  // namespace

HomeProduce::HomeProduce() = default;
HomeProduce::~HomeProduce() = default;

bool HomeProduce::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsHomeProduce.ccbi")) return false;
    const auto part = [this](const char* name) { return layout()->getVariableAs<BuilderNode*>(name); };
    _partsHomeProduceBtn = layout()->getVariableAs<HomeProduceBtn*>("_partsHomeProduceBtn");
    _partsHomeProduceBeginnerReward = layout()->getVariableAs<HomeProduceBeginnerReward*>("_partsHomeProduceBeginnerReward");
    _ccbNodeProduceCharacterListBtn = part("_ccbNodeProduceCharacterListBtn");

    _partsHomeProduceBtn->_tapCallback = [this] { onTappedProduceBtn(); };
    _ccbNodeProduceCharacterListBtn->setHandler("_buttonProduceCharacterList",
                                                [] { scene::Manager::getInstance()->pushScene("ProduceCharacterList"); });
    part("_ccbNodeArrowLeft")->setHandler("arrow", [this] { turnPage(-1); });
    part("_ccbNodeArrowRight")->setHandler("arrow", [this] { turnPage(1); });
    return true;
}

void HomeProduce::onPageShow() {
    // The page can be shown many times, but the mask is added just once.
    if (isProduceTutorial() && !_tutorialMask) showTutorial();
    // Has to come before the pages are built: it stores the course of a saved run, which
    // `showStoredCourse` then opens.
    checkProduceProgress();
    _partsHomeProduceBeginnerReward->runAnimation("in");
    _partsHomeProduceBtn->runAnimation("in");
    _ccbNodeProduceCharacterListBtn->runAnimation("in");
    // The key is missing at first and reads as false, so the badge shows until something sets it.
    showMembers(_ccbNodeProduceCharacterListBtn, !AppData::getUserKVS()->getBoolForKey(KEY_LEVEL_BADGE_DISPLAYED, false),
                {"_levelupBadge"});
    // Built at the first show, and again after `onExit` has removed it.
    if (!_scrollPageView) createScrollView();
}

void HomeProduce::onExit() {
    BuilderPart::onExit();
    // The field is cleared before the node is removed, so nothing called during the removal finds
    // the old pointer.
    if (_scrollPageView) std::exchange(_scrollPageView, nullptr)->removeFromParent();
    if (_pageIcons) std::exchange(_pageIcons, nullptr)->removeFromParent();
    // Must go together with the scroll view, because `setPage` takes a listed id as proof that the
    // view exists.
    _produceIds.clear();
}

void HomeProduce::showTutorial() {
    SceneNode* const target = _partsHomeProduceBtn->getVariable("_targetNode");
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask);
    _tutorialMask->showAlert(target, {});
    _tutorialMask->letOnly(target);
}

void HomeProduce::setProduceBeginnerEvent(const parameter::user::ProduceBeginnerEvent* event) {
    _partsHomeProduceBeginnerReward->setEvnetInfo(event);
}

// --- The places.

void HomeProduce::createScrollView() {
    SceneNode* const area = findMember("_nodeProduceSelect");
    _scrollPageView = ScrollPageView::create();
    _scrollPageView->setContentSize(area->getContentSize());
    _scrollPageView->onPageChangedCallback = [this](ScrollPageView*, int page) { onPageChanged(page); };
    area->addChild(_scrollPageView);
    for (const auto& course : rules().getProduces()) {
        if (UnixTime::getInstance()->isValidTerm(course.startDatetime, course.endDatetime)) addPlace(course.produceId);
    }

    const bool hasChoice = _produceIds.size() >= 2;
    showMembers(layout(), hasChoice, {"_nodeIconParent", "_ccbNodeArrowLeft", "_ccbNodeArrowRight"});
    // The arrows are hidden in this case, and swiping a single page would lead nowhere.
    if (!hasChoice) _scrollPageView->setTouchEnabled(false);
    // Hidden with their parent when there is no choice.
    _pageIcons = PagerDot::create(int(_produceIds.size()), ICON_STEP / ICON_SCALE);
    _pageIcons->setScale(ICON_SCALE);
    findMember("_nodeIconParent")->addChild(_pageIcons);
    // Badges may have been set before there were pages. They were only stored then, and are
    // applied now.
    showBadges();
    // Comes last, since turning the page can lead to `onPageChanged`, which needs the icons and
    // the places.
    showStoredCourse();
}

void HomeProduce::showStoredCourse() {
    const int storedId = AppData::getUserKVS()->getIntegerForKey(KEY_PRODUCE_ID, 0);
    // 0 stands for nothing stored. A stored course whose term is over has no page, so the first
    // open one is taken instead; with no open course, nothing happens.
    if (!setPage(storedId != 0 ? storedId : FIRST_COURSE) && !_produceIds.empty()) setPage(_produceIds.front());
}

void HomeProduce::showPushedCourse() {
    // With a saved run, the page stays on the course of that run.
    if (!_interruptionData) showStoredCourse();
}

// Adds the page and its id together, which keeps the two lists parallel.
void HomeProduce::addPlace(int produceId) {
    const Size& size = _scrollPageView->getContentSize();
    auto* const place = make<HomeProducePlaceBase>();
    Widget* const page = createHolder(size);
    page->addChild(place, 0, PLACE_TAG);
    _scrollPageView->addPage(page);
    place->addStageNode(produceId);
    place->setPosition(Vec2(size) / 2);
    _produceIds.push_back(produceId);
}

HomeProducePlaceBase* HomeProduce::placeOf(int page) const {
    // The cast is unchecked, so `page` must be the index of a page made by `addPlace`.
    return static_cast<HomeProducePlaceBase*>(_scrollPageView->getPage(page)->getChildByTag(PLACE_TAG));
}

void HomeProduce::setProduceIconBadge(const Badges& badges) {
    _iconBadges = badges;
    showBadges();
}

void HomeProduce::showBadges() {
    // Places without a badge are called as well, so that one from an earlier list disappears. A
    // file that doesn't exist counts as no badge.
    for (int page = 0; page < int(_produceIds.size()); ++page) {
        const auto badge = std::find_if(_iconBadges.begin(), _iconBadges.end(),
                                        [this, page](const auto& entry) { return entry.first == _produceIds[page]; });
        const bool hasBadge = badge != _iconBadges.end() && !badge->second.empty() && FileUtils::fileExists(badge->second);
        placeOf(page)->setBadgeVisible(hasBadge, hasBadge ? badge->second : "");
    }
}

bool HomeProduce::setPage(int produceId) {
    const auto found = std::find(_produceIds.begin(), _produceIds.end(), produceId);
    // Also the way out while there is no scroll view, since the list is empty then.
    if (found == _produceIds.end()) return false;
    _scrollPageView->setPage(int(found - _produceIds.begin()));
    // Set directly, because `onPageChanged` returns early when the page is already the current
    // one.
    setBackgraound(produceId);
    return true;
}

void HomeProduce::turnPage(int pages) {
    // Needs no range check for the arrows, as the one that would lead past an end is hidden.
    if (_scrollPageView) _scrollPageView->scrollToPage(_scrollPageView->getCurPageIndex() + pages);
}

void HomeProduce::onPageChanged(int page) {
    changeAcrivePageIcon(page);
    // The icons are brought up to date in any case; animation and background follow only a real
    // change of page.
    if (std::exchange(_currentPage, page) == page) return;
    placeOf(page)->runInAnimation();
    setBackgraound(_produceIds[page]);
}

void HomeProduce::changeAcrivePageIcon(int page) {
    _pageIcons->setCurrentIndex(page);
    // Of three courses, page 0 hides the left arrow and page 2 the right one.
    showMembers(layout(), page != 0, {"_ccbNodeArrowLeft"});
    showMembers(layout(), page + 1 != int(_produceIds.size()), {"_ccbNodeArrowRight"});
}

void HomeProduce::setBackgraound(int produceId) {
    const std::string path = format("ccbi/parts/home/produce/place/PartsHomeProduceBg%02d.ccbi", produceId);
    // A course without a background file leaves the present one in place, and its id too, so a
    // later return to that course does no work.
    if (produceId == _backgroundProduceId || !FileUtils::fileExists(path)) return;
    _backgroundProduceId = produceId;
    SceneNode* const holder = findMember("_produceBgNode");
    holder->removeAllChildren();
    holder->addChild(BuilderNode::createFromFile(path.c_str()));
}

// The cast turns a negative page into a huge number, so one comparison rules out both ends. 0
// means no course, on which the main button does nothing.
int HomeProduce::currentProduceId() const { return size_t(_currentPage) < _produceIds.size() ? _produceIds[_currentPage] : 0; }

// --- The saved run.

void HomeProduce::checkProduceProgress() {
    // The save is read only while no run is held, so showing the page again doesn't load it twice.
    if (!_interruptionData && loadRun()) loadSavedRun();
    _partsHomeProduceBtn->setProduceStatus(hasSavedRun());
    showMembers(layout(), hasSavedRun(), {"_interruptionDataNode"});
    showMembers(layout(), !hasSavedRun(), {"_nodeBeforeStart"});
}

void HomeProduce::loadSavedRun() {
    _interruptionData = make<ProduceInterruptionData>();
    _interruptionData->setup();
    findMember("_interruptionDataNode")->addChild(_interruptionData);
    const int produceId = thisRun::progress().produceId;
    AppData::getUserKVS()->setIntegerForKey(KEY_PRODUCE_ID, produceId);
    setPage(produceId);
    // `setPage` does nothing when the course has no page, because its term is over or the pages
    // aren't built yet. The background is then set by this line; otherwise it changes nothing.
    setBackgraound(produceId);
}

// A saved run comes first, even during the tutorial. Only without one does the button finish the
// tutorial step or go on to the preparation.
void HomeProduce::onTappedProduceBtn() {
    if (_interruptionData) return isRunOutdated() ? dropOutdatedRun() : offerRestart();
    if (isProduceTutorial()) return TutorialManager::getInstance()->finish();
    if (const int produceId = currentProduceId()) scene::ProduceHelper::pressedGotoProducePreparation(produceId);
}

void HomeProduce::offerRestart() {
    PopupProduceRestart* const popup = PopupProduceRestart::create();
    popup->open(Engine::getInstance()->runningScene(), true);
    // The popup borrows the view of the run, which goes back to its node on closing. Its blur is
    // off for as long as it is lent.
    popup->rentalData(_interruptionData);
    _interruptionData->setVisibleBlurSprite(false);
    popup->giveUpCallback = whileAlive(this, [this] {
        forgetSavedRun();
        // The run's course may have no page, so the background may not match the page in view
        // until now.
        setBackgraound(currentProduceId());
        // The home header listens for this and refreshes its numbers.
        Engine::getInstance()->dispatcher()->dispatchAlways(event::POSSESSIONS_CHANGED);
    });
    popup->closeCallback = whileAlive(this, [this, popup](PopupBase*) {
        // Giving up has already removed the view, so there is nothing to take back.
        if (!_interruptionData) return;
        popup->returnData(findMember("_interruptionDataNode"));
        _interruptionData->setVisibleBlurSprite(true);
    });
}

void HomeProduce::dropOutdatedRun() {
    // Deleted before `forgetSavedRun`, which looks for a save again at its end and would bring the
    // same run back.
    thisRun::whole().deleteFromSaveData();
    // The server gives its price back.
    api::DataDownload::s_isDue = true;
    PopupUtil::showTextPopup(localized(Localized::CONFIRM),
                             "문제가 발생하여\n이 수행 데이터는 무효가 됩니다.\n데이터를 소거합니다.");
    forgetSavedRun();
    // Replaces the run's own course, which `loadSavedRun` had stored.
    AppData::getUserKVS()->setIntegerForKey(KEY_PRODUCE_ID, FIRST_COURSE);
    setPage(FIRST_COURSE);
}

// The save has to be gone before this is called, because clearing the field lets
// `checkProduceProgress` load once more. That call also switches the button and the two nodes back
// to the state without a run.
void HomeProduce::forgetSavedRun() {
    if (_interruptionData) _interruptionData->removeFromParent();
    _interruptionData = nullptr;
    checkProduceProgress();
}

}  // namespace talvek::parts

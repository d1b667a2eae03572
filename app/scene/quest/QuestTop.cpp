/*
 * Runs the quest map as a machine of states: update calls the method of the current `_state`,
 * which may count through `_step` and set `_isWaiting` while an animation plays. The first entry
 * picks the quest map or the event map and the first state from the scene's argument, and newly
 * opened areas are announced before the map is free to use. Taps on areas count only in
 * MONITOR_AREA_ANIMATION; entering one stores `_selectedArea`, zooms in and then moves on to the
 * choice of stage. Both maps share the handlers and buttons here, and showMap must run before
 * anything that reads `_currentMap`.
 */
#include "app/scene/quest/QuestTop.h"

#include <algorithm>
#include <utility>

#include "app/parameter/EventManager.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/quest/BoostQuestNotices.h"
#include "app/parts/quest/PopupQuestExtraAreaSelect.h"
#include "app/parts/quest/PopupReviewAppeal.h"
#include "app/parts/quest/QuestAreaMap.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/quest/QuestThemeEventTop.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "lib/Audio.h"
#include "lib/Korean.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::scene {

namespace master = parameter::master;
namespace user = parameter::user;
using parameter::QuestHelper;

namespace {

using ButtonType = parts::ChangeAreaMapButton::Type;
using ConfigType = master::Config::Type;
using Kind = parts::ThumbnailQuestArea::Kind;

constexpr float FIELD_OF_VIEW = 45, FAR_PLANE = 1;
constexpr int HEADER_Z = 1;
constexpr float BANNER_MARGIN = 5, BANNER_BELOW_HEADER = 70;
constexpr auto BGM = "sound/bgm/bgm_mypage_01";
constexpr auto CAPTION_BACK = "2d/common/09_text/btn/common_text_btn_n_back.png";
constexpr auto CAPTION_EVENT_TOP = "2d/common/09_text/btn/common_text_eventTop.png";

void goHome() { changeToHome(HomeArgument::BATTLE, Manager::REPLACE); }

// The event may have ended during a battle, or while the player looked at the map.
bool hasMap(const master::ThemeEvent* event) {
    // The null check guards the two that follow; an event that can be played but has no active
    // area counts as having no map.
    return event && event->isEnabledPlayQuest() && !rules().findActiveQuestAreasByEventId(event->event->eventId).empty();
}

void playTimeline(BuilderNode* layout, const std::string& name, std::function<void()> done) {
    // The layout has one handler, so a second timeline started before the first has ended drops
    // the first `done`. The name is compared because other animations on this layout report here
    // too.
    layout->_animationCompletedCallback = [name, done = std::move(done)](const std::string& ended) {
        if (ended == name) done();
    };
    layout->runAnimation(name.c_str());
}

}  // namespace

QuestTop::QuestTop() = default;
QuestTop::~QuestTop() = default;

bool QuestTop::init() {
    if (!Base::init()) return false;
    activate3dLayer(FIELD_OF_VIEW, FAR_PLANE);
    _layout = BuilderNode::createFromFile("ccbi/scene/quest/SceneQuestTop.ccbi");
    if (!_layout) return false;
    addChild(_layout);
    setContentSize(Engine::getInstance()->visibleSize());
    _mapNode = _layout->getVariable("_mapNode");
    _returnButton = _layout->getVariableAs<parts::ButtonReturn*>("_returnButton");
    _returnButton->returnCallback = [this] { leave([this] { goBack(); }); };

    _header = parts::UserInfoHeader::create();
    setSimpleHeader(false);
    _header->reflesh();
    addChild(_header, HEADER_Z);
    return true;
}

// --- Entering.

void QuestTop::onEnter() {
    Base::onEnter();
    startUpdate();
    // Coming back to this scene enters it again; the state is no longer NO_STATE then, so the maps
    // and the first state are left alone.
    if (_state == NO_STATE) enterFirst();
}

void QuestTop::onExit() {
    Base::onExit();
    stopUpdate();
}

void QuestTop::enterFirst() {
    const Argument* const argument = getArgument<Argument>();
    // The map is chosen first, because the locks are read from `_currentMap` and the music depends
    // on which map is shown.
    const State first = argument ? openAsAsked(*argument) : openQuestMap();
    lockReleasedAreas();
    playBgm();
    if (TutorialManager::getInstance()->isEqual(TutorialManager::GO_TO_QUEST))
        _tutorialHook = [this] { pointAtFirstArea(); };
    else
        appealReviewIfNeed();
    // The next battle goes before the news, unless it is in an area whose opening is among them.
    const bool isNews = std::any_of(_releasedThumbnails.begin(), _releasedThumbnails.end(),
                                    [this](const auto& thumbnail) { return thumbnail->area == _selectedArea; });
    // With two new areas and a battle asked for in a third, the choice of characters opens at
    // once; if the battle is in one of the two, the news comes first. A request for a mere area
    // always gives way to the news.
    if (_releasedThumbnails.empty() || (first == SHOW_CHARACTER_SELECT && !isNews)) return changeState(first);
    openMap();
}

QuestTop::State QuestTop::openQuestMap() {
    // The button for changing maps must exist before initQuestArea, whose showMap gives it its
    // type. Whether there is an event makes no difference to the map opened here.
    checkEventMap();
    initQuestArea();
    return OPEN_MAP;
}

QuestTop::State QuestTop::openAsAsked(const Argument& argument) {
    if (argument.mapType != Argument::THEME_EVENT_MAP) {
        openQuestMap();
    } else if (hasMap(argument.themeEvent)) {
        _themeEvent = argument.themeEvent;
        addChangeAreaMapButton();
        initEventArea();
    } else {
        // Once the event is over, the area and stage asked for are dropped along with it.
        return openQuestMap();
    }
    if (!argument.area || (argument.mode != Argument::AREA && argument.mode != Argument::STAGE)) return OPEN_MAP;
    _selectedArea = argument.area;
    _presetStage = argument.stage;
    _presetDifficulty = argument.stage ? int(argument.stage->difficultyType) : argument.difficultyType;
    // The mode is cast straight to a State, so the values of AREA and STAGE must stay equal to
    // those of the states they open.
    return State(argument.mode);
}

void QuestTop::lockReleasedAreas() {
    _releasedThumbnails = _currentMap->getReleaseThumbnails();
    std::reverse(_releasedThumbnails.begin(), _releasedThumbnails.end());
    // These areas are open already; the lock is put back so that their opening can still be shown.
    for (const auto& thumbnail : _releasedThumbnails) thumbnail->setVisibleLock(true);
    // showButtons reads the list that has just changed: one new area hides the ways out, an empty
    // list shows them.
    showButtons(true);
}

void QuestTop::appealReviewIfNeed() {
    if (!parts::PopupReviewAppeal::isNeedToShowReviewAppealPopup()) return;
    // A pause stops update as a whole, so the map does not come in until the popup is closed.
    _isPaused = true;
    auto* const popup = parts::PopupReviewAppeal::create();
    popup->closeCallback = [this](parts::PopupBase*) { _isPaused = false; };
    popup->open(this);
}

void QuestTop::pointAtFirstArea() {
    parts::TutorialMask* const mask = parts::TutorialMask::create();
    // The quest map must have been made and must hold at least one area.
    parts::ThumbnailQuestArea* const first = _normalMap->getThumbnails().front();
    first->tapCallback = whileAlive(mask, [this, mask](parts::ThumbnailQuestArea* tapped) {
        // Unlike onAreaTapped, this asks neither for the kind of the area nor whether it is open;
        // a tap before the map is ready is dropped and the mask stays.
        if (_state != MONITOR_AREA_ANIMATION) return;
        enterArea(tapped->area);
        tapped->setVisible(false);
        mask->removeFromParent();
    });
    mask->showAlert(first, {});
    mask->letOnly(first);
    addChild(mask, HEADER_Z);
}

// --- The maps.

parts::QuestAreaMap* QuestTop::addMap() {
    parts::QuestAreaMap* const map = parts::QuestAreaMap::create();
    map->tappedAreaCallback = [this](parts::ThumbnailQuestArea* thumbnail) { onAreaTapped(thumbnail); };
    _mapNode->addChild(map);
    return map;
}

void QuestTop::initQuestArea() {
    // The map is built at its first showing and reused when the player switches back.
    if (!_normalMap) {
        _normalMap = addMap();
        _normalMap->initNormalArea();
        addBoostBanner();
    }
    showMap(_normalMap);
}

void QuestTop::addBoostBanner() {
    const auto areas = rules().findQuestAreas(QuestArea::Type::BOOST);
    if (areas.empty() || !QuestHelper::isQuestAreaReleased(areas.front())) return;
    _boostBanner = parts::BannerBoostQuest::create();
    // Measured from the right edge and the header: with a width of 640 and the header at 960 the
    // banner stands at 635, 890.
    _boostBanner->setPosition({getContentSize().width - BANNER_MARGIN, _header->getPosition().y - BANNER_BELOW_HEADER});
    _boostBanner->tapCallback = [this, area = areas.front()] {
        if (_state == MONITOR_AREA_ANIMATION) enterArea(area);
    };
    _layout->addChild(_boostBanner);
}

void QuestTop::initEventArea() {
    if (!_eventMap) {
        _eventMap = addMap();
        _eventMap->initThemeEventArea(_themeEvent);
        _homeButton = BuilderNode::createFromFile("ccbi/parts/quest/HomeButton.ccbi");
        _homeButton->setHandler("_button", [this] {
            // While the map comes in, a tap is dropped, as leave would start "out" over an entry
            // still playing.
            if (!isMapComingIn()) leave(goHome);
        });
        _layout->getVariable("_headerLeftNode")->addChild(_homeButton);
    }
    showMap(_eventMap);
    // As long as the event's story is unread, each showing of its map leads to the event's page.
    if (!parameter::EventManager::getInstance()->isAlreadyReadThemeEventNovel()) QuestThemeEventTop::changeScene(_themeEvent);
}

bool QuestTop::checkEventMap() {
    const master::ThemeEvent* const event = parameter::EventManager::getInstance()->getActiveThemeEvent();
    // Without a map neither `_themeEvent` nor the button is set, so `_changeMapButton` may be null
    // and its users must check it.
    if (!hasMap(event)) return false;
    _themeEvent = event;
    addChangeAreaMapButton();
    return true;
}

void QuestTop::addChangeAreaMapButton() {
    _changeMapButton = parts::ChangeAreaMapButton::create();
    _changeMapButton->themeEvent = _themeEvent;
    _changeMapButton->tapCallback = [this] { switchMap(); };
    _layout->getVariable("_changeMapButtoNode")->addChild(_changeMapButton);
}

void QuestTop::showMap(parts::QuestAreaMap* map) {
    if (_currentMap) {
        _currentMap->setVisible(false);
        _currentMap->hideQuestArea();
    }
    // This must be set before the captions, which depend on the map now shown.
    _currentMap = map;
    _returnButton->setTextSprite(isEventMap() ? CAPTION_EVENT_TOP : CAPTION_BACK);
    // The type names where the button leads, not where the player is.
    if (_changeMapButton) _changeMapButton->setType(isEventMap() ? ButtonType::TO_QUEST : ButtonType::TO_EVENT);
    showButtons(true);
}

void QuestTop::switchMap() {
    if (_state != MONITOR_AREA_ANIMATION) return;
    if (isEventMap())
        initQuestArea();
    else if (hasMap(_themeEvent))
        initEventArea();
    else
        return showAlert("이벤트가 종료되었습니다.");
    // The new map has new areas of its own, so the locks come before openMap, which chooses the
    // state by them.
    lockReleasedAreas();
    openMap();
    playBgm();
}

void QuestTop::openMap() { changeState(_releasedThumbnails.empty() ? OPEN_MAP : EPILOGUE_NOVEL); }

void QuestTop::showButtons(bool visible) {
    // Nothing leads away before the new areas have been announced.
    const bool isShown = visible && _releasedThumbnails.empty();
    _returnButton->setVisible(isShown);
    if (_changeMapButton) _changeMapButton->setVisible(isShown);
    if (_homeButton) _homeButton->setVisible(isShown && isEventMap());
    // The banner is made with the quest map, so it is missing if the scene opened on the event map
    // or no boost area is open.
    if (!_boostBanner) return;
    _boostBanner->setVisible(isShown && !isEventMap());
    // At midnight it begins anew.
    _boostBanner->setView();
}

void QuestTop::playBgm() {
    const std::string music = isEventMap() ? player().getThemeEventBgmPath(_themeEvent->event->eventId) : BGM;
    Audio::getInstance()->playBGM(music, 0);
}

void QuestTop::leave(const Callback& destination) {
    // IDLE makes update and taps on areas do nothing while the "out" animation plays.
    changeState(IDLE);
    playTimeline(_layout, "out", destination);
}

// This runs after the "out" animation, so an event that ended meanwhile leads home. On the quest
// map `_themeEvent` may be null and is not read.
void QuestTop::goBack() { isEventMap() && _themeEvent->event->isActive() ? _themeEvent->event->action() : goHome(); }

// --- Taps on the map.

void QuestTop::onAreaTapped(const parts::ThumbnailQuestArea* thumbnail) {
    if (_state != MONITOR_AREA_ANIMATION) return;
    switch (thumbnail->kind) {
        case Kind::NORMAL:
        case Kind::THEME_EVENT:
            if (QuestHelper::isQuestAreaReleased(thumbnail->area)) return enterArea(thumbnail->area);
            return showAlert("이전 에어리어를 클리어하면 해방됩니다.");
        case Kind::EXTRA:
            if (user::release_condition::rune()) return zoomIn([this] { openExtraArea(); });
            return tellAreaToClear(configInt(ConfigType::RUNE_AREA));
        case Kind::CHALLENGE: return enterTower();
    }
}

void QuestTop::enterArea(const QuestArea* area) {
    _selectedArea = area;
    zoomIn([this] { changeState(SHOW_STAGE_SELECT); });
}

void QuestTop::enterTower() {
    const int areaToClear = configInt(ConfigType::CHALLENGE_QUEST_AREA);
    // A setting of 0 announces an update to come; one of 12 lets the player in if the condition is
    // met and otherwise names area 12.
    if (areaToClear < 1) return showAlert("업데이트 준비 중입니다.");
    if (!user::release_condition::questChallenge()) return tellAreaToClear(areaToClear);
    Manager::getInstance()->changeScene("QuestChallenge");
}

void QuestTop::zoomIn(Callback then) {
    // Only one step is kept; stateMapSelected calls it when the "tap" animation has ended.
    _afterZoom = std::move(then);
    changeState(MAP_SELECTED);
}

void QuestTop::showAlert(const std::string& text) { parts::AlertMessage::showInMiddle(text); }

void QuestTop::tellAreaToClear(int areaId) {
    // An id that the tables do not know gives no message.
    if (const QuestArea* const area = rules().findQuestArea(areaId))
        showAlert(sentence("%s을(를) 클리어하면 해방됩니다.", area->areaName.c_str()));
}

void QuestTop::openExtraArea() {
    _reopensExtraList = false;
    auto* const popup = parts::PopupQuestExtraAreaSelect::create();
    popup->areaCallback = [this, popup](const QuestArea* area) {
        _selectedArea = area;
        // This must be set before close, whose callback reads it: after a choice the state stays
        // SHOW_STAGE_SELECT, otherwise the map opens again.
        _reopensExtraList = true;
        changeState(SHOW_STAGE_SELECT);
        popup->close();
    };
    popup->closeCallback = [this](parts::PopupBase*) {
        if (!_reopensExtraList) changeState(OPEN_MAP);
        _currentMap->updateExtraAreaNewBadge();
    };
    popup->open(this, true);
}

// --- States.

void QuestTop::changeState(State state) {
    // Asking for the current state changes nothing, so a state cannot be restarted this way; a
    // real change begins at step 0 and ends any waiting.
    if (state == _state) return;
    _state = state;
    _step = 0;
    _isWaiting = false;
}

void QuestTop::nextStep() {
    ++_step;
    _isWaiting = false;
}

void QuestTop::update(float seconds) {
    Base::update(seconds);
    // `_isPaused` outlasts a change of state, while `_isWaiting` is cleared by changeState and
    // nextStep.
    if (_isPaused || _isWaiting) return;
    switch (_state) {
        case NO_STATE:
        case IDLE: return;
        case EPILOGUE_NOVEL: return stateEpilogueNovel();
        case OPEN_MAP: return stateOpenMap();
        case CHECK_FUNCTION_RELEASE: return stateCheckFunctionRelease();
        case MAP_SELECTED: return stateMapSelected();
        case RELEASE_AREA_ANIMATION: return stateReleaseAreaAnimation();
        case MONITOR_AREA_ANIMATION: return stateMonitorAreaAnimation();
        case SHOW_STAGE_SELECT: return stateShowStageSelect();
        case SHOW_CHARACTER_SELECT: return stateShowCharacterSelect();
    }
}

void QuestTop::stateOpenMap() {
    enum Step { COME_IN, SHOW_AREAS };
    if (_step == COME_IN) {
        // Set before the animation starts, because its end calls nextStep, which clears the flag;
        // the other order could leave the state waiting for good.
        _isWaiting = true;
        _currentMap->setContentScale(1);
        _currentMap->adjustMapOffset();
        _currentMap->hideQuestArea();
        _currentMap->runAnimation("in");
        playTimeline(_layout, "in", [this] { nextStep(); });
    } else if (_step == SHOW_AREAS) {
        _currentMap->showQuestArea();
        nextStep();
    } else {
        changeState(RELEASE_AREA_ANIMATION);
        // The hook is emptied as it is taken, so the guide appears once, although the map may open
        // again later.
        call(std::exchange(_tutorialHook, nullptr));
    }
}

void QuestTop::stateMapSelected() {
    // The map follows the scale of `_mapNode` on each frame of the animation, so this stands
    // before the check of the step, and `_isWaiting` must stay false here.
    _currentMap->setContentScale(_mapNode->getScale());
    if (_step > 0) return;
    nextStep();
    playTimeline(_layout, "tap", [this] {
        _currentMap->setContentScale(1);
        // IDLE comes before the call, because the stored step may set the next state, which would
        // be overwritten in the other order.
        changeState(IDLE);
        call(_afterZoom);
    });
}

// This state has no steps and lasts until a tap or a button changes it.
void QuestTop::stateMonitorAreaAnimation() { _currentMap->showQuestArea(); }

}  // namespace talvek::scene

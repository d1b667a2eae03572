/*
 * Loads a map layout, moves its world into a vertical scroll view and registers a thumbnail for
 * each area found in it. The story's map also gets entrances, which are thumbnails without an
 * area, so lookups by area have to allow for null. Both kinds of map share the list of thumbnails,
 * which drives tapping, scrolling, animation, badges and the search for newly opened areas. The
 * thumbnails start hidden: the map is scrolled into place first and they are shown after that,
 * because their animation depends on where they lie on the screen. The button that switches
 * between the maps is built here too.
 */
#include "app/parts/quest/QuestAreaMap.h"

#include <algorithm>

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ScrollView.h"
#include "lib/Assert.h"
#include "lib/LocalStorage.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;
using parameter::QuestHelper;

namespace {

using Kind = ThumbnailQuestArea::Kind;

// What the header covers, and the buttons below.
constexpr float UPPER_MARGIN = 100, LOWER_MARGIN = 80;
// Where the lower edge of the thumbnail lies that the map opens at.
constexpr float OPENING_HEIGHT = 90;
// Neither value may equal the id of a story area, as all three share one key in the store.
constexpr int NO_AREA_ENTERED = 0, ENTRANCE_ENTERED = -1;
// An event's first area has the id 400001 + 10 * event id, so event 12 begins at 400121.
constexpr int FIRST_EVENT_AREA = 400001, AREAS_PER_EVENT = 10;
// The child of "_bossNode" that plays the boss's arrival.
constexpr int BOSS_ARRIVAL_TAG = 8;

// The layouts name their members after the id: area 101 is looked up as "_area101".
std::string memberOf(const master::QuestArea* area) { return format("_area%d", area->questAreaId); }

// Null when none is open.
const master::QuestArea* findFurthestReleased(const std::vector<const master::QuestArea*>& areas) {
    // The highest id counts as furthest, whatever the order of the list. With 400121 and 400122
    // open and 400123 closed, the result is 400122.
    const master::QuestArea* furthest = nullptr;
    for (const master::QuestArea* const area : areas)
        if (QuestHelper::isQuestAreaReleased(area) && (!furthest || area->questAreaId > furthest->questAreaId)) furthest = area;
    return furthest;
}

bool hasBeenPlayed(int areaId) { return !player().findQuestStagePtrList(areaId).empty(); }

}  // namespace

// --- Building.

bool QuestAreaMap::init() {
    if (!SceneNode::init()) return false;
    // The map fills the visible screen; inThreshold() and the scroll view rely on this size.
    setContentSize(Engine::getInstance()->visibleSize());
    setAnchor({0.5f, 0.5f});
    return true;
}

// Leaves _scrollView null when the layout or its "_scrollNode" is missing. Both init methods stop
// in that case, and the scrolling methods do nothing.
void QuestAreaMap::initCcbNode(const char* layoutPath) {
    const Size size = getContentSize();
    loadCCB(layoutPath);
    // Puts back the screen size, whatever loading the layout has made of it.
    setContentSize(size);
    if (!layout()) return;
    // Hidden until showBoss() has checked that the last area can be challenged.
    if (SceneNode* const boss = layout()->getVariable("_bossNode")) boss->setVisible(false);

    SceneNode* const world = layout()->getVariable("_scrollNode");
    if (!ASSERTED(world)) return;
    // The world has to leave the layout before it can become a child of the scroll container.
    world->removeFromParent();
    world->setPositionX(size.width / 2);
    SceneNode* const container = SceneNode::create();
    // As wide as the view, so there is only height to scroll through.
    container->setContentSize({size.width, world->getContentSize().height});
    container->addChild(world);

    _scrollView = ScrollView::create(size, container);
    _scrollView->setDirection(ScrollView::Direction::Vertical);
    _scrollView->setBounce(false);
    addChild(_scrollView);
}

void QuestAreaMap::initNormalArea() {
    _isNormalMap = true;
    initCcbNode("ccbi/parts/quest/PartsQuestTop.ccbi");
    if (!_scrollView) return;
    for (const QuestArea* const area : rules().findQuestAreas(QuestArea::Type::NORMAL)) addStoryArea(area);
    addEntrance("_kairosArea", Kind::EXTRA, localized(Localized::UNDERWORLD),
                "ccbi/parts/quest/animation/AnimationAreaExtra.ccbi", user::release_condition::rune());
    addEntrance("_towerArea", Kind::CHALLENGE, localized(Localized::ECHO_TEMPLE),
                "ccbi/parts/quest/animation/AnimationAreaChallenge.ccbi", user::release_condition::questChallenge());
    // Looks for the extra entrance among the thumbnails, so it has to come after addEntrance().
    updateExtraAreaNewBadge();
    hideQuestArea();
}

void QuestAreaMap::addStoryArea(const QuestArea* area) {
    // The layout holds just an empty place for a story area, and the thumbnail becomes its child.
    // On an event's map the thumbnails are part of the layout itself.
    SceneNode* const place = layout()->getVariable(memberOf(area).c_str());
    if (!place) return reportMissingMember(layout(), memberOf(area).c_str());
    ThumbnailQuestArea* const thumbnail = ThumbnailQuestArea::create();
    thumbnail->area = area;
    thumbnail->updateView();
    thumbnail->setVisibleNewBadge(QuestHelper::isQuestRewardAwakenNew(area));
    place->addChild(thumbnail);
    add(thumbnail, Kind::NORMAL, QuestHelper::isQuestAreaReleased(area));
}

// The thumbnail's area is not set here. Its kind tells what it leads to, and its name and picture
// come from the caller.
void QuestAreaMap::addEntrance(const char* member, Kind kind, const std::string& name, const char* pictureLayout, bool isOpen) {
    auto* const thumbnail = layout()->getVariableAs<ThumbnailQuestArea*>(member);
    if (!thumbnail) return reportMissingMember(layout(), member);
    thumbnail->setView(name, pictureLayout);
    add(thumbnail, kind, isOpen);
}

// The background belongs to the furthest open area, so it can change as the player advances. While
// none is open, the first area provides it.
void QuestAreaMap::initThemeEventArea(const master::ThemeEvent* event) {
    _isNormalMap = false;
    const auto areas = rules().findActiveQuestAreasByEventId(event->event->eventId);
    if (!ASSERTED(!areas.empty())) return;
    const QuestArea* const furthest = findFurthestReleased(areas);
    initCcbNode((furthest ? furthest : areas.front())->areaMapBgPath.c_str());
    if (!_scrollView) return;
    for (const QuestArea* const area : areas) {
        auto* const thumbnail = layout()->getVariableAs<ThumbnailQuestArea*>(memberOf(area).c_str());
        // An area without a thumbnail in the layout is left out, and the others are still shown.
        if (!ASSERTED(thumbnail)) continue;
        thumbnail->area = area;
        thumbnail->updateStarNode();
        thumbnail->setView(area->areaName, "");
        add(thumbnail, Kind::THEME_EVENT, QuestHelper::isQuestAreaReleased(area));
    }
    hideQuestArea();
}

// The last step for a thumbnail of either map: it sets the kind and the lock, routes taps to
// onTapped() and keeps a reference. A locked thumbnail reports its taps as well, so the receiver
// of the callback has to tell them apart.
void QuestAreaMap::add(ThumbnailQuestArea* thumbnail, Kind kind, bool isOpen) {
    thumbnail->kind = kind;
    thumbnail->setVisibleLock(!isOpen);
    thumbnail->tapCallback = [this](ThumbnailQuestArea* tapped) { onTapped(tapped); };
    _thumbnails.emplace_back(thumbnail);
}

void QuestAreaMap::onTapped(ThumbnailQuestArea* thumbnail) {
    if (!tappedAreaCallback) return;
    if (_isNormalMap) {
        const int entered = thumbnail->kind == Kind::NORMAL ? thumbnail->area->questAreaId : ENTRANCE_ENTERED;
        // Stored before the callback runs, so the place is kept even if the callback leaves the
        // map. Event maps don't store it, as they open at the furthest area instead.
        LocalStorage::getInstance()->setIntegerForKey(KEY_LAST_ENTERED_AREA_ID, entered);
    }
    call(tappedAreaCallback, thumbnail);
}

// --- What is in view.

float QuestAreaMap::offsetOf(const ThumbnailQuestArea* thumbnail) const {
    // Gives the container offset that puts the thumbnail's lower edge at OPENING_HEIGHT. With its
    // parent at y = 500 and a height of 120, that edge lies at 440 and the offset is 90 - 500 + 60
    // = -350, which moves it to 90. The parent's position is used because the thumbnail's own is
    // relative to it.
    return OPENING_HEIGHT - thumbnail->getParent()->getPosition().y + thumbnail->getContentSize().height / 2;
}

void QuestAreaMap::adjustMapOffset() {
    if (!_scrollView) return;
    if (_isNormalMap) {
        // A stored id without a thumbnail matches no branch, so the previous offset stays, which
        // is 0 at first.
        const int entered = LocalStorage::getInstance()->getIntegerForKey(KEY_LAST_ENTERED_AREA_ID, NO_AREA_ENTERED);
        if (entered == NO_AREA_ENTERED)
            _lastOffset = _scrollView->maxContainerOffset().y;
        else if (entered == ENTRANCE_ENTERED)
            _lastOffset = _scrollView->minContainerOffset().y;
        else if (const ThumbnailQuestArea* const thumbnail = findThumbnail(entered))
            _lastOffset = offsetOf(thumbnail);
    } else {
        std::vector<const QuestArea*> areas;
        for (const auto& thumbnail : _thumbnails) areas.push_back(thumbnail->area);
        if (const QuestArea* const furthest = findFurthestReleased(areas))
            _lastOffset = offsetOf(findThumbnail(furthest->questAreaId));
    }
    _scrollView->setContentOffset({0, _lastOffset});
}

void QuestAreaMap::hideQuestArea() {
    for (const auto& thumbnail : _thumbnails) {
        thumbnail->setVisible(false);
        // Resets the animation, so that showQuestArea() can begin it afresh.
        thumbnail->resetAnimation();
    }
}

void QuestAreaMap::showQuestArea() {
    for (const auto& thumbnail : _thumbnails) {
        thumbnail->setVisible(true);
        // Only thumbnails that are wholly in view play their entrance; the others go straight to
        // idling. The test uses world positions, so adjustMapOffset() has to run before this.
        inThreshold(thumbnail) ? thumbnail->inAnimation() : thumbnail->idleAnimation();
    }
}

bool QuestAreaMap::inThreshold(const SceneNode* node) const {
    // Counts the node's own scale and takes its position as its middle. A node 100 high at y = 130
    // has its bottom at 80 and just passes; at y = 129 it fails.
    const float height = node->getContentSize().height * node->getScale();
    const float bottom = node->getWorldPosition().y - height / 2;
    return LOWER_MARGIN <= bottom && bottom + height <= getContentSize().height - UPPER_MARGIN;
}

void QuestAreaMap::setContentScale(float scale) {
    if (!_scrollView) return;
    _scrollView->setScale(scale);
    // Shifts the view by half of what scaling takes away. At a scale of 0.5 a width of 640 shrinks
    // to 320, and the shift of 160 leaves equal margins.
    _scrollView->setPosition(Vec2(getContentSize()) * ((1 - scale) / 2));
}

// --- News.

ThumbnailQuestArea* QuestAreaMap::findThumbnail(int areaId) const {
    for (const auto& thumbnail : _thumbnails)
        if (thumbnail->area && thumbnail->area->questAreaId == areaId) return thumbnail;
    return nullptr;
}

const master::QuestArea* QuestAreaMap::findAreaThumbnailByAreaid(int areaId) const {
    const ThumbnailQuestArea* const thumbnail = findThumbnail(areaId);
    return thumbnail ? thumbnail->area : nullptr;
}

void QuestAreaMap::updateAreaNewBadge(int areaId) const {
    if (ThumbnailQuestArea* const thumbnail = findThumbnail(areaId))
        thumbnail->setVisibleNewBadge(QuestHelper::isQuestRewardAwakenNew(thumbnail->area));
}

// The entrance has no area to ask about, so its badge stands for all areas of the extra type.
void QuestAreaMap::updateExtraAreaNewBadge() const {
    for (const auto& thumbnail : _thumbnails)
        if (thumbnail->kind == Kind::EXTRA)
            return thumbnail->setVisibleNewBadge(QuestHelper::isQuestRewardAwakenNewByType(QuestArea::Type::EXTRA));
}

QuestAreaMap::Thumbnails QuestAreaMap::getReleaseThumbnails() const {
    return _isNormalMap ? findReleasedStoryArea() : findReleasedEventAreas();
}

// Returns one thumbnail at most, the first in the list's order, even if several areas are new.
// Entrances, areas up to the last announced id and areas already played are passed over.
QuestAreaMap::Thumbnails QuestAreaMap::findReleasedStoryArea() const {
    const int announced = QuestHelper::getLastReleasedAreaId();
    for (const auto& thumbnail : _thumbnails) {
        const QuestArea* const area = thumbnail->area;
        const bool isKnown = !area || area->questAreaId <= announced || hasBeenPlayed(area->questAreaId);
        if (!isKnown && QuestHelper::isQuestAreaReleased(area)) return {thumbnail};
    }
    return {};
}

// Unlike the story, an event can yield several areas at once, so a list of announced ids is
// compared instead of a highest one.
QuestAreaMap::Thumbnails QuestAreaMap::findReleasedEventAreas() const {
    const std::vector<int> announced = QuestHelper::getLastReleasedEventAreaIds();
    Thumbnails released;
    for (const auto& thumbnail : _thumbnails) {
        const int areaId = thumbnail->area->questAreaId;
        // The area an event begins with is open from the outset and is not announced as news.
        const bool isOpening = areaId == FIRST_EVENT_AREA + thumbnail->area->eventId * AREAS_PER_EVENT;
        const bool isKnown = isOpening || std::count(announced.begin(), announced.end(), areaId) || hasBeenPlayed(areaId);
        if (!isKnown && QuestHelper::isQuestAreaReleased(thumbnail->area)) released.push_back(thumbnail);
    }
    return released;
}

// --- The event's boss.

void QuestAreaMap::showBoss() {
    // The event's id is read from the last thumbnail's area, so this is meant for an event's map.
    if (_thumbnails.empty()) return;
    if (SceneNode* const boss = layout()->getVariable("_bossNode"))
        boss->setVisible(QuestHelper::isLastAreaChallengable(_thumbnails.back()->area->eventId));
}

void QuestAreaMap::runBossAnimationIfNeed() {
    // Settles first whether the boss is visible at all; without that there is nothing to animate.
    showBoss();
    SceneNode* const boss = layout() ? layout()->getVariable("_bossNode") : nullptr;
    if (!boss || !boss->isVisible()) return;
    auto* const arrival = layout()->getVariableAs<BuilderNode*>("_bossCcb");
    if (!ASSERTED(arrival)) return;
    // During the arrival only the child with the arrival's tag is seen. The rest appear when the
    // "in" animation has completed; the end of any other animation changes nothing.
    for (const auto& child : boss->getChildren()) child->setVisible(child->getTag() == BOSS_ARRIVAL_TAG);
    arrival->_animationCompletedCallback = [boss](const std::string& name) {
        if (name != "in") return;
        for (const auto& child : boss->getChildren()) child->setVisible(true);
    };
    arrival->runAnimation("in");
}

// --- The button between the maps.

bool ChangeAreaMapButton::init() {
    if (!BuilderPart::init("ccbi/parts/quest/ChangeAreaMapButton.ccbi")) return false;
    // Both buttons do the same, and setType() decides which of them is seen.
    for (const char* const button : {"_button", "_buttonSmall"}) setHandler(button, [this] { onTappedButton(); });
    return true;
}

// Needs themeEvent when the type is TO_EVENT, as the icon is taken from it. The icon is created
// once and kept. If none could be made, the next call tries again.
void ChangeAreaMapButton::setType(Type type) {
    const bool leadsToEvent = type == Type::TO_EVENT;
    if (leadsToEvent && !_eventAreaIcon) setEventAreaIcon();
    showMembers(layout(), leadsToEvent, {"_button", "_areaIconNode"});
    showMembers(layout(), !leadsToEvent, {"_buttonSmall"});
    layout()->setSpriteTexture("_text", "2d/eventBase/theme/map/event_theme_map_text_%s.png", leadsToEvent ? "event" : "quest");
}

void ChangeAreaMapButton::setEventAreaIcon() {
    const auto* const area = findFurthestReleased(rules().findQuestAreasByEventId(themeEvent->event->eventId));
    _eventAreaIcon = area ? BuilderNode::createFromFile(area->areaIconPath.c_str()) : nullptr;
    if (_eventAreaIcon) layout()->getVariable("_areaIconNode")->addChild(_eventAreaIcon);
}

}  // namespace talvek::parts

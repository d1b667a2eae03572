/*
 * Builds one icon per floor when the screen is made and afterwards only repaints those nodes.
 * addFloors() fills the layers with their stages, and getStage() turns a floor number into its
 * place there for showQuest() and showFriends(). showQuest() sets timelines, labels and reward
 * balloons, then scrolls to the next floor. Once the road has moved, followScroll() lets cull()
 * hide and pause what lies outside the view. Taps go through one listener on the whole road, which
 * compares their position with the boxes of the icons and hands the floor to a callback.
 */
#include "app/parts/tower/TowerMap.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "app/gui/GuiUtil.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"
#include "engine/base/Text.h"
#include "engine/base/Variant.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ScrollView.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace tower = parameter::tower;

namespace {

using tower::FLOORS_PER_LAYER;
using tower::TOP_FLOOR;

// The first entries differ only in `image`, so one layout serves several looks.
struct Icon {
    const char* file;
    // Null: that of the layout.
    const char* image;
};
// LAYER_TYPES refers to these by position, so a new entry belongs at the end unless the numbers
// there change too.
constexpr Icon ICONS[] = {{"AnimationArea1-4A", "zankyo_mapIcon1-4A"},
                          {"AnimationArea1-4A", "zankyo_mapIcon1-4B"},
                          {"AnimationArea1-4A", "zankyo_mapIcon1-4C"},
                          {"AnimationArea5", nullptr},
                          {"AnimationArea10", nullptr},
                          {"AnimationArea99", nullptr},
                          {"AnimationArea100", nullptr}};

using IconTypes = std::array<int, FLOORS_PER_LAYER>;
// `name` is matched with the "type" property that the layer's node carries in the layout. `icons`
// holds indexes into ICONS, lowest floor of the layer first.
struct LayerType {
    const char* name;
    IconTypes icons;
};
// In "A" the fifth floor has index 3, AnimationArea5, and the tenth has 4, AnimationArea10. "C"
// ends with 5 and 6 instead, AnimationArea99 and AnimationArea100. The first entry is also the
// fallback of getIconTypes().
constexpr LayerType LAYER_TYPES[] = {{"A", {0, 1, 2, 0, 3, 1, 2, 0, 2, 4}},
                                     {"B1", {2, 1, 0, 0, 3, 2, 2, 1, 0, 4}},
                                     {"B2", {2, 0, 2, 2, 3, 0, 1, 0, 1, 4}},
                                     {"C", {2, 1, 1, 2, 3, 0, 0, 1, 5, 6}}};

// `seconds` is both the least time for which the unit is chosen and the divisor of the number
// shown; `scale` is applied to the whole label.
struct TimeUnit {
    int64_t seconds;
    const char* name;
    float scale;
};
constexpr TimeUnit DAYS{86400, "일", 1}, HOURS{3600, "시간", 0.8f}, MINUTES{60, "분", 1};

// Compared with the length of the path the finger has travelled, not with its distance from the
// start.
constexpr float TAP_DISTANCE = 8;
constexpr float HEADER_HEIGHT = 56, SIMPLE_HEADER_HEIGHT = 36;
constexpr int MARK_SLOTS = 3;

// A layer without a type quietly gets the first set. An unknown type is reported, then gets the
// same set, so the caller has icons to build in either case.
const IconTypes& getIconTypes(const std::string& type) {
    for (const LayerType& known : LAYER_TYPES)
        if (type == known.name) return known.icons;
    if (!type.empty()) assertFailed("types.size() == 10", __FILE__, __LINE__);
    return LAYER_TYPES[0].icons;
}

// With nextFloor 5, floors 1 to 4 are "Cleared", 6 and above keep the default timeline, and 5
// itself is "Unlock" or "Target". A nextFloor above the top leaves every floor "Cleared".
const char* getTimeline(int floor, int nextFloor, bool animated) {
    if (floor < nextFloor) return "Cleared";
    if (floor > nextFloor) return BuilderNode::DEFAULT_ANIMATION_NAME;
    return animated ? "Unlock" : "Target";
}

float getLastMove(const Touch* touch) { return touch->location().distance(touch->previous()); }

// The box belongs to a named part of the icon's layout, in world coordinates like the touch, so
// scrolling needs no correction here.
bool isHit(const BuilderNode* icon, const char* member, const Vec2& location) {
    return icon->getVariable(member)->worldBox().contains(location);
}

// Up to three faces; the third gives way to the number of the rest.
BuilderNode* createGuildMark(const TowerMap::Friends& members) {
    BuilderNode* const mark = BuilderNode::createFromFile("ccbi/parts/quest/Zankyo/PartsZankyoGuildMember.ccbi");
    const int count = int(members.size());
    for (int slot = 1; slot <= MARK_SLOTS; ++slot) {
        SceneNode* const holder = mark->getVariable(std::to_string(slot).c_str());
        // Slots beyond the count are hidden and skipped, which also keeps the index into `members`
        // in range.
        holder->setVisible(slot <= count);
        if (slot > count) continue;
        auto* const avatar = mark->getVariableAs<ThumbnailUserAvatar*>(format("ch%d", slot).c_str());
        avatar->setBattleCharacterId(members[slot - 1].avatarId);
        const float width = avatar->getContentSize().width * holder->getScaleX();
        // Fewer than three faces are centred around 0: one sits at 0, two sit at -0.5 and +0.5
        // widths. From three on, the positions of the layout stay.
        if (count < MARK_SLOTS) holder->setPositionX((slot - 1 - (count - 1) / 2.f) * width);
    }
    // At exactly three members the third face still shows. From four on, the number takes its
    // place.
    showMembers(mark, count > MARK_SLOTS, {"ch4", "ch4frame"});
    showMembers(mark, count <= MARK_SLOTS, {"ch3"});
    // Two faces remain beside the number, so five members give "+3". With three or fewer the text
    // is set too, but its label is hidden.
    mark->setLabelText("ch4", "+%d", count - (MARK_SLOTS - 1));
    return mark;
}

}  // namespace

bool TowerMap::init() {
    if (!BuilderPart::init("ccbi/parts/quest/PartsQuestChallengeHome.ccbi")) return false;
    _road = layout()->getVariableAs<ScrollView*>("road");
    _header = layout()->getVariableAs<UserInfoHeader*>("userInfoHeader");
    if (!ASSERTED(_road && _header)) return false;
    // Centres the road sideways: a view of 320 over a content of 400 gives x = -40. The y of 0
    // shows the lowest floors.
    _road->setContentOffset(Vec2((_road->getViewSize().width - _road->getContainer()->getContentSize().width) / 2, 0));
    _header->reflesh();
    addFloors();
    listenToTaps();
    return true;
}

void TowerMap::addFloors() {
    // Each layout is read from disk once, however many floors use it; the nodes are then built
    // from the bytes in memory.
    std::map<std::string, std::shared_ptr<ByteBuffer>> files;
    for (const Icon& icon : ICONS) {
        if (files.count(icon.file)) continue;
        files[icon.file] =
            std::make_shared<ByteBuffer>(FileUtils::readData(format("ccbi/parts/quest/Zankyo/%s.ccbi", icon.file)));
    }
    int floor = 0;
    for (Layer& layer : _layers) {
        // `floor` is still the last one placed, so floor + 1 is the lowest of this layer. When the
        // second layer starts, floor is 10 and getLayerOf(11) gives 2, the name of its node in the
        // layout.
        layer.layerNode = layout()->getVariableAs<BuilderNode*>(std::to_string(tower::getLayerOf(floor + 1)).c_str());
        const IconTypes& types = getIconTypes(layer.layerNode->getCustomProperty("type").asString());
        for (int index = 0; index < FLOORS_PER_LAYER; ++index) {
            const Icon& icon = ICONS[types[index]];
            Stage& stage = layer.stages[index];
            stage.floor = ++floor;
            stage.node = BuilderNode::createFromData(files[icon.file], "");
            stage.icon = stage.node->getVariable("icon");
            stage.node->setLabelText("name", "%d층", floor);
            if (icon.image) stage.node->setSpriteTexture("icon", "2d/quest/zankyo/map/%s.png", icon.image);
            // The layout decides where icons stand: it has a holder for each place in a layer,
            // "loc1" for the lowest.
            layer.layerNode->getVariable(format("loc%d", index + 1).c_str())->addChild(stage.node);
        }
    }
}

// Floors and layers count from 1, the arrays from 0: floor 20 is in layer 2, so it is index 1
// there and index 19 % 10 = 9 among the stages. at() throws if a place is out of range.
TowerMap::Stage& TowerMap::getStage(int floor) {
    return _layers.at(tower::getLayerOf(floor) - 1).stages.at((floor - 1) % FLOORS_PER_LAYER);
}

// --- What it shows.

void TowerMap::showQuest(tower::Quest& quest, bool animated) {
    const auto difficulty = parameter::DifficultyType(quest.master->difficultyType);
    layout()->setSpriteTexture("_difficultyTextNode", gui::util::getDifficultySpritePath(difficulty));
    showRemainingTime(quest.master->endDatetime);
    // Every floor is set anew, so the traces of a quest shown before disappear. Energy is cleared
    // everywhere first, because only the target shows it.
    for (int floor = 1; floor <= TOP_FLOOR; ++floor) {
        BuilderNode* const node = getStage(floor).node;
        node->runAnimation(getTimeline(floor, quest.nextFloor, animated));
        node->setLabelText("energy", std::string());
        // Only the last floor of a layer has its balloon updated.
        if (floor % FLOORS_PER_LAYER == 0) showLayerReward(quest, floor);
    }
    // Once the top is cleared, nextFloor lies beyond it; the road then scrolls to the top floor.
    const Stage& target = getStage(std::min(quest.nextFloor, TOP_FLOOR));
    scrollTo(target);
    // The hard tower may end below the top.
    if (quest.getStage(target.floor).stage)
        target.node->setLabelText("energy", "%d", quest.getStage(target.floor).consumeEnergy);
    else
        target.node->runAnimation(BuilderNode::DEFAULT_ANIMATION_NAME);
}

void TowerMap::showRemainingTime(int64_t endDatetime) {
    // A quest that is already over counts as 0 seconds left, so the label reads 0 minutes rather
    // than a negative number.
    const int64_t seconds = std::max<int64_t>(UnixTime::getInstance()->getRemainingSecondsFrom(endDatetime), 0);
    const TimeUnit& unit = seconds >= DAYS.seconds ? DAYS : seconds >= HOURS.seconds ? HOURS : MINUTES;
    // Whole units, rounded down: 90000 seconds show as 1 day, 7200 as 2 hours, 59 as 0 minutes.
    layout()->setLabelText("dateCounter", std::to_string(seconds / unit.seconds) + unit.name);
    layout()->getVariable("dateCounter")->setScale(unit.scale);
}

void TowerMap::showLayerReward(tower::Quest& quest, int floor) {
    // A cleared floor has nothing more to announce, so its reward is not even looked up. The
    // lookup may also find none, and both cases hide the balloon.
    tower::Reward* const reward = quest.nextFloor <= floor ? quest.findRewardOf(floor) : nullptr;
    if (reward) reward->validateRewardParam();
    auto* const balloon = getStage(floor).node->getVariableAs<BuilderNode*>("reward");
    balloon->setVisible(reward && !reward->rewards.empty());
    // Only the first item fits the balloon, and only a visible balloon is sure to have one.
    if (balloon->isVisible()) balloon->getVariableAs<ThumbnailReward*>("item")->setParameter(reward->rewards.front());
}

void TowerMap::showFriends(const tower::FriendsByFloor& friends) {
    for (int floor = 1; floor <= TOP_FLOOR; ++floor) {
        Stage& stage = getStage(floor);
        // The pointer is cleared as the old mark goes, so a floor that has no members now does not
        // keep a removed node.
        if (stage.guildMark) std::exchange(stage.guildMark, nullptr)->removeFromParent();
        const auto found = friends.find(floor);
        // The stage holds its own copy, since onTap() passes the members on long after this call.
        stage.members = found != friends.end() ? found->second : Friends();
        if (stage.members.empty()) continue;
        stage.guildMark = createGuildMark(stage.members);
        stage.node->getVariable("member")->addChild(stage.guildMark);
    }
}

void TowerMap::setCovered(bool isCovered) {
    _header->setSimpleLayout(isCovered);
    // The header's place is measured from the top edge, so it has to move whenever its height
    // changes.
    _header->setPositionY(getContentSize().height - (isCovered ? SIMPLE_HEADER_HEIGHT : HEADER_HEIGHT));
    showMembers(layout(), !isCovered, {"cloud", "footer"});
}

// --- Scrolling.

void TowerMap::scrollTo(const Stage& stage) {
    SceneNode* const container = _road->getContainer();
    const float viewHeight = _road->getViewSize().height;
    const float y = container->toLocal(stage.node->getWorldPosition()).y;
    // Puts the floor in the middle of the view, held within the road's ends. With a view of 400
    // and a content of 2000, y = 1000 gives top 1200 and offset -800; y = 1950 stops at top 2000
    // and offset -1600; y = 100 would give +100 and is held at 0.
    const float top = std::min(y + viewHeight / 2, container->getContentSize().height);
    // A scroll still under way would otherwise carry the road on from the new offset.
    _road->stopScrolling();
    _road->setContentOffset(Vec2(_road->getContentOffset().x, std::min(viewHeight - top, 0.f)));
}

bool TowerMap::followScroll() {
    const float y = _road->getContentOffset().y;
    // The remembered offset starts at a value the road does not rest at, so the first call culls
    // even if nothing has moved.
    if (y == _lastScrollY) return false;
    _lastScrollY = y;
    cull();
    return true;
}

float TowerMap::getScrollRatio() const {
    // The offset runs from 0 down to view height minus content height: with 400 and 2000, -800 is
    // halfway and gives 0.5. The content must be taller than the view, or the divisor is 0.
    return std::abs(_road->getContentOffset().y / (_road->getContainer()->getContentSize().height - _road->getViewSize().height));
}

void TowerMap::cull() {
    const Rect view = _road->worldBox();
    for (const Layer& layer : _layers) {
        // An icon can stick out of its layer's box. The layer stays visible as long as either is
        // in view, because hiding it would hide its icons as well.
        bool isLayerSeen = layer.layerNode->worldBox().intersects(view);
        for (const Stage& stage : layer.stages) {
            const bool isSeen = stage.icon->worldBox().intersects(view);
            isLayerSeen = isLayerSeen || isSeen;
            // Only a change of state is acted on, so icons that stay in or out of view are not
            // resumed or paused again with every movement.
            if (isSeen == stage.node->isVisible()) continue;
            stage.node->setVisible(isSeen);
            isSeen ? stage.node->resume(true) : stage.node->pause(true);
        }
        layer.layerNode->setVisible(isLayerSeen);
    }
}

// cull() passes over icons that are already hidden, so it would not stop them again. That is why
// they are paused here, after the base class has entered.
void TowerMap::onEnter() {
    BuilderPart::onEnter();
    // Coming back from a pushed scene has set them all going.
    for (const Layer& layer : _layers)
        for (const Stage& stage : layer.stages)
            if (!stage.node->isVisible()) stage.node->pause(true);
}

// --- Taps.

void TowerMap::listenToTaps() {
    TouchListener* const listener = TouchListener::create();
    // A touch that starts off the road is declined and brings no further events. The distance
    // restarts with each accepted touch.
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        _touchDistance = 0;
        return _road->worldBox().contains(touch->location());
    };
    // Steps are summed, so 5 out and 5 back make 10 and no longer count as a tap.
    listener->onTouchMoved = [this](Touch* touch, Event*) { _touchDistance += getLastMove(touch); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // The finger may have moved between the last move event and its release, so that step is
        // added as well.
        if (_touchDistance + getLastMove(touch) < TAP_DISTANCE) onTap(touch->location());
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void TowerMap::onTap(const Vec2& location) {
    for (const Layer& layer : _layers) {
        // Within a layer the higher floor is asked first and the first hit ends the search, so one
        // tap leads to one callback at most.
        for (auto stage = layer.stages.rbegin(); stage != layer.stages.rend(); ++stage) {
            // The guild mark comes before the floor, so it wins where their boxes overlap. Without
            // members its area does not react and the tap may go to the floor.
            if (!stage->members.empty() && isHit(stage->node, "touchGMember", location))
                return call(_friendsCallback, stage->floor, stage->members);
            if (isHit(stage->node, "touch", location)) return call(_floorCallback, stage->floor);
        }
    }
}

}  // namespace talvek::parts

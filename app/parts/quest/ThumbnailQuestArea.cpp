/*
 * Fills a map thumbnail from its area and plays its movements. The owner sets the area and the
 * kind before updateView; entrances without an area are given their name and picture through
 * setView. The current pose and a running flag decide whether an animation request is carried out,
 * and the layout's completion callback lowers the flag again. Refreshing replaces the picture and
 * the stars instead of adding to them.
 */
#include "app/parts/quest/ThumbnailQuestArea.h"

#include <utility>
#include <vector>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/cell/TapListener.h"
#include "engine/base/Text.h"
#include "engine/draw/ParticleNode.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace master = parameter::master;
using parameter::DifficultyType;

namespace {

using AreaType = master::QuestArea::Type;

constexpr float STAR_GAP = 2, STAR_LIFT = 10, EVENT_STAR_SCALE = 0.6f;

// A difficulty exists for an area as soon as its first stage does.
bool hasDifficulty(const master::QuestArea* area, DifficultyType difficulty) {
    return rules().findQuestStage(area->questAreaId, difficulty, 1) != nullptr;
}

Sprite* createStar(const master::QuestArea* area, DifficultyType difficulty) {
    // Gold needs every stage of that difficulty cleared; a single one left keeps the star black.
    const bool isCleared = player().getNumberOfUnclearedStages(area, difficulty) < 1;
    return Sprite::create(isCleared ? "2d/quest/quest_icon_star_gold.png" : "2d/quest/quest_icon_star_black.png");
}

// So that particles scroll with the map.
void setParticlePositionTypeRecursive(SceneNode* node) {
    constexpr int MOVES_WITH_PARENT = 1;
    // Goes down through all levels, as emitters may lie deep in a picture. The node passed in is
    // not tested itself, only what lies below it.
    for (const auto& child : node->getChildren()) {
        if (auto* const particles = dynamic_cast<engine::ParticleNode*>(child.get()))
            particles->set("positionType", VariantValue(MOVES_WITH_PARENT));
        setParticlePositionTypeRecursive(child);
    }
}

}  // namespace

ThumbnailQuestArea* ThumbnailQuestArea::create() {
    return dynamic_cast<ThumbnailQuestArea*>(createFromFile("ccbi/parts/quest/ThumbnailQuestArea.ccbi"));
}

void ThumbnailQuestArea::onNodeLoaded(SceneNode*, NodeLoader*) {
    // The layout's position is remembered because setVisibleName sets the stars relative to it;
    // moving them from their current place would add up with each call.
    if (const SceneNode* const stars = getVariable("_starNode")) _starPosition = stars->getPosition();
    _delegate = this;
    _animationCompletedCallback = [this](const std::string&) { _isAnimating = false; };
}

void ThumbnailQuestArea::onEnter() {
    ThumbnailBase::onEnter();
    // The exchange returns the old value, so only the first entry adds a listener. Entering the
    // scene again would otherwise add a second one, and one tap would be reported twice.
    if (!std::exchange(_hearsTaps, true)) addTapListener(this, [this](Touch*) { call(tapCallback, this); });
}

// --- What it shows.

void ThumbnailQuestArea::updateView() {
    if (!ASSERTED(area)) return;
    // Event and boost areas name their layout themselves. For the others it follows from the id:
    // area 7 uses AnimationArea007.ccbi.
    const bool hasOwnIcon = area->areaType == AreaType::EVENT || area->areaType == AreaType::BOOST;
    setView(area->areaName,
            hasOwnIcon ? area->areaIconPath : format("ccbi/parts/quest/animation/AnimationArea%03d.ccbi", area->questAreaId));
    setLabelText("_areaNumberLabel", std::to_string(area->questAreaId));
    updateStarNode();
    updateClearCount();
}

void ThumbnailQuestArea::setView(const std::string& name, const std::string& pictureLayout) {
    if (!pictureLayout.empty()) setAreaFromFilePath(pictureLayout);
    setLabelText("_areaNameLabel", name);
}

void ThumbnailQuestArea::setAreaFromFilePath(const std::string& pictureLayout) {
    // The old picture goes before the new one is loaded. If loading fails, the place stays empty
    // and _picture is null, so the next call does not touch a removed node.
    if (_picture) _picture->removeFromParent();
    _picture = createFromFile(pictureLayout.c_str());
    if (!_picture) return;
    getVariable("areaPos")->addChild(_picture);
    _picture->runAnimation("anim");
    setParticlePositionTypeRecursive(_picture);
}

void ThumbnailQuestArea::updateStarNode() {
    SceneNode* const holder = getVariable("_starNode");
    holder->removeAllChildren();
    const bool isEvent = area->areaType == AreaType::EVENT;
    // An event with no HARD stages gets no stars at all. Other events show a small star for each
    // difficulty they have, and the remaining area types get all three in full size.
    if (isEvent && !hasDifficulty(area, DifficultyType::HARD)) return;

    std::vector<SceneNode*> stars;
    for (const DifficultyType difficulty : {DifficultyType::NORMAL, DifficultyType::HARD, DifficultyType::SUPER_HARD}) {
        if (isEvent && !hasDifficulty(area, difficulty)) continue;
        stars.push_back(createStar(area, difficulty));
        if (isEvent) stars.back()->setScale(EVENT_STAR_SCALE);
    }
    // The list cannot be empty here: an event that comes this far has HARD, and the other types
    // have added three stars.
    const float height = stars.front()->getContentSize().height;
    SceneNode* const row = NodeUtil::createHorizontalLayer(stars, height, STAR_GAP, NodeUtil::ALIGN_BOTTOM);
    // Moving by half the width centres the row on its holder: a row 90 wide starts at -45.
    row->setPosition({-row->getContentSize().width / 2, isEvent ? STAR_LIFT : 0});
    holder->addChild(row);
}

void ThumbnailQuestArea::updateClearCount() {
    // A daily count of 0 means no limit. Boost areas are left out as well; their remaining clears
    // come with the server's answer after a battle.
    const bool isLimited = area->dailyClearableCount != 0 && area->areaType != AreaType::BOOST;
    showMembers(this, isLimited, {"_clearCountNode"});
    if (!isLimited) return;
    // With 3 clears a day, 1 used leaves 2 in yellow, and 3 used leave 0 in gray.
    const int left = area->dailyClearableCount - player().getNumberOfQuestAreaClearCount(area->questAreaId);
    for (const char* const label : {"_clearableNumLabel1", "_clearableNumLabel2"})
        getVariableAs<Label*>(label)->setTextColor(left == 0 ? Color4B::GRAY : Color4B::YELLOW);
    setLabelText("_clearableNumLabel2", "%d회", left);
}

void ThumbnailQuestArea::setVisibleLock(bool visible) { showMembers(this, visible, {"_lockSprite"}); }

void ThumbnailQuestArea::setVisibleStar(bool visible) { showMembers(this, visible, {"_starNode"}); }

void ThumbnailQuestArea::setVisibleNewBadge(bool visible) { showMembers(this, visible, {"_newBadge"}); }

void ThumbnailQuestArea::setVisibleName(bool visible) {
    showMembers(this, visible, {"_nameNode"});
    // With the name hidden the stars move up by 10. An event's row already stands 10 higher inside
    // this node, so there both lifts add up to 20.
    getVariable("_starNode")->setPosition(_starPosition + Vec2(0, visible ? 0 : STAR_LIFT));
}

// --- How it moves.

void ThumbnailQuestArea::inAnimation() {
    // A request during a running animation is dropped, not queued; the caller has to ask again
    // later.
    if (_isAnimating || _pose == Pose::IN) return;
    _pose = Pose::IN;
    _isAnimating = true;
    runAnimation("in");
}

void ThumbnailQuestArea::idleAnimation() {
    // Does not look at the running flag, so it can replace a movement under way, and does not
    // raise it either. The pose then counts as OUT: a following outAnimation does nothing, while
    // inAnimation may play. Theme events stay in place.
    if (_pose == Pose::OUT || kind == Kind::THEME_EVENT) return;
    _pose = Pose::OUT;
    runAnimation("idle");
}

void ThumbnailQuestArea::outAnimation() {
    if (_isAnimating || _pose == Pose::OUT || kind == Kind::THEME_EVENT) return;
    _pose = Pose::OUT;
    _isAnimating = true;
    runAnimation("out");
}

void ThumbnailQuestArea::resetAnimation() {
    // With NONE no pose counts as reached, so each of the animations may play again, even if the
    // last one never reported its end.
    _pose = Pose::NONE;
    _isAnimating = false;
}

}  // namespace talvek::parts

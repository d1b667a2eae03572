/*
 * Dresses a card for one skill and turns touches on it into taps and long taps. setSkillInfo()
 * stores the skill before it touches the frame and the passive marks, because those helpers read
 * the stored skill; later calls to setTurn() and setActive() change the turns, the usability and
 * the glow. Passive skills use labels of their own and a single overlay child that is found by its
 * tag. A touch goes from press() through update() to letGo(), and _moved and _longTapFired decide
 * whether a tap follows.
 */
#include "app/parts/skill/SkillCell.h"

#include "app/gui/GuiUtil.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/skill/SkillCellAuto.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "engine/widget/Reach.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using namespace gui::util;
using parameter::master::Skill;
using parameter::master::SkillRarityType;

namespace {

constexpr int OVERLAY_TAG = 120838;
constexpr int PRESS_TAG = 120837;
constexpr float PRESSED_SCALE = 0.95f, PRESS_SECONDS = 0.05f;
constexpr float LONG_TAP_SECONDS = 0.7f;

// A skill without an element gets the value-initialised ElementType, so callers need no null
// check.
ElementType elementOf(const Skill* skill) { return skill->element ? skill->element->elementType : ElementType(); }

// A count of 1 or less means there is no wait to show: showPassiveMarks() then hides the turns,
// and setTurn() writes "∞" for skills that are not passive.
bool hasCoolTime(const Skill* skill) { return skill->turnCount > 1; }

void setTextColor(const BuilderNode* layout, const char* member, const Color3B& color) {
    if (auto* const label = layout->getVariableAs<Label*>(member)) label->setTextColor(Color4B(color));
}

}  // namespace

bool SkillCell::init() {
    if (!BuilderNode::init()) return false;
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        if (!_touchEnabled || !touchReaches(this, touch->start()) || !worldBox().contains(touch->start())) return false;
        press();
        return true;
    };
    listener->onTouchMoved = [this](Touch* touch, Event*) {
        const Vec2 way = touch->location() - touch->start();
        // Stays set until the next press, so a finger that wanders off and comes back makes no
        // tap. Distance along either axis is enough.
        if (std::abs(way.x) > DRAG_DISTANCE || std::abs(way.y) > DRAG_DISTANCE) _moved = true;
    };
    listener->onTouchEnded = [this](Touch*, Event*) {
        // The press ends before a callback runs. letGo() leaves _moved and _longTapFired alone,
        // because they are still needed here.
        letGo();
        if (_longTapFired || _moved) return;
        _tapCallback ? call(_tapCallback, this) : openDetail();
    };
    listener->onTouchCancelled = [this](Touch*, Event*) { letGo(); };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void SkillCell::onNodeLoaded(SceneNode*, NodeLoader*) {
    showMembers(this, false, {"_equipedIcon"});
    reset();
}

void SkillCell::onEnter() {
    BuilderNode::onEnter();
    // press() and letGo() apply this scale to "_frame", so the layout must give "base" and
    // "_frame" the same one.
    if (const SceneNode* const base = getVariable("base")) _frameScale = base->getScale();
}

void SkillCell::setSkillInfo(const parameter::user::BattleCharacterSkill* skill) {
    setSkillInfo(skill ? skill->skill : nullptr, skill ? skill->skillLevel : 0);
}

void SkillCell::setSkillInfo(const Skill* skill, int level) {
    if (!skill) return reset();
    _level = level;
    setLabelText("level", "Lv.%d", level);
    showMembers(this, level > 0, {"levelBg"});
    // A skill that is shown already keeps what battle says of it.
    if (skill == _skill) return;
    // Must precede showFrame(), setTurn() and isPassive(), which work on the stored skill. Since
    // reset() clears it, setting the same skill after a reset dresses the card in full again.
    _skill = skill;

    const ElementType element = elementOf(skill);
    const SkillRarityType rarity = skill->skillRarityType;
    removeOverlay();
    showMembers(this, false, {"_spriteBlank", "inactive", "_spritePassiveMask"});
    showMembers(this, true, {"base", "_frame", "icon", "rarityNode"});
    setLabelText("name", skill->name);
    if (skill->element) setSpriteTexture("icon", skill->element->imagePath);
    setSpriteTexture("base", getSkillBasePath(CELL_MEDIUM, element));
    setSpriteTexture("clock", getSkillClockIconPath(element));
    showFrame(false);

    const Color3B color = getElementColor(element);
    for (const char* label : {"turn", "_labelPassiveTurn", "rarityLabel"}) setTextColor(this, label, color);
    const bool isNormal = rarity == SkillRarityType::NORMAL;
    showMembers(this, isNormal, {"rarityLabel"});
    showMembers(this, !isNormal, {"rarityIcon"});
    if (isNormal) {
        setLabelText("rarityLabel", std::string("통상"));
    } else {
        setSpriteTexture("rarityIcon", getSkillRarityIconPath(rarity));
    }

    // setTurn() shows "turnNode" for every kind of skill, so it has to come before
    // showPassiveMarks(), which hides the node again for a passive without turns.
    setTurn(skill->turnCount);
    showMembers(this, !isPassive(), {"clock", "turn"});
    showMembers(this, false, {"_nodePassive", "_nodePassiveTurn"});
    if (isPassive()) showPassiveMarks();
}

void SkillCell::reset() {
    _skill = nullptr;
    _level = 0;
    for (const char* label : {"name", "level", "inactiveLabel"}) setLabelText(label, std::string());
    showMembers(
        this, false,
        {"levelBg", "base", "icon", "_frame", "inactive", "_nodePassive", "turnNode", "rarityNode", "_spritePassiveMask"});
    showMembers(this, true, {"_spriteBlank"});
    removeOverlay();
}

void SkillCell::setTurn(int turns) {
    if (!_skill) return;
    const char* const label = isPassive() ? "_labelPassiveTurn" : "turn";
    // A passive prints its number as it is. For other skills 3 gives "3", while 1 gives "∞".
    setLabelText(label, isPassive() || turns > 1 ? std::to_string(turns) : "∞");
    setVisibleTurn(true);
}

void SkillCell::setVisibleTurn(bool visible) { showMembers(this, visible, {"turnNode"}); }

void SkillCell::setActive(bool active, const std::string& reason) {
    if (!active) setLabelText("inactiveLabel", reason);
    showMembers(this, !active, {"inactive"});
    // Both ways give a passive its automatic frame; only the active one adds the overlay and the
    // mask.
    if (isPassive()) return active ? setPassiveActivating(true) : setIsCoolTime(true);
    removeOverlay();
    showMembers(this, false, {"_spritePassiveMask"});
}

void SkillCell::setPassiveActivating(bool on) {
    if (!isPassive()) return;
    // Removing first keeps repeated calls from piling up overlays, and it is also what ends the
    // glow when switching off.
    removeOverlay();
    showFrame(on);
    showMembers(this, on, {"_spritePassiveMask"});
    if (!on) return;
    auto* const overlay = SkillCellAuto::create();
    if (!overlay) return;
    overlay->setPosition(Vec2(getContentSize()) / 2);
    addChild(overlay, 0, OVERLAY_TAG);
    overlay->setElementType(elementOf(_skill));
    overlay->hasCooltime(hasCoolTime(_skill));
    overlay->runAnimation("loop");
}

void SkillCell::setIsCoolTime(bool on) {
    if (!isPassive()) return;
    removeOverlay();
    showMembers(this, false, {"_spritePassiveMask"});
    showFrame(on);
    if (on) showPassiveMarks();
}

// False for an empty cell, so code behind this check can use _skill without testing it for null.
bool SkillCell::isPassive() const { return _skill && (_skill->skillType == 5 || _skill->skillType == 6); }

// Needs a stored skill, which the callers ensure through isPassive(). The two nodes exclude each
// other: one is for passives without turns, the other has room for a clock.
void SkillCell::showPassiveMarks() {
    const ElementType element = elementOf(_skill);
    const bool hasTurns = hasCoolTime(_skill);
    showMembers(this, !hasTurns, {"_nodePassive"});
    showMembers(this, hasTurns, {"_nodePassiveTurn"});
    const std::string text = getSkillPassiveTextPath(element, false);
    if (!hasTurns) {
        setSpriteTexture("_spritePassive", text);
        setVisibleTurn(false);
        return;
    }
    setSpriteTexture("_spritePassiveClock", getSkillClockIconPath(element));
    setSpriteTexture("_spritePassiveTurn", text);
}

// Reads _skill unchecked, so it must not be called on an empty cell.
void SkillCell::showFrame(bool isAuto) {
    setSpriteTexture("_frame", getSkillFramePath(CELL_MEDIUM, _skill->skillRarityType, isAuto));
}

void SkillCell::removeOverlay() { removeChildByTag(OVERLAY_TAG); }

void SkillCell::press() {
    _pressed = true;
    _moved = _longTapFired = false;
    _pressTime = 0;
    if (SceneNode* const frame = getVariable("_frame")) {
        auto* const shrink = ScaleTo::create(PRESS_SECONDS, _frameScale * PRESSED_SCALE);
        shrink->setTag(PRESS_TAG);
        frame->runAction(shrink);
    }
    startUpdate();
}

void SkillCell::letGo() {
    stopUpdate();
    if (!_pressed) return;
    _pressed = false;
    SceneNode* const frame = getVariable("_frame");
    if (!frame) return;
    // A quick tap can end within the 0.05 seconds of shrinking. If the action went on, it would
    // make the frame small again after the scale is restored.
    frame->stopAction(PRESS_TAG);
    frame->setScale(_frameScale);
}

void SkillCell::update(float seconds) {
    _pressTime += seconds;
    // The time counts from 0 in press() and has to exceed 0.7 seconds. Without a long tap callback
    // the flag stays false, so even a long hold ends as a tap. Setting the flag before the call
    // limits it to once per press.
    if (_moved || _longTapFired || _pressTime <= LONG_TAP_SECONDS || !_longTapCallback) return;
    _longTapFired = true;
    call(_longTapCallback, this);
}

void SkillCell::openDetail() const {
    if (_skill) SkillRankingSkillDetailContainer::openPopup(_skill, _level);
}

}  // namespace talvek::parts

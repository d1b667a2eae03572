/*
 * Shows where a run stands: its section, the turn icons with a light on the present one, a fitness
 * gauge and a condition arrow. The values are read from thisRun when an update method is called,
 * and kept as last shown. setDate is the main path: it renews the section if that changed, then
 * the condition, and has moveLight pass the light on if the turn is new. updateView sets the icons
 * without that transition.
 */
#include "app/parts/produce/header/ProduceHeader.h"

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/ConditionArrow.h"
#include "app/parts/produce/header/HpGauge.h"
#include "app/parts/produce/header/ProduceHeaderTurnIcon.h"
#include "app/scene/produce/HeaderManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::ProduceProgress;
using namespace thisRun;

namespace {

constexpr float USUAL_MAX_FITNESS = 100;
constexpr float ABOVE_TUTORIAL_MASK = 100;

NineSliceSprite* createBar(const char* name) {
    return NineSliceSprite::create(format("2d/produce/header/produce_home_header_energy_%s.png", name));
}

ProduceHeaderTurnIcon::Type typeOf(int turn) {
    if (progress().isBattleTurn(turn)) return ProduceHeaderTurnIcon::BATTLE;
    return progress().isEventTurn(turn) ? ProduceHeaderTurnIcon::EVENT : ProduceHeaderTurnIcon::NORMAL;
}

}  // namespace

ProduceHeader* ProduceHeader::shared() { return scene::HeaderManager::getInstance()->request(scene::HeaderManager::PRODUCE); }

ProduceHeader* ProduceHeader::moveTo(SceneNode* parent) {
    ProduceHeader* const header = shared();
    header->removeFromParent();
    parent->addChild(header);
    return header;
}

bool ProduceHeader::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceHeader.ccbi")) return false;
    const Size window = Engine::getInstance()->windowSize();
    setPosition({(window.width - getContentSize().width) / 2, window.height - getContentSize().height});
    layout()->setSpriteTexture("_bg", "2d/produce/header/produce_header_turn_bg_%02d.png", progress().produceId);
    _arrow = ConditionArrow::create();
    layout()->getVariable("_conditionNode")->addChild(_arrow);
    addGauge();
    for (int number = 1; number <= ProduceProgress::SECTION_TURNS; ++number) {
        _turnIcons.push_back(layout()->getVariableAs<ProduceHeaderTurnIcon*>(format("_turnIcon%d", number).c_str()));
        if (!ASSERTED(_turnIcons.back())) return false;
    }
    // Needs the arrow, the gauge and the icons made above. The kept section and turn are still 0,
    // so a run in section 1 or later gets its section and light set here.
    setDate();
    return true;
}

void ProduceHeader::addGauge() {
    const float maximum = condition().maxFitness;
    NineSliceSprite* const light = createBar("bar_03_light");
    light->setName("tiredLight");
    light->setBlend(BlendMode::additive);
    _gauge = HpGauge::create();
    // The light has to be the second entry, because the gauge blinks that one. With a maximum of
    // 100 the bars end at 0.47, 0.47, 0.62 and 1.
    _gauge->setup({{LOW_FITNESS / maximum, createBar("bar_03")},
                   {LOW_FITNESS / maximum, light},
                   {MIDDLE_FITNESS / maximum, createBar("bar_02")},
                   {1, createBar("bar_01")}},
                  createBar("bg"));
    _gauge->setMaxValue(maximum);
    _gauge->setMaxRate(maximum / USUAL_MAX_FITNESS);
    updateFitnessBar(nullptr, false);
    layout()->getVariable("_hpNode")->addChild(_gauge);
}

void ProduceHeader::setSection(int section) {
    _section = section;
    layout()->setSpriteTexture("_sectionIdSprite", "2d/produce/header/produce_section_text_%d.png", section);
    // Starts one below the section's first turn because the loop adds before it assigns: section 2
    // begins its icons at SECTION_TURNS + 1.
    int turn = (section - 1) * ProduceProgress::SECTION_TURNS;
    for (ProduceHeaderTurnIcon* const icon : _turnIcons) {
        icon->_turn = ++turn;
        icon->setType(typeOf(turn));
    }
    updateFitnessBar(nullptr, true);
    updateCondition();
}

void ProduceHeader::setDate(std::function<void()> done) {
    // The section goes first, so that the icons carry their new turns when moveLight looks for the
    // present one.
    if (progress().getSectionId() != _section) setSection(progress().getSectionId());
    updateCondition();
    // Stores the new turn and compares the old one in the same step; on an equal turn the light
    // stays and done is not delayed.
    if (std::exchange(_turn, progress().turn) == progress().turn) return call(done);
    moveLight(std::move(done));
}

void ProduceHeader::moveLight(std::function<void()> done) {
    ProduceHeaderTurnIcon *current = nullptr, *previous = nullptr;
    // The icon just before the present turn is left for its fade only if it is lit. After a jump
    // from turn 3 to 6, icon 5 is not lit and is set as past, and icon 3 loses its light without a
    // fade.
    for (ProduceHeaderTurnIcon* const icon : _turnIcons) {
        if (icon->_turn == _turn)
            current = icon;
        else if (icon->_turn == _turn - 1 && icon->isLit())
            previous = icon;
        else
            icon->setActive(icon->_turn > _turn);
    }
    if (!current) return call(done);
    // At other speeds the new light waits for the old one to go out; at the fast speed both play
    // together.
    if (previous && base()._speedType != parameter::ProduceBase::FAST_SPEED)
        return previous->turnOffLight([current, done] { current->turnOnLight(done); });
    if (previous) previous->turnOffLight(nullptr);
    current->turnOnLight(std::move(done));
}

void ProduceHeader::updateView() {
    for (ProduceHeaderTurnIcon* const icon : _turnIcons) {
        if (icon->_turn == _turn)
            icon->runLoopAnimation();
        else
            icon->setActive(icon->_turn > _turn);
    }
    updateCondition();
    updateFitnessBar(nullptr, false);
}

void ProduceHeader::updateFitnessBar(const std::function<void()>& done, bool animated) {
    _fitness = condition().fitness;
    _gauge->setCurrentValue(_fitness, animated);
    call(done);
}

void ProduceHeader::updateMaxFitnessBar(float maximum) {
    _gauge->setMaxValue(maximum);
    // With a fitness of 60, going from 100 to 120 makes the bars 8 longer and drops the share from
    // 0.6 to 0.5. The value itself is the same, so no sound is played.
    _gauge->setMaxRate(maximum / USUAL_MAX_FITNESS);
    _gauge->setCurrentValue(_fitness, true);
}

void ProduceHeader::updateCondition() {
    _condition = condition().getConditon();
    _arrow->setCondition(_condition, condition().fightingSpiritFlag);
}

// Changes the arrow alone: getCondition keeps the run's value, and the next updateCondition shows
// it again.
void ProduceHeader::setForciblyCondition(int shown, bool fightingSpirit) { _arrow->setCondition(shown, fightingSpirit); }

void ProduceHeader::setTutorial() { NodeUtil::setGlobalZOrderRecursion(ABOVE_TUTORIAL_MASK, layout()->getVariable("_hpText")); }

void ProduceHeader::setVisibleCondtion(bool visible) { showMembers(layout(), visible, {"_conditionNode", "_conditionText"}); }

void ProduceHeader::setVisibleFitness(bool visible) { showMembers(layout(), visible, {"_hpNode", "_hpText"}); }

}  // namespace talvek::parts

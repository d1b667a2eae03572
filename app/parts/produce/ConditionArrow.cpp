#include "app/parts/produce/ConditionArrow.h"

#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool ConditionArrow::init() {
    if (!SceneNode::init()) return false;
    _arrow = BuilderNode::createFromFile("ccbi/parts/produce/animation/ConditionArrow.ccbi");
    _effect = BuilderNode::createFromFile("ccbi/parts/produce/animation/ConditionArrowEf.ccbi");
    if (!ASSERTED(_arrow && _effect)) return false;
    addChild(_arrow);
    addChild(_effect);
    return true;
}

void ConditionArrow::setCondition(int condition, bool fightingSpirit) {
    const bool isNews = condition != _condition || fightingSpirit != _fightingSpirit;
    _condition = condition;
    _fightingSpirit = fightingSpirit;
    if (isNews) changeConditionArrowSprite();
    runIdringAnimation();
}

void ConditionArrow::changeCondition(int condition, bool fightingSpirit, std::function<void()> done) {
    if (condition == _condition && fightingSpirit == _fightingSpirit) return call(done);
    const bool isUp = fightingSpirit || _condition < condition;
    const auto finish = [this, condition, fightingSpirit, done = std::move(done)](const std::string&) {
        _arrow->_animationCompletedCallback = nullptr;
        setCondition(condition, fightingSpirit);
        call(done);
    };
    // It hops, hops the other way, and takes its new look.
    _arrow->_animationCompletedCallback = [this, isUp, finish](const std::string&) {
        changeConditionArrowSprite();
        _arrow->_animationCompletedCallback = finish;
        _arrow->runAnimation(isUp ? CONDITION_DOWN_ANIMATION : CONDITION_UP_ANIMATION);
        _effect->runAnimation(isUp ? CONDITION_DOWN_EF_ANIMATION : CONDITION_UP_EF_ANIMATION);
    };
    _arrow->runAnimation(isUp ? CONDITION_UP_ANIMATION : CONDITION_DOWN_ANIMATION);
}

void ConditionArrow::changeConditionArrowSprite() {
    for (const char* member : {"_conditionArrowSprite", "_conditionArrowSpriteEf"})
        _arrow->setSpriteTexture(member, "2d/produce/header/produce_header_tension_%02d.png", getCurrentConditionIdx());
}

void ConditionArrow::runIdringAnimation() { _arrow->runAnimation(format("Tension%02dIdring", getCurrentConditionIdx()).c_str()); }

}  // namespace talvek::parts

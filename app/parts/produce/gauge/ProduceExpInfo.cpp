/*
 * Fills a row of four point displays, each with its current points, a gain and a bonus gain.
 * Loading the layout finds the four contents and sets their pictures, so it has to come before
 * points are set. A setter on the row goes through setAll, which hands each content the value of
 * its own kind. The gains are only prepared by their setters; runInUpExpAnimation reads the stored
 * amounts and brings them into view.
 */
#include "app/parts/produce/gauge/ProduceExpInfo.h"

#include "app/gui/GuiUtil.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto GOLD_FONT = "fonts/produce_pt_num-_gold-export.fnt", GREEN_FONT = "fonts/produce_pt_num-_green-export.fnt",
               BONUS_FONT = "fonts/produce_pt_num_orange-export.fnt";
constexpr int GOLD_POINTS = 100;
constexpr float SCALE_BESIDE_BONUS = 0.8f;
// In the order of parameter::POINT_TYPES, since both are read with the same index.
constexpr const char* CONTENTS[] = {"_strength", "_agility", "_dexterity", "_spirit"};

}  // namespace

void ProduceExpContent::setup(parameter::master::EffectStatusType type) {
    setSpriteTexture("_icon", gui::util::getProduceEffectStatusSmallIcon(type));
    setSpriteTexture("_text", gui::util::getProduceEffectStatusText(type));
}

void ProduceExpContent::setExpLabelString(int points) { setLabelText("_expLabel", "%d", points); }

// Zero hides the holder and keeps the old label. Other values change the label but do not show the
// holder, which is left to runInUpExpAnimation.
void ProduceExpContent::showGain(Label*& label, const char* holder, const char* font, int points) {
    if (points == 0) return showMembers(this, false, {holder});
    if (!label) {
        label = Label::create();
        getVariable(holder)->addChild(label);
    }
    label->setBitmapFont(font);
    label->setString(format("+%d", points));
}

void ProduceExpContent::setUpExpLabelString(int points) {
    _upExp = points;
    // 100 is already gold, 99 still green.
    showGain(_upLabel, "_upExpNode", points >= GOLD_POINTS ? GOLD_FONT : GREEN_FONT, points);
}

void ProduceExpContent::setUpExpBonusLabelString(int points) {
    _bonusExp = points;
    showGain(_bonusLabel, "_upBonusExpNode", BONUS_FONT, points);
    getVariable("_scaleNode")->setScale(points != 0 ? SCALE_BESIDE_BONUS : 1);
}

void ProduceExpContent::runInUpExpAnimation() {
    showMembers(this, _upExp != 0, {"_upExpNode"});
    showMembers(this, _bonusExp != 0, {"_upBonusExpNode"});
    runAnimation("inUpExp");
}

void ProduceExpContent::addLimitTrainingBurstEffect() {
    // The member is cleared as the effect is removed, so a third call builds a new one.
    if (_burstEffect) return std::exchange(_burstEffect, nullptr)->removeFromParent();
    _burstEffect = BuilderNode::createFromFile("ccbi/parts/produce/animation/TrainingKiichiBurstNumEf.ccbi");
    if (ASSERTED(_burstEffect)) getVariable("_upBonusExpNode")->addChild(_burstEffect, 1);
}

void ProduceExpInfo::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (size_t i = 0; i < _contents.size(); ++i) {
        _contents[i] = getVariableAs<ProduceExpContent*>(CONTENTS[i]);
        if (ASSERTED(_contents[i])) _contents[i]->setup(parameter::POINT_TYPES[i]);
    }
}

void ProduceExpInfo::setAll(void (ProduceExpContent::*set)(int), const ExperimentPoint* points) {
    // Null becomes 0 for each kind, which takes away the gains but makes the plain points read 0.
    for (size_t i = 0; i < _contents.size(); ++i) (_contents[i]->*set)(points ? points->get(parameter::POINT_TYPES[i]) : 0);
}

void ProduceExpInfo::runInUpExpAnimation() {
    for (ProduceExpContent* const content : _contents) content->runInUpExpAnimation();
}

void ProduceExpInfo::setLimitBurstTrainingView() {
    for (ProduceExpContent* const content : _contents) content->addLimitTrainingBurstEffect();
}

}  // namespace talvek::parts

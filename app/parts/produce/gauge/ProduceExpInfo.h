#pragma once

#include <array>

#include "app/parameter/produce/Points.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Label;
}

namespace talvek::parts {

// The points of one kind, with what a training would add above them.
class ProduceExpContent : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceExpContent";

    void setup(parameter::master::EffectStatusType type);
    void setExpLabelString(int points);
    // These two are shown by the animation.
    void setUpExpLabelString(int points);
    void setUpExpBonusLabelString(int points);
    void runInUpExpAnimation();
    // On, and with the next call off.
    void addLimitTrainingBurstEffect();

private:
    void showGain(Label*& label, const char* holder, const char* font, int points);

    int _upExp = 0, _bonusExp = 0;
    Label *_upLabel = nullptr, *_bonusLabel = nullptr;
    SceneNode* _burstEffect = nullptr;
};

// All four kinds in a row. Layouts hold "ccbi/parts/produce/ProduceExpInfo.ccbi".
class ProduceExpInfo : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceExpInfo";
    using ExperimentPoint = parameter::master::ExperimentPoint;

    void setExp(const ExperimentPoint* points) { setAll(&ProduceExpContent::setExpLabelString, points); }
    void setUpExp(const ExperimentPoint& points) { setAll(&ProduceExpContent::setUpExpLabelString, &points); }
    // Null for none.
    void setUpBonusExp(const ExperimentPoint* points) { setAll(&ProduceExpContent::setUpExpBonusLabelString, points); }
    void runInUpExpAnimation();
    void setLimitBurstTrainingView();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void setAll(void (ProduceExpContent::*set)(int), const ExperimentPoint* points);

    std::array<ProduceExpContent*, 4> _contents{};
};

}  // namespace talvek::parts

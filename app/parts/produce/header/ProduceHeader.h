#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class ConditionArrow;
class HpGauge;
class ProduceHeaderTurnIcon;

// The strip at the top of a run's scenes: the section's turns, the fitness and the condition. There is one for the whole
// run, and it shows a change only when it is told to.
class ProduceHeader : public BuilderPart {
public:
    // Up to these values the main character is tired, and not fresh.
    static constexpr float LOW_FITNESS = 47, MIDDLE_FITNESS = 62;

    // That of `scene::HeaderManager`.
    static ProduceHeader* shared();
    // The same, taken from where it was.
    static ProduceHeader* moveTo(SceneNode* parent);
    bool init() override;

    void setSection(int section);
    // Moves the light to the run's turn.
    void setDate(std::function<void()> done = nullptr);
    void updateView();
    // `done` does not wait for the gauge.
    void updateFitnessBar(const std::function<void()>& done, bool animated);
    void updateMaxFitnessBar(float maximum);
    void updateCondition();
    // As of the last update.
    int getCondition() const { return _condition; }
    void setForciblyCondition(int condition, bool fightingSpirit);
    void runAnimationForGatePopup() { updateCondition(); }

    // Lifts the gauge's caption above the tutorial's mask.
    void setTutorial();
    void setVisibleCondtion(bool visible);
    void setVisibleFitness(bool visible);

private:
    void addGauge();
    void moveLight(std::function<void()> done);

    ConditionArrow* _arrow = nullptr;
    HpGauge* _gauge = nullptr;
    std::vector<ProduceHeaderTurnIcon*> _turnIcons;
    int _section = 0, _turn = 0;
    float _fitness = 0;
    int _condition = 0;
};

}  // namespace talvek::parts

#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter {
class TrainingMonsterInfo;
}

namespace talvek::parameter::master {
class ExperimentPoint;
}

namespace talvek::parameter::user {
class Menu;
}

namespace talvek::parts {

class ProduceTrainingEffect;
class ProduceTrainingMenuBtn;
class ProduceTrainingMenuContainer;

// The choice of a turn's training: a row of menus, what the one in focus would give, and the way back.
class ProduceTraining : public BuilderPart {
public:
    using Menu = parameter::user::Menu;

    bool init() override;

    std::function<void(const Menu* menu)> _focusCallback;
    // Once.
    std::function<void(ProduceTrainingMenuBtn* button)> _decideCallback;

    // With the points that the main character has.
    void setup(const std::vector<Menu>& menus, const parameter::master::ExperimentPoint& points);
    void setTrainingMonsterInfo(const parameter::TrainingMonsterInfo* info);
    void setEventIconVisible(bool visible);
    void runInAniamation();

    ProduceTrainingMenuContainer* getSelecter() const { return _container; }
    ProduceTrainingEffect* getEffect() const { return _effect; }
    // The one that is in focus at first.
    ProduceTrainingMenuBtn* getLeftBtn() const;
    // Room for the weather's gauge.
    SceneNode* getAttachment() const { return layout()->getVariable("attachment"); }
    void goBack();

private:
    ProduceTrainingEffect* _effect = nullptr;
    ProduceTrainingMenuContainer* _container = nullptr;
    bool _isDecided = false;
};

}  // namespace talvek::parts

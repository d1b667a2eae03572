#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parameter {
class TrainingMonsterInfo;
}

namespace talvek::parameter::user {
class Menu;
}

namespace talvek::parts {

class ProduceCharacterEvaluation;
class ProduceExpInfo;

// The name and the level of a training, and how likely it is to hurt.
class ProduceTrainingMainInfo : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceTrainingMainInfo";

    void setTrainingData(const parameter::user::Menu* menu);
    void runInjuryLoopAnimation();
    void changeTrainingAniamtion();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    Vec2 _home;
    // From 1 to 3.
    int _injuryLevel = 0;
};

// How many monsters haunt a training.
class ProduceTrainingMenuMonsterBigInfo : public BuilderPart {
public:
    bool init() override;
    void setApperMonsterCount(int count);

private:
    int _grade = 0;
};

// What the training in focus would give, and who would join it.
class ProduceTrainingEffect : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceTrainingEffect";

    using BuilderNode::update;
    void update(const parameter::user::Menu* menu, bool animate);
    void setTrainingMonsterInfo(const parameter::TrainingMonsterInfo* info);
    void setEventIconVisible(bool visible);
    void runInAnimation(std::function<void()> done);
    void runExpAndCharacterAnimation();
    // Either way the weather's markers light up.
    void setTapEnableCharacterEvaluation(bool enabled);

    ProduceExpInfo* getExpInfo() const { return _expInfo; }
    const std::vector<ProduceCharacterEvaluation*>& getCharacterEvaluationList() const { return _frames; }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showMonsters();
    void showWeatherMarkers();

    const parameter::user::Menu* _menu = nullptr;
    ProduceExpInfo* _expInfo = nullptr;
    ProduceTrainingMainInfo* _mainInfo = nullptr;
    std::vector<ProduceCharacterEvaluation*> _frames;
    const parameter::TrainingMonsterInfo* _monsterInfo = nullptr;
    ProduceTrainingMenuMonsterBigInfo* _monsterCounter = nullptr;
};

}  // namespace talvek::parts

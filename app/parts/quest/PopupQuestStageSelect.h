#pragma once

#include <functional>

#include "app/parts/popup/base/PopupBase.h"
#include "app/parts/quest/QuestAreaInfo.h"

namespace talvek::parts {

class AlertMessage;
class QuestStageList;
class TutorialMask;

// The stages of an area to choose from, with the difficulty, and the ways to its drops and to what others fight with.
class PopupQuestStageSelect : public PopupBase {
public:
    using AreaInfo = QuestAreaInfo;

    static PopupQuestStageSelect* create() { return make<PopupQuestStageSelect>(); }
    bool init() override;

    // `listShown` is told whenever the last cell has come in.
    void setup(const parameter::master::QuestArea* area, const std::function<void()>& listShown,
               parameter::DifficultyType difficulty);
    void setParameter(const parameter::master::QuestArea* area, parameter::DifficultyType difficulty);
    const AreaInfo& getAreaInfo() const { return _areaInfo; }
    std::function<void(const parameter::master::QuestStage* stage)> stageSelectedCallback;

    // Whether the next difficulty is open and still untouched.
    bool isReleaseDificultNodeActive() const;

private:
    void showArea();
    void updateDifficultyButton();
    void changeDifficulty();
    void showDrops();
    void doStrengthBallQuestProcess();
    void pointAtFirstStage();
    void select(const parameter::master::QuestStage* stage);

    AreaInfo _areaInfo;
    QuestStageList* _stageList = nullptr;
    AlertMessage* _alert = nullptr;
    TutorialMask* _tutorialMask = nullptr;
    bool _returnedFromBoostPrologue = false;
};

}  // namespace talvek::parts

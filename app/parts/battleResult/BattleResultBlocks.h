#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class QuestArea;
class QuestStage;
}  // namespace talvek::parameter::master
namespace talvek::scene {
struct QuestTopArgument;
}

namespace talvek::parts {

// What the server advises after a defeat.
class BattleResultLoseAdvice : public BuilderPart {
public:
    static BattleResultLoseAdvice* create() { return make<BattleResultLoseAdvice>(); }
    bool init() override;

    void setTexts(const VariantMap& advice);
};

// The time of a clear beside the stage's best.
class BattleResultTime : public BuilderPart {
public:
    static BattleResultTime* create() { return make<BattleResultTime>(); }
    bool init() override;

    // In seconds. The clear is recorded already.
    void setup(long long clearTime, bool isNewRecord, const parameter::master::QuestStage* stage);
};

// Ends a quest's result: back to the stages, the same one again, or the next. Its user plays "in_quest" or "inNovel".
class BattleResultQuestActionSelect : public BuilderPart {
public:
    using QuestArea = parameter::master::QuestArea;
    using QuestStage = parameter::master::QuestStage;

    static BattleResultQuestActionSelect* create() { return make<BattleResultQuestActionSelect>(); }
    bool init() override;

    // Without an area it is the stage's.
    void setup(const QuestStage* stage, const QuestArea* area, bool useQuestOut);
    SceneNode* getNode(const std::string& name) const { return layout()->getVariable(name.c_str()); }
    // An event's area lies on that event's map.
    static void setEventDataArgument(const QuestArea* area, scene::QuestTopArgument* argument);

    // When the player has chosen.
    std::function<void()> _closeCallback;

private:
    void findNextStage(const QuestArea* area);
    // Without a stage it leads to the area's list.
    void leave(int areaId, const QuestStage* stage, int difficulty);

    const QuestStage *_stage = nullptr, *_nextStage = nullptr;
    // Only if the next stage lies in another area.
    const QuestArea* _nextArea = nullptr;
    std::string _outTimeline = "out";
};

}  // namespace talvek::parts

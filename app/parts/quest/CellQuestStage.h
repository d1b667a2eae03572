#pragma once

#include <functional>
#include <memory>

#include "app/parts/quest/QuestAreaInfo.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A stage in the list: its enemies, what it costs and brings, and the button that chooses it. One that can't be played
// tells why when it is tapped.
class CellQuestStage : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CellQuestStage";
    using StageInfo = QuestAreaInfo::StageInfo;

    static CellQuestStage* create();
    using BuilderNode::update;
    void update(std::shared_ptr<const StageInfo> info);
    const StageInfo* getStageInfo() const { return _stageInfo.get(); }

    std::function<void(CellQuestStage* cell)> tapCallback;
    std::function<void()> appearedCallback, disappearedCallback;

    // Out of sight, ready to come in.
    void prevInAnimation() { runAnimation("prev_in"); }
    void inAnimation() { runAnimation(_stageInfo->isReleased() ? "in" : "lock_in"); }
    void outAnimation() { runAnimation(_stageInfo->isReleased() ? "out" : "lock_out"); }
    bool hasVisibleParents() const { return isShown(); }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showEnemies();
    void showState();
    void listenToTaps();
    void explainLock(const Vec2& location) const;

    std::shared_ptr<const StageInfo> _stageInfo;
};

std::string getQuestStageCellSpritePath(parameter::DifficultyType difficulty);

}  // namespace talvek::parts

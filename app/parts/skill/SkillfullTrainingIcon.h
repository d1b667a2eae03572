#pragma once

#include "app/parameter/master/ProduceTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A training menu of a produce run. It looks different when something is going to happen there.
class SkillfullTrainingIcon : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillfullTrainingIcon";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/SkillfullTrainingIcon.ccbi";
    static constexpr auto NORMAL_BG_FILE_PATH = "2d/common/skillfullTraining/skillgull_training_icon_1.png";
    static constexpr auto HAS_EVENT_BG_FILE_PATH = "2d/common/skillfullTraining/skillgull_training_icon_2.png";

    static SkillfullTrainingIcon* create() { return dynamic_cast<SkillfullTrainingIcon*>(createFromFile(LAYOUT_FILE_PATH)); }
    // The first two show nothing new until `updateIcon`.
    void setTraining(const parameter::master::TrainingMenu* training) { _training = training; }
    void setHasEvent(bool hasEvent) { _hasEvent = hasEvent; }
    void setTraining(const parameter::master::TrainingMenu* training, bool hasEvent);
    void updateIcon();
    void runJumpAction();

    void onEnter() override;

private:
    const parameter::master::TrainingMenu* _training = nullptr;
    bool _hasEvent = false;
};

}  // namespace talvek::parts

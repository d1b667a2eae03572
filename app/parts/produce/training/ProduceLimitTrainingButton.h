#pragma once

#include "app/parts/BuilderPart.h"

namespace engine {
class ProgressNode;
}

namespace talvek::parameter {
class LimitTrainingCondition;
}

namespace talvek::parts {

class ControlButton;

// The gauge of the limit training as a ring, on the button that switches it on from half.
class ProduceLimitTrainingButton : public BuilderPart {
public:
    static ProduceLimitTrainingButton* create() { return make<ProduceLimitTrainingButton>(); }
    bool init() override;

    std::function<void()> _tapCallback;
    void setLimitTrainingConditon(const parameter::LimitTrainingCondition* condition);
    void updateButtonView();
    void setEnabledButton(bool enabled) { _isEnabled = enabled; }
    bool isDue() const;

private:
    SceneNode* addEffect(const char* name);

    ControlButton* _button = nullptr;
    ProgressNode* _ring = nullptr;
    SceneNode *_availableEffect = nullptr, *_stateEffect = nullptr;
    const parameter::LimitTrainingCondition* _condition = nullptr;
    bool _isEnabled = true;
};

}  // namespace talvek::parts

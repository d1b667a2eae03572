#pragma once

#include <functional>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// How the trainee feels: an arrow that rocks and turns when that changes.
class ConditionArrow : public SceneNode {
public:
    static constexpr auto CONDITION_UP_ANIMATION = "TensionArrowMoveUp", CONDITION_DOWN_ANIMATION = "TensionArrowMoveDown",
                          CONDITION_UP_EF_ANIMATION = "EfTensionUp", CONDITION_DOWN_EF_ANIMATION = "EfTensionDown";

    static ConditionArrow* create() { return make<ConditionArrow>(); }
    bool init() override;
    // Conditions go from 0, the best, to 4; fighting spirit is better than all.
    void setCondition(int condition, bool fightingSpirit);
    // Plays the change; `done` follows it. Another change in between drops the `done` before.
    void changeCondition(int condition, bool fightingSpirit, std::function<void()> done);
    // The number of the arrow's picture, 1 to 6.
    int getCurrentConditionIdx() const { return _fightingSpirit ? 6 : _condition + 1; }

private:
    void changeConditionArrowSprite();
    void runIdringAnimation();

    RefPtr<BuilderNode> _arrow, _effect;
    int _condition = 5;
    bool _fightingSpirit = false;
};

}  // namespace talvek::parts

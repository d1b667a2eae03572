#pragma once

#include <functional>

#include "app/parameter/user/BattleCharacter.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Touch;
}

namespace talvek::parts {

// A skill as a card: name, element, rarity, level and the turns until it can be used again. Passive skills, which act by
// themselves, glow while they do. A tap explains the skill.
class SkillCell : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillCell";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/PartsSkillCell.ccbi";

    static SkillCell* create() { return dynamic_cast<SkillCell*>(createFromFile(LAYOUT_FILE_PATH)); }
    bool init() override;

    // Null empties the cell. Level 0 shows none.
    void setSkillInfo(const parameter::master::Skill* skill, int level);
    void setSkillInfo(const parameter::user::BattleCharacterSkill* skill);
    void reset();
    const parameter::master::Skill* getSkill() const { return _skill; }
    int getLevel() const { return _level; }

    void setTurn(int turns);
    void setVisibleTurn(bool visible);
    // Whether the skill can be used now, and if not, why.
    void setActive(bool active, const std::string& reason);
    // These two are for passive skills; others ignore them.
    void setPassiveActivating(bool on);
    void setIsCoolTime(bool on);

    void setTouchEnable(bool enabled) { _touchEnabled = enabled; }
    // In place of the explanation.
    std::function<void(SkillCell* cell)> _tapCallback;
    // For a finger that stays; no tap follows.
    std::function<void(SkillCell* cell)> _longTapCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;
    void update(float seconds) override;

private:
    bool isPassive() const;
    void showPassiveMarks();
    void showFrame(bool isAuto);
    void removeOverlay();
    void press();
    void letGo();
    void openDetail() const;

    const parameter::master::Skill* _skill = nullptr;
    int _level = 0;
    bool _touchEnabled = true;
    bool _pressed = false, _moved = false, _longTapFired = false;
    float _pressTime = 0;
    float _frameScale = 1;
};

}  // namespace talvek::parts

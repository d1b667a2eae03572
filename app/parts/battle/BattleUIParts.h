#pragma once

#include <vector>

#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::master {
class Skill;
}

namespace talvek::parts {

class BattleCharacter;

// The pieces that `BattleUI` is made of.
namespace hud {

// What the finger has done since the last frame.
struct TouchState {
    bool touching = false;
    // For one frame each.
    bool pressed = false, released = false;
    float duration = 0;
    Vec2 location;

    bool isInvolved() const { return touching || pressed || released; }
    // A finger that stayed longer only wanted to look.
    bool hasTapped() const;
    void update(float seconds);
};

// Icons of which one may have the focus, and is then a little smaller.
class NodeGroup {
public:
    static constexpr int NONE = -1;

    void add(SceneNode* node) { _nodes.emplace_back(node); }
    void clear();
    int size() const { return int(_nodes.size()); }
    // Null where there is none.
    SceneNode* at(int index) const;
    // The first visible one under a point of the screen, or `NONE`.
    int testTouch(const Vec2& point) const;

    // Puts the first so many into a row around x = 0.
    void replace(int count);

    int focus() const { return _focus; }
    void setFocusNode(int index, bool animate);

private:
    std::vector<RefPtr<SceneNode>> _nodes;
    int _focus = NONE;
    float _unfocusedScale = 1;
};

// Explains the skill under the finger.
class SkillDescLayout {
public:
    void bind(BuilderNode* root);
    BuilderNode* root() const { return _root; }
    // Null asks the player to choose.
    void setSkill(const parameter::master::Skill* skill);

private:
    BuilderNode* _root = nullptr;
    Size _smallestBackground;
};

// The fighter whose turn it is; the face tells how it fares.
class SkillCharaLayout {
public:
    void bind(BuilderNode* root) { _root = root; }
    BuilderNode* root() const { return _root; }
    void setFighter(const BattleCharacter& fighter);
    void setName(const BattleCharacter& fighter);

private:
    BuilderNode* _root = nullptr;
};

struct TargetLook {
    bool isSelectable, isEnemy, isBig;
    int affinity;
};
// A fighter's face, to be tapped as the target of a skill.
BuilderNode* createTargetIcon(const BattleCharacter& fighter, const TargetLook& look);

// Whether the node shows and a point of the screen lies on it.
bool isUnder(const SceneNode* node, const Vec2& point);

}  // namespace hud

}  // namespace talvek::parts

#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

class BishamonDrawNode;

namespace parts {

// The ring on the ground under the fighter whose turn it is, or under the enemy that auto play goes for.
class BattleTurnCursor : public SceneNode {
public:
    // A side's cursor has the side's number.
    enum Type : int { PLAYER, ENEMY, AUTO_FOCUS };

    static BattleTurnCursor* createWithType(int type);
    bool initWithType(Type type);

    void attach(SceneNode* target);
    void detach();
    // After its fighter has been given another place.
    void updatePosition();

    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;

private:
    std::string effectFile(const char* phase) const;
    void createOneShot(const std::string& file);

    std::vector<WeakPtr<SceneNode>> _effects;
    RefPtr<SceneNode> _loop;
    WeakPtr<SceneNode> _target;
    Type _type = ENEMY;
};

}  // namespace parts

}  // namespace talvek

#pragma once

#include <vector>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A centred row of stars, some of them lit: how rare a character is.
class RareStar : public SceneNode {
public:
    enum class Type { Small, Medium, Large };

    static RareStar* create(Type type);
    using SceneNode::init;
    bool init(Type type);
    // From five on the lit ones are rainbows. A row that was longer keeps its width.
    void setup(int lit, int size);

private:
    Type _type = Type::Small;
    int _lit = 0;
    RefPtr<SceneNode> _row;
    std::vector<SceneNode*> _stars;
};

}  // namespace talvek::parts

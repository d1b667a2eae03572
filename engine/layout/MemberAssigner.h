#pragma once

#include <string>

#include "engine/base/Variant.h"

namespace engine {

class SceneNode;

// A node that collects what its layout names for it. Everything below it, down to the next such node, becomes its
// member. A plain interface beside `SceneNode`; false from either operation says "not mine" and is no fault.
class MemberAssigner {
public:
    // `target` is the assigner itself. A later node of the same name replaces the earlier one.
    virtual bool assignMember(SceneNode* target, const std::string& name, SceneNode* node) = 0;
    virtual bool assignCustomProperty(SceneNode* target, const std::string& name, const VariantValue& value) = 0;

protected:
    ~MemberAssigner() = default;
};

}  // namespace engine

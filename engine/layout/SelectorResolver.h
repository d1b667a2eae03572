#pragma once

#include <functional>
#include <string>

namespace engine {

class SceneNode;

// A builder node whose timelines call functions by name.
class SelectorResolver {
public:
    // Asked whenever a timeline reaches a call, with the builder node as target; the function gets that node. An empty
    // function is no fault.
    virtual std::function<void(SceneNode*)> resolveCall(SceneNode* target, const std::string& name) = 0;

protected:
    ~SelectorResolver() = default;
};

}  // namespace engine

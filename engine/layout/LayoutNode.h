/*
 * Declares a scene node that a layout builder fills through `assignMember`, `assignCustomProperty`
 * and `resolveCall`. Game code then reads the members and properties back by name and sets the two
 * handlers to hear of timeline ends and calls.
 */
#pragma once

#include <functional>
#include <string>
#include <unordered_map>

#include "engine/layout/MemberAssigner.h"
#include "engine/layout/SelectorResolver.h"
#include "engine/layout/TimelineManager.h"
#include "engine/scene/SceneNode.h"

namespace engine {

// The plainest builder node: members by name, custom properties, timelines and their ends.
class LayoutNode : public SceneNode, public MemberAssigner, public SelectorResolver {
public:
    ~LayoutNode() override;

    // Null for an unknown name or another class.
    template <class T = SceneNode>
    T* member(const std::string& name) const {
        const auto found = _members.find(name);
        return found == _members.end() ? nullptr : dynamic_cast<T*>(found->second.get());
    }
    // Has no fallback for an unknown name, unlike `member`, so ask just for names that the layout
    // sets.
    const VariantValue& customProperty(const std::string& name) const { return _customProperties.at(name); }

    // Null until `setAnimationManager` has given one.
    TimelineManager* timelines() const { return _timelines; }
    std::function<void(const std::string& timeline)> onTimelineEnded;
    std::function<void(const std::string& function)> onTimelineCall;

    // Lets go of the former manager first; null just detaches it.
    void setAnimationManager(TimelineManager* timelines);
    bool assignMember(SceneNode* target, const std::string& name, SceneNode* node) override;
    bool assignCustomProperty(SceneNode* target, const std::string& name, const VariantValue& value) override;
    std::function<void(SceneNode*)> resolveCall(SceneNode* target, const std::string& name) override;
    void onEnter() override;

private:
    // Owns its nodes, so a member stays valid after it has left the scene, until this node ends or
    // the name is assigned anew.
    std::unordered_map<std::string, RefPtr<SceneNode>> _members;
    VariantMap _customProperties;
    RefPtr<TimelineManager> _timelines;
};

}  // namespace engine

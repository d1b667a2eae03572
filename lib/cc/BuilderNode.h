#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/ByteBuffer.h"
#include "engine/layout/MemberAssigner.h"
#include "engine/layout/SelectorResolver.h"
#include "engine/layout/TimelineDelegate.h"
#include "engine/layout/TimelineManager.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

class ControlEventListener;

// The node that every layout file turns into: it knows its members and custom properties by name and plays its
// timelines. Most parts of the interface derive from it.
class BuilderNode : public SceneNode, public MemberAssigner, public SelectorResolver, public TimelineDelegate {
public:
    static constexpr auto DEFAULT_ANIMATION_NAME = TimelineManager::DEFAULT_TIMELINE;

    BuilderNode();
    ~BuilderNode() override;
    // Null when the file can't be read or its root is no builder node.
    static BuilderNode* createFromFile(const char* path);
    // From bytes in memory; the path only names them.
    static BuilderNode* createFromData(std::shared_ptr<ByteBuffer> data, const char* path);

    // Members by their names in the layout; null without one.
    SceneNode* getVariable(const char* name) const;
    template <class T>
    T getVariableAs(const char* name) const {
        return dynamic_cast<T>(getVariable(name));
    }
    // Null without one.
    const VariantValue& getCustomProperty(const std::string& name) const { return _customProperties.at(name); }
    // A member that is absent or of another class is reported.
    void setLabelText(const char* member, const std::string& text);
    void setLabelText(const char* member, const char* pattern, ...) __attribute__((format(printf, 3, 4)));
    void setSpriteTexture(const char* member, const std::string& file);
    void setSpriteTexture(const char* member, const char* pattern, ...) __attribute__((format(printf, 3, 4)));
    // What a tap on this member does, in place of what it did before. The handler may remove the node.
    void setHandler(const char* member, std::function<void()> handler);
    // None of those buttons reacts any more.
    void resetHandlers();

    // Timelines. A running one is cut off without a report.
    void runAnimation(const char* name, float tween = 0);
    // After those that play and wait already.
    void reserveAnimation(const char* name);
    // The one that plays, else the last that ended.
    std::string getLastPlayAnimationName() const;
    // Told each end. While it is set, reserved timelines wait.
    std::function<void(const std::string& name)> _animationCompletedCallback;
    // Leaves its parent at the next end.
    void autoReleaseWithAnimation() { _autoRelease = true; }
    void completedAnimationSequenceNamed(const std::string& name) override;
    void setAnimationManager(TimelineManager* manager);
    TimelineManager* getAnimationManager() const { return _animationManager; }

    // Plays a sound when tapped; "" is the usual one. The touch goes on to whatever lies below.
    void setSePlayable(const std::string& se);
    static std::string s_soundEffectPath;

    // What timelines call by name, unless a subclass resolves the names itself.
    std::function<void(SceneNode*)> _callFuncCallback;

    bool assignMember(SceneNode* target, const std::string& name, SceneNode* node) override;
    bool assignCustomProperty(SceneNode* target, const std::string& name, const VariantValue& value) override;
    std::function<void(SceneNode*)> resolveCall(SceneNode* target, const std::string& name) override;
    void onEnter() override;

private:
    class AnimationDelegate;
    void play(const std::string& name, float tween);

    std::unordered_map<std::string, RefPtr<SceneNode>> _members;
    VariantMap _customProperties;
    RefPtr<TimelineManager> _animationManager;
    RefPtr<AnimationDelegate> _animationDelegate;
    // Made with the first handler.
    RefPtr<ControlEventListener> _handlers;
    std::string _lastAnimation, _currentAnimation;
    std::deque<std::string> _reservedAnimations;
    bool _autoRelease = false;
};

// A failed assertion that names the layout and the member. One that may be absent is asked for with `getVariable`.
void reportMissingMember(const BuilderNode* layout, const char* name);

}  // namespace talvek

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"
#include "engine/scene/SharedList.h"

namespace engine {

class Action;
class ActionManager;
class Renderer;
class Scene;
class SceneNode;
class Scheduler;
class TouchListener;

using NodeList = Snapshot<SceneNode>;

// Everything that has a place in a tree. A node is on stage between `onEnter` and `onExit`, and active while it is on
// stage and not paused.
class SceneNode : public RefCounted {
public:
    static SceneNode* create();
    SceneNode();
    ~SceneNode() override;
    virtual bool init();

    // Place in the parent. The 2D forms leave z alone; no setter changes another value.
    void setPosition(const Vec2& position);
    void setPosition(float x, float y) { setPosition(Vec2(x, y)); }
    void setPositionX(float x) { setPosition(x, _position.y); }
    void setPositionY(float y) { setPosition(_position.x, y); }
    void setPosition3D(const Vec3& position) { _position = position; }
    Vec2 getPosition() const { return {_position.x, _position.y}; }
    float getPositionX() const { return _position.x; }
    float getPositionY() const { return _position.y; }
    const Vec3& getPosition3D() const { return _position; }

    void setScale(float all) { _scale = {all, all, all}; }
    void setScale(float x, float y) { _scale.x = x, _scale.y = y; }
    void setScaleX(float x) { _scale.x = x; }
    void setScaleY(float y) { _scale.y = y; }
    void setScaleZ(float z) { _scale.z = z; }
    // The factor along x.
    float getScale() const { return _scale.x; }
    float getScaleX() const { return _scale.x; }
    float getScaleY() const { return _scale.y; }
    float getScaleZ() const { return _scale.z; }

    // Degrees, clockwise. The same rotation can be set and read as one angle, three or a quaternion: angles read back
    // exactly as set, and of the triples that fit a quaternion the one nearest to the present angles counts.
    void setRotation(float degrees) { setRotation3D({_rotation.x, _rotation.y, degrees}); }
    float getRotation() const { return _rotation.z; }
    void setRotation3D(const Vec3& degrees);
    const Vec3& getRotation3D() const { return _rotation; }
    void setRotationQuat(const Quaternion& rotation);
    const Quaternion& getRotationQuat() const { return _quaternion; }

    virtual void setContentSize(const Size& size);
    const Size& getContentSize() const { return _contentSize; }
    // Fractions of the size.
    void setAnchor(const Vec2& anchor);
    const Vec2& getAnchor() const { return _anchor; }
    Vec2 getAnchorInPoints() const { return {_anchor.x * _contentSize.width, _anchor.y * _contentSize.height}; }
    // The position is then the lower left corner; turning and scaling keep the anchor as their centre.
    void setAnchorIgnored(bool ignored) { _anchorIgnored = ignored; }
    bool isAnchorIgnored() const { return _anchorIgnored; }
    // Replaces position, rotation, scale and anchor as a whole. Skew is lost.
    void setTransform(const Mat4& transform);

    // Look.
    virtual void setVisible(bool visible);
    virtual bool isVisible() const;
    // Whether the node and all its ancestors are visible.
    bool isShown() const;
    virtual void setOpacity(uint8_t opacity);
    uint8_t getOpacity() const { return _opacity; }
    virtual void setColor(const Color3B& color);
    const Color3B& getColor() const { return _color; }
    void setCascadeOpacity(bool cascade) { _cascadeOpacity = cascade; }
    bool isCascadeOpacity() const { return _cascadeOpacity; }
    void setCascadeColor(bool cascade) { _cascadeColor = cascade; }
    bool isCascadeColor() const { return _cascadeColor; }
    // The own value times that of the parent, if the parent cascades.
    uint8_t shownOpacity() const;
    Color3B shownColor() const;
    void setCameraMask(unsigned mask, bool children = true);
    unsigned getCameraMask() const { return _cameraMask; }

    // Names.
    void setTag(int tag) { _tag = tag; }
    int getTag() const { return _tag; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    void setUserData(void* data) { _userData = data; }
    void* getUserData() const { return _userData; }
    void setUserObject(RefCounted* object) { _userObject = object; }
    RefCounted* getUserObject() const { return _userObject; }

    // Tree. The short forms of `addChild` call the last one with the node's own z and name, so whoever overrides the
    // two long ones catches every child. A node that has a parent moves over and keeps timers, actions and listeners.
    virtual void addChild(SceneNode* child);
    virtual void addChild(SceneNode* child, int z);
    virtual void addChild(SceneNode* child, int z, int tag);
    virtual void addChild(SceneNode* child, int z, const std::string& name);
    // Sorted by local z, equal ones by arrival. Children below 0 are drawn before the node itself.
    NodeList getChildren() const { return _children.snapshot(); }
    size_t getChildrenCount() const { return _children.now().size(); }
    void setLocalZOrder(int z);
    int getLocalZOrder() const { return _localZ; }
    // Sorts drawing and touches before the order of the tree. Children do not inherit it.
    virtual void setGlobalZOrder(float z);
    float getGlobalZOrder() const { return _globalZ; }
    // Direct children, the first match or null.
    virtual SceneNode* getChildByTag(int tag) const;
    virtual SceneNode* getChildByName(const std::string& name) const;
    template <class T>
    T getChildByName(const std::string& name) const {
        return dynamic_cast<T>(getChildByName(name));
    }
    SceneNode* getParent() const { return _parent; }
    // The nearest scene above (or the node itself), or null.
    Scene* getScene() const;
    // Clean-up ends timers and actions of the whole subtree without callbacks; listeners stay until their node dies.
    virtual void removeFromParent(bool cleanup = true);
    void removeChild(SceneNode* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    void removeChildByName(const std::string& name, bool cleanup = true);
    void removeAllChildren(bool cleanup = true);

    // Coming and going. Overrides call the base first. They come again at each entry.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExit();
    // For outsiders: run at the end of the base's `onExit` and `onEnterTransitionDidFinish`, every time.
    void setExitCallback(std::function<void()> callback) { _exitCallback = std::move(callback); }
    void setEnterFinishedCallback(std::function<void()> callback) { _enterFinishedCallback = std::move(callback); }
    // One flag a node: freezes its timers, actions and touches where they stand. Entering the stage resumes.
    void pause(bool recursive = false);
    void resume(bool recursive = false);
    bool isPaused() const { return _paused; }
    bool isOnStage() const { return _onStage; }
    bool isActive() const { return _onStage && !_paused; }

    // Places, worked out when asked.
    virtual Mat4 getNodeToParentTransform() const;
    Mat4 nodeToWorld() const;
    Mat4 worldToNode() const { return nodeToWorld().inverted(); }
    // A node's space begins at the lower left corner of its size, whatever the anchor.
    Vec2 toWorld(const Vec2& point) const { return nodeToWorld().transformPoint(point); }
    Vec3 toWorld(const Vec3& point) const { return nodeToWorld().transformPoint(point); }
    Vec2 toLocal(const Vec2& point) const;
    Vec3 toLocal(const Vec3& point) const { return worldToNode().transformPoint(point); }
    // Where the node's position lies in the world. Without a parent it is the plain position.
    Vec2 getWorldPosition() const;
    void setWorldPosition(const Vec2& position);
    Vec3 getWorldPosition3D() const { return nodeToWorld().translation(); }
    // The upright rectangle round the transformed size, in the parent's space and in the world.
    Rect boundingBox() const;
    Rect worldBox() const;

    // Drawing. `transform` is node to world; bit 0 of `flags` says that it differs from the last visit's.
    static constexpr unsigned TRANSFORM_CHANGED = 1;
    virtual void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags);
    virtual void draw(Renderer* renderer, const Mat4& transform, unsigned flags);

    // In time. Keys name an entry: the same key again replaces it.
    virtual void update(float seconds);
    void startUpdate();
    void stopUpdate();
    bool hasUpdate() const;
    void schedule(std::function<void(float)> function, const std::string& key, float interval = 0);
    void scheduleOnce(std::function<void(float)> function, const std::string& key, float delay);
    void unschedule(const std::string& key);
    bool isScheduled(const std::string& key) const;

    Action* runAction(Action* action);
    void stopActions();
    void stopAction(int tag);
    void stopAction(Action* action);
    bool hasAction(int tag) const;
    Action* getAction(int tag) const;
    size_t actionCount() const;

    // Clocks of the node's own; the engine's when none was set. Not inherited; what already runs moves along.
    void setScheduler(Scheduler* scheduler);
    Scheduler* getScheduler() const;
    void setActionManager(ActionManager* manager);
    ActionManager* getActionManager() const;

private:
    friend class EventDispatcher;
    friend class Engine;
    void attach(SceneNode* child, int z);
    void detach(SceneNode* child, bool cleanup);
    void insertSorted(SceneNode* child);
    virtual Scene* asScene() { return nullptr; }
    // Ends timers and actions of the subtree.
    void cleanUp();

    Vec3 _position;
    Vec3 _scale{1, 1, 1};
    Vec3 _rotation;
    Quaternion _quaternion;
    Size _contentSize;
    Vec2 _anchor;
    Mat4 _lastTransform;
    float _globalZ = 0;
    int _localZ = 0;
    int _tag = -1;
    unsigned _cameraMask = 1;
    Color3B _color = Color3B::WHITE;
    uint8_t _opacity = 255;
    bool _visible = true;
    bool _cascadeOpacity = true;
    bool _cascadeColor = false;
    bool _anchorIgnored = false;
    bool _visited = false;
    bool _onStage = false;
    bool _enterFinished = false;
    bool _paused = false;

    SceneNode* _parent = nullptr;
    // Counts the places in trees that the node has taken so far.
    unsigned _placings = 0;
    SharedList<SceneNode> _children;
    std::string _name;
    void* _userData = nullptr;
    RefPtr<RefCounted> _userObject;
    std::function<void()> _exitCallback;
    std::function<void()> _enterFinishedCallback;
    RefPtr<Scheduler> _scheduler;
    RefPtr<ActionManager> _actionManager;
    // In order of adding; the last one lies on top.
    std::vector<RefPtr<TouchListener>> _touchListeners;
};

}  // namespace engine

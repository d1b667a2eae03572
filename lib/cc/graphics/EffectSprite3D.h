#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/ShaderProgram.h"
#include "engine/model/Model.h"
#include "lib/Names.h"
#include "lib/cc/graphics/AttachableAnimate3D.h"
#include "lib/cc/graphics/Effect3D.h"

namespace engine {
class Camera;
}

namespace talvek {

class BishamonDrawNode;
class DrawSphere;
class MultiCamera;

// A 3D model of the game: plays motions that fade into each other, carries effects and further models, can be picked by
// touch, and leads 2D nodes about the screen. What the model file cannot tell stands beside it in a file of the same name
// with the ending ".csv":
//   uv, material, u, v                                   its texture scrolls, so much a second
//   uvNode, node, material                               its texture follows the node's x and y
//   particle | c3b, file[, bone[, x, y, z[, rx, ry, rz[, scale]]]]    an effect or a model that hangs on a bone
//   meshGroup, group, mesh...
//   boundingSphereRadius, radius    boundingSphereOffset, x, y, z    offset, x, y, z
// All other rows are for whoever asks by `callProperty`.
class EffectSprite3D : public Model {
public:
    // Null when the model cannot be loaded.
    static EffectSprite3D* create(const std::string& path);
    // The callback chooses the shaders of each mesh; null leaves the built-in ones. It may ask for properties.
    using AttribsCallback = std::function<ShaderState*(EffectSprite3D* sprite, Mesh* mesh)>;
    static EffectSprite3D* createWithAttribsCallback(const std::string& path, const AttribsCallback& callback);
    EffectSprite3D();
    ~EffectSprite3D() override;
    bool initWithFile(const std::string& path) override;

    const std::string& getModelPath() const { return _path; }
    // With the last "/".
    std::string getModelDirectory() const;
    // Without folder and ending.
    std::string getModelName() const;

    // --- Motions. Without a callback the motion repeats; with one it plays once, and the callback comes shortly before its
    // end, in time to fade into the next. A file that cannot be loaded changes nothing.
    static constexpr float DEFAULT_FADE_TIME = 0.15f;
    void animate(const std::string& file, const std::function<void()>& callback = nullptr, float fadeTime = DEFAULT_FADE_TIME);
    const std::string& getAnimateName() const { return _animateName; }
    // Null before the first.
    AttachableAnimate3D* getAnimate() const { return _animate; }
    float getAnimateDuration() const;
    // Plays only the first seconds of the motion.
    void setAnimateDuration(float seconds);
    float getAnimateFrame() const;
    void setAnimateFrame(float seconds);
    void setAnimateSpeed(float speed);
    // Whether leaving the scene drops the callback.
    bool clearCallbackOnExit = true;

    // --- Further drawing.
    void addEffect(Effect3D* effect);
    // Draws instead of the model's own meshes; null ends that.
    void setEffect3D(Effect3D* effect);

    // --- Properties. They are applied when the model is loaded, and again by each call.
    void reloadProperty();
    // Hands over the first row with this key.
    void callProperty(const std::string& key, const std::function<void(const std::vector<std::string>&)>& callback) const;
    // Empty without such a group.
    const std::vector<Mesh*>& getMeshGroup(const std::string& name) const;

    struct MaterialGroup {
        std::vector<RefPtr<Material>> materials;
        // A second.
        Vec2 uvScroll;
    };
    std::map<std::string, MaterialGroup>& getMaterialMap();
    MaterialGroup* getMaterialByName(const std::string& name);
    void setUVScroll(const std::string& materialName, const Vec2& speed);

    // --- Meshes, bones, textures. Unknown names change nothing.
    void visibleMesh(const std::string& meshName, bool visible);
    const std::map<std::string, Bone*>& getBoneMap();
    void addTranslatePolicy(const std::string& boneName, int policy);
    void changeTexture(const std::string& oldImage, const std::string& newImage);

    // --- Place and size. Front is -z, as for cameras: models look the other way.
    Vec3 getFrontVector() const { return nodeToWorld().forward().normalized(); }
    Vec3 getRightVector() const { return nodeToWorld().right().normalized(); }
    Vec3 getUpVector() const { return nodeToWorld().up().normalized(); }
    float getWidth() const { return box().max.x - box().min.x; }
    // Where the model ends above.
    float getHeight() const { return box().max.y; }
    // To the place that the properties name, or back to the origin.
    void applyOffsetPosition(bool on);
    const Vec3& getOffsetPosition() const { return _offsetPosition; }
    // From the camera, when last drawn.
    float getCameraDistance() const { return _cameraDistance; }

    // --- Picking. What the properties leave open of the sphere follows from the model's size.
    void updateBoundingSphere();
    float getBoundingRadius() const { return _boundingRadius; }
    void showBoundingSphere(bool visible);
    bool isBoundingSphereVisible() const { return _boundingSphere; }
    bool intersectsSegment(const Vec3& from, const Vec3& to) const;
    // Null: the attach camera.
    bool intersectsScreenPosition(const Vec2& point, const Camera* camera = nullptr) const;

    // --- 2D nodes that stay where a point of the model shows on the screen: the offset from the anchor, or from the model.
    WeakPtr<MultiCamera> _attachCamera;
    void attach2dNode(SceneNode* node, const Vec3& offset, SceneNode* anchor = nullptr);
    void detach2dNode(SceneNode* node);
    void detach2dNodeAll() { _attached2dNodes.clear(); }
    int numAttached2dNode() const { return int(_attached2dNodes.size()); }
    void applyAttached2dNode(SceneNode* node, const Vec3& worldPoint);

    void setVisible(bool visible) override;
    void setColor(const Color3B& color) override;
    void setForce2DQueue(bool flat) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    using Row = std::vector<std::string>;
    struct UVNode {
        RefPtr<SceneNode> node;
        MaterialGroup* group;
    };
    struct Attached2dNode {
        WeakPtr<SceneNode> node;
        Vec3 offset;
        bool hasAnchor;
        WeakPtr<SceneNode> anchor;
    };
    void applyProperty(const Row& row);
    // The effect or model that a row names, at its place.
    template <class T>
    void hang(const Row& row, T* (*create)(const std::string&), std::vector<RefPtr<T>>& list);
    void queueEffect(Renderer* renderer, Effect3D* effect, const Mat4& transform);
    void advanceMotions(float seconds);
    void place2dNodes();

    std::string _path;
    std::vector<Row> _properties;
    std::map<std::string, MaterialGroup> _materials;
    std::vector<UVNode> _uvNodes;
    std::map<std::string, std::vector<Mesh*>> _meshGroups;
    std::vector<RefPtr<BishamonDrawNode>> _propertyEffects;
    std::vector<RefPtr<EffectSprite3D>> _propertySprites;
    std::map<std::string, Bone*> _bones;

    std::string _animateName;
    // The second is fading out.
    RefPtr<AttachableAnimate3D> _animate, _previousAnimate;
    std::function<void()> _animateCallback;
    bool _isLoop = false;

    std::vector<RefPtr<Effect3D>> _effects;
    RefPtr<Effect3D> _defaultEffect;

    Vec3 _offsetPosition;
    // 0 is not known yet.
    float _boundingRadius = 0;
    Vec3 _boundingCenter;
    RefPtr<DrawSphere> _boundingSphere;
    float _cameraDistance = 0;
    std::vector<Attached2dNode> _attached2dNodes;
};

}  // namespace talvek

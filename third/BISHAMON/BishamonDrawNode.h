#pragma once

#include <functional>
#include <string>

#include "engine/kit/Effect.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

// An effect, played from the moment in which the node enters the stage. At its end the node leaves its parent; so does one
// whose file is missing, in its first frame.
class BishamonDrawNode : public SceneNode {
public:
    // By the file's name; the folder does not matter.
    static BishamonDrawNode* createOneShot(const std::string& path);
    static BishamonDrawNode* createLoop(const std::string& path);
    BishamonDrawNode();
    ~BishamonDrawNode() override;
    virtual bool init(const std::string& path);

    std::function<void(BishamonDrawNode*)> finishedCallback;

    // Draws it among flat pictures, in the order of the tree.
    void setForce2DQueue();
    void setSpeed(float factor) { _speed = factor; }
    // After its life the effect runs out, and fades over the second time. A life of 0 ends with the next frame.
    void setLifeTime(float seconds, float fadeSeconds);
    // Lets it run out.
    void suspend();
    // Ends it at once.
    void finish();

    // Follows the node, own place and size then counting from there; or else only moves to where it is now.
    void attachToNode(SceneNode* node, bool follow);
    void detachFromNode();

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    friend class Bishamon;
    static BishamonDrawNode* create(const std::string& path, bool loop);
    // False when it has faded out.
    bool age(float seconds);
    Mat4 place();
    void onDraw();

    ml::bmfw::Animation* _bmfwAnim = nullptr;
    // The runtime reads it.
    Mat4 _transform;
    RefPtr<SceneNode> _attachedNode;
    bool _loop = false;
    bool _endRequested = false;
    bool _force2D = false;
    float _speed = 1;
    // 0 without a limit.
    float _lifeTime = 0;
    float _fadeTime = 0, _fadeRemaining = 0;
};

}  // namespace talvek

#pragma once

#include <cstddef>
#include <functional>
#include <list>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/kit/EffectLayer.h"

namespace engine::kit::effect {

// Stands in for the effect runtime, under its names: asks the game for its resources, keeps the time of effects in frames
// of 1/30 s and shows their layers, or a glowing square for one without. Engine thread.

// A request and its answer: the runtime fills the first line, the game the second. A discard gets the same record.
struct Resource {
    const char* name = "";
    size_t size = 0, alignment = 0;

    void* bytes = nullptr;
    size_t length = 0;
    unsigned texture = 0;
    void* entry = nullptr;
};

enum class Kind { Memory, Shader, Effect, Model, Texture };
using Exchange = std::function<void(Resource&)>;
void SetResourceCallback(Kind kind, Exchange request, Exchange discard);

// Asks for the shader package once and discards it again.
void Init(int capacity, int flags);

// What all effects are drawn with. Colours and the two numbers are only kept.
struct SceneParameters {
    int width = 0, height = 0;
    Vec3 colors[4];
    float numbers[2] = {};
    unsigned depthTexture = 0;
    Mat4 view, projection;
};
extern SceneParameters Scene;

class Animation {
public:
    // Node to world; null is the identity.
    const Mat4* transform = nullptr;
    // Effect frames that an update takes.
    float frameStep = 0;
    Color4F color = Color4F::WHITE;
    // Once an update has seen it, the effect expires 30 frames later, whatever its life.
    bool stopEmitting = false;

    void Update();
    // Stays so until the reset.
    bool isExpired() const;
    // Back to frame 0.
    void Reset();
    // Between `DrawBegin` and `DrawEnd`.
    void Draw();

private:
    friend Animation* CreateAnimation(const std::string& path);
    friend void DestroyAnimation(Animation* animation);
    friend void DestroyGFXResources(Animation* animation);
    friend void RestoreGFXResources(Animation* animation);
    struct Asked {
        Kind kind;
        std::string name;
        Resource resource;
        bool isAnswered() const { return resource.bytes || resource.texture || resource.entry; }
    };
    const Resource& ask(Kind kind, const std::string& name, size_t size = 0, size_t alignment = 0);
    bool load(const std::string& path);
    unsigned textureNamed(const std::string& name) const;

    std::string _path;
    // In the order of asking. A list, since records are named by address.
    std::list<Asked> _asked;
    std::vector<Layer> _layers;
    // In frames; a life of 0 is endless.
    float _life = 0, _frame = 0;
    // The frame at which emitting stopped, or less than 0.
    float _stopped = -1;
};

// Asks for all resources of the effect at once. Null when the effect itself or its memory is refused; textures and models
// may be.
Animation* CreateAnimation(const std::string& path);
// Discards, in reverse, exactly what was answered. Null is harmless here and below.
void DestroyAnimation(Animation* animation);
// After a lost GL context: forgets the textures without discarding them, then asks for them again.
void DestroyGFXResources(Animation* animation);
void RestoreGFXResources(Animation* animation);

// These leave the GL state changed; whoever calls them restores it.
void DrawBegin();
void DrawEnd();

}  // namespace engine::kit::effect

namespace ml {
namespace bmfw = engine::kit::effect;
}

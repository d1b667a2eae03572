#pragma once

#include <string>

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek {

class CachedGLProgram;

namespace parameter {

// How 3D scenes look: light, toon shading, outlines, bloom and fog, with the shader programs that use the values. Each
// scene reads its own; whoever changes a value calls the apply function after it.
class Graphics {
public:
    struct LightConfig {
        Color4F ambientColor, directionalColor;
        Vec3 directionalAngle;
        void setDefault();
    } light;

    struct ToonConfig {
        RefPtr<CachedGLProgram> program, skinnedProgram, mirrorProgram, skinnedMirrorProgram;
        float threshold = 0;
        float rate[2]{};
        Vec3 lightColor[2];
        void setDefault();
    } toon;

    struct OutlineConfig {
        RefPtr<CachedGLProgram> program, skinnedProgram;
        Vec3 color;
        float width = 0, depthScale = 0, offsetY = 0, offsetZ = 0;
        void setDefaultPerspective();
        void setDefaultOrthographic();
    } outline;

    struct BloomConfig {
        RefPtr<CachedGLProgram> program;
        float blurSize = 0, intensity = 0;
        Vec3 threshold;
        void setDefault();
    } bloom;

    struct FogConfig {
        float start = 0, end = 0, power = 0;
        Vec3 color;
        void setDefault();
    } fog;

    static Graphics* getInstance();
    static void destroyInstance();
    Graphics();
    virtual ~Graphics();

    void applyToonConfig();
    void applyOutlineConfig();
    void applyBloomConfig();

    enum Group { GroupFog, GroupShading, GroupScene, GroupBloom };
    // JSON, plain or ciphered. What the file lacks stays as it is; without a file nothing changes.
    void deserialize(const std::string& path, Group group);
    // As plain JSON; a relative path lies below the writable one. `GroupFog` writes all that `GroupScene` does, and
    // `GroupShading` nothing.
    void serialize(const std::string& path, Group group) const;
};

}  // namespace parameter

}  // namespace talvek

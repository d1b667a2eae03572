#pragma once

#include <string>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace talvek {

class BishamonDrawNode;

namespace lua {
class Arguments;
}

namespace parts {
class BattleCharacter;
}

namespace scene {

// What a script has said of its next particle: an effect that plays once, on a fighter or at the centre of a side.
struct BattleParticle {
    Vec3 offset;
    Vec3 rotate;
    float offsetRotateY = 0;
    float speed = 1;
    bool follow = true;
    // Seconds; without a life time it runs to its end.
    float lifeTime = 0, fadeOut = 0.3f, fadeIn = 0;

    void reset() { *this = BattleParticle(); }
    // A script's life time and, if given, the fade at its end.
    void readLife(const lua::Arguments& in);

    // At the offset, and without a parent yet.
    BishamonDrawNode* create(const std::string& file, float scale) const;
    // To the fighter itself when its model lacks the bone.
    void attach(BishamonDrawNode* effect, parts::BattleCharacter& fighter, const std::string& bone) const;
    // At a point of the ground, looking to another one.
    void place(BishamonDrawNode* effect, const Vec3& point, const Vec3& facing) const;
};

// What skills and stories read alike from their scripts: three numbers, and a bone by its number or its name, of which an
// unknown one gives a name that no model has.
Vec3 readVector(const lua::Arguments& in, int position);
std::string readBone(const lua::Arguments& in, int position);
std::string boneNameOf(int type);
// The lowest 8 bits of so many 255ths.
uint8_t byteOf(float fraction);

// From nothing to fully opaque; without time it stays as it is.
void fadeInEffect(SceneNode* effect, float seconds);

}  // namespace scene

}  // namespace talvek

#pragma once

#include <functional>
#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

// Covers the screen while its layout's own timeline plays, and then removes itself.
class GrowthAnimation : public BuilderPart {
public:
    std::function<void()> _finishedCallback;

protected:
    bool initWithLayout(const std::string& name);
};

// The cut-in of a character that has grown.
class ProduceCharacterAnimLevelUp : public GrowthAnimation {
public:
    enum AnimType : int { LEVEL_UP, MAIN_CHARACTER_BONUS, RARITY_UP };

    static ProduceCharacterAnimLevelUp* create(AnimType type) { return make<ProduceCharacterAnimLevelUp>(type); }
    using GrowthAnimation::init;
    virtual bool init(AnimType type);
    void setProduceCharacterInfo(const parameter::user::ProduceCharacter* character);
    void onEnter() override;

private:
    AnimType _animType = LEVEL_UP;
};

// Shows which release stones were made.
class ProduceCharacterAnimGeneration : public GrowthAnimation {
public:
    static ProduceCharacterAnimGeneration* create() { return make<ProduceCharacterAnimGeneration>(); }
    bool init() override { return initWithLayout("Generation"); }
    // The rows of the exchange, from 0.
    void playAnimGenerationList(const std::vector<int>& kinds);
};

}  // namespace talvek::parts

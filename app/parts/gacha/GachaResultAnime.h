#pragma once

#include <vector>
#include "app/parts/gacha/GachaPresentation.h"

namespace talvek::parameter::master {
class Character;
}
namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

class GachaKakeraAnime;

// What lies over a drawn character's model: name and stars, and whether it is new, awakens further, or can do so no more.
class GachaResultAnime : public GachaPresentation {
public:
    static GachaResultAnime* create() { return make<GachaResultAnime>(); }
    bool init() override;

    void showStar(int count);
    // With the player's record as it was before this result; null for a new character.
    void run(const parameter::master::Character* character, const parameter::user::ProduceCharacter* owned,
             const Callback& callback);

private:
    enum class Step { Appear, AwaitTap, Idle, LevelUp, LevelUpOut, Count, Max, Stone, StoneIdle };
    void showAwakening(const parameter::master::Character* character, int awakenCount);
    void playRunSe(int rarity);
    void enterStep(int step) override;
    void tap() override;
    void clear() override;
    void enableTapAfter(float seconds);
    void runKakeraAnim();

    BuilderNode* _stars = nullptr;
    GachaKakeraAnime* _stone = nullptr;
    std::vector<Step> _steps;
    // The timeline of the rarity.
    std::string _baseName;
    int _rarity = 0;
    int _awakenCountAfter = 0;
    bool _isNew = false;
    // So that a hasty finger does not pass a new character by.
    bool _isTapEnabled = false;
};

}  // namespace talvek::parts

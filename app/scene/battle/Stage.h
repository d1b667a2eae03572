#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parameter/Graphics.h"

namespace engine {
class Action;
class Model;
}  // namespace engine

namespace talvek::parts {
class BattleCharacter;
}

namespace talvek::scene {

class Battle;

// Where a battle is fought: the background, the places of the fighters, and the light, which close-ups change for a while.
class BattleStage {
public:
    using Fighters = std::vector<parts::BattleCharacter*>;
    using Entries = std::vector<std::shared_ptr<BattleRecords::EntryCharacter>>;

    explicit BattleStage(Battle& battle);
    ~BattleStage();

    // Once a wave, when both groups are there. Without a location the enemies choose it; `location` is told which.
    void loadBG(const std::string& modelPath, const Entries& enemies, std::string& location);
    // Of the location, with its ending; empty before the first.
    const std::string& getCameraFile() const { return _cameraFile; }

    // Both groups, whole.
    void relocate();
    // A close-up takes an odd number of places, so that there is a middle, which the first fighter may get.
    void relocate(Fighters friends, Fighters enemies, bool makeOdd, bool centerFirst);
    // Hides all others, and places these for a close-up.
    void showOnly(const Fighters& friends, const Fighters& enemies, bool centerFirst);
    void showAllCharacters();

    // --- The background.

    static constexpr float TINT_SECONDS = 0.2f;
    void tintBackground(const Color3B& color, float seconds = TINT_SECONDS);
    void darkenBackground(bool on);
    // It comes back white, or goes black and is hidden.
    void showBackground(bool show);

    // --- The look of a close-up, and the way back to the stage's own.

    void setStandardLight();
    void resetLight();
    void setOutlineColor(const Color3B& color);
    void resetOutline();
    void setCloseUpBloom();
    void resetBloom();
    bool isBloomVisible() const { return _isCloseUpBloom || _hasOwnBloom; }

private:
    using Graphics = parameter::Graphics;
    void placeSide(int side, Fighters fighters, bool makeOdd, bool centerFirst);
    void runOnBackground(Action* tint);
    void applyLight(const Graphics::LightConfig& light, const Graphics::ToonConfig& toon);

    Battle& _battle;
    RefPtr<Model> _location;
    std::string _cameraFile;
    Graphics::LightConfig _light;
    Graphics::ToonConfig _toon;
    Graphics::BloomConfig _bloom;
    Vec3 _outlineColor;
    bool _hasOwnBloom = false;
    bool _isCloseUpBloom = false;
    bool _isStandardLight = false;
    bool _isOutlineChanged = false;
};

}  // namespace talvek::scene

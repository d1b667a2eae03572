#pragma once

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class ControlSlider;
}

namespace talvek::parts {

// How far the player has come from his rank in the championship towards the next. It is centred on its origin.
class ChampionshipNextRankGauge : public SceneNode {
public:
    static ChampionshipNextRankGauge* create() { return make<ChampionshipNextRankGauge>(); }
    bool init() override;

    // Full where no rank follows.
    void setBattlePoint(int eventId, int battlePoint);
    void setMax() { show(0, 1, 1); }

private:
    void show(int from, int to, int value);

    engine::ControlSlider* _slider = nullptr;
};

}  // namespace talvek::parts

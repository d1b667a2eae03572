#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "app/parameter/master/ThemeEventTables.h"
#include "app/parameter/user/Booster.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/Events.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Counts down a booster of the player, or the events in which everybody has one. The player's boosters pause as long as an
// event raises the same item. A tap explains it.
class ThumbnailBoostCounter : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailBoostCounter";
    enum Type { BOOSTER, BOOSTER_EVENT };
    // Named event: the booster events are over.
    static constexpr auto KEY_EVENT_FINISH = event::BOOST_EXPIRED;

    static ThumbnailBoostCounter* create(Type type);
    void set(const parameter::user::Booster* booster);
    void set(const std::vector<parameter::master::BoosterType>& types, int64_t seconds);
    // From now on. Paused, it shows them and waits.
    void countdown(int64_t seconds);
    bool isCountingDown() const { return _endTime.has_value(); }
    int64_t getRemainingTime() const;
    // Whether what it counts raises items of this one's purpose.
    bool raises(const parameter::master::Item* item) const;

    void pause();
    // With the right time on it.
    void requestPause();
    void resume();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    enum class State { Idle, Counting, Paused };

    void showTime();
    void tick();
    void finish();
    void showExplanation() const;
    void setDimmed(bool dimmed);

    // That of the player's booster; none for events, and when it has run out.
    std::optional<parameter::master::BoosterType> _boosterType;
    std::vector<const parameter::master::Item*> _targetItems;
    std::optional<int64_t> _endTime;
    State _state = State::Idle;
    float _iconX = 0;
};

}  // namespace talvek::parts

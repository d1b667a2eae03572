#pragma once

#include <functional>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::user {
class BattleCharacter;
class ProduceCharacter;
}  // namespace talvek::parameter::user

namespace talvek::parts {

class ThumbnailBattleCharacter;
class ThumbnailEventCharacter;

// A button with the player's battle leader, whoever that is at the time. A long tap opens the details.
class ButtonBattleLeader : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonBattleLeader";

    static ButtonBattleLeader* create();
    // This one, or nobody, from now on.
    void setParameter(const parameter::user::BattleCharacter* character);
    std::function<void()> _onTouchEnded;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void update(float seconds) override;

private:
    ThumbnailBattleCharacter* _thumbnail = nullptr;
};

// The same for the produce leader. A long tap leads to the list of characters.
class ButtonProduceLeader : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ButtonProduceLeader";

    static ButtonProduceLeader* create();
    void setParameter(parameter::user::ProduceCharacter* character);
    std::function<void()> _onTouchEnded;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void update(float seconds) override;

private:
    ThumbnailEventCharacter* _thumbnail = nullptr;
    bool _isThumbnailLongTapped = false;
};

}  // namespace talvek::parts

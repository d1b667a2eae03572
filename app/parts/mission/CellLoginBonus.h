#pragma once

#include <functional>
#include <vector>

#include "app/parameter/master/BonusTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// One day of a login bonus: its gift, and a stamp once it was received.
class CellLoginBonus : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CellLoginBonus";
    using Rewards = std::vector<const parameter::master::LoginBonusReward*>;

    static CellLoginBonus* create();
    // The members "_loginBonus1", "_loginBonus2" and so on of a layout.
    static std::vector<CellLoginBonus*> findSlots(const BuilderNode* layout);
    // A reward for each slot, stamped before today; slots that are left over are hidden. Gives today's, or null.
    static CellLoginBonus* fillSlots(const std::vector<CellLoginBonus*>& slots, const Rewards& rewards, int today);
    // Of the day's gift; 0 if the tables lack it.
    static int countOf(const parameter::master::LoginBonusReward& reward);

    const parameter::master::LoginBonusReward* _reward = nullptr;
    bool _isReceived = false;
    using BuilderNode::update;
    void update();
    void setStampImage(const std::string& path) { setSpriteTexture("_getSprite", path); }
    void stamp(const std::function<void()>& callback = nullptr);
};

}  // namespace talvek::parts

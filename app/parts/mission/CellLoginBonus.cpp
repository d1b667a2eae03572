/*
 * Draws the days of a login bonus and stamps the ones already received. findSlots collects the
 * cells of a layout, and fillSlots gives each a reward and has update draw it. Today's cell is
 * returned unstamped, so that stamp can mark it afterwards.
 */
#include "app/parts/mission/CellLoginBonus.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr int FRAME_TYPES = 3;
}

CellLoginBonus* CellLoginBonus::create() {
    return dynamic_cast<CellLoginBonus*>(createFromFile("ccbi/parts/loginbonus/CellLoginBonus.ccbi"));
}

std::vector<CellLoginBonus*> CellLoginBonus::findSlots(const BuilderNode* layout) {
    std::vector<CellLoginBonus*> slots;
    // Names count from 1 and the vector from 0, so after two finds "_loginBonus3" is next. The
    // first missing name ends the search.
    while (auto* const slot = layout->getVariableAs<CellLoginBonus*>(format("_loginBonus%d", int(slots.size()) + 1).c_str()))
        slots.push_back(slot);
    return slots;
}

CellLoginBonus* CellLoginBonus::fillSlots(const std::vector<CellLoginBonus*>& slots, const Rewards& rewards, int today) {
    CellLoginBonus* todays = nullptr;
    for (size_t index = 0; index < slots.size(); ++index) {
        CellLoginBonus* const slot = slots[index];
        slot->setVisible(index < rewards.size());
        if (index >= rewards.size()) continue;
        slot->_reward = rewards[index];
        // Index 0 is day 1: with today at 3, indexes 0 and 1 are stamped and index 2 is not.
        slot->_isReceived = int(index) + 1 < today;
        slot->update();
        if (slot->_reward->displayId == today) todays = slot;
    }
    return todays;
}

int CellLoginBonus::countOf(const parameter::master::LoginBonusReward& reward) {
    const auto* const gift = rules().findReward(reward.rewardGroupId);
    return gift ? gift->count : 0;
}

void CellLoginBonus::update() {
    int frame = _reward->loginBonusFrameType;
    // The number becomes part of two image paths, so one outside 1 to 3 is replaced by 1.
    if (!ASSERTED(frame >= 1 && frame <= FRAME_TYPES)) frame = 1;
    setSpriteTexture("_bgSprite", "2d/loginbonus/loginbonus_thumbnail_%d.png", frame);
    setSpriteTexture("_frameSprite", "2d/loginbonus/loginbonus_frame_%d.png", frame);
    setLabelText("_dayLabel", "%d일째", _reward->displayId);
    setSpriteTexture("_itemSprite", _reward->imagePath);
    showMembers(this, _isReceived, {"_getSprite", "_mask"});
    const int count = countOf(*_reward);
    // A count of 0 or 1 hides the number; 5 shows "x5".
    showMembers(this, count > 1, {"_countNode"});
    setLabelText("_countLabel", count > 1 ? sentence("x%d", count) : std::string());
}

// Changes only what is visible. _isReceived stays as it was, so a later update draws the cell by
// that flag again.
void CellLoginBonus::stamp(const std::function<void()>& callback) {
    showMembers(this, true, {"_getSprite", "_mask"});
    call(callback);
}

}  // namespace talvek::parts

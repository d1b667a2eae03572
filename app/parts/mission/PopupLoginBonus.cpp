/*
 * Shows one login bonus calendar per entry and moves on when the player taps. init() fills in the
 * first entry, open() plays "in", and its end sets the stamp, which lets advance() call
 * _nextCallback. Whoever set that callback then uses hasNext() to choose between update() with
 * another open(), and close(). The layout node is kept between entries as long as the number of
 * rewards stays the same.
 */
#include "app/parts/mission/PopupLoginBonus.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/popup/base/OnTop.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto LAYOUT_NAME = "PopupLoginBonus::resetCcbNode()";
// Three slots and a special reward.
constexpr size_t MOST_IN_ONE_ROW = 4;
constexpr size_t MOST_SLOTS = 7;
// Horizontal places by slot, four above and three below. Beside a special reward the lower row
// leaves the fourth column free; without one it is centred by moving half a column, 55 / 2 = 27.5,
// from 46 to 73.5.
constexpr float BESIDE_SPECIAL[MOST_SLOTS] = {46, 101, 156, 211, 46, 101, 156};
constexpr float TWO_ROWS[MOST_SLOTS] = {46, 101, 156, 211, 73.5f, 128.5f, 183.5f};
constexpr float ONE_ROW[MOST_SLOTS] = {73.5f, 128.5f, 183.5f};

}  // namespace

bool PopupLoginBonus::init(const Entries& entries) {
    if (!initWithCount(entries.size())) return false;
    _entries = entries;
    addScreenTapListener(this, [this] { advance(); });
    update();
    return true;
}

void PopupLoginBonus::setupRewardParameters() {
    // Taken before _rewards is replaced, to tell whether the loaded layout still fits. Going from
    // seven rewards to three rebuilds it; from seven to seven keeps it.
    const size_t before = _rewards.size();
    _rewards = rules().findLoginBonusRewards(_entries[_entryIndex].lbi);
    if (!_calendar || _rewards.size() != before) resetCcbNode();
}

void PopupLoginBonus::resetCcbNode() {
    removeChildByName(LAYOUT_NAME);
    _calendar =
        BuilderNode::createFromFile(_rewards.size() > MOST_IN_ONE_ROW ? "ccbi/parts/loginbonus/PopupLoginBonus.ccbi"
                                                                      : "ccbi/parts/loginbonus/PopupLoginBonusThreeDays.ccbi");
    addChild(_calendar, 0, LAYOUT_NAME);
}

void PopupLoginBonus::update() {
    if (!hasNext()) return;
    setupRewardParameters();
    // The index moves on only after setupRewardParameters() has read the same entry. From here on
    // hasNext() speaks of the entry after the one on screen.
    const auto& entry = _entries[_entryIndex++];
    if (const auto* const bonus = rules().findLoginBonus(entry.lbi))
        _calendar->setSpriteTexture("_spriteBg", bonus->titleImagePath);

    const auto slots = CellLoginBonus::findSlots(_calendar);
    // Replaced on each update, since the cell of the entry before may have gone with its layout.
    _todaysCell = CellLoginBonus::fillSlots(slots, _rewards, entry.rdi);
    showSpecialReward(slots.size());
    const float* places = _rewards.size() > MOST_IN_ONE_ROW ? TWO_ROWS : ONE_ROW;
    // More rewards than slots means that one is shown as the special reward, whatever the row
    // count chose before.
    if (_rewards.size() > slots.size()) places = BESIDE_SPECIAL;
    for (size_t index = 0; index < std::min(slots.size(), MOST_SLOTS); ++index) {
        slots[index]->setStampImage("2d/loginbonus/loginbonus_get_stamp_blue.png");
        slots[index]->setPositionX(places[index]);
    }
    // Taps are ignored until the stamp of this entry is set.
    _isReady = false;
}

// Of the rewards without a slot, the last of the finest.
void PopupLoginBonus::showSpecialReward(size_t slotCount) {
    const parameter::master::LoginBonusReward* special = nullptr;
    // With >= a later reward wins a tie: of the frame types 1, 3, 3 the second 3 is taken. With a
    // slot for every reward, special stays null and the sprite is hidden.
    for (size_t index = slotCount; index < _rewards.size(); ++index)
        if (!special || _rewards[index]->loginBonusFrameType >= special->loginBonusFrameType) special = _rewards[index];
    showMembers(_calendar, special, {"_specialBonusSprite"});
    if (special) _calendar->setSpriteTexture("_specialBonusSprite", special->imagePath);
}

void PopupLoginBonus::play(const char* timeline, std::function<void()> onEnd) {
    // The layout holds one callback, so each play() replaces the one before. It is set before the
    // timeline starts and does nothing once this popup is gone.
    _calendar->_animationCompletedCallback = whileAlive(this, [onEnd = std::move(onEnd)](const std::string&) { onEnd(); });
    _calendar->runAnimation(timeline);
}

void PopupLoginBonus::open(SceneNode* parent) {
    if (parent) addOnTop(parent, this);
    Audio::getInstance()->playSE("se_1007");
    play("in", [this] { stamp(); });
}

void PopupLoginBonus::stamp() {
    Audio::getInstance()->playSE("se_1013");
    LoginBonusPages::stamp();
}

void PopupLoginBonus::close() {
    Audio::getInstance()->playSE("se_1004");
    play("out", [this] {
        // Called while the popup is still in the scene, as its removal may destroy it.
        call(_closedCallback);
        removeFromParent();
    });
}

}  // namespace talvek::parts

/*
 * Builds the pause menu and passes the player's choices on. init() takes over the current
 * settings, binds the buttons and draws everything once. After that, a tap changes the matching
 * field, redraws that part alone and reports it: speed and operation go to the public callbacks,
 * the order of attack straight to the app's data. The callbacks aren't part of create(), so
 * whoever opens the menu has to set them afterwards.
 */
#include "app/parts/battle/PopupBattleMenu.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widget/ControlButton.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto LAYOUT = "ccbi/parts/battle/PopupBattleMenu.ccbi";
constexpr auto RESUME_CAPTION = "2d/battle/option/battle_option_text_btn_restart.png";
constexpr auto SWITCH_ON = "2d/common/01_btn/common_btn_sub_s_p_w130.png";
constexpr auto SWITCH_OFF = "2d/common/01_btn/common_btn_sub_s_g_w130.png";
constexpr auto PRIORITY_ON = "2d/common/01_btn/common_btn_sub_s_p_w62.png";
constexpr auto PRIORITY_OFF = "2d/common/01_btn/common_btn_sub_s_g_w62.png";
constexpr const char* POSITIONS[] = {"left", "center", "right"};
constexpr uint8_t POSITION_COUNT = std::size(POSITIONS);
constexpr int SWITCH_SIDES = 2;
// Without the order of attack, the switches move to the middle.
constexpr float SWITCHES_DROP = 44;

}  // namespace

PopupBattleMenu* PopupBattleMenu::create(int prioritySlot, bool retireEnabled, bool autoOn, bool fastSpeed) {
    return make<PopupBattleMenu>(prioritySlot, retireEnabled, autoOn, fastSpeed);
}

bool PopupBattleMenu::init(int prioritySlot, bool retireEnabled, bool autoOn, bool fastSpeed) {
    // The base loads the layout, so it has to come before anything that reaches into content().
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, LAYOUT)) return false;
    setTitle("포즈");
    setButton(ButtonType::Center, Sprite::create(RESUME_CAPTION));
    setButtonColor(ButtonType::Center, ButtonColor::Positive);
    _prioritySlot = prioritySlot;
    // The flags turn into sides of a switch: false is 0, the first button, and true is 1, the
    // second.
    _selectedOperation = autoOn;
    _selectedSpeed = fastSpeed;

    bindSwitches();
    // Slot 0 is a real one; only negative numbers mean none.
    showMembers(content(), prioritySlot >= 0, {"_attackPrioritiesNode"});
    if (prioritySlot >= 0) {
        bindPriorities();
    } else {
        SceneNode* const switches = findMember("_battleNode");
        switches->setPositionY(switches->getPositionY() - SWITCHES_DROP);
    }
    // Hides the parent, so that whatever lies around the button goes with it.
    findMember("_retireButton")->getParent()->setVisible(retireEnabled);
    if (retireEnabled) setHandler("_retireButton", [this] { askToRetire(); });
    // Has to follow bindPriorities(), which fills the order that is drawn here.
    refresh();
    return true;
}

void PopupBattleMenu::bindSwitches() {
    // Sides count from 0, the members of the layout from 1. A handler keeps its own copy of side,
    // as it runs long after the loop. Tapping the side already chosen reports it again.
    for (int side = 0; side < SWITCH_SIDES; ++side) {
        setHandler(format("_battleSpeedButton%d", side + 1).c_str(), [this, side] {
            _selectedSpeed = side;
            refreshSpeed();
            call(_onSpeedButtonTouched, side);
        });
        setHandler(format("_battleOperationButton%d", side + 1).c_str(), [this, side] {
            _selectedOperation = side;
            refreshAuto();
            call(_onOperationButtonTouched, side);
        });
    }
}

void PopupBattleMenu::bindPriorities() {
    for (uint8_t position = 0; position < POSITION_COUNT; ++position) {
        setHandler(format("_attackPriorityButton%d", position + 1).c_str(), [this, position] {
            setPriorityIcon(position);
            refreshPriority();
            // Saved at every tap, also when the tap has emptied the list.
            appData().setAttackTargetPriority(_prioritySlot, _priorities);
        });
    }
    // A saved order is replayed as if it were tapped in. Unknown places are skipped, but a
    // repeated one counts as a second tap: 1, 0, 1 ends up empty.
    for (const uint8_t position : appData().getAttackTargetPriority(_prioritySlot))
        if (position < POSITION_COUNT) setPriorityIcon(position);
}

// A place that is chosen already loses its rank, and so do all after it.
void PopupBattleMenu::setPriorityIcon(uint8_t position) {
    // With {2, 0, 1}, a tap on 0 leaves {2}, and another one gives {2, 0}. No place can appear
    // twice, so the list has at most three entries.
    const auto chosen = std::find(_priorities.begin(), _priorities.end(), position);
    if (chosen == _priorities.end())
        _priorities.push_back(position);
    else
        _priorities.erase(chosen, _priorities.end());
}

void PopupBattleMenu::askToRetire() {
    const auto retire = [this](PopupFrame*) {
        // Without a callback, nobody could end the battle, so the menu stays open.
        if (!ASSERTED(_onRetireButtonTouched)) return;
        // Runs before close(), while this popup surely still holds the callback.
        call(_onRetireButtonTouched);
        close();
    };
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "포기해도 됩니까?", retire, nullptr, nullptr, this);
}

// --- Look

void PopupBattleMenu::refresh() {
    refreshAuto();
    refreshSpeed();
    refreshPriority();
}

void PopupBattleMenu::refreshSpeed() { showSwitch("Speed", _selectedSpeed, selectSpeedTextImagePath); }

void PopupBattleMenu::refreshAuto() { showSwitch("Operation", _selectedOperation, selectOperationTextImagePath); }

// The name is the middle part of the members: "Speed" leads to _battleSpeedButton1 and
// _battleSpeedSprite1 for side 0.
void PopupBattleMenu::showSwitch(const char* name, int chosen, const char* (*captionOf)(bool, bool)) {
    for (int side = 0; side < SWITCH_SIDES; ++side) {
        const bool isChosen = side == chosen;
        setButtonImage(format("_battle%sButton%d", name, side + 1), isChosen ? SWITCH_ON : SWITCH_OFF);
        // The path goes in as an argument, because setSpriteTexture() takes a format.
        content()->setSpriteTexture(format("_battle%sSprite%d", name, side + 1).c_str(), "%s", captionOf(isChosen, side == 0));
    }
}

void PopupBattleMenu::refreshPriority() {
    for (uint8_t position = 0; position < POSITION_COUNT; ++position) {
        // The place in the list is the rank. With {2, 0}, the right button shows 1, the left one
        // 2, and the center one has no number and the unselected pictures.
        const auto chosen = std::find(_priorities.begin(), _priorities.end(), position);
        const bool isChosen = chosen != _priorities.end();
        const int number = position + 1;
        setButtonImage(format("_attackPriorityButton%d", number), isChosen ? PRIORITY_ON : PRIORITY_OFF);
        content()->setLabelText(format("_attackPriorityLabel%d", number).c_str(),
                                isChosen ? std::to_string(chosen - _priorities.begin() + 1) : "");
        content()->setSpriteTexture(format("_attackPrioritySprite%d", number).c_str(),
                                    "2d/battle/option/battle_option_text_btn_%s_%c.png", POSITIONS[position],
                                    isChosen ? 'p' : 'n');
    }
}

// A member that the layout lacks is passed over.
void PopupBattleMenu::setButtonImage(const std::string& member, const char* image) {
    if (auto* const button = content()->getVariableAs<engine::ControlButton*>(member.c_str())) button->setBackground(image);
}

// The first side is the one for "off" and the second for "on", in line with _selectedSpeed, where
// 1 is fast.
const char* PopupBattleMenu::selectSpeedTextImagePath(bool selected, bool first) {
    if (selected)
        return first ? "2d/common/09_text/btn/option_text_btn_n_off.png" : "2d/common/09_text/btn/option_text_btn_p_on.png";
    return first ? "2d/common/09_text/btn/option_text_btn_g_off.png" : "2d/common/09_text/btn/option_text_btn_g_on.png";
}

const char* PopupBattleMenu::selectOperationTextImagePath(bool selected, bool first) {
    if (selected)
        return first ? "2d/battle/option/battle_option_text_btn_manual_p.png"
                     : "2d/battle/option/battle_option_text_btn_auto_p.png";
    return first ? "2d/battle/option/battle_option_text_btn_manual_n.png" : "2d/battle/option/battle_option_text_btn_auto_n.png";
}

}  // namespace talvek::parts

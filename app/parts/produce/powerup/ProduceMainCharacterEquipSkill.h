#pragma once

#include <array>
#include <optional>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek {
class CustomListView;
}

namespace talvek::parts {

class AlertMessage;
class ButtonDecide;
class SkillCell;
class TutorialMask;

// The screen on which the main character chooses three of the run's skills to fight with. Nothing reaches the run until the
// player decides.
class ProduceMainCharacterEquipSkill : public BuilderPart {
public:
    using BattleCharacterSkill = parameter::user::BattleCharacterSkill;

    // Set up and open.
    static ProduceMainCharacterEquipSkill* create() { return make<ProduceMainCharacterEquipSkill>(); }
    bool init() override;

    // The run has been changed; the player leaves without a change. Both may remove the part.
    std::function<void()> _decideCallback, _returnCallback;

    // Fills the slots with what the main character has equipped.
    void setUp();
    void open();

    // Into the first empty slot, if there is one.
    void equipSkill(const BattleCharacterSkill* skill);
    void removeSkill(SkillCell* slot);
    bool equippedMaxSkill() const { return findSlot(nullptr) == nullptr; }
    void updateView();

    void openConfirmationPopup(bool decide);
    // Writes the slots into the run.
    void onTappedDecideButton();

private:
    static constexpr size_t SLOT_COUNT = 3;
    // Null for an empty slot.
    using Equipment = std::array<const parameter::master::Skill*, SLOT_COUNT>;

    void bindSlots();
    void createListCells();
    void createListView();
    // The first that holds this skill, or with null the first empty one.
    SkillCell* findSlot(const parameter::master::Skill* skill) const;
    Equipment getEquipment() const;
    bool isChanged() const { return getEquipment() != _startingEquipment; }
    void onListCellTapped(const SkillCell* cell);
    void alert(const std::string& text);
    void decide();
    void leave();

    void startLesson();
    void pointAtFirstSkill();
    void pointAtDecide();

    SkillCell* _normalCell = nullptr;
    std::array<SkillCell*, SLOT_COUNT> _slotCells{};
    Equipment _startingEquipment{};
    // It has no slot here, and is handed on as it is.
    std::optional<BattleCharacterSkill> _leaderSkill;
    CustomListView* _listView = nullptr;
    std::vector<SkillCell*> _listCells;
    ButtonDecide* _decideBtn = nullptr;
    AlertMessage* _alert = nullptr;
    TutorialMask* _tutorialMask = nullptr;
};

}  // namespace talvek::parts

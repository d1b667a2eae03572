/*
 * Lets the player edit three skill slots and hands the result to the run in one write. init()
 * makes list cells from the owned skills, then setUp() fills the slots and remembers them in
 * _startingEquipment. Taps on the list or the slots go through equipSkill() and removeSkill(),
 * which end by refreshing the cells and the decide button. Both ways out compare the slots with
 * the starting ones and ask for confirmation after a change. During the lesson _tutorialMask is
 * set, and equipping and deciding then follow the lesson instead.
 */
#include "app/parts/produce/powerup/ProduceMainCharacterEquipSkill.h"

#include <algorithm>

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonDecide.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/Localized.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

using parameter::master::Skill;
using scene::TutorialManager;

// Types of skills. Those between the normal attack and the last one are equipped.
constexpr int32_t TYPE_NORMAL = 2, LAST_TYPE = 6;
// The equipped skills are numbered on from here, so three of them get 2, 3 and 4.
constexpr int32_t NORMAL_SLOT = 1;

// bindSlots() indexes this by slot, so it needs SLOT_COUNT names, in the order of the slots.
constexpr const char* SLOT_MEMBERS[] = {"skill1", "skill2", "skill3"};
constexpr const char* COLUMN_MEMBERS[] = {"cellSkill1", "cellSkill2"};
constexpr Size SPACER = {320, 10};
constexpr auto SLOT_SOUND = "se_1002";
constexpr Vec2 DECIDE_MARKER = {160, 40};
// The first skill stays in sight above the text.
constexpr float LOW_TEXT_BOX_Y = -80;

void openSkillDetailPopup(const SkillCell* cell) {
    // An empty slot has no skill to show, so a long press on it does nothing.
    if (cell->getSkill()) SkillRankingSkillDetailContainer::openPopup(cell->getSkill(), cell->getLevel());
}

}  // namespace

// The order matters: setUp() refreshes the list cells and the decide button, so both must exist by
// then, and the end of the animation started by open() shows the list view.
bool ProduceMainCharacterEquipSkill::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceEquipSkill.ccbi")) return false;
    bindSlots();
    _decideBtn = layout()->getVariableAs<ButtonDecide*>("_decideBtn");
    _decideBtn->decideCallback = [this] { decide(); };
    layout()->getVariableAs<ButtonReturn*>("_returnBtn")->returnCallback = [this] { leave(); };
    createListCells();
    createListView();
    _alert = AlertMessage::create();
    addChild(_alert);
    setUp();
    open();
    return true;
}

void ProduceMainCharacterEquipSkill::bindSlots() {
    _normalCell = layout()->getVariableAs<SkillCell*>("normal");
    _normalCell->_tapCallback = [this](SkillCell*) { alert("이 스킬은 제거할 수 없습니다"); };
    _normalCell->_longTapCallback = openSkillDetailPopup;
    for (size_t i = 0; i < SLOT_COUNT; ++i) {
        _slotCells[i] = layout()->getVariableAs<SkillCell*>(SLOT_MEMBERS[i]);
        _slotCells[i]->_tapCallback = [this](SkillCell* slot) { removeSkill(slot); };
        _slotCells[i]->_longTapCallback = openSkillDetailPopup;
    }
}

void ProduceMainCharacterEquipSkill::createListCells() {
    for (const BattleCharacterSkill& owned : thisRun::characters().possessionSkillList) {
        // Leader skills and normal attacks can't be chosen here. One has no slot on this screen,
        // the other a fixed one.
        if (owned.skill->skillType == Skill::TYPE_LEADER || owned.skill->skillType == TYPE_NORMAL) continue;
        SkillCell* const cell = SkillCell::create();
        cell->setSkillInfo(&owned);
        cell->_tapCallback = [this](SkillCell* tapped) { onListCellTapped(tapped); };
        // Until the tutorial is finished, a long press on a list cell opens no details.
        if (TutorialManager::getInstance()->isTutorialFinished()) cell->_longTapCallback = openSkillDetailPopup;
        _listCells.push_back(cell);
    }
    showMembers(layout(), _listCells.empty(), {"_text"});
}

void ProduceMainCharacterEquipSkill::createListView() {
    SceneNode* const holder = layout()->getVariable("listViewNode");
    _listView = CustomListView::create();
    _listView->setContentSize(holder->getContentSize());
    _listView->setBounce(true);
    // Hidden until the opening animation has ended; open() shows it then.
    _listView->setVisible(false);
    holder->addChild(_listView);

    addHolder(_listView, SPACER);
    Widget* row = nullptr;
    for (size_t i = 0; i < _listCells.size(); ++i) {
        // Two cells share a row, and a new row starts at column 0. Five cells give three rows, the
        // last with one cell at the left. The layout's own "cell" and column nodes serve as the
        // pattern for sizes and positions.
        const size_t column = i % std::size(COLUMN_MEMBERS);
        if (column == 0) row = addHolder(_listView, layout()->getVariable("cell")->getContentSize());
        _listCells[i]->setPosition(layout()->getVariable(COLUMN_MEMBERS[column])->getPosition());
        row->addChild(_listCells[i]);
    }
    addHolder(_listView, SPACER);
}

void ProduceMainCharacterEquipSkill::setUp() {
    // equipSkill() fills the first empty slot, so the old contents must go first or a second call
    // would add behind them.
    _normalCell->reset();
    for (SkillCell* const slot : _slotCells) slot->reset();
    _leaderSkill.reset();

    const parameter::user::BattleCharacter& character = thisRun::mainCharacter();
    for (const BattleCharacterSkill& held : character.skills) {
        const int32_t type = held.skill->skillType;
        if (type == Skill::TYPE_LEADER) _leaderSkill = held;
        if (type == TYPE_NORMAL) _normalCell->setSkillInfo(&held);
        // Types 3 to 6 pass. They take the slots in the order in which the character holds them,
        // and a fourth would find no empty slot and be left out.
        if (type > TYPE_NORMAL && type <= LAST_TYPE) equipSkill(&held);
    }
    // Taken after the slots are filled, as isChanged() measures against it. The comparison goes
    // slot by slot: A, B turned into B, A counts as a change, while removing A and putting it back
    // into the same slot doesn't.
    _startingEquipment = getEquipment();
    layout()->setLabelText("_name", character.name);
    layout()->setSpriteTexture("_icon", character.master->element->imagePath);
    updateView();
}

void ProduceMainCharacterEquipSkill::open() {
    runAnimation("in", [this] {
        _listView->setVisible(true);
        // The mask is kept once it is made, so opening again doesn't start the lesson a second
        // time.
        if (TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE) && !_tutorialMask) startLesson();
    });
}

// --- The slots.

SkillCell* ProduceMainCharacterEquipSkill::findSlot(const Skill* skill) const {
    const auto found = std::find_if(_slotCells.begin(), _slotCells.end(), [=](auto* slot) { return slot->getSkill() == skill; });
    return found == _slotCells.end() ? nullptr : *found;
}

ProduceMainCharacterEquipSkill::Equipment ProduceMainCharacterEquipSkill::getEquipment() const {
    Equipment equipment{};
    std::transform(_slotCells.begin(), _slotCells.end(), equipment.begin(), [](auto* slot) { return slot->getSkill(); });
    return equipment;
}

void ProduceMainCharacterEquipSkill::equipSkill(const BattleCharacterSkill* skill) {
    playSound(SLOT_SOUND);
    if (SkillCell* const empty = findSlot(nullptr)) empty->setSkillInfo(skill);
    updateView();
    // In the lesson, equipping a skill is the awaited move, and the pointer goes on to the decide
    // button.
    if (_tutorialMask) pointAtDecide();
}

void ProduceMainCharacterEquipSkill::removeSkill(SkillCell* slot) {
    if (slot->getSkill()) playSound(SLOT_SOUND);
    slot->reset();
    updateView();
}

void ProduceMainCharacterEquipSkill::onListCellTapped(const SkillCell* cell) {
    // This comes before the check for full slots, so that an equipped skill can still be taken off
    // when all three are in use. A tap on a list cell thus works as a switch.
    if (SkillCell* const slot = findSlot(cell->getSkill())) return removeSkill(slot);
    if (equippedMaxSkill()) return alert("스킬이 가득 차 설정할 수 없습니다.");
    const BattleCharacterSkill skill{cell->getSkill(), cell->getLevel()};
    equipSkill(&skill);
}

void ProduceMainCharacterEquipSkill::updateView() {
    // With all slots in use the remaining cells go inactive too, but only the equipped ones carry
    // the note.
    const bool isFull = equippedMaxSkill();
    for (SkillCell* const cell : _listCells) {
        const bool isEquipped = findSlot(cell->getSkill()) != nullptr;
        cell->setActive(!isEquipped && !isFull, isEquipped ? "설정 중" : "");
        cell->setPassiveActivating(false);
    }
    _decideBtn->setEnabled(isChanged());
}

void ProduceMainCharacterEquipSkill::alert(const std::string& text) { _alert->alert(Vec2(getContentSize()) / 2, text); }

// --- The two ways out.

void ProduceMainCharacterEquipSkill::decide() {
    // The lesson skips both the confirmation and the check for a change.
    if (_tutorialMask) return onTappedDecideButton();
    if (isChanged()) openConfirmationPopup(true);
}

void ProduceMainCharacterEquipSkill::leave() { isChanged() ? openConfirmationPopup(false) : call(_returnCallback); }

void ProduceMainCharacterEquipSkill::openConfirmationPopup(bool decide) {
    // The popup can outlast this part, so the answer is bound to the part's life.
    const auto confirm = whileAlive(this, [this, decide] { decide ? onTappedDecideButton() : call(_returnCallback); });
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), decide ? "변경을 확정할까요?" : "변경을 취소할까요?",
                              PopupFrame::closing(confirm));
}

void ProduceMainCharacterEquipSkill::onTappedDecideButton() {
    std::vector<BattleCharacterSkill> skills;
    if (_leaderSkill) skills.push_back(*_leaderSkill);
    if (_normalCell->getSkill()) skills.push_back({_normalCell->getSkill(), _normalCell->getLevel(), NORMAL_SLOT});
    int32_t slotType = NORMAL_SLOT;
    for (const SkillCell* const slot : _slotCells) {
        // The number grows only when a skill is added, so gaps close up: with the first and third
        // slots filled, the skills get 2 and 3. A skill at level 0 is left out.
        if (slot->getSkill() && slot->getLevel() > 0) skills.push_back({slot->getSkill(), slot->getLevel(), ++slotType});
    }
    thisRun::characters().setMainBattleCharacterSkillList(&skills);
    // Last, because the callback may remove this part.
    call(_decideCallback);
}

// --- The tutorial.

void ProduceMainCharacterEquipSkill::startLesson() {
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask);
    const std::vector<TutorialMask::Text> texts{{localized(Localized::GUIDE_SKILLS_CHANGE), "", 1},
                                                {localized(Localized::GUIDE_BUT), "", 3},
                                                {localized(Localized::GUIDE_SKILLS_FIXED_LATER), "", 2}};
    // The lesson goes on when the text box is done, and from the first skill to the decide button
    // through equipSkill().
    _tutorialMask->showTextBox(
        texts, [this] { pointAtFirstSkill(); }, LOW_TEXT_BOX_Y);
}

void ProduceMainCharacterEquipSkill::pointAtFirstSkill() {
    _tutorialMask->hideTextBox(nullptr);
    if (_listCells.empty()) {
        // Nothing to equip: the lesson must still have a way out.
        _decideBtn->setEnabled(true);
        // Nothing has changed at this point, yet the button works, because decide() doesn't ask
        // isChanged() while the mask exists.
        return pointAtDecide();
    }
    _tutorialMask->letOnly(_listCells.front());
    _tutorialMask->showAlert(_listCells.front(), {});
}

void ProduceMainCharacterEquipSkill::pointAtDecide() {
    _tutorialMask->showAlert(_decideBtn, DECIDE_MARKER);
    _tutorialMask->letOnly(_decideBtn);
}

}  // namespace talvek::parts

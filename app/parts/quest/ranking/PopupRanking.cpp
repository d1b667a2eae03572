/*
 * Switches between two rankings, each made by a function that the caller passes in. init()
 * prepares both tabs and then calls changeType(), as a tap on a button does; this makes the list
 * if need be, hides the other one and carries its unfolded stage over. The array of tabs is
 * indexed by Type, so Character has to stay 0 and Skill 1.
 */
#include "app/parts/quest/ranking/PopupRanking.h"

#include "app/parts/button/ButtonSwitch.h"

namespace talvek::parts {

PopupRanking* PopupRanking::create(Type type, CreateList createCharacters, CreateList createSkills) {
    return make<PopupRanking>(type, std::move(createCharacters), std::move(createSkills));
}

bool PopupRanking::init(Type type, CreateList createCharacters, CreateList createSkills) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/popup/PopupRanking.ccbi")) return false;
    setupTab(Type::Character, "_charaButton", "2d/quest/skillranking/skillrank_tab_switch_text_character.png",
             std::move(createCharacters));
    setupTab(Type::Skill, "_skillButton", "2d/quest/skillranking/skillrank_tab_switch_text_skill.png", std::move(createSkills));
    changeType(type);
    return true;
}

void PopupRanking::setupTab(Type type, const char* member, const char* image, CreateList create) {
    Tab& tab = _tabs[int(type)];
    tab.create = std::move(create);
    tab.button = content()->getVariableAs<ButtonMissionSwitch*>(member);
    // The creator is stored before this check, so a tab without a button can still be shown
    // through changeType().
    if (!ASSERTED(tab.button)) return;
    tab.button->setTextImage(image);
    tab.button->_callback = [this, type](Control*, Control::EventType) { changeType(type); };
}

void PopupRanking::changeType(Type type) {
    Tab& shown = _tabs[int(type)];
    // Works for exactly two types: 0 gives 1, and 1 gives 0.
    Tab& hidden = _tabs[1 - int(type)];
    if (shown.button) shown.button->setButtonIsSelected(true);
    if (hidden.button) hidden.button->setButtonIsSelected(false);
    if (!shown.list) shown.list = createList(shown);
    if (hidden.list) hidden.list->setVisible(false);
    // A list that couldn't be made stays null, so the next switch to this tab tries again.
    if (!shown.list) return;
    // On the very first showing there is no other list, and the new one keeps the stage it starts
    // with.
    if (hidden.list) shown.list->setActiveUnit(hidden.list->getActiveUnit());
    shown.list->setVisible(true);
}

RankingList* PopupRanking::createList(const Tab& tab) {
    SceneNode* const container = content()->getVariable("_container");
    RankingList* const list = call(tab.create);
    if (!ASSERTED(container) || !ASSERTED(list)) return nullptr;
    list->setPosition(Vec2(container->getContentSize()) / 2);
    container->addChild(list);
    return list;
}

}  // namespace talvek::parts

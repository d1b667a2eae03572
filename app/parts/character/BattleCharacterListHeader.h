#pragma once

#include <functional>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/BuilderPart.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

class BattleCharacterSkillTableSimple;
class SwitchTwoButtons;
class ThemeEventBonusIcon;

// The fighter that is selected in the list: picture, statuses, and either its runes or its skills.
class BattleCharacterListHeader : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleCharacterListHeader";

    // Null changes nothing.
    void setBattleCharacterData(const parameter::user::BattleCharacter* fighter);
    void changeMode(bool rune);

    // When the player changes the tab.
    std::function<void(bool rune)> modeChangedCallback;
    // Before the fighter. Null: none.
    const parameter::master::ThemeEvent* themeEvent = nullptr;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showRuneLock(bool isOwn);
    void setThemeEventBonus(float bonus);
    void share();

    int64_t _userBattleCharacterId = 0;
    BattleCharacterSkillTableSimple* _skillRow = nullptr;
    SwitchTwoButtons* _tabs = nullptr;
    ThemeEventBonusIcon* _bonusIcon = nullptr;
};

// The caption of the list's sort button.
class BattleCharacterSortInfo : public BuilderPart {
public:
    static BattleCharacterSortInfo* create() { return make<BattleCharacterSortInfo>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/battleCharacter/BattleCharacterSortInfo.ccbi"); }
    void setSortType(parameter::user::BattleCharacterSortOrder order);
};

}  // namespace talvek::parts

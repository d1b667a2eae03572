/*
 * Supplies the leader chooser with the player's fighters: onEnter gathers them, sort orders them,
 * and the base then asks for count, id and thumbnail by index.
 */
#pragma once

#include "app/parts/profile/LeaderCharacterSelectContainer.h"

namespace talvek::parts {

// Of the player's fighters.
class LeaderBattleCharacterSelectContainer : public LeaderCharacterSelectContainer {
public:
    using BattleCharacter = parameter::user::BattleCharacter;

    static LeaderBattleCharacterSelectContainer* create() { return make<LeaderBattleCharacterSelectContainer>(); }
    LeaderBattleCharacterSelectContainer();
    bool init() override;
    void onEnter() override;

protected:
    size_t characterCount() const override { return _characters.size(); }
    int64_t characterId(size_t index) const override { return _characters[index]->userBattleCharacterId; }
    void sort() override;
    SceneNode* showThumbnail(SceneNode* used, size_t index, std::function<void()> onTap) const override;

private:
    // Borrowed from the player's data, so the pointers are gathered anew on each onEnter. An index
    // means a place in the current order.
    std::vector<BattleCharacter*> _characters;
    FighterOrder _order{"LeaderBattleCharacterSelectContainer::KEY_BATTLE_CHARACTER_SORT_ORDER",
                        "LeaderBattleCharacterSelectContainer::KEY_BATTLE_CHARACTER_SORT_DIR"};
};

}  // namespace talvek::parts

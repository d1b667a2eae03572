#pragma once

#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/profile/LeaderCharacterSelectContainer.h"

namespace talvek::parts {

// Of the player's fighters.
class LeaderBattleCharacterSelectContainer : public LeaderCharacterSelectContainer {
public:
    using BattleCharacter = parameter::user::BattleCharacter;
    using SortOrder = parameter::user::BattleCharacterSortOrder;

    static LeaderBattleCharacterSelectContainer* create() { return make<LeaderBattleCharacterSelectContainer>(); }
    LeaderBattleCharacterSelectContainer();
    bool init() override;

protected:
    size_t characterCount() const override { return _characters.size(); }
    int64_t characterId(size_t index) const override { return _characters[index]->userBattleCharacterId; }
    void sortCharacters(int order, SortDir direction) override;
    std::string sortText(int order) const override;
    SceneNode* showThumbnail(SceneNode* used, size_t index, int order, std::function<void()> onTap) const override;

private:
    std::vector<BattleCharacter*> _characters;
};

}  // namespace talvek::parts

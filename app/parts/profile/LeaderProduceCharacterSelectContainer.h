/*
 * Supplies the leader chooser with the player's produce characters, whose ids are those of the
 * master data.
 */
#pragma once

#include "app/parts/profile/LeaderCharacterSelectContainer.h"

namespace talvek::parts {

// Of the characters that the player takes into produce runs.
class LeaderProduceCharacterSelectContainer : public LeaderCharacterSelectContainer {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;

    static LeaderProduceCharacterSelectContainer* create() { return make<LeaderProduceCharacterSelectContainer>(); }
    LeaderProduceCharacterSelectContainer();
    bool init() override;

protected:
    size_t characterCount() const override { return _characters.size(); }
    int64_t characterId(size_t index) const override;
    void sort() override;
    SceneNode* showThumbnail(SceneNode* used, size_t index, std::function<void()> onTap) const override;

private:
    // Borrowed from the player's data and filled in init only, so the characters must stay there
    // as long as the container is used. sort rearranges the pointers in place, and each index
    // refers to the current order.
    std::vector<ProduceCharacter*> _characters;
    CharacterOrder _order{"LeaderProduceCharacterSelectContainer::KEY_PRODUCE_CHARACTER_SORT_ORDER",
                          "LeaderProduceCharacterSelectContainer::KEY_PRODUCE_CHARACTER_SORT_DIR"};
};

}  // namespace talvek::parts

#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

class ThumbnailBattleCharacterSmallTalk;

// The content of a popup: the player's battle characters of one character, of which one is selected. The first is the
// character as it is, with the id 0.
class BattleCharacterSelectContainer : public BuilderPart {
public:
    using BattleCharacter = parameter::user::BattleCharacter;

    static BattleCharacterSelectContainer* create() { return make<BattleCharacterSelectContainer>(); }
    bool init() override;
    void setCharacterId(int characterId);
    void selectCharacter(int64_t userBattleCharacterId);
    int64_t getSelectedUserBattleCharacterId() const { return _selectedId; }

    void onEnter() override;
    void onExit() override;

private:
    int rowCount() const;
    SceneNode* showRow(int row, SceneNode* used);
    ThumbnailBattleCharacterSmallTalk* createThumbnail();

    std::unique_ptr<BattleCharacter> _basicForm;
    std::vector<const BattleCharacter*> _characters;
    int _characterId = 0;
    int64_t _selectedId = 0;
    RefPtr<TableViewEasyLambda> _table;
};

}  // namespace talvek::parts

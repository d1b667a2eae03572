#pragma once

#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class TableViewEasyLambda;
}

namespace talvek::parts {

class ThumbnailBattleCharacter;

// Lets the player choose one of the own fighters of a character, or none, to talk about.
class PopupSelectBattleCharacter : public PopupFrame {
public:
    static PopupSelectBattleCharacter* create() { return make<PopupSelectBattleCharacter>(); }
    bool init() override;
    // Before `open`.
    void setCharacterId(int characterId) { _characterId = characterId; }
    // 0 for none.
    int64_t getSelectedBattleCharacterId() const { return _selectedId; }

private:
    void didOpen() override;
    void initTableView();
    int rowCount() const;
    SceneNode* showRow(int row, SceneNode* used);
    ThumbnailBattleCharacter* createThumbnail();
    void updateThumbnail(ThumbnailBattleCharacter* thumbnail, size_t index);
    void select(size_t index);

    int _characterId = 0;
    int64_t _selectedId = 0;
    // The first one is null: nobody.
    std::vector<const parameter::user::BattleCharacter*> _characters;
    TableViewEasyLambda* _table = nullptr;
};

}  // namespace talvek::parts

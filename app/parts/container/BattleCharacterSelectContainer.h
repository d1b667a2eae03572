#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/BuilderPart.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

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

    // Gives the thumbnail of a character: the used one, filled anew, or one that it makes if that is null. Its middle is
    // its position, and a tap calls `onTap`. The thumbnails' room sets this at launch.
    using ShowThumbnail = std::function<SceneNode*(SceneNode* used, const BattleCharacter& character, bool isSelected,
                                                   std::function<void()> onTap)>;
    static ShowThumbnail s_showThumbnail;

private:
    int rowCount() const;
    SceneNode* showRow(int row, SceneNode* used);

    std::unique_ptr<BattleCharacter> _basicForm;
    std::vector<const BattleCharacter*> _characters;
    int64_t _selectedId = 0;
    RefPtr<TableViewEasyLambda> _table;
};

}  // namespace talvek::parts

#pragma once

#include <functional>
#include <vector>

#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

// The scrolling list of a picker: fighters, four in a row.
class FighterGrid : public TableViewEasyLambda {
public:
    using BattleCharacter = parameter::user::BattleCharacter;
    using SortOrder = parameter::user::BattleCharacterSortOrder;
    // What lies over the faces.
    enum DisplayType { PLAIN, STATUS, SKILLS, DISPLAY_TYPE_COUNT };

    // What the grid asks its picker, and tells it.
    struct Source {
        std::function<size_t()> count;
        // Null past the end.
        std::function<const BattleCharacter*(int index)> fighterAt;
        std::function<void(ThumbnailBattleCharacter* thumbnail, const BattleCharacter& fighter)> draw;
        ThumbnailBattleCharacter::Callback onTouched;
    };

    // It fills the container, whose child it becomes.
    static FighterGrid* createIn(SceneNode* container, float rowHeight, Source source);

    // For another list. `reloadData` goes to the top instead.
    void reloadInPlace();
    // For the same list with other marks.
    void redraw();
    // The first that is shown of this master character, or null.
    ThumbnailBattleCharacter* findThumbnail(int characterId) const;

    static DisplayType getNext(DisplayType type) { return DisplayType((type + 1) % DISPLAY_TYPE_COUNT); }
    // What all pickers show on a fighter, after their own masks.
    static void showMarks(ThumbnailBattleCharacter* thumbnail, DisplayType type, SortOrder sortOrder);

private:
    SceneNode* fillRow(int row, SceneNode* used);
    SceneNode* createRow();

    Source _fighters;
    std::vector<RefPtr<ThumbnailBattleCharacter>> _thumbnails;
};

}  // namespace talvek::parts

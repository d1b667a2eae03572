#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

// How a picker sorts its fighters. Each kind of picker remembers its own, under keys that begin with `owner`.
struct FighterOrder {
    using Key = parameter::user::BattleCharacterSortOrder;

    Key key = Key::Rank;
    parameter::user::SortDir direction{};

    static FighterOrder load(const std::string& owner);
    void save(const std::string& owner) const;

    std::string getText() const;
    void sort(std::vector<parameter::user::BattleCharacter*>& fighters) const;
    // In a popup, which begins with this order.
    void askForAnother(std::function<void(FighterOrder chosen)> onChosen, const std::vector<Key>& keys = ALL_KEYS) const;

    static const std::vector<Key> ALL_KEYS;
};

// The scrolling list of a picker: fighters, four in a row.
class FighterGrid : public TableViewEasyLambda {
public:
    using BattleCharacter = parameter::user::BattleCharacter;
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
    static void showMarks(ThumbnailBattleCharacter* thumbnail, DisplayType type, FighterOrder::Key key);

private:
    SceneNode* fillRow(int row, SceneNode* used);
    SceneNode* createRow();

    Source _fighters;
    std::vector<RefPtr<ThumbnailBattleCharacter>> _thumbnails;
};

}  // namespace talvek::parts

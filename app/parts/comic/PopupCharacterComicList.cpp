/*
 * Lists one cell for each character whose comic can be read and of which the player has a record.
 * readableCharacters gathers and sorts the parameters, fill turns them into cells for the shelf,
 * and the shelf calls read when a cell is tapped. Coming back from reading runs fill again, so a
 * comic just read moves behind the unread ones.
 */
#include "app/parts/comic/PopupCharacterComicList.h"

#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Comics.h"
#include "app/parts/comic/ComicCells.h"
#include "app/parts/comic/ComicScript.h"
#include "app/scene/comic/Comic.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

using Parameter = CellCharacterComic::Parameter;

std::vector<Parameter> readableCharacters() {
    std::vector<Parameter> characters;
    for (const auto* const group : rules().findCharacterGroupsComicReadable()) {
        auto character = std::make_shared<CellCharacterComicParameter>(group);
        // Drops characters without a record, so the sorting below can read firstComic without a
        // test for null.
        if (character->firstComic()) characters.push_back(std::move(character));
    }
    const auto order = [](const Parameter& each) {
        // False sorts before true, so unread comes first, then the lower group id: unread 7, read
        // 3 and unread 5 become 5, 7, 3.
        return std::pair(each->firstComic()->readFlag, each->group->characterGroupId);
    };
    std::sort(characters.begin(), characters.end(), [&](const Parameter& a, const Parameter& b) { return order(a) < order(b); });
    return characters;
}

}  // namespace

bool PopupCharacterComicList::init() {
    if (!initShelf("ccbi/parts/comic/PopupCharacterComicList.ccbi")) return false;
    fill();
    return true;
}

void PopupCharacterComicList::fill() {
    std::vector<CellComic*> cells;
    for (const Parameter& character : readableCharacters()) {
        CellCharacterComic* const cell = CellCharacterComic::create();
        if (!ASSERTED(cell)) return;
        cell->setParameter(character);
        cells.push_back(cell);
    }
    setCells(cells);
}

void PopupCharacterComicList::read(const CellComic& cell) {
    // The cast holds because fill puts no other kind of cell on this shelf.
    const int groupId = static_cast<const CellCharacterComic&>(cell).getParameter()->group->characterGroupId;
    scene::Comic::pushScene(cell.getComic(), groupId, ComicScript::showIn);
}

}  // namespace talvek::parts

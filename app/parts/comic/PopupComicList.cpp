/*
 * Shows the player's comics of one type as covers, in the order of the player's records, and
 * scrolls to the first unread one. The shelf calls fill after a reading, which builds the same
 * type again, and read when a cover is tapped.
 */
#include "app/parts/comic/PopupComicList.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/comic/ComicCells.h"
#include "app/parts/comic/ComicScript.h"
#include "app/scene/comic/Comic.h"
#include "lib/Assert.h"

namespace talvek::parts {

bool PopupComicList::init(int comicType) {
    if (!initShelf("ccbi/parts/comic/PopupComicList.ccbi")) return false;
    setParameter(comicType);
    return true;
}

void PopupComicList::setParameter(int comicType) {
    // Kept for fill, which has no argument of its own.
    _type = comicType;
    std::vector<CellComic*> covers;
    const CellComic* firstUnread = nullptr;
    for (const parameter::user::Comic& comic : player().comics) {
        if (comic.master->comicType != comicType) continue;
        CellComicCover* const cover = CellComicCover::create();
        if (!ASSERTED(cover)) return;
        cover->setComic(&comic);
        covers.push_back(cover);
        if (!firstUnread && !comic.readFlag) firstUnread = cover;
    }
    setCells(covers);
    // Stays null when all are read, and the list then goes to its end.
    scrollTo(firstUnread);
}

void PopupComicList::read(const CellComic& cell) { scene::Comic::pushScene(cell.getComic(), 0, ComicScript::showIn); }

}  // namespace talvek::parts

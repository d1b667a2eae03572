#pragma once

#include "app/parts/comic/PopupComicShelf.h"

namespace talvek::parts {

// The covers of a comic's episodes, with the first unread one in view. A tap opens one.
class PopupComicList : public PopupComicShelf {
public:
    // By `master::Comic::comicType`.
    static PopupComicList* create(int comicType) { return make<PopupComicList>(comicType); }
    using PopupComicShelf::init;
    bool init(int comicType);
    void setParameter(int comicType);

private:
    void fill() override { setParameter(_type); }
    void read(const CellComic& cell) override;

    int _type = 1;
};

}  // namespace talvek::parts

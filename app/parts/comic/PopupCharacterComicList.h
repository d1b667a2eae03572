#pragma once

#include "app/parts/comic/PopupComicShelf.h"

namespace talvek::parts {

// The characters whose comics can be read, the unread ones first. A tap opens one.
class PopupCharacterComicList : public PopupComicShelf {
public:
    static PopupCharacterComicList* create() { return make<PopupCharacterComicList>(); }
    using PopupComicShelf::init;
    bool init() override;

private:
    void fill() override;
    void read(const CellComic& cell) override;
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/character/ProduceCharacterLook.h"
#include "engine/widget/Widget.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Three produce characters in a row of a list.
class ProduceCharacterListViewCell : public Widget {
public:
    static ProduceCharacterListViewCell* create() { return make<ProduceCharacterListViewCell>(); }
    bool init() override;

    // Slots count from 0.
    std::function<void(int slot)> thumbnailTapCallback;
    void setThumbnail(const ProduceCharacterLook& look, int slot);
    void hideThumbnail(int slot);

private:
    ThumbnailEventCharacter* getThumbnail(int slot) const;

    RefPtr<BuilderNode> _layout;
};

}  // namespace talvek::parts

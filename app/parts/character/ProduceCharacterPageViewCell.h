#pragma once

#include "app/parts/BuilderPart.h"
#include "app/parts/character/ProduceCharacterLook.h"

namespace talvek::parts {

// A page of produce characters.
class ProduceCharacterPageViewCell : public BuilderPart {
public:
    static constexpr int THUMBNAIL_COUNT = 8;

    static ProduceCharacterPageViewCell* create() { return make<ProduceCharacterPageViewCell>(); }
    bool init() override;

    // The page that it shows now, and the slots on it, count from 0.
    int page = 0;
    using Callback = std::function<void(ThumbnailEventCharacter* thumbnail, int slot)>;
    Callback thumbnailTapCallback, thumbnailLongTapCallback;
    void setThumbnail(const ProduceCharacterLook& look, int slot);
    void setThumbnail(const parameter::user::ProduceCharacter* character, int slot);
    // The silhouette of one that the player does not own.
    void setThumbnail(const parameter::master::Character* character, int slot);
    // Filled when it is first drawn.
    using Filled = std::function<void(ThumbnailEventCharacter* thumbnail)>;
    void setThumbnailDeferred(const parameter::user::ProduceCharacter* character, int slot, Filled done);
    void setThumbnailDeferred(const parameter::master::Character* character, int slot, Filled done);
    void showThumbnail(int slot);
    void hideThumbnail(int slot);
    ThumbnailEventCharacter* getThumbnail(int slot) const;
};

}  // namespace talvek::parts

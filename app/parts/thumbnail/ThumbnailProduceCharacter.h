#pragma once

#include <functional>

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// A character's card, where only the character and its rarity matter.
class ThumbnailProduceCharacter : public ThumbnailBase, public ThumbnailBaseDelegate {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailProduceCharacter";
    using Character = parameter::master::Character;
    using Callback = std::function<void(int characterId)>;

    ThumbnailProduceCharacter() { _delegate = this, _isTouchEnabled = false; }
    static ThumbnailProduceCharacter* createFromCCB();

    void setCharacter(const Character* character, int rarity);
    void setCharacter(const Character* character);
    void setHighRarityEffect(int rarity);

    // Touches are on unless the latest callback is empty.
    void setThumbnailTapCallback(Callback callback, bool longTap);
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;

private:
    int _characterId = 0;
    Callback _tapCallback, _longTapCallback;
};

// The same with the value by which the list is sorted.
class ThumbnailProduceCharacterDecoration : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailProduceCharacterDecoration";
    static ThumbnailProduceCharacterDecoration* createFromCCB();

    void setCharacter(const parameter::user::ProduceCharacter* record);
    void setCharacter(const parameter::master::Character* character);
    // In place of the other values.
    void setElementVisible(bool visible);
    void setLeader(bool isLeader);
    void setVisibilityBySortOrder(parameter::user::EventCharacterSortOrder order);
    void setClickCallback(ThumbnailProduceCharacter::Callback callback, bool longTap);
    void setThumbTouchEnable(bool enabled);
    ThumbnailProduceCharacter* getThumbnail() const;

private:
    void show(const parameter::master::Character& character, int rarity);
};

}  // namespace talvek::parts

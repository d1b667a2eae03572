#pragma once

#include <functional>

#include "app/parameter/master/ItemTables.h"
#include "app/parameter/user/Possessions.h"
#include "app/parts/common/RareStar.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// An item with its count. A tap tells more about it, unless the owner has other plans.
class ThumbnailItem : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailItem";
    using Item = parameter::master::Item;
    using Callback = std::function<void(ThumbnailItem* thumbnail)>;

    ThumbnailItem() { _delegate = this, _isTouchEnabled = false; }
    static ThumbnailItem* createThumbnailItem();

    // A count of 0 leaves the text as it is.
    void setThumbnailItem(const Item* item, int count);
    // The player's stack, greyed when it is empty.
    void setThumbnailItem(const parameter::user::Item* record);
    void removeItem();
    const Item* getItem() const { return _item; }
    const parameter::user::Item* getUserItem() const { return _userItem; }
    int getCount() const { return _count; }

    // Touches are on while there is a callback. For the usual tap set `_isTouchEnabled`.
    void setTapCallback(Callback callback);
    void setLongTapCallback(Callback callback);
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;

    // Frame and ground.
    void setItemRarity(int rarity);
    void select(bool selected);
    bool isSelected() const { return _isSelected; }
    // Greyed and without a frame.
    void subBattleCharacter();
    void setStarVisible(bool visible) { _rareStar->setVisible(visible); }
    // That of the character for whom the item stands.
    void setCharacterRarity();

    // An awakening item of a certain character has a frame of its own. "" for others.
    static const char* getAwakeningFrame(const Item* item);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void show(const Item* item, int count);

    const parameter::user::Item* _userItem = nullptr;
    const Item* _item = nullptr;
    int _count = 0;
    bool _isSelected = false;
    RefPtr<RareStar> _rareStar;
    Callback _tapCallback, _longTapCallback;
};

}  // namespace talvek::parts

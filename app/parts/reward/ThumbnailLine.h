#pragma once

#include <vector>

#include "app/parameter/master/ItemTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A line of what can be won: up to five characters or items, centred under a title.
class ThumbnailLine : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailLine";
    static constexpr size_t MAX_COUNT = 5;
    using Character = parameter::master::Character;
    using Item = parameter::master::Item;
    using Reward = parameter::master::Reward;
    using GiftType = parameter::master::GiftType;

    static ThumbnailLine* create();

    // Shows these in place of what was there. More than five are left out.
    void setParameter(const std::vector<const Character*>& characters);
    void setParameter(const std::vector<const Item*>& items);
    // The items among the rewards, each once, or the characters. With the gift type of characters only those count.
    void setParameter(const std::vector<const Reward*>& rewards, GiftType giftType);
    void addParameter(const Item* item);
    // Smaller, for popups. What is added later keeps its size.
    void setCustomisedLayout();

    // A tap on an item tells more about it.
    bool isItemTapEnabled = false;

private:
    void clear();
    void add(SceneNode* thumbnail);
    void align();

    std::vector<RefPtr<SceneNode>> _thumbnails;
    // Where the locators lie in the layout.
    std::vector<float> _places;
};

}  // namespace talvek::parts

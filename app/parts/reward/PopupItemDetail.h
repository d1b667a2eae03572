#pragma once

#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Describes a reward: an item or a character.
class PopupItemDetail : public PopupFrame {
public:
    using Reward = parameter::master::Reward;

    // Others have nothing to tell.
    static bool isShowable(const Reward* reward);

    bool init() override;
    void setParameter(const Reward* reward);
    void setItem(const parameter::master::Item* item, int count);
    void setThumbnail(const parameter::master::Character* character);
};

}  // namespace talvek::parts

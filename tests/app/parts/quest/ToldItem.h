#pragma once

#include "app/parameter/master/ItemTables.h"
#include "app/parts/quest/drop/PopupItemInfo.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

// The item whose popup is open, or 0. The popup is removed.
inline int takeToldItem() {
    for (const auto& child : engine::Engine::getInstance()->runningScene()->getChildren()) {
        auto* const popup = dynamic_cast<talvek::parts::PopupItemInfo*>(&*child);
        if (!popup) continue;
        const int itemId = popup->getItem()->itemId;
        popup->removeFromParent();
        return itemId;
    }
    return 0;
}

#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Congratulates on having joined a guild.
class PopupJoinedGuild : public PopupFrame {
public:
    bool init() override;
};

}  // namespace talvek::parts

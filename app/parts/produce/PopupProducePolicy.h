#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// How strongly a character's growth raises each status.
class PopupProducePolicy : public PopupFrame {
public:
    bool init() override;
    void setGrowthId(int growthId);
};

}  // namespace talvek::parts

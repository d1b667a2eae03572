#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Asks whether to start a produce run, which costs a point. The owner gives the right button what "yes" does.
class PopupConfirmProduceStart : public PopupFrame {
public:
    bool init() override;
    void setCurrentProducePoint(int points);
};

}  // namespace talvek::parts

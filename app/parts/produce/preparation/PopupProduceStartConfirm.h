#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The last question before a run. The owner gives the right button what it does.
class PopupProduceStartConfirm : public PopupFrame {
public:
    bool init() override;
    void setProdcueId(int produceId);
    void setAlertText(const std::string& text) { content()->setLabelText("_alertText", text); }
};

}  // namespace talvek::parts

#pragma once

#include <functional>
#include <string>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// Asks a question and closes with the answer.
class PopupYesNo : public PopupBase {
public:
    static PopupYesNo* createWithText(const std::string& text);
    bool init() override;
    void setText(const std::string& text);
    SceneNode* getWindowCenterNode() const { return layout()->getVariable("windowCenter"); }

    std::function<void()> yesCallback, noCallback;
};

// The same with a single button, if it is opened with `ButtonNum::One`.
class PopupBasic : public SceneNode {
public:
    static PopupBasic* create() { return make<PopupBasic>(); }
    bool init() override;
    void setText(const std::string& text) { _popup->setText(text); }
    void open(SceneNode* parent, PopupBase::ButtonNum buttons);

    std::function<void()> okCallback;

private:
    RefPtr<PopupYesNo> _popup;
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/popup/PopupTextInput.h"

namespace talvek::parts {

// Asks for a text to search by. The owner explains which, and takes it:
//
//     auto* const popup = PopupGenericTextInput::create();
//     popup->setTitle("길드ID 검색");
//     popup->_explainLabel->setString("찾고 싶은 길드의 길드ID를 입력해주세요.");
//     popup->setTextLength(10);
//     popup->decideButtonCallback = [this](const std::string& id) { search(id); };
//     popup->open();
class PopupGenericTextInput : public PopupTextInput {
public:
    static PopupGenericTextInput* create() { return make<PopupGenericTextInput>(); }
    bool init() override;

    std::function<void(const std::string& text)> decideButtonCallback;
    Label* _explainLabel = nullptr;
    void setExplainLabelSize(int fontSize);
    // What is longer gets cut. 0 is no limit.
    void setTextLength(int length) { _keyboard.maxLength = length; }

protected:
    void onTextEntered(const std::string& text) override;
};

}  // namespace talvek::parts

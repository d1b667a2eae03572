#pragma once

#include <memory>
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class Keyboard;
}

namespace talvek::parts {

// Explains what young players may spend, and asks for the year and month of birth.
class PopupPurchasePolicy : public PopupFrame {
public:
    enum class State { RegisterBirthday, Policy };

    static PopupPurchasePolicy* create(State state) { return make<PopupPurchasePolicy>(state); }
    PopupPurchasePolicy();
    ~PopupPurchasePolicy() override;
    bool init(State state);
    // As the handler got it: "1998년7월".
    void setBirthday(const std::string& text);

    // Both leave the popup open.
    std::function<void(const std::string& birthday)> _onRegisterButtonTouched;
    ButtonCallback _onCloseButtonTouched;

private:
    void initRegisterBirthdayState();
    void initPolicyState();
    void edit(const char* label, int minimum, int maximum);
    void showValue(const char* label, int value);
    int valueOf(const char* label) const;
    void submit();
    void showInputError();

    std::unique_ptr<Keyboard> _keyboard;
};

}  // namespace talvek::parts

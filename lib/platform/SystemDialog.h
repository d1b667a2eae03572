#pragma once

#include <functional>
#include <memory>
#include <string>

namespace talvek {

// A dialog of the system with a title, a text and buttons. Only the dialog made last gets an answer, and only one.
class SystemDialog {
public:
    // Every other button declines.
    enum ButtonPressedCode : int { Confirmed = -1 };
    using Callback = std::function<void(ButtonPressedCode)>;

    static std::shared_ptr<SystemDialog> create(const std::string& title, const std::string& message, Callback callback);
    void show() const;
    // Only desktops need it.
    static void setRootView(void*) {}

private:
    SystemDialog() = default;
    std::string _title, _message;
};

}  // namespace talvek

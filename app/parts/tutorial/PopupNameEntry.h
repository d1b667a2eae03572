#pragma once

#include "app/parts/popup/PopupTextInput.h"

namespace talvek::parts {

// Asks a new player for a name. Only one that can be taken reaches the plate, and only OK ends the popup.
class PopupNameEntry : public PopupTextInput {
public:
    using NameCallback = std::function<void(const std::string& name)>;

    static PopupNameEntry* create(NameCallback callback) { return make<PopupNameEntry>(std::move(callback)); }
    bool init(NameCallback callback);

protected:
    void onTextEntered(const std::string& text) override;
};

}  // namespace talvek::parts

/*
 * Declares a name input popup that is created with the current name and a callback, which gets the
 * name when the player confirms one that isn't empty.
 */
#pragma once

#include "app/parts/popup/PopupTextInput.h"

namespace talvek::parts {

// Renames a fighter. The owner sends the request.
class PopupBattleCharacterNameEntry : public PopupTextInput {
public:
    // Inclusive, and compared with the trimmed name.
    static constexpr unsigned MAX_LENGTH = 8;
    using NameCallback = std::function<void(const std::string& name)>;

    static PopupBattleCharacterNameEntry* create(const std::string& currentName, NameCallback callback) {
        return make<PopupBattleCharacterNameEntry>(currentName, std::move(callback));
    }
    bool init(const std::string& currentName, NameCallback callback);

protected:
    void onTextEntered(const std::string& text) override;
};

}  // namespace talvek::parts

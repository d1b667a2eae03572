#pragma once

#include "app/parts/popup/PopupTextInput.h"

namespace talvek::parts {

// Invites a player into the guild, with a message. The owner sends it and closes the popup when that went well.
class PopupInviteGuild : public PopupTextInput {
public:
    static PopupInviteGuild* create() { return make<PopupInviteGuild>(); }
    bool init() override;
    void setUserName(const std::string& name);
    std::function<void(const std::string& message)> decideButtonCallback;

protected:
    void onTextEntered(const std::string& text) override;
};

}  // namespace talvek::parts

#pragma once

#include <vector>

#include "app/parameter/GuildPeople.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// Somebody who asks to join, with the buttons that answer. A tap opens the profile.
class GuildSubmittedUserListCell : public BuilderPart {
public:
    bool init() override;
    void setUserInfo(int64_t guildId, const parameter::receivingRequestUser& user);

    // The server has taken the answer, whichever it was.
    std::function<void(int64_t userId, bool hasJoined)> _answeredCallback;

private:
    void askToAnswer(bool accept) const;

    int64_t _guildId = 0;
    parameter::receivingRequestUser _user;
};

// Those who ask to join the player's guild.
class GuildSubmittedUserList : public PopupFrame {
public:
    bool init(int64_t guildId, std::vector<parameter::receivingRequestUser> applicants);

    // After each one that was accepted or refused.
    std::function<void(bool hasJoined)> _changedCallback;

private:
    void removeApplicant(int64_t userId, bool hasJoined);

    std::vector<parameter::receivingRequestUser> _applicants;
    TableView* _table = nullptr;
};

}  // namespace talvek::parts

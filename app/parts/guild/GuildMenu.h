#pragma once

#include <vector>

#include "app/api/guild/GuildAnswers.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

class GuildSetting;

// What a member does with the own guild. Those with the master's authority also invite, accept and change it.
class GuildMenu : public PopupFrame {
public:
    bool init(const parameter::GuildBasicInfo& info, const parameter::GuildConfig& config);

    // The server has taken new settings.
    std::function<void(const parameter::GuildConfig& config)> _configChangedCallback;
    bool isGuildChanged() const { return _isGuildChanged; }
    bool hasReadRequests() const { return _hasReadRequests; }

    void onEnter() override;

private:
    void setMenuButton(const char* member, const char* picture, std::function<void()> action);
    void requestBadge();
    void showInvitations();
    void showApplicants();
    void showSetting();
    void saveSetting(GuildSetting* setting);
    void showLog();
    void askToDissolve() const;
    void askToLeave() const;
    static void leaveGuild();

    parameter::GuildBasicInfo _info;
    parameter::GuildConfig _config;
    // What was read so far, the oldest first. A log popup shares it.
    std::shared_ptr<std::vector<api::GuildLogEntry>> _log = std::make_shared<std::vector<api::GuildLogEntry>>();
    bool _isGuildChanged = false, _hasReadRequests = false;
};

}  // namespace talvek::parts

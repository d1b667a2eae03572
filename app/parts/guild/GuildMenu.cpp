/*
 * Runs the guild's menu and opens what is behind its buttons: invitations, applicants, settings,
 * search, log and leaving. init copies the guild's info and config; the menu updates them as
 * applicants join and settings are saved, and hands them to the popups it opens next. Invitations
 * and applicants are fetched on the tap and shown only with the answer, while the log opens at
 * once and fills later. Answers that touch the menu go through whileAlive, since they may come
 * after it is closed.
 */
#include "app/parts/guild/GuildMenu.h"

#include <algorithm>

#include "app/api/guild/ApiGuild.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/button/ButtonMenu.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/guild/GuildInvitedUserList.h"
#include "app/parts/guild/GuildSearch.h"
#include "app/parts/guild/GuildSetting.h"
#include "app/parts/guild/GuildSubmittedUserList.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/home/ChangeToHome.h"
#include "engine/base/Text.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

using parameter::GuildConfig;

namespace {

constexpr int FOUNDER_ROLE = 1;
constexpr auto LOG_ROW_FILE = "ccbi/parts/gvg/PartsGuildLogCell.ccbi";

// Only what differs.
GuildConfig changesOf(const GuildConfig& before, const GuildConfig& after) {
    // Starts out with GuildConfig's defaults, which remain for whatever has not changed.
    GuildConfig changes;
    for (const auto text : {&GuildConfig::guildName, &GuildConfig::introduction, &GuildConfig::memberComment})
        if (after.*text != before.*text) changes.*text = after.*text;
    // Type and id go together even if only one differs, as the type says what the id means.
    if (after.iconType != before.iconType || after.iconId != before.iconId) {
        changes.iconType = after.iconType;
        changes.iconId = after.iconId;
    }
    // Counts on both being sorted alike. With A and B before, and B and C after, only C is added.
    std::set_difference(after.policies.begin(), after.policies.end(), before.policies.begin(), before.policies.end(),
                        std::inserter(changes.policies, changes.policies.end()));
    return changes;
}

void askToDiscard(GuildSetting* setting) {
    if (!setting->changedGuildConfig()) return setting->close();
    showPlainQuestion("변경이 파기됩니다.\n파기하시겠습니까?", PopupFrame::closing(setting->closer()));
}

SceneNode* showLogRow(const api::GuildLogEntry& entry, SceneNode* used, float x) {
    auto* const row = used ? static_cast<BuilderNode*>(used) : BuilderNode::createFromFile(LOG_ROW_FILE);
    row->setPositionX(x);
    // The log counts in milliseconds, dateAndTime in seconds.
    row->setLabelText("timestamp", dateAndTime("%_m/%_d %_H:%M", entry.milliseconds / 1000));
    setPlayerText(row, "content", entry.text, 2);
    return row;
}

}  // namespace

bool GuildMenu::init(const parameter::GuildBasicInfo& info, const GuildConfig& config) {
    const PopupType type = player().hasMasterAuthority() ? PopupType::Medium : PopupType::Small;
    if (!PopupFrame::init(type, ButtonNum::One, "ccbi/parts/gvg/PartsGuildMenu.ccbi")) return false;
    _info = info;
    _config = config;
    setTitle("길드 메뉴");
    setCloseButton(this);
    setMenuButton("_inviteButton", "invite", [this] { showInvitations(); });
    setMenuButton("_confirmButton", "applyList", [this] { showApplicants(); });
    setMenuButton("_settingButton", "setting", [this] { showSetting(); });
    setMenuButton("_searchButton", "search", [] { GuildSearch::create(PopupType::Small)->open(); });
    setMenuButton("_logButton", "log", [this] { showLog(); });
    // The role is read at the tap. The picture below is chosen once, in init, and the founder
    // keeps the layout's own.
    setHandler("_leaveButton", [this] { player().guildRoleId == FOUNDER_ROLE ? askToDissolve() : askToLeave(); });
    if (player().guildRoleId != FOUNDER_ROLE)
        content()->setSpriteTexture("_leaveButtonSprite", std::string("2d/common/09_text/btn/guild_text_btn_n_guildLeave.png"));
    requestBadge();
    return true;
}

// The authority is asked again here, so the animation follows it whenever the menu enters; the
// popup's type stays as init chose it.
void GuildMenu::onEnter() {
    PopupFrame::onEnter();
    content()->runAnimation(player().hasMasterAuthority() ? "master" : "member");
}

// One word names both files: "log" gives guildMenu_icon_log.png and guildMenu_text_btn_log.png.
void GuildMenu::setMenuButton(const char* member, const char* picture, std::function<void()> action) {
    auto* const button = content()->getVariableAs<ButtonMenu*>(member);
    button->setIconTexture(format("2d/gvg/guildMenu_icon_%s.png", picture));
    button->setTextTexture(format("2d/gvg/guildMenu_text_btn_%s.png", picture));
    button->setTapCallback(std::move(action));
}

void GuildMenu::requestBadge() {
    showMembers(content(), false, {"_confirmBadge"});
    auto* const request = api::Guild::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue& answer) {
        // The applicants may have been opened before this answer came; its count is then out of
        // date and would bring the badge back.
        if (!_hasReadRequests)
            showUnread(content()->getVariableAs<Badge*>("_confirmBadge"), api::readGuildUnread(answer).joinRequests);
    });
    request->noticeInfo(api::GuildUnread::JOIN_REQUESTS, player().getGuildLastRequestedDate(), false);
}

// --- People.

void GuildMenu::showInvitations() {
    auto* const request = api::Guild::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue& answer) {
        auto* const list = make<GuildInvitedUserList>();
        // Comes first, as the next call fills the rows, which copy the guild's id.
        list->setGuildId(_info.gi);
        list->setInvitedUserList(api::readInvitedUsers(answer));
        list->setMemberCount(_info.gmco, _info.gmca);
        list->open();
    });
    request->inviteSendList(_info.gi);
}

void GuildMenu::showApplicants() {
    auto* const request = api::Guild::create();
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue& answer) {
        std::vector<parameter::receivingRequestUser> applicants = api::readApplicants(answer);
        // Starts at the stored date, so it can't go back: from 100, requests at 90 and 130 give
        // 130, and no applicants leave 100. requestBadge sends it along next time.
        int64_t newest = player().getGuildLastRequestedDate();
        for (const auto& applicant : applicants) newest = std::max(newest, applicant.requestTime);
        player().setGuildLastRequestedDate(newest);
        showMembers(content(), false, {"_confirmBadge"});
        _hasReadRequests = true;
        auto* const list = make<GuildSubmittedUserList>(_info.gi, std::move(applicants));
        list->_changedCallback = whileAlive(this, [this](bool hasJoined) {
            _isGuildChanged = true;
            // Adds 1 if somebody joined, else 0, so that an invitation list opened later shows the
            // new count.
            _info.gmco += hasJoined;
        });
        list->open();
    });
    request->requestReceiveList(_info.gi);
}

// --- Settings and log.

void GuildMenu::showSetting() {
    const bool mayEdit = player().hasMasterAuthority();
    auto* const setting = GuildSetting::create(mayEdit ? GuildSetting::Type::Edit : GuildSetting::Type::View);
    setting->setGuildId(_info.gi);
    setting->setGuildConfig(_config);
    setting->open();
    // A viewer gets no further callbacks. An editor is asked before changes are lost, and saves
    // through saveSetting.
    if (!mayEdit) return;
    setting->setButtonCallback(ButtonType::Close, [setting](PopupFrame*) { askToDiscard(setting); });
    setting->_decideCallback = whileAlive(this, [this](GuildSetting* decided) { saveSetting(decided); });
}

// The new settings count only when the server has them; else a second try would find nothing to send.
void GuildMenu::saveSetting(GuildSetting* setting) {
    if (!setting->changedGuildConfig()) return setting->close();
    // A copy, since the answer has to store exactly what was sent. If the request fails, _config
    // is unchanged and the popup is not closed from here, so a second try sends the same changes.
    const GuildConfig config = setting->getGuildConfig();
    auto* const request = api::Guild::create();
    request->_onSuccess = whileAlive(this, [this, config, close = setting->closer()](auto&&...) {
        _config = config;
        call(_configChangedCallback, _config);
        close();
    });
    request->setConfig(_info.gi, changesOf(_config, config));
}

void GuildMenu::showLog() {
    PopupFrame* const popup = PopupUtil::showPlain_("길드 로그", PopupType::Wide);
    SceneNode* const clip = popup->layout()->getVariable("_clip");
    const Size rowSize = BuilderNode::createFromFile(LOG_ROW_FILE)->getContentSize();
    const float middle = clip->getContentSize().width / 2;
    // The table's functions hold _log and not the menu, and see the same entries as the answer
    // below. Those from an earlier opening therefore show at once.
    TableView* const table = addRowTable(
        clip, [log = _log] { return int(log->size()); }, [rowSize](int) { return rowSize; },
        [log = _log, middle](int index, SceneNode* used) { return showLogRow((*log)[index], used, middle); });
    table->reloadData();
    ScrollBar::create(table);

    auto* const request = api::Guild::create();
    request->_onGivenUp = popup->closer();
    // Bound to the table: once that is gone the answer is dropped and nothing is added, so the
    // next opening asks from the same time.
    request->_onSuccess = whileAlive(table, [table, log = _log](const std::string&, VariantValue& answer) {
        for (const api::GuildLogEntry& entry : api::readGuildLog(answer)) log->push_back(entry);
        table->reloadData();
        setEmptyText(table, "아직 기록이 없습니다.");
    });
    // The newest entry already held, or 0 with an empty log, goes with the request, as the answer
    // is appended without a look for duplicates.
    int64_t newest = 0;
    for (const api::GuildLogEntry& entry : *_log) newest = std::max(newest, entry.milliseconds);
    request->log(player().getGuildId(), newest);
}

// --- Leaving.

void GuildMenu::askToDissolve() const {
    // Runs only after the second of two questions. It takes the guild's id by value and so does
    // not need the menu.
    const auto dissolve = closing([guildId = _info.gi] {
        auto* const request = api::Guild::create();
        request->_onSuccess = [](auto&&...) { showPlainMessage("해산했습니다.", leaveGuild); };
        request->dissolution(guildId);
    });
    showPlainQuestion("길드를 해산하시겠습니까?", closing([dissolve] {
                          PopupUtil::showImportantYesNoPopup("해산할 경우\n이 길드는 소멸합니다.\n정말로 해산하시겠습니까?",
                                                             dissolve);
                      }));
}

// Like askToDissolve, but with a single question. In both, leaveGuild is handed to the message
// shown on success, so a failed request leaves the player's guild data alone.
void GuildMenu::askToLeave() const {
    showPlainQuestion("길드를 탈퇴합니까?", closing([guildId = _info.gi] {
                          auto* const request = api::Guild::create();
                          request->_onSuccess = [](auto&&...) { showPlainMessage("탈퇴했습니다.", leaveGuild); };
                          request->memberLeave(guildId);
                      }));
}

// Clears the player's guild data before the change of scene, so that home starts without it.
void GuildMenu::leaveGuild() {
    player().clearGuildData();
    scene::changeToHome();
}

}  // namespace talvek::parts

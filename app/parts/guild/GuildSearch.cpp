/*
 * Lets a player find a guild, follow up applications and invitations, or found a guild. The
 * popup's buttons lead to the free functions above it: a search hands showList a row setup and the
 * api::Guild method to send, and the answer fills a result list. The row setup decides which
 * buttons a row has, and these send requests of their own. Joining and founding both store the new
 * guild's id in the player's data before the guild page can open.
 */
#include "app/parts/guild/GuildSearch.h"

#include <cstdlib>

#include "app/api/guild/ApiGuild.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/guild/GuildPolicySetting.h"
#include "app/parts/guild/GuildResultList.h"
#include "app/parts/guild/GuildSetting.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/guild/PopupJoinedGuild.h"
#include "app/parts/popup/PopupGenericTextInput.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

namespace {

using api::Guild;
using api::ListedGuild;
using Remove = std::function<void()>;

constexpr auto RESULTS = "검색 결과";
constexpr int NAME_LENGTH = 8, ID_LENGTH = 10, EXPLANATION_SIZE = 10;
// Stored as the player's role after founding, as the answer is read only for the guild's id.
constexpr int FOUNDER_ROLE = 1;

std::string caption(const char* name) { return format("2d/common/09_text/btn/%s.png", name); }

std::string getMaxCountText() { return format("※ %d건까지 표시됩니다.", guildConfigInt(GuildConfigType::MAX_SEARCH_RESULTS)); }

// --- Rows.

// A button's action that ends with a message, and without the row.
std::function<void()> withdrawing(void (Guild::*send)(int64_t), int64_t guildId, const char* message, const Remove& remove) {
    // Copies everything, remove included although it came by reference, because the tap and the
    // answer come after this call has returned. Of message only the pointer is copied, so it has
    // to be a string that lasts, such as a literal.
    return [=] {
        Guild* const request = Guild::create();
        // The row goes only on success; otherwise it stays and the button can be used again.
        request->_onSuccess = [=](auto&&...) {
            setCloseButton(showPlainMessage(message));
            remove();
        };
        (request->*send)(guildId);
    };
}

void acceptInvitation(int64_t guildId) {
    Guild* const request = Guild::create();
    request->_onSuccess = [guildId](auto&&...) {
        // Must be set before the popup closes, since closing it leads to the guild page. The row
        // needs no removal, as the player leaves the list.
        player().setGuildId(guildId);
        auto* const popup = make<PopupJoinedGuild>();
        popup->setCloseCallback(goToGuildPage);
        popup->open();
    };
    request->inviteApprove(guildId);
}

// An application leaves the row in the results, so the last parameter has no name.
void setupApplyRow(GuildListCell& cell, const ListedGuild& guild, const Remove&) {
    cell.setMessage(guild.info.i);
    cell.setButtonR([guildId = guild.info.gi] { Guild::create()->requestSend(guildId); }, caption("guildVisit_text_btn_apply"));
}

void setupSentRow(GuildListCell& cell, const ListedGuild& guild, const Remove& remove) {
    cell.setMessage(guild.info.i);
    // Date and button come after the common data, which hides them in a reused row.
    cell.setDate(guild.requestTime, "신청일");
    cell.setButtonR(withdrawing(&Guild::requestCancel, guild.info.gi, "이 가입신청은 삭제되었습니다.", remove),
                    caption("guild_text_btn_requestCancel"));
}

void setupInvitationRow(GuildListCell& cell, const ListedGuild& guild, const Remove& remove) {
    cell.setMessage(guild.inviteMessage);
    cell.setDate(guild.invitedTime, "권유일");
    cell.setButtonR([guildId = guild.info.gi] { acceptInvitation(guildId); }, caption("guild_text_btn_join"));
    // Denying passes through a question first, while accepting sends at once.
    const auto deny = withdrawing(&Guild::inviteDeny, guild.info.gi, "거부했습니다.", remove);
    const auto ask = [deny] { PopupUtil::showYesNoPopup("확인", "이 권유를 거부하시겠습니까?", PopupFrame::closing(deny)); };
    cell.setButtonL(ask, caption("guild_text_btn_inviteDeny"));
    // Keeps the newest time among the rows set up so far: 100, 300 and 200 leave 300.
    // requestBadge() sends this time along when it asks for unread invitations.
    if (guild.invitedTime > player().getGuildLastInvitedDate()) player().setGuildLastInvitedDate(guild.invitedTime);
}

// --- Lists and searches.

template <class Send, class... Arguments>
void showList(const char* title, GuildCellTableView::RowSetup rowSetup, Send send, const Arguments&... arguments) {
    // The popup takes the request's callbacks before the request is sent, so they are in place for
    // the answer.
    Guild* const request = Guild::create();
    showPopupOnResponse(title, request, std::move(rowSetup));
    (request->*send)(arguments...);
}

// Returns the opened input so that the caller can still set its callback, keyboard or text size.
PopupGenericTextInput* openTextInput(const char* title, const std::string& explanation, int length) {
    auto* const input = PopupGenericTextInput::create();
    input->setTitle(title);
    input->_explainLabel->setString(explanation);
    input->setTextLength(length);
    input->open();
    return input;
}

void searchByName() {
    auto* const input =
        openTextInput("길드명 검색", "찾고 싶은 길드의 길드명을 입력해 주세요.\n\n" + getMaxCountText(), NAME_LENGTH);
    input->setExplainLabelSize(EXPLANATION_SIZE);
    input->decideButtonCallback = [](const std::string& name) { showList(RESULTS, setupApplyRow, &Guild::listByName, name); };
}

void searchById() {
    auto* const input = openTextInput("길드ID 검색", "찾고 싶은 길드의 길드ID를 입력해주세요.", ID_LENGTH);
    input->_keyboard.inputMode = Keyboard::Numeric;
    input->decideButtonCallback = [](const std::string& id) {
        // Text without leading digits gives 0, and digits followed by other characters count up to
        // there. Ten digits fit easily into 64 bits.
        showList(RESULTS, setupApplyRow, &Guild::listByID, int64_t(std::strtoll(id.c_str(), nullptr, 10)));
    };
}

void searchByPolicy() {
    auto* const policies = make<GuildPolicySetting>();
    // Every row starts without a preference, so a policy the player doesn't touch puts no
    // condition into the search.
    policies->setGuildPolicyList(rules().getActiveGuildPolicyList(false), true);
    BuilderNode* const form = BuilderNode::createFromFile("ccbi/parts/gvg/PartsGuildPolicyList.ccbi");
    form->setLabelText("label", getMaxCountText());
    auto* const view = form->getVariableAs<ScrollView*>("content");
    view->setContainer(policies);
    // The offset depends on the container's height, so the rows must be built and the container
    // set before this line.
    view->setContentOffset({0, view->minContainerOffset().y});

    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::Two, form);
    popup->setTitle("길드 방침 검색");
    popup->setButton(PopupFrame::ButtonType::Left, PopupFrame::ButtonSprite::Close);
    popup->setButton(PopupFrame::ButtonType::Right, PopupFrame::ButtonSprite::Search);
    // The choices are read at the tap and not now, so the search gets what the rows hold by then.
    // If no row has a choice, the map is empty.
    const auto search = [policies] { showList(RESULTS, setupApplyRow, &Guild::listByPolicy, policies->getChoiceIds()); };
    popup->setButtonCallback(PopupFrame::ButtonType::Right, PopupFrame::closing(search));
    popup->open();
    ScrollBar::create(view);
}

// --- Founding.

void celebrateFounding(const std::string&, VariantValue& answer) {
    // A request that succeeds can still bring no guild: an id of 0 means that none was founded,
    // and the player's data stays untouched.
    const int64_t guildId = api::readFoundedGuildId(answer);
    if (guildId == 0) {
        showPlainMessage("길드를 설립하지 못했습니다.");
        return;
    }
    // Guild and role are set together before the banner shows, because closing it opens the guild
    // page.
    player().setGuildId(guildId);
    player().guildRoleId = FOUNDER_ROLE;
    PopupUtil::showContentPopup_("길드 설립", PopupFrame::PopupType::Medium,
                                 Sprite::create("2d/gvg/guild_establishCongrats_banner.png"))
        ->setCloseCallback(goToGuildPage);
}

void showBuildPopup() {
    auto* const form = GuildSetting::create(GuildSetting::Type::Create);
    form->_decideCallback = [](GuildSetting* decided) {
        const parameter::GuildConfig config = decided->getGuildConfig();
        // An empty name stops here with a message, before a request is created.
        if (config.guildName.empty()) {
            showPlainMessage("길드명을 입력해주세요.");
            return;
        }
        Guild* const request = Guild::create();
        request->_onSuccess = celebrateFounding;
        request->build(config);
    };
    form->open();
}

}  // namespace

bool GuildSearch::init(PopupType type) {
    if (!PopupFrame::init(type, ButtonNum::Close, "ccbi/parts/gvg/PartsGuildSearch.ccbi")) return false;
    // Kept for onEnter(), which picks the animation by it.
    _type = type;
    setTitle("길드 검색");
    setHandler("_makeGuildButton", showBuildPopup);
    setHandler("_recommendGuildButton", [] { showList("추천 길드", setupApplyRow, &Guild::listByRecommend); });
    setHandler("_searchFriendGuildButton", [] { showList("친구 길드", setupApplyRow, &Guild::listByFriend); });
    setHandler("_searchGuildPolicyButton", searchByPolicy);
    setHandler("_searchGuildNameButton", searchByName);
    setHandler("_searchGuildIdButton", searchById);
    setHandler("_submitedApplicationGuildButton", [] { showList("가입신청 중", setupSentRow, &Guild::requestSendList); });
    // The badge is hidden at the tap, without waiting for the list's answer.
    setHandler("_invitedGuildButton", [this] {
        showList("권유 길드", setupInvitationRow, &Guild::listByInvite);
        showMembers(content(), false, {"_invitedGuildButtonBadge"});
    });
    // Needs the content that PopupFrame::init() has loaded above, as the badge is looked up there.
    requestBadge();
    return true;
}

void GuildSearch::onEnter() {
    PopupFrame::onEnter();
    // The layout's two widths are animations, and any type other than Wide gets the medium one.
    content()->runAnimation(_type == PopupType::Wide ? "wide" : "medium");
}

void GuildSearch::requestBadge() {
    auto* const badge = content()->getVariableAs<Badge*>("_invitedGuildButtonBadge");
    // Stays hidden until an answer says otherwise, so a failed request shows no badge.
    badge->setVisible(false);
    Guild* const request = Guild::create();
    // Guards the badge rather than this popup, since the badge is all that the handler touches.
    request->_onSuccess = whileAlive(badge, [badge](const std::string&, VariantValue& answer) {
        const api::GuildUnread unread = api::readGuildUnread(answer);
        // If the answer tells of another guild than the player's data, learnOfOtherGuild() deals
        // with that and the badge stays hidden.
        if (!learnOfOtherGuild(unread)) showUnread(badge, unread.invitations);
    });
    request->noticeInfo(api::GuildUnread::INVITATIONS, player().getGuildLastInvitedDate(), true);
}

}  // namespace talvek::parts

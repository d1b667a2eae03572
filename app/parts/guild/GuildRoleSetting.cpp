/*
 * Changes a member's role, or removes the member from the guild, through a popup with one button
 * per role. A tap on a role is first checked, then put as a question, and only a "yes" sends the
 * request. The member's role here, the player's own role and the caller's view change only once
 * the server has agreed. init() stores the guild's id and setup() the member and the buttons, so
 * both must have run, in this order, before a tap.
 */
#include "app/parts/guild/GuildRoleSetting.h"

#include <algorithm>

#include "app/api/guild/ApiGuild.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"

namespace talvek::parts {

using parameter::GuildMember;
using parameter::master::GuildRole;

namespace {

// A role with this capacity shows its count without a limit, though isFull() still compares with
// the number.
constexpr int UNLIMITED = 99;
constexpr int COLUMNS = 3;
constexpr Color4B WARNING_COLOR{197, 0, 0, 255};
constexpr float WARNING_SIZE = 12, LAST_WARNING_SIZE = 8, LAST_WARNING_GAP = 10;

}  // namespace

bool GuildRoleButton::init() {
    if (!BuilderPart::init("ccbi/parts/gvg/PartsGuildRoleButton.ccbi")) return false;
    // The callback is read at the tap, so it may be set after init().
    setHandler("_button", [this] { call(_tapCallback, this); });
    return true;
}

void GuildRoleButton::setGuildRole(const GuildRole& role, int memberCount) {
    // The role has to be stored before the count is set, because the count's text depends on its
    // capacity.
    _role = role;
    layout()->setSpriteTexture("_roleText", role.imagePath);
    setMemberCount(memberCount);
}

void GuildRoleButton::setMemberCount(int count) {
    _memberCount = count;
    // Three members of a role for five give "3/5"; with a capacity of UNLIMITED the text is just
    // "3".
    layout()->setLabelText("_countLabel",
                           _role.capacity == UNLIMITED ? format("%d", count) : format("%d/%d", count, _role.capacity));
}

bool GuildRoleSetting::init(int64_t guildId) {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/gvg/PartsGuildRoleSetting.ccbi")) return false;
    _guildId = guildId;
    setTitle("담당 설정");
    setCloseButton(this);
    content()->setHandler("_button", [this] { onForcedLeaveButtonTapped(); });
    return true;
}

void GuildRoleSetting::setup(const std::vector<GuildRole>& roles, const std::vector<GuildMember>& members, int64_t userId) {
    // Keeps a copy, so the caller's list may go afterwards. If nobody has this id, _member keeps
    // its default values.
    for (const GuildMember& member : members)
        if (member.userId == userId) _member = member;
    // Made plain once here, as the title and the later questions and messages all build their text
    // from it.
    _member.name = toPlainName(_member.name);
    setPlayerText(content(), "_userNameLabel", _member.name + " 님의 담당");
    int index = 0;
    for (const GuildRole& role : roles) {
        const auto hasRole = [&role](const GuildMember& member) { return member.roleId == role.guildRoleId; };
        auto* const button = make<GuildRoleButton>();
        button->setGuildRole(role, int(std::count_if(members.begin(), members.end(), hasRole)));
        // The member's present role stands out by its animation.
        if (hasRole(_member)) button->runAnimation("loop");
        const Size size = button->getContentSize();
        // Fills row by row from the upper left: index 4 lands in column 1 of row 1, one button to
        // the right and one down.
        const int column = index % COLUMNS, row = index / COLUMNS;
        button->setAnchor({0, 1});
        button->setPosition(Vec2(column * size.width, -row * size.height));
        button->_tapCallback = [this](GuildRoleButton* tapped) { chooseRole(*tapped); };
        content()->getVariable("_buttonNode")->addChild(button);
        ++index;
    }
}

// The order of the checks matters. The player who hands over still counts as the holder of the
// master's role, so the test for a full role has to come after the handover, or it could block it.
void GuildRoleSetting::chooseRole(const GuildRoleButton& button) {
    const int roleId = button.getRole().guildRoleId;
    const int masterRoleId = guildConfigInt(GuildConfigType::MASTER_ROLE);
    if (roleId == _member.roleId) {
        showPlainMessage("현재와 같은 담당입니다.");
    } else if (roleId == masterRoleId && player().guildRoleId == masterRoleId) {
        askToHandOver(button.getRole());
    } else if (button.isFull()) {
        showPlainMessage("이 담당은 상한 인원이 다 찼습니다.");
    } else {
        const bool isPlayer = _member.userId == player().auth.userId;
        // If the player changes their own role, the new one becomes theirs; for another member the
        // player's role is passed on unchanged.
        PopupFrame* const question =
            showPlainQuestion("담당을 변경하시겠습니까?", roleSender(roleId, isPlayer ? roleId : player().guildRoleId));
        if (isPlayer) question->setSubText("※일부 기능을 사용할 수 없게 될\n가능성이 있습니다.", WARNING_COLOR, WARNING_SIZE, 0);
    }
}

void GuildRoleSetting::askToHandOver(const GuildRole& role) {
    // The master's role goes to the member, and the player takes the former master's role in the
    // same step.
    const ButtonCallback send = roleSender(role.guildRoleId, guildConfigInt(GuildConfigType::FORMER_MASTER_ROLE));
    // The first "yes" only opens a second question, and that one's "yes" sends. The role's name is
    // copied, since role refers to data inside a button.
    const auto askAgain = [send, name = role.name] {
        PopupUtil::showImportantYesNoPopup(format("정말로 %s의 담당으로\n이동합니까?", name.c_str()), send)
            ->setSubText("※담당 설정이나 길드 해산권한이 없어집니다.", Color4B::WHITE, LAST_WARNING_SIZE, LAST_WARNING_GAP);
    };
    showPlainQuestion(sentence("%s 님을 %s으로\n변경합니까?", _member.name.c_str(), role.name.c_str()), closing(askAgain))
        ->setSubText("※일부 기능을 사용할 수 없게 됩니다.", WARNING_COLOR, WARNING_SIZE, 0);
}

PopupFrame::ButtonCallback GuildRoleSetting::roleSender(int roleId, int ownRoleId) {
    // The part that needs this popup. If the popup is gone when the answer comes, only this is
    // skipped.
    const auto tell = whileAlive(this, [this, roleId] {
        _member.roleId = roleId;
        call(_roleChangedCallback, roleId);
        showPlainMessage("담당을 변경했습니다.", closer());
    });
    // Takes the ids as copies, so it can send without touching the popup. The question is closed
    // from the success handler rather than at the tap.
    return [tell, roleId, ownRoleId, guildId = _guildId, userId = _member.userId](PopupFrame* question) {
        auto* const request = api::Guild::create();
        request->_onSuccess = [tell, ownRoleId, closeQuestion = question->closer()](auto&&...) {
            // Stands outside the guarded part, so the player's role is stored even without the
            // popup, and before it, so that _roleChangedCallback already finds it in the player's
            // data.
            player().guildRoleId = ownRoleId;
            tell();
            closeQuestion();
        };
        request->memberRole(guildId, userId, roleId);
    };
}

void GuildRoleSetting::onForcedLeaveButtonTapped() {
    // Closing comes last, because the lines before it still read _member.
    const auto tell = whileAlive(this, [this](auto&&...) {
        call(_removedCallback, _member.userId);
        showPlainMessage(_member.name + " 님을\n강제 탈퇴시켰습니다.");
        close();
    });
    const auto remove = [tell, guildId = _guildId, userId = _member.userId] {
        auto* const request = api::Guild::create();
        request->_onSuccess = tell;
        request->memberKick(guildId, userId);
    };
    // Here the question closes with the tap, unlike the one for a role, and the popup itself stays
    // until the server has agreed.
    showPlainQuestion(_member.name + " 님을\n정말로 강제 탈퇴시키겠습니까?", closing(remove));
}

}  // namespace talvek::parts

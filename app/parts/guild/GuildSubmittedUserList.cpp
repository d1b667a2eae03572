/*
 * Lists the people who ask to join a guild and sends the answer for each. A cell asks for
 * confirmation, sends the request and reports only a success; the list then drops that person,
 * redraws and tells its owner through `_changedCallback`. `_applicants` is the list's one source:
 * the table reads its size and entries anew at each reload, and a cell holds just a copy of its
 * current row.
 */
#include "app/parts/guild/GuildSubmittedUserList.h"

#include <algorithm>

#include "app/api/guild/ApiGuild.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/guild/GuildUserBase.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "lib/TimeText.h"

namespace talvek::parts {

namespace {
constexpr Size ROW_SIZE{320, 80};
}  // namespace

bool GuildSubmittedUserListCell::init() {
    if (!BuilderPart::init("ccbi/parts/gvg/PartsGuildSubmittedUserCell.ccbi")) return false;
    setHandler("_confirmButton", [this] { askToAnswer(true); });
    setHandler("_denyButton", [this] { askToAnswer(false); });
    addTapListener(layout()->getVariable("_bg"), [this](Touch*) { PopupUtil::showProfile(_user.userId); });
    return true;
}

void GuildSubmittedUserListCell::setUserInfo(int64_t guildId, const parameter::receivingRequestUser& user) {
    _guildId = guildId;
    _user = user;
    layout()->getVariableAs<GuildUserBase*>("_userBase")->setUser(user);
    layout()->setLabelText("_requestedDatetimeLabel", dateAndTime("신청일:%Y/%_m/%_d", user.requestTime));
}

void GuildSubmittedUserListCell::askToAnswer(bool accept) const {
    const std::string name = toPlainName(_user.name);
    const std::string result = name + (accept ? " 님이\n길드에 가입했습니다." : " 님의\n가입신청은 삭제되었습니다.");
    // Copies the ids and the callback instead of `this`: the table may give the cell to another
    // person or drop it while the question or the request is still pending.
    const auto send = [accept, result, guildId = _guildId, userId = _user.userId,
                       onAnswered = _answeredCallback](PopupFrame* question) {
        auto* const request = api::Guild::create();
        // Without a success the applicant stays in the list.
        request->_onSuccess = [=, closeQuestion = question->closer()](auto&&...) {
            setCloseButton(showPlainMessage(result));
            call(onAnswered, userId, accept);
            closeQuestion();
        };
        accept ? request->requestApprove(guildId, userId) : request->requestDeny(guildId, userId);
    };
    showPlainQuestion(name + (accept ? " 님을\n길드에 받아들이겠습니까?" : " 님의\n가입신청을 삭제하겠습니까?"), send);
}

bool GuildSubmittedUserList::init(int64_t guildId, std::vector<parameter::receivingRequestUser> applicants) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One)) return false;
    _applicants = std::move(applicants);
    setTitle("가입 신청자");
    setCloseButton(this);
    const auto fill = [this, guildId](GuildSubmittedUserListCell& cell, int index) {
        cell.setUserInfo(guildId, _applicants[index]);
        // The answer may arrive after the list has gone; the guard then skips the removal, and
        // `_changedCallback` with it.
        cell._answeredCallback = whileAlive(this, [this](int64_t userId, bool hasJoined) { removeApplicant(userId, hasJoined); });
    };
    _table = addRowTable<GuildSubmittedUserListCell>(
        layout()->getVariable("_clip"), ROW_SIZE, [this] { return int(_applicants.size()); }, fill);
    _table->reloadData();
    setEmptyText(_table, "가입 신청자가 없습니다.");
    return true;
}

void GuildSubmittedUserList::removeApplicant(int64_t userId, bool hasJoined) {
    // Searched by id, since row numbers shift with every removal.
    const auto found =
        std::find_if(_applicants.begin(), _applicants.end(), [userId](const auto& user) { return user.userId == userId; });
    if (found != _applicants.end()) {
        _applicants.erase(found);
        reloadInPlace(_table);
    }
    // Called even if the person was no longer in the list, because the server has taken the answer
    // all the same.
    call(_changedCallback, hasJoined);
}

}  // namespace talvek::parts

/*
 * Lists the missions of a group in a table and collects their rewards. The missions are added
 * first; setup then sorts them and creates the table, which gets its rows from fillRow. A tap on a
 * row's receive button reaches openMission, which lets one request run at a time. On success
 * markReceived updates the local copies, sorts and reloads; after a failure the list stays locked
 * until the request is given up.
 */
#include "app/parts/mission/BasicMissionNode.h"

#include <algorithm>

#include "app/api/mission/ApiMission.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

constexpr float COUNT_WIDTH = 45, TITLE_WIDTH = 180, CELL_X = 4;

// The event carries the change in the count, here one less. The number lives only during this
// call, so listeners have to read it while the event is dispatched.
void lowerMissionBadges() {
    int change = -1;
    Engine::getInstance()->dispatcher()->dispatchAlways(event::MISSIONS_CHANGED, &change);
}

}  // namespace

// --- A row.

bool CellBasicMission::init() {
    if (!BuilderPart::init("ccbi/parts/mission/CellBasicMission.ccbi")) return false;
    layout()->getVariableAs<ControlButton*>("_receiveBtn")->soundKind = ControlButton::MISSION;
    setHandler("_receiveBtn", [this] { call(_onReceive); });
    setHandler("_detailbutton", [this] { PopupUtil::showTextPopup("미션 상세설명", _description); });
    return true;
}

// Cells are reused for other missions, so each part is either set anew or hidden. A part left
// untouched would still show the mission before.
void CellBasicMission::setMission(const Mission& mission, bool isExpired) {
    const parameter::master::BasicMission& rule = *mission.mission;
    _description = rule.description;
    gui::util::setFittingText(layout(), "_description", rule.missionTitle, TITLE_WIDTH);
    const auto rewards = rules().findRewards(rule.rewardGroupId);
    showMembers(layout(), !rewards.empty(), {"_partsThumbnailReward"});
    if (!rewards.empty()) layout()->getVariableAs<ThumbnailReward*>("_partsThumbnailReward")->setParameter(rewards.front());

    // Reaching the quota is enough, even while clearFlag isn't set: a count of 5 with a quota of 5
    // already offers the receive button.
    const bool isCleared = mission.clearFlag || mission.count >= rule.quota;
    showProgress(mission, isCleared);
    const bool isReceivable = isCleared && !mission.rewardReceivedFlag;
    showMembers(layout(), isReceivable, {"_receiveButtonNode"});
    showMembers(layout(), !isReceivable, {"_detailButtonNode"});
    const bool isDone = mission.clearFlag && mission.rewardReceivedFlag;
    showMembers(layout(), isDone, {"_clearNode"});
    layout()->getVariableAs<Control*>("_detailbutton")->setEnabled(!isDone && !isExpired);
    // Done is tested before expired, so a mission whose reward was received keeps its "completed"
    // caption after the end.
    const char* const state = isDone ? "completed" : isExpired ? "in_expired" : "in_progress";
    layout()->setSpriteTexture("_spriteDetail", "2d/common/09_text/btn/mission_text_btn_g_%s.png", state);
}

void CellBasicMission::showProgress(const Mission& mission, bool isCleared) {
    const int quota = mission.mission->quota;
    gui::util::setFittingText(layout(), "_count", isCleared ? "클리어!" : sentence("%d/%d", mission.count, quota), COUNT_WIDTH);
    // A count of 3 with a quota of 5 scales the bar to 0.6. A cleared mission is fixed at 1, so a
    // count above the quota can't stretch it; the lower bounds keep out a negative scale and a
    // division by 0.
    layout()->getVariable("_bar")->setScaleX(isCleared ? 1 : float(std::max(mission.count, 0)) / float(std::max(quota, 1)));
}

// --- The list.

void BasicMissionNode::setup(const Size& size) {
    // The lambdas read _missions whenever the table asks, so a later change needs only sortData
    // and reloadData, not a new table.
    sortData();
    _table = TableViewEasyLambda::create(
        size, [this] { return int(_missions.size()); }, [](int) { return CellBasicMission::CELL_SIZE; },
        [this](int index, SceneNode* used) { return fillRow(index, used); });
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    addChild(_table);
    ScrollBar::create(_table);
}

int BasicMissionNode::countReceivable() const {
    return int(std::count_if(_missions.begin(), _missions.end(),
                             [](const Mission& mission) { return mission.clearFlag && !mission.rewardReceivedFlag; }));
}

void BasicMissionNode::sortData() {
    // 0 is a reward waiting, 1 a mission in progress and 2 a reward received. Received is tested
    // first because such a mission is cleared too. The stable sort keeps the order within each of
    // the three.
    const auto place = [](const Mission& mission) { return mission.rewardReceivedFlag ? 2 : mission.clearFlag ? 0 : 1; };
    std::stable_sort(_missions.begin(), _missions.end(), [&](const Mission& a, const Mission& b) { return place(a) < place(b); });
}

SceneNode* BasicMissionNode::fillRow(int index, SceneNode* used) {
    // used is a row handed back by the table, or null when a new one is needed. The table's rows
    // all come from here, so the cast holds.
    auto* const cell = used ? static_cast<CellBasicMission*>(used) : make<CellBasicMission>();
    const Mission& mission = _missions[size_t(index)];
    cell->setPositionX(CELL_X);
    cell->setMission(mission, _endPublicTime);
    // The id is captured, not the index or the reference, because markReceived sorts the list and
    // either could then mean another mission.
    cell->_onReceive = [this, id = mission.mission->basicMissionId] { openMission(id); };
    return cell;
}

void BasicMissionNode::openMission(int missionId) {
    // exchange sets the flag and gives its former value, so taps during a running request are
    // dropped. markReceived and _onGivenUp clear it again.
    if (std::exchange(_receiving, true)) return;
    auto* const request = api::MissionRewardReceive::create();
    // Whether the outcome is unknown is noted at the failure and kept in isLost until the request
    // is given up. Only then is the list unlocked and, if the outcome is unknown, _onLost called.
    request->_onFailure = whileAlive(this, [this, request](const std::string&, VariantValue&, int) {
        request->_onGivenUp = whileAlive(this, [this, isLost = request->_isFateUnknown] {
            _receiving = false;
            if (isLost) call(_onLost);
        });
    });
    // The badges are lowered outside whileAlive, since the reward is received even if the list has
    // gone by then. Only show, which touches the list, is bound to its life.
    request->request(missionId, [show = whileAlive(this, [this, missionId] { markReceived(missionId); })] {
        lowerMissionBadges();
        show();
    });
}

// Both flags are set, since a row counts as done only with the two together. _onReceive comes
// last, so its receiver finds countReceivable already lowered.
void BasicMissionNode::markReceived(int missionId) {
    _receiving = false;
    for (Mission& mission : _missions)
        if (mission.mission->basicMissionId == missionId) mission.clearFlag = mission.rewardReceivedFlag = true;
    sortData();
    _table->reloadData();
    call(_onReceive);
}

}  // namespace talvek::parts

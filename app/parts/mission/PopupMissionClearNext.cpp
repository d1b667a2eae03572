/*
 * Walks through copies of the cleared records from the back of the list, then turns to the next
 * mission to play. setStoryMissions() picks that mission in advance and shows the last record;
 * each tap on a panel's next button drops the record just shown. With records A and B the player
 * sees B, then A, then the next mission. The panels are shared among the steps, and the back key
 * is swallowed while the popup is open.
 */
#include "app/parts/mission/PopupMissionClearNext.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Layers.h"
#include "app/scene/SceneManager.h"
#include "lib/Audio.h"

namespace talvek::parts {

PopupMissionClearNext::~PopupMissionClearNext() { PopupMissionClearNext::onBackKeyListenerDestroy(); }

bool PopupMissionClearNext::init() {
    if (!BuilderPart::init("ccbi/parts/mission/PopupMissionClearNext.ccbi")) return false;
    setCloseHandler("_buttonClose", [this] {
        // The back key is given free before _onClose runs, so what the callback opens does not
        // find this popup still in line.
        onBackKeyListenerDestroy();
        call(_onClose);
    });
    blockTouchEvent();
    setLocalZOrder(layer::POPUP);
    return true;
}

void PopupMissionClearNext::onEnter() {
    BuilderPart::onEnter();
    Audio::getInstance()->playSE("se_1019");
    // Registered on entering, not in init(), so a popup that is never added to a scene does not
    // hold the back key.
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
}

void PopupMissionClearNext::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

void PopupMissionClearNext::setStoryMissions(const std::vector<const parameter::user::StoryMission*>& records) {
    for (const auto* const record : records) {
        // A copy, so the steps do not depend on the player's records staying as they are while the
        // popup is open.
        _storyMissions.push_back(*record);
        // The first record in the given order that has a current mission decides, although the
        // last record is shown first.
        if (!_nextMission) _nextMission = record->getCurrentStoryMission();
    }
    // These groups may be done, and others not.
    for (const auto* const group : player().getSortedActiveMasterStoryMissionGroups())
        if (!_nextMission) _nextMission = player().getStoryMission(group->storyMissionGroupId)->getCurrentStoryMission();
    showLastRecord();
}

StoryMissionInfo* PopupMissionClearNext::getStoryMissionInfo(const parameter::master::StoryMissionGroup* group) {
    StoryMissionInfo* const panel = _panels.show(*group, layout()->getVariable("_missionInfoNode"));
    // Set on each call, because the panel returned may be a different one for another group.
    panel->_onNext = [this](StoryMissionInfo* tapped) { onTapNext(tapped); };
    return panel;
}

void PopupMissionClearNext::showLastRecord() {
    const parameter::user::StoryMission& record = _storyMissions.back();
    StoryMissionInfo* const panel = getStoryMissionInfo(record.getGroup());
    panel->setMission(record.getLatestClearedStoryMission());
    panel->setVisibleClearNode(true);
    panel->setVisibleNextButton(true);
    if (auto* const animation = BuilderNode::createFromFile(record.getGroup()->clearAnimationCcbiPath.c_str()))
        layout()->getVariable("_clearAnimationLocator")->addChild(animation);
}

void PopupMissionClearNext::onTapNext(StoryMissionInfo* panel) {
    // Drops the record that was on screen. References into the list, like the one in
    // showLastRecord(), do not outlast this.
    _storyMissions.pop_back();
    layout()->getVariable("_clearAnimationLocator")->removeAllChildren();
    if (!_storyMissions.empty()) return showLastRecord();
    runAnimation("in_btn");
    // Without a next mission the tapped panel stays and is given null, and the node added below is
    // left out.
    if (_nextMission) panel = getStoryMissionInfo(rules().findStoryMissionGroup(_nextMission->storyMissionGroupId));
    panel->setMission(_nextMission);
    if (_nextMission) layout()->addChild(BuilderNode::createFromFile("ccbi/parts/common/MissionClearNext.ccbi"));
}

}  // namespace talvek::parts

/*
 * Fills the panel of a story mission and switches it between its open and its cleared look.
 * `StoryMissionPanels::show` picks the panel for a group and sets `_groupTitle`, which
 * `setMission` needs for the text of a finished group, so `show` comes first. Whether `_clearNode`
 * is visible also decides what the button does: it either goes to the mission or hands control to
 * `_onNext`.
 */
#include "app/parts/mission/StoryMissionInfo.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/button/ButtonYellow.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/text/Font.h"
#include "lib/Korean.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr int ALL_CLEARED_BANNER = 311199;
constexpr int TITLE_SIZE = 15, ALL_CLEARED_SIZE = 12, BUTTON_TEXT_SIZE = 14;
constexpr float REWARD_SPACING = 8, CLEARED_LIFT = 10, BUTTON_TEXT_Y = 3;
constexpr Color3B DESCRIPTION_COLOR{36, 36, 36};

}  // namespace

std::string storyMissionNumber(const master::StoryMission& mission) {
    // The id itself is printed as the place, so this relies on ids that count from 1 within each
    // group.
    return format("%d/%zu", mission.storyMissionId, rules().findStoryMissions(mission.storyMissionGroupId).size());
}

void StoryMissionInfo::onNodeLoaded(SceneNode*, NodeLoader*) {
    // Kept before anything moves the node: `setVisibleClearNode` sets the height from this base,
    // so repeated calls do not lift it further.
    _itemBaseY = getVariable("_itemNode")->getPositionY();
    showMembers(this, false, {"_clearNode"});
    auto* const button = getVariableAs<ButtonYellow*>("_partsButtonNext");
    button->setTextImage("2d/mission/mission_btn_text_next.png");
    button->setTapCallback([this] { onTapped(); });
}

void StoryMissionInfo::onTapped() {
    if (!getVariable("_clearNode")->isVisible()) return MissionHelper::moveStoryMission(_mission);
    // Comes before the callback, which may set the next mission and show the mark again; hiding it
    // afterwards would undo that.
    setVisibleClearNode(false);
    call(_onNext, this);
}

void StoryMissionInfo::setMission(const StoryMission* mission) {
    _mission = mission;
    // A finished group has a banner of its own, so `getBanner` must be read after this call.
    _banner = rules().findBanner(mission ? mission->bannerId : ALL_CLEARED_BANNER);
    showMembers(this, !mission, {"_labelPleaseWaitNextMission"});
    showMembers(this, mission, {"_partsButtonNext", "_itemNode", "_nodeRewardTitle"});
    // The smaller size makes room for the longer sentence, which contains the group's title.
    getVariableAs<Label*>("_title")->setFont(Font::DEFAULT, mission ? TITLE_SIZE : ALL_CLEARED_SIZE);
    setLabelText("_title", mission ? mission->missionTitle : sentence("모든 %s을 클리어했습니다.", _groupTitle.c_str()));
    setLabelText("_count", mission ? storyMissionNumber(*mission) : "");
    LabelUtil::setColoringStringDirect(getVariableAs<Label*>("_description"), mission ? mission->description : "",
                                       DESCRIPTION_COLOR);
    // With a mission, the mark stays as it was, and `setVisibleClearNode` has to settle it.
    // Without one it is hidden here.
    mission ? showRewards() : showMembers(this, false, {"_clearNode"});
}

void StoryMissionInfo::showRewards() {
    SceneNode* const holder = getVariable("_itemNode");
    // The panel is used for one mission after another, so the old row has to go first.
    holder->removeAllChildren();
    std::vector<SceneNode*> thumbnails;
    for (const master::Reward* const reward : _mission->getRewards()) {
        ThumbnailReward* const thumbnail = ThumbnailReward::create();
        thumbnail->setParameter(reward);
        thumbnail->setAnchor({0, 0});
        thumbnails.push_back(thumbnail);
    }
    // The height is taken from the first thumbnail, so a mission without rewards ends here with an
    // empty holder.
    if (thumbnails.empty()) return;
    const float height = thumbnails.front()->getContentSize().height;
    SceneNode* const row = NodeUtil::createHorizontalLayer(thumbnails, height, REWARD_SPACING, NodeUtil::ALIGN_BOTTOM);
    // Centres the row on the holder however many rewards there are: a row 120 wide starts at -60.
    row->setPosition({-row->getContentSize().width / 2, 0});
    holder->addChild(row);
}

void StoryMissionInfo::setVisibleClearNode(bool visible) {
    showMembers(this, visible, {"_clearNode"});
    // Only the button of a mission that is still to be played leads to it.
    Label* const caption = LabelUtil::createLabelOnTheButton(visible ? "OK" : "도전하기", BUTTON_TEXT_SIZE);
    auto* const button = getVariableAs<ButtonYellow*>("_partsButtonNext");
    caption->setPosition(Vec2(button->getContentSize()) / 2 + Vec2(0, BUTTON_TEXT_Y));
    button->setTextNode(caption);
    // Lifts the rewards by 10 while the mark shows and puts them back to the base without it.
    getVariable("_itemNode")->setPositionY(_itemBaseY + (visible ? CLEARED_LIFT : 0));
}

void StoryMissionInfo::setVisibleNextButton(bool visible) { showMembers(this, visible, {"_partsButtonNext"}); }

StoryMissionNormalInfo* StoryMissionNormalInfo::create() {
    // Null if the root of the loaded layout is not of this class.
    return dynamic_cast<StoryMissionNormalInfo*>(createFromFile("ccbi/parts/mission/StoryMissionInfo.ccbi"));
}

StoryMissionRuneInfo* StoryMissionRuneInfo::create() {
    return dynamic_cast<StoryMissionRuneInfo*>(createFromFile("ccbi/parts/mission/StoryMissionRuneInfo.ccbi"));
}

StoryMissionInfo* StoryMissionPanels::show(const master::StoryMissionGroup& group, SceneNode* parent) {
    const bool isRune = group.storyMissionGroupType == master::StoryMissionGroup::GroupType::RUNE;
    // The other panel is null until a group of its kind has been shown.
    if (StoryMissionInfo* const other = isRune ? _normalInfo : _runeInfo) other->setVisible(false);
    // A reference to the member, so that the panel made below is kept for the next call. `parent`
    // therefore counts only when a kind is first shown.
    StoryMissionInfo*& panel = isRune ? _runeInfo : _normalInfo;
    if (!panel) {
        panel = isRune ? static_cast<StoryMissionInfo*>(StoryMissionRuneInfo::create()) : StoryMissionNormalInfo::create();
        panel->setAnchor({0.5f, 0.5f});
        parent->addChild(panel);
    }
    // Set on every call, since one panel serves all groups of its kind.
    panel->_groupTitle = group.getTitle();
    panel->setVisible(true);
    return panel;
}

}  // namespace talvek::parts

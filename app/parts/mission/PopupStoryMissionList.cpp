/*
 * Lists the story missions of a group and shows the rewards of a row on demand.
 * `PopupStoryMissionList::setParameter` collects and sorts the missions, and `didOpen` builds the
 * table from them, so the parameter has to be set before the popup opens. The table hands back
 * used cells, which `CellStoryMission::setParameter` fills anew for another mission. From a row,
 * one button leads to the mission and the other opens `PopupMissionRewardDetail`.
 */
#include "app/parts/mission/PopupStoryMissionList.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/mission/StoryMissionInfo.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr float THUMBNAIL_SCALE = 0.7f;

// Gives 0 when nothing in the group is cleared, so that no mission with an id above 0 passes for
// cleared. The player must have a record for the group, as it is used without a check.
int latestClearedId(int groupId) {
    const auto* const cleared = player().getStoryMission(groupId)->getLatestClearedStoryMission();
    return cleared ? cleared->storyMissionId : 0;
}

}  // namespace

// --- The rewards.

bool PopupMissionRewardDetail::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/mission/PopupMissionRewardDetail.ccbi")) return false;
    setTitle("보상 상세설명");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    // Measured here, before `setParameter` moves the label and the locators. Each later layout
    // starts from these values, so repeated calls do not add up their shifts.
    const SceneNode* const label = content()->getVariable("_descriptionLabel");
    _labelHeight = label->getContentSize().height;
    _labelY = label->getPositionY();
    for (int index = 0; index < LOCATORS; ++index) _places[index] = locator(index)->getPosition();
    return true;
}

SceneNode* PopupMissionRewardDetail::locator(int index) const {
    // The layout counts from 1: index 0 is `_locator1`.
    return content()->getVariable(format("_locator%d", index + 1).c_str());
}

Vec2 PopupMissionRewardDetail::thumbnailPosition(int index, int count) const {
    // Half the missing places are left free on each side. Two thumbnails take the places 1 and 2
    // exactly; with three, one place is missing and each stands halfway between two neighbours,
    // the first between 0 and 1. `count` must be 1 to 4 and `index` below it, or the lookup leaves
    // `_places`.
    const int missing = LOCATORS - count;
    const float x = (_places[index + missing / 2].x + _places[index + (missing + 1) / 2].x) / 2;
    return {x, _places[index].y - float(missing) * _labelHeight / 2};
}

void PopupMissionRewardDetail::clear() {
    for (int index = 0; index < LOCATORS; ++index) locator(index)->removeAllChildren();
    content()->setLabelText("_descriptionLabel", std::string());
}

void PopupMissionRewardDetail::setParameter(const std::vector<const master::Reward*>& rewards) {
    // Takes away the thumbnails of an earlier call, which would otherwise remain under the new
    // ones.
    clear();
    // Rewards after the fourth are left out, both as pictures and as names.
    const int count = std::min(int(rewards.size()), LOCATORS);
    std::string names;
    for (int index = 0; index < count; ++index) {
        // The line break goes before each name but the first, so the text has exactly `count`
        // lines unless a name holds breaks itself.
        names += (index == 0 ? "" : "\n") + rewards[size_t(index)]->getName(false);
        ThumbnailReward* const thumbnail = ThumbnailReward::create();
        thumbnail->setScale(THUMBNAIL_SCALE);
        thumbnail->setParameter(rewards[size_t(index)]);
        locator(index)->addChild(thumbnail);
        locator(index)->setPosition(thumbnailPosition(index, count));
    }
    content()->setLabelText("_descriptionLabel", names);
    // Lowers the label by a quarter of its height for each reward short of four: with two rewards,
    // by half its height.
    content()->getVariable("_descriptionLabel")->setPositionY(_labelY - _labelHeight / LOCATORS * float(LOCATORS - count));
}

// --- A row.

bool CellStoryMission::init() {
    if (!BuilderPart::init("ccbi/parts/mission/CellStoryMission.ccbi")) return false;
    // Both handlers read `_mission` when they are tapped, so they follow a cell that is used again
    // for another row.
    setHandler("_challengeButton", [this] { MissionHelper::moveStoryMission(_mission); });
    setHandler("_rewardDetailButton", [this] {
        auto* const popup = make<PopupMissionRewardDetail>();
        if (!popup) return;
        popup->setParameter(_mission->getRewards());
        openOnTop(popup);
    });
    return true;
}

void CellStoryMission::setParameter(const master::StoryMission* mission) {
    _mission = mission;
    const int clearedId = latestClearedId(mission->storyMissionGroupId);
    layout()->setLabelText("_count", storyMissionNumber(*mission));
    layout()->setLabelText("_description", mission->missionTitle);
    showMembers(layout(), isSpecialReward(), {"_specialRewardBadge"});
    const master::Reward* const reward = mission->getHighestRarityReward();
    // A mission without a reward hides the thumbnail, so a used cell does not keep the picture of
    // its former row.
    showMembers(layout(), reward, {"_partsThumbnailReward"});
    if (reward) layout()->getVariableAs<ThumbnailReward*>("_partsThumbnailReward")->setParameter(reward);
    showMembers(layout(), mission->storyMissionId <= clearedId, {"_clearNode"});
    const auto* const current = player().getStoryMission(mission->storyMissionGroupId)->getCurrentStoryMission();
    // Only the row of the current mission can be played from here. If there is no current one, the
    // null matches no row.
    showMembers(layout(), mission == current, {"_challengeButtonNode"});
}

// --- The list.

bool PopupStoryMissionList::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One)) return false;
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

void PopupStoryMissionList::setParameter(const master::StoryMissionGroup* group) {
    _missions = rules().findStoryMissions(group->storyMissionGroupId);
    setTitle(group->getTitle() + " 상세설명");
    sortData(latestClearedId(group->storyMissionGroupId));
}

void PopupStoryMissionList::sortData(int clearedId) {
    // False sorts before true, so missions that are not cleared come first, each part by rising
    // id. With five missions and 3 as the last cleared, the order is 4, 5, 1, 2, 3.
    const auto place = [clearedId](const auto* mission) {
        return std::pair(mission->storyMissionId <= clearedId, mission->storyMissionId);
    };
    std::sort(_missions.begin(), _missions.end(), [&](const auto* a, const auto* b) { return place(a) < place(b); });
}

void PopupStoryMissionList::didOpen() {
    SceneNode* const clip = layout()->getVariable("_clip");
    const Size size = clip->getContentSize();
    // `used` is null when the table has no cell to give back. The cast holds because this function
    // makes all cells of the table.
    const auto fill = [this, size](int index, SceneNode* used) {
        auto* const cell = used ? static_cast<CellStoryMission*>(used) : make<CellStoryMission>();
        cell->setAnchor({0.5f, 0});
        cell->setPositionX(size.width / 2);
        cell->setParameter(_missions[size_t(index)]);
        return cell;
    };
    auto* const table = TableViewEasyLambda::create(
        size, [this] { return int(_missions.size()); }, [](int) { return CellStoryMission::CELL_SIZE; }, fill);
    // Puts index 0 at the top, which is the first mission in the order of `sortData`.
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    clip->addChild(table);
    ScrollBar::create(table);
}

}  // namespace talvek::parts

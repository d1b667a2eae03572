#pragma once

#include <vector>

#include "app/parameter/master/MissionTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Names and pictures of up to four rewards.
class PopupMissionRewardDetail : public PopupFrame {
public:
    bool init() override;
    void setParameter(const std::vector<const parameter::master::Reward*>& rewards);
    void clear();

private:
    static constexpr int LOCATORS = 4;
    SceneNode* locator(int index) const;
    // Of one thumbnail among so many: they stand in the middle, and lower the shorter the text is.
    Vec2 thumbnailPosition(int index, int count) const;

    Vec2 _places[LOCATORS];
    float _labelHeight = 0, _labelY = 0;
};

// A row of the list of story missions.
class CellStoryMission : public BuilderPart {
public:
    static constexpr Size CELL_SIZE{286, 84};

    bool init() override;
    void setParameter(const parameter::master::StoryMission* mission);
    bool isSpecialReward() const { return _mission->getRewards().size() > 1; }

private:
    const parameter::master::StoryMission* _mission = nullptr;
};

// All missions of a group: from the top the present one and those to come, then the cleared ones.
class PopupStoryMissionList : public PopupFrame {
public:
    bool init() override;
    void setParameter(const parameter::master::StoryMissionGroup* group);

private:
    void didOpen() override;
    void sortData(int clearedId);

    std::vector<const parameter::master::StoryMission*> _missions;
};

}  // namespace talvek::parts

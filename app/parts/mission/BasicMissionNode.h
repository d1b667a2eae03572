#pragma once

#include <functional>
#include <vector>

#include "app/parameter/BasicMissionGroup.h"
#include "app/parts/BuilderPart.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// A mission with its progress and its first reward.
class CellBasicMission : public BuilderPart {
public:
    using Mission = parameter::BasicMissionGroup::Mission;
    static constexpr Size CELL_SIZE{260, 78};

    bool init() override;
    // An expired one can't be finished any more.
    void setMission(const Mission& mission, bool isExpired);
    std::function<void()> _onReceive;

private:
    void showProgress(const Mission& mission, bool isCleared);

    std::string _description;
};

// The missions of one group, those with a reward waiting first.
class BasicMissionNode : public SceneNode {
public:
    using Mission = CellBasicMission::Mission;

    void addData(const Mission& mission) { _missions.push_back(mission); }
    void setEndPublicTime(bool hasEnded) { _endPublicTime = hasEnded; }
    // When all missions are added.
    void setup(const Size& size);
    int countReceivable() const;
    // A reward has gone to the gift box.
    std::function<void()> _onReceive;
    // Nobody knows whether it has, so the list may be wrong.
    std::function<void()> _onLost;

private:
    void sortData();
    SceneNode* fillRow(int index, SceneNode* used);
    void openMission(int missionId);
    void markReceived(int missionId);

    std::vector<Mission> _missions;
    TableView* _table = nullptr;
    bool _endPublicTime = false;
    bool _receiving = false;
};

}  // namespace talvek::parts

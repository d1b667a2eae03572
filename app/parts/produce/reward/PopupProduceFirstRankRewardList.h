#pragma once

#include <map>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class TableViewEasyLambda;
}

namespace talvek::parts {

// What a produce course gives for reaching its ranks, and in a second tab what logging in gives to those who have reached
// a rank in any course.
class PopupProduceFirstRankRewardList : public PopupFrame {
public:
    bool init() override;
    // The player's best rank in the course.
    void setProduceId(int produceId, int bestRank);
    // Days so far by login bonus.
    void setCommonLoginBonus(const std::map<int, int>& progress);

    void onEnter() override;

private:
    struct Row {
        // Over the first row of a group.
        std::string header;
        std::string condition;
        int64_t rewardGroupId;
        bool isAchieved;
    };
    const std::vector<Row>& rows() const { return _isPlaceTab ? _placeRows : _commonRows; }
    void showTab(bool isPlaceTab);
    SceneNode* fillCell(int index, SceneNode* used) const;

    std::vector<Row> _placeRows, _commonRows;
    bool _isPlaceTab = true;
    TableViewEasyLambda* _tableView = nullptr;
};

}  // namespace talvek::parts

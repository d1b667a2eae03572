#pragma once

#include <functional>
#include <vector>

#include "app/parameter/Tower.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// What the tower's lists have in common: rows of one layout that fill the frame, over a button that closes.
class TowerListPopup : public PopupFrame {
protected:
    bool initList(PopupType type, const std::string& title, const char* rowLayout, float rowHeight);
    // From the top.
    void reload();
    SceneNode* listArea() const { return layout()->getVariable("_clip"); }

    virtual int getRowCount() const = 0;
    // Once for each row's node.
    virtual void setupRow(BuilderNode* /*row*/) {}
    // Counted from the top.
    virtual void fillRow(BuilderNode* row, int index) = 0;

private:
    TableView* _table = nullptr;
};

// The members of the player's guild who have come as far as a floor.
class PopupTowerMembers : public TowerListPopup {
public:
    using Friends = std::vector<parameter::tower::FriendInfo>;
    bool init(int floor, const Friends& members);

private:
    int getRowCount() const override { return int(_members.size()); }
    void fillRow(BuilderNode* row, int index) override;

    Friends _members;
};

// Who has cleared the top floor. It asks the server when it is made.
class PopupTowerRanking : public TowerListPopup {
public:
    bool init(const parameter::master::ChallengeQuest& quest);

private:
    void show(std::vector<parameter::tower::RankingEntry> entries);
    int getRowCount() const override { return int(_rankingEntries.size()); }
    void setupRow(BuilderNode* row) override;
    void fillRow(BuilderNode* row, int index) override;

    std::vector<parameter::tower::RankingEntry> _rankingEntries;
};

// What the floors pay: those ahead first, then the cleared ones.
class PopupTowerRewards : public TowerListPopup {
public:
    bool init(const parameter::tower::Quest& quest);

private:
    int getRowCount() const override { return int(_rewards.size()); }
    void fillRow(BuilderNode* row, int index) override;

    std::vector<parameter::tower::Reward> _rewards;
    int _nextFloor = 1;
};

}  // namespace talvek::parts

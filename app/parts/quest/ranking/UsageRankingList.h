#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/quest/ranking/PopupRanking.h"
#include "app/parts/quest/ranking/UsageRankingCells.h"
#include "engine/widget/TableView.h"

namespace talvek::parts {

class TabFriend;

// A tab for each floor, beside what is used most on the chosen one: the first in a row of its own, the others several to
// a row. A floor's ranking is fetched when it is first chosen; until it has come, the floor before stays in sight.
class UsageRankingList : public RankingList, public TableDataSource {
public:
    // A floor.
    struct Unit {
        // In the server's order. Empty until fetched.
        std::vector<UsageRank> rankings;
        QuestStageID stage;
        std::string tabImagePath;
        int elementType = 0;
    };
    // Answers by `setData`.
    using Fetch = std::function<void(UsageRankingList* list, const QuestStageID& stage)>;
    // In what the lists of characters and of skills differ.
    struct Kind;
    static constexpr int FIRST_GRADE_TAG = 109281, OTHER_GRADE_TAG = 109282;

    // False without floors, or without a way to fetch them.
    bool init(const Kind& kind, std::vector<Unit> units, Fetch fetch);

    // Of an answer's rows.
    virtual std::vector<UsageRank> getRankingList(const VariantVector& rows) const = 0;
    // For a floor that isn't chosen any more, the ranking is only kept.
    void setData(const QuestStageID& stage, std::vector<UsageRank> rankings);
    void setActiveUnit(const QuestStageID& stage) override;
    QuestStageID getActiveUnit() const override { return _units[_active].stage; }

    // Puts the list into a popup of its own.
    PopupFrame* openInPopup();
    // The one in which the list lies.
    void closePopup();
    // The active floor's ranking will not come: back to the one that still shows, or out.
    void giveUp();

    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableCell* tableCellAtIndex(TableView* table, int index) override;

private:
    void addTabs();
    TabFriend* createTab(size_t unit);
    void changeTab(size_t unit);
    void applyUnit(size_t unit);
    // Entries from `first` on into these members; those that are left over are hidden.
    void fillRow(const BuilderNode* row, const std::vector<const char*>& members, size_t first) const;

    const Kind* _kind = nullptr;
    std::vector<Unit> _units;
    std::vector<TabFriend*> _tabs;
    // The chosen unit, and the one that the table shows.
    size_t _active = 0, _shown = 0;
    Fetch _fetch;
    TableView* _table = nullptr;
};

// Characters, three to a row.
class CharaRankingListContainer : public UsageRankingList {
public:
    static CharaRankingListContainer* create(std::vector<Unit> units, Fetch fetch);
    std::vector<UsageRank> getRankingList(const VariantVector& rows) const override;
};

// Skills, two to a row.
class SkillRankingListContainer : public UsageRankingList {
public:
    static SkillRankingListContainer* create(std::vector<Unit> units, Fetch fetch);
    // Opened.
    static PopupFrame* createPopup(std::vector<Unit> units, Fetch fetch);
    std::vector<UsageRank> getRankingList(const VariantVector& rows) const override;
};

// A wide popup around a part of the rankings, not yet opened. Null without one.
PopupFrame* createRankingFrame(SceneNode* content);

}  // namespace talvek::parts

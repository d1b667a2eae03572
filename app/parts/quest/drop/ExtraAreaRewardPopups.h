#pragma once

#include "app/parts/quest/drop/TabbedDropPopup.h"

namespace talvek::parts {

// The extra areas; a tap on one tells what it drops.
class PopupQuestExtraAreaRewardList : public PopupFrame {
public:
    static PopupQuestExtraAreaRewardList* create() { return make<PopupQuestExtraAreaRewardList>(); }
    bool init() override;

private:
    void setParameter();
    void didOpen() override;
};

// The runes of an extra area, how rare they are on which stages, and its fragments, which count as seen from now on.
class PopupQuestExtraAreaReward : public TabbedDropPopup {
public:
    static PopupQuestExtraAreaReward* create(const parameter::master::QuestArea* area);
    bool init(const parameter::master::QuestArea* area);

private:
    void didOpen() override;

    quest_drops::Runes _runes;
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/quest/drop/TabbedDropPopup.h"

namespace talvek::parts {

// Chooses the popup that tells what an area drops.
class PopupQuestRewardInformation {
public:
    // Not yet opened, and some are without a title. Null for a kind of area that has none.
    static PopupFrame* create(const parameter::master::QuestArea* area, parameter::DifficultyType difficulty);
    static std::string getTitle(const parameter::master::QuestArea& area);
};

// An area's items and fragments, where runes are not told of.
class PopupQuestNormalAreaReward : public TabbedDropPopup {
public:
    static PopupQuestNormalAreaReward* create(const parameter::master::QuestArea* area, parameter::DifficultyType difficulty);
    bool init(const parameter::master::QuestArea* area, parameter::DifficultyType difficulty);
};

// The same with the rune of each stage: stages 1 to 6 drop one for the slot of their number, stage 7 for any slot.
class PopupQuestNormalAreaRewardRune : public TabbedDropPopup {
public:
    static PopupQuestNormalAreaRewardRune* create(const parameter::master::QuestArea* area, parameter::DifficultyType difficulty);
    bool init(const parameter::master::QuestArea* area, parameter::DifficultyType difficulty);

private:
    void showStageRune(int stageId, const parameter::master::Rune* rune);
};

// The items and the kinds of runes that an event's area drops.
class PopupQuestEventRuneReward : public PopupFrame {
public:
    static PopupQuestEventRuneReward* create(const parameter::master::QuestArea* area);
    bool init(const parameter::master::QuestArea* area);

private:
    void didOpen() override;

    quest_drops::Runes _runes;
};

}  // namespace talvek::parts

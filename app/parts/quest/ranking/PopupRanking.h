#pragma once

#include <functional>

#include "app/parameter/master/QuestTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

class ButtonMissionSwitch;

// A list of the ranking popup: who, or what, clears a stage most. One stage is unfolded at a time.
class RankingList : public BuilderPart {
public:
    using QuestStageID = parameter::master::QuestStageID;
    virtual void setActiveUnit(const QuestStageID& stage) = 0;
    virtual QuestStageID getActiveUnit() const = 0;
};

// Which characters and which skills clear the challenge quests most, each on a tab of its own. The lists are made when
// their tab is first shown, and both show the same stage.
class PopupRanking : public PopupFrame {
public:
    enum class Type { Character, Skill };
    using CreateList = std::function<RankingList*()>;

    static PopupRanking* create(Type type, CreateList createCharacters, CreateList createSkills);
    bool init(Type type, CreateList createCharacters, CreateList createSkills);
    void changeType(Type type);

private:
    struct Tab {
        ButtonMissionSwitch* button = nullptr;
        CreateList create;
        // Null until the tab is first shown.
        RankingList* list = nullptr;
    };
    void setupTab(Type type, const char* member, const char* image, CreateList create);
    RankingList* createList(const Tab& tab);

    Tab _tabs[2];
};

}  // namespace talvek::parts

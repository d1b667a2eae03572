#pragma once

#include <vector>

#include "app/parts/novel/StoryCells.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class TableViewEasyLambda;
}

namespace talvek::parts {

// The stories that can be read again, those of quests and those of events. What the player missed of an event that is over,
// he opens with a ticket.
class PopupStory : public PopupFrame {
public:
    enum class Type { Quest, Event };
    // Which list is shown.
    enum class State { Events, Chapters, Stories };

    static PopupStory* create() { return make<PopupStory>(); }
    bool init() override;
    using PopupFrame::open;
    void open(Type type);
    // At the chapters of that event.
    void open(const parameter::master::Event* event);
    void onEnter() override;

private:
    // Null for an event's prologue.
    using Story = CellStoryRecord::Story;
    void didOpen() override;
    void changeType(Type type);
    void setState(State state);
    void goBack();
    void loadRows();
    int countRows(State list) const;
    void setupTable();
    void controlTableVisibility();
    SceneNode* fillEventRow(size_t row, SceneNode* used);
    SceneNode* fillChapterRow(size_t row, SceneNode* used);
    SceneNode* fillStoryRow(size_t row, SceneNode* used);

    bool isLocked(const Story& story) const;
    void onStoryTapped(CellStoryRecord* cell, const Story& story);
    void askForRelease(const Story& story, const Callback& onReleased);

    Type _type = Type::Quest;
    State _listState = State::Chapters;
    std::vector<const parameter::master::Event*> _events;
    // Null stands for the prologue.
    std::vector<const parameter::master::QuestArea*> _chapters;
    std::vector<Story> _stories;
    const parameter::master::Event* _event = nullptr;
    const parameter::master::QuestArea* _chapter = nullptr;
    // By state; each is made when it is first shown.
    TableViewEasyLambda* _tables[3] = {};
};

}  // namespace talvek::parts

/*
 * Declares the two row types of the story lists, both loaded from layouts through BuilderPart. An
 * owner creates a row, calls one setter, then setLocked if needed, and assigns the tap callback at
 * any time before the tap.
 */
#pragma once

#include <functional>
#include <string>

#include "app/parameter/master/EventTables.h"
#include "app/parameter/user/QuestProgress.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// An event in the list of stories.
class CellStoryEventBanner : public BuilderPart {
public:
    static constexpr Size CELL_SIZE{299, 104};

    bool init() override;
    void setParameter(const parameter::master::Event* event);
    // Looked up at the moment of the tap, so it can be replaced later; while empty, taps do
    // nothing.
    std::function<void()> _tapCallback;
};

// A chapter, or one story of it.
class CellStoryRecord : public BuilderPart {
public:
    using Story = parameter::user::QuestProgress::Story;
    static constexpr Size CELL_SIZE{299, 64};

    static CellStoryRecord* create() { return make<CellStoryRecord>(); }
    bool init() override;
    void setParameter(const parameter::master::QuestArea* chapter);
    void setPrologueAreaState();
    void setParameter(const Story& story);
    void setPrologueStageState(const std::string& scriptPath, const std::string& title);
    void setLocked(bool isLocked);
    std::function<void()> _tapCallback;

    // Of a story.
    const std::string& getTitle() const { return _title; }
    // Empty until a story setter has run. The chapter setters leave an earlier value in place.
    const std::string& getScriptPath() const { return _scriptPath; }

private:
    // The common step of all four setters; it also unlocks the row.
    void show(const std::string& text, bool isStory);

    std::string _title, _scriptPath;
};

}  // namespace talvek::parts

#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"
#include "app/parts/quest/CellQuestStage.h"
#include "engine/widget/Widget.h"

namespace talvek {
class CustomListView;
}

namespace talvek::parts {

// The stages of an area, which slide in one after another. Its cells are used again for another difficulty.
class QuestStageList : public BuilderPart {
public:
    using QuestStage = parameter::master::QuestStage;

    // A row of the list.
    class QuestStageWidget : public Widget {
    public:
        static QuestStageWidget* create() { return make<QuestStageWidget>(); }
        bool init() override;
        CellQuestStage* cell = nullptr;
    };

    // In the holder, and as large.
    static QuestStageList* create(SceneNode* holder) { return make<QuestStageList>(holder); }
    bool init(SceneNode* holder);

    // The owner keeps the information.
    void setParameter(const QuestAreaInfo& info);
    void refresh(const QuestAreaInfo& info);
    std::function<void(const QuestStage* stage)> stageChosenCallback;

    // Null for a stage that is not listed, and for an empty list.
    CellQuestStage* getCell(const QuestStage* stage) const;
    SceneNode* getCellButton(const QuestStage* stage) const;
    CellQuestStage* getLastCell() const;

    void inAnimation();
    // Each cell leaves, and comes back with what the information says now.
    void outInAnimation();

    void onEnter() override;

private:
    CellQuestStage* createItem();
    size_t countCells() const;
    CellQuestStage* cellAt(size_t index) const;
    // A step for each row; the hidden ones are passed over.
    void stagger(const char* key, std::function<void(CellQuestStage* cell, size_t index)> step);

    CustomListView* _listView = nullptr;
    const QuestAreaInfo* _areaInfo = nullptr;
    size_t _cellCounter = 0;
};

}  // namespace talvek::parts

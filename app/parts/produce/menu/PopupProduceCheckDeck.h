#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The main character and the companions, with their bonds.
class ProduceCheckDeckContainer : public BuilderPart {
public:
    bool init() override;

private:
    void createReaderCell();
    void createStoCharacterList();
};

// The judge, and everybody else whom the main character has met.
class ProduceCheckOtherContainer : public BuilderPart {
public:
    bool init() override;

private:
    // Both build upwards from `y`, and tell where they end.
    float createTeammateCell(SceneNode* parent, float y);
    static float createJudgeCell(SceneNode* parent, float y);
};

// Shows who is in the run, in one of those two views.
class PopupProduceCheckDeck : public PopupFrame {
public:
    static PopupProduceCheckDeck* create() { return make<PopupProduceCheckDeck>(); }
    bool init() override;
    void changeDeck(bool deckMode);
    bool onBackKeyEventRecieved() override;

private:
    SceneNode *_deckContainer = nullptr, *_otherContainer = nullptr;
    bool _isDeckMode = true;
};

}  // namespace talvek::parts

#pragma once

#include <functional>

#include "app/parts/popup/base/PopupFrame.h"
#include "engine/scene/SceneNode.h"

namespace talvek::parameter::master {
class QuestStage;
}

namespace talvek::parts {

// After a lost quest battle: offers to go on for gems, by way of the shop if there are too few, or to give up. Itself
// unseen, it opens one popup after another on the running scene and leaves its parent when the player has decided. The
// tutorial's battles go on for free.
class PopupContinue : public SceneNode {
public:
    using Answer = std::function<void(bool continues)>;

    // Once it has a parent. The battle is told what becomes of it.
    void start(const parameter::master::QuestStage* stage, Answer answer);

private:
    using Step = void (PopupContinue::*)();
    // What the button of a popup does: the popup closes, and the next frame takes that step.
    PopupFrame::ButtonCallback choose(Step step);
    void offer();
    void askGiveUp();
    void askContinue();
    void send();
    void openShop();
    void resume() { finish(true); }
    void giveUp() { finish(false); }
    void finish(bool continues);
    void take(Step step);
    int64_t price() const;
    static int64_t gems();

    const parameter::master::QuestStage* _stage = nullptr;
    Answer _answer;
};

}  // namespace talvek::parts

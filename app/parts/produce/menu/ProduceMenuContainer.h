#pragma once

#include "app/parts/popup/base/PopupFrame.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// One button of the run's menu, whose caption is a picture.
class ProduceMenuContainerButton : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceMenuContainerButton";
    enum eButtonType { GIVE_UP, INTERRUPTION, CHECK, EDIT, HELP, ITEM, HOW_TO };

    void setButtonType(eButtonType type);
};

// The menu of a run: to leave it for now or for good, to look at the deck, and to read how it is played.
class ProduceMenuContainer : public PopupFrame {
public:
    static ProduceMenuContainer* create() { return make<ProduceMenuContainer>(); }
    bool init() override;

    static void showDeckCheckMenu();
    static void moveHome();
    // Asks first. The run's save stays.
    static void askToSuspend();

private:
    void setupButton(const char* member, ProduceMenuContainerButton::eButtonType type, std::function<void()> action);
    void askToGiveUp();
    void giveUp(PopupFrame* question);
};

}  // namespace talvek::parts

#pragma once

#include <functional>
#include <string>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

class PopupFrame;
class TutorialMask;

// What the popups share in which a produce character grows: a price in coins, a question, a request and a cut-in. Their
// layouts have "moneyNode", "_closeButton" and the timelines "in" and "out".
class GrowthPopup : public PopupBase {
public:
    using Callback = std::function<void()>;
    using ProduceCharacter = parameter::user::ProduceCharacter;

    ~GrowthPopup() override;
    void open(SceneNode* parent, bool isModal = true) override;
    void close() override;
    bool onBackKeyEventRecieved() override;

protected:
    bool initWithLayout(const std::string& layoutFile);
    Label* label(const char* member) const;
    // Into "possession" and "consume" of the member. The price is red if it is more than what is held.
    void showPrice(const char* member, int64_t held, int64_t price, const Color4B& affordable) const;
    // The pictures of "plus" and "minus". Both go on taking taps, to say why nothing changes.
    void showStepButtons(bool canRise, bool canFall) const;
    // Calls the handler when the button goes down, and when it is let go in whichever way.
    void bindHeldButton(const char* member, std::function<void(Control::EventType event)> handler);
    void alert(const std::string& text);

    static std::string itemName(int itemId);
    // With one button, or with a second one that bears the picture and does `action`.
    static void showShortage(const std::string& text, const char* actionImage = nullptr, Callback action = nullptr);
    static void showItemAndCoinShortage(int itemId);
    void offerCoins(Callback onShopClosed);

    // `onYes` comes when the question has begun to close. In a tutorial there is no other answer.
    PopupFrame* ask(const std::string& question, Callback onYes);
    PopupFrame* tell(const std::string& text, Callback onClosed);
    // No touches and no back key from a request until it is given up or its cut-in ends.
    void lock();
    void unlock();
    // For a request's `_onGivenUp`. A lesson that was cut off begins anew from home.
    Callback giveUp();
    void playCutIn(int animType, Callback onFinished);

    void addTutorialMask();
    // Only that can be touched; null for nothing.
    void pointAt(SceneNode* node);
    void removeTutorialMask();

    ProduceCharacter* _produceCharacter = nullptr;
    bool _isTutorial = false;
    TutorialMask* _tutorialMask = nullptr;

private:
    SceneNode* _touchGuard = nullptr;
    bool _isClosing = false;
};

}  // namespace talvek::parts

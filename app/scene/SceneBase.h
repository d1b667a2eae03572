#pragma once

#include <functional>
#include <string>

#include "app/3d/LayeredScene.h"
#include "app/scene/BackKeyRecievable.h"

namespace talvek::scene {

// Base of every scene of the game: what it was opened with, the back key, the chat over it, and leaving it.
class Base : public LayeredScene, public BackKeyRecievable {
public:
    Base();
    ~Base() override;
    bool init() override;

    // What the scene change brought along, or null.
    virtual void setArgument(RefCounted* argument) { _argument = argument; }
    // Null for one of another class too.
    template <class T>
    T* getArgument() const {
        return dynamic_cast<T*>(_argument.get());
    }

    // The key never leaves the scene: a pushed one returns, any other does nothing unless it overrides this.
    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;
    void setBackAction(std::function<void()> action) { _backAction = std::move(action); }

    virtual void willEnterForeground() {}
    virtual void didEnterBackground() {}

    // While false, no scene is pushed over this one, and the player reads the text.
    void setTransitionAllowed(bool allowed, const std::string& alert = "");
    bool isTransitionAllowed() const { return _isTransitionAllowed; }
    const std::string& getTransitionAlert() const { return _transitionAlert; }
    // What keeps the player from going away for good, though scenes may lie on this one. Empty is nothing.
    void setLeavingAlert(const std::string& alert) { _leavingAlert = alert; }
    const std::string& getLeavingAlert() const { return _leavingAlert; }
    static constexpr auto TEXT_NOT_IN_BATTLE = "배틀 중엔 표시되지 않습니다.";

    // Before the scene runs.
    void setChatAllowed(bool allowed) { _isChatAllowed = allowed; }
    void setChatOffset(float offset) { _chatOffset = offset; }
    // Whether the folded chat may tell its news in a bubble, which then covers nothing that one reads, presses or looks at.
    // Most screens need the place, and the news wait for one that has it.
    virtual bool hasRoomForNews() const { return false; }

    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    // For a page that comes back when what it shows has gone. Not at once: scenes don't change while one enters.
    void returnNextFrame();

    // Asks whether to end the game.
    static void finishApplication();

private:
    std::function<void()> _backAction;
    RefPtr<RefCounted> _argument;
    RefPtr<SceneNode> _belt;
    std::string _transitionAlert, _leavingAlert;
    // Of the chat's list when another scene was pushed; above 0 the chat was folded.
    float _chatOffset = 1;
    bool _isChatAllowed = true;
    bool _isChatVisible = true;
    bool _isTransitionAllowed = true;
};

}  // namespace talvek::scene

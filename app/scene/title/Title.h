#pragma once

#include <functional>
#include <memory>

#include "app/scene/SceneBase.h"
#include "engine/event/Listeners.h"
#include "lib/MovieSprite.h"
#include "lib/cc/BuilderNode.h"

namespace talvek {

namespace api {
class StartupFlow;
}

namespace scene {

// The first scene. While the player looks at it, it signs in, fetches the rules and the player's data, and begins to
// update the assets; then a tap leads home, or into the tutorial.
class Title : public Base {
public:
    // What to fetch anew.
    struct Argument : RefCounted {
        bool clearAll = false;
        bool clearCachedData = false;
        bool clearAssets = false;
    };

    Title();
    ~Title() override;
    bool init() override;
    void onEnter() override;
    void update(float seconds) override;
    bool onBackKeyEventRecieved() override;

private:
    // The way to the server. Each step leads to the next one; a step that fails ends it, until the next tap.
    void startFlow();
    void registerUser();
    void authorize();
    void settlePurchases();
    void sendReceipts();
    void download();
    void finishFlow();
    void stopFlow();
    void noteSignIn();
    void updateAssets();
    // A function that does nothing once the scene has gone.
    std::function<void()> whileHere(void (Title::*step)());

    // What is seen.
    void createSplashScreen();
    void skipSplash(MovieSprite* splash);
    void showTitle();
    void showEntry();
    void setUpMovie();
    void placeMovie(bool isFull);
    void hideMovie();

    // What is tapped.
    void setButtonEvent();
    void start();
    void showTerms(const std::function<void()>& then);
    void confirmTutorial();
    void skipTutorial();
    void leave();
    void awaitAssets();
    void enterGame();
    void showAccountShiftPopup();
    void showCacheClearPopup();
    void repair();

    std::shared_ptr<api::StartupFlow> _startupFlow;
    RefPtr<MovieSprite> _movie;
    RefPtr<BuilderNode> _layout;
    // The player has to wait.
    bool _isBusy = true;
    // The way ended too early: a tap begins it anew.
    bool _isStopped = false;
    bool _isAuthorized = false;
    bool _isTitleShown = false;
    bool _isEntryShown = false;
    bool _isReadyForEntry = false;
    bool _clearCachedData = false;
    bool _clearAssets = false;
};

}  // namespace scene

}  // namespace talvek

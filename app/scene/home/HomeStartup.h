#pragma once

#include <functional>
#include <memory>

#include "lib/cc/OneByOne.h"

namespace talvek {

namespace api {
struct HomeInfo;
class HomeInfoGet;
}  // namespace api

namespace parameter::user {
class HomePopup;
}

namespace parts {
class LoginBonusController;
class PopupFrame;
}  // namespace parts

namespace scene {

class Home;

// Greets the player at home: asks the server what is new and shows it, one popup after another. As long as the node is in
// the scene, nothing beneath the popups can be touched.
class HomeStartup : public SceneNode {
public:
    using InfoCallback = std::function<void(std::shared_ptr<const api::HomeInfo>)>;

    // In the player's store: the run that he left off has ended, and he has not been told.
    static constexpr auto KEY_RUN_ENDED = "HomeStartup::KEY_RUN_ENDED";

    HomeStartup();
    ~HomeStartup() override;
    // Sends the requests.
    bool init(Home* home, InfoCallback onInfo);

    // Whether all has been shown.
    bool isOver() const { return !_steps->getParent(); }

private:
    using Callback = OneByOne::Done;

    void show(parts::PopupFrame* popup, const Callback& onClosed);
    void requestInfo();

    void showAnnounce(const Callback& done);
    void awaitAnswers(const Callback& done);
    void tellEndedRun(const Callback& done);
    void showLoginBonuses(const Callback& done);
    void appealGoodsIfNeed(const Callback& done);
    void offerSpecialSet(const Callback& done);
    void showGuildNews(const Callback& done);
    void showPvpReward(const Callback& done);
    void showChampionshipReward(const Callback& done);
    void showHelperReward(const Callback& done);
    void explainGameFlow(const Callback& done);
    void pointAtStoryMission(const Callback& done);
    void showStoryMissions(const Callback& done);
    void showHomePopup(const Callback& done);

    Home* _home = nullptr;
    RefPtr<OneByOne> _steps;

    // Until its failure is reported: from then on it belongs to the error's popup.
    RefPtr<api::HomeInfoGet> _request;
    InfoCallback _onInfo;
    std::shared_ptr<const api::HomeInfo> _info;
    bool _isFollowListPending = false;
    std::unique_ptr<parts::LoginBonusController> _loginBonusController;
};

}  // namespace scene
}  // namespace talvek

#pragma once

#include <functional>
#include <memory>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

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

    HomeStartup();
    ~HomeStartup() override;
    // Sends the requests.
    bool init(Home* home, InfoCallback onInfo);

    // Once a frame. False when all has been shown.
    bool advance();

private:
    enum class Step {
        ANNOUNCEMENT,
        ANSWERS,
        LOGIN_BONUSES,
        APPEAL_GOODS,
        SPECIAL_SET,
        GUILD_NEWS,
        PVP_REWARD,
        CHAMPIONSHIP_REWARD,
        HELPER_REWARD,
        GAME_FLOW,
        HOME_POPUPS,
        FINISHED
    };
    using Callback = std::function<void()>;

    // Ends the wait with that step next, unless the sequence has gone on in the meantime.
    Callback goingOnWith(Step next);
    void show(parts::PopupFrame* popup, const Callback& onClosed);
    void requestInfo();

    void showAnnounce(const Callback& done);
    void awaitAnswers(const Callback& done);
    void showLoginBonuses(const Callback& done);
    void appealGoodsIfNeed(const Callback& done);
    void offerSpecialSet(const Callback& done);
    void showGuildNews(const Callback& done);
    void showPvpReward(const Callback& done);
    void showChampionshipReward(const Callback& done);
    void showHelperReward(const Callback& done);
    void explainGameFlow(const Callback& done);
    void pointAtStoryMission(const Callback& done);
    void showHomePopup(const Callback& done);

    Home* _home = nullptr;
    Step _step = Step::ANNOUNCEMENT;
    bool _isWaiting = false;

    // Until its failure is reported: from then on it belongs to the error's popup.
    RefPtr<api::HomeInfoGet> _request;
    InfoCallback _onInfo;
    std::shared_ptr<const api::HomeInfo> _info;
    bool _isFollowListPending = false;
    std::unique_ptr<parts::LoginBonusController> _loginBonusController;
};

}  // namespace scene
}  // namespace talvek

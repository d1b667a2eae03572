#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {

class ScrollPageView;

namespace api {
struct HomeInfo;
}

namespace parts {
class GachaBase;
class GuildTop;
class HomeBattle;
class HomeComic;
class HomeFooter;
class HomeHeader;
class HomeProduce;
}  // namespace parts

namespace scene {

class HomeStartup;

// Where every visit begins and every activity returns to: five pages between a header and a footer of tabs. On arrival it
// asks the server what is new, and `HomeStartup` tells the player.
class Home : public Base {
public:
    using Argument = HomeArgument;
    // The server's numbers.
    enum ButtonBadgeType { SHOP = 1, EVENT, MISSION, QUEST, PVP };

    // The notices are shown once in a process.
    static bool _informationShowed;

    Home();
    ~Home() override;
    bool init() override;

    // The guild's page stays shut without a guild: the player is told how to get one.
    void focusPage(HomeType type);
    HomeType getCurrentPage() const { return _currentPage; }

    parts::HomeHeader* getHeader() const { return _header; }
    parts::HomeFooter* getFooter() const { return _footer; }
    void setHeaderVisible(bool visible);
    void setFooterVisible(bool visible);
    // Another model behind the page; "" hides the one that is there.
    void focusOtherPage(const std::string& modelPath);

    // Before a draw, after which the scene is left: only the stage remains, and the camera dives into the dark.
    void moveOutContent(const std::function<void()>& done);
    void zoomCamera(const std::function<void()>& done);

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    bool onBackKeyEventRecieved() override;
    bool hasRoomForNews() const override;

private:
    void addPageView();
    void addHeader();
    void addFooter();
    void applyArgument();

    template <class Page>
    Page* addPage(HomeType type);
    void hideOtherPages(HomeType type);
    void focusComicPage();
    void focusProducePage();
    void focusBattlePage();
    void focusGachaPage();
    void focusGuildPage();
    void reserveFocusGacha();
    void offerGuilds();

    void preload();
    void updateHomeInfo();
    void updateGachaAppeal();
    void updateProducePage();
    void updateButtonBadge(ButtonBadgeType type);

    void stateIdle();
    void refresh();
    void moveGachaPage();
    void moveProducePage();
    void guideToPage(std::vector<parts::TutorialMask::Text> texts, HomeType type);
    void waitTutorialUserAction(parts::TutorialMask* mask, HomeType type);

    ScrollPageView* _pageView = nullptr;
    parts::HomeHeader* _header = nullptr;
    parts::HomeFooter* _footer = nullptr;
    // Each is made when it is first shown.
    parts::HomeComic* _comicPage = nullptr;
    parts::HomeProduce* _producePage = nullptr;
    parts::HomeBattle* _battlePage = nullptr;
    parts::GachaBase* _gachaPage = nullptr;
    parts::GuildTop* _guildPage = nullptr;
    HomeType _currentPage = HomeType::PRODUCE;

    // Until the player has been greeted.
    RefPtr<HomeStartup> _startup;
    // Null until the server has answered.
    std::shared_ptr<const api::HomeInfo> _info;
    // The id of the badge on each button that has one.
    std::map<ButtonBadgeType, int> _shownBadges;
    int _focusRareGachaId = 0;
    bool _hasEntered = false;
    bool _isIdle = false;
};

}  // namespace scene
}  // namespace talvek

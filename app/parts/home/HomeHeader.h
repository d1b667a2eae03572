#pragma once

#include <array>
#include <functional>
#include <vector>

#include "app/parameter/user/HomeRecords.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/home/BadgeHolder.h"

namespace talvek {

namespace parameter::master {
class StoryMission;
}

namespace parts {

class EventController;
class HomeBanner;
class HomeMission;
class PopupFrame;
class ThumbnailBoostCounter;
class UserInfoHeader;

// The top of the home screen: level, money and energies, banners, the story mission, boosters, and the ways to missions,
// events, shop and menu. It keeps itself current. The arena's screens show it too, with less in it. It takes the window's
// size and is added at the origin.
class HomeHeader : public BuilderPart {
public:
    // For all below the player's own numbers, but the boosters.
    enum class Group { SHOWN, HIDDEN };

    static HomeHeader* create() { return make<HomeHeader>(); }
    HomeHeader();
    ~HomeHeader() override;
    bool init() override;

    std::function<void()> _missionListClosedCallback;
    // True when it has opened the missions, the shop or the menu; false when that is about to close.
    std::function<void(bool isShown)> _popupShownCallback;

    void updateInfo();
    void applyBooster();
    void updateGiftCount();
    void setMissionBadgeCount(int count);
    void setBannerData(const std::vector<parameter::user::HomeBanner>& banners);
    void setBannerAutoScroll(bool isOn);

    void setShopBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);
    void setEventBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);
    void setMissionBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);

    void setGroupVisible(Group group);
    void setMenuVisible(bool visible);
    void setShopVisible(bool visible);
    // Only while there are goods to advertise.
    void setGoodsAppealVisible(bool visible);
    void setBannerVisible(bool visible);
    void setMissionVisible(bool visible);
    // Only those that count down.
    void setBoostVisible(bool visible);

    HomeMission* getStoryMissionNode() const { return _partsHomeMission; }
    void openAppealGoodsPopup();

    void onEnter() override;

private:
    void setupHandler() override;
    void listenToNews();
    void addTouchListeners();

    void openMissionList();
    void openShop();
    void openMenu();
    void showPopup(PopupFrame* popup, SceneNode* parent);
    void openEventList();
    void openEvent(int eventId);
    // Null before there was one.
    const parameter::master::StoryMission* currentStoryMission() const;

    UserInfoHeader* _userInfoHeader = nullptr;
    HomeBanner* _partsHomeBanner = nullptr;
    HomeMission* _partsHomeMission = nullptr;
    BadgeHolder _shopBadge;
    // That of events, and those of the player's own boosters, of which the first so many are in use.
    ThumbnailBoostCounter* _boost1 = nullptr;
    std::array<ThumbnailBoostCounter*, 2> _boostCounters{};
    size_t _usedBoostCounters = 0;
    bool _boostVisible = true;

    RefPtr<EventController> _eventController;
    int _missionBadgeCount = 0;
    int _storyMissionGroupId = 0, _storyMissionId = 0;
};

}  // namespace parts
}  // namespace talvek

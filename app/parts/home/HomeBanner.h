#pragma once

#include <vector>

#include "app/parameter/user/HomeRecords.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Sprite;
}

namespace talvek {

class ScrollPageView;

namespace parts {

class BannerButton;
class EventController;

// The home screen's banners, one at a time and turning by themselves, over a row of dots. Those that began since the
// player's last visit are marked. It shows nothing until it has its banners.
class HomeBanner : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeBanner";

    static HomeBanner* create();
    HomeBanner();
    ~HomeBanner() override;

    // In any order. Those that the tables don't know are left out.
    void setBannerData(std::vector<parameter::user::HomeBanner> banners);
    bool _autoScroll = false;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    void addPageView();
    void addDots(size_t count);
    void fillPage(int page, SceneNode* cell);
    void onPageEvent();
    void onTap(BannerButton* button, int bannerId);

    void forgetNews();
    void readLastHomeVisitTime();
    bool isNew(size_t page) const;
    void updatePagerNode();
    void updateNewFrameNode();

    // Of two or more, the first comes once more at the end, so that the strip turns on without a jump.
    std::vector<parameter::user::HomeBanner> _banners;
    ScrollPageView* _pageView = nullptr;
    std::vector<Sprite*> _pagerDots;
    RefPtr<EventController> _eventController;
    int64_t _lastHomeVisitTime = 0;
    float _autoScrollTime = 0;
    bool _isDragged = false, _hasEntered = false;
};

}  // namespace parts
}  // namespace talvek

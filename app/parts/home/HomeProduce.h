#pragma once

#include <string>
#include <utility>
#include <vector>

#include "app/parameter/user/HomeRecords.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/home/HomePageInterface.h"

namespace talvek {

class ScrollPageView;

namespace parts {

class HomeProduceBeginnerReward;
class HomeProduceBtn;
class HomeProducePlaceBase;
class PagerDot;
class ProduceInterruptionData;
class TutorialMask;

// The home screen's first page: the places of the courses that are open, and the button that starts a run there. While a
// run is saved its summary stands in their stead, and the button leads back into it.
class HomeProduce : public BuilderPart, public HomePageInterface {
public:
    // A course's id and the picture on its place.
    using Badges = std::vector<std::pair<int, std::string>>;

    HomeProduce();
    ~HomeProduce() override;
    bool init() override;
    void setup() { createScrollView(); }

    void setProduceIconBadge(const Badges& badges);
    // The server may have pushed one since the page was built. A saved run stays where it is.
    void showPushedCourse();
    // Null for none.
    void setProduceBeginnerEvent(const parameter::user::ProduceBeginnerEvent* event);
    // Chooses between the places and the saved run.
    void checkProduceProgress();
    bool hasSavedRun() const { return _interruptionData; }

    void onPageShow() override;
    // The places go, and are built anew when the page is next shown.
    void onExit() override;

private:
    void createScrollView();
    void addPlace(int produceId);
    HomeProducePlaceBase* placeOf(int page) const;
    void showBadges();

    // False for a course that is not open.
    bool setPage(int produceId);
    void showStoredCourse();
    void turnPage(int pages);
    void onPageChanged(int page);
    void changeAcrivePageIcon(int page);
    void setBackgraound(int produceId);
    // 0 when no course is open.
    int currentProduceId() const;

    void loadSavedRun();
    void onTappedProduceBtn();
    void offerRestart();
    void dropOutdatedRun();
    void forgetSavedRun();
    void showTutorial();

    HomeProduceBtn* _partsHomeProduceBtn = nullptr;
    HomeProduceBeginnerReward* _partsHomeProduceBeginnerReward = nullptr;
    BuilderNode* _ccbNodeProduceCharacterListBtn = nullptr;
    // Null while no saved run is known. It may be lent to a popup.
    RefPtr<ProduceInterruptionData> _interruptionData;
    TutorialMask* _tutorialMask = nullptr;

    ScrollPageView* _scrollPageView = nullptr;
    // By page.
    std::vector<int> _produceIds;
    PagerDot* _pageIcons = nullptr;
    int _currentPage = 0;
    int _backgroundProduceId = 0;
    Badges _iconBadges;
};

}  // namespace parts
}  // namespace talvek

#pragma once

#include "app/parameter/master/RareGacha.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/home/HomePageInterface.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

// The home screen's page of the gachas: a list of their banners, and in its place the one that was chosen.
class GachaBase : public BuilderPart, public HomePageInterface {
public:
    using Gacha = std::shared_ptr<const parameter::master::RareGacha>;

    // Each time that the page gets the focus.
    void setup();
    // For the next list only: the gacha whose description opens, and the one that opens itself. Tickets have no id.
    void reserveRareGachaId(int id) { _reservedRareGachaId = id; }
    // The list has come, and the description with it.
    std::function<void(int id)> _introducedCallback;
    void setFirstViewTarget(parameter::master::PriceType priceType, int rareGachaId);
    // Null stands for the gachas of tickets.
    void selectRareGacha(const Gacha& gacha);

private:
    void initLayout();
    void updateGem();
    void gachaTopApiCall();
    void onGotResponse(const VariantValue& response);
    void createViewFromParam();
    SceneNode* fillBanner(int index, BuilderNode* cell);
    void showDetail(bool isShown);
    Gacha findGacha(int id) const;
    bool isKnown(int id) const;

    parameter::master::RareGacha::List _rareGachas;
    // Those that the player has opened.
    std::vector<int> _knownRareGachaIds;
    engine::TableView* _table = nullptr;
    int _reservedRareGachaId = 0;
    parameter::master::PriceType _firstViewPriceType{};
    int _firstViewValue = 0;
};

}  // namespace talvek::parts

#pragma once

#include "app/parameter/master/Goods.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/home/HomePageInterface.h"
#include "app/scene/TutorialManager.h"

namespace talvek::parts {

// Planned: the home screen's page of the gachas. Until then it passes the tutorial's draw by.
class GachaBase : public BuilderPart, public HomePageInterface {
public:
    void reserveRareGachaId(int /*id*/) {}
    void setFirstViewTarget(parameter::master::PriceType, int /*value*/) {}
    void setup() {
        auto* const tutorial = scene::TutorialManager::getInstance();
        if (tutorial->isEqual(scene::TutorialManager::GACHA)) tutorial->finish();
    }
};

}  // namespace talvek::parts

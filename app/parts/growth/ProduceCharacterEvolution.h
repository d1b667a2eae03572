#pragma once

#include <vector>

#include "app/parameter/master/ProduceCharacterTables.h"
#include "app/parameter/user/Missions.h"
#include "app/parts/growth/GrowthPopup.h"

namespace talvek::parts {

class RareStar;

// The limit break: one more star for a produce character, for release stones and coins. It stays open for the next one.
// The tutorial of raising characters ends here.
class ProduceCharacterEvolution : public GrowthPopup {
public:
    static ProduceCharacterEvolution* create() { return make<ProduceCharacterEvolution>(); }
    bool init() override;
    void setProduceCharacter(ProduceCharacter* character);

    // The question has been asked; all is over; the tutorial's request has failed.
    Callback _decideCallback, _completeCallback, _errorCallback;
    // For the tutorial: only the deciding button can be touched.
    void setDecideNodeTabGuard();
    void removeDecideNodeTabGuard();

private:
    using LoginBonuses = std::vector<parameter::user::LoginBonus::Character>;
    void showHoldings();
    void showGenerateView();
    void onTappedAwakenBtn();
    // Tells the player what he lacks, if he does.
    bool handleError();
    void request();
    void showResult(const LoginBonuses& bonuses);
    void showLoginBonuses(const LoginBonuses& bonuses);
    void openClearedStoryMissionPopup();
    void talk(size_t page);

    RareStar* _starsBefore = nullptr;
    RareStar* _starsAfter = nullptr;
    const parameter::master::ProduceCharacterEvolution* _evolution = nullptr;
};

}  // namespace talvek::parts

#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "app/parts/growth/AwakeningCost.h"
#include "app/parts/growth/GrowthBonusTable.h"
#include "app/parts/growth/GrowthPopup.h"

namespace talvek::parts {

// Awakens a produce character by as many steps as the player chooses, for coins and jewels or fragments.
class ProduceCharacterAwakening : public GrowthPopup {
public:
    // Ids and counts.
    using Items = std::vector<std::pair<int, int>>;

    static ProduceCharacterAwakening* create() { return make<ProduceCharacterAwakening>(); }
    bool init() override;
    void setParameter(ProduceCharacter* character);

    // The player has confirmed the result. The popup is still there.
    std::function<void(ProduceCharacterAwakening* popup)> _finishedCallback;
    // As it was at first. The opener may take it.
    std::shared_ptr<ProduceCharacter> _beforeCharacter;

private:
    using Step = void (ProduceCharacterAwakening::*)();
    void setProduceCharacterThumbnail();
    void setPossessionCount();
    void onStepButton(Control::EventType event, Step step);
    void upCount();
    void downCount();
    void changeTarget(int count);
    void changedBonus(int count);
    void updateContents();
    AwakeningCost itemCost() const;
    int coinCost() const;

    void onTappedDecideButton();
    // Tells the player what he lacks, if he does.
    bool handleError();
    void warnOfGeneralItems(const AwakeningCost& cost, Callback onYes);
    void request(const Items& items, int coin);
    void showResult();

    int _currentCount = 0;
    int _targetCount = 0;
    // By kind; 0 where the tables have none.
    AwakeningCost::Counts _itemIds{};
    GrowthBonusTable _bonusRows;
    // The finger that is down has made a step already.
    bool _hasRepeated = false;
};

}  // namespace talvek::parts

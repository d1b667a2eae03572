#pragma once

#include <functional>
#include <vector>

#include "app/parameter/UserRecords.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// How many fighters of which ranks a player has produced, in their profile.
class CellUserDataProduce : public BuilderPart {
public:
    static CellUserDataProduce* create() { return make<CellUserDataProduce>(); }
    bool init() override;
    void setData(int total, const std::vector<BattleCharacterDistribution>& distribution);
    // Shows the button that leads to the fighters.
    void setBattleCharaButton(std::function<void()> callback);

private:
    std::function<void()> _buttonCallback;
};

}  // namespace talvek::parts

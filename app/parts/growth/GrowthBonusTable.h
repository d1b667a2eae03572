#pragma once

#include <vector>

#include "app/parameter/master/CharacterBonusTables.h"
#include "engine/text/Label.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A character's bonuses as they are, and beside them as they would be. A bonus keeps its row while the player tries steps.
class GrowthBonusTable {
public:
    using CharacterBonus = parameter::master::CharacterBonus;
    using Bonuses = std::vector<const CharacterBonus*>;
    // What two bonuses must share to be stages of the same.
    enum class Match { Logic, LogicAndEffect };

    // The layout has "bonusN", "bonusValueN" and "bonusAfterValueN", from 1.
    void bind(const BuilderNode* layout, int rowCount, Match match);
    void showCurrent(const Bonuses& bonuses);
    void showChanged(const Bonuses& bonuses);

private:
    struct Bonus {
        // Null while the row is free.
        const CharacterBonus* characterBonus = nullptr;
        float currentValue = 0;
        Label* nameLabel = nullptr;
        Label* valueLabel = nullptr;
        Label* afterValueLabel = nullptr;
    };
    // That of its kind, else the first free one, else null.
    Bonus* findRow(const CharacterBonus& bonus);

    std::vector<Bonus> _rows;
    Match _match = Match::Logic;
};

}  // namespace talvek::parts

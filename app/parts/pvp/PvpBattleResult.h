#pragma once

#include "app/parameter/BattleType.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Closes an arena battle: both sides with their outcome and their rates before and after. A tap removes it.
class PvpBattleResult : public BuilderPart {
public:
    static PvpBattleResult* create() { return make<PvpBattleResult>(); }
    bool init() override;

    void setEnemyInfo(const std::string& name, int level, int characterId, int rarity);
    // The player's medals.
    void setUserRank(int before, int after);
    void setUserRate(int before, int after);
    void setEnemyRate(int before, int after);
    // As the player sees it.
    void setResult(BattleResultType type);

    static void setColoring(int before, int after, Label* label);

    std::function<void()> _closedCallback;

private:
    void showChange(const char* beforeLabel, const char* afterLabel, const char* arrow, const char* unit, int before, int after);

    bool _isClosed = false;
};

}  // namespace talvek::parts

#pragma once

#include <cstdint>
#include <string>

namespace talvek::parameter {

// Where a run stands in its calendar: 32 turns in four sections, and perhaps a 33rd for the extra battle.
class ProduceProgress {
public:
    // The courses that have rules of their own.
    enum Course : int32_t { STORM_COURSE = 1, LIMIT_COURSE, RAINBOW_COURSE };
    // The numbers of `BackGroundEnvironment::EnviromentType`.
    enum Environment : int32_t { CALM, STORM, FORGE, FORGE_WITH_MONSTERS, SKY, SKY_WITH_RAINBOW, FINAL_AREA };

    static constexpr int32_t SECTION_TURNS = 8;
    static constexpr int32_t LAST_TURN = 32;
    static constexpr int32_t EXTRA_BATTLE_TURN = 33;
    static constexpr int32_t FINAL_AREA_TURN = 30;
    static constexpr int32_t FIRST_STORM_TURN = 18, LAST_STORM_TURN = 20;

    int32_t produceId = 0;
    // 0 before the first.
    int32_t turn = 0;
    int32_t routeId = 1;

    // Switches the course's rules on; none are switched off.
    void setProduceId(int32_t produceId, int32_t routeId);
    // For `Produce::progressTurn`. Gives the new turn.
    int32_t updateTurn();

    // From 1 to 4.
    int32_t getSectionId() const;
    bool isDefaultBackgroundSection() const;
    bool isSectionLastTurn() const;
    bool isLastTurn() const { return turn == LAST_TURN; }
    bool isShinraBattleTurn() const { return turn == EXTRA_BATTLE_TURN; }
    bool isInIzumo() const { return turn >= FINAL_AREA_TURN; }
    bool isBattleTurn(int32_t turn) const;
    bool isBattleTurn() const { return isBattleTurn(turn); }
    // Losing the current match ends the run.
    bool isImportantBattleTurn() const;
    bool isStormMode() const { return _isStormMode; }
    bool isCommingStorm() const;
    bool isEventTurn(int32_t turn) const;

    Environment getBackgroundEnviroment() const;
    // Both are empty for an unknown course.
    std::string getBgmPath() const;
    std::string getBackGroundPath() const;

private:
    bool _isStormMode = false;
    bool _hasRouteEvent = false;
    bool _hasLimitTraining = false;
};

}  // namespace talvek::parameter

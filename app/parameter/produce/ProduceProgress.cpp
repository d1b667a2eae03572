/*
 * Counts the turns of a run and tells from the turn and the course what kind of turn it is and
 * which music and backdrop go with it. `setProduceId` switches the course's rules on, and
 * `updateTurn` then advances the turn and starts in the training store whatever falls on it. The
 * other methods are queries that change nothing; those about battles ask the tournament.
 */
#include "app/parameter/produce/ProduceProgress.h"

#include <algorithm>

#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter {

using namespace thisRun;

namespace {

constexpr int32_t FIRST_EVENT_TURN = 13, LAST_EVENT_TURN = 14;
constexpr int32_t LIMIT_TRAINING_TURN = 3, MONSTERS_TURN = 17, ROUTE_EVENT_TURN = 21;

// By environment.
constexpr const char* BGM_PATHS[] = {"sound/bgm/bgm_produce_02", "sound/bgm/bgm_produce_04", "sound/bgm/bgm_produce_06",
                                     "sound/bgm/bgm_produce_07", "sound/bgm/bgm_produce_08", "sound/bgm/bgm_produce_09",
                                     "sound/bgm/bgm_produce_03"};

bool isStormTurn(int32_t turn) { return turn >= ProduceProgress::FIRST_STORM_TURN && turn <= ProduceProgress::LAST_STORM_TURN; }

}  // namespace

void ProduceProgress::setProduceId(int32_t newProduceId, int32_t newRouteId) {
    produceId = newProduceId;
    routeId = newRouteId;
    if (produceId == STORM_COURSE) _isStormMode = true;
    if (produceId == LIMIT_COURSE) _hasRouteEvent = _hasLimitTraining = true;
}

int32_t ProduceProgress::updateTurn() {
    // Counted first, so the checks below see the new turn; the first call of a run makes it 1.
    ++turn;
    // Compared for equality, so the gauge is created once, on entering that turn, and later turns
    // don't replace it.
    if (_hasLimitTraining && turn == LIMIT_TRAINING_TURN)
        training().setLimitTrainingCondition(std::make_unique<LimitTrainingCondition>());
    if (_hasRouteEvent && turn == MONSTERS_TURN) training().trainingMonsterInfo = std::make_unique<TrainingMonsterInfo>();
    if (training().rainbow) training().rainbow->passTurn(!tournament().isBridgeMatchPutOff());
    return turn;
}

int32_t ProduceProgress::getSectionId() const {
    // Turns 1 to 8 give 1 and turn 9 gives 2. Turn 33 would give 5 and is held to the last
    // section; turn 0 gives 1, as -1 / 8 is cut to 0.
    return std::clamp((turn - 1) / SECTION_TURNS + 1, 1, ProduceCondition::SECTION_COUNT);
}

bool ProduceProgress::isDefaultBackgroundSection() const { return getSectionId() == ProduceCondition::SECTION_COUNT; }

// True for 8, 16, 24 and 32. Turn 0 also divides evenly and has to be shut out.
bool ProduceProgress::isSectionLastTurn() const { return turn > 0 && turn <= LAST_TURN && turn % SECTION_TURNS == 0; }

bool ProduceProgress::isBattleTurn(int32_t someTurn) const { return tournament().getMatchFromTurn(someTurn) != nullptr; }

bool ProduceProgress::isImportantBattleTurn() const {
    const user::ProduceTournament::Match* match = tournament().currentMatch;
    return match && match->battleTurn->importantBattleFlag;
}

bool ProduceProgress::isCommingStorm() const { return _isStormMode && isStormTurn(turn); }

bool ProduceProgress::isEventTurn(int32_t someTurn) const {
    // Turns 13 and 14 count in every course; 18 to 20 and 21 only where the course's rules are on.
    return (someTurn >= FIRST_EVENT_TURN && someTurn <= LAST_EVENT_TURN) || (_isStormMode && isStormTurn(someTurn)) ||
           (_hasRouteEvent && someTurn == ROUTE_EVENT_TURN);
}

ProduceProgress::Environment ProduceProgress::getBackgroundEnviroment() const {
    // Has to be asked first: from turn 30 the final area replaces the look of every course.
    if (isInIzumo()) return FINAL_AREA;
    // The monsters show from the turn that creates them until `takeBeatenMonsterCount` takes them
    // away.
    if (produceId == LIMIT_COURSE) return training().trainingMonsterInfo ? FORGE_WITH_MONSTERS : FORGE;
    if (produceId == RAINBOW_COURSE) return training().isUnderRainbow() ? SKY_WITH_RAINBOW : SKY;
    return isCommingStorm() ? STORM : CALM;
}

std::string ProduceProgress::getBgmPath() const {
    const bool isKnownCourse = produceId >= STORM_COURSE && produceId <= RAINBOW_COURSE;
    // The environment's number is the place in the table, so the two must keep the same order.
    // From turn 30 an unknown course gets the final area's music as well.
    return isKnownCourse || isInIzumo() ? BGM_PATHS[getBackgroundEnviroment()] : "";
}

std::string ProduceProgress::getBackGroundPath() const {
    // The shared backdrop begins with the last section, on turn 25, while the music changes only
    // on turn 30.
    if (isDefaultBackgroundSection()) return "2d/novel/novel_bg/NovelBg14.png";
    switch (produceId) {
        case STORM_COURSE: return "2d/novel/novel_bg/NovelBg13.png";
        case LIMIT_COURSE: return "2d/novel/novel_bg/NovelBg27_01.png";
        case RAINBOW_COURSE: return "2d/novel/novel_bg/NovelBg29_01.png";
        default: return "";
    }
}

}  // namespace talvek::parameter

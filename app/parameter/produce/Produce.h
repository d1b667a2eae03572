#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <numeric>
#include <vector>

#include "app/parameter/BattleResult.h"
#include "app/parameter/master/QuestTables.h"
#include "app/parameter/master/SkillTables.h"
#include "app/parameter/user/ProduceCharacter.h"

namespace talvek::parameter {

namespace user {

// Somebody whom the main character meets in a run.
class AcquaintanceCharacter {
public:
    // Came with the party.
    bool eventCharacterFlg = false;
    const ProduceCharacter* character = nullptr;
};

// The stories of a run.
class ProduceScript {
public:
    std::vector<int32_t> _playedCharacterScriptIds;
    bool _isApprentice = false;
};

// The battles of a run.
class ProduceTournament {
public:
    BattleResultType lastResultType = BattleResultType::DRAW;
    DifficultyType beatedStrongestEnemy = DifficultyType::NORMAL;
    // The difficulty of the enemies beaten in the final.
    int32_t finalBattleResult = 0;
};

}  // namespace user

class ProduceBase {
public:
    std::shared_ptr<user::ProduceScript> _produceScript = std::make_shared<user::ProduceScript>();
};

class ProduceCharacter {
public:
    std::vector<std::unique_ptr<user::AcquaintanceCharacter>> _memberCharacterList;
    std::vector<const master::SkillDiscountDetail*> skillDiscountList;
};

class ProduceCondition {
public:
    static constexpr int SECTION_COUNT = 4;

    // How often the fighting spirit came.
    int32_t fightingSpiritCount = 0;
    // The section's experience moves into its place in the list when the section ends.
    int32_t currentSectionTotalExp = 0;
    std::array<int32_t, SECTION_COUNT> sectionExpArray{};

    const std::array<int32_t, SECTION_COUNT>& getSectionExpArray() const { return sectionExpArray; }
    int32_t getCurrentSectionExp() const { return currentSectionTotalExp; }
    int32_t getTotalScore() const {
        return std::accumulate(sectionExpArray.begin(), sectionExpArray.end(), currentSectionTotalExp);
    }
};

class ProduceTraining {
public:
    int32_t specialTagRunCount = 0;
};

class ProduceProgress {
public:
    int32_t produceId = 0;
    int32_t turn = 0;
    int32_t routeId = 1;

    // From 1.
    int getSectionId() const { return std::clamp((turn - 1) / 8 + 1, 1, ProduceCondition::SECTION_COUNT); }
    bool isShinraBattleTurn() const { return turn == 33; }
};

// The one run that the player can be in, as far as the server is told of it.
class Produce {
public:
    static Produce* getInstance() {
        static Produce produce;
        return &produce;
    }

    ProduceBase* getProduceBaseData() { return &_base; }
    ProduceCharacter* getProduceCharacterData() { return &_character; }
    ProduceCondition* getProduceConditionData() { return &_condition; }
    user::ProduceTournament* getProduceTournamentData() { return &_tournament; }
    ProduceTraining* getProduceTrainingData() { return &_training; }
    ProduceProgress* getProduceProgressData() { return &_progress; }

    bool wonExtraBattle() const { return _progress.isShinraBattleTurn() && _tournament.lastResultType == BattleResultType::WIN; }
    // The run is over and will not be resumed.
    void deleteFromSaveData() { *this = Produce(); }

private:
    ProduceBase _base;
    ProduceCharacter _character;
    ProduceCondition _condition;
    user::ProduceTournament _tournament;
    ProduceTraining _training;
    ProduceProgress _progress;
};

}  // namespace talvek::parameter

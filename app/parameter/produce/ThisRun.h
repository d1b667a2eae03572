#pragma once

#include "app/parameter/produce/Produce.h"

// The parts of the run under way, by short names. Ask anew each time: the end of the run frees them.
namespace talvek::thisRun {

inline parameter::Produce& whole() { return *parameter::Produce::getInstance(); }
// Whether there is one.
inline bool isUnderWay() { return whole().getProduceCharacterData()->getMainCharacterParam() != nullptr; }
inline parameter::ProduceBase& base() { return *whole().getProduceBaseData(); }
inline parameter::ProduceCharacter& characters() { return *whole().getProduceCharacterData(); }
inline parameter::ProduceCondition& condition() { return *whole().getProduceConditionData(); }
inline parameter::ProduceLocalSave& localSave() { return *whole().getProduceLocalSaveData(); }
inline parameter::ProduceProgress& progress() { return *whole().getProduceProgressData(); }
inline parameter::ProduceTraining& training() { return *whole().getProduceTrainingData(); }
inline parameter::user::ProduceScript& script() { return *whole().getProduceScript(); }
inline parameter::user::ProduceTournament& tournament() { return *whole().getProduceTournamentData(); }
inline parameter::user::BattleCharacter& mainCharacter() { return characters().mainBattleCharacter; }
// Null without weather.
inline parameter::TrainingRainbow* rainbow() { return training().rainbow.get(); }

}  // namespace talvek::thisRun

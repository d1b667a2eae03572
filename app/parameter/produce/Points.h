#pragma once

#include "app/parameter/master/ProduceTables.h"

// Experience points as a whole. `ExperimentPoint::add` keeps an account within 0 and 999; a change may be negative.
namespace talvek::parameter {

inline constexpr master::EffectStatusType POINT_TYPES[] = {master::EffectStatusType::STRENGTH, master::EffectStatusType::AGILITY,
                                                           master::EffectStatusType::DEXTERITY, master::EffectStatusType::SPIRIT};
// In the same order.
inline constexpr int32_t master::ExperimentPoint::*POINT_FIELDS[] = {
    &master::ExperimentPoint::strength, &master::ExperimentPoint::agility, &master::ExperimentPoint::dexterity,
    &master::ExperimentPoint::spirit};
inline constexpr int32_t MAX_POINTS = 999;

inline int32_t& pointsOf(master::ExperimentPoint& points, master::EffectStatusType type) {
    return points.*POINT_FIELDS[int(type) - int(master::EffectStatusType::STRENGTH)];
}

inline int32_t sumOf(const master::ExperimentPoint& points) {
    return points.strength + points.agility + points.dexterity + points.spirit;
}

}  // namespace talvek::parameter

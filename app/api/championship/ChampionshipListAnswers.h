#pragma once

#include <optional>
#include <vector>

#include "app/parameter/user/ChampionshipLists.h"
#include "engine/base/Variant.h"

// What the server says of the championship's logs and ranking. An entry that is incomplete or out of range is left out.
namespace talvek::api {

std::vector<parameter::user::ChampionshipBattleLog> readChampionshipLogs(const VariantMap& answer, bool attack);
parameter::user::ChampionshipBattleLog::Rounds readChampionshipRounds(const VariantMap& answer);

std::vector<parameter::user::ChampionshipRankingEntry> readChampionshipRanking(const VariantMap& answer);
// Until the server makes a new ranking.
std::optional<float> readSecondsToRefresh(const VariantMap& answer);

}  // namespace talvek::api

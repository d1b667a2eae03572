/*
 * Turns a row of server data into a rune and makes the texts that name it. `read` looks the master
 * rune up, then fills the options one by one through `readOption`, which leaves the scaling of
 * each value to `setEffectValue`. The names depend on what `read` stored, but tolerate a rune
 * without a master.
 */
#include "app/parameter/user/Rune.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parameter::user {

namespace {
constexpr const char* POSITION_NAMES[Rune::POSITION_COUNT] = {"좌상", "중상", "우상", "좌하", "중하", "우하"};

// `kind` and `number` make up the columns' names, as in "subEffectValue2". False where the row has no such option.
bool readOption(const VariantMap& row, const char* kind, const std::string& number, Rune::Option& option) {
    // The calculation type column alone decides whether the option exists; without it `option`
    // stays as it was.
    const std::string calcType = kind + ("EffectCalcType" + number);
    if (!row.has(calcType)) return false;
    option.battleStatusType = master::rowEnum<master::BattleStatusType>(row, (kind + ("BattleStatusType" + number)).c_str());
    option.calcType = master::rowEnum<master::Rune::CalcType>(row, calcType.c_str());
    option.setEffectValue(master::rowFloat(row, (kind + ("EffectValue" + number)).c_str()));
    return true;
}
}  // namespace

void Rune::Option::setEffectValue(float value) {
    // Held to the range on the way.
    const bool percent = calcType == master::Rune::CalcType::PERCENT;
    // Rounding to thousandths first absorbs float error, then the division cuts to whole percent:
    // 0.125 becomes 125, then 12.
    effectValue = percent ? VariantValue(std::round(value * 1000)).asInt() / 10 : VariantValue(value).asInt();
}

std::string Rune::Option::getTypeStr() const {
    const master::BattleStatus* status = rules().findBattleStatusByType(battleStatusType);
    return status ? status->name : "";
}

void Rune::read(const VariantMap& row, const master::Data& data) {
    master = data.findRuneById(master::rowInt(row, "runeId"));
    (void)ASSERTED(master);
    positionNo = master::rowEnum<Position>(row, "positionNo");
    readOption(row, "main", "", mainOption);
    // The first one that is missing ends the list.
    for (size_t i = 0; i < subOptions.size() && readOption(row, "sub", std::to_string(i + 1), subOptions[i]); ++i) {
    }
    readOption(row, "bonus", "", bonusOption);
}

int Rune::getSubOptionCount() const {
    return int(std::count_if(subOptions.begin(), subOptions.end(),
                             [](const Option& option) { return option.calcType != master::Rune::CalcType::NONE; }));
}

std::string Rune::getPositionName(Position position) {
    // Positions count from 1 and the table from 0, hence the subtraction. A rune not yet read has
    // position 0 and gets an empty name.
    const bool known = position >= TOP_LEFT && position <= BOTTOM_RIGHT;
    return ASSERTED(known) ? POSITION_NAMES[position - 1] : "";
}

std::string Rune::getFullName() const {
    // Without a master only the bracketed position remains, and a plus count of 0 adds no suffix.
    const std::string name = format("[%s]%s", getPositionName(positionNo).c_str(), master ? master->name.c_str() : "");
    return plusCount > 0 ? name + format(" +%d", plusCount) : name;
}

}  // namespace talvek::parameter::user

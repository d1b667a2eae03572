#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "app/parameter/master/RuneTables.h"

namespace talvek::parameter::user {

// A rune that the player owns, or that an enemy wears. The player's list, the slots of characters and the screens share
// it, so a change shows everywhere at once.
class Rune {
public:
    // The slot that it fits.
    enum Position : int32_t { TOP_LEFT = 1, TOP_MIDDLE, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_MIDDLE, BOTTOM_RIGHT };
    static constexpr int POSITION_COUNT = 6;

    // Raises a battle status. Without a `calcType` it is empty.
    struct Option {
        master::BattleStatusType battleStatusType{};
        master::Rune::CalcType calcType{};
        // Whole percent, if it is a percentage.
        int32_t effectValue = 0;

        // Takes the server's value, which is a rate for percentages: set `calcType` before.
        void setEffectValue(float value);
        std::string getTypeStr() const;
        std::string getValueStr() const { return getValueStr(effectValue, calcType); }
        static std::string getValueStr(int32_t value, master::Rune::CalcType calcType) {
            return master::Rune::getValueStr(value, calcType);
        }
    };

    int64_t userId = 0;
    int64_t userRuneId = 0;
    const master::Rune* master = nullptr;
    int32_t plusCount = 0;
    bool useFlag = false;
    int64_t registerDatetime = 0;
    Position positionNo{};
    Option mainOption;
    Option bonusOption;
    std::array<Option, 4> subOptions;

    // Master rune, position and options: what the rows of the player's runes and of enemies' runes share.
    void read(const VariantMap& row, const master::Data& data);

    Position getPosition() const { return positionNo; }
    int getSubOptionCount() const;
    static std::string getPositionName(Position position);
    // "[좌상]이름 +3".
    std::string getFullName() const;
};

}  // namespace talvek::parameter::user

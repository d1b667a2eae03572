/*
 * Checks the selling price of runes against a small configuration, first for one plain rune and
 * then for a plain and a better one together.
 */
#include "app/parts/rune/RuneUtil.h"

#include "tests/app/parameter/user/Player.h"

namespace talvek::parts {

class RuneUtilTest : public parameter::user::PlayerTest {};

TEST_F(RuneUtilTest, ARuneSellsByItsPositionAndItsOptions) {
    using parameter::master::BattleStatusType;
    build(R"({
        "mConfig": [{"configType": 118, "configValue": "1,2"}, {"configType": 119, "configValue": "0.5"},
                    {"configType": 120, "configValue": "1,1.25"}]})");
    parameter::master::Rune kind;
    kind.salePrice = 101;
    parameter::user::Rune plain, better;
    plain.master = better.master = &kind;
    plain.positionNo = parameter::user::Rune::TOP_LEFT;
    better.positionNo = parameter::user::Rune::TOP_MIDDLE;
    better.bonusOption.battleStatusType = better.subOptions[0].battleStatusType = BattleStatusType::ATTACK;
    better.subOptions[0].calcType = parameter::master::Rune::CalcType::FIXED;
    EXPECT_EQ(RuneUtil::getSellValue({&plain}), 101);
    // The plain rune has a factor of 1 and stays at 101. The better one comes to 2 * 101 * 1.75 =
    // 353.5, which becomes 354, so both together give 455.
    EXPECT_EQ(RuneUtil::getSellValue({&plain, &better}), 101 + 354) << "2 * 101 * 1.75, rounded";
}

}  // namespace talvek::parts

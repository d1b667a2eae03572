/*
 * Checks how the parameter graph writes a fighter's base values and what runes add to them. Both
 * the sample and the test build small rules first, hand the graph a pointer to a fighter and then
 * ask it for its labels. The fighter has to outlive the graph's use of it.
 */
#include "app/parts/character/BattleCharacterParameterGraph.h"

#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::BattleStatusType;
using parameter::user::BattleCharacter;

constexpr auto RULES = R"({
    "mConfig": [{"configType": 128, "configValue": "20000,2000,1500,200,100,300,100,100"}],
    "mProduceBattleStatusRank": [
        {"battleStatusType": 1, "battleStatusRank": 1, "rankInitialId": 1, "minValue": 0},
        {"battleStatusType": 1, "battleStatusRank": 5, "rankInitialId": 5, "minValue": 9000}]})";

// The array index plus one is the status type, so the order of the values must follow the enum
// from 1 to 8.
BattleCharacter fighter() {
    BattleCharacter fighter;
    const float values[] = {12500, 1200, 999, 120, 40, 180, 35, 62};
    for (int i = 0; i < 8; ++i) fighter.setStatus(BattleStatusType(i + 1), values[i]);
    return fighter;
}

BattleCharacterParameterGraph* createGraph() {
    return dynamic_cast<BattleCharacterParameterGraph*>(
        BuilderNode::createFromFile("ccbi/parts/battleCharacter/BattleCharacterParameterGraph.ccbi"));
}

// The using declaration makes buildRules public, so that the sample below can call it from outside
// the fixture.
struct BattleCharacterParameterGraphTest : PartsTest {
    using PartsTest::buildRules;
};

const Sample sample("BattleCharacterParameterGraph", [] {
    BattleCharacterParameterGraphTest::buildRules(RULES);
    // Static because the graph keeps the pointer after this function has returned.
    static const BattleCharacter shown = fighter();
    auto* const graph = createGraph();
    graph->_battleCharacter = &shown;
    graph->setBaseStatus();
    graph->setRuneStatus();
    graph->setVisibleStatusLabel(true);
    return graph;
});

}  // namespace

TEST_F(BattleCharacterParameterGraphTest, RunesNeverRaiseARateAboveAHundred) {
    buildRules(RULES);
    BattleCharacter shown = fighter();
    shown.criticalHitRate = 95;
    auto rune = std::make_shared<parameter::user::Rune>();
    // 95 and 12 would make 107, so the rune's label has to stop at the 5 that are left up to a
    // hundred.
    rune->mainOption = {BattleStatusType::CRITICAL_RATE, parameter::master::Rune::CalcType::PERCENT, 12};
    shown.runeSlots[0] = rune;
    auto* const graph = createGraph();
    graph->_battleCharacter = &shown;
    graph->setVisibleStatusLabel(true);
    EXPECT_EQ(graph->getVariableAs<Label*>("_criticalRateLabel")->getString(), "95%");
    EXPECT_EQ(graph->getVariableAs<Label*>("_criticalRateLabel2")->getString(), "+5%");
    // The rune gives nothing to attack, so no addition is shown there.
    EXPECT_FALSE(graph->getVariable("_attackLabel2")->isVisible());
}

}  // namespace talvek::parts

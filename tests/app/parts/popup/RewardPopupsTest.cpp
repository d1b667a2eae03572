/*
 * Checks popups that show a reward, and the help menu as a sample. Each creator loads the sample
 * rules before it fills its popup, since names and limits come from them. The test looks at the
 * popup for helping friends: its counter and which of its two parts is visible.
 */
#include "app/parameter/user/Data.h"
#include "app/parts/friend/PopupHelpReward.h"
#include "app/parts/menu/PopupHelp.h"
#include "app/parts/reward/PopupItemDetail.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::GiftType;
using parameter::master::Reward;

constexpr int EVOLUTION_ITEM = 1060002, SERIN = 100101;

PopupItemDetail* createDetail(GiftType type, int id, int count) {
    sampleRules();
    Reward reward;
    reward.giftType = type;
    reward.giftId = id;
    reward.count = count;
    auto* const popup = make<PopupItemDetail>();
    popup->setParameter(&reward);
    return popup;
}

PopupHelpReward* createHelpReward(int rewards, int helps) {
    sampleRules();
    auto* const popup = make<PopupHelpReward>();
    // The first pair belongs to the part about producing, the second to the one about battles.
    // Here only the battles get numbers.
    popup->setParameter({0, 0}, {rewards, helps});
    return popup;
}

const Sample SAMPLES[] = {
    {"PopupItemDetail", [] { return createDetail(GiftType::ITEM, EVOLUTION_ITEM, 3); }},
    {"PopupItemDetail, character", [] { return createDetail(GiftType::CHARACTER, SERIN, 1); }},
    {"PopupHelpReward", [] { return createHelpReward(4, 12); }},
    {"PopupHelp", [] { return PopupHelp::create(parameter::Help::findHelp(parameter::Help::ROOT_ID)); }},
};

using RewardPopupsTest = PartsTest;

}  // namespace

TEST_F(RewardPopupsTest, HelpIsCountedUpToALimit) {
    // Read from the rules, so the test holds for any limit they set.
    const int limit = sampleRules().getConfigValue(parameter::master::Config::Type::MAX_HELP_BATTLE_COUNT).asInt();
    const std::string text = std::to_string(limit);
    // At the limit the number stands alone, one above it the limit gets a plus: with a limit of
    // 99, 99 helps read "99" and 100 read "99+".
    for (const auto& [helps, expected] : {std::pair(limit, text), std::pair(limit + 1, text + "+")}) {
        const BuilderNode* const content = createHelpReward(1, helps)->content();
        EXPECT_EQ(content->getVariableAs<Label*>("_battleCountLabel")->getString(), expected);
        EXPECT_TRUE(content->getVariable("_battleReward")->isVisible());
        // With nothing to count for producing, that part has to be hidden.
        EXPECT_FALSE(content->getVariable("_produceReward")->isVisible());
    }
}

}  // namespace talvek::parts

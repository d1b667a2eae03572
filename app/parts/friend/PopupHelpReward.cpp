/*
 * Shows the two leaders and, for battle and produce, how often they helped and what that earned.
 * init sets up the frame and the leaders from the player's data. setParameter comes after it and
 * sends both results through showHelp, which finds the members of the layout by a prefix.
 */
#include "app/parts/friend/PopupHelpReward.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::Config;
using parameter::master::GiftType;

namespace {

// The members for a kind of help begin with its name.
void showHelp(BuilderNode* layout, const std::string& kind, const PopupHelpReward::HelperReward& help, Config::Type maxCount,
              Config::Type item) {
    // The count is cut off at the configured maximum: with a maximum of 10, 10 helps read "10" and
    // 12 read "10+".
    const int max = configInt(maxCount);
    layout->setLabelText((kind + "CountLabel").c_str(),
                         help.helpCount > max ? std::to_string(max) + "+" : std::to_string(help.helpCount));
    // For "_battle" these are "_battleReward" and "_battleRewardNoneLabel". Just one of the two is
    // visible, and the thumbnail is filled only if there is a reward.
    const std::string reward = kind + "Reward", none = kind + "RewardNoneLabel";
    showMembers(layout, help.rewardCount == 0, {none.c_str()});
    showMembers(layout, help.rewardCount != 0, {reward.c_str()});
    if (help.rewardCount == 0) return;
    if (auto* const thumbnail = layout->getVariableAs<ThumbnailReward*>(reward.c_str()))
        thumbnail->setParameter(GiftType::ITEM, configInt(item), help.rewardCount);
}

}  // namespace

bool PopupHelpReward::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/popup/PopupHelpReward.ccbi")) return false;
    setTitle("도움 결과");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);

    auto* const battleLeader = content()->getVariableAs<ThumbnailBattleCharacterSmallDecoration*>("_battleLeader");
    // Without a leader the thumbnail stays as the layout has it.
    if (battleLeader && player().getBattleLeader()) battleLeader->setCharacter(player().getBattleLeader());
    auto* const storyLeader = content()->getVariableAs<ThumbnailEventCharacter*>("_storyLeader");
    if (storyLeader && player().getProduceLeader()) storyLeader->setUserCharacter(player().getProduceLeader());
    return true;
}

// Both parameters have the same type, so the compiler does not notice if a caller swaps them.
void PopupHelpReward::setParameter(const HelperReward& produce, const HelperReward& battle) {
    showHelp(content(), "_battle", battle, Config::Type::MAX_HELP_BATTLE_COUNT, Config::Type::HELP_BATTLE_ITEM);
    showHelp(content(), "_produce", produce, Config::Type::MAX_HELP_PRODUCE_COUNT, Config::Type::HELP_PRODUCE_ITEM);
}

}  // namespace talvek::parts

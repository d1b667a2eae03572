/*
 * Shows the player's final standing in a finished championship. init prepares the frame and its
 * own content layout; setReward, which needs that content, then fills in emblem, place, points,
 * title and rewards from one result record.
 */
#include "app/parts/championship/PopupChampionshipFinalResult.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/championship/ChampionshipEmblem.h"
#include "app/parts/championship/ChampionshipRewardList.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/base/Text.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr auto NO_TITLE = "ccbi/parts/eventBase/championship/thumbPlayerTitle/playerTitle00.ccbi";
constexpr size_t REWARD_SLOTS = 4;

std::string titleOf(int eventId, int place) {
    // Takes the first row of the event whose range includes the place; both ends of the range
    // belong to it.
    const auto* const row = master::findFirst(rules().getPvpEventRankingRewards(), [=](const master::PvpEventRankingReward& row) {
        return row.eventId == eventId && row.rankFrom <= place && place <= row.rankTo;
    });
    // A place without a row and a row without a title both get the default layout, so
    // showPlayerTitle is never handed an empty path and the holder is not left blank for that
    // reason.
    return row && !row->pvpEventTitle.empty() ? row->pvpEventTitle : NO_TITLE;
}

}  // namespace

bool PopupChampionshipFinalResult::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One,
                          "ccbi/parts/eventBase/championship/PopupChampionshipFinalResult.ccbi"))
        return false;
    setTitle("천도잔 최종결과");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    setButtonColor(ButtonType::Center, ButtonColor::Positive);
    return true;
}

void PopupChampionshipFinalResult::setReward(const parameter::user::ChampionshipReward* result) {
    championship::showRankEmblem(content()->getVariable("_emblemNode"), result->eventId, result->battlePoint);
    content()->setLabelText("_rankLabel", "%d위", result->rank);
    content()->setLabelText("_pointLabel", "%d", result->battlePoint);
    showPlayerTitle(content()->getVariable("_titleNode"), titleOf(result->eventId, result->rank));

    // The layout has four slots, named from _item1, so the count is capped before it is used as an
    // index.
    const size_t count = std::min(result->rewards.size(), REWARD_SLOTS);
    for (size_t i = 0; i < count; ++i)
        content()->getVariableAs<ThumbnailReward*>(format("_item%zu", i + 1).c_str())->setParameter(&result->rewards[i]);
    // The animation is chosen by the number of rewards: three play "x3", none play "x0".
    content()->runAnimation(format("x%zu", count).c_str());
}

}  // namespace talvek::parts

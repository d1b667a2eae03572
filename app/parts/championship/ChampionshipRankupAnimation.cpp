/*
 * Plays the change of emblem at a rank-up and, through a free function, the popup for what the
 * rank earned. The caller sets both ranks; entering the scene starts the sound, and the end of the
 * layout's animation reports to onFinished and takes the node away.
 */
#include "app/parts/championship/ChampionshipRankupAnimation.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/battleResult/BattleResultPopups.h"
#include "app/parts/championship/ChampionshipEmblem.h"
#include "lib/Audio.h"

namespace talvek::parts {

bool ChampionshipRankupAnimation::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/championship/animation/resultRankupCutin.ccbi")) return false;
    layout()->_animationCompletedCallback = [this](const std::string&) {
        // onFinished may itself drop this node, so the extra reference keeps it alive until
        // removeFromParent has returned.
        const RefPtr<SceneNode> kept(this);
        call(onFinished);
        removeFromParent();
    };
    blockTouchEvent();
    return true;
}

void ChampionshipRankupAnimation::setPvpRank(const Rank* before, const Rank* after) {
    championship::showLargeEmblem(layout()->getVariable("_beforeRankNode"), before);
    championship::showLargeEmblem(layout()->getVariable("_afterRankNode"), after);
}

void ChampionshipRankupAnimation::onEnter() {
    BuilderPart::onEnter();
    Audio::getInstance()->playSE("se_9007");
}

void showRankUpReward(int64_t rewardGroupId, const std::function<void()>& then) {
    const auto* const reward = rules().findReward(rewardGroupId);
    auto* const popup = reward ? BattleResultGetItem::create() : nullptr;
    // A missing reward and a popup that can't be created end alike: `then` still runs, so the
    // caller's sequence goes on.
    if (!popup) return call(then);
    if (const auto* const item = reward->getItem())
        popup->setItem(item, reward->count, BattleResultGetItem::DropType::Challenge);
    else
        popup->setReward(reward, true);
    popup->setTitle("랭크 업 보상");
    popup->setCloseCallback(then);
    popup->open();
}

}  // namespace talvek::parts

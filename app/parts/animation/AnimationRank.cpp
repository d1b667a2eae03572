/*
 * Shows a rank's picture in two sprites and repeats the shine that belongs to it. A total rank is
 * first looked up in the rules and turned into such a rank.
 */
#include "app/parts/animation/AnimationRank.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "lib/Assert.h"

namespace talvek::parts {

using parameter::master::Rank;

AnimationRank* AnimationRank::create() {
    return dynamic_cast<AnimationRank*>(createFromFile("ccbi/parts/commmon/CharacterRankIcon.ccbi"));
}

void AnimationRank::run(Rank rank) {
    // A rank outside G to SS changes nothing, so an earlier picture and shine stay.
    if (!ASSERTED(rank >= Rank::G && rank <= Rank::SS)) return;
    const std::string image = parameter::user::BattleCharacter::getRankSprite(rank);
    setSpriteTexture("_rankSprite1", image);
    setSpriteTexture("_rankSprite2", image);
    const std::string timeline = std::string("IconEf") + gui::util::getRankStringByRank(rank);
    // The timeline loops by being started again at its end; the ends of other timelines are
    // ignored.
    _animationCompletedCallback = [this, timeline](const std::string& finished) {
        if (finished == timeline) runAnimation(timeline.c_str());
    };
    runAnimation(timeline.c_str());
}

void AnimationRank::runTotalRank(int totalRankId) {
    const auto* const rank = rules().findProduceTotalRank(totalRankId);
    setVisible(rank);
    if (rank) run(rank->rankInitialId);
}

}  // namespace talvek::parts

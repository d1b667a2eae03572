// The commands of `ProduceNovel` that put something on the screen and wait for it.
#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/BattleDifficultyBase.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/gauge/ProduceExpInfo.h"
#include "app/parts/produce/reward/CharaAttension.h"
#include "app/parts/produce/story/ProduceNovel.h"
#include "app/parts/produce/story/StoryNeeds.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace events = parameter::ProduceEvents;
namespace master = parameter::master;
using lua::Arguments;
using lua::Result;
using parameter::DifficultyType;
using parameter::TrainingRainbow;

namespace {

constexpr auto KEGARE_PANEL = "kegare", WEATHER_PANEL = "RewardWeatherScore";
constexpr float WEATHER_RISE_DELAY = 0.15f;

// In the order of `POINT_FIELDS`.
constexpr float master::ProduceScriptConfig::*REWARD_FIELDS[] = {
    &master::ProduceScriptConfig::strength, &master::ProduceScriptConfig::agility, &master::ProduceScriptConfig::dexterity,
    &master::ProduceScriptConfig::spirit};

using Offers = std::array<events::EnemyOffer, 3>;

// The party that is one rank below the player's, or the nearest to that.
DifficultyType recommend(const Offers& offers, master::Rank own) {
    // Ranks are compared as plain integers, so an own rank of 5 makes the target 4.
    const int target = int(own) - 1;
    const int easy = int(offers[0].averageRank), middle = int(offers[1].averageRank), hard = int(offers[2].averageRank);
    // The easier party is tested first and so wins a tie: with a target of 4, averages of 4, 4 and
    // 6 give 1.
    if (easy == target) return DifficultyType(1);
    if (middle == target) return DifficultyType(2);
    if (hard <= target) return DifficultyType(3);
    // Here neither of the first two parties is on target and the hard one is above it. With a
    // target of 4, averages of 2, 3 and 6 give 2, because 3 is still below 4, while 5, 6 and 7
    // give 1.
    return DifficultyType(middle < target ? 2 : 1);
}

// Each offer must have a leader, because the seed loop dereferences it; selectBattleDifficulty
// checks this before it calls.
void showOffers(BattleDifficultyBase& choice, const Offers& offers) {
    const parameter::ProduceProgress& progress = thisRun::progress();
    const master::Rank own = thisRun::tournament().getUserAveragerank(&thisRun::characters());
    for (const events::EnemyOffer& offer : offers)
        choice.setBattleDifficulty(offer.party.first, offer.party.second, offer.averageRank);
    choice.setUserAverageRank(own);
    const auto* const badge = rules().findProduceEnemyDifficultyBadge(
        progress.produceId, thisRun::tournament().getNextMatchBattleType(), progress.routeId);
    // A badge found for this produce, battle type and route replaces the computed recommendation,
    // so just one of the two is set.
    badge ? choice.setProduceEnemyDifficultyBadge(badge) : choice.setRecommend(recommend(offers, own));
    for (const events::EnemyOffer& offer : offers)
        if (offer.isSeeded) choice.setSeed(offer.party.first->enemyDifficultyType);
}

// Only a yes has a callback. After any other answer the reward panel keeps its handlers, and the
// player can pick another kind.
void askToConvertDrops(int points, int gain, bool isCut, std::function<void()> onYes) {
    BuilderNode* const content = BuilderNode::createFromFile("ccbi/parts/produce/specified/03/PopupConfirmRainbowConvert.ccbi");
    content->setLabelText("before", "%d", points);
    content->setLabelText("after", "%d", points + gain);
    showMembers(content, isCut, {"comment"});
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "", PopupFrame::closing(std::move(onYes)))->setContent(content);
}

}  // namespace

// --- The monsters

Result ProduceNovel::showKegareScore(const Arguments& in) {
    // Takes away a panel left by an earlier call, so that the name never stands for two children.
    hideKegareScore(in);
    BuilderNode* const panel =
        addLayout(this, "ccbi/parts/produce/animation/rewardAnimation/ProduceRerwardKegareScore.ccbi", Z_SCORE);
    // No pointer to the panel is kept; hideKegareScore finds it by this name alone.
    panel->setName(KEGARE_PANEL);
    panel->setLabelText("_text", "%d", in.integer(1));
    // The end of the timeline resumes the script, but the panel stays up until it is hidden or
    // shown anew.
    playTimeline(panel, "inFromTraining", awaitStep());
    return lua::yield();
}

// Does nothing when no panel is up, and never makes the script wait.
Result ProduceNovel::hideKegareScore(const Arguments&) {
    if (SceneNode* const panel = getChildByName(KEGARE_PANEL)) panel->removeFromParent();
    return {};
}

// --- The draft and the matches

Result ProduceNovel::draftResultAnim(const Arguments&) {
    CharaAttension* const cutIn = CharaAttension::create();
    cutIn->loadCCB(thisRun::whole().getDraftResult().no);
    addChild(cutIn, Z_FRONT);
    cutIn->setCharacterId(getMainCharacterId());
    // The removal comes last because it can free the cut-in, and with it this very callback and
    // its captures.
    cutIn->_finishedCallback = [cutIn, done = awaitStep()] {
        done();
        cutIn->removeFromParent();
    };
    return lua::yield();
}

Result ProduceNovel::selectBattleDifficulty(const Arguments& in) {
    // A failed check returns without yielding, so the script runs on with no choice made.
    if (!in.check(thisRun::tournament().currentMatch, "there is no match today")) return {};
    const Offers offers = events::offerEnemies();
    const bool areAllLed = std::all_of(offers.begin(), offers.end(), [](const auto& offer) { return offer.party.first; });
    // The turn loop then takes the easiest party that there is.
    if (!in.check(areAllLed, "nobody is left to lead the enemies")) return {};
    auto* const choice = make<BattleDifficultyBase>();
    addChild(choice, Z_FRONT);
    showOffers(*choice, offers);
    // The choice's heading and badge stand in its place.
    if (_eventTitleBanner) _eventTitleBanner->setVisible(false);

    // At fast speed the text box is just hidden, without the call that otherwise takes it out.
    thisRun::base()._speedType == parameter::ProduceBase::FAST_SPEED ? _textBox->setVisible(false) : outTextBox();
    for (const int position : {CharacterAnimation::LEFT, CharacterAnimation::RIGHT})
        runAnimateCharacter(position, CharacterAnimation::FADE_OUT);
    // The offers are captured by value, since the card is picked long after this method has
    // returned.
    choice->_decidedCallback = [choice, offers, done = awaitStep()](BattleDifficultyBase::Card* card) {
        // The leader's pointer tells which offer the card stands for. The enemies are chosen
        // before done(), so the script can't resume without them.
        for (const events::EnemyOffer& offer : offers)
            if (offer.party.first == card->getEnemyLeader()) events::chooseEnemies(offer);
        done();
        choice->removeFromParent();
    };
    return lua::yield();
}

// --- The weather

Result ProduceNovel::showWeatherScore(const Arguments& in) {
    // A gauge that is already up is kept, and the script goes on at once.
    if (!neededRainbow(in) || _weatherGauge) return {};
    BuilderNode* const panel = addLayout(this, "ccbi/parts/produce/specified/03/ProduceRewardWeatherScore.ccbi", Z_SCORE);
    panel->setName(WEATHER_PANEL);
    panel->_animationCompletedCallback = [done = awaitStep()](const std::string&) { done(); };
    // Kept in a member because addWeatherValue animates this same gauge later.
    _weatherGauge = ProduceRainbow::createGauge(true);
    panel->getVariable("locator")->addChild(_weatherGauge);
    return lua::yield();
}

Result ProduceNovel::addWeatherValue(const Arguments& in) {
    const TrainingRainbow* const rainbow = neededRainbow(in);
    if (!rainbow) return {};
    const TrainingRainbow::Power additions = events::getWeatherAdditions(*rainbow, amountAt(in, 1));
    // False only in rainbow weather while suspendEvent is unset; rewardRainbow sets that flag.
    // Without it, or when the script's third argument is off, the candidates stay empty.
    const bool fillsGauges = rainbow->weather != TrainingRainbow::RAINBOW || rainbow->suspendEvent;
    const auto candidates = fillsGauges && in.flag(3, true) ? rainbow->getWeatherCandidate(additions) : std::vector<int32_t>();
    if (ProduceRainbow* const gauge = _weatherGauge) {
        gauge->reflesh(nullptr, &additions);
        // Set before the rise is scheduled, so that its end finds the step to resume.
        gauge->_upFinishedCallback = awaitStep();
        // The additions are copied because the rise starts after this method has returned. The
        // action runs on the gauge itself, which is why the bare pointer is enough.
        const auto rise = [gauge, additions] { gauge->runUpAnimation(additions, true); };
        gauge->runAction(Sequence::create({Delay::create(WEATHER_RISE_DELAY), Call::create(rise)}));
    }
    // The stored power changes now, with or without a gauge, and doesn't wait for the animation.
    thisRun::training().updateRainbowPower(additions, in.text(2), candidates);
    // Yields only if the branch above took a step to await; without a gauge nothing would ever
    // resume the script.
    return _weatherGauge ? lua::yield() : Result();
}

Result ProduceNovel::rewardRainbow(const Arguments& in) {
    TrainingRainbow* const rainbow = neededRainbow(in);
    if (!rainbow) return {};
    rainbow->suspendEvent = true;
    // A reward that is already pending is kept, and convert later overwrites just the one field
    // chosen. It also relies on the value existing.
    if (!_pendingReward) _pendingReward.emplace();
    showSpeakers(false);

    const master::ExperimentPoint& points = thisRun::condition().getExperiencePoint();
    BuilderNode* const panel = addLayout(this, "ccbi/parts/produce/specified/03/ProduceRewardRainbowPower.ccbi", Z_FRONT);
    panel->getVariableAs<ProduceExpInfo*>("exp")->setExp(&points);
    panel->getVariable("gauge")->addChild(ProduceRainbow::createGauge(true));
    // Takes all the drops out before the player chooses, so whatever doesn't fit under the maximum
    // is lost with them.
    const int drops = std::exchange(rainbow->power[TrainingRainbow::RAINBOW], 0);
    // One step is shared by all the buttons, since a single choice ends the wait.
    const auto done = awaitStep();
    for (size_t kind = 0; kind < std::size(REWARD_FIELDS); ++kind) {
        // With room for 20 more points and 50 drops, the gain is 20. As 20 is less than 50, the
        // confirmation also shows its comment on the cut.
        const int held = points.*parameter::POINT_FIELDS[kind], gain = std::min(drops, parameter::MAX_POINTS - held);
        const auto convert = [this, panel, kind, gain, done] {
            (*_pendingReward).*REWARD_FIELDS[kind] = float(gain);
            showSpeakers(true);
            done();
            panel->removeFromParent();
        };
        const auto close = whileAlive(panel, [panel, convert] {
            // Dropped before the closing animation, so that a tap during it can't open a second
            // confirmation and convert again.
            panel->resetHandlers();
            playTimeline(panel, "out", convert);
        });
        // The layout counts its buttons from 1, the field tables from 0.
        panel->setHandler(format("btn%zu", kind + 1).c_str(), [=] { askToConvertDrops(held, gain, gain < drops, close); });
    }
    return lua::yield();
}

}  // namespace talvek::parts

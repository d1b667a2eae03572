/*
 * Plays the end of a run as a chain of stages and then a row of popups. runAnimation needs
 * setCompletion first; the stages follow each other through animation callbacks, and onTap,
 * steered by _step, can cut some of them short. Once the result card is confirmed, showRewards
 * hands the rest to a OneByOne, where each step before the last passes its Done on or calls it to
 * let the next one start.
 */
#include "app/parts/produce/reward/ProduceCompleteRewardAnimation.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationItemBoxOpen.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/mission/PopupShortLoginBonus.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/reward/FinalRankAnimation.h"
#include "app/parts/produce/reward/PopupProduceFirstRankReward.h"
#include "app/parts/produce/reward/ProduceCompleteScoutTextBox.h"
#include "app/parts/reward/TellReward.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

using parameter::master::Rank;
using Self = ProduceCompleteRewardAnimation;

constexpr float STAMP_DELAY = 3;

struct RankLook {
    const char* stampSound;
    // Counted from `voice::Character::PRODUCE_SECOND`.
    int voice;
};
// From G.
constexpr RankLook LOOKS[] = {{"se_3006", 0}, {"se_3006", 0}, {"se_3006", 1}, {"se_3006", 1}, {"se_3007", 2},
                              {"se_3007", 2}, {"se_3008", 3}, {"se_3008", 4}, {"se_3008", 4}};

struct DrumRoll {
    const char* suffix;
    const char* sound;
};

// The better ranks keep the player guessing.
DrumRoll drawDrumRoll(Rank rank) {
    constexpr DrumRoll SMALL{"s", "se_3004"}, MEDIUM{"m", "se_3003"}, LARGE{"l", "se_3005"};
    if (rank < Rank::C) return {"", MEDIUM.sound};
    // Three entries to draw from. For S, MEDIUM stands in for LARGE and so fills two of the three,
    // while SS can still draw LARGE.
    const DrumRoll rolls[] = {SMALL, MEDIUM, rank == Rank::S ? MEDIUM : LARGE};
    return rolls[randomInt(0, 2)];
}

// Needs a rank from G to SS, which the clamp in runAnimation provides; G is entry 0.
const RankLook& lookOf(Rank rank) { return LOOKS[int(rank) - int(Rank::G)]; }

}  // namespace

bool ProduceCompleteRewardAnimation::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/ProduceCompleteRewardAnimation.ccbi")) return false;
    _popup = layout()->getVariableAs<PopupBattleCharacterInfo*>("_popup");
    // The card's button stays off until offerResultCard gives it a callback.
    _popup->getVariableAs<Control*>("_checkButton")->setEnabled(false);
    setHandler("_buttonTabScreen", [this] { onTap(); });
    blockTouchEvent();
    return true;
}

// --- The rank.

void ProduceCompleteRewardAnimation::runAnimation() {
    const auto* const character = _completion.character;
    if (!ASSERTED(character)) return choiceScene();
    _popup->setParameter(character, PopupBattleCharacterInfo::OWN);
    _speaker = character->master;
    const auto* const total = rules().findProduceTotalRank(character->rank);
    // A rank without a row counts as G, and the clamp keeps other values inside LOOKS.
    _rank = std::clamp(total ? total->rankInitialId : Rank::G, Rank::G, Rank::SS);
    const char* const letter = gui::util::getRankStringByRank(_rank);
    layout()->setSpriteTexture("_smallRank", "2d/animation/produce/Produce_finalrank_txt_%s.png", letter);
    layout()->setSpriteTexture("_largeRank", "2d/common/icon/produce_finalresult_stamp_%s.png",
                               gui::util::getRankLowerStringByRank(_rank));

    _step = Step::RANK;
    layout()->getVariable("_nodeRankAnim")->addChild(_rankAnimation = FinalRankAnimation::createFromCCB());
    // The roll is drawn once and kept in the callback, so that timeline and sound belong together:
    // LARGE ends the timeline's name in "l" and plays se_3005.
    _rankAnimation->startRankAnimation([this, letter, roll = drawDrumRoll(_rank)] {
        _step = Step::DRUM_ROLL;
        _rankAnimation->startDrumRollAnimation(format("FinalRank%s%s", letter, roll.suffix), _rank,
                                               [this] { runRankOutAnimation(); });
        playSound(roll.sound);
        scheduleOnce([this](float) { playSound(lookOf(_rank).stampSound); }, "stamp", STAMP_DELAY);
    });
}

// Skips or advances, depending on the stage. Stages not named here, such as RANK, PROGRESS and
// RESULT, ignore taps.
void ProduceCompleteRewardAnimation::onTap() {
    switch (_step) {
        case Step::DRUM_ROLL: return runRankOutAnimation();
        case Step::RANK_OUT: return showEvaluateProgress();
        case Step::COMMENT:
        case Step::ADVICE: return _textBox->finish();
        // A tap while the box still comes in makes finish() report a text that has not begun, and
        // start() types it afterwards. COMMENT_READ may thus be set too early, and isBusy() sends
        // taps to finish() until the comment really shows.
        case Step::COMMENT_READ: return _textBox->isBusy() ? _textBox->finish() : showAdvice();
        case Step::ADVICE_READ: return runCharacterResultAnimation();
        default: return;
    }
}

void ProduceCompleteRewardAnimation::runRankOutAnimation() {
    _step = Step::RANK_OUT;
    _rankAnimation->startOutAnimation([this] { showEvaluateProgress(); });
    call(_rankOutCallback);
}

// Comes from the end of the out animation and from a tap in RANK_OUT. The second call finds
// _progress set, or, for the top rank, which skips the progress, _textBox set, and does nothing.
void ProduceCompleteRewardAnimation::showEvaluateProgress() {
    if (_completion.isTopRank) return evaluateCharacter();
    if (_progress) return;
    _progress = make<ProduceNextRankProgress>();
    _progress->setBackGround(_completion.produceId);
    _progress->setCurrentRank(_rank);
    _progress->setCurrentRankRatioType(_completion.rankRatioType);
    layout()->getVariable("_nodeProgressParent")->addChild(_progress);
    _progress->startAnimation([this] { evaluateCharacter(); });
    _step = Step::PROGRESS;
}

void ProduceCompleteRewardAnimation::evaluateCharacter() {
    if (_textBox) return;
    addChild(_textBox = make<ProduceCompleteScoutTextBox>());
    _textBox->setComment(_rank, _completion.rankRatioType, _completion.isTopRank);
    _textBox->_textFinishedCallback = [this] { _step = Step::COMMENT_READ; };
    _textBox->runInAnimation([this] { _textBox->start(); });
    _step = Step::COMMENT;
}

void ProduceCompleteRewardAnimation::showAdvice() {
    // Set before the call: with no advice for this rank the callback runs inside runAdviceText,
    // and a later ADVICE would overwrite its ADVICE_READ.
    _step = Step::ADVICE;
    _textBox->runAdviceText([this] { _step = Step::ADVICE_READ; });
}

void ProduceCompleteRewardAnimation::runCharacterResultAnimation() {
    _step = Step::RESULT;
    _rankAnimation->setVisible(false);
    _textBox->setVisible(false);
    showMembers(layout(), false, {"_nodeProgressParent"});
    _popup->setVisible(true);
    // The card hides its own rank while the timeline runs; offerResultCard shows it when it hides
    // the two rank sprites.
    _popup->setRankVisible(false);
    playTimeline(layout(), "FinalResult", [this] { offerResultCard(); });
}

void ProduceCompleteRewardAnimation::offerResultCard() {
    showMembers(layout(), false, {"_buttonTabScreen", "_largeRank", "_smallRank"});
    _popup->setRankVisible(true);
    _popup->getVariableAs<Control*>("_checkButton")->setEnabled(true);
    _popup->_checkButtonCallback = [this](Control*, Control::EventType) {
        // The card would still hear the back key.
        _popup->setVisible(false);
        // This node stays in the scene to carry the rewards, so the steps that follow must not
        // rely on what hung in the layout, such as _popup.
        layout()->removeFromParent();
        showRewards();
    };
    // An offset of 0, as for G, means PRODUCE_SECOND itself.
    voice::play(voice::Character(int(voice::Character::PRODUCE_SECOND) + lookOf(_rank).voice), _speaker);
}

// --- The rewards.

void ProduceCompleteRewardAnimation::showRewards() {
    OneByOne* const steps = OneByOne::create(this);
    steps->add(this, &Self::showLoginBonus);
    // One step for each reward. Each step shows the front one and erases it, so two rewards make
    // two steps that show the first and then the second.
    for (size_t count = _completion.firstTimeRewards.size(); count > 0; --count)
        steps->add(this, &Self::showProduceRankFirstReward);
    steps->add(this, &Self::showFixedRewardPopup);
    // Both chest steps dereference rankReward, so they are only added when there is one.
    if (_completion.rankReward) steps->add(this, &Self::runOpenTresurreAniamtion, &Self::showTresureItemPopup);
    // choiceScene takes no Done and so has to come last.
    steps->add(this, &Self::showLevelUp, &Self::showStoryMission, &Self::openFollowPopup, &Self::choiceScene);
}

void ProduceCompleteRewardAnimation::showLoginBonus(const Done& done) {
    PopupShortLoginBonus::showAll(_completion.loginBonuses, Engine::getInstance()->runningScene(), done);
}

void ProduceCompleteRewardAnimation::showProduceRankFirstReward(const Done& done) {
    auto& rewards = _completion.firstTimeRewards;
    auto* const popup = make<PopupProduceFirstRankReward>();
    popup->setProduceId(rewards.front()->produceId);
    popup->setRewardGroupId(rewards.front()->rewardGroupId);
    popup->setRank(rewards.front()->rank);
    rewards.erase(rewards.begin());
    popup->setCloseCallback(done);
    popup->open();
}

void ProduceCompleteRewardAnimation::showFixedRewardPopup(const Done& done) {
    const auto& paid = _completion.fixedReward;
    // trainerPoint, boosters and event points do not count here: if none of these four is at least
    // 1, the panel is skipped. done is still called, as the row would stop otherwise.
    if (std::max({paid.firstEnergy, paid.coin, paid.strengthBall, paid.freeGem}) < 1) return done();
    auto* const panel = BattleResultFixedReward::create();
    panel->setup(paid.firstEnergy, paid.coin, paid.strengthBall, paid.freeGem, paid.trainerPoint, paid.boosters);
    if (_completion.eventPoint) panel->setPointEventParam(std::make_shared<parameter::user::PointEvent>(*_completion.eventPoint));
    panel->_tapCallback = done;
    panel->open(this, 0);
}

void ProduceCompleteRewardAnimation::runOpenTresurreAniamtion(const Done& done) {
    addChild(AnimationItemBoxOpen::create(_completion.rankReward.get(), done));
}

void ProduceCompleteRewardAnimation::showTresureItemPopup(const Done& done) {
    tellReward(*_completion.rankReward, BattleResultGetItem::DropType::Drop, done);
}

void ProduceCompleteRewardAnimation::showLevelUp(const Done& done) {
    tellLevelup(_completion.levelBefore, _completion.levelAfter, done);
}

void ProduceCompleteRewardAnimation::showStoryMission(const Done& done) { MissionHelper::openClearedStoryMissionPopup(done); }

void ProduceCompleteRewardAnimation::openFollowPopup(const Done& done) {
    // No partner and an id of 0 are treated alike. In both cases, and for a partner already
    // followed, the profile is skipped.
    const int64_t partner = _completion.partnerUserId.value_or(0);
    if (partner == 0 || player().findFollowUser(partner)) return done();
    PopupUtil::showProfile(partner, done);
}

// Reached from the last reward step, or straight from runAnimation when there is no character to
// present.
void ProduceCompleteRewardAnimation::choiceScene() {
    if (_finishCallback) return call(_finishCallback);
    auto* const ways = BattleResultFixedRewardNaviButton::create();
    ways->_produceId = _completion.produceId;
    addChild(ways);
    ways->runAnimation("in");
}

}  // namespace talvek::parts

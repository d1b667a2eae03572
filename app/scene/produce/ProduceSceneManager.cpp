/*
 * Drives a run from turn to turn as a chain of scene changes. A step typically settles its part of
 * the run's data, saves the phase and opens a story or the hub; a story's callback enters the next
 * step. A turn passes through interrupt scripts, first half, hub, chosen action, second half and
 * perhaps a match, then leads to another turn, the section's scores or the epilogue. The manager
 * keeps just the phase and two flags for announcements still owed. Whether a step applies its
 * script before or after saving decides what a resumed run has to repeat.
 */
#include "app/scene/produce/ProduceSceneManager.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/produce/ProduceTransitions.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"

namespace talvek::scene {

namespace master = parameter::master;
using parameter::user::SavePhase;
using namespace thisRun;

namespace {

constexpr auto AFTER_BATTLE_SCRIPT = "script/produce/main/common/400000009.lua";

Singleton<ProduceSceneManager> theManager;

// The story callbacks capture nothing and come back through here, so they don't depend on the
// scene that started them.
ProduceSceneManager& loop() { return *theManager.get(); }

void save(SavePhase phase) { localSave().save(phase); }

// Dereferences the current match unchecked, so it may be called only once a match has been found
// for this turn, which endSecondHalf() asks for before it enters the match steps.
const master::ProduceBattleTurn& match() { return *tournament().currentMatch->battleTurn; }

// Any result other than WIN counts as lost, both for the choice of script and for the end of the
// run.
bool hasWon() { return tournament().lastBattleResult.resultType == BattleResultType::WIN; }

ProduceNovelArgument* story(const std::string& path, std::function<void()> next) {
    auto* const argument = createArgument<ProduceNovelArgument>();
    argument->scriptPath = path;
    argument->finishCallback = std::move(next);
    return argument;
}

void play(ProduceNovelArgument* argument, int transition = Manager::FADE_BLACK) {
    Manager::getInstance()->changeScene("ProduceNovel", argument, transition);
}

void changeToHub(ProduceHomeArgument::Mode mode, int transition = Manager::FADE_BLACK) {
    auto* const argument = createArgument<ProduceHomeArgument>();
    argument->mode = mode;
    Manager::getInstance()->changeScene("ProduceHome", argument, transition);
}

// Applies the half's event before the caller looks at getScriptData(), which then tells whether
// there is anything to play.
void applyMustEvent(bool isFirstHalf) {
    script().applyMustEvent(isFirstHalf);
    if (rainbow()) parts::ProduceRainbow::showReservedWeatherEffect(parameter::TrainingRainbow::SUNNY);
}

// Hands over a result only if the current script is a trick and has one. A true trick shows the
// skill discount, any other the experience. The experience is passed as a pointer into the script
// data, so that data has to stay in place while the novel uses it.
void showTrickResult(ProduceNovelArgument& argument) {
    const auto* const current = script().getScriptData();
    const auto* const trick = script().getTrickResultData();
    if (!current || current->script->partType != master::ProduceScript::TRICK || !trick) return;
    if (trick->isTrueTrick)
        argument.discountSkillAnimation = trick->skillDiscountDetail;
    else
        argument.expAnimation = &trick->experience;
}

// The course's own, if it has one for the enemies' leader.
std::string findIntroductionPath() {
    // Needs a chosen leader. With produce id 1 and group 3 it looks for produce01/400193.lua and
    // falls back on common/400093.lua. A character the rules don't know gets group 0.
    const auto* const leader = characters().nextEnemyLeader;
    const auto* const character = rules().findCharacterById(leader->leaderCharacterId);
    const int groupId = character ? character->characterGroup->characterGroupId : 0;
    const std::string own = format("script/produce/main/produce%02d/400%d9%d.lua", leader->produceId, leader->produceId, groupId);
    return FileUtils::fileExists(own) ? own : format("script/produce/main/common/40009%d.lua", groupId);
}

}  // namespace

ProduceSceneManager* ProduceSceneManager::getInstance() { return theManager.get(); }

void ProduceSceneManager::resume() {
    // An earlier run may have been left with an announcement owed.
    _isSectionStarted = _isTurnChanged = true;
    // With both flags set, a resumed step starts without announcing a section or turn. Only None,
    // through startSection(), makes both owed again.
    switch (localSave()._savePhase) {
        case SavePhase::None: return startSection();
        case SavePhase::PreFirstHalf: return changePreFirstHarfPhase();
        case SavePhase::FirstHalf: return changeFirstHarfPhase(true);
        case SavePhase::BeforeAction: return changeToHub(ProduceHomeArgument::TURN);
        case SavePhase::AfterTraining: return changeAfterTraining();
        case SavePhase::Injury: return changeInjuryScene();
        case SavePhase::Rest: return changeRestScene();
        case SavePhase::Refresh: return changeSceneRefresh(true);
        case SavePhase::SpecialTraining: return changeSpecialTrainingScene(nullptr);
        case SavePhase::SecondHalf: return changeSecondHarfPhase(true);
        case SavePhase::BeforeChoiceBattleDifficulty: return changeBeforeChoiceBattleDifficulty();
        case SavePhase::AfterChoiceBattleDifficulty: return changeAfterChoiceBattleDifficulty();
        case SavePhase::BeforeBattleHome: return changeBeforeBattleHome();
        // A match that was left halfway is not started again: it is recorded as left, and the run
        // goes on with what follows a match.
        case SavePhase::Battle: tournament().recordLeftBattle(); return changeAfterBattleCommonPhase();
        case SavePhase::AfterBattleCommon: return changeAfterBattleCommonPhase();
        case SavePhase::AfterBattleUnique: return changeAfterBattleUniquePhase();
        case SavePhase::SectionClear: return changeSceneSectionClear(true);
        // True means the first epilogue script here, not a resumed step, so the epilogue is made
        // ready anew.
        case SavePhase::Epilogue: return changeEpilogue(true);
        case SavePhase::Complete: return completeProduce();
    }
}

// --- Up to the hub

int ProduceSceneManager::takeTransition(bool showsTurn) {
    // The section's announcement wins over the turn's and is used up by the first scene that asks.
    // The turn's flag is left to the callers.
    if (!std::exchange(_isSectionStarted, true)) return Manager::SECTION_START;
    return showsTurn ? Manager::CHANGE_TURN : Manager::FADE_BLACK;
}

void ProduceSceneManager::startSection() {
    // Goes before readyTurn(), which may change the scene at once and ask for the transition.
    _isSectionStarted = false;
    readyTurn();
}

void ProduceSceneManager::readyTurn() {
    _isTurnChanged = false;
    whole().readyTurn();
    changePreFirstHarfPhase();
}

void ProduceSceneManager::changePreFirstHarfPhase() {
    // Comes back here after each interrupt script and moves on to the first half once no path is
    // left.
    const std::string path = script().getInterruptScriptPath();
    if (path.empty()) return changeFirstHarfPhase(false);
    save(SavePhase::PreFirstHalf);
    // The exchange runs even when the section's start is shown instead, so the first interrupt
    // script uses up both announcements and the scenes after it just fade.
    play(story(path, [] { loop().changePreFirstHarfPhase(); }), takeTransition(!std::exchange(_isTurnChanged, true)));
}

void ProduceSceneManager::changeFirstHarfPhase(bool isResumed) {
    _phase = FIRST_HALF;
    // A resumed run was saved after its event had been applied. Applying it again could change the
    // run twice.
    if (!isResumed) applyMustEvent(true);
    // Without an event the hub is the turn's first scene, and false lets it make the announcement
    // that is still owed.
    if (!script().getScriptData()) return changeBeforeActionPhase(false);
    save(SavePhase::FirstHalf);
    play(story(script().getCurrentEventScriptPath(), [] { loop().changeBeforeActionPhase(true); }),
         isResumed ? Manager::FADE_BLACK : takeTransition(!_isTurnChanged));
}

void ProduceSceneManager::changeBeforeActionPhase(bool isAfterScript) {
    _phase = ACTION;
    whole().readyAction();
    save(SavePhase::BeforeAction);
    whole().trackEnterHome();
    // After a script the turn has been announced already, so the hub only fades in, unless a
    // section's start is still owed.
    changeToHub(ProduceHomeArgument::TURN, takeTransition(!isAfterScript && !_isTurnChanged));
}

// --- After the action

void ProduceSceneManager::playThenSecondHalf(int transition) {
    play(story(script().getCurrentEventScriptPath(), [] { loop().changeSecondHarfPhase(false); }), transition);
}

void ProduceSceneManager::changeAfterTraining() {
    _phase = AFTER_ACTION;
    save(SavePhase::AfterTraining);
    // Called again after each script until none applies. One training can therefore lead to
    // several stories before the second half.
    if (!script().applyAfterTrainingScript()) return changeSecondHarfPhase(false);
    auto* const argument = story(script().getCurrentEventScriptPath(), [] { loop().changeAfterTraining(); });
    showTrickResult(*argument);
    play(argument);
}

void ProduceSceneManager::changeInjuryScene() {
    // Saved before the script is applied, so a resumed injury applies it again. The refresh does
    // it the other way round and skips that when resumed.
    save(SavePhase::Injury);
    whole().trackInjury();
    script().applyInjuryScript();
    playThenSecondHalf(Manager::PRODUCE_INJURY);
}

void ProduceSceneManager::changeRestScene() {
    _phase = AFTER_ACTION;
    script().applyRestScript();
    play(story(script().getCurrentEventScriptPath(), [] {
        const auto* const tutorial = TutorialManager::getInstance();
        // In the tutorial the second half is not entered from here: the controller finishes its
        // step and starts the next one.
        if (!tutorial->isEqual(TutorialManager::PRODUCE)) return loop().changeSecondHarfPhase(false);
        tutorial->getProduceTutorialController()->finish();
        tutorial->getProduceTutorialController()->start();
    }));
}

void ProduceSceneManager::changeSceneRefresh(bool isResumed) {
    _phase = AFTER_ACTION;
    if (!isResumed) script().applyRefreshScript(progress().turn);
    save(SavePhase::Refresh);
    whole().trackRefresh();
    playThenSecondHalf(Manager::FADE_BLACK);
}

void ProduceSceneManager::changeSpecialTrainingScene(const parameter::user::AcquaintanceCharacter* teacher) {
    // With a teacher the script is applied first and then saved. When resumed there is none, and
    // the script restored with the run is played as it is.
    if (teacher) {
        script().applySpecialTrainingScript(teacher->getCharacterId());
        save(SavePhase::SpecialTraining);
        whole().trackMasterEvent();
    }
    _phase = AFTER_ACTION;
    playThenSecondHalf(Manager::FADE_BLACK);
}

void ProduceSceneManager::changeSecondHarfPhase(bool isResumed) {
    _phase = SECOND_HALF;
    if (!isResumed) applyMustEvent(false);
    // Without an event there is no scene and nothing to save, so the turn goes straight on to the
    // check for a match.
    if (!script().getScriptData()) return endSecondHalf();
    save(SavePhase::SecondHalf);
    play(story(script().getCurrentEventScriptPath(), [] { loop().endSecondHalf(); }));
}

void ProduceSceneManager::endSecondHalf() { tournament().checkMatch() ? changeBeforeChoiceBattleDifficulty() : endTurn(); }

// On the last turn of a section the scores come first. The section's start is owed from then on.
void ProduceSceneManager::endTurn() { progress().isSectionLastTurn() ? changeSceneSectionClear(false) : readyTurn(); }

// --- A match

void ProduceSceneManager::changeBeforeChoiceBattleDifficulty() {
    save(SavePhase::BeforeChoiceBattleDifficulty);
    _phase = BEFORE_MATCH;
    play(story(script().findBeforeBattleScriptPath(match().beforeBattleScriptId),
               [] { loop().changeAfterChoiceBattleDifficulty(); }));
}

void ProduceSceneManager::changeAfterChoiceBattleDifficulty() {
    // The announcement may have failed before it offered anybody.
    const auto* const leader = characters().nextEnemyLeader;
    // A leader left from an earlier match may be of another battle type, so both are checked. When
    // resumed after the choice the leader fits, and the enemies aren't drawn again.
    if (!leader || leader->battleType != match().battleType) {
        const auto offers = parameter::ProduceEvents::offerEnemies();
        const auto first = std::find_if(offers.begin(), offers.end(), [](const auto& offer) { return offer.party.first; });
        // If no offer has a leading enemy the match is dropped and the turn ends, since the steps
        // below need a leader.
        if (!ASSERTED(first != offers.end())) return endTurn();
        parameter::ProduceEvents::chooseEnemies(*first);
    }
    save(SavePhase::AfterChoiceBattleDifficulty);
    if (tournament().seedFlag) return playSeededMatch();
    // The introduction has the announcement's title.
    script().findBeforeBattleScriptPath(match().beforeBattleScriptId);
    play(story(findIntroductionPath(), [] { loop().changeBeforeBattleHome(); }));
}

void ProduceSceneManager::playSeededMatch() {
    // No battle scene is entered: the result is made up front, and the story stands in for the
    // match.
    tournament().makeLastBattleResult();
    play(story(script().findBeforeBattleScriptPath(match().beforeBattleScriptId), [] {
        // Cleared only once the story has ended. A run left during it is saved before this point
        // and plays the seeded match again.
        tournament().seedFlag = false;
        const bool isOver = progress().isShinraBattleTurn() || (progress().isLastTurn() && !tournament().shinraBattle);
        isOver ? loop().changeEpilogue(true) : loop().endTurn();
    }));
}

void ProduceSceneManager::changeBeforeBattleHome() {
    save(SavePhase::BeforeBattleHome);
    changeToHub(ProduceHomeArgument::BEFORE_MATCH);
}

void ProduceSceneManager::changeAfterBattleCommonPhase() {
    _phase = AFTER_MATCH;
    save(SavePhase::AfterBattleCommon);
    play(story(AFTER_BATTLE_SCRIPT, [] { loop().changeAfterBattleUniquePhase(); }));
}

void ProduceSceneManager::changeAfterBattleUniquePhase() {
    _phase = AFTER_MATCH;
    // The path is looked up from the result of the last battle, which must be recorded by now,
    // also for a match that was left.
    const std::string path = hasWon() ? script().findBattleWinScriptPath(match().winningBattleScriptId)
                                      : script().findBattleLoseScriptPath(match().losingBattleScriptId);
    save(SavePhase::AfterBattleUnique);
    play(story(path, [] { loop().endMatch(); }));
}

void ProduceSceneManager::endMatch() {
    // Winning on the last turn earns one more turn if there is a shinraBattle. This has to be
    // checked first, as the next line would end the run.
    if (progress().isLastTurn() && hasWon() && tournament().shinraBattle) return readyTurn();
    const bool isOver = progress().isLastTurn() || progress().isShinraBattleTurn();
    // A loss on an important turn ends the run early, while a win on the same turn goes on to
    // endTurn().
    if (isOver || (!hasWon() && progress().isImportantBattleTurn())) return changeEpilogue(true);
    endTurn();
}

// --- The ends

void ProduceSceneManager::changeSceneSectionClear(bool isResumed) {
    const auto showScores = [] { Manager::getInstance()->changeScene("ProduceSectionClear"); };
    if (isResumed) return showScores();
    // The section is closed before saving, and the resumed path returns above, so its effects are
    // applied once.
    condition().endSection(progress().getSectionId());
    save(SavePhase::SectionClear);
    _isSectionStarted = false;
    announceSectionClear(showScores);
}

void ProduceSceneManager::changeEpilogue(bool isFirst) {
    save(SavePhase::Epilogue);
    if (isFirst) script().readyEpilogueScript();
    // Plays one epilogue script after another, each callback passing false so that they aren't
    // made ready again. When none is left the section is closed like any other.
    if (!script().applyEpilogueScript()) return changeSceneSectionClear(false);
    play(story(script().getCurrentEventScriptPath(), [] { loop().changeEpilogue(false); }));
}

void ProduceSceneManager::completeProduce() { changeToHub(ProduceHomeArgument::COMPLETION); }

}  // namespace talvek::scene

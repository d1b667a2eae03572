/*
 * Plays a whole produce run without a screen, with a seeded player making the choices. play()
 * hands a Step to take(), which runs one SavePhase and returns the next Step, or nothing when
 * onSave breaks the run off inside save(); play() then carries on from the phase in localSave() as
 * a resumed step. Stories are Lua files that playStory() runs as coroutines, and the commands they
 * call, registered by addCommands(), act on the shared run state. start() seeds the generators and
 * sets up the run before play(). Script mistakes are collected in errors and do not stop the run.
 */
#include "tests/app/parameter/produce/RunPlayer.h"

#include <algorithm>
#include <lua.hpp>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ProduceEvents.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"

using namespace talvek;
using namespace talvek::parameter;
using namespace talvek::thisRun;

namespace {

// The first is a cap on phases, so that a run that goes round in circles ends with play()
// returning false; the second bounds the ids tried in the constructor, 0 to 99.
constexpr int MAX_STEPS = 20000, MAX_BACKGROUND_ID = 100;
// The deck is one borrowed partner plus up to five companions. The party of four counts the main
// character, so fight() selects only three others.
constexpr int DECK_SIZE = 6, PARTY_SIZE = 4;
// Points that make the main character a match for one level of the enemies.
constexpr int POINTS_PER_ENEMY_LEVEL = 30;

// What only shows something does nothing here. Any other name is a mistake.
constexpr auto PRELUDE = R"(
for name in ([[title narrate speak setSpeaker setOtherSpeaker setBg setCharacter animateCharacter startAnimation emotion
    outTextBox idle showKegareScore hideKegareScore setReleasedLimitTrainingFlag setAppearMonsterFlag
    showWeatherScore runRewardAnimation]]):gmatch("%a+") do
    _G[name] = function() end
end
for name in ("L R fadeIn normalA sadA angryA surprisedA smileA relaxA"):gmatch("%a+") do _G[name] = 0 end
-- These only pick a story's words, or give too little to matter here.
for name in ([[getFitnessValue getPlayerTeamDeadCount lastBattleDifficulty getEnemyLeaderCharacterId training getRouteId
    aboveEvaluationCharacterIdList isMainCharacterGroupId isCharacterInParty hasEventCharacterGroup mainCharacterElement
    getProdcueId hasSpecialSkill enabledSpecialSkillLevelup worthSpecialSkillDiscount isMaxSkillDiscountLevel
    addTargetEvaluation addCharacterBonus]]):gmatch("%a+") do
    _G[name] = function() return 1 end
end
function getSpecialSkillSuccessRate(rate) return rate end
fin, advance, thirdMatch, extraMatch, difficultyHard = 0, 1, 3, 7, 3
n, fire, water, wind, earth = 1, 1, 2, 3, 4
function choice(...) coroutine.yield(select("#", ...)) end
setmetatable(_G, {__index = function(_, name) error("no such name: " .. name, 2) end})
)";

// Needs a current match, so call it only from the phases around a battle.
const master::ProduceBattleTurn& match() { return *tournament().currentMatch->battleTurn; }
bool hasWon() { return tournament().lastBattleResult.resultType == BattleResultType::WIN; }

// The type that a command's body returns picks the overload, so a story sees either a number or a
// boolean. Both return 1, the count of results Lua expects from a C function.
int push(lua_State* lua, int number) { return lua_pushinteger(lua, number), 1; }
int push(lua_State* lua, bool truth) { return lua_pushboolean(lua, truth), 1; }

}  // namespace

// The prelude has to run last: it makes reading an unknown global an error, and it needs the
// string library opened here. Names defined before it stay readable.
RunPlayer::RunPlayer() : _lua(luaL_newstate()) {
    luaL_openlibs(_lua);
    addCommands();
    for (int id = 0; id < MAX_BACKGROUND_ID; ++id) {
        const auto* const background = rules().findNovelBackBackground(id);
        // Each background name becomes a Lua global holding its id, so stories can pass the name
        // as an argument.
        if (background) push(_lua, id), lua_setglobal(_lua, background->novelBgName.c_str());
    }
    if (luaL_dostring(_lua, PRELUDE)) errors.insert(lua_tostring(_lua, -1));
}

// The closures in the Lua state point into _commands, which is still alive while this body runs.
RunPlayer::~RunPlayer() { lua_close(_lua); }

// Gives the player each character that can be a main character or belongs to a MASTER group. Those
// already owned are left as they are, so a second call adds nothing.
void RunPlayer::ownEverybody() {
    for (const master::Character& character : rules().getCharacters()) {
        auto owned = user::ProduceCharacter::create(character.characterId);
        if (!owned->produceMainCharacter && character.characterGroup->roleType != master::CharacterGroup::RoleType::MASTER)
            continue;
        owned->level = owned->getMaxLevel();
        // Spreads the awakening counts over 0 to 5 by id, so that different strengths occur: id
        // 1534 gives 15 % 6 = 3.
        owned->awakenCount = character.characterId / 100 % 6;
        if (!player().findProduceCharacter(character.characterId)) player().addProduceCharacter(std::move(owned));
    }
}

// Gives an index from 0 to count - 1, so count must be at least 1. It draws from _mind alone,
// which keeps the player's choices from shifting the game's own random sequence.
int RunPlayer::pick(int count) { return randomInt(0, count - 1, _mind); }

// Seeds three separate generators from one number: seed 7 gives 7 for the game, 1000007 for the
// player and 2000007 for the enemies. This must happen before the first pick(), or a run could not
// be repeated from its seed.
void RunPlayer::prepare(unsigned seed, Style style) {
    _style = style;
    _mind.seed(seed + 1000000);
    randomGenerator().seed(seed);
    user::ProduceTournament::enemyGenerator().seed(seed + 2000000);
}

void RunPlayer::start(const ProduceParty& party, const VariantMap& answer, unsigned seed, Style style) {
    prepare(seed, style);
    bookProduceStart(party, answer);
}

// Builds a random deck from what the player owns. The order of the pick() calls is part of what a
// seed means, so adding or moving one changes the runs of existing seeds.
void RunPlayer::start(int produceId, unsigned seed, Style style) {
    prepare(seed, style);
    whole().clear();

    const auto playable = player().getPlayableCharacterList();
    const user::ProduceCharacter* const main = playable[pick(int(playable.size()))];
    characters().setMainCharacterBase(main);
    const auto& owned = player().produceCharacters;
    for (int slot = 0; slot < DECK_SIZE; ++slot) {
        const user::ProduceCharacter& member = *owned[pick(int(owned.size()))];
        const master::CharacterGroup* const group = member.master->characterGroup;
        // A member that shares a group with the main character or with someone already in the deck
        // is skipped and not drawn again. The deck can thus be smaller than six, and has no
        // partner if slot 0 is skipped.
        if (group == main->master->characterGroup || characters().hasEventCharacterGroup(group->characterGroupId)) continue;
        if (slot > 0) {
            characters().addCompanion(&member);
            continue;
        }
        // The partner is a copy, so marking it as someone else's does not change the owned
        // character.
        auto borrowed = std::make_shared<user::ProduceCharacter>(member);
        // The cast comes before the shift because shifting a 32-bit int by 40 is undefined. The
        // result, 1099511627776, lies outside the 32-bit range.
        borrowed->userId = int64_t(1) << 40;
        borrowed->ownerType = user::ProduceCharacter::SUPPORTER;
        characters().addPartner(borrowed);
    }
    whole().produceStartSetup(produceId, 1);
}

// --- The turn loop.

bool RunPlayer::play(SavePhase resumeAt) {
    // Starting at any phase but None counts as resuming, so work already contained in the save is
    // not done twice.
    Step step{resumeAt, resumeAt != SavePhase::None};
    for (int i = 0; i < MAX_STEPS && progress().turn <= ProduceProgress::EXTRA_BATTLE_TURN; ++i) {
        const Next next = take(step);
        if (next && step.phase == SavePhase::Complete) return true;
        // An empty result means the step was broken off at a save, so the loop goes on from the
        // saved phase as a resumed step.
        step = next.value_or(Step{localSave()._savePhase, true});
    }
    return false;
}

// The phase is written before onSave runs, so the hook sees it and a resume starts there. When
// onSave returns true this returns false, and callers must then leave at once without changing
// more state.
bool RunPlayer::save(SavePhase phase) {
    localSave()._savePhase = phase;
    return !onSave || !onSave();
}

RunPlayer::Next RunPlayer::playThen(SavePhase phase, const std::string& path, Step next) {
    // The path may refer to a string inside the script state, which the save hook or the end of
    // the story could change, so a copy is kept.
    const std::string kept = path;
    return save(phase) && playStory(kept) ? Next(next) : std::nullopt;
}

// readyTurn() changes the run, so this is to be called once per turn. Nothing is saved here; the
// next phase that saves covers it.
RunPlayer::Step RunPlayer::newTurn() {
    whole().readyTurn();
    return {SavePhase::PreFirstHalf};
}

// On the last turn of a section the new turn is left to SectionClear, which first closes the
// section.
RunPlayer::Step RunPlayer::endOfTurn() { return progress().isSectionLastTurn() ? Step{SavePhase::SectionClear} : newTurn(); }

// Runs one phase. A fresh step changes the state and then saves; a resumed one finds that change
// in the save and skips it. BeforeAction shows the pattern: readyAction() runs only when fresh,
// while act() runs both ways.
RunPlayer::Next RunPlayer::take(Step step) {
    const SavePhase phase = step.phase;
    // The path is read when this is called, so a script applied just before it in the same case is
    // the one that plays.
    const auto playCurrent = [&](SavePhase next) { return playThen(phase, script().getCurrentEventScriptPath(), {next}); };
    switch (phase) {
        case SavePhase::None: return step.isResumed || save(phase) ? Next(newTurn()) : std::nullopt;
        case SavePhase::PreFirstHalf: {
            const std::string path = script().getInterruptScriptPath();
            // Returns to the same phase after a story, so several interrupting stories play one
            // after another until no path is left.
            return path.empty() ? Step{SavePhase::FirstHalf} : playThen(phase, path, {phase});
        }
        case SavePhase::FirstHalf:
        case SavePhase::SecondHalf: return playHalf(step);
        case SavePhase::BeforeAction:
            if (!step.isResumed) whole().readyAction();
            return step.isResumed || save(phase) ? act() : std::nullopt;
        case SavePhase::AfterTraining:
            if (!save(phase)) return std::nullopt;
            // The phase repeats itself until no after-training script applies, then moves to the
            // second half.
            if (!script().applyAfterTrainingScript()) return Step{SavePhase::SecondHalf};
            return playStory(std::string(script().getCurrentEventScriptPath())) ? Next(step) : std::nullopt;
        // Injury and Rest apply their script here, even when resumed. Refresh and SpecialTraining
        // had theirs applied in act(), so for them only the playing is left.
        case SavePhase::Injury: script().applyInjuryScript(); return playCurrent(SavePhase::SecondHalf);
        case SavePhase::Rest: script().applyRestScript(); return playCurrent(SavePhase::SecondHalf);
        case SavePhase::Refresh:
        case SavePhase::SpecialTraining: return playCurrent(SavePhase::SecondHalf);
        case SavePhase::BeforeChoiceBattleDifficulty:
            return playThen(phase, script().findBeforeBattleScriptPath(match().beforeBattleScriptId),
                            {SavePhase::AfterChoiceBattleDifficulty});
        case SavePhase::AfterChoiceBattleDifficulty: return meetEnemies();
        case SavePhase::BeforeBattleHome: return save(phase) ? Next({SavePhase::Battle}) : std::nullopt;
        case SavePhase::Battle:
            if (!step.isResumed && !save(phase)) return std::nullopt;
            // The save comes before the fight, so a run resumed in this phase was broken off
            // during battle. It is recorded as left and not fought again, which keeps a reload
            // from giving a second chance.
            step.isResumed ? tournament().recordLeftBattle() : fight();
            return Step{SavePhase::AfterBattleCommon};
        case SavePhase::AfterBattleCommon:
            return playThen(phase, "script/produce/main/common/400000009.lua", {SavePhase::AfterBattleUnique});
        case SavePhase::AfterBattleUnique: return afterMatch();
        case SavePhase::SectionClear:
            // endSection() runs before the save, so the saved state includes it and a resumed step
            // must not repeat it.
            if (!step.isResumed) condition().endSection(progress().getSectionId());
            if (!step.isResumed && !save(phase)) return std::nullopt;
            if (progress().turn >= ProduceProgress::LAST_TURN || (progress().isImportantBattleTurn() && !hasWon()))
                return Step{SavePhase::Complete};
            return newTurn();
        case SavePhase::Epilogue:
            if (!save(phase)) return std::nullopt;
            // The callers enter this phase with isResumed set on purpose, to have the epilogue
            // made ready. After each story the phase returns as a fresh step, so it is not made
            // ready again until a real resume.
            if (step.isResumed) script().readyEpilogueScript();
            if (!script().applyEpilogueScript()) return Step{SavePhase::SectionClear};
            return playStory(std::string(script().getCurrentEventScriptPath())) ? Next({phase}) : std::nullopt;
        case SavePhase::Complete: return save(phase) ? Next(step) : std::nullopt;
    }
    return std::nullopt;
}

// The event of this half is chosen only on a fresh step; a resumed one replays the script data
// from the save. Without script data there is no story and no save. The first half leads to the
// action, the second to a match or the end of the turn.
RunPlayer::Next RunPlayer::playHalf(Step step) {
    const bool isFirst = step.phase == SavePhase::FirstHalf;
    if (!step.isResumed) script().applyMustEvent(isFirst);
    if (script().getScriptData() && !playThen(step.phase, script().getCurrentEventScriptPath(), step)) return std::nullopt;
    if (isFirst) return Step{SavePhase::BeforeAction};
    return tournament().checkMatch() ? Step{SavePhase::BeforeChoiceBattleDifficulty} : endOfTurn();
}

RunPlayer::Next RunPlayer::meetEnemies() {
    if (!save(SavePhase::AfterChoiceBattleDifficulty)) return std::nullopt;
    const std::string announcement = script().findBeforeBattleScriptPath(match().beforeBattleScriptId);
    // With a seed there is no fight: a result is made up, the announcement plays, and the turn
    // ends or the epilogue follows.
    if (tournament().seedFlag) {
        tournament().makeLastBattleResult();
        if (!playStory(announcement)) return std::nullopt;
        // Cleared only after the story, which can ask for it through hasSeed. Breaking off during
        // the story also leaves the flag set, so this branch is taken again.
        tournament().seedFlag = false;
        const bool isOver = progress().isShinraBattleTurn() || (progress().isLastTurn() && !tournament().shinraBattle);
        return isOver ? Step{SavePhase::Epilogue, true} : endOfTurn();
    }
    const master::ProduceEnemyLeaderCharacter* const leader = characters().nextEnemyLeader;
    // The leader's id without its last two digits selects the story: 1234 gives 12 and the file
    // 4000912.lua. Without a leader it is 400090.lua.
    const int groupId = leader ? leader->leaderCharacterId / 100 : 0;
    return playStory(format("script/produce/main/common/40009%d.lua", groupId)) ? Next({SavePhase::BeforeBattleHome})
                                                                                : std::nullopt;
}

RunPlayer::Next RunPlayer::afterMatch() {
    const std::string path = hasWon() ? script().findBattleWinScriptPath(match().winningBattleScriptId)
                                      : script().findBattleLoseScriptPath(match().losingBattleScriptId);
    // The story has to play before the checks below, because its setShinraBattleFlag command can
    // decide whether the run goes on. The empty Step is not used.
    if (!playThen(SavePhase::AfterBattleUnique, path, {})) return std::nullopt;
    // Must stay ahead of the next check, which would send a win on LAST_TURN to the epilogue
    // although one more battle is due.
    if (progress().isLastTurn() && hasWon() && tournament().shinraBattle) return newTurn();
    if (progress().turn >= ProduceProgress::LAST_TURN || (progress().isImportantBattleTurn() && !hasWon()))
        return Step{SavePhase::Epilogue, true};
    return endOfTurn();
}

// --- The player.

const user::Menu& RunPlayer::pickMenu() {
    const auto& menus = training().menus;
    if (_style == RANDOM) return menus[pick(int(menus.size()))];
    if (_style == ADVISED) return *std::find_if(menus.begin(), menus.end(), [](const auto& menu) { return menu.isRecommended; });
    // Rates a menu for the style that is neither RANDOM nor ADVISED. Experience 30, injury 5
    // percent, two event trainees and one active weather give 30 - 10 + 8 + 3 = 31. On a tie the
    // first menu wins.
    const auto worth = [](const user::Menu& menu) {
        int points = sumOf(menu.experience) - 2 * menu.injuryPercentage;
        for (const auto* trainee : menu.trainees) points += trainee->eventCharacterFlg ? 4 : 0;
        // The list is keyed by the menu's address, so worth() must get the elements of menus
        // themselves by reference, not copies.
        if (training().rainbow) points += 3 * int(training().rainbow->addValueList[&menu].activeWeathers.size());
        return points;
    };
    return *std::max_element(menus.begin(), menus.end(), [&](const auto& a, const auto& b) { return worth(a) < worth(b); });
}

// Decides and carries out the action of a turn. On a resume it runs again from the top, so the
// weather event saves its outcome before anything else is decided.
RunPlayer::Next RunPlayer::act() {
    enum Action { TRAIN, REST, WALK, LEARN };
    TrainingRainbow* const rainbow = training().rainbow.get();
    if (rainbow && !rainbow->finished && rainbow->canPerformEvent() && rainbow->turn <= TrainingRainbow::LAST_BRIDGE_TURN) {
        rainbow->applyEvent();
        // The powers are recalculated after the event, before pickMenu() weighs the menus by them.
        training().calculateRainbowPowerAll();
        if (!save(SavePhase::BeforeAction)) return std::nullopt;
    }
    const LimitTrainingCondition* const gauge = training().limitTrainingCondition.get();
    // One chance in four. pick() stands last so that it draws only when the gauge can be used;
    // moving it would change the runs of existing seeds.
    if (gauge && !gauge->isFull() && gauge->isAvailable() && pick(4) == 0) training().setActiveLimitTrainingFlag(true);

    // For RANDOM, pick(8) - 4 runs from -4 to 3 and negatives become 0, so training has 5 chances
    // in 8 and the other three actions 1 each. The other styles rest below fitness 50 and train
    // from 50 on.
    const int action = _style == RANDOM ? std::max(0, pick(8) - 4) : condition().fitness < 50 ? REST : TRAIN;
    const auto masters = characters().getMasterList();
    const auto teacher = std::find_if(masters.begin(), masters.end(), [](const auto* one) { return one->masterFlag; });
    // Resting is possible even when a storm is coming, which rules out walking and learning.
    // Learning also needs a master in the deck whose masterFlag is set.
    const bool isPossible = action == REST || (!progress().isCommingStorm() && (action == WALK || teacher != masters.end()));
    // An action that is not possible falls back to training, and a due limit training overrides
    // even a rest.
    if (action == TRAIN || !isPossible || training().isLimitTrainingDue())
        return Step{whole().chooseTraining(pickMenu()).isInjury ? SavePhase::Injury : SavePhase::AfterTraining};

    training().updateLimitTrainingCondition(nullptr);
    if (action == REST) condition().setSleepEffect();
    if (action == WALK) script().applyRefreshScript(progress().turn);
    // The iterator is valid here, because LEARN without a teacher has already turned into training
    // and the local list is still alive.
    if (action == LEARN) script().applySpecialTrainingScript((*teacher)->getCharacterId());
    return Step{action == REST ? SavePhase::Rest : action == WALK ? SavePhase::Refresh : SavePhase::SpecialTraining};
}

// Replaces the real battle with a weighted draw. The party holds only the companions, while the
// recorded ids also have the main character in front.
void RunPlayer::fight() {
    characters().party.clear();
    for (const auto* member : characters().selectBattleCharacterIds(PARTY_SIZE - 1))
        characters().party.push_back(member->getCharacterId());
    std::vector<int32_t> ids = characters().party;
    ids.insert(ids.begin(), characters().getMainCharacterParam()->characterId);
    const auto* const leader = characters().nextEnemyLeader;
    const int level = leader ? rules().findProduceEnemyConfigByProduceEnemyLeaderCharacter(leader)->enemyLevel : 1;
    // At level 10 the base is 300 and the luck factor runs from 50 to 149 percent, so the score
    // needed lies between 150 and 447. A score of 300 wins in 51 of 100 draws. Multiplying before
    // dividing keeps the fraction.
    const bool isWon = condition().getTotalScore() >= level * POINTS_PER_ENEMY_LEVEL * (50 + pick(100)) / 100;
    tournament().recordBattle(isWon ? BattleResultType::WIN : BattleResultType::LOSE, ids,
                              std::min(int(ids.size()), 1 + pick(3)));
}

// --- Stories.

// Each file is compiled once.
bool RunPlayer::pushStory(lua_State* thread, const std::string& path) {
    // The Lua registry serves as the cache, with the path as key. A hit leaves the function on the
    // stack, ready to be resumed.
    if (lua_getfield(thread, LUA_REGISTRYINDEX, path.c_str()) == LUA_TFUNCTION) return true;
    lua_pop(thread, 1);
    // A missing file becomes a chunk that raises an error, so it is reported like any other script
    // error.
    const std::string source = FileUtils::fileExists(path) ? FileUtils::readText(path) : "error('no such file')";
    // On failure the message stays on the thread's stack, where playStory() picks it up.
    if (luaL_loadbuffer(thread, source.data(), source.size(), ("@" + path).c_str()) != LUA_OK) return false;
    // Storing pops one copy, so a second is needed for the caller to run.
    lua_pushvalue(thread, -1);
    lua_setfield(thread, LUA_REGISTRYINDEX, path.c_str());
    return true;
}

// Runs a story to its end, stopping at each choice() to supply an answer. It returns false only
// when a save broke it off; a Lua error is recorded and the story still counts as played.
bool RunPlayer::playStory(const std::string& path) {
    const SavePhase phase = localSave()._savePhase;
    // The random values are drawn once and saved before the story reads any, so that a resumed
    // story meets the same numbers.
    if (script()._randomValues.empty()) {
        script().generateRandomValues();
        if (!save(phase)) return false;
    }
    playedPaths.insert(path);
    _reward.reset();
    _deleteAfterPlay = false;
    _randomIndex = 0;
    // Drops the thread of the previous story; the new one stays on this stack, which keeps Lua
    // from collecting it while it runs.
    lua_settop(_lua, 0);
    lua_State* const thread = lua_newthread(_lua);
    int status = pushStory(thread, path) ? lua_resume(thread, nullptr, 0) : LUA_ERRSYNTAX;
    for (size_t made = 0; status == LUA_YIELD; ++made) {
        // Choices already in the log are replayed in order and only those beyond it are drawn.
        // With two logged, the first two yields reuse them and the third picks and saves a new
        // one.
        if (made == script()._choicesLogIds.size()) {
            script()._choicesLogIds.push_back(pick(int(lua_tointeger(thread, -1))));
            if (!save(phase)) return false;
        }
        // The log counts from 0 and stories from 1: of three options, a logged 2 is answered as 3.
        _choice = script()._choicesLogIds[made] + 1;
        lua_settop(thread, 0);
        status = lua_resume(thread, nullptr, 0);
    }
    if (status != LUA_OK) errors.insert(lua_tostring(thread, -1));
    // The reward waits until the story is over, so one broken off at a choice has not paid out
    // yet. It must also precede finishScript(), while the script data still names the character.
    if (_reward) {
        const auto* const story = script().getScriptData();
        ProduceEvents::giveReward(
            *_reward, story && story->character ? std::vector{story->character->getCharacterId()} : std::vector<int>());
    }
    script().finishScript(_deleteAfterPlay);
    return true;
}

// Fills _commands through three helpers and then publishes them to Lua. effect() returns nothing
// to the story, answer() returns one value, and weather() is an effect that needs an active
// rainbow and records an error without one.
void RunPlayer::addCommands() {
    const auto effect = [this](const char* name, std::function<void(lua_State*)> body) {
        _commands[name] = [body](lua_State* lua) { return body(lua), 0; };
    };
    const auto answer = [this](const char* name, auto body) {
        _commands[name] = [body](lua_State* lua) { return push(lua, body()); };
    };
    const auto weather = [&](const char* name, void (*body)(TrainingRainbow&, lua_State*)) {
        // Captures by value because the command outlives this helper's parameters.
        effect(name, [=](lua_State* lua) {
            if (training().rainbow) return body(*training().rainbow, lua);
            errors.insert(std::string(name) + " without weather");
        });
    };

    effect("reward", [this](lua_State* lua) {
        // The config is copied and only remembered here. A later call in the same story replaces
        // it.
        if (const auto* config = script().getCurrentScriptConfig(lua_tointeger(lua, 1)))
            _reward = *config;
        else
            errors.insert("no such reward in " + script().getCurrentEventScriptPath());
    });
    // Zero only marks the script for deletion when the story ends, while other values advance it
    // at once.
    effect("statusChange",
           [this](lua_State* lua) { lua_tointeger(lua, 1) == 0 ? void(_deleteAfterPlay = true) : script().advanceScriptData(); });
    effect("cancelFightingSpirit", [](lua_State*) { condition().cancelFightingSpirit(); });
    effect("setMasterFlag", [](lua_State* lua) { ProduceEvents::setMasterFlag(lua_toboolean(lua, 1)); });
    effect("setShinraBattleFlag", [](lua_State* lua) { tournament().shinraBattle = lua_toboolean(lua, 1); });
    effect("addSpartaValue", [](lua_State* lua) { training().addLimitConditionValue(lua_tointeger(lua, 1)); });
    effect("levelupRandomTraining",
           [](lua_State* lua) { training().levelupRandomTrainingMenu(lua_tointeger(lua, 1), lua_tointeger(lua, 2)); });
    effect("levelupTraining", [](lua_State*) { training().levelupTrainingMenu(1, 1); });
    effect("levelupAllTraining", [](lua_State*) { training().levelupAllTrainingMenu(); });
    effect("draftResultAnim", [](lua_State*) { whole().getDraftResult(); });
    effect("matchExp", [](lua_State*) {
        ProduceMatchResultEffect result;
        whole().adjustBattleEffect(&result);
    });
    effect("selectBattleDifficulty", [this](lua_State*) {
        const auto offers = ProduceEvents::offerEnemies();
        for (const auto& offer : offers)
            if (!offer.party.first) return void(errors.insert("nobody leads the enemies"));
        // RANDOM takes one of the first three offers. The other styles prefer a seeded offer and
        // otherwise take the first.
        const auto seeded = std::find_if(offers.begin(), offers.end(), [](const auto& offer) { return offer.isSeeded; });
        ProduceEvents::chooseEnemies(_style == RANDOM ? offers[pick(3)] : seeded != offers.end() ? *seeded : offers.front());
    });
    effect("activateRainbowWeather", [](lua_State*) {
        // A second activation keeps the existing weather, so the power already gathered is not
        // lost.
        if (training().rainbow) return;
        training().setRainbow(std::make_unique<TrainingRainbow>());
        training().rainbow->released = true;
    });
    weather("activateRainbowPointConverter",
            [](TrainingRainbow& rainbow, lua_State*) { rainbow.releasePointConverter = TrainingRainbow::THROWN; });
    weather("finishRainbowWeather", [](TrainingRainbow& rainbow, lua_State*) { rainbow.finish(); });
    weather("addWeatherValue", [](TrainingRainbow& rainbow, lua_State* lua) {
        const auto additions = ProduceEvents::getWeatherAdditions(rainbow, lua_tointeger(lua, 1));
        rainbow.addPower(additions, luaL_checkstring(lua, 2), rainbow.getWeatherCandidate(additions));
    });
    weather("rewardRainbow", [](TrainingRainbow& rainbow, lua_State*) {
        rainbow.suspendEvent = true;
        // The exchange empties the store as it pays out: a power of 12 gives 12 points, and a
        // second call gives 0.
        condition().addExperimentPoint(
            master::ExperimentPoint{0, 0, 0, std::exchange(rainbow.power[TrainingRainbow::RAINBOW], 0)});
    });

    answer("getChoiceResult", [this] { return _choice; });
    // Wraps round when a story asks for more numbers than there are: with 10 values, the eleventh
    // call gives the first again.
    answer("random", [this] { return script()._randomValues[_randomIndex++ % script()._randomValues.size()]; });
    // Turned into a number for the story, because in Lua 0 counts as true and differs from false.
    answer("injure", [] { return int(ProduceEvents::injure().isCritical); });
    answer("sleep", [] { return ProduceEvents::sleep().type; });
    // Reading also clears the value, so a second call gives 0.
    answer("getLevelupTraining", [] { return std::exchange(script()._levelupScript, 0); });
    answer("matchResult", [] { return int(ProduceEvents::getMatchResult()); });
    answer("draftResult", [] { return whole().getDraftResult().no; });
    answer("hasSeed", [] { return tournament().seedFlag; });
    answer("hasShinraBattle", [] { return tournament().shinraBattle; });
    answer("getProdcueBattleType",
           [] { return characters().nextEnemyLeader ? int(characters().nextEnemyLeader->battleType) : 0; });
    answer("getNextProdcueBattleType", [] { return int(tournament().getNextMatchBattleType()); });
    answer("masterCooltimeEventType", [] { return int(ProduceEvents::pullMasterEventType()); });
    answer("isTrick", [] { return script().getTrickResultData() && script().getTrickResultData()->isTrueTrick; });
    answer("inspectionResult", [] { return ProduceEvents::inspect().grade; });
    answer("stormTrainingResult", ProduceEvents::drawStormTrainingResult);
    answer("getBeatKegareCount", ProduceEvents::takeBeatenMonsterCount);
    // Unlike the weather() commands, asking without a rainbow is no error and gives 0.
    answer("getRainbowTurn", [] { return training().rainbow ? training().rainbow->turn : 0; });
    answer("getRainbowDrops", [] { return training().rainbow ? training().rainbow->power[TrainingRainbow::RAINBOW] : 0; });
    answer("getTargetEvaluation", [] {
        const auto* const story = script().getScriptData();
        return story && story->character ? story->character->evaluation : 0;
    });

    // One plain C function serves all commands, finding its own through the pointer kept as an
    // upvalue. The entries must therefore stay in place while the Lua state lives, and commands
    // added after this loop would not be visible to stories.
    for (auto& [name, command] : _commands) {
        lua_pushlightuserdata(_lua, &command);
        const auto call = [](lua_State* lua) {
            return (*static_cast<decltype(_commands)::mapped_type*>(lua_touserdata(lua, lua_upvalueindex(1))))(lua);
        };
        lua_pushcclosure(_lua, call, 1);
        lua_setglobal(_lua, name.c_str());
    }
}

/*
 * Sorts a run's stories into queues by what starts them, then picks the one to play at each point
 * of a turn. The queuing methods filter table rows and pass them on as entries; the apply methods
 * search a queue or draw from it and normally end in select, which sets the current entry and its
 * path together. finishScript closes the story and may take it out of its queue. The current story
 * and those due after a training are raw pointers to list nodes, so they must be dropped before a
 * node is erased. _themeEventId has to be set before queuing, because checkEvent filters rows by
 * it.
 */
#include "app/parameter/produce/ProduceScript.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ThisRun.h"
#include "engine/file/FileUtils.h"

namespace talvek::parameter::user {

using namespace thisRun;

namespace {

using Kind = master::ProduceScript;
using Queue = ProduceScript::Queue;

constexpr int32_t STORM_SCRIPT_ID = 400118005, FIRST_MONSTER_SCRIPT_ID = 400217002, RAINBOW_SCRIPT_ID = 400302004;
// Chances in percent for a half of a turn.
constexpr int STORM_EVENT_CHANCE = 80, COURSE_EVENT_CHANCE = 30;
// A float, because the bonus is added to it before the sum is cut to a whole number.
constexpr float CHARACTER_EVENT_CHANCE = 50;
// Together with COURSE_EVENT_CHANCE this makes 100, so at the cap the two bands fill the whole
// percentage and no room is left for a draw without a story.
constexpr int MAX_CHARACTER_EVENT_CHANCE = 70;
constexpr int RANDOM_VALUE_COUNT = 5;

bool contains(const std::vector<int32_t>& ids, int32_t id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

int32_t kindOfHalf(bool isFirstHalf) { return isFirstHalf ? Kind::FIRST_HALF : Kind::SECOND_HALF; }

// The pointer leads into the list itself. As std::list does not move its nodes, it stays valid
// while other entries come and go, until this one is erased.
template <class Test>
ScriptData* first(Queue& queue, Test test) {
    const auto found = std::find_if(queue.begin(), queue.end(), test);
    return found != queue.end() ? &*found : nullptr;
}

ScriptData* firstOfId(Queue& queue, int32_t scriptId) {
    return first(queue, [=](const ScriptData& entry) { return entry.script->scriptId == scriptId; });
}

// A null owner finds nothing. Without that test it would match the entries that have no owner,
// those of the course and of the main character.
ScriptData* firstOf(Queue& queue, const AcquaintanceCharacter* owner, int32_t kind) {
    return first(queue,
                 [=](const ScriptData& entry) { return owner && entry.character == owner && entry.script->partType == kind; });
}

// Appends in the order of the queues and, within each, of its entries. The pointers are good only
// as long as the entries stay queued.
template <class Test>
void collect(std::vector<const ScriptData*>& found, std::initializer_list<const Queue*> queues, Test test) {
    for (const Queue* queue : queues)
        for (const ScriptData& entry : *queue)
            if (test(entry)) found.push_back(&entry);
}

// One of those that pass the test, by their rates; null when there is none.
template <class Test>
ScriptData* drawByRate(Queue& queue, Test test) {
    int total = 0;
    // The test runs here and again while choosing, so it must give the same answer for an entry
    // both times; otherwise the total would not fit the second pass.
    for (const ScriptData& entry : queue)
        if (test(entry)) total += entry.script->rate;
    if (total <= 0) return nullptr;
    // Each passing entry takes its rate off the drawn number, and the one that brings it to 0 or
    // below wins. With rates 3, 5 and 2 the total is 10; a 4 becomes 1 after the first entry and
    // -4 after the second, which is chosen. An entry with rate 0 cannot win, as the number is
    // still at least 1 when its turn comes.
    int left = randomInt(1, total);
    return first(queue, [&](const ScriptData& entry) { return test(entry) && (left -= entry.script->rate) <= 0; });
}

// The script must not be null. The step starts at 1 because setScriptPath may put it into the file
// name.
ScriptData plainEntry(const master::ProduceScript* script) {
    ScriptData entry;
    entry.script = script;
    entry.configs = rules().getProduceScriptConfigPtrList(script->scriptId);
    entry.step = 1;
    return entry;
}

// Serves the rows of the course and those of characters alike, which share these fields. The
// caller has to make sure that the row has a script.
template <class Row>
ScriptData placedEntry(const Row& row, AcquaintanceCharacter* owner) {
    ScriptData entry = plainEntry(row.script);
    entry.character = owner;
    entry.produceId = row.produceId;
    entry.sectionGroupId = row.sectionGroupId;
    entry.routeId = row.routeId;
    return entry;
}

// The discounts of the skills that it teaches become of use.
void noteSkills(ScriptData& entry) {
    // Any of the three skills of a reward may be null. One ultimate skill among all the rewards is
    // enough to set the flag, and nothing here takes it back.
    for (const master::ProduceScriptConfig* config : entry.configs)
        for (const master::Skill* skill : {config->attackSkill.skill, config->defenseSkill.skill, config->supportSkill.skill})
            if (skill && skill->skillRarityType == master::SkillRarityType::ULTIMATE) entry.offersSpecialSkill = true;
    characters().setCanGetSkillDiscountListByScriptConfig(entry.configs);
}

ScriptData characterEntry(const master::ProduceCharacterScript& row, AcquaintanceCharacter* owner) {
    ScriptData entry = placedEntry(row, owner);
    entry.eventId = row.eventId;
    entry.isCharacterScript = true;
    noteSkills(entry);
    return entry;
}

// Without the rows that name no story.
std::vector<const master::ProduceCharacterScript*> characterRows(int32_t characterId, bool asMain) {
    auto rows = rules().findProduceCharacterScriptListByFlag(characterId, asMain);
    // The callers dereference the script of each row without a check of their own and rely on this
    // filter.
    const auto isBroken = [](const master::ProduceCharacterScript* row) {
        const master::ProduceCharacterScript& data = *row;
        return !ASSERTED(data.script);
    };
    rows.erase(std::remove_if(rows.begin(), rows.end(), isBroken), rows.end());
    return rows;
}

// The row's own character counts as present without being looked up, and a story with no listed
// cast passes at once. For the groups 3 and 8 in a row of character 3, only 8 is looked up. The
// answer depends on who is known to characters() at the time of queuing, so the companions have to
// be there first.
bool isWholeCastThere(const master::ProduceCharacterScript& row) {
    const auto& groupIds = row.script->combinationCharacterGroupIds;
    return std::all_of(groupIds.begin(), groupIds.end(), [&](int32_t groupId) {
        return groupId == row.characterId || characters().hasEventCharacterGroup(groupId);
    });
}

// Everybody's farewells first, the main character's own last.
int epilogueOrder(const ScriptData& entry) {
    // Gives 0 to a story common to all courses, 1 to a companion's, 2 to one of a particular
    // course and 3 to the main character's.
    if (entry.isCharacterScript) return entry.character ? 1 : 3;
    return entry.produceId == 0 ? 0 : 2;
}

}  // namespace

// --- Queuing.

Queue* ProduceScript::queueOf(const master::ProduceScript& script) {
    switch (script.partType) {
        case Kind::FIRST_HALF:
        case Kind::SECOND_HALF:
        // A story whose first and last turn agree, say 12 and 12, is looked up on that turn; one
        // that runs from 5 to 20 takes part in the random draw.
        case Kind::THIRD_SLOT: return script.startTurn == script.endTurn ? &_fixedTurnScripts : &_randomScripts;
        case Kind::BEFORE_BATTLE: return &_beforeBattleScripts;
        case Kind::REFRESH: return &_refreshScripts;
        case Kind::SPECIAL_TRAINING: return &_masterScripts;
        case Kind::TRICK:
        case Kind::CHARACTER:
        case Kind::SPECIAL_TAG: return &_characterScripts;
        case Kind::SECTION: return &_sectionEventScripts;
        case Kind::EPILOGUE: return &_epilogueScripts;
        case Kind::BATTLE_WON: return &_battleWinScripts;
        case Kind::BATTLE_LOST: return &_battleLoseScripts;
        default: return nullptr;
    }
}

void ProduceScript::enqueue(ScriptData entry, std::initializer_list<int32_t> partTypes) {
    const int32_t kind = entry.script->partType;
    // The caller's list decides which kinds it may bring in; a row of another kind is dropped
    // without notice.
    if (std::find(partTypes.begin(), partTypes.end(), kind) == partTypes.end()) return;
    // Injury and rest have one slot each, so a later row replaces an earlier one instead of
    // queuing behind it.
    if (kind == Kind::INJURY)
        _injuryScript = std::move(entry);
    else if (kind == Kind::REST)
        _restScript = std::move(entry);
    else if (Queue* queue = queueOf(*entry.script))
        queue->push_back(std::move(entry));
}

void ProduceScript::queueMainScripts(int32_t produceId, int32_t routeId, std::initializer_list<int32_t> partTypes) {
    const int32_t mainGroupId = characters().getMainCharacterParam()->characterGroup->characterGroupId;
    for (const master::ProduceMainScript* row : rules().findProduceMainScriptPtrList(produceId, routeId)) {
        // Rows are left out for good here: those that exclude the main character's group and those
        // of a theme event other than the running one. Nothing tests them again at play time.
        if (!ASSERTED(row->script) || !checkPrayable(row->script, mainGroupId) || !checkEvent(row->eventId)) continue;
        ScriptData entry = placedEntry(*row, nullptr);
        entry.eventId = row->eventId;
        entry.characterId = row->characterId;
        noteSkills(entry);
        enqueue(std::move(entry), partTypes);
    }
}

// Produce and route 0 stand for the rows shared by all courses. Injury and rest stories are
// accepted only from here.
void ProduceScript::setCommonMainScript() {
    queueMainScripts(0, 0,
                     {Kind::FIRST_HALF, Kind::SECOND_HALF, Kind::THIRD_SLOT, Kind::BEFORE_BATTLE, Kind::INJURY, Kind::REST,
                      Kind::REFRESH, Kind::EPILOGUE, Kind::BATTLE_WON, Kind::BATTLE_LOST});
}

void ProduceScript::setSectionMainStoryScript(int32_t produceId, int32_t routeId) {
    queueMainScripts(produceId, routeId,
                     {Kind::FIRST_HALF, Kind::SECOND_HALF, Kind::THIRD_SLOT, Kind::BEFORE_BATTLE, Kind::REFRESH, Kind::CHARACTER,
                      Kind::EPILOGUE, Kind::BATTLE_WON, Kind::BATTLE_LOST});
}

// Section meetings and special trainings are not accepted for the main character. Their queues
// therefore hold only entries with an owner, which applyRandomEvent, applySpecialTrainingScript
// and remove dereference without a check.
void ProduceScript::setSectionMainCharacterScript(int32_t characterId) {
    for (const master::ProduceCharacterScript* row : characterRows(characterId, true))
        if (row->script->isFullfilledRarity(characters().mainProduceCharacter->rarityType) && checkEvent(row->eventId))
            enqueue(characterEntry(*row, nullptr),
                    {Kind::FIRST_HALF, Kind::SECOND_HALF, Kind::THIRD_SLOT, Kind::CHARACTER, Kind::EPILOGUE});
}

void ProduceScript::setSectionEventCharacterScript(AcquaintanceCharacter* companion) {
    for (const master::ProduceCharacterScript* row : characterRows(companion->getCharacterId(), false)) {
        const master::ProduceScript& script = *row->script;
        if (!script.isFullfilledRarity(companion->character->rarityType) || !checkEvent(row->eventId)) continue;
        // A story for several characters may turn up in the rows of more than one companion. A
        // second copy in the random queue would count its rate twice in the draw, so the companion
        // who is queued first keeps it.
        if (firstOfId(_randomScripts, script.scriptId) || !isWholeCastThere(*row)) continue;
        ScriptData entry = characterEntry(*row, companion);
        entry.isMasterScript = script.partType == Kind::CHARACTER && dynamic_cast<Master*>(companion);
        // The course introduces its own characters itself.
        if (script.partType == Kind::SECTION && companion->isUniqueMobCharacterGroup()) continue;
        enqueue(std::move(entry), {Kind::FIRST_HALF, Kind::SECOND_HALF, Kind::SPECIAL_TRAINING, Kind::TRICK, Kind::CHARACTER,
                                   Kind::SPECIAL_TAG, Kind::SECTION, Kind::EPILOGUE});
    }
}

// These entries have an owner but leave isCharacterScript unset, since they do not go through
// characterEntry. The draw and the listings further down tell them from a companion's stories by
// that.
void ProduceScript::setJudgeScript(AcquaintanceCharacter* judge) {
    for (const master::ProduceCharacterScript* row : characterRows(judge->getCharacterId(), false))
        enqueue(placedEntry(*row, judge), {Kind::FIRST_HALF, Kind::SECOND_HALF, Kind::THIRD_SLOT, Kind::CHARACTER});
}

void ProduceScript::setTutorialScriptData(int32_t scriptId) {
    const master::ProduceScript* const script = rules().findProduceScript(scriptId);
    if (!ASSERTED(script)) return;
    // The reference and the pointer handed to select outlive this call, because the entry now
    // lives in the list.
    ScriptData& entry = _randomScripts.emplace_back(plainEntry(script));
    entry.produceId = entry.sectionGroupId = entry.routeId = 1;
    noteSkills(entry);
    select(&entry);
}

// --- A half of a turn.

std::string ProduceScript::getInterruptScriptPath() {
    // Cleared before the test for an empty list, so that the call which finds nothing more also
    // ends the last path's time as the running one.
    _runningInterruptPath.clear();
    if (_interruptScriptPaths.empty()) return "";
    _runningInterruptPath = _interruptScriptPaths.front();
    _interruptScriptPaths.erase(_interruptScriptPaths.begin());
    return _runningInterruptPath;
}

// Tells whether the candidate should replace the best one so far. One without an owner never does,
// so among those the first in the queue stays. An ordinary story needs a strictly higher
// evaluation than the best one's owner: 40 against 40 keeps the earlier entry.
bool ProduceScript::goesBefore(const ScriptData& candidate, const ScriptData& best) const {
    if (!candidate.character) return false;
    if (!isThemeEventScript(candidate)) return !best.character || best.character->evaluation < candidate.character->evaluation;
    // A theme event's story with an owner beats any story of the course. Against another
    // character's story the larger cast wins, 3 over 2, and a coin decides between equals, so the
    // same queue can give different results.
    if (!best.isCharacterScript) return true;
    const size_t cast = candidate.script->combinationCharacterGroupIds.size();
    const size_t bestCast = best.script->combinationCharacterGroupIds.size();
    return cast != bestCast ? cast > bestCast : randomInt() % 2 == 1;
}

ScriptData* ProduceScript::findFixedTurnScript(bool isFirstHalf) {
    const ProduceProgress& progress = thisRun::progress();
    ScriptData* best = nullptr;
    for (ScriptData& entry : _fixedTurnScripts) {
        if (entry.script->startTurn != progress.turn || entry.script->partType != kindOfHalf(isFirstHalf)) continue;
        // Route 0 fits any route. An owner who is not yet close enough, or a master who has not
        // taken the pupil, is skipped here but stays queued.
        if ((entry.routeId != 0 && entry.routeId != progress.routeId) || !fulfillCharacterCondtion(&entry)) continue;
        if (!best || goesBefore(entry, *best)) best = &entry;
    }
    return best;
}

void ProduceScript::readyShinraScript() {
    _shinraScript = {};
    _shinraScript.script = rules().findProduceScript(SHINRA_SCRIPT_ID);
    _shinraScript.configs = rules().getProduceScriptConfigPtrList(SHINRA_SCRIPT_ID);
}

void ProduceScript::applyMustEvent(bool isFirstHalf) {
    // Finding nothing also matters: select then clears the current story, which the tests below
    // and the assertion in applyRandomEvent rely on.
    select(findFixedTurnScript(isFirstHalf));
    if (_shinraScriptTurn != 0 && _shinraScriptTurn == progress().turn) {
        if (_currentScript) {
            // A story fixed to this turn goes first and pushes the announcement on by one turn,
            // from 12 to 13 for instance. The other half of turn 12 then no longer matches.
            ++_shinraScriptTurn;
        } else {
            // Reset before playing, so that the announcement is not made again in the second half
            // of the same turn.
            _shinraScriptTurn = 0;
            readyShinraScript();
            select(&_shinraScript);
        }
    }
    if (!_currentScript) applyRandomEvent(isFirstHalf);
}

void ProduceScript::applyRandomEvent(bool isFirstHalf) {
    (void)ASSERTED(!_currentScript);
    const auto isOfHalf = [=](const ScriptData& entry) { return entry.character->getCharacterParam()->isAM() == isFirstHalf; };
    // A first meeting that suits this half comes before any draw and is certain, storm or not.
    // Owners are never null in this queue.
    if (ScriptData* meeting = first(_sectionEventScripts, isOfHalf)) return select(meeting);
    if (getCampState() != IN_STORM) return drawUsualEvent(isFirstHalf);
    if (drawPercent() > STORM_EVENT_CHANCE) return;
    // In a storm only the flagged stories of the camp take part. Neither the half nor the range of
    // turns is asked here, unlike in drawUsualEvent.
    if (ScriptData* drawn = drawByRate(_randomScripts, [](const ScriptData& entry) { return entry.script->trainingCampFlag; }))
        select(drawn);
}

void ProduceScript::drawUsualEvent(bool isFirstHalf) {
    ProduceTraining& training = thisRun::training();
    const float bonus = ProduceCalculator::getEffectValue(master::LogicType::EVENT_RATE, characters().mainCharacterBonusList);
    const float sunshine = training.rainbow ? training.rainbow->getWeatherEffectValue(TrainingRainbow::SUNNY) : 0;
    // The sum of base and bonus is cut to a whole number first, then the sunshine is added, and
    // the cap comes last. A bonus of 12.5 and a sunshine of 10 give 62 + 10 = 72, which becomes
    // 70.
    const int chance = std::min(int(CHARACTER_EVENT_CHANCE + bonus) + std::max(0, int(sunshine)), MAX_CHARACTER_EVENT_CHANCE);
    const int draw = drawPercent();
    // One draw decides both whether a story comes and from whom. At a chance of 50, up to 50 means
    // a character's story, 51 to 80 one of the course, and anything above ends without a story.
    if (draw > chance + COURSE_EVENT_CHANCE) return;

    const bool mayBeOfCamp = getCampState() == UNDER_RAINBOW;
    ScriptData* const drawn = drawByRate(_randomScripts, [&](const ScriptData& entry) {
        const master::ProduceScript& script = *entry.script;
        if (script.partType != kindOfHalf(isFirstHalf) || !checkTurn(&script)) return false;
        if (script.trainingCampFlag && !mayBeOfCamp) return false;
        if (draw > chance) return !entry.isCharacterScript;
        // A companion's story also needs enough evaluation. Without an owner, only the main
        // character's own pass, which are marked as character stories.
        return entry.character ? entry.character->evaluation >= script.evaluationValue : entry.isCharacterScript;
    });
    // Leaves before the weather effect is used, so a draw that finds no fitting story does not use
    // it.
    if (!drawn) return;
    select(drawn);
    training.useWeatherEffect(TrainingRainbow::SUNNY);
}

// --- After a training.

void ProduceScript::setLevelupScript(int32_t trainingId) {
    _levelupScript = trainingId;
    _afterTraining.note(AfterTraining::LEVEL_UP);
}

void ProduceScript::setMasterEvent(const AcquaintanceCharacter* teacher) {
    ScriptData* const entry = firstOf(_characterScripts, teacher, Kind::CHARACTER);
    // A story already noted is kept; a later call in the same training does not replace it.
    if (entry && !_afterTraining.isDue(AfterTraining::MASTER)) _afterTraining.note(AfterTraining::MASTER, entry);
}

void ProduceScript::setSpecialTagEvent(const AcquaintanceCharacter* companion) {
    ScriptData* const entry = firstOf(_characterScripts, companion, Kind::SPECIAL_TAG);
    if (entry && !_afterTraining.isDue(AfterTraining::SPECIAL_TAG)) _afterTraining.note(AfterTraining::SPECIAL_TAG, entry);
}

void ProduceScript::setTrickEventScript(std::unique_ptr<TrickParameter> trick) {
    ScriptData* const entry =
        firstOf(_characterScripts, characters().findCharacterByCharacterId(trick->eventCharacterId), Kind::TRICK);
    // A trick without a queued story is discarded whole. The result is stored only together with a
    // note, so applyTrickEvent can count on finding it.
    if (!entry) return;
    _trickResult = std::move(trick);
    _afterTraining.note(AfterTraining::TRICK, entry);
}

void ProduceScript::setCharacterCoolTimeScript(const std::vector<AcquaintanceCharacter*>& trainees) {
    for (const AcquaintanceCharacter* trainee : trainees) {
        const auto isAboutTrainee = [=](const ScriptData& entry) { return entry.characterId == trainee->getCharacterId(); };
        // Looks for stories of the course, which name the trainee in characterId; an owner is not
        // needed. Only the first entry about each trainee is tested for its turn, and the first
        // trainee with a fitting one ends the search.
        ScriptData* const entry = first(_characterScripts, isAboutTrainee);
        if (entry && checkTurn(entry->script)) return _afterTraining.note(AfterTraining::COOL_TIME, entry);
    }
}

bool ProduceScript::applyAfterTrainingScript() {
    // A step whose story is not queued leaves nothing current, and the loop goes on to the next
    // one due. If a story is current on entry, the loop is skipped and nothing is taken from the
    // list.
    while (!_currentScript) {
        const auto due = _afterTraining.takeNext();
        if (!due) return false;
        switch (due->story) {
            case AfterTraining::STORM: applyStormScript(); break;
            case AfterTraining::FIRST_MONSTER: applyBeatMonsterFirstTimeScript(); break;
            case AfterTraining::RAINBOW: applyRainbowScript(); break;
            // Returns directly, because the level-up story has a path but no entry. _currentScript
            // stays null, so the loop would otherwise run on and could replace the path with the
            // next story's.
            case AfterTraining::LEVEL_UP: applyLevelupScript(); return true;
            case AfterTraining::SPECIAL_TAG: applySpecialTagEvent(due->entry); break;
            case AfterTraining::TRICK: applyTrickEvent(due->entry); break;
            case AfterTraining::MASTER: applyMasterEvent(due->entry); break;
            case AfterTraining::COOL_TIME: applyCharacterCoolTime(due->entry); break;
            case AfterTraining::JUDGE: applyJudgeScript(); break;
        }
    }
    return true;
}

// Unlike select, this leaves the path untouched when there is nothing to play.
void ProduceScript::selectIfQueued(ScriptData* entry) {
    if (entry) select(entry);
}

void ProduceScript::applyStormScript() { selectIfQueued(firstOfId(_characterScripts, STORM_SCRIPT_ID)); }
void ProduceScript::applyBeatMonsterFirstTimeScript() { selectIfQueued(firstOfId(_characterScripts, FIRST_MONSTER_SCRIPT_ID)); }
void ProduceScript::applyRainbowScript() { selectIfQueued(firstOfId(_characterScripts, RAINBOW_SCRIPT_ID)); }
void ProduceScript::applyLevelupScript() { setCurrentScript(nullptr, LEVELUP_SCRIPT_PATH); }
void ProduceScript::applySpecialTagEvent(ScriptData* entry) { select(entry); }

void ProduceScript::applyTrickEvent(ScriptData* entry) {
    _isTrickPlayed = true;
    select(entry);
    condition().addExperimentPoint(_trickResult->experience);
}

void ProduceScript::applyMasterEvent(ScriptData* entry) { select(entry); }
void ProduceScript::applyCharacterCoolTime(ScriptData* entry) { select(entry); }

void ProduceScript::applyJudgeScript() { selectIfQueued(firstOf(_characterScripts, characters().getJudge(), Kind::CHARACTER)); }

// --- Other points.

void ProduceScript::applyInjuryScript() { select(&_injuryScript); }

void ProduceScript::applyRestScript() { select(&_restScript); }

void ProduceScript::applyRefreshScript(int32_t turn) {
    ScriptData* ofTurn = nullptr;
    std::vector<ScriptData*> ofAnyTurn;
    for (ScriptData& entry : _refreshScripts) {
        if (entry.script->startTurn != entry.script->endTurn)
            ofAnyTurn.push_back(&entry);
        else if (entry.script->startTurn == turn)
            ofTurn = &entry;
    }
    // A story fixed to this turn wins over the others, the last such entry if there are several.
    // The test for an empty list keeps drawIndex from being asked for an index among none; the
    // null then clears the current story.
    select(ofTurn || ofAnyTurn.empty() ? ofTurn : ofAnyTurn[drawIndex(ofAnyTurn.size())]);
}

void ProduceScript::applySpecialTrainingScript(int32_t characterId) {
    select(drawByRate(_masterScripts, [=](const ScriptData& entry) { return entry.character->getCharacterId() == characterId; }));
}

std::string ProduceScript::selectBattleScript(Queue& queue, int32_t scriptId) {
    select(firstOfId(queue, scriptId));
    return _currentScript ? _currentScript->script->scriptPath : "";
}

std::string ProduceScript::findBeforeBattleScriptPath(int32_t scriptId) {
    return selectBattleScript(_beforeBattleScripts, scriptId);
}

std::string ProduceScript::findBattleWinScriptPath(int32_t scriptId) { return selectBattleScript(_battleWinScripts, scriptId); }

std::string ProduceScript::findBattleLoseScriptPath(int32_t scriptId) { return selectBattleScript(_battleLoseScripts, scriptId); }

void ProduceScript::readyEpilogueScript() {
    // The current one may be among those that go.
    _currentScript = nullptr;
    const bool isLastSection = progress().getSectionId() == ProduceCondition::SECTION_COUNT;
    _epilogueScripts.remove_if([=](const ScriptData& entry) { return !isLastSection || !fulfillCharacterCondtion(&entry); });
    // The sort of std::list is stable, so stories of equal rank keep the order in which they were
    // queued.
    _epilogueScripts.sort([](const ScriptData& a, const ScriptData& b) { return epilogueOrder(a) < epilogueOrder(b); });
}

bool ProduceScript::applyEpilogueScript() {
    if (_epilogueScripts.empty()) return false;
    select(&_epilogueScripts.front());
    return true;
}

// --- The current story.

const master::ProduceScriptConfig* ProduceScript::getCurrentScriptConfig(int32_t internalId) const {
    // Also the case during a level-up story, which plays without an entry and so has no rewards to
    // look up.
    if (!_currentScript) return nullptr;
    for (const master::ProduceScriptConfig* config : _currentScript->configs)
        if (config->internalId == internalId) return config;
    return nullptr;
}

void ProduceScript::select(ScriptData* entry) {
    // An injury or rest slot that was never filled has an entry but no script, and is treated like
    // null.
    if (entry && entry->script)
        setCurrentScript(entry, nullptr);
    else
        setCurrentScript(nullptr, "");
}

void ProduceScript::setCurrentScript(ScriptData* entry, const char* path) {
    // Has to be set before the path, since setScriptPath reads the step of the current entry.
    _currentScript = entry;
    if (entry) {
        const int32_t id = entry->script->scriptId;
        // Noted when the story is chosen, not when it ends, and each id only once. Stories without
        // a character row are not noted.
        if (!contains(_playedCharacterScriptIds, id) && rules().findProduceCharacterScriptByScriptId(id))
            _playedCharacterScriptIds.push_back(id);
    }
    if (path || entry) setScriptPath(path ? path : entry->script->scriptPath);
}

void ProduceScript::setScriptPath(const std::string& path) {
    _scriptPath = path;
    const size_t ending = _scriptPath.find(".lua");
    if (_currentScript && ending != std::string::npos && !FileUtils::fileExists(_scriptPath))
        _scriptPath.insert(ending, "_" + std::to_string(_currentScript->step));
}

void ProduceScript::generateRandomValues() {
    _randomValues.resize(RANDOM_VALUE_COUNT);
    std::generate(_randomValues.begin(), _randomValues.end(), drawPercent);
}

void ProduceScript::advanceScriptData() {
    // The path already set does not change. The new step counts the next time the story is
    // selected, as the file name is built then.
    if (_currentScript) ++_currentScript->step;
}

void ProduceScript::remove(const ScriptData& played) {
    const int32_t kind = played.script->partType;
    // Both ranges rest on the numeric order of the kinds. A kind added between these bounds would
    // be removed after play too, and queueOf must have a queue for it, because its result is
    // dereferenced below.
    const bool comesOnce =
        (kind >= Kind::FIRST_HALF && kind <= Kind::THIRD_SLOT) || (kind >= Kind::SPECIAL_TAG && kind <= Kind::EPILOGUE);
    if (!comesOnce) return;

    // A group is met once, whichever of its forms came along.
    const int32_t metGroupId = kind == Kind::SECTION && played.character ? played.character->getCharacterGroupId() : 0;
    Queue& queue = *queueOf(*played.script);
    const ScriptData* const sameStory = firstOfId(queue, played.script->scriptId);
    queue.remove_if([&](const ScriptData& entry) {
        // For a first meeting, each entry of the same group goes, even under another script id.
        // Otherwise only the first entry with the played script id goes, and further ones with
        // that id stay.
        if (metGroupId != 0 ? entry.character->getCharacterGroupId() != metGroupId : &entry != sameStory) return false;
        _deletedScriptIds.push_back(entry.script->scriptId);
        // Pointers to the entry are dropped before its node is destroyed; otherwise the current
        // story or a pending note would point to freed memory.
        if (_currentScript == &entry) _currentScript = nullptr;
        for (const auto story : {AfterTraining::SPECIAL_TAG, AfterTraining::COOL_TIME})
            if (_afterTraining.getEntry(story) == &entry) _afterTraining.forget(story);
        return true;
    });
}

void ProduceScript::deleteScriptData() {
    if (_currentScript) remove(*_currentScript);
}

void ProduceScript::finishScript(bool deleteAfterPlay) {
    // An epilogue goes in any case, because applyEpilogueScript takes the front of the queue and
    // would otherwise offer the same one again without end.
    if (deleteAfterPlay || (_currentScript && _currentScript->script->partType == Kind::EPILOGUE)) deleteScriptData();
    // Must come before select, which empties the path that is compared here.
    if (_scriptPath == LEVELUP_SCRIPT_PATH) _levelupScript = 0;
    _choicesLogIds.clear();
    _randomValues.clear();
    select(nullptr);
}

// --- Restoring.

void ProduceScript::deleteScriptData(int32_t scriptId) {
    if (const ScriptData* entry = findScriptData(scriptId)) remove(*entry);
}

std::vector<ScriptData*> ProduceScript::getAllScriptData() {
    std::vector<ScriptData*> all;
    // The order decides which entry findScriptData returns when an id occurs in several queues.
    // The announcement's slot is not listed, so setScriptData handles that id by itself.
    for (Queue* queue : {&_fixedTurnScripts, &_randomScripts, &_sectionEventScripts, &_refreshScripts, &_masterScripts,
                         &_characterScripts, &_beforeBattleScripts, &_battleWinScripts, &_battleLoseScripts, &_epilogueScripts})
        for (ScriptData& entry : *queue) all.push_back(&entry);
    for (ScriptData* slot : {&_injuryScript, &_restScript})
        if (slot->script) all.push_back(slot);
    return all;
}

ScriptData* ProduceScript::findScriptData(int32_t scriptId, const AcquaintanceCharacter* owner) {
    for (ScriptData* entry : getAllScriptData())
        if (entry->script->scriptId == scriptId && (!owner || entry->character == owner)) return entry;
    return nullptr;
}

void ProduceScript::setScriptData(int32_t scriptId, const AcquaintanceCharacter* owner) {
    if (ScriptData* entry = findScriptData(scriptId, owner)) return select(entry);
    // An unknown id leaves the current story and its path as they were.
    if (scriptId != SHINRA_SCRIPT_ID) return;
    readyShinraScript();
    select(&_shinraScript);
}

// To be called before setScriptData when restoring, as the step enters the path only at the moment
// of selection. An id that is not queued is ignored.
void ProduceScript::setRandomScriptSeriesId(int32_t scriptId, int32_t step) {
    if (ScriptData* entry = firstOfId(_randomScripts, scriptId)) entry->step = step;
}

void ProduceScript::setMasterScriptSeriesId(int32_t scriptId, int32_t step) {
    if (ScriptData* entry = firstOfId(_masterScripts, scriptId)) entry->step = step;
}

// --- Questions.

bool ProduceScript::checkTurn(const master::ProduceScript* script) {
    const int32_t turn = progress().turn;
    // Both ends count: a story from 5 to 8 can come on turn 5 and on turn 8.
    return script->startTurn <= turn && turn <= script->endTurn;
}

bool ProduceScript::checkPrayable(const master::ProduceScript* script, int32_t groupId) {
    return !contains(script->ignoreCharacterGroupIds, groupId);
}

// Stories without an owner pass at once. Otherwise the evaluation must reach the story's value,
// equality being enough, and a master must also have its masterFlag set.
bool ProduceScript::fulfillCharacterCondtion(const ScriptData* entry) {
    if (!entry->character) return true;
    const auto* const teacher = dynamic_cast<const Master*>(entry->character);
    return entry->character->evaluation >= entry->script->evaluationValue && (!teacher || teacher->masterFlag);
}

ProduceScript::CampState ProduceScript::getCampState() {
    // The storm is asked first and so hides a rainbow that is up at the same time.
    if (progress().isCommingStorm()) return IN_STORM;
    return training().isUnderRainbow() ? UNDER_RAINBOW : USUAL;
}

std::vector<const ScriptData*> ProduceScript::getScriptDataListByProduce() const {
    std::vector<const ScriptData*> found;
    collect(found, {&_fixedTurnScripts, &_randomScripts, &_refreshScripts},
            [](const auto& entry) { return !entry.isCharacterScript; });
    return found;
}

std::vector<const ScriptData*> ProduceScript::getScriptDataListByCharacterId(bool isMainCharacter, int32_t characterId) const {
    std::vector<const ScriptData*> found;
    if (isMainCharacter) {
        collect(found, {&_fixedTurnScripts, &_randomScripts, &_epilogueScripts},
                [](const auto& entry) { return entry.isCharacterScript && !entry.character; });
        return found;
    }
    const auto isTheirs = [=](const ScriptData& entry) {
        return entry.character && entry.character->getCharacterId() == characterId;
    };
    // The flag is asked in these two queues to leave out a judge's entries, which have an owner
    // but do not carry it. In the queues below the owner alone decides.
    collect(found, {&_fixedTurnScripts, &_randomScripts},
            [=](const auto& entry) { return entry.isCharacterScript && isTheirs(entry); });
    collect(found, {&_characterScripts, &_sectionEventScripts, &_masterScripts}, isTheirs);
    return found;
}

}  // namespace talvek::parameter::user

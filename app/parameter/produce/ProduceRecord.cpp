// Writes the record; ProduceRecordRestore.cpp reads it. Keys may be added, but those in use keep their meaning.

#include "app/parameter/produce/ProduceRecord.h"

#include <algorithm>

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter::localsave {

using user::AcquaintanceCharacter;
using user::AfterTraining;
using user::SavePhase;
using user::ScriptData;

namespace {

// Moves the values in, where a list in braces would copy each with all below it.
void put(VariantMap&) {}
// Takes one key and value off the front and calls itself with the rest, until the overload without
// pairs ends it. The arguments must therefore come in pairs; an odd number doesn't compile.
template <class Value, class... Rest>
void put(VariantMap& map, const char* key, Value&& value, Rest&&... rest) {
    // A key that is already there gets the new value without notice, so each name may be used only
    // once per map.
    map.insert_or_assign(key, VariantValue(std::forward<Value>(value)));
    put(map, std::forward<Rest>(rest)...);
}

template <class... KeysAndValues>
VariantMap mapOf(KeysAndValues&&... keysAndValues) {
    VariantMap map;
    put(map, std::forward<KeysAndValues>(keysAndValues)...);
    return map;
}

// Keeps the order of the range. It needs a `size()`, and `convert` must return something that a
// VariantValue can be made from.
template <class Range, class Convert>
VariantVector listOf(const Range& range, Convert convert) {
    VariantVector list;
    list.reserve(range.size());
    for (const auto& element : range) list.emplace_back(convert(element));
    return list;
}

// For elements that turn into a VariantValue by themselves, such as numbers and strings.
template <class Range>
VariantVector listOf(const Range& range) {
    return VariantVector(range.begin(), range.end());
}

// Ids don't tell the crowd apart, places in the list do. -1 for nobody.
int positionOf(const AcquaintanceCharacter* member) {
    const auto& members = thisRun::characters()._memberCharacterList;
    // Compares addresses, so two members with the same character id stay distinct: the third in
    // the list gives 2. The number means something only while the list keeps the order in which
    // `putCharacters` writes it.
    const auto found = std::find_if(members.begin(), members.end(), [=](const auto& other) { return other.get() == member; });
    return found != members.end() ? int(found - members.begin()) : -1;
}

// Writes into the caller's map instead of a map of its own, so the four names must be free there.
void putPoints(VariantMap& map, const master::ExperimentPoint& points) {
    put(map, "strength", points.strength, "agility", points.agility, "dexterity", points.dexterity, "spirit", points.spirit);
}

VariantVector skillList(const std::vector<user::BattleCharacterSkill>& skills) {
    return listOf(skills, [](const user::BattleCharacterSkill& entry) {
        // An entry without a skill is written with id 0 and not left out, so the list keeps its
        // length and order.
        return mapOf("skillId", entry.skill ? entry.skill->skillId : 0, "skillLevel", entry.skillLevel, "skillSlot",
                     entry.skillSlotType);
    });
}

// In the order of the menus.
template <class Value, class Convert>
VariantVector perMenu(const std::map<const user::Menu*, Value>& values, Convert convert) {
    // A pointer to a menu means nothing in a file, so the training id takes its place.
    return listOf(values, [&](const auto& entry) {
        // `convert` has to return a map, even for a single number, because the id is added to it.
        VariantMap map = convert(entry.second);
        put(map, "menuId", entry.first->getTrainingId());
        return map;
    });
}

// --- Characters.

VariantMap mainCharacterMap(const user::BattleCharacter& main) {
    VariantMap map = mapOf("characterId", main.master->characterId, "name", main.name, "rank", main.rank);
    put(map, "hp", main.hp, "attack", main.attack, "defense", main.defense, "speed", main.speed);
    put(map, "criticalRate", main.criticalHitRate, "criticalDamage", main.criticalHitDamage);
    put(map, "effectResistance", main.effectResistance, "effectHitRate", main.effectHitRate);
    put(map, "skillList", skillList(main.skills));
    return map;
}

VariantMap acquaintanceMap(const std::unique_ptr<AcquaintanceCharacter>& member) {
    VariantMap map = mapOf("characterId", member->getCharacterId(), "name", member->getCharacterParam()->name);
    put(map, "evaluation", member->evaluation, "eventCharacterFlg", member->eventCharacterFlg);
    put(map, "trickable", member->isTrickable(), "partnerFlg", member->getPartnerFlg(), "canBattleFlag", member->canBattle());
    const auto* const teammate = dynamic_cast<const user::Teammate*>(member.get());
    // Those who aren't teammates get an empty list, so this key is present for every member.
    put(map, "battleSkillList", teammate ? skillList(teammate->battleSkillList) : VariantVector());
    // Here the key itself is missing for anyone who isn't a master.
    if (const auto* teacher = dynamic_cast<const user::Master*>(member.get())) put(map, "masterFlag", teacher->masterFlag);
    // Written only when set; a missing key means false.
    if (member->temporaryFlag) put(map, "temporaryFlag", true);
    return map;
}

void putCharacters(VariantMap& record, const ProduceCharacter& characters) {
    put(record, "mainCharacterMap", mainCharacterMap(characters.mainBattleCharacter));
    put(record, "acquaintances", listOf(characters._memberCharacterList, acquaintanceMap));
    put(record, "possessionSkillList", skillList(characters.possessionSkillList), "party", listOf(characters.party));
    // Discounts are pointers to details, so the id and level that identify one are stored instead.
    put(record, "skillDiscountList", listOf(characters.skillDiscountList, [](const master::SkillDiscountDetail* detail) {
            return mapOf("discountId", detail->discount->discountId, "discountLevel", detail->discountLevel);
        }));
    // Leaves early in a run without a partner, so anything that every run needs must be written
    // above this line.
    if (!characters.partner) return;
    const user::ProduceCharacter& partner = *characters.partner;
    VariantMap map = mapOf("userId", partner.userId, "characterId", partner.master->characterId);
    put(map, "level", partner.level, "rarity", partner.rarityType, "awakenCount", partner.awakenCount);
    put(record, "partner", std::move(map));
}

// --- Condition and base.

VariantMap conditionMap(const ProduceCondition& condition) {
    VariantMap map = mapOf("fitness", condition.fitness, "maxFitness", condition.maxFitness, "condition", condition.condition);
    put(map, "fightingSpiritFlag", condition.fightingSpiritFlag, "fightingSpiritTrigger", condition.fightingSpiritTrigger);
    put(map, "fightingSpiritTurnCount", condition.fightingSpiritTurnCount, "fightingSpiritCount", condition.fightingSpiritCount);
    put(map, "sectionExpArray", listOf(condition.sectionExpArray), "currentSectionTotalExp", condition.currentSectionTotalExp);
    const ProduceCondition::SleepEffect& sleep = condition.sleepEffect;
    // Present only while a rest's effect is still waiting to be given; without the key there is
    // none.
    if (sleep.type != ProduceCondition::SleepEffect::NONE)
        put(map, "sleepEffectMap", mapOf("fitness", sleep.fitness, "condition", sleep.condition, "type", sleep.type));
    return map;
}

VariantMap baseMap(const ProduceBase& base, const ProduceCharacter& characters, SavePhase phase) {
    VariantMap map = mapOf("savePhase", phase, "speedType", base._speedType, "startDatetime", base._startDatetime);
    // The leader is stored by id, difficulty and battle type. Until `chooseEnemies` has set one,
    // all three keys are missing.
    if (const master::ProduceEnemyLeaderCharacter* leader = characters.nextEnemyLeader) {
        put(map, "enemyCharacterId", leader->leaderCharacterId, "enemyDifficultyType", leader->enemyDifficultyType);
        put(map, "enemyBattleType", leader->battleType);
    }
    put(map, "exclusiveCharacterIdList", listOf(characters.exclusiveCharacterIdList));
    put(map, "enemyCharacterIdList", listOf(characters.enemyCharacterIdList));
    put(map, "explainedFightingSpirit", base._explainedFightingSpirit, "explainedSpecialTug", base._explainedSpecialTug);
    put(map, "explainedDiscountSkill", base._explainedDiscountSkill, "explainedSkill", base._explainedSkill);
    put(map, "explainedMaster", base._explainedMaster);
    return map;
}

// --- Stories.

VariantMap stepMap(const ScriptData& entry) { return mapOf("scriptId", entry.script->scriptId, "seriesId", entry.step); }

VariantMap scriptStatusMap(user::ProduceScript& script) {
    VariantMap map = mapOf("apprentice", script._isApprentice, "shinraScriptTurn", script._shinraScriptTurn);
    put(map, "randomScriptList", listOf(script._randomScripts, stepMap), "masterScriptList",
        listOf(script._masterScripts, stepMap));
    put(map, "deleteScriptIds", listOf(script._deletedScriptIds));
    put(map, "choicesLogIdList", listOf(script._choicesLogIds), "randomValueList", listOf(script._randomValues));
    put(map, "playedCharacterScriptIds", listOf(script._playedCharacterScriptIds));
    // The same story may belong to several companions, so its owner is stored along with the id;
    // -1 stands for a story without one.
    if (const ScriptData* current = script.getScriptData())
        put(map, "lastScriptId", current->script->scriptId, "lastScriptOwner", positionOf(current->character));

    VariantVector interrupts = listOf(script._interruptScriptPaths);
    // A story that is interrupting right now goes in front of those still waiting: with A running
    // and B and C queued, the record holds A, B, C.
    if (const std::string& running = script.getRunningInterruptScriptPath(); !running.empty())
        interrupts.emplace(interrupts.begin(), running);
    put(map, "interruptScriptPaths", std::move(interrupts));

    // Stories of any kind may come in parts, and several companions may share one.
    VariantVector advanced;
    for (const ScriptData* entry : script.getAllScriptData()) {
        // Step 1 is where a story starts, so only those that have moved on are written, and a
        // story missing from the list is still at 1.
        if (entry->step == 1) continue;
        // `emplace_back` gives the element just added, so the owner goes straight into the stored
        // map and not into a copy.
        put(advanced.emplace_back(stepMap(*entry)).mutableMap(), "owner", positionOf(entry->character));
    }
    put(map, "advancedScriptList", std::move(advanced));
    return map;
}

// There must be trick data, as it is dereferenced at once; `trainingResultMap` checks this before
// the call.
void putTrick(VariantMap& map, const user::ProduceScript& script) {
    const user::TrickParameter& trick = *script.getTrickResultData();
    const master::SkillDiscountDetail* const detail = trick.skillDiscountDetail;
    put(map, "eventCharacterId", trick.eventCharacterId, "isTrueTrick", trick.isTrueTrick);
    // Without a discount both the id and the level are 0.
    put(map, "skillDiscountId", detail ? detail->discount->discountId : 0, "skillDiscountLevel",
        detail ? detail->discountLevel : 0);
    // The experience lies flat beside the other keys of the training result, not in a map of its
    // own. An injury uses the same four keys, but its branch returns before a trick could be
    // written.
    putPoints(map, trick.experience);
    const AfterTraining& due = script._afterTraining;
    // The caller comes here only if the trick is due or is the current story, so a trick that is
    // no longer due must be the one running.
    put(map, "isTrickRunning", !due.isDue(AfterTraining::TRICK), "reproduceJudgeScript", due.isDue(AfterTraining::JUDGE));
    if (const ScriptData* master = due.getEntry(AfterTraining::MASTER))
        put(map, "masterCharacterId", master->character->getCharacterId());
}

// Lists what is still to follow the training. Steps without an entry of their own are plain flags;
// the master and the cool time are stored by id, and their keys are missing when nothing is due.
// The special tag and the trick are left to `trainingResultMap`.
VariantMap pendingMap(const AfterTraining& due) {
    VariantMap map = mapOf("storm", due.isDue(AfterTraining::STORM), "monster", due.isDue(AfterTraining::FIRST_MONSTER));
    put(map, "rainbow", due.isDue(AfterTraining::RAINBOW), "judge", due.isDue(AfterTraining::JUDGE));
    if (const ScriptData* master = due.getEntry(AfterTraining::MASTER)) put(map, "master", master->character->getCharacterId());
    if (const ScriptData* about = due.getEntry(AfterTraining::COOL_TIME)) put(map, "coolTimeScriptId", about->script->scriptId);
    return map;
}

VariantMap trainingResultMap(const user::TrainingResult& result, const user::ProduceScript& script) {
    VariantMap map = mapOf("isInjury", result.isInjury, "condition", result.condition);
    // An injured training stores its points and ends here, with no raised level, pending stories
    // or trick.
    if (result.isInjury) {
        put(map, "isCritical", result.isCritical, "isFightingSpiritInjury", result.isFightingSpiritInjury);
        putPoints(map, result.experience);
        return map;
    }
    put(map, "levelUppedTrainingId", script._levelupScript, "pendingMap", pendingMap(script._afterTraining));
    if (const ScriptData* tag = script._afterTraining.getEntry(AfterTraining::SPECIAL_TAG))
        put(map, "specialTagCharacterId", tag->character->getCharacterId());
    const ScriptData* const current = script.getScriptData();
    // Once the trick's story has started, the current story's part is what shows it.
    const bool isTrickRunning = current && current->script->partType == master::ProduceScript::TRICK;
    // Having trick data isn't enough: the trick must also be still to come or be playing now.
    if (script.getTrickResultData() && (script._afterTraining.isDue(AfterTraining::TRICK) || isTrickRunning))
        putTrick(map, script);
    return map;
}

// --- Training.

VariantMap menuMap(const user::Menu& menu) {
    VariantMap map = mapOf("id", menu.getTrainingId(), "trainingLevel", menu.level, "count", menu.count);
    // This list and the next run in step: the same place in both means the same trainee, once by
    // character id and once by place among the members.
    put(map, "characterIdList", listOf(menu.trainees, [](const auto* trainee) { return trainee->getCharacterId(); }));
    put(map, "characterPositionList", listOf(menu.trainees, positionOf));
    return map;
}

VariantMap limitTrainingMap(const LimitTrainingCondition& gauge) {
    VariantMap map = mapOf("value", gauge.value, "lastChangedValue", gauge.lastChangedValue, "count", gauge.count);
    // Each number is wrapped in a map so that `perMenu` can add the menu's id beside it.
    put(map, "valueMap", perMenu(gauge.valueMap, [](int32_t value) { return mapOf("value", value); }));
    put(map, "lastUpdate", gauge.lastUpdate);
    return map;
}

VariantMap rainbowMap(const TrainingRainbow& rainbow) {
    VariantMap map = mapOf("weather", rainbow.weather, "weatherChanged", rainbow.weatherChanged);
    put(map, "weatherNotifyReserved", listOf(rainbow.weatherNotifyReserved));
    // The gauges are stored by place and without names, so their order is part of the format.
    put(map, "power", listOf(rainbow.power), "lastPowerChanged", listOf(rainbow.lastPowerChanged));
    put(map, "powerChanged", rainbow.powerChanged, "powerChangedComment", rainbow.powerChangedComment);
    // One estimate for each menu, with its three lists kept apart.
    put(map, "addValueList", perMenu(rainbow.addValueList, [](const TrainingRainbow::Estimate& estimate) {
            return mapOf("result", listOf(estimate.result), "activeWeathers", listOf(estimate.activeWeathers), "nextWeathers",
                         listOf(estimate.nextWeathers));
        }));
    put(map, "turn", rainbow.turn, "continuesCount", rainbow.continuesCount, "lastElementCount", rainbow.lastElementCount);
    put(map, "advanceTurn", rainbow.advanceTurn, "lastAdvancedTurn", rainbow.lastAdvancedTurn);
    put(map, "suspendEvent", rainbow.suspendEvent, "released", rainbow.released);
    put(map, "releasePointConverter", rainbow.releasePointConverter, "finished", rainbow.finished);
    // `offerEnemies` compares this type with the difficulty to find the seeded offer, so a resumed
    // run needs it to make the same offer.
    put(map, "type", rainbow.type, "party", listOf(rainbow.party));
    return map;
}

void putTraining(VariantMap& record, const ProduceTraining& training) {
    put(record, "specialTagRunCount", training.specialTagRunCount, "lastTrainingId", training.lastTrainingId);
    put(record, "trainings", listOf(training.menus, menuMap));
    // This gauge, the monsters and the rainbow are optional; a null pointer leaves the key out,
    // which is how the record says that the run doesn't have them now.
    if (training.limitTrainingCondition) put(record, "limitTraining", limitTrainingMap(*training.limitTrainingCondition));
    if (const auto& monsters = training.trainingMonsterInfo) {
        // The counts hold one number for each menu; the total is stored separately and not summed
        // up from them.
        VariantVector counts = perMenu(monsters->counts, [](int32_t count) { return mapOf("count", count); });
        put(record, "trainingMonsterInfo", mapOf("totalCount", monsters->totalCount, "countVector", std::move(counts)));
    }
    if (training.rainbow) put(record, "rainbow", rainbowMap(*training.rainbow));
}

void putTournament(VariantMap& record, const user::ProduceTournament& tournament, SavePhase phase) {
    put(record, "beatedStrongestEnemy", tournament.beatedStrongestEnemy, "finalBattleResult", tournament.finalBattleResult);
    put(record, "shinraBattle", tournament.shinraBattle, "seedFlag", tournament.seedFlag);
    put(record, "lastMatchBattleType", tournament.lastMatchBattleType);
    // The match is stored as its battle type, since the pointer has no meaning outside the running
    // program.
    if (tournament.currentMatch) put(record, "match", tournament.currentMatch->battleTurn->battleType);
    // Relies on the order of `SavePhase`: at `Battle` no result is written, while at
    // `AfterBattleCommon`, `Epilogue` and the others after it there is one. Anything needed in
    // earlier phases has to go above this line.
    if (phase < SavePhase::AfterBattleCommon) return;
    const LastBattleResult& result = tournament.lastBattleResult;
    VariantMap map = mapOf("resultType", result.resultType, "playerCharacterList", listOf(result.playerCharacterList));
    put(map, "playerTeamDeadCount", result.playerTeamDeadCount, "enemySurvivorCount", result.enemySurvivorCount);
    put(record, "battleResultInfoMap", std::move(map));
}

}  // namespace

// Gathers the whole state of the run from the stores into one map and changes none of them.
// Progress, base, condition and story status get maps of their own, while characters, training and
// tournament put their keys straight into the record.
VariantValue Produce::serialize() const {
    const ProduceCharacter& characters = thisRun::characters();
    // Without a main character there is no run to store, and the result is an empty value.
    if (!characters.getMainCharacterParam()) return {};
    // `ProduceLocalSave::save` sets the phase before it writes the record, so this is the phase of
    // the save under way.
    const SavePhase phase = thisRun::localSave()._savePhase;
    const ProduceProgress& progress = thisRun::progress();
    const ProduceCondition& condition = thisRun::condition();
    const ProduceTraining& training = thisRun::training();
    user::ProduceScript& script = thisRun::script();

    VariantMap record = mapOf("version", VERSION);
    put(record, "progressDataMap", mapOf("produceId", progress.produceId, "turn", progress.turn, "routeId", progress.routeId));
    put(record, "baseDataMap", baseMap(thisRun::base(), characters, phase));
    put(record, "conditionDataMap", conditionMap(condition), "scriptStatusMap", scriptStatusMap(script));
    // The index operator creates the entry, and the points are then written into it in place.
    putPoints(record["experiencePoint"].mutableMap(), condition.experiencePoint);
    // From here the keys share the top level, where a repeated name would replace the earlier
    // value.
    putCharacters(record, characters);
    putTraining(record, training);
    putTournament(record, thisRun::tournament(), phase);
    // Only in these two phases is the outcome of a training still being worked through, so in the
    // others the key is missing.
    if (phase == SavePhase::AfterTraining || phase == SavePhase::Injury)
        put(record, "trainingResultMap", trainingResultMap(training.lastResult, script));
    return record;
}

// Together with the overload below this makes the round trip for lists of numbers, which the deck
// file uses for each deck.
VariantValue convertVector(const std::vector<int32_t>& numbers) { return listOf(numbers); }

// Keeps order and duplicates; an empty list gives an empty vector.
std::vector<int32_t> convertVector(const VariantValue& list) {
    std::vector<int32_t> numbers;
    for (const VariantValue& element : list.asVector()) numbers.push_back(element.asInt());
    return numbers;
}

}  // namespace talvek::parameter::localsave

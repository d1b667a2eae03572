// Reads the record that ProduceRecord.cpp writes. Nothing in it is trusted: numbers are held to their ranges, ids are
// looked up, and what the run can't do without refuses the whole.

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ProduceRecord.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "lib/Assert.h"

namespace talvek::parameter::localsave {

using master::ProduceBattleType;
using user::AcquaintanceCharacter;
using user::AfterTraining;
using user::SavePhase;
using namespace thisRun;

namespace {

// No count of a run comes near this, and sums of such counts don't overflow.
constexpr int32_t MAX_COUNT = 100000;
// MAX_LEVEL and MAX_RARITY cap the partner's fields; MAX_PARTY_SIZE caps the dead and surviving
// counts of the last battle.
constexpr int32_t MAX_LEVEL = 99, MAX_RARITY = 6, MAX_PARTY_SIZE = 5;
// Stands for a skill with no slot and is also the lower bound when a slot is read, so a saved -1
// passes through the clamp unchanged.
constexpr int32_t UNEQUIPPED_SLOT = -1;

// Tests presence only, so a key that holds null or an odd value still has to be dealt with by
// whoever reads it.
bool hasAll(const VariantMap& map, std::initializer_list<const char*> keys) {
    return std::all_of(keys.begin(), keys.end(), [&](const char* key) { return map.has(key); });
}

// Clamps in 64 bits before narrowing, so 5000000000 becomes 100000 instead of wrapping to some
// other int. A number out of range is moved to the nearest end, not refused; `from` must not
// exceed `to`.
int32_t within(const VariantValue& value, int32_t from = 0, int32_t to = MAX_COUNT) {
    return int32_t(std::clamp<int64_t>(value.asLong(), from, to));
}

// Works on the numbers behind the enumerators, so each number between `from` and `to` has to be a
// valid enumerator. Inserting or reordering enumerators changes what this lets through.
template <class Enum>
Enum enumWithin(const VariantValue& value, Enum from, Enum to) {
    return Enum(within(value, int32_t(from), int32_t(to)));
}

// What is not a number gives `from`.
float realWithin(const VariantValue& value, float from = 0, float to = MAX_COUNT) {
    // The comparison is false for NaN, which therefore ends up as `from`. The upper limit is
    // applied while the value is still a double, so one too large for a float is cut before the
    // conversion.
    const double real = value.asDouble();
    return real >= from ? float(std::min<double>(real, to)) : from;
}

// Clamps element by element and keeps length and order, so an index into the saved list still
// means the same entry.
std::vector<int32_t> allWithin(const VariantValue& list, int32_t from, int32_t to) {
    std::vector<int32_t> numbers;
    for (const VariantValue& element : list.asVector()) numbers.push_back(within(element, from, to));
    return numbers;
}

// Drops the ids that have no character in the tables. The rest keep their order, and duplicates
// stay; the result may be empty, which restoreEnemies checks for.
std::vector<int32_t> knownCharacterIds(const VariantValue& list) {
    std::vector<int32_t> ids = convertVector(list);
    ids.erase(std::remove_if(ids.begin(), ids.end(), [](int32_t id) { return !rules().findCharacterById(id); }), ids.end());
    return ids;
}

// `from` is 0 where points can only be gained and -MAX_POINTS for an injury, which may take them
// away. The upper limit is MAX_POINTS in both cases.
master::ExperimentPoint readPoints(const VariantMap& map, int32_t from) {
    const auto points = [&](const char* key) { return within(map.at(key), from, MAX_POINTS); };
    return {points("strength"), points("agility"), points("dexterity"), points("spirit")};
}

// A skill whose id the tables don't know is skipped, so the result can be shorter than the saved
// list. The slot is optional and falls back to UNEQUIPPED_SLOT.
std::vector<user::BattleCharacterSkill> readSkills(const VariantValue& list) {
    std::vector<user::BattleCharacterSkill> skills;
    for (const VariantValue& element : list.asVector()) {
        const VariantMap& map = element.asMap();
        const int32_t slot = map.has("skillSlot") ? within(map.at("skillSlot"), UNEQUIPPED_SLOT) : UNEQUIPPED_SLOT;
        if (const master::Skill* skill = rules().findSkill(map.at("skillId").asInt()))
            skills.push_back({skill, within(map.at("skillLevel")), slot});
    }
    return skills;
}

// Reads as many elements as Power has and ignores further ones. The element at RAINBOW has a cap
// of its own: for the current power the caps are FULL_GAUGE and MAX_DROPS, while changes and
// estimates pass MAX_COUNT for both.
TrainingRainbow::Power readPower(const VariantValue& list, int32_t maxGauge, int32_t maxDrops) {
    TrainingRainbow::Power power{};
    for (size_t i = 0; i < power.size(); ++i)
        power[i] = within(list.asVector().at(i), 0, i == TrainingRainbow::RAINBOW ? maxDrops : maxGauge);
    return power;
}

// Runs before Restoration exists, so a record refused here has not changed the run yet. Sections
// that may be empty, such as "rainbow" or "limitTraining", are not asked for; their own steps
// handle that.
bool isComplete(const VariantMap& record) {
    return hasAll(record, {"specialTagRunCount", "trainings", "beatedStrongestEnemy", "finalBattleResult", "shinraBattle",
                           "seedFlag", "lastMatchBattleType"}) &&
           hasAll(record.at("mainCharacterMap").asMap(),
                  {"characterId", "name", "rank", "hp", "attack", "defense", "speed", "criticalRate", "criticalDamage",
                   "effectResistance", "effectHitRate", "skillList"}) &&
           hasAll(record.at("progressDataMap").asMap(), {"produceId", "turn", "routeId"}) &&
           hasAll(record.at("conditionDataMap").asMap(),
                  {"fitness", "maxFitness", "condition", "fightingSpiritFlag", "fightingSpiritTrigger", "fightingSpiritTurnCount",
                   "fightingSpiritCount", "sectionExpArray", "currentSectionTotalExp"}) &&
           hasAll(record.at("baseDataMap").asMap(), {"savePhase", "speedType", "startDatetime"});
}

// Fills the run from one record, step by step: later steps look up what earlier ones have restored.
class Restoration {
public:
    // Keeps a reference, so the record has to outlive this object.
    explicit Restoration(const VariantMap& record) : _record(record) {}

    // The order matters. Progress gives the phase and the ids that the enemy lookup needs; the
    // partner must be there before members refer to him; members must be listed before stories and
    // menus name them by position; menus must exist before gauge, monsters and rainbow attach
    // values to them. A false from here leaves a half-filled run.
    bool apply() {
        if (!restoreProgress() || !restoreMainCharacter()) return false;
        restorePartner();
        // A null is pushed for a member who was left out, which keeps the positions right: if the
        // second of four is unknown, position 3 still means the fourth.
        for (const VariantValue& entry : _record.at("acquaintances").asVector()) _members.push_back(restoreMember(entry.asMap()));
        // A run without a judge is refused here, before queueStories takes the judge's script from
        // characters().getJudge().
        if (characters().getCharactersParamByRole(master::CharacterGroup::RoleType::JUDGE).empty()) return false;
        // Not read from the record, so it is set anew once the main character, the partner and the
        // members are in place.
        characters().setPartyAverageLevel();
        restoreCondition();
        restoreBase();
        restoreStories();
        // restoreTournament may move `_phase` back, so the phase tests below have to stay after
        // it.
        if (!restoreTournament() || !restoreMenus()) return false;
        restoreLimitTraining();
        restoreMonsters();
        restoreRainbow();
        // Needs progress, condition, characters and menus as restored above, so it can't move up.
        if (_phase == SavePhase::BeforeAction) training().loadTrainingMenu(&progress(), &condition(), &characters());
        // These two phases show what a training led to and can't go on without its result. In
        // other phases the saved result is not read.
        if (_phase == SavePhase::AfterTraining || _phase == SavePhase::Injury) return restoreTrainingResult();
        return true;
    }

private:
    const VariantMap& mapAt(const char* key) const { return _record.at(key).asMap(); }

    // By the place in the saved list; null for nobody, or one who was left out.
    AcquaintanceCharacter* memberAt(const VariantValue& position) const {
        // Null is tested first, since 0 is a real position. The cast to unsigned lets one
        // comparison reject both ends: -1 turns into the largest 64-bit number, which is never
        // below the size.
        return !position.isNull() && uint64_t(position.asLong()) < _members.size() ? _members[size_t(position.asLong())]
                                                                                   : nullptr;
    }

    bool restoreProgress() {
        const VariantMap& map = mapAt("progressDataMap");
        // The phase is refused when out of range rather than clamped, because the nearest valid
        // phase would resume the run at a different point.
        const int64_t phase = mapAt("baseDataMap").at("savePhase").asLong();
        if (phase < 0 || phase > int64_t(SavePhase::Complete)) return false;
        // The phase is held twice, here for the later steps and in localSave() for the game. Both
        // must change together, as they do in restoreEnemies.
        _phase = localSave()._savePhase = SavePhase(phase);
        ProduceProgress& progress = thisRun::progress();
        progress.setProduceId(map.at("produceId").asInt(), map.at("routeId").asInt());
        progress.turn = within(map.at("turn"), 0, ProduceProgress::EXTRA_BATTLE_TURN);
        // Looked up by the id that `progress` now holds; a run whose produce has gone from the
        // tables can't continue.
        return rules().findProduceByProduceId(progress.produceId) != nullptr;
    }

    // --- Characters.

    bool restoreMainCharacter() {
        const VariantMap& map = mapAt("mainCharacterMap");
        // The main character has to be one the player owns, with its master data and group
        // present. Unlike a missing partner or member, a missing main character refuses the
        // record.
        const user::ProduceCharacter* const own = player().findProduceCharacter(map.at("characterId").asInt());
        if (!own || !own->master || !own->master->characterGroup) return false;
        characters().setMainCharacterBase(own);

        user::BattleCharacter& main = characters().mainBattleCharacter;
        main.name = map.at("name").asString();
        main.rank = within(map.at("rank"), -1);
        // Looked up from the clamped rank, so that the number and the entry always match.
        main.produceTotalRank = rules().findProduceTotalRank(main.rank);
        // Counts up along the key list below, so the keys must stand in the order of
        // BattleStatusType starting at HP: "hp" gets HP, "attack" the next value, and so on. A key
        // moved or inserted alone would shift the later ones to wrong statuses.
        int type = int(master::BattleStatusType::HP);
        for (const char* key :
             {"hp", "attack", "defense", "speed", "criticalRate", "criticalDamage", "effectResistance", "effectHitRate"})
            main.setStatus(master::BattleStatusType(type++), realWithin(map.at(key)));
        main.skills = readSkills(map.at("skillList"));

        characters().possessionSkillList = readSkills(_record.at("possessionSkillList"));
        for (const VariantValue& entry : _record.at("skillDiscountList").asVector()) {
            const VariantMap& discount = entry.asMap();
            // Found by id and level together; a discount known only at other levels is left out as
            // well.
            const auto* const detail =
                rules().findSkillDiscountDetail(discount.at("discountId").asInt(), discount.at("discountLevel").asInt());
            if (detail) characters().addSkillDiscount(detail);
        }
        characters().party = knownCharacterIds(_record.at("party"));
        return true;
    }

    // A partner whose character is unknown is skipped without refusing the record, and the run
    // goes on without him.
    void restorePartner() {
        const VariantMap& map = mapAt("partner");
        std::shared_ptr<user::ProduceCharacter> partner = user::ProduceCharacter::create(map.at("characterId").asInt());
        if (!partner->master) return;
        partner->userId = map.at("userId").asLong();
        partner->level = within(map.at("level"), 0, MAX_LEVEL);
        partner->rarityType = within(map.at("rarity"), 0, MAX_RARITY);
        partner->awakenCount = within(map.at("awakenCount"));
        // Decided from the player's present follows and not from the record, so a partner
        // unfollowed since the save comes back as SUPPORTER.
        const bool isFollowed = player().findFollowUser(partner->userId) != nullptr;
        partner->ownerType = isFollowed ? user::ProduceCharacter::FOLLOWED : user::ProduceCharacter::SUPPORTER;
        characters().partner = std::move(partner);
    }

    // Only a companion is the player's own character, even if the player has one of those in the crowd.
    const user::ProduceCharacter* recordOf(const master::Character* character, const VariantMap& map) {
        const user::ProduceCharacter* const partner = characters().partner.get();
        // The partner flag goes first: a member with both flags set is tied to the partner's
        // record, not to the player's own character.
        if (map.at("partnerFlg").asBool()) {
            if (ASSERTED(partner)) return partner;
        } else if (map.at("eventCharacterFlg").asBool()) {
            if (const auto* own = player().findProduceCharacter(character->characterId)) return own;
        }
        // Reached by the crowd, by a companion the player no longer owns, and by a member marked
        // as partner when no partner was restored.
        return characters().createDummyCharacter(character);
    }

    // Null means that the character is unknown or that addMemberCharacter took nobody in; the
    // caller stores it to hold the place.
    AcquaintanceCharacter* restoreMember(const VariantMap& map) {
        const master::Character* const character = rules().findCharacterById(map.at("characterId").asInt());
        if (!character) return nullptr;
        AcquaintanceCharacter* const member =
            characters().addMemberCharacter(AcquaintanceCharacter::create(recordOf(character, map)));
        if (!member) return nullptr;
        member->adjustEvaluation(float(within(map.at("evaluation"))), member->getMaxEvaluation());
        // A judge doesn't become a companion, whatever the record says. This has to come before
        // the temporary and master flags below, which read eventCharacterFlg.
        member->setEventCharacterFlg(map.at("eventCharacterFlg").asBool() && !dynamic_cast<user::Judge*>(member));
        member->setPartnerFlg(map.at("partnerFlg").asBool());
        // The saved flag alone is not enough: it holds only for the character STORM_VISITOR_ID,
        // and only while that one is not a companion.
        member->temporaryFlag = map.at("temporaryFlag").asBool() &&
                                member->getCharacterId() == ProduceCharacter::STORM_VISITOR_ID && !member->eventCharacterFlg;
        member->setTrickFlag(map.at("trickable").asBool());
        member->setCanBattleFlag(map.at("canBattleFlag").asBool());
        // What the member is follows from the object that was created, not from the record, so
        // saved battle skills of anyone but a Teammate are ignored.
        if (auto* teammate = dynamic_cast<user::Teammate*>(member))
            teammate->battleSkillList = readSkills(map.at("battleSkillList"));
        // Only a companion can be the master; for others a saved flag is dropped.
        if (auto* teacher = dynamic_cast<user::Master*>(member))
            teacher->masterFlag = teacher->eventCharacterFlg && map.at("masterFlag").asBool();
        return member;
    }

    // --- Condition and base.

    void restoreCondition() {
        const VariantMap& map = mapAt("conditionDataMap");
        ProduceCondition& condition = thisRun::condition();
        condition.setExperimentPoint(readPoints(mapAt("experiencePoint"), 0));
        // Set before the fitness, whose upper limit it is, and never below 1. With a saved maximum
        // of 120, a saved fitness of 150 comes back as 120.
        condition.maxFitness = realWithin(map.at("maxFitness"), 1);
        condition.fitness = realWithin(map.at("fitness"), 0, condition.maxFitness);
        // BEST_CONDITION is the lower number of the two, so it is the lower bound.
        condition.condition = within(map.at("condition"), ProduceCondition::BEST_CONDITION, ProduceCondition::WORST_CONDITION);
        condition.fightingSpiritFlag = map.at("fightingSpiritFlag").asBool();
        condition.setFightingSpiritTrigger(map.at("fightingSpiritTrigger").asBool());
        condition.fightingSpiritTurnCount = within(map.at("fightingSpiritTurnCount"));
        condition.fightingSpiritCount = within(map.at("fightingSpiritCount"));
        // Section totals may be negative, so both bounds are given here and the lower one for the
        // current section.
        condition.setSectionExpArray(allWithin(map.at("sectionExpArray"), -MAX_COUNT, MAX_COUNT));
        condition.setCurrentSectionExp(within(map.at("currentSectionTotalExp"), -MAX_COUNT));
        const VariantMap& sleep = map.at("sleepEffectMap").asMap();
        condition.sleepEffect = {within(sleep.at("type"), 0, ProduceCondition::SleepEffect::BAD), within(sleep.at("fitness")),
                                 within(sleep.at("condition"), -1, 0)};
    }

    void restoreBase() {
        const VariantMap& map = mapAt("baseDataMap");
        ProduceBase& base = thisRun::base();
        base._speedType = within(map.at("speedType"), 0, ProduceBase::FAST_SPEED);
        base._explainedFightingSpirit = map.at("explainedFightingSpirit").asBool();
        base._explainedSpecialTug = map.at("explainedSpecialTug").asBool();
        base._explainedDiscountSkill = map.at("explainedDiscountSkill").asBool();
        base._explainedSkill = map.at("explainedSkill").asBool();
        base._explainedMaster = map.at("explainedMaster").asBool();
        base._startDatetime = map.at("startDatetime").asLong();
    }

    // --- Stories.

    // In the order of the run's start: it decides between equals, and what a draw picks.
    void queueStories() {
        // Takes the main character's id, so restoreMainCharacter must have succeeded before.
        base().queueMainStories(characters().getMainCharacterParam()->characterId);
        for (AcquaintanceCharacter* companion : characters().getEventCharacters())
            script().setSectionEventCharacterScript(companion);
        script().setJudgeScript(characters().getJudge());
    }

    // The queue is rebuilt from the characters as at the start of a run; the record then only says
    // what to remove from it and how far each story has got. Without queueStories first there
    // would be nothing to change.
    void restoreStories() {
        queueStories();
        const VariantMap& map = mapAt("scriptStatusMap");
        user::ProduceScript& stories = script();
        stories._isApprentice = map.at("apprentice").asBool();
        stories._shinraScriptTurn = within(map.at("shinraScriptTurn"));
        stories._choicesLogIds = allWithin(map.at("choicesLogIdList"), 0, MAX_COUNT);
        // Each value is held to 1 through 100, both ends included.
        stories._randomValues = allWithin(map.at("randomValueList"), 1, 100);
        for (const int32_t id : convertVector(map.at("deleteScriptIds"))) stories.deleteScriptData(id);
        restoreSteps(map);
        // The owner may be null, for a story that belongs to nobody or whose owner was left out.
        if (map.has("lastScriptId")) stories.setScriptData(map.at("lastScriptId").asInt(), memberAt(map.at("lastScriptOwner")));
        stories._playedCharacterScriptIds = convertVector(map.at("playedCharacterScriptIds"));
        for (const VariantValue& path : map.at("interruptScriptPaths").asVector())
            if (isStoryPath(path.textRef())) stories._interruptScriptPaths.push_back(path.textRef());
    }

    // Accepts only paths that begin with "script/" and contain no "..": "script/a/b" passes,
    // "data/script/a" and "script/../a" don't. Starting rfind at 0 makes it test the beginning
    // alone instead of searching the whole string.
    static bool isStoryPath(const std::string& path) {
        return path.rfind("script/", 0) == 0 && path.find("..") == std::string::npos;
    }

    // Reads one of two layouts. "advancedScriptList" names a story by id and owner, so the same id
    // can have its own step for different members; when it is present the other two lists, which
    // go by id alone, are not read.
    void restoreSteps(const VariantMap& map) {
        const auto idOf = [](const VariantValue& entry) { return entry.asMap().at("scriptId").asInt(); };
        // Steps count from 1, so 0 or a negative number becomes 1.
        const auto stepOf = [](const VariantValue& entry) { return within(entry.asMap().at("seriesId"), 1); };
        if (map.has("advancedScriptList")) {
            for (const VariantValue& entry : map.at("advancedScriptList").asVector())
                if (auto* story = script().findScriptData(idOf(entry), memberAt(entry.asMap().at("owner"))))
                    story->step = stepOf(entry);
            return;
        }
        for (const VariantValue& entry : map.at("randomScriptList").asVector())
            script().setRandomScriptSeriesId(idOf(entry), stepOf(entry));
        for (const VariantValue& entry : map.at("masterScriptList").asVector())
            script().setMasterScriptSeriesId(idOf(entry), stepOf(entry));
    }

    // --- Tournament.

    bool restoreTournament() {
        user::ProduceTournament& tournament = thisRun::tournament();
        tournament.setBeatedStrongestEnemy(difficultyOf(_record.at("beatedStrongestEnemy")));
        tournament.finalBattleResult = within(_record.at("finalBattleResult"), 0, int32_t(DifficultyType::SUPER_HARD));
        tournament.shinraBattle = _record.at("shinraBattle").asBool();
        // Set before restoreEnemies, which may clear it again when the enemies have to be chosen
        // anew.
        tournament.seedFlag = _record.at("seedFlag").asBool();
        tournament.lastMatchBattleType = battleTypeOf(_record.at("lastMatchBattleType"));
        if (_record.has("match")) tournament.currentMatch = tournament.getMatchFromType(battleTypeOf(_record.at("match")));
        restoreEnemies();
        // Only its battle ends a run that has come to the extra turn.
        const ProduceProgress& progress = thisRun::progress();
        if (progress.isShinraBattleTurn() && !progress.isBattleTurn()) return false;

        // The last result may be missing, except in the phases from AfterBattleCommon to
        // SectionClear, which refuse the record without it. The test depends on the order of the
        // SavePhase enumerators.
        if (const VariantMap& map = mapAt("battleResultInfoMap"); !map.empty())
            tournament.lastBattleResult = {enumWithin(map.at("resultType"), BattleResultType::WIN, BattleResultType::DRAW),
                                           within(map.at("playerTeamDeadCount"), 0, MAX_PARTY_SIZE),
                                           within(map.at("enemySurvivorCount"), 0, MAX_PARTY_SIZE),
                                           convertVector(map.at("playerCharacterList"))};
        else if (_phase >= SavePhase::AfterBattleCommon && _phase <= SavePhase::SectionClear)
            return false;
        // Also a range over SavePhase. It uses the phase as restoreEnemies left it; the phase that
        // function may go back to lies in this range too, so a current match is still required
        // then.
        const bool isInMatch = _phase >= SavePhase::BeforeChoiceBattleDifficulty && _phase <= SavePhase::AfterBattleUnique;
        return tournament.currentMatch || !isInMatch;
    }

    void restoreEnemies() {
        const VariantMap& map = mapAt("baseDataMap");
        const ProduceProgress& progress = thisRun::progress();
        const DifficultyType difficulty = difficultyOf(map.at("enemyDifficultyType"));
        // A record without a battle type of its own for the enemies uses the type of the match.
        const ProduceBattleType round =
            battleTypeOf(map.has("enemyBattleType") ? map.at("enemyBattleType") : _record.at("match"));
        characters().exclusiveCharacterIdList = convertVector(map.at("exclusiveCharacterIdList"));
        characters().setNextEnemyData(knownCharacterIds(map.at("enemyCharacterIdList")), difficulty);
        // Null unless produce, round, route, difficulty and character all match one entry, so a
        // leader who exists only for another difficulty counts as lost.
        characters().nextEnemyLeader = rules().findProduceEnemyLeaderCharacterByKey(
            progress.produceId, round, progress.routeId, difficulty, map.at("enemyCharacterId").asInt());
        // Enemies that the tables have lost are chosen anew.
        const bool isBeforeBattle = _phase == SavePhase::AfterChoiceBattleDifficulty || _phase == SavePhase::BeforeBattleHome;
        // Losing either the leader or all of the party is enough; if only some members are
        // unknown, the battle goes ahead with the rest. Other phases keep what was found, even if
        // it is null or empty.
        if (isBeforeBattle && (!characters().nextEnemyLeader || characters().enemyCharacterIdList.empty())) {
            // Both copies move back, so that the later phase tests and the saved state agree.
            _phase = localSave()._savePhase = SavePhase::BeforeChoiceBattleDifficulty;
            tournament().seedFlag = false;
        }
    }

    static DifficultyType difficultyOf(const VariantValue& value) {
        return enumWithin(value, DifficultyType::NORMAL, DifficultyType::SUPER_HARD);
    }

    static ProduceBattleType battleTypeOf(const VariantValue& value) {
        return enumWithin(value, ProduceBattleType::NONE, ProduceBattleType::EXTRA);
    }

    // --- Training.

    std::vector<AcquaintanceCharacter*> traineesOf(const VariantMap& map) {
        // Members are listed by position if the record has positions, otherwise by character id.
        // Those not found are skipped and take up no place, and whatever exceeds MAX_TRAINEES is
        // dropped from the end.
        std::vector<AcquaintanceCharacter*> trainees;
        const bool hasPositions = map.has("characterPositionList");
        for (const VariantValue& entry : map.at(hasPositions ? "characterPositionList" : "characterIdList").asVector()) {
            auto* const trainee = hasPositions ? memberAt(entry) : characters().findCharacterByCharacterIdUnConst(entry.asInt());
            if (trainee && trainees.size() < user::Menu::MAX_TRAINEES) trainees.push_back(trainee);
        }
        return trainees;
    }

    bool restoreMenus() {
        training().specialTagRunCount = within(_record.at("specialTagRunCount"));
        training().lastTrainingId = within(_record.at("lastTrainingId"));
        for (const VariantValue& entry : _record.at("trainings").asVector()) {
            const VariantMap& map = entry.asMap();
            user::Menu menu;
            // Clamped before the lookup, because a menu is found by id and level together.
            menu.level = within(map.at("trainingLevel"), 1, user::Menu::MAX_LEVEL);
            menu.training = rules().getTrainingMenuPtr(map.at("id").asInt(), menu.level);
            // Skips a training the tables don't know and one already restored: of two entries with
            // the same id the first stays.
            if (!menu.training || training().findMenu(menu.getTrainingId())) continue;
            menu.count = within(map.at("count"));
            menu.trainees = traineesOf(map);
            training().menus.push_back(std::move(menu));
        }
        // A run with no training left can't go on; losing only some of them is accepted.
        return !training().menus.empty();
    }

    // Keys the values by the address of the menu, so all menus must be in their final place before
    // this is called. Entries for a menu that was left out are skipped, and emplace keeps the
    // first of two for the same menu.
    template <class Value, class Read>
    void readPerMenu(const VariantValue& list, std::map<const user::Menu*, Value>& values, Read read) {
        for (const VariantValue& entry : list.asVector())
            if (const user::Menu* menu = training().findMenu(entry.asMap().at("menuId").asInt()))
                values.emplace(menu, read(entry.asMap()));
    }

    // An empty section means that the run has no such gauge. Otherwise the gauge is filled
    // completely before training() takes ownership of it.
    void restoreLimitTraining() {
        const VariantMap& map = mapAt("limitTraining");
        if (map.empty()) return;
        auto gauge = std::make_unique<LimitTrainingCondition>();
        gauge->value = realWithin(map.at("value"), 0, LimitTrainingCondition::FULL);
        // A change can go either way, by a full gauge at most.
        gauge->lastChangedValue =
            realWithin(map.at("lastChangedValue"), -LimitTrainingCondition::FULL, LimitTrainingCondition::FULL);
        gauge->count = within(map.at("count"), 0, ProduceProgress::EXTRA_BATTLE_TURN);
        gauge->lastUpdate = enumWithin(map.at("lastUpdate"), LimitTrainingCondition::ROSE, LimitTrainingCondition::HALVED);
        readPerMenu(map.at("valueMap"), gauge->valueMap, [](const VariantMap& entry) { return within(entry.at("value")); });
        training().setLimitTrainingCondition(std::move(gauge));
    }

    void restoreMonsters() {
        const VariantMap& map = mapAt("trainingMonsterInfo");
        if (map.empty()) return;
        auto monsters = std::make_unique<TrainingMonsterInfo>();
        monsters->totalCount = within(map.at("totalCount"));
        readPerMenu(map.at("countVector"), monsters->counts, [](const VariantMap& entry) { return within(entry.at("count")); });
        training().trainingMonsterInfo = std::move(monsters);
    }

    // The estimate is not cut to the gauge's own limits, only to MAX_COUNT.
    static TrainingRainbow::Estimate readEstimate(const VariantMap& map) {
        TrainingRainbow::Estimate estimate;
        estimate.result = readPower(map.at("result"), MAX_COUNT, MAX_COUNT);
        estimate.activeWeathers = allWithin(map.at("activeWeathers"), TrainingRainbow::SUNNY, TrainingRainbow::THUNDER);
        estimate.nextWeathers = allWithin(map.at("nextWeathers"), TrainingRainbow::SUNNY, TrainingRainbow::THUNDER);
        return estimate;
    }

    // Like the other optional sections, an empty one leaves the run without a rainbow. The
    // per-menu estimates need the menus restored before.
    void restoreRainbow() {
        const VariantMap& map = mapAt("rainbow");
        if (map.empty()) return;
        auto rainbow = std::make_unique<TrainingRainbow>();
        rainbow->weather = enumWithin(map.at("weather"), TrainingRainbow::CLOUDY, TrainingRainbow::RAINBOW);
        rainbow->weatherChanged = map.at("weatherChanged").asBool();
        for (size_t i = 0; i < TrainingRainbow::WEATHER_COUNT; ++i)
            rainbow->weatherNotifyReserved[i] = map.at("weatherNotifyReserved").asVector().at(i).asBool();
        rainbow->power = readPower(map.at("power"), TrainingRainbow::FULL_GAUGE, TrainingRainbow::MAX_DROPS);
        // This is a difference and not a level of the gauge, so the caps of the line above don't
        // apply.
        rainbow->lastPowerChanged = readPower(map.at("lastPowerChanged"), MAX_COUNT, MAX_COUNT);
        rainbow->powerChanged = map.at("powerChanged").asBool();
        rainbow->powerChangedComment = map.at("powerChangedComment").textRef();
        readPerMenu(map.at("addValueList"), rainbow->addValueList, readEstimate);
        rainbow->turn = within(map.at("turn"));
        rainbow->continuesCount = within(map.at("continuesCount"));
        rainbow->advanceTurn = map.at("advanceTurn").asBool();
        rainbow->lastAdvancedTurn = map.at("lastAdvancedTurn").asBool();
        rainbow->lastElementCount = within(map.at("lastElementCount"));
        rainbow->suspendEvent = map.at("suspendEvent").asBool();
        rainbow->released = map.at("released").asBool();
        rainbow->releasePointConverter =
            enumWithin(map.at("releasePointConverter"), TrainingRainbow::UNTOUCHED, TrainingRainbow::TOLD);
        rainbow->finished = enumWithin(map.at("finished"), TrainingRainbow::UNTOUCHED, TrainingRainbow::TOLD);
        rainbow->type = within(map.at("type"), 0, int32_t(DifficultyType::SUPER_HARD));
        rainbow->party = convertVector(map.at("party"));
        training().setRainbow(std::move(rainbow));
    }

    // --- What follows the last training.

    const AcquaintanceCharacter* memberOfId(const VariantValue& id) {
        // Goes by character id, where memberAt goes by position in the saved list; the two kinds
        // of number must not be mixed up.
        return characters().findCharacterByCharacterId(id.asInt());
    }

    void restoreTrick(const VariantMap& map) {
        auto trick = std::make_unique<user::TrickParameter>();
        trick->eventCharacterId = map.at("eventCharacterId").asInt();
        // Whether the trick is a true one is not read but follows from this lookup: with a
        // discount found it is, and without one it carries points instead. A discount that the
        // tables have lost therefore turns it into the other kind.
        trick->skillDiscountDetail =
            rules().findSkillDiscountDetail(map.at("skillDiscountId").asInt(), within(map.at("skillDiscountLevel"), 1));
        trick->isTrueTrick = trick->skillDiscountDetail != nullptr;
        if (!trick->isTrueTrick) trick->experience = readPoints(map, 0);
        // Gives the trick away, so nothing may use it below this line.
        script().setTrickEventScript(std::move(trick));
        // One that is being told has given its points already.
        if (map.at("isTrickRunning").asBool()) script()._afterTraining.forget(AfterTraining::TRICK);
        script().setMasterEvent(memberOfId(map.at("masterCharacterId")));
        if (map.at("reproduceJudgeScript").asBool()) script()._afterTraining.note(AfterTraining::JUDGE);
    }

    void restorePending(const VariantMap& map) {
        using Saved = std::pair<const char*, AfterTraining::Story>;
        for (const auto& [key, story] : {Saved{"storm", AfterTraining::STORM}, Saved{"monster", AfterTraining::FIRST_MONSTER},
                                         Saved{"rainbow", AfterTraining::RAINBOW}, Saved{"judge", AfterTraining::JUDGE}})
            if (map.at(key).asBool()) script()._afterTraining.note(story);
        script().setMasterEvent(memberOfId(map.at("master")));
        // The loop must go by reference, since the address of the entry is noted and has to be
        // that of the one in the list, not of a copy. Entries with character id 0 are passed over.
        for (auto& entry : script()._characterScripts)
            if (entry.characterId != 0 && entry.script->scriptId == map.at("coolTimeScriptId").asInt())
                script()._afterTraining.note(AfterTraining::COOL_TIME, &entry);
    }

    // Without "isInjury" there is no result to show, and the record is refused. An injury has
    // fields of its own and returns early, so none of the stories that follow a training are set
    // for it.
    bool restoreTrainingResult() {
        const VariantMap& map = mapAt("trainingResultMap");
        if (!map.has("isInjury")) return false;
        user::TrainingResult& result = training().lastResult;
        result.isInjury = map.at("isInjury").asBool();
        if (result.isInjury) {
            result.isCritical = map.at("isCritical").asBool();
            result.isFightingSpiritInjury = map.at("isFightingSpiritInjury").asBool();
            result.condition = within(map.at("condition"), -1, 0);
            // Here the points may be negative, down to -MAX_POINTS.
            result.experience = readPoints(map, -MAX_POINTS);
            return true;
        }
        // A level-up is told only if its training is among the restored menus.
        if (const int32_t id = map.at("levelUppedTrainingId").asInt(); training().findMenu(id)) script().setLevelupScript(id);
        script().setSpecialTagEvent(memberOfId(map.at("specialTagCharacterId")));
        // This key is there only when a trick belongs to the result.
        if (map.has("eventCharacterId")) restoreTrick(map);
        restorePending(map.at("pendingMap").asMap());
        return true;
    }

    const VariantMap& _record;
    // None until restoreProgress has read it; restoreEnemies may set it back afterwards.
    SavePhase _phase = SavePhase::None;
    // Indexed by position in the saved "acquaintances", with null for those left out. The pointers
    // are those that addMemberCharacter returned.
    std::vector<AcquaintanceCharacter*> _members;
};

}  // namespace

// The checks stop at the first failure: the version is compared before any other key is looked at,
// and the run is touched only once both the version and the required keys are right. `map` refers
// into `record`, which lives until the call returns.
bool Produce::deserialize(VariantValue&& record) {
    const VariantMap& map = record.asMap();
    return map.at("version").asLong() == VERSION && isComplete(map) && Restoration(map).apply();
}

}  // namespace talvek::parameter::localsave

/*
 * Reads the scripts of produce runs, what they give, and which course or character they belong to,
 * and then answers searches over them. Reading replaces ids by pointers to skills, discounts and
 * scripts through data, so those have to be loaded before the rows that name them. Searches that
 * start from a character use _produceCharacterScriptIndex and depend on it being filled; the
 * others go through the whole table.
 */
#include "app/parameter/master/ProduceScriptTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

namespace {
// An id and a level; 0 and 0 for none.
std::pair<int32_t, int32_t> readLeveled(const VariantMap& row, const char* column) {
    // The column is parsed as a list of pairs, but only the first pair counts and further ones are
    // ignored.
    std::vector<std::pair<int32_t, int32_t>> pairs;
    rowIntPairList(row, column, pairs);
    return pairs.empty() ? std::pair(0, 0) : pairs.front();
}

// Id 0 means no skill and is not looked up. The pointer is also null where findSkill has no
// result, so the level alone does not tell that there is a skill to give.
ProduceScriptConfig::SkillGain readSkillGain(const VariantMap& row, const char* column, const Data& data) {
    const auto [skillId, level] = readLeveled(row, column);
    return {skillId ? data.findSkill(skillId) : nullptr, level};
}
}  // namespace

void ProduceScriptConfig::read(const VariantMap& row, const Data& data) {
    scriptId = rowInt(row, "scriptId");
    internalId = rowInt(row, "internalId");
    strength = rowFloat(row, "strength");
    agility = rowFloat(row, "agility");
    dexterity = rowFloat(row, "dexterity");
    spirit = rowFloat(row, "spirit");
    stamina = rowFloat(row, "stamina");
    motivation = rowInt(row, "motivation");
    // All four columns go into the one vector, so afterwards it can't be told which column a pair
    // came from.
    for (const char* column : {"characterEvaluation1", "characterEvaluation2", "characterEvaluation3", "characterEvaluation4"})
        rowIntPairList(row, column, characterEvaluations);
    playerEvaluation = rowInt(row, "playerEvaluation");
    attackSkill = readSkillGain(row, "attackSkill", data);
    defenseSkill = readSkillGain(row, "defenseSkill", data);
    supportSkill = readSkillGain(row, "supportSkill", data);
    // The discount has the same form as the skills, with 0 for none, but its id belongs to another
    // table.
    const auto [discountId, discountLevel] = readLeveled(row, "skillDiscount");
    skillDiscount = {discountId ? data.findSkillDiscount(discountId) : nullptr, discountLevel};
    // Without an item column the item fields keep their defaults. This has to stay the last part
    // of the method, as anything read below it would be skipped for such rows.
    if (!row.has("itemId")) return;
    itemId = rowInt(row, "itemId");
    itemCount = rowInt(row, "itemCount");
}

void ProduceScript::read(const VariantMap& row, const Data&) {
    startTurn = rowInt(row, "startTurn");
    endTurn = rowInt(row, "endTurn");
    partType = rowInt(row, "partType");
    title = rowText(row, "title");
    scriptPath = rowText(row, "scriptPath");
    rate = rowInt(row, "rate");
    evaluationValue = rowInt(row, "evaluationValue");
    scriptId = rowInt(row, "scriptId");
    scriptRarityType = rowInt(row, "scriptRarityType");
    combinationCharacterGroupIds = rowIntList(row, "combinationCharacterGroupIds");
    ignoreCharacterGroupIds = rowIntList(row, "ignoreCharacterGroupIds");
    trainingCampFlag = rowBool(row, "trainingCampFlag");
}

void ProduceCharacterScript::read(const VariantMap& row, const Data& data) {
    characterId = rowInt(row, "characterId");
    // Only the pointer is kept, not the id. Whoever needs the id has to go through script, which
    // may be null.
    script = data.findProduceScript(rowInt(row, "scriptId"));
    produceId = rowInt(row, "produceId");
    sectionGroupId = rowInt(row, "sectionGroupId");
    routeId = rowInt(row, "routeId");
    mainCharacterFlag = rowBool(row, "mainCharacterFlag");
    eventId = rowInt(row, "eventId");
}

void ProduceMainScript::read(const VariantMap& row, const Data& data) {
    produceId = rowInt(row, "produceId");
    sectionGroupId = rowInt(row, "sectionGroupId");
    routeId = rowInt(row, "routeId");
    scriptId = rowInt(row, "scriptId");
    // Here the id is kept beside the pointer, so it is still known when the script is not found.
    script = data.findProduceScript(scriptId);
    eventId = rowInt(row, "eventId");
    characterId = rowInt(row, "characterId");
}

// Type 1 is open to every rarity, and types 2 to 4 cover a pair each: 1 and 2, 3 and 4, 5 and 6.
// Rarity 4 thus passes for types 1 and 3 only. Any other type, 0 included, admits nobody.
bool ProduceScript::isFullfilledRarity(int32_t rarity) const {
    switch (scriptRarityType) {
        case 1: return true;
        case 2: return rarity == 1 || rarity == 2;
        case 3: return rarity == 3 || rarity == 4;
        case 4: return rarity == 5 || rarity == 6;
        default: return false;
    }
}

std::vector<const ProduceMainScript*> ProduceScriptTables::findProduceMainScriptPtrList(int32_t produceId,
                                                                                        int32_t routeId) const {
    return findAll(_produceMainScripts,
                   [=](const ProduceMainScript& row) { return row.produceId == produceId && row.routeId == routeId; });
}

// Returns the character's rows in the reverse of their order in the index, unlike the searches by
// flag and by event, which keep that order.
std::vector<const ProduceCharacterScript*> ProduceScriptTables::findProduceCharacterScriptLists(int32_t characterId) const {
    const auto& rows = _produceCharacterScriptIndex.find(characterId);
    return {rows.rbegin(), rows.rend()};
}

// Searches the rows of all characters. If several share the script, the first one found is
// returned, so use the overload with a character id where it matters whose row it is.
const ProduceCharacterScript* ProduceScriptTables::findProduceCharacterScriptByScriptId(int32_t scriptId) const {
    return findFirst(_produceCharacterScripts,
                     [=](const ProduceCharacterScript& row) { return row.script && row.script->scriptId == scriptId; });
}

const ProduceCharacterScript* ProduceScriptTables::findProduceCharacterScriptByScriptId(int32_t characterId,
                                                                                        int32_t scriptId) const {
    // The index narrows the search to the character's own rows; those without a script are passed
    // over before the id is compared.
    for (const ProduceCharacterScript* row : _produceCharacterScriptIndex.find(characterId))
        if (row->script && row->script->scriptId == scriptId) return row;
    return nullptr;
}

// The flag selects one side or the other: false gives only the rows not marked as main, not all
// rows.
std::vector<const ProduceCharacterScript*> ProduceScriptTables::findProduceCharacterScriptListByFlag(int32_t characterId,
                                                                                                     bool asMain) const {
    std::vector<const ProduceCharacterScript*> found;
    for (const ProduceCharacterScript* row : _produceCharacterScriptIndex.find(characterId))
        if (row->mainCharacterFlag == asMain) found.push_back(row);
    return found;
}

// The event id is compared as it is, so 0 returns the rows whose event id is 0 and does not stand
// for any event.
std::vector<const ProduceCharacterScript*> ProduceScriptTables::findProduceCharacterScriptListByEventId(int32_t characterId,
                                                                                                        int32_t eventId) const {
    std::vector<const ProduceCharacterScript*> found;
    for (const ProduceCharacterScript* row : _produceCharacterScriptIndex.find(characterId))
        if (row->eventId == eventId) found.push_back(row);
    return found;
}

}  // namespace talvek::parameter::master

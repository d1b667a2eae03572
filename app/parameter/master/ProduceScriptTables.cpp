#include "app/parameter/master/ProduceScriptTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void ProduceScriptConfig::read(const VariantMap& row, const Data&) {
    scriptId = rowInt(row, "scriptId");
    internalId = rowInt(row, "internalId");
    strength = rowFloat(row, "strength");
    agility = rowFloat(row, "agility");
    dexterity = rowFloat(row, "dexterity");
    spirit = rowFloat(row, "spirit");
    stamina = rowFloat(row, "stamina");
    motivation = rowInt(row, "motivation");
    playerEvaluation = rowInt(row, "playerEvaluation");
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

void ProduceCharacterScript::read(const VariantMap& row, const Data&) {
    characterId = rowInt(row, "characterId");
    produceId = rowInt(row, "produceId");
    sectionGroupId = rowInt(row, "sectionGroupId");
    routeId = rowInt(row, "routeId");
    mainCharacterFlag = rowBool(row, "mainCharacterFlag");
    eventId = rowInt(row, "eventId");
}

void ProduceMainScript::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    sectionGroupId = rowInt(row, "sectionGroupId");
    routeId = rowInt(row, "routeId");
    scriptId = rowInt(row, "scriptId");
    eventId = rowInt(row, "eventId");
    characterId = rowInt(row, "characterId");
}

}  // namespace talvek::parameter::master

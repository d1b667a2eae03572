#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class ProduceScriptConfig {
public:
    int32_t scriptId = 0;
    int32_t internalId = 0;
    float strength = 0;
    float agility = 0;
    float dexterity = 0;
    float spirit = 0;
    float stamina = 0;
    int32_t motivation = 0;
    // LINK characterEvaluations | vector of (int32, int32) pairs | "characterEvaluation1" to "characterEvaluation4"
    int32_t playerEvaluation = 0;
    // LINK attackSkill | (const `Skill`*, int32 level) | "attackSkill"
    // LINK defenseSkill | (const `Skill`*, int32 level) | "defenseSkill"
    // LINK supportSkill | (const `Skill`*, int32 level) | "supportSkill"
    // LINK skillDiscount | (const `SkillDiscount`*, int32 level) | "skillDiscount"
    int32_t itemId = 0;
    int32_t itemCount = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceScript {
public:
    int32_t startTurn = 0;
    int32_t endTurn = 0;
    int32_t partType = 0;
    std::string title;
    std::string scriptPath;
    int32_t rate = 0;
    int32_t evaluationValue = 0;
    int32_t scriptId = 0;
    int32_t scriptRarityType = 0;
    std::vector<int32_t> combinationCharacterGroupIds;
    std::vector<int32_t> ignoreCharacterGroupIds;
    bool trainingCampFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class ProduceCharacterScript {
public:
    int32_t characterId = 0;
    // LINK script | const ProduceScript* | "scriptId"
    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    int32_t routeId = 0;
    bool mainCharacterFlag = false;
    int32_t eventId = 0;

    void read(const VariantMap& row, const Data& data);
};

class ProduceMainScript {
public:
    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    int32_t routeId = 0;
    int32_t scriptId = 0;
    // LINK script | const ProduceScript* | (derived from "scriptId")
    int32_t eventId = 0;
    int32_t characterId = 0;

    void read(const VariantMap& row, const Data& data);
};

// The stories of a produce run and when they come.
class ProduceScriptTables {
public:
protected:
    std::vector<ProduceScriptConfig> _produceScriptConfigs;
    std::vector<ProduceScript> _produceScripts;
    std::vector<ProduceCharacterScript> _produceCharacterScripts;
    std::vector<ProduceMainScript> _produceMainScripts;
    GroupIndex<int32_t, ProduceScriptConfig> _produceScriptConfigIndex;
    UniqueIndex<int32_t, ProduceScript> _produceScriptIndex;
    GroupIndex<int32_t, ProduceCharacterScript> _produceCharacterScriptIndex;
};

}  // namespace talvek::parameter::master

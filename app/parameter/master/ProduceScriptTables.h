#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// What a choice in a story of a produce run does.
class ProduceScriptConfig {
public:
    // Null for none.
    struct SkillGain {
        const Skill* skill = nullptr;
        int32_t level = 0;
    };
    struct DiscountGain {
        const SkillDiscount* discount = nullptr;
        int32_t level = 0;
    };

    int32_t scriptId = 0;
    // Number of the choice.
    int32_t internalId = 0;
    float strength = 0;
    float agility = 0;
    float dexterity = 0;
    float spirit = 0;
    float stamina = 0;
    int32_t motivation = 0;
    // Character group id and change.
    std::vector<std::pair<int32_t, int32_t>> characterEvaluations;
    int32_t playerEvaluation = 0;
    SkillGain attackSkill;
    SkillGain defenseSkill;
    SkillGain supportSkill;
    DiscountGain skillDiscount;
    int32_t itemId = 0;
    int32_t itemCount = 0;

    void read(const VariantMap& row, const Data& data);
};

// A story of a produce run and when it may come.
class ProduceScript {
public:
    // What starts the story.
    enum PartType : int32_t {
        FIRST_HALF = 1,
        SECOND_HALF,
        THIRD_SLOT,
        BEFORE_BATTLE,
        INJURY,
        REST,
        REFRESH,
        SPECIAL_TRAINING,
        TRICK,
        CHARACTER,
        SPECIAL_TAG,
        SECTION,
        EPILOGUE,
        BATTLE_WON,
        BATTLE_LOST
    };

    // The turns from the first to the last, both included.
    int32_t startTurn = 0;
    int32_t endTurn = 0;
    int32_t partType = 0;
    std::string title;
    std::string scriptPath;
    // Weight when one of several is drawn.
    int32_t rate = 0;
    // What the character has to think of the player.
    int32_t evaluationValue = 0;
    int32_t scriptId = 0;
    // See `isFullfilledRarity`.
    int32_t scriptRarityType = 0;
    std::vector<int32_t> combinationCharacterGroupIds;
    std::vector<int32_t> ignoreCharacterGroupIds;
    bool trainingCampFlag = false;

    void read(const VariantMap& row, const Data& data);
    // Whether a character of this rarity may have the story.
    bool isFullfilledRarity(int32_t rarity) const;
};

// A story that belongs to a character, as the main one of a run or as a partner.
class ProduceCharacterScript {
public:
    int32_t characterId = 0;
    const ProduceScript* script = nullptr;
    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    int32_t routeId = 0;
    bool mainCharacterFlag = false;
    // 0 for none.
    int32_t eventId = 0;

    void read(const VariantMap& row, const Data& data);
};

// A story of the course itself.
class ProduceMainScript {
public:
    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    int32_t routeId = 0;
    int32_t scriptId = 0;
    const ProduceScript* script = nullptr;
    // 0 for none.
    int32_t eventId = 0;
    int32_t characterId = 0;

    void read(const VariantMap& row, const Data& data);
};

// The stories of a produce run and when they come.
class ProduceScriptTables {
public:
    const ProduceScript* findProduceScript(int32_t scriptId) const { return _produceScriptIndex.find(scriptId); }
    // The last row of the table first.
    std::vector<const ProduceScriptConfig*> getProduceScriptConfigPtrList(int32_t scriptId) const {
        return _produceScriptConfigIndex.find(scriptId);
    }
    std::vector<const ProduceMainScript*> findProduceMainScriptPtrList(int32_t produceId, int32_t routeId) const;

    std::vector<const ProduceCharacterScript*> findProduceCharacterScriptLists(int32_t characterId) const;
    const ProduceCharacterScript* findProduceCharacterScriptByScriptId(int32_t scriptId) const;
    // These three go through the character's rows from the last of the table to the first.
    const ProduceCharacterScript* findProduceCharacterScriptByScriptId(int32_t characterId, int32_t scriptId) const;
    std::vector<const ProduceCharacterScript*> findProduceCharacterScriptListByFlag(int32_t characterId, bool asMain) const;
    std::vector<const ProduceCharacterScript*> findProduceCharacterScriptListByEventId(int32_t characterId,
                                                                                       int32_t eventId) const;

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

/*
 * Fills characters and the tables around them from rows, and answers lookups over them.
 * `Character::read` joins a character to its group, element, style, statuses and bonuses by
 * pointer, so those tables have to be loaded before the characters. Default skills come later:
 * `attachDefaultSkills` hands them out once the characters and their index exist, and
 * `findLeaderSkill` finds nothing until then. Some lookups go through an index, which has to be
 * built first, while the others scan their table. A lookup for a single row gives null when
 * nothing fits.
 */
#include "app/parameter/master/CharacterTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void CharacterStatus::read(const VariantMap& row, const Data& data) {
    characterId = rowInt(row, "characterId");
    battleStatus = data.findBattleStatusById(rowInt(row, "battleStatusType"));
    minValue = rowInt(row, "minValue");
    middleValue = rowInt(row, "middleValue");
    middleLevel = rowInt(row, "middleLevel");
    maxValue = rowInt(row, "maxValue");
}

void CharacterStatusUp::read(const VariantMap& row, const Data& data) {
    battleStatus = data.findBattleStatusById(rowInt(row, "battleStatusType"));
    battleStatusRank = rowInt(row, "battleStatusRank");
    upValue = rowFloat(row, "upValue");
    strength = rowInt(row, "strength");
    agility = rowInt(row, "agility");
    dexterity = rowInt(row, "dexterity");
    spirit = rowInt(row, "spirit");
}

void CharacterStatusUpAdjustment::read(const VariantMap& row, const Data&) {
    growthId = rowInt(row, "growthId");
    hpValue = rowFloat(row, "hpValue");
    attackValue = rowFloat(row, "attackValue");
    defenseValue = rowFloat(row, "defenseValue");
    speedValue = rowFloat(row, "speedValue");
    criticalHitRateValue = rowFloat(row, "criticalHitRateValue");
    criticalDamageValue = rowFloat(row, "criticalDamageValue");
    effectHitRateValue = rowFloat(row, "effectHitRateValue");
    effectResistanceValue = rowFloat(row, "effectResistanceValue");
}

void CharacterGroup::read(const VariantMap& row, const Data&) {
    characterGroupId = rowInt(row, "characterGroupId");
    kana = rowText(row, "kana");
    nickname = rowText(row, "nickname");
    roleType = rowEnum<RoleType>(row, "roleType");
    manFlag = rowBool(row, "manFlag");
    mobCharacterFlag = rowBool(row, "mobCharacterFlag");
    comicThumbnailImagePath = rowText(row, "comicThumbnailImagePath");
    // Without a thumbnail the ids stay unread, so `findCharacterGroupByComicId` cannot return such
    // a group.
    if (!comicThumbnailImagePath.empty()) comicIds = rowIntList(row, "comicIds");
    voiceActor = rowText(row, "voiceActor");
}

void Character::read(const VariantMap& row, const Data& data) {
    characterId = rowInt(row, "characterId");
    rarityType = rowInt(row, "rarityType");
    name = rowText(row, "name");
    itemId = rowInt(row, "itemId");
    // The group is kept as a pointer into its table. Adding groups after this could move them in
    // memory and leave the pointer dangling.
    characterGroup = data.findCharacterGroupById(rowInt(row, "characterGroupId"));
    element = data.findElementByType(rowEnum<Element::Type>(row, "elementType"));
    style = data.findStyleByType(rowInt(row, "styleType"));
    trainingId = rowInt(row, "trainingId");
    statuses = data.findCharacterStatusPtrListById(characterId);
    flavorText = rowText(row, "flavorText");
    modelPath = rowText(row, "modelPath");
    standingImagePath = rowText(row, "standingImagePath");
    squareThumbnailImagePath = rowText(row, "squareThumbnailImagePath");
    battleThumbnailImagePath = rowText(row, "battleThumbnailImagePath");
    btnImagePath = rowText(row, "btnImagePath");
    cutInImagePath = rowText(row, "cutInImagePath");
    upEvaluation = rowInt(row, "upEvaluation");
    trainingJoinRate = rowFloat(row, "trainingJoinRate");
    // This list has the last row of the table first. `getActiveCharacterBonusListByLevelRange`
    // depends on that order when two levels are equal.
    bonusConditions = data.findCharacterBonusPtrListByCharacterId(characterId);
    mainBonusConditions = data.findMainCharacterBonusPtrListByCharacterGroupId(characterId);
}

void CharacterExpression::read(const VariantMap& row, const Data&) {
    characterGroupId = rowInt(row, "characterGroupId");
    characterExpressionType = rowInt(row, "characterExpressionType");
    poseImagePath = rowText(row, "poseImagePath");
    faceImagePath = rowText(row, "faceImagePath");
}

void BattleCharacterSalePrice::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    price = rowInt(row, "price");
}

void EnemyExp::read(const VariantMap& row, const Data&) {
    rank = rowInt(row, "rank");
    exp = rowInt(row, "exp");
}

void CharacterAwaken::read(const VariantMap& row, const Data&) {
    itemId = rowInt(row, "itemId");
    awakenItemEffectType = rowEnum<AwakenItemEffectType>(row, "awakenItemEffectType");
    awakenLimitCharacterId = rowInt(row, "awakenLimitCharacterId");
}

void CharacterAwakenConsumeCoin::read(const VariantMap& row, const Data&) {
    awakenCount = rowInt(row, "awakenCount");
    coin = rowInt(row, "coin");
}

const char* CharacterGroup::getTypeStr(int32_t type) {
    switch (type) {
        case 1: return "ch";
        case 2: return "np";
        case 3: return "mt";
        // An unknown type gives an empty text and not null, so the result can be used as a string
        // without a check.
        default: return "";
    }
}

// Goes through the skills in the order in which `attachDefaultSkills` added them and returns the
// first leader skill. An entry whose skill the rules don't know is passed over.
const Skill* Character::findLeaderSkill() const {
    for (const DefaultSkill* entry : defaultSkills) {
        const Skill* skill = rules().findSkill(entry->skillId);
        if (skill && skill->skillType == Skill::TYPE_LEADER) return skill;
    }
    return nullptr;
}

// Counts once and keeps the answer in `_amState`, so scripts that change after the first call no
// longer affect it.
bool Character::isAM() const {
    if (_amState != 0) return _amState < 0;
    int first = 0, second = 0;
    for (const ProduceCharacterScript* entry : rules().findProduceCharacterScriptListByFlag(characterId, false)) {
        const ProduceScript* script = entry->script;
        // Only the character's ordinary scripts count: those of an event, those shared with other
        // groups and entries without a script are left out.
        if (entry->eventId != 0 || !script || !script->combinationCharacterGroupIds.empty()) continue;
        first += script->partType == 1;
        second += script->partType == 2;
    }
    // A tie counts as no: 3 scripts against 2 store -1, while 2 against 2, or none at all, store
    // 1. Storing 1 and not 0 for "no" is what prevents another count at the next call.
    _amState = second < first ? -1 : 1;
    return _amState < 0;
}

// Keeps one condition for each logic type and replaces it when a higher level turns up. With
// levels 5, 20 and 30 of one type and a range from 1 to 20, the bonus of level 20 remains. A range
// whose start lies above its end gives an empty list.
std::vector<const CharacterBonus*> Character::getActiveCharacterBonusListByLevelRange(int from, int to) const {
    std::vector<const CharacterBonusCondition*> active;
    for (const CharacterBonusCondition* condition : bonusConditions) {
        // A condition without a bonus has to be dropped here, because the comparison below reads
        // the logic type through that pointer.
        if (condition->level < from || condition->level > to || !condition->characterBonus) continue;
        const auto kept = std::find_if(active.begin(), active.end(), [&](const CharacterBonusCondition* other) {
            // The effect type is not compared, so bonuses of one logic type replace each other
            // even if they apply to different things.
            return other->characterBonus->characterBonusLogicType == condition->characterBonus->characterBonusLogicType;
        });
        // On equal levels the condition met first stays, which is the later row of the table. A
        // replacement takes over the old place, so the result is ordered by when each logic type
        // first appeared.
        if (kept == active.end())
            active.push_back(condition);
        else if ((*kept)->level < condition->level)
            *kept = condition;
    }
    std::vector<const CharacterBonus*> bonuses;
    for (const CharacterBonusCondition* condition : active) bonuses.push_back(condition->characterBonus);
    return bonuses;
}

// Each rarity adds five levels: rarity 1 ends at 15 and rarity 6 at 40.
int32_t Character::getMaxLevel(int32_t rarity) { return rarity >= 1 && rarity <= 6 ? 10 + 5 * rarity : 0; }

// Reverses `getMaxLevel` at its limits: 20 / 5 - 2 is 2, and rarity 2 ends at level 20. The clamp
// gives 1 for low levels, where the formula falls to 0 or below, and 6 beyond level 40.
int32_t Character::needRarity(int32_t level) { return std::clamp(level / 5 - 2, 1, 6); }

int32_t CharacterAwaken::getRequiredFragmentNum(int32_t, int32_t) { return 100; }

const Character* CharacterTables::findCharacterByItemId(int32_t itemId) const {
    return findFirst(_characters, [=](const Character& character) { return character.itemId == itemId; });
}

std::vector<const Character*> CharacterTables::getCharacterListAtCharacterGroupId(int32_t characterGroupId) const {
    return findAll(_characters, [=](const Character& character) {
        // A character whose group was not found has a null pointer here and belongs to no list.
        return character.characterGroup && character.characterGroup->characterGroupId == characterGroupId;
    });
}

const CharacterGroup* CharacterTables::findCharacterGroupById(int32_t characterGroupId) const {
    return findFirst(_characterGroups, [=](const CharacterGroup& group) { return group.characterGroupId == characterGroupId; });
}

std::vector<const CharacterGroup*> CharacterTables::findCharacterGroupByMobFlag(bool mobCharacterFlag) const {
    return findAll(_characterGroups, [=](const CharacterGroup& group) { return group.mobCharacterFlag == mobCharacterFlag; });
}

const CharacterGroup* CharacterTables::findCharacterGroupByComicId(int32_t comicId) const {
    return findFirst(_characterGroups, [=](const CharacterGroup& group) {
        return std::find(group.comicIds.begin(), group.comicIds.end(), comicId) != group.comicIds.end();
    });
}

std::vector<const CharacterStatusUp*> CharacterTables::findCharacterStatusUpPtrListByBattleStatusType(
    BattleStatusType type) const {
    return findAll(_characterStatusUps,
                   [=](const CharacterStatusUp& up) { return up.battleStatus && up.battleStatus->type == type; });
}

const CharacterStatusUpAdjustment* CharacterTables::findCharacterStatusUpAdjustmentByGrowthId(int32_t growthId) const {
    return findFirst(_characterStatusUpAdjustments,
                     [=](const CharacterStatusUpAdjustment& adjustment) { return adjustment.growthId == growthId; });
}

const CharacterExpression* CharacterTables::findCharacterExpression(int32_t characterGroupId, int32_t expressionType) const {
    // Stories name the character itself.
    const Character* const character = findCharacterById(characterGroupId);
    // The id may be a character's or a group's. Character 100101 is turned into its group, such as
    // 1001, while an id that is no character's is used as it stands.
    if (character && character->characterGroup) characterGroupId = character->characterGroup->characterGroupId;
    for (const CharacterExpression* expression : _characterExpressionIndex.find(characterGroupId))
        if (expression->characterExpressionType == expressionType) return expression;
    return nullptr;
}

const CharacterAwaken* CharacterTables::findCharacterAwaken(int32_t itemId) const {
    return findFirst(_characterAwakens, [=](const CharacterAwaken& awaken) { return awaken.itemId == itemId; });
}

// The character has to match exactly. An item for no particular character is found only by asking
// for 0, not as a fallback for another id.
const CharacterAwaken* CharacterTables::findCharacterAwaken(AwakenItemEffectType type, int32_t characterId) const {
    return findFirst(_characterAwakens, [=](const CharacterAwaken& awaken) {
        return awaken.awakenItemEffectType == type && awaken.awakenLimitCharacterId == characterId;
    });
}

const CharacterAwakenConsumeCoin* CharacterTables::findCharacterAwakenConsumeCoin(int32_t awakenCount) const {
    return findFirst(_characterAwakenConsumeCoins,
                     [=](const CharacterAwakenConsumeCoin& cost) { return cost.awakenCount == awakenCount; });
}

const BattleCharacterSalePrice* CharacterTables::findBattleCharacterSalePrice(int32_t rank) const {
    return findFirst(_battleCharacterSalePrices, [=](const BattleCharacterSalePrice& price) { return price.rank == rank; });
}

const EnemyExp* CharacterTables::findEnemyExp(int32_t rank) const {
    return findFirst(_enemyExps, [=](const EnemyExp& exp) { return exp.rank == rank; });
}

// Stores pointers to the elements of `skills`, so that vector has to outlive the characters' use
// of them and must not be resized afterwards.
void CharacterTables::attachDefaultSkills(const std::vector<DefaultSkill>& skills) {
    // Clearing first lets this run again without listing a skill twice.
    for (Character& character : _characters) character.defaultSkills.clear();
    for (const DefaultSkill& skill : skills) {
        const Character* owner = findCharacterById(skill.characterId);
        // The index gives a const pointer, so its distance from the start of `_characters` is used
        // to reach the same element for writing. This works only while the index points into this
        // very vector. Skills of unknown characters are skipped.
        if (owner) _characters[owner - _characters.data()].defaultSkills.push_back(&skill);
    }
}

}  // namespace talvek::parameter::master

/*
 * Manages the cast of a run: the main character, kept apart, and the members around it, from
 * companions and random teammates to the judge. One list owns the members by unique_ptr, while the
 * menus and the callers see them through raw pointers, so dismiss clears the menus before it
 * destroys one. At the start the main character comes first, then the companions and the partner,
 * then addRegularMob, which fills up around them. Bonuses are cached when a character is first
 * asked about. Evaluations influence what teammates learn and the level at which they fight.
 */
#include "app/parameter/produce/ProduceCharacter.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/ProduceCalculator.h"
#include "app/parameter/produce/ThisRun.h"

namespace talvek::parameter {

using master::LogicType;
using user::AcquaintanceCharacter;

namespace {

using Acquaintances = ProduceCharacter::Acquaintances;
using Members = std::vector<std::unique_ptr<AcquaintanceCharacter>>;
using RoleType = ProduceCharacter::RoleType;

constexpr int MAIN_CHARACTER_LEVEL = 10;
// Counts the playable members together, so companions and the course's own characters take places
// from the random ones.
constexpr int FIRST_TEAMMATE_COUNT = 23;
// A teammate's level grows to this with its evaluation.
constexpr float MAX_BATTLE_LEVEL = 40, EVALUATION_AT_MAX_LEVEL = 120;

// styleOf casts the master data's styleType to these, so the numbers have to agree with it. 0
// means no style and matches none of them.
enum Style : int32_t { ATTACKER = 1, DEFENDER, SUPPORTER };

constexpr int NORMAL_SLOT = 1;
// By slot: the chance in percent that a training improves a teammate's skill, and that it teaches one.
struct SlotChances {
    float levelUp;
    int learn;
    int evaluationToLearn;
};
// Row 0 also serves slots beyond the table. Slot 1 has 0 to learn, since its skill is given when a
// teammate joins. Slot 3 needs an evaluation of 60 before it can be learned, slot 4 one of 100.
constexpr SlotChances SLOT_CHANCES[] = {{0, 0, 0}, {19, 0, 0}, {8, 80, 0}, {4, 50, 60}, {0.5f, 10, 100}};

// Those that are never equipped by hand: the normal skill and the passive ones.
constexpr int32_t UNEQUIPPED_SKILL_TYPES[] = {2, 5, 6};

int32_t styleOf(const master::Character* character) {
    return character && character->style ? int32_t(character->style->styleType) : 0;
}

template <class Test>
Acquaintances select(const Members& members, Test test) {
    Acquaintances found;
    for (const auto& member : members)
        if (test(*member)) found.push_back(member.get());
    return found;
}

template <class Test>
AcquaintanceCharacter* first(const Members& members, Test test) {
    for (const auto& member : members)
        if (test(*member)) return member.get();
    return nullptr;
}

// No menu keeps a trainee who has left.
void dismiss(Members& members, const AcquaintanceCharacter* leaving) {
    // The menus hold raw pointers, so they have to let go before the erase below destroys the
    // member.
    for (user::Menu& menu : thisRun::training().menus)
        menu.trainees.erase(std::remove(menu.trainees.begin(), menu.trainees.end(), leaving), menu.trainees.end());
    // The member has to be in the list, as erasing at end() is undefined.
    members.erase(std::find_if(members.begin(), members.end(), [=](const auto& member) { return member.get() == leaving; }));
}

// How much of its level a teammate may bring to a round.
float levelShare(master::ProduceBattleType type) {
    // getLevel multiplies its cap with this: a companion of level 40 may bring 8 to the first
    // round and 12 to the second.
    switch (type) {
        case master::ProduceBattleType::FIRST_ROUND: return 0.2f;
        case master::ProduceBattleType::SECOND_ROUND: return 0.3f;
        case master::ProduceBattleType::THIRD_ROUND: return 0.65f;
        default: return 1;
    }
}

// The styles that a main character of this one lacks.
std::vector<int32_t> stylesToAdd(int32_t style) {
    switch (style) {
        case ATTACKER: return {SUPPORTER};
        case DEFENDER: return {SUPPORTER, ATTACKER};
        case SUPPORTER: return {ATTACKER};
        default: return {};
    }
}

// Moves one of the candidates out of the list, with all who are the same character.
AcquaintanceCharacter* takeOne(Acquaintances& list, const Acquaintances& candidates) {
    // The candidates must not be empty. The pick is stored before the erase, so list and
    // candidates may be the same vector.
    AcquaintanceCharacter* const taken = candidates[size_t(randomInt(0, int(candidates.size()) - 1))];
    // Random teammates are drawn with repetition, so a character can be in the list several times.
    // Removing its doubles keeps it from being picked from there again.
    const auto isSame = [=](const auto* member) { return member->getCharacterId() == taken->getCharacterId(); };
    list.erase(std::remove_if(list.begin(), list.end(), isSame), list.end());
    return taken;
}

AcquaintanceCharacter* takeOneOfStyle(Acquaintances& list, int32_t style) {
    Acquaintances candidates;
    for (AcquaintanceCharacter* member : list)
        if (styleOf(member->getCharacterParam()) == style) candidates.push_back(member);
    return candidates.empty() ? nullptr : takeOne(list, candidates);
}

// Gives the skill that the teammate learned, or null.
const master::Skill* trainSkills(user::Teammate& teammate) {
    // Grows with the level: 1.8 at level 10, 3.24 at 20, about 18.9 at 50. It counts for improving
    // alone, so slot 1 at level 20 has a chance of 19 + 3.24.
    const double levelBonus = std::pow(1.8, teammate.character->level / 10.0);
    std::vector<user::BattleCharacterSkill*> improvable;
    const master::DefaultSkill* learnable = nullptr;
    for (const master::DefaultSkill* row : teammate.getCharacterParam()->defaultSkills) {
        const int draw = drawPercent();
        if (row->slot == 0) continue;
        const SlotChances& chances = SLOT_CHANCES[size_t(row->slot) < std::size(SLOT_CHANCES) ? row->slot : 0];
        // A known skill can rise as often as it has corrections: with 4 rows, one at level 4 still
        // gets to 5 and then stops.
        if (user::BattleCharacterSkill* known = teammate.findBattleSkillBySkillId(row->skillId)) {
            if (draw <= chances.levelUp + levelBonus &&
                int(rules().findSkillCorrections(row->skillId).size()) >= known->skillLevel)
                improvable.push_back(known);
        } else if (draw <= chances.learn && teammate.evaluation >= chances.evaluationToLearn) {
            // At most one skill is learned at a time. The lowest slot goes first, and of equal
            // slots the later row.
            if (!learnable || row->slot <= learnable->slot) learnable = row;
        }
    }
    // One of the improvable skills rises by one level. This comes before addSkill, so that the
    // pointers are used before the teammate's skills change.
    if (!improvable.empty()) ++randomElement(improvable)->skillLevel;

    const master::Skill* const skill = learnable ? rules().findSkill(learnable->skillId) : nullptr;
    if (skill) teammate.addSkill({skill, 1, learnable->slot});
    return skill;
}

}  // namespace

// --- Before the start.

void ProduceCharacter::setMainCharacterBase(const user::ProduceCharacter* character) {
    if (!ASSERTED(character && character->master)) return;
    // Held as a plain pointer, so the record has to outlive its use in the run.
    mainProduceCharacter = character;
    // Replaces the whole fighter, so skills set earlier would be lost;
    // setMainBattleCharacterSkillList has to come later.
    mainBattleCharacter = user::BattleCharacter(character->master, MAIN_CHARACTER_LEVEL);
    mainCharacterBonusList = character->getActiveMainCharacterBonusList();
    allowSkillDiscount(master::SkillRarityType::NORMAL, character->master->element);
}

AcquaintanceCharacter* ProduceCharacter::addCompanion(const user::ProduceCharacter* character) {
    std::unique_ptr<AcquaintanceCharacter> created = AcquaintanceCharacter::create(character);
    // A judge cannot be a companion: the new object is dropped here, and the caller gets null.
    if (!created || created->getRoleType() == RoleType::JUDGE) return nullptr;
    AcquaintanceCharacter* const companion = addMemberCharacter(std::move(created));
    companion->setEventCharacterFlg(true);
    // The companion has to be a member by now. The bonus lookup searches the members, and would
    // otherwise keep an empty list for this character.
    const float evaluation = findBonusEffectValue(companion->getCharacterId(), LogicType::FIRST_EVALUATION, false);
    companion->adjustEvaluation(evaluation, companion->getMaxEvaluation());

    auto* const teammate = dynamic_cast<user::Teammate*>(companion);
    if (!teammate) return companion;
    for (const master::DefaultSkill* row : character->master->defaultSkills) {
        // Slots 2 to 4 are left to trainSkills. The rest come along at once, at the level of their
        // row.
        const bool isLearnedInTraining = row->slot > NORMAL_SLOT && size_t(row->slot) < std::size(SLOT_CHANCES);
        const master::Skill* const skill = rules().findSkill(row->skillId);
        if (skill && !isLearnedInTraining) teammate->addSkill({skill, row->skillLevel, row->slot});
    }
    return companion;
}

AcquaintanceCharacter* ProduceCharacter::addPartner(std::shared_ptr<user::ProduceCharacter> character) {
    // Stored before the companion is made, because the companion refers to the record without
    // owning it.
    partner = std::move(character);
    AcquaintanceCharacter* const companion = addCompanion(partner.get());
    if (companion) companion->setPartnerFlg(true);
    return companion;
}

// --- Coming and going.

AcquaintanceCharacter* ProduceCharacter::addMemberCharacter(std::unique_ptr<AcquaintanceCharacter> member) {
    // Null is not stored, so the searches can read the members without a check.
    return member ? _memberCharacterList.emplace_back(std::move(member)).get() : nullptr;
}

// A member needs a record, and a mob has none from a player, so it gets one that holds just the
// master character. It is owned here, apart from the member, and dismiss does not remove it.
user::ProduceCharacter* ProduceCharacter::createDummyCharacter(const master::Character* character) {
    user::ProduceCharacter* const dummy = _dummyCharacters.emplace_back(std::make_unique<user::ProduceCharacter>()).get();
    dummy->master = character;
    return dummy;
}

std::unique_ptr<AcquaintanceCharacter> ProduceCharacter::createMobCharacter(const master::Character* character) {
    std::unique_ptr<AcquaintanceCharacter> mob = AcquaintanceCharacter::create(createDummyCharacter(character));
    if (!mob) return nullptr;
    if (mob->getRoleType() == RoleType::JUDGE) {
        mob->evaluation = configInt(master::Config::Type::JUDGE_EVALUATION);
        // The script gets the pointer before the judge joins the list. Moving the unique_ptr there
        // later does not change the address.
        thisRun::script().setJudgeScript(mob.get());
    } else if (mob->getRoleType() == RoleType::MASTER) {
        mob->evaluation = configInt(master::Config::Type::MASTER_EVALUATION);
    } else {
        mob->evaluation = configInt(master::Config::Type::TEAMMATE_EVALUATION);
        // Of the skills, the normal one comes along at level 1; slots 2 to 4 are left to training.
        for (const master::DefaultSkill* row : character->defaultSkills) {
            const master::Skill* const skill = row->slot == NORMAL_SLOT ? rules().findSkill(row->skillId) : nullptr;
            if (skill) static_cast<user::Teammate&>(*mob).addSkill({skill, 1, NORMAL_SLOT});
        }
    }
    return mob;
}

AcquaintanceCharacter* ProduceCharacter::addMob(int32_t characterId) {
    return addMemberCharacter(createMobCharacter(rules().findCharacterById(characterId)));
}

void ProduceCharacter::addMobMemberCharacters(int count, bool temporary) {
    const auto candidates = master::findAll(rules().getCharacters(), [](const master::Character& character) {
        const int32_t groupId = character.characterGroup ? character.characterGroup->characterGroupId : 0;
        return std::count(std::begin(MOB_GROUP_IDS), std::end(MOB_GROUP_IDS), groupId) > 0;
    });
    // Drawn with repetition, so the same character may join more than once. A count of zero or
    // less adds nobody, which addRegularMob relies on.
    for (int i = 0; i < count; ++i)
        if (AcquaintanceCharacter* mob = addMemberCharacter(createMobCharacter(randomElement(candidates))))
            mob->temporaryFlag = temporary;
}

void ProduceCharacter::addRegularMob(int32_t produceId) {
    for (const master::Character* unique : rules().generateMobCharactersByProduceId(produceId)) {
        const auto isOfGroup = [=](const auto& member) {
            return member.getCharacterParam()->characterGroup == unique->characterGroup;
        };
        // A group is taken when a companion, the main character or an earlier one of the course's
        // own belongs to it, so the main character and the companions have to be set before this
        // call.
        if (first(_memberCharacterList, isOfGroup) || unique->characterGroup == getMainCharacterParam()->characterGroup) continue;
        if (AcquaintanceCharacter* mob = addMob(unique->characterId)) mob->setCanBattleFlag(false);
    }
    // Counted after the course's own characters have joined: with 8 playable members 15 are added,
    // with 23 or more none.
    addMobMemberCharacters(FIRST_TEAMMATE_COUNT - int(getCharactersParamByRole(RoleType::PLAYABLE).size()), false);
    addMob(JUDGE_ID);
}

void ProduceCharacter::replaceUniqueMobCharacters() {
    int count = 0;
    const int32_t produceId = thisRun::progress().produceId;
    for (const master::Character* unique : rules().generateMobCharactersByProduceId(produceId)) {
        const AcquaintanceCharacter* const member = findCharacterByCharacterId(unique->characterId);
        // A companion stays even when it is one of the course's own characters, and so does anyone
        // whose role is not playable.
        if (!member || member->eventCharacterFlg || member->getRoleType() != RoleType::PLAYABLE) continue;
        dismiss(_memberCharacterList, member);
        ++count;
    }
    // As many random teammates come as have left. They are not temporary, and unlike the
    // characters from addRegularMob they are not barred from battles here.
    addMobMemberCharacters(count, false);
}

void ProduceCharacter::addTemporaryCharacterWithStorm() {
    if (AcquaintanceCharacter* visitor = addMob(STORM_VISITOR_ID)) visitor->temporaryFlag = true;
}

void ProduceCharacter::deleteTemporaryCharacter() {
    // select gives a separate list of pointers, so dismiss can erase members while the loop goes
    // on.
    for (const auto* leaving : select(_memberCharacterList, [](const auto& member) { return member.temporaryFlag; }))
        dismiss(_memberCharacterList, leaving);
}

// --- Who is there.

const AcquaintanceCharacter* ProduceCharacter::findCharacterByCharacterId(int32_t characterId) const {
    return findCharacterByCharacterIdUnConst(characterId);
}

AcquaintanceCharacter* ProduceCharacter::findCharacterByCharacterIdUnConst(int32_t characterId) const {
    // Of several members with the same id, the one who joined first is found.
    return first(_memberCharacterList, [=](const auto& member) { return member.getCharacterId() == characterId; });
}

user::Teammate* ProduceCharacter::findTeammateByCharacterId(int32_t characterId) const {
    AcquaintanceCharacter* const member = findCharacterByCharacterIdUnConst(characterId);
    // A missing member is an error of the caller. A member who is no teammate gives null without
    // this complaint.
    if (!member) assertFailed("it != std::end(_memberCharacterList)", __FILE__, __LINE__);
    return dynamic_cast<user::Teammate*>(member);
}

user::Judge* ProduceCharacter::getJudge() const {
    const auto isJudge = [](const auto& member) { return member.getRoleType() == RoleType::JUDGE; };
    auto* const judge = dynamic_cast<user::Judge*>(first(_memberCharacterList, isJudge));
    if (!judge) assertFailed("dynamic_cast<user::Judge*>(*iter)", __FILE__, __LINE__);
    return judge;
}

AcquaintanceCharacter* ProduceCharacter::findStormVisitor() const {
    // Outside the storm nobody is found, even if a member with this id is still in the list.
    if (!thisRun::progress().isCommingStorm()) return nullptr;
    return findCharacterByCharacterIdUnConst(STORM_VISITOR_ID);
}

std::vector<user::Master*> ProduceCharacter::getMasterList() const {
    std::vector<user::Master*> masters;
    for (const auto& member : _memberCharacterList)
        if (auto* const teacher = dynamic_cast<user::Master*>(member.get())) masters.push_back(teacher);
    return masters;
}

Acquaintances ProduceCharacter::getCharactersParamByRole(RoleType role) const {
    return select(_memberCharacterList, [=](const auto& member) { return member.getRoleType() == role; });
}

Acquaintances ProduceCharacter::getEventCharacters() const {
    return select(_memberCharacterList, [](const auto& member) { return member.eventCharacterFlg; });
}

Acquaintances ProduceCharacter::getOtherCharacters() const {
    // Masters who are not companions belong here too, and so do temporary members.
    return select(_memberCharacterList,
                  [](const auto& member) { return !member.eventCharacterFlg && member.getRoleType() != RoleType::JUDGE; });
}

Acquaintances ProduceCharacter::getStotyCharactersByGroupId(int32_t groupId) const {
    return select(_memberCharacterList,
                  [=](const auto& member) { return member.eventCharacterFlg && member.getCharacterGroupId() == groupId; });
}

bool ProduceCharacter::hasEventCharacterGroup(int32_t groupId) const {
    // Just the first member of the group is asked, so a companion has to join before others of its
    // group.
    const auto* found = first(_memberCharacterList, [=](const auto& member) { return member.getCharacterGroupId() == groupId; });
    return found && found->eventCharacterFlg;
}

bool ProduceCharacter::isTrickEnable() const {
    return first(_memberCharacterList, [](const auto& member) { return member.isTrickable(); }) != nullptr;
}

float ProduceCharacter::changeJudgeEvaluation(float amount) {
    user::Judge* const judge = getJudge();
    return judge ? float(judge->adjustEvaluation(float(judge->evaluation) + amount, judge->getMaxEvaluation())) : 0;
}

// --- Skills and discounts.

void ProduceCharacter::setMainBattleCharacterSkillList(const std::vector<user::BattleCharacterSkill>* skills) {
    mainBattleCharacter.skills = *skills;
}

// False for an empty list, and also while the normal skill is all that is possessed.
bool ProduceCharacter::hasEquipSkill() const {
    return std::any_of(possessionSkillList.begin(), possessionSkillList.end(), [](const user::BattleCharacterSkill& entry) {
        return std::count(std::begin(UNEQUIPPED_SKILL_TYPES), std::end(UNEQUIPPED_SKILL_TYPES), entry.skill->skillType) == 0;
    });
}

master::ProduceScriptConfig::SkillGain* ProduceCharacter::findSkillGain(master::ProduceScriptConfig& config) const {
    // The const_cast is allowed because config itself came in as non-const.
    return const_cast<master::ProduceScriptConfig::SkillGain*>(findSkillGain(std::as_const(config)));
}

// A story's reward has one gain per style, and the main character's style picks among them.
// Without a style the result is null, so callers have to check it.
const master::ProduceScriptConfig::SkillGain* ProduceCharacter::findSkillGain(const master::ProduceScriptConfig& config) const {
    switch (styleOf(getMainCharacterParam())) {
        case ATTACKER: return &config.attackSkill;
        case DEFENDER: return &config.defenseSkill;
        case SUPPORTER: return &config.supportSkill;
        default: return nullptr;
    }
}

const master::SkillDiscountDetail* ProduceCharacter::findSkillDiscount(int32_t discountId) const {
    for (const master::SkillDiscountDetail* held : skillDiscountList)
        if (held->discount->discountId == discountId) return held;
    return nullptr;
}

void ProduceCharacter::addSkillDiscount(const master::SkillDiscountDetail* detail) {
    if (!ASSERTED(detail && detail->discount)) return;
    // A discount is held at one level: the new detail takes the place of the old one, even if its
    // level is lower.
    if (const master::SkillDiscountDetail* held = findSkillDiscount(detail->discount->discountId))
        std::replace(skillDiscountList.begin(), skillDiscountList.end(), held, detail);
    else
        skillDiscountList.push_back(detail);
}

bool ProduceCharacter::isSkillDiscountMaxLevel(master::Element::Type element, master::SkillRarityType rarity) const {
    for (const master::SkillDiscountDetail* held : skillDiscountList) {
        const master::SkillDiscount& discount = *held->discount;
        // The top is reached when the rules have no row for the next level: a discount held at 3
        // is at its top if there is no 4. One that is not held gives false.
        if (discount.skillRarityType == rarity && discount.element && discount.element->elementType == element)
            return !rules().findSkillDiscountDetail(discount.discountId, held->discountLevel + 1);
    }
    return false;
}

void ProduceCharacter::allowSkillDiscount(master::SkillRarityType rarity, const master::Element* element) {
    const master::SkillDiscount* const discount = rules().findSkillDiscount(rarity, element);
    // Added once, however many stories offer it.
    if (discount && std::count(canGetSkillDiscountList.begin(), canGetSkillDiscountList.end(), discount) == 0)
        canGetSkillDiscountList.push_back(discount);
}

void ProduceCharacter::setCanGetSkillDiscountListByScriptConfig(const std::vector<const master::ProduceScriptConfig*>& configs) {
    for (const master::ProduceScriptConfig* config : configs) {
        const auto* const gain = findSkillGain(*config);
        if (gain && gain->skill) allowSkillDiscount(gain->skill->skillRarityType, gain->skill->element);
    }
}

void ProduceCharacter::setLevelUpSkillAcquaintanceCharacter(const Acquaintances& trainees, user::TrainingResult* result) {
    for (AcquaintanceCharacter* trainee : trainees) {
        auto* const teammate = dynamic_cast<user::Teammate*>(trainee);
        const master::Skill* const learned = teammate ? trainSkills(*teammate) : nullptr;
        // Other teammates learn as well, but the result tells of the companions alone.
        if (learned && teammate->eventCharacterFlg) result->learnedSkills.emplace_back(teammate, learned);
    }
}

// --- Bonuses.

const ProduceCharacter::Bonuses& ProduceCharacter::findActiveCharacterBonusPtrList(int32_t characterId,
                                                                                   bool mainCharacterBonus) const {
    auto& cache = mainCharacterBonus ? _mainCharacterBonusCache : _characterBonusCache;
    // Looked up once per character. Someone who is not a member yet gets an empty list that stays,
    // so members have to join before their bonuses are asked for.
    const auto [entry, isNew] = cache.try_emplace(characterId);
    if (const AcquaintanceCharacter* member = isNew ? findCharacterByCharacterId(characterId) : nullptr) {
        const user::ProduceCharacter& record = *member->character;
        entry->second = mainCharacterBonus ? record.getActiveMainCharacterBonusList() : record.getActiveCharacterBonusList();
    }
    return entry->second;
}

float ProduceCharacter::findBonusEffectValue(int32_t characterId, LogicType type, bool mainCharacterBonus) const {
    // The main character's list comes from setMainCharacterBase and not from the members, so
    // mainCharacterBonus makes no difference for it.
    if (getMainCharacterParam() && characterId == getMainCharacterParam()->characterId)
        return ProduceCalculator::getEffectValue(type, mainCharacterBonusList);
    float value = ProduceCalculator::getEffectValue(type, findActiveCharacterBonusPtrList(characterId, mainCharacterBonus));
    // A master is never a main character, so both kinds count for it.
    const AcquaintanceCharacter* const member = findCharacterByCharacterId(characterId);
    if (member && member->getRoleType() == RoleType::MASTER)
        value += ProduceCalculator::getEffectValue(type, findActiveCharacterBonusPtrList(characterId, !mainCharacterBonus));
    return value;
}

// --- Battles.

void ProduceCharacter::setPartyAverageLevel() {
    // getLevel caps the teammates who are not companions by this average, so it has to be set
    // before. Companions at 30, 40 and 50 make it 40; without companions it is 1.
    const Acquaintances companions = getEventCharacters();
    float sum = 0;
    for (const AcquaintanceCharacter* companion : companions) sum += float(companion->character->level);
    partyAverageLevel = companions.empty() ? 1 : std::max(1.0f, sum / float(companions.size()));
}

int ProduceCharacter::getLevel(const AcquaintanceCharacter* member, master::ProduceBattleType type) const {
    const bool isCompanion = member->eventCharacterFlg;
    // The evaluation that a member started with, so that the level reflects what was gained in the
    // run.
    const float base = isCompanion ? findBonusEffectValue(member->getCharacterId(), LogicType::FIRST_EVALUATION, false)
                                   : float(configInt(master::Config::Type::TEAMMATE_EVALUATION));
    const float cap = levelShare(type) * (isCompanion ? float(member->character->level) : partyAverageLevel);
    // From base to 120 the level rises evenly to 40. With a base of 20, an evaluation of 70 gives
    // 50 / 2.5 = 20, but the first round still holds a companion of level 40 to 8. The base has to
    // stay below 120, or the divisor is no longer positive.
    const float earned = (float(member->evaluation) - base) / ((EVALUATION_AT_MAX_LEVEL - base) / MAX_BATTLE_LEVEL);
    const float level = std::min({earned, cap, MAX_BATTLE_LEVEL});
    return level > 1 ? int(level) : 1;
}

std::vector<user::Teammate*> ProduceCharacter::getBattleTeammates() const {
    std::vector<user::Teammate*> teammates;
    // The cast is unchecked and relies on canBattle being true for teammates alone.
    for (const auto& member : _memberCharacterList)
        if (member->canBattle()) teammates.push_back(static_cast<user::Teammate*>(member.get()));
    return teammates;
}

Acquaintances ProduceCharacter::selectBattleCharacterIds(int count) const {
    Acquaintances companions, others, chosen;
    for (user::Teammate* teammate : getBattleTeammates()) (teammate->eventCharacterFlg ? companions : others).push_back(teammate);
    // Missing styles are filled first, from the companions if one of them fits. This part does not
    // look at count, so count has to leave room for it: 2 for a defender, 1 for an attacker or a
    // supporter.
    for (const int32_t style : stylesToAdd(styleOf(getMainCharacterParam()))) {
        AcquaintanceCharacter* taken = takeOneOfStyle(companions, style);
        if (!taken) taken = takeOneOfStyle(others, style);
        if (taken) chosen.push_back(taken);
    }
    // Companions take the remaining places before anyone else. With a count of 3 and an attacker
    // as main character, a supporter is followed by two random companions, if there are as many.
    // The result is shorter when both lists run out.
    for (Acquaintances* list : {&companions, &others})
        while (int(chosen.size()) < count && !list->empty()) chosen.push_back(takeOne(*list, *list));
    return chosen;
}

void ProduceCharacter::setNextEnemyData(const std::vector<int32_t>& characterIds, DifficultyType difficulty) {
    // Replaces the previous opponents. The ids and the difficulty belong together, so one call
    // sets both.
    enemyCharacterIdList = characterIds;
    enemyDifficultyType = difficulty;
}

}  // namespace talvek::parameter

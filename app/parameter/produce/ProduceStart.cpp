/*
 * Turns a chosen party and the server's answer into a new run. The old run is cleared first, then
 * the main character and the deck go in, then the statuses with their bonuses, and the save is
 * written last. Without a ticket the run is left at its start. With one, AutoGrowth takes the
 * fighter as the statuses have left it and the run jumps to its last turn, so the statuses have to
 * be set before that.
 */
#include "app/parameter/produce/ProduceStart.h"

#include <map>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/AutoGrowth.h"
#include "app/parameter/produce/ProduceMemory.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "lib/UnixTime.h"

namespace talvek::parameter {

namespace {

// By status type, from 1.
constexpr const char* STATUS_KEYS[] = {
    "hp", "attack", "defense", "speed", "criticalHitRate", "criticalHitDamage", "effectResistance", "effectHitRate"};
// Kinds of a main character's bonus.
constexpr int32_t ADDS_TO_STATUS = 3, RAISES_STATUS = 4;

// The main character counts as the one used last.
void noteUse(const ProduceParty& party) {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    for (user::ProduceCharacter* const companion : party.deck) {
        if (companion && companion->ownerType == user::ProduceCharacter::OWN) companion->lastUsedDatetime = now;
    }
    // One more than the companions get, so that the main character is the latest although all are
    // stamped together: 1000 for them, 1001 for it. It must not be null here.
    party.mainCharacter->lastUsedDatetime = now + 1;
}

// Of several for one status only the first counts.
float findBonus(const ProduceCharacter::Bonuses& bonuses, int32_t logic, int32_t status) {
    // Zero for no match suits both kinds: nothing is added, and the factor in setStatuses stays 1.
    for (const master::CharacterBonus* const bonus : bonuses) {
        if (bonus->characterBonusLogicType == logic && bonus->effectType == status) return bonus->effectValue;
    }
    return 0;
}

void setStatuses(ProduceCharacter& characters, const VariantMap& statuses) {
    const auto& bonuses = characters.mainCharacterBonusList;
    for (int32_t status = 1; status <= int32_t(std::size(STATUS_KEYS)); ++status) {
        const float plain = statuses.at(STATUS_KEYS[status - 1]).asFloat();
        // The percentage works on the plain value alone and the fixed bonus comes on top unraised:
        // 200 from the server, 10 to add and 5 percent make 10 + 1.05 * 200 = 220.
        const float raised =
            findBonus(bonuses, ADDS_TO_STATUS, status) + (1 + findBonus(bonuses, RAISES_STATUS, status) / 100) * plain;
        characters.mainBattleCharacter.setStatus(master::BattleStatusType(status), raised);
    }
}

void growAtOnce() {
    ProduceCharacter& characters = thisRun::characters();
    AutoGrowth::Party party;
    for (const auto* const companion : characters.getEventCharacters()) party.push_back(companion->character);
    AutoGrowth growth(characters.mainBattleCharacter, *characters.mainProduceCharacter, party);
    growth.calcMainCharacterStatus();
    growth.setMainCharacterSkill();
    characters.mainBattleCharacter = growth.fighter;
    // Without the leader's skill, as in any run: it would count as one that waits to be equipped.
    characters.possessionSkillList.clear();
    for (const user::BattleCharacterSkill& learned : growth.fighter.skills)
        if (learned.skill->skillType != master::Skill::TYPE_LEADER) characters.possessionSkillList.push_back(learned);
    thisRun::condition().setCurrentSectionExp(growth.totalExperience);
    thisRun::progress().turn = ProduceProgress::LAST_TURN;
}

}  // namespace

void bookProduceStart(const ProduceParty& party, const VariantMap& answer) {
    setRunsToday(party.produceId, answer.at("psct").asInt());
    noteUse(party);

    thisRun::whole().clear();
    ProduceCharacter& characters = thisRun::characters();
    characters.setMainCharacterBase(party.mainCharacter);
    for (user::ProduceCharacter* const companion : party.deck) {
        // The lent character is told by its address, so the supporter must be the very object in
        // the deck. It goes in as the shared pointer.
        if (companion)
            companion == party.supporter.get() ? characters.addPartner(party.supporter) : characters.addCompanion(companion);
    }
    thisRun::base().pushLog("");
    thisRun::whole().produceStartSetup(party.produceId, rules().findProduceRouteId(party.produceId));
    forgetSupporters();

    setStatuses(characters, answer.at("mainCharacter").asMap());
    player().setUserState(answer.at("us").asMap(), false);
    // A run without a ticket is booked at this point, before any item is taken.
    if (party.ticketId == 0) return thisRun::localSave().save(user::SavePhase::None);
    player().subItem(party.ticketId, 1);
    growAtOnce();
    thisRun::localSave().save(user::SavePhase::Complete);
}

}  // namespace talvek::parameter

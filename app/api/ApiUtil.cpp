/*
 * Turns the short-keyed maps of the server's answers into characters and runes, and looks up what
 * they refer to in the master tables, which must be filled before. A conversion gives up with null
 * when its master entry is unknown. Optional keys go through the setters, so a missing one leaves
 * the new object's default, while keys read with at() are expected to be there. The owner travels
 * by value: a battle character may correct its id and then hands the corrected copy on to its
 * runes.
 */
#include "app/api/ApiUtil.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "engine/base/Text.h"

namespace talvek::api {

namespace {

// Slots count from 1, so the keys run from "pc1" to "pc6".
constexpr int PRODUCE_DECK_SIZE = 6;

using parameter::user::BattleCharacter;
using parameter::user::ProduceCharacter;
using parameter::user::Rune;

// The keys are parameters because main, bonus and sub options have the same three parts under
// different names.
void readOption(const VariantMap& map, const char* statusType, const char* calcType, const char* value, Rune::Option& option) {
    option.battleStatusType = parameter::master::BattleStatusType(map.at(statusType).asInt());
    option.calcType = parameter::master::Rune::CalcType(map.at(calcType).asInt());
    option.setEffectValue(map.at(value).asFloat());
}

void addSkills(const VariantVector& list, BattleCharacter& character) {
    for (const VariantValue& entry : list) {
        const VariantMap& map = entry.asMap();
        const auto* const skill = rules().findSkill(map.at("si").asInt());
        // An unknown skill is dropped and the rest move up, so an index in skills need not match
        // the server's list.
        if (!skill) continue;
        character.skills.push_back({skill, map.at("sl").asInt(), map.at("sst").asInt()});
    }
}

// A template, since each character class has its own OwnerType; they differ in the value for a
// stranger.
template <class Character>
void setOwnerOf(Character& character, Owner owner, typename Character::OwnerType stranger) {
    // Own comes before followed. For a player with id 7, an owner {7, true} gives OWN, {9, true}
    // gives FOLLOWED and {9, false} gives the stranger's value.
    const bool isOwn = owner.userId == Owner::player().userId;
    character.userId = owner.userId;
    character.ownerType = isOwn ? Character::OWN : owner.isFollowed ? Character::FOLLOWED : stranger;
}

// The run that made the character, with the party's members as texts.
void readLog(const VariantMap& map, BattleCharacter& character) {
    character.produce = rules().findProduceByProduceId(map.at("pi").asInt());
    for (int slot = 1; slot <= PRODUCE_DECK_SIZE; ++slot) {
        // A null is an empty slot. The slot number is kept with each member, so a party in slots 1
        // and 3 gives two entries that still say 1 and 3.
        const VariantValue& member = map.at(format("pc%d", slot));
        if (!member.isNull()) character.produceDeck.emplace_back(member.asString(), slot);
    }
}

}  // namespace

int32_t ApiUtil::retryCount = 0;

void ApiUtil::setInt64(const VariantMap& map, const char* key, int64_t* target) {
    if (map.has(key)) *target = map.at(key).asLong();
}

void ApiUtil::setInt32(const VariantMap& map, const char* key, int32_t* target) {
    if (map.has(key)) *target = map.at(key).asInt();
}

void ApiUtil::setString(const VariantMap& map, const char* key, std::string* target) {
    if (map.has(key)) *target = map.at(key).asString();
}

void ApiUtil::setFloat(const VariantMap& map, const char* key, float* target) {
    if (map.has(key)) *target = map.at(key).asFloat();
}

void ApiUtil::setBool(const VariantMap& map, const char* key, bool* target) {
    if (map.has(key)) *target = map.at(key).asBool();
}

Owner Owner::player() { return {parameter::player().auth.userId}; }

void ApiUtil::setOwner(BattleCharacter& fighter, Owner owner) { setOwnerOf(fighter, owner, BattleCharacter::SUPPORTER_OR_ENEMY); }

// A rune keeps just the id; whether its owner is followed is not stored.
void ApiUtil::setOwner(Rune& rune, Owner owner) { rune.userId = owner.userId; }

std::unique_ptr<ProduceCharacter> ApiUtil::convertToProduceCharacter(const VariantMap& map, Owner owner) {
    auto character = ProduceCharacter::create(map.at("ci").asInt());
    if (!character->master) return nullptr;
    setInt32(map, "rt", &character->rarityType);
    setInt32(map, "l", &character->level);
    setInt32(map, "ac", &character->awakenCount);
    // Has to come before setOwnerOf, which compares this id with the player's. Without the key the
    // caller's id stands.
    setInt64(map, "ui", &owner.userId);
    setOwnerOf(*character, owner, ProduceCharacter::SUPPORTER);
    setString(map, "un", &character->userName);
    return character;
}

std::unique_ptr<BattleCharacter> ApiUtil::convertToBattleCharacter(const VariantMap& map, Owner owner) {
    auto character = std::make_unique<BattleCharacter>();
    // The statuses are the server's, so nothing is computed from the master character.
    character->master = rules().findCharacterById(map.at("ci").asInt());
    if (!character->master) return nullptr;
    setString(map, "un", &character->userName);
    // Changes the local copy, which also goes to convertToRunes below: called with -1 and a "ui"
    // of 42, both the character and its runes belong to 42.
    setInt64(map, "ui", &owner.userId);
    setOwner(*character, owner);
    setInt64(map, "ubci", &character->userBattleCharacterId);
    setString(map, "n", &character->name);
    setInt32(map, "r", &character->rank);
    setInt32(map, "ep", &character->experiencePoint);
    setFloat(map, "h", &character->hp);
    setFloat(map, "a", &character->attack);
    setFloat(map, "d", &character->defense);
    setFloat(map, "s", &character->speed);
    setFloat(map, "chr", &character->criticalHitRate);
    setFloat(map, "chd", &character->criticalHitDamage);
    setFloat(map, "er", &character->effectResistance);
    setFloat(map, "ehr", &character->effectHitRate);

    character->addLeaderSkill();
    addSkills(map.at("sl").asVector(), *character);
    for (auto& rune : convertToRunes(map.at("rl").asVector(), owner)) character->setRune(std::move(rune));
    // Without this log the produce and its deck stay as they were created.
    if (map.has("bcl")) readLog(map.at("bcl").asMap(), *character);
    return character;
}

std::unique_ptr<Rune> ApiUtil::convertToRune(const VariantMap& map, Owner owner) {
    auto rune = std::make_unique<Rune>();
    setOwner(*rune, owner);
    setInt64(map, "uri", &rune->userRuneId);
    rune->master = rules().findRuneById(map.at("ri").asInt());
    if (!rune->master) return nullptr;
    rune->positionNo = Rune::Position(map.at("pn").asInt());
    rune->plusCount = map.at("pc").asInt();
    readOption(map, "mbst", "mect", "mev", rune->mainOption);
    // The calc type's key tells whether there is a bonus; the other two keys are read only along
    // with it.
    if (map.has("bect")) readOption(map, "bbst", "bect", "bev", rune->bonusOption);
    for (size_t i = 0; i < rune->subOptions.size(); ++i) {
        // Keys count from 1 and the array from 0: subOptions[0] is read from "sbst1", "sect1" and
        // "sev1". With "sect1" and "sect3" but no "sect2", just the first is filled.
        const int number = int(i) + 1;
        const std::string calcType = format("sect%d", number);
        // The first one that is missing ends the list.
        if (!map.has(calcType)) break;
        readOption(map, format("sbst%d", number).c_str(), calcType.c_str(), format("sev%d", number).c_str(), rune->subOptions[i]);
    }
    return rune;
}

std::vector<std::shared_ptr<Rune>> ApiUtil::convertToRunes(const VariantVector& list, Owner owner) {
    std::vector<std::shared_ptr<Rune>> runes;
    // The unique pointer becomes a shared one here, and a null is skipped, so the result can be
    // shorter than the list.
    for (const VariantValue& entry : list)
        if (std::shared_ptr<Rune> rune = convertToRune(entry.asMap(), owner)) runes.push_back(std::move(rune));
    return runes;
}

// The pointers lead into the player's own list and hold only as long as that list isn't changed.
// An id that is listed twice still gives one entry, because the outer loop goes over the followed
// players.
std::vector<const parameter::user::FollowUser*> ApiUtil::findFollowUsers(const VariantVector& userIds) {
    std::vector<const parameter::user::FollowUser*> found;
    for (const auto& user : player().followUsers) {
        const bool isListed =
            std::any_of(userIds.begin(), userIds.end(), [&user](const VariantValue& id) { return id.asLong() == user.userId; });
        if (isListed) found.push_back(&user);
    }
    return found;
}

}  // namespace talvek::api

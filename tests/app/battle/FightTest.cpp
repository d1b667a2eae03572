#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "app/battle/Rules.h"
#include "engine/base/Text.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/SampleRules.h"
#include "tests/app/battle/AutoFight.h"
#include "tests/lib/ShippedAssets.h"

namespace talvek::battle {

namespace {

using MasterSkill = parameter::master::Skill;
using Outcome = Fight::Outcome;
using S = StatusType;
using Term = DamageCorrect::Type;
using testing::ElementsAre;

// Characters with one plain attack and no leader's skill.
constexpr int FIRE = 300101, WATER = 300201, WIND = 300301;
constexpr int ACTIVE = 2, PASSIVE = 6;

// Three fire fighters a side, with 1000 hit points, 100 attack and speed, and nothing else.
class FightTest : public testing::Test {
protected:
    FightTest() {
        randomGenerator().seed(1);
        start(sample_battle::create(plain(3), {plain(3)}));
    }

    static sample_battle::Records::Entries plain(int count, int characterId = FIRE) {
        auto entries = sample_battle::fighters(std::vector<int>(count, characterId), 1);
        for (const auto& entry : entries) {
            entry->hp = 1000;
            entry->attack = entry->speed = 100;
            entry->defense = entry->criticalHitRate = entry->effectResistance = entry->effectHitRate = 0;
            entry->criticalHitDamage = 50;
        }
        return entries;
    }

    void start(sample_battle::Argument argument) { game = std::make_unique<AutoFight>(std::move(argument)); }
    Fight& fight() { return game->fight; }
    FighterState& at(int id) { return (*game)[id]; }
    float hp(int id) { return at(id)._power.hp; }

    // A further skill, named "taught<its place>".
    Skill* teach(int id, const std::string& script, int type = ACTIVE, MasterSkill::Target target = MasterSkill::Target::ENEMY,
                 int chargeTurns = 0) {
        MasterSkill& master = masters.emplace_back(*at(id)._skills.front()->master);
        master.skillId = 0;
        master.skillType = type;
        master.targetType = target;
        master.scriptPath = "taught" + std::to_string(at(id)._skills.size()) + ".lua";
        Skill* const skill = at(id)._skills.emplace_back(std::make_unique<Skill>()).get();
        skill->master = &master;
        skill->owner = &at(id);
        skill->chargeTurns = chargeTurns;
        replaceScript(*skill, script);
        return skill;
    }
    void replaceScript(Skill& skill, const std::string& script) {
        skill.script = std::make_shared<ByteBuffer>(script.data(), script.size());
        fight().performances.preloadCharacterData(*skill.owner);
    }

    Outcome turnOf(int id, Choice choice = {}) {
        fight().turns.obtainTurn(&at(id));
        return game->playTurn(choice);
    }
    // A turn of the first fighter against the first enemy. What is checked in the script is so in the real run only.
    Outcome run(const std::string& script) {
        const std::string checks =
            "local function is(a, b) assert(getCurrentSkillTurn() == nil or a == b, tostring(a)) end "
            "local function list(...) return table.concat({...}, ' ') end ";
        return turnOf(0, {teach(0, checks + script), &at(10)});
    }
    Choice choiceOf(int id, Ai::Wishes wishes = {}) {
        fight().turns.current = {&at(id)};
        return Ai(fight(), std::move(wishes)).choose();
    }

    bool give(int id, S type, int turns, float value = 0, int from = 10) {
        return tryStatusEffect(at(from), at(id), nullptr, type, turns, value, HitTestPolicy::NO_TEST);
    }
    int hit(int id, int amount) { return at(id).damage(amount, HitType::NORMAL, &at(10), DamageAnimation::DEFAULT, 1); }
    void kill(int id) {
        at(id)._power.hp = 0;
        at(id).die();
    }
    const parameter::master::Element* elementOf(int characterId) { return rules.findCharacterById(characterId)->element; }

    ShippedAssets assets;
    const parameter::master::Data& rules = sampleRules();
    std::list<MasterSkill> masters;
    std::unique_ptr<AutoFight> game;
};

// What the next unit draw will be.
float peekUnit() {
    std::mt19937 copy = randomGenerator();
    return randomFloat(copy);
}

}  // namespace

// --- Hits

TEST_F(FightTest, DamageTermsTakeTheirOwnersNumbersAndEffects) {
    at(0)._power.defense = 40;
    at(10)._power.speed = 80;
    at(10)._power.hpMax = 3000;
    give(0, S::ATTACK_UP, 1);
    give(0, S::ATTACK_DOWN, 1, 0.25f);
    give(0, S::DEFENSE_UP, 1, 0.5f);
    give(10, S::SPEED_DOWN, 1, 0.5f);
    const std::pair<DamageCorrect, float> cases[] = {{{Term::ATTACK, 2}, 250},      {{Term::DEFENSE, 1}, 60},
                                                     {{Term::SPEED, 0.5f}, 50},     {{Term::HP_MAX, 0.25f}, 250},
                                                     {{Term::TARGET_SPEED, 1}, 40}, {{Term::TARGET_HP_MAX, 0.5f}, 1500},
                                                     {{Term::FIX_DAMAGE, 500}, 0},  {{Term::ATTACK, -37.2f}, 38}};
    for (const auto& [term, base] : cases)
        EXPECT_EQ(term.getBaseDamage(at(0), at(10), at(0).getTotalPower(), at(10).getTotalPower()), base) << int(term.type);
}

TEST_F(FightTest, DefenceOf250HalvesAHit) {
    at(10)._power.defense = 250;
    EXPECT_EQ(calculateDefense(at(0), at(10)), 0.5f);
    give(10, S::DEFENSE_UP, 1, 2);
    EXPECT_EQ(calculateDefense(at(0), at(10)), 0.25f);
    give(10, S::DEFENSE_DOWN, 1, 4);
    EXPECT_EQ(calculateDefense(at(0), at(10)), 1) << "less than no defence is none";
    at(10).clearStatusEffects();
    at(0)._power.defenseIgnoreRate = 1;
    EXPECT_EQ(calculateDefense(at(0), at(10)), 1);
}

TEST_F(FightTest, AHitsFactorsFollowEachOther) {
    start(sample_battle::create(plain(1), {plain(1, WATER)}));
    at(0)._power.attack = 10000;
    at(10)._power.defense = 250;
    const auto damage = [this](HitType type, int element, float bonus = 0, bool ignoresCut = false, double turnRate = 0) {
        return calculateDamage(at(0), at(10), {{Term::ATTACK, 1}}, bonus, type, elementOf(element), ignoresCut, turnRate);
    };
    // Of a base of 5000, whose spread is up to 1000.
    const auto expect = [](double share, double factor, const std::function<float()>& calculate) {
        const double exact = (5000 * share + 1000.0 * peekUnit()) * factor;
        EXPECT_EQ(calculate(), std::ceil(exact)) << share << " x " << factor;
    };
    expect(1, 1, [&] { return damage(HitType::NORMAL, WATER); });
    expect(1.5, 1, [&] { return damage(HitType::CRITICAL, WATER); });
    expect(1.4, 1, [&] { return damage(HitType::HARD, WATER, 0.1f); });
    expect(0.7, 1, [&] { return damage(HitType::MISS, WATER); });
    expect(1, 0.85 * 1.2, [&] { return damage(HitType::NORMAL, FIRE); });
    at(0)._power.damageUpRate = 0.5f;
    at(10).getDamageCut(elementOf(WATER)) = {at(10)._skills.front().get(), 0.25f};
    expect(1, 1.5 * 2 * 0.75, [&] { return damage(HitType::NORMAL, WATER, 0, false, 2); });
    expect(1, 1.5, [&] { return damage(HitType::NORMAL, WATER, 0, true); });
}

TEST_F(FightTest, TheKindOfAHitTakesItsDrawsInOrder) {
    start(sample_battle::create(plain(1), {{plain(1, WATER)[0], plain(1, WIND)[0]}}));
    at(0)._power.criticalHitRate = 40;
    for (const int id : {10, 11}) at(id)._power.missRate = 9.5f, at(id)._power.criticalResistance = 50;
    give(11, S::CRITICAL_RESISTANCE_UP, 1, 0.25f);
    const auto performance = fight().performances.createPerformSkill(at(0).getFirstAttackSkill());
    ASSERT_EQ(elementOf(FIRE)->getAffinity(*elementOf(WIND)), parameter::master::Element::STRONG);

    for (int i = 0; i < 300; ++i) {
        std::mt19937 dice = randomGenerator();
        const auto below = [&dice](int percent) { return randomInt(0, INT32_MAX, dice) % 100 < percent; };
        // Weak: three in ten miss, and 40 - 50 is no chance.
        const HitType weak = below(10) || below(30) ? HitType::MISS : below(0) ? HitType::CRITICAL : HitType::NORMAL;
        // Strong: 40 + 15 - 25, since the effect replaces the resistance.
        const HitType strong = below(10) || below(0) ? HitType::MISS
                               : below(30)           ? HitType::CRITICAL
                               : below(30)           ? HitType::HARD
                                                     : HitType::NORMAL;
        ASSERT_EQ(testHitType(at(0), at(10), *performance), weak);
        ASSERT_EQ(testHitType(at(0), at(11), *performance), strong);
        ASSERT_TRUE(dice == randomGenerator());
    }
    at(10)._power.missRate = 100;
    performance->forceHardHit = true;
    EXPECT_EQ(testHitType(at(0), at(10), *performance), HitType::HARD);
    performance->forceCritical = true;
    EXPECT_EQ(testHitType(at(0), at(10), *performance), HitType::CRITICAL);
}

TEST_F(FightTest, WhatAFighterBearsChangesTheHit) {
    const struct {
        S type;
        float value;
        int amount, dealt, hpLeft;
        bool isKept;
    } cases[] = {{S::SHIELD, 100, 150, 50, 950, false},  {S::SHIELD, 100, 100, 0, 1000, true},
                 {S::INVINCIBLE, 0, 500, 0, 1000, true}, {S::BRAND, 0.25f, 101, 126, 874, true},
                 {S::PATIENT, 0, 4000, 4000, 1, true},   {S::SLEEP, 0, 10, 10, 990, false}};
    for (const auto& each : cases) {
        at(0).clearStatusEffects();
        at(0).reset();
        give(0, each.type, 2, each.value);
        EXPECT_EQ(hit(0, each.amount), each.dealt) << int(each.type);
        EXPECT_EQ(hp(0), each.hpLeft) << int(each.type);
        EXPECT_EQ(at(0).findStatusEffect(each.type) != nullptr, each.isKept) << int(each.type);
    }
}

TEST_F(FightTest, HealsRaiseTheFallenUnlessForbidden) {
    hit(0, 900);
    give(0, S::INTERRUPT_HEAL, 2);
    EXPECT_FALSE(at(0).heal(100, false));
    at(0)._healEnhances.push_back({0.5f, ""});
    at(0)._power.healEnhanceRate = 0.25f;
    EXPECT_TRUE(at(0).heal(101, true));
    EXPECT_EQ(hp(0), 100 + 188) << "101, 151, 188";

    kill(1);
    give(1, S::INTERRUPT_REBORN, 2);
    EXPECT_FALSE(at(1).heal(100, false));
    fight().resetFriendMember();
    EXPECT_TRUE(at(1).isAlive()) << "a continue is not forbidden";
}

// --- Status effects

TEST_F(FightTest, EffectsRefreshOrStackUpToTen) {
    give(0, S::DEFENSE_UP, 3);
    give(0, S::DEFENSE_UP, 2, 0.1f);
    EXPECT_EQ(at(0).getStatusEffectValue(S::DEFENSE_UP), 0.7f);
    give(0, S::DEFENSE_UP, 3, 0.2f);
    EXPECT_EQ(at(0).getStatusEffectValue(S::DEFENSE_UP), 0.2f);

    for (const int turns : {4, 2, 2, 4, 4, 4, 4, 4, 4, 9}) give(0, S::BURN, turns);
    give(0, S::STUN, 1);
    std::vector<int> turns;
    for (const auto& effect : at(0)._statusEffects) turns.push_back(effect->turns);
    EXPECT_THAT(turns, ElementsAre(3, 4, 9, 2, 4, 4, 4, 4, 4, 4));
    EXPECT_EQ(at(0).deleteStatusEffect(S::DEBUF, 2), 2);
    EXPECT_EQ(at(0).countStatusEffect(S::BURN), 7);
    EXPECT_EQ(at(0).countStatusEffect(S::BUF), 1);
}

TEST_F(FightTest, ResistanceIsAtLeastFifteenPercent) {
    for (const auto& [resistance, accuracy, chance] : {std::tuple{0, 300, 0.15f}, {95, 20, 0.75f}}) {
        at(10)._power.effectResistance = resistance;
        at(0)._power.effectHitRate = accuracy;
        for (int i = 0; i < 200; ++i) {
            const bool resists = chance >= peekUnit();
            ASSERT_EQ(tryResist(at(0), at(10)), resists);
        }
    }
}

TEST_F(FightTest, WhatKeepsAnEffectOff) {
    const auto lands = [this](int id, S type) {
        return tryStatusEffect(at(0), at(id), nullptr, type, 2, 0, HitTestPolicy::TEST_IMMUNITY);
    };
    give(10, S::IMMUNITY, 2);
    give(10, S::INTERRUPT_BUF, 2);
    EXPECT_FALSE(lands(10, S::STUN));
    EXPECT_FALSE(lands(10, S::ATTACK_UP));
    EXPECT_TRUE(lands(10, S::GAUGE_UP));

    at(11).addImmunityCategory(FighterState::ImmunityCategory::Type::STUN, "");
    EXPECT_FALSE(lands(11, S::SLEEP)) << "and does not count as landed";
    EXPECT_TRUE(lands(11, S::PROVOKE));
    EXPECT_TRUE(give(11, S::SLEEP, 1));
    EXPECT_FALSE(give(11, S{77}, 1));
}

TEST_F(FightTest, AStunOfOneTurnCostsOneTurn) {
    give(0, S::STUN, 1);
    turnOf(0);
    EXPECT_TRUE(fight().result.usedSkillIds.empty());
    turnOf(0);
    EXPECT_EQ(fight().result.usedSkillIds.size(), 1u);
}

TEST_F(FightTest, ATauntOfOneTurnDrawsOneAttack) {
    give(0, S::PROVOKE, 1, 0, 12);
    at(10)._power.hp = 200;
    turnOf(0);
    EXPECT_LT(hp(12), 1000);
    EXPECT_EQ(hp(10), 200);
    turnOf(0);
    EXPECT_LT(hp(10), 200);
    give(0, S::PROVOKE, 1, 0, 12);
    at(0).clearStatusEffects();
    turnOf(0);
    EXPECT_EQ(at(12)._damagedCount, 0) << "cured";
}

TEST_F(FightTest, ATauntFallsWithItsTaunterAndTheNextOneCounts) {
    give(1, S::PROVOKE, 1, 0, 12);
    run("damagePure(12, 1000)");
    EXPECT_FALSE(at(1).findStatusEffect(S::PROVOKE));

    // Also while a longer one is still borne.
    for (const auto& [id, turns] : {std::pair{10, 3}, {11, 1}}) {
        give(1, S::PROVOKE, turns, 0, id);
        turnOf(1);
        EXPECT_LT(hp(id), 1000) << id;
    }
}

TEST_F(FightTest, BurnKillsAsTheTurnBeginsAndLeavesThePreviousPerformerAlone) {
    Skill* const slow = teach(0, "status(own, ATTACK_UP, 1)", ACTIVE, MasterSkill::Target::SELF, 4);
    turnOf(0, {slow, &at(0)});
    for (int i = 0; i < 3; ++i) give(10, S::BURN, 2);
    at(10)._power.hp = 100;
    turnOf(10);
    EXPECT_FALSE(at(10).isAlive());
    EXPECT_EQ(at(10)._totalDamaged, 100) << "the third does not tick";
    EXPECT_EQ(slow->remainingTurns, 3);
    EXPECT_TRUE(at(0).findStatusEffect(S::ATTACK_UP)) << "given in the own turn, it lasts through the next";
    turnOf(0, {at(0).getFirstAttackSkill(), &at(11)});
    EXPECT_FALSE(at(0).findStatusEffect(S::ATTACK_UP));
    EXPECT_EQ(slow->remainingTurns, 2);
    give(0, S::SILENCE, 3);
    turnOf(0, {at(0).getFirstAttackSkill(), &at(11)});
    EXPECT_EQ(slow->remainingTurns, 2) << "silent";
}

// --- Turns

TEST_F(FightTest, TheFullestGaugeMovesAndOfEqualOnesTheEarlier) {
    give(11, S::SPEED_UP, 9, 0.25f);
    std::vector<int> order;
    for (int i = 0; i < 3; ++i) {
        order.push_back(game->awaitTurn()._id);
        if (i == 0) EXPECT_NEAR(at(11)._power.gauge, 12 * 8.75f, 0.001f);
        fight().turns.beginTurn();
    }
    EXPECT_THAT(order, ElementsAre(11, 0, 1));

    kill(2);
    EXPECT_TRUE(fight().turns.obtainTurn(&at(2)));
    EXPECT_TRUE(fight().turns.obtainTurn(&at(11)));
    EXPECT_FALSE(fight().turns.obtainTurn(&at(11)));
    EXPECT_EQ(game->awaitTurn()._id, 11);

    at(0).clearGauge();
    fight().turns.progressGauges(10);
    EXPECT_EQ(at(0)._power.gauge, 7) << "one tick a frame";
}

TEST_F(FightTest, EachExtraTurnInARowIsLessLikely) {
    at(0)._effectivePower.extraTurnRate = 400;
    game->playTurn();
    game->playTurn();
    game->playTurn();
    EXPECT_EQ(fight().groups[PLAYER_SIDE].turnCount, 3);
    EXPECT_EQ(fight().turns.current.owner, &at(0));
    EXPECT_FLOAT_EQ(at(0)._effectivePower.extraTurnChance, 400 * 0.55f * 0.55f);
}

TEST_F(FightTest, ALeadersSkillRaisesThoseItIsMeantFor) {
    using Target = MasterSkill::LeaderSkill::Target;
    using Status = parameter::master::BattleStatusType;
    applyLeaderSkill({Target::PVP, Status::ATTACK, 50}, BattleType::QUEST, at(0));
    applyLeaderSkill({Target::BLUE, Status::ATTACK, 50}, BattleType::QUEST, at(0));
    applyLeaderSkill({Target::RED, Status::ATTACK, 20}, BattleType::QUEST, at(0));
    applyLeaderSkill({Target::PVP, Status::HP, 10}, BattleType::PVP, at(0));
    applyLeaderSkill({Target{13}, Status::CRITICAL_RATE, 15}, BattleType::QUEST, at(0));
    EXPECT_EQ(at(0)._power.attack, 120);
    EXPECT_EQ(hp(0), 1100);
    EXPECT_EQ(at(0)._pureHpMax, 1100);
    EXPECT_EQ(at(0)._power.criticalHitRate, 15);

    start(sample_battle::create({plain(1, 100101)[0], plain(1)[0]}, {plain(1)}));
    EXPECT_EQ(at(1)._power.attack, 115) << "the first member leads";
    EXPECT_EQ(at(10)._power.attack, 100);
}

TEST_F(FightTest, SuddenDeathCutsFromThePureMaximum) {
    const parameter::master::PvpElapsedTurnEffect first{0, 0, 20, 80, 150}, second{0, 0, 30, 50, 200};
    const auto stepAt = [&](int turn) {
        fight().groups[ENEMY_SIDE].turnCountInRound = turn;
        return fight().applyElapsedTurnEffect({&first, &second});
    };
    at(1)._power.hp = 600;
    EXPECT_FALSE(stepAt(20));
    EXPECT_EQ(stepAt(21), &first);
    EXPECT_EQ(hp(0), 800);
    EXPECT_EQ(hp(1), 600);
    EXPECT_EQ(stepAt(31), &second);
    EXPECT_EQ(at(10)._power.hpMax, 500);
    EXPECT_EQ(fight().extraRule.turnDamageRate, 2);
}

// --- The AI

TEST_F(FightTest, TheAiRaisesThenHealsThenCuresThenAttacks) {
    using Target = MasterSkill::Target;
    Skill* const cure = teach(0, "statusDelete(target, DEBUF)", ACTIVE, Target::LIVING_FRIEND);
    Skill* const heal = teach(0, "heal(target, 1)", ACTIVE, Target::FRIEND);
    Skill* const raise = teach(0, "revive(target, 1)", ACTIVE, Target::DEAD_FRIEND);
    const auto chooses = [this](Skill* skill, int id) {
        const Choice choice = choiceOf(0);
        return choice.skill == skill && choice.target == &at(id);
    };
    at(11)._power.hp = 500;
    at(1)._power.hp = 510;
    give(0, S::BURN, 2);
    EXPECT_TRUE(chooses(at(0).getFirstAttackSkill(), 11));
    give(0, S::SILENCE, 2);
    EXPECT_TRUE(chooses(cure, 0));
    fight().argument.aiParam = {51, 100};
    at(1)._power.hp = 519;
    EXPECT_TRUE(chooses(heal, 1));
    kill(2);
    EXPECT_TRUE(chooses(raise, 2));
    raise->remainingTurns = 1;
    EXPECT_TRUE(chooses(heal, 1)) << "not the fallen one";
    at(0)._preferentialSkill = cure;
    EXPECT_TRUE(chooses(cure, 0));
    EXPECT_TRUE(chooses(heal, 1));
}

TEST_F(FightTest, TheAiScoresItsTargetsUnlessThePlayerHasWishes) {
    start(sample_battle::create(plain(1), {{plain(1, WATER)[0], plain(1)[0], plain(1, WIND)[0]}}));
    EXPECT_EQ(choiceOf(0).target, &at(12));
    give(11, S::DEFENSE_DOWN, 2);
    EXPECT_EQ(choiceOf(0).target, &at(11));
    at(12)._power.hp = 300;
    EXPECT_EQ(choiceOf(0).target, &at(12));
    give(12, S::SLEEP, 2);
    EXPECT_EQ(choiceOf(0).target, &at(11));

    kill(12);
    EXPECT_EQ(choiceOf(0, {nullptr, {7, 2, 0}}).target, &at(10));
    EXPECT_EQ(choiceOf(0, {&at(11), {0}}).target, &at(11));
    at(0)._skills.front()->remainingTurns = 1;
    EXPECT_FALSE(choiceOf(0));

    start(sample_battle::create(plain(1), {plain(2), plain(1)}));
    at(11)._power.hp = 300;
    EXPECT_EQ(choiceOf(0, {nullptr, {0}}).target, &at(11)) << "priorities are for the last wave";
}

TEST_F(FightTest, TheAiPrefersSkillsWithLongCoolDowns) {
    Skill* const strong = teach(0, "damage(target, 2)", ACTIVE, MasterSkill::Target::ENEMY, 10);
    // Weights of 0.5 and 1.
    for (int i = 0; i < 100; ++i) {
        const bool isStrong = peekUnit() * 1.5f > 0.5f;
        ASSERT_EQ(choiceOf(0).skill == strong, isStrong);
    }
}

// --- Scripts

TEST_F(FightTest, ScriptsAskAboutFighters) {
    kill(12);
    at(11)._power.hp = 400;
    give(1, S::BURN, 2);
    run(R"(
        is(list(getCharacterIdList(enemy)), "10 11")
        is(list(getCharacterIdList(enemy, dead)), "12")
        is(list(getCharacterIdList(friend, debuf)), "1")
        is(list(getCharacterIdList(friend, 5)), "")
        is(list(getSortedCharacterIdList(enemy, alive, hpRate, ascend)), "11 10")
        is(list(getSortedCharacterIdList(friend, alive, hp, descend)), "0 1 2")
        is(list(getTargetCharacterIdList(all)), "10 11")
        is(list(getTargetCharacterIdList(-3)), "")
        is(list(getStatusIdList(1)), tostring(BURN))
        is(getBossCharacterId(), -1)
        is(getParam(1, debufCount), 1)
        is(getElement(target), ELEM_FIRE)
        is(getSkillIndex(own, "taught1"), 1)
        is(canFaceCutin(), true)
        setUserValue(target, "mark", 2.5)
        is(getUserValue(10, "mark"), 2.5)
        -- Globals outlive the rehearsal.
        local order = list(getRandomCharacterIdList(friend)) .. list(getRandomCharacterIdList(friend))
        is(order, rehearsed)
        rehearsed = order)");
    turnOf(10, {teach(10, "setUserValue(own, 'first', (getCharacterIdList(enemy)))"), &at(0)});
    EXPECT_EQ(at(10).getUserValue("first"), 2) << "an enemy sees the party mirrored";
}

TEST_F(FightTest, ScriptsHitHealAndChangeNumbers) {
    give(12, S::REFLECT, 2);
    run(R"(
        setDamageCut(all, ELEM_ALL, 0.3)
        setDamageCut(11, ELEM_FIRE, 0.5, true)
        is(damage(10, dFixDamage, 500), 350)
        is(damage(10, dFixDamage, 100), 100)
        ignoreDamageCut()
        addExtendDamage(12, 10)
        is(damage(11, dFixDamage, 100) + damage(12, dFixDamage, 100), 50 + 110)
        is(getParam(own, hp), 1000 - 33)
        is(getAttackResult_TotalDamage(), 610)
        forceCritical()
        is(select(2, damage(12, 1)), true)
        is(select(2, damage(12, 1)), false)
        damagePure(11, 49.5)
        heal(11, 20)
        is(getParam(11, hp), 920)
        damage(10, dFixDamage, 9999)
        is(list(getAttackResult_DefeatedCharacterIdList()), "10")
        addParam(1, attack, -500)
        setParam(2, hpMax, 2000)
        statusFix(11, ATTACK_UP, 3, 0.2)
        is(statusStealForce(11, BUF), 1))");
    EXPECT_FALSE(at(10).isAlive());
    EXPECT_EQ(at(1)._power.attack, 0);
    EXPECT_EQ(at(2)._pureHpMax, 2000);
    EXPECT_EQ(at(0).getStatusEffectValue(S::ATTACK_UP), 0.2f);
    EXPECT_EQ(at(11).countStatusEffect(S::BUF), 0);
}

TEST_F(FightTest, ASkillsLevelsRaiseItsAmountsAndShortenItsCoolDown) {
    const auto party = plain(1);
    party[0]->skills.clear();
    // Out of order. A shield of 15 %, a heal of 30 % and a hit of 260 % each gain 10 % twice; the taunt loses one of four turns.
    for (const auto& [skillId, slot] : {std::pair{1002013, 4}, {1002012, 1}, {1003012, 2}, {1001014, 3}})
        party[0]->skills.push_back({rules.findSkill(skillId), 3, slot});
    start(sample_battle::create(party, {plain(1)}));
    const auto& skills = at(0)._skills;
    EXPECT_EQ(skills[3]->chargeTurns, 3);

    turnOf(0, {skills[0].get(), &at(0)});
    EXPECT_NEAR(at(0).getStatusEffectValue(S::SHIELD), 150 * 1.21f, 0.01f);
    at(0)._power.hp = 1;
    turnOf(0, {skills[1].get(), &at(0)});
    EXPECT_EQ(hp(0), 1 + 363);
    replaceScript(*skills[2], "damage(target, -100)");
    turnOf(0, {skills[2].get(), &at(10)});
    // 100 x 1.2, a spread of up to 20, and the own element's 1.2.
    EXPECT_THAT(1000 - hp(10), testing::AllOf(testing::Ge(144), testing::Le(168)));
}

TEST_F(FightTest, RunesDrainAndStunOnTheFirstHit) {
    at(0)._effectivePower.drainRate = 35;
    at(0)._effectivePower.stunRate = 100;
    at(0)._power.hp = 100;
    run("damage(target, dFixDamage, 10) is(statusDeleteFix(target, STUN), 1) damage(target, dFixDamage, 10)");
    EXPECT_EQ(hp(0), 108);
    EXPECT_TRUE(at(10).canAction());
}

TEST_F(FightTest, WaitsFollowTheBattlesSpeed) {
    Performances& performances = fight().performances;
    performances.deltaRate = 2;
    performances.choose(teach(0, "wait(0.5) damagePure(target, 1)"), &at(10));
    performances.rehearse();
    performances.start();
    for (const float seconds : {9.f, 0.125f}) performances.progress(seconds);
    EXPECT_EQ(hp(10), 1000) << "the first frame does not count";
    performances.progress(0.125f);
    EXPECT_EQ(hp(10), 999);
}

TEST_F(FightTest, CoverFollowUpCounterAndReservedSkillsComeInThisOrder) {
    // Each takes an amount of its own; this is what all have lost together after every hit.
    std::vector<float> losses;
    const auto note = [&](const FighterState*) {
        losses.push_back(0);
        for (const FighterState* const each : fight().getCharacters()) losses.back() += 1000 - each->_power.hp;
    };
    for (FighterState* const each : fight().getCharacters()) each->_damagedCallback = note;
    replaceScript(*at(1)._skills.front(), "cover(0) wait(0.1) damage(target, dFixDamage, 101)");
    replaceScript(*at(0)._skills.front(), "wait(0.1) damage(target, dFixDamage, 100)");
    replaceScript(*at(10)._skills.front(), "wait(0.1) damage(target, dFixDamage, 110)");
    teach(1, "wait(0.1) damage(target, dFixDamage, 7)");
    give(2, S::STUN, 1);
    give(10, S::COUNTER, 1);
    run("reservedPerformSKill(1, 'taught1') reservedPerformSKill(2, 'attack_one') reservedPerformSKill(own, 'attack_one') "
        "cover(0)");
    EXPECT_THAT(losses, ElementsAre(101, 101 + 100, 201 + 110, 311 + 7));
    EXPECT_EQ(hp(0), 890);
    EXPECT_EQ(fight().result.usedSkillIds.size(), 1u);
}

TEST_F(FightTest, TheFallenDontStrikeBack) {
    give(10, S::COUNTER, 2);
    run("damage(target, dFixDamage, 1000)");
    EXPECT_EQ(hp(0), 1000);
}

// A skill that has struck nobody is aimed at a friend, who may have fallen.
TEST_F(FightTest, AFollowUpIsAimedAtWhomItsSkillCanHit) {
    kill(1);
    Skill* const encore = teach(0, "reservedPerformSKill(own, 'attack_one')", ACTIVE, MasterSkill::Target::ALL_FRIENDS);
    for (const int target : {0, 1}) {
        const float before = hp(10) + hp(11) + hp(12);
        turnOf(0, {encore, &at(target)});
        EXPECT_LT(hp(10) + hp(11) + hp(12), before) << target;
    }
    EXPECT_EQ(hp(0), 1000);
}

TEST_F(FightTest, PassiveSkillsActAtTheirChances) {
    const auto listener = [](const char* chances) {
        return format(
            "for name in ('%s'):gmatch('%%S+') do _G[name] = function() "
            "setUserValue(own, name, getCharacterId(target) + 1) end end",
            chances);
    };
    const auto self = MasterSkill::Target::SELF;
    teach(0, listener("GAUGE PRE_TURN TURN PRE_ATTACK POST_ATTACK HEAL TURN_END"), PASSIVE, self);
    teach(10, listener("PRE_DEFENSE POST_DEFENSE DIE TURN_END_DEAD"), PASSIVE, self);
    for (const int id : {11, 12}) teach(id, listener("PRE_DEFENSE_FRIEND"), PASSIVE, self);
    give(12, S::FORGET, 2);
    run("damage(target, dFixDamage, 1000) heal(own, 1)");

    // With whom each was aimed at.
    const std::tuple<int, const char*, int> calls[] = {{0, "GAUGE", 0},
                                                       {0, "PRE_TURN", 0},
                                                       {0, "TURN", 0},
                                                       {0, "PRE_ATTACK", 10},
                                                       {0, "POST_ATTACK", 10},
                                                       {0, "HEAL", 10},
                                                       {0, "TURN_END", 10},
                                                       {10, "PRE_DEFENSE", 0},
                                                       {10, "POST_DEFENSE", 0},
                                                       {10, "DIE", 0},
                                                       {10, "TURN_END_DEAD", 0},
                                                       {11, "PRE_DEFENSE_FRIEND", 10},
                                                       {12, "PRE_DEFENSE_FRIEND", -1}};
    for (const auto& [id, chance, target] : calls) EXPECT_EQ(at(id).getUserValue(chance) - 1, target) << id << " " << chance;
}

TEST_F(FightTest, APassiveSkillThatSetsItselfOffComesToAnEnd) {
    teach(10, "function POST_DEFENSE() damage(own, dFixDamage, 1) addParam(own, attack, 1) end", PASSIVE,
          MasterSkill::Target::SELF);
    run("damage(target, dFixDamage, 1)");
    EXPECT_EQ(hp(10), 995);
    EXPECT_EQ(at(10)._power.attack, 104);
}

TEST_F(FightTest, ABadScriptIsReportedAndOnlyLosesItsTurn) {
    for (const char* const script :
         {"", "this is no script", "wait(0.1) error('no')", "while true do end", "wait(1e30)", "wait(0/0)",
          "if getCurrentSkillTurn() then while true do wait(0) end end", "reservedPerformSKill(own, 'taught1')",
          "setParam(target, 99, 1) getParam(own, -1)", "damage(target, 9, 1) damage(target, 'x', 'y') status(all, -5, 1)",
          "damage(target, 1/0) heal(own, 0/0) addParam(all, hp, -1/0)"}) {
        start(sample_battle::create(plain(1), {plain(1)}));
        const ExpectedAssertion expected;
        EXPECT_EQ(turnOf(0, {teach(0, script), &at(10)}), Outcome::NEXT_TURN) << script;
        EXPECT_GT(expected.count(), 0) << script;
        EXPECT_EQ(hp(10), 1000) << script;
        EXPECT_EQ(turnOf(10), Outcome::NEXT_TURN);
        EXPECT_LT(hp(0), 1000) << script;
    }
}

TEST_F(FightTest, AMistakeInAScriptIsNamedWithItsLine) {
    for (const auto& [script, mistake] :
         {std::pair{"damage(targt, 1.5)", "damage: argument 1 is missing: there is no \"targt\""},
          {"damage(target, 'much')", "damage: argument 2 is not a number"},
          {"heal(target)", "heal: argument 2 is missing"},
          {"status(target, SPEED_DWN, 2, 0.3)", "status: argument 2 is missing: there is no \"SPEED_DWN\""},
          {"damge(target, 1.5)", "attempt to call a nil value (global 'damge')"}}) {
        start(sample_battle::create(plain(1), {plain(1)}));
        const ExpectedAssertion expected;
        testing::internal::CaptureStderr();
        turnOf(0, {teach(0, std::string("wait(0.1)\n") + script), &at(10)});
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(std::string(".lua:2: ") + mistake));
    }
    // Whoever looks for somebody may find nobody.
    start(sample_battle::create(plain(1), {plain(1)}));
    run("local nobody = getCharacterIdList(friend, dead) heal(nobody, 1) status(own, REFLECT, 2) statusDelete(own, BUF)");
}

TEST_F(FightTest, HugeNumbersStopAtTheirLimits) {
    run(R"(
        for i = 1, 3 do addParam(own, attack, 3e38) addExtendDamage(target, 2147483647) end
        statusFix(target, BRAND, -2147483648, 3e38)
        damage(target, 3e38) damage(target, 3e38) heal(11, 3e38) addSkillTurn(own, 2147483647)
        coroutine.wrap(function() wait(5) end)())");
    EXPECT_EQ(hp(10), 0);
    EXPECT_EQ(hp(11), 1000);
}

// --- Rounds

TEST_F(FightTest, AGroupFallsWithItsLeaderAndPaysOnce) {
    const auto wave = plain(3);
    wave[1]->isGroupLeader = true;
    for (const auto& enemy : wave) enemy->reward.coin = 10;
    start(sample_battle::create(plain(2), {wave}));
    run("damagePure(10, 1000)");
    at(10).heal(1, false);
    EXPECT_EQ(run("damagePure(11, 1000)"), Outcome::WIN);
    EXPECT_EQ(fight().result.defeatedEntries.size(), 4u);
    EXPECT_EQ(fight().result.reward.coin, 30);
}

TEST_F(FightTest, TheNextPartyMeetsTheRestedSurvivors) {
    const auto argument = sample_battle::create({}, {plain(2), plain(1)});
    argument->partyList = {{plain(1)}, {plain(2)}};
    start(argument);
    EXPECT_EQ(run("damagePure(10, 500) statusFix(10, PROVOKE, 3) damagePure(own, 1000)"), Outcome::NEXT_ROUND);
    EXPECT_EQ(hp(10), 700);
    EXPECT_TRUE(at(10)._statusEffects.empty());
    EXPECT_EQ(run("damagePure(all, 1000)"), Outcome::NEXT_ROUND);
    EXPECT_EQ(fight().getPartyIndex(), 1);
    EXPECT_EQ(fight().getWaveIndex(), 1);
    fight().retire(true);
    EXPECT_EQ(fight().endTurn(), Outcome::DRAW);

    std::vector<std::tuple<BattleResultType, int, int>> rounds;
    for (const auto& round : fight().result.rounds) rounds.emplace_back(round.type, round.survivorCount, round.friendTurnCount);
    EXPECT_THAT(rounds, ElementsAre(std::tuple{BattleResultType::LOSE, 2, 1}, std::tuple{BattleResultType::WIN, 2, 1},
                                    std::tuple{BattleResultType::DRAW, 0, 0}));
}

// FIGHTS=1000 in the environment makes it a soak test.
TEST_F(FightTest, SeededFightsOfRandomPartiesEndWithSoundNumbers) {
    constexpr int MOST_TURNS = 3000;
    const char* const wanted = std::getenv("FIGHTS");
    for (int seed = 0; seed < (wanted ? std::atoi(wanted) : 25); ++seed) {
        randomGenerator().seed(seed);
        start(sample_battle::createRandom());
        while (AutoFight::goesOn(game->playTurn())) {
            ASSERT_LT(fight().getTurnCount(), MOST_TURNS) << "seed " << seed;
            for (const FighterState* const fighter : fight().getCharacters())
                ASSERT_TRUE(fighter->_power.hp >= 0 && fighter->_power.hp <= fighter->_power.hpMax) << "seed " << seed;
        }
    }
}

TEST_F(FightTest, TheSameSeedGivesTheSameFight) {
    const auto play = [this] {
        randomGenerator().seed(7);
        start(sample_battle::createRandom());
        while (AutoFight::goesOn(game->playTurn())) continue;
        return std::pair{fight().result.usedSkillIds, fight().gameTime};
    };
    EXPECT_EQ(play(), play());
}

}  // namespace talvek::battle

/*
 * Drives a Fight from turn to turn in fixed steps of time. A call of playTurn() fills the gauges
 * until somebody's turn comes, lets its owner perform, settles the deaths and loads the fighters
 * of the next round if there is one. The caller repeats it for as long as goesOn() accepts the
 * outcome. The fighters belong to this class and are only lent to the Fight.
 */
#pragma once

#include "app/battle/Ai.h"
#include "app/battle/Fight.h"
#include "tests/app/battle/SampleBattle.h"

// A fight without a scene, in which the AI plays both sides: the steps that the scene's states take, and nothing shown.
// Healers can outlast each other for ever, so it ends in sudden death, as a championship does.
class AutoFight : private talvek::battle::FightView {
public:
    using Fight = talvek::battle::Fight;
    using Fighter = talvek::battle::FighterState;
    using Outcome = Fight::Outcome;
    static constexpr float FRAME = 1 / 30.f;

private:
    const sample_battle::Argument _argument;
    // Held by pointer, so that a fighter keeps its address while the list grows.
    std::vector<std::unique_ptr<Fighter>> _fighters[talvek::battle::SIDE_COUNT];

public:
    // Stands after the argument and the fighters, so it is built from a finished argument and
    // destroyed before either.
    Fight fight{*_argument, *this};

    explicit AutoFight(sample_battle::Argument argument) : _argument(std::move(argument)) {
        // The seeds come from the engine's generator, so seeding that one makes a fight
        // repeatable.
        fight.performances.seedSource = [] { return engine::randomGenerator()(); };
        load({true, true});
    }

    // By the id that scripts use.
    Fighter& operator[](int id) { return *_fighters[id / Fight::FIRST_ENEMY_ID].at(id % Fight::FIRST_ENEMY_ID); }

    // Lets the gauges fill; whose turn has come.
    Fighter& awaitTurn() {
        do {
            fight.gameTime += FRAME;
            fight.turns.progressGauges(FRAME);
        } while (!fight.turns.takeNextTurn());
        return *fight.turns.current.owner;
    }

    // With the AI's choice unless there is another.
    Outcome playTurn(talvek::battle::Choice choice = {}) {
        Fighter& owner = awaitTurn();
        // A turn that does not begin skips the performance, but its end is still settled below.
        if (fight.turns.beginTurn()) {
            fight.turns.takeProvoker();
            if (!fight.turns.current.canAction) {
                owner.progressSkillTurns();
                return Outcome::NEXT_TURN;
            }
            while (fight.performances.progressBeforeChoice(FRAME)) fight.gameTime += FRAME;
            if (!choice) choice = talvek::battle::Ai(fight, {}).choose();
            if (!fight.performances.choose(choice.skill, choice.target)) return Outcome::NEXT_TURN;
            fight.performances.rehearse();
            fight.performances.start();
            while (fight.performances.progress(FRAME)) fight.gameTime += FRAME;
        }
        // The first value only lets the loop start; endTurn() is then repeated while it reports
        // further deaths.
        Outcome outcome = Outcome::MORE_DEATHS;
        while (outcome == Outcome::MORE_DEATHS) outcome = fight.endTurn();
        if (outcome == Outcome::NEXT_ROUND) {
            fight.endRound();
            // Only the side that advance() reports as changed is loaded; the other keeps its
            // fighters as they are.
            load(fight.advance());
        }
        return outcome;
    }

    static bool goesOn(Outcome outcome) { return outcome == Outcome::NEXT_TURN || outcome == Outcome::NEXT_ROUND; }

private:
    void onTurnCounted() override {
        static const talvek::parameter::master::PvpElapsedTurnEffect FIRST{0, 0, 150, 60, 150}, SECOND{0, 0, 300, 40, 300};
        fight.applyElapsedTurnEffect({&FIRST, &SECOND});
    }

    void load(Fight::Change change) {
        if (change.party) load(talvek::battle::PLAYER_SIDE, fight.getParty().members);
        if (change.wave) load(talvek::battle::ENEMY_SIDE, fight.getWave().enemies);
        fight.turns.startRound();
    }

    void load(int side, const sample_battle::Records::Entries& entries) {
        // The Fight has to let go of the side before its fighters are destroyed.
        fight.dismiss(side);
        _fighters[side].clear();
        for (const auto& entry : entries) {
            Fighter& fighter = *_fighters[side].emplace_back(std::make_unique<Fighter>());
            fight.join(side, fighter, *entry);
            fighter.build(entry.get());
        }
        // Waits until each member of the side has joined and been built.
        fight.applyLeaderSkill(side);
        for (const auto& fighter : _fighters[side]) fight.performances.preloadCharacterData(*fighter);
    }
};

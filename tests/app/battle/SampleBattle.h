/*
 * Builds the argument a battle starts from, out of rows of the master tables. A party and waves
 * can be given as fixed lists of ids, or drawn by createRandom, which passes its draws through the
 * same two functions.
 */
#pragma once

#include "app/parameter/BattleResult.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Random.h"

// Arguments of battles, from the sample world's tables, which must be loaded.
namespace sample_battle {

using Records = talvek::scene::BattleRecords;
using Argument = engine::RefPtr<Records::Argument>;
using Rules = talvek::parameter::master::Data;

inline Records::Entries fighters(const std::vector<int>& characterIds, int level) {
    Records::Entries entries;
    for (const int id : characterIds)
        entries.emplace_back(std::make_shared<Records::EntryCharacter>())
            ->setCharacter(Rules::getInstance()->findCharacterById(id), level);
    return entries;
}

inline Argument create(Records::Entries party, const std::vector<Records::Entries>& waves) {
    const auto argument = Argument::adopt(new Records::Argument);
    argument->party.members = std::move(party);
    argument->downloadAssets = false;
    for (const Records::Entries& enemies : waves) {
        Records::Wave& wave = argument->waveList.emplace_back();
        wave.enemies = enemies;
        // The wave is already in the list, so the size is its number counted from 1: the second
        // gets bg_qst01_wave02_01.c3b.
        wave.background = "3d/models/bg/bg_qst01/bg_qst01_wave0" + std::to_string(argument->waveList.size()) + "_01.c3b";
    }
    return argument;
}

// Any four against one to three waves of up to five, as the engine's generator has it.
inline Argument createRandom() {
    std::vector<int> candidates;
    for (const auto& skill : Rules::getInstance()->getDefaultSkills())
        if (skill.slot == 1) candidates.push_back(skill.characterId);
    const auto draw = [&candidates](int count) {
        std::vector<int> ids(count);
        // The same candidate may be drawn again. There has to be at least one, since the upper
        // bound is the last index.
        for (int& id : ids) id = candidates[engine::randomInt(0, candidates.size() - 1)];
        return fighters(ids, engine::randomInt(15, 30));
    };
    std::vector<Records::Entries> waves(engine::randomInt(1, 3));
    for (Records::Entries& wave : waves) wave = draw(engine::randomInt(1, 5));
    // The waves are drawn before the party, and a group's ids before its common level; another
    // order would make another battle of the same seed.
    return create(draw(4), waves);
}

}  // namespace sample_battle

/*
 * Keeps the two sides of a battle and decides what follows each turn and round. A side is filled
 * with `dismiss`, `join` for each fighter and then `applyLeaderSkill`, and skills ask for their
 * targets while turns run. `endTurn` buries the dead, settles what is due and returns an outcome,
 * noting the winner in `_winnerGroup`. `endRound` and `advance` both read that winner, so they
 * belong after it; `finish` closes the result. `_characters` repeats the members of both groups
 * and is rebuilt whenever one changes.
 */
#include "app/battle/Fight.h"

#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "app/battle/Rules.h"
#include "app/parameter/master/PvpTables.h"
#include "lib/Assert.h"

namespace talvek::battle {

using parameter::master::PvpElapsedTurnEffect;
using PassiveChance = Performances::PassiveChance;
using Timing = FighterState::MasterEffect::Timing;

namespace {

constexpr int DEATH_VOICE = 13;

// A leader already named is kept. Without entries it stays null, and so the group has no leader
// either.
void takeFirstAsLeader(const Fight::Records::Entries& entries, const Fight::Records::EntryCharacter*& leader) {
    if (!leader && !entries.empty()) leader = entries.front().get();
}

int survivorsOf(const Group* group) { return group ? group->getAliveMembers().size() : 0; }

void rest(FighterState& fighter, const Fight::Records::Argument::WaveAdvancePolicy& policy) {
    if (policy.hpRecoveryRate > 0) fighter.addHp(policy.hpRecoveryRate * fighter._power.hpMax);
    // Held between 0 and the full cool-down: with 5 turns in full and 3 remaining, -2 leaves 1, -4
    // leaves 0 and +4 leaves 5.
    if (policy.skillTurnDelta != 0)
        for (const auto& skill : fighter._skills)
            skill->remainingTurns = std::max(0, std::min(skill->chargeTurns, skill->remainingTurns + policy.skillTurnDelta));
    if (policy.resetGauge) fighter.clearGauge();
    if (policy.clearStatusEffects) fighter.clearStatusEffects();
}

}  // namespace

// The argument is kept by reference and the result points to it, so it must outlive both. It is
// also changed: a lone party becomes a list of one, before the leaders are looked for, so later
// code deals with the list alone.
Fight::Fight(Records::Argument& argument_, FightView& view_) : argument(argument_), view(view_) {
    groups[ENEMY_SIDE].side = ENEMY_SIDE;
    result.argument = &argument;
    if (argument.partyList.empty()) argument.partyList.push_back(argument.party);
    for (Records::Party& party : argument.partyList) takeFirstAsLeader(party.members, party.leader);
    for (Records::Wave& wave : argument.waveList) takeFirstAsLeader(wave.enemies, wave.leader);
}

// --- Replacing a side

void Fight::dismiss(int side) {
    // Nothing to dismiss on the first filling, so what is reserved stays as it is.
    if (groups[side].members.empty()) return;
    // The other side may be new too, and keeps the turns and skills that its passive skills have just reserved.
    performances.forget(side);
    turns.forget(side);
    _fallen.clear();
    // Both sides, because those who stay may still point to someone who leaves, as provoker or as
    // the aim of a counter. `_characters` must still hold the old members here, hence the
    // rebuilding at the end.
    for (FighterState* const fighter : _characters) {
        fighter->_provoker = nullptr;
        fighter->_counterAttack.reset();
        fighter->resetTemporaryPower();
    }
    Group& group = groups[side];
    group.members.clear();
    group.leader = nullptr;
    group.leaderSkill = nullptr;
    collectCharacters();
}

void Fight::join(int side, FighterState& fighter, Records::EntryCharacter& entry) {
    Group& group = groups[side];
    fighter._entry = &entry;
    fighter._side = side;
    // The number is the place in the group, taken before the fighter is added: the third enemy
    // gets `FIRST_ENEMY_ID` + 2.
    fighter._id = (side == ENEMY_SIDE ? FIRST_ENEMY_ID : 0) + group.members.size();
    fighter._isBoss = side == ENEMY_SIDE && entry.isBoss;
    group.members.push_back(&fighter);
    // Compared by address, so the entry has to be the very object of the party or wave, not a
    // copy.
    if (&entry == (side == PLAYER_SIDE ? getParty().leader : getWave().leader)) group.leader = &fighter;
    collectCharacters();
}

void Fight::collectCharacters() {
    _characters.clear();
    for (const Group& group : groups) _characters.insert(_characters.end(), group.members.begin(), group.members.end());
}

// Call it when the whole side has joined, as leader skill and start-up passives go out to the
// members present.
void Fight::applyLeaderSkill(int side) {
    Group& group = groups[side];
    group.leaderSkill = group.leader ? group.leader->getLeaderSkill() : nullptr;
    if (group.leaderSkill)
        for (FighterState* const member : group.members)
            battle::applyLeaderSkill(group.leaderSkill->master->asLeaderSkill(), argument.battleType, *member);
    for (FighterState* const member : group.members) performances.performPassiveSkill(*member, PassiveChance::STARTUP);
    for (FighterState* const member : group.members) {
        // Rounded and limited last, so that the bonuses of the leader and of the passives have
        // added up unrounded.
        member->_power.ceil();
        member->_power.clamp();
        member->_effectivePower.extraTurnChance = member->_effectivePower.extraTurnRate;
        // Runs the dying fighter's passives at the moment of the damage, before `settleDeaths`
        // looks at its hit points. The callback keeps `this`, so the fight must exist as long as
        // it can be called.
        member->_damagedCallback = [this](FighterState* fighter) {
            if (fighter->_power.hp <= 0) performances.performPassiveSkill(*fighter, PassiveChance::DIE);
        };
    }
}

// --- Targets

Fighters Fight::getTargetCharacters(const Skill& skill) {
    // Random enemies yield the whole living group here; the drawing is not done in this method.
    // Types without a case of their own get the group with its dead.
    switch (skill.master->targetType) {
        case Target::SELF: return {skill.owner};
        case Target::LIVING_FRIEND: return getFriendGroupFor(*skill.owner).getAliveMembers();
        case Target::DEAD_FRIEND: return getFriendGroupFor(*skill.owner).getDeadMembers();
        case Target::ENEMY:
        case Target::ALL_ENEMIES:
        case Target::RANDOM_ENEMIES: return getEnemyGroupFor(*skill.owner).getAliveMembers();
        default: return getTargetCharactersAll(skill);
    }
}

Fighters Fight::getTargetCharactersAll(const Skill& skill) {
    const Target type = skill.master->targetType;
    // Rests on the order of the enumerators from `SELF` to `RANDOM_ENEMIES`. `EVERYONE` lies
    // between them but spans both sides, so one group can't answer it.
    if (!ASSERTED(type >= Target::SELF && type <= Target::RANDOM_ENEMIES && type != Target::EVERYONE)) return {};
    return getGroupFor(*skill.owner, !skill.master->isTargetFriend()).members;
}

Fighters Fight::stripTargets(const Fighters& list, const Skill& skill) {
    const Fighters targets = getTargetCharacters(skill);
    // Keeps the order of the given list, not that of the targets.
    return filtered(list, [&targets](const FighterState* fighter) { return contains(targets, fighter); });
}

// --- Counting, and sudden death

int Fight::getTurnCount() const { return groups[PLAYER_SIDE].turnCount + groups[ENEMY_SIDE].turnCount; }

int Fight::getTurnCountInRound() const { return groups[PLAYER_SIDE].turnCountInRound + groups[ENEMY_SIDE].turnCountInRound; }

const PvpElapsedTurnEffect* Fight::applyElapsedTurnEffect(const std::vector<const PvpElapsedTurnEffect*>& steps) {
    for (const PvpElapsedTurnEffect* const step : steps) {
        // With 6 and 5 turns counted in the round, the step for turn 10 applies. It must match
        // exactly, and its rates stay in force until another step sets them.
        if (step->elapsedTurn != getTurnCountInRound() - 1) continue;
        // Despite its name, that is what the fighters keep.
        extraRule.hpLimitCutRate = (100 - step->hpLimitDecreaseRate) * 0.01;
        // 150 becomes 1.5, which `Attack` passes into its damage calculation.
        extraRule.turnDamageRate = step->turnDamage * 0.01;
        applyExtraRule();
        return step;
    }
    return nullptr;
}

void Fight::applyExtraRule() {
    for (FighterState* const fighter : _characters) fighter->cutHpMax(extraRule.hpLimitCutRate);
}

// --- The end of a turn

Fight::Outcome Fight::endTurn() {
    // Retiring skips deaths, passives and status effects: the turn is broken off, not settled.
    const bool isRetired = isRetiring();
    if (!isRetired) {
        // Returns before the turn is closed and the round recorded, so the caller has to call
        // `endTurn` again until the deaths are settled.
        if (!settleDeaths()) return Outcome::MORE_DEATHS;
        settleTurn();
    }
    const Outcome outcome = isRetired ? endByRetiring() : judge();
    performances.endTurn();
    if (outcome != Outcome::NEXT_TURN) recordRound();
    return outcome;
}

Fight::Outcome Fight::endByRetiring() {
    // The request is used up, so it doesn't end the next party's round as well. A draw leaves no
    // winner, and `advance` then treats it like a loss.
    const bool isDraw = std::exchange(_retireRequest, Retire::NO) == Retire::AS_DRAW;
    _winnerGroup = isDraw ? nullptr : &groups[ENEMY_SIDE];
    if (hasNextParty()) return Outcome::NEXT_ROUND;
    return isDraw ? Outcome::DRAW : Outcome::LOSE;
}

// False when a leader's fall has taken its group's hit points.
bool Fight::settleDeaths() {
    for (FighterState* const fighter : _characters) {
        // Having no hit points is not yet being dead: a fighter counts as alive until `bury`, and
        // this difference finds those newly fallen and keeps them from being buried twice.
        if (!fighter->isAlive() || fighter->_power.hp > 0) continue;
        bury(*fighter);
        if (!fighter->_entry->isGroupLeader) continue;
        // Their hit points go to 0 and they are buried on the next call. The leader is dead by
        // then and is passed over, so this doesn't repeat for the same fall.
        for (FighterState* const member : getFriendGroupFor(*fighter).getAliveMembers()) member->addHp(-member->_power.hp);
        return false;
    }
    return true;
}

void Fight::bury(FighterState& fighter) {
    fighter.die();
    _fallen.push_back(&fighter);
    // Whoever was provoked by the fallen one is freed, pointer and status effect together;
    // otherwise `Ai` would keep aiming at the dead.
    for (FighterState* const other : _characters) {
        if (other->_provoker != &fighter) continue;
        other->_provoker = nullptr;
        other->deleteStatusEffect(StatusType::PROVOKE, 0);
    }
    fighter.playBattleVoice(DEATH_VOICE);
    result.defeatedEntries.push_back(*fighter._entry);
    view.onFallen(fighter);
    // Once, however often it is raised.
    if (fighter._side == ENEMY_SIDE) result.reward.add(std::exchange(fighter._entry->reward, {}));
}

void Fight::settleTurn() {
    // The dead take part too, with a passive chance of their own.
    for (FighterState* const fighter : _characters)
        performances.performPassiveSkill(*fighter, fighter->isAlive() ? PassiveChance::TURN_END : PassiveChance::TURN_END_DEAD,
                                         nullptr, false);
    // One whom a status effect killed as its turn began has performed nothing.
    FighterState* const performer = performances.getCurrent() ? performances.getCurrent()->performer() : nullptr;
    if (performer) {
        // The performer's effects and cool-downs move on after everybody's turn-end passives, so
        // these still see the old state.
        performer->progressStatusEffect(Timing::TURN_END_FIRST);
        performer->progressStatusEffect(Timing::TURN_END);
        performer->progressSkillTurns();
    }
    // The list is emptied for the next turn. Someone who fell and was raised again meanwhile keeps
    // the gauge.
    for (FighterState* const fighter : std::exchange(_fallen, {}))
        if (!fighter->isAlive()) fighter->clearGauge();
    performances.applyCharges();
    // Last, when the performer's effects and cool-downs are up to date.
    if (performer) turns.tryExtraTurn(*performer);
}

Fight::Outcome Fight::judge() {
    // The enemies are checked first, so if both sides fall in the same turn the player has won.
    if (!groups[ENEMY_SIDE].hasAliveMember()) {
        _winnerGroup = &groups[PLAYER_SIDE];
        return isLastWave() ? Outcome::WIN : Outcome::NEXT_ROUND;
    }
    if (groups[PLAYER_SIDE].hasAliveMember()) return Outcome::NEXT_TURN;
    _winnerGroup = &groups[ENEMY_SIDE];
    // The same outcome as for a beaten wave; the winner tells `advance` which of the two it was.
    return hasNextParty() ? Outcome::NEXT_ROUND : Outcome::LAST_PARTY_DOWN;
}

// --- Rounds

bool Fight::hasNextParty() const { return _partyIndex + 1u < argument.partyList.size(); }

void Fight::recordRound() {
    Group& players = groups[PLAYER_SIDE];
    Group& enemies = groups[ENEMY_SIDE];
    // Time and turn counts here cover the whole fight so far; those of the round below are taken
    // and set back to 0, which also restarts the count for sudden death.
    result.gameTime = truncated(gameTime);
    result.friendTurnCount = players.turnCount;
    result.enemyTurnCount = enemies.turnCount;

    scene::BattleResult::Round& round = result.rounds.emplace_back();
    // Without a winner the type keeps its default, and the survivors count as 0.
    if (_winnerGroup) round.type = _winnerGroup == &players ? BattleResultType::WIN : BattleResultType::LOSE;
    round.survivorCount = survivorsOf(_winnerGroup);
    round.friendTurnCount = std::exchange(players.turnCountInRound, 0);
    round.enemyTurnCount = std::exchange(enemies.turnCountInRound, 0);
}

void Fight::endRound() {
    performances.clear();
    turns.clear();
    // After a draw nobody rests. Otherwise the survivors of the winning side recover, be it the
    // player's or the enemy's.
    if (!_winnerGroup) return;
    for (FighterState* const member : _winnerGroup->getAliveMembers()) rest(*member, argument.waveAdvancePolicy);
}

Fight::Change Fight::advance() {
    const bool isWon = _winnerGroup == &groups[PLAYER_SIDE];
    const bool isPaired = argument.partyMode == Records::Argument::PARTY_PER_WAVE;
    // With a party per wave, both move on whoever won. Otherwise the loser is replaced: a win
    // brings the next wave against the same party, a loss or a draw the next party against the
    // same wave. What has no successor stays.
    const Change change{(isPaired || !isWon) && hasNextParty(), (isPaired || isWon) && !isLastWave()};
    if (change.party) ++_partyIndex;
    if (change.wave) ++_waveIndex;
    return change;
}

// The player's side starts afresh, while the enemies lose their gauges and keep their wounds.
void Fight::resetFriendMember() {
    for (FighterState* const member : groups[PLAYER_SIDE].members) member->reset();
    for (FighterState* const enemy : groups[ENEMY_SIDE].members) enemy->clearGauge();
}

void Fight::finish(BattleResultType type) {
    result.type = type;
    result.survivorCount = 0;
    // Counted from the given type and not from `_winnerGroup`; for a draw it stays 0, even if both
    // sides have fighters standing.
    if (type != BattleResultType::DRAW)
        result.survivorCount = survivorsOf(&groups[type == BattleResultType::WIN ? PLAYER_SIDE : ENEMY_SIDE]);
}

}  // namespace talvek::battle

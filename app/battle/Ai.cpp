/*
 * Picks a skill and a target for the owner of the current turn. `choose` tries a skill set in
 * advance, then a provoker, then the plans in turn, and takes the first choice that has a skill. A
 * tending plan first gathers the friends in need, then the skills that can reach one of them, and
 * then aims at one of these. Attacking weighs the usable skills by cool-down and scores the
 * targets. An instance holds the owner and the skills as they were when it was built, so it serves
 * one turn.
 */
#include "app/battle/Ai.h"

#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/Numbers.h"
#include "engine/base/Text.h"

namespace talvek::battle {

using parameter::master::Element;

namespace {

constexpr float WEIGHT_A_CHARGE_TURN = 0.05f;
constexpr int WOUNDED_PERCENT = 50;
constexpr int DEBUFFS_TO_CURE = 2;

// What makes a target worth hitting.
constexpr int AFFINITY_SCORE = 2, DEFENSE_DOWN_SCORE = 3, SLEEP_SCORE = -3, DYING_SCORE = 2, WOUNDED_SCORE = 1;
// Shares of the full hit points. The two scores don't add up: at 0.3 or less the dying one
// replaces the wounded one.
constexpr float DYING_RATE = 0.3f, WOUNDED_RATE = 0.5f;

// A target of neutral affinity with lowered defense and a quarter of its hit points scores 0 + 3 +
// 2 = 5; a sleeping one at half scores -3 + 1 = -2, so sleepers tend to be left asleep.
int score(const Skill& skill, const FighterState& target) {
    int total = (skill.master->element->getAffinity(*target.getElement()) - Element::NEUTRAL) * AFFINITY_SCORE;
    if (target.findStatusEffect(StatusType::DEFENSE_DOWN)) total += DEFENSE_DOWN_SCORE;
    if (target.findStatusEffect(StatusType::SLEEP)) total += SLEEP_SCORE;
    const float hpRate = target.getHpRate();
    if (hpRate <= WOUNDED_RATE) total += hpRate <= DYING_RATE ? DYING_SCORE : WOUNDED_SCORE;
    return total;
}

// Skills that only tend are kept for those who need them.
bool servesToAttack(const Skill* skill) {
    // Damage with healing passes, and so does a mere buff; healing with a buff but without damage
    // does not.
    const auto& effects = skill->effectTypes;
    return effects[Skill::DAMAGE] || !(effects[Skill::REVIVE] || effects[Skill::HEAL] || effects[Skill::DELETE_DEBUF]);
}

}  // namespace

// The turn must have an owner by now. `_owner` is declared before `_skills`, which is read from
// it.
Ai::Ai(Fight& fight, Wishes wishes)
    : _fight(fight), _wishes(std::move(wishes)), _owner(*fight.turns.current.owner), _skills(_owner.getActiveAttackSkillList()) {}

Choice Ai::choose() {
    if (const Choice choice = obeyStory()) return choice;
    // Provoked, the fighter has no say: its first attack skill goes to the provoker, with no
    // scoring and no wishes.
    if (FighterState* const provoker = _fight.turns.current.provoker) return {_owner.getFirstAttackSkill(), provoker};
    for (const auto plan : {&Ai::revive, &Ai::heal, &Ai::cure, &Ai::attack})
        if (const Choice choice = (this->*plan)()) return choice;
    logLine("Character %d had not attack skill", _owner._data->master->characterId);
    return {};
}

Skill* Ai::choiceSkill(const std::vector<Skill*>& skills, const Fighters* allowed) const {
    std::vector<std::pair<Skill*, float>> weighted;
    float total = 0;
    for (Skill* const skill : skills) {
        if ((allowed ? _fight.stripTargets(*allowed, *skill) : _fight.getTargetCharacters(*skill)).empty()) continue;
        // Of three skills given, two have targets, with cool-downs of 0 and 4 turns: they weigh
        // 0.33 and 0.53, so their chances are about 38 and 62 percent. The equal share counts the
        // skipped skill too.
        const float weight = 1.f / skills.size() + skill->chargeTurns * WEIGHT_A_CHARGE_TURN;
        weighted.emplace_back(skill, weight);
        total += weight;
    }
    if (weighted.size() <= 1) return weighted.empty() ? nullptr : weighted.front().first;
    float rest = randomFloat() * total;
    for (const auto& [skill, weight] : weighted) {
        // The draw is used up weight by weight. With 0.33 and 0.53, a draw of 0.43 leaves 0.1
        // after the first and falls below zero at the second, which is taken.
        rest -= weight;
        if (rest <= 0) return skill;
    }
    return nullptr;
}

// --- Plans

Choice Ai::obeyStory() {
    // Taken out whether or not it finds a target, so it is tried on one turn and doesn't hold up
    // the next ones.
    Skill* const skill = std::exchange(_owner._preferentialSkill, nullptr);
    if (!skill) return {};
    const Fighters targets = _fight.getTargetCharacters(*skill);
    return targets.empty() ? Choice() : Choice{skill, targets.front()};
}

Choice Ai::revive() const {
    const Fighters dead = _fight.getFriendGroupFor(_owner).getDeadMembers();
    // Picked evenly, without regard to cool-downs. This relies on `pickRandom` giving null for an
    // empty list, as when nobody is dead.
    return aimAtOneOf(pickRandom(skillsFor(Skill::REVIVE, dead)), dead);
}

Choice Ai::heal() const {
    Fighters wounded = woundedUpTo(WOUNDED_PERCENT);
    int chance = 100;
    const Fight::Records::AIParam& care = _fight.argument.aiParam;
    // With limits of 70 percent and a chance of 30, a friend at 60 percent is healed in some turns
    // only, and just when nobody is at 50 or below. The badly wounded are healed without regard to
    // that chance.
    if (wounded.empty() && care.healHpPercent > WOUNDED_PERCENT) {
        wounded = woundedUpTo(care.healHpPercent);
        chance = care.healChancePercent;
    }
    Skill* const skill = choiceSkill(skillsFor(Skill::HEAL, wounded), &wounded);
    return skill && rollPercent() < chance ? aimAtOneOf(skill, wounded) : Choice();
}

Choice Ai::cure() const {
    const Fighters afflicted = filtered(_fight.getFriendGroupFor(_owner).getAliveMembers(), [](const FighterState* member) {
        return member->countStatusEffect(StatusType::DEBUF) >= DEBUFFS_TO_CURE;
    });
    return aimAtOneOf(choiceSkill(skillsFor(Skill::DELETE_DEBUF, afflicted), &afflicted), afflicted);
}

Choice Ai::attack() const {
    const auto isUsable = [this](const Skill* skill) {
        return servesToAttack(skill) && !_fight.getTargetCharacters(*skill).empty();
    };
    // Filtered beforehand, so the equal share in the weights is split among usable skills alone,
    // and `pickTarget` gets a skill with at least one target.
    Skill* const skill = choiceSkill(filtered(_skills, isUsable), nullptr);
    return skill ? Choice{skill, pickTarget(*skill)} : Choice();
}

// --- Whom to tend

std::vector<Skill*> Ai::skillsFor(Skill::EffectType effect, const Fighters& needy) const {
    return filtered(
        _skills, [&](const Skill* skill) { return skill->effectTypes[effect] && !_fight.stripTargets(needy, *skill).empty(); });
}

Choice Ai::aimAtOneOf(Skill* skill, const Fighters& needy) const {
    return skill ? Choice{skill, pickRandom(_fight.stripTargets(needy, *skill))} : Choice();
}

Fighters Ai::woundedUpTo(int percent) const {
    // Truncated before comparing, so a friend at 50.9 percent still counts as 50.
    return filtered(_fight.getFriendGroupFor(_owner).getAliveMembers(),
                    [percent](const FighterState* member) { return truncated(member->getHpRate() * 100) <= percent; });
}

// --- Whom to attack

FighterState* Ai::findWishedTarget() const {
    // The focus holds in every wave, the slots in the last one alone. Slots past the end or with a
    // fallen enemy are passed over.
    if (_wishes.focus) return _wishes.focus;
    if (!_fight.isLastWave()) return nullptr;
    const Fighters& enemies = _fight.groups[ENEMY_SIDE].members;
    for (const uint8_t slot : _wishes.priority)
        if (slot < enemies.size() && enemies[slot]->isAlive()) return enemies[slot];
    return nullptr;
}

FighterState* Ai::pickTarget(const Skill& skill) const {
    // A wish overrules the score, but just for the player's side and for skills that do damage.
    if (_owner._side == PLAYER_SIDE && skill.effectTypes[Skill::DAMAGE])
        if (FighterState* const wished = findWishedTarget()) return wished;
    const Fighters targets = _fight.getTargetCharacters(skill);
    if (skill.effectTypes[Skill::BUF] && skill.effectTypes.count() == 1) return pickRandom(targets);

    // Needs a target in the list. The best score is found first and the pick made among its
    // equals, so of scores 5, 5 and 2 either of the first two may be hit.
    int best = score(skill, *targets.front());
    for (const FighterState* const target : targets) best = std::max(best, score(skill, *target));
    return pickRandom(filtered(targets, [&](const FighterState* target) { return score(skill, *target) == best; }));
}

}  // namespace talvek::battle

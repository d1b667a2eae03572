/*
 * Presents the main character with a new skill or a skill discount. Both boxes are fed with their
 * item first; then runInAnimation() starts the entry and returns the line to type, while comeIn()
 * in the shared base plays the sound and moves the state. That state goes from NEW through COMING,
 * IN and LEAVING to OUT, and callers use it to start each box once. The item is kept as a pointer,
 * so it has to stay alive until the box has come in.
 */
#include "app/parts/produce/reward/ProduceRewardGetSkill.h"

#include "app/parameter/master/Data.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/skill/CellDiscountSkill.h"
#include "app/parts/skill/SkillCell.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"

namespace talvek::parts {

namespace {

constexpr int PLAIN_EXPRESSION = 1;
constexpr float CIRCLE_SCALE = 0.5f;

// The effect number picks the skill box's layout file; the discount box uses only the sound.
struct RarityLook {
    const char* sound;
    int effect;
};
// From rarity 1.
constexpr RarityLook LOOKS[] = {{"se_3019", 1}, {"se_3019", 1}, {"se_3020", 2}, {"se_3021", 3}};

// Rarity 3 gives LOOKS[2], with se_3020 and effect 2; 0 or 5 gives null, which callers have to
// handle.
const RarityLook* findLook(int rarity) { return rarity >= 1 && rarity <= int(std::size(LOOKS)) ? &LOOKS[rarity - 1] : nullptr; }

}  // namespace

void ProduceRewardSkillBox::setCharacter(int characterId) {
    layout()->getVariableAs<CharacterAnimation*>("_characterAnimation")->setCharacter(characterId, PLAIN_EXPRESSION);
}

void ProduceRewardSkillBox::comeIn(int rarity, std::function<void()> done) {
    _state = State::COMING;
    // An unknown rarity falls back to the sound of the first entry.
    playSound((findLook(rarity) ? findLook(rarity) : LOOKS)->sound);
    runAnimation("in", [this, done] {
        _state = State::IN;
        call(done);
    });
}

void ProduceRewardSkillBox::runOutAnimation(std::function<void()> done) {
    _state = State::LEAVING;
    runAnimation("out", [this, done] {
        // The box is already OUT and hidden when the callback runs.
        _state = State::OUT;
        setVisible(false);
        call(done);
    });
}

bool ProduceRewardGetSkill::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/rewardAnimation/ProduceRewardGetSkill.ccbi")) return false;
    layout()->getVariableAs<SkillCell*>("_skillCell")->setTouchEnable(false);
    return true;
}

void ProduceRewardGetSkill::setSkill(const parameter::master::Skill* skill) {
    _skill = skill;
    layout()->getVariableAs<SkillCell*>("_skillCell")->setSkillInfo(skill, 0);
    if (const RarityLook* const look = findLook(int(skill->skillRarityType))) {
        _effect = addLayout(layout()->getVariable("_effectNode"),
                            format("ccbi/parts/produce/animation/rewardAnimation/ProduceRewardGetSkill%d.ccbi", look->effect));
    }
}

std::string ProduceRewardGetSkill::runInAnimation(std::function<void()> done) {
    // There is no effect when setSkill() met a rarity without a look.
    if (_effect) _effect->runAnimation("in");
    comeIn(int(_skill->skillRarityType), std::move(done));
    return sentence("<yellow:%s><blue:을(를) 익혔다.>", _skill->name.c_str());
}

bool ProduceRewardGetDiscountSkill::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/rewardAnimation/ProduceRewardGetDiscountSkill.ccbi")) return false;
    layout()->getVariableAs<CellDiscountSkill*>("_discountSkillCell")->isDescriptionEnabled = false;
    return true;
}

void ProduceRewardGetDiscountSkill::setSkillDiscount(const parameter::master::SkillDiscount* discount) {
    _discount = discount;
    layout()->getVariableAs<CellDiscountSkill*>("_discountSkillCell")->setup(discount);
}

std::string ProduceRewardGetDiscountSkill::runInAnimation(std::function<void()> done) {
    const int rarity = int(_discount->skillRarityType);
    SceneNode* const holder = layout()->getVariable("_nodeParticleParent");
    holder->removeAllChildren();
    if (findLook(rarity)) {
        // The file follows the rarity itself, not the look's effect: rarity 3 loads efCircle03.
        BuilderNode* const circle = addLayout(holder, format("ccbi/parts/produce/animation/effect/efCircle%02d.ccbi", rarity));
        circle->setPosition(Vec2(holder->getContentSize()) / 2);
        circle->setScale(CIRCLE_SCALE);
    }
    comeIn(rarity, std::move(done));
    return sentence("<yellow:%s><blue:을 손에 넣었다.>", _discount->discountName.c_str());
}

}  // namespace talvek::parts

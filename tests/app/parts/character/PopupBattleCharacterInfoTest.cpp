/*
 * Checks which of a fighter's skills the info popup puts into its cells and that the back key
 * closes it. The samples show it for an own fighter and for an enemy. The test swaps the fighter's
 * skills for seven made by hand, each named after its type, so that the names read in a row tell
 * which were chosen.
 */
#include "app/parts/character/PopupBattleCharacterInfo.h"

#include "app/parts/skill/SkillCell.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::BattleCharacter;
using Info = PopupBattleCharacterInfo;

constexpr int SERIN = 100101, LEVEL = 40;

Info* create(Info::PopupType type) {
    const BattleCharacter fighter(sampleRules().findCharacterById(SERIN), LEVEL);
    auto* const popup = Info::createFromCCB();
    popup->setParameter(&fighter, type);
    return popup;
}

const Sample SAMPLES[] = {
    {"PopupBattleCharaInfo", [] { return create(Info::OWN); }},
    {"PopupBattleCharaInfo, enemy", [] { return create(Info::ENEMY); }},
};

using PopupBattleCharacterInfoTest = PartsTest;

}  // namespace

TEST_F(PopupBattleCharacterInfoTest, ShowsTheSkillsThatAreUsedInBattleAndGoesByTheBackKey) {
    BattleCharacter fighter(sampleRules().findCharacterById(SERIN), LEVEL);
    // The fighter's skill list holds pointers into this array, so the array has to stay in place
    // while the popup is in use.
    parameter::master::Skill skills[7];
    fighter.skills.clear();
    for (int type = 1; type <= 7; ++type) {
        skills[type - 1].skillType = type;
        skills[type - 1].name = std::to_string(type);
        skills[type - 1].element = fighter.master->element;
        fighter.skills.push_back({&skills[type - 1], type, type});
    }
    // This is the skill of type 3. The turn count of -1 is what keeps it out of the cells.
    skills[2].turnCount = -1;
    auto* const popup = Info::createFromCCB();
    popup->setParameter(&fighter, Info::OTHER);
    popup->open();
    std::string shown;
    for (const char* member : {"_skill1", "_skill2", "_skill3", "_skill4"})
        shown += popup->getVariableAs<SkillCell*>(member)->getSkill()->name;
    // Type 1 goes to the leader's label, 3 is dropped, and 2, 4, 5 and 6 fill the four cells, so 7
    // is not shown.
    EXPECT_EQ(shown, "2456");
    EXPECT_EQ(popup->getVariableAs<Label*>("_leaderSkillName")->getString(), "1");
    settle();
    const WeakPtr<Info> weak(popup);
    pressBack();
    settle();
    EXPECT_FALSE(weak);
}

}  // namespace talvek::parts

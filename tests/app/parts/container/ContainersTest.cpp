/*
 * Fills two containers with data and watches, through their static hooks, what they ask to be
 * drawn. One lets the player pick one of several copies of a character, the other lists the skills
 * of a boss. The hooks capture local variables, so each test resets its hook before it ends.
 */
#include "app/parameter/user/Data.h"
#include "app/parts/container/BattleCharacterSelectContainer.h"
#include "app/parts/container/BossSkillListContainer.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

using ContainersTest = PartsTest;
using parameter::user::BattleCharacter;

TEST_F(ContainersTest, OneOfTheCharactersIsSelected) {
    buildRules(R"({"mCharacter": [{"characterId": 100101}, {"characterId": 100201}]})");
    auto* const player = parameter::user::Data::getInstance();
    const auto* const master = parameter::master::Data::getInstance()->findCharacterById(100101);
    for (int id = 1; id <= 3; ++id) {
        auto character = std::make_unique<BattleCharacter>(master, 1);
        character->userBattleCharacterId = id;
        player->battleCharacters.push_back(std::move(character));
    }
    // By id.
    std::map<int64_t, std::pair<bool, std::function<void()>>> shown;
    // Runs again for each thumbnail redrawn, so `shown` holds the latest state of each id.
    BattleCharacterSelectContainer::s_showThumbnail = [&](SceneNode* used, const BattleCharacter& c, bool selected, auto onTap) {
        shown[c.userBattleCharacterId] = {selected, onTap};
        return used ? used : SceneNode::create();
    };
    auto* const container = BattleCharacterSelectContainer::create();
    container->setCharacterId(100101);
    stage.scene()->addChild(container);
    stage.frame();
    // Three characters give four thumbnails: the extra one has id 0 and is the one selected at
    // first.
    ASSERT_EQ(shown.size(), 4u);
    EXPECT_TRUE(shown[0].first);
    // Called through a copy, because the tap redraws the thumbnails and so overwrites the very
    // function in `shown` that is running.
    std::function<void()>(shown[3].second)();
    EXPECT_EQ(container->getSelectedUserBattleCharacterId(), 3);
    for (const auto& [id, state] : shown) EXPECT_EQ(state.first, id == 3) << id;

    container->removeFromParent();
    BattleCharacterSelectContainer::s_showThumbnail = nullptr;
    parameter::user::Data::destroyInstance();
}

TEST_F(ContainersTest, ABossShowsItsFirstSixSkillsThatTakeTurns) {
    using parameter::master::Skill;
    std::vector<Skill> skills(9);
    BattleCharacter boss;
    for (Skill& skill : skills) {
        skill.skillType = 2;
        boss.skills.push_back({&skill, 1, 0});
    }
    // Skill 0 drops out by its type and skill 2 by its turn count. Of the seven left, 1 and 3 to 7
    // fill the six places and skill 8 finds none.
    skills[0].skillType = 1;
    skills[2].turnCount = -1;
    std::vector<const Skill*> shown;
    BossSkillListContainer::s_showSkill = [&](SceneNode*, const Skill* skill, const auto&) { shown.push_back(skill); };
    auto* const container = BossSkillListContainer::create();
    container->setBattleCharacter(&boss);
    EXPECT_EQ(shown, (std::vector<const Skill*>{&skills[1], &skills[3], &skills[4], &skills[5], &skills[6], &skills[7]}));
    shown.clear();
    boss.skills.resize(2);
    container->setBattleCharacter(&boss);
    // The hook is called for all six places each time, with null for the empty ones, so skills
    // from the boss before do not linger.
    EXPECT_EQ(shown, (std::vector<const Skill*>{&skills[1], nullptr, nullptr, nullptr, nullptr, nullptr}));
    BossSkillListContainer::s_showSkill = nullptr;
}

}  // namespace talvek::parts

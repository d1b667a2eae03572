/*
 * Checks two containers by what their layouts show: the list of a character's owned copies, one of
 * them selected, and the six skill cells of a boss. Each test prepares the data, hands it to the
 * container and reads the nodes back. The first needs a running scene, since it taps a thumbnail
 * and returns from a page above; the second calls the container directly and runs no frames.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BossSkillListContainer.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/talk/BattleCharacterSelectContainer.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "engine/base/Text.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

using ContainersTest = PartsTest;
using parameter::user::BattleCharacter;

TEST_F(ContainersTest, OneOfTheCharactersIsSelected) {
    buildRules(R"({"mCharacter": [{"characterId": 100101}, {"characterId": 100201}],
                  "mProduceTotalRank": [{"rank": 1, "rankInitialId": 1, "minAssessmentPoint": -1}]})");
    const auto* const master = rules().findCharacterById(100101);
    for (int id = 1; id <= 3; ++id) {
        auto character = std::make_unique<BattleCharacter>(master, 1);
        character->userBattleCharacterId = id;
        player().battleCharacters.push_back(std::move(character));
    }
    auto* const container = BattleCharacterSelectContainer::create();
    container->setCharacterId(100101);
    stage.scene()->addChild(container);
    stage.frame();
    // In the order of their places, the selected one marked.
    std::vector<SceneNode*> thumbnails;
    // Walks the tree depth first and refills thumbnails on every call, so a tap must follow a
    // fresh look. Hidden thumbnails enter the vector but get no mark; an index into the marks fits
    // the vector only while no hidden one comes before it.
    const auto look = [&] {
        std::string marks;
        thumbnails.clear();
        std::function<void(SceneNode*)> search = [&](SceneNode* node) {
            if (auto* const thumbnail = dynamic_cast<ThumbnailBattleCharacterSmallTalk*>(node)) {
                thumbnails.push_back(node);
                if (node->isVisible()) marks += thumbnail->layout()->getVariable("_nodeSelector")->isVisible() ? "*" : "-";
            }
            for (const auto& child : node->getChildren()) search(child);
        };
        search(container);
        return marks;
    };
    EXPECT_EQ(look(), "*---");
    tap(thumbnails[3]);
    EXPECT_EQ(container->getSelectedUserBattleCharacterId(), 3);
    EXPECT_EQ(look(), "---*");

    // Who is dismissed on a page above leaves the list.
    stage.engine->push(Scene::create());
    stage.frame();
    // Copy 3 is the selected one. Once the page is back on top, the list must have dropped it and
    // moved the mark to the first place: "---*" becomes "*--".
    player().removeBattleCharacterById(3);
    stage.engine->pop();
    stage.frame();
    EXPECT_EQ(look(), "*--");

    // The container goes first, so that its thumbnails are off the scene before the characters
    // behind them are destroyed.
    container->removeFromParent();
    parameter::user::Data::destroyInstance();
}

TEST_F(ContainersTest, ABossShowsItsFirstSixSkillsThatTakeTurns) {
    using parameter::master::Skill;
    std::vector<Skill> skills(9);
    BattleCharacter boss;
    for (Skill& skill : skills) {
        skill.skillType = 2;
        // The boss keeps pointers into skills, which has its full size already and never grows, so
        // they stay valid and see the changes made below.
        boss.skills.push_back({&skill, 1, 0});
    }
    skills[0].skillType = 1;
    skills[2].turnCount = -1;
    auto* const container = BossSkillListContainer::create();
    const auto shown = [&] {
        std::vector<const Skill*> list;
        for (int i = 0; i < 6; ++i)
            list.push_back(container->layout()->getVariableAs<SkillCell*>(format("_skill%d", i).c_str())->getSkill());
        return list;
    };
    container->setBattleCharacter(&boss);
    // Skill 0 drops out by its type and skill 2 by its turnCount of -1. Seven remain for six
    // cells, so skill 8 is left over.
    EXPECT_EQ(shown(), (std::vector<const Skill*>{&skills[1], &skills[3], &skills[4], &skills[5], &skills[6], &skills[7]}));
    // Leaves only skills 0 and 1, of which 1 is shown. The other five cells must be emptied, not
    // keep the skills of the previous call.
    boss.skills.resize(2);
    container->setBattleCharacter(&boss);
    EXPECT_EQ(shown(), (std::vector<const Skill*>{&skills[1], nullptr, nullptr, nullptr, nullptr, nullptr}));
}

}  // namespace talvek::parts

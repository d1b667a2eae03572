/*
 * Registers sample cells and checks what list cells show for given data and how they answer
 * touches. Data comes from the sample rules or from small tables that a test builds itself, then
 * goes into a cell through its setter, and the result is read from the labels and nodes of its
 * layout by name. The tables and the player's items are shared by the code here, so they are set
 * before the cell that reads them. Cells that are to be touched stand on the stage; others are set
 * up and read without it.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/cell/CellColored.h"
#include "app/parts/cell/CellNamed.h"
#include "app/parts/character/CellProduceCharacterBonus.h"
#include "app/parts/character/CellStory.h"
#include "app/parts/character/CellStoryMini.h"
#include "app/parts/gacha/CellGachaCharacter.h"
#include "app/parts/gacha/CellGachaTicket.h"
#include "app/parts/produce/training/CellTrainingIcon.h"
#include "app/parts/profile/CellUserDataGuild.h"
#include "app/parts/profile/CellUserDataProduce.h"
#include "app/parts/profile/CellUserDataPvp.h"
#include "app/parts/profile/CellUserDataTrainerSkill.h"
#include "app/parts/skill/CellLeaderSkillInfo.h"
#include "app/parts/skill/SkillCell.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::OtherGacha;
using parameter::user::ProduceCharacter;

constexpr int SERIN = 100101, MASTER = 201001;
constexpr int TICKET = 1070001;

// Makes the count exact whatever an earlier sample or test left: everything held is taken away
// first, then the new count is added. With 0 the item is just gone.
void hold(int itemId, int count) {
    player().subItem(itemId, player().getItemCount(itemId));
    if (count) player().addItem(itemId, count);
}

OtherGacha gachaOf(int price) {
    OtherGacha gacha;
    gacha.priceItemId = TICKET;
    gacha.price = price;
    gacha.title = "동료 뽑기";
    gacha.characterId = SERIN;
    return gacha;
}

// The rules and the tickets have to be in place before setGacha. The gacha is a local, so what the
// cell shows must be taken from it during that call.
template <class Cell>
Cell* gachaCell(int price, int held) {
    sampleRules();
    hold(TICKET, held);
    auto* const cell = Cell::create();
    const OtherGacha gacha = gachaOf(price);
    cell->setGacha(&gacha);
    return cell;
}

// The static list keeps the characters alive for the cells that point to them. When it grows, it
// moves the unique pointers and not the characters, so pointers returned earlier stay valid.
const ProduceCharacter* raised(int characterId, int rarity) {
    static std::vector<std::unique_ptr<ProduceCharacter>> all;
    sampleRules();
    all.push_back(ProduceCharacter::create(characterId));
    all.back()->rarityType = rarity;
    return all.back().get();
}

CellStory* storyOf(int characterId, bool asMain) {
    auto* const cell = CellStory::create();
    cell->setup(raised(characterId, 3), asMain);
    return cell;
}

const Sample SAMPLES[] = {
    {"CellNamed",
     [] {
         auto* const cell = CellNamed::create();
         cell->setNameLabel("연동 코드 및 패스워드로 연동");
         return cell;
     }},
    {"CellColored",
     [] {
         auto* const cell = CellColored::create();
         cell->setParameter(CellColored::Color::RED, "경고");
         return cell;
     }},
    {"CellGachaTicket", [] { return gachaCell<CellGachaTicket>(1, 7); }},
    {"CellGachaTicket, dear", [] { return gachaCell<CellGachaTicket>(5, 4); }},
    {"CellGachaCharacter", [] { return gachaCell<CellGachaCharacter>(1, 25); }},
    {"CellLeaderSkillInfo",
     [] {
         auto* const cell =
             dynamic_cast<CellLeaderSkillInfo*>(BuilderNode::createFromFile("ccbi/parts/cell/CellLeaderSkillInfo.ccbi"));
         cell->setup(sampleRules().findSkill(1001010));
         return cell;
     }},
    {"CellStory", [] { return storyOf(SERIN, false); }},
    {"CellStory, with skills", [] { return storyOf(MASTER, false); }},
    {"CellStory, main", [] { return storyOf(SERIN, true); }},
    {"CellStory, master", [] { return storyOf(MASTER, true); }},
    {"CellUserDataGuild",
     [] {
         // Static, since the cell is given its address and is returned from this function.
         static parameter::GuildBasicInfo guild;
         sampleRules();
         guild.gn = "달빛 수련장";
         guild.n = "루칸";
         guild.ii = SERIN;
         guild.gmco = 12;
         guild.gmca = 30;
         auto* const cell = CellUserDataGuild::create();
         cell->setGuildBasicInfo(&guild);
         return cell;
     }},
    {"CellUserDataPvP",
     [] {
         auto* const cell = CellUserDataPvp::create();
         cell->setData({false, 12, 40, 0, 3});
         return cell;
     }},
    {"CellUserDataTrainerSkill",
     [] {
         sampleRules();
         auto* const cell = CellUserDataTrainerSkill::create();
         cell->setData({parameter::master::TrainerSkill::TrainerSkillType::SPECIAL_TRAINING, 3, 1});
         return cell;
     }},
    {"CellUserDataTrainerSkillInfo",
     [] {
         auto* const cell = CellUserDataTrainerSkillInfo::create();
         cell->setData(1250);
         return cell;
     }},
    {"CellUserDataProduce",
     [] {
         auto* const cell = CellUserDataProduce::create();
         cell->setData(1203, {{9, 3}, {8, 40}, {7, 120}, {6, 1000}, {5, 40}, {4, 7}});
         cell->setBattleCharaButton([] {});
         return cell;
     }},
};

// Both helpers find a node by the name it has in the layout, so renaming one in a layout file
// breaks the tests at run time and not at compile time.
struct CellsTest : PartsTest {
    static std::string text(const BuilderNode* layout, const char* member) {
        return layout->getVariableAs<Label*>(member)->getString();
    }
    static bool sees(const BuilderNode* layout, const char* member) { return layout->getVariable(member)->isShown(); }
};

}  // namespace

TEST_F(CellsTest, ARowIsTappedNotDragged) {
    auto* const cell = CellNamed::create();
    cell->setPosition(20, 200);
    stage.scene()->addChild(cell);
    cell->_tapValue = 4;
    int told = 0, taps = 0;
    cell->_tapCallback = [&](int value) { told = value, ++taps; };
    tap(cell);
    // Two touches that must not count: one that is dragged 20 up before it is lifted, and one that
    // is lifted 180 higher without a move in between. The counter stays at the 1 of the tap before
    // them.
    stage.press({60, 220});
    stage.drag({60, 240});
    stage.lift({60, 240});
    stage.press({60, 220});
    stage.lift({60, 400});
    EXPECT_EQ(told, 4);
    EXPECT_EQ(taps, 1);
    // A name too long for the row is scaled down until it is 200 wide. The short name after it
    // must bring the scale back to 1, as a cell may be given a new text.
    cell->setNameLabel(std::string(90, 'W'));
    const SceneNode* const name = cell->getVariable("_nameLabel");
    EXPECT_NEAR(name->getContentSize().width * name->getScaleX(), 200, 0.1f);
    cell->setNameLabel("짧은 이름");
    EXPECT_EQ(name->getScaleX(), 1);
}

// The second button offers as many draws as the tickets pay for, at most 10, and appears from 2
// on: 25 tickets at price 1 give 10, 7 give 7, and 5 at price 5 pay for a single draw, so it is
// hidden. A price of 0 hides the single button too. Too few tickets, 4 of 5, disable the single
// button, but with none held at price 1 it stays enabled.
TEST_F(CellsTest, AsManyDrawsAsTheTicketsAllow) {
    const struct {
        int price, held;
        // 0 for no button.
        int draws;
        bool single, enabled;
    } cases[] = {{1, 25, 10, true, true}, {1, 7, 7, true, true}, {1, 1, 0, true, true},  {1, 0, 0, true, true},
                 {5, 4, 0, true, false},  {5, 5, 0, true, true}, {0, 9, 0, false, true}, {1, 2, 2, true, true}};
    // Held by a RefPtr because no scene owns it. The same cell serves all the cases, so each
    // setGacha must also undo what the case before it left.
    const auto cell = RefPtr<CellGachaTicket>(CellGachaTicket::create());
    int told = 0;
    cell->_drawCallback = [&](int itemId, int draws) {
        EXPECT_EQ(itemId, TICKET);
        told = draws;
    };
    sampleRules();
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.price << " of " << c.held);
        hold(TICKET, c.held);
        const OtherGacha gacha = gachaOf(c.price);
        cell->setGacha(&gacha);
        EXPECT_EQ(sees(cell->layout(), "_nodeSingle"), c.single);
        EXPECT_EQ(sees(cell->layout(), "_nodeMultiple"), c.draws > 0);
        if (c.single) {
            EXPECT_EQ(cell->layout()->getVariableAs<Control*>("_oneButton")->isEnabled(), c.enabled);
            // The single button stands at 115 just when the other one is beside it; alone it has
            // another place.
            EXPECT_EQ(cell->layout()->getVariable("_nodeSingle")->getPositionX() == 115, c.draws > 0);
        }
        if (!c.draws) continue;
        // The event is sent to the button directly, as the cell isn't on the stage and can't be
        // reached by a touch.
        cell->layout()->getVariableAs<Control*>("_tenButton")->sendEvent(Control::TouchUpInside);
        EXPECT_EQ(told, c.draws);
    }
}

// Whether the effect is lit depends on both the first number of the script and the battle: a
// script starting with 3 is active for PVP but not for ALL, and one starting with 12 isn't active
// even for PVP.
TEST_F(CellsTest, ALeadersSkillWorksInItsBattles) {
    using Target = CellLeaderSkillInfo::Target;
    auto* const cell =
        dynamic_cast<CellLeaderSkillInfo*>(BuilderNode::createFromFile("ccbi/parts/cell/CellLeaderSkillInfo.ccbi"));
    parameter::master::Skill skill;
    const struct {
        const char* skill;
        Target battle;
        bool active;
    } cases[] = {{"1,2,15", Target::PVP, true},  {"7,2,15", Target::PVP, true},  {"3,2,15", Target::PVP, true},
                 {"3,2,15", Target::ALL, false}, {"2,2,15", Target::ALL, false}, {"12,2,15", Target::PVP, false}};
    for (const auto& c : cases) {
        skill.scriptPath = c.skill;
        cell->setup(&skill);
        // The target is set after the skill, and the effect is read once both are known.
        cell->setLeaderSkillTargetType(c.battle);
        EXPECT_EQ(sees(cell, "_activeEffect"), c.active) << c.skill;
    }
    // No skill is a valid input: the effect goes out and the label says that there is none.
    cell->setup(nullptr);
    EXPECT_FALSE(sees(cell, "_activeEffect"));
    EXPECT_EQ(text(cell, "_detailLabel"), "리더 스킬을 보유하고 있지 않습니다.");
}

TEST_F(CellsTest, ABonusStepGrowsWithItsBonuses) {
    parameter::master::CharacterBonus bonus;
    parameter::master::CharacterBonusCondition condition;
    condition.characterBonus = &bonus;
    condition.level = 25;
    auto* const cell = CellProduceCharacterBonus::create();
    // Read before any bonus is added, as the reference that the grown cell is compared with below.
    const float background = cell->layout()->getVariable("_cellBg")->getContentSize().height;
    cell->setCharacterBonusCondition(&condition);
    cell->addCharacterBonusCondition(&condition);
    cell->addCharacterBonusCondition(&condition);
    // Called after the last bonus is in, because it places the sets and sizes the cell by their
    // number.
    cell->alignment();
    const auto sets = cell->layout()->getVariable("_bonusLocator")->getChildren();
    const float height = sets[0]->getContentSize().height;
    // The sets hang one below the other from 0, so the third lies at minus two heights. The first
    // fits into the background as it is; the two others add their heights, and 6 comes on top.
    EXPECT_EQ(sets[2]->getPositionY(), -2 * height);
    EXPECT_EQ(cell->getContentSize().height, background + 2 * height + 6);
    EXPECT_EQ(text(cell->layout(), "_levelLabel"), "Lv.25");
    cell->setActive(true, true);
    EXPECT_FALSE(sees(cell->layout(), "_lockNode"));
    EXPECT_EQ(text(cell->layout(), "_releasedRarityLabel"), "x3으로 해방");
}

// The lock doesn't follow one comparison for all script types. Type 1 is open even at rarity 6;
// types 2 and 3 are open at 2 but locked at 3 and 5; type 4 turns it round, locked at 4 and open
// at 5. The stars depend on the type alone.
TEST_F(CellsTest, RarityOpensStories) {
    parameter::master::ProduceScript script;
    parameter::master::ProduceCharacterScript row;
    row.script = &script;
    const auto cell = RefPtr<CellStoryMini>(CellStoryMini::create());
    const struct {
        int type, rarity;
        bool locked;
        const char* stars;
    } cases[] = {{1, 6, false, "×0"}, {2, 2, false, "×1"}, {2, 3, true, "×1"}, {3, 2, false, "×3"},
                 {3, 5, true, "×3"},  {4, 4, true, "×5"},  {4, 5, false, "×5"}};
    for (const auto& c : cases) {
        script.scriptRarityType = c.type;
        cell->setup(raised(SERIN, c.rarity), &row);
        EXPECT_EQ(sees(cell->layout(), "lock"), c.locked) << c.type << " " << c.rarity;
        EXPECT_EQ(text(cell->layout(), "starCount"), c.stars);
    }
}

// Script 5, the one of part type 3, appears in neither list, and the row with an event id doesn't
// add a second B. The row with the main character flag belongs to the main list and the others
// don't. A stands above B although its row comes later. Its skills follow it: both for a
// supporting character, but for the main one just the support skill.
TEST_F(CellsTest, StoriesStandInTheirOrderWithTheSkillsTheyTeach) {
    buildRules(R"({"mStyle": [{"styleType": 3}], "mCharacter": [{"characterId": 100101, "styleType": 3}],
        "mSkill": [{"skillId": 1, "name": "공"}, {"skillId": 3, "name": "원"}],
        "mProduceScriptConfig": [{"scriptId": 7, "attackSkill": "1,1", "supportSkill": "3,1"}],
        "mProduceScript": [{"scriptId": 9, "partType": 1, "scriptRarityType": 1, "title": "B"},
            {"scriptId": 7, "partType": 12, "scriptRarityType": 1, "title": "A"},
            {"scriptId": 5, "partType": 3, "scriptRarityType": 1, "title": "no"}],
        "mProduceCharacterScript": [{"characterId": 100101, "scriptId": 9}, {"characterId": 100101, "scriptId": 7},
            {"characterId": 100101, "scriptId": 5}, {"characterId": 100101, "scriptId": 9, "eventId": 2},
            {"characterId": 100101, "scriptId": 7, "mainCharacterFlag": true}]})");
    const auto character = ProduceCharacter::create(100101);
    // Without the character's master row the lists below would tell nothing, so the test stops
    // here.
    ASSERT_TRUE(character && character->master);
    // All that stands in the panel, from top to bottom.
    const auto list = [&](bool asMain) {
        const auto cell = RefPtr<CellStory>(CellStory::create());
        cell->setup(character.get(), asMain);
        std::map<float, std::string> byHeight;
        const std::function<void(SceneNode*)> look = [&](SceneNode* node) {
            // The top edge is negated because y grows upwards and a map runs from its smallest
            // key, so the highest node comes first.
            const float y = -node->worldBox().maxY();
            // Half a unit less puts a story before a skill whose top is at the same height. With
            // equal keys one of the two would overwrite the other.
            if (auto* const story = dynamic_cast<CellStoryMini*>(node)) byHeight[y - 0.5f] = text(story->layout(), "title");
            if (auto* const skill = dynamic_cast<SkillCell*>(node)) byHeight[y] = text(skill, "name");
            for (const auto& child : node->getChildren()) look(child);
        };
        look(cell);
        std::string found;
        for (const auto& [y, name] : byHeight) found += name + " ";
        return found;
    };
    EXPECT_EQ(list(false), "A 공 원 B ");
    EXPECT_EQ(list(true), "A 원 ");
}

TEST_F(CellsTest, ProfilesTellRecords) {
    auto* const pvp = CellUserDataPvp::create();
    // The one zero among these numbers is shown as a dash and not as 0.
    pvp->setData({true, 1, 1, 0, 3});
    EXPECT_EQ(text(pvp->layout(), "_title"), "천도인 데이터");
    EXPECT_EQ(text(pvp->layout(), "_labelMaxWinningStreak"), "- 승");
    pvp->setData({false, 1, 1, 5, 0});
    EXPECT_TRUE(sees(pvp->layout(), "_dataEmptyLabel"));
    EXPECT_FALSE(sees(pvp->layout(), "_dataContainer"));

    // The tables give skill key 3 a highest level of 5, so level 2 reads "Lv.2/5" and level 5
    // reads "Lv.MAX".
    buildRules(R"({"mTrainerSkill": [{"trainerSkillId": 1, "level": 5, "trainerSkillKey": 3}]})");
    auto* const skill = CellUserDataTrainerSkill::create();
    skill->setData({{}, 3, 2});
    EXPECT_EQ(text(skill->layout(), "_levelLabel"), "Lv.2/5");
    skill->setData({{}, 3, 5});
    EXPECT_EQ(text(skill->layout(), "_levelLabel"), "Lv.MAX");

    auto* const produce = CellUserDataProduce::create();
    const auto width = [&](const char* gauge) { return produce->layout()->getVariable(gauge)->getContentSize().width; };
    produce->setData(160, {{5, 120}, {6, 40}});
    // A gauge takes its share of a full width of 188: 120 of 160 gives 141, and 40 of 160 gives
    // 47.
    EXPECT_FLOAT_EQ(width("_gauge_5"), 141);
    EXPECT_FLOAT_EQ(width("_gauge_6"), 47);
    // A total of 0 must leave the gauge empty and not divide by it.
    produce->setData(0, {{5, 0}});
    EXPECT_EQ(width("_gauge_5"), 0);
    // Counts above 999 are cut to "999+", so that the label keeps its width.
    produce->setData(1000, {{5, 1000}});
    EXPECT_EQ(text(produce->layout(), "_labelRank_5"), "999+명");
}

TEST_F(CellsTest, ATrainingIconTellsItsOwnerOfTouches) {
    parameter::master::TrainingMenu menu;
    auto* const icon = CellTrainingIcon::create();
    stage.scene()->addChild(icon);
    std::string told;
    const RefPtr<CustomListener> listeners[] = {
        CustomListener::create(CellTrainingIcon::KEY_ON_TOUCH_EVENT, [&](Event*) { told += "on "; }),
        CustomListener::create(CellTrainingIcon::KEY_PRESSED_EVENT, [&](Event*) { told += "pressed "; }),
        CustomListener::create(CellTrainingIcon::KEY_RELEASED_EVENT, [&](Event*) { told += "released "; })};
    // The listeners hang on the scene and not on the icon: its owner hears of touches through the
    // dispatcher, by the event's name.
    for (const auto& listener : listeners) stage.dispatcher->add(listener, stage.scene());
    icon->setupHandler();
    icon->setup(&menu, Position::MIDDLE);
    // An icon that isn't selected reports the touch and nothing more. Once selected, the same tap
    // also tells "pressed", and a tap beside the icon tells "released".
    icon->setSelectedState(false);
    stage.tap({20, 20});
    EXPECT_EQ(told, "on ");
    icon->setSelectedState(true);
    EXPECT_TRUE(sees(icon->layout(), "_leftArrowSprite"));
    // Cleared before the tap, so that the text holds the events of this one alone and in their
    // order.
    told.clear();
    stage.tap({20, 20});
    EXPECT_EQ(told, "on pressed ");
    told.clear();
    stage.tap({200, 200});
    EXPECT_EQ(told, "released ");
}

}  // namespace talvek::parts

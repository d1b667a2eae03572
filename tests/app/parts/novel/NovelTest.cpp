#include "app/parts/novel/Novel.h"

#include <gmock/gmock.h>

#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/novel/BattleDifficultyBase.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/NovelBackgraound.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/novel/NovelRewardTextBox.h"
#include "app/parts/novel/NovelScreenAnimation.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/popup/base/PopupTextChoices.h"
#include "app/parts/produce/PopupProduceLog.h"
#include "app/scene/SceneManager.h"
#include "app/scene/novel/Novel.h"
#include "engine/model/Camera.h"
#include "engine/scene/Layer.h"
#include "lib/lua/LuaEngine.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/Samples.h"

using namespace talvek;
using namespace talvek::parts;
using parameter::master::Rank;

namespace {

const Vec2 MIDDLE(160, 300);

BattleDifficultyBase* createOpponents() {
    static parameter::master::ProduceEnemyLeaderCharacter leaders[3];
    auto* const choice = make<BattleDifficultyBase>();
    for (int i = 0; i < 3; ++i) {
        leaders[i].enemyDifficultyType = parameter::DifficultyType(i + 1);
        choice->setBattleDifficulty(&leaders[i], std::vector<int>(i + 2), Rank(i + 6));
    }
    choice->setUserAverageRank(Rank::C);
    choice->setRecommend(parameter::DifficultyType::HARD);
    choice->setSeed(parameter::DifficultyType::SUPER_HARD);
    return choice;
}

const Sample opponents("BattleDifficultyBase", createOpponents);

// In the sample world, whose characters and places the shipped stories name.
class NovelTest : public ScreenTest {
protected:
    void SetUp() override {
        ScreenTest::SetUp();
        parameter::player().name = "하늘";
    }

    // Not started yet.
    void load(const std::string& script, NovelSpeedType speed = NovelSpeedType::X1) {
        auto* const host = make<scene::Base>();
        stage.show(host);
        player = make<Novel>();
        player->lua().loadBuffer(script.data(), script.size(), "test.lua");
        player->_footer->setSpeedType(speed);
        player->setSpeedRate(speed);
        player->_ownerScene = host;
        endings = 0;
        player->_scriptFinishedCallback = [this](Novel*) { ++endings; };
        host->addChild(player);
    }
    void play(const std::string& script, NovelSpeedType speed = NovelSpeedType::X1) {
        load(script, speed);
        player->start();
    }
    float secondsToEnd() {
        constexpr float FRAME = 0.02f;
        float seconds = 0;
        for (; endings == 0 && seconds < 10; seconds += FRAME) stage.frame(FRAME);
        return seconds;
    }
    void tapScreen() {
        stage.tap(MIDDLE);
        stage.frame(0.01f);
    }
    void openScene(const std::string& path) {
        auto* const argument = scene::createArgument<scene::NovelArgument>();
        argument->scriptPath = path;
        argument->finishCallback = [this] { ++endings; };
        endings = 0;
        scene::Manager::getInstance()->changeScene("Novel", argument, scene::Manager::REPLACE);
        stage.frames(2);
        player = find<Novel>();
    }
    std::string shownText() const { return player->_textBox->getTextLabel()->getString(); }

    RefPtr<Novel> player;
    int endings = 0;
};

}  // namespace

TEST_F(NovelTest, OneTapCompletesATextAndTheNextGoesOn) {
    play(R"(hideName(100101) setOtherSpeaker(100101) speak("<red:name>와 user의 긴 이야기") narrate("") speak("끝"))");
    EXPECT_EQ(shownText(), "세린과 하늘의 긴 이야기");
    tapScreen();
    stage.press(MIDDLE);
    stage.drag(MIDDLE + Vec2(30, 0));
    stage.lift(MIDDLE + Vec2(30, 0));
    stage.frames(30);
    EXPECT_EQ(shownText(), "세린과 하늘의 긴 이야기") << "a drag is no tap";
    tapScreen();
    tapScreen();
    EXPECT_THAT(player->getLog(), testing::ElementsAre("\n - ???", "<red:세린>과 하늘의 긴 이야기", "\n", "", "끝"));
    EXPECT_EQ(endings, 0);
}

TEST_F(NovelTest, ThePlayersNameIsNeitherAColourNorAPattern) {
    for (const auto& [name, shown] : {std::pair{"<red:%s>", "＜red:%s＞"}, {"을(를)", "을(를)"}, {"user", "user"}}) {
        parameter::player().name = name;
        play(R"(speak("<blue:user>, 가자!"))");
        EXPECT_EQ(shownText(), std::string(shown) + ", 가자!");
    }
}

TEST_F(NovelTest, WaitsAsLongAsTheSpeedSays) {
    struct Case {
        const char* script;
        NovelSpeedType speed;
        bool isAuto;
        float seconds;
    };
    for (const Case& c : {
             Case{"wait(9, 2)", NovelSpeedType::X1, false, 2},
             Case{"wait(2)", NovelSpeedType::X2, false, 0.4f},
             Case{"wait(2)", NovelSpeedType::X1, true, 0},
             Case{"forceWait(2)", NovelSpeedType::X4, true, 2},
             Case{"speak(('가'):rep(40))", NovelSpeedType::X1, true, 2.2f},
             Case{"speakWithSpeed(('가'):rep(10), 5)", NovelSpeedType::X1, false, 2},
             Case{"voice('sound/voice/tutorial', 'doriro_nv_011') speak('가')", NovelSpeedType::X2, true, 0.05f},
             Case{"speak('가') outTextBox() outTextBox() screenAnimation(darkOut)", NovelSpeedType::X4, true, 0.1f},
             Case{"animateCharacter(L, fadeInL, fadeOut) startEmotion()", NovelSpeedType::X1, false, 0.45f},
         }) {
        play(c.script, c.speed);
        player->_footer->setAuto(c.isAuto);
        EXPECT_NEAR(secondsToEnd(), c.seconds, 0.11f) << c.script;
    }
}

TEST_F(NovelTest, PresetChoicesAnswerByThemselvesUntilOneDoesNotFit) {
    load("for i = 1, 3 do choice('가', '나') answers = (answers or 0) * 10 + getChoiceResult() end");
    player->_presetChoices = {1, 0, 7};
    player->start();
    stage.frames(60);
    ASSERT_EQ(endings, 0);
    press(find<PopupTextChoices>()->getCell(1));
    int answers = 0;
    player->lua().getGlobal("answers", answers);
    EXPECT_EQ(answers, 212);
    EXPECT_EQ(endings, 1);
}

TEST_F(NovelTest, TheStageLeavesBeltsToTheirOwnCamera) {
    load("d3Activate() wait(1)");
    SceneNode* const belts = SceneNode::create();
    belts->addChild(Camera::create());
    player->_ownerScene->addChild(belts);
    player->start();
    stage.frames(5);
    ASSERT_TRUE(player->_ownerScene->getUILayer());
    EXPECT_EQ(belts->getParent(), player->_ownerScene);
}

TEST_F(NovelTest, ModelsGetHandlesAndTheTextStaysAboveTheStage) {
    play(R"(
        d3Activate()
        local first, second = d3AddCharacter(100101), d3AddCharacter(100201)
        assert(first == 100 and second == 101 and reward(1) == nil and shake == 3 and t_rally == 58)
        d3SetCharacterMove(first, 100, 0, 0, 1)
        d3SetCharacterMove(second, 100, 0, 0, 1)
        d3SetCharacterPosition(second, 0, 0, 5)
        d3SetCharacterOpacity(second, 0, 1)
        wait(1.2)
        assert(d3GetCharacterPosition(first) == 100 and d3GetCharacterPosition(second) == 0)
    )");
    EXPECT_EQ(player->getParent(), player->_ownerScene->getUILayer());
    EXPECT_NEAR(secondsToEnd(), 1.2f, 0.1f);
    EXPECT_EQ(player->_3d->findCharacterModel(101)->getOpacity(), 0);
}

TEST_F(NovelTest, NoArgumentsKeepAStoryFromItsEnd) {
    const ExpectedAssertion expected;
    // The commands are the globals that are native functions and that a bare engine lacks.
    const RefPtr<LuaEngine> bare = make<LuaEngine>();
    const std::string listing = "known = '' for name in pairs(_G) do known = known .. ' ' .. name .. ' ' end";
    bare->loadBuffer(listing.data(), listing.size(), "list.lua");
    bare->advance();
    std::string known;
    bare->getGlobal("known", known);

    for (const char* const arguments : {"", "{}, print, 'x', true, {}, 'x'", "100, 1e30, -1e30, 0 / 0, 1 / 0, 2147483647",
                                        "0, 2147483647, -2147483647, 99, 99, 99", "('가'):rep(9000), 'x'"}) {
        SCOPED_TRACE(arguments);
        testing::internal::CaptureStderr();
        load("local known, commands = '" + known + R"(', {}
            for name, value in pairs(_G) do
                if type(value) == 'function' and not known:find(' ' .. name .. ' ', 1, true) then commands[#commands + 1] = name end
            end
            table.sort(commands)
            count = #commands
            d3Activate()
            d3AddCharacter(100101)
            for _, name in ipairs(commands) do current = name _G[name]()" +
                 arguments + ") end done = true",
             NovelSpeedType::X4);
        player->_footer->setAuto(true);
        player->_presetChoices = {0};
        player->start();
        for (int i = 0; i < 200 && endings == 0; ++i) stage.frame(0.5f);
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("test.lua:9: "));
        int count = 0;
        bool done = false;
        player->lua().getGlobal("count", count);
        player->lua().getGlobal("done", done);
        EXPECT_EQ(count, 126);
        std::string current;
        player->lua().getGlobal("current", current);
        EXPECT_TRUE(done) << "stuck in " << current;
        EXPECT_EQ(endings, 1);
    }
}

TEST_F(NovelTest, ABadScriptIsLoggedWithItsLineAndItsCallerGoesOn) {
    const ExpectedAssertion expected;
    for (const auto& [script, line] : std::vector<std::pair<std::string, std::string>>{
             {"\n speak(", "test.lua:2: unexpected symbol"},
             {"wait(1)\n nothing()", "test.lua:2: attempt to call"},
             {"\n while true do end", "test.lua:2: the script takes too long"},
             {"while true do\n wait(1) end", "test.lua:2: the story does not end"},
             {"\n wait(1e9)", "test.lua:2: wait: argument 1"},
             {"\n choice()", "test.lua:2: choice:"},
             {"\n ccbAnimation('none.ccbi', 'in')", "test.lua:2: ccbAnimation: there is no file"},
             {"\n ccbAnimation('ccbi/parts/novel/animation/NovelFlame.ccbi', 'x')",
              "test.lua:2: ccbAnimation: there is no timeline"},
             {"\n d3AddCharacter(100101)", "test.lua:2: d3AddCharacter: there is no 3D stage"},
         }) {
        testing::internal::CaptureStderr();
        load(script);
        player->_silenceLimit = 5;
        player->start();
        stage.frames(100);
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(line));
        EXPECT_EQ(endings, 1) << script;
    }
    openScene("script/none.lua");
    settle();
    EXPECT_EQ(endings, 1);
}

TEST_F(NovelTest, TheShippedStoriesEndWithoutAMistakeOnBothBranches) {
    for (const char* const name :
         {"tutorial/tutorial_01", "tutorial/tutorial_03", "tutorial/tutorial_07", "tutorial/guild_tutorial",
          "tutorial/pvp_tutorial", "qst/1/qst_101_1_post", "qst/1/qst_101_2_post"}) {
        for (const NovelSpeedType speed : {NovelSpeedType::X2, NovelSpeedType::X4}) {
            load("", speed);
            player->loadScript(std::string("script/") + name + ".lua");
            player->_footer->setAuto(true);
            player->_presetChoices = {speed == NovelSpeedType::X4};
            player->start();
            for (int i = 0; i < 500 && endings == 0; ++i) stage.frame(0.2f);
            EXPECT_EQ(endings, 1) << name;
            EXPECT_GT(player->getLog().size(), 5u) << name;
        }
    }
}

TEST_F(NovelTest, TheSceneStandsStillForTheLogKeepsItsPlayerAndCanBeSkipped) {
    openScene("script/tutorial/tutorial_07.lua");
    press("_doubleSpeedButton");
    press("_logButton");
    ASSERT_TRUE(find<PopupProduceLog>());
    const size_t lines = player->getLog().size();
    // The chat's tab lies over the log.
    Chat::getInstance()->open();
    settle();
    Chat::getInstance()->close();
    settle();
    player->advance();
    settle();
    EXPECT_EQ(player->getLog().size(), lines);
    press("_returnButton");

    stage.engine->push(Scene::create());
    stage.frames(2);
    stage.engine->pop();
    settle();
    EXPECT_THAT(findAll<Novel>(), testing::ElementsAre(player.get()));
    tapScreen();
    settle();
    EXPECT_GT(player->getLog().size(), lines);

    press("skipButton");
    answer(ButtonType::Left);
    EXPECT_EQ(endings, 0);
    press("skipButton");
    answer(ButtonType::Right);
    EXPECT_EQ(endings, 1);
    openScene("script/tutorial/tutorial_07.lua");
    EXPECT_EQ(player->getSpeedRate(), 5);
}

TEST_F(NovelTest, ItGoesOnWhenTheLastReasonToStandStillHasEnded) {
    openScene("script/tutorial/tutorial_07.lua");
    settle();
    const auto goesOn = [this] {
        const size_t lines = player->getLog().size();
        for (int tap = 0; tap < 2; ++tap) {
            tapScreen();
            settle();
        }
        return player->getLog().size() > lines;
    };
    auto* const manager = scene::Manager::getInstance();
    for (const bool isAsked : {false, true}) {
        if (isAsked) press("skipButton");
        Chat::getInstance()->open();
        settle();
        EXPECT_FALSE(goesOn());
        // It closes the chat, which opens again on the way back.
        manager->pushScene("BattleCharacterList");
        stage.frames(2);
        manager->returnScene();
        settle();
        ASSERT_LE(Chat::getInstance()->getContentOffset(), 0);
        EXPECT_FALSE(goesOn());
        Chat::getInstance()->close();
        settle();
        if (isAsked) answer(ButtonType::Left);
        EXPECT_TRUE(goesOn());
    }
}

TEST_F(NovelTest, OnlyABrokenOffScriptLeavesNothingOnTheScreen) {
    constexpr auto COVERS = R"(
        sceneFade(0, 1, 0.1)
        addLayerColorAnimation("x", 0, 0.5)
        ccb("ccbi/parts/novel/animation/NovelFlame.ccbi", false)
    )";
    play(COVERS);
    secondsToEnd();
    EXPECT_TRUE(player->_fadeLayer && player->_ccbNode) << "the next scene fades in from there";

    play(std::string(COVERS) + R"(
        screenAnimation(darkIn)
        setCharacter(L, 100101, smileA) animateCharacter(L, fadeIn) startAnimation()
        choice('가', '나')
    )");
    player->showSkipButton();
    for (int i = 0; i < 100 && !find<PopupTextChoices>(); ++i) stage.frame();
    press("skipButton");
    answer(ButtonType::Right);
    settle();
    EXPECT_EQ(endings, 1);
    EXPECT_FALSE(find<PopupTextChoices>());
    EXPECT_FALSE(find<ColorLayer>());
    EXPECT_EQ(player->_screenAnimation->getChildrenCount(), 0u);
    EXPECT_FALSE(player->_ccbNode);
    EXPECT_EQ(player->_leftCharacter->getOpacity(), 255) << "the question has dimmed him";
}

TEST_F(NovelTest, TheBackKeyDropsNoStoryWhileItsSkipButtonIsHidden) {
    auto* const argument = scene::createArgument<scene::NovelArgument>();
    argument->scriptPath = "script/tutorial/tutorial_07.lua";
    argument->finishCallback = [this] { ++endings; };
    scene::Manager::getInstance()->pushScene("Novel", argument);
    stage.frames(2);
    find<Novel>()->_novelLayout->setVisible(false);
    back();
    EXPECT_TRUE(dynamic_cast<scene::Novel*>(stage.scene()));
    scene::Manager::getInstance()->returnScene();
}

TEST_F(NovelTest, TheSpeedButtonsExcludeEachOther) {
    play("speak('가')");
    player->_footer->addQuadSpeedButton();
    for (const auto& [button, speed] :
         {std::pair("_doubleSpeedButton", NovelSpeedType::X2), std::pair("_quadSpeedButton", NovelSpeedType::X4),
          std::pair("_quadSpeedButton", NovelSpeedType::X1)}) {
        press(button);
        EXPECT_EQ(player->_footer->getSpeedType(), speed);
        EXPECT_EQ(player->_textBox->_isShortening, speed == NovelSpeedType::X4);
    }
    EXPECT_EQ(endings, 0);
}

TEST_F(NovelTest, PlacesFollowTheRun) {
    using Run = NovelBackgraound::Surroundings;
    struct Case {
        int id;
        Run run;
        std::string place;
    };
    for (const Case& c : {
             Case{1, {1, true, false, false, {}}, "myroom_03"},
             Case{40, {2, false, false, true, {}}, "tatara_practice_field_kegare"},
             Case{40, {3, false, false, false, {}}, "kumonokuni_practice_field_01"},
             Case{40, {3, false, false, false, 5}, "rainbow_road"},
             Case{40, {3, false, false, false, -1}, "kumonokuni_practice_field_08"},
             Case{62, {2, false, true, false, {}}, "izumo_plaza"},
         }) {
        parameter::master::NovelBackground row;
        row.novelBgId = c.id;
        const std::string path = NovelBackgraound::getPath(&row, c.run);
        EXPECT_THAT(path, testing::EndsWith("bg_nv_" + c.place + ".ccbi"));
        EXPECT_TRUE(BuilderNode::createFromFile(path.c_str()));
    }
}

TEST_F(NovelTest, AnOpponentIsConfirmedShownAndHandedOverOnce) {
    BattleDifficultyBase* const choice = createOpponents();
    std::vector<size_t> chosen;
    choice->_decidedCallback = [&](BattleDifficultyThumbnail* card) { chosen.push_back(card->getEnemyCharacterIds().size()); };
    stage.scene()->addChild(choice);
    const auto cards = findAll<BattleDifficultyThumbnail>();
    press(cards.at(0));
    answer(ButtonType::Left);
    press(cards.at(1));
    EXPECT_TRUE(reads("A입니다"));
    answer(ButtonType::Right);
    settle();
    EXPECT_TRUE(chosen.empty());
    press("_buttonScreen");
    press("_buttonScreen");
    EXPECT_THAT(chosen, testing::ElementsAre(3));
}

TEST_F(NovelTest, TheRewardBoxKeepsItsNewestLinesInView) {
    const auto create = [this] {
        auto* const box =
            dynamic_cast<NovelRewardTextBox*>(BuilderNode::createFromFile("ccbi/parts/novel/NovelRewardTextBox.ccbi"));
        stage.scene()->addChild(box);
        return box;
    };
    NovelRewardTextBox* const atOnce = create();
    NovelRewardTextBox* const typed = create();
    for (const char* const line : {"1", "2", "<red:3>", "4", "5"}) {
        atOnce->setOneLine(line);
        typed->addLine(line);
    }
    EXPECT_EQ(atOnce->getVariableAs<Label*>("text")->getString(), "2\n3\n4\n5");

    typed->setup();
    const SceneNode* const text = typed->getVariable("text");
    const float y = text->getPositionY();
    for (int line = 1; line <= 5; ++line) {
        EXPECT_EQ(text->getPositionY(), y);
        typed->showNextLine(10);
        line == 2 ? typed->finish() : settle();
        EXPECT_TRUE(typed->isEndOneLine());
    }
    EXPECT_NEAR(text->getPositionY() - y, text->getContentSize().height / 5, 1);
}

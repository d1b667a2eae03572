/*
 * Runs whole applications off-screen from a line of steps and checks what they do. Notebook is a
 * small Application: play() passes the steps to run(), launching builds a scene whose listeners
 * write notes with the number of the turn, and a test may add its own nodes through furnish. The
 * tests then compare notes, pressed buttons, pictures or the exit code. The engine and the view
 * are shared by the whole test program, so play() leaves an empty scene and no view behind.
 */
#include <gtest/gtest.h>

#include <chrono>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Application.h"
#include "engine/kit/Kit.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "tests/engine/GlStage.h"

using namespace engine;

namespace {

// Notes what reaches it, each with the number of the turn.
class Notebook : public Application {
public:
    bool canLaunch = true;
    std::vector<std::string> notes;
    // Fills the scene before it is shown. It may stay empty, as some tests need nothing but the
    // listeners.
    std::function<void(Scene*)> furnish;

    bool didFinishLaunching() override {
        if (!canLaunch) return false;
        Engine* const engine = Engine::getInstance();
        engine->setView(GlStage::view());
        Scene* const scene = Scene::create();
        scene->setName("Notebook");
        // Counts turns on the scene itself, so the number stands still while the scene does.
        scene->schedule([this](float) { ++_turn; }, "turn");
        engine->dispatcher()->add(touches(), scene);
        auto* const keys = KeyListener::create();
        keys->onReleased = [this](int code, Event*) { note(format("key %d", code)); };
        engine->dispatcher()->add(keys, scene);
        onText = [this](const std::string& text) { note(text); };
        call(furnish, scene);
        engine->replace(scene);
        return true;
    }
    void didEnterBackground() override { note("away"); }
    void willEnterForeground() override { note("back"); }

    // Off-screen, in the folders that the tests use anyway.
    int play(const std::string& steps, std::vector<std::string> arguments = {}) {
        // These go behind the test's own arguments. Without them the run would open a window and
        // use other folders.
        const std::vector<std::string> standard = {"--offscreen", "--assets", ".", "--data", FileUtils::writablePath(),
                                                   "--do",        steps};
        arguments.insert(arguments.end(), standard.begin(), standard.end());
        const int code = run(arguments);
        // The old scene's callbacks point to this object, which often dies right after the call.
        // Replacing the scene and running one more turn lets go of it in time.
        Engine::getInstance()->replace(Scene::create());
        turn(0);
        Engine::getInstance()->setView(nullptr);
        return code;
    }

private:
    void note(const std::string& text) { notes.push_back(format("%d: ", _turn) + text); }

    TouchListener* touches() {
        auto* const listener = TouchListener::create();
        // One maker for all three callbacks. The result true claims the touch when it begins; for
        // moved and ended it is ignored.
        const auto noteTouch = [this](const char* phase) {
            return [this, phase](Touch* touch, Event*) {
                note(format("%s %g %g", phase, touch->location().x, touch->location().y));
                return true;
            };
        };
        listener->onTouchBegan = noteTouch("began");
        listener->onTouchMoved = noteTouch("moved");
        listener->onTouchEnded = noteTouch("ended");
        return listener;
    }

    int _turn = 0;
};

std::string picturePath(const std::string& name) { return FileUtils::writablePath() + name; }

Control* addButton(SceneNode* parent, const std::string& text, const Vec2& place, const std::function<void()>& onPress) {
    Control* const button = Control::create();
    // All buttons share this name, so the steps have to tell them apart by number or by the text
    // of the label inside.
    button->setName("button");
    button->setContentSize({40, 40});
    button->setPosition(place);
    button->addChild(Label::create(text, "", 12));
    button->addTarget(
        parent, [onPress](auto&&...) { onPress(); }, Control::TouchUpInside);
    parent->addChild(button);
    return button;
}

}  // namespace

TEST(Application, PressesWhatAStepNames) {
    // Numbers count from the top down and from left to right: a is 1, b is 2 and the lower c is 3.
    // Without a number the step takes b, the last one added that is on the screen. The quoted text
    // may hold a semicolon without ending the step. In the last case nothing bears the first name,
    // so the step falls back on button 1 and repeats until the node "done" exists.
    const std::pair<const char*, const char*> cases[] = {
        {"press button", "b"}, {"press button 1; press Control 3", "ac"}, {R"(press button "c; d")", "c"},
        {R"(press "a")", "a"}, {"press Notebook/button 2", "b"},          {"press nothing, button 1 until done", "aaa"},
    };
    for (const auto& [steps, expected] : cases) {
        std::string pressed;
        Notebook notebook;
        notebook.furnish = [&](Scene* scene) {
            // The last one stands at a height of 900 on a screen of 568 points, so it must be
            // neither counted nor pressed.
            const std::pair<std::string, Vec2> buttons[] = {
                {"c; d", {50, 100}}, {"a", {50, 300}}, {"b", {150, 300}}, {"beyond the edge", {50, 900}}};
            for (const auto& [text, place] : buttons)
                addButton(scene, text, place, [&pressed, scene, letter = text[0]] {
                    pressed += letter;
                    // Three presses make the node appear that ends the "until" case, hence "aaa".
                    if (pressed.size() == 3) scene->addChild(SceneNode::create(), 0, "done");
                });
        };
        EXPECT_EQ(notebook.play(steps), 0) << steps;
        EXPECT_EQ(pressed, expected) << steps;
    }
}

TEST(Application, APressWaitsUntilTheButtonTakesIt) {
    int presses = 0;
    Notebook notebook;
    notebook.furnish = [&](Scene* scene) {
        addButton(scene, "below", {50, 50}, [&] { ++presses; });
        // Lies exactly over the other button and fails the test if it is pressed. The step has to
        // wait until it is taken away.
        Control* const cover = addButton(scene, "cover", {50, 50}, [] { ADD_FAILURE(); });
        scene->scheduleOnce([cover](float) { cover->removeFromParent(); }, "uncover", 3);
    };
    EXPECT_EQ(notebook.play(R"(press button "below")"), 0);
    EXPECT_EQ(presses, 1);
}

TEST(Application, OffScreenTheGameStandsStillForAWorker) {
    bool isDone = false;
    Notebook notebook;
    notebook.furnish = [&](Scene*) {
        runOnWorker([&] {
            // Far longer than a single frame off-screen needs. Unless the run waits for the
            // worker, it is over before isDone is set.
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            runOnEngineThread([&] { isDone = true; });
        });
    };
    EXPECT_EQ(notebook.play("frames 1"), 0);
    EXPECT_TRUE(isDone);
}

TEST(Application, DoesItsStepsInOrderOneEventATurn) {
    Notebook notebook;
    EXPECT_EQ(notebook.play("scene Notebook; tap 10 20; drag 0 0 10 40 2; back; type 강 1; away; frames 9; return; frames 1"), 0);
    // A tap lasts two turns, from 0 to 2. The drag makes its way in two moves, by way of (5, 20),
    // the halfway point. The nine frames spent away do not count as turns, so "away" and "back"
    // both bear the 10. No step asks for the last "away", which comes as the run ends.
    const std::vector<std::string> expected = {"0: began 10 20", "2: ended 10 20", "3: began 0 0", "4: moved 5 20",
                                               "5: moved 10 40", "6: ended 10 40", "8: key 6",     "9: 강 1",
                                               "10: away",       "10: back",       "11: away"};
    EXPECT_EQ(notebook.notes, expected);
}

TEST(Application, TheSameStepsAndSeedGiveTheSameRun) {
    std::vector<int> draws;
    for (const char* name : {"one.png", "two.png"}) {
        Notebook notebook;
        EXPECT_EQ(notebook.play("frames 3; shot " + picturePath(name), {"--seed", "7"}), 0);
        // The next number after the run is equal only if both runs drew equally often from the
        // same seed.
        draws.push_back(randomInt());
    }
    EXPECT_EQ(draws[0], draws[1]);
    const std::string picture = FileUtils::readText(picturePath("one.png"));
    // Two files that could not be read would be equal too, both as empty text.
    EXPECT_FALSE(picture.empty());
    EXPECT_EQ(picture, FileUtils::readText(picturePath("two.png")));
}

TEST(Application, ItsExitCodeTellsOfFailure) {
    // Code 1 stands for steps that cannot be understood or read, 2 for steps that were understood
    // but failed when carried out. The first case gives 0 because the run quits before it reaches
    // the bad step.
    const struct {
        const char* steps;
        int code;
    } cases[] = {{"quit; shot no/such/folder/a.png", 0},
                 {"shot no/such/folder/a.png", 2},
                 {"log no/such/folder/a.txt", 2},
                 {"java no such line", 2},
                 {"tap 10", 1},
                 {"jump 10 20", 1},
                 {"see two names", 1},
                 {"server forward 1", 2},
                 {"frames 1 2", 1},
                 {"@no/such/file", 1}};
    for (const auto& test : cases) EXPECT_EQ(Notebook().play(test.steps), test.code) << test.steps;
    // A size needs both sides, and a wrong argument counts like a wrong step.
    EXPECT_EQ(Notebook().play("", {"--size", "640"}), 1);
    Notebook notebook;
    // An application that refuses to launch ends with 1 as well, without doing its steps.
    notebook.canLaunch = false;
    EXPECT_EQ(notebook.play("frames 1"), 1);
}

TEST(Application, OpensWebPagesOnly) {
    Notebook notebook;
    // The journal is shared by the whole program, so entries of earlier tests have to go first.
    kit::clearLog();
    // The scheme has to match as a whole: "httpx" begins like a web address and is still refused.
    for (const char* url : {"file:///etc/passwd", "javascript:1", "", "httpx://a", "https://example.com/a"})
        notebook.openUrl(url);
    EXPECT_EQ(kit::journal(), std::vector<std::string>{"open https://example.com/a"});
}

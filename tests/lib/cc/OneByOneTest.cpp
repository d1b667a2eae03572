/*
 * Runs queued steps on a node and checks when each may begin. A step gets a Done to call when it
 * is over; the fixture's steps write their name into the story and keep that Done, so the test
 * decides when to go on. Frames drive the queue: neither add nor Done begins a fixture step by
 * itself.
 */
#include "lib/cc/OneByOne.h"

#include <gtest/gtest.h>

#include "tests/engine/Stage.h"

namespace talvek {
namespace {

class OneByOneTest : public testing::Test {
protected:
    void SetUp() override {
        owner = SceneNode::create();
        stage.scene()->addChild(owner);
        stage.frame();
    }
    // Notes its name, and leaves `done` to the test.
    OneByOne::Step step(char name) {
        return [this, name](const OneByOne::Done& next) {
            story += name;
            done = next;
        };
    }

    Stage stage;
    // The stage alone keeps it.
    WeakPtr<SceneNode> owner;
    OneByOne::Done done;
    std::string story;
};

TEST_F(OneByOneTest, AStepWaitsForTheOneBefore) {
    OneByOne* const steps = OneByOne::create(owner);
    for (const char name : {'a', 'b', 'c'}) steps->add(step(name));
    EXPECT_EQ(story, "");
    for (const char* const soFar : {"a", "ab", "abc"}) {
        stage.frames(3);
        EXPECT_EQ(story, soFar);
        call(done);
        EXPECT_EQ(story, soFar) << "the next may not begin while the one before still closes";
    }
    // With the last step done, the queue takes itself off its owner.
    stage.frame();
    EXPECT_EQ(owner->getChildrenCount(), 0u);
}

TEST_F(OneByOneTest, ASecondDoneSkipsNothing) {
    OneByOne* const steps = OneByOne::create(owner);
    for (const char name : {'a', 'b', 'c'}) steps->add(step(name));
    stage.frame();
    // Copied, because the second step overwrites the member with its own Done. Called once more
    // during "b", the old one must not end "b", or the story would reach "abc".
    const OneByOne::Done first = done;
    first();
    first();
    stage.frame();
    first();
    stage.frame();
    EXPECT_EQ(story, "ab");
}

// Each step calls Done before it returns. If that call began the next step directly, 100000 of
// them would nest on the stack.
TEST_F(OneByOneTest, StepsWithNothingToShowTakeNoTimeAndNoStack) {
    constexpr int MANY = 100000;
    int count = 0;
    OneByOne* const steps = OneByOne::create(owner);
    for (int i = 0; i < MANY; ++i) steps->add([&count](const OneByOne::Done& next) { ++count, next(); });
    stage.frame();
    EXPECT_EQ(count, MANY);
}

TEST_F(OneByOneTest, AScreenThatIsCoveredGoesOnWhenItIsBack) {
    OneByOne* const steps = OneByOne::create(owner);
    steps->add(step('a'));
    steps->add(step('b'));
    stage.frame();
    stage.engine->push(Scene::create());
    stage.frame();
    // Done arrives while another scene covers the owner, so "b" has to wait for the pop.
    done();
    stage.frames(3);
    EXPECT_EQ(story, "a");
    stage.engine->pop();
    stage.frames(3);
    EXPECT_EQ(story, "ab");
}

TEST_F(OneByOneTest, NothingBeginsWhenAStepHasEndedItsOwner) {
    OneByOne* const steps = OneByOne::create(owner);
    steps->add([this](const OneByOne::Done& next) {
        done = next;
        // Removal destroys the owner while its step still runs, and Done is called after that,
        // both inside the step and later.
        owner->removeFromParent();
        EXPECT_FALSE(owner);
        done();
    });
    steps->add(step('b'));
    stage.frames(2);
    done();
    stage.frames(2);
    EXPECT_EQ(story, "");
}

}  // namespace
}  // namespace talvek

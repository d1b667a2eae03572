/*
 * Checks how a story's character and text box play their motions and report the end of them, and
 * registers a filled sample of each. The parts are built from their ccbi layouts by load; the
 * fixture's add also puts them into the stage's scene, where stage.frames lets time pass. Tests
 * set and read flags such as _isAnimating directly and count callbacks in a local variable, so a
 * missing end shows up as well as a repeated one.
 */
#include "app/parameter/master/Data.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/NovelTextBox.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

// The cast yields null if the layout's root is of another class, so Part must match the file.
template <class Part>
Part* load(const char* file) {
    return dynamic_cast<Part*>(BuilderNode::createFromFile(file));
}

const Sample speech("NovelTextBox", [] {
    auto* const box = load<NovelTextBox>("ccbi/parts/novel/NovelTextBox.ccbi");
    box->setArrowLocation(NovelTextBox::ARROW_LEFT);
    box->setNameLabel("카이로스");
    box->getTextLabel()->setString("오늘 훈련은 여기까지다. 내일은 더 일찍 나와라, 알겠나? 네가 늦으면 모두가 늦는다.");
    box->updateLineHeight();
    box->runAnimation("repeat");
    return box;
});
const Sample character("CharacterAnimation", [] {
    auto* const node = load<CharacterAnimation>("ccbi/parts/novel/CharacterAnimation.ccbi");
    node->setCharacter(0, CharacterAnimation::Set(20));
    node->runEmotion();
    return node;
});

struct StoryPartsTest : PartsTest {
    template <class Part>
    Part* add(const char* file) {
        auto* const part = load<Part>(file);
        part->setPosition(160, 300);
        stage.scene()->addChild(part);
        return part;
    }
    CharacterAnimation* addCharacter() { return add<CharacterAnimation>("ccbi/parts/novel/CharacterAnimation.ccbi"); }
};

}  // namespace

// The same queue runs in both modes. Played normally, the call returns with _isAnimating set and
// no end reported; skipped, the whole queue is over before the call returns. After twenty frames
// both must agree: one end, and a character hidden by the last motion.
TEST_F(StoryPartsTest, MotionsRunOneAfterAnotherAndAtOnceWhenTheStoryIsSkipped) {
    using Motion = CharacterAnimation::AnimationType;
    for (const bool skipped : {false, true}) {
        auto* const character = addCharacter();
        character->_isShortening = skipped;
        int ends = 0;
        character->_animationQueue = {Motion::SLIDE_IN, Motion::SCALE_90, Motion(99),
                                      Motion::FADE_OUT, Motion::FADE_IN,  Motion::SLIDE_OUT};
        character->runCharacterAnimation([&] { ++ends; });
        EXPECT_EQ(character->_isAnimating, !skipped);
        EXPECT_EQ(ends, skipped ? 1 : 0);
        stage.frames(20);
        EXPECT_FALSE(character->_isAnimating);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(character->isVisible());
    }
}

TEST_F(StoryPartsTest, ACharacterReactsOnceToAnEmotion) {
    auto* const character = addCharacter();
    auto* const mark = character->getVariableAs<CharacterEmotion*>("_emotion");
    // The side becomes part of the mark's animation name, "angry_R", while the character's own
    // "ira" carries none.
    character->setType(CharacterAnimation::RIGHT);
    character->setEmotion(CharacterEmotion::ANGRY);
    character->runEmotion();
    EXPECT_TRUE(character->_isAnimating);
    EXPECT_EQ(character->getLastPlayAnimationName(), "ira");
    EXPECT_EQ(mark->getLastPlayAnimationName(), "angry_R");
    stage.frames(20);
    EXPECT_FALSE(character->_isAnimating);

    // Whoever waits for a motion hears its end even so.
    int ends = 0;
    // No frame passes between the start of this motion and the emotion below, so the two compete,
    // and the motion's callback must still come exactly once.
    character->_animationQueue = {CharacterAnimation::SLIDE_IN};
    character->runCharacterAnimation([&] { ++ends; });
    character->setEmotion(CharacterEmotion::NOTE);
    character->runEmotion();
    stage.frames(20);
    EXPECT_EQ(ends, 1);

    for (const int none : {0, 13}) {
        character->setEmotion(CharacterEmotion::EmotionType(none));
        character->runEmotion();
        EXPECT_FALSE(character->_isAnimating) << none;
    }
}

TEST_F(StoryPartsTest, ExpressionsAreThoseOfTheCharactersGroup) {
    // The only expression row is type 1 of group 1001, and it names a pose but no face. Expression
    // 1 therefore shows _character, 2 finds no row and hides it, and _characterFace stays hidden
    // for both.
    buildRules(R"({
        "mCharacterGroup": [{"characterGroupId": 1001}], "mCharacter": [{"characterId": 100101, "characterGroupId": 1001}],
        "mCharacterExpression": [{"characterGroupId": 1001, "characterExpressionType": 1, "poseImagePath": "2d/common/ui/card.png"}]})");
    auto* const character = addCharacter();
    for (const int expression : {1, 2}) {
        character->setCharacter(0, expression);
        EXPECT_EQ(character->getVariable("_character")->isVisible(), expression == 1);
        EXPECT_FALSE(character->getVariable("_characterFace")->isVisible());
    }
}

// A box that is not shown has nothing to play, so its callback comes within the call: ends goes to
// 1 at the first leave and to 3 at the last. Only the leave of the visible box needs frames before
// it counts.
TEST_F(StoryPartsTest, TheTextBoxLeavesOnce) {
    auto* const box = add<NovelTextBox>("ccbi/parts/novel/NovelTextBox.ccbi");
    box->_isShortening = false;
    int ends = 0;
    const auto leave = [&] { box->runOutAnimation([&] { ++ends; }); };
    EXPECT_FALSE(box->isVisible());
    leave();
    EXPECT_EQ(ends, 1);

    box->runAnimation("repeat");
    EXPECT_TRUE(box->isVisible());
    leave();
    EXPECT_EQ(ends, 1);
    stage.frames(5);
    EXPECT_EQ(ends, 2);
    leave();
    EXPECT_EQ(ends, 3);
}

TEST_F(StoryPartsTest, AReactionThatAnInstantMotionCutsOffEnds) {
    auto* const character = addCharacter();
    character->setEmotion(CharacterEmotion::ANGRY);
    character->runEmotion();
    character->_isShortening = true;
    // Comes before the reaction has had a frame to finish. The flag that the reaction set must be
    // cleared all the same, and a null callback is accepted here.
    character->runCharacterAnimation(CharacterAnimation::FADE_IN, nullptr);
    settle();
    EXPECT_FALSE(character->_isAnimating);
}

}  // namespace talvek::parts

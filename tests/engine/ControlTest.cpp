/*
 * Drives the controls through simulated touches on a stage and compares the events they send with
 * exact lists. `ControlTest` puts a control at a known place and registers itself for all events,
 * which then gather in `events` in the order they were sent. The tests cover when a control keeps
 * silent, what happens when targets change during a call, and how buttons, sliders, check boxes
 * and edit boxes derive what they show. A test with several parts clears `events` between them, as
 * the list otherwise keeps growing.
 */
#include "engine/widget/Control.h"

#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/host/Application.h"
#include "engine/text/Label.h"
#include "engine/widget/CheckBox.h"
#include "engine/widget/ControlButton.h"
#include "engine/widget/ControlSlider.h"
#include "engine/widget/EditBox.h"
#include "engine/widget/Reach.h"
#include "tests/engine/GlStage.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

// A mask with one bit for each kind of event. The values seen below, from 1 to 256, are single
// bits within it.
constexpr int ALL_EVENTS = 0xffff;
const Vec2 INSIDE(100, 100), OUTSIDE(300, 300);

// A box that shows only what lies in it, as scrolling views do.
class Window : public SceneNode, public TouchWindow {};

// `put` makes every control 40 x 40, so it reaches from 80 to 120 on both axes: `INSIDE` hits it
// and `OUTSIDE` misses it by far.
class ControlTest : public testing::Test {
protected:
    // 40 x 40, its middle at `INSIDE`.
    template <class T>
    T* put(T* control, SceneNode* parent = nullptr) {
        control->setContentSize(Size(40, 40));
        control->setPosition(INSIDE);
        // The fixture itself serves as the key of this target. A test that adds a second target
        // needs another address as its key.
        control->addTarget(
            this, [this](RefCounted*, Control::EventType type) { events.push_back(type); }, ALL_EVENTS);
        (parent ? parent : stage.scene())->addChild(control);
        return control;
    }

    Stage stage;
    std::vector<int> events;
};

// Each press is told as 1 and followed by exactly one end: 32 when lifted inside, 64 when lifted
// outside, 128 when the touch is cancelled. Moving the finger out sends nothing by itself, and a
// tap that starts outside sends nothing at all.
TEST_F(ControlTest, TellsThePressAndOneEnd) {
    put(Control::create());
    stage.tap(INSIDE);
    EXPECT_EQ(events, (std::vector<int>{1, 32}));

    events.clear();
    stage.press(INSIDE);
    stage.drag(OUTSIDE);
    stage.lift(OUTSIDE);
    stage.tap(OUTSIDE);
    EXPECT_EQ(events, (std::vector<int>{1, 64}));

    events.clear();
    stage.press(INSIDE);
    stage.dispatcher->touch(TouchPhase::Cancelled, 0, INSIDE);
    EXPECT_EQ(events, (std::vector<int>{1, 128}));
}

TEST_F(ControlTest, IsSilentWhenItCannotBeMeant) {
    auto* group = make<Window>();
    group->setContentSize(Size(200, 200));
    stage.scene()->addChild(group);
    Control* control = put(Control::create(), group);
    // Each case can be switched on and off, so one control serves them all. In the last one the
    // group shrinks to a height of 90: the control still reaches from 80 to 120, but the tap at
    // 100 is beyond what the window shows.
    const std::pair<const char*, std::function<void(bool)>> CASES[] = {
        {"disabled", [&](bool on) { control->setEnabled(!on); }},
        {"paused", [&](bool on) { on ? control->pause() : control->resume(); }},
        {"in a hidden group", [&](bool on) { group->setVisible(!on); }},
        {"scrolled out of the view", [&](bool on) { group->setContentSize(Size(200, on ? 90 : 200)); }},
    };
    for (const auto& [name, set] : CASES) {
        SCOPED_TRACE(name);
        set(true);
        stage.tap(INSIDE);
        EXPECT_TRUE(events.empty());
        set(false);
        stage.tap(INSIDE);
        // The press and its end. This also proves that the case was fully undone, without which
        // the next one would be silent for the wrong reason.
        EXPECT_EQ(events.size(), 2u);
        events.clear();
    }
    control->setEnabled(false);
    control->sendEvent(Control::TouchUpInside);
    EXPECT_TRUE(events.empty()) << "by code either";
}

// Targets may change the list while it is being walked. The first one removes the second, takes
// the control off the scene and gives up the test's own reference, so `sendEvent` must keep the
// control alive itself and check each target before calling it.
TEST_F(ControlTest, SkipsTargetsThatAnEarlierOneHasRemoved) {
    RefPtr<Control> control = put(Control::create());
    std::string calls;
    // Only the addresses matter: they are the keys by which targets are added, replaced and
    // removed.
    const int first = 0, second = 0, third = 0;
    // The name is captured by value, because the parameter is gone by the time the returned
    // function runs.
    const auto note = [&](const char* name) { return [&calls, name](RefCounted*, Control::EventType) { calls += name; }; };
    control->addTarget(
        &first,
        [&](RefCounted* sender, Control::EventType) {
            calls += "1";
            control->removeTarget(&second, Control::TouchUpInside);
            control->removeFromParent();
            // The capture is by reference, so this empties the variable of the test itself.
            // Nothing may use `control` after `sendEvent`.
            control = nullptr;
            EXPECT_TRUE(sender) << "the control lives until all are told";
        },
        Control::TouchUpInside);
    control->addTarget(&second, note("2"), Control::TouchUpInside);
    control->addTarget(&third, note("old"), Control::TouchUpInside);
    // The same key and event as the line before, so this takes the place of "old" instead of
    // adding a second call.
    control->addTarget(&third, note("3"), Control::TouchUpInside);
    control->sendEvent(Control::TouchUpInside);
    EXPECT_EQ(calls, "13");
}

TEST_F(ControlTest, ButtonTakesItsSizeFromWhatIsThere) {
    const GlStage withTextures;
    const auto picture = [](int width, int height) {
        // The width is part of the name, so the three pictures do not overwrite each other.
        const std::string path = testing::TempDir() + format("button%d.png", width);
        Image image;
        image.initWithPixels(nullptr, width, height, PixelFormat::RGBA8888);
        EXPECT_TRUE(image.savePng(path));
        return path;
    };
    auto* button = ControlButton::create();
    button->setTitle("OK");
    EXPECT_EQ(button->getContentSize(), button->titleLabel()->getContentSize());
    button->setBackground(picture(96, 40));
    // Two pixels make one point here: 96 x 40 pixels become 48 x 20. A background also wins over
    // the size of the title, which counted while there was none.
    EXPECT_EQ(button->getContentSize(), Size(48, 20));
    button->setPreferredSize(Size(150, 50));
    button->setBackground(Control::State::Disabled, picture(30, 30));
    // Without a state, the background is set for the normal one and the pictures of the others are
    // dropped. The natural size of the disabled state therefore comes from 20 x 10 pixels, not
    // from its former 30 x 30.
    button->setBackground(picture(20, 10));
    EXPECT_EQ(button->getContentSize(), Size(150, 50)) << "pictures leave a size that was set";
    EXPECT_EQ(button->background(Control::State::Disabled), "") << "the other states lose theirs";
    EXPECT_EQ(button->naturalSize(Control::State::Disabled), Size(10, 5)) << "and show the normal one";
}

TEST_F(ControlTest, SliderShowsItsShareAndTellsRealChanges) {
    auto* bar = Sprite::create();
    bar->setTextureRect(Rect(0, 0, 100, 10));
    auto* track = Sprite::create();
    track->setContentSize(Size(100, 10));
    ControlSlider* slider = put(ControlSlider::create(track, bar, Sprite::create()));
    slider->setMinimum(1000);
    slider->setMaximum(1200);
    slider->setValue(1150);
    // The share is (1150 - 1000) / (1200 - 1000) = 0.75, and the full bar is 100 wide.
    EXPECT_EQ(bar->getContentSize().width, 75);
    // Three calls but two events: a setter that leaves the value as it was tells nothing, even if
    // it moved a limit.
    EXPECT_EQ(events, (std::vector<int>{256, 256}));
    slider->setValue(1150);
    EXPECT_EQ(events.size(), 2u);

    // This target sets the value from within its own event. It ends because the second
    // `setValue(1100)` changes nothing and so sends no further event.
    slider->addTarget(
        &events, [=](RefCounted*, Control::EventType) { slider->setValue(1100); }, Control::ValueChanged);
    // NaN is unequal even to itself, so a test for "has it changed" would never settle if it were
    // stored. The call must still lead to an event, for only the target above can bring 1100.
    slider->setValue(NAN);
    EXPECT_EQ(slider->getValue(), 1100);
    // With both ends at 1000 the share would be 0 / 0, which must show as an empty bar and not as
    // NaN.
    slider->setMaximum(1000);
    EXPECT_EQ(bar->getContentSize().width, 0) << "equal ends";
}

TEST_F(ControlTest, CheckBoxTurnsWithEachTap) {
    CheckBox* box = put(CheckBox::create("", ""));
    stage.tap(INSIDE);
    EXPECT_TRUE(box->isSelected());
    stage.tap(INSIDE);
    EXPECT_FALSE(box->isSelected());
}

TEST_F(ControlTest, EditBoxTakesTextWhileItHasTheFocus) {
    // The box is never handed this object and has to find it by itself, so the application must
    // exist before the tap. It lives on the stack and only fills in the one method that is needed
    // to create it.
    struct : Application {
        bool didFinishLaunching() override { return true; }
    } application;
    EditBox* box = put(EditBox::create(Size(), ""));
    std::string told;
    box->onChanged = [&](EditBox*, const std::string& text) { told += text + ","; };
    // Setting the text by code does not call `onChanged`: `told` has no entry for it below.
    box->setText("a");
    EXPECT_FALSE(application.onText);
    stage.tap(INSIDE);
    ASSERT_TRUE(application.onText);
    application.onText("나");
    // Removes a whole character. The Korean syllable takes three bytes in UTF-8, and cutting one
    // byte would leave a broken text behind.
    application.onText("\b");
    EXPECT_EQ(told, "a나,a,");
    stage.tap(OUTSIDE);
    // `onText` is the mark of the focus: set by a tap on the box and emptied by a tap elsewhere,
    // so that later keys do not reach the box.
    EXPECT_FALSE(application.onText);
}

}  // namespace

/*
 * Drives a parameter panel and a text form through a rendered stage with taps, keys and drags,
 * then checks what reached the bound variables, the dump text or the pixels. The fixture puts an
 * empty panel into the stage's scene, and the tests add sliders that write straight into the
 * fixture's fields. The sliders share one callback, so its counter tells how often a change was
 * reported, not which slider it came from.
 */
#include "lib/cc/EditParameter.h"

#include "engine/file/FileUtils.h"
#include "engine/widget/EditBox.h"
#include "lib/cc/UserInputForm.h"
#include "tests/engine/GlStage.h"

using namespace talvek;

namespace {

constexpr int KEY_BACKSPACE = 7, KEY_SHIFT = 12, KEY_7 = 83, KEY_B = 125;

class DeveloperToolsTest : public testing::Test {
protected:
    DeveloperToolsTest() {
        // These settings are global to the process, so the destructor has to put others in place
        // for the tests that follow. The stage is a member and is therefore built before these
        // lines run.
        FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
        FileUtils::setSearchPaths({"assets/", ""});
        panel = EditParameter::create();
        stage.scene()->addChild(panel);
    }
    ~DeveloperToolsTest() override {
        FileUtils::setRoots(".", FileUtils::writablePath());
        FileUtils::setSearchPaths({""});
    }

    GlStage stage;
    EditParameter* panel;
    // The upper edge of the list.
    const float top = 568 * 0.3f;
    float speed = 3;
    Vec3 color{0.1f, 0.2f, 0.3f};
    int changes = 0;
    const std::function<void(float)> count = [this](float) { changes++; };
};

}  // namespace

TEST_F(DeveloperToolsTest, ATypedValueReachesTheVariableOnce) {
    EXPECT_EQ(panel->dump(), "*****  Parameters *****\n*****  Parameters *****\n");
    EditSlider* const slider = panel->addSlider("speed", 0, 10, speed, count);
    EXPECT_EQ(slider->getValue(), 3);
    EXPECT_EQ(changes, 0);
    stage.frame();
    // With the list's edge at 170.4 this lands at a height of 150.4, inside the first row, and
    // gives the focus to the row's edit box.
    stage.tap({10, top - 20});
    EditBox* box = nullptr;
    for (SceneNode* child : slider->getChildren())
        if (auto* found = dynamic_cast<EditBox*>(child)) box = found;
    ASSERT_TRUE(box && box->isFocused());
    EXPECT_EQ(box->getText(), "3.000");
    box->setText("3.25");
    // A tap elsewhere ends the editing, which hides the box and moves its text into the variable.
    // 3.25 has an exact float form, so the comparison needs no tolerance.
    stage.tap({10, 400});
    EXPECT_FALSE(box->isVisible());
    EXPECT_EQ(speed, 3.25f);
    EXPECT_EQ(changes, 1);
    panel->title = "Test";
    EXPECT_EQ(panel->dump(), "***** Test Parameters *****\nspeed, 3.25\n***** Test Parameters *****\n");
}

TEST_F(DeveloperToolsTest, ShiftLinksTheThreeOfAColour) {
    panel->addSliderRGB("light", 0, 1, color, count);
    panel->fix();
    stage.shot();
    // The point is (306, 122.4), near the right end of the second slider, so a range of 0 to 1
    // gives more than 0.9 and only y changes.
    const Vec2 end(320 - 12 - 2, top - 48);
    stage.tap(end);
    EXPECT_GT(color.y, 0.9f);
    EXPECT_EQ(color.x, 0.1f);
    // Shift is down for the second tap alone. Moving 30 to the left lowers y, x and z take the
    // same value, and the linked change is still reported just once.
    stage.dispatcher->key(KEY_SHIFT, true);
    stage.tap(end - Vec2(30, 0));
    stage.dispatcher->key(KEY_SHIFT, false);
    EXPECT_LT(color.y, 0.9f);
    EXPECT_EQ(color, Vec3(color.y, color.y, color.y));
    EXPECT_EQ(changes, 2);
}

TEST_F(DeveloperToolsTest, ALongPressDragsTheList) {
    for (int i = 0; i < 20; i++) panel->addSlider("value " + std::to_string(i), 0, 10, speed, count);
    // The frames between press and movement let the holding time pass before the finger moves. 0.3
    // seconds is too short to scroll, 0.6 is enough.
    const auto drag = [&](float seconds) {
        stage.press({100, 10});
        stage.frame(0);
        stage.frame(seconds);
        stage.drag({100, 50});
        stage.drag({100, 90});
        stage.lift({100, 90});
        return stage.shot();
    };
    // Declarators are evaluated from left to right, so the first picture is taken before either
    // drag.
    const auto before = stage.shot(), quick = drag(0.3f), slow = drag(0.6f);
    const auto isSame = [](const Image& a, const Image& b) {
        return std::equal(a.pixels(), a.pixels() + size_t(a.width()) * a.height() * 3, b.pixels());
    };
    EXPECT_TRUE(isSame(*before, *quick));
    EXPECT_FALSE(isSame(*before, *slow));
}

TEST_F(DeveloperToolsTest, TheFormTakesKeysWithoutFocus) {
    UserInputForm* const form = UserInputForm::create();
    form->setContentSize({200, 0});
    form->setPosition(50, 400);
    std::string told = "none";
    form->onChanged = [&](const std::string& text) { told = text; };
    stage.scene()->addChild(form);
    stage.dispatcher->key(KEY_BACKSPACE, true);
    EXPECT_EQ(told, "none");
    form->setText("강");
    stage.dispatcher->key(KEY_B, true);
    stage.dispatcher->key(KEY_7, true);
    EXPECT_EQ(told, "강b7");
    stage.shot();
    // The Korean syllable takes three bytes in UTF-8, so the text has five. Deleting single bytes
    // would leave two of them after three strokes.
    for (int i = 0; i < 3; i++) stage.dispatcher->key(KEY_BACKSPACE, true);
    EXPECT_EQ(told, "") << "a whole character at a time";
    form->setVisible(false);
    stage.dispatcher->key(KEY_7, true);
    EXPECT_EQ(told, "");
}

#include "app/parts/menu/PopupHomeOption.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/widget/Control.h"
#include "lib/Audio.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

const Sample SAMPLES[] = {
    {"PopupHomeOption", [] { return PopupHomeOption::create(PopupHomeOption::HOME); }},
    {"PopupHomeOptionProduce", [] { return PopupHomeOption::create(PopupHomeOption::PRODUCE); }},
};

struct PopupHomeOptionTest : PartsTest {
    void open(PopupHomeOption::eMode mode) {
        stage.show(Scene::create());
        popup = PopupHomeOption::create(mode);
        popup->open();
        settle();
    }
    Control* button(const std::string& row, int value) {
        return popup->content()->getVariableAs<Control*>((row + std::to_string(value)).c_str());
    }
    // The value whose button can't be pressed.
    int chosen(const std::string& row) {
        int value = 0;
        while (button(row, value) && button(row, value)->isEnabled()) ++value;
        return value;
    }
    PopupHomeOption* popup = nullptr;
};

}  // namespace

TEST_F(PopupHomeOptionTest, ATapCountsAtOnceAndIsThereTheNextTime) {
    Audio* const audio = Audio::getInstance();
    audio->setBgmVolume(0.5f);
    open(PopupHomeOption::HOME);
    EXPECT_EQ(chosen("_bgm"), 2);
    for (int step = 0; step <= 5; ++step) {
        button("_bgm", step)->sendEvent(Control::TouchUpInside);
        EXPECT_FLOAT_EQ(audio->getBgmVolume(), float(step) / 5);
        open(PopupHomeOption::HOME);
        EXPECT_EQ(chosen("_bgm"), step);
    }
    button("_se", 1)->sendEvent(Control::TouchDown);
    EXPECT_FLOAT_EQ(audio->getSeVolume(), 0.2f);
    audio->setSeVolume(1);

    button("_graphic", 0)->sendEvent(Control::TouchUpInside);
    button("_bossAnim", 0)->sendEvent(Control::TouchUpInside);
    open(PopupHomeOption::PRODUCE);
    EXPECT_EQ(chosen("_graphic"), 0);
    EXPECT_FALSE(player().bossAnimEnabled);
    EXPECT_EQ(chosen("_enemy"), 0);
    button("_enemy", 1)->sendEvent(Control::TouchUpInside);
    EXPECT_FALSE(AppData::getUserKVS()->getBoolForKey("KEY_PRODUCE_CONFIRM_ENEMY_POPUP_FLAG", true));
    open(PopupHomeOption::PRODUCE);
    EXPECT_EQ(chosen("_enemy"), 1);

    button("_graphic", 1)->sendEvent(Control::TouchUpInside);
    button("_enemy", 0)->sendEvent(Control::TouchUpInside);
    player().enabledBossAnim(true);
    parameter::user::Data::destroyInstance();
}

}  // namespace talvek::parts

#include "app/parts/menu/PopupMenu.h"

#include "app/parameter/user/GiftManager.h"
#include "app/parts/button/ButtonMenu.h"
#include "lib/Events.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::GiftManager;

const Sample sample("PopupMenu", [] {
    sampleRules();
    GiftManager::getInstance()->giftCount = 7;
    return PopupMenu::create();
});

using PopupMenuTest = PartsTest;

}  // namespace

TEST_F(PopupMenuTest, TheBadgeFollowsThePresentBox) {
    GiftManager::getInstance()->giftCount = 0;
    auto* const menu = PopupMenu::create();
    menu->open();
    settle();
    const SceneNode* const badge = menu->content()->getVariable("_badge");
    EXPECT_FALSE(badge->isVisible());
    GiftManager::getInstance()->giftCount = 3;
    stage.dispatcher->dispatch(event::GIFTS_CHANGED);
    EXPECT_TRUE(badge->isVisible());
}

TEST_F(PopupMenuTest, WhatItOpensLiesOnTopOfIt) {
    sampleRules();
    for (const char* member : {"_partsButtonMenuHelp", "_partsButtonMenuOption", "_partsButtonMenuAccountSetting"}) {
        auto* const menu = PopupMenu::create();
        menu->open();
        settle();
        menu->content()->getVariableAs<ButtonMenu*>(member)->getButton()->sendEvent(Control::TouchUpInside);
        settle();
        const auto popups = stage.scene()->getChildren();
        ASSERT_EQ(popups.size(), 2u) << member;
        EXPECT_EQ(popups[0], menu);
        dynamic_cast<PopupFrame*>(popups[1])->close();
        menu->close();
        settle();
    }
}

}  // namespace talvek::parts

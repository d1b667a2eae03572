/*
 * Plays the Java side by script and checks what the game's wrappers make of it. A script line
 * prepares a direct answer, a reply that comes back later through a native callback, or a callback
 * out of the blue. Direct answers are there when the call returns; replies reach the game in
 * turn(), which lets Java finish and then runs a frame. The journal, counted by kit::asked, shows
 * which calls went out and with what arguments.
 */
#include "tests/lib/platform/PlatformTest.h"

#include <memory>

#include "engine/event/EventDispatcher.h"
#include "lib/platform/AdvertisingIdentifier.h"
#include "lib/platform/Device.h"
#include "lib/platform/ExternalApplyBridge.h"
#include "lib/platform/Keyboard.h"
#include "lib/platform/Notification.h"
#include "lib/platform/Platform.h"
#include "lib/platform/SystemDialog.h"
#include "tests/ExpectedAssertion.h"

using namespace talvek;

TEST_F(PlatformTest, ReadsTheDeviceOnceAndAnewWhenAsked) {
    Jni::script("answer getAppVersionCode 120");
    // Java holds the emoji as two 16-bit units, and JNI's own UTF-8 spells it differently from the
    // standard one, so this name shows whether the text is converted properly.
    Jni::script("answer getDeviceName 폰😀");
    Platform* const platform = Platform::getInstance();
    platform->init();
    Jni::script("answer getDeviceName other");
    EXPECT_EQ(platform->device()->getAppVersion(), "1.0.0");
    EXPECT_EQ(platform->device()->getAppVersionCode(), "120");
    EXPECT_EQ(platform->device()->getDeviceName(), "폰😀");
    platform->init();
    EXPECT_EQ(Platform::getInstance()->device()->getDeviceName(), "other");
}

TEST_F(PlatformTest, AsksTheDeviceForItsServices) {
    Device* const device = Platform::getInstance()->device();
    // More than 32 bits can hold, as is the user's number below.
    Jni::script("answer getFreeDiskSpace 6000000000");
    EXPECT_EQ(device->getFreeDiskSpace(), 6000000000);
    Jni::script("answer existsExternalStorage false");
    EXPECT_FALSE(device->hasExternalStorage());
    device->setKeepScreenEnabled(true);
    device->copyText("복사");
    device->setLogUserId(1234567890123);
    for (const char* call : {"java setKeepScreenEnabled|true", "java copyText|복사", "java userLogUserId|1234567890123"})
        EXPECT_EQ(kit::asked(call), 1) << call;

    Jni::script("answer isAdvertisingIdEnable true");
    Jni::script("answer getAdvertisingId ab-12");
    EXPECT_TRUE(AdvertisingIdentifier::getInstance()->isEnabled());
    EXPECT_EQ(AdvertisingIdentifier::getInstance()->getUUID(), "ab-12");
}

TEST_F(PlatformTest, AMissingBridgeGivesEmptyAnswers) {
    const std::string name = Platform::_canonicalName;
    EXPECT_EQ(name, "jp/co/brenmoss/vantorquelle/PlatformBridge");
    const ExpectedAssertion badInput;
    // The name is shared by the whole program, so it is put back at the end. Fresh Device objects
    // are asked, which leaves the shared one with what it has read.
    Platform::_canonicalName = "no/such/Bridge";
    EXPECT_EQ(Device().getAppVersion(), "");
    EXPECT_EQ(Device().getFreeDiskSpace(), 0);
    EXPECT_FALSE(Notification::isDeviceEnabled());
    Platform::_canonicalName = name;
}

TEST_F(PlatformTest, TheKeyboardOpenedLastGetsTheText) {
    std::string first = "none", second = "none";
    Keyboard one;
    one.onDone = [&](const std::string& text) { first = text; };
    auto two = std::make_unique<Keyboard>();
    two->onDone = [&](const std::string& text) { second = text; };
    two->text = "힌트";
    two->maxLength = 10;

    Jni::script("reply openKeyboard nativeDoneCallback|강 1");
    one.open();
    two->open();
    { const Keyboard another; }
    turn();
    EXPECT_EQ(kit::asked("java openKeyboard|힌트|6|0|4|10"), 1);
    EXPECT_EQ(first, "none");
    EXPECT_EQ(second, "강 1");

    // Neither opening a second keyboard nor destroying one that was never opened may close what is
    // on the screen.
    EXPECT_EQ(kit::asked("java closeKeyboard"), 0);
    two->open();
    // Destroying the open keyboard closes it. The scripted reply to this opening still stands, and
    // it must not fall to the first keyboard instead.
    two.reset();
    turn();
    EXPECT_EQ(first, "none");
    EXPECT_EQ(kit::asked("java closeKeyboard"), 1);
}

TEST_F(PlatformTest, AKeyboardMayEndInItsAnswerAndTakesItsGuardAlong) {
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    const RefPtr<TouchListener> below = TouchListener::create();
    int touches = 0;
    below->onTouchBegan = [&](Touch*, Event*) { return ++touches; };
    dispatcher->add(below);
    const auto tap = [&] {
        dispatcher->touch(TouchPhase::Began, 0, {});
        dispatcher->touch(TouchPhase::Ended, 0, {});
    };

    auto keyboard = std::make_unique<Keyboard>();
    bool cancelled = false;
    keyboard->onCancel = [&] {
        cancelled = true;
        // Destroys the keyboard, and with it the function that is running, so nothing captured may
        // be used after this line.
        keyboard.reset();
    };
    keyboard->setTouchGuardEnabled(true);
    // Asking twice must not leave a second guard behind, which would swallow the last tap.
    keyboard->setTouchGuardEnabled(true);
    keyboard->open();
    tap();
    EXPECT_EQ(touches, 0);
    turn();
    EXPECT_TRUE(cancelled);
    tap();
    EXPECT_EQ(touches, 1);
    // The dispatcher belongs to the engine and outlives this test, while the listener counts in a
    // local variable.
    dispatcher->remove(below);
}

TEST_F(PlatformTest, SchedulesNoticesOnlyWhileTheyAreOn) {
    const int64_t now = std::time(nullptr);
    Notification::Local::addScheduleAfter("energy", 60);
    Notification::Local::addScheduleWithCount("daily", now + 100000, 1, 5);
    Notification::Local::addSchedule("special", now + 100000, 4, true);
    Notification::Local::cancelSchedule(1, Notification::Local::SPECIAL_COUNT);
    // A second may have passed.
    EXPECT_EQ(kit::asked("java addSchedule|energy|60|-1|1") + kit::asked("java addSchedule|energy|59|-1|1"), 1);
    EXPECT_EQ(kit::asked("|1|3"), 2) << "daily, and its end";
    EXPECT_EQ(kit::asked("|4|16777215"), 1);

    // Emptied so that the calls above don't count. From here either switch alone, the game's or
    // the system's, has to hold a notice back.
    kit::clearLog();
    Notification::enabled(false);
    Notification::Local::addScheduleAfter("off in the game", 60);
    Notification::enabled(true);
    Jni::script("answer isPushEnabled false");
    Notification::Local::addScheduleAfter("off in the system", 60);
    EXPECT_EQ(kit::asked("addSchedule"), 0);
}

TEST_F(PlatformTest, ADialogsAnswerMayShowTheNextOne) {
    std::string answers;
    const auto answer = [&](const char* name) {
        return [&answers, name](int button) { answers += name + std::to_string(button) + " "; };
    };
    Jni::script("reply showDialog nativeOnDialogButtonTouched|-1");
    // Created but never shown, so the next dialog takes its place and its answer must not appear
    // in the list.
    SystemDialog::create("replaced", "", answer("replaced"));
    SystemDialog::create("first", "끝?", [&](int button) {
        answer("first")(button);
        // Shown while the first answer is still being handled. The second dialog must survive the
        // end of that call, and its own reply comes with the next turn.
        SystemDialog::create("second", "", answer("second"))->show();
    })->show();
    EXPECT_EQ(kit::asked("java showDialog|first|끝?"), 1);
    turn();
    EXPECT_EQ(answers, "first-1 ");
    turn();
    EXPECT_EQ(answers, "first-1 second-1 ");
    Jni::script("call nativeOnDialogButtonTouched|-1");
    turn();
    EXPECT_EQ(answers, "first-1 second-1 ") << "each dialog is answered once";
}

TEST_F(PlatformTest, BringsTheTokensOfALogin) {
    std::vector<std::string> received;
    SnsType from{};
    const auto keep = [&](SnsType kind, std::vector<std::string> tokens) {
        from = kind;
        received = std::move(tokens);
    };
    externalApplyBridge::authorize(SnsType::Twitter, keep);
    turn();
    EXPECT_EQ(from, SnsType::Twitter);
    EXPECT_EQ(received.size(), 3u);

    // This reply brings no tokens. The callback must run all the same, and the empty list replaces
    // the three strings kept from before.
    Jni::script("reply login nativeOnGotToken|1");
    externalApplyBridge::authorize(SnsType::Google, keep);
    turn();
    EXPECT_EQ(from, SnsType::Google);
    EXPECT_TRUE(received.empty());
}

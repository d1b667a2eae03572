/*
 * Calls Java methods through Jni by class, method name and signature, and checks what comes back
 * in found, text, number or bytes. Lines given to Jni::script decide how the Java side replies,
 * and the kit log records what was asked and answered, so the fixture resets both before each
 * test. Some methods are questions whose answers arrive later as native calls. For those the test
 * first lets Jni settle and then picks the native calls out of the log.
 */
#include "engine/host/Jni.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/kit/Kit.h"
#include "tests/ExpectedAssertion.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

constexpr auto BRIDGE = "jp/co/brenmoss/vantorquelle/PlatformBridge";
constexpr auto TEXT_BY_KEY = "(Ljava/lang/String;Ljava/lang/String;)Ljava/lang/String;";

class JniTest : public testing::Test {
protected:
    void SetUp() override {
        // Runs again for each test, so startVm also has to succeed when an earlier test in the
        // same process has already started the VM.
        ASSERT_TRUE(Jni::startVm());
        ASSERT_TRUE(Jni::script("reset"));
        kit::clearLog();
    }
};

}  // namespace

TEST_F(JniTest, TextsAndBytesCrossUnchanged) {
    // The emoji lies outside the basic plane. JNI's modified UTF-8 writes such a letter as two
    // surrogates, not as four bytes, so plain UTF-8 handed over unconverted would come back
    // changed.
    for (const std::string text : {"", "가😀", "line\nbreak"}) {
        EXPECT_EQ(Jni::call(BRIDGE, "getStringForKeyExternalStorage", TEXT_BY_KEY, {std::string("none"), text}).text, text);
    }
    // A zero byte would end the data early if it were treated as a C string, and -1 is not valid
    // UTF-8, so the array has to travel by its length.
    const char bytes[] = {0, -1, 'a'};
    Jni::call(BRIDGE, "setDataForKeyExternalStorage", "(Ljava/lang/String;[B)V", {std::string("key"), ByteBuffer(bytes, 3)});
    const auto stored =
        Jni::call(BRIDGE, "getDataForKeyExternalStorage", "(Ljava/lang/String;[B)[B", {std::string("key"), ByteBuffer()});
    // Must hold before the memcmp, which reads three bytes whatever was stored.
    ASSERT_EQ(stored.bytes.size(), 3u);
    EXPECT_EQ(memcmp(stored.bytes.bytes(), bytes, 3), 0);
}

TEST_F(JniTest, AWrongCallIsNotMadeAndHarmsNoLaterOne) {
    EXPECT_FALSE(Jni::call("no/such/Class", "getAppVersion", "()Ljava/lang/String;").found);
    EXPECT_FALSE(Jni::call(BRIDGE, "noSuchMethod", "()V").found);
    // Arguments are checked against the signature and not converted: the int 1 is refused for a Z,
    // as are one argument too few and one too many.
    EXPECT_FALSE(Jni::call(BRIDGE, "setKeepScreenEnabled", "(Z)V", {1}).found);
    EXPECT_FALSE(Jni::call(BRIDGE, "setKeepScreenEnabled", "(Z)V").found);
    EXPECT_FALSE(Jni::call(BRIDGE, "closeKeyboard", "()V", {true}).found);
    // One log entry for each of the five refused calls above, so none of them fails silently.
    EXPECT_EQ(kit::asked("java missing "), 5);

    // A failed lookup must leave no pending Java exception, because further JNI calls would then
    // be invalid. The class name has dots here and must be found just as with slashes.
    const auto version = Jni::call("jp.co.brenmoss.vantorquelle.PlatformBridge", "getAppVersion", "()Ljava/lang/String;");
    EXPECT_TRUE(version.found);
    EXPECT_EQ(version.text, "1.0.0");
}

TEST_F(JniTest, AJavaExceptionGivesAnEmptyAnswer) {
    Jni::script("answer getAppVersionCode none");
    const auto result = Jni::call(BRIDGE, "getAppVersionCode", "()I");
    // found says that the method exists and was called, not that it succeeded; the number falls
    // back to 0.
    EXPECT_TRUE(result.found);
    EXPECT_EQ(result.number, 0);
    Jni::script("answer getAppVersionCode 120");
    EXPECT_EQ(Jni::call(BRIDGE, "getAppVersionCode", "()I").number, 120);
}

TEST_F(JniTest, WorksOnAnyThread) {
    // A JNIEnv is valid on one thread only, so a call from a new thread needs an attachment of its
    // own. After the reset the version code is 1.
    std::thread([] { EXPECT_EQ(Jni::call(BRIDGE, "getAppVersionCode", "()I").number, 1); }).join();
}

TEST_F(JniTest, TheKitsOfTheAppTakeItsContext) {
    const jobject context = Jni::context();
    ASSERT_TRUE(context);
    // The same object has to fit both a Context parameter and the Activity parameter of the call
    // below.
    EXPECT_TRUE(Jni::call("com/igaworks/IgawCommon", "startSession", "(Landroid/content/Context;)V", {context}).found);
    Jni::script("answer GameAnalytics.traceActivation 7");
    const auto result =
        Jni::call("com/toast/android/analytics/GameAnalytics", "traceActivation", "(Landroid/app/Activity;)I", {context});
    EXPECT_EQ(result.number, 7);
    EXPECT_EQ(kit::asked("java GameAnalytics.traceActivation|"), 1);
}

TEST_F(JniTest, QuestionsAreAnsweredInOrderOnTheJavaThread) {
    // A reply line replaces the usual answer to a question. With nothing after the method name the
    // question gets no native call at all, as the purchaseProduct row shows.
    const struct {
        const char* script;
        const char* method;
        const char* signature;
        std::initializer_list<Jni::Value> arguments;
        // The native calls expected, in order. Texts and bytes appear as their length in brackets:
        // data, signature and id give [4], [9] and [2], and 강 1 gives [5] because its first letter
        // takes three bytes in UTF-8.
        std::vector<std::string> natives;
    } cases[] = {
        {"reset", "login", "(I)V", {3}, {"nativeOnGotToken|3|[5]|[6]|[4]"}},
        {"reset",
         "showDialog",
         "(Ljava/lang/String;Ljava/lang/String;)V",
         {std::string(), std::string()},
         {"nativeOnDialogButtonTouched|0"}},
        {"reply openKeyboard nativeDoneCallback|강 1",
         "openKeyboard",
         "(Ljava/lang/String;IIII)V",
         {std::string("hint"), 6, 0, 4, 0},
         {"nativeDoneCallback|[5]"}},
        {"reply purchaseProduct", "purchaseProduct", "(Ljava/lang/String;)V", {std::string("coins")}, {}},
        {"reset", "checkUnfinishedPurchase", "()V", {}, {"finishedQueryInventory"}},
        {"reply checkUnfinishedPurchase finishedPurchase|data|signature|id",
         "checkUnfinishedPurchase",
         "()V",
         {},
         {"finishedPurchase|[4]|[9]|[2]", "finishedQueryInventory"}},
    };
    for (const auto& test : cases) {
        ASSERT_TRUE(Jni::script(test.script));
        kit::clearLog();
        EXPECT_TRUE(Jni::call(BRIDGE, test.method, test.signature, test.arguments).found);
        // The answers are made on another thread, so the log is complete only after this returns.
        Jni::settle();
        std::vector<std::string> natives;
        for (const auto& line : kit::journal()) {
            // Entries for missing natives share the prefix and are left out; substr(7) cuts off
            // the word native and its blank.
            if (line.rfind("native ", 0) == 0 && line.rfind("native missing", 0) != 0) natives.push_back(line.substr(7));
        }
        EXPECT_EQ(natives, test.natives) << test.method;
    }
    // The answers reach a game that never asked; they must not wait for the next test.
    const ExpectedAssertion expected;
    Stage().frame();
}

TEST_F(JniTest, AScriptIsReadWholeOrRefused) {
    // In turn: an empty line, a misspelt command, an unknown native, a native without its
    // argument, and a text where a number belongs.
    for (const char* line :
         {"", "anser getAppVersion 2", "call noSuchNative", "call nativeDoneCallback", "call nativeOnDialogButtonTouched|x"}) {
        EXPECT_FALSE(Jni::script(line)) << line;
    }
}

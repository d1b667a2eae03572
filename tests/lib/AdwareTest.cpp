#include "lib/adware/AdwareManager.h"
#include "lib/adware/TalvekIgaworksAdware.h"
#include "lib/adware/TalvekToastAdware.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;

using AdwareTest = PlatformTest;

TEST_F(AdwareTest, EveryKitHearsEachReportOnceTheyMaySpeak) {
    AdwareManager manager;
    manager.completeTutorial();
    TalvekToastAdware toast("toast key", "company");
    TalvekIgaworksAdware igaworks("app key", "hash key");
    manager.addAdware(&toast);
    manager.addAdware(&igaworks);

    manager.completeLogin("7");
    manager.pushEnabled(true);
    EXPECT_EQ(kit::journal(), std::vector<std::string>{"java IgawLiveOps.enableService|object|true"});
    kit::clearLog();

    manager.setDebugMode(false);
    manager.appDidFinishLaunching();
    manager.completeLogin("7");
    manager.completePurchase("7-1700000000", "stone_10", 1100, "KRW");
    manager.completeTutorial();
    manager.appDidEnterBackground();
    const std::vector<std::string> expected = {
        "java GameAnalytics.initializeSdk|object|toast key|company|2.0.1|false",
        "java IgawCommon.startApplication|object",
        "java GameAnalytics.traceActivation|object",
        "java IgawCommon.setUserId|7",
        "java IgawLiveOps.initialize|object",
        "java IgawCommon.startSession|object",
        "java IgawLiveOps.resume|object",
        "java GameAnalytics.tracePurchase|stone_10|1100|1100|KRW|1",
        "java AppActivity.PurchaseLog|7-1700000000|stone_10|1100",
        "java GameAnalytics.traceEvent|TUTORIAL|TUTORIAL_FINISH|Finish|android|1|1",
        "java IgawAdbrix.firstTimeExperience|new_completeTutorial",
        "java IgawAdbrix.retention|completeTutorial",
        "java GameAnalytics.traceDeactivation|object",
        "java IgawCommon.endSession",
    };
    EXPECT_EQ(kit::journal(), expected);
}

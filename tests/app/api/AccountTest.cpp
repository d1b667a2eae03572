/*
 * Follows an account from its registration to its move to another device. Each test lays the
 * server's replies ready in `answers`, runs one of the game's own flows and then looks at `sent`,
 * at `notices` and at the player's stored account. That account outlives a single test, so the
 * fixture clears it before and after each one.
 */
#include <gmock/gmock.h>

#include "app/AppData.h"
#include "app/api/ApiSnsInheritFlow.h"
#include "app/api/StartupFlow.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/scene/Engine.h"
#include "lib/UnixTime.h"
#include "tests/app/api/ServerTest.h"

using namespace talvek;
using parameter::user::Data;

namespace {

class Account : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        Data::s_credentialKey = "01234567890123456789012345678901";
        player().setAuthId(0, "", "");
    }
    void TearDown() override {
        player().setAuthId(0, "", "");
        ServerTest::TearDown();
    }
    // The number, 8589934592, does not fit into 32 bits, so a place that narrows it is found out.
    const VariantMap account{{"userId", 1LL << 33}, {"uuid", "U"}, {"signature", "S"}, {"deviceId", "D"}};
};

}  // namespace

TEST_F(Account, TheFirstStartRegistersAndSignsIn) {
    const auto flow = api::StartupFlow::create();
    std::string message;
    // Closes the message at once, so a flow that waits for its end can go on.
    api::screens.showMessage = [&](const std::string&, const std::string& text, const std::function<void()>& onClose) {
        message = text;
        onClose();
    };
    int steps = 0;
    // In the order of the requests: the first answers the registration, the second the signing in.
    answers = {account, {{"sessionKey", "K"}, {"nowDate", 1700000000.9}, {"notification", "hello"}}};
    flow->registerUser([&] {
        ++steps;
        flow->authorize([&] { ++steps; });
    });
    ASSERT_TRUE(runUntil([&] { return steps == 2; }));
    EXPECT_EQ(message, "hello");
    // A new device has no number of its own yet; it takes the one from the answer, as checked
    // below.
    EXPECT_EQ(sent[0].count("deviceId"), 0u);
    EXPECT_EQ(sent[1].at("path").asString(), "/game/user/auth/");
    EXPECT_EQ(sent[1].at("ui").asLong(), 1LL << 33);
    EXPECT_EQ(sent[1].at("uuid").asString(), "U");
    EXPECT_EQ(sent[1].at("signature").asString(), "S");
    EXPECT_EQ(appData().getDeviceID(), "D");
    EXPECT_EQ(player().auth.sessionKey, "K");
    // The clock is set to the server's time. The seconds of leeway are for the running of the test
    // itself.
    EXPECT_NEAR(double(UnixTime::getInstance()->getUnixTime()), 1700000000, 5);

    // The next start has nothing to register.
    flow->registerUser([&] { ++steps; });
    // No wait is needed: with an account at hand the callback comes at once.
    EXPECT_EQ(steps, 3);
}

TEST_F(Account, AClosedServerEndsTheStart) {
    const auto flow = api::StartupFlow::create();
    std::string shown;
    int closed = 0;
    api::screens.showMaintenance = [&](const std::string& title, const std::string& text) { shown = title + text; };
    flow->_onGivenUp = [&] { ++closed; };
    answers = {{{"status", 1000}, {"title", "T"}, {"message", "M"}}};
    // The start must not go on as if the player had been registered.
    flow->registerUser([] { FAIL(); });
    ASSERT_TRUE(finish());
    // The end of the flow may be told only after its objects are released and a frame has passed,
    // so both are brought about here.
    RefCounted::drain();
    Engine::getInstance()->frame(0);
    EXPECT_EQ(shown, "TM");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(notices.empty());
}

TEST_F(Account, ATakeOverNeedsTheWholeAccount) {
    player().setAuthId(1, "old", "old");
    int result = 0;
    // Runs one take-over with the given answer and returns the account that the player has
    // afterwards. A `result` of 0 means that the callback was not called.
    const auto inherit = [&](const VariantMap& answer) {
        result = 0;
        answers = {answer};
        api::SnsInherits::create()->request(SnsType::Twitter, {"a", "b", "c"},
                                            [&](api::SnsInherits::Type type) { result = type; });
        EXPECT_TRUE(finish());
        return player().auth.uuid;
    };
    EXPECT_EQ(inherit({}), "old");
    EXPECT_EQ(result, api::SnsInherits::BACKED_UP);
    // The last of the three strings is the one sent as the user's number.
    EXPECT_EQ(sent[0].at("twitterUserId").asString(), "c");

    // Without a signature and a device the new account could not be used, so the old one has to
    // stay and the player is told.
    EXPECT_EQ(inherit({{"userId", 5}, {"uuid", "half"}}), "old");
    EXPECT_EQ(result, 0);
    EXPECT_EQ(notices.size(), 1u);

    EXPECT_EQ(inherit(account), "U");
    EXPECT_EQ(result, api::SnsInherits::TAKEN_OVER);
    // The new account is also stored, not just held in memory.
    EXPECT_TRUE(player().readAuthId());
}

TEST_F(Account, WhoseAccountHasMovedToAnotherDeviceMayBeginAnew) {
    player().setAuthId(1, "old", "old");
    int restarts = 0;
    api::screens.restart = [&] { ++restarts; };
    answers = {{{"status", 2005}, {"errorTitle", "T"}, {"errorMessage", "M"}}};
    api::StartupFlow::create()->authorize([] { FAIL(); });
    ASSERT_TRUE(finish());
    ASSERT_EQ(notices.size(), 1u);
    ASSERT_EQ(notices[0].buttons.size(), 2u);
    // The second button begins anew, but first it asks once more; only the same button of the
    // second notice erases the account and restarts.
    notices[0].buttons[1].onPress();
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_TRUE(player().readAuthId()) << "not before he has said so twice";
    notices[1].buttons[1].onPress();
    EXPECT_FALSE(player().readAuthId());
    EXPECT_EQ(restarts, 1);
}

TEST_F(Account, TheBirthdayIsReadFromItsText) {
    int64_t birthday = 0;
    answers = {{{"birthday", 883612800}}};
    // Year and month are picked out of the Korean text, while the value for the callback is taken
    // from the answer.
    api::RegisterBirthday::create()->request("1998년 7월", [&](int64_t value) { birthday = value; });
    ASSERT_TRUE(finish());
    EXPECT_EQ(sent[0].at("year").asInt(), 1998);
    EXPECT_EQ(sent[0].at("month").asInt(), 7);
    EXPECT_EQ(birthday, 883612800);
}

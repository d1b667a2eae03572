/*
 * Follows purchases from the store's report to their end, with the store played by script and the
 * server by a function in the fixture. A reported receipt is saved, sent once the game has heard
 * that it is on disk, and consumed at the store after the server has accepted it. Each test reads
 * the same traces: the orders sent, the ends announced by event, the error shown and the journal
 * of Java calls. Saving runs on a thread of its own, so tests wait for the writer or run frames
 * until something has happened.
 */
#include "lib/platform/StoreManager.h"

#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Scene.h"
#include "lib/Events.h"
#include "tests/TestServer.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;

namespace {

// The first two are given to onFailure: a settled receipt is not sent again, a busy server's is.
// SILENT is no answer at all; the fixture then keeps onSuccess for the test to call.
constexpr int SETTLED_ALREADY = 3105, BUSY = 3108, SILENT = -1;
constexpr int64_t BUYER = 7, OTHER = 8;

class StoreManagerTest : public PlatformTest {
protected:
    void SetUp() override {
        PlatformTest::SetUp();
        parameter::localsave::setPassword("save");
        // Has to go before the new manager is made, or receipts of the test before would be
        // waiting in it.
        FileUtils::removeFile(FileUtils::writablePath() + "StoreManager::LocalData");
        StoreManager::destroyInstance();
        StoreManager::getInstance()->signIn(BUYER);
        // This hook and the next one are static and capture the fixture, which is why TearDown
        // empties them.
        StoreManager::verifyReceipt = [this](const auto& data, auto onSuccess, auto onFailure) {
            sent += data.transactionId + " ";
            EXPECT_EQ(data.signature, "signature of " + data.receipt);
            if (code == SILENT)
                answerLater = onSuccess;
            else if (code == 0)
                onSuccess();
            else
                onFailure(code);
        };
        StoreManager::showError = [this](const std::string& title, const std::string& text) { popup = title + ": " + text; };
        _listener = CustomListener::create(event::PURCHASE_ENDED,
                                           [this](Event* event) { ends.push_back(*static_cast<int*>(event->data)); });
        Engine::getInstance()->dispatcher()->add(_listener);
        Engine::getInstance()->replace(Scene::create());
        turn();
    }
    void TearDown() override {
        // What is still being saved would tell the next test.
        parameter::localsave::waitForWriter();
        turn();
        Engine::getInstance()->dispatcher()->remove(_listener);
        StoreManager::verifyReceipt = nullptr;
        StoreManager::showError = nullptr;
    }

    // Buys and waits for the end.
    void buy(const std::string& order) {
        // A reply without a callback keeps the store silent, so that the purchase can be reported
        // by hand below.
        Jni::script("reply purchaseProduct");
        StoreManager::getInstance()->request("stone_10");
        Jni::script("call finishedPurchase|" + order + " data|signature of " + order + " data|" + order);
        Jni::settle();
        // Settling lets Java finish but runs no frame of the game, so the end of this purchase is
        // still to come when the ends are counted.
        const size_t before = ends.size();
        EXPECT_TRUE(runUntil([&] { return ends.size() > before; }));
    }

    // The store tells of a purchase by itself.
    static void report(const std::string& data, const std::string& order) {
        Jni::script("call finishedPurchase|" + data + "|signature of " + data + "|" + order);
        Jni::settle();
    }
    bool hasSent(const std::string& orders) {
        // Compares the whole list, so a receipt sent twice or out of order fails as well.
        return runUntil([&] { return sent == orders; });
    }

    // As the next start of the game does it.
    bool resume(int64_t userId = BUYER) {
        // The new manager knows what is on disk, so the old one's receipts must have been written
        // first.
        parameter::localsave::waitForWriter();
        StoreManager::destroyInstance();
        StoreManager::getInstance()->signIn(userId);
        int waiting = -1;
        StoreManager::getInstance()->resume([&](bool unsent) { waiting = unsent; });
        turn();
        // Still -1 if the callback has not run within one turn.
        EXPECT_GE(waiting, 0);
        return waiting > 0;
    }

    std::string sent, popup;
    int code = 0;
    std::function<bool()> answerLater;
    std::vector<int> ends;

private:
    RefPtr<CustomListener> _listener;
};

}  // namespace

TEST_F(StoreManagerTest, APurchaseIsKeptThenSentThenConsumed) {
    code = SILENT;
    Jni::script("reply purchaseProduct finishedPurchase|data 1|signature of data 1|order-1");
    StoreManager::getInstance()->request("stone_10");
    turn();
    parameter::localsave::waitForWriter();
    // The writer is done, but the news of it reaches the game in a later frame.
    EXPECT_EQ(sent, "") << "not before the game has heard that the receipt is on disk";
    EXPECT_TRUE(hasSent("order-1 "));
    EXPECT_EQ(kit::asked("java consumeProduct"), 0) << "the buyer may go on on another phone";
    // True means that this answer ended the purchase the buyer is waiting for.
    EXPECT_TRUE(answerLater());
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Purchased});
    EXPECT_TRUE(runUntil([] { return kit::asked("java consumeProduct|data 1|signature of data 1") == 1; }));
    EXPECT_TRUE(StoreManager::getInstance()->isExistTransaction("order-1"));
    EXPECT_FALSE(resume());
}

TEST_F(StoreManagerTest, AReceiptThatCannotBeKeptIsNotConsumed) {
    // A directory under the file's name makes saving fail. The receipt is still sent, but the
    // store must keep the purchase, as nothing on disk vouches for it.
    ASSERT_TRUE(FileUtils::createDirectory(FileUtils::writablePath() + "StoreManager::LocalData/in the way"));
    buy("order-1");
    EXPECT_EQ(kit::asked("java consumeProduct"), 0);
    EXPECT_EQ(sent, "order-1 ");
    FileUtils::removeDirectory(FileUtils::writablePath() + "StoreManager::LocalData");
}

TEST_F(StoreManagerTest, SendsUnsettledReceiptsAtTheNextStart) {
    code = BUSY;
    buy("order-1");
    EXPECT_EQ(StoreManager::getInstance()->getErrorMessage(), StoreManager::SEND_ERROR);
    code = SETTLED_ALREADY;
    buy("order-2");
    code = BUSY;
    buy("order-3");
    EXPECT_EQ(ends, std::vector<int>(3, StoreManager::Error));

    sent = popup = "";
    ends.clear();
    code = 0;
    // The store adds order-4 to what was kept. Order-2 is missing from the list below because the
    // server had settled it, and the three sent together announce a single end.
    Jni::script("reply checkUnfinishedPurchase finishedPurchase|old|signature of old|order-4");
    EXPECT_TRUE(resume());
    EXPECT_EQ(sent, "");
    StoreManager::getInstance()->sendReceiptAll();
    EXPECT_EQ(sent, "order-1 order-3 order-4 ");
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Nothing});
    EXPECT_TRUE(runUntil([] { return kit::asked("java consumeProduct|old|") == 1; }));
    // Takes the scripted reply away, so this start finds neither a kept receipt nor a new one.
    Jni::script("reset");
    EXPECT_FALSE(resume());
    EXPECT_EQ(popup, "");
}

// The title waits for the end of it.
TEST_F(StoreManagerTest, AStoreOutOfOrderHoldsNoReceiptBack) {
    code = BUSY;
    buy("order-1");
    code = 0;
    ends.clear();
    // The failed question ends with Error, but the kept receipt is still reported as unsent and
    // goes out, which adds Nothing.
    Jni::script("reply checkUnfinishedPurchase errorCallback|");
    EXPECT_TRUE(resume());
    StoreManager::getInstance()->sendReceiptAll();
    EXPECT_EQ(sent, "order-1 order-1 ");
    EXPECT_EQ(ends, (std::vector<int>{StoreManager::Error, StoreManager::Nothing}));
    EXPECT_FALSE(resume());
}

TEST_F(StoreManagerTest, ARunEndsOnceWhateverTheStoreAnswers) {
    StoreManager* const store = StoreManager::getInstance();
    // A report with empty fields is no purchase: the run ends with Nothing, and no file is
    // written.
    Jni::script("reply purchaseProduct finishedPurchase|||");
    store->request("stone_10");
    turn();
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Nothing});
    EXPECT_FALSE(FileUtils::fileExists(FileUtils::writablePath() + "StoreManager::LocalData"));

    Jni::script("reply purchaseProduct");
    Jni::script("reply purchaseProduct errorCallback|");
    store->request("stone_10");
    turn();
    Jni::script("call errorCallback|카드 오류");
    turn();
    EXPECT_EQ(popup, "") << "the buyer's screen tells it";
    // The second request adds one Error, although errorCallback is called again after its scripted
    // reply.
    EXPECT_EQ(ends, (std::vector<int>{StoreManager::Nothing, StoreManager::Error}));
}

TEST_F(StoreManagerTest, AReceiptWaitsForItsBuyer) {
    // Kept without a name: his who signs in next. Until the server has decided the store keeps it, too.
    StoreManager::getInstance()->signIn(0);
    code = BUSY;
    buy("order-1");
    code = 0;
    sent = "";
    // The store may go on telling of it.
    Jni::script("reply checkUnfinishedPurchase finishedPurchase|order-1 data|signature of order-1 data|order-1");
    // The first buyer to sign in gets the nameless receipt. From then on OTHER neither sees it as
    // waiting nor sends it, even when the store tells of the same order again.
    EXPECT_TRUE(resume(BUYER));
    EXPECT_FALSE(resume(OTHER));
    StoreManager::getInstance()->sendReceiptAll();
    EXPECT_EQ(sent, "");
    EXPECT_TRUE(resume(BUYER));
    EXPECT_EQ(kit::asked("java consumeProduct"), 0);
    StoreManager::getInstance()->sendReceiptAll();
    EXPECT_EQ(sent, "order-1 ");
    EXPECT_TRUE(runUntil([] { return kit::asked("java consumeProduct") == 1; }));
    // The store still reports order-1, but a transaction that is settled is not taken up again.
    EXPECT_FALSE(resume(BUYER));
}

TEST_F(StoreManagerTest, APurchaseThatIsApprovedLaterIsSettledAtOnce) {
    // The product in the receipt decides whether a report belongs to the running purchase. Order-2
    // is for stone_60 while stone_10 is being bought, so it is sent without ending the run;
    // order-3 matches and ends it.
    constexpr auto SMALL = R"({"productId":"stone_10"})", BIG = R"({"productId":"stone_60"})";
    EXPECT_FALSE(resume());
    report(BIG, "order-1");
    EXPECT_TRUE(hasSent("order-1 "));
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Restored});

    // Also while something else is being bought, which it doesn't end.
    Jni::script("reply purchaseProduct");
    StoreManager::getInstance()->request("stone_10");
    report(BIG, "order-2");
    EXPECT_TRUE(hasSent("order-1 order-2 "));
    EXPECT_EQ(ends.size(), 1u);
    report(SMALL, "order-3");
    EXPECT_TRUE(hasSent("order-1 order-2 order-3 "));
    EXPECT_EQ(ends.back(), StoreManager::Purchased);
}

TEST_F(StoreManagerTest, AStoreThatNeverAnswersHoldsNothingBack) {
    Jni::script("reply checkUnfinishedPurchase");
    StoreManager* const store = StoreManager::getInstance();
    std::string told;
    store->resume([&](bool unsent) { told += unsent ? "unsent " : "nothing "; });
    // The wait is ten seconds. After 9 the second call starts it anew and replaces the first
    // callback, so 9 more are not enough and the one after that is.
    Engine::getInstance()->frame(9);
    // Who asks again gives it as much time again.
    store->resume([&](bool unsent) { told += unsent ? "again unsent " : "again nothing "; });
    Engine::getInstance()->frame(9);
    EXPECT_EQ(told, "");
    Engine::getInstance()->frame(1);
    EXPECT_EQ(told, "again nothing ");
    report("data", "order-1");
    EXPECT_TRUE(hasSent("order-1 "));
    // It may answer later, and tell of the purchase once more.
    Jni::script("call finishedQueryInventory");
    report("data", "order-1");
    // The repeated report is consumed a second time but not sent again, and the late end of the
    // query calls nobody back.
    EXPECT_TRUE(runUntil([] { return kit::asked("java consumeProduct") == 2; }));
    EXPECT_EQ(told, "again nothing ");
    EXPECT_EQ(sent, "order-1 ");
}

TEST_F(StoreManagerTest, WhatIsBoughtWhileTheStoreIsSilentIsSentOnceAndByItsBuyer) {
    Jni::script("reply checkUnfinishedPurchase");
    Jni::script("reply purchaseProduct");
    StoreManager* const store = StoreManager::getInstance();
    const auto sendAll = [store](bool unsent) {
        if (unsent) store->sendReceiptAll();
    };
    store->resume(sendAll);
    store->request("stone_10");
    code = SILENT;
    report("data 1", "order-1");
    ASSERT_TRUE(hasSent("order-1 "));
    // The wait for the store runs out while order-1 is still with the server. Sending everything
    // at this point must not send it twice.
    Engine::getInstance()->frame(10);
    EXPECT_EQ(sent, "order-1 ");
    EXPECT_TRUE(answerLater());
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Purchased});

    store->resume(sendAll);
    // Signing out during the wait leaves order-2 without a buyer, so it must not be sent.
    store->signIn(0);
    Engine::getInstance()->frame(10);
    report("data 2", "order-2");
    // Gives the receipt time to be saved and the game time to hear of it, since a wrong sending
    // would show only after that.
    turn();
    parameter::localsave::waitForWriter();
    turn();
    EXPECT_EQ(sent, "order-1 ");
}

TEST_F(StoreManagerTest, APurchaseIsNotToldByTheAnswerToAnotherOne) {
    Jni::script("reply purchaseProduct");
    StoreManager* const store = StoreManager::getInstance();
    code = SILENT;
    store->request("stone_10");
    report("data 1", "order-1");
    ASSERT_TRUE(hasSent("order-1 "));
    // A new request ends the one before with Nothing. The late answer to order-1 then returns
    // false and adds no end, because it would otherwise pass for the new purchase.
    store->request("stone_10");
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Nothing});
    EXPECT_FALSE(answerLater());
    EXPECT_EQ(ends.size(), 1u);
    report("data 2", "order-2");
    ASSERT_TRUE(hasSent("order-1 order-2 "));
    // By now this is the answer to order-2, as sending it replaced the one kept for order-1.
    EXPECT_TRUE(answerLater());
    EXPECT_EQ(ends.back(), StoreManager::Purchased);
}

TEST_F(StoreManagerTest, GivesTheStoreItsKey) {
    StoreManager::publicKey = "MIIB";
    // Here Java asks the game, and the journal notes the answer that native code gave.
    Jni::script("call getStorePublicKey");
    Jni::settle();
    EXPECT_EQ(kit::asked("native getStorePublicKey = MIIB"), 1);
}

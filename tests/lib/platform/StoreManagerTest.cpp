#include "lib/platform/StoreManager.h"

#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Scene.h"
#include "lib/Events.h"
#include "tests/TestServer.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;

namespace {

constexpr int SETTLED_ALREADY = 3105, BUSY = 3108;

class StoreManagerTest : public PlatformTest {
protected:
    void SetUp() override {
        PlatformTest::SetUp();
        parameter::localsave::setPassword("save");
        FileUtils::removeFile(FileUtils::writablePath() + "StoreManager::LocalData");
        StoreManager::destroyInstance();
        StoreManager::verifyReceipt = [this](const auto& data, auto onSuccess, auto onFailure) {
            sent += data.transactionId + " ";
            EXPECT_EQ(data.signature, "signature of " + data.receipt);
            code == 0 ? onSuccess() : onFailure(code);
        };
        StoreManager::showError = [this](const std::string& title, const std::string& text) { popup = title + ": " + text; };
        _listener = CustomListener::create(event::PURCHASE_ENDED,
                                           [this](Event* event) { ends.push_back(*static_cast<int*>(event->data)); });
        Engine::getInstance()->dispatcher()->add(_listener);
        Engine::getInstance()->replace(Scene::create());
        turn();
    }
    void TearDown() override {
        Engine::getInstance()->dispatcher()->remove(_listener);
        StoreManager::verifyReceipt = nullptr;
        StoreManager::showError = nullptr;
    }

    // Buys and waits for the end.
    void buy(const std::string& order) {
        Jni::script("reply purchaseProduct");
        StoreManager::getInstance()->request("stone_10");
        Jni::script("call finishedPurchase|" + order + " data|signature of " + order + " data|" + order);
        Jni::settle();
        const size_t before = ends.size();
        EXPECT_TRUE(runUntil([&] { return ends.size() > before; }));
    }

    // As the next start of the game does it.
    bool resume() {
        parameter::localsave::waitForWriter();
        StoreManager::destroyInstance();
        int waiting = -1;
        StoreManager::getInstance()->resume([&](bool unsent) { waiting = unsent; });
        turn();
        EXPECT_GE(waiting, 0);
        return waiting > 0;
    }

    std::string sent, popup;
    int code = 0;
    std::vector<int> ends;

private:
    RefPtr<CustomListener> _listener;
};

}  // namespace

TEST_F(StoreManagerTest, APurchaseIsKeptThenConsumedThenSent) {
    Jni::script("reply purchaseProduct finishedPurchase|data 1|signature of data 1|order-1");
    StoreManager::getInstance()->request("stone_10");
    turn();
    parameter::localsave::waitForWriter();
    EXPECT_EQ(kit::asked("java consumeProduct"), 0) << "not before the game has heard that the receipt is on disk";
    EXPECT_TRUE(runUntil([&] { return !ends.empty(); }));
    EXPECT_EQ(kit::asked("java consumeProduct|data 1|signature of data 1"), 1);
    EXPECT_EQ(sent, "order-1 ");
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Purchased});
    EXPECT_TRUE(StoreManager::getInstance()->isExistTransaction("order-1"));
    EXPECT_FALSE(resume());
}

TEST_F(StoreManagerTest, AReceiptThatCannotBeKeptIsNotConsumed) {
    ASSERT_TRUE(FileUtils::createDirectory(FileUtils::writablePath() + "StoreManager::LocalData/in the way"));
    buy("order-1");
    EXPECT_EQ(kit::asked("java consumeProduct"), 0);
    EXPECT_EQ(sent, "order-1 ");
    FileUtils::removeDirectory(FileUtils::writablePath() + "StoreManager::LocalData");
}

TEST_F(StoreManagerTest, SendsUnsettledReceiptsAtTheNextStart) {
    code = BUSY;
    buy("order-1");
    EXPECT_EQ(popup, "구입에러: 리시트 서버 송신에 실패했습니다.\n앱을 재기동해 주세요");
    code = SETTLED_ALREADY;
    buy("order-2");
    code = BUSY;
    buy("order-3");
    EXPECT_EQ(ends, std::vector<int>(3, StoreManager::Error));

    sent = popup = "";
    ends.clear();
    code = 0;
    Jni::script("reply checkUnfinishedPurchase finishedPurchase|old|signature of old|order-4");
    EXPECT_TRUE(resume());
    EXPECT_EQ(sent, "");
    StoreManager::getInstance()->sendReceiptAll();
    EXPECT_EQ(sent, "order-1 order-3 order-4 ");
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Nothing});
    EXPECT_TRUE(runUntil([] { return kit::asked("java consumeProduct|old|") == 1; }));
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
    Jni::script("reply checkUnfinishedPurchase errorCallback|");
    EXPECT_TRUE(resume());
    StoreManager::getInstance()->sendReceiptAll();
    EXPECT_EQ(sent, "order-1 order-1 ");
    EXPECT_EQ(ends, (std::vector<int>{StoreManager::Error, StoreManager::Nothing}));
    EXPECT_FALSE(resume());
}

TEST_F(StoreManagerTest, ARunEndsOnceWhateverTheStoreAnswers) {
    StoreManager* const store = StoreManager::getInstance();
    store->request("stone_10");
    turn();
    EXPECT_EQ(ends, std::vector<int>{StoreManager::Nothing});
    EXPECT_FALSE(FileUtils::fileExists(FileUtils::writablePath() + "StoreManager::LocalData"));

    Jni::script("reply purchaseProduct errorCallback|");
    store->request("stone_10");
    turn();
    EXPECT_EQ(popup, "");
    Jni::script("call errorCallback|카드 오류");
    turn();
    EXPECT_EQ(popup, "구입에러: 카드 오류");
    EXPECT_EQ(ends, (std::vector<int>{StoreManager::Nothing, StoreManager::Error}));
}

TEST_F(StoreManagerTest, GivesTheStoreItsKey) {
    StoreManager::publicKey = "MIIB";
    Jni::script("call getStorePublicKey");
    Jni::settle();
    EXPECT_EQ(kit::asked("native getStorePublicKey = MIIB"), 1);
}

#include "app/AppData.h"

#include <gtest/gtest.h>

#include "app/api/DauRequest.h"
#include "app/parameter/master/Goods.h"
#include "app/parameter/user/Data.h"
#include "lib/UnixTime.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;

namespace {

class AppDataTest : public PlatformTest {
protected:
    void TearDown() override { AppData::destroyInstance(); }
    static AppData& restart() {
        AppData::destroyInstance();
        AppData::getInstance()->init();
        return *AppData::getInstance();
    }
};

}  // namespace

TEST_F(AppDataTest, TheDeviceKeepsItsNameWhenTheStorageIsLost) {
    restart().setDeviceID("device");
    AppData::getUserKVS()->reset();
    EXPECT_EQ(restart().getDeviceID(), "device");
    EXPECT_EQ(AppData::getUserKVS()->getStringForKey("DEVECE_ID", ""), "device");
}

TEST_F(AppDataTest, AdvertisedGoodsAreMerged) {
    AppData& appData = restart();
    UnixTime::getInstance()->initWithUnixTime(1000);
    const auto goods = [](int id, int priority, int seconds) {
        return VariantMap{{"gi", id}, {"di", priority}, {"rtuu", seconds}};
    };
    appData.setAppealGoodsParams({goods(1, 5, 10), goods(2, 1, 10), VariantMap{{"gt", 2}, {"gi", 9}}});
    appData.setAppealGoodsParams({goods(3, 3, 10), goods(1, 0, 99)});
    const auto& list = appData.getAppealGoodsList();
    ASSERT_EQ(list.size(), 3u);
    EXPECT_EQ(list[0]->goodsId, 1);
    EXPECT_EQ(list[0]->remainingTermEnd, 1010);
    EXPECT_EQ(list[1]->goodsId, 3);
    EXPECT_EQ(list[2]->goodsId, 2);
    EXPECT_EQ(appData.getSpecialGoods()->goodsId, 9);
}

TEST_F(AppDataTest, AReportOfTheDaySurvivesOddDeviceNames) {
    Jni::script("answer getAdvertisingId ab-12");
    parameter::user::Data::getInstance()->auth.userId = 5;
    EXPECT_EQ(DauRequest::getJSONParams(2, "my \"phone\""), R"({"aid":"ab-12","uid":5,"did":"my \"phone\"","os":2})");
}

#include "app/parameter/EnergyHelper.h"
#include "engine/host/Jni.h"
#include "engine/kit/Kit.h"
#include "lib/platform/Notification.h"
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

using master::BoosterType;

// Boosters of two hours, and an event from the next hour to the one after it.
class BoosterTest : public PlayerTest {
protected:
    static constexpr int64_t HOUR = 3600;

    void SetUp() override {
        PlayerTest::SetUp();
        build(R"({
            "mItem": [{"itemId": 1, "purposeType": 14, "effectValue": 2}, {"itemId": 2, "purposeType": 12, "effectValue": 2},
                      {"itemId": 1050001}, {"itemId": 1010001, "name": "기력"}],
            "mBoosterEvent": [{"boosterType": 1, "startDatetime": 1600003600, "endDatetime": 1600007200}],
            "mConfig": [{"configType": 105, "configValue": "5"}, {"configType": 107, "configValue": "300"},
                        {"configType": 108, "configValue": "1000"}]
        })");
    }
    static const master::Item* item(int id) { return rules().findItemById(id); }
    static void goTo(int64_t time) { UnixTime::getInstance()->initWithUnixTime(time); }
};

TEST_F(BoosterTest, AnEventProlongsTheBoosterOfItsType) {
    player().boost(item(1));
    player().boost(item(2));
    const Booster* booster = player().findBooster(BoosterType::STRENGTH_BALL);
    EXPECT_EQ(booster->endDatetime, NOW + 3 * HOUR);
    EXPECT_EQ(player().findBooster(BoosterType::COIN)->endDatetime, NOW + 2 * HOUR);
    EXPECT_EQ(Booster::getTargetItem(booster->boosterType)->itemId, master::Item::STRENGTH_BALL_ID);

    for (const auto& [time, left] : {std::pair{NOW + HOUR / 2, HOUR * 3 / 2},
                                     {NOW + HOUR * 3 / 2, HOUR},
                                     {NOW + 2 * HOUR, HOUR},
                                     {NOW + 3 * HOUR, int64_t(0)}}) {
        goTo(time);
        EXPECT_EQ(booster->getFixedBoostTime(), left) << time - NOW;
    }

    goTo(NOW + HOUR * 3 / 2);
    player().boost(item(1));
    EXPECT_EQ(booster->endDatetime, NOW + 4 * HOUR) << "begun in the event";
    player().addBooster(2, BoosterType::STRENGTH_BALL, 0, 5);
    EXPECT_EQ(booster->endDatetime, 5);
    EXPECT_EQ(booster->item, item(1));
    player().removeBooster(BoosterType::STRENGTH_BALL);
    EXPECT_FALSE(player().findBooster(master::Item::PurposeType::STRENGTH_BALL_BOOSTER));
    EXPECT_TRUE(player().findBooster(master::Item::PurposeType::COIN_BOOSTER));
}

TEST_F(BoosterTest, EnergyComesBackWithTime) {
    UserState& state = player().state;
    state.maxFirstEnergy = 100;
    for (const auto& [stored, left, current] :
         {std::tuple{0, 1000, 96}, {0, 900, 97}, {0, 0, 100}, {120, 0, 120}, {120, 1000, 120}, {0, 1000000, 0}}) {
        state.firstEnergy = stored;
        state.firstEnergyMaxRecoveryDatetime = NOW + left;
        EXPECT_EQ(EnergyHelper::getCurrentFirstEnegry(), current) << stored << " " << left;
    }
    state.secondEnergyMaxRecoveryDatetime = NOW + 1001;
    EXPECT_EQ(EnergyHelper::getCurrentSecondEnegry(), 3);
}

TEST_F(BoosterTest, TheDeviceTellsOnceWhenTheEnergyIsFull) {
    ASSERT_TRUE(Jni::startVm());
    ASSERT_TRUE(Jni::script("reset"));
    kit::clearLog();
    const VariantMap waiting = map(R"({"fe": 1, "mfe": 20, "femrd": 9000000000})");
    player().setUserState(waiting, true);
    player().setUserState(waiting, true);
    EXPECT_EQ(kit::asked("addSchedule|기력을 전부 회복했습니다.|"), 1);
    kit::clearLog();
    player().setUserState(map(R"({"fe": 20})"), true);
    EXPECT_EQ(kit::asked("cancelSchedule|4|1"), 1);
    player().setUserState(waiting, true);
    EXPECT_EQ(kit::asked("addSchedule"), 1);

    // Switched off and on again, which cancels it.
    for (const bool isOn : {false, true}) {
        Notification::enabled(isOn);
        EnergyHelper::setFirstEnergyLocalNotification();
    }
    EXPECT_EQ(kit::asked("addSchedule"), 2);
}

}  // namespace talvek::parameter::user

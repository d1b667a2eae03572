#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

// A championship that is announced, played and over; its rewards wait a while longer.
class EventManagerTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        build(R"({
            "mEvent": [{"eventId": 1, "eventType": 6, "publishStartDatetime": 1600000010, "eventStartDatetime": 1600000020,
                        "eventEndDatetime": 1600000030, "publishEndDatetime": 1600000040},
                       {"eventId": 2, "eventType": 4, "eventStartDatetime": 1600000000, "eventEndDatetime": 1600000030}],
            "mThemeEvent": [{"eventId": 2}]
        })");
    }
    static EventManager& events() { return *EventManager::getInstance(); }
};

TEST_F(EventManagerTest, KnowsWhenTheChampionshipRuns) {
    events().championshipInfo = std::make_unique<ChampionshipInfo>();
    for (const auto& [time, isHeld, isOpen, isFight] : {std::tuple{5, false, false, false},
                                                        {10, false, true, false},
                                                        {15, true, true, false},
                                                        {20, true, true, true},
                                                        {30, true, true, true},
                                                        {35, true, false, false},
                                                        {41, false, false, false}}) {
        UnixTime::getInstance()->initWithUnixTime(NOW + time);
        EXPECT_EQ(bool(events().getActiveChampionship()), isHeld) << time;
        EXPECT_EQ(events().isChampionshipPeriod(), isOpen) << time;
        EXPECT_EQ(events().isChampionshipBattlePeriod(), isFight) << time;
    }
}

TEST_F(EventManagerTest, ForgetsAThemeEventThatIsOver) {
    EXPECT_TRUE(events().isAlreadyReadThemeEventNovel());
    auto info = std::make_unique<ThemeEventInfo>();
    info->themeEvent = rules().findThemeEventByEventId(2);
    events().setActiveThemeEventInfo(std::move(info));
    EXPECT_FALSE(events().isAlreadyReadThemeEventNovel());
    UnixTime::getInstance()->initWithUnixTime(NOW + 31);
    EXPECT_FALSE(events().getActiveThemeEvent());
    EXPECT_FALSE(events().themeEventInfo);
}

TEST_F(EventManagerTest, DecksHoldOnlyThePlayersCharacters) {
    events().setChampionshipAttackDeck({{{5}, {}}});
    events().championshipInfo = std::make_unique<ChampionshipInfo>();
    player().addBattleCharacter(std::make_unique<BattleCharacter>());
    BattleCharacter* character = player().battleCharacters.back().get();
    character->userBattleCharacterId = 5;
    events().setChampionshipAttackDeck({{{5, 0, 9}, {}}});
    EXPECT_EQ(events().championshipInfo->attackDecks[0], std::vector<BattleCharacter*>{character});
}

}  // namespace talvek::parameter::user

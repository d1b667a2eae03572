/*
 * Checks what AppData keeps in memory, what it stores, and how it treats input from the server and
 * the player. Most tests go through restart(), which replaces the AppData instance but leaves the
 * stored values and the player's data alone. Tests that save decks or add fighters therefore clear
 * both themselves at the end.
 */
#include "app/AppData.h"

#include <gtest/gtest.h>

#include "app/api/DauRequest.h"
#include "app/api/Screens.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Goods.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/Data.h"
#include "lib/UnixTime.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;

namespace {

class AppDataTest : public PlatformTest {
protected:
    // Plays a new launch of the app. Pointers to fighters stay good across it, because the player
    // owns them and not AppData.
    static AppData& restart() {
        AppData::destroyInstance();
        appData().init();
        return appData();
    }
};

}  // namespace

TEST_F(AppDataTest, TheDeviceKeepsItsNameWhenTheStorageIsLost) {
    restart().setDeviceID("device");
    AppData::getUserKVS()->reset();
    EXPECT_EQ(restart().getDeviceID(), "device");
    // The launch has also written the name back into the emptied store, not just into memory.
    EXPECT_EQ(AppData::getUserKVS()->getStringForKey("DEVECE_ID", ""), "device");
}

// Their leaders point into the tables.
TEST_F(AppDataTest, RecommendedPlayersAreAskedForAgainAfterADownload) {
    restart();
    UnixTime::getInstance()->initWithUnixTime(100000);
    appData().setRecommendFollowUserList(std::vector<parameter::user::FollowUser>(1));
    appData().updateRecommendApiCallTime();
    ASSERT_FALSE(appData().canCallRecommendApi());
    // The clock still stands at 100000, so only the reset, and no passing of time, can allow the
    // next call.
    appData().reset();
    EXPECT_TRUE(appData().getRecommendFollowUserList().empty());
    EXPECT_TRUE(appData().canCallRecommendApi());
}

TEST_F(AppDataTest, AdvertisedGoodsAreMerged) {
    restart();
    UnixTime::getInstance()->initWithUnixTime(1000);
    const auto goods = [](int id, int priority, int seconds) {
        return VariantMap{{"gi", id}, {"di", priority}, {"pt", 3}, {"rtuu", seconds}};
    };
    // The entry with "gt" 2 goes to the special goods and not into the list. In the next call
    // goods 1 comes again with priority 0 and 99 seconds, but the first entry stays: priority 5,
    // ending at 1000 + 10 = 1010. Goods 5 follows an entry without "pt" and is dropped. Sorted by
    // falling priority 5, 3, 1, the list reads 1, 3, 2.
    appData().setAppealGoodsParams({goods(1, 5, 10), goods(2, 1, 10), VariantMap{{"gt", 2}, {"gi", 9}}});
    appData().setAppealGoodsParams({goods(3, 3, 10), goods(1, 0, 99)});
    // The list ends at an entry without a price type.
    appData().setAppealGoodsParams({VariantMap{{"gi", 4}}, goods(5, 0, 10)});
    const auto& list = appData().getAppealGoodsList();
    ASSERT_EQ(list.size(), 3u);
    EXPECT_EQ(list[0]->goodsId, 1);
    EXPECT_EQ(list[0]->remainingTermEnd, 1010);
    EXPECT_EQ(list[1]->goodsId, 3);
    EXPECT_EQ(list[2]->goodsId, 2);
    EXPECT_EQ(appData().getSpecialGoods()->goodsId, 9);
}

TEST_F(AppDataTest, AReportOfTheDaySurvivesOddDeviceNames) {
    Jni::script("answer getAdvertisingId ab-12");
    player().auth.userId = 5;
    // In this raw string the backslashes are part of the expected text: quotes in a device name
    // must be escaped, or the JSON would break.
    EXPECT_EQ(DauRequest::getJSONParams(2, "my \"phone\""), R"({"aid":"ab-12","uid":5,"did":"my \"phone\"","os":2})");
}

TEST_F(AppDataTest, ANameIsTakenWithoutItsBlanksOrThePlayerLearnsWhyNot) {
    restart();
    std::string told;
    // The handler writes to a local string, so it has to be removed before the test returns.
    api::screens.show = [&told](const api::Notice& notice) { told = notice.text; };
    // Blanks include the tab and the wide ideographic space. The limit of eight counts characters,
    // not bytes: eight Hangul syllables pass although they take 24 bytes in UTF-8.
    const struct {
        const char *name, *taken, *reason;
    } cases[] = {
        {" 벨\t모　라 ", "벨모라", ""},      {"여덟글자이름이다", "여덟글자이름이다", ""},
        {"아홉글자의이름이다", "", "8글자"}, {" \t　", "", "입력"},
        {"벨😀", "", "사용할 수 없는"},
    };
    for (const auto& c : cases) {
        told.clear();
        EXPECT_EQ(appData().validateUserName(c.name), c.taken) << c.name;
        EXPECT_EQ(told.empty(), !*c.reason) << c.name;
        // An empty reason is found in any text, so this check only bites for refused names.
        EXPECT_NE(told.find(c.reason), std::string::npos) << told;
    }
    api::screens = {};
}

TEST_F(AppDataTest, ArenaDecksAreKeptAndTheFirstEmptyOneDefends) {
    auto character = std::make_unique<parameter::user::BattleCharacter>();
    character->userBattleCharacterId = 7;
    // Kept because the unique_ptr is empty once the player has taken the fighter over.
    auto* const fighter = character.get();
    player().addBattleCharacter(std::move(character));

    restart().setPvpDeck({nullptr, fighter, nullptr, nullptr}, 0);
    appData().savePvpDeckList();
    restart();
    ASSERT_EQ(appData().loadPvpDeckList().size(), 5u);
    EXPECT_EQ(appData().loadPvpDeckList()[0][1], fighter);
    // Deck 0 holds a fighter, so deck 1 is the first empty one.
    EXPECT_EQ(appData().getPvpDefenseDeckIndex(), 1);
    AppData::getUserKVS()->reset();
    parameter::user::Data::destroyInstance();
}

// A new device has no saved decks, only what the download told.
TEST_F(AppDataTest, TheDefenceFromTheServerOutlivesChangesOfTheFightersList) {
    const auto addFighter = [](int64_t id) {
        auto character = std::make_unique<parameter::user::BattleCharacter>();
        character->userBattleCharacterId = id;
        player().addBattleCharacter(std::move(character));
        return player().findBattleCharacterById(id);
    };
    AppData::Deck defence = {addFighter(7), nullptr, addFighter(8), nullptr};
    // The first round starts with no saved decks, the second with those the first has saved.
    for (int launch = 0; launch < 2; ++launch) {
        restart();
        appData().setPvpDefenseDeck(defence);
        appData().setDirtyBattleCharacterList(false);
        appData().reset();
        EXPECT_EQ(appData().getPvpDefenseDeck(), defence);
        // Saved with another page, it is no second deck at the next launch.
        appData().setPvpDeck({defence[0]}, 1);
        appData().savePvpDeckList();
        EXPECT_EQ(appData().getPvpDefenseDeckIndex(), 0);
    }
    player().removeBattleCharacterById(8);
    // Removing a fighter empties his slot and moves nobody up, so fighter 7 stays in slot 0.
    defence[2] = nullptr;
    EXPECT_EQ(appData().getPvpDefenseDeck(), defence);
    AppData::getUserKVS()->reset();
    parameter::user::Data::destroyInstance();
}

// Each step runs on a fresh AppData, so the count has to come from storage. One installation isn't
// enough to skip the tutorial, two are.
TEST_F(AppDataTest, AnInstallationIsCountedAcrossReinstallations) {
    restart().resetInstallCount();
    restart().incrementInstallCount();
    EXPECT_FALSE(restart().canSkipTutorial());
    restart().incrementInstallCount();
    EXPECT_TRUE(restart().canSkipTutorial());
}

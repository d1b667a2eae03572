/*
 * Fills the player, AppData, the chat, the gifts, the tutorial and the key-value store with traces
 * of one account, calls clearUserData() once, and checks that none is left. Each trace set up in
 * the first half has its row in the table of the second half. New data of an account needs both:
 * without the first, its row would pass even if nothing were cleared.
 */
#include "app/parameter/user/Forgetting.h"

#include <gtest/gtest.h>

#include "app/AppData.h"
#include "app/api/chat/ApiChat.h"
#include "app/parameter/CharacterTalkData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Goods.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parts/chat/Chat.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/UnixTime.h"
#include "tests/engine/Stage.h"
#include "tests/lib/platform/PlatformTest.h"

using namespace talvek;
using parameter::localsave::likedComments;
using parameter::user::GiftManager;
using scene::TutorialManager;

namespace {

struct ForgettingTest : PlatformTest {
    Stage stage;
};

}  // namespace

TEST_F(ForgettingTest, NothingOfTheOldAccountIsLeftForTheNextOne) {
    UnixTime::getInstance()->initWithUnixTime(1000);
    api::ApiChat& chat = *parts::Chat::getInstance()->getClient();

    parameter::user::Account::s_credentialKey = "a key for the tests";
    player().setAuthId(5, "uuid", "signature");
    player().name = "old";
    player().setGuildId(7);
    player().addBlock(9);
    player().addFollowUser({});
    likedComments().add(4, 100101);
    // Saved as well as added, so that the storage has something to forget too.
    likedComments().save();
    auto fighter = std::make_unique<parameter::user::BattleCharacter>();
    fighter->userBattleCharacterId = 3;
    // The deck takes a plain pointer, so this must come before the move below, which empties the
    // unique_ptr. The fighter itself stays at the same address under his new owner. Place 2 is the
    // one the table looks at later.
    appData().setPvpDefenseDeck({fighter.get()}, 2);
    player().addBattleCharacter(std::move(fighter));
    appData().savePvpDeckList();
    // Not 0, because 0 is what the table takes for cleared; the same goes for the other places and
    // counts.
    appData().setPvpAttackDeckIndex(4);
    appData().setAttackTargetPriority(1, {2});
    appData().setProduceStartCountToday(1, 3);
    // One entry for the list and one for the special goods, which are kept apart and need clearing
    // apart.
    appData().setAppealGoodsParams({VariantMap{{"gi", 1}, {"di", 1}, {"pt", 3}, {"rtuu", 99}}, VariantMap{{"gt", 2}, {"gi", 9}}});
    appData().getHomePopups().emplace_back(VariantMap{{"homePopupId", 1}});
    appData().setChatChannel(6, {"a"});
    // Leads back to the test's own machine, so no chat server is reached. It has to be set before
    // the channel is changed.
    api::ApiChat::s_url = "ws://127.0.0.1:1/%s/";
    chat._channelGroups = {"a"};
    chat.changeChannel(6);
    auto gift = std::make_shared<parameter::user::Gift>();
    gift->userGiftId = 8;
    GiftManager::getInstance()->addGift(gift);
    // Runs after the gift was added, so that gift 8 counts as seen. After the clearing it must be
    // new again.
    GiftManager::getInstance()->readAll();
    TutorialManager::getInstance()->_pvpBattleTutorialState = TutorialManager::PVP_ENDED;
    player().setLoginBonus({});
    AppData::getUserKVS()->setIntegerForKey("any setting", 1);

    appData().clearUserData();
    // All rows are worked out here, after the clearing, and true means that something is left. The
    // notice of full energy is the odd one: it is left if its cancelling was never asked for.
    const std::pair<const char*, bool> left[] = {
        {"credentials", player().readAuthId()},
        {"name", !player().name.empty()},
        {"guild", player().getGuildId() != 0},
        {"blocked players", player().isBlock(9)},
        {"followed players", !player().followUsers.empty()},
        {"liked comments", likedComments().exist(4, 100101)},
        {"arena decks", appData().loadPvpDeckList()[2][0] != nullptr},
        {"place of the defence", appData().getPvpDefenseDeckIndex() != 0},
        {"place of the attack", appData().getPvpAttackDeckIndex() != 0},
        {"order of attack", !appData().getAttackTargetPriority(1).empty()},
        {"runs of the day", appData().getProduceStartCountToday(1) != 0},
        {"advertised goods", !appData().getAppealGoodsList().empty()},
        {"special goods", appData().getSpecialGoods() != nullptr},
        {"announcements", !appData().getHomePopups().empty()},
        {"chat's channel", appData().getChatChannel() != 0},
        {"chat's connection", chat.isConnecting()},
        {"gifts", !GiftManager::getInstance()->gifts.empty()},
        {"gifts' badge", GiftManager::getInstance()->giftCount != 0},
        {"seen gifts", !GiftManager::getInstance()->isNew(8)},
        {"login bonus", player().loginBonus != nullptr},
        {"notice of full energy", kit::asked("cancelSchedule|4|1") == 0},
        {"lessons", TutorialManager::getInstance()->_pvpBattleTutorialState != TutorialManager::PVP_UNKNOWN},
        {"settings", AppData::getUserKVS()->getIntegerForKey("any setting", 0) != 0},
    };
    // EXPECT instead of ASSERT, so one run names everything that is left.
    for (const auto& [what, isLeft] : left) EXPECT_FALSE(isLeft) << what;
}

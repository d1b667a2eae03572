#include "app/parameter/user/Forgetting.h"

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/api/chat/ApiChat.h"
#include "app/parameter/CharacterTalkData.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/produce/ProduceBooking.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/shop/ShopHelper.h"
#include "app/scene/home/HomeStartup.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/LocalStorage.h"
#include "lib/platform/StoreManager.h"

namespace talvek::parameter {

void user::forgetAccount() {
    // Who he is.
    player().setAuthId(0, "", "");
    player().name.clear();
    player().birthday = 0;
    // A payment that the store reports from now on waits for whoever signs in next.
    StoreManager::getInstance()->signIn(0);
    // His place in the chat, whose server knows him by his id.
    parts::Chat::getInstance()->getClient()->leave();
    parts::Chat::getInstance()->clearTag(parts::Chat::ChatTag::WORLD);
    // His guild with its board, and whom he follows or has blocked.
    player().clearGuildData();
    static_cast<Follows&>(player()) = {};
    // The comments that he liked.
    localsave::likedComments().forget();
    // What waits for him.
    GiftManager::getInstance()->reset();
    GiftManager::getInstance()->giftCount = 0;
    // His decks, what he chose last, and what he was offered.
    appData().forgetPlayer();
    // The run that he left off, and how far the tutorial had come.
    Produce::getInstance()->deleteFromSaveData();
    ProduceLocalSave::clearLocalSaveDeckFile();
    scene::TutorialManager::getInstance()->reset();
    // The notices that the system is to show him, and the login bonus that he hasn't seen yet.
    parts::addSpecialSetSchedule("", 0, 0);
    player().state = {};
    EnergyHelper::setFirstEnergyLocalNotification();
    player().loginBonus.reset();
    // The tables and all settings that the device keeps for him.
    api::DataDownload::clearCachedDB();
    LocalStorage::getInstance()->reset();
}

void user::forgetGuildBoard() { parts::Chat::getInstance()->clearTag(ChatTag::GUILD); }

void user::releaseRecords() {
    EventManager::getInstance()->themeEventInfo.reset();
    EventManager::getInstance()->championshipInfo.reset();
    Pvp::destroyInstance();
    appData().reset();
}

void user::compareWithServer(const VariantMap& answer) {
    // What is on offer comes with the next answers.
    appData().forgetOffers();
    // An account may have moved to this device before its tutorial had given it a character.
    auto* const tutorial = scene::TutorialManager::getInstance();
    if (tutorial->isTutorialFinished() && player().produceCharacters.empty()) tutorial->reset();
    // The answer to a run's end was lost, or the run stayed behind on another device. The tutorial goes on by itself.
    const bool hasRunEnded =
        (answer.has("run") && ProduceBooking::dropEndedRun(answer.at("run").asMap())) || answer.at("isRunLeftBehind").asBool();
    if (hasRunEnded && tutorial->isTutorialFinished())
        AppData::getUserKVS()->setBoolForKey(scene::HomeStartup::KEY_RUN_ENDED, true);
    // Another device may have spent the energy, or another account.
    EnergyHelper::setFirstEnergyLocalNotification();
    // What the quests' map has told.
    QuestHelper::compareToldAreas();
}

}  // namespace talvek::parameter

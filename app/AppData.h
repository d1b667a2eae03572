#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "app/parameter/user/HomeRecords.h"
#include "engine/base/Variant.h"
#include "engine/file/UserDefaults.h"
#include "lib/LocalStorage.h"
#include "lib/Singleton.h"

namespace talvek {

namespace parameter::master {
class Goods;
}
namespace parameter::user {
class ProduceCharacter;
}

// What the game keeps between screens and between launches beside the master data and the player's data.
class AppData {
public:
    // What every request tells the server.
    struct CommonApiResponse {
        int32_t masterDataVersion = 0;
        int64_t resourceVersion = 0;
        // From the latest answer.
        std::string requestToken;
    };

    static AppData* getInstance();
    static void destroyInstance();
    // Once, at launch.
    void init();

    // --- Stores: the app's settings, and what is kept for the player.

    static UserDefaults* getKVS() { return UserDefaults::getInstance(); }
    static LocalStorage* getUserKVS() { return LocalStorage::getInstance(); }

    // --- The device. The server names it once, and the name outlives a reinstallation.

    const std::string& getDeviceID() const { return _deviceId; }
    void setDeviceID(const std::string& deviceId);
    bool canSkipTutorial() const { return _tutorialSkippable; }
    void applySkipTutorial() { _tutorialSkippable = true; }

    // --- From the server's answers. Token and chat channels: any thread.

    CommonApiResponse getCommonApiResponse() const;
    void setMasterDataVersion(int version);
    void setResourceVersion(long long version);
    void setRequestToken(std::string token);
    // The channel to join first, and the chat servers' names.
    void setChatChannel(int channel, std::vector<std::string>&& list);
    int getChatChannel() const;
    std::vector<std::string> getChatChannelList() const;
    // The title screen's layout; empty for the usual one.
    void setTitleCcbiPath(const std::string& path) const;
    std::string getTitleCcbiPath() const;
    // Runs started today, by produce id.
    int getProduceStartCountToday(int produceId) const;
    void setProduceStartCountToday(int produceId, int count) { _produceStartCountToday[produceId] = count; }

    // Other players' characters for the next run, as the server last listed them.
    std::vector<std::shared_ptr<parameter::user::ProduceCharacter>> produceSupporters;

    // Forgets the account on this device.
    void clearUserData();
    // The next look into the gift box asks the server.
    void resetGiftDate();

    // Tells the service that counts players that this one plays today. Without its address nothing is sent.
    void requestDAU() const;
    static std::string s_dauUrl;

    // --- Goods that the home screen advertises, the most important one last.

    // Adds those that are not there yet. A special one goes its own way.
    void setAppealGoodsParams(const std::vector<VariantValue>& values);
    const std::vector<std::unique_ptr<parameter::master::Goods>>& getAppealGoodsList() const { return _appealGoodsList; }
    void setSpecialGoodsParam(const VariantMap& map);
    const std::shared_ptr<parameter::master::Goods>& getSpecialGoods() const { return _specialGoods; }

    // Announcements that the player hasn't seen, the next one first.
    void setHomePopup(const std::vector<VariantValue>& values);
    std::vector<parameter::user::HomePopup>& getHomePopups() { return _homePopups; }

private:
    friend class Singleton<AppData>;
    AppData();
    ~AppData();

    mutable std::mutex _mutex;
    CommonApiResponse _commonApiResponse;
    int _chatChannel = 0;
    std::vector<std::string> _chatChannelList;

    std::string _deviceId;
    bool _tutorialSkippable = false;
    std::map<int, int> _produceStartCountToday;
    std::vector<std::unique_ptr<parameter::master::Goods>> _appealGoodsList;
    std::shared_ptr<parameter::master::Goods> _specialGoods;
    std::vector<parameter::user::HomePopup> _homePopups;
};

}  // namespace talvek

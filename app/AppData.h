#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/appdata/AssetUpdates.h"
#include "app/appdata/PlayerChoices.h"
#include "app/appdata/Promotions.h"
#include "app/appdata/PvpDecks.h"
#include "engine/base/ByteBuffer.h"
#include "engine/file/UserDefaults.h"
#include "engine/scene/SceneNode.h"
#include "lib/LocalStorage.h"
#include "lib/Singleton.h"

namespace talvek {

// What the game keeps between screens and between launches beside the master data and the player's data. Each base class
// is a family of it.
class AppData : public appdata::AssetUpdates,
                public appdata::PlayerChoices,
                public appdata::Promotions,
                public appdata::PvpDecks {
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
    // From the second installation on, or when the server allows it.
    bool canSkipTutorial() const { return _tutorialSkippable || _installCount > 1; }
    void applySkipTutorial() { _tutorialSkippable = true; }
    int getInstallCount() const { return _installCount; }
    void incrementInstallCount() { setInstallCount(_installCount + 1); }
    void resetInstallCount() { setInstallCount(0); }
    // Of the launch before; empty at the first one.
    const std::string& getLastAppVersion() const { return _lastAppVersion; }
    void applyLastAppVersion();

    // --- The player's settings.

    int getFPS() const { return _fps; }
    void setFPS(int fps);
    // Smaller 3D pictures, for weak devices.
    bool isEconomyGraphics() const { return _economyGraphics; }
    void setEconomyGraphics(bool isEconomy);
    // The leaders of the two kinds.
    enum TitleCallGroup { PRODUCE_LEADER, BATTLE_LEADER };
    int getTitleCallReserver(TitleCallGroup group) const { return _titleCallReserver[group]; }
    void setTitleCallReserver(TitleCallGroup group, int characterId);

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

    // Forgets the account on this device.
    void clearUserData();
    // The share of this class and its families in that.
    void forgetPlayer();
    // The next look into the gift box asks the server.
    void resetGiftDate();

    // Tells the service that counts players that this one plays today. Without its address nothing is sent.
    void requestDAU() const;
    static std::string s_dauUrl;

    // The name without blanks. An empty one can't be taken, and the player has been told why.
    std::string validateUserName(const std::string& name) const;
    // Called with each answer, by a home at rest, and where a count of the day forbids something. The first call of a day ends
    // what was counted the day before, such as the clears of quests, and the next home brings all data anew.
    void checkLastHomeDate();

    // --- Layouts that are kept in memory, by their paths.

    using File = std::shared_ptr<ByteBuffer>;
    void addFileDataCache(const std::string& path) { getFileDataCache(path, true); }
    // Null when it is not there.
    File getFileDataCache(const std::string& path, bool loadIfMissing);
    void removeFileDataCache(const std::string& path) { _fileDataCache.erase(path); }
    void clearFileDataCache() { _fileDataCache.clear(); }

    // --- Between screens.

    // The gacha's stage, which is slow to load. The first one stays.
    void cacheGachaBgModel(SceneNode* model);
    // The home page chooses its fighters anew.
    void setDirtyBattleCharacterList(bool isDirty) { _dirtyBattleCharacterList = isDirty; }
    bool isDirtyBattleCharacterList() const { return _dirtyBattleCharacterList; }
    // Before the rules and the player's data go: forgets what points into them.
    void reset();
    int _missionBadgeCount = 0;
    int _boostQuestClearableCount = 0;
    // The home screen loads the sounds anew.
    bool _systemSePackageDirty = false;

private:
    friend class Singleton<AppData>;
    AppData();
    ~AppData();
    void setInstallCount(int count);
    void applyFPS() const;

    mutable std::mutex _mutex;
    CommonApiResponse _commonApiResponse;
    int _chatChannel = 0;
    std::vector<std::string> _chatChannelList;

    std::string _deviceId;
    bool _tutorialSkippable = false;
    int _installCount = 0;
    std::string _lastAppVersion;
    int _fps;
    bool _economyGraphics;
    int _titleCallReserver[2];
    std::unordered_map<std::string, File> _fileDataCache;
    RefPtr<SceneNode> _gachaBgModel;
    bool _dirtyBattleCharacterList = false;
};

inline AppData& appData() { return *AppData::getInstance(); }

}  // namespace talvek

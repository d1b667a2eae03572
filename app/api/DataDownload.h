#pragma once

#include <condition_variable>
#include <mutex>
#include <string>
#include <vector>

#include "lib/Api/ApiHttp.h"

namespace talvek::MsgPack {
struct Entry;
}

namespace talvek::api {

// Brings the rules and the player's data, and fills both stores. The rules' tables stay on the device, so that the server
// sends only those that changed. All the work is done on a thread of its own: until a callback comes, nobody may read the
// stores or send another request.
class DataDownload : public ApiHttp {
public:
    static DataDownload* create() { return make<DataDownload>(); }
    DataDownload();

    void request();

    // The server has perhaps changed the player, and the answer that told so is lost for good. The home looks here before it
    // opens; a download that ends well settles it. Engine thread.
    static bool s_isDue;

    // No room on the device for a table of this size: the download waits for `retryWriteFile`. Called a second later by
    // itself at first.
    std::function<void(const std::string& table, uint64_t size)> _onStorageError;
    void retryWriteFile();

    // Whether the stores are being filled just now; `event::DATA_BUILT` follows.
    static bool isBuilding();

    // Removes the tables from the device; the next download brings all of them. Any thread.
    static void clearCachedDB();
    // For test scenes: the rules without a server, as far as they are on the device, and the usual sounds.
    static void loadCachedDB();

    // Of the tables on the device.
    static std::string s_passPhrase;

private:
    struct Result;
    using Table = MsgPack::Entry;

    // On the thread.
    Result read(std::vector<uint8_t>&& body);
    bool build(const std::vector<Table>& master, const std::vector<Table>& user);
    void store(const Table& table);
    void notifyStorageError(const Table& table, uint64_t size);

    void finish(Result& result);
    void fail(VariantValue& response, int code);

    std::mutex _mutex;
    std::condition_variable _condition;
    int _retryCount = 0;
};

}  // namespace talvek::api

// The bulk download of 200,000 rows: the most memory that it takes, beside the size of what the server sends, and how long
// the engine's thread waits for it. At first all tables come from the server, then all are on the device. Run from the
// project's root.

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "app/api/DataDownload.h"
#include "bench/AnswerServer.h"
#include "bench/GrownTables.h"
#include "bench/Memory.h"
#include "engine/file/FileUtils.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Cipher.h"

using namespace talvek;
using parameter::master::grownTables;

namespace {

// Has the 16 bytes that AES-128 needs for a key and for an initial vector, and serves as both. The
// client is given the same in main(), or it couldn't read the answers.
constexpr auto CIPHER_KEY = "0123456789012345";

// What every player has.
constexpr auto PLAYER = R"({
    "iUserBattleCharacterSkill": [], "iUserBattleCharacterEventBonus": [], "iUserComic": [],
    "iUser": [{"registerDatetime": 1}],
    "iUserStatus": [{"level": 1, "totalExp": 0, "leaderProduceCharacterId": 0, "leaderUserBattleCharacterId": 0,
        "totalProduceCompleteCount": 0, "maxFollowCount": 0, "firstEnergy": 0, "maxFirstEnergy": 0,
        "firstEnergyMaxRecoveryDatetime": 0, "secondEnergy": 0, "secondEnergyMaxRecoveryDatetime": 0}],
    "iUserMoney": [{"paidGem": 0, "staffGem": 0, "bonusGem": 0, "freeGem": 0, "coin": 0, "friendPoint": 0, "gvgPoint": 0,
        "pvpPoint": 0, "trainerPoint": 0, "totalPurchaseAmount": 0, "monthlyTotalPurchaseAmount": 0}]
})";

// Packs first and enciphers after, so the client has to decipher before it unpacks. The bytes are
// copied into the string, since the buffers end with this function.
std::string encipher(VariantValue response) {
    const ByteBuffer plain = Json::buildMsgPackData(response);
    const auto* const key = reinterpret_cast<const uint8_t*>(CIPHER_KEY);
    const ByteBuffer body = Cipher::encipher({Cipher::AES_128_CBC, true, "", key, key, plain.bytes(), plain.size()});
    return {reinterpret_cast<const char*>(body.bytes()), body.size()};
}

// In the server's process. The first download brings all tables, all else brings none.
AnswerServer::Answers prepare() {
    // Static, because the function returned below captures nothing and hands out references to
    // them long after this one has ended.
    static std::string all, none;
    VariantMap tables;
    for (const auto& [name, rows] : grownTables()) tables[name] = rows;
    const VariantMap common{{"status", 200}, {"mmdv", 1}, {"user", Json::valueFromStr(PLAYER)}};
    VariantMap full = common, empty = common;
    full["master"] = std::move(tables);
    empty["master"] = VariantMap();
    all = encipher(std::move(full));
    none = encipher(std::move(empty));
    return [](const std::string& path) -> const std::string& {
        static int count = 0;
        // The path is compared first, so only downloads are counted and the sign-in doesn't use up
        // the full answer.
        return path == "data/download/" && count++ == 0 ? all : none;
    };
}

// What comes before the download, so that it finds the usual things in place.
void signIn() {
    bool isFinished = false;
    ApiHttp* const request = ApiHttp::create();
    request->_onSuccess = [&](const std::string&, VariantValue&) { isFinished = true; };
    // The callback writes to a local variable by reference. That holds because the loop below
    // doesn't leave before it has been called.
    request->request("user/auth/", VariantMap());
    while (!isFinished) Engine::getInstance()->frame(0);
}

// Runs one download to its end and prints its figures. Memory is given as growth over the state
// just before the request.
void download(const char* title) {
    // Must come before the request, so that the peak read at the end is that of this download and
    // not of an earlier one.
    forgetPeak();
    const double before = memoryOf(getpid(), "VmRSS");
    bool isFinished = false;
    auto* const request = api::DataDownload::create();
    request->_onSuccess = [&](const std::string&, VariantValue&) { isFinished = true; };
    request->_onFailure = [](const std::string&, VariantValue&, int code) { std::printf("failed: %d\n", code), _exit(1); };
    size_t size = 0;
    // Wraps the handler that is already there. The old one is copied into the capture before the
    // member is overwritten, and is called after the size is noted, while the body is still whole.
    request->_rawResponseHandler = [&size, handle = request->_rawResponseHandler](HttpResponse* response) {
        size = response->body.size();
        handle(response);
    };
    const auto start = std::chrono::steady_clock::now();
    const auto seconds = [](auto since) {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - since).count();
    };
    request->request();
    // The request itself also runs on this thread, so it counts as the first turn.
    double longest = seconds(start);
    while (!isFinished) {
        const auto turn = std::chrono::steady_clock::now();
        Engine::getInstance()->frame(0);
        // Taken before the sleep, so a turn is only the time spent in the frame. The total in
        // seconds does include the sleeps.
        longest = std::max(longest, seconds(turn));
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    std::printf("%-16s %5.1f MB: %5.2f s, %5.1f MB more memory at most, %5.1f MB at the end, longest turn %.2f ms\n", title,
                double(size) / (1 << 20), seconds(start), memoryOf(getpid(), "VmHWM") - before,
                memoryOf(getpid(), "VmRSS") - before, longest * 1000);
}

}  // namespace

int main() {
    const AnswerServer server(prepare);
    // An array and not a pointer to a literal, because mkdtemp() writes the name it has chosen
    // over the X's.
    char folder[] = "/tmp/talvek-bench-XXXXXX";
    if (!mkdtemp(folder)) return 1;
    // The new folder is empty, so the first download finds nothing stored on the device.
    FileUtils::setRoots(".", folder);
    Api& api = *Api::getInstance();
    // Address, key and format have to be set before the sign-in, which is the first request to use
    // them.
    api.setHttpURL(server.url());
    api._cipherKey = api._cipherIV = CIPHER_KEY;
    api._useMsgPackHttp = true;
    signIn();
    // The order matters: the server gives the tables only once, and the second download relies on
    // what the first has left in the folder.
    download("from the server");
    download("from the device");
    // Done by hand before _exit, which runs no destructors and flushes no streams.
    std::filesystem::remove_all(folder);
    std::fflush(nullptr);
    _exit(0);
}

/*
 * Downloads the game's tables, joins them with those kept on the device, fills the stores and
 * saves the new tables packed and enciphered. The stored version is set before the request; the
 * answer's body is then read on a worker, and its result goes back to the engine thread, where
 * finish() or fail() ends the request. The version file vouches for the tables: it is written
 * after them and their list, and removed before a damaged table is. The player's own tables go to
 * the store but not to a file.
 */
#include "app/api/DataDownload.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <thread>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Work.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Api/Api.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Cipher.h"
#include "lib/Events.h"
#include "lib/FastFileIO.h"
#include "lib/FileUtil.h"
#include "lib/StringUtil.h"
#include "lib/cc/json/Json.h"
#include "lib/msgpack/Entries.h"

namespace talvek::api {

// Carries the worker's outcome to the engine thread. The code is STATUS_OK, the server's own
// status, or CODE_NO_RESPONSE for an answer that can't be used.
struct DataDownload::Result {
    int code;
    // All but the tables.
    VariantValue response;
};

namespace {

constexpr auto TABLE_FOLDER = "Caches/db/";
constexpr auto VERSION_FILE = "Caches/FD65KHF5jVrf64D4kj9uRqrVqqS6EHAx";
// The names of the tables' files, in lines.
constexpr auto LIST_FILE = "Caches/FD65KHF5jVrf64D4kj9uRqrVqqS6EHAx.list";
constexpr float RETRY_DELAY = 1;
constexpr int STATUS_OK = 200;

using parameter::master::Data;

std::string tableFolder() { return FileUtils::writablePath() + TABLE_FOLDER; }
// Hex makes a valid file name of whatever a table is called and can be turned back: "ab" becomes
// "6162".
std::string tablePath(const std::string& name) { return tableFolder() + StringUtil::encodeHexString(name); }
std::string versionPath() { return FileUtils::writablePath() + VERSION_FILE; }
std::string listPath() { return FileUtils::writablePath() + LIST_FILE; }

// Only a view, so the buffer has to outlive it.
std::string_view textOf(const ByteBuffer& data) { return {reinterpret_cast<const char*>(data.bytes()), data.size()}; }
VariantValue unpack(const MsgPack::Entry& entry) { return Json::valueFromMsgPack(entry.packed.data(), entry.packed.size()); }

// Whether the device still has all tables that it once stored. False without their list.
bool hasAllTables() {
    if (!FileUtils::fileExists(listPath())) return false;
    const std::vector<std::string> names = StringUtil::split(FileUtils::readText(listPath()), '\n');
    // The list holds the hex names already, so they are put behind the folder as they are.
    return std::all_of(names.begin(), names.end(),
                       [](const std::string& name) { return FileUtils::fileExists(tableFolder() + name); });
}

// 0, for which the server sends all tables, unless those on the device are whole.
int32_t readVersion() {
    const ByteBuffer file =
        FileUtils::fileExists(versionPath()) && hasAllTables() ? FastFileIO::read(versionPath()) : ByteBuffer();
    int32_t version = 0;
    // A file of another size counts as version 0. The bytes are in the device's own order, just as
    // read() wrote them.
    if (file.size() == sizeof version) std::memcpy(&version, file.bytes(), sizeof version);
    return version;
}

// Null if the file is damaged.
ByteBuffer readTable(const std::string& path) {
    // Undoes store() in reverse: first decipher, then inflate. The rows are parsed merely as a
    // test and thrown away.
    const ByteBuffer plain = Cipher::decipher(FastFileIO::read(path), DataDownload::s_passPhrase);
    ByteBuffer table = FileUtil::inflate(plain.bytes(), plain.size());
    std::vector<MsgPack::Entry> rows;
    return MsgPack::readEntries(textOf(table), rows) ? std::move(table) : ByteBuffer();
}

// Adds the tables on the device that are not there yet, packed. A damaged one is removed, and the result is false.
bool addCachedTables(Data::Tables& tables) {
    bool isWhole = true;
    std::error_code error;
    // With the error code, a folder that can't be opened gives an empty loop instead of an
    // exception.
    for (const auto& file : std::filesystem::directory_iterator(tableFolder(), error)) {
        const std::string name = StringUtil::decodeHexString(file.path().filename());
        // A name that doesn't encode back to the same path is no table's file. A table that is
        // already in the map came with the download and wins over the older one on the device.
        if (!file.is_regular_file(error) || tablePath(name) != file.path() || tables.count(name) > 0) continue;
        const ByteBuffer table = readTable(file.path());
        if (table.isNull()) {
            // First, so that the server sends it again even if the game is killed here.
            FileUtils::removeFile(versionPath());
            FileUtils::removeFile(file.path());
            isWhole = false;
        }
        tables[name] = std::string(textOf(table));
    }
    return isWhole;
}

constexpr int POPUP_WITH_CLOSE = 1, POPUP_WITH_RETRY = 3;

// Engine thread.
int buildCount = 0;

}  // namespace

bool DataDownload::s_isDue = false;
std::string DataDownload::s_passPhrase;

DataDownload::DataDownload() {
    // Whatever this hook does must lead to retryWriteFile(), because the writing thread sleeps
    // until then. The reference keeps the request alive while the timer runs.
    _onStorageError = [this](const std::string&, uint64_t) {
        const auto again = [kept = RefPtr<DataDownload>(this)](float) { kept->retryWriteFile(); };
        Engine::getInstance()->scheduler()->scheduleOnce(again, static_cast<void*>(this), "retry", RETRY_DELAY);
    };
    _rawResponseHandler = [this](HttpResponse* response) {
        ASSERTED(response->header.find("application/x-msgpack") != std::string::npos);
        // Raised before the worker starts and lowered on the engine thread, so isBuilding() has no
        // gap and needs no lock.
        ++buildCount;
        // The worker's reference keeps the request alive during the build and then moves on to the
        // engine thread. The body is moved too, which spares a copy of the whole download.
        runOnWorker([self = RefPtr<DataDownload>(this), body = std::move(response->body)]() mutable {
            const auto result = std::make_shared<Result>(self->read(std::move(body)));
            runOnEngineThread([self = std::move(self), result] {
                // Lowered before finish(), so the hooks called there already see this build as
                // over. The event follows after a failure as well.
                --buildCount;
                self->finish(*result);
                Engine::getInstance()->dispatcher()->dispatchAlways(event::DATA_BUILT);
            });
        });
    };
}

void DataDownload::request() {
    // Set before the request, so that it is made with the version of the tables on the device.
    appData().setMasterDataVersion(readVersion());
    // The server takes back a start whose answer never came.
    ApiHttp::request("data/download/", VariantMap{{"hasRun", thisRun::localSave().hasSaveDataFile()}});
}

bool DataDownload::isBuilding() { return buildCount > 0; }

void DataDownload::clearCachedDB() {
    // First, so that the server sends all tables even if some stay.
    FileUtils::removeFile(versionPath());
    FileUtils::removeDirectory(tableFolder());
}

void DataDownload::loadCachedDB() {
    Data::Tables tables;
    addCachedTables(tables);
    rulesToBuild().build(std::move(tables));
    Audio::getInstance()->loadSEPackage("sound/se/system-se.acb");
}

// --- The download's thread.

DataDownload::Result DataDownload::read(std::vector<uint8_t>&& body) {
    const ByteBuffer plain = cipher(body.data(), body.size(), false);
    // Gives the memory back at once, which clear() would not do, so the enciphered body doesn't
    // lie beside the plain one during the build.
    std::vector<uint8_t>().swap(body);
    std::vector<MsgPack::Entry> branches;
    if (!MsgPack::readEntries(textOf(plain), branches)) return {CODE_NO_RESPONSE, {}};

    VariantMap response;
    std::vector<Table> master, user;
    bool isWhole = true;
    // The tables of "master" and "user" stay packed for build(); the other branches become the
    // response that finish() reads.
    for (const MsgPack::Entry& branch : branches) {
        if (branch.name == "master")
            isWhole = isWhole && MsgPack::readEntries(branch.packed, master);
        else if (branch.name == "user")
            isWhole = isWhole && MsgPack::readEntries(branch.packed, user);
        else
            response[std::string(branch.name)] = unpack(branch);
    }
    // An answer without a status counts as a success.
    const int status = response.has("status") ? response.at("status").asInt() : STATUS_OK;
    // Checked before the tables, so a refusal keeps the server's code and nothing has been stored
    // yet.
    if (status != STATUS_OK) return {status, std::move(response)};
    if (!isWhole || !build(master, user)) return {CODE_NO_RESPONSE, std::move(response)};

    const int32_t version = response.at("mmdv").asInt();
    // Comes after build() has written the tables and the list. If the game is killed earlier, the
    // new version is not on record and the next download doesn't start from it.
    FastFileIO::write(versionPath(), &version, sizeof version);
    return {STATUS_OK, std::move(response)};
}

bool DataDownload::build(const std::vector<Table>& master, const std::vector<Table>& user) {
    Data::Tables tables;
    // If the server sends A and B and the device has B and C, A and B are the server's and C is
    // added from its file. The text is copied, as the writer below still reads the packed
    // originals.
    for (const Table& table : master) tables[std::string(table.name)] = std::string(table.packed);
    // What changed on the server since the lost version comes only with a whole download.
    if (!addCachedTables(tables) || !ASSERTED(!tables.empty())) return FileUtils::removeFile(versionPath()), false;
    std::string list;
    // Made before the map is moved away, and from the joined tables, so it names the older files
    // too.
    for (const auto& [name, rows] : tables) list += StringUtil::encodeHexString(name) + '\n';

    // The device keeps them while the store is filled.
    std::thread writer([&] {
        for (const Table& table : master) store(table);
    });
    rulesToBuild().build(std::move(tables));
    parameter::user::Data::Tables own;
    for (const Table& table : user) own[std::string(table.name)] = unpack(table);
    // Kept rather than returned at once: the thread must be joined first, since destroying a
    // running std::thread ends the program.
    const bool isComplete = player().build(std::move(own));
    writer.join();
    // Written after the join, when the new tables' files are there. If the player's data is
    // incomplete, read() leaves out the version.
    FastFileIO::write(listPath(), list.data(), list.size());
    return isComplete;
}

void DataDownload::store(const Table& table) {
    // Deflated first, because enciphered data hardly shrinks.
    const ByteBuffer data = Cipher::encipher(FileUtil::deflate(table.packed.data(), table.packed.size()), s_passPhrase);
    const std::string path = tablePath(std::string(table.name));
    while (!FastFileIO::write(path, data.bytes(), data.size())) notifyStorageError(table, data.size());
}

void DataDownload::notifyStorageError(const Table& table, uint64_t size) {
    // Held from before the hook is posted until the wait lets go of it. retryWriteFile() needs the
    // same mutex, so it can't raise the count before this thread is waiting, and no wake-up is
    // lost.
    std::unique_lock lock(_mutex);
    runOnEngineThread(
        [self = RefPtr<DataDownload>(this), name = std::string(table.name), size] { call(self->_onStorageError, name, size); });
    // Waits for a changed count, not just a signal: if it was 2, a chance wake-up at 2 sleeps on
    // and 3 lets store() write again.
    _condition.wait(lock, [this, count = _retryCount] { return _retryCount != count; });
}

void DataDownload::retryWriteFile() {
    {
        const std::lock_guard lock(_mutex);
        ++_retryCount;
    }
    _condition.notify_all();
}

// --- Engine thread.

void DataDownload::finish(Result& result) {
    const VariantMap& response = result.response.asMap();
    // Taken before the code is looked at, so that a refused answer's token is kept and a retry
    // from fail() can use it.
    if (response.has("t")) appData().setRequestToken(response.at("t").asString());
    if (result.code != STATUS_OK) return fail(result.response, result.code);

    // Cleared on success only; after a failure the download is still due.
    s_isDue = false;
    appData().setMasterDataVersion(response.at("mmdv").asInt());
    appData().setChatChannel(response.at("defaultChannel").asInt(),
                             StringUtil::split(response.at("channelGroup").asString(), ','));
    call(_onSuccess, "", result.response);
}

void DataDownload::fail(VariantValue& response, int code) {
    // The tables on the device were damaged: now all of them are asked for.
    const bool wasDamaged = code == CODE_NO_RESPONSE && appData().getCommonApiResponse().masterDataVersion != 0;
    // A version file that is gone sets damage apart from a lost connection, which leaves the file
    // in place. Sent with 120, a damaged table leads to a second request with 0; if that fails
    // too, the version is already 0 and the failure goes on to the base class, so this can't loop.
    if (wasDamaged && readVersion() == 0) {
        appData().setMasterDataVersion(0);
        return retry();
    }
    // After a refusal the owner asks again; if the popup did too, two downloads would fill the stores at once.
    if (response.kind() == VariantValue::Map && response.asMap().at("errorPopupType").asInt() == POPUP_WITH_RETRY)
        response.mutableMap()["errorPopupType"] = POPUP_WITH_CLOSE;
    ApiHttp::fail(response, code);
}

}  // namespace talvek::api

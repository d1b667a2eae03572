/*
 * Keeps the index of the cached assets in an SQLite database: the version, an MD5 for each path
 * and the list of sub packages. `init` opens it, and starts an empty one in place of a damaged
 * file. Without a connection, reads give nothing and changes do nothing. Asset rows gather in a
 * transaction that `replaceAsset` opens and `flush` commits. The connection has no lock of its
 * own, so callers must not use it from two threads at once.
 */
#include "lib/AssetBundle/Database.h"

#include <sqlite3.h>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"

namespace talvek {

namespace {

// The journal makes a change outlive the process without waiting for the disk.
constexpr auto PREPARE_TABLES =
    "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
    "CREATE TABLE IF NOT EXISTS \"version\" (id integer not null primary key, timestamp text not null); "
    "CREATE TABLE IF NOT EXISTS \"assets\" (path text not null primary key, md5 text not null); "
    "CREATE TABLE IF NOT EXISTS \"sub\" (path text not null primary key);";

constexpr std::chrono::milliseconds LONGEST_WAIT(250);

std::string textOf(sqlite3_stmt* row, int column) {
    // The text is asked for before its length, so the length counts UTF-8 bytes. The pointer lasts
    // only until the next step, hence the copy.
    const auto* const text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return text ? std::string(text, size_t(sqlite3_column_bytes(row, column))) : std::string();
}

}  // namespace

bool AssetBundle::Database::init(const std::string& path) {
    close();
    if (!FileUtils::createDirectory(path.substr(0, path.rfind('/')))) return false;
    if (open(path)) return true;
    // Read before `close`, which drops the connection that holds the error.
    const int status = sqlite3_errcode(_connection);
    const bool isDamaged = status == SQLITE_CORRUPT || status == SQLITE_NOTADB;
    close();
    if (isDamaged) {
        logLine("cannot read the index of the assets; a new one begins");
        // The journal goes with its database, or it could be taken for the new file's own.
        for (const char* end : {"", "-wal", "-shm", "-journal"}) FileUtils::removeFile(path + end);
    }
    // What connections share beside the journal takes room, even to read. One that is alone does without it.
    if (open(path, isDamaged ? "" : "PRAGMA locking_mode = EXCLUSIVE")) return true;
    close();
    return false;
}

bool AssetBundle::Database::open(const std::string& path, const char* mode) {
    constexpr int FLAGS = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    const auto prepare = [this](const char* sql, sqlite3_stmt*& statement) {
        return sqlite3_prepare_v3(_connection, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) == SQLITE_OK;
    };
    // Stops at the first failure and leaves the connection as it is, so that `init` can ask it for
    // the error. `mode` comes before the journal is set up, which its locking setting needs.
    return sqlite3_open_v2(path.c_str(), &_connection, FLAGS, nullptr) == SQLITE_OK &&
           sqlite3_exec(_connection, mode, nullptr, nullptr, nullptr) == SQLITE_OK &&
           sqlite3_exec(_connection, PREPARE_TABLES, nullptr, nullptr, nullptr) == SQLITE_OK &&
           prepare("REPLACE INTO assets (path, md5) VALUES (?,?)", _replaceStatement) &&
           prepare("DELETE FROM assets WHERE path=?", _deleteStatement);
}

void AssetBundle::Database::close() {
    flush();
    // Statements go first, since `sqlite3_close` refuses while they exist. These calls accept
    // null, so closing twice does no harm.
    sqlite3_finalize(_replaceStatement);
    sqlite3_finalize(_deleteStatement);
    sqlite3_close(_connection);
    _replaceStatement = _deleteStatement = nullptr;
    _connection = nullptr;
}

template <class Row>
void AssetBundle::Database::forEachRow(const char* sql, Row row) {
    sqlite3_stmt* statement = nullptr;
    // A failed prepare leaves `statement` null, and the loop then sees no row.
    if (_connection) sqlite3_prepare_v2(_connection, sql, -1, &statement, nullptr);
    while (statement && sqlite3_step(statement) == SQLITE_ROW) row(statement);
    sqlite3_finalize(statement);
}

void AssetBundle::Database::change(sqlite3_stmt* statement, const std::string& first, const std::string& second) {
    if (!statement) return;
    // With `SQLITE_STATIC` SQLite does not copy the text, so both strings must last until the step
    // is done.
    sqlite3_bind_text64(statement, 1, first.data(), first.size(), SQLITE_STATIC, SQLITE_UTF8);
    // Out of range for a statement with one value, which does no harm.
    sqlite3_bind_text64(statement, 2, second.data(), second.size(), SQLITE_STATIC, SQLITE_UTF8);
    sqlite3_step(statement);
    sqlite3_reset(statement);
}

std::string AssetBundle::Database::getVersion() {
    std::string version;
    forEachRow("SELECT timestamp FROM version WHERE id=0", [&](sqlite3_stmt* row) { version = textOf(row, 0); });
    return version;
}

void AssetBundle::Database::setVersion(const std::string& version) {
    sqlite3_stmt* statement = nullptr;
    if (!_connection) return;
    // The fixed id 0 keeps the table at one row, replaced each time.
    sqlite3_prepare_v2(_connection, "REPLACE INTO version (id, timestamp) VALUES (0,?)", -1, &statement, nullptr);
    change(statement, version);
    sqlite3_finalize(statement);
}

std::set<std::string> AssetBundle::Database::getSubPackages() {
    std::set<std::string> paths;
    forEachRow("SELECT path FROM sub", [&](sqlite3_stmt* row) { paths.insert(textOf(row, 0)); });
    return paths;
}

void AssetBundle::Database::setSubPackages(const std::vector<std::string>& paths) {
    if (!_connection) return;
    // One transaction, so a process that ends halfway leaves the old list whole. None may be open
    // already, as SQLite does not nest `BEGIN`.
    sqlite3_exec(_connection, "BEGIN; DELETE FROM sub", nullptr, nullptr, nullptr);
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(_connection, "REPLACE INTO sub (path) VALUES (?)", -1, &statement, nullptr);
    for (const std::string& path : paths) change(statement, path);
    sqlite3_finalize(statement);
    sqlite3_exec(_connection, "COMMIT", nullptr, nullptr, nullptr);
}

std::unordered_map<std::string, std::string> AssetBundle::Database::getAssets() {
    std::unordered_map<std::string, std::string> assets;
    forEachRow("SELECT path, md5 FROM assets", [&](sqlite3_stmt* row) { assets.emplace(textOf(row, 0), textOf(row, 1)); });
    return assets;
}

void AssetBundle::Database::replaceAsset(const std::string& path, const std::string& md5) {
    if (!_connection) return;
    // Autocommit is off while a transaction is open, so this begins one only if none is.
    if (sqlite3_get_autocommit(_connection)) {
        sqlite3_exec(_connection, "BEGIN", nullptr, nullptr, nullptr);
        _firstChange = std::chrono::steady_clock::now();
    }
    change(_replaceStatement, path, md5);
    // With changes at 0, 100 and 260 ms, the first begins a transaction and the third commits all
    // three, 260 being over 250. The time is looked at only when a change comes, so the last ones
    // wait for `flush`.
    if (std::chrono::steady_clock::now() - _firstChange > LONGEST_WAIT) flush();
}

void AssetBundle::Database::flush() {
    if (_connection && !sqlite3_get_autocommit(_connection)) sqlite3_exec(_connection, "COMMIT", nullptr, nullptr, nullptr);
}

void AssetBundle::Database::deleteAsset(const std::string& path) { change(_deleteStatement, path); }

}  // namespace talvek

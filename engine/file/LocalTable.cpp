#include "engine/file/LocalTable.h"

#include <sqlite3.h>

#include <cstdio>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"

namespace engine {

namespace {

// Another process or table may have the same file open.
constexpr int LONGEST_WAIT_MS = 1000;

// The journal makes a change outlive the process without waiting for the disk.
constexpr auto PREPARE_TABLE =
    "pragma journal_mode = wal; pragma synchronous = normal;"
    "create table if not exists data (key text primary key, value text not null)";

bool isDamage(int status) { return (status & 0xFF) == SQLITE_CORRUPT || (status & 0xFF) == SQLITE_NOTADB; }

void bind(sqlite3_stmt* statement, int index, const std::string& text) {
    sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}

}  // namespace

LocalTable::LocalTable() = default;

LocalTable::~LocalTable() { disconnect(); }

bool LocalTable::open(const std::string& path) {
    const std::lock_guard lock(_mutex);
    disconnect();
    const std::string name = path.substr(path.find_last_of("/\\") + 1);
    const std::string folder = FileUtils::writablePath();
    if (name.empty() || !FileUtils::createDirectory(folder)) return false;
    _path = folder + name;
    int status = connect();
    if (isDamage(status)) {
        putAside();
        status = connect();
    }
    if (status != SQLITE_OK) {
        logLine("cannot open table %s: %s", name.c_str(), sqlite3_errstr(status));
        disconnect();
    }
    return _database;
}

void LocalTable::close() {
    const std::lock_guard lock(_mutex);
    disconnect();
}

bool LocalTable::set(const std::string& key, const std::string& value) {
    return run([&] {
        bind(_set, 1, key);
        bind(_set, 2, value);
        const int status = sqlite3_step(_set);
        sqlite3_reset(_set);
        return status;
    });
}

bool LocalTable::get(const std::string& key, std::string& out) {
    bool found = false;
    run([&] {
        bind(_get, 1, key);
        const int status = sqlite3_step(_get);
        found = status == SQLITE_ROW;
        if (found) {
            const auto* const text = reinterpret_cast<const char*>(sqlite3_column_text(_get, 0));
            out.assign(text ? text : "", size_t(sqlite3_column_bytes(_get, 0)));
        }
        sqlite3_reset(_get);
        return status;
    });
    return found;
}

bool LocalTable::remove(const std::string& key) {
    return run([&] {
        sqlite3_stmt* statement = nullptr;
        int status = sqlite3_prepare_v2(_database, "delete from data where key = ?", -1, &statement, nullptr);
        if (status == SQLITE_OK) {
            bind(statement, 1, key);
            status = sqlite3_step(statement);
        }
        sqlite3_finalize(statement);
        return status;
    });
}

bool LocalTable::clear() {
    return run([&] { return sqlite3_exec(_database, "delete from data", nullptr, nullptr, nullptr); });
}

// Does the work, which gives SQLite's status. Damage may show as late as here: then the work is done again on a new table.
template <class Work>
bool LocalTable::run(Work work) {
    const std::lock_guard lock(_mutex);
    if (!_database) return false;
    int status = work();
    if (isDamage(status)) {
        putAside();
        status = connect();
        if (status == SQLITE_OK)
            status = work();
        else
            disconnect();
    }
    return status == SQLITE_OK || status == SQLITE_DONE || status == SQLITE_ROW;
}

int LocalTable::connect() {
    int status =
        sqlite3_open_v2(_path.c_str(), &_database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
    if (status != SQLITE_OK) return status;
    sqlite3_busy_timeout(_database, LONGEST_WAIT_MS);
    status = sqlite3_exec(_database, PREPARE_TABLE, nullptr, nullptr, nullptr);
    if (status != SQLITE_OK) return status;
    const auto prepare = [&](const char* text, sqlite3_stmt*& statement) {
        return sqlite3_prepare_v3(_database, text, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
    };
    status = prepare("select value from data where key = ?", _get);
    return status == SQLITE_OK ? prepare("insert or replace into data values (?, ?)", _set) : status;
}

void LocalTable::disconnect() {
    sqlite3_finalize(_get);
    sqlite3_finalize(_set);
    sqlite3_close(_database);
    _get = _set = nullptr;
    _database = nullptr;
}

// Renames the damaged file, journal and all, so that a new one can begin.
void LocalTable::putAside() {
    disconnect();
    logLine("table %s is damaged; a new one begins", _path.c_str());
    for (const char* end : {"", "-wal"}) std::rename((_path + end).c_str(), (_path + ".damaged" + end).c_str());
    std::remove((_path + "-shm").c_str());
}

}  // namespace engine

#include "engine/file/LocalTable.h"

#include <sqlite3.h>

#include <cstdio>
#include <filesystem>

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
    forget();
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
        // Only one that has still to begin is opened later: what waits must not replace what another holds unread. On some
        // phones there is no room even for its empty file.
        std::error_code missing;
        const bool isEmpty = std::filesystem::file_size(_path, missing) == 0 || missing;
        if (status != SQLITE_FULL && !isEmpty) _path.clear();
    }
    return _database;
}

void LocalTable::close() {
    const std::lock_guard lock(_mutex);
    forget();
}

bool LocalTable::set(const std::string& key, const std::string& value) { return change(key, value); }

bool LocalTable::get(const std::string& key, std::string& out) {
    const std::lock_guard lock(_mutex);
    const auto waiting = _waiting.find(key);
    if (waiting != _waiting.end()) {
        if (waiting->second) out = *waiting->second;
        return waiting->second.has_value();
    }
    if (_clears) return false;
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

bool LocalTable::remove(const std::string& key) { return change(key, std::nullopt); }

bool LocalTable::clear() {
    const std::lock_guard lock(_mutex);
    _waiting.clear();
    _clears = true;
    return write();
}

bool LocalTable::change(const std::string& key, std::optional<std::string> value) {
    const std::lock_guard lock(_mutex);
    _waiting[key] = std::move(value);
    return write();
}

// All that waits, until one change fails.
bool LocalTable::write() {
    // There was no room for it at first.
    if (!_database && !_path.empty() && connect() != SQLITE_OK) disconnect();
    return run([this] {
        int status = _clears ? sqlite3_exec(_database, "delete from data", nullptr, nullptr, nullptr) : SQLITE_OK;
        if (status != SQLITE_OK) return status;
        _clears = false;
        while (!_waiting.empty()) {
            const auto& [key, value] = *_waiting.begin();
            sqlite3_stmt* const statement = value ? _set : _remove;
            bind(statement, 1, key);
            if (value) bind(statement, 2, *value);
            status = sqlite3_step(statement);
            sqlite3_reset(statement);
            if (status != SQLITE_DONE) return status;
            _waiting.erase(_waiting.begin());
        }
        return status;
    });
}

// Does the work, which gives SQLite's status. Damage may show as late as here: then the work is done again on a new table.
template <class Work>
bool LocalTable::run(Work work) {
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

// What connections share beside the journal takes room, even to read. One that is alone does without it.
int LocalTable::connect(bool alone) {
    int status =
        sqlite3_open_v2(_path.c_str(), &_database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
    if (status != SQLITE_OK) return status;
    sqlite3_busy_timeout(_database, LONGEST_WAIT_MS);
    const auto execute = [&](const char* text) { return sqlite3_exec(_database, text, nullptr, nullptr, nullptr); };
    if (alone) execute("pragma locking_mode = exclusive");
    status = execute(PREPARE_TABLE);
    if (status == SQLITE_IOERR && !alone) {
        disconnect();
        return connect(true);
    }
    if (status != SQLITE_OK) return status;
    const auto prepare = [&](const char* text, sqlite3_stmt*& statement) {
        return sqlite3_prepare_v3(_database, text, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
    };
    status = prepare("select value from data where key = ?", _get);
    if (status == SQLITE_OK) status = prepare("insert or replace into data values (?, ?)", _set);
    return status == SQLITE_OK ? prepare("delete from data where key = ?", _remove) : status;
}

void LocalTable::disconnect() {
    sqlite3_finalize(_get);
    sqlite3_finalize(_set);
    sqlite3_finalize(_remove);
    sqlite3_close(_database);
    _get = _set = _remove = nullptr;
    _database = nullptr;
}

void LocalTable::forget() {
    disconnect();
    _path.clear();
    _waiting.clear();
    _clears = false;
}

// Renames the damaged file, journal and all, so that a new one can begin.
void LocalTable::putAside() {
    disconnect();
    logLine("table %s is damaged; a new one begins", _path.c_str());
    for (const char* end : {"", "-wal"}) std::rename((_path + end).c_str(), (_path + ".damaged" + end).c_str());
    std::remove((_path + "-shm").c_str());
}

}  // namespace engine

#pragma once

#include <chrono>
#include <set>
#include <string>
#include <unordered_map>

#include "lib/AssetBundle/AssetBundle.h"

struct sqlite3;
struct sqlite3_stmt;

namespace talvek {

// The index of a bundle's cached files. One thread at a time.
class AssetBundle::Database {
public:
    Database() = default;
    Database(const Database&) = delete;
    ~Database() { close(); }

    // Begins a new index in place of a damaged one. False if there can be none: then it stays empty.
    bool init(const std::string& path);
    void close();

    // Of the last whole update.
    std::string getVersion();
    void setVersion(const std::string& version);
    std::set<std::string> getSubPackages();
    void setSubPackages(const std::vector<std::string>& paths);

    // MD5 by path.
    std::unordered_map<std::string, std::string> getAssets();
    // Those of a short time are written together: the last ones may wait for `flush`.
    void replaceAsset(const std::string& path, const std::string& md5);
    void flush();
    void deleteAsset(const std::string& path);

private:
    bool open(const std::string& path, const char* mode = "");
    void change(sqlite3_stmt* statement, const std::string& first, const std::string& second = {});
    template <class Row>
    void forEachRow(const char* sql, Row row);

    std::chrono::steady_clock::time_point _firstChange;
    sqlite3* _connection = nullptr;
    sqlite3_stmt* _replaceStatement = nullptr;
    sqlite3_stmt* _deleteStatement = nullptr;
};

}  // namespace talvek

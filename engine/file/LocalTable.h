#pragma once

#include <memory>
#include <mutex>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// A lasting table of texts by name, in a file below the writable path. Each change is on its way to the disk when the
// call returns, and outlives the process. Any thread.
class LocalTable {
public:
    LocalTable();
    LocalTable(const LocalTable&) = delete;
    LocalTable& operator=(const LocalTable&) = delete;
    ~LocalTable();

    // Only the file name at the path's end counts. A damaged file is put aside and a new one begun.
    bool open(const std::string& path);
    void close();

    // False while no table is open.
    bool set(const std::string& key, const std::string& value);
    // True when the key is there, also with an empty text.
    bool get(const std::string& key, std::string& out);
    bool remove(const std::string& key);
    bool clear();

private:
    int connect();
    void disconnect();
    void putAside();
    template <class Work>
    bool run(Work work);

    std::mutex _mutex;
    std::string _path;
    sqlite3* _database = nullptr;
    sqlite3_stmt* _get = nullptr;
    sqlite3_stmt* _set = nullptr;
};

}  // namespace engine

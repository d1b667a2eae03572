#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// A lasting table of texts by name, in a file below the writable path. Each change is on its way to the disk when the
// call returns, and outlives the process. What finds no room there counts all the same, and is tried again with each later
// change. Any thread.
class LocalTable {
public:
    LocalTable();
    LocalTable(const LocalTable&) = delete;
    LocalTable& operator=(const LocalTable&) = delete;
    ~LocalTable();

    // Only the file name at the path's end counts. A damaged file is put aside and a new one begun.
    bool open(const std::string& path);
    void close();

    // The changes tell whether all is on its way.
    bool set(const std::string& key, const std::string& value);
    // True when the key is there, also with an empty text.
    bool get(const std::string& key, std::string& out);
    bool remove(const std::string& key);
    bool clear();

private:
    int connect(bool alone = false);
    void disconnect();
    void forget();
    void putAside();
    bool change(const std::string& key, std::optional<std::string> value);
    bool write();
    template <class Work>
    bool run(Work work);

    std::mutex _mutex;
    std::string _path;
    // What is still to be written: nothing for a removed key. Before it all rows go, if the table was cleared.
    std::map<std::string, std::optional<std::string>> _waiting;
    bool _clears = false;
    sqlite3* _database = nullptr;
    sqlite3_stmt* _get = nullptr;
    sqlite3_stmt* _set = nullptr;
    sqlite3_stmt* _remove = nullptr;
};

}  // namespace engine

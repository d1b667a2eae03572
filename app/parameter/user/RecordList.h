#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace talvek::parameter::user {

// Records of the player. Each keeps its address until it is removed.
template <class Record>
using RecordList = std::vector<std::unique_ptr<Record>>;

// The first record that passes the test, or null.
template <class Record, class Test>
Record* findRecord(const RecordList<Record>& records, Test test) {
    const auto found = std::find_if(records.begin(), records.end(), [&](const auto& record) { return test(*record); });
    return found != records.end() ? found->get() : nullptr;
}

template <class Record>
void removeRecord(RecordList<Record>& records, const Record* record) {
    const auto found = std::find_if(records.begin(), records.end(), [=](const auto& each) { return each.get() == record; });
    if (found != records.end()) records.erase(found);
}

}  // namespace talvek::parameter::user

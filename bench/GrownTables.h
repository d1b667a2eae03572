#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>

#include "app/parameter/master/Data.h"
#include "lib/cc/json/Json.h"

namespace talvek::parameter::master {

constexpr auto TABLE_FOLDER = "sample/tables";
constexpr size_t ROWS = 200000;
// Wider than any kind of id in the sample is spread, and no round number, so that no copy's ids meet another's.
constexpr int32_t ID_STEP = 25000003;

// The row in the copy of that number. All ids move alike, so its links lead to rows of the same copy.
inline VariantMap copyRow(const VariantMap& row, int32_t copy) {
    VariantMap result = row;
    for (auto& [column, value] : result) {
        const bool isId = column.size() > 2 && column.compare(column.size() - 2, 2, "Id") == 0;
        if (isId && value.asLong() != 0) value = value.asLong() + int64_t(copy) * ID_STEP;
    }
    return result;
}

// Read from the project's root.
inline Data::Tables sampleTables() {
    Data::Tables sample;
    if (!std::filesystem::is_directory(TABLE_FOLDER)) return sample;
    for (const auto& entry : std::filesystem::directory_iterator(TABLE_FOLDER)) {
        std::ifstream file(entry.path());
        const std::string text((std::istreambuf_iterator<char>(file)), {});
        sample[entry.path().stem()] = Json::valueFromStr(text.c_str());
    }
    return sample;
}

// The sample world's tables, with their rows copied until there are 200,000.
inline const Data::Tables& grownTables() {
    static const Data::Tables tables = [] {
        const Data::Tables sample = sampleTables();
        size_t rows = 0;
        for (const auto& [key, table] : sample) rows += table.asVector().size();
        Data::Tables grown;
        const size_t copies = rows ? (ROWS + rows - 1) / rows : 0;
        for (const auto& [key, table] : sample) {
            VariantVector& grownRows = grown[key].mutableVector();
            for (size_t copy = 0; copy < copies; ++copy)
                for (const VariantValue& row : table.asVector()) grownRows.emplace_back(copyRow(row.asMap(), int32_t(copy)));
        }
        return grown;
    }();
    return tables;
}

}  // namespace talvek::parameter::master

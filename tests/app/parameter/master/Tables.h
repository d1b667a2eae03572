#pragma once

#include <gtest/gtest.h>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/UnixTime.h"
#include "lib/cc/json/Json.h"

namespace talvek::parameter::master {

// A test's rules: `build` fills the store from a JSON map of tables, each a list of rows.
class TablesTest : public testing::Test {
protected:
    static constexpr int64_t NOW = 1600000000;

    void SetUp() override { UnixTime::getInstance()->stopAt(NOW); }
    const Data& build(const char* json) {
        Data::Tables tables;
        VariantValue content = Json::valueFromStr(json);
        EXPECT_EQ(content.kind(), VariantValue::Map) << json;
        for (auto& [key, rows] : content.mutableMap()) tables[key] = std::move(rows);
        rulesToBuild().build(std::move(tables));
        return rules();
    }

    // A column of found rows.
    template <class Record, class Field>
    static std::vector<Field> column(const std::vector<const Record*>& records, Field Record::*field) {
        std::vector<Field> values;
        for (const Record* record : records) values.push_back(record->*field);
        return values;
    }
};

}  // namespace talvek::parameter::master

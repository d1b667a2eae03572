#pragma once

#include "app/parameter/EventManager.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "lib/LocalStorage.h"
#include "tests/app/parameter/master/Tables.h"

namespace talvek::parameter::user {

// A new player on an empty device, with the rules that a test builds.
class PlayerTest : public master::TablesTest {
protected:
    void SetUp() override {
        TablesTest::SetUp();
        Account::s_credentialKey = "a key for the tests";
    }

    static VariantMap map(const char* json) { return std::move(Json::valueFromStr(json).mutableMap()); }
};

}  // namespace talvek::parameter::user

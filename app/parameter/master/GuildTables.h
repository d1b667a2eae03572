#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class GuildPolicy {
public:
    int32_t guildPolicyId = 0;
    int32_t orderNo = 0;
    std::string name;
    bool deleteFlag = false;

    void read(const VariantMap& row, const Data& data);
};

class GuildPolicyChoice {
public:
    int32_t guildPolicyId = 0;
    int32_t internalId = 0;
    int32_t orderNo = 0;
    std::string name;

    void read(const VariantMap& row, const Data& data);
};

class GuildConfig {
public:
    // LINK configType | enum `GuildConfig::ConfigType` (int32) | "configType"
    std::string configValue;

    void read(const VariantMap& row, const Data& data);
};

class GuildRole {
public:
    int32_t guildRoleId = 0;
    int32_t guildAuthorityGroupId = 0;
    std::string imagePath;
    int32_t capacity = 0;
    std::string name;
    std::string description;

    void read(const VariantMap& row, const Data& data);
};

// Guild policies, roles and settings.
class GuildTables {
public:
protected:
    std::vector<GuildPolicy> _guildPolicies;
    std::vector<GuildPolicyChoice> _guildPolicyChoices;
    std::vector<GuildConfig> _guildConfigs;
    std::vector<GuildRole> _guildRoles;
};

}  // namespace talvek::parameter::master

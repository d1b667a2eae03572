#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

// A question that a guild answers about itself.
class GuildPolicy {
public:
    int32_t guildPolicyId = 0;
    int32_t orderNo = 0;
    std::string name;
    // No longer asked.
    bool deleteFlag = false;

    void read(const VariantMap& row, const Data& data);
};

// An answer.
class GuildPolicyChoice {
public:
    int32_t guildPolicyId = 0;
    int32_t internalId = 0;
    int32_t orderNo = 0;
    std::string name;

    void read(const VariantMap& row, const Data& data);
};

// A setting. Its value is a text: a number or a message.
class GuildConfig {
public:
    enum class ConfigType : int32_t {
        // The quest area that has to be cleared first.
        GUILD_AREA = 1,
        DEFAULT_INTRODUCTION = 2,
        DEFAULT_NOTICE = 3,
        DEFAULT_EMBLEM_TYPE = 4,
        DEFAULT_EMBLEM_ID = 5,
        // The policy that tells whom a guild looks for.
        SEARCH_TARGET_POLICY = 7,
        FORMER_MASTER_ROLE = 19,
        MASTER_ROLE = 20,
        MAX_SEARCH_RESULTS = 21,
        MAX_INVITATIONS = 25,
        MAX_JOIN_REQUESTS = 26
    };

    ConfigType configType{};
    std::string configValue;

    void read(const VariantMap& row, const Data& data);
};

class GuildRole {
public:
    int32_t guildRoleId = 0;
    // Roles of one group have the same rights.
    int32_t guildAuthorityGroupId = 0;
    std::string imagePath;
    // How many members may have it.
    int32_t capacity = 0;
    std::string name;
    std::string description;

    void read(const VariantMap& row, const Data& data);
};

// Guild policies, roles and settings.
class GuildTables {
public:
    const GuildPolicy* findGuildPolicy(int32_t guildPolicyId) const;
    std::vector<const GuildPolicyChoice*> getGuildPolicyChoiceList(int32_t guildPolicyId) const;
    // Those to ask; the search target only if wanted.
    std::vector<const GuildPolicy*> getActiveGuildPolicyList(bool includeSearchDefault) const;

    const GuildConfig* findGuildConfig(GuildConfig::ConfigType type) const;
    // The value as a text; null when there is no such setting.
    VariantValue getGuildConfigValue(GuildConfig::ConfigType type) const;

    const std::vector<GuildRole>& getGuildRoles() const { return _guildRoles; }
    const GuildRole* findGuildRole(int32_t guildRoleId) const;

protected:
    std::vector<GuildPolicy> _guildPolicies;
    std::vector<GuildPolicyChoice> _guildPolicyChoices;
    std::vector<GuildConfig> _guildConfigs;
    std::vector<GuildRole> _guildRoles;
};

}  // namespace talvek::parameter::master

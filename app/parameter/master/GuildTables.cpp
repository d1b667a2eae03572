/*
 * Turns rows of guild master data into records and answers lookups over them. Each record copies
 * its columns by name, and the tables then scan their vectors row by row, so a lookup by id takes
 * the first match and a miss gives null. Settings are kept as text under a type, and the policy
 * filter depends on one of them to know which policy is the search target.
 */
#include "app/parameter/master/GuildTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void GuildPolicy::read(const VariantMap& row, const Data&) {
    guildPolicyId = rowInt(row, "guildPolicyId");
    orderNo = rowInt(row, "orderNo");
    name = rowText(row, "name");
    deleteFlag = rowBool(row, "deleteFlag");
}

void GuildPolicyChoice::read(const VariantMap& row, const Data&) {
    guildPolicyId = rowInt(row, "guildPolicyId");
    internalId = rowInt(row, "internalId");
    orderNo = rowInt(row, "orderNo");
    name = rowText(row, "name");
}

void GuildConfig::read(const VariantMap& row, const Data&) {
    configType = rowEnum<ConfigType>(row, "configType");
    configValue = rowText(row, "configValue");
}

void GuildRole::read(const VariantMap& row, const Data&) {
    guildRoleId = rowInt(row, "guildRoleId");
    guildAuthorityGroupId = rowInt(row, "guildAuthorityGroupId");
    imagePath = rowText(row, "imagePath");
    capacity = rowInt(row, "capacity");
    name = rowText(row, "name");
    description = rowText(row, "description");
}

const GuildPolicy* GuildTables::findGuildPolicy(int32_t guildPolicyId) const {
    return findFirst(_guildPolicies, [=](const GuildPolicy& policy) { return policy.guildPolicyId == guildPolicyId; });
}

std::vector<const GuildPolicyChoice*> GuildTables::getGuildPolicyChoiceList(int32_t guildPolicyId) const {
    return findAll(_guildPolicyChoices, [=](const GuildPolicyChoice& choice) { return choice.guildPolicyId == guildPolicyId; });
}

// Drops deleted policies first, whatever the flag says; the flag only decides about the search
// target. With policies 1, 2 and 3, where 2 is the target and 3 is deleted, true gives 1 and 2,
// false gives only 1.
std::vector<const GuildPolicy*> GuildTables::getActiveGuildPolicyList(bool includeSearchDefault) const {
    // Read once before the scan, so that the setting isn't looked up again for each policy.
    const int32_t searchDefaultId = getGuildConfigValue(GuildConfig::ConfigType::SEARCH_TARGET_POLICY).asInt();
    return findAll(_guildPolicies, [=](const GuildPolicy& policy) {
        return !policy.deleteFlag && (includeSearchDefault || policy.guildPolicyId != searchDefaultId);
    });
}

const GuildConfig* GuildTables::findGuildConfig(GuildConfig::ConfigType type) const {
    return findFirst(_guildConfigs, [=](const GuildConfig& config) { return config.configType == type; });
}

VariantValue GuildTables::getGuildConfigValue(GuildConfig::ConfigType type) const {
    const GuildConfig* config = findGuildConfig(type);
    // A missing setting gives a null value, while a setting with an empty text still gives a value
    // made from that text.
    return config ? VariantValue(config->configValue) : VariantValue();
}

const GuildRole* GuildTables::findGuildRole(int32_t guildRoleId) const {
    return findFirst(_guildRoles, [=](const GuildRole& role) { return role.guildRoleId == guildRoleId; });
}

}  // namespace talvek::parameter::master

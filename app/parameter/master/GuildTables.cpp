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

void GuildConfig::read(const VariantMap& row, const Data&) { configValue = rowText(row, "configValue"); }

void GuildRole::read(const VariantMap& row, const Data&) {
    guildRoleId = rowInt(row, "guildRoleId");
    guildAuthorityGroupId = rowInt(row, "guildAuthorityGroupId");
    imagePath = rowText(row, "imagePath");
    capacity = rowInt(row, "capacity");
    name = rowText(row, "name");
    description = rowText(row, "description");
}

}  // namespace talvek::parameter::master

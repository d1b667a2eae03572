/*
 * Copies a guild from the server's nested answer into flat fields: `n` and `ui` come out of
 * `gmai`, `gmco` and `gmca` out of `gmei`. Each key is read with `at`, with no fallback for a
 * missing one.
 */
#include "app/parameter/GuildBasicInfo.h"

namespace talvek::parameter {

void GuildBasicInfo::convertFromMap(const VariantMap& map) {
    gi = map.at("gi").asLong();
    gn = map.at("gn").asString();
    i = map.at("i").asString();
    mc = map.at("mc").asString();
    it = map.at("it").asInt();
    ii = map.at("ii").asInt();
    const VariantMap& master = map.at("gmai").asMap();
    n = master.at("n").asString();
    ui = master.at("ui").asLong();
    const VariantMap& members = map.at("gmei").asMap();
    gmco = members.at("gmco").asInt();
    gmca = members.at("gmca").asInt();
}

void GuildBasicInfo::convertFromResponse(const VariantValue& value) {
    convertFromMap(value.asMap().at("guildBasicInfo").asMap());
}

}  // namespace talvek::parameter

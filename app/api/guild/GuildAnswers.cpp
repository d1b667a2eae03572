#include "app/api/guild/GuildAnswers.h"

#include <algorithm>
#include <cstdlib>

#include "app/api/ApiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "lib/StringUtil.h"

namespace talvek::api {

namespace {

using namespace parameter;
using Values = std::vector<std::string>;
using Poster = std::shared_ptr<ChatDataPoster>;

// For shared fighters whose record does not tell it.
constexpr int UNTOLD_RANK = 11;

template <class Read>
auto readList(const VariantValue& answer, const char* key, Read read) {
    std::vector<decltype(read(VariantMap()))> list;
    for (const VariantValue& entry : answer.asMap().at(key).asVector()) list.push_back(read(entry.asMap()));
    return list;
}

GuildUser readUser(const VariantMap& map) {
    return {map.at("ui").asLong(), map.at("un").asString(), map.at("l").asInt(), map.at("pr").asInt(), map.at("lbci").asInt()};
}

ListedGuild readListedGuild(const VariantMap& map) {
    ListedGuild guild{{}, map.at("rd").asLong(), map.at("id").asLong(), map.at("im").asString()};
    guild.info.convertFromMap(map.at("gbi").asMap());
    return guild;
}

// --- The board. Its kinds list their values in one text; older records have fewer of them.

int64_t toLong(const std::string& value) { return std::strtoll(value.c_str(), nullptr, 10); }
int toInt(const std::string& value) { return int(toLong(value)); }

Poster readPost(const Values&, const VariantMap& record) {
    const auto item = std::make_shared<ChatDataUserPost>();
    item->message = record.at("m").asString();
    return item;
}

Poster readTower(const Values& values, const VariantMap&) {
    const auto item = std::make_shared<ChatDataTower>();
    item->difficultyType = toInt(values[0]);
    item->challengeQuestStageId = toInt(values[1]);
    return item;
}

Poster readRune(const Values& values, const VariantMap& record) {
    const auto item = std::make_shared<ChatDataRune>();
    item->rune = std::make_shared<user::Rune>();
    ApiUtil::setOwner(*item->rune, {record.at("ui").asLong()});
    auto value = values.begin();
    item->runeId = toInt(*value++);
    if (values.size() >= 4) item->rune->userRuneId = toLong(*value++);
    item->rune->positionNo = user::Rune::Position(std::clamp(toInt(*value++), 1, user::Rune::POSITION_COUNT));
    item->rune->plusCount = toInt(*value);
    return item;
}

Poster readSRank(const Values& values, const VariantMap& record) {
    const auto item = std::make_shared<ChatDataProduceSRank>();
    item->battleCharacter = std::make_shared<user::BattleCharacter>();
    ApiUtil::setOwner(*item->battleCharacter, {record.at("ui").asLong()});
    auto value = values.begin();
    item->firstTimeFlag = *value++ == "true";
    if (values.size() >= 5) item->battleCharacter->userBattleCharacterId = toLong(*value++);
    item->characterId = toInt(*value++);
    item->battleCharacter->name = *value++;
    item->battleCharacter->rank = toInt(*value);
    return item;
}

Poster readEvolution(const Values& values, const VariantMap&) {
    const auto item = std::make_shared<ChatDataEvolution>();
    item->firstTimeFlag = values[0] == "true";
    item->characterId = toInt(values[1]);
    item->produceCharacter = user::ProduceCharacter::create(item->characterId);
    item->produceCharacter->rarityType = toInt(values[2]);
    return item;
}

Poster readRare5(const Values& values, const VariantMap&) {
    const auto item = std::make_shared<ChatDataGetRare5>();
    item->characterId = toInt(values[0]);
    return item;
}

Poster readShared(const Values& values, const VariantMap& record) {
    const auto item = std::make_shared<ChatDataShareBattleCharacter>();
    item->characterId = toInt(values[0]);
    item->battleCharacter = std::make_shared<user::BattleCharacter>();
    ApiUtil::setOwner(*item->battleCharacter, {record.at("ui").asLong()});
    item->battleCharacter->userBattleCharacterId = toLong(values[1]);
    const bool isNamed = values.size() >= 4;
    if (isNamed) item->battleCharacter->name = values[2];
    item->battleCharacter->rank = isNamed ? toInt(values[3]) : UNTOLD_RANK;
    return item;
}

// By message type.
constexpr struct {
    size_t leastValues;
    Poster (*read)(const Values& values, const VariantMap& record);
} KINDS[] = {{0, readPost}, {2, readTower}, {3, readRune}, {4, readSRank}, {3, readEvolution}, {1, readRare5}, {2, readShared}};

GuildBoardPage::Record readBoardRecord(const VariantMap& record) {
    const int64_t milliseconds = record.at("sdt").asLong();
    const auto type = size_t(record.at("mt").asInt());
    const Values values = StringUtil::split(record.at("iin").asString(), ',');
    if (type >= std::size(KINDS) || values.size() < KINDS[type].leastValues) return {milliseconds, nullptr};
    const Poster item = KINDS[type].read(values, record);
    item->boardType = ChatData::GUILD;
    item->time = milliseconds / 1000;
    item->userId = record.at("ui").asLong();
    item->userName = record.at("un").asString();
    item->iconType = record.at("it").asInt();
    item->iconId = record.at("iid").asInt();
    return {milliseconds, item};
}

}  // namespace

GuildPage readGuildPage(const VariantValue& answer) {
    GuildPage page;
    page.info.convertFromResponse(answer);
    page.config = {page.info.gn, page.info.i, page.info.mc, page.info.it, page.info.ii, {}};
    const VariantMap& chosen = answer.asMap().at("policyInfo").asMap();
    for (const master::GuildPolicy* const policy : rules().getActiveGuildPolicyList(true)) {
        const std::string key = std::to_string(policy->guildPolicyId);
        const auto choices = rules().getGuildPolicyChoiceList(policy->guildPolicyId);
        if (choices.empty()) continue;
        page.config.policies.emplace(policy->guildPolicyId, chosen.has(key) ? chosen.at(key).asInt() : choices[0]->internalId);
    }
    page.ranking = readList(answer, "rankingInfo", [](const VariantMap& map) {
        return GuildPage::Rank{map.at("un").asString(), map.at("gri").asInt(), map.at("lpci").asInt()};
    });
    return page;
}

std::vector<ListedGuild> readGuildList(const VariantValue& answer) {
    std::vector<ListedGuild> guilds = readList(answer, "guildList", readListedGuild);
    if (answer.asMap().has("guild")) guilds.push_back(readListedGuild(answer.asMap().at("guild").asMap()));
    const auto isNone = [](const ListedGuild& guild) { return guild.info.gi == 0; };
    guilds.erase(std::remove_if(guilds.begin(), guilds.end(), isNone), guilds.end());
    return guilds;
}

int64_t readFoundedGuildId(const VariantValue& answer) { return answer.asMap().at("guildId").asLong(); }

std::vector<GuildMember> readGuildMembers(const VariantValue& answer) {
    return readList(answer, "guildMemberList", [](const VariantMap& map) {
        return GuildMember{readUser(map), map.at("ri").asInt(), map.at("etfll").asLong(), map.at("etfj").asLong(),
                           map.at("ch").asInt()};
    });
}

std::vector<InvitedUser> readInvitedUsers(const VariantValue& answer) {
    return readList(answer, "inviteList", [](const VariantMap& map) {
        return InvitedUser{readUser(map), map.at("id").asLong()};
    });
}

std::vector<receivingRequestUser> readApplicants(const VariantValue& answer) {
    return readList(answer, "requestedList", [](const VariantMap& map) {
        return receivingRequestUser{readUser(map), map.at("rd").asLong()};
    });
}

std::vector<GuildLogEntry> readGuildLog(const VariantValue& answer) {
    const auto entries = readList(answer, "guildLogs", [](const VariantMap& map) {
        return GuildLogEntry{map.at("ldt").asLong(), map.at("lc").asString()};
    });
    return {entries.rbegin(), entries.rend()};
}

GuildUnread readGuildUnread(const VariantValue& answer) {
    const VariantMap& map = answer.asMap();
    return {map.at("unreadJoinRequestCount").asInt(), map.at("unreadMemberListCount").asInt(),
            map.at("unreadBbsMessageCount").asInt(), map.at("unreadInvitedCount").asInt(),
            map.has("guildId") ? map.at("guildId").asLong() : -1};
}

GuildBoardPage readGuildBoard(const VariantValue& answer) {
    return {answer.asMap().at("memberComment").asString(), readList(answer, "chatMessages", readBoardRecord)};
}

}  // namespace talvek::api

/*
 * Builds gachas from a server answer: readList runs read on each entry, keeps the complete ones
 * and sorts them for display. For the required keys only their presence is checked, not their type
 * or value. The other keys are read without a check.
 */
#include "app/parameter/master/RareGacha.h"

#include <algorithm>
#include <limits>
#include <tuple>

namespace talvek::parameter::master {

namespace {

bool hasAll(const VariantMap& map, std::initializer_list<const char*> keys) {
    return std::all_of(keys.begin(), keys.end(), [&map](const char* key) { return map.has(key); });
}

// Without this, a gacha that has no end would sort as the one that ends first.
int64_t endOf(const RareGacha& gacha) { return gacha.endTime > 0 ? gacha.endTime : std::numeric_limits<int64_t>::max(); }

}  // namespace

// Use it on a fresh object only: recommends and buttons are appended to, and false can come after
// some fields are already set. One incomplete entry in either list rejects the whole gacha, while
// empty lists pass.
bool RareGacha::read(const VariantMap& map) {
    if (!hasAll(map, {"rgi", "gt", "ii", "di", "rl", "bl"})) return false;
    rareGachaId = map.at("rgi").asInt();
    gachaType = GachaType(map.at("gt").asInt());
    categoryType = map.at("gct").asInt();
    internalId = map.at("ii").asInt();
    displayId = map.at("di").asInt();
    releaseTime = map.at("rt").asLong();
    endTime = map.at("ed").asLong();
    bannerImagePath = map.at("gip").asString();
    detailImagePath = map.at("hip").asString();
    detailPath = map.at("du").asString();
    remainCount = map.at("rc").asInt();
    for (const VariantValue& value : map.at("rl").asVector()) {
        const VariantMap& entry = value.asMap();
        if (!hasAll(entry, {"ci", "pusi"})) return false;
        recommends.push_back({entry.at("ci").asInt(), entry.at("pusi").asInt(), entry.at("iip").asString()});
    }
    for (const VariantValue& value : map.at("bl").asVector()) {
        const VariantMap& entry = value.asMap();
        if (!hasAll(entry, {"bdi", "dlt", "af", "pt", "p", "dc"})) return false;
        buttons.push_back({entry.at("bdi").asInt(), DrawLimitType(entry.at("dlt").asInt()), entry.at("af").asBool(),
                           PriceType(entry.at("pt").asInt()), entry.at("p").asInt(), entry.at("dc").asInt(),
                           entry.at("db").asString(), entry.at("dbc").asString()});
    }
    return true;
}

RareGacha::List RareGacha::readList(const VariantMap& answer) {
    List list;
    for (const VariantValue& entry : answer.at("rgl").asVector()) {
        auto gacha = std::make_shared<RareGacha>();
        if (gacha->read(entry.asMap())) list.push_back(std::move(gacha));
    }
    // What ends later comes first.
    std::sort(list.begin(), list.end(), [](const auto& a, const auto& b) {
        // The two sides trade places in the middle to turn that one key around: with equal
        // displayId, ends of 0, 200 and 100 come in that order. The id settles ties, as std::sort
        // does not keep the order of equals.
        return std::tuple(a->displayId, endOf(*b), a->rareGachaId) < std::tuple(b->displayId, endOf(*a), b->rareGachaId);
    });
    return list;
}

}  // namespace talvek::parameter::master

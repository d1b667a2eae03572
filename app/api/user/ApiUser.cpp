/*
 * Sends the requests for the player's account and for single records of a player. The three detail
 * getters share `receive`, which sets up the handling of the answer and so has to come before
 * `ask`. It converts the map under one key and either hands the record over or fails the request.
 * The birthday can be given as numbers or as the chosen text, which is taken apart and passed on
 * to the version with numbers.
 */
#include "app/api/user/ApiUser.h"

#include <cstdlib>

#include "app/AppData.h"
#include "app/api/ApiUtil.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/platform/AdvertisingIdentifier.h"
#include "lib/platform/Device.h"
#include "lib/platform/Notification.h"
#include "lib/platform/Platform.h"

namespace talvek::api {

namespace {

// Korean for "year" and "month". Each stands behind its number in the text.
constexpr auto YEAR = "년";
constexpr auto MONTH = "월";

}  // namespace

// The record is given `ownerId` as its owner, which the getters take from the id that was asked
// for. The callback never gets null: when `convert` returns null, the request fails with
// `CODE_BROKEN_ANSWER` instead.
template <class Record>
void User::receive(const char* key, std::unique_ptr<Record> (*convert)(const VariantMap&, Owner), int64_t ownerId,
                   const Receiver<Record>& callback) {
    // Only the pointer `key` is captured, not its text, so it has to stay valid until the answer
    // comes. The getters pass literals, which do.
    onAnswer({key}, [this, key, convert, ownerId, callback](const VariantMap& answer) {
        if (std::shared_ptr<Record> record = convert(answer.at(key).asMap(), {ownerId})) return call(callback, record);
        VariantValue nothing;
        fail(nothing, CODE_BROKEN_ANSWER);
    });
}

void User::registerUser() {
    // There is no user id yet.
    VariantMap params{{"ui", 0}};
    // An id that the device doesn't give is left out of the parameters, not sent as empty text.
    // The same holds for `deviceId` below.
    const std::string advertisingId = AdvertisingIdentifier::getInstance()->getUUID();
    if (!advertisingId.empty()) params["aid"] = advertisingId;
    params["hasExternalStrage"] = Platform::getInstance()->device()->hasExternalStorage();
    const std::string& deviceId = appData().getDeviceID();
    if (!deviceId.empty()) params["deviceId"] = deviceId;
    request("user/register/", std::move(params));
}

void User::auth(int64_t userId, const std::string& uuid, const std::string& signature) {
    request("user/auth/", VariantMap{{"ui", userId}, {"uuid", uuid}, {"signature", signature}});
    // Set as soon as the request is on its way, without waiting for the server to accept the
    // sign-in.
    CrashlyticsUtil::setLogUserId(userId);
}

void User::registerName(const std::string& name) { request("tutorial/register/name", VariantMap{{"name", name}}); }

void User::deviceUpdate() {
    // The flag is set by the failure itself, so `_onFailure` has to be in place before `ask`.
    _onFailure = [this](const std::string&, VariantValue&, int) { _skipErrorHandler = true; };
    ask("user/device/update",
        VariantMap{{"pushNotificationFlagOfDevice", Notification::isDeviceEnabled()},
                   {"pushNotificationFlagOfApp", AppData::getKVS()->getBoolForKey(Notification::KEY_ENABLED)}});
}

void User::debugUserChange() { request("debug/user/change", VariantMap()); }

void User::getBattleCharacterDetail(int64_t targetUserId, int64_t userBattleCharacterId,
                                    const Receiver<parameter::user::BattleCharacter>& callback) {
    receive("bci", ApiUtil::convertToBattleCharacter, targetUserId, callback);
    ask("battle/character/detail/get",
        VariantMap{{"targetUserId", targetUserId}, {"userBattleCharacterId", userBattleCharacterId}});
}

void User::getProduceCharacterDetail(int64_t targetUserId, int32_t characterId,
                                     const Receiver<parameter::user::ProduceCharacter>& callback) {
    receive("produceCharacterInfo", ApiUtil::convertToProduceCharacter, targetUserId, callback);
    ask("produce/character/detail/get", VariantMap{{"targetUserId", targetUserId}, {"characterId", characterId}});
}

void User::getRuneDetail(int64_t targetUserId, int64_t userRuneId, const Receiver<parameter::user::Rune>& callback) {
    receive("userRune", ApiUtil::convertToRune, targetUserId, callback);
    ask("rune/detail/get", VariantMap{{"targetUserId", targetUserId}, {"userRuneId", userRuneId}});
}

// Sets `_onSuccess` only here, so a text that the other version turns down leaves the request
// untouched.
void RegisterBirthday::request(int year, int month, const Callback& callback) {
    _onSuccess = [callback](const std::string&, VariantValue& response) {
        call(callback, response.asMap().at("birthday").asLong());
    };
    ApiHttp::request("user/birthday/register", VariantMap{{"year", year}, {"month", month}});
}

// The month's mark is looked for only behind the year's, so a text with the two reversed is turned
// down, and the callback is then not called. With "1998년 7월", the first `atoi` reads 1998 and
// stops at the mark; the second starts behind the mark, skips the space and reads 7.
void RegisterBirthday::request(const std::string& text, const Callback& callback) {
    const size_t yearEnd = text.find(YEAR);
    if (yearEnd == std::string::npos || text.find(MONTH, yearEnd) == std::string::npos) return;
    // Counted in bytes, not letters: in UTF-8 the mark takes three, so in "1998년 7월" `yearEnd` is
    // 4 and the month's part starts at 7.
    const size_t monthStart = yearEnd + std::string(YEAR).size();
    request(std::atoi(text.c_str()), std::atoi(text.c_str() + monthStart), callback);
}

}  // namespace talvek::api

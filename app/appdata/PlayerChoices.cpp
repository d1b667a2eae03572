/*
 * Remembers what the player chose last. The quest stage and the attack priorities are read from
 * `LocalStorage` when first asked for and then kept in memory; their setters change both places,
 * so the two agree. The day's start counts and the time of the last recommend call are not written
 * to storage here.
 */
#include "app/appdata/PlayerChoices.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/LocalStorage.h"
#include "lib/UnixTime.h"

namespace talvek::appdata {

namespace {

constexpr auto KEY_LAST_PLAYED_QUEST_STAGE = "AppData::KEY_UD_LAST_PLAYED_QUEST_STAGE";
constexpr auto KEY_ATTACK_TARGET = "AppData::KEY_UD_ATTACK_TARGET.%d";
constexpr int64_t RECOMMEND_SECONDS = 3600;

// As it is stored: the area, then stage and difficulty with two bytes each, the lowest byte first.
constexpr int STAGE_SIZE = 8;

// Area 5, stage 2 and difficulty 1 become the bytes 05 00 00 00 02 00 01 00. The stage id has to
// fit in two bytes, or it would run into the difficulty. `find` reads the same layout, so the two
// must change together.
ByteBuffer pack(const parameter::master::QuestStage& stage) {
    const uint64_t value =
        uint32_t(stage.questAreaId) | uint64_t(stage.stageId) << 32 | uint64_t(uint16_t(stage.difficultyType)) << 48;
    uint8_t bytes[STAGE_SIZE];
    for (int i = 0; i < STAGE_SIZE; ++i) bytes[i] = uint8_t(value >> 8 * i);
    return ByteBuffer(bytes, STAGE_SIZE);
}

// Null when fewer than eight bytes are stored, as before the first quest, or when the rules have
// no such stage. The narrowing casts cut each part out of the value.
const parameter::master::QuestStage* find(const ByteBuffer& data) {
    if (data.size() < STAGE_SIZE) return nullptr;
    uint64_t value = 0;
    for (int i = 0; i < STAGE_SIZE; ++i) value |= uint64_t(data.bytes()[i]) << 8 * i;
    return rules().findQuestStage(int32_t(value), parameter::DifficultyType(value >> 48), uint16_t(value >> 32));
}

}  // namespace

const parameter::master::QuestStage* PlayerChoices::getLastPlayedQuestStage() {
    // A null result isn't remembered, so the next call looks in the storage again.
    if (!_lastPlayedQuestStage)
        _lastPlayedQuestStage = find(LocalStorage::getInstance()->getDataForKey(KEY_LAST_PLAYED_QUEST_STAGE, {}));
    return _lastPlayedQuestStage;
}

void PlayerChoices::setLastPlayedQuestStage(const parameter::master::QuestStage* stage) {
    // Stages are compared by address, and choosing the same one again saves the write.
    if (!stage || stage == _lastPlayedQuestStage) return;
    _lastPlayedQuestStage = stage;
    LocalStorage::getInstance()->setDataForKey(KEY_LAST_PLAYED_QUEST_STAGE, pack(*stage));
}

const std::vector<uint8_t>& PlayerChoices::getAttackTargetPriority(int slot) {
    // Looks for the slot and not for a filled list, so an empty list also counts as read and the
    // storage isn't asked again.
    const auto found = _attackTargetPriorities.find(slot);
    if (found != _attackTargetPriorities.end()) return found->second;
    const ByteBuffer data = LocalStorage::getInstance()->getDataForKey(format(KEY_ATTACK_TARGET, slot).c_str(), {});
    return _attackTargetPriorities[slot] = {data.bytes(), data.bytes() + data.size()};
}

void PlayerChoices::setAttackTargetPriority(int slot, const std::vector<uint8_t>& list) {
    _attackTargetPriorities[slot] = list;
    LocalStorage::getInstance()->setDataForKey(format(KEY_ATTACK_TARGET, slot).c_str(), {list.data(), list.size()});
}

int PlayerChoices::getProduceStartCountToday(int produceId) const {
    const auto found = _produceStartCountToday.find(produceId);
    return found != _produceStartCountToday.end() ? found->second : 0;
}

bool PlayerChoices::canCallRecommendApi() const {
    // The full hour has to be over: after a call at 1000, 4600 is still too early and 4601 is
    // allowed.
    return _recommendApiCalledAt + RECOMMEND_SECONDS < UnixTime::getInstance()->getUnixTime();
}

// The check above doesn't note the time, so the caller has to do it here when it sends the
// request.
void PlayerChoices::updateRecommendApiCallTime() { _recommendApiCalledAt = UnixTime::getInstance()->getUnixTime(); }

}  // namespace talvek::appdata

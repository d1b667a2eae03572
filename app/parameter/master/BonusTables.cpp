/*
 * Fills the records of login bonuses, step bonuses, banners and comics from rows of the master
 * tables, and answers searches over the lists that `BonusTables` holds. Each `read` copies one row
 * into one record and checks nothing across tables. Records name each other only by id, so a
 * caller goes from a bonus to its rewards with a second search. `StepBonus` and `StepBonusReward`
 * make that step themselves through `rules()`, which must therefore hold the tables before they
 * are asked. Only the search for an active event banner looks at the clock.
 */
#include "app/parameter/master/BonusTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

void LoginBonus::read(const VariantMap& row, const Data&) {
    loginBonusId = rowInt(row, "loginBonusId");
    displayId = rowInt(row, "displayId");
    loginBonusType = rowEnum<LoginBonusType>(row, "loginBonusType");
    title = rowText(row, "title");
    titleImagePath = rowText(row, "titleImagePath");
    description = rowText(row, "description");
    conditionValue = rowText(row, "conditionValue");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void LoginBonusReward::read(const VariantMap& row, const Data&) {
    loginBonusId = rowInt(row, "loginBonusId");
    displayId = rowInt(row, "displayId");
    characterId = rowInt(row, "characterId");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    imagePath = rowText(row, "imagePath");
    loginBonusFrameType = rowInt(row, "loginBonusFrameType");
}

void Banner::read(const VariantMap& row, const Data&) {
    bannerId = rowInt(row, "bannerId");
    bannerType = rowInt(row, "bannerType");
    bannerDisplayType = rowInt(row, "bannerDisplayType");
    bannerImagePath = rowText(row, "bannerImagePath");
    detailPath = rowText(row, "detailPath");
}

void EventBanner::read(const VariantMap& row, const Data&) {
    eventId = rowInt(row, "eventId");
    internalId = rowInt(row, "internalId");
    bannerId = rowInt(row, "bannerId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void Comic::read(const VariantMap& row, const Data&) {
    comicId = rowInt(row, "comicId");
    comicType = rowInt(row, "comicType");
    title = rowText(row, "title");
    // The type has to be read before this test. Any other type keeps an empty image path and a
    // `storyNo` of 0, which `findNextComic` relies on to tell numbered episodes apart.
    if (comicType == TYPE_STORY) {
        titleImagePath = rowText(row, "titleImagePath");
        storyNo = rowInt(row, "storyNo");
    }
    bgmPath = rowText(row, "bgmPath");
    pageCount = rowInt(row, "pageCount");
    url = rowText(row, "url");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void StepBonus::read(const VariantMap& row, const Data&) {
    stepBonusId = rowInt(row, "stepBonusId");
    stepBonusType = rowInt(row, "stepBonusType");
    title = rowText(row, "title");
}

void StepBonusReward::read(const VariantMap& row, const Data&) {
    stepBonusId = rowInt(row, "stepBonusId");
    displayId = rowInt(row, "displayId");
    conditionValue = rowInt64(row, "conditionValue");
    rewardGroupId = rowInt64(row, "rewardGroupId");
    description = rowText(row, "description");
}

// Chosen by the type alone; the `title` of the record is that of the episode and plays no part
// here.
std::string Comic::getComicTitle() const {
    if (comicType == TYPE_STORY) return "반토르퀠";
    // A type that is neither of the two trips the assertion and ends at the empty string below, so
    // callers must be ready for an empty title.
    if (ASSERTED(comicType == TYPE_CHARACTER)) return "캐릭터 만화";
    return "";
}

std::vector<const StepBonusReward*> StepBonus::getStepBonusRewards() const {
    return rules().findStepBonusRewardsWithSort(stepBonusId);
}

std::vector<const Reward*> StepBonusReward::getRewards() const { return rules().findRewards(rewardGroupId); }

const LoginBonus* BonusTables::findLoginBonus(int32_t loginBonusId) const {
    return findFirst(_loginBonuses, [=](const LoginBonus& bonus) { return bonus.loginBonusId == loginBonusId; });
}

// Start and end are not compared with the clock, so bonuses that are over or still to come are in
// the list too.
std::vector<const LoginBonus*> BonusTables::findLoginBonusPtrListByType(LoginBonusType type) const {
    return findAll(_loginBonuses, [=](const LoginBonus& bonus) { return bonus.loginBonusType == type; });
}

// Needs both ids, since `displayId` counts within one bonus and the same number comes back in
// others.
const LoginBonusReward* BonusTables::findLoginBonusReward(int32_t loginBonusId, int32_t displayId) const {
    return findFirst(_loginBonusRewards, [=](const LoginBonusReward& reward) {
        return reward.loginBonusId == loginBonusId && reward.displayId == displayId;
    });
}

// Not sorted by day, unlike the step rewards below; a caller that depends on the order has to sort
// by `displayId`.
std::vector<const LoginBonusReward*> BonusTables::findLoginBonusRewards(int32_t loginBonusId) const {
    return findAll(_loginBonusRewards, [=](const LoginBonusReward& reward) { return reward.loginBonusId == loginBonusId; });
}

const Banner* BonusTables::findBanner(int32_t bannerId) const {
    return findFirst(_banners, [=](const Banner& banner) { return banner.bannerId == bannerId; });
}

// Gives the banners of the event whatever their period; use `findActiveEventBannerByEventId` for
// the current one.
std::vector<const EventBanner*> BonusTables::findEventBannersByEventId(int32_t eventId) const {
    return findAll(_eventBanners, [=](const EventBanner& banner) { return banner.eventId == eventId; });
}

const EventBanner* BonusTables::findActiveEventBannerByEventId(int32_t eventId) const {
    // Taken once before the search, so that every banner is held against the same moment.
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    return findFirst(_eventBanners, [=](const EventBanner& banner) {
        // Both ends belong to the period. With a start of 1000 and an end of 2000, the banner
        // matches at 1000 and at 2000 but not at 2001; with an end of 0 it matches from 1000
        // onwards.
        return banner.eventId == eventId && banner.startDatetime <= now && (banner.endDatetime == 0 || banner.endDatetime >= now);
    });
}

const EventBanner* BonusTables::findEventBannerByBannerId(int32_t bannerId) const {
    return findFirst(_eventBanners, [=](const EventBanner& banner) { return banner.bannerId == bannerId; });
}

const Comic* BonusTables::findComic(int32_t comicId) const {
    return findFirst(_comics, [=](const Comic& comic) { return comic.comicId == comicId; });
}

// Reads through `comic`, which must not be null. After story 4 it looks for story 5 of the same
// type, and a gap in the numbers ends the series. Comics without a number stay at 0 and look for a
// 1 that none of their type has, so they have no next one.
const Comic* BonusTables::findNextComic(const Comic* comic) const {
    return findFirst(_comics,
                     [=](const Comic& next) { return next.comicType == comic->comicType && next.storyNo == comic->storyNo + 1; });
}

const StepBonus* BonusTables::findStepBonus(int32_t stepBonusId) const {
    return findFirst(_stepBonuses, [=](const StepBonus& bonus) { return bonus.stepBonusId == stepBonusId; });
}

std::vector<const StepBonusReward*> BonusTables::findStepBonusRewardsWithSort(int32_t stepBonusId) const {
    auto rewards = findAll(_stepBonusRewards, [=](const StepBonusReward& reward) { return reward.stepBonusId == stepBonusId; });
    // Moves only the pointers, so the table keeps its own order. Rewards with the same `displayId`
    // stay in the order in which they were found.
    std::stable_sort(rewards.begin(), rewards.end(), [](const auto* a, const auto* b) { return a->displayId < b->displayId; });
    return rewards;
}

}  // namespace talvek::parameter::master

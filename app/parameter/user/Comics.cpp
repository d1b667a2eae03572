/*
 * Tracks which comics are read, rewarded or new. The flags live in the `comics` list, while
 * LocalStorage keeps the read marks and the time of the last look at the main comics. Each entry
 * needs its `master` set, since the searches follow it without a check.
 */
#include "app/parameter/user/Comics.h"

#include <algorithm>

#include "lib/Assert.h"
#include "lib/LocalStorage.h"

namespace talvek::parameter::user {

namespace {
template <class Test>
const Comic* findWhere(const std::vector<Comic>& comics, Test test) {
    // The result points into the vector itself, so anything that adds, removes or refills comics
    // can leave it dangling.
    const auto found = std::find_if(comics.begin(), comics.end(), test);
    return found != comics.end() ? &*found : nullptr;
}
}  // namespace

const Comic* Comics::findComic(int comicId) const {
    return findWhere(comics, [=](const Comic& comic) { return comic.master->comicId == comicId; });
}

// Goes by story number, not by place in the list: after story 4 comes the first entry with number
// 5. Null when no entry has that number. `comic` must not be null.
const Comic* Comics::findNextComic(const Comic* comic) const {
    return findWhere(comics, [=](const Comic& next) { return next.master->storyNo == comic->master->storyNo + 1; });
}

void Comics::readComic(const master::Comic* comic) {
    for (Comic& own : comics) {
        if (own.master->comicId != comic->comicId) continue;
        own.readFlag = true;
        // Comic 12 gets the key "alreadyRead12". A comic that isn't in the list writes nothing.
        const std::string key = Comic::KEY_ALREADY_READ + std::to_string(comic->comicId);
        LocalStorage::getInstance()->setBoolForKey(key.c_str(), true);
    }
}

// A rewarded comic counts as read too. Only the flags in memory change here.
void Comics::receiveComicReward(const master::Comic* comic) {
    for (Comic& own : comics)
        if (own.master->comicId == comic->comicId) own.readFlag = own.rewardReceivedFlag = true;
}

bool Comics::isReleasedNewMainComic() const {
    const auto lastRead = int64_t(LocalStorage::getInstance()->getDoubleForKey(Comic::KEY_LAST_READ_TIME_MAIN_COMIC, 0));
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    return std::any_of(comics.begin(), comics.end(), [=](const Comic& comic) {
        const int64_t start = comic.master->startDatetime;
        // Both ends count. With a last look at 100 and the time at 200, starts of 100 and 150 are
        // new, and 250 isn't out yet. If no look was ever stored, `lastRead` is 0 and every story
        // that is out counts as new.
        return comic.master->comicType == master::Comic::TYPE_STORY && start <= now && start >= lastRead;
    });
}

bool Comics::isReleasedNewComic(int comicType) const {
    if (comicType == master::Comic::TYPE_STORY) return isReleasedNewMainComic();
    // Character comics are never announced.
    (void)ASSERTED(comicType == master::Comic::TYPE_CHARACTER);
    return false;
}

// Stories that aren't out yet don't hold the answer back. With no story out it is true.
bool Comics::isAllMainComicRewardReceived() const {
    const int64_t now = UnixTime::getInstance()->getUnixTime();
    return std::none_of(comics.begin(), comics.end(), [=](const Comic& comic) {
        return comic.master->comicType == master::Comic::TYPE_STORY && comic.master->startDatetime <= now &&
               !comic.rewardReceivedFlag;
    });
}

// Unlike the main comics, these count whatever their start time is.
bool Comics::isAllCharacterComicRewardReceived() const {
    return std::none_of(comics.begin(), comics.end(), [](const Comic& comic) {
        return comic.master->comicType == master::Comic::TYPE_CHARACTER && !comic.rewardReceivedFlag;
    });
}

}  // namespace talvek::parameter::user

#pragma once

#include <vector>

#include "app/parameter/master/BonusTables.h"

namespace talvek::parameter::user {

class Comic {
public:
    // Followed by the comic's id.
    static constexpr auto KEY_ALREADY_READ = "alreadyRead";
    // When the player last opened the list of main comics, as a double.
    static constexpr auto KEY_LAST_READ_TIME_MAIN_COMIC = "Comic::KEY_LAST_READ_TIME_MAIN_COMIC";

    const master::Comic* master = nullptr;
    bool readFlag = false;
    bool rewardReceivedFlag = false;
};

// What the player has read of the comics. The main comic has numbered stories; the others are about characters.
class Comics {
public:
    // One for each comic that there is.
    std::vector<Comic> comics;

    const Comic* findComic(int comicId) const;
    const Comic* findNextComic(const Comic* comic) const;
    void readComic(const master::Comic* comic);
    void readComic(const Comic* comic) { readComic(comic->master); }
    void receiveComicReward(const master::Comic* comic);
    void receiveComicReward(const Comic* comic) { receiveComicReward(comic->master); }

    // Whether a main comic came out since the player last looked.
    bool isReleasedNewMainComic() const;
    bool isReleasedNewComic() const { return isReleasedNewMainComic(); }
    // By `master::Comic::comicType`.
    bool isReleasedNewComic(int comicType) const;
    bool isAllMainComicRewardReceived() const;
    bool isAllCharacterComicRewardReceived() const;
    bool isAllComicRewardReceived() const { return isAllMainComicRewardReceived() && isAllCharacterComicRewardReceived(); }
};

}  // namespace talvek::parameter::user

#pragma once

#include <functional>

#include "app/parameter/user/Reward.h"

namespace talvek::parameter::user {

// Something that waits in the gift box.
class Gift {
public:
    int64_t userGiftId = 0;
    Reward reward;
    std::string comment;
    int64_t limitDatetime = 0;
    // The player hasn't seen it yet.
    bool newFlag = false;
};

// The gift box, as far as the server told.
class GiftManager {
public:
    std::vector<std::shared_ptr<Gift>> gifts;
    // From the last answer, for the next request.
    int64_t lastReceiptDatetime = 0;
    // What the badges show. Whoever sends something into the box adds to it.
    int32_t giftCount = 0;

    static GiftManager* getInstance();
    static void destroyInstance();

    // One that is listed already is replaced.
    void addGift(std::shared_ptr<Gift> gift);
    std::shared_ptr<Gift> getGift(int64_t userGiftId) const;
    // It was received.
    void openGift(int64_t userGiftId);
    void removeLimitGift();
    // Without those whose time is over.
    const std::vector<std::shared_ptr<Gift>>& getGiftList();

    // Whether the player hasn't seen it on this device.
    bool isNew(int64_t userGiftId);
    // The player has seen the list.
    void readAll();

    // How long the list is good for.
    void setTimer(int64_t seconds);
    // What is left of that; 0 or less when it is time to ask again.
    int64_t getElapsedSeconds() const;
    // The list may be wrong: the next look asks for the whole box.
    void invalidate();
    // For another account.
    void reset();

private:
    void removeIf(const std::function<bool(const Gift&)>& test);

    int64_t _refreshDeadline = 0;
    std::vector<int64_t> _viewedGiftIds;
    bool _viewedLoaded = false;
};

}  // namespace talvek::parameter::user

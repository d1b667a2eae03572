#pragma once

namespace talvek {

// What the game reports to analytics and advertising kits.
class IAdwareObject {
public:
    // Whether the player wants notices.
    virtual void pushEnabled(bool enabled) = 0;
    virtual void setDebugMode(bool debug) = 0;
    virtual void appDidFinishLaunching() = 0;
    virtual void appDidEnterBackground() = 0;
    virtual void appWillEnterForeground() = 0;
    virtual void completeLogin(const char* userId) = 0;
    virtual void completeTutorial() = 0;
    virtual void completePurchase(const char* transaction, const char* productId, double price, const char* currency) = 0;
    virtual void completeRankUp() = 0;
    virtual void completeStoryForBeginner() = 0;
    virtual void completeFirstCoinPaidGacha() = 0;
    virtual ~IAdwareObject() = default;
};

}  // namespace talvek

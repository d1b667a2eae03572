#pragma once

#include <string>

#include "lib/adware/IAdwareObject.h"

namespace talvek {

// Reports to IGAWorks. Silent until the debug mode has been set, on or off.
class TalvekIgaworksAdware : public IAdwareObject {
public:
    TalvekIgaworksAdware(std::string appKey, std::string hashKey);

    // Heard at all times.
    void pushEnabled(bool enabled) override;
    void setDebugMode(bool debug) override;
    void appDidFinishLaunching() override;
    void appDidEnterBackground() override;
    void appWillEnterForeground() override;
    void completeLogin(const char* userId) override;
    void completeTutorial() override;
    void completePurchase(const char* transaction, const char* productId, double price, const char* currency) override;
    void completeRankUp() override;
    void completeStoryForBeginner() override {}
    void completeFirstCoinPaidGacha() override;

private:
    // Once for the player's first time, once for a return.
    void reach(const std::string& milestone) const;

    std::string _appKey, _hashKey;
    bool _muted = true;
};

}  // namespace talvek

#pragma once

#include <string>

#include "lib/adware/IAdwareObject.h"

namespace talvek {

// Reports to Toast analytics. Silent until the debug mode has been set, on or off.
class TalvekToastAdware : public IAdwareObject {
public:
    TalvekToastAdware(std::string appKey, std::string companyId);

    void pushEnabled(bool) override {}
    void setDebugMode(bool debug) override;
    void appDidFinishLaunching() override;
    void appDidEnterBackground() override;
    void appWillEnterForeground() override;
    // The kit does not learn who plays.
    void completeLogin(const char* userId) override;
    void completeTutorial() override;
    void completePurchase(const char* transaction, const char* productId, double price, const char* currency) override;
    void completeRankUp() override;
    void completeStoryForBeginner() override {}
    void completeFirstCoinPaidGacha() override;

private:
    void reach(const char* type, const char* code, const char* name) const;

    std::string _appKey, _companyId;
    bool _muted = true;
};

}  // namespace talvek

/*
 * Lets the game report to many kits as if to one: the manager implements the same interface as the
 * kits, and each override passes its method and arguments to `tell`. Nothing is stored for later,
 * so a kit misses the reports made before it was added.
 */
#pragma once

#include <utility>
#include <vector>

#include "lib/adware/IAdwareObject.h"

namespace talvek {

// Passes every report on to all kits, in the order in which they were added.
class AdwareManager : public IAdwareObject {
public:
    static AdwareManager* getInstance();

    // It must live on; the manager does not own it.
    void addAdware(IAdwareObject* adware) { _adwares.push_back(adware); }

    void pushEnabled(bool enabled) override { tell(&IAdwareObject::pushEnabled, enabled); }
    void setDebugMode(bool debug) override { tell(&IAdwareObject::setDebugMode, debug); }
    void appDidFinishLaunching() override { tell(&IAdwareObject::appDidFinishLaunching); }
    void appDidEnterBackground() override { tell(&IAdwareObject::appDidEnterBackground); }
    void appWillEnterForeground() override { tell(&IAdwareObject::appWillEnterForeground); }
    void completeLogin(const char* userId) override { tell(&IAdwareObject::completeLogin, userId); }
    void completeTutorial() override { tell(&IAdwareObject::completeTutorial); }
    void completePurchase(const char* transaction, const char* productId, double price, const char* currency) override {
        tell(&IAdwareObject::completePurchase, transaction, productId, price, currency);
    }
    void completeRankUp() override { tell(&IAdwareObject::completeRankUp); }
    void completeStoryForBeginner() override { tell(&IAdwareObject::completeStoryForBeginner); }
    void completeFirstCoinPaidGacha() override { tell(&IAdwareObject::completeFirstCoinPaidGacha); }

private:
    // `Parameters` is deduced from the method and from the arguments, and both must agree exactly,
    // so an override has to pass on its parameters with unchanged types. The call through the
    // pointer is virtual and ends in each kit's own override.
    template <class... Parameters>
    void tell(void (IAdwareObject::*report)(Parameters...), Parameters... arguments) {
        for (IAdwareObject* adware : _adwares) (adware->*report)(arguments...);
    }

    static AdwareManager* s_instance;
    std::vector<IAdwareObject*> _adwares;
};

}  // namespace talvek

#pragma once

#include <functional>
#include <string>

#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// Sets the clock by the server's, and the title screen's layout. A failure tells the player nothing.
class DateGet : public ApiHttp {
public:
    static DateGet* create() { return make<DateGet>(); }
    void request();
};

// Whether a function of the server is open; the error popup says so if it is not.
class FunctionMaintenanceCheck : public ApiHttp {
public:
    static FunctionMaintenanceCheck* create() { return make<FunctionMaintenanceCheck>(); }
    void request(const std::string& apiName, const std::function<void()>& callback);
};

// What the home screen shows when it opens.
class HomeBefore : public ApiHttp {
public:
    static HomeBefore* create() { return make<HomeBefore>(); }
    void request(const std::function<void()>& callback);
};

// Has the server check a store's receipt and hand out the goods. The caller sets the callbacks.
class Purchase : public ApiHttp {
public:
    static Purchase* create() { return make<Purchase>(); }
    void verifyAndroidReceipt(const std::string& orderId, const std::string& purchaseData, const std::string& signature);
    void verifyIosReceipt(const std::string& transactionId, const std::string& receipt);
};

// Reports that the player leaves for a page outside the game. A failure tells the player nothing.
class TransitionExecute : public ApiHttp {
public:
    enum DestinationType { PLAYLIST = 1, WIKI, TRAINING_TIPS = 4 };

    static TransitionExecute* create() { return make<TransitionExecute>(); }
    void request(DestinationType destination);
};

}  // namespace talvek::api

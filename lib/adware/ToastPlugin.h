#pragma once

namespace talvek {

// The calls of the Toast analytics kit. Where the app comes without it, nothing happens.
class ToastPlugin {
public:
    static void sendStartSession(const char* appKey, const char* companyId, const char* version);
    static void traceActivation();
    static void traceDeactivation();
    static void setUserId(const char* userId);
    static void completeRankUp(int level);
    static void sendEvent(const char* type, const char* code, const char* param1, const char* param2, double value, int level);
    // The kit counts in KRW and knows no transactions.
    static void tracePurchase(const char* transaction, const char* productId, double price, const char* currency);
};

}  // namespace talvek

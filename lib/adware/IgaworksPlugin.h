#pragma once

namespace talvek {

// The calls of the IGAWorks kit. Where the app comes without it, nothing happens.
class IgaworksPlugin {
public:
    static void pushEnabled(bool enabled);
    // The kit finds its keys in the app's manifest.
    static void sendStartSession(const char* appKey, const char* hashKey, const char* version);
    static void traceActivation();
    static void traceDeactivation();
    static void setUserId(const char* userId);
    static void firstTimeExperience(const char* name);
    static void retention(const char* name);
    static void tracePurchase(const char* transaction, const char* productId, double price, const char* currency);
};

}  // namespace talvek

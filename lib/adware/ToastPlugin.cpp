/*
 * Forwards analytics calls to methods of one Java class through `Jni::call`, each with a
 * hand-written method signature. The values in braces must match that signature in number and
 * order, since the compiler can't check one against the other. C strings are wrapped in
 * `std::string` on the way, so those pointers must not be null.
 */
#include "lib/adware/ToastPlugin.h"

#include <string>

#include "engine/host/Jni.h"
#include "lib/Names.h"

namespace talvek {

namespace {

constexpr auto ANALYTICS = "com/toast/android/analytics/GameAnalytics";
constexpr auto OF_ACTIVITY = "(Landroid/app/Activity;)I";

}  // namespace

void ToastPlugin::sendStartSession(const char* appKey, const char* companyId, const char* version) {
    Jni::call(ANALYTICS, "initializeSdk", "(Landroid/content/Context;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Z)I",
              {Jni::context(), std::string(appKey), std::string(companyId), std::string(version), false});
}

void ToastPlugin::traceActivation() { Jni::call(ANALYTICS, "traceActivation", OF_ACTIVITY, {Jni::context()}); }
void ToastPlugin::traceDeactivation() { Jni::call(ANALYTICS, "traceDeactivation", OF_ACTIVITY, {Jni::context()}); }

// Activation is traced only once the Java method was found and returned 0; any other outcome ends
// here without it.
void ToastPlugin::setUserId(const char* userId) {
    const auto result = Jni::call(ANALYTICS, "setUserId", "(Ljava/lang/String;Z)I", {std::string(userId), false});
    if (result.found && result.number == 0) traceActivation();
}

void ToastPlugin::completeRankUp(int level) { Jni::call(ANALYTICS, "traceLevelUp", "(I)I", {level}); }

void ToastPlugin::sendEvent(const char* type, const char* code, const char* param1, const char* param2, double value, int level) {
    Jni::call(ANALYTICS, "traceEvent", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;DI)I",
              {std::string(type), std::string(code), std::string(param1), std::string(param2), value, level});
}

// The price fills both float arguments unchanged and goes out as KRW, so no conversion takes place
// here.
void ToastPlugin::tracePurchase(const char*, const char* productId, double price, const char*) {
    Jni::call(ANALYTICS, "tracePurchase", "(Ljava/lang/String;FFLjava/lang/String;I)I",
              {std::string(productId), price, price, std::string("KRW"), 1});
}

}  // namespace talvek

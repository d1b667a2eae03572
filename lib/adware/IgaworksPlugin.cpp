/*
 * Passes reports to Java over JNI, with class, method and signature given as text, so the C++
 * compiler can't notice a mismatch with the Java side. `traceActivation` and `traceDeactivation`
 * open and close a session.
 */
#include "lib/adware/IgaworksPlugin.h"

#include <string>

#include "engine/host/Jni.h"
#include "lib/Names.h"

namespace talvek {

namespace {
constexpr auto COMMON = "com/igaworks/IgawCommon";
constexpr auto ADBRIX = "com/igaworks/adbrix/IgawAdbrix";
constexpr auto LIVE_OPS = "com/igaworks/liveops/IgawLiveOps";
constexpr auto ACTIVITY = "jp.co.brenmoss.vantorquelle.AppActivity";
constexpr auto OF_CONTEXT = "(Landroid/content/Context;)V";
constexpr auto OF_TEXT = "(Ljava/lang/String;)V";
}  // namespace

void IgaworksPlugin::pushEnabled(bool enabled) {
    Jni::call(LIVE_OPS, "enableService", "(Landroid/content/Context;Z)V", {Jni::context(), enabled});
}

// The three arguments are unused; only the context is handed over.
void IgaworksPlugin::sendStartSession(const char*, const char*, const char*) {
    Jni::call(COMMON, "startApplication", OF_CONTEXT, {Jni::context()});
}

void IgaworksPlugin::traceActivation() {
    Jni::call(COMMON, "startSession", OF_CONTEXT, {Jni::context()});
    Jni::call(LIVE_OPS, "resume", OF_CONTEXT, {Jni::context()});
}

void IgaworksPlugin::traceDeactivation() { Jni::call(COMMON, "endSession", "()V"); }

void IgaworksPlugin::setUserId(const char* userId) {
    // The user is named before the live service is initialised and the session starts. `userId`
    // must not be null, as a `std::string` is made of it.
    Jni::call(COMMON, "setUserId", OF_TEXT, {std::string(userId)});
    Jni::call(LIVE_OPS, "initialize", OF_CONTEXT, {Jni::context()});
    traceActivation();
}

void IgaworksPlugin::firstTimeExperience(const char* name) {
    Jni::call(ADBRIX, "firstTimeExperience", OF_TEXT, {std::string(name)});
}

void IgaworksPlugin::retention(const char* name) { Jni::call(ADBRIX, "retention", OF_TEXT, {std::string(name)}); }

// Goes to the app's own activity class instead of the kit's, and without the currency.
void IgaworksPlugin::tracePurchase(const char* transaction, const char* productId, double price, const char*) {
    Jni::call(ACTIVITY, "PurchaseLog", "(Ljava/lang/String;Ljava/lang/String;D)V",
              {std::string(transaction), std::string(productId), price});
}

}  // namespace talvek

/*
 * Translates the game's reports into calls of `IgaworksPlugin`, most of them behind a flag that
 * begins as muted. `setDebugMode` has to come before `appDidFinishLaunching`, or the start of the
 * session is dropped: what arrives while muted is not sent later.
 */
#include "lib/adware/TalvekIgaworksAdware.h"

#include <utility>

#include "lib/adware/IgaworksPlugin.h"

namespace talvek {

namespace {
constexpr auto VERSION = "2.0.1";
}

TalvekIgaworksAdware::TalvekIgaworksAdware(std::string appKey, std::string hashKey)
    : _appKey(std::move(appKey)), _hashKey(std::move(hashKey)) {}

void TalvekIgaworksAdware::pushEnabled(bool enabled) { IgaworksPlugin::pushEnabled(enabled); }
// The argument is ignored, and nothing sets the flag back.
void TalvekIgaworksAdware::setDebugMode(bool) { _muted = false; }

void TalvekIgaworksAdware::appDidFinishLaunching() {
    if (!_muted) IgaworksPlugin::sendStartSession(_appKey.c_str(), _hashKey.c_str(), VERSION);
}

void TalvekIgaworksAdware::appDidEnterBackground() {
    if (!_muted) IgaworksPlugin::traceDeactivation();
}

void TalvekIgaworksAdware::appWillEnterForeground() {
    if (!_muted) IgaworksPlugin::traceActivation();
}

void TalvekIgaworksAdware::completeLogin(const char* userId) {
    if (!_muted) IgaworksPlugin::setUserId(userId);
}

void TalvekIgaworksAdware::completePurchase(const char* transaction, const char* productId, double price, const char* currency) {
    if (!_muted) IgaworksPlugin::tracePurchase(transaction, productId, price, currency);
}

void TalvekIgaworksAdware::completeTutorial() { reach("completeTutorial"); }
void TalvekIgaworksAdware::completeRankUp() { reach("completeRankUp_lv_5"); }
void TalvekIgaworksAdware::completeFirstCoinPaidGacha() { reach("completeFirstCoinPaidGacha"); }

void TalvekIgaworksAdware::reach(const std::string& milestone) const {
    if (_muted) return;
    // "completeTutorial" goes out as "new_completeTutorial" here and under its plain name below.
    // The joined text lives only until the call returns, so the plugin must copy it, as it does.
    IgaworksPlugin::firstTimeExperience(("new_" + milestone).c_str());
    IgaworksPlugin::retention(milestone.c_str());
}

}  // namespace talvek

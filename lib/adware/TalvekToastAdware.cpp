/*
 * Turns the app's lifecycle and progress callbacks into calls of `ToastPlugin`, using the key and
 * company id given at construction. The reports pass one shared gate, `_muted`, which starts out
 * true and is cleared by `setDebugMode`. That call must therefore come before
 * `appDidFinishLaunching`, or the session start is dropped rather than queued. The milestones
 * reach the gate through `reach`.
 */
#include "lib/adware/TalvekToastAdware.h"

#include <utility>

#include "lib/adware/ToastPlugin.h"

namespace talvek {

namespace {
constexpr auto VERSION = "2.0.1";
}

TalvekToastAdware::TalvekToastAdware(std::string appKey, std::string companyId)
    : _appKey(std::move(appKey)), _companyId(std::move(companyId)) {}

void TalvekToastAdware::setDebugMode(bool) { _muted = false; }

void TalvekToastAdware::appDidFinishLaunching() {
    if (!_muted) ToastPlugin::sendStartSession(_appKey.c_str(), _companyId.c_str(), VERSION);
}

void TalvekToastAdware::appDidEnterBackground() {
    if (!_muted) ToastPlugin::traceDeactivation();
}

void TalvekToastAdware::appWillEnterForeground() {
    if (!_muted) ToastPlugin::traceActivation();
}

void TalvekToastAdware::completeLogin(const char*) {
    if (!_muted) ToastPlugin::traceActivation();
}

void TalvekToastAdware::completePurchase(const char* transaction, const char* productId, double price, const char* currency) {
    if (!_muted) ToastPlugin::tracePurchase(transaction, productId, price, currency);
}

void TalvekToastAdware::completeTutorial() { reach("TUTORIAL", "TUTORIAL_FINISH", "Finish"); }
void TalvekToastAdware::completeRankUp() { reach("LEVEL", "LEVEL_RankUp_lv5", "level_5"); }
void TalvekToastAdware::completeFirstCoinPaidGacha() { reach("GACHA", "GACHA_FIRST", "First"); }

// The milestone's name and the platform travel as the event's two parameters; value and level are
// 1 for every milestone.
void TalvekToastAdware::reach(const char* type, const char* code, const char* name) const {
    if (!_muted) ToastPlugin::sendEvent(type, code, name, "android", 1, 1);
}

}  // namespace talvek

#include "lib/platform/ExternalApplyBridge.h"

#include <utility>

#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {

std::function<void(SnsType, std::vector<std::string>)> _onAuthCompleted;

void complete(SnsType kind, std::vector<std::string> tokens) {
    if (!ASSERTED(_onAuthCompleted)) return;
    // Emptied first: the callback may ask for the next login.
    const auto callback = std::exchange(_onAuthCompleted, nullptr);
    callback(kind, std::move(tokens));
}

}  // namespace

void externalApplyBridge::postMail(const std::string& receiver, const std::string& subject, const std::string& text) {
    Platform::call("postMail", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", {receiver, subject, text});
}

void externalApplyBridge::authorize(SnsType kind, std::function<void(SnsType, std::vector<std::string>)> callback) {
    _onAuthCompleted = std::move(callback);
    Platform::call("login", "(I)V", {static_cast<int>(kind)});
}

}  // namespace talvek

extern "C" JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_PlatformBridge_nativeOnGotToken(JNIEnv* env, jclass, jint kind,
                                                                                                   jobjectArray tokens) {
    engine::runOnEngineThread([kind = talvek::SnsType(kind), tokens = engine::Jni::texts(env, tokens)]() mutable {
        talvek::complete(kind, std::move(tokens));
    });
}

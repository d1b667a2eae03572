#include "lib/platform/Platform.h"

#include "lib/Assert.h"
#include "lib/platform/Device.h"

namespace talvek {

std::string Platform::_canonicalName;
std::unique_ptr<Platform> Platform::_instance;

Platform::Platform() = default;
Platform::~Platform() = default;

Platform* Platform::getInstance() {
    if (!_instance) {
        _instance.reset(new Platform);
        _instance->init();
    }
    return _instance.get();
}

void Platform::init() { _device = std::make_unique<Device>(); }

Jni::Result Platform::call(const char* method, const char* signature, std::initializer_list<Jni::Value> arguments) {
    const Jni::Result result = Jni::call(_canonicalName, method, signature, arguments);
    ASSERTED(result.found);
    return result;
}

}  // namespace talvek

using talvek::Platform;

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_PlatformBridge_nativeAppInit(JNIEnv* env, jclass, jstring bridgeClass) {
    Platform::_canonicalName = engine::Jni::text(env, bridgeClass);
}

// There is no debug mode.
JNIEXPORT jint JNICALL Java_jp_co_brenmoss_vantorquelle_PlatformBridge_getDebugFlag(JNIEnv*, jclass) { return 0; }
}

#include "lib/platform/DeviceMotion.h"

#include "engine/host/Jni.h"
#include "lib/Assert.h"
#include "lib/Singleton.h"

namespace talvek {

namespace {

Singleton<DeviceMotion> instance;

void callJava(const char* method) {
    const Jni::Result result = Jni::call("jp/co/brenmoss/vantorquelle/DeviceMotion", method, "()V");
    ASSERTED(result.found);
}

}  // namespace

DeviceMotion* DeviceMotion::getInstance() { return instance.get(); }
void DeviceMotion::destroyInstance() { instance.destroy(); }
DeviceMotion::~DeviceMotion() { stop(); }

void DeviceMotion::start() { callJava("start"); }
void DeviceMotion::stop() { callJava("stop"); }

void DeviceMotion::setQuat(const Quaternion& rotation) {
    const std::lock_guard lock(_mutex);
    _rotation = rotation;
}

Quaternion DeviceMotion::getQuat() const {
    static const Quaternion toGame = Quaternion::fromAxis({0, 0, 1}, 180) * Quaternion::fromAxis({1, 0, 0}, 90);
    const std::lock_guard lock(_mutex);
    return toGame * _rotation;
}

}  // namespace talvek

extern "C" JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_DeviceMotion_updateRotationQuat(JNIEnv* env, jclass,
                                                                                                   jfloatArray values) {
    const auto turn = engine::Jni::floats(env, values);
    if (turn.size() >= 4) talvek::DeviceMotion::getInstance()->setQuat({turn[1], turn[2], turn[3], turn[0]});
}

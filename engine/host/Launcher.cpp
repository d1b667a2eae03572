// What the Java classes of the app's start ask of the library.
#include "engine/file/FileUtils.h"
#include "engine/host/Jni.h"
#include "engine/kit/Kit.h"

using namespace engine;

extern "C" {

JNIEXPORT jstring JNICALL Java_jp_co_brenmoss_vantorquelle_AppActivity_writablePath(JNIEnv* env, jclass) {
    return Jni::toJava(env, FileUtils::writablePath());
}

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Script_log(JNIEnv* env, jclass, jstring line) {
    kit::log(Jni::text(env, line));
}

}  // extern "C"

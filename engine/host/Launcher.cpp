// What the Java classes of the app's start ask of the library.
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Application.h"
#include "engine/host/Jni.h"
#include "engine/kit/Kit.h"

using namespace engine;

namespace {

// The first request lets the game save; a second one ends a game that hangs.
void quitOnSignal(int signal) {
    std::signal(signal, SIG_DFL);
    Application::getInstance()->quit();
}

int runApplication(const std::vector<std::string>& arguments) {
    Application* const application = Application::getInstance();
    if (!application) {
        logLine("The library holds no application");
        return 1;
    }
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, quitOnSignal);
    return application->run(arguments);
}

}  // namespace

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_AppActivity_run(JNIEnv* env, jclass, jobjectArray arguments) {
    const int code = runApplication(Jni::texts(env, arguments));
    // Detached threads still work with what destructors at exit, Java's too, would take away.
    std::fflush(nullptr);
    _exit(code);
}

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_AppActivity_quit(JNIEnv*, jclass) {
    if (Application* const application = Application::getInstance()) application->quit();
}

JNIEXPORT jstring JNICALL Java_jp_co_brenmoss_vantorquelle_AppActivity_writablePath(JNIEnv* env, jclass) {
    return Jni::toJava(env, FileUtils::writablePath());
}

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Script_log(JNIEnv* env, jclass, jstring line) {
    kit::log(Jni::text(env, line));
}

}  // extern "C"

#pragma once

#include <jni.h>

#include <cstdint>
#include <initializer_list>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/ByteBuffer.h"

namespace engine {

// Calls static Java methods, and turns the arguments of natives into our own values. Any thread.
class Jni {
public:
    // What a method answered, in the field of its kind. Not found: no such class or method, arguments that do not fit, or
    // no Java VM. The caller reports that; the journal has every attempt.
    struct Result {
        bool found = false;
        int64_t number = 0;
        double real = 0;
        std::string text;
        ByteBuffer bytes;
    };
    using Value = std::variant<bool, int, int64_t, double, std::string, ByteBuffer, jobject>;

    // The class is written with slashes or dots. The signature decides how arguments and result are converted. A Java
    // exception is logged and gives an empty result.
    static Result call(const std::string& className, const char* method, const char* signature,
                       std::initializer_list<Value> arguments = {});
    // The activity, kept for good.
    static jobject context();

    // --- For the bodies of natives. Null gives an empty value.
    static std::string text(JNIEnv* env, jstring text);
    static std::vector<std::string> texts(JNIEnv* env, jobjectArray texts);
    static ByteBuffer bytes(JNIEnv* env, jbyteArray bytes);
    static std::vector<float> floats(JNIEnv* env, jfloatArray floats);
    static jstring toJava(JNIEnv* env, const std::string& text);

    // --- For tests and the host.
    // The app is loaded by a Java VM. A process without one (tests, tools) gets its own by this or by the first call. With
    // the VM, the Java side has told the library its names.
    static bool startVm();
    // Prepares an answer of the Java side, or lets it call now: see `Script.java` for the lines. False for one that makes no
    // sense.
    static bool script(const std::string& line);
    // Waits until the Java thread has nothing left to do.
    static void settle();
    // A person plays from now on: the Java side asks him, whatever was scripted.
    static void handOver();
    // Whether a question to him is open.
    static bool isAsking();
};

}  // namespace engine

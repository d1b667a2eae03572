/*
 * Reaches static Java methods from native threads and copies strings and arrays across the border.
 * A call gets the thread's environment, opens a frame for local references, looks up class and
 * method, checks and converts the arguments against the signature, and copies the answer into
 * plain values before the frame closes. All of this hangs on one shared VM pointer, set either
 * when Java loads the library or when the process starts a VM of its own. That start is tried at
 * most once, and it has to store the pointer before it makes its own first Java call.
 */
#include "engine/host/Jni.h"

#include <dlfcn.h>

#include <algorithm>
#include <atomic>
#include <clocale>
#include <filesystem>

#include "engine/base/Text.h"
#include "engine/kit/Kit.h"

namespace engine {

namespace {

constexpr auto ACTIVITY_CLASS = "jp/co/brenmoss/vantorquelle/AppActivity";
constexpr auto SCRIPT_CLASS = "jp/co/brenmoss/vantorquelle/Script";
constexpr auto PROMPT_CLASS = "jp/co/brenmoss/vantorquelle/Prompt";
constexpr auto BRIDGE_CLASS = "PlatformBridge";
constexpr jint VERSION = JNI_VERSION_1_8;
// The capacity a frame asks for: one call needs room for its class, its object arguments, the
// classes they are checked against, and its result.
constexpr jint MOST_LOCAL_REFERENCES = 32;

// Atomic because the thread that sets it need not be the one that reads it.
std::atomic<JavaVM*> theVm{nullptr};

// Gives the thread back to itself when it ends. Threads that Java made never get one.
struct Attachment {
    ~Attachment() { theVm.load()->DetachCurrentThread(); }
};

// Null without a VM.
JNIEnv* environment() {
    if (!theVm && !Jni::startVm()) return nullptr;
    JavaVM* const vm = theVm;
    JNIEnv* env = nullptr;
    // Succeeds for threads of Java, for the one that started the VM, and for later calls of a
    // thread attached below. The first two thus never reach the `Attachment`, which would detach
    // them.
    if (vm->GetEnv(reinterpret_cast<void**>(&env), VERSION) == JNI_OK) return env;
    // A daemon does not hold up the VM's shutdown.
    if (vm->AttachCurrentThreadAsDaemon(reinterpret_cast<void**>(&env), nullptr) != JNI_OK) return nullptr;
    // Built on the thread's first pass and destroyed at its end, so one attach is matched by one
    // detach.
    thread_local const Attachment attachment;
    return env;
}

// A thread without a Java method below never frees local references by itself.
class LocalFrame {
public:
    explicit LocalFrame(JNIEnv* env) : _env(env) { _env->PushLocalFrame(MOST_LOCAL_REFERENCES); }
    // Frees the local references made since the push. No local `jobject` may outlive this, so
    // results are copied or made global first.
    ~LocalFrame() { _env->PopLocalFrame(nullptr); }
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;

private:
    JNIEnv* _env;
};

// A pending exception makes the next call of the VM undefined.
bool clearException(JNIEnv* env, bool report) {
    if (!env->ExceptionCheck()) return false;
    if (report) env->ExceptionDescribe();
    env->ExceptionClear();
    return true;
}

jbyteArray toJava(JNIEnv* env, const ByteBuffer& bytes) {
    const auto size = static_cast<jsize>(bytes.size());
    jbyteArray result = env->NewByteArray(size);
    if (result) env->SetByteArrayRegion(result, 0, size, reinterpret_cast<const jbyte*>(bytes.bytes()));
    return result;
}

// The next type of a signature, from `at` on: "I", "[B", "Ljava/lang/String;".
std::string typeAt(const std::string& signature, size_t at) {
    // Skips the dimensions of an array, then runs to the semicolon for a class. In
    // "(I[BLjava/lang/String;)V", 1 gives "I", 2 gives "[B" and 4 gives "Ljava/lang/String;". At
    // the closing parenthesis the result is ")", which fits no value, so surplus arguments are
    // refused.
    size_t end = signature.find_first_not_of('[', at);
    if (end != std::string::npos && signature[end] == 'L') end = signature.find(';', end);
    return end == std::string::npos ? "" : signature.substr(at, end + 1 - at);
}

// False when the value does not fit the type.
bool convert(JNIEnv* env, const Jni::Value& value, const std::string& type, jvalue& out) {
    // The comma stores the value first and then yields whether the type matches, so after a
    // mismatch `out` is filled but must not be used. Nothing is widened: an int for "J" is
    // refused.
    if (const auto* flag = std::get_if<bool>(&value)) return out.z = *flag, type == "Z";
    if (const auto* number = std::get_if<int>(&value)) return out.i = *number, type == "I";
    if (const auto* number = std::get_if<int64_t>(&value)) return out.j = *number, type == "J";
    if (const auto* text = std::get_if<std::string>(&value)) return out.l = Jni::toJava(env, *text), type == "Ljava/lang/String;";
    if (const auto* bytes = std::get_if<ByteBuffer>(&value)) return out.l = toJava(env, *bytes), type == "[B";
    if (const auto* number = std::get_if<double>(&value)) {
        if (type == "F") return out.f = static_cast<float>(*number), true;
        return out.d = *number, type == "D";
    }
    out.l = std::get<jobject>(value);
    // Arrays are refused here, since they begin with "[". For a class the "L" and ";" come off:
    // "Landroid/content/Context;" is looked up as "android/content/Context". A null object fits
    // any class that exists.
    if (type.size() < 3 || type[0] != 'L') return false;
    const jclass wanted = env->FindClass(type.substr(1, type.size() - 2).c_str());
    return wanted && (!out.l || env->IsInstanceOf(out.l, wanted));
}

bool convert(JNIEnv* env, const std::string& signature, std::initializer_list<Jni::Value> values, std::vector<jvalue>& out) {
    // Starts behind the opening parenthesis and moves on by the length of each type. For "(IZ)V"
    // and the values 5 and true it goes 1, 2, 3 and ends on the closing parenthesis. With 5 alone
    // it ends on "Z", so missing arguments are refused too.
    size_t at = 1;
    for (const auto& value : values) {
        const std::string type = typeAt(signature, at);
        out.emplace_back();
        if (!convert(env, value, type, out.back())) return false;
        at += type.size();
    }
    return at < signature.size() && signature[at] == ')';
}

std::string show(const Jni::Value& value) {
    if (const auto* flag = std::get_if<bool>(&value)) return *flag ? "true" : "false";
    if (const auto* number = std::get_if<int>(&value)) return std::to_string(*number);
    if (const auto* number = std::get_if<int64_t>(&value)) return std::to_string(*number);
    if (const auto* number = std::get_if<double>(&value)) return format("%.9g", *number);
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* bytes = std::get_if<ByteBuffer>(&value)) return format("[%zu bytes]", size_t(bytes->size()));
    return std::get<jobject>(value) ? "object" : "null";
}

// "method|argument|...", with the class in front when it is not the bridge's.
std::string describe(const std::string& className, const char* method, std::initializer_list<Jni::Value> arguments) {
    // Without a slash `find_last_of` gives npos, and adding 1 wraps to 0, which keeps the whole
    // name.
    const std::string owner = className.substr(className.find_last_of('/') + 1);
    std::string line = owner.empty() || owner == BRIDGE_CLASS ? method : owner + "." + method;
    for (const auto& argument : arguments) line += "|" + show(argument);
    return line;
}

void invoke(JNIEnv* env, jclass type, jmethodID method, const std::string& resultType, const jvalue* arguments,
            Jni::Result& result) {
    // Whole numbers and flags widen into `number`, both floating types into `real`. An object that
    // is neither a string nor a byte array is dropped, and the result stays empty.
    switch (resultType[0]) {
        case 'V': env->CallStaticVoidMethodA(type, method, arguments); break;
        case 'Z': result.number = env->CallStaticBooleanMethodA(type, method, arguments); break;
        case 'I': result.number = env->CallStaticIntMethodA(type, method, arguments); break;
        case 'J': result.number = env->CallStaticLongMethodA(type, method, arguments); break;
        case 'F': result.real = env->CallStaticFloatMethodA(type, method, arguments); break;
        case 'D': result.real = env->CallStaticDoubleMethodA(type, method, arguments); break;
        default: {
            const jobject object = env->CallStaticObjectMethodA(type, method, arguments);
            // Reading the object would call the VM with an exception pending. The caller clears
            // it.
            if (env->ExceptionCheck()) break;
            if (resultType == "Ljava/lang/String;") result.text = Jni::text(env, static_cast<jstring>(object));
            if (resultType == "[B") result.bytes = Jni::bytes(env, static_cast<jbyteArray>(object));
        }
    }
}

enum class Logged { No, Yes };

Jni::Result callStatic(const std::string& className, const char* method, const std::string& signature,
                       std::initializer_list<Jni::Value> arguments = {}, Logged logged = Logged::No) {
    const auto note = [&](const char* prefix) {
        if (logged == Logged::Yes) kit::log(prefix + describe(className, method, arguments));
    };
    JNIEnv* const env = environment();
    if (!env) {
        note("java missing ");
        return {};
    }
    const LocalFrame frame(env);
    const jclass type = env->FindClass(className.c_str());
    const jmethodID id = type ? env->GetStaticMethodID(type, method, signature.c_str()) : nullptr;
    std::vector<jvalue> values;
    if (!id || !convert(env, signature, arguments, values)) {
        // A failed lookup leaves an exception behind. It is cleared without a stack trace, because
        // `found` already tells the caller.
        clearException(env, false);
        note("java missing ");
        return {};
    }
    // Noted before the call, so lines that the Java method logs itself come after it.
    note("java ");
    Jni::Result result;
    // The result type stands behind the closing parenthesis: "Z" in "(I)Z".
    invoke(env, type, id, typeAt(signature, signature.find(')') + 1), values.data(), result);
    // A method that threw still counts as found; only its answer is emptied.
    if (clearException(env, true)) result = {};
    result.found = true;
    return result;
}

// "/" instead of the dots that Java itself writes.
std::string classPath(std::string name) {
    std::replace(name.begin(), name.end(), '.', '/');
    return name;
}

// The folder of the shared library that this code is in; the Java classes lie beside it.
std::string libraryFolder() {
    Dl_info info{};
    // Any address inside this library would do; the function's own is at hand.
    dladdr(reinterpret_cast<void*>(&libraryFolder), &info);
    return std::filesystem::absolute(info.dli_fname ? info.dli_fname : "").parent_path();
}

bool createVm() {
    using Create = jint (*)(JavaVM**, void**, void*);
    // The handle is never closed, because the VM's code has to stay loaded as long as the process
    // uses it.
    void* const library = dlopen(JAVA_VM_LIBRARY, RTLD_NOW | RTLD_GLOBAL);
    const auto create = library ? reinterpret_cast<Create>(dlsym(library, "JNI_CreateJavaVM")) : nullptr;
    if (!create) {
        logLine("Jni: no Java VM: %s", dlerror());
        return false;
    }
    const std::string folder = libraryFolder();
    // The options only point into these strings, so the array must stay alive and unchanged until
    // `create` returns.
    std::string texts[] = {"-Djava.class.path=" + folder + "/talvek.jar", "-Djava.library.path=" + folder,
                           // Signals stay with the process.
                           "-Xrs",
                           // Else the VM bars all but the first megabyte of this thread's stack.
                           "-Xss8m"};
    std::vector<JavaVMOption> options;
    for (auto& text : texts) options.push_back({text.data(), nullptr});
    // JNI_FALSE makes the VM refuse to start when it does not know one of the options.
    JavaVMInitArgs arguments{VERSION, static_cast<jint>(options.size()), options.data(), JNI_FALSE};
    JavaVM* vm = nullptr;
    JNIEnv* env = nullptr;
    const jint error = create(&vm, reinterpret_cast<void**>(&env), &arguments);
    // The VM sets the process's locale.
    std::setlocale(LC_ALL, "C");
    if (error) {
        logLine("Jni: the Java VM does not start: %d", error);
        return false;
    }
    // Has to come before `callStatic`: with no pointer `environment` would enter `startVm` again
    // while its static is still being initialised, which is undefined.
    theVm = vm;
    return callStatic(ACTIVITY_CLASS, "load", "()V").found;
}

}  // namespace

Jni::Result Jni::call(const std::string& className, const char* method, const char* signature,
                      std::initializer_list<Value> arguments) {
    // First of all, because the VM's start may be what sets the name.
    startVm();
    // `className` is a reference, so it is read only now, after the start. Of the calls in this
    // class, only those that come through here reach the journal.
    return callStatic(classPath(className), method, signature, arguments, Logged::Yes);
}

jobject Jni::context() {
    // Asked once, whichever thread comes first; the others wait for it. A null answer is kept just
    // the same.
    static const jobject activity = []() -> jobject {
        JNIEnv* const env = environment();
        if (!env) return nullptr;
        const LocalFrame frame(env);
        const jclass type = env->FindClass(ACTIVITY_CLASS);
        const jmethodID id = type ? env->GetStaticMethodID(type, "getContext", "()Landroid/content/Context;") : nullptr;
        const jobject context = id ? env->CallStaticObjectMethod(type, id) : nullptr;
        // The frame is about to free the local reference. The global one is valid on all threads
        // and is never deleted.
        return clearException(env, true) ? nullptr : env->NewGlobalRef(context);
    }();
    return activity;
}

// The VM's own UTF-8 is a dialect that breaks emoji, so texts cross as UTF-16.
std::string Jni::text(JNIEnv* env, jstring text) {
    if (!text) return {};
    // The length counts UTF-16 units, so an emoji takes two.
    std::u16string wide(env->GetStringLength(text), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(wide.size()), reinterpret_cast<jchar*>(wide.data()));
    std::string result;
    utf16ToUtf8(wide, result);
    return result;
}

jstring Jni::toJava(JNIEnv* env, const std::string& text) {
    std::u16string wide;
    utf8ToUtf16(text, wide);
    return env->NewString(reinterpret_cast<const jchar*>(wide.data()), static_cast<jsize>(wide.size()));
}

std::vector<std::string> Jni::texts(JNIEnv* env, jobjectArray texts) {
    std::vector<std::string> result(texts ? env->GetArrayLength(texts) : 0);
    for (size_t i = 0; i < result.size(); i++) {
        const jobject element = env->GetObjectArrayElement(texts, static_cast<jsize>(i));
        result[i] = text(env, static_cast<jstring>(element));
        // Freed within the loop, else a long array would pile up one reference per element until
        // the native method returns.
        env->DeleteLocalRef(element);
    }
    return result;
}

ByteBuffer Jni::bytes(JNIEnv* env, jbyteArray bytes) {
    std::vector<jbyte> copy(bytes ? env->GetArrayLength(bytes) : 0);
    // Also keeps a null array away from the VM, as its size was taken as 0.
    if (copy.empty()) return {};
    env->GetByteArrayRegion(bytes, 0, static_cast<jsize>(copy.size()), copy.data());
    return {copy.data(), copy.size()};
}

std::vector<float> Jni::floats(JNIEnv* env, jfloatArray floats) {
    std::vector<float> result(floats ? env->GetArrayLength(floats) : 0);
    if (!result.empty()) env->GetFloatArrayRegion(floats, 0, static_cast<jsize>(result.size()), result.data());
    return result;
}

bool Jni::startVm() {
    // The static makes competing threads wait for one attempt. Its outcome is final: after a
    // failure later calls return false without another try.
    static const bool started = theVm || createVm();
    return started;
}

// With no VM or no such method `number` stays 0, which reads as false.
bool Jni::script(const std::string& line) { return callStatic(SCRIPT_CLASS, "read", "(Ljava/lang/String;)Z", {line}).number; }

void Jni::settle() { callStatic(SCRIPT_CLASS, "settle", "()V"); }

void Jni::handOver() { callStatic(SCRIPT_CLASS, "handOver", "()V"); }

bool Jni::isAsking() { return callStatic(PROMPT_CLASS, "isOpen", "()Z").number; }

}  // namespace engine

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    // The VM calls this while it loads the library, before any native method can run, so those
    // find the pointer set.
    engine::theVm = vm;
    // The VM refuses the library if it does not support this version.
    return engine::VERSION;
}

#include "lib/cc/KeyChain.h"

#include "lib/platform/Platform.h"

namespace talvek {

namespace {

Singleton<KeyChain> instance;

Jni::Result call(const char* method, const char* signature, const char* key, Jni::Value value) {
    return Platform::call(method, signature, {std::string(key), std::move(value)});
}

}  // namespace

KeyChain* KeyChain::getInstance() { return instance.get(); }
void KeyChain::destroyInstance() { instance.destroy(); }

std::string KeyChain::getStringForKey(const char* key, const std::string& defaultValue) {
    const auto result =
        call("getStringForKeyExternalStorage", "(Ljava/lang/String;Ljava/lang/String;)Ljava/lang/String;", key, defaultValue);
    return result.found ? result.text : defaultValue;
}

ByteBuffer KeyChain::getDataForKey(const char* key, const ByteBuffer& defaultValue) {
    const auto result = call("getDataForKeyExternalStorage", "(Ljava/lang/String;[B)[B", key, defaultValue);
    return result.found ? result.bytes : defaultValue;
}

void KeyChain::setStringForKey(const char* key, const std::string& value) {
    call("setStringForKeyExternalStorage", "(Ljava/lang/String;Ljava/lang/String;)V", key, value);
}

void KeyChain::setDataForKey(const char* key, const ByteBuffer& data) {
    call("setDataForKeyExternalStorage", "(Ljava/lang/String;[B)V", key, data);
}

}  // namespace talvek

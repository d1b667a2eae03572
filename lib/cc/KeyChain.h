#pragma once

#include <string>

#include "engine/base/ByteBuffer.h"
#include "lib/Names.h"
#include "lib/Singleton.h"

namespace talvek {

// Texts and bytes that outlive a reinstallation, kept by the Java side outside the app's own storage.
class KeyChain {
public:
    static KeyChain* getInstance();
    static void destroyInstance();

    std::string getStringForKey(const char* key, const std::string& defaultValue);
    ByteBuffer getDataForKey(const char* key, const ByteBuffer& defaultValue);
    void setStringForKey(const char* key, const std::string& value);
    void setDataForKey(const char* key, const ByteBuffer& data);

private:
    friend class Singleton<KeyChain>;
    KeyChain() = default;
};

}  // namespace talvek

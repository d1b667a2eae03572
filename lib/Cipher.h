#pragma once

#include <cstdint>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "lib/Names.h"

namespace talvek {

// AES-CBC, HMAC-SHA256 and MD5 in the forms that the server, the saves and the shipped assets use. Any thread. Every
// failure is the null buffer. Results have a 0 byte just past their size, so that texts can be used in place.
class Cipher {
public:
    enum Kind { AES_128_CBC, AES_256_CBC };

    struct Param {
        int kind = AES_256_CBC;
        bool padding = true;
        // Gives key and IV where one of them is missing.
        std::string password;
        const uint8_t* key = nullptr;  // 16 or 32 bytes, by the kind
        const uint8_t* iv = nullptr;   // 16 bytes
        const uint8_t* input = nullptr;
        uint64_t inputSize = 0;
    };
    static ByteBuffer cipher(const Param& param, bool encrypt);
    static ByteBuffer encipher(const Param& param) { return cipher(param, true); }
    static ByteBuffer decipher(const Param& param) { return cipher(param, false); }

    // AES-256 with key and IV from a password.
    static ByteBuffer encipher(const void* bytes, uint64_t size, const std::string& password);
    static ByteBuffer encipher(const ByteBuffer& data, const std::string& password);
    static ByteBuffer decipher(const void* bytes, uint64_t size, const std::string& password);
    static ByteBuffer decipher(const ByteBuffer& data, const std::string& password);

    // 32 bytes.
    static ByteBuffer hmac(const void* bytes, uint64_t size, const std::string& key);
    static ByteBuffer hmac(const ByteBuffer& data, const std::string& key);
    // 16 bytes.
    static ByteBuffer md5(const void* bytes, uint64_t size);
    static ByteBuffer md5(const ByteBuffer& data);

    // --- Ciphered assets: the payload and its HMAC, enciphered together. The secrets are set once, at launch.
    static void setCipheredAssetSecret(const char* password, const char* hmacKey);
    // Null for a foreign or damaged file, and for an empty payload.
    static ByteBuffer decipherAssetResource(const ByteBuffer& file);
    // Shipped files may be ciphered or plain: what is no ciphered asset comes back as it is.
    static ByteBuffer getCipheredDataFromFile(const std::string& path);

private:
    static std::string _cipheredAssetFile;
    static std::string _cipheredAssetHMAC;
};

}  // namespace talvek

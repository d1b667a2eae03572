/*
 * Enciphers and deciphers buffers with AES in CBC mode, makes HMAC-SHA256 and MD5 digests and
 * opens ciphered asset files. All encryption runs through cipher, for which the shorter forms
 * choose AES-256 with padding and a password. An asset is deciphered first, then its last 32 bytes
 * are compared with the HMAC of what precedes them. setCipheredAssetSecret has to be called before
 * assets are opened. A failure gives an empty buffer, but getCipheredDataFromFile falls back to
 * the file's own bytes.
 */
#include "lib/Cipher.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/md5.h>
#include <openssl/sha.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <optional>

#include "engine/file/FileUtils.h"

namespace talvek {

namespace {

// The library counts in `int`; whole blocks keep its buffer empty between the pieces.
constexpr uint64_t LARGEST_PIECE = 1 << 30;

struct Secrets {
    uint8_t key[EVP_MAX_KEY_LENGTH];
    uint8_t iv[EVP_MAX_IV_LENGTH];
    // Unlike a plain memset, this is not optimized away for an object that is about to go.
    ~Secrets() { OPENSSL_cleanse(this, sizeof *this); }
};

const EVP_CIPHER* algorithm(int kind) {
    switch (kind) {
        case Cipher::AES_128_CBC: return EVP_aes_128_cbc();
        case Cipher::AES_256_CBC: return EVP_aes_256_cbc();
        default: return nullptr;
    }
}

const uint8_t* asBytes(const void* bytes) { return static_cast<const uint8_t*>(bytes); }

// False if `file` is no ciphered asset; an empty payload gives the null buffer.
bool readAsset(const ByteBuffer& file, const std::string& password, const std::string& hmacKey, ByteBuffer& payload) {
    ByteBuffer plain = Cipher::decipher(file, password);
    // The sizes are unsigned, so a shorter text would wrap around in the subtraction below. With
    // 132 bytes, 100 are payload.
    if (plain.size() < SHA256_DIGEST_LENGTH) return false;
    const uint64_t size = plain.size() - SHA256_DIGEST_LENGTH;
    const ByteBuffer tag = Cipher::hmac(plain.bytes(), size, hmacKey);
    // Must come before the next line, which overwrites the first byte of the tag with a closing 0,
    // as cipher puts behind its results.
    if (tag.isNull() || CRYPTO_memcmp(tag.bytes(), plain.bytes() + size, SHA256_DIGEST_LENGTH) != 0) return false;
    plain.bytes()[size] = 0;
    payload.takeOver(plain.handOut(), size);
    return true;
}

}  // namespace

std::string Cipher::_cipheredAssetFile;
std::string Cipher::_cipheredAssetHMAC;

ByteBuffer Cipher::cipher(const Param& param, bool encrypt) {
    const EVP_CIPHER* const type = algorithm(param.kind);
    if (!type) return {};
    std::optional<Secrets> derived;
    const uint8_t *key = param.key, *iv = param.iv;
    // Both or none: if one of the two is missing, the other is ignored and both come from the
    // password.
    if (!key || !iv) {
        derived.emplace();
        // No salt and one round of MD5, so the same password gives the same key and IV each time.
        // Deciphering relies on that, and existing data becomes unreadable if anything here
        // changes.
        if (!EVP_BytesToKey(type, EVP_md5(), nullptr, asBytes(param.password.data()), int(param.password.size()), 1, derived->key,
                            derived->iv))
            return {};
        key = derived->key;
        iv = derived->iv;
    }

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (!context || !EVP_CipherInit_ex(context.get(), type, nullptr, key, iv, encrypt)) return {};
    if (!param.padding) EVP_CIPHER_CTX_set_padding(context.get(), 0);

    // Padding adds at most one block, and one byte is for the closing 0: 32 bytes enciphered with
    // padding give 48, and 49 are used.
    std::unique_ptr<uint8_t, decltype(&std::free)> room(
        static_cast<uint8_t*>(std::malloc(param.inputSize + EVP_MAX_BLOCK_LENGTH + 1)), std::free);
    if (!room) return {};
    uint8_t* out = room.get();
    int written = 0;
    // Empty input skips the loop. With padding, enciphering still gives one block of 16 bytes from
    // the final call, while deciphering fails there.
    for (uint64_t at = 0; at < param.inputSize; at += LARGEST_PIECE) {
        const int size = int(std::min(LARGEST_PIECE, param.inputSize - at));
        if (!EVP_CipherUpdate(context.get(), out, &written, param.input + at, size)) return {};
        out += written;
    }
    // Fails on wrong padding, which is how a wrong password mostly shows. Some get through by
    // chance; for assets, readAsset then has the HMAC.
    if (!EVP_CipherFinal_ex(context.get(), out, &written)) return {};
    out += written;
    *out = 0;

    ByteBuffer result;
    // Worked out before release, after which room.get() would be null.
    const size_t size = size_t(out - room.get());
    result.takeOver(room.release(), size);
    return result;
}

ByteBuffer Cipher::encipher(const void* bytes, uint64_t size, const std::string& password) {
    return cipher({AES_256_CBC, true, password, nullptr, nullptr, asBytes(bytes), size}, true);
}
ByteBuffer Cipher::encipher(const ByteBuffer& data, const std::string& password) {
    return encipher(data.bytes(), data.size(), password);
}
ByteBuffer Cipher::decipher(const void* bytes, uint64_t size, const std::string& password) {
    return cipher({AES_256_CBC, true, password, nullptr, nullptr, asBytes(bytes), size}, false);
}
ByteBuffer Cipher::decipher(const ByteBuffer& data, const std::string& password) {
    return decipher(data.bytes(), data.size(), password);
}

ByteBuffer Cipher::hmac(const void* bytes, uint64_t size, const std::string& key) {
    uint8_t digest[SHA256_DIGEST_LENGTH];
    if (!HMAC(EVP_sha256(), key.data(), int(key.size()), asBytes(bytes), size, digest, nullptr)) return {};
    return {digest, sizeof digest};
}
ByteBuffer Cipher::hmac(const ByteBuffer& data, const std::string& key) { return hmac(data.bytes(), data.size(), key); }

ByteBuffer Cipher::md5(const void* bytes, uint64_t size) {
    uint8_t digest[MD5_DIGEST_LENGTH];
    if (!EVP_Digest(bytes, size, digest, nullptr, EVP_md5(), nullptr)) return {};
    return {digest, sizeof digest};
}
ByteBuffer Cipher::md5(const ByteBuffer& data) { return md5(data.bytes(), data.size()); }

void Cipher::setCipheredAssetSecret(const char* password, const char* hmacKey) {
    _cipheredAssetFile = password;
    _cipheredAssetHMAC = hmacKey;
}

ByteBuffer Cipher::decipherAssetResource(const ByteBuffer& file) {
    ByteBuffer payload;
    // An empty result can mean a failed check or an empty payload.
    readAsset(file, _cipheredAssetFile, _cipheredAssetHMAC, payload);
    return payload;
}

ByteBuffer Cipher::getCipheredDataFromFile(const std::string& path) {
    ByteBuffer file = FileUtils::readData(path), payload;
    // readAsset works on a deciphered copy, so file is still whole here when it holds plain data.
    return readAsset(file, _cipheredAssetFile, _cipheredAssetHMAC, payload) ? payload : file;
}

}  // namespace talvek

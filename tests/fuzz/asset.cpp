// Shipped and downloaded files, whether foreign or ciphered by someone who knows the password.

#include <cstdlib>

#include "lib/Cipher.h"

using namespace talvek;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    Cipher::setCipheredAssetSecret("password", "key");
    if (!Cipher::decipherAssetResource(ByteBuffer(bytes, size)).isNull()) std::abort();
    if (!Cipher::decipherAssetResource(Cipher::encipher(bytes, size, "password")).isNull()) std::abort();

    // A whole one, with one byte changed.
    std::string asset(reinterpret_cast<const char*>(bytes), size);
    const ByteBuffer tag = Cipher::hmac(bytes, size, "key");
    asset.append(reinterpret_cast<const char*>(tag.bytes()), tag.size());
    ByteBuffer file = Cipher::encipher(asset.data(), asset.size(), "password");
    if (Cipher::decipherAssetResource(file).size() != size) std::abort();
    file.bytes()[size % file.size()] ^= 1;
    if (!Cipher::decipherAssetResource(file).isNull()) std::abort();
    return 0;
}

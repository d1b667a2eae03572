#include "lib/Cipher.h"

#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"

using namespace talvek;

namespace {

// What the tools make of an asset before it is shipped.
ByteBuffer ciphered(const std::string& payload) {
    const ByteBuffer tag = Cipher::hmac(payload.data(), payload.size(), "hmac key");
    std::string plain = payload;
    plain.append(reinterpret_cast<const char*>(tag.bytes()), tag.size());
    return Cipher::encipher(plain.data(), plain.size(), "password");
}

std::string readAsset(const ByteBuffer& file) {
    const std::string path = FileUtils::writablePath() + "asset";
    EXPECT_TRUE(FileUtils::write(path, file.bytes(), file.size()));
    const ByteBuffer data = Cipher::getCipheredDataFromFile(path);
    EXPECT_EQ(data.bytes()[data.size()], 0);
    return {reinterpret_cast<const char*>(data.bytes()), data.size()};
}

}  // namespace

TEST(Cipher, ReadsCipheredAndPlainAssets) {
    Cipher::setCipheredAssetSecret("password", "hmac key");
    EXPECT_EQ(readAsset(ciphered("return 1")), "return 1");
    EXPECT_EQ(readAsset(ciphered("")), "") << "not the ciphertext";
    const std::string plain(48, 'x');
    EXPECT_EQ(readAsset(ByteBuffer(plain.data(), plain.size())), plain);
    ByteBuffer damaged = ciphered("return 1");
    damaged.bytes()[3] ^= 1;
    EXPECT_TRUE(Cipher::decipherAssetResource(damaged).isNull());
    EXPECT_TRUE(Cipher::getCipheredDataFromFile("no such file").isNull());
    Cipher::setCipheredAssetSecret("", "");
}

TEST(Cipher, AnswersFailureWithNull) {
    const ByteBuffer secret = Cipher::encipher("text", 4, "password");
    EXPECT_TRUE(Cipher::decipher(secret.bytes(), secret.size() - 1, "password").isNull());
    EXPECT_TRUE(Cipher::decipher(nullptr, 0, "password").isNull());
    Cipher::Param param;
    param.kind = 2;
    EXPECT_TRUE(Cipher::encipher(param).isNull());
}

// What the game writes must be readable for others, and the other way round: the server, and saves of earlier versions.

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/file/FileUtils.h"
#include "lib/Cipher.h"
#include "lib/FileUtil.h"
#include "lib/StringUtil.h"
#include "lib/cc/json/Json.h"
#include "lib/msgpack/MsgPack.h"

using namespace talvek;

namespace {

class CodecPeer : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(FileUtils::createDirectory(_folder));
        ASSERT_TRUE(run("give"));
    }

    bool run(const std::string& verb) {
        return std::system(("/usr/bin/python3 tests/lib/codec_peer.py " + verb + " " + _folder).c_str()) == 0;
    }
    ByteBuffer read(const std::string& name) { return FileUtils::readData(_folder + "/" + name); }
    VariantValue readJson(const std::string& name) {
        return Json::valueFromStr(FileUtils::readText(_folder + "/" + name).c_str());
    }
    void write(const std::string& name, const ByteBuffer& data) {
        ASSERT_TRUE(FileUtils::write(_folder + "/" + name, data.bytes(), data.size()));
    }
    void writeJson(const std::string& name, const VariantValue& value) {
        const auto text = Json::strFromValue(value, true);
        write(name, ByteBuffer(text.get(), strlen(text.get())));
    }

private:
    const std::string _folder = FileUtils::writablePath() + "codec";
};

}  // namespace

TEST_F(CodecPeer, AgreesOnEveryForm) {
    write("packed.msgpack", Json::buildMsgPackData(readJson("values.json")));
    writeJson("read.json", Json::valueFromMsgPack(read("values.msgpack")));
    writeJson("foreign.json", Json::valueFromMsgPack(read("foreign.msgpack")));

    for (const char* name : {"values.msgpack", "foreign.msgpack"}) {
        const ByteBuffer data = read(name);
        const auto tree = Json::buildMsgPackElement(data.bytes(), data.size());
        ASSERT_TRUE(tree);
        const ByteBuffer again = Json::buildMsgPackData(tree);
        EXPECT_TRUE(again.size() == data.size() && memcmp(again.bytes(), data.bytes(), data.size()) == 0) << name;
        const ByteBuffer direct = Json::buildMsgPackData(Json::valueFromMsgPack(data));
        const ByteBuffer throughTree = Json::buildMsgPackData(Json::valueFromMsgPack(tree.get()));
        EXPECT_TRUE(direct.size() == throughTree.size() && memcmp(direct.bytes(), throughTree.bytes(), direct.size()) == 0);
    }

    VariantVector blobs;
    const VariantValue secrets = readJson("secrets.json");
    ASSERT_FALSE(secrets.asVector().empty());
    for (const VariantValue& secret : secrets.asVector()) {
        const auto hex = [](const ByteBuffer& data) { return StringUtil::encodeHexString(data); };
        const auto text = [&](const char* name) { return secret.asMap().at(name).asString(); };
        const auto bytes = [&](const char* name) {
            const std::string data = StringUtil::decodeHexString(text(name));
            return ByteBuffer(data.data(), data.size());
        };
        const ByteBuffer plain = bytes("plain"), key = bytes("key"), iv = bytes("iv"), aes128 = bytes("aes128");
        EXPECT_EQ(hex(Cipher::encipher(plain, text("password"))), text("aes256"));
        EXPECT_EQ(hex(Cipher::decipher(bytes("aes256"), text("password"))), text("plain"));
        const auto param = [&](const ByteBuffer& input) {
            return Cipher::Param{Cipher::AES_128_CBC, true, "", key.bytes(), iv.bytes(), input.bytes(), input.size()};
        };
        EXPECT_EQ(hex(Cipher::encipher(param(plain))), text("aes128"));
        EXPECT_EQ(hex(Cipher::decipher(param(aes128))), text("plain"));
        EXPECT_EQ(hex(Cipher::hmac(plain, text("password"))), text("hmac"));
        EXPECT_EQ(hex(Cipher::md5(plain)), text("md5"));
        const ByteBuffer blob = bytes("blob");
        EXPECT_EQ(hex(FileUtil::inflate(blob.bytes(), blob.size())), text("plain"));
        blobs.push_back(hex(FileUtil::deflate(plain.bytes(), plain.size())));
    }
    writeJson("blobs.json", blobs);
    EXPECT_TRUE(run("check"));
}

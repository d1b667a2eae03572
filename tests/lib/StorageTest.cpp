/*
 * Checks that stored things come back as they went in: typed values, key chain entries, files
 * under remembered names, copies of packaged files and deflated blobs. Bytes are compared through
 * text(), which goes by size and so keeps zeros. A new start of the game is played by destroying a
 * singleton or by building a second object from the same input. The tests work on real files and
 * shared singletons, so what one step writes is there for the next.
 */
#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"
#include "engine/file/UserDefaults.h"
#include "lib/FastFileIO.h"
#include "lib/FileUtil.h"
#include "lib/LocalStorage.h"
#include "lib/cc/KeyChain.h"

using namespace talvek;

namespace {

std::string text(const ByteBuffer& data) { return {reinterpret_cast<const char*>(data.bytes()), data.size()}; }

}  // namespace

TEST(LocalStorage, KeepsTypedValuesAcrossAStart) {
    LocalStorage* storage = LocalStorage::getInstance();
    storage->setBoolForKey("bool", true);
    storage->setLongForKey("long", -1234567890123);
    storage->setFloatForKey("float", 0.1f);
    storage->setDoubleForKey("double", 1700000000.123456);
    storage->setStringForKey("no", "true");
    storage->setDataForKey("data", ByteBuffer("\0\xFF", 2));
    storage->setDataForKey("nothing", {});
    // The next getInstance() has to build a new object, so the reads below are answered from what
    // was stored and not from the old object's memory.
    LocalStorage::destroyInstance();

    storage = LocalStorage::getInstance();
    EXPECT_EQ(storage->getIntegerForKey("bool", 5), 1);
    EXPECT_EQ(storage->getLongForKey("long", 0), -1234567890123);
    EXPECT_EQ(storage->getFloatForKey("float", 0), 0.1f);
    EXPECT_EQ(storage->getDoubleForKey("double", 0), 1700000000.123456);
    // The key exists but holds a text, so the answer is false even though the default is true.
    EXPECT_FALSE(storage->getBoolForKey("no", true));
    EXPECT_EQ(text(storage->getDataForKey("data", {})), std::string("\0\xFF", 2));
    // An empty buffer counts as a stored value: null comes back, not the default "a", which is for
    // unknown keys such as "no!" below.
    EXPECT_TRUE(storage->getDataForKey("nothing", ByteBuffer("a", 1)).isNull());
    EXPECT_EQ(text(storage->getDataForKey("no!", ByteBuffer("a", 1))), "a");

    storage->reset();
    EXPECT_EQ(storage->getLongForKey("long", 7), 7);
}

TEST(KeyChain, KeepsTextsAndBytes) {
    KeyChain* const chain = KeyChain::getInstance();
    // This needs a store without a "device" entry, since the default is expected before the first
    // write.
    EXPECT_EQ(chain->getStringForKey("device", "없음"), "없음");
    chain->setStringForKey("device", "장치");
    chain->setDataForKey("count", ByteBuffer("\0\x01", 2));
    EXPECT_EQ(chain->getStringForKey("device", ""), "장치");
    EXPECT_EQ(text(chain->getDataForKey("count", {})), std::string("\0\x01", 2));
}

TEST(FileUtil, HidesAFileUnderARememberedName) {
    const auto make = [] {
        FileUtil::ObfuscatedPath path;
        path.init("password", "save");
        return path;
    };
    FileUtil::ObfuscatedPath path = make();
    const std::string name = path.getFilePath();
    ASSERT_TRUE(FastFileIO::write(name, "run", 3));
    EXPECT_EQ(make().getFilePath(), name) << "after a new start";
    EXPECT_TRUE(make().isExist());
    path.clear();
    EXPECT_FALSE(FileUtils::fileExists(name));
    // clear() removes the file and also forgets its name, so the next call makes up another one.
    EXPECT_NE(path.getFilePath(), name);
    EXPECT_FALSE(path.isExist());
}

TEST(FileUtil, CopiesPackagedFilesWhenTheyChangeAndNeverFromOutside) {
    const std::string content = FileUtils::readText("./README.md");
    const std::string copy = FileUtil::applyBundleAsset("README.md");
    EXPECT_EQ(copy, FileUtils::writablePath() + "README.md");
    EXPECT_EQ(text(FastFileIO::read(copy)), content);
    // The second outdated copy is exactly as long as the packaged file, so comparing sizes alone
    // would leave it in place.
    for (const std::string& old : {std::string("old"), std::string(content.size(), 'x')}) {
        ASSERT_TRUE(FastFileIO::write(copy, old.data(), old.size()));
        EXPECT_EQ(text(FastFileIO::read(FileUtil::applyBundleAsset("README.md"))), content);
    }
    // Even "tests/../README.md", which leads back to a packaged file, is refused because of its
    // way there. A refusal is an empty path.
    for (const char* name : {"", "/etc/hostname", "tests/../README.md", "../../etc/hostname", "no such file"})
        EXPECT_EQ(FileUtil::applyBundleAsset(name), "") << name;
}

TEST(FileUtil, RefusesDamagedBlobs) {
    const std::string data = std::string(5000, 'a') + "end";
    const ByteBuffer blob = FileUtil::deflate(data.data(), data.size());
    EXPECT_EQ(text(FileUtil::inflate(blob.bytes(), blob.size())), data);
    EXPECT_TRUE(FileUtil::inflate(blob.bytes(), blob.size() - 1).isNull()) << "cut";
    for (const uint8_t change : {1, 0x80}) {
        ByteBuffer claims = blob;
        // The value 1 flips the lowest bit of byte 0, and 0x80 flips the highest bit of byte 3.
        claims.bytes()[change & 1 ? 0 : 3] ^= change;
        EXPECT_TRUE(FileUtil::inflate(claims.bytes(), claims.size()).isNull()) << "another length";
    }
    EXPECT_TRUE(FileUtil::inflate("\1\0\0", 3).isNull());
}

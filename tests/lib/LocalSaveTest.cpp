/*
 * Saves an object to an enciphered file and loads it back, covering quick successive saves, failed
 * writes and changed bytes. Saving takes the object's state at the call and leaves the writing to
 * a writer that reports later, so tests either poll for the callback or wait for the writer before
 * touching the file. Loading answers with a result code and hands the value to the object, which
 * may still turn it down.
 */
#include "lib/LocalSave.h"

#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"
#include "lib/Cipher.h"
#include "lib/FastFileIO.h"
#include "lib/cc/json/Json.h"
#include "tests/TestServer.h"

using namespace talvek;
using namespace talvek::parameter;

namespace {

constexpr auto PASSWORD = "save";

class Kept : public localsave::Serializable {
public:
    VariantValue value;
    VariantValue serialize() const override { return value; }
    // The value is kept even when it is refused, so only the return value tells whether the load
    // counts.
    bool deserialize(VariantValue&& read) override {
        value = std::move(read);
        return value.asMap().has("version");
    }
};

std::string textOf(const VariantValue& value) { return Json::strFromValue(value, true).get(); }

class LocalSaveTest : public testing::Test {
protected:
    void SetUp() override {
        // The password is shared by all saves and loads, so it is set before each test.
        localsave::setPassword(PASSWORD);
        object.value = VariantMap{{"version", 3}, {"name", "강"}, {"runs", VariantVector{1.5, true, -1234567890123}}};
    }

    const std::string path = FileUtils::writablePath() + "saves/run";
    Kept object, read;
};

}  // namespace

TEST_F(LocalSaveTest, KeepsTheLatestState) {
    localsave::save(&object, path);
    object.value.mutableMap()["version"] = 4;
    // -1 means that no report has come yet, which keeps it apart from a reported failure, 0.
    int saved = -1;
    localsave::save(&object, path, [&](bool good) { saved = good; });
    // This change comes after the second save and must not get into it. The load expects version 4
    // although the writer may not have finished.
    object.value.mutableMap()["version"] = 5;
    EXPECT_EQ(localsave::load(read, path), localsave::Loaded);
    object.value.mutableMap()["version"] = 4;
    EXPECT_EQ(textOf(read.value), textOf(object.value));
    EXPECT_TRUE(runUntil([&] { return saved >= 0; }));
    EXPECT_EQ(saved, 1);

    object.value = {};
    localsave::save(&object, path);
    EXPECT_EQ(localsave::load(read, path), localsave::Loaded) << "nothing to save leaves the file alone";
}

TEST_F(LocalSaveTest, TellsOfASaveThatFailed) {
    int saved = -1;
    localsave::save(&object, "/outside", [&](bool good) { saved = good; });
    EXPECT_TRUE(runUntil([&] { return saved >= 0; }));
    EXPECT_EQ(saved, 0);
}

TEST_F(LocalSaveTest, RefusesWhatWasChanged) {
    EXPECT_EQ(localsave::load(read, path + "-missing"), localsave::NoData);
    localsave::save(&object, path);
    // The file is read directly below, past the load that knows of pending saves, so it has to be
    // complete by then.
    localsave::waitForWriter();
    const ByteBuffer plain = Cipher::decipher(FastFileIO::read(path), PASSWORD);
    ASSERT_GT(plain.size(), 50u);
    // The offsets reach up to 45, which the size check above makes valid. A changed length may
    // still point inside the file and then fails on the tag, while one that points beyond it
    // counts as no data.
    const struct {
        size_t changed;
        int result;
    } cases[] = {
        {0, localsave::WrongTag},   // the block's length
        {3, localsave::NoData},     // beyond the file
        {4, localsave::WrongTag},   // the tag's length
        {8, localsave::WrongTag},   // the tag
        {45, localsave::WrongTag},  // the block
    };
    for (const auto& c : cases) {
        ByteBuffer changed = plain;
        changed.bytes()[c.changed]--;
        // The changed bytes are enciphered again with the right password. Deciphering therefore
        // succeeds, and only the checks on the content can notice the change.
        const ByteBuffer file = Cipher::encipher(changed, PASSWORD);
        ASSERT_TRUE(FastFileIO::write(path, file.bytes(), file.size()));
        EXPECT_EQ(localsave::load(read, path), c.result) << "byte " << c.changed;
    }
    // The file itself is intact here. Without a "version" the object's deserialize returns false,
    // and that alone gives the result.
    object.value = VariantMap{{"other", 1}};
    localsave::save(&object, path);
    EXPECT_EQ(localsave::load(read, path), localsave::NoData) << "the object does not accept it";
}

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zlib.h>

#include <cerrno>
#include <csignal>

#include "engine/file/FileUtils.h"
#include "engine/file/Inflate.h"
#include "engine/file/LocalTable.h"
#include "engine/file/UserDefaults.h"

using namespace engine;

namespace {

std::string read(LocalTable& table, const std::string& key) {
    std::string text = "stale";
    return table.get(key, text) ? "found:" + text : "missing";
}

std::vector<uint8_t> deflated(const std::string& text, int windowBits) {
    z_stream stream{};
    deflateInit2(&stream, 6, Z_DEFLATED, windowBits, 8, Z_DEFAULT_STRATEGY);
    std::vector<uint8_t> out(text.size() + 100);
    stream.next_in = reinterpret_cast<uint8_t*>(const_cast<char*>(text.data()));
    stream.avail_in = uInt(text.size());
    stream.next_out = out.data();
    stream.avail_out = uInt(out.size());
    deflate(&stream, Z_FINISH);
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

// The tables that are opened as long as it lives can't grow.
class FullDisk {
public:
    FullDisk() { sqlite3_auto_extension(reinterpret_cast<void (*)()>(limit)); }
    ~FullDisk() { sqlite3_reset_auto_extension(); }

private:
    static int limit(sqlite3* database, char**, const void*) {
        return sqlite3_exec(database, "pragma max_page_count = 1", nullptr, nullptr, nullptr);
    }
};

}  // namespace

TEST(LocalTable, KeepsTextsAcrossOpenings) {
    LocalTable table;
    EXPECT_FALSE(table.set("early", "lost"));
    ASSERT_TRUE(table.open("ignored/path\\player"));
    const std::string zero("a\0b", 3);
    EXPECT_TRUE(table.set("empty", ""));
    EXPECT_TRUE(table.set(zero, zero));
    EXPECT_TRUE(table.set("gone", "x"));
    EXPECT_TRUE(table.remove("gone"));
    ASSERT_TRUE(table.open("player"));
    EXPECT_EQ(read(table, "empty"), "found:");
    EXPECT_EQ(read(table, zero), "found:" + zero);
    EXPECT_EQ(read(table, "gone"), "missing");
    EXPECT_EQ(read(table, "a"), "missing");
    EXPECT_TRUE(table.clear());
    EXPECT_EQ(read(table, "empty"), "missing");
}

TEST(LocalTable, AValueOutlivesAKilledProcess) {
    const pid_t child = fork();
    if (child == 0) {
        LocalTable table;
        table.open("killed");
        table.set("token", "kept");
        kill(getpid(), SIGKILL);
    }
    waitpid(child, nullptr, 0);
    LocalTable table;
    ASSERT_TRUE(table.open("killed"));
    EXPECT_EQ(read(table, "token"), "found:kept");
}

TEST(LocalTable, WhatFindsNoRoomCountsAndIsWrittenLater) {
    LocalTable table;
    {
        const FullDisk disk;
        EXPECT_FALSE(table.open("full"));
        EXPECT_FALSE(table.set("account", "mine"));
        table.set("old", "x");
        table.remove("old");
        EXPECT_EQ(read(table, "account"), "found:mine");
        EXPECT_EQ(read(table, "old"), "missing");
    }
    EXPECT_TRUE(table.set("later", "y"));
    const FullDisk disk;
    ASSERT_TRUE(table.open("full"));
    EXPECT_EQ(read(table, "account"), "found:mine");
    EXPECT_EQ(read(table, "later"), "found:y");
    EXPECT_EQ(read(table, "old"), "missing");

    EXPECT_FALSE(table.set("account", std::string(100000, 'x')));
    EXPECT_TRUE(table.set("account", "small"));
    EXPECT_FALSE(table.set("big", std::string(100000, 'x')));
    EXPECT_TRUE(table.clear());
    EXPECT_EQ(read(table, "big"), "missing");
    ASSERT_TRUE(table.open("full"));
    EXPECT_EQ(read(table, "account"), "missing");
}

// As where a new file takes room by itself.
TEST(LocalTable, OneWithoutRoomForItsFileBeginsLater) {
    sqlite3_vfs* const system = sqlite3_vfs_find(nullptr);
    const auto refuse = [](const char*, int, int) {
        errno = ENOSPC;
        return -1;
    };
    system->xSetSystemCall(system, "open", reinterpret_cast<sqlite3_syscall_ptr>(+refuse));
    LocalTable table;
    EXPECT_FALSE(table.open("roomless"));
    EXPECT_FALSE(table.set("account", "mine"));
    system->xSetSystemCall(system, "open", nullptr);
    EXPECT_TRUE(table.set("later", "y"));
    ASSERT_TRUE(table.open("roomless"));
    EXPECT_EQ(read(table, "account"), "found:mine");
}

TEST(LocalTable, ADamagedFileIsPutAside) {
    const std::string path = FileUtils::writablePath() + "broken";
    const std::string junk(10000, 'x');
    ASSERT_TRUE(FileUtils::write(path, junk.data(), junk.size()));
    LocalTable table;
    ASSERT_TRUE(table.open("broken"));
    EXPECT_TRUE(table.set("a", "b"));
    EXPECT_EQ(read(table, "a"), "found:b");
    EXPECT_EQ(FileUtils::readText(path + ".damaged"), junk);
}

// The header is whole, so the damage shows only when the content is read.
TEST(LocalTable, DamageFoundLateIsPutAsideToo) {
    const std::string path = FileUtils::writablePath() + "late";
    LocalTable table;
    ASSERT_TRUE(table.open("late"));
    for (int i = 0; i < 1000; ++i) table.set("key" + std::to_string(i), std::string(100, 'x'));
    table.close();
    std::string content = FileUtils::readText(path);
    std::fill(content.begin() + 3 * 4096, content.end(), '\xFF');
    ASSERT_TRUE(FileUtils::write(path, content.data(), content.size()));
    ASSERT_TRUE(table.open("late"));
    for (int i = 0; i < 1000; ++i) ASSERT_TRUE(table.set("key" + std::to_string(i), "new"));
    EXPECT_EQ(read(table, "key0"), "found:new");
    EXPECT_EQ(read(table, "key500"), "found:new");
}

TEST(UserDefaults, ReadsBackWhatWasSet) {
    UserDefaults& defaults = *UserDefaults::getInstance();
    EXPECT_TRUE(defaults.getBoolForKey("new", true));
    defaults.setIntegerForKey("economy", 1);
    EXPECT_TRUE(defaults.getBoolForKey("economy"));
    defaults.setFloatForKey("volume", 0.1f);
    EXPECT_EQ(defaults.getFloatForKey("volume"), 0.1f);
    defaults.setDoubleForKey("time", 1234567890.123456);
    EXPECT_EQ(defaults.getDoubleForKey("time"), 1234567890.123456);
    defaults.setDataForKey("data", ByteBuffer("\0\xFF", 2));
    EXPECT_EQ(defaults.getDataForKey("data").size(), 2u);
    EXPECT_EQ(defaults.getDataForKey("data").bytes()[1], 0xFF);
    defaults.setDataForKey("data", {});
    EXPECT_EQ(defaults.getStringForKey("data", "fallback"), "fallback");
}

TEST(Inflate, UnpacksWholeStreamsOnly) {
    const std::string text(100000, 'a');
    for (const int windowBits : {15, 31}) {
        std::vector<uint8_t> packed = deflated(text, windowBits);
        for (const size_t hint : {size_t(0), text.size(), text.size() * 2, SIZE_MAX}) {
            const std::vector<uint8_t> out = inflate(packed.data(), packed.size(), hint);
            EXPECT_EQ(std::string(out.begin(), out.end()), text) << hint;
        }
        EXPECT_TRUE(inflate(packed.data(), packed.size() - 1, text.size()).empty());
        packed.back() ^= 1;
        EXPECT_TRUE(inflate(packed.data(), packed.size(), text.size()).empty());
    }
    EXPECT_TRUE(inflate(nullptr, 0, 10).empty());
}

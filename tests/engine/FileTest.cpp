/*
 * Checks how FileUtils looks up, writes and removes files, and how property lists are written and
 * read back. Lookup goes through search paths and resolution folders in a fixed order, and changes
 * are accepted only below the writable path. The tests work on real files there, partly with links
 * and limits set through the system. Roots, search paths and folders are settings of the whole
 * program, so the fixture sets them before each of its tests and puts them back afterwards.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/file/FileUtils.h"

using namespace engine;

namespace {

bool write(const std::string& path, const std::string& text) { return FileUtils::write(path, text.data(), text.size()); }

// Where downloaded files hide packaged ones, as the game arranges them.
class FileLookup : public testing::Test {
protected:
    FileLookup() {
        // The order decides who wins: a file in the cache hides a packaged one of the same name.
        FileUtils::setSearchPaths({root + "cache", "packaged", ""});
        FileUtils::setResolutionFolders({"", "high"});
        FileUtils::setMissingFileNotice(false);
    }
    ~FileLookup() override {
        // Other tests share these settings, so they are put back before the folders are removed.
        FileUtils::setSearchPaths({""});
        FileUtils::setResolutionFolders({""});
        FileUtils::setRoots(".", root);
        FileUtils::removeDirectory(root + "cache");
        FileUtils::removeDirectory(root + "package");
    }
    const std::string root = FileUtils::writablePath();
};

}  // namespace

TEST_F(FileLookup, FindsWhatIsThereNow) {
    FileUtils::setRoots(root + "package", root);
    // Nothing is there yet. This miss must not be remembered, or the file written next would not
    // be found.
    EXPECT_EQ(FileUtils::readText("2d/a.txt"), "");
    ASSERT_TRUE(write(root + "package/packaged/2d/high/a.txt", "packaged"));
    // Found through the search path "packaged" and the folder "high", which goes between the
    // directory and the file name: 2d/a.txt becomes packaged/2d/high/a.txt.
    EXPECT_EQ(FileUtils::readText("2d/a.txt"), "packaged");
    ASSERT_TRUE(write(root + "cache/2d/a.txt", "downloaded"));
    EXPECT_EQ(FileUtils::readText("2d/a.txt"), "downloaded");
    EXPECT_TRUE(FileUtils::isDirectory("2d"));
    EXPECT_FALSE(FileUtils::fileExists("2d"));
    EXPECT_TRUE(FileUtils::readData("2d").isNull());
    ASSERT_TRUE(FileUtils::removeFile(root + "cache/2d/a.txt"));
    // With the downloaded copy gone the packaged one shows again, so an earlier hit is not kept
    // either.
    EXPECT_EQ(FileUtils::readText("2d/a.txt"), "packaged");
}

TEST(FileUtils, ChangesNothingOutsideTheWritablePath) {
    const std::string root = FileUtils::writablePath();
    ASSERT_TRUE(write(root + "kept", "kept"));
    // An empty path, a relative one, three spellings of the root itself, one that climbs out of
    // it, one elsewhere and one with a zero byte inside. The last needs its length given, as the
    // text would otherwise end at the zero.
    for (const std::string& path : {std::string(), std::string("relative"), root, root + ".", root + "//", root + "a/../../b",
                                    std::string("/tmp/elsewhere"), root + std::string("\0a", 2)}) {
        EXPECT_FALSE(write(path, "x")) << path;
        EXPECT_FALSE(FileUtils::removeFile(path)) << path;
        EXPECT_FALSE(FileUtils::removeDirectory(path)) << path;
    }
    EXPECT_TRUE(FileUtils::fileExists(root + "kept"));
    // A file that is not there counts as removed.
    EXPECT_TRUE(FileUtils::removeFile(root + "absent/file"));
}

TEST(FileUtils, RemovesALinkButNotWhatItLeadsTo) {
    const std::string root = FileUtils::writablePath();
    ASSERT_TRUE(write(root + "target/file", "kept"));
    ASSERT_TRUE(FileUtils::createDirectory(root + "links"));
    std::filesystem::create_directory_symlink(root + "target", root + "links/one");
    // A slash at the end makes the system follow a link to its target, so it must not decide what
    // gets removed.
    EXPECT_TRUE(FileUtils::removeDirectory(root + "links/one/"));
    EXPECT_FALSE(FileUtils::isDirectory(root + "links/one"));
    std::filesystem::create_directory_symlink(root + "target", root + "links/one");
    // The same for a link met inside a folder that is being removed.
    EXPECT_TRUE(FileUtils::removeDirectory(root + "links"));
    EXPECT_EQ(FileUtils::readText(root + "target/file"), "kept");
}

TEST(FileUtils, AFailedWriteLeavesTheOldFileAndNothingElse) {
    const std::string path = FileUtils::writablePath() + "fullFolder/file";
    ASSERT_TRUE(write(path, "old"));
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Keeping the hard limit allows the soft one to be raised again afterwards.
    const rlimit full{4096, before.rlim_max};
    // A write beyond the limit raises this signal, which ends the program by default. When it is
    // ignored, the write fails with an error instead.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    const bool written = write(path, std::string(10000, 'x'));
    // Limit and signal apply to the whole process, so both are restored before the checks, whose
    // own output may go to a file.
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
    EXPECT_FALSE(written);
    EXPECT_EQ(FileUtils::readText(path), "old");
    // Neither the folder for temporary files nor the target folder may keep a half-written file.
    EXPECT_TRUE(std::filesystem::is_empty(FileUtils::writablePath() + ".tmp"));
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(FileUtils::writablePath() + "fullFolder"), {}), 1);
}

TEST(PropertyList, ComesBackAsItWasWritten) {
    const std::string path = FileUtils::writablePath() + "deck.plist";
    VariantMap map;
    map["text"] = "a < b & \xE3\x81\x82";
    // Blanks alone are a value too and must not be trimmed away.
    map["blanks"] = "  ";
    // Too large for 32 bits, and the number after it has more digits than a float can hold.
    map["big"] = int64_t(1) << 40;
    map["real"] = 0.1234567891234;
    map["no"] = false;
    map["absent"] = VariantValue();
    VariantVector list;
    list.push_back(1);
    list.push_back(VariantMap{{"inner", "x"}});
    map["list"] = std::move(list);
    ASSERT_TRUE(FileUtils::writeMap(map, path));
    const VariantMap read = FileUtils::readMap(path);
    // Seven were put in, but the one without a value is not written.
    EXPECT_EQ(read.size(), 6u);
    EXPECT_EQ(read.at("text").textRef(), "a < b & \xE3\x81\x82");
    EXPECT_EQ(read.at("blanks").textRef(), "  ");
    EXPECT_EQ(read.at("big").asLong(), int64_t(1) << 40);
    EXPECT_EQ(read.at("real").asDouble(), 0.1234567891234);
    // It has to stay a Bool and not come back as a number or text.
    EXPECT_EQ(read.at("no").kind(), VariantValue::Bool);
    EXPECT_EQ(read.at("list").asVector().at(1).asMap().at("inner").textRef(), "x");
}

TEST(PropertyList, ReadsAnEmptyMapFromWhatIsNoDictionary) {
    const std::string path = FileUtils::writablePath() + "bad.plist";
    std::string deep;
    // A reader that called itself for each level could run out of stack at this depth.
    for (int i = 0; i < 100000; ++i) deep += "<dict><key>a</key>";
    for (int i = 0; i < 100000; ++i) deep += "</dict>";
    const std::string dictionary = "<dict><key>a</key><true/></dict>";
    // Nothing at all, a list that is never closed, a dictionary inside an array, and the one that
    // is nested too deeply.
    for (const std::string& text : {std::string(), "<plist>" + dictionary, "<plist><array>" + dictionary + "</array></plist>",
                                    "<plist>" + deep + "</plist>"}) {
        ASSERT_TRUE(write(path, text));
        EXPECT_TRUE(FileUtils::readMap(path).empty()) << text.substr(0, 80);
    }
    // The same dictionary, properly wrapped, is read, so it was not to blame for the empty maps
    // above.
    ASSERT_TRUE(write(path, "<plist>" + dictionary + "</plist>"));
    EXPECT_TRUE(FileUtils::readMap(path).at("a").asBool());
}

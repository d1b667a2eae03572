/*
 * Taps rows of a filterable list by their place and checks what is told, first for plain texts and
 * then for a finder that walks through folders. `tapRow` works on whatever the list shows at that
 * moment, so the filter set before it decides which entry is hit.
 */
#include <filesystem>
#include <fstream>

#include "app/parts/debug/PathFinder.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

constexpr float ROW = 48;

const Sample sample("StringSelector", [] {
    auto* const selector = StringSelector::create();
    selector->setBgColor({0, 0, 0, 200});
    selector->setTextList({"http://127.0.0.1:8080", "http://127.0.0.1:8081", "개발 서버"});
    return selector;
});

struct StringSelectorTest : PartsTest {
    // The nth row from the top.
    void tapRow(int row) {
        stage.frame();
        // Heights count from the bottom, so row 0 is hit 24 below the top edge, in the middle of
        // its 48.
        stage.tap({100, stage.scene()->getContentSize().height - ROW * (float(row) + 0.5f)});
    }
};

}  // namespace

TEST_F(StringSelectorTest, NarrowsDownAndTellsWhatWasTapped) {
    std::vector<std::string> log;
    auto* const selector = StringSelector::create();
    selector->selectCallback = [&](StringSelector*, const char* text) { log.emplace_back(text); };
    selector->setTextList({"Alpha", "beta", "GAMMA", "a b"});
    // Replaces the list while the row is being told.
    selector->addTextWithCallback("ab test", [&] {
        log.emplace_back("own");
        selector->setTextList({"new"});
    });
    stage.scene()->addChild(selector);
    tapRow(4);
    EXPECT_TRUE(log.empty()) << "not filtered yet";
    // Case does not matter but the space does: only "ab test" holds "ab", so row 1 is empty and
    // the tap there tells nothing.
    selector->setFilter("AB");
    tapRow(1);
    tapRow(0);
    // The row's own callback comes first, then the general one, which still gets the old text
    // although the list was replaced in between.
    EXPECT_EQ(log, (std::vector<std::string>{"own", "ab test"}));
    EXPECT_EQ(selector->getLastTextSelected().second, "ab test");
    // "new" does not hold "ab", so a replaced list is shown without the former filter.
    tapRow(0);
    EXPECT_EQ(log.back(), "new");
    EXPECT_EQ(selector->getLastTextSelected().second, "ab test");
    selector->setVisible(false);
    tapRow(0);
    EXPECT_EQ(log.size(), 3u);
}

TEST_F(StringSelectorTest, WalksThroughFolders) {
    namespace fs = std::filesystem;
    // The process id keeps runs at the same time out of each other's folder.
    const fs::path folder = fs::temp_directory_path() / ("talvek-finder-" + std::to_string(getpid()));
    fs::create_directories(folder / "inner");
    std::ofstream(folder / "inner" / "song.wav") << "x";
    std::ofstream(folder / "inner" / "song.txt") << "x";

    std::string chosen;
    auto* const finder = PathFinder::create();
    finder->addExtensionFilter(".wav");
    finder->fileSelectedCallback = [&](PathFinder*, const std::string& path) { chosen = path; };
    finder->setCurrentDirectory(folder.string());
    stage.scene()->addChild(finder);
    finder->setFilter("inner");
    // Tapping a folder opens it and chooses nothing.
    tapRow(0);
    EXPECT_EQ(chosen, "");
    // Both files match "song", but the extension filter leaves only the .wav.
    finder->setFilter("song");
    tapRow(0);
    EXPECT_EQ(chosen, (folder / "inner" / "song.wav").string());
    fs::remove_all(folder);
}

}  // namespace talvek::parts

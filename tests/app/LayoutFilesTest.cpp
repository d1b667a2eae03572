/*
 * Walks the .ccbi files below the package's asset folder and checks them in two ways. One test
 * compiles each file to a plan, goes down its tree of nodes and measures in the alpha of the
 * pictures whether the "slice" borders leave the round corners whole. The other reads each file
 * through `LayoutReader` with a listener that turns a reported fault into a failure. Both set the
 * roots and search paths first, because files and pictures are named relative to them.
 */
#include <gtest/gtest.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "app/parts/NodeLoaders.h"
#include "engine/base/RefCounted.h"
#include "engine/draw/Image.h"
#include "engine/file/FileUtils.h"
#include "engine/layout/LayoutPlan.h"
#include "engine/layout/LayoutReader.h"

using namespace engine;

namespace {

namespace fs = std::filesystem;

// Pictures are measured in pixels and borders are given in points: a corner of 30 pixels counts as
// 15 points.
constexpr float PIXELS_A_POINT = 2;

// Left, top, right and bottom, in points.
using Border = std::array<float, 4>;

// How far in from an end the lines of an outline still differ from the middle one: over a round corner.
template <class Opacity>
float cornerOf(int end, int middle, int length, Opacity opacity) {
    // Alpha runs from 0 to 255, and a difference of up to 24 still counts as alike, so faint noise
    // does not lengthen a corner.
    constexpr int TOLERANCE = 24;
    const int step = end < middle ? 1 : -1;
    const auto isLikeMiddle = [&](int line) {
        for (int i = 0; i < length; ++i)
            if (std::abs(opacity(line, i) - opacity(middle, i)) > TOLERANCE) return false;
        return true;
    };
    int line = middle;
    while (line != end && isLikeMiddle(line - step)) line -= step;
    return float(std::abs(line - end)) / PIXELS_A_POINT;
}

Border cornersOf(const std::string& picture) {
    // Measured once for each picture. One that can't be read, or has another pixel format, keeps
    // the four zeros of its new entry and so demands nothing of a border.
    static std::map<std::string, Border> known;
    const auto [found, isNew] = known.try_emplace(picture);
    Image image;
    if (!isNew || !image.initWithFile(FileUtils::fullPath(picture)) || image.format() != PixelFormat::RGBA8888)
        return found->second;
    const int width = image.width(), height = image.height();
    // Both take the line that is compared first and the place on it second, so `cornerOf` can
    // serve columns and rows alike.
    const auto column = [&](int x, int y) { return int(image.pixel(x, y).a); };
    const auto row = [&](int y, int x) { return int(image.pixel(x, y).a); };
    return found->second = {cornerOf(0, width / 2, height, column), cornerOf(0, height / 2, width, row),
                            cornerOf(width - 1, width / 2, height, column), cornerOf(height - 1, height / 2, width, row)};
}

void expectBordersHoldCorners(const NodePlan& node) {
    const NodePlan::Property* slice = nullptr;
    // Sought in a pass of its own, as "slice" may stand behind the pictures it applies to.
    for (const auto& property : node.properties)
        if (property.key == "slice") slice = &property;
    for (const auto& property : node.properties) {
        if (!slice || (property.key != "image" && property.key != "pressed" && property.key != "disabled")) continue;
        const VariantVector& sides = slice->value.asVector();
        const Border corners = cornersOf(property.value.asString());
        for (size_t i = 0; i < corners.size(); ++i) {
            // Without a list, the one number holds for all four sides; a list follows the order of
            // `Border`.
            const float side = sides.empty() ? slice->value.asFloat() : sides[i].asFloat();
            // Stretched as a whole, as soft edges may be.
            if (side == 0) continue;
            // Half a point is forgiven: a side of 10 holds a corner of 21 pixels, or 10.5 points,
            // but not one of 22.
            EXPECT_GE(side + 0.5f, corners[i])
                << slice->line.file->c_str() << ":" << slice->line.number << ": the \"slice\" of \"" << node.name
                << "\" cuts through the round corners of " << property.value.asString();
        }
    }
    for (const NodePlan& child : node.children) expectBordersHoldCorners(child);
}

}  // namespace

// Stretched, a corner that is cut through gets pointed.
TEST(LayoutFilesTest, BordersHoldTheRoundCornersOfTheirPictures) {
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    FileUtils::setSearchPaths({"assets/", ""});
    // Completes the path in place, so the caller's string also gets the folder in front.
    const auto load = [](std::string& path) {
        if (path.compare(0, 5, "ccbi/")) path = "ccbi/" + path;
        return std::make_shared<ByteBuffer>(FileUtils::readData(path));
    };
    const fs::path assets = fs::path(TEST_PACKAGE) / "assets";
    for (const auto& entry : fs::recursive_directory_iterator(assets / "ccbi")) {
        if (entry.path().extension() != ".ccbi") continue;
        std::string file = fs::relative(entry.path(), assets).string();
        // Faults are passed over here, since the other test reports them; what counts is that
        // there is a plan to walk.
        const auto plan = LayoutPlan::compile(*load(file), file, load, [](const LayoutLine&, const std::string&) {});
        ASSERT_TRUE(plan) << file;
        expectBordersHoldCorners(plan->root);
    }
}

// Every layout that ships with the game reads without a word.
TEST(LayoutFilesTest, AllAreSound) {
    FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
    FileUtils::setSearchPaths({"assets/", ""});
    talvek::register_node_loader();
    LayoutReader::clearCache();
    // Lives outside the loop because the listener refers to it and names the file that is being
    // read.
    std::string file;
    LayoutReader::setFaultListener([&](const std::string& line) { ADD_FAILURE() << "in " << file << "\n" << line; });
    const fs::path assets = fs::path(TEST_PACKAGE) / "assets";
    int count = 0;
    for (const auto& entry : fs::recursive_directory_iterator(assets / "ccbi")) {
        if (entry.path().extension() != ".ccbi") continue;
        file = fs::relative(entry.path(), assets).string();
        EXPECT_TRUE(LayoutReader::readFile(file)) << file;
        RefCounted::drain();
        count++;
    }
    // Without this an empty folder would pass as sound.
    EXPECT_GT(count, 0);
    // The listener refers to locals of this test and must not outlive them.
    LayoutReader::setFaultListener(nullptr);
}

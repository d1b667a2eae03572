#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>

#include "app/parts/NodeLoaders.h"
#include "engine/draw/TextureCache.h"
#include "engine/layout/LayoutReader.h"
#include "engine/text/Label.h"
#include "lib/Api/Api.h"
#include "lib/Api/ApiBase.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ScrollBar.h"
#include "tests/app/parts/Samples.h"
#include "tests/engine/GlStage.h"
#include "tests/lib/ShippedAssets.h"

namespace fs = std::filesystem;
using namespace talvek;

namespace {

// Of a page.
constexpr int LONGEST_SIDE = 4096;
constexpr int GAP = 8;
constexpr float NAME_HEIGHT = 14;
// What opens has opened, and what moves on its own has come to a look of its own. Few frames, for each costs time.
constexpr int FRAMES = 8;
constexpr float FRAME_SECONDS = 1 / 6.f;

// A picture at one pixel a point.
struct Tile {
    Tile(int width_, int height_) : width(width_), height(height_), pixels(size_t(width_) * height_ * 4) {}
    uint8_t* row(int y) { return &pixels[size_t(y) * width * 4]; }
    int width, height;
    std::vector<uint8_t> pixels;
};

// The part of a stage's picture that a box of points covers.
Tile cut(const Image& image, const Rect& box) {
    Tile tile(int(box.maxX()) - int(box.minX()), int(box.maxY()) - int(box.minY()));
    const int left = int(box.minX()) * 2, top = image.height() - int(box.maxY()) * 2;
    for (int y = 0; y < tile.height; ++y) {
        for (int x = 0; x < tile.width; ++x) {
            const uint8_t* const above = image.pixels() + 3 * (size_t(top + 2 * y) * image.width() + left + 2 * x);
            const uint8_t* const below = above + 3 * image.width();
            uint8_t* const to = tile.row(y) + 4 * x;
            for (int i = 0; i < 3; ++i) to[i] = uint8_t((above[i] + above[i + 3] + below[i] + below[i + 3]) / 4);
            to[3] = 255;
        }
    }
    return tile;
}

struct Page {
    int width = 0, height = 0;
};

// Where a page has room for a tile.
struct Place {
    size_t page;
    int x, y;
};

// From left to right, then the next row, then the next page: "parts.png", "parts-2.png" and so on.
void write(std::vector<Tile>& tiles, const fs::path& path) {
    std::stable_sort(tiles.begin(), tiles.end(), [](const Tile& a, const Tile& b) { return a.height < b.height; });
    std::vector<Place> places;
    std::vector<Page> pages(1);
    Place next{0, GAP, GAP};
    for (const Tile& tile : tiles) {
        if (next.x + tile.width + GAP > LONGEST_SIDE) next.x = GAP, next.y = pages.back().height;
        if (next.y + tile.height + GAP > LONGEST_SIDE) next = {pages.size(), GAP, GAP}, pages.emplace_back();
        places.push_back(next);
        next.x += tile.width + GAP;
        pages.back().width = std::max(pages.back().width, next.x);
        pages.back().height = std::max(pages.back().height, next.y + tile.height + GAP);
    }
    for (size_t page = 0; page < pages.size(); ++page) {
        const auto [width, height] = pages[page];
        Image sheet;
        ASSERT_TRUE(sheet.initWithPixels(nullptr, width, height, PixelFormat::RGBA8888));
        for (size_t i = 0; i < tiles.size(); ++i) {
            for (int row = 0; places[i].page == page && row < tiles[i].height; ++row) {
                const size_t start = size_t(places[i].y + row) * width + places[i].x;
                std::memcpy(sheet.pixels() + start * 4, tiles[i].row(row), size_t(tiles[i].width) * 4);
            }
        }
        const std::string number = page ? "-" + std::to_string(page + 1) : "";
        EXPECT_TRUE(sheet.savePng(path.parent_path() / (path.stem().string() + number + ".png")));
    }
}

// Texts that code would set show where they will stand.
void fillLabels(SceneNode* node) {
    auto* const label = dynamic_cast<Label*>(node);
    if (label && label->getString().empty()) label->setString(label->getName());
    for (const auto& child : node->getChildren()) fillLabels(child);
}

SceneNode* showLayout(const std::string& path) {
    const Sample layout(path, [&] { return LayoutReader::readFile(path); });
    Sample::all().pop_back();
    SceneNode* const node = layout.show();
    if (!node) return nullptr;
    fillLabels(node);
    auto* const builder = dynamic_cast<BuilderNode*>(node);
    if (builder && builder->getAnimationManager()->has("in")) builder->runAnimation("in");
    return node;
}

}  // namespace

// Draws every part of the interface: those with a sample, and the bare layouts of all others. Only when it is asked for:
//   SHEET=parts.png build/test/app_tests --gtest_filter=ContactSheet*
// A word in SHEET_OF picks parts by their names.
TEST(ContactSheetTest, Draw) {
    const char* const path = std::getenv("SHEET");
    if (!path) GTEST_SKIP() << "SHEET names no file";
    const char* const word = std::getenv("SHEET_OF");

    const ShippedAssets assets;
    const std::string folder = FileUtils::writablePath();
    FileUtils::setRoots(TEST_PACKAGE, folder);
    GlStage stage;
    register_node_loader();
    ScrollBar::setDefaultPath("2d/common/common_scrollBar_bg.png", "2d/common/scrollBar.png");
    TextureCache::setStandIns(true);
    stage.engine->setClearColor(Color4F::fromHex(0x9fb4c4));
    // Some parts ask the server, and would close if they heard that there is none.
    std::vector<RefPtr<ApiBase>> unanswered;
    Api* const api = Api::getInstance();
    api->_cipherKey = api->_cipherIV = "0123456789012345";
    api->_renewalHandler = [&unanswered](ApiBase* request, VariantValue&, int) {
        unanswered.emplace_back(request);
        return true;
    };

    std::map<std::string, std::function<SceneNode*()>> parts;
    for (const auto& entry : fs::recursive_directory_iterator("assets/ccbi/parts")) {
        const std::string file = fs::relative(entry.path(), "assets").string();
        if (entry.path().extension() == ".ccbi") parts[entry.path().stem()] = [file] { return showLayout(file); };
    }
    for (const Sample* sample : Sample::all()) parts[sample->name] = [sample] { return sample->show(); };

    std::vector<Tile> tiles;
    for (const auto& [name, show] : parts) {
        if (word && name.find(word) == std::string::npos) continue;
        stage.show(Scene::create());
        SceneNode* const part = show();
        if (!part) continue;
        const Rect screen(Vec2(), stage.scene()->getContentSize());
        for (int i = 0; i < FRAMES; ++i) stage.frame(FRAME_SECONDS);
        // Popups have no size of their own.
        const bool hasSize = !part->getContentSize().isZero();
        const Rect box = hasSize ? part->worldBox().intersected(screen) : screen;
        Label* const title = Label::create(name, "fonts/TBPGothic-H.ttf", 10);
        title->setOutline(Color4B::BLACK, 2);
        title->setAnchor({0, 1});
        const float top = std::min(box.maxY() + NAME_HEIGHT, screen.maxY());
        title->setPosition(box.minX(), top);
        stage.scene()->addChild(title, 9999);
        const float width = std::min(std::max(box.size.width, title->getContentSize().width), screen.maxX() - box.minX());
        tiles.push_back(cut(*stage.shot(), {box.minX(), box.minY(), width, top - box.minY()}));
    }
    api->_renewalHandler = nullptr;
    TextureCache::setStandIns(false);
    FileUtils::setRoots(".", folder);
    write(tiles, path);
}

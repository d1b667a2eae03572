// Draws one layout file into a picture, with stand-ins for pictures that are missing:
//   layout_shot FILE PICTURE [TIMELINE SECONDS]

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "app/parts/NodeLoaders.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/layout/LayoutReader.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/cc/BuilderNode.h"

using namespace talvek;

namespace {

constexpr float FRAME = 1 / 60.f;
// When what a layout plays by itself has come to rest.
constexpr float SETTLED = 1;

int fail(const char* reason) {
    std::fprintf(stderr, "layout_shot: %s\n", reason);
    return 1;
}

// Null if no view can be opened. The new scene is asked for only after a frame that takes no time.
Scene* openScene() {
    GlView::configure(640, 1136, true);
    GlView* view = GlView::create("Layout");
    if (!view) return nullptr;
    view->setDesignSize(320, 568, GlView::Policy::ShowAll);
    Engine* const engine = Engine::getInstance();
    engine->setView(view);
    engine->setClearColor(Color4F::fromHex(0x405060));
    engine->replace(Scene::create());
    engine->frame(0);
    return engine->runningScene();
}

}  // namespace

int main(int count, char** arguments) {
    // The program's own name is counted, so this means two or four arguments.
    if (count != 3 && count != 5) return fail("FILE PICTURE [TIMELINE SECONDS]");
    FileUtils::setRoots(PACKAGE, "");
    FileUtils::setSearchPaths({"assets/", ""});
    TextureCache::setStandIns(true);
    register_node_loader();
    Scene* const scene = openScene();
    if (!scene) return fail("no picture can be drawn here");

    SceneNode* const layout = LayoutReader::readFile(std::string(arguments[1]));
    if (!layout) return 1;
    const Size& room = scene->getContentSize();
    const Size& size = layout->getContentSize();
    // Centres the layout. In a room 320 wide, a layout of 200 begins at 60, and one of 400 at -40,
    // so that it is cut evenly on both sides.
    const Vec2 corner((room.width - size.width) / 2, (room.height - size.height) / 2);
    // A position says where the anchor lies, so the anchor's offset is added to the corner.
    layout->setPosition(corner + layout->getAnchorInPoints());
    scene->addChild(layout);

    float seconds = SETTLED;
    if (count == 5) {
        auto* const node = dynamic_cast<BuilderNode*>(layout);
        if (!node) return fail("this layout's root plays no timelines");
        if (!node->getAnimationManager()->has(arguments[3])) return fail("no such timeline");
        node->runAnimation(arguments[3]);
        // Text that is no number gives 0, and then the timeline's beginning is drawn.
        seconds = std::strtof(arguments[4], nullptr);
    }
    // The first frame shows a timeline's beginning.
    Engine::getInstance()->frame(0);
    // The last step is cut to what is left: 0.04 seconds become two whole frames and one of about
    // 0.007.
    for (; seconds > 0; seconds -= FRAME) Engine::getInstance()->frame(std::min(seconds, FRAME));
    return Engine::getInstance()->renderer()->capture()->savePng(arguments[2]) ? 0 : fail("the picture could not be written");
}

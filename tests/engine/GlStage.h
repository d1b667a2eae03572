#pragma once

#include <cstdlib>

#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

// One off-screen surface for the whole test program: 640 x 1136 pixels, 320 x 568 points. A test that draws begins with
// a `GlStage stage;`, puts nodes into `stage.scene()` and looks at `stage.shot()`. Without one, nothing is drawn.
class GlStage {
public:
    GlStage() {
        using namespace engine;
        static GlView* view = openView();
        Engine::getInstance()->setView(view);
        Engine::getInstance()->replace(Scene::create());
        Engine::getInstance()->frame(0);
    }
    ~GlStage() { engine::Engine::getInstance()->setView(nullptr); }

    engine::Scene* scene() const { return engine::Engine::getInstance()->runningScene(); }

    // Runs a frame and gives its picture; a path also writes it as PNG, to be looked at.
    engine::RefPtr<engine::Image> shot(const std::string& path = "", float seconds = 0) const {
        engine::Engine::getInstance()->frame(seconds);
        auto image = engine::Engine::getInstance()->renderer()->capture();
        if (!path.empty()) image->savePng(path);
        return image;
    }

    // The colour at a design point, y up.
    static engine::Color4B at(const engine::Image& image, float x, float y) {
        return image.pixel(int(x * 2), image.height() - 1 - int(y * 2));
    }

private:
    static engine::GlView* openView() {
        using namespace engine;
        setenv("LP_NUM_THREADS", "2", 0);
        GlView::configure(640, 1136, true);
        GlView* view = GlView::create("Test");
        if (!view) std::abort();
        view->setDesignSize(320, 568, GlView::Policy::ShowAll);
        return view;
    }
};

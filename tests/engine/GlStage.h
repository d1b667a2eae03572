#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/draw/TextureCache.h"
#include "engine/host/GlView.h"
#include "tests/engine/Stage.h"

// A `Stage` whose frames are drawn, off-screen: 640 x 1136 pixels, 320 x 568 points. Tests without one draw nothing.
class GlStage : public Stage {
public:
    GlStage() { engine->setView(view()); }
    ~GlStage() { engine->setView(nullptr); }

    // The same surface for the whole test program.
    static engine::GlView* view() {
        static engine::GlView* const view = open();
        return view;
    }

    // Runs a frame and gives its picture; a path also writes it as PNG. With a folder in the environment variable SHOTS
    // every picture is written there, named after its test.
    engine::RefPtr<engine::Image> shot(const std::string& path = "", float seconds = 0) {
        engine->frame(seconds);
        auto image = engine->renderer()->capture();
        if (!path.empty()) image->savePng(path);
        if (const char* folder = std::getenv("SHOTS")) {
            const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
            image->savePng(folder + ("/" + test) + std::to_string(++_shots) + ".png");
        }
        return image;
    }

    // The colour at a design point, y up.
    static engine::Color4B at(const engine::Image& image, float x, float y) {
        return image.pixel(int(x * 2), image.height() - 1 - int(y * 2));
    }

    // A picture in four quarters: red and green above, blue and white below.
    static engine::Texture* quarters(int side) {
        using namespace engine;
        Image image;
        image.initWithPixels(nullptr, side, side, PixelFormat::RGBA8888);
        for (int y = 0; y < side; ++y) {
            for (int x = 0; x < side; ++x) {
                const Color4B above = x < side / 2 ? Color4B::RED : Color4B::GREEN;
                const Color4B below = x < side / 2 ? Color4B(0, 0, 255) : Color4B::WHITE;
                const Color4B color = y < side / 2 ? above : below;
                uint8_t* pixel = image.pixels() + (size_t(y) * side + x) * 4;
                pixel[0] = color.r, pixel[1] = color.g, pixel[2] = color.b, pixel[3] = 255;
            }
        }
        return Texture::create(image);
    }

private:
    int _shots = 0;

    static engine::GlView* open() {
        using namespace engine;
        setenv("LP_NUM_THREADS", "2", 0);
        GlView::configure(640, 1136, true);
        GlView* view = GlView::create("Test");
        if (!view) std::abort();
        // What earlier tests loaded without a surface has no pixels.
        TextureCache::dropUnused();
        view->setDesignSize(320, 568, GlView::Policy::ShowAll);
        return view;
    }
};

// A scene of many small sprites, beside the bare GL calls that draw the same picture.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr int SPRITES = 1000, PICTURES = 20, SIDE = 16;

// Lays the sprites out in rows of 32, so sprite 33 lands in column 1, row 1 at (15, 26), and
// sprite 999 at (75, 536), still inside the 320 by 568 design size.
Vec2 placeOf(int sprite) { return {float(sprite % 32 * 10 + 5), float(sprite / 32 * 17 + 9)}; }

// Fills the list on the first call, which must come after openView because textures need a GL
// context. The vector is never freed, so no texture is released during static destruction.
const std::vector<RefPtr<Texture>>& pictures() {
    static auto& made = *new std::vector<RefPtr<Texture>>;
    for (int i = int(made.size()); i < PICTURES; ++i) {
        Image image;
        // One value fills all four channels, from 100 up to 233 for the last picture, which still
        // fits a byte. The temporary vector lives until the call returns.
        image.initWithPixels(std::vector<uint8_t>(SIDE * SIDE * 4, uint8_t(100 + i * 7)).data(), SIDE, SIDE,
                             PixelFormat::RGBA8888);
        made.emplace_back(Texture::create(image));
    }
    return made;
}

// Both benchmarks call this, and whichever comes first creates the view they share. The thread
// count is set before the view so that the driver can find it, and the 0 lets a value from the
// environment win.
void openView() {
    if (Engine::getInstance()->view()) return;
    setenv("LP_NUM_THREADS", "2", 0);
    GlView::configure(640, 1136, true);
    GlView* view = GlView::create("Benchmark");
    if (!view) std::exit(EXIT_FAILURE);
    view->setDesignSize(320, 568, GlView::Policy::ShowAll);
    Engine::getInstance()->setView(view);
}

void layer(benchmark::State& state) {
    openView();
    Scene* scene = Scene::create();
    for (int i = 0; i < SPRITES; ++i) {
        Sprite* sprite = Sprite::createWithTexture(pictures()[i % PICTURES]);
        sprite->setPosition(placeOf(i));
        scene->addChild(sprite);
    }
    Engine::getInstance()->replace(scene);
    for (auto _ : state) {
        Engine::getInstance()->frame(1 / 60.f);
        // Waits until GL has carried out the frame, so that the time covers the drawing and not
        // just the handing over of commands.
        glFinish();
        RefCounted::drain();
    }
    state.counters["draws"] = Engine::getInstance()->renderer()->drawCount();
}

void bareCalls(benchmark::State& state) {
    openView();
    struct Corner {
        Vec2 position, texCoord;
        Color4B color = Color4B::WHITE;
    };
    std::vector<Corner> corners;
    for (int i = 0; i < SPRITES; ++i) {
        const Vec2 middle = placeOf(i);
        // The corners come in triangle strip order, two below and two above. A side is SIDE / 2 =
        // 8 units, so sprite 0 at (5, 9) spans (1, 5) to (9, 13).
        for (const Vec2& at : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)})
            corners.push_back({middle + (at - Vec2(0.5f, 0.5f)) * (SIDE / 2), at});
    }
    unsigned buffer = 0;
    glGenBuffers(1, &buffer);
    const ShaderProgram& program = *ShaderProgram::builtin(ShaderProgram::Sprite);
    Mat4 toWindow;
    // Maps design units to the range -1 to 1: x = 160 gives 160 * 2 / 320 - 1 = 0.
    toWindow.m[0] = 2 / 320.f, toWindow.m[5] = 2 / 568.f, toWindow.m[12] = toWindow.m[13] = -1;
    for (auto _ : state) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        // A clear obeys the depth mask, so the mask must be open before it and is shut only
        // afterwards.
        glDepthMask(GL_TRUE);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        glDepthMask(GL_FALSE);
        glDisable(GL_DEPTH_TEST);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glUseProgram(program.glName());
        glUniformMatrix4fv(program.uniform("u_mvp"), 1, GL_FALSE, toWindow.m);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(Corner), corners.data(), GL_STREAM_DRAW);
        const auto point = [](int place, int count, unsigned type, size_t offset) {
            glEnableVertexAttribArray(place);
            // Bytes are normalised, so a colour channel of 255 reaches the shader as 1. The offset
            // counts from the start of the buffer bound at this moment.
            glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(Corner), reinterpret_cast<void*>(offset));
        };
        point(ShaderProgram::Position, 2, GL_FLOAT, offsetof(Corner, position));
        point(ShaderProgram::TexCoord, 2, GL_FLOAT, offsetof(Corner, texCoord));
        point(ShaderProgram::VertexColor, 4, GL_UNSIGNED_BYTE, offsetof(Corner, color));
        for (int i = 0; i < SPRITES; ++i) {
            glBindTexture(GL_TEXTURE_2D, pictures()[i % PICTURES]->glName());
            glDrawArrays(GL_TRIANGLE_STRIP, i * 4, 4);
        }
        glFinish();
    }
    glDeleteBuffers(1, &buffer);
}

// The driver compiles its shaders during the first frames.
BENCHMARK(bareCalls)->MinWarmUpTime(0.5)->Unit(benchmark::kMicrosecond);
BENCHMARK(layer)->MinWarmUpTime(0.5)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();

/*
 * Makes the window or off-screen surface with its GL context through SDL, and maps the game's
 * design coordinates to its pixels. `configure` takes effect only before `create`, which starts
 * the video, tries a surface with several samples and may fall back to a plain one. The setup and
 * the context's state are shared by the whole process, so they fit one view at a time. During a
 * frame `samplesFor` notes a figure smoothed alone, and `endFrame` ends that favour when it makes
 * frames late.
 */
#include "engine/host/GlView.h"

#define SDL_MAIN_HANDLED
#include <GLES2/gl2.h>
#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <utility>

#include "engine/base/Text.h"
#include "engine/host/Application.h"

namespace engine {

namespace {

// Pixels for the title bar, and for panels that the desktop does not tell of.
constexpr int WINDOW_FRAME_HEIGHT = 80;
constexpr int SMOOTH_SAMPLES = 4;
// So many late frames in a row are no hitch.
constexpr int MOST_LATE_FRAMES = 30;
// How drivers without a graphics card call themselves.
constexpr const char* SOFTWARE[] = {"llvmpipe", "softpipe", "swrast", "SwiftShader", "Software"};

struct Setup {
    int width = 640, height = 1136;
    bool offscreen = false;
};
Setup setup;
bool hasContext = false;
int contextVersion = 0;

bool startVideo() {
    SDL_SetMainReady();
    // Else SDL would catch interrupt and terminate signals and turn them into quit events.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (setup.offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

// The wanted size, or as much of it as the screen has room for. Never of a taller shape, which would get bars.
Setup fitToScreen(Setup wanted) {
    SDL_Rect screen;
    if (wanted.offscreen || SDL_GetDisplayUsableBounds(0, &screen) != 0 || screen.h <= WINDOW_FRAME_HEIGHT) return wanted;
    const double factor = std::min(double(screen.h - WINDOW_FRAME_HEIGHT) / wanted.height, double(screen.w) / wanted.width);
    if (factor >= 1) return wanted;
    // The width is rounded up and the height down. For 640 x 1136 in a usable height of 980, the
    // factor is 900 / 1136 and the width 507.04 becomes 508.
    return {int(std::ceil(wanted.width * factor)), int(wanted.height * factor), false};
}

// SDL uses these attributes when it makes the window and the context, so they have to be set
// before.
void askForContext(int samples) {
    if (const Application* const application = Application::getInstance()) {
        const ContextAttributes least = application->contextAttributes();
        SDL_GL_SetAttribute(SDL_GL_RED_SIZE, least.red);
        SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, least.green);
        SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, least.blue);
        SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, least.alpha);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, least.stencil);
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 1);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples > 1 ? samples : 0);
}

const char* textOf(unsigned name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    return text ? text : "";
}

bool isDrawnBySoftware() {
    const char* const renderer = textOf(GL_RENDERER);
    return std::any_of(std::begin(SOFTWARE), std::end(SOFTWARE), [&](const char* name) { return std::strstr(renderer, name); });
}

}  // namespace

struct GlView::Surface {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;

    Surface(const std::string& title, int samples) {
        askForContext(samples);
        const Setup size = fitToScreen(setup);
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width, size.height,
                                  SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        if (window) context = SDL_GL_CreateContext(window);
        hasContext = context;
    }
    ~Surface() {
        if (context) SDL_GL_DeleteContext(context), hasContext = false;
        if (window) SDL_DestroyWindow(window);
    }
};

void GlView::configure(int width, int height, bool offscreen) { setup = {width, height, offscreen}; }

bool GlView::exists() { return hasContext; }

int GlView::version() { return hasContext ? contextVersion : 0; }

GlView::~GlView() = default;

GlView* GlView::create(const std::string& title) {
    if (!startVideo()) {
        logLine("GlView: no video: %s", SDL_GetError());
        return nullptr;
    }
    auto surface = std::make_unique<Surface>(title, setup.offscreen ? 1 : SMOOTH_SAMPLES);
    // Where several samples aren't offered, or cost too much.
    if (!setup.offscreen && (!surface->context || isDrawnBySoftware())) {
        // The old surface must go first: plain assignment would destroy it after the new one was
        // made, and its destructor would clear `hasContext`.
        surface = nullptr;
        surface = std::make_unique<Surface>(title, 1);
    }
    if (!surface->context) {
        logLine("GlView: no surface: %s", SDL_GetError());
        return nullptr;
    }
    // Version 2 was asked for, but a driver may give a later one: `OpenGL ES 3.2` is kept as 3.
    std::sscanf(textOf(GL_VERSION), "OpenGL ES %d", &contextVersion);
    // Hidden until now, so that a first surface given up never shows.
    SDL_ShowWindow(surface->window);

    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(surface->window, &width, &height);
    auto* view = new GlView;
    view->_surface = std::move(surface);
    // Off-screen never, so that pictures are the same everywhere.
    view->_isSmooth = !setup.offscreen && !isDrawnBySoftware();
    view->_frameSize = view->_designSize = Size(width, height);
    view->_viewport = Rect({}, view->_frameSize);
    return view;
}

void GlView::setDesignSize(float width, float height, Policy policy) {
    if (width <= 0 || height <= 0) return;
    _scale = _frameSize.height / height;
    // Take a design of 320 x 480 in 640 x 1136 pixels: the height allows 2.37, the width 2.
    // ShowAll takes 2 and leaves 88 pixels above and below; otherwise the height decides and the
    // design becomes about 270 wide.
    if (policy == Policy::ShowAll) _scale = std::min(_scale, _frameSize.width / width);
    _designSize = policy == Policy::ShowAll ? Size(width, height) : Size(_frameSize.width / _scale, height);
    const Size pixels = _designSize * _scale;
    _viewport = Rect(Vec2(_frameSize - pixels) / 2, pixels);
}

Vec2 GlView::toDesign(const Vec2& pixel) const {
    // Pixels count from the top, design units from the bottom. In the ShowAll example pixel (320,
    // 568) becomes (160, 240), the middle.
    return (Vec2(pixel.x, _frameSize.height - pixel.y) - _viewport.origin) / _scale;
}

int GlView::samplesFor(int figures) {
    // A single figure may be smoothed even where `_isSmooth` is off, until it has cost too much.
    const bool isAlone = figures == 1 && _lateFrames < MOST_LATE_FRAMES;
    _showsOneAlone |= isAlone;
    return (_isSmooth || _isKept || isAlone) && version() >= 3 ? SMOOTH_SAMPLES : 1;
}

void GlView::endFrame(bool isLate) {
    const bool showedOneAlone = std::exchange(_showsOneAlone, false);
    // Another kind of frame, or one in time, starts again from 0. At 30 the count is no longer
    // touched, so the exception for single figures stays off for this view.
    if (_lateFrames < MOST_LATE_FRAMES) _lateFrames = isLate && showedOneAlone ? _lateFrames + 1 : 0;
}

void GlView::swapBuffers() { SDL_GL_SwapWindow(_surface->window); }

}  // namespace engine

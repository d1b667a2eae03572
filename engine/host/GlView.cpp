#include "engine/host/GlView.h"

#define SDL_MAIN_HANDLED
#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/host/Application.h"

namespace engine {

namespace {

// Pixels for the title bar, and for panels that the desktop does not tell of.
constexpr int WINDOW_FRAME_HEIGHT = 80;

struct Setup {
    int width = 640, height = 1136;
    bool offscreen = false;
};
Setup setup;
bool hasContext = false;

bool startVideo() {
    SDL_SetMainReady();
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
    return {int(std::ceil(wanted.width * factor)), int(wanted.height * factor), false};
}

void askForContext() {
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
}

}  // namespace

struct GlView::Surface {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;

    ~Surface() {
        if (context) SDL_GL_DeleteContext(context), hasContext = false;
        if (window) SDL_DestroyWindow(window);
    }
};

void GlView::configure(int width, int height, bool offscreen) { setup = {width, height, offscreen}; }

bool GlView::exists() { return hasContext; }

GlView::~GlView() = default;

GlView* GlView::create(const std::string& title) {
    if (!startVideo()) {
        logLine("GlView: no video: %s", SDL_GetError());
        return nullptr;
    }
    askForContext();
    const Setup fitted = fitToScreen(setup);
    auto surface = std::make_unique<Surface>();
    surface->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, fitted.width, fitted.height,
                                       SDL_WINDOW_OPENGL);
    if (surface->window) surface->context = SDL_GL_CreateContext(surface->window);
    if (!surface->context) {
        logLine("GlView: no surface: %s", SDL_GetError());
        return nullptr;
    }
    hasContext = true;

    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(surface->window, &width, &height);
    auto* view = new GlView;
    view->_surface = std::move(surface);
    view->_frameSize = view->_designSize = Size(width, height);
    view->_viewport = Rect({}, view->_frameSize);
    return view;
}

void GlView::setDesignSize(float width, float height, Policy policy) {
    if (width <= 0 || height <= 0) return;
    _scale = _frameSize.height / height;
    if (policy == Policy::ShowAll) _scale = std::min(_scale, _frameSize.width / width);
    _designSize = policy == Policy::ShowAll ? Size(width, height) : Size(_frameSize.width / _scale, height);
    const Size pixels = _designSize * _scale;
    _viewport = Rect(Vec2(_frameSize - pixels) / 2, pixels);
}

Vec2 GlView::toDesign(const Vec2& pixel) const {
    return (Vec2(pixel.x, _frameSize.height - pixel.y) - _viewport.origin) / _scale;
}

void GlView::swapBuffers() { SDL_GL_SwapWindow(_surface->window); }

}  // namespace engine

/*
 * Empties the window system's event queue and translates each event into a call on the
 * application. Mouse events become touches of finger 0 in design points, while keys may become a
 * key number, typed text or both. Input that would start something new is dropped while the Java
 * side is asking the player something.
 */
#include "engine/host/WindowInput.h"

#include <SDL2/SDL.h>

#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/host/GlView.h"
#include "engine/host/Jni.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

constexpr int NO_KEY = 0;

// The game's own numbers; `NO_KEY` for those that it does not know.
int keyCode(SDL_Keycode key) {
    // Relies on digits and letters having consecutive key codes: "3" gives 79 and "c" gives 126.
    if (key >= SDLK_0 && key <= SDLK_9) return 76 + key - SDLK_0;
    if (key >= SDLK_a && key <= SDLK_z) return 124 + key - SDLK_a;
    switch (key) {
        case SDLK_ESCAPE: return 6;
        case SDLK_BACKSPACE: return 7;
        case SDLK_LSHIFT: return 12;
        case SDLK_RSHIFT: return 13;
        case SDLK_DELETE: return 23;
        default: return NO_KEY;
    }
}

// While the system asks the player something, the game gets no new touch and no key, as on a phone.
bool isNewInput(const SDL_Event& event) {
    // Mouse motion and button release are left out, so a touch that began before the question can
    // still move and end.
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_KEYDOWN:
        case SDL_KEYUP:
        case SDL_TEXTINPUT: return true;
        default: return false;
    }
}

void handleKey(Application& application, const SDL_KeyboardEvent& event) {
    const bool pressed = event.type == SDL_KEYDOWN;
    const SDL_Keycode key = event.keysym.sym;
    // Text input events do not bring backspace or return, so these are typed here, again with each
    // repeat of a held key. The key itself is reported without repeats.
    if (pressed && key == SDLK_BACKSPACE) application.type("\b");
    if (pressed && (key == SDLK_RETURN || key == SDLK_KP_ENTER)) application.type("\n");
    if (!event.repeat && keyCode(key) != NO_KEY) application.key(keyCode(key), pressed);
}

// The left button is the first finger.
void handleMouse(Application& application, TouchPhase phase, int x, int y) {
    const GlView* const view = Engine::getInstance()->view();
    application.touch(phase, 0, view->toDesign(Vec2(float(x), float(y))));
}

}  // namespace

void pollWindow(Application& application) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (isNewInput(event) && Jni::isAsking()) continue;
        switch (event.type) {
            case SDL_QUIT: application.quit(); break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                // Other buttons would otherwise begin or end the same finger.
                if (event.button.button != SDL_BUTTON_LEFT) break;
                handleMouse(application, event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended,
                            event.button.x, event.button.y);
                break;
            case SDL_MOUSEMOTION:
                // Without the left button held no finger is down, so plain hovering is not
                // reported.
                if (event.motion.state & SDL_BUTTON_LMASK)
                    handleMouse(application, TouchPhase::Moved, event.motion.x, event.motion.y);
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP: handleKey(application, event.key); break;
            case SDL_TEXTINPUT: application.type(event.text.text); break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) application.enterBackground();
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) application.enterForeground();
                break;
            default: break;
        }
    }
}

}  // namespace engine

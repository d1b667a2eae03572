#include "lib/platform/Keyboard.h"

#include <utility>

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {

// Above all that belongs to a scene.
constexpr int GUARD_PRIORITY = -1;

// The one opened last; answers go to it.
Keyboard* active = nullptr;

}  // namespace

Keyboard::Keyboard() = default;

Keyboard::~Keyboard() {
    // Its window would stay over the next screen.
    if (active == this) close();
    setTouchGuardEnabled(false);
}

void Keyboard::open() {
    Platform::call("openKeyboard", "(Ljava/lang/String;IIII)V", {text, inputMode, inputFlag, returnType, maxLength});
    active = this;
}

void Keyboard::close() {
    Platform::call("closeKeyboard", "()V");
    active = nullptr;
}

void Keyboard::setTouchGuardEnabled(bool enabled) {
    if (enabled == (_touchGuard != nullptr)) return;
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    if (!enabled) {
        dispatcher->remove(_touchGuard);
        _touchGuard = nullptr;
        return;
    }
    _touchGuard = TouchListener::create();
    _touchGuard->setSwallowTouches(true);
    _touchGuard->onTouchBegan = [](Touch*, Event*) { return true; };
    dispatcher->add(_touchGuard, GUARD_PRIORITY);
}

// The callbacks come last: a screen may close itself in them, and this keyboard with it.
void Keyboard::doneCallback(const std::string& text) {
    setTouchGuardEnabled(false);
    call(onDone, text);
}

void Keyboard::cancelCallback() {
    setTouchGuardEnabled(false);
    call(onCancel);
}

}  // namespace talvek

using talvek::active;
using talvek::Keyboard;

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Keyboard_nativeDoneCallback(JNIEnv* env, jclass, jstring text) {
    engine::runOnEngineThread([text = engine::Jni::text(env, text)] {
        if (Keyboard* const asked = std::exchange(active, nullptr)) asked->doneCallback(text);
    });
}

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Keyboard_nativeCancelCallback(JNIEnv*, jclass) {
    engine::runOnEngineThread([] {
        if (Keyboard* const asked = std::exchange(active, nullptr)) asked->cancelCallback();
    });
}
}

#include "lib/Api/ApiBase.h"

#include <chrono>

#include "engine/event/EventDispatcher.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Assert.h"
#include "lib/Cipher.h"

namespace talvek {

namespace {
constexpr size_t CIPHER_KEY_SIZE = 16;
// Before everything in the scenes.
constexpr int TOUCH_GUARD_PRIORITY = -1;
}  // namespace

ApiBase::ApiBase() = default;

ApiBase::~ApiBase() {
    setTouchGuardEnabled(false);
    if (!_hasFailed) return;
    runOnEngineThread([isLost = _isFateUnknown && !_isHarmless, tellOwner = std::move(_onGivenUp)] {
        if (isLost) call(Api::getInstance()->_lossHandler);
        call(tellOwner);
    });
}

void ApiBase::setTouchGuardEnabled(bool enabled) {
    if (enabled == bool(_touchGuardListener)) return;
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    if (!enabled) {
        dispatcher->remove(_touchGuardListener);
        _touchGuardListener = nullptr;
        return;
    }
    _touchGuardListener = TouchListener::create();
    _touchGuardListener->setSwallowTouches(true);
    _touchGuardListener->onTouchBegan = [](Touch*, Event*) { return true; };
    // A second finger would still press what it came down on, and leave the page that waits for what was paid. A list that only
    // asks for its next rows goes on scrolling.
    if (!_isHarmless) dispatcher->cancelTouches();
    dispatcher->add(_touchGuardListener, TOUCH_GUARD_PRIORITY);
}

int64_t ApiBase::now() {
    using namespace std::chrono;
    return duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count();
}

float ApiBase::getElapsedSecondsFromLastRequest() const { return float((now() - _requestTime) / 1000000) / 1000; }

ByteBuffer ApiBase::cipher(const void* bytes, uint64_t size, bool encipher) {
    const Api& api = *Api::getInstance();
    if (!ASSERTED(api._cipherKey.size() == CIPHER_KEY_SIZE && api._cipherIV.size() == CIPHER_KEY_SIZE)) return {};
    Cipher::Param param;
    param.kind = Cipher::AES_128_CBC;
    param.key = reinterpret_cast<const uint8_t*>(api._cipherKey.data());
    param.iv = reinterpret_cast<const uint8_t*>(api._cipherIV.data());
    param.input = static_cast<const uint8_t*>(bytes);
    param.inputSize = size;
    return Cipher::cipher(param, encipher);
}

}  // namespace talvek

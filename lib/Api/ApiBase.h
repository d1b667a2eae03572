#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/base/RefCounted.h"
#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace engine {
class HttpRequest;
class TouchListener;
}  // namespace engine

namespace talvek {

// One question to the game server, answered through a callback on a later turn. From its submission until the answer has
// been handled it keeps itself alive, so whoever sends it holds no reference.
//
//     what happens           which callback comes       what its sender does
//     the answer is there    `_onSuccess`               shows it, and restores what a failed try has undone
//     a try has failed       `_onFailure`, each time    mostly nothing: a popup tells the player, who may try again
//     nobody will try again  `_onGivenUp`, once         unlocks what waited for the answer, closes what is empty without it
//
// The callbacks are set before `request`, which may wrap or replace them. Where `request` takes a callback, that stands for
// `_onSuccess`.
class ApiBase : public Ref {
public:
    // The text is the full URL or, on the chat connection, the message's name.
    using Success = std::function<void(const std::string& url, VariantValue& response)>;
    // The response is null when the server itself reported nothing.
    using Failure = std::function<void(const std::string& url, VariantValue& response, int code)>;
    // No answer, or none that can be read.
    static constexpr int CODE_NO_RESPONSE = -1;

    virtual bool init() { return true; }
    virtual void request(const char* api, VariantValue&& params) = 0;
    // Submits the same request once more.
    virtual void retry() = 0;
    virtual void applyRequestForm() {}

    // Whether the screen ignores touches from the next submission until the answer. Off for what runs in the background.
    void enabledTouchGuard(bool enabled) { _touchGuardEnabled = enabled; }
    // The guard itself, at once.
    void setTouchGuardEnabled(bool enabled);
    float getElapsedSecondsFromLastRequest() const;

    Success _onSuccess;
    Failure _onFailure;
    // On a later turn, once nobody keeps the failed request to send it again. However that came about: the player closed the
    // error's popup or left the scene with it, or nobody was told. Whoever keeps a failed request itself has to let go of it
    // first.
    //
    //     request->_onGivenUp = whileAlive(this, [this] { setLocked(false); });
    std::function<void()> _onGivenUp;
    // Set by a failure callback that needs no error popup. Each submission clears it.
    bool _skipErrorHandler = false;
    bool _isRequesting = false;
    // The server has done its part by the time of a failure, so there is no way around the answer but another try.
    bool _mustBeHeard = false;
    // The title, too, can go on without an answer.
    bool _canBeMissed = false;
    // Known by the time of `_onFailure`: this try or an earlier one failed without a word from the server, which may have acted
    // all the same.
    bool _isFateUnknown = false;
    // The body is still to be built: this happens when the request leaves, so that it carries the newest common fields.
    bool _needsRequestForm = false;
    VariantValue _requestParams;
    RefPtr<HttpRequest> _httpRequest;

    ApiBase();
    ~ApiBase() override;

protected:
    // The body cipher of requests and answers; null when it fails.
    static ByteBuffer cipher(const void* bytes, uint64_t size, bool encipher);
    // In nanoseconds.
    static int64_t now();

    bool _touchGuardEnabled = true;
    // The last try has.
    bool _hasFailed = false;
    // Even if nobody knows whether the server has carried it out.
    bool _isHarmless = false;
    int64_t _requestTime = 0;

private:
    RefPtr<TouchListener> _touchGuardListener;
};

}  // namespace talvek

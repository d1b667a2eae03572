#pragma once

#include <initializer_list>

#include "lib/Api/ApiBase.h"

namespace engine {
struct HttpResponse;
}

namespace talvek {

// A request by HTTP. Each of the server's functions has a class of its own in `api`, which derives from this one and adds
// the operation that fills the parameters.
class ApiHttp : public ApiBase {
public:
    static ApiHttp* create() { return make<ApiHttp>(); }

    // Posts to the server's address followed by `api`, just as it is written. A parameter named like a common field is
    // not sent.
    void request(const char* api, VariantValue&& params) override;
    // The same for what leaves the player's belongings as they are, as most questions do: a lost answer changes nothing.
    void ask(const char* api, VariantValue&& params);
    void retry() override;
    void applyRequestForm() override;

    // Takes a successful answer as it came, in place of the decoding and the callbacks.
    std::function<void(HttpResponse*)> _rawResponseHandler;

    // The server has acted, and what it answered can't be used.
    static constexpr int CODE_BROKEN_ANSWER = -2;

protected:
    // Sets `_onSuccess`. An answer that lacks one of the keys fails the request with `CODE_BROKEN_ANSWER`.
    void onAnswer(std::initializer_list<const char*> keys, std::function<void(const VariantMap& answer)> handler);
    // For an answer that turns out to be of no use: as if the server had refused.
    void fail(VariantValue& content, int code);

private:
    void httpRequestCallback(HttpResponse* response);
    // The code of the answer: what the server reports inside it, or `CODE_NO_RESPONSE`.
    static int read(HttpResponse& response, VariantValue& content);
    void tell(VariantValue& content, int code);
};

}  // namespace talvek

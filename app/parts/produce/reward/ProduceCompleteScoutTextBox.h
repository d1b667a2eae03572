#pragma once

#include "app/parts/BuilderPart.h"
#include "lib/ProgressiveTextUtf8.h"

namespace talvek::parameter::master {
enum class Rank : int32_t;
}

namespace talvek::parts {

// What the judge says about the rank of a finished run, and then a piece of advice for the next one.
class ProduceCompleteScoutTextBox : public BuilderPart {
public:
    using Callback = std::function<void()>;

    bool init() override;
    // Once for each text, when all of it shows.
    Callback _textFinishedCallback;

    // `ratio` tells how near the next rank is, from 1 to 5.
    void setComment(parameter::master::Rank rank, int ratio, bool isTopRank);
    void runInAnimation(Callback done);
    void start();
    void finish();
    // `done` becomes the callback.
    void runAdviceText(Callback done);
    bool isBusy() const { return _isAnimating || !_hasReported; }

    void update(float seconds) override;

private:
    void showAdviser(const std::string& advice);

    parameter::master::Rank _rank{};
    std::string _text;
    ProgressiveTextUtf8 _typing;
    bool _hasReported = false, _isAnimating = false;
};

}  // namespace talvek::parts

#pragma once

#include <deque>
#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::parts {

class ThumbnailEventCharacterEvaluation;

// Those whose bond has changed, side by side. One after another they step forward.
class ProduceRewardEvaluation : public BuilderPart {
public:
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/produce/animation/rewardAnimation/ProduceRewardEvaluation.ccbi";
    using Changes = std::vector<std::pair<const parameter::user::AcquaintanceCharacter*, int>>;
    enum class State { NEW, COMING, IDLE, ANIMATING, GONE };

    static ProduceRewardEvaluation* create() { return make<ProduceRewardEvaluation>(); }
    bool init() override;

    // Those for whom there is no room are told of without a picture.
    void addEvaluationCharacterData(const Changes& changes);
    size_t getCountLeft() const { return _entries.size(); }
    State getState() const { return _state; }

    void runInAnimation(std::function<void()> done);
    // Of the next one; gives the line that tells of it.
    std::string runThumbnailAnimation(std::function<void()> done);
    void runOutAnimation(std::function<void()> done);

private:
    struct Entry {
        const parameter::user::AcquaintanceCharacter* character;
        int change;
        ThumbnailEventCharacterEvaluation* thumbnail;
    };

    std::deque<Entry> _entries;
    State _state = State::NEW;
};

}  // namespace talvek::parts

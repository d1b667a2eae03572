#pragma once

#include <memory>

#include "app/parts/BuilderPart.h"
#include "app/parts/animation/AnimationTurnNumber.h"

namespace talvek::parts {

// The end of a section: the scores so far count up, and the player goes on or home.
class ProduceSectionClear : public BuilderPart {
public:
    static ProduceSectionClear* create() { return make<ProduceSectionClear>(); }
    bool init() override;

private:
    void showSection(int section);
    void showCharacter();
    void startAnimation();
    void finishCounting();
    void decide();

    int _scoreBefore = 0, _sectionScore = 0;
    std::unique_ptr<AnimationTurnNumber> _sectionCounter, _totalCounter;
    bool _isCounting = false;
    bool _isDecided = false;
};

}  // namespace talvek::parts

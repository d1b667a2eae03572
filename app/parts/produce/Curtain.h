#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Closes over the whole screen while one screen of a produce run takes the place of another.
class Curtain : public BuilderPart {
public:
    bool init() override { return BuilderPart::init("ccbi/parts/produce/ScreenWipe.ccbi"); }
    void wipeIn(std::function<void()> done) { runAnimation("WipeIn", std::move(done)); }
    void wipeOut(std::function<void()> done) { runAnimation("WipeOut", std::move(done)); }
};

}  // namespace talvek::parts

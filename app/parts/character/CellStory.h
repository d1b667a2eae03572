#pragma once

#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// All stories that a character may have in a produce run, as the main character or as a partner, and the skills that
// they teach.
class CellStory : public BuilderPart {
public:
    static CellStory* create() { return make<CellStory>(); }
    bool init() override;
    // Once.
    void setup(const parameter::user::ProduceCharacter* character, bool asMain);
};

}  // namespace talvek::parts

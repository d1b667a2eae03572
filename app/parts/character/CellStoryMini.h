#pragma once

#include "app/parameter/master/ProduceScriptTables.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A story that a character may have in a produce run, and whether its rarity opens it.
class CellStoryMini : public BuilderPart {
public:
    static CellStoryMini* create() { return make<CellStoryMini>(); }
    bool init() override;
    void setup(const parameter::user::ProduceCharacter* character, const parameter::master::ProduceCharacterScript* row);
};

}  // namespace talvek::parts

#pragma once

#include <string>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// How much of a currency the player has, beside its picture, and how much something takes.
class PossessionMoney : public BuilderPart {
public:
    bool init() override;
    void setItemIconTexture(const std::string& path);
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The emblem of an arena title, made from the layout that the title names. Its stars show how high the title is.
class PvpEmblem : public BuilderPart {
public:
    static PvpEmblem* createFromFile(const char* layoutFile) { return make<PvpEmblem>(std::string(layoutFile)); }
    // 0 leaves the stars as they are drawn.
    void setRarity(int starCount);
};

// The same for lists.
class PvpEmblemSmall : public BuilderPart {
public:
    static PvpEmblemSmall* createFromFile(const char* layoutFile) { return make<PvpEmblemSmall>(std::string(layoutFile)); }
    void setRarity(int starCount);
};

}  // namespace talvek::parts

#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

// The cut-in of a training with the special tag: a panel for the main character and one for each of up to five partners.
class SpecialTugAnimation : public BuilderPart {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;

    bool init() override;
    void setEventCharacterList(const std::vector<const ProduceCharacter*>& partners);
    void setMainCharacter(const ProduceCharacter* character);
    void runAnimation(std::function<void()> done);

private:
    void fillPanel(int number, const ProduceCharacter& character, const char* grade);

    int _partnerCount = 0;
};

}  // namespace talvek::parts

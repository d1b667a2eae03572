#pragma once

#include "app/parameter/master/CharacterBonusTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A bonus that a character brings to a produce run: name, value and description. Some stand out.
class ProduceCharacterBonusLabelSet : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceCharacterBonusLabelSet";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/produceCharacter/ProduceCharacterBonusLabelSet.ccbi";

    static ProduceCharacterBonusLabelSet* create() {
        return dynamic_cast<ProduceCharacterBonusLabelSet*>(createFromFile(LAYOUT_FILE_PATH));
    }
    void setParameter(const parameter::master::CharacterBonusCondition* condition);
    void setParameter(const parameter::master::MainCharacterBonusCondition* condition);

private:
    void show(const parameter::master::CharacterBonus* bonus, int specialType);
};

}  // namespace talvek::parts

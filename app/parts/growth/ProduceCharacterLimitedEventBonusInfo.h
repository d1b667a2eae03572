#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEventCharacterEventBonus;
}

namespace talvek::parts {

// A block of a character's details: what he brings to a theme event, a line for each thing. It grows with its lines.
class ProduceCharacterLimitedEventBonusInfo : public BuilderPart {
public:
    // As what the character opens a story.
    enum class BonusType { Teammate, MainCharacter };

    static ProduceCharacterLimitedEventBonusInfo* create() { return make<ProduceCharacterLimitedEventBonusInfo>(); }
    bool init() override;
    void setThemeEventCharacterEventBonus(const parameter::master::ThemeEventCharacterEventBonus* bonus);
    void addProduceCharacterEventScript(BonusType type);
    void onEnter() override;

private:
    BuilderNode* addCell();
    // In a new cell. Gives the line's layout.
    BuilderNode* addLine(const std::string& title, const std::string& name, const std::string& value);
    void updateCellPosition();

    std::vector<BuilderNode*> _cells;
};

}  // namespace talvek::parts

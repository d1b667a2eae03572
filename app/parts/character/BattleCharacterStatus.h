#pragma once

#include "app/parameter/user/BattleCharacter.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

class ThumbnailBattleCharacter;

// Who a fighter is: face, name, style, rank and the run that made it. The owner binds "_buttonEditName".
class BattleCharacterStatus : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleCharacterStatus";

    void setBattleCharacterData(const parameter::user::BattleCharacter* fighter);
    void setBattleCharacterName(const std::string& name);
    void setProduceTitle(const std::string& title) { setLabelText("_labelLocation", title); }
    void setVisiableChangeNameNode(bool visible);
    void setThemeEventBonus(const parameter::master::ThemeEvent* event, float value);

private:
    ThumbnailBattleCharacter* thumbnail() const;
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/BuilderPart.h"
#include "lib/AudioHandle.h"

namespace talvek::parameter::master {
class Character;
class ThemeEvent;
}  // namespace talvek::parameter::master

namespace talvek::parts {

class CharacterModel;

// The only result of a draw, large. A touch makes it cheer.
class GachaResultSingle : public BuilderPart {
public:
    static GachaResultSingle* create() { return make<GachaResultSingle>(); }
    bool init() override;

    // Before the character. Null: none.
    void setThemeEvent(const parameter::master::ThemeEvent* event);
    void setCharacter(const parameter::master::Character* character, int awakenCount);
    void setItem(int itemId);
    void changeMotion();

private:
    CharacterModel* _model = nullptr;
    int _characterId = 0;
    AudioHandle::Shared _voice;
};

}  // namespace talvek::parts

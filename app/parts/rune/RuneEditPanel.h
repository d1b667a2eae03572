#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"
#include "app/parts/rune/RuneDetail.h"

namespace talvek::parts {

// One half of a comparison: a rune, an empty slot, or the wish to empty it.
class RuneEditCell : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "RuneEditCell";
    enum class State { Release, Selected, Equipped, NotEquipped, Empty, Sale };

    // Null shows the empty slot.
    void setUserRune(const parameter::user::Rune* rune, int position);
    void setState(State state, int position);
    RuneDetail* getDetail() const { return getVariableAs<RuneDetail*>("detail"); }
};

// The rune in a slot above the one that is to take its place.
class RuneEditPanel : public BuilderPart {
public:
    using Rune = parameter::user::Rune;

    static RuneEditPanel* create() { return make<RuneEditPanel>(); }
    bool init() override;
    // Either rune may be null.
    void setup(const Rune* equippedRune, const Rune* selectedRune, int position, bool releaseChosen);
    RuneEditCell* getEquipCell() const { return _equipCell; }

    // The left button enhances, the right one sells. The rune may be null.
    std::function<void(const Rune* rune, bool isLeft)> buttonCallback;

private:
    RuneEditCell* _equipCell = nullptr;
    RuneEditCell* _selectCell = nullptr;
    float _upX = 0, _downX = 0;
};

}  // namespace talvek::parts

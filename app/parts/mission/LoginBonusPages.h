#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"
#include "app/scene/BackKeyRecievable.h"

namespace talvek::parts {

class CellLoginBonus;

// Base of the popups that show login bonuses one after another on a darkened screen. The player can go on once today's
// stamp is set.
class LoginBonusPages : public BuilderPart, public BackKeyRecievable {
public:
    ~LoginBonusPages() override;
    bool hasNext() const { return _entryIndex < _entryCount; }
    virtual void stamp();

    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;

protected:
    // False without entries.
    bool initWithCount(size_t entryCount);
    // The player wants to go on.
    void advance();
    virtual void goOn() = 0;

    SceneNode* _background = nullptr;
    CellLoginBonus* _todaysCell = nullptr;
    // The one that is shown next.
    size_t _entryIndex = 0;
    bool _isReady = false;

private:
    size_t _entryCount = 0;
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/novel/Novel.h"

namespace talvek::parts {

class TutorialMask;

// The story of a wave. Besides all that stories can do, its script moves the battle's camera and fighters, holds the battle,
// and waits for it to get somewhere. The battle lets its time pass.
class BattleNovel : public Novel {
public:
    static BattleNovel* createWithScript(const std::string& path);
    BattleNovel();
    ~BattleNovel() override;

    void onEnter() override;
    void onExit() override;

    // --- For its commands.

    std::shared_ptr<AudioHandle> _eventSE;
    bool _isHoldingBattle = false;
    // Made when first asked for.
    TutorialMask* getTutorialMask();
    void removeTutorialMask();

private:
    void setup();

    WeakPtr<TutorialMask> _tutorialMask;
};

// The functions and constants that only a battle's story has.
void addBattleCommands(LuaEngine& lua);

}  // namespace talvek::parts

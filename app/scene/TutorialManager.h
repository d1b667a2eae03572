#pragma once

#include "lib/Names.h"

namespace talvek::scene {

// Leads a new player through the first steps, section by section, from the opening to the first free look at home.
class TutorialManager {
public:
    static constexpr int FINISHED = 17;

    static TutorialManager* getInstance();
    bool isTutorialFinished() const { return _section == FINISHED; }
    bool isEqual(int section) const { return _section == section; }

    int _section;

private:
    TutorialManager();
    static int load();
};

}  // namespace talvek::scene

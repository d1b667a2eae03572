#pragma once

#include <initializer_list>

#include "lib/cc/BuilderNode.h"

namespace talvek {

// Shows or hides members of a layout. One that it lacks is reported.
inline void showMembers(const BuilderNode* layout, bool visible, std::initializer_list<const char*> names) {
    for (const char* const name : names) {
        if (SceneNode* const member = layout->getVariable(name))
            member->setVisible(visible);
        else
            reportMissingMember(layout, name);
    }
}

}  // namespace talvek

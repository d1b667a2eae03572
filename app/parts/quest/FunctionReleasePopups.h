#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/PopupManagerNode.h"

namespace talvek::parameter::master {
class QuestArea;
}

// The popups that announce what clearing a quest area has opened.
namespace talvek::parts {

// Picture, text and small print, one below the other. The first may be null, the last empty.
PopupFrame* createFunctionReleasePopup(const std::string& title, SceneNode* picture, const std::string& text,
                                       const std::string& subText = "");

// All that belong to the cleared area, in their order. `releasedArea` is null if no area has opened; one that has opened by
// its date is both.
std::vector<PopupFrame*> createFunctionReleasePopups(const parameter::master::QuestArea* clearedArea,
                                                     const parameter::master::QuestArea* releasedArea);

// Shows them one after another once it is added to a scene. `allClosed` is called even if there are none.
PopupManagerNode* createFunctionReleasePopupGroup(const parameter::master::QuestArea* clearedArea,
                                                  const parameter::master::QuestArea* releasedArea,
                                                  const std::function<void()>& allClosed);

}  // namespace talvek::parts

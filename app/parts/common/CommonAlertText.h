#pragma once

#include <string>

#include "engine/scene/Layer.h"
#include "lib/Names.h"

namespace talvek::parts {

// A line that warns: an icon and a red text. It has the size of what it shows.
class CommonAlertText : public Layer {
public:
    static CommonAlertText* create() { return make<CommonAlertText>(); }
    void setText(const std::string& text);

private:
    RefPtr<SceneNode> _content;
};

}  // namespace talvek::parts

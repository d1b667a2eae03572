#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "engine/layout/StandardLoaders.h"
#include "engine/text/Label.h"
#include "lib/Names.h"

namespace talvek {

// A label of a layout with a black outline, as wide as its custom property "outlineSize" says.
class OutlineLabel : public Label, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "OutlineLabel";
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    int _outlineSize = 2;
};
using OutlineLabelLoader = LoaderFor<OutlineLabel, LabelLoader>;

}  // namespace talvek

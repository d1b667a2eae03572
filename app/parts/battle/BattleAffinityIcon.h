#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// Tells whether the chosen skill's element is strong or weak against a fighter.
class BattleAffinityIcon : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleAffinityIcon";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/battle/BattleAffinityIcon.ccbi";

    // A `master::Element::Affinity`; the neutral one shows nothing.
    void setAffinity(int affinity);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts

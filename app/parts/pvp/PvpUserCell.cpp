#include "app/parts/pvp/PvpUserCell.h"

#include "app/parts/common/PlayerText.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

void PvpUserCell::onNodeLoaded(SceneNode*, NodeLoader*) { _thumbnail = getVariableAs<ThumbnailEventCharacter*>("thumbnail"); }

void PvpUserCell::setup(const parameter::user::ProduceCharacter* leader, int level, const std::string& name, int rating) {
    if (!ASSERTED(_thumbnail)) return;
    // Rows are used again: the face of the player before must not stay.
    _thumbnail->setVisible(leader != nullptr);
    if (leader) _thumbnail->setUserCharacter(leader);
    setPlayerText(this, "name", format("Lv.%d\u3000%s", level, name.c_str()));
    setLabelText("rate", "%d", rating);
}

}  // namespace talvek::parts

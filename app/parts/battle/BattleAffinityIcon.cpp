/*
 * Shows one of two marks from its layout, or neither, according to an affinity value; both are
 * hidden once the layout has loaded.
 */
#include "app/parts/battle/BattleAffinityIcon.h"

#include "app/parameter/master/StatusTables.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::Element;

void BattleAffinityIcon::onNodeLoaded(SceneNode*, NodeLoader*) { showMembers(this, false, {"strong", "weak"}); }

void BattleAffinityIcon::setAffinity(int affinity) {
    stopActions();
    // Both are set on each call, so the mark of an earlier value goes away.
    showMembers(this, affinity == Element::STRONG, {"strong"});
    showMembers(this, affinity == Element::WEAK, {"weak"});
    if (affinity == Element::STRONG) runAnimation("advangeous");
    if (affinity == Element::WEAK) runAnimation("unfavorable");
}

}  // namespace talvek::parts

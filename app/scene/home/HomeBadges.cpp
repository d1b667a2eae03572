/*
 * Picks the one badge for a button and the one gacha to push, from what the server offers and what
 * the player has already seen. Neither function stores anything; `Home` loads and saves the ids.
 */
#include "app/scene/home/HomeBadges.h"

#include <algorithm>

namespace talvek::scene::home {

using parameter::user::GachaFooterInfo;
using parameter::user::HomeButtonBadge;

const HomeButtonBadge* chooseButtonBadge(const std::vector<HomeButtonBadge>& badges, int buttonType, int readId) {
    const HomeButtonBadge* best = nullptr;
    for (const HomeButtonBadge& badge : badges) {
        // With a read id of 12, managed badges up to 12 count as read and 13 is still shown; an
        // unmanaged badge is never read.
        const bool isRead = badge.readManageFlag && badge.homeButtonBadgeId <= readId;
        if (badge.homeButtonType != buttonType || isRead) continue;
        if (!best || badge.displayId < best->displayId) best = &badge;
    }
    return best;
}

GachaAppeal chooseGachaAppeal(const std::vector<GachaFooterInfo>& offered, const std::vector<int>& viewedIds, int focusId) {
    if (offered.empty()) return {"", focusId, {}};
    if (viewedIds.empty()) return {offered.front().imagePath, focusId ? focusId : offered.front().rareGachaId, {}};

    const auto isViewed = [&viewedIds](int id) { return std::find(viewedIds.begin(), viewedIds.end(), id) != viewedIds.end(); };
    const bool isOffered = std::any_of(offered.begin(), offered.end(),
                                       [focusId](const GachaFooterInfo& gacha) { return gacha.rareGachaId == focusId; });
    GachaAppeal appeal;
    if (isOffered && !isViewed(focusId)) appeal.focusId = focusId;
    for (const GachaFooterInfo& gacha : offered) {
        // With 3 and 7 viewed, 7 and 9 offered and none wanted, 7 stays in the list, 3 drops out
        // and 9 becomes the focus.
        if (isViewed(gacha.rareGachaId)) {
            appeal.viewedIds.push_back(gacha.rareGachaId);
        } else if (appeal.focusId == 0) {
            appeal.focusId = gacha.rareGachaId;
            appeal.imagePath = gacha.imagePath;
        }
    }
    return appeal;
}

}  // namespace talvek::scene::home

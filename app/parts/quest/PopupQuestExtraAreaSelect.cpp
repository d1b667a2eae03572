/*
 * Fills a fixed layout with the extra areas from the master tables and passes the chosen one to
 * areaCallback. init wires the buttons and then calls setParameter, which ends with the badge for
 * new drops. The drop list is a popup of its own, and closing it refreshes that badge.
 */
#include "app/parts/quest/PopupQuestExtraAreaSelect.h"

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/quest/drop/ExtraAreaRewardPopups.h"
#include "app/parts/quest/ranking/UsageRanking.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

using parameter::master::QuestArea;

// Button and label of each place in the layout, in the order in which the areas are filled in.
constexpr struct { const char *button, *name; } AREA_MEMBERS[] = {{"_button1", "_nameLabel1"}, {"_button2", "_nameLabel2"}};

}  // namespace

bool PopupQuestExtraAreaSelect::init() {
    if (!initWithCCBNode("ccbi/parts/quest/PopupQuestExtraAreaSelect.ccbi", false)) return false;
    auto* const returnButton = layout()->getVariableAs<ButtonReturn*>("_returnButton");
    if (!ASSERTED(returnButton)) return false;
    returnButton->returnCallback = [this] { close(); };
    setCloseSoundEnabled(false);
    setHandler("_dropInformationButton", [this] { showDrops(); });
    setHandler("_captureInformationButton", [] { SkillRankingTopContainer::openPopup(); });
    setParameter();
    return true;
}

void PopupQuestExtraAreaSelect::setParameter() {
    const auto areas = rules().findQuestAreas(QuestArea::Type::EXTRA);
    for (size_t i = 0; i < std::size(AREA_MEMBERS); ++i) {
        // A place without an area is hidden: with one area, the second button disappears and its
        // label is left alone.
        showMembers(layout(), i < areas.size(), {AREA_MEMBERS[i].button});
        if (i >= areas.size()) continue;
        layout()->setLabelText(AREA_MEMBERS[i].name, areas[i]->areaName);
        setHandler(AREA_MEMBERS[i].button, [this, area = areas[i]] { call(areaCallback, area); });
    }
    updateBadge();
}

void PopupQuestExtraAreaSelect::open(SceneNode* parent, bool isModal) {
    // The base opens the popup first, then the layout's entrance animation runs.
    PopupBase::open(parent, isModal);
    runAnimation("in");
}

void PopupQuestExtraAreaSelect::updateBadge() {
    showMembers(layout(), parameter::QuestHelper::isQuestRewardAwakenNewByType(QuestArea::Type::EXTRA), {"_dropNewBadge"});
}

void PopupQuestExtraAreaSelect::showDrops() {
    auto* const popup = PopupQuestExtraAreaRewardList::create();
    if (!popup) return;
    // The list may have changed what counts as new. The guard covers this popup being gone before
    // the list closes.
    popup->setCloseCallback(whileAlive(this, [this] { updateBadge(); }));
    popup->open();
}

}  // namespace talvek::parts

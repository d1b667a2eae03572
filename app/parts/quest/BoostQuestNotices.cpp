/*
 * Both parts write the same count from the app data into their layouts through showCount, once in
 * init and again whenever setView is called.
 */
#include "app/parts/quest/BoostQuestNotices.h"

#include "app/AppData.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

void showCount(BuilderNode* layout, int count) {
    // Both labels take the colour, yellow above 0 and grey otherwise, but only the second gets the
    // number.
    for (const char* member : {"_clearableNumLabel1", "_clearableNumLabel2"}) {
        auto* const label = layout->getVariableAs<Label*>(member);
        if (ASSERTED(label)) label->setTextColor(Color4B(count > 0 ? Color3B::YELLOW : Color3B::GRAY));
    }
    layout->setLabelText("_clearableNumLabel2", "%d회", count);
}

}  // namespace

bool BannerBoostQuest::init() {
    if (!BuilderPart::init("ccbi/parts/quest/boostQuest/BannerBoostQuest.ccbi")) return false;
    // tapCallback is read at the tap, so it can be set after create.
    setHandler("_button", [this] { call(tapCallback); });
    setView();
    return true;
}

void BannerBoostQuest::setView() { showCount(layout(), appData()._boostQuestClearableCount); }

bool BoostQuestCaution::init() {
    if (!BuilderPart::init("ccbi/parts/quest/boostQuest/BoostQuestCaution.ccbi")) return false;
    setView();
    return true;
}

void BoostQuestCaution::setView() { showCount(layout(), appData()._boostQuestClearableCount); }

}  // namespace talvek::parts

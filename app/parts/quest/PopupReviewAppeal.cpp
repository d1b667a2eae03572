/*
 * Builds the popup that asks for a store review and keeps two flags in the player's key-value
 * store. Opening it clears the flag that a request is due, and the buttons that close it record
 * whether one may come due again. The chat stays hidden from init until destruction.
 */
#include "app/parts/quest/PopupReviewAppeal.h"

#include "app/AppData.h"
#include "app/api/Screens.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupUtil.h"

namespace talvek::parts {

bool PopupReviewAppeal::init() {
    if (!initWithCCBNode("ccbi/parts/popup/reviewAppeal/PopupReviewAppeal.ccbi", true)) return false;
    AppData::getUserKVS()->setBoolForKey(KEY_REVIEW_NEED_TO_SHOW, false);
    for (const char* later : {"_closeButton", "_nextButton"}) {
        setHandler(later, [this] {
            offReviewFlg(true);
            close();
        });
    }
    setHandler("_reviewButton", [this] {
        offReviewFlg(false);
        close();
        call(api::screens.openStore);
    });
    // Leaves the popup open and the flags as they are, so the player can still choose.
    setHandler("_contactButton", [] { PopupUtil::showContact(); });
    Chat::getInstance()->setVisible(false);
    return true;
}

PopupReviewAppeal::~PopupReviewAppeal() { Chat::getInstance()->setVisible(true); }

void PopupReviewAppeal::setNeedToShowReviewAppealPopup() {
    LocalStorage* const storage = AppData::getUserKVS();
    if (!storage->getBoolForKey(KEY_REVIEW_DONE, false)) storage->setBoolForKey(KEY_REVIEW_NEED_TO_SHOW, true);
}

// The stored flag is the inverse of the argument: true writes "done" as false.
void PopupReviewAppeal::offReviewFlg(bool asksAgain) { AppData::getUserKVS()->setBoolForKey(KEY_REVIEW_DONE, !asksAgain); }

}  // namespace talvek::parts

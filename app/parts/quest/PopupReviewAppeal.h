#pragma once

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// Asks the player to review the game in the store. The game notes when that is due, but doesn't ask at present.
class PopupReviewAppeal : public PopupBase {
public:
    // Kept for the player: a request is due, and the player went to the store.
    static constexpr auto KEY_REVIEW_NEED_TO_SHOW = "talvek::parts::PopupReviewAppeal::KEY_REVIEW_NEED_TO_SHOW";
    static constexpr auto KEY_REVIEW_DONE = "talvek::parts::PopupReviewAppeal::KEY_REVIEW_DONE";

    static PopupReviewAppeal* create() { return make<PopupReviewAppeal>(); }
    ~PopupReviewAppeal() override;
    bool init() override;

    static bool isNeedToShowReviewAppealPopup() { return false; }
    // Nothing for who has been to the store.
    static void setNeedToShowReviewAppealPopup();

private:
    // Whether to ask again some day.
    static void offReviewFlg(bool asksAgain);
};

}  // namespace talvek::parts

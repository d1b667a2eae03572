#pragma once

#include <functional>
#include <list>
#include <vector>

#include "app/api/rune/ApiRune.h"
#include "app/parameter/user/Rune.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

class PopupFrame;

// What the screens of runes share.
class RuneUtil {
public:
    using Rune = parameter::user::Rune;
    using Callback = std::function<void()>;

    // An empty option hides its label.
    static void setLabelOption(BuilderNode* layout, const char* member, const Rune::Option& option);
    // The options in the members "main", "bonus" and "sub0" to "sub3". Null empties them.
    static void setRuneInfo(BuilderNode* layout, const Rune* rune);

    // The coins that they sell for together.
    static int64_t getSellValue(const std::vector<const Rune*>& runes);
    // Sells and books the sale, which frees the runes.
    static void sell(const std::list<int64_t>& userRuneIds, const std::function<void(int coin)>& onSold);
    // The same after a question.
    static void showSellPopup(const std::vector<const Rune*>& runes, Callback onSold);

    // Asks, and changes the slots of one of the player's fighters. After a failure the popup stays.
    static PopupFrame* showEquipAndReleasePopup(int64_t userBattleCharacterId,
                                                const std::vector<api::Rune::Operation>& operations, Callback onDone);
    // The same to take one rune off.
    static PopupFrame* showReleasePopup(int64_t userBattleCharacterId, const Rune& rune, Callback onDone);

    // A failure that brings a title of its own is told in a popup that leads home; others are left to the common handling.
    // `onError` hears of both.
    static void onGotApiError(ApiBase* request, Callback onError);
};

}  // namespace talvek::parts

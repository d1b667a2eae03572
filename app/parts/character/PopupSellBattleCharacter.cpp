/*
 * Drives one popup through the steps of a sale. init() prepares both the Yes/No pair and the
 * single confirm button, and setup() fills in the money before handing over to setStep(), which
 * picks buttons, text and animation. The same popup can go from question to result by another
 * setup().
 */
#include "app/parts/character/PopupSellBattleCharacter.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

bool PopupSellBattleCharacter::init() {
    if (!PopupFrame::init(PopupType::Small, ButtonNum::One, "ccbi/parts/popup/PopupSellBattleCharacter.ccbi")) return false;
    setTitle(format("%s 탈퇴", localized(Localized::BATTLE_CHARACTER)));
    setButton(ButtonType::Left, ButtonSprite::No);
    setButtonColor(ButtonType::Left, ButtonColor::Negative);
    setButton(ButtonType::Right, ButtonSprite::Yes);
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) {
        // The callback comes before close(), so its receiver is handed a popup that is still open.
        call(sellCallback, this);
        close();
    });
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    return true;
}

void PopupSellBattleCharacter::setup(int count, int gain, Step step) {
    const int64_t money = player().coin;
    content()->setLabelText("_labelBefore", StringUtil::toStringWithComma(money));
    // Nothing is credited here, the sum is for display: 1000 coins and a gain of 250 give 1000 and
    // 1250.
    content()->setLabelText("_labelAfter", StringUtil::toStringWithComma(money + gain));
    setStep(step, count);
}

void PopupSellBattleCharacter::setStep(Step step, int count) {
    const bool isResult = step == Step::Result;
    setButtonVisible(isResult ? ButtonNum::One : ButtonNum::Two);
    const char* const pattern = isResult ? "%s %d명을 탈퇴시켰습니다." : "%s %d명을 탈퇴시킵니다.";
    content()->setLabelText("_text1", format(pattern, localized(Localized::BATTLE_CHARACTER), count));
    content()->runAnimation(isResult ? "result" : step == Step::Warning ? "warning" : "question");
}

}  // namespace talvek::parts

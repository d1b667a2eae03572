#include "app/parts/pvp/DefenseQuestion.h"

#include "app/parts/popup/base/PopupUtil.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::parts::pvp {

namespace {

constexpr size_t FULL_DECK = 4;

}  // namespace

void confirmDefense(size_t fewestFighters, const std::string& plea, std::function<void()> onConfirmed) {
    const char* const title = localized(Localized::CONFIRM);
    const char* const fighter = localized(Localized::BATTLE_CHARACTER);
    if (fewestFighters == 0) {
        PopupUtil::showTextPopup(title, sentence("방어 %s(이)가\n편성되지 않았습니다.\n", fighter) + plea);
        return;
    }
    const std::string warning = fewestFighters < FULL_DECK ? sentence("방어 %s(이)가\n4체 편성되지 않았습니다.\n", fighter) : "";
    PopupUtil::showYesNoPopup(title, warning + "편성을 완료합니까?", PopupFrame::closing(std::move(onConfirmed)));
}

}  // namespace talvek::parts::pvp

/*
 * Holds the help topics as one fixed table, in which lists refer to other topics by id. A walk
 * starts at one of the two root ids, finds that topic and asks it for the topics below. The
 * pointers handed out lead into the table, which is const and lives as long as the program, so
 * nobody frees them.
 */
#include "app/parameter/Help.h"

#include <algorithm>

namespace talvek::parameter {

// Ids must be unique, since a search stops at the first match. The order of a list is that of its
// `nextHelpIds`, not that of the rows: 13 and 14 stand between 12 and 15 here but belong to the
// root.
const std::vector<Help> Help::s_helps = {
    {ROOT_ID, {2, 3, 4, 13, 14, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30}, "도움말", ""},
    {2, {}, "수행 캐릭터와 배틀 캐릭터란", "assets/html/help/help/page01.html"},
    {3, {}, "수행", "assets/html/help/help/page02.html"},
    {4, {}, "퀘스트", "assets/html/help/help/page03.html"},
    {PRODUCE_ROOT_ID, {6, 7, 8, 9, 10, 11, 12, 15, 16, 17, 18, 19}, "수행", ""},
    {6, {}, "수행의 기본", "assets/html/help/tips/page01.html"},
    {7, {}, "주인공이란", "assets/html/help/tips/page02.html"},
    {8, {}, "동료란", "assets/html/help/tips/page03.html"},
    {9, {}, "덱 편성에 대해서", "assets/html/help/tips/page04.html"},
    {10, {}, "타입이란", "assets/html/help/tips/page05.html"},
    {11, {}, "특기 특훈이란", "assets/html/help/tips/page06.html"},
    {12, {}, "수행홈에 대해서", "assets/html/help/tips/page07.html"},
    {13, {}, "투기장", "assets/html/help/help/page014.html"},
    {14, {}, "뽑기", "assets/html/help/help/page04.html"},
    {15, {}, "인연 게이지란", "assets/html/help/tips/page08.html"},
    {16, {}, "스킬의 비법이란", "assets/html/help/tips/page09.html"},
    {17, {}, "스승이란", "assets/html/help/tips/page010.html"},
    {18, {}, "상태란", "assets/html/help/tips/page011.html"},
    {19, {}, "신라전에 대해서", "assets/html/help/tips/page012.html"},
    {20, {}, "상점", "assets/html/help/help/page05.html"},
    {21, {}, "미션", "assets/html/help/help/page06.html"},
    {22, {}, "선물", "assets/html/help/help/page07.html"},
    {23, {}, "만화", "assets/html/help/help/page08.html"},
    {24, {}, "속성과 상성", "assets/html/help/help/page09.html"},
    {25, {}, "강한 배틀 캐릭터를 작성하기 위해서는", "assets/html/help/help/page010.html"},
    {26, {}, "배틀", "assets/html/help/help/page011.html"},
    {27, {}, "곡옥", "assets/html/help/help/page012.html"},
    {28, {}, "곡옥 장착 효과", "assets/html/help/help/page013.html"},
    {29, {}, "이용약관", "assets/html/terms.html"},
    {30, {}, "개인정보 취급방침", "assets/html/privacy.html"},
};

Help::Help(int32_t id, std::vector<int32_t> nextHelpIds, std::string title, std::string path)
    : id(id), nextHelpIds(std::move(nextHelpIds)), title(std::move(title)), path(std::move(path)) {}

const Help* Help::findHelp(int id) {
    const auto found = std::find_if(s_helps.begin(), s_helps.end(), [=](const Help& help) { return help.id == id; });
    return found != s_helps.end() ? &*found : nullptr;
}

std::vector<const Help*> Help::findNextHelps() const {
    std::vector<const Help*> helps;
    // An id without a row would put a null into the result, so whoever adds one to a list must add
    // its row too.
    for (const int32_t nextId : nextHelpIds) helps.push_back(findHelp(nextId));
    return helps;
}

}  // namespace talvek::parameter

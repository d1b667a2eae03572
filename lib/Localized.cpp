/*
 * Holds the built-in texts in a constant table and hands them out by tag. A tag is simply the
 * index into the table, so the order here and the order of the enum have to agree line by line.
 * The object has no state of its own; the texts are literals and stay valid even after it is
 * destroyed.
 */
#include "lib/Localized.h"

#include <iterator>

#include "lib/Singleton.h"

namespace talvek {

namespace {

// By tag.
constexpr const char* TEXTS[] = {
    // Buttons and labels.
    "재시도",
    "확인",
    "경고",
    "자동",
    // Effect statuses.
    "힘",
    "기술",
    "육체",
    "정신",
    // Training menus.
    "기초력",
    "완력",
    "지구력",
    "각력",
    "기술력",
    "집중력",
    // Name input.
    "사용할 수 없는 문자가 포함되어 있습니다.",
    "이름을 입력해주세요.",
    "이름은 %d글자까지 입니다.",
    // Names of things.
    "배틀 캐릭터",
    "수행 캐릭터",
    "곡옥",
    "곡옥 스토리 미션",
    "스승 랭크",
    "주인공 랭크",
    "해방석",
    // Confirmations.
    "변경을 확정합니다.\n변경하시겠습니까?",
    "변경을 파기합니다.\n파기하시겠습니까?",
    "변경을 하지 않고 종료합니다.\n종료하시겠습니까?",
    // Skills and battle.
    "리더",
    "노멀",
    "액티브",
    "자동",
    "상태",
    "자동【on】",
    "자동【off】",
    "Lv.스테이터스",
    "비결 보유자",
    // Places and items.
    "무지개의 기적",
    "무지개 물방울",
    "황천",
    "잔경의 신전",
    "강화옥 퀘스트",
    // Communication error.
    "통신 에러",
    "통신 실패했습니다.\n재시도 하시겠습니까?",
    // The tutorial's guide.
    "수행에서 배틀을 해서\n벨모라를 키우자.",
    "키울 벨모라는\n뽑기에서 찾아봐까악!",
    "잘 했어까악!\n주목 받는 신인들이야!",
    "빨리 『수행』에서\n육성해 보는 거야!",
    "여기서 수행으로 키울\n벨모라를 정해 봐!",
    "이번에는\nzoz를 수행시켜 볼까악!",
    "다음은 수행할 동료를\n여기서 선택해!",
    "동료에게서 스킬을 받아.\n덱 선택은 무척 중요해!",
    "준비 완료!",
    "이제, 수행 개시다까악!",
    "우선 『특훈』으로\nzoz를 단련시켜봐!",
    "특훈은 이 6개 중에서\n고를 수 있어.",
    "특훈 내용에 따라\n포인트를 얻을 수 있어.",
    "먼저 완력을\n키워볼까악!",
    "특훈을 하면 스태미나가 줄어든다고.",
    "스태미나가 아직 남았으니\n다시 한번 특훈할까악!",
    "스태미나가 부족하면 특훈을\n실패할 수 있으니까 주의해!",
    "특훈을 선택할 때는 포인트를\n많이 얻을 수 있는 곳을 추천해!",
    "특훈으로 포인트가 쌓이면\n스테이터스를 UP 할 수 있다고!",
    "습득한 포인트로\n마음에 드는 스테이터스를 찍으면\n캐릭터가 강해져까악!",
    "여기서는 공격력에\n포인트를 분배해 봐!",
    "잘 했어까악!\n랭크가 올라갔어!",
    "처음에는 목표선을\n기준으로 수행하는 것을 추천해!",
    "스태미나가 떨어졌을 때는\n「휴식」으로 회복시킬 수 있어.",
    "동료와의 이벤트로\n「스킬」을 얻었어!",
    "획득한 스킬을\n빨리 설정해봐!",
    "수행 중에 손에 넣은 스킬은\n자유롭게 바꿀 수 있어!",
    "하지만!",
    "<red:수행 후에는 스킬을 바꿀 수 없어>\n그러니 주의해.",
    "수행의 흐름은\n대충 알겠어까악?",
    "동료의 조합이나\n포인트 분배로\n수행 결과가 변해.",
    "여러모로 시험해서\n최강의 벨모라 집단을 만들어봐!",
    "자, 그럼 수행을 완료하고\n키운 캐릭터로 임무를 수행해까악!!",
    "여기서부터는「퀘스트」를 수행할 수 있어!",
    "zoz 혼자는 걱정되니까악.",
    "이번만 특별히",
    "한발 먼저 수행을 끝낸\nruz와 vez 동행할 거야!",
    "자, 그럼 임무 준비가\n된 것 같네까악!",
    // Nothing.
    "",
};
// Catches a text or tag that was added or removed on one side only. It compares just the counts,
// so two texts in swapped places still compile and show up under each other's tags.
static_assert(std::size(TEXTS) == Localized::TAG_COUNT);

Singleton<Localized> instance;

}  // namespace

Localized* Localized::getInstance() { return instance.get(); }
void Localized::destroyInstance() { instance.destroy(); }

// The range check is for tags cast from plain numbers: -1, `TAG_COUNT` or anything above gives an
// empty text instead of a read outside the table.
const char* Localized::get(Tag tag) const { return tag >= 0 && tag < TAG_COUNT ? TEXTS[tag] : ""; }

}  // namespace talvek

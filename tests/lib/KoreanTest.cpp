#include "lib/Korean.h"

#include <gtest/gtest.h>

using namespace talvek;

TEST(Korean, ParticlesFitTheWordThatIsPutIn) {
    // Each with a pattern and a word.
    const char* const cases[][3] = {
        {"%s을(를) 획득", "세린", "세린을 획득"},
        {"%s을(를) 획득", "베라", "베라를 획득"},
        {"%s이(가)\n해방", "고목숲", "고목숲이\n해방"},
        {"%s(이)가 부족", "강화옥", "강화옥이 부족"},
        {"%s(와)과 제니", "꽃송이", "꽃송이와 제니"},
        {"%s은 강하다", "벨모라", "벨모라는 강하다"},
        {"날씨가 %s로 되었다!", "맑음", "날씨가 맑음으로 되었다!"},
        {"%s(으)로 변경", "하늘", "하늘로 변경"},
        {"%s으로 변경", "바다", "바다로 변경"},
        // Digits and Latin letters as they are read.
        {"%s을", "+10", "+10을"},
        {"%s을", "★2", "★2를"},
        {"%s으로", "x7", "x7로"},
        {"%s를", "SSR", "SSR을"},
        {"%s이", "Alice", "Alice가"},
        {"%s를", "King", "King을"},
        // Brackets, quotes and colours between them.
        {"[%s]이(가)", "고블린 무리", "[고블린 무리]가"},
        {"「%s」을 손에", "해방석★2", "「해방석★2」를 손에"},
        {"<yellow:%s><blue:을(를) 익혔다.>", "돌려차기", "<yellow:돌려차기><blue:를 익혔다.>"},
        {"%s를", "세린(여름)", "세린(여름)을"},
        {"%s을(를) 익혔다.", "이리 와라!", "이리 와라!를 익혔다."},
        // What is no particle stays, and so does what follows an unreadable word.
        {"%s이름", "베라", "베라이름"},
        {"%s를(을)", "♪", "♪를(을)"},
        {"100%% %s가", "힘", "100% 힘이"},
        {"%s을(를) 획득", "", "을(를) 획득"},
        // Names that players type are no patterns.
        {"%s(으)로 변경", "%d을(를)", "%d을(를)로 변경"},
        {"%s 님이 %%", "2026%s이가", "2026%s이가 님이 %"},
    };
    for (const auto& [pattern, word, expected] : cases) EXPECT_EQ(sentence(pattern, word), expected);
    EXPECT_EQ(sentence("%s %d%s로\n판매", "곡옥", 40, "코인"), "곡옥 40코인으로\n판매");
    EXPECT_EQ(sentence("%04d년 %+d %lld이 %u", 2026, -1234567, 1000LL, 999u), "2026년 -1,234,567 1,000이 999");
    EXPECT_EQ(sentence("%g, %g", 12500.0, 0.12345), "12,500, 0.12345");

    std::string story = "name와 벗, <red:name>가 온다";
    putWord(story, "name", "세린");
    EXPECT_EQ(story, "세린과 벗, <red:세린>이 온다");
}

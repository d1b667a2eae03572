/*
 * Fills patterns and then corrects the Korean particles behind the words put in. markWords sets
 * marks behind the placeholders, formatting carries them into the text, groupDigits uses up the
 * number marks, and fitParticles uses up the others from left to right. Each mark is erased before
 * its place is worked on, so none reaches the player. putWord skips the pattern and number steps
 * and marks its word directly.
 */
#include "lib/Korean.h"

#include <cstring>

#include "engine/base/Text.h"
#include "lib/Names.h"
#include "lib/StringUtil.h"

namespace talvek {

namespace {

// Stand behind each word that was put in, until its particle has been fitted; first of all behind a number.
constexpr char MARK = '\1', NUMBER_MARK = '\2';

// How a word ends: with a vowel, with a consonant, with the one that "로" follows as if it were a vowel.
enum class Sound { UNKNOWN, VOWEL, CONSONANT, RIEUL };

struct Particle {
    std::u16string afterConsonant, afterVowel;
    // Written for both cases.
    std::u16string either[4];
};
const Particle PARTICLES[] = {
    {u"을", u"를", {u"을(를)", u"(을)를", u"를(을)", u"(를)을"}},
    {u"이", u"가", {u"이(가)", u"(이)가", u"가(이)", u"(가)이"}},
    {u"은", u"는", {u"은(는)", u"(은)는", u"는(은)", u"(는)은"}},
    {u"과", u"와", {u"과(와)", u"(과)와", u"와(과)", u"(와)과"}},
    {u"으로", u"로", {u"(으)로", u"으로(로)", u"로(으로)", u"(로)으로"}},
};

bool isSyllable(char16_t letter) { return letter >= u'가' && letter <= u'힣'; }
bool isSilent(char16_t letter) { return std::u16string_view(u"!?.~…\n").find(letter) != std::u16string::npos; }
bool isClosing(char16_t letter) { return std::u16string_view(u")]}>」』】〕\"'”’").find(letter) != std::u16string::npos; }

Sound soundOf(char16_t letter, char16_t before) {
    const auto isOneOf = [letter](std::u16string_view letters) { return letters.find(letter) != std::u16string::npos; };
    if (isSyllable(letter)) {
        constexpr int FINALS = 28, RIEUL = 8;
        // Unicode orders the syllables so that each run of 28 shares its beginning and differs in
        // the final consonant, with none at 0. 린 is 3504 past 가, and 3504 % 28 = 4, a consonant; 라
        // is 2940 past it, which leaves 0, a vowel.
        const int final = (letter - u'가') % FINALS;
        return final == 0 ? Sound::VOWEL : final == RIEUL ? Sound::RIEUL : Sound::CONSONANT;
    }
    // Digits and capitals are read one by one (일, 엘), small letters as a word.
    if (isOneOf(u"178LRl")) return Sound::RIEUL;
    // The letter before matters for "ng" alone.
    if (isOneOf(u"036MNmn") || (letter == u'g' && before == u'n')) return Sound::CONSONANT;
    const bool isRead = (letter >= u'0' && letter <= u'9') || (letter >= u'A' && letter <= u'Z') ||
                        (letter >= u'a' && letter <= u'z') || isOneOf(u"%+");
    return isRead ? Sound::VOWEL : Sound::UNKNOWN;
}

// Quotes, brackets, marks and a line's end are silent, and so is what stands in parentheses behind a word.
Sound soundBefore(const std::u16string& text, size_t end) {
    while (end > 0 && (isClosing(text[end - 1]) || isSilent(text[end - 1]))) {
        // Behind "세린(SSR)" this jumps to the opening bracket, so 린 decides. If the bracket is
        // missing or begins the text, only the closing one is skipped and the inside decides.
        const size_t open = text[end - 1] == u')' ? text.rfind(u'(', end - 1) : 0;
        end = open != std::u16string::npos && open > 0 ? open : end - 1;
    }
    return end > 0 ? soundOf(text[end - 1], end > 1 ? text[end - 2] : 0) : Sound::UNKNOWN;
}

// Past closing brackets and the beginning of a coloured word, "<red:".
size_t findParticle(const std::u16string& text, size_t place) {
    for (;; ++place) {
        if (place < text.size() && text[place] == u'<')
            place = text.find(u':', place);
        else if (place >= text.size() || !isClosing(text[place]))
            return place;
        // A "<" without a colon ends the search at the text's end, where no particle matches.
        // compare would throw for a place beyond that.
        if (place == std::u16string::npos) return text.size();
    }
}

void fitParticle(std::u16string& text, size_t place) {
    const Sound sound = soundBefore(text, place);
    // After a letter of unknown sound the particle stays as the text has it.
    if (sound == Sound::UNKNOWN) return;
    place = findParticle(text, place);
    const auto isHere = [&](const std::u16string& form) { return text.compare(place, form.size(), form) == 0; };
    // A longer word may begin like a particle.
    const auto isWholeHere = [&](const std::u16string& form) {
        // The 이 of "이름" is no particle, as a syllable follows. A mark right behind means that
        // these letters are themselves a word put in.
        const size_t end = place + form.size();
        return isHere(form) && (end == text.size() || (!isSyllable(text[end]) && text[end] != MARK));
    };
    for (const Particle& particle : PARTICLES) {
        // 서울 ends in ㄹ: it takes 로 like a vowel, but 을 like any consonant.
        const bool isVowel = sound == Sound::VOWEL || (sound == Sound::RIEUL && particle.afterVowel == u"로");
        const std::u16string& fitting = isVowel ? particle.afterVowel : particle.afterConsonant;
        // The double forms come first, because "을(를)" also begins with a whole "을" and would keep
        // its "(를)".
        for (const std::u16string& form : particle.either)
            if (isHere(form)) return void(text.replace(place, form.size(), fitting));
        for (const std::u16string& form : {particle.afterConsonant, particle.afterVowel})
            if (isWholeHere(form)) return void(text.replace(place, form.size(), fitting));
    }
}

bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }

void groupDigits(std::string& text) {
    for (size_t end = 0; (end = text.find(NUMBER_MARK, end)) != std::string::npos;) {
        text.erase(end, 1);
        size_t begin = end;
        while (begin > 0 && isDigit(text[begin - 1])) --begin;
        // Digits behind a point are a fraction and get no commas.
        if (begin > 0 && text[begin - 1] == '.') continue;
        // From the right, 1234567 becomes 1234,567 and then 1,234,567. end moves along with each
        // comma, so the next search starts behind the number.
        for (size_t place = end; place > begin + 3; ++end) text.insert(place -= 3, 1, ',');
    }
}

std::string fitParticles(std::string marked) {
    std::u16string text;
    // In UTF-16 each syllable is one unit. Text that cannot be converted only loses its marks.
    if (!utf8ToUtf16(marked, text)) {
        StringUtil::replace(marked, {MARK}, "");
        return marked;
    }
    for (size_t place = 0; (place = text.find(char16_t(MARK), place)) != std::u16string::npos;) {
        text.erase(place, 1);
        fitParticle(text, place);
    }
    utf16ToUtf8(text, marked);
    return marked;
}

std::string markWords(const char* pattern) {
    std::string marked;
    while (*pattern) {
        if (*pattern != '%') {
            marked += *pattern++;
            continue;
        }
        const size_t length = 1 + std::strspn(pattern + 1, "0123456789.*+-# hlz");
        // A width, precision or other flag rules out commas: "%lld" is plain, "%04d" is not.
        const bool isPlain = std::strspn(pattern + 1, "+hlz") == length - 1;
        marked.append(pattern, length);
        pattern += length;
        if (!*pattern) break;
        const char kind = *pattern++;
        marked += kind;
        // The number mark goes first, so that once it is erased the other stands right behind the
        // digits. "%d를" with 1200 ends as "1,200을", since 0 is read with a final consonant.
        if (isPlain && (kind == 'd' || kind == 'u' || kind == 'g')) marked += NUMBER_MARK;
        if (kind != '%') marked += MARK;
    }
    return marked;
}

}  // namespace

std::string sentence(const char* pattern, ...) {
    va_list arguments;
    va_start(arguments, pattern);
    std::string result = sentenceList(pattern, arguments);
    va_end(arguments);
    return result;
}

std::string sentenceList(const char* pattern, va_list arguments) {
    std::string text = formatList(markWords(pattern).c_str(), arguments);
    // Must run before the particles are fitted: a number mark left behind the digits would hide
    // their sound.
    groupDigits(text);
    return fitParticles(std::move(text));
}

void putWord(std::string& text, const std::string& keyword, const std::string& word) {
    StringUtil::replace(text, keyword, word + MARK);
    text = fitParticles(std::move(text));
}

}  // namespace talvek

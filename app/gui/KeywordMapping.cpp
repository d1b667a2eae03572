#include "app/gui/KeywordMapping.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"
#include "lib/StringUtil.h"
#include "lib/cc/LabelUtil.h"

namespace talvek {

namespace {

constexpr struct {
    const char* keyword;
    int characterId;
} HEROES[] = {{"zoz", 100101}, {"ruz", 102801}, {"vez", 102501}};

}  // namespace

void declare_keyword_mapping() {
    LabelUtil::setTagStringConvert([](std::u16string& content) {
        if (content == u"UserName") utf8ToUtf16(player().name, content);
    });
}

void putHeroNames(std::string& text) {
    // The only line about this one lacks the particle.
    StringUtil::replace(text, "vez ", "vez가 ");
    for (const auto& [keyword, characterId] : HEROES) {
        if (text.find(keyword) == std::string::npos) continue;
        const auto* const hero = rules().findCharacterById(characterId);
        if (hero && hero->characterGroup) putWord(text, keyword, hero->characterGroup->nickname);
    }
}

}  // namespace talvek

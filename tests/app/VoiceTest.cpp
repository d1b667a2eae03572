/*
 * Checks how the number of a voice kind becomes the name of a cue, and which sound file a
 * character's variant speaks from. The second test uses the writable folder, where it can add a
 * sheet and take it away again.
 */
#include "app/Voice.h"

#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"

namespace talvek::voice {

TEST(Voice, EachKindHasItsCue) {
    // The pairs lie at the ends of the ranges: 19 to 44 are "battle_001" to "battle_026", and 45
    // begins "vo_001". Numbers outside, such as 56 and -1, have no cue.
    const std::pair<int, const char*> cues[] = {{0, "gacha_001"},    {2, "gacha_003"},    {5, "mypage_003"},  {10, "produce_005"},
                                                {11, "produce_008"}, {18, "produce_015"}, {19, "battle_001"}, {44, "battle_026"},
                                                {45, "vo_001"},      {55, "vo_011"},      {56, ""},           {-1, ""}};
    for (const auto& [kind, name] : cues) EXPECT_EQ(getCharacterVoiceName(Character(kind)), name) << kind;
}

TEST(Voice, AVariantWithoutASheetSpeaksLikeTheFirst) {
    const std::string own = FileUtils::writablePath() + "sound/voice/character/ch001002.acb";
    FileUtils::setSearchPaths({FileUtils::writablePath()});
    EXPECT_EQ(getCharacterVoicePath(1, 1, 2), "sound/voice/character/ch001001.acb");
    // Its being there is enough; the content is not a real sheet.
    FileUtils::write(own, "x", 1);
    EXPECT_EQ(getCharacterVoicePath(1, 1, 2), "sound/voice/character/ch001002.acb");
    FileUtils::removeFile(own);
    // Search paths are shared with the tests that follow.
    FileUtils::setSearchPaths({""});
}

}  // namespace talvek::voice

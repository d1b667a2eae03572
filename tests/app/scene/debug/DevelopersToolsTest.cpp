#include "app/URLSelector.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/debug/StringSelector.h"
#include "app/parts/novel/NovelBackgraound.h"
#include "app/scene/debug/testNovelBg.h"
#include "engine/text/Label.h"
#include "tests/app/ScreenTest.h"

namespace talvek::scene {

namespace {

struct DevelopersToolsTest : ScreenTest {
    void pressText(const std::string& text) {
        settle();
        for (const Label* const label : findAll<Label>())
            if (label->getString() == text) return press(label);
        ADD_FAILURE() << "nowhere: " << text;
    }
};

}  // namespace

TEST_F(DevelopersToolsTest, ATouchedPlaceOfTheStoriesIsShown) {
    stage.show(make<testNovelBg>());
    EXPECT_FALSE(find<parts::NovelBackgraound>()->getChildrenCount() > 0);
    pressText(rules().getNovelBackgrounds().front().novelBgName);
    EXPECT_TRUE(find<parts::NovelBackgraound>()->getChildrenCount() > 0);
}

TEST_F(DevelopersToolsTest, AServerIsPickedOrNone) {
    std::vector<std::string> picked;
    for (const char* const choice : {"X cancel", "staging"}) {
        showUrlSelector({"X cancel", "staging"}, [&](const char* name) { picked.emplace_back(name); });
        pressText(choice);
        EXPECT_FALSE(find<parts::StringSelector>());
    }
    EXPECT_EQ(picked, std::vector<std::string>{"staging"});
}

}  // namespace talvek::scene

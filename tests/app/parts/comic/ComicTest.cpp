/*
 * Follows comics from the lists that offer them to the reader that shows them. The player's
 * records decide the order of the character list and who is in it, and the clock decides whether
 * an episode can be opened. The reader is driven through its web view's own check of each address,
 * so no page has to be loaded.
 */
#include "app/scene/comic/Comic.h"

#include <gmock/gmock.h>

#include "app/parameter/Stores.h"
#include "app/parameter/master/BonusTables.h"
#include "app/parameter/master/CharacterTables.h"
#include "app/parameter/user/Data.h"
#include "app/parts/comic/ComicCells.h"
#include "app/parts/comic/PopupCharacterComicList.h"
#include "app/parts/comic/PopupComicList.h"
#include "app/parts/comic/PopupComicReader.h"
#include "lib/UnixTime.h"
#include "tests/app/ScreenTest.h"

using namespace talvek;
using namespace talvek::parts;
using ComicTest = ScreenTest;

// The "%20d" inside "a%20dog" also reads as a printf conversion and has to stay, while "%03d"
// turns 7 into 007. With a real printf, "%s" and "%n" would use arguments that nobody passed.
TEST(ComicPages, AreNamedWithoutTakingThePatternForAFormat) {
    for (const auto& [pattern, name] : {std::pair("a/%d.png", "a/7.png"), std::pair("a%20dog/%03d.png", "a%20dog/007.png"),
                                        std::pair("%s%n/%d", "%s%n/7"), std::pair("%999999999d%", "%999999999d%")})
        EXPECT_EQ(scene::Comic::pageName(pattern, 7), name);
}

TEST_F(ComicTest, UnreadCharactersComeFirstAndOneWithoutARecordIsLeftOut) {
    player().readComic(player().findComic(201));
    // findComic() points into the comics vector, so its distance from data() is the index to
    // erase. The record has to exist for that.
    player().comics.erase(player().comics.begin() + (player().findComic(203) - player().comics.data()));
    PopupCharacterComicList::create()->open(stage.scene());
    std::vector<int> groups;
    for (const auto* const cell : findAll<CellCharacterComic>()) groups.push_back(cell->getParameter()->group->characterGroupId);
    EXPECT_THAT(groups, testing::ElementsAre(1002, 1004, 1001));
}

TEST_F(ComicTest, AnAnnouncedEpisodeCannotBeOpenedEvenAfterADragOverItsNeighbour) {
    UnixTime::getInstance()->initWithUnixTime(1772593200);  // before its day
    PopupComicList::create(parameter::master::Comic::TYPE_STORY)->open(stage.scene());
    settle();
    const auto covers = findAll<CellComicCover>();
    ASSERT_EQ(covers.size(), 4u);
    const Vec2 neighbour = covers[2]->toWorld(Vec2(60, 40));
    // The finger moves 40 points before it lifts, which makes this a drag and not a tap on the
    // third cover.
    stage.press(neighbour);
    stage.drag(neighbour + Vec2(0, 40));
    stage.lift(neighbour + Vec2(0, 40));
    press(covers[3]);
    // A single scene means that nothing was opened over the list.
    EXPECT_EQ(stage.engine->sceneCount(), 1u);
    EXPECT_FALSE(player().findComic(103)->readFlag);
}

TEST_F(ComicTest, AListThatIsFilledAnewHasItsRowsWhereTheyWere) {
    PopupComicList* const list = PopupComicList::create(parameter::master::Comic::TYPE_STORY);
    list->open(stage.scene());
    settle();
    // World positions are compared, and the cell is looked up again after the refill, as it may be
    // another object by then.
    const Vec2 place = findAll<CellComicCover>().at(0)->getWorldPosition();
    list->setParameter(parameter::master::Comic::TYPE_STORY);
    settle();
    EXPECT_EQ(findAll<CellComicCover>().at(0)->getWorldPosition(), place);
}

TEST_F(ComicTest, AWebComicEndsOnceAndLoadsNoForeignPage) {
    int endings = 0;
    WebView::BASE_URL = "http://localhost:1/front/";
    // The reference keeps the reader alive after it has closed, since it is still asked for its
    // web view and visibility below.
    const RefPtr<PopupComicReader> reader = PopupComicReader::createTutorialComic([&](PopupComicReader*) { ++endings; });
    const auto follow = [&](const std::string& address) {
        WebView::URL url;
        url.build(address);
        return reader->getWebView()->shouldStartLoading(url);
    };
    reader->open(stage.scene());
    EXPECT_TRUE(follow(WebView::BASE_URL + "page2.html"));
    EXPECT_FALSE(follow("http://other.example/"));
    // This address is refused as a page but ends the comic. The second one must not call the
    // callback again.
    EXPECT_FALSE(follow("endread://"));
    stage.frame(0);
    EXPECT_FALSE(follow("endread://"));
    stage.frame(0);
    EXPECT_EQ(endings, 1);
    EXPECT_FALSE(reader->isVisible());
}

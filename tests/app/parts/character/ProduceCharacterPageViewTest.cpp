/*
 * Tests the paged list of characters: turning pages by the arrows, selecting, opening details,
 * sorting and fading. The fixture builds rules for eighteen characters and owns the characters
 * shown, to which the view holds pointers. open() fills and shows a view, and levels() turns the
 * page in the middle into a string, so one comparison covers order, visibility and marks. Moves
 * between pages take time, so a test lets frames pass before it reads the page again.
 */
#include "app/parts/character/ProduceCharacterPageView.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"
#include "engine/base/Text.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::EventCharacterSortOrder;
using parameter::user::ProduceCharacter;
using parameter::user::SortDir;

ProduceCharacterPageView* createView() {
    return dynamic_cast<ProduceCharacterPageView*>(BuilderNode::createFromFile("ccbi/parts/ProduceCharacterPageView.ccbi"));
}

const Sample sample("ProduceCharacterPageView", [] {
    // Static because the view goes on using the pointers after the sample has been built.
    static std::vector<ProduceCharacter> characters(19);
    const auto& masters = sampleRules().getCharacters();
    std::vector<ProduceCharacter*> list;
    for (ProduceCharacter& character : characters) {
        // The size of the list before the push serves as the index, so the first character gets
        // master 0 and level 1.
        character.master = &masters[list.size()];
        character.rarityType = character.master->rarityType;
        character.level = int(list.size()) + 1;
        list.push_back(&character);
    }
    auto* const view = createView();
    view->setProduceCharacterList(list);
    // The eleventh character; with eight to a page it is on the second one, so the sample opens
    // away from the start.
    view->setSelectedCharacter(list[10]);
    return view;
});

struct ProduceCharacterPageViewTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        std::string rows;
        for (int id = 1; id <= 18; ++id) rows += format("{\"characterId\": %d},", id);
        // Removes the comma after the last row, which would make the JSON invalid.
        rows.pop_back();
        buildRules(("{\"mCharacter\": [" + rows + "]}").c_str());
    }
    // With levels from 1 on.
    ProduceCharacterPageView* open(int count) {
        // At most 18, the number of characters in the rules of SetUp. The view keeps pointers into
        // this vector, which therefore belongs to the fixture and not to this function.
        characters.resize(size_t(count));
        std::vector<ProduceCharacter*> list;
        for (ProduceCharacter& character : characters) {
            character.level = int(list.size()) + 1;
            // Level and character id are the same number, so a level read from the page also tells
            // which master is shown.
            character.master = rules().findCharacterById(character.level);
            list.push_back(&character);
        }
        auto* const view = createView();
        view->setProduceCharacterList(list);
        stage.scene()->addChild(view);
        stage.frame();
        return view;
    }
    // The levels that are to be seen, the selected one marked.
    std::string levels(const ProduceCharacterPageView* view) {
        std::string text;
        for (const auto& child : pageOf(view)->getChildren()) {
            // A page that is not full keeps its spare thumbnails hidden; the third page of
            // eighteen characters shows two.
            if (!child->isVisible()) continue;
            const auto* const thumbnail = dynamic_cast<ThumbnailEventCharacter*>(child.get());
            text += std::to_string(thumbnail->getProduceCharacter()->level);
            // The selection goes before the leader: a leader who is selected reads "*" and not
            // "L".
            text += thumbnail->getVariable("_select")->isVisible()   ? "* "
                    : thumbnail->getVariable("_leader")->isVisible() ? "L "
                                                                     : " ";
        }
        return text;
    }
    // The layout of the page in the middle.
    static const SceneNode* pageOf(const ProduceCharacterPageView* view) {
        // Stays null while no page is centred, and levels() would then have nothing to read. Let a
        // page turn settle before asking.
        const SceneNode* found = nullptr;
        // A std::function, because the lambda has to call itself to walk down the tree.
        std::function<void(const SceneNode*)> look = [&](const SceneNode* node) {
            auto* const cell = dynamic_cast<const ProduceCharacterPageViewCell*>(node);
            // A page counts as the middle one when its centre is less than one unit from the
            // view's. This leaves the neighbours out, which lie beside it.
            if (cell && std::abs(cell->worldBox().midX() - view->worldBox().midX()) < 1) found = cell->layout();
            for (const auto& child : node->getChildren()) look(child);
        };
        look(view);
        return found;
    }
    bool hasArrow(const ProduceCharacterPageView* view, const char* side) {
        return view->getVariableAs<BuilderNode*>(side)->getVariable("arrow")->isVisible();
    }

    std::vector<ProduceCharacter> characters;
};

}  // namespace

TEST_F(ProduceCharacterPageViewTest, ArrowsLeadThroughThePages) {
    ProduceCharacterPageView* const view = open(18);
    std::string seen = levels(view);
    EXPECT_FALSE(hasArrow(view, "left"));
    // Eighteen characters make pages of 8, 8 and 2. The right arrow is there before either tap and
    // must be gone after the second, on the last page.
    for (const bool isLast : {false, true}) {
        EXPECT_TRUE(hasArrow(view, "right"));
        tap(view->getVariableAs<BuilderNode*>("right")->getVariable("arrow"));
        settle();
        seen += "/ " + levels(view);
        EXPECT_EQ(hasArrow(view, "right"), !isLast);
    }
    EXPECT_EQ(seen, "1 2 3 4 5 6 7 8 / 9 10 11 12 13 14 15 16 / 17 18 ");
    // An empty list still has a page in the middle, with no thumbnail visible on it.
    EXPECT_EQ(levels(open(0)), "");
}

TEST_F(ProduceCharacterPageViewTest, ATapSelectsAndALongOneOpensTheDetails) {
    player().state.leaderProduceCharacterId = 2;
    // The leader is a separate object with the same master as the second character in the view, so
    // the "L" mark cannot depend on comparing pointers.
    auto own = std::make_unique<ProduceCharacter>();
    own->master = rules().findCharacterById(2);
    player().produceCharacters.push_back(std::move(own));
    ProduceCharacterPageView* const view = open(9);
    int taps = 0;
    view->tapCallback = [&](ProduceCharacterPageView*) { ++taps; };
    view->leaderMode = 1;

    // Looks the page up again at each call, so it follows the view when the page changes.
    const auto thumbnail = [&](int slot) { return pageOf(view)->getChildren()[size_t(slot)]; };
    tap(thumbnail(2));
    EXPECT_EQ(levels(view), "1 2L 3* 4 5 6 7 8 ");
    EXPECT_EQ(taps, 1);
    const Rect box = thumbnail(3)->worldBox();
    // Held for eleven frames before it is lifted, which makes it a long press. It selects the
    // fourth character and then opens the details, which must be given that very character.
    stage.press({box.midX(), box.midY()});
    stage.frames(11);
    stage.lift({box.midX(), box.midY()});
    EXPECT_EQ(view->getSelectedCharacter(), &characters[3]);
    EXPECT_EQ(view->getSelectedThumbnail(), pageOf(view)->getChildren()[3]);
    // Remembered before the scene changes, since the check below has to tell the detail scene from
    // this one.
    Scene* const before = stage.scene();
    stage.frames(4);
    auto* const detail = dynamic_cast<scene::Base*>(stage.scene());
    ASSERT_TRUE(detail && detail != before);
    EXPECT_EQ(detail->getArgument<scene::ProduceCharacterDetailArgument>()->produceCharacter, &characters[3]);
    scene::Manager::getInstance()->returnScene();
    stage.frame();

    // The ninth character is alone on the second page, so selecting it from code must also turn
    // the page.
    view->setSelectedCharacter(&characters[8]);
    stage.frame();
    EXPECT_EQ(levels(view), "9* ");
    // A character who is not in the list must leave the selection as it was.
    ProduceCharacter stranger;
    view->setSelectedCharacter(&stranger);
    EXPECT_EQ(view->getSelectedCharacter(), &characters[8]);
}

TEST_F(ProduceCharacterPageViewTest, SortingSelectsWhoComesFirst) {
    ProduceCharacterPageView* const view = open(2);
    int changes = 0;
    view->sortCallback = [&](ProduceCharacterPageView*) { ++changes; };
    view->sortPossessionCharacterCell(EventCharacterSortOrder::Level, SortDir::Descending);
    // The same order a second time changes nothing, so sortCallback must have been called once.
    // The first call also selects the character who now leads, here the one of level 2.
    view->sortPossessionCharacterCell(EventCharacterSortOrder::Level, SortDir::Descending);
    EXPECT_EQ(levels(view), "2* 1 ");
    EXPECT_EQ(changes, 1);
}

TEST_F(ProduceCharacterPageViewTest, ComesBackAsItWent) {
    ProduceCharacterPageView* const view = open(2);
    int done = 0;
    view->runFadeOutAnimation([&] { ++done; });
    settle();
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(view->isVisible());
    view->runFadeInAnimation();
    stage.frame(0.05f);
    // Asked again while the first fade is still running. The view must nevertheless end fully
    // opaque and with the same characters.
    view->runFadeInAnimation();
    settle();
    EXPECT_TRUE(view->isVisible());
    EXPECT_EQ(view->getOpacity(), 255);
    EXPECT_EQ(levels(view), "1 2 ");
}

TEST_F(ProduceCharacterPageViewTest, TheSelectedThumbnailIsThereBeforeTheViewIsOnStage) {
    // The counted pointer keeps the view alive once it has been taken from the stage.
    const RefPtr<ProduceCharacterPageView> view = open(18);
    view->removeFromParent();
    for (ProduceCharacter* character : {&characters[17], &characters[0]}) {
        // From the last page to the first, with no frame in between. The thumbnail must be there
        // at once and belong to the character just chosen.
        view->setSelectedCharacter(character);
        ASSERT_TRUE(view->getSelectedThumbnail());
        EXPECT_EQ(view->getSelectedThumbnail()->getProduceCharacter(), character);
    }
}

}  // namespace talvek::parts

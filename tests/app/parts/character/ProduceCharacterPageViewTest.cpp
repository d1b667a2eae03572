#include "app/parts/character/ProduceCharacterPageView.h"

#include "app/parameter/user/Data.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::user::EventCharacterSortOrder;
using parameter::user::ProduceCharacter;
using parameter::user::SortDir;

// Stand for the game's thumbnails: a card with the character's level.
void showCard(SceneNode* thumbnail, const ProduceCharacterLook& look) {
    thumbnail->removeAllChildren();
    const Size size = thumbnail->getContentSize();
    thumbnail->addChild(ColorLayer::create(look.isSelected ? Color4B(245, 155, 47) : Color4B::WHITE, size.width, size.height));
    Label* const label = Label::create(std::to_string(look.character->level), "", 20);
    label->setTextColor(Color4B::BLACK);
    label->setPosition(Vec2(size) / 2);
    thumbnail->addChild(label);
}

ProduceCharacterPageView* createView() {
    return dynamic_cast<ProduceCharacterPageView*>(BuilderNode::createFromFile("ccbi/parts/ProduceCharacterPageView.ccbi"));
}

const Sample sample("ProduceCharacterPageView", [] {
    static std::vector<ProduceCharacter> characters(19);
    std::vector<ProduceCharacter*> list;
    for (ProduceCharacter& character : characters) {
        character.level = int(list.size()) + 1;
        list.push_back(&character);
    }
    ProduceCharacterLook::s_show = [](SceneNode* node, const ProduceCharacterLook& look, auto, auto) { showCard(node, look); };
    auto* const view = createView();
    view->setProduceCharacterList(list);
    view->setSelectedCharacter(list[10]);
    return view;
});

struct ProduceCharacterPageViewTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        buildRules(R"({"mCharacter": [{"characterId": 1}, {"characterId": 2}]})");
        ProduceCharacterLook::s_show = [this](SceneNode* node, const ProduceCharacterLook& look, auto onTap, auto onLongTap) {
            shown[node] = {look, onTap, onLongTap};
        };
    }
    void TearDown() override {
        stage.show(Scene::create());
        ProduceCharacterLook::s_show = nullptr;
        ProduceCharacterPageView::s_openDetail = nullptr;
        parameter::user::Data::destroyInstance();
        PartsTest::TearDown();
    }
    // With levels from 1 on.
    ProduceCharacterPageView* open(int count) {
        characters.resize(size_t(count));
        std::vector<ProduceCharacter*> list;
        for (ProduceCharacter& character : characters) {
            character.level = int(list.size()) + 1;
            character.master = parameter::master::Data::getInstance()->findCharacterById(character.level);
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
            if (!child->isVisible()) continue;
            const ProduceCharacterLook& look = shown[child].look;
            text += std::to_string(look.character->level) + (look.isSelected ? "* " : look.isLeader ? "L " : " ");
        }
        return text;
    }
    // The layout of the page in the middle.
    static const SceneNode* pageOf(const ProduceCharacterPageView* view) {
        const SceneNode* found = nullptr;
        std::function<void(const SceneNode*)> look = [&](const SceneNode* node) {
            auto* const cell = dynamic_cast<const ProduceCharacterPageViewCell*>(node);
            if (cell && std::abs(cell->worldBox().midX() - view->worldBox().midX()) < 1) found = cell->layout();
            for (const auto& child : node->getChildren()) look(child);
        };
        look(view);
        return found;
    }
    bool hasArrow(const ProduceCharacterPageView* view, const char* side) {
        return view->getVariableAs<BuilderNode*>(side)->getVariable("arrow")->isVisible();
    }

    struct Shown {
        ProduceCharacterLook look;
        std::function<void()> onTap, onLongTap;
    };
    std::map<const SceneNode*, Shown> shown;
    std::vector<ProduceCharacter> characters;
};

}  // namespace

TEST_F(ProduceCharacterPageViewTest, ArrowsLeadThroughThePages) {
    ProduceCharacterPageView* const view = open(18);
    std::string seen = levels(view);
    EXPECT_FALSE(hasArrow(view, "left"));
    for (const bool isLast : {false, true}) {
        EXPECT_TRUE(hasArrow(view, "right"));
        tap(view->getVariableAs<BuilderNode*>("right")->getVariable("arrow"));
        settle();
        seen += "/ " + levels(view);
        EXPECT_EQ(hasArrow(view, "right"), !isLast);
    }
    EXPECT_EQ(seen, "1 2 3 4 5 6 7 8 / 9 10 11 12 13 14 15 16 / 17 18 ");
    EXPECT_EQ(levels(open(0)), "");
}

TEST_F(ProduceCharacterPageViewTest, ATapSelectsAndALongOneOpensTheDetails) {
    parameter::user::Data::getInstance()->state.leaderProduceCharacterId = 2;
    auto own = std::make_unique<ProduceCharacter>();
    own->master = parameter::master::Data::getInstance()->findCharacterById(2);
    parameter::user::Data::getInstance()->produceCharacters.push_back(std::move(own));
    ProduceCharacterPageView* const view = open(9);
    int taps = 0;
    const ProduceCharacter* opened = nullptr;
    view->tapCallback = [&](ProduceCharacterPageView*) { ++taps; };
    ProduceCharacterPageView::s_openDetail = [&](ProduceCharacter* character) { opened = character; };
    view->leaderMode = 1;

    const auto thumbnail = [&](int slot) { return shown[pageOf(view)->getChildren()[size_t(slot)]]; };
    thumbnail(2).onTap();
    EXPECT_EQ(levels(view), "1 2L 3* 4 5 6 7 8 ");
    EXPECT_EQ(taps, 1);
    thumbnail(3).onLongTap();
    EXPECT_EQ(view->getSelectedCharacter(), &characters[3]);
    EXPECT_EQ(view->getSelectedThumbnail(), pageOf(view)->getChildren()[3]);
    EXPECT_EQ(opened, nullptr);
    stage.frames(4);
    EXPECT_EQ(opened, &characters[3]);

    view->setSelectedCharacter(&characters[8]);
    stage.frame();
    EXPECT_EQ(levels(view), "9* ");
    ProduceCharacter stranger;
    view->setSelectedCharacter(&stranger);
    EXPECT_EQ(view->getSelectedCharacter(), &characters[8]);
}

TEST_F(ProduceCharacterPageViewTest, SortingSelectsWhoComesFirst) {
    ProduceCharacterPageView* const view = open(2);
    int changes = 0;
    view->sortCallback = [&](ProduceCharacterPageView*) { ++changes; };
    view->sortPossessionCharacterCell(EventCharacterSortOrder::Level, SortDir::Descending);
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
    view->runFadeInAnimation();
    settle();
    EXPECT_TRUE(view->isVisible());
    EXPECT_EQ(view->getOpacity(), 255);
    EXPECT_EQ(levels(view), "1 2 ");
}

}  // namespace talvek::parts

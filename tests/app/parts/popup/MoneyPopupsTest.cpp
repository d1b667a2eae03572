// Popups that ask before money is spent or things are sold.

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/PopupSellBattleCharacter.h"
#include "app/parts/friend/PopupReleaseFollow.h"
#include "app/parts/gacha/PopupGachaConfirm.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/quest/PopupContinue.h"
#include "app/parts/rune/PopupSellRune.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/shop/CellShopGoods.h"
#include "app/parts/shop/OpenShop.h"
#include "app/parts/shop/PopupShortfallToShop.h"
#include "engine/text/Label.h"
#include "lib/StringUtil.h"
#include "lib/UnixTime.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::PriceType;
using Button = PopupFrame::ButtonType;
using Step = PopupSellBattleCharacter::Step;

// A member without a label reads as "-", which differs from a label whose text is empty.
std::string text(const BuilderNode* layout, const char* member) {
    const auto* const label = layout->getVariableAs<Label*>(member);
    return label ? label->getString() : "-";
}

PopupFrame* createSale(Step step) {
    auto* const popup = PopupSellBattleCharacter::create();
    // The coins must be there before setup, which works out the texts from them: 10000 and a sale
    // of 1500 give 11,500. The user data is dropped afterwards so that the coins do not reach
    // other samples.
    player().coin = 10000;
    popup->setup(3, 1500, step);
    parameter::user::Data::destroyInstance();
    return popup;
}

// The price is 25, with 20 paid and 100 free gems. PriceType::GEM draws on all 120, while PAID_GEM
// has only the 20 and falls short, which makes the "too few" sample. The rules are needed only
// while the popup is created.
PopupFrame* createDraw(PriceType price, int caption) {
    parameter::master::Data::Tables tables;
    tables["mItem"] = VariantVector{VariantMap{{"itemId", parameter::master::Item::GEM_ID}, {"name", "무지개석"}}};
    rulesToBuild().build(std::move(tables));
    auto* const popup = PopupGachaConfirm::create(price, 25, 20, 100, caption, false);
    parameter::master::Data::destroyInstance();
    return popup;
}

PopupFrame* createStoryRelease() {
    // The popup is given a pointer to the ticket, which in turn points to its master. Both are
    // static so that they outlive the popup after this function returns.
    static parameter::master::Item master;
    master.name = "스토리 해방권";
    static parameter::user::Item ticket;
    ticket.master = &master;
    ticket.count = 1;
    auto* const popup = PopupGachaConfirm::create();
    popup->setStoryRelaseState(&ticket, 1);
    return popup;
}

const Sample SAMPLES[] = {
    {"PopupSellBattleCharacter", [] { return createSale(Step::Question); }},
    {"PopupSellBattleCharacter, warning", [] { return createSale(Step::Warning); }},
    {"PopupSellBattleCharacter, result", [] { return createSale(Step::Result); }},
    {"PopupSellRune",
     [] {
         auto* const popup = PopupSellRune::create();
         popup->setPrice(12800);
         return popup;
     }},
    {"PopupReleaseFollow", [] { return PopupReleaseFollow::create(); }},
    {"PopupShortfallToShop",
     [] {
         auto* const popup = PopupShortfallToShop::create();
         popup->setTextByPriceType(PriceType::PAID_GEM);
         return popup;
     }},
    {"PopupGachaConfirm", [] { return createDraw(PriceType::GEM, 10); }},
    {"PopupGachaConfirm, too few", [] { return createDraw(PriceType::PAID_GEM, 1); }},
    {"PopupGachaConfirm, story", createStoryRelease},
};

using MoneyPopupsTest = ScriptedScreenTest;

struct ContinueTest : MoneyPopupsTest {
    // Splits the gems into one paid and the rest free, so that a price equal to the total can only
    // be met from both kinds. gems must be at least 1, or the free count turns negative.
    void start(int gems) {
        player().freeGem = gems - 1;
        player().paidGem = 1;
        auto* const node = make<PopupContinue>();
        stage.scene()->addChild(node);
        node->start(&stageRow, [this](bool continues) { outcome = continues ? "continues" : "gives up"; });
    }
    // What the offer says the player would have.
    std::string after() {
        settle();
        const PopupFrame* const offer = topPopup();
        // "no offer" means that no popup with content is on top, whereas "-" means that the one on
        // top has no such label.
        return offer && offer->content() ? text(offer->content(), "after") : "no offer";
    }

    parameter::master::QuestStage stageRow;
    std::string outcome;
};

}  // namespace

TEST_F(MoneyPopupsTest, ASaleIsSentByItsOwnButtonAlone) {
    int sales = 0;
    // Each round opens two popups. The left button must leave the count at 0, and the right one
    // must add one sale for each popup, giving 2.
    for (const Button button : {Button::Left, Button::Right}) {
        auto* const fighters = PopupSellBattleCharacter::create();
        fighters->sellCallback = [&](PopupFrame*) { ++sales; };
        player().coin = 10000;
        fighters->setup(3, 1500, Step::Question);
        EXPECT_EQ(text(fighters->content(), "_labelBefore") + text(fighters->content(), "_labelAfter"), "10,00011,500");
        fighters->open();
        answer(button);
        auto* const rune = PopupSellRune::create();
        rune->sellCallback = [&](PopupFrame*) { ++sales; };
        rune->open();
        answer(button);
        EXPECT_FALSE(topPopup());
        EXPECT_EQ(sales, button == Button::Left ? 0 : 2);
    }
}

TEST_F(MoneyPopupsTest, ARareRuneThatWasWonIsSoldForThePriceInTheQuestion) {
    sampleRules();
    parameter::master::Rune rules;
    rules.rarityType = 5;
    rules.salePrice = 1000;
    parameter::user::Rune rune;
    rune.master = &rules;
    rune.positionNo = parameter::user::Rune::TOP_LEFT;
    rune.bonusOption.battleStatusType = parameter::master::BattleStatusType::ATTACK;
    // The two prices have to differ, or the check of the question below could not tell the
    // computed value from the plain salePrice.
    ASSERT_NE(RuneUtil::getSellValue({&rune}), rules.salePrice);

    int sales = 0;
    PopupSellRune::askFor(rune, [&sales] { ++sales; });
    EXPECT_TRUE(reads(StringUtil::toStringWithComma(RuneUtil::getSellValue({&rune}))));
    EXPECT_EQ(sales, 0);
    answer(Button::Right);
    EXPECT_EQ(sales, 1);
    // One rarity lower there is no question: the callback runs within askFor, so the count reaches
    // 2 without an answer.
    rules.rarityType = 4;
    PopupSellRune::askFor(rune, [&sales] { ++sales; });
    EXPECT_EQ(sales, 2);
}

TEST_F(MoneyPopupsTest, ADrawShowsWhichGemsItTakes) {
    const struct {
        PriceType price;
        bool free;
        const char *before, *after;
    } cases[] = {
        {PriceType::PAID_GEM, false, "20", "-5"},
        {PriceType::GEM, false, "120", "95"},
        {PriceType::GEM, true, "120", "120"},
        {PriceType::PAID_GEM, true, "120", "120"},
    };
    // Paid draws count only the gems they may take: 20 - 25 = -5 for paid ones, 120 - 25 = 95 for
    // both kinds. A free draw takes nothing and shows the sum of 120 before and after, even when
    // its price type is PAID_GEM.
    for (const auto& [price, free, before, after] : cases) {
        const auto* const popup = PopupGachaConfirm::create(price, 25, 20, 100, 1, free);
        EXPECT_EQ(text(popup->content(), "_beforeGemNum"), before);
        EXPECT_EQ(text(popup->content(), "_afterGemNum"), after);
    }
    const auto* const release = createStoryRelease();
    EXPECT_EQ(text(release->content(), "_beforeGemNum"), "1");
    EXPECT_EQ(text(release->content(), "_afterGemNum"), "0");
}

TEST_F(MoneyPopupsTest, NobodyIsUnfollowedBeyondTheDaysLimit) {
    parameter::master::Data::Tables tables;
    tables["mConfig"] = VariantVector{VariantMap{{"configType", 110}, {"configValue", "5"}}};
    rulesToBuild().build(std::move(tables));
    constexpr int64_t TODAY = 1772600000, TOMORROW = TODAY + 86400;
    UnixTime::getInstance()->stopAt(TODAY);
    // Called while the clock stands at TODAY, and not again in the loop. The limit is 5, so a
    // count of 4 allows one more and 5 does not; in the third case the clock is a day further on,
    // and the same count of 5 no longer blocks.
    appData().checkLastHomeDate();
    const struct {
        int64_t now;
        int count;
        bool mayUnfollow;
    } cases[] = {{TODAY, 4, true}, {TODAY, 5, false}, {TOMORROW, 5, true}};
    for (const auto& [now, count, mayUnfollow] : cases) {
        UnixTime::getInstance()->stopAt(now);
        player().todaysFollowReleaseCount = count;
        auto* const popup = PopupReleaseFollow::create();
        popup->open();
        settle();
        EXPECT_EQ(popup->getButton(Button::Right)->isShown(), mayUnfollow);
        EXPECT_EQ(popup->getButton(Button::Center)->isShown(), !mayUnfollow);
        popup->close();
        settle();
    }
    // The clock, the static s_isDue and the rules outlive this test, so they are put back for
    // those that follow.
    UnixTime::getInstance()->initWithUnixTime(TODAY);
    api::DataDownload::s_isDue = false;
    parameter::master::Data::destroyInstance();
}

// However much he buys there.
TEST_F(MoneyPopupsTest, WhoOpenedTheShopHearsWhenThePlayerHasLeftIt) {
    constexpr auto SHOP = R"({"mtpa": 0, "bil": [], "pll": [], "usb": [], "gl": [
        {"gi": 301, "gt": 1, "sht": 3, "di": 1, "gn": "제니 10000", "plt": 1, "pt": 3, "p": 30, "rgi": 20100, "sat": 1}]})";
    sampleRules();
    // With a birthday set, the shop does not begin by asking for it.
    player().birthday = 1;
    player().freeGem = 100;
    int ends = 0;
    willAnswer(SHOP);
    openShop(parameter::master::ShopType::COIN, [&] { ++ends; });
    for (int purchase = 0; purchase < 2; ++purchase) {
        settle();
        ASSERT_TRUE(finish());
        press(find<CellShopGoods>());
        // Each reply must be queued before the button that sends its request. The right button
        // buys and gets "{}", then the center button closes the result and loads the goods again.
        willAnswer("{}");
        answer(Button::Right);
        ASSERT_TRUE(finish());
        willAnswer(SHOP);
        answer(Button::Center);
    }
    settle();
    ASSERT_TRUE(finish());
    // One request for the first list, then a purchase and a new list in each of two rounds: 1 + 2
    // * 2 = 5. The callback must still be waiting until back() closes the shop.
    EXPECT_EQ(sent.size(), 5u);
    EXPECT_EQ(ends, 0);
    back();
    EXPECT_FALSE(topPopup());
    EXPECT_EQ(ends, 1);
}

TEST_F(ContinueTest, ABattleGoesOnForGems) {
    start(30);
    EXPECT_EQ(after(), "0");
    // Second thoughts, twice.
    answer(Button::Right), answer(Button::Left), answer(Button::Left);
    // The offer is on top again with its amount unchanged, and nothing has been sent, as the
    // single request counted at the end belongs to the answers below.
    EXPECT_EQ(after(), "0");
    // Queued before the second Right sends the request; it carries a balance of 0 for both kinds
    // of gems.
    answers.push_back(VariantMap{{"um", VariantMap{{"fg", 0}, {"pg", 0}}}});
    answer(Button::Right), answer(Button::Right);
    EXPECT_TRUE(finish());
    stage.frames(3);
    EXPECT_EQ(outcome, "continues");
    EXPECT_EQ(player().freeGem + player().paidGem, 0);
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST_F(ContinueTest, WhoHasTooFewGemsIsLedToTheShop) {
    // Without a birthday the shop begins with the question for it, which he declines.
    const auto leaveShop = [this] {
        settle();
        topPopup()->onBackKeyEventRecieved();
    };
    start(29);
    EXPECT_EQ(after(), "-1");
    answer(Button::Right), answer(Button::Right);
    leaveShop();
    answer(Button::Right);
    // The gems arrive while the shop is open for the second time. The offer must be worked out
    // anew on return: 129 - 30 = 99 instead of the earlier -1.
    player().freeGem += 100;
    leaveShop();
    EXPECT_EQ(after(), "99");
    answer(Button::Left), answer(Button::Right);
    stage.frames(3);
    EXPECT_EQ(outcome, "gives up");
}

TEST_F(ContinueTest, ALessonGoesOnForNothing) {
    // Has to be set before start. In this section 7 gems stay 7 although the usual price is 30,
    // Left leads back to the offer instead of giving up, and a single Right goes on without a
    // request.
    scene::TutorialManager::getInstance()->_section = scene::TutorialManager::FIRST_QUEST;
    start(7);
    answer(Button::Left);
    EXPECT_EQ(after(), "7");
    answer(Button::Right);
    stage.frames(3);
    EXPECT_EQ(outcome, "continues");
    EXPECT_TRUE(sent.empty());
}

}  // namespace talvek::parts

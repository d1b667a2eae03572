/*
 * Drives the championship screens on a scripted stage: preparation, picker, defence editor, battle
 * log, ranking and box gacha. The tests script server answers with willAnswer, show a part, press
 * or tap it by the names in its layout, and then compare what can be read, which ids the decks
 * hold or how many requests were sent. Fighters live in the player's data and decks refer to them
 * by pointer, so the fixture fills the singletons before a test and destroys them afterwards. An
 * answer has to be queued before the step that asks for it. The samples show the same parts with
 * fixed data.
 */
#include <map>

#include "app/AppData.h"
#include "app/parameter/ChampionshipDeckStore.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/championship/ChampionshipBattleCharacterSelect.h"
#include "app/parts/championship/ChampionshipBattleLog.h"
#include "app/parts/championship/ChampionshipDefenseDeckEdit.h"
#include "app/parts/championship/ChampionshipGacha.h"
#include "app/parts/championship/ChampionshipPreparation.h"
#include "app/parts/championship/ChampionshipRanking.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "app/scene/Arguments.h"
#include "app/scene/championship/ChampionshipGachaDraw.h"
#include "engine/base/Text.h"
#include "engine/layout/LayoutReader.h"
#include "engine/scene/Engine.h"
#include "lib/UnixTime.h"
#include "tests/app/SampleRules.h"
#include "tests/app/ScreenTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

namespace user = parameter::user;
using championship::DeckIds;
using parameter::EventManager;
using user::BattleCharacter;

// EVENT must exist in the sample rules, as createStanding looks it up there. TICKET is the item
// that the draws consume.
constexpr int EVENT = 40, TICKET = 1110001;
// Beyond 32 bits.
constexpr int64_t LARGE_ID = 5000000000;

// The second argument is an index into the sample characters, not an id. Two fighters made with
// the same index share their master and so count as the same character, whatever their own ids
// are.
BattleCharacter fighter(int64_t id, size_t character) {
    BattleCharacter made;
    made.userBattleCharacterId = id;
    made.master = &sampleRules().getCharacters()[character];
    made.name = made.master->name;
    made.rank = 1;
    return made;
}

// --- Samples.

// Of four fighters and of two.
championship::Decks someDecks() {
    // Static because the decks hold bare pointers to these fighters and outlive the call. A second
    // call writes the same values into the same places, so decks handed out before still show the
    // same fighters.
    static std::array<BattleCharacter, 6> fighters;
    championship::Decks decks;
    // The assignment yields the array element, whose address goes into the deck. Integer division
    // splits the six: indices 0 to 3 give deck 0, indices 4 and 5 give deck 1, and the ids run
    // from 1 to 6.
    for (size_t i = 0; i < fighters.size(); ++i) decks[i / championship::DECK_SIZE].push_back(&(fighters[i] = fighter(i + 1, i)));
    return decks;
}

// Serves both the ranking cell and the whole ranking popup, which take the same event, user and
// rank setters. The 7 given to setUser matters to the ranking test, where the row with "ui" 7 is
// the player's.
template <class Standing>
Standing* createStanding() {
    auto* const part = Standing::create();
    part->event = sampleRules().findEventByEventId(EVENT);
    part->setUser("미나", 7, 12);
    part->setRank(3);
    part->setBattlePoint(640);
    part->setProduceCharacter(user::ProduceCharacter::create(100101).get());
    return part;
}

const Sample SAMPLES[] = {
    {"PartsChampionshipPreparation",
     [] {
         auto* const screen = ChampionshipPreparation::create();
         screen->setPlayerDeck(someDecks());
         screen->setEnemyDeck(someDecks());
         screen->setRecastTime(UnixTime::getInstance()->getSecondsAfter(125));
         return screen;
     }},
    {"PartsChampionshipBattleCharacterSelect",
     [] {
         auto* const picker = ChampionshipBattleCharacterSelect::create();
         picker->setBattleCharacterList({}, someDecks());
         return picker;
     }},
    {"PartsChampionshipDefenseDeckEdit",
     [] {
         auto* const editor = ChampionshipDefenseDeckEdit::create();
         editor->setDefenseDeck(someDecks());
         return editor;
     }},
    {"ChampionshipBattleLog", [] { return ChampionshipBattleLog::create(); }},
    {"PopupChampionshipLogDetail",
     [] {
         user::ChampionshipBattleLog log;
         log.rounds[0].battleResultType = 1;
         log.rounds[0].deck.push_back(std::make_unique<BattleCharacter>(fighter(1, 0)));
         auto* const popup = ChampionshipBattleLogDetail::create();
         popup->setBattleLog(&log, true);
         return popup;
     }},
    {"PartsChampionshipBoxGachaTop", [] { return sampleRules(), ChampionshipGacha::createWithEventId(EVENT); }},
    {"PartsChampionshipRankingCell", createStanding<ChampionshipRankingCell>},
    {"PopupChampionshipRanking", createStanding<ChampionshipRanking>},
};

// The player has the fighters 1 to 5 and one with a large id; 5 is of the same character as 1.
class ChampionshipScreensTest : public ScriptedScreenTest {
protected:
    ChampionshipScreensTest() {
        for (const BattleCharacter& each :
             {fighter(1, 0), fighter(2, 1), fighter(3, 2), fighter(4, 3), fighter(5, 0), fighter(LARGE_ID, 4)})
            player().battleCharacters.push_back(std::make_unique<BattleCharacter>(each));
        // Needed before a test runs, because info() dereferences this pointer without a check.
        EventManager::getInstance()->championshipInfo = std::make_unique<parameter::ChampionshipInfo>();
    }
    // The base tears down while the singletons still exist. Destroying them afterwards keeps
    // fighters, tickets and decks from leaking into the next test.
    void TearDown() override {
        ScriptedScreenTest::TearDown();
        EventManager::destroyInstance();
        user::Data::destroyInstance();
    }

    static parameter::ChampionshipInfo& info() { return *EventManager::getInstance()->championshipInfo; }
    // Turns the stored decks into plain ids by way of their shown form, so that they can be
    // compared with a DeckIds literal.
    static DeckIds idsOf(const parameter::ChampionshipInfo::Decks& decks) {
        return championship::getIds(championship::toShown(decks));
    }

    template <class Part>
    Part* show(Part* part) {
        stage.scene()->addChild(part);
        return part;
    }
    // The ids are resolved to fighters before the editor goes on stage, so they should belong to
    // the player's fighters: 1 to 5 or LARGE_ID.
    ChampionshipDefenseDeckEdit* showEditor(const DeckIds& ids) {
        auto* const editor = ChampionshipDefenseDeckEdit::create();
        editor->setDefenseDeck(championship::findDecks(ids));
        return show(editor);
    }
    // In the picker's list, which lies above its slots.
    void pick(int64_t id) {
        settle();
        const ThumbnailBattleCharacter* found = nullptr;
        // No break at the first match: the same fighter may also be shown in a slot, and the last
        // thumbnail found is the one to press. An id that is not shown leaves the pointer null.
        for (const auto* const each : findAll<ThumbnailBattleCharacter>())
            if (each->getThumnailCharacterInfo()->userBattleCharacterId == id) found = each;
        press(found);
    }
    // A failed ASSERT leaves this helper alone and not the test that called it, so the checks
    // after the call still run.
    void awaitAnswers() {
        ASSERT_TRUE(finish());
        settle();
    }
};

// Adds the draw scene to the championship fixture. The tests of the panel leave showDraw aside and
// create the panel themselves.
class BoxGachaTest : public ChampionshipScreensTest {
protected:
    // Shows the draw scene as if the panel had opened it. Call willAnswer first, since finish()
    // awaits the scene's request. The 300 tickets are added on top of what the player has, and 200
    // boxes remain, so a draw of 100 leaves 200 tickets and 100 boxes if the player started with
    // none.
    void showDraw(int count) {
        player().addItem(TICKET, 300);
        _draw = scene::createArgument<scene::ChampionshipGachaDraw::Argument>();
        _draw->drawCount = count;
        _draw->remainingCount = 200;
        _draw->levelRecord = &sampleRules().getPvpEventBoxGachas()[0];
        _draw->bestReward = &sampleRules().getPvpEventBoxGachaRewards()[0];
        auto* const scene = make<scene::ChampionshipGachaDraw>();
        scene->setArgument(_draw);
        stage.show(scene);
        ASSERT_TRUE(finish());
        // Gives the opening of the boxes time to run as far as it can without a press.
        stage.frames(200);
    }

    // Kept by the fixture as well as handed to the scene, so that a test can read the remaining
    // count after the draw.
    RefPtr<scene::ChampionshipGachaDraw::Argument> _draw;
};

}  // namespace

// --- Decks.

TEST_F(ChampionshipScreensTest, ThePreparationWaitsForItsEntranceAndSavesASwapWithWholeIds) {
    auto* const screen = show(ChampionshipPreparation::create());
    int returns = 0;
    screen->onReturn = [&returns] { ++returns; };
    screen->setPlayerDeck(championship::findDecks({{{1, LARGE_ID}, {}}}));
    // 6030 seconds are 100 minutes and 30 seconds. The minutes are expected to run past 60 instead
    // of turning into hours, and the spare 30 seconds keep "100:" true while the test runs.
    screen->setRecastTime(UnixTime::getInstance()->getSecondsAfter(6030));
    stage.frames(25);
    // At 25 frames the entrance still blocks input, so a tap inside the first deck must not open
    // the picker. Six frames later the swap button has to work.
    stage.tap(screen->layout()->getVariable("_round1Deck")->worldBox().origin + Vec2(96, 63));
    EXPECT_FALSE(find<ChampionshipBattleCharacterSelect>());
    stage.frames(6);

    press("_swapButton");
    EXPECT_TRUE(reads("100:"));
    // A colon parts the decks and a comma the ids. After the swap the first deck is empty, so
    // nothing stands before the colon. An id cut to 32 bits would read 705032704 instead of
    // 5000000000.
    EXPECT_EQ(AppData::getUserKVS()->getStringForKey("KEY_CHAMPIONSHIP_DECK_LIST", ""), ":1,5000000000");
    // Emptied so that the decks checked below can come from the stored text alone and not from
    // memory.
    info().attackDecks = {};
    parameter::restoreChampionshipAttackDecks();
    EXPECT_EQ(idsOf(info().attackDecks), (DeckIds{{{}, {1, LARGE_ID}}}));
    back();
    EXPECT_EQ(returns, 1);
}

// Fighter 5 is refused while 1, the same character, is in a deck. Picking 1 again takes it out,
// and 5 then lands in the second deck, which the press on "t1_2" had chosen. Back on the first
// deck, the slots go from 3, 1, 2 to 3, empty, 2; LARGE_ID fills the gap and a press on slot 1
// removes 3, which leaves LARGE_ID and 2.
TEST_F(ChampionshipScreensTest, ThePickerFillsTheChosenDeckWithEachCharacterOnceAndTheOldOnesStillDefend) {
    const DeckIds before{{{3, 1, 2}, {}}};
    EventManager::getInstance()->setChampionshipDefenseDeck(before);
    const auto* const editor = showEditor(before);
    press("t1_2");
    const auto* const picker = find<ChampionshipBattleCharacterSelect>();
    ASSERT_TRUE(picker);
    EXPECT_EQ(picker->getTargetBattleCharacter(0)->userBattleCharacterId, 3);
    pick(5);
    EXPECT_EQ(championship::getIds(picker->getDecks()), (DeckIds{{{3, 1, 2}, {}}}));
    pick(1);
    pick(5);
    press("_deck1Node");
    pick(LARGE_ID);
    press("_deck1Slot1");
    press("_decideButton");
    EXPECT_EQ(editor->getDeckIds(), (DeckIds{{{LARGE_ID, 2}, {5}}}));
    // Deciding in the picker changes the editor alone. The decks that defend stay as they were,
    // since the editor's own button has not been pressed.
    EXPECT_EQ(idsOf(info().defenseDecks), before);
}

TEST_F(ChampionshipScreensTest, TheDefenceIsJudgedByItsSmallerDeck) {
    // With decks of 4 and 0 the notice asks for at least one fighter. With 4 and 1 it says that a
    // deck lacks its four. The full first deck must not hide either case.
    const std::pair<DeckIds, const char*> cases[] = {{{{{1, 2, 3, 4}, {}}}, "최소 1체"}, {{{{1, 2, 3, 4}, {5}}}, "4체 편성되지"}};
    for (const auto& [ids, words] : cases) {
        // A new scene for each case, so that the press below cannot reach the editor of the case
        // before.
        stage.show(Scene::create());
        showEditor(ids);
        press("_decideButton");
        EXPECT_TRUE(reads(words)) << words;
    }
}

TEST_F(ChampionshipScreensTest, AFighterWhoIsDismissedMeanwhileLeavesEditorAndPicker) {
    auto* const editor = showEditor({{{1, 2}, {3}}});
    press("t0_0");
    // Covers the editor and the picker with another scene, as when the player dismisses a fighter
    // elsewhere. Both have to notice the loss once they are back on top.
    Engine::getInstance()->push(Scene::create());
    settle();
    // The order matters: the decks are told while the fighter still exists, and the erase then
    // frees it. The front one is fighter 1, the first that the constructor added.
    EventManager::getInstance()->removeFromDecks(player().battleCharacters.front().get());
    player().battleCharacters.erase(player().battleCharacters.begin());
    Engine::getInstance()->pop();
    settle();

    EXPECT_EQ(championship::getIds(find<ChampionshipBattleCharacterSelect>()->getDecks()), (DeckIds{{{2}, {3}}}));
    back();
    EXPECT_EQ(editor->getDeckIds(), (DeckIds{{{2}, {3}}}));
}

// --- Lists.

TEST_F(ChampionshipScreensTest, ALogSkipsWhatIsBrokenAndAsksForItsRoundsOnce) {
    // The first record carries nothing but "ui" and "un" and has to be skipped. The second is
    // complete and is expected behind the right tab, not on the one that opens first.
    willAnswer(R"({"dll": [{"ui": 9, "un": "반쪽"},
        {"ui": 7, "un": "미나", "ul": 3, "per": 1, "pep": 50, "brt": 9, "bd": 0, "lpc": {"ci": 1}, "ii": 11}]})");
    ChampionshipBattleLog::create()->open();
    settle();
    awaitAnswers();
    EXPECT_FALSE(find<ChampionshipBattleLogCell>());
    press("rightBtn");
    ASSERT_EQ(findAll<ChampionshipBattleLogCell>().size(), 1u);

    // Queued once, although the detail is opened twice below. The second opening must manage with
    // the rounds already fetched.
    willAnswer(
        R"({"perr": [{"rt": 3, "brt": 1, "d": {}}, {"rt": 2, "brt": 1, "d": {"bc1": {"ci": 1}, "bc3": {"ci": 100101}}}]})");
    for (int opening = 0; opening < 2; ++opening) {
        press(find<ChampionshipBattleLogCell>());
        awaitAnswers();
        EXPECT_TRUE(reads("공격배틀 캐릭터 덱"));
        // Round two names a "bc1" and a "bc3", yet its first slot has to be filled.
        EXPECT_TRUE(static_cast<ThumbnailBattleCharacter*>(find("_r2c1"))->getThumnailCharacterInfo());
        // Neither entry has "rt" 1, so the first round must show no result.
        EXPECT_FALSE(find("_round1Result"));
        back();
    }
    // One request for the list and one for the rounds.
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(ChampionshipScreensTest, TheRankingOpensAtThePlayersRowAndKeepsQuietAboutItsFirstFailure) {
    auto* const ranking = createStanding<ChampionshipRanking>();
    // A copy, so that the end can be moved into the future without touching the shared sample
    // rules. The ranking keeps a pointer to it.
    parameter::master::Event running = *ranking->event;
    running.eventEndDatetime = UnixTime::getInstance()->getSecondsAfter(1000);
    ranking->event = &running;
    std::string rows;
    // Twelve rows with ranks 101 to 112 and "ui" 1 to 12. The player's "ui" is 7, which makes rank
    // 107 the player's row.
    for (int place = 1; place <= 12; ++place)
        rows += format(R"(%s{"un": "n", "bp": 5, "pRank": %d, "ui": %d, "ul": 1, "lpc": {"ci": 100101, "rt": 3}})",
                       place > 1 ? "," : "", 100 + place, place);
    // The first answer is an error and the second a proper list. The ranking has to recover
    // without a notice to the player.
    willAnswer(R"({"httpStatus": 500})");
    willAnswer(format(R"({"rtua": 600, "prl": [%s]})", rows.c_str()).c_str());
    show(ranking);
    awaitAnswers();
    EXPECT_TRUE(notices.empty());
    EXPECT_TRUE(reads("107위") && find("_currentRankIcon"));
    // Ranks 101 and 109 are in the answer too but lie outside the part of the list that is in view
    // around 107.
    EXPECT_FALSE(reads("101위") || reads("109위"));

    willAnswer(format(R"({"prl": [%s]})", rows.c_str()).c_str());
    for (const char* const tab : {"_topBtn", "_nearBtn", "_topBtn"}) {
        press(tab);
        awaitAnswers();
    }
    EXPECT_TRUE(reads("101위"));
    // Three tabs were pressed, yet the total stays at two: a list that has been loaded is shown
    // again without asking.
    EXPECT_EQ(sent.size(), 2u);
    // The event copy dies with this function, so the ranking that points to it has to go first.
    ranking->removeFromParent();
}

// --- Boxes.

TEST_F(BoxGachaTest, ThePanelOffersWhatTicketsAndBoxAllow) {
    // What the player has and what the box still holds, followed by the buttons expected for it.
    // With 500 tickets and 99 boxes the hundred is refused for want of boxes; with 100 of both it
    // is allowed.
    struct Case {
        int tickets, remaining;
        bool hasOne, hasBatches, hasHundred;
    };
    // Makes sure that an entry for the ticket exists, since the loop overwrites its count through
    // findItem.
    player().addItem(TICKET, 1);
    for (const Case& each : {Case{0, 50, false, false, false}, Case{1, 50, true, false, false}, Case{500, 99, true, true, false},
                             Case{100, 100, true, true, true}}) {
        player().findItem(TICKET)->count = each.tickets;
        willAnswer(format(R"({"boxGachaLevel": 1, "remainingCount": %d})", each.remaining).c_str());
        auto* const panel = show(ChampionshipGacha::createWithEventId(EVENT));
        awaitAnswers();
        EXPECT_EQ(find("btnDraw1") != nullptr, each.hasOne) << each.tickets;
        EXPECT_EQ(find("btnDraw10") != nullptr, each.hasBatches) << each.tickets;
        // The hundred button may be there but disabled, so it counts as offered when it is both
        // present and enabled.
        EXPECT_EQ(find("btnDraw100") && static_cast<Control*>(find("btnDraw100"))->isEnabled(), each.hasHundred) << each.tickets;
        // Otherwise the next round's find could meet the buttons of this panel.
        panel->removeFromParent();
    }
}

TEST_F(BoxGachaTest, ALevelThatTheTablesLackClosesThePanel) {
    // The answer names no level, so no row of the tables fits it.
    willAnswer(R"({"remainingCount": 5})");
    bool isClosed = false;
    // The callback is set after the panel is on stage but before awaitAnswers handles the answer,
    // which is what closes the panel.
    show(ChampionshipGacha::createWithEventId(EVENT))->onClose = [&isClosed] { isClosed = true; };
    awaitAnswers();
    EXPECT_TRUE(isClosed);
    EXPECT_FALSE(find<ChampionshipGacha>());
}

TEST_F(BoxGachaTest, ADrawEndsWhateverNumberOfRewardsComes) {
    // Two boxes are drawn in both cases. An empty answer shows no reward, and four rewards show
    // two. Either way the return button must appear, or the player could not leave the scene.
    const std::pair<const char*, size_t> cases[] = {
        {"{}", 0}, {R"({"rl": [{"gt": 1, "gi": 5}, {"gt": 7, "c": 1}, {"gt": 7, "c": 2}, {"gt": 7, "c": 3}]})", 2}};
    for (const auto& [answer, shown] : cases) {
        willAnswer(answer);
        showDraw(2);
        EXPECT_EQ(findAll<ThumbnailReward>().size(), shown) << answer;
        EXPECT_TRUE(find<ButtonReturn>()) << answer;
    }
}

TEST_F(BoxGachaTest, TheBoxesAfterTheBestRewardWaitForItsCutInAndTheNextBatchRemovesTheWayBack) {
    // The best reward is the second of three. Its "x3" is shown at once, while the "x2" behind it
    // must wait until the cut-in is confirmed.
    willAnswer(R"({"rl": [{"gt": 7, "c": 1}, {"gt": 1, "gi": 1070001, "c": 3}, {"gt": 7, "c": 2}]})");
    showDraw(3);
    EXPECT_TRUE(reads("뽑기 티켓 x3"));
    EXPECT_FALSE(reads("x2"));
    press("btnConfirm");
    stage.frames(30);
    EXPECT_TRUE(reads("x2"));

    trigger(find("btnDraw10"));
    // Checked before the answer is awaited: the way back must vanish as soon as the next batch
    // starts, not when its rewards come.
    EXPECT_FALSE(find<ButtonReturn>());
    awaitAnswers();
    EXPECT_EQ(sent.back().at("drawCount").asInt(), 10);
}

TEST_F(BoxGachaTest, AHundredDrawsAreMergedAndBookedAndReadEachLayoutOnce) {
    std::map<std::string, int> diskReads;
    // Passes on what the file cache holds and counts the paths that it lacks, as those have to be
    // read from disk. A layout counted twice was not kept after its first reading.
    LayoutReader::setDataProvider([&diskReads](const std::string& path) {
        const auto kept = appData().getFileDataCache(path, false);
        if (!kept) ++diskReads[path];
        return kept;
    });
    std::string rewards = R"({"gt": 1, "gi": 1070001, "c": 3})";
    // The counts run through 1 to 7. Over 99 rewards, i % 7 is 0 fifteen times and each other
    // remainder comes fourteen times, so merging gives one "x15", several "x14" and, with the
    // single item before them, eight thumbnails.
    for (int i = 0; i < 99; ++i) rewards += format(R"(, {"gt": 7, "c": %d})", 1 + i % 7);
    willAnswer(format(R"({"rl": [%s]})", rewards.c_str()).c_str());
    // Taken before the draw because the manager is a singleton; the check below looks at the
    // growth and not at a fixed total.
    const int gifts = user::GiftManager::getInstance()->giftCount;
    showDraw(100);
    EXPECT_FALSE(find<ButtonReturn>());
    press("btnConfirm");
    stage.frames(30);
    // The provider refers to the local map and must not outlive it.
    LayoutReader::setDataProvider(nullptr);

    EXPECT_EQ(findAll<ThumbnailReward>().size(), 8u);
    EXPECT_TRUE(reads("x15") && reads("x14"));
    EXPECT_EQ(player().getItemCount(TICKET), 200);
    EXPECT_EQ(_draw->remainingCount, 100);
    EXPECT_EQ(user::GiftManager::getInstance()->giftCount, gifts + 100);
    // With an empty map the loop below would pass without having checked anything.
    ASSERT_FALSE(diskReads.empty());
    for (const auto& [path, count] : diskReads) EXPECT_EQ(count, 1) << path;
}

}  // namespace talvek::parts

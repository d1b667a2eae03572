/*
 * Builds sample layouts of thumbnails and tests how thumbnails react to fingers, data and time.
 * Small builders such as fighter, raised and runeOf make player records from the sample rules,
 * others put them into thumbnails, and row lines up the results for the Sample objects, which pair
 * a name with a function returning a node. The tests share one fixture: show puts a thumbnail in
 * the middle of the stage, touch presses at that same point, and text and isShown read the outcome
 * from named members. Booster tests set the UnixTime singleton by hand instead of waiting.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/parts/thumbnail/ThumbnailBoostCounter.h"
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacterEvaluation.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "app/parts/thumbnail/ThumbnailTrick.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Events.h"
#include "lib/UnixTime.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"
#include "tests/app/parts/quest/ToldItem.h"
#include "tests/engine/GlStage.h"

namespace talvek::parts {

namespace {

using parameter::user::BattleCharacter;
using parameter::user::BattleCharacterSortOrder;
using parameter::user::EventCharacterSortOrder;
using parameter::user::ProduceCharacter;

constexpr int SERIN = 100101, LUCAN = 100201, HARAN = 100701, ELONA = 103802, MASTER = 201001, WOLF = 300501;

// Thumbnails side by side.
SceneNode* row(const std::vector<SceneNode*>& thumbnails) {
    SceneNode* const node = SceneNode::create();
    float x = 0, height = 0;
    for (SceneNode* const thumbnail : thumbnails) {
        // Adding the anchor makes x the left edge of the thumbnail whatever its anchor is, so
        // thumbnails with different anchors still line up at the bottom left.
        thumbnail->setPosition(Vec2(x, 0) + thumbnail->getAnchorInPoints());
        node->addChild(thumbnail);
        x += thumbnail->getContentSize().width + 6;
        height = std::max(height, thumbnail->getContentSize().height);
    }
    // The loop leaves a gap of 6 after the last thumbnail, which is taken off again: two
    // thumbnails 100 wide start at 0 and 106, x ends at 212 and the row is 206 wide. An empty list
    // would give a width of -6, so pass at least one.
    node->setContentSize({x - 6, height});
    return node;
}

// Returns the record by value, so callers own it and may change it. The points follow from the
// level: level 90 gives 40 * 90 = 3600, the number AFighterIsKeptAsACopy looks for in the label.
BattleCharacter fighter(int characterId, int level) {
    BattleCharacter record(sampleRules().findCharacterById(characterId), level);
    record.experiencePoint = 40 * level;
    return record;
}

ThumbnailBattleCharacter* thumbnailOf(int characterId, int level) {
    // The record ends with this function while the thumbnail lives on. That works because the
    // thumbnail keeps its own copy, which AFighterIsKeptAsACopy checks.
    const BattleCharacter record = fighter(characterId, level);
    auto* const thumbnail = ThumbnailBattleCharacter::create();
    thumbnail->setBattleCharacter(&record);
    return thumbnail;
}

// Unlike a fighter, a raised character is pointed to by its card, so the record has to outlive it.
// The static list owns the records until the program ends, and because it holds them by
// unique_ptr, the returned pointers stay valid when the list grows. Each call adds a new record,
// even for the same character.
ProduceCharacter* raised(int characterId, int rarity, int level) {
    static std::vector<std::unique_ptr<ProduceCharacter>> all;
    // Called only for its effect: the rules have to be there before a character is created from a
    // bare id.
    sampleRules();
    all.push_back(ProduceCharacter::create(characterId));
    all.back()->rarityType = rarity;
    all.back()->level = level;
    all.back()->awakenCount = 2;
    return all.back().get();
}

ThumbnailEventCharacter* cardOf(int characterId, int rarity, EventCharacterSortOrder order) {
    auto* const card = ThumbnailEventCharacter::create();
    // The level is derived from the rarity, so a card of rarity 3 shows level 30 and one of rarity
    // 6 shows level 60.
    card->setUserCharacter(raised(characterId, rarity, 10 * rarity));
    card->setVisibilityBySortOrder(order);
    return card;
}

ThumbnailItem* itemOf(int itemId, int rarity, int count) {
    auto* const item = ThumbnailItem::createThumbnailItem();
    item->setThumbnailItem(sampleRules().findItemById(itemId), count);
    // The rarity comes from the caller and not from the item's row, and is set after the item so
    // that filling the thumbnail cannot replace it.
    item->setItemRarity(rarity);
    return item;
}

// Keeps its runes in a static list for the same reason as raised: setUserRune is given a bare
// pointer, which stays valid for as long as the program runs.
const parameter::user::Rune* runeOf(int runeId, int position, int plusCount) {
    static std::vector<std::unique_ptr<parameter::user::Rune>> all;
    all.push_back(std::make_unique<parameter::user::Rune>());
    all.back()->master = sampleRules().findRuneById(runeId);
    all.back()->positionNo = parameter::user::Rune::Position(position);
    all.back()->plusCount = plusCount;
    return all.back().get();
}

ThumbnailRune* thumbnailOf(const parameter::user::Rune* rune) {
    auto* const thumbnail = ThumbnailRune::createFromCCB();
    thumbnail->setUserRune(rune);
    return thumbnail;
}

// Four states of one kind of thumbnail, each switched on after the character is set: experience
// with the leader's badge, selection, a mask with slot number 3, and skills.
const Sample fighters("ThumbnailBattleCharacter", [] {
    auto* const points = thumbnailOf(SERIN, 30);
    points->setVisibleExpNode(true);
    points->setVisibleLeaderBadge(true);
    auto* const chosen = thumbnailOf(LUCAN, 60);
    chosen->setVisibleSelect(true, false);
    auto* const numbered = thumbnailOf(HARAN, 90);
    numbered->setVisibleMaskWithSlotNo(true, 3, 0);
    auto* const skills = thumbnailOf(ELONA, 90);
    skills->setVisibleSkill(true);
    return row({points, chosen, numbered, skills});
});
const Sample largeFighters("ThumbnailBattleCharacterLarge", [] {
    std::vector<SceneNode*> thumbnails;
    for (const int character : {ELONA, WOLF}) {
        const BattleCharacter record = fighter(character, 80);
        auto* const thumbnail = ThumbnailBattleCharacter::createLarge();
        thumbnail->setBattleCharacter(&record);
        // Only the second of the two shows its status, so both forms stand next to each other.
        thumbnail->setVisibleStatus(character == WOLF);
        thumbnails.push_back(thumbnail);
    }
    // This one gets no character at all and shows how a large thumbnail looks right after
    // creation.
    thumbnails.push_back(ThumbnailBattleCharacter::createLarge());
    return row(thumbnails);
});
const Sample cards("ThumbnailEventCharacter", [] {
    auto* const leader = cardOf(ELONA, 6, EventCharacterSortOrder::Name);
    leader->setLeaderVisible(true);
    // The last card is left without a character. The others differ in rarity and sort order, since
    // the order decides which details a card shows.
    return row({cardOf(SERIN, 3, EventCharacterSortOrder::Level), cardOf(HARAN, 5, EventCharacterSortOrder::Attribute), leader,
                ThumbnailEventCharacter::create()});
});
const Sample items("ThumbnailItem", [] {
    // A count of zero is the edge case in this row; the other counts are 1500, 3 and 12.
    auto* const none = itemOf(1070001, 3, 0);
    none->subBattleCharacter();
    return row({itemOf(1040001, 5, 1500), itemOf(1010011, 2, 3), itemOf(1170101, 3, 12), none});
});
const Sample runes("ThumbnailRune", [] {
    auto* const empty = ThumbnailRune::createFromCCB();
    // An empty place still has a position: reset is given 3, after the runes in positions 1 and 2.
    empty->reset(3);
    auto* const chosen = thumbnailOf(runeOf(304, 2, 12));
    chosen->setVisibleSelect(true);
    return row({thumbnailOf(runeOf(101, 1, 0)), chosen, empty});
});

const Sample smallFighters("ThumbnailBattleCharacterSmallDeck", [] {
    std::vector<SceneNode*> thumbnails;
    for (const int character : {SERIN, LUCAN, HARAN}) {
        const BattleCharacter record = fighter(character, 40);
        auto* const thumbnail = ThumbnailBattleCharacterSmallDeck::createFromCCB();
        thumbnail->setCharacter(&record);
        // Goes through three combinations of the two flags: SERIN gets false and false, LUCAN true
        // and false, HARAN true and true.
        thumbnail->setSelected(character != SERIN, character == HARAN);
        thumbnails.push_back(thumbnail);
    }
    return row(thumbnails);
});
const Sample talkers("ThumbnailBattleCharacterSmallTalk", [] {
    BattleCharacter record = fighter(ELONA, 90);
    record.userBattleCharacterId = 1;
    auto* const chosen = ThumbnailBattleCharacterSmallTalk::create();
    chosen->setCharacter(&record);
    chosen->setSelected(true);
    auto* const nobody = ThumbnailBattleCharacterSmallTalk::create();
    // Null is a valid argument here and stands for a place without a character.
    nobody->setCharacter(nullptr);
    return row({chosen, nobody});
});
const Sample plainCards("ThumbnailProduceCharacterDecoration", [] {
    std::vector<SceneNode*> thumbnails;
    for (const auto order : {EventCharacterSortOrder::Level, EventCharacterSortOrder::Type, EventCharacterSortOrder::Attribute}) {
        auto* const card = ThumbnailProduceCharacterDecoration::createFromCCB();
        // The same character, rarity and level each time, so that the cards can differ only by
        // their sort order.
        card->setCharacter(raised(MASTER, 4, 30));
        card->setVisibilityBySortOrder(order);
        thumbnails.push_back(card);
    }
    return row(thumbnails);
});
ThumbnailReward* rewardOf(parameter::master::GiftType type, int id, int count) {
    // setParameter gets only a type and an id, so the rules in which the id is looked up have to
    // be loaded first.
    sampleRules();
    auto* const reward = ThumbnailReward::create();
    reward->setParameter(type, id, count);
    return reward;
}
const Sample rewards("ThumbnailReward", [] {
    using parameter::master::GiftType;
    // Coins have no id of their own and pass 0. The rune has a count of 0, the one reward here
    // without an amount.
    return row({rewardOf(GiftType::ITEM, 1170201, 5), rewardOf(GiftType::COIN, 0, 1200000),
                rewardOf(GiftType::FREE_GEM, 1040001, 50), rewardOf(GiftType::CHARACTER, ELONA, 1),
                rewardOf(GiftType::RUNE, 301, 0)});
});
const Sample awakenings("ThumbnailCharacterAwakening", [] {
    std::vector<SceneNode*> thumbnails;
    for (const int item : {1170101, 1170001}) {
        auto* const thumbnail = ThumbnailCharacterAwakening::create();
        thumbnail->setParameter(sampleRules().findCharacterAwaken(item));
        thumbnails.push_back(thumbnail);
    }
    return row(thumbnails);
});
const Sample avatar("ThumbnailUserAvatar", [] {
    sampleRules();
    // The avatar has its layout and class from the ccbi file, so it comes back as a plain node and
    // has to be cast before its own methods can be used.
    auto* const thumbnail =
        dynamic_cast<ThumbnailUserAvatar*>(BuilderNode::createFromFile("ccbi/parts/thumbnail/ThumbnailUserAvatar.ccbi"));
    thumbnail->setBattleCharacterId(LUCAN);
    return thumbnail;
});
const Sample boosters("ThumbnailBoostCounter", [] {
    using parameter::master::BoosterType;
    sampleRules();
    auto* const event = ThumbnailBoostCounter::create(ThumbnailBoostCounter::BOOSTER_EVENT);
    event->set({BoosterType::COIN, BoosterType::STRENGTH_BALL}, 5000);
    parameter::user::Booster booster;
    booster.boosterType = BoosterType::COIN;
    // The end is set relative to the current time, so the counter has ten minutes left whenever
    // the sample is built.
    booster.endDatetime = UnixTime::getInstance()->getUnixTime() + 600;
    auto* const counting = ThumbnailBoostCounter::create(ThumbnailBoostCounter::BOOSTER);
    counting->set(&booster);
    auto* const paused = ThumbnailBoostCounter::create(ThumbnailBoostCounter::BOOSTER);
    paused->set(&booster);
    // Has the same booster as the counter next to it, so the two differ only by the pause.
    paused->requestPause();
    return row({event, counting, paused});
});

// Loads the sample rules before each test, after the stage of the base class is ready. Tests that
// need other tables replace them with buildRules.
struct ThumbnailsTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        sampleRules();
    }
    // The label must exist under this name and be a Label, as the result of the lookup is used
    // without a check.
    static std::string text(const BuilderNode* node, const char* label) {
        return node->getVariableAs<Label*>(label)->getString();
    }
    static bool isShown(const BuilderNode* node, const char* member) { return node->getVariable(member)->isVisible(); }
    // What the finger does from the middle of the screen on: how long it rests there, and how far it goes then.
    void touch(float seconds, float distance) {
        const Vec2 start = Vec2(stage.scene()->getContentSize()) / 2, end = start + Vec2(distance, 0);
        stage.press(start);
        // Time passes in steps of 0.05 seconds, 20 to the second: 1.3 seconds become 26 frames and
        // 0.2 become 4. Adding 0.5 rounds to the nearest count, as the cast alone would lose a
        // frame when the product falls just below a whole number. Zero seconds run no frame at
        // all.
        stage.frames(int(seconds * 20 + 0.5f), 0.05f);
        // Without a distance no movement is sent, and the finger is lifted exactly where it came
        // down.
        if (distance) stage.drag(end);
        stage.lift(end);
    }
    template <class Thumbnail>
    Thumbnail* show(Thumbnail* thumbnail, SceneNode* parent = nullptr) {
        // The middle of the scene is also where touch presses. Thumbnails shown one after another
        // lie on top of each other there, so remove the old one if only the new one should be
        // touched.
        thumbnail->setPosition(Vec2(stage.scene()->getContentSize()) / 2);
        (parent ? parent : stage.scene())->addChild(thumbnail);
        return thumbnail;
    }
};

}  // namespace

// Checks the order of the calls for four gestures. A long press replaces the tap, a swipe of 14
// cancels it, and a slip of 6 is still small enough to count as one.
TEST_F(ThumbnailsTest, TellsWhatTheFingerDoes) {
    const struct {
        const char* name;
        float seconds, distance;
        const char* expected;
    } cases[] = {
        {"tap", 0.2f, 0, "press release tap "},
        {"hold", 1.3f, 0, "press long release "},
        {"swipe", 0.2f, 14, "press release "},
        {"slip", 0.2f, 6, "press release tap "},
    };
    // Indexed by the value of the tap case, so the order has to match the enum, with the long
    // press last.
    constexpr const char* NAMES[] = {"press ", "release ", "tap ", "long "};
    std::string told;
    SceneNode* const screen = SceneNode::create();
    stage.scene()->addChild(screen);
    auto* const rune = show(ThumbnailRune::createFromCCB(), screen);
    rune->_tapEventCallback = [&](ThumbnailRune*, auto tapCase) { told += NAMES[tapCase]; };
    for (const auto& c : cases) {
        told.clear();
        touch(c.seconds, c.distance);
        EXPECT_EQ(told, c.expected) << c.name;
        // Whatever a press does to the size has to be undone once the finger is lifted, also when
        // no tap follows.
        EXPECT_EQ(rune->getScale(), 1) << c.name;
    }
    told.clear();
    // Hiding the parent, not the rune itself, shows that visibility is judged along the whole
    // chain of parents.
    screen->setVisible(false);
    touch(0, 0);
    screen->setVisible(true);
    SceneNode* const window = SceneNode::create();
    // The window is small and is not moved to the middle, so the finger comes down outside it and
    // the rune must not react, although it is visible again.
    window->setContentSize({10, 10});
    stage.scene()->addChild(window);
    rune->_touchClipNode = window;
    touch(0, 0);
    // Nothing cleared the string between the last two touches, so this one check covers both.
    EXPECT_EQ(told, "");
}

// The callback drops the last owner of the thumbnail while the thumbnail is still handling the
// touch. Each of the three moments is tried, and the rest of the gesture then has to cope with a
// rune that has left the scene.
TEST_F(ThumbnailsTest, MayBeRemovedByWhatItTells) {
    for (const auto removing : {ThumbnailBase::TapCase::PRESS, ThumbnailBase::TapCase::RELEASE, ThumbnailBase::TapCase::TAP}) {
        // A weak pointer, since a strong one would keep the rune alive and hide whether removal
        // really ends it.
        const WeakPtr<ThumbnailRune> rune(show(ThumbnailRune::createFromCCB()));
        rune->_tapEventCallback = [=](ThumbnailRune* thumbnail, auto tapCase) {
            if (tapCase == removing) thumbnail->removeFromParent();
        };
        touch(0.1f, 0);
        // One more frame lets go of what is held only until the end of a frame.
        stage.frame();
        EXPECT_FALSE(rune);
    }
}

TEST_F(ThumbnailsTest, AFighterIsKeptAsACopy) {
    BattleCharacter record = fighter(SERIN, 90);
    record.rank = -1;
    auto* const thumbnail = show(ThumbnailBattleCharacter::create());
    const Size size = thumbnail->getContentSize();
    EXPECT_EQ(thumbnail->getThumnailCharacterInfo(), nullptr);
    thumbnail->setBattleCharacter(&record);
    // Changes the original after it was handed over; the thumbnail must still know the old name.
    record.name = "";
    EXPECT_EQ(thumbnail->getThumnailCharacterInfo()->name, "새벽의 세린");
    EXPECT_TRUE(isShown(thumbnail, "_rank"));
    thumbnail->setVisibilityBySortOrder(BattleCharacterSortOrder::Point);
    // Level 90 gives 3600 points, written with a separator for thousands.
    EXPECT_EQ(text(thumbnail, "_experience"), "총 획득P: 3,600");
    thumbnail->setVisibilityBySortOrder(BattleCharacterSortOrder::Type);
    EXPECT_NE(text(thumbnail, "_experience").find("타입"), std::string::npos);
    // The experience line makes the thumbnail taller, and hiding it must restore exactly the size
    // measured before a character was set.
    thumbnail->setVisibleExpNode(true);
    EXPECT_GT(thumbnail->getContentSize().height, size.height);
    thumbnail->setVisibleExpNode(false);
    EXPECT_EQ(thumbnail->getContentSize(), size);

    // Null and reset differ: null hides the picture but keeps the copied character, while reset
    // forgets the character and shows the blank place.
    thumbnail->setBattleCharacter(nullptr);
    EXPECT_FALSE(isShown(thumbnail, "_thumbnailNode"));
    EXPECT_TRUE(thumbnail->getThumnailCharacterInfo());
    thumbnail->reset();
    EXPECT_FALSE(thumbnail->getThumnailCharacterInfo());
    EXPECT_TRUE(isShown(thumbnail, "_blank"));
}

TEST_F(ThumbnailsTest, AFighterShowsItsFirstFourSkillsWithoutTheLeaders) {
    using parameter::master::Skill;
    // Created at its full size, because the record keeps pointers to the elements, which growing
    // the vector would invalidate.
    std::vector<Skill> skills(6);
    BattleCharacter record = fighter(SERIN, 90);
    record.skills.clear();
    for (Skill& skill : skills) {
        // The name is the index, read before the skill is added: "0" is the leader's skill and "1"
        // to "5" are the others. The strip must then show 1 to 4, without 0 for its type and
        // without 5 for lack of room.
        skill.name = std::to_string(record.skills.size());
        skill.skillType = record.skills.empty() ? Skill::TYPE_LEADER : Skill::TYPE_LEADER + 1;
        record.skills.push_back({&skill, 1, 0});
    }
    auto* const thumbnail = show(ThumbnailBattleCharacter::create());
    thumbnail->setBattleCharacter(&record);
    thumbnail->setVisibleSkill(true);
    const auto* const strip = dynamic_cast<BuilderNode*>(thumbnail->getVariable("_skillNode")->getChildren()[0]);
    for (int i = 1; i <= 4; ++i)
        EXPECT_EQ(text(strip->getVariableAs<BuilderNode*>(format("_skill%d", i).c_str()), "_labelName"), std::to_string(i));
}

TEST_F(ThumbnailsTest, ACardFollowsItsCharacter) {
    ProduceCharacter* const character = raised(SERIN, 3, 20);
    auto* const card = show(ThumbnailEventCharacter::create());
    card->setUserCharacter(character);
    EXPECT_EQ(text(card, "_level"), "Lv.20");
    // The card holds a pointer to the record and not a copy, so after the event it reads the new
    // level from the same place.
    character->level = 21;
    stage.dispatcher->dispatch(event::CHARACTERS_CHANGED);
    EXPECT_EQ(text(card, "_level"), "Lv.21");

    // An empty place has nothing of the character who left it.
    card->setRarity(5);
    const auto glow = [card] { return card->getVariable("_nodeRarityEffect")->getChildren()[0]->isVisible(); };
    EXPECT_TRUE(glow());
    card->resetCharacterData();
    EXPECT_FALSE(glow());
    const auto textureOf = [](const BuilderNode* node) { return node->getVariableAs<Sprite*>("_frame")->getTexture(); };
    // A freshly created card serves as the model of an empty one, so the test needs no name of a
    // frame image.
    EXPECT_EQ(textureOf(card), textureOf(ThumbnailEventCharacter::create()));
    // Puts the character back, so that the call with null below has something it could wrongly
    // erase.
    card->setUserCharacter(character);

    // Nobody is reported, and changes nothing.
    const ExpectedAssertion badInput;
    card->setUserCharacter(nullptr);
    EXPECT_EQ(card->getProduceCharacter(), character);

    // Both marks of an event have the same place.
    parameter::master::ThemeEventCharacterEventBonus bonus;
    // The order tries the change in both directions, from the icon to the bonus and back, and each
    // time exactly one mark may remain visible.
    for (const bool isBonus : {false, true, false}) {
        if (isBonus)
            card->setThemeEventBonus(&bonus);
        else
            card->setLimitedScriptIconVisible(true);
        int visible = 0;
        for (const auto& mark : card->getVariable("_eventNode")->getChildren()) visible += mark->isVisible();
        EXPECT_EQ(visible, 1);
    }
}

TEST_F(ThumbnailsTest, BothCardsShowTheSameSpecialtyTraining) {
    for (const int character : {SERIN, LUCAN, MASTER}) {
        const ProduceCharacter* const record = raised(character, 3, 20);
        auto* const small = show(ThumbnailProduceCharacterDecoration::createFromCCB());
        small->setCharacter(record);
        auto* const card = show(ThumbnailEventCharacter::create());
        card->setUserCharacter(record);
        // Compares the textures themselves, so the two classes must arrive at the same image for
        // the same character.
        EXPECT_EQ(small->getVariableAs<Sprite*>("_spriteSkillfulTraining")->getTexture(),
                  card->getVariableAs<Sprite*>("_skillfulTraining")->getTexture())
            << character;
    }
}

TEST_F(ThumbnailsTest, ACardInALongListWaitsUntilItIsSeen) {
    // A stage of its own, on which the card is placed first outside the left edge and then inside.
    // Filling depends on frames in which the card can be seen, not on being added to the scene.
    GlStage screen;
    int filled = 0;
    auto* const card = ThumbnailEventCharacter::create();
    card->setUserCharacterDeferred(raised(SERIN, 3, 20), [&](ThumbnailEventCharacter*) { ++filled; });
    card->setPosition(-200, 200);
    screen.scene()->addChild(card);
    screen.frames(3);
    EXPECT_EQ(filled, 0);
    EXPECT_FALSE(card->getCharacter());
    card->setPosition(200, 200);
    screen.frames(3);
    // Three frames pass in view, yet the callback has run once: filling happens a single time and
    // is not repeated each frame.
    EXPECT_EQ(filled, 1);
    EXPECT_TRUE(card->getCharacter());
}

// Only a tap on a reward of type ITEM tells about it. A movement of 9 is no tap, and characters
// and runes give 0.
TEST_F(ThumbnailsTest, ATapTellsMoreAboutAnItem) {
    using parameter::master::GiftType;
    const struct {
        GiftType type;
        int id;
        float distance;
        int expected;
    } cases[] = {{GiftType::ITEM, 1010011, 0, 1010011},
                 {GiftType::ITEM, 1010011, 9, 0},
                 {GiftType::CHARACTER, SERIN, 0, 0},
                 {GiftType::RUNE, 101, 0, 0}};
    for (const auto& c : cases) {
        auto* const reward = show(rewardOf(c.type, c.id, 3));
        touch(0, c.distance);
        // Taking the item also clears it; otherwise the second case would still find the id from
        // the first.
        EXPECT_EQ(takeToldItem(), c.expected) << int(c.type) << " " << c.distance;
        reward->removeFromParent();
    }
    // A plain item ignores the finger until its touch flag is set, whereas the rewards above react
    // without it.
    auto* const item = show(itemOf(1010011, 2, 3));
    touch(0, 0);
    EXPECT_EQ(takeToldItem(), 0);
    item->_isTouchEnabled = true;
    touch(0, 0);
    EXPECT_EQ(takeToldItem(), 1010011);
}

TEST_F(ThumbnailsTest, BoostersRunOutAndPauseDuringEvents) {
    using parameter::master::BoosterType;
    constexpr int64_t NOW = 1800000000;
    // The clock is set before the boosters are added, since all ends below are counted from NOW.
    UnixTime::getInstance()->initWithUnixTime(NOW);
    // Without events of its own.
    buildRules(R"({"mItem": [{"itemId": 1030001}, {"itemId": 1050001}, {"itemId": 1080001}, {"itemId": 1080002}]})");
    player().addBooster(1080001, BoosterType::COIN, NOW, NOW + 100);
    player().addBooster(1080002, BoosterType::STRENGTH_BALL, NOW, NOW + 300);
    const auto counterOf = [&](BoosterType type) {
        auto* const counter = show(ThumbnailBoostCounter::create(ThumbnailBoostCounter::BOOSTER));
        counter->set(player().findBooster(type));
        return counter;
    };
    auto* const coins = counterOf(BoosterType::COIN);
    auto* const balls = counterOf(BoosterType::STRENGTH_BALL);
    balls->requestPause();
    auto* const event = show(ThumbnailBoostCounter::create(ThumbnailBoostCounter::BOOSTER_EVENT));
    event->set({BoosterType::STRENGTH_BALL}, 200);

    // One second after the coins end, while the event, with its 200 seconds, is still running.
    UnixTime::getInstance()->initWithUnixTime(NOW + 101);
    stage.frames(2);
    EXPECT_FALSE(coins->isVisible());
    EXPECT_FALSE(player().findBooster(BoosterType::COIN));
    // The paused counter still shows the full 300 seconds, although 101 have passed.
    EXPECT_EQ(text(balls, "_timeLabel"), "00:05:00");
    EXPECT_TRUE(isShown(balls, "_pauseSprite"));

    UnixTime::getInstance()->initWithUnixTime(NOW + 201);
    // As while a button bounces.
    stage.dispatcher->setEnabled(false);
    stage.frames(2);
    EXPECT_FALSE(event->isVisible());
    EXPECT_FALSE(coins->isVisible());
    EXPECT_FALSE(isShown(balls, "_pauseSprite"));
    // The pause only held the display. The booster itself ran on, so 300 - 201 = 99 seconds are
    // left.
    EXPECT_EQ(text(balls, "_timeLabel"), "00:01:39");
}

TEST_F(ThumbnailsTest, ARenewedBoosterOutlivesTheCounterOfItsOldEnd) {
    using parameter::master::BoosterType;
    constexpr int64_t NOW = 1800000000;
    UnixTime::getInstance()->initWithUnixTime(NOW);
    buildRules(R"({"mItem": [{"itemId": 1030001}, {"itemId": 1080001}]})");
    player().addBooster(1080001, BoosterType::COIN, NOW, NOW + 100);
    auto* const counter = show(ThumbnailBoostCounter::create(ThumbnailBoostCounter::BOOSTER));
    counter->set(player().findBooster(BoosterType::COIN));
    // Renews the booster after the counter was set, so the counter still has the end at 100 while
    // the booster lasts until 500. At 101 the counter disappears, but it must not take the booster
    // with it.
    player().addBooster(1080001, BoosterType::COIN, NOW, NOW + 500);
    UnixTime::getInstance()->initWithUnixTime(NOW + 101);
    stage.frames(2);
    EXPECT_FALSE(counter->isVisible());
    EXPECT_TRUE(player().findBooster(BoosterType::COIN));
}

TEST_F(ThumbnailsTest, OnlyOthersShowTheirProfile) {
    player().auth.userId = 7;
    auto* const avatar =
        show(dynamic_cast<ThumbnailUserAvatar*>(BuilderNode::createFromFile("ccbi/parts/thumbnail/ThumbnailUserAvatar.ccbi")));
    // Covers no user, the player's own id and somebody else; only the last enables the button.
    for (const int64_t id : {0, 7, 8}) {
        avatar->setUserId(id);
        EXPECT_EQ(avatar->getVariableAs<Control*>("btn")->isEnabled(), id == 8) << id;
    }
}

TEST_F(ThumbnailsTest, ACardSortedByTimeOfDayShowsItsMark) {
    auto* const card = show(ThumbnailEventCharacter::create());
    card->setCharacter(sampleRules().findCharacterById(100101));
    const auto marks = [card] {
        int count = 0;
        for (const auto& child : card->getVariable("_awakenCountNode")->getChildren())
            count += dynamic_cast<Sprite*>(child.get()) && child->isShown();
        return count;
    };
    card->setVisibilityBySortOrder(parameter::user::EventCharacterSortOrder::AmPm);
    EXPECT_EQ(marks(), 1);
    card->setVisibilityBySortOrder(parameter::user::EventCharacterSortOrder::Name);
    EXPECT_EQ(marks(), 0);
}

TEST_F(ThumbnailsTest, TheBonusMarkBlinksEvenlyHoweverOftenItsCardIsFilled) {
    const parameter::master::ThemeEventCharacterEventBonus bonus{};
    // Holds the card while it is out of the scene; without this, removal could destroy it before
    // the second visit.
    const RefPtr<ThumbnailEventCharacter> card = show(ThumbnailEventCharacter::create());
    for (int visit = 0; visit < 2; ++visit) {
        for (int i = 0; i < 3; ++i) card->setThemeEventBonus(&bonus);
        const SceneNode* const mark = card->getVariable("_eventNode")->getChildren()[0];
        // Filling the card three times must leave one action. Several running at once would
        // disturb each other's blinking.
        EXPECT_EQ(mark->actionCount(), 1u);
        card->removeFromParent();
        show(card.get());
    }
}

TEST_F(ThumbnailsTest, ATrickBlinksWhereItIsMovedAndDiesWhereItIsDropped) {
    const WeakPtr<BuilderNode> card = show(BuilderNode::createFromFile("ccbi/parts/thumbnail/ThumbnailTrick.ccbi"));
    EXPECT_NE(card->getLastPlayAnimationName(), ThumbnailTrick::KEY_BLINK_ANIMATION);
    card->removeFromParent();
    // No frame runs between removal and this call, so the card is still alive here although only a
    // weak pointer refers to it. After the second removal a frame does run, and the card is gone.
    show(card.get());
    stage.frame();
    EXPECT_EQ(card->getLastPlayAnimationName(), ThumbnailTrick::KEY_BLINK_ANIMATION);
    card->removeFromParent();
    stage.frame();
    EXPECT_FALSE(card);
}

TEST_F(ThumbnailsTest, AnAcquaintanceIsShownAsInAStory) {
    parameter::user::ProduceCharacter character;
    character.master = sampleRules().findCharacterById(100101);
    parameter::user::AcquaintanceCharacter acquaintance;
    acquaintance.character = &character;
    auto* const thumbnail = show(ThumbnailEventCharacterEvaluation::create());
    thumbnail->setCharacter(&acquaintance, 40);
    const auto* const pose = thumbnail->getVariableAs<BuilderNode*>("_characterAnimation")->getVariable("_character");
    EXPECT_TRUE(pose->isShown());
    // The character and the acquaintance are locals handed over by pointer, so the scene with the
    // thumbnail is replaced while both still exist.
    stage.show(Scene::create());
}

}  // namespace talvek::parts

#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::Data;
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
        thumbnail->setPosition(Vec2(x, 0) + thumbnail->getAnchorInPoints());
        node->addChild(thumbnail);
        x += thumbnail->getContentSize().width + 6;
        height = std::max(height, thumbnail->getContentSize().height);
    }
    node->setContentSize({x - 6, height});
    return node;
}

BattleCharacter fighter(int characterId, int level) {
    BattleCharacter record(sampleRules().findCharacterById(characterId), level);
    record.experiencePoint = 40 * level;
    return record;
}

ThumbnailBattleCharacter* thumbnailOf(int characterId, int level) {
    const BattleCharacter record = fighter(characterId, level);
    auto* const thumbnail = ThumbnailBattleCharacter::create();
    thumbnail->setBattleCharacter(&record);
    return thumbnail;
}

ProduceCharacter* raised(int characterId, int rarity, int level) {
    static std::vector<std::unique_ptr<ProduceCharacter>> all;
    sampleRules();
    all.push_back(ProduceCharacter::create(characterId));
    all.back()->rarityType = rarity;
    all.back()->level = level;
    all.back()->awakenCount = 2;
    return all.back().get();
}

ThumbnailEventCharacter* cardOf(int characterId, int rarity, EventCharacterSortOrder order) {
    auto* const card = ThumbnailEventCharacter::create();
    card->setUserCharacter(raised(characterId, rarity, 10 * rarity));
    card->setVisibilityBySortOrder(order);
    return card;
}

ThumbnailItem* itemOf(int itemId, int rarity, int count) {
    auto* const item = ThumbnailItem::createThumbnailItem();
    item->setThumbnailItem(sampleRules().findItemById(itemId), count);
    item->setItemRarity(rarity);
    return item;
}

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

const Sample fighters("ThumbnailBattleCharacter", [] {
    auto* const points = thumbnailOf(SERIN, 30);
    points->setVisibleExpNode(true);
    points->setVisibleLeaderBadge(true);
    auto* const chosen = thumbnailOf(LUCAN, 60);
    chosen->setVisibleSelect(true, false);
    auto* const numbered = thumbnailOf(HARAN, 90);
    numbered->setVisibleMaskWithSlotNo(true, 3, 0);
    auto* const grades = thumbnailOf(WOLF, 50);
    grades->setVisibleStatus(true);
    return row({points, chosen, numbered, grades});
});
const Sample largeFighters("ThumbnailBattleCharacterLarge", [] {
    const BattleCharacter record = fighter(ELONA, 80);
    auto* const thumbnail = ThumbnailBattleCharacter::createLarge();
    thumbnail->setBattleCharacter(&record);
    return row({thumbnail, ThumbnailBattleCharacter::createLarge()});
});
const Sample cards("ThumbnailEventCharacter", [] {
    auto* const leader = cardOf(ELONA, 6, EventCharacterSortOrder::Name);
    leader->setLeaderVisible(true);
    return row({cardOf(SERIN, 3, EventCharacterSortOrder::Level), cardOf(HARAN, 5, EventCharacterSortOrder::Attribute), leader,
                ThumbnailEventCharacter::create()});
});
const Sample items("ThumbnailItem", [] {
    auto* const none = itemOf(1070001, 3, 0);
    none->subBattleCharacter();
    return row({itemOf(1040001, 5, 1500), itemOf(1010011, 2, 3), itemOf(1170101, 3, 12), none});
});
const Sample runes("ThumbnailRune", [] {
    auto* const empty = ThumbnailRune::createFromCCB();
    empty->reset(3);
    auto* const chosen = thumbnailOf(runeOf(304, 2, 12));
    chosen->setVisibleSelect(true);
    return row({thumbnailOf(runeOf(101, 1, 0)), chosen, empty});
});

struct ThumbnailsTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        sampleRules();
    }
    void TearDown() override {
        stage.show(Scene::create());
        PopupUtil::s_showItemInfo = nullptr;
        parameter::user::Data::destroyInstance();
        PartsTest::TearDown();
    }
    template <class Thumbnail>
    Thumbnail* show(Thumbnail* thumbnail) {
        thumbnail->setPosition(160, 240);
        stage.scene()->addChild(thumbnail);
        return thumbnail;
    }
    void hold(const SceneNode* node, float seconds) {
        const Vec2 middle(node->worldBox().midX(), node->worldBox().midY());
        stage.press(middle);
        for (float passed = 0; passed < seconds; passed += 0.05f) stage.frame(0.05f);
        stage.lift(middle);
    }
    static std::string text(const BuilderNode* node, const char* label) {
        return node->getVariableAs<Label*>(label)->getString();
    }
};

}  // namespace

}  // namespace talvek::parts

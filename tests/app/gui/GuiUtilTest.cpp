/*
 * Checks what the gui helpers make of master data and numbers: paths of pictures, the children of
 * an item's sprite, and points put together from pictures. The fixture's tests fill the tables
 * with build before they ask; the last test needs no tables but a GL stage.
 */
#include "app/gui/GuiUtil.h"

#include <gtest/gtest.h>

#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "tests/app/parameter/master/Tables.h"
#include "tests/engine/GlStage.h"

namespace talvek::gui::util {
namespace {

class GuiUtilTest : public parameter::master::TablesTest {};

TEST_F(GuiUtilTest, PicturesHaveTheirPaths) {
    build(R"({"mProduceTotalRank": [{"rank": 12, "rankInitialId": 6}]})");
    using master::Rank;
    using master::SkillRarityType;
    const std::string thumbnails = "2d/common/06_thumbnail/";
    // Each pair holds the path returned and the one expected. Rarity 0 gives the frame without a
    // suffix, and element 9 a base path that ends before the color and the extension. User rank 3
    // has a picture of its own, while 4 gets the one for others.
    const std::pair<std::string, std::string> CASES[] = {
        {getSkillFramePath(CELL_SMALL, SkillRarityType::ULTIMATE, true),
         thumbnails + "common_thumb_skill_s_frame_rainbow_auto.png"},
        {getSkillFramePath(CELL_SMALL, SkillRarityType(0), false), thumbnails + "common_thumb_skill_s_frame.png"},
        {getSkillBasePath(CELL_MEDIUM, ElementType::WHITE), thumbnails + "common_thumb_skill_m_base_white.png"},
        {getSkillBasePath(CELL_MEDIUM, ElementType(9)), thumbnails + "common_thumb_skill_m_base"},
        {getThumbnailFramePath(7), thumbnails + "common_thumb_card_frame_silver.png"},
        {getBattleCharacterFrameSpritePath(ElementType::YELLOW, 12, true),
         thumbnails + "common_thumbnail_battlecharacter_gold_y_big.png"},
        {getRuneIconPath(1, 0, 5), "2d/common/14_item/common_item_241105.png"},
        {getRuneIconPathEmpty(1), "2d/magatama/magatama_thumbnail_empty_00.png"},
        {getUserRankIconPath(3), "2d/home/pvp/pvp_icon_userrank_3.png"},
        {getUserRankIconPath(4), "2d/home/pvp/pvp_icon_userrank_other.png"},
        {getCommonRankIconMPath(Rank::SS), "2d/common/icon/common_rank_icon_ss_m.png"},
        {getRankStringByRank(Rank::SS), "SS"},
        {getRankStringByRank(Rank::NONE), ""},
    };
    for (const auto& [path, expected] : CASES) EXPECT_EQ(path, expected);
    EXPECT_EQ(getAreaId(10203), 3);
}

TEST_F(GuiUtilTest, AnItemSpriteIsUsedAgain) {
    const auto& data = build(R"({
        "mCharacter": [{"characterId": 100101, "rarityType": 3}],
        "mItem": [{"itemId": 5, "purposeType": 17, "imagePath": "a.png"}, {"itemId": 6, "purposeType": 2, "imagePath": "b.png"}],
        "mCharacterAwaken": [{"itemId": 5, "awakenItemEffectType": 1, "awakenLimitCharacterId": 100101}]})");
    Sprite* const sprite = createItemSprite(data.findItemById(5));
    // The count has to be two after this call, whatever the creation has added before.
    setupItemSprite(sprite, data.findItemById(5));
    EXPECT_EQ(sprite->getChildrenCount(), 2u);
    // Item 6 has no awaken row, so the children made for item 5 must be gone and not merely
    // covered.
    setupItemSprite(sprite, data.findItemById(6));
    EXPECT_EQ(sprite->getChildrenCount(), 0u);
}

// GoogleTest doesn't let TEST and TEST_F share a suite, hence a name other than the fixture's.
TEST(GuiUtil, NumbersAreBuiltOfPictures) {
    GlStage stage;
    TextureCache::setStandIns(true);
    SceneNode* const node = SceneNode::create();
    const struct {
        int value;
        size_t pictures;
        float x;
    } CASES[] = {{-7, 2, -2}, {45, 3, -12}, {105, 4, -30}, {1234, 4, -30}};
    // One node serves all cases, so each call has to drop the pictures of the one before: with the
    // two of -7 left, 45 would count five instead of three. The count doesn't simply follow the
    // digits, as 1234 takes no more pictures than 105.
    for (const auto& [value, pictures, x] : CASES) {
        generatePoint(node, value);
        EXPECT_EQ(node->getChildrenCount(), pictures) << value;
        EXPECT_EQ(node->getPositionX(), x) << value;
    }
    // The switch is static and would otherwise stay on for later tests.
    TextureCache::setStandIns(false);
}

}  // namespace
}  // namespace talvek::gui::util

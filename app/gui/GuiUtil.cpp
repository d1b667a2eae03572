#include "app/gui/GuiUtil.h"

#include <cstdlib>
#include <vector>

#include "app/parameter/BattleType.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::gui::util {

using namespace parameter::master;

namespace {

constexpr auto ELEMENT_MASTER_ICON = "2d/common/13_icon/common_icon_attribute_master.png";
const std::string THUMBNAIL = "2d/common/06_thumbnail/";
const std::string SKILL = THUMBNAIL + "common_thumb_skill";

constexpr const char* ELEMENT_SUFFIXES[] = {"_red", "_blue", "_green", "_yellow", "_white"};
constexpr const char* RANKS[] = {"G", "F", "E", "D", "C", "B", "A", "S", "SS"};
constexpr const char* LOWER_RANKS[] = {"g", "f", "e", "d", "c", "b", "a", "s", "ss"};

// Names of the icons on an awakening item's picture.
constexpr auto AWAKENING_ICON = "awakeningIcon";
constexpr auto AWAKENING_STARS = "awakeningStars";
// Within its frame, and beside the count at the lower right.
constexpr Vec2 AWAKENING_ICON_PLACE{15, 16}, AWAKENING_STARS_PLACE{7, 53};
constexpr float AWAKENING_STARS_SCALE = 0.7f;

// The entry for a number that counts from 1; an empty text for any other.
template <class Number, size_t COUNT>
const char* nth(const char* const (&names)[COUNT], Number number) {
    const auto index = static_cast<int64_t>(number) - 1;
    return index >= 0 && index < static_cast<int64_t>(COUNT) ? names[index] : "";
}

std::string pngOf(const std::string& suffix) { return suffix.empty() ? "" : suffix + ".png"; }

// The end of a card's or headline's picture: masters and characters without a colour have ones of their own.
std::string cardElementSuffix(const Character* character) {
    if (!character || !character->element) return "";
    const ElementType element = character->element->elementType;
    if (element == ElementType::WHITE) return character->isMaster() ? "_purple.png" : "_empty.png";
    return pngOf(nth(ELEMENT_SUFFIXES, element));
}

// The least significant first: one to three.
std::vector<int> digitsOf(int value) {
    const int ones = value % 10, tens = value / 10 % 10, hundreds = value / 100 % 10;
    if (hundreds) return {ones, tens, hundreds};
    if (tens) return {ones, tens};
    return {ones};
}

// Puts the pictures side by side into the node, in place of what it had.
void showPictures(SceneNode* node, const std::vector<std::string>& paths) {
    node->removeAllChildren();
    float x = 0;
    for (const std::string& path : paths) {
        Sprite* const sprite = Sprite::create(path);
        sprite->setAnchor({1, 0.5f});
        sprite->setPosition(x, 0);
        node->addChild(sprite);
        x += sprite->getContentSize().width;
    }
}

void addDigits(std::vector<std::string>& paths, const std::vector<int>& digits, const char* color) {
    for (auto digit = digits.rbegin(); digit != digits.rend(); ++digit)
        paths.push_back(format("2d/produce/common/text/produce_num_pt_%s_%d.png", color, *digit));
}

// The character that an awakening item is for, or null.
const Character* awakenedCharacter(const Item* item, const CharacterAwaken*& awaken) {
    awaken = item->purposeType == Item::PurposeType::AWAKENING ? rules().findCharacterAwaken(item->itemId) : nullptr;
    return awaken ? rules().findCharacterById(awaken->awakenLimitCharacterId) : nullptr;
}

}  // namespace

// --- Characters

std::string getElementHeadlinePath(eElementHeadelineSizeType size, const Character* character) {
    static constexpr const char* SIZES[] = {"_w280", "_w360", "_w592"};
    return std::string("2d/common/02_headline/common_headline_charaname_m") + nth(SIZES, size + 1) + cardElementSuffix(character);
}

std::string getElementIconPath(const Character* character) {
    if (!ASSERTED(character) || !character->element) return "";
    const bool isMasterIcon = character->element->elementType == ElementType::WHITE && character->isMaster();
    return isMasterIcon ? ELEMENT_MASTER_ICON : character->element->imagePath;
}

Color3B getElementColor(ElementType element) {
    switch (element) {
        case ElementType::RED: return {255, 130, 114};
        case ElementType::BLUE: return {138, 212, 255};
        case ElementType::GREEN: return {152, 255, 111};
        case ElementType::YELLOW: return {255, 211, 137};
        case ElementType::WHITE: return {242, 242, 242};
    }
    return Color3B::BLACK;
}

std::string getProduceThumbnailBgPath(const Character* character) {
    return THUMBNAIL + "common_thumb_card_base" + cardElementSuffix(character);
}

std::string getThumbnailFramePath(int rarity) {
    static constexpr const char* FRAMES[] = {"silver", "silver", "gold", "gold", "rainbow", "rainbow"};
    const std::string frame = nth(FRAMES, rarity);
    return THUMBNAIL + "common_thumb_card_frame_" + (frame.empty() ? FRAMES[0] : frame) + ".png";
}

std::string getThumbnailBackgoundPath(int rarity) {
    static constexpr const char* BASES[] = {"n", "n", "r", "r", "sr", "sr"};
    const std::string base = nth(BASES, rarity);
    return THUMBNAIL + "common_thumb_item_base_" + (base.empty() ? BASES[0] : base) + ".png";
}

std::string getBattleCharacterFrameSpritePath(ElementType element, int totalRankId, bool big) {
    static constexpr const char* FRAMES[] = {"silver", "silver", "silver",  "silver", "gold",
                                             "gold",   "gold",   "rainbow", "rainbow"};
    static constexpr const char* LETTERS[] = {"r", "b", "g", "y", "e"};
    const ProduceTotalRank* const totalRank = rules().findProduceTotalRank(totalRankId);
    std::string frame = totalRank ? nth(FRAMES, totalRank->rankInitialId) : "";
    if (!ASSERTED(!frame.empty())) frame = FRAMES[0];
    const std::string letter = nth(LETTERS, element);
    return THUMBNAIL + format("common_thumbnail_battlecharacter_%s_%s%s.png", frame.c_str(),
                              letter.empty() ? "y" : letter.c_str(), big ? "_big" : "");
}

std::string getGachaComicCutInImagePath(int cutIn, int character) {
    const std::string path = format("2d/gacha/comic/ch%d_%d_character_cutin_comic.png", character, cutIn);
    return FileUtils::fileExists(path) ? path : format("2d/gacha/comic/ch%d_character_cutin_comic.png", character);
}

// --- Skills

std::string getSkillBasePath(eCellBaseSizeType size, ElementType element) {
    static constexpr const char* SIZES[] = {"_s_base", "_m_base"};
    return SKILL + nth(SIZES, size + 1) + pngOf(nth(ELEMENT_SUFFIXES, element));
}

std::string getSkillFramePath(eCellBaseSizeType size, SkillRarityType rarity, bool isAuto) {
    static constexpr const char* SIZES[] = {"_s_frame", "_m_frame"};
    static constexpr const char* FRAMES[] = {"_silver", "_silver", "_gold", "_rainbow"};
    return SKILL + nth(SIZES, size + 1) + nth(FRAMES, rarity) + (isAuto ? "_auto" : "") + ".png";
}

std::string getSkillClockIconPath(ElementType element) { return SKILL + "_m_icon_clock" + pngOf(nth(ELEMENT_SUFFIXES, element)); }

std::string getSkillRarityIconPath(SkillRarityType rarity) {
    static constexpr const char* TITLES[] = {"", "tokugi.png", "higi.png", "ougi.png"};
    return SKILL + "_m_icon_title_" + nth(TITLES, rarity);
}

std::string getSkillPassiveTextPath(ElementType element, bool light) {
    return SKILL + "_m_text_auto" + nth(ELEMENT_SUFFIXES, element) + (light ? "_light" : "") + ".png";
}

std::string getSkillPassiveFrameLightPath(ElementType element) {
    return SKILL + "_m_auto_light" + nth(ELEMENT_SUFFIXES, element) + ".png";
}

std::string getSkillDiscountBasePath(ElementType element, SkillRarityType rarity) {
    return THUMBNAIL + format("produce_knack_base%s_%02d.png", nth(ELEMENT_SUFFIXES, element), int(rarity));
}

const char* getSkillRarityName(SkillRarityType rarity) {
    static constexpr const char* NAMES[] = {"통상", "특기", "비기", "오의"};
    return nth(NAMES, rarity);
}

// --- Ranks

const char* getRankStringByRank(Rank rank) { return nth(RANKS, rank); }
const char* getRankLowerStringByRank(Rank rank) { return nth(LOWER_RANKS, rank); }

std::string getCommonRankIconPath(Rank rank) {
    return format("2d/common/icon/common_icon_rank_%s.png", getRankLowerStringByRank(rank));
}

std::string getCommonRankIconMPath(Rank rank) {
    return format("2d/common/icon/common_rank_icon_%s_m.png", getRankLowerStringByRank(rank));
}

// --- Runes

std::string getRuneBgPath(int rarity) { return THUMBNAIL + format("common_thumb_item_base_magatama_%d.png", rarity + 1); }

std::string getRuneIconPath(int group, int rarity, int type) {
    return format("2d/common/14_item/common_item_24%d%d%02d.png", group, rarity + 1, type);
}

std::string getRuneIconPathEmpty(int slot) { return format("2d/magatama/magatama_thumbnail_empty_%02d.png", slot - 1); }

std::string getRuneIconPathEmptyByType(RuneType type) { return master::Reward::getRuneIconPath(type); }

// --- Produce runs

std::string getProduceRewardPointBg(EffectStatusType status) {
    return format("2d/produce/reward/produce_exp_base_%02d_l.png", int(status));
}

std::string getProduceEffectStatusText(EffectStatusType status) {
    return format("2d/produce/common/text/produce_training_exp_get_title_%d.png", int(status));
}

std::string getProduceEffectStatusSmallIcon(EffectStatusType status) {
    return format("2d/produce/common/icon/produce_exp_icon_%02d_s.png", int(status));
}

std::string getProduceTrainingNamePath(int trainingId) {
    return format("2d/produce/trainingSelect/produce_training_menu_text_s_%02d.png", trainingId);
}

std::string getProduceTrainingIconNamePath(int trainingId) {
    return format("2d/produce/trainingSelect/produce_training_menu_text_%02d.png", trainingId);
}

std::string getProduceBattleStartTextImagePath(ProduceBattleType type, int produceNumber) {
    if (produceNumber == 0) return format("2d/animation/produce/produce_txt_battle_%02d.png", int(type));
    return format("2d/animation/produce/produce_txt_battle_produce%02d_%02d.png", produceNumber, int(type));
}

const char* getProduceBattleStartTextTimeline(ProduceBattleType type) {
    static constexpr const char* TIMELINES[] = {"BattleStart1st", "BattleStart2nd",   "BattleStart3rd",   "BattleStart4th",
                                                "BattleStart4th", "BattleStartFinal", "BattleStartShinra"};
    return nth(TIMELINES, type);
}

// --- Quests and the arena

std::string getDifficultySpritePath(parameter::DifficultyType difficulty) {
    static constexpr const char* NAMES[] = {"normal", "hard", "hell"};
    const std::string name = nth(NAMES, difficulty);
    return ASSERTED(!name.empty()) ? "2d/quest/quest_text_difficulty_" + name + ".png" : "";
}

const char* getDifficultyText(parameter::DifficultyType difficulty) {
    static constexpr const char* TEXTS[] = {"Normal", "Hard", "Super Hard"};
    const char* const text = nth(TEXTS, difficulty);
    return ASSERTED(*text) ? text : "";
}

int getAreaId(int questId) { return questId % 100; }

std::string getBattleResultIcon(BattleResultType result) {
    static constexpr const char* PICTURES[] = {"championship_battle_roundResult_win.png",
                                               "championship_battle_roundResult_lose.png",
                                               "championship_battle_roundResult_draw.png"};
    return std::string("2d/eventBase/championship/battleAnimation/") + nth(PICTURES, result);
}

std::string getUserRankIconPath(int arenaRank) {
    return arenaRank <= 3 ? format("2d/home/pvp/pvp_icon_userrank_%d.png", arenaRank) : "2d/home/pvp/pvp_icon_userrank_other.png";
}

// --- Items

std::string getAwakeningIconPath(AwakenItemEffectType effect) {
    static constexpr const char* ICONS[] = {"2d/common/13_icon/common_icon_evolution.png",
                                            "2d/common/13_icon/common_icon_evolutionFragment.png"};
    return nth(ICONS, effect);
}

void setupItemSprite(Sprite* sprite, const Item* item) {
    // Rows of lists are used again.
    sprite->removeChildByName(AWAKENING_ICON);
    sprite->removeChildByName(AWAKENING_STARS);
    if (!ASSERTED(item)) return;

    const CharacterAwaken* awaken;
    const Character* const character = awakenedCharacter(item, awaken);
    if (character) {
        const bool whole = awaken->awakenItemEffectType == AwakenItemEffectType::AWAKENING;
        Sprite* const icon =
            Sprite::create(getAwakeningIconPath(whole ? AwakenItemEffectType::AWAKENING : AwakenItemEffectType::FRAGMENT));
        icon->setPosition(AWAKENING_ICON_PLACE);
        sprite->addChild(icon, 0, AWAKENING_ICON);

        if (character->rarityType >= 2 && character->rarityType <= 5) {
            Sprite* const stars = Sprite::create(format("2d/common/13_icon/common_icon_star%d.png", character->rarityType));
            stars->setAnchor({0, 0.5f});
            stars->setScale(AWAKENING_STARS_SCALE);
            stars->setPosition(AWAKENING_STARS_PLACE);
            sprite->addChild(stars, 0, AWAKENING_STARS);
        }
    }
    sprite->setTexture(item->getImagePath());
    // An awakening item shows a character's card, which is higher than an item: its middle.
    const Size size = sprite->getContentSize();
    if (character && size.height > size.width)
        sprite->setTextureRect({0, (size.height - size.width) / 2, size.width, size.width});
}

Sprite* createItemSprite(const Item* item) {
    Sprite* const sprite = Sprite::create();
    setupItemSprite(sprite, item);
    return sprite;
}

// --- Nodes

void adjustNodeWidth(SceneNode* node, float width) {
    const float own = node->getContentSize().width;
    if (own > width) node->setScaleX(width / own);
}

void setFittingText(BuilderNode* layout, const char* label, const std::string& text, float width) {
    layout->setLabelText(label, text);
    SceneNode* const node = layout->getVariable(label);
    if (!node) return;
    const float usual = node->getScaleY(), own = node->getContentSize().width;
    node->setScaleX(own * usual > width ? width / own : usual);
}

bool hasVisibleParents(const SceneNode* node) { return NodeUtil::hasVisibleParents(node); }

void generatePoint(SceneNode* node, int value) {
    static constexpr float SHIFTS[] = {-2, -12, -30};
    const char* const color = value < 0 ? "red" : "green";
    const std::vector<int> digits = digitsOf(std::abs(value));
    std::vector<std::string> paths = {
        format("2d/produce/common/text/produce_num_pt_%s_%s.png", color, value < 0 ? "minus" : "plus")};
    addDigits(paths, digits, color);
    showPictures(node, paths);
    node->setPositionX(SHIFTS[digits.size() - 1]);
}

void generatePointWithoutDigit(SceneNode* node, int value) {
    static constexpr float SHIFTS[] = {0, -2, -12};
    const std::vector<int> digits = digitsOf(value);
    std::vector<std::string> paths;
    addDigits(paths, digits, "green");
    showPictures(node, paths);
    if (digits.size() > 1) node->setPositionX(SHIFTS[digits.size() - 1]);
}

}  // namespace talvek::gui::util

#pragma once

#include <cstdint>
#include <string>

#include "app/parameter/master/StatusTables.h"
#include "engine/base/Color.h"
#include "lib/Names.h"

namespace engine {
class SceneNode;
class Sprite;
}  // namespace engine

namespace talvek {
class BuilderNode;
enum class BattleResultType : int32_t;
}  // namespace talvek

namespace talvek::parameter {
enum class DifficultyType : uint16_t;
}

namespace talvek::parameter::master {
enum class AwakenItemEffectType : int32_t;
enum class ProduceBattleType : int32_t;
enum class Rank : int32_t;
enum class RuneType : int32_t;
enum class SkillRarityType : int32_t;
class Character;
class Item;
}  // namespace talvek::parameter::master

// The pictures, names and colours that screens share: no screen writes the path of such a picture itself.
namespace talvek::gui::util {

namespace master = parameter::master;
using ElementType = master::Element::Type;

// By the width of the headline.
enum eElementHeadelineSizeType { HEADLINE_280, HEADLINE_360, HEADLINE_592 };
enum eCellBaseSizeType { CELL_SMALL, CELL_MEDIUM };

// Characters.
std::string getElementHeadlinePath(eElementHeadelineSizeType size, const master::Character* character);
std::string getElementIconPath(const master::Character* character);
Color3B getElementColor(ElementType element);
std::string getProduceThumbnailBgPath(const master::Character* character);
// By the rarity of a card, 1 to 6.
std::string getThumbnailFramePath(int rarity);
std::string getThumbnailBackgoundPath(int rarity);
// `totalRankId` is that of a `ProduceTotalRank`.
std::string getBattleCharacterFrameSpritePath(ElementType element, int totalRankId, bool big);
std::string getGachaComicCutInImagePath(int cutIn, int character);

// Skills.
std::string getSkillBasePath(eCellBaseSizeType size, ElementType element);
std::string getSkillFramePath(eCellBaseSizeType size, master::SkillRarityType rarity, bool isAuto);
std::string getSkillClockIconPath(ElementType element);
std::string getSkillRarityIconPath(master::SkillRarityType rarity);
std::string getSkillPassiveTextPath(ElementType element, bool light);
std::string getSkillPassiveFrameLightPath(ElementType element);
std::string getSkillDiscountBasePath(ElementType element, master::SkillRarityType rarity);
const char* getSkillRarityName(master::SkillRarityType rarity);

// Ranks: "G" to "SS".
const char* getRankStringByRank(master::Rank rank);
const char* getRankLowerStringByRank(master::Rank rank);
std::string getCommonRankIconPath(master::Rank rank);
std::string getCommonRankIconMPath(master::Rank rank);

// Runes. The numbers are those of the picture's name.
std::string getRuneBgPath(int rarity);
std::string getRuneIconPath(int group, int rarity, int type);
// From 1.
std::string getRuneIconPathEmpty(int slot);
std::string getRuneIconPathEmptyByType(master::RuneType type);

// Produce runs.
std::string getProduceRewardPointBg(master::EffectStatusType status);
std::string getProduceEffectStatusText(master::EffectStatusType status);
std::string getProduceEffectStatusSmallIcon(master::EffectStatusType status);
std::string getProduceTrainingNamePath(int trainingId);
std::string getProduceTrainingIconNamePath(int trainingId);
std::string getProduceBattleStartTextImagePath(master::ProduceBattleType type, int produceNumber);
const char* getProduceBattleStartTextTimeline(master::ProduceBattleType type);

// Quests and the arena.
std::string getDifficultySpritePath(parameter::DifficultyType difficulty);
const char* getDifficultyText(parameter::DifficultyType difficulty);
// The area's number as players see it.
int getAreaId(int questId);
std::string getBattleResultIcon(BattleResultType result);
std::string getUserRankIconPath(int arenaRank);

// Items. A sprite may be set up again for another item.
std::string getAwakeningIconPath(master::AwakenItemEffectType effect);
void setupItemSprite(Sprite* sprite, const master::Item* item);
Sprite* createItemSprite(const master::Item* item);

// Presses a node together until it fits; a narrower one stays as it is.
void adjustNodeWidth(SceneNode* node, float width);
// Writes a label and presses it together if it is wider.
void setFittingText(BuilderNode* layout, const char* label, const std::string& text, float width);
bool hasVisibleParents(const SceneNode* node);
// Fills the node with a green "+12" or red "-12" of digit pictures and shifts it to stay centred. Up to three digits.
void generatePoint(SceneNode* node, int value);
// The same without a sign, always green.
void generatePointWithoutDigit(SceneNode* node, int value);

}  // namespace talvek::gui::util

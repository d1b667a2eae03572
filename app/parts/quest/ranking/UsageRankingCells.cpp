/*
 * Fills the entries of a usage ranking from UsageRank values: a medal for the rank, a gauge for
 * the rate, and the skill or character that the id names. Both kinds of entry hand the name of
 * their gauge member to showGrade, which sets medal and gauge, and then fill in the rest
 * themselves. Entries are filled again when a table reuses its cells, so a fill has to undo what
 * the one before left, such as a hidden thumbnail or the other size of bar.
 */
#include "app/parts/quest/ranking/UsageRankingCells.h"

#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "engine/base/Text.h"
#include "engine/widget/ControlSlider.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using GaugeType = SkillRankingUsageGauge::eGaugeType;

constexpr int MEDALS = 3;

// The slider serves as a plain progress bar: it is disabled so that a touch can't move it, and its
// thumb is a dummy image. The left anchor keeps its left edge in place when it is stretched. The
// tag is how a later fill finds it again.
ControlSlider* createBar(GaugeType type) {
    const char* const size = type == GaugeType::LARGE ? "l" : "s";
    ControlSlider* const bar =
        ControlSlider::create(format("2d/quest/skillranking/skillrank_rate_bar_bg_%s.png", size),
                              format("2d/quest/skillranking/skillrank_rate_bar_%s.png", size), "2d/common/ui_dummy.png");
    if (!bar) return nullptr;
    bar->setAnchor({0, 0.5f});
    bar->setEnabled(false);
    bar->setTag(SkillRankingUsageGauge::BAR_TAG);
    return bar;
}

// A ranking entry carries just an id, so a character is built from it for the detail scene.
void showCharacterDetail(int characterId) {
    scene::ProduceCharacterDetail::pushStranger(parameter::user::ProduceCharacter::create(characterId), false);
}

}  // namespace

void SkillRankingGradeNum::setRank(int rank) {
    setLabelText("_labelGradeNum", "%d", rank);
    // Ranks 1 to 3 have a medal each and the others share one: rank 2 loads
    // skillrank_icon_rank_rank2.png, while rank 4, or a rank of 0, loads
    // skillrank_icon_rank_other.png.
    const std::string medal = rank >= 1 && rank <= MEDALS ? format("rank%d", rank) : "other";
    setSpriteTexture("_spriteGradeBg", "2d/quest/skillranking/skillrank_icon_rank_%s.png", medal.c_str());
}

void SkillRankingUsageGauge::setGaugeTypeAndValue(eGaugeType type, float max, float value) {
    setLabelText("_labelUsagePercent", "%.1f%%", value);
    SceneNode* const holder = getVariable("gauge");
    if (!ASSERTED(holder)) return;
    // The two sizes use different images, so a change of type drops the old bar and a new one is
    // made below. With the same type the bar is kept and only its values change.
    if (std::exchange(_type, type) != type) holder->removeChildByTag(BAR_TAG);
    auto* bar = dynamic_cast<ControlSlider*>(holder->getChildByTag(BAR_TAG));
    if (!bar) {
        bar = createBar(type);
        if (!ASSERTED(bar)) return;
        // A shared first rank brings the large bar into a small cell.
        bar->setScaleX(holder->getContentSize().width / bar->getContentSize().width);
        holder->addChild(bar);
    }
    // The range goes first, as a reused bar still has the one of its last entry. With a maximum of
    // 40, a value of 10 fills a quarter.
    bar->setMaximum(max);
    bar->setValue(value);
}

void UsageGradeCellUnit::showGrade(const char* gaugeMember, const UsageRank& ranking, float topRate) {
    auto* const number = getVariableAs<SkillRankingGradeNum*>("_partsSkillRankingGradeNum");
    auto* const gauge = getVariableAs<SkillRankingUsageGauge*>(gaugeMember);
    if (!ASSERTED(number && gauge)) return;
    number->setRank(ranking.rank);
    // The size follows the rank and not the place in the list, so two entries that share rank 1
    // both get the large bar.
    gauge->setGaugeTypeAndValue(ranking.rank == 1 ? GaugeType::LARGE : GaugeType::SMALL, topRate, ranking.useRate);
}

void SkillRankingGradeCellUnit::setGradeCellData(const UsageRank& ranking, float topRate) {
    showGrade("_partsSkillRankingUsageGauge", ranking, topRate);
    auto* const cell = getVariableAs<SkillCell*>("_partsSkillCell");
    if (!ASSERTED(cell)) return;
    cell->setSkillInfo(rules().findSkill(ranking.id), 0);
    showMembers(cell, false, {"levelBg"});
}

void CharaRankingGradeCellUnit::setGradeCellData(const UsageRank& ranking, float topRate) {
    showGrade("_partsCharaRankingUsageGauge", ranking, topRate);
    auto* const thumbnail = getVariableAs<ThumbnailProduceCharacter*>("_thumb");
    if (!ASSERTED(thumbnail)) return;
    // The server may know of one that the tables don't have yet.
    const master::Character* const character = rules().findCharacterById(ranking.id);
    // Set both ways, because the same cell may have hidden it for an unknown character before.
    thumbnail->setVisible(character);
    setLabelText("_name", character ? character->name : std::string());
    if (!character) return;
    thumbnail->setCharacter(character);
    thumbnail->setThumbnailTapCallback(showCharacterDetail, false);
}

bool SkillRankingFloorInfo::init() { return BuilderPart::init("ccbi/parts/quest/skillRanking/PartsSkillRankingFloorInfo.ccbi"); }

void SkillRankingFloorInfo::setFloorInfo(const std::string& imagePath, int elementType) {
    layout()->setSpriteTexture("_spriteFloor", imagePath);
    // An element type that the tables lack gives null as well, and hides the icon just as 0 does.
    const auto* const element = elementType != 0 ? rules().findElementByType(master::Element::Type(elementType)) : nullptr;
    showMembers(layout(), element, {"_spriteElement"});
    if (element) layout()->setSpriteTexture("_spriteElement", element->imagePath);
}

}  // namespace talvek::parts

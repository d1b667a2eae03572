/*
 * Fills a popup with a fighter's portrait, name, element, style and four statuses, each with its
 * rank letter. `init` loads the layout and has to come before `setBattleCharacter`, which looks up
 * the children by name.
 */
#include "app/parts/character/BattleCharacterSimpleDetail.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

using parameter::master::BattleStatusType;

// `member` names the label, and with "Rank" added the sprite: "hp" and "hpRank". The spelling has
// to match this popup's layout; the chart uses "defenceRank" where this one has "defenseRank".
constexpr struct {
    BattleStatusType type;
    const char* member;
} STATUSES[] = {
    {BattleStatusType::HP, "hp"},
    {BattleStatusType::ATTACK, "attack"},
    {BattleStatusType::DEFENSE, "defense"},
    {BattleStatusType::SPEED, "speed"},
};

}  // namespace

bool BattleCharacterSimpleDetail::init() {
    if (!PopupBase::init("ccbi/parts/popup/PopupBattleCharacterInfo.ccbi")) return false;
    hideBackGround(true);
    outsideTapCallback = [this] { close(); };
    return true;
}

void BattleCharacterSimpleDetail::setBattleCharacter(const BattleCharacter* character) {
    // Without a master nothing is filled in; a missing element or style only skips its own line.
    if (!ASSERTED(character) || !ASSERTED(character->master)) return;
    if (auto* const thumbnail = layout()->getVariableAs<ThumbnailBattleCharacter*>("thumbnail"))
        thumbnail->setBattleCharacter(character);
    layout()->setLabelText("name", character->name);
    if (character->master->element) layout()->setSpriteTexture("style", character->master->element->imagePath);
    if (character->master->style) layout()->setLabelText("type", character->master->style->name);
    for (const auto& status : STATUSES) {
        const float value = character->getStatus(status.type);
        // "%g" drops needless zeros: 120.0 is shown as "120" and 7.5 as "7.5".
        layout()->setLabelText(status.member, "%g", value);
        const auto* const rank = rules().findProduceBattleStatusRank(status.type, value);
        const std::string sprite = std::string(status.member) + "Rank";
        if (rank) layout()->setSpriteTexture(sprite.c_str(), BattleCharacter::getRankSprite(rank->rankInitialId));
    }
}

}  // namespace talvek::parts

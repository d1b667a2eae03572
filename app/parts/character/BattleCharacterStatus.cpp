/*
 * Shows who a fighter is by passing its data to labels, sprites, a thumbnail and a rank animation
 * found by name in the layout. `setBattleCharacterData` fills the whole view; the other setters
 * then change single parts of it.
 */
#include "app/parts/character/BattleCharacterStatus.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

ThumbnailBattleCharacter* BattleCharacterStatus::thumbnail() const {
    return getVariableAs<ThumbnailBattleCharacter*>("_partsThumbnailBattleCharacter");
}

// Needs a fighter whose `master` is set; only the style may be missing, which empties its label.
void BattleCharacterStatus::setBattleCharacterData(const parameter::user::BattleCharacter* fighter) {
    const parameter::master::Character* const character = fighter->master;
    setLabelText("_labelName", fighter->name);
    setLabelText("_labelStyle", character->style ? character->style->name : std::string());
    thumbnail()->setBattleCharacter(fighter);
    // Hidden in the thumbnail because this view shows rank and element itself, larger and beside
    // it.
    thumbnail()->setVisibleRank(false);
    thumbnail()->setVisibleElement(false);
    setSpriteTexture("_spriteBgElement", gui::util::getElementHeadlinePath(gui::util::HEADLINE_360, character));
    setSpriteTexture("_spriteElement", gui::util::getElementIconPath(character));
    getVariableAs<AnimationRank*>("_partsAnimationRank")->runTotalRank(fighter->rank);
}

void BattleCharacterStatus::setBattleCharacterName(const std::string& name) {
    setLabelText("_labelName", name);
    // The name also goes into the object the thumbnail hands out, if it has one, so that it agrees
    // with the two labels.
    if (auto* const shown = thumbnail()->getThumnailCharacterInfo()) shown->name = name;
    thumbnail()->setLabelText("_name", name);
}

void BattleCharacterStatus::setVisiableChangeNameNode(bool visible) { showMembers(this, visible, {"_nodeNameChange"}); }

void BattleCharacterStatus::setThemeEventBonus(const parameter::master::ThemeEvent* event, float value) {
    thumbnail()->setThemeEventBonus(event, value);
}

}  // namespace talvek::parts

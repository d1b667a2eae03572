/*
 * Shows one round's fighters and their leader's skill, for the player or the opponent. The
 * thumbnails bound in onNodeLoaded are where the deck is kept, so loading must come before setDeck
 * and getDeck. The type must be set before the deck, because setDeck reads it.
 */
#include "app/parts/championship/ChampionshipPreparationDeck.h"

#include "app/parts/Layers.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/skill/CellLeaderSkillInfo.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

void ChampionshipPreparationDeck::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (size_t slot = 0; slot < _thumbnails.size(); ++slot) {
        _thumbnails[slot] = getVariableAs<ThumbnailBattleCharacter*>(format("_character%zu", slot + 1).c_str());
        if (!ASSERTED(_thumbnails[slot])) return;
        _thumbnails[slot]->setThumbnailTapEventCallback([this](auto* thumbnail, ThumbnailBase::TapCase tapCase) {
            // onTap is looked up at the moment of the tap, so the owner may set it after loading.
            // A long tap is dealt with here and is not passed on.
            if (tapCase == ThumbnailBaseDelegate::TAP) call(onTap, thumbnail, tapCase);
            if (tapCase == ThumbnailBaseDelegate::LONG_TAP) showFighter(*thumbnail);
        });
    }
    // Puts the block in its empty state, with no leader skill, until a deck is given.
    setDeck({});
}

void ChampionshipPreparationDeck::setType(Type type) {
    _type = type;
    setSpriteTexture("_bg", "2d/eventBase/championship/battleTop/championship_battle_bg_%sDeck.png",
                     type == Type::Player ? "player" : "enemy");
}

// The first fighter is the leader; an empty deck has none and clears the skill. The blank signs
// are hidden after showDeck, so that its drawing cannot bring them back.
void ChampionshipPreparationDeck::setDeck(const championship::Deck& deck) {
    championship::showDeck(_thumbnails, deck);
    updateLeaderSkill(deck.empty() ? nullptr : deck.front()->getLeaderSkill());
    // Nobody can be added to an opponent's deck.
    if (_type == Type::Enemy)
        for (ThumbnailBattleCharacter* const thumbnail : _thumbnails) showMembers(thumbnail, false, {"_blankSign"});
}

void ChampionshipPreparationDeck::updateLeaderSkill(const parameter::master::Skill* skill) {
    const bool isActive = CellLeaderSkillInfo::isActiveIn(skill, CellLeaderSkillInfo::Target::PVP);
    setLabelText("_leaderSkillName", skill ? skill->name : "");
    setLabelText("_leaderSkillDescription", skill ? skill->description : "");
    getVariableAs<Label*>("_leaderSkillDescription")->setTextColor(CellLeaderSkillInfo::getTextColor(isActive));
    showMembers(this, isActive, {"_activeEffect"});
}

void ChampionshipPreparationDeck::showFighter(const ThumbnailBattleCharacter& thumbnail) const {
    if (_type == Type::Player) return championship::showOwnFighter(thumbnail);
    const auto* const fighter = thumbnail.getThumnailCharacterInfo();
    PopupBattleCharacterInfo::show(fighter, PopupBattleCharacterInfo::OWN, layer::POPUP);
}

}  // namespace talvek::parts

#pragma once

#include "app/parts/championship/ChampionshipDecks.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"

namespace talvek::parts {

// One round's deck on the screen before a championship battle, with its leader's skill.
class ChampionshipPreparationDeck : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ChampionshipPreparationDeck";
    enum class Type { Player, Enemy };

    // Told taps only: holding a fighter shows it.
    ThumbnailBattleCharacter::Callback onTap;

    void setType(Type type);
    void setDeck(const championship::Deck& deck);
    championship::Deck getDeck() const { return championship::readDeck(_thumbnails); }
    // Null for none.
    void updateLeaderSkill(const parameter::master::Skill* skill);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showFighter(const ThumbnailBattleCharacter& thumbnail) const;

    championship::DeckThumbnails _thumbnails{};
    Type _type = Type::Player;
};

}  // namespace talvek::parts

#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "app/parts/BuilderPart.h"
#include "app/parts/novel/BattleDifficultyThumbnail.h"

namespace talvek::parts {

// Before a match of a run: the player picks one of three parties to fight, sees it once more, and taps the screen. The owner
// removes it after that.
class BattleDifficultyBase : public BuilderPart {
public:
    using Card = BattleDifficultyThumbnail;

    bool init() override;
    // Once for each difficulty, which the leader tells.
    void setBattleDifficulty(const Card::Leader* leader, const std::vector<int>& enemyCharacterIds,
                             parameter::master::Rank averageRank);
    void setUserAverageRank(parameter::master::Rank rank);
    void setSeed(parameter::DifficultyType type);
    // One or the other.
    void setRecommend(parameter::DifficultyType type);
    void setProduceEnemyDifficultyBadge(const parameter::master::ProduceEnemyDifficultyBadge* badge);

    std::function<void(Card* chosen)> _decidedCallback;

private:
    enum class State { Choosing, Showing, AwaitingTap, Closing };
    // Null for an unknown difficulty.
    Card* cardOf(parameter::DifficultyType type) const;
    void beginChoice();
    void showChosen(Card* card);
    void handleAnimCallback(const std::string& name);
    void tapScreen();

    std::array<Card*, 3> _thumbnails{};
    Card* _selectedThumbnail = nullptr;
    State _state = State::Choosing;
};

}  // namespace talvek::parts

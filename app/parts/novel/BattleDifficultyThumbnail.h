#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/master/ProduceBattleTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The plate of a card: how strong the opponents are, and how many.
class BattleDifficultyThumbnailCell : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleDifficultyThumbnailCell";

    static BattleDifficultyThumbnailCell* createFromCCB();
    void setRank(parameter::master::Rank rank);
    void setDifficultyType(parameter::DifficultyType type);
    void setEnemyCount(int count);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void setRankBg(parameter::master::Rank rank);
    void setRankSprite(parameter::master::Rank rank);
};

// One of the three parties that a run's next match can be fought against.
class BattleDifficultyThumbnail : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BattleDifficultyThumbnail";
    using Leader = parameter::master::ProduceEnemyLeaderCharacter;

    // Shows what the current run would gain at least.
    void setProduceEnemyLeaderCharacter(const Leader* leader);
    void setProduceEnemyCharacterIdList(const std::vector<int>& ids);
    void setAverageRank(parameter::master::Rank rank);
    // An empty font leaves the layout's.
    void setPoint(int points, const std::string& fontPath);
    void setIsRecommend();
    // In place of the recommendation.
    void setBadge(const std::string& imagePath);
    void setSeed();
    void buttonEnable(bool enabled);

    // It is chosen.
    void runOutAnimation();
    std::function<void()> _selectStartCallback;
    std::function<void(BattleDifficultyThumbnail* card)> _outFinishedCallback;

    const Leader* getEnemyLeader() const { return _enemyLeader; }
    const std::vector<int>& getEnemyCharacterIds() const { return _enemyCharacterIds; }
    parameter::master::Rank getAverageRank() const { return _averageRank; }
    parameter::DifficultyType getDifficultyType() const { return _difficultyType; }
    bool isSeed() const;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void confirm();

    BattleDifficultyThumbnailCell* _cell = nullptr;
    const Leader* _enemyLeader = nullptr;
    std::vector<int> _enemyCharacterIds;
    parameter::master::Rank _averageRank{};
    parameter::DifficultyType _difficultyType{1};
};

}  // namespace talvek::parts

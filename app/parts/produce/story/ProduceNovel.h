#pragma once

#include <memory>
#include <optional>

#include "app/parameter/master/ProduceScriptTables.h"
#include "app/parts/novel/Novel.h"

namespace talvek::parameter::master {
class ExperimentPoint;
class SkillDiscountDetail;
}  // namespace talvek::parameter::master
namespace talvek::parameter::user {
class ProduceScript;
}  // namespace talvek::parameter::user

namespace talvek::parts {

class ProduceRainbow;
class ProduceRewardAnimation;

// Plays a story of the run under way: its commands act on the run, and what it has given is told at its end. The numbers that
// it draws and the player's choices are saved, so that after a restart it runs the same up to the first new choice.
class ProduceNovel : public Novel {
public:
    using Done = std::function<void()>;

    static ProduceNovel* createWithScript(const std::string& path);
    bool init() override;

    // What a trick has brought, to be told with the rest.
    void setDiscountSkillAnimation(const parameter::master::SkillDiscountDetail* detail);
    void setExpAnimation(const parameter::master::ExperimentPoint* points);
    using Novel::setExpAnimation;

    // --- When the script has finished: the title goes, `applyReward`, `finishConfigAnimation`.
    bool isTitleShown() const { return _isTitleShown; }
    // Gives the reward that the story has chosen, and tells all that has not been told yet.
    void applyReward(Done done);
    // Ends the story for the run, and calls back.
    void finishConfigAnimation();
    Done _finishCallback;

    void onEnter() override;
    void advance() override;
    void startTitleAnimation() override;
    void stateIdle(float seconds) override;
    void stateChoices(float seconds) override;
    void advanceAuto(bool isOn) override;
    bool isAuto() const override;
    std::vector<std::string> getLog() const override;
    void pushLog(const std::string& text) override;
    bool isSkip() override;
    std::string getMainCharacterName() override;
    int getMainCharacterId() override;
    void onScriptFinished() override;
    int getRandomValue() override;

    // --- For its commands (ProduceNovelCommands.cpp).

    static constexpr int Z_REWARD = Z_FRONT + 1, Z_SCORE = Z_FRONT + 2;
    // This companion's bonuses raise the reward.
    void addBonusCharacter(int32_t characterId);
    void showSpeakers(bool visible);

    ProduceRewardAnimation* _rewardAnimation = nullptr;
    // Chosen and not given yet.
    std::optional<parameter::master::ProduceScriptConfig> _pendingReward;
    // Null until the story shows it.
    ProduceRainbow* _weatherGauge = nullptr;
    // The story does not come again.
    bool _deleteAfterPlay = false;

private:
    void bindFooter();
    void setRunAuto(bool isAuto);
    void showTitleCharacters();
    void moveTitleAway();
    void giveChosenReward();

    std::shared_ptr<parameter::user::ProduceScript> _script;
    std::vector<int32_t> _bonusCharacterIds;
    size_t _randomValueIndex = 0, _choiceCount = 0;
    bool _isTitleShown = false;
};

}  // namespace talvek::parts

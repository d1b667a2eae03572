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
    void update(float seconds) override;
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

    // --- Commands (ProduceNovelCommands.cpp). What one needs and the run lacks is reported; it then gives 0, false or nothing.

    // The story and its reward.
    lua::Result reward(const lua::Arguments& in) override;
    lua::Result runRewardAnimation(const lua::Arguments& in) override;
    lua::Result statusChange(const lua::Arguments& in) override;
    lua::Result addCharacterBonus(const lua::Arguments& in) override;
    lua::Result training(const lua::Arguments& in) override;

    // Condition and trainings.
    lua::Result injure(const lua::Arguments& in) override;
    lua::Result sleep(const lua::Arguments& in) override;
    lua::Result cancelFightingSpirit(const lua::Arguments& in) override;
    lua::Result masterCooltimeEventType(const lua::Arguments& in) override;
    lua::Result stormTrainingResult(const lua::Arguments& in) override;
    lua::Result getFitnessValue(const lua::Arguments& in) override;
    lua::Result addSpartaValue(const lua::Arguments& in) override;
    lua::Result setReleasedLimitTrainingFlag(const lua::Arguments& in) override;
    lua::Result setAppearMonsterFlag(const lua::Arguments& in) override;
    lua::Result getBeatKegareCount(const lua::Arguments& in) override;
    lua::Result levelupTraining(const lua::Arguments& in) override;
    lua::Result levelupAllTraining(const lua::Arguments& in) override;
    lua::Result levelupRandomTraining(const lua::Arguments& in) override;
    lua::Result getLevelupTraining(const lua::Arguments& in) override;

    // People.
    lua::Result getTargetEvaluation(const lua::Arguments& in) override;
    lua::Result addTargetEvaluation(const lua::Arguments& in) override;
    lua::Result aboveEvaluationCharacterIdList(const lua::Arguments& in) override;
    lua::Result isCharacterInParty(const lua::Arguments& in) override;
    lua::Result isMainCharacterGroupId(const lua::Arguments& in) override;
    lua::Result hasEventCharacterGroup(const lua::Arguments& in) override;
    lua::Result setMasterFlag(const lua::Arguments& in) override;
    lua::Result inspectionResult(const lua::Arguments& in) override;
    lua::Result draftResult(const lua::Arguments& in) override;

    // Matches.
    lua::Result matchResult(const lua::Arguments& in) override;
    lua::Result getPlayerTeamDeadCount(const lua::Arguments& in) override;
    lua::Result matchExp(const lua::Arguments& in) override;
    lua::Result getEnemyLeaderCharacterId(const lua::Arguments& in) override;
    lua::Result getProdcueBattleType(const lua::Arguments& in) override;
    lua::Result lastBattleDifficulty(const lua::Arguments& in) override;
    lua::Result getNextProdcueBattleType(const lua::Arguments& in) override;
    lua::Result setShinraBattleFlag(const lua::Arguments& in) override;
    lua::Result hasShinraBattle(const lua::Arguments& in) override;
    lua::Result hasSeed(const lua::Arguments& in) override;
    lua::Result getProdcueId(const lua::Arguments& in) override;
    lua::Result getRouteId(const lua::Arguments& in) override;

    // Skills.
    lua::Result isTrick(const lua::Arguments& in) override;
    lua::Result hasSpecialSkill(const lua::Arguments& in) override;
    lua::Result worthSpecialSkillDiscount(const lua::Arguments& in) override;
    lua::Result enabledSpecialSkillLevelup(const lua::Arguments& in) override;
    lua::Result isMaxSkillDiscountLevel(const lua::Arguments& in) override;
    lua::Result getSpecialSkillSuccessRate(const lua::Arguments& in) override;
    lua::Result mainCharacterElement(const lua::Arguments& in) override;

    // Weather.
    lua::Result activateRainbowWeather(const lua::Arguments& in) override;
    lua::Result activateRainbowPointConverter(const lua::Arguments& in) override;
    lua::Result finishRainbowWeather(const lua::Arguments& in) override;
    lua::Result getRainbowTurn(const lua::Arguments& in) override;
    lua::Result getRainbowDrops(const lua::Arguments& in) override;

    // Those with a panel of their own (ProduceNovelPanels.cpp).
    lua::Result showKegareScore(const lua::Arguments& in) override;
    lua::Result hideKegareScore(const lua::Arguments& in) override;
    lua::Result draftResultAnim(const lua::Arguments& in) override;
    lua::Result selectBattleDifficulty(const lua::Arguments& in) override;
    lua::Result showWeatherScore(const lua::Arguments& in) override;
    lua::Result addWeatherValue(const lua::Arguments& in) override;
    lua::Result rewardRainbow(const lua::Arguments& in) override;

private:
    static constexpr int Z_REWARD = Z_FRONT + 1, Z_SCORE = Z_FRONT + 2;

    void bindFooter();
    void setRunAuto(bool isAuto);
    void showTitleCharacters();
    void moveTitleAway();
    void addBonusCharacter(int32_t characterId);
    void giveChosenReward();
    void showSpeakers(bool visible);

    std::shared_ptr<parameter::user::ProduceScript> _script;
    // Chosen and not given yet.
    std::optional<parameter::master::ProduceScriptConfig> _pendingReward;
    // Those whose bonuses raise it.
    std::vector<int32_t> _bonusCharacterIds;
    ProduceRewardAnimation* _rewardAnimation = nullptr;
    // Null until the story shows it.
    ProduceRainbow* _weatherGauge = nullptr;
    size_t _randomValueIndex = 0, _choiceCount = 0;
    bool _isTitleShown = false;
    bool _deleteAfterPlay = false;
};

}  // namespace talvek::parts

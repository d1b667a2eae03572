#pragma once

#include <memory>
#include <vector>

#include "app/Voice.h"
#include "app/parameter/produce/ProduceBooking.h"
#include "app/parts/BuilderPart.h"
#include "lib/cc/OneByOne.h"

namespace talvek::parts {

class FinalRankAnimation;
class PopupBattleCharacterInfo;
class ProduceCompleteScoutTextBox;
class ProduceNextRankProgress;

// Presents what came of a run, over the scene that it is added to: the rank, the adviser's word, the new fighter, each
// reward in turn, and the way out. All of it has been booked before.
class ProduceCompleteRewardAnimation : public BuilderPart {
public:
    using Completion = parameter::ProduceBooking::Completion;

    static ProduceCompleteRewardAnimation* create() { return make<ProduceCompleteRewardAnimation>(); }
    bool init() override;

    // When the rank's letter begins to leave.
    std::function<void()> _rankOutCallback;
    // In place of the way out.
    std::function<void()> _finishCallback;

    void setCompletion(Completion completion) { _completion = std::move(completion); }
    void runAnimation();

private:
    enum class Step { CREATED, RANK, DRUM_ROLL, RANK_OUT, PROGRESS, COMMENT, COMMENT_READ, ADVICE, ADVICE_READ, RESULT };

    void onTap();
    void runRankOutAnimation();
    void showEvaluateProgress();
    void evaluateCharacter();
    void showAdvice();
    void runCharacterResultAnimation();
    void offerResultCard();

    using Done = OneByOne::Done;
    void showRewards();
    void showLoginBonus(const Done& done);
    void showProduceRankFirstReward(const Done& done);
    void showFixedRewardPopup(const Done& done);
    void runOpenTresurreAniamtion(const Done& done);
    void showTresureItemPopup(const Done& done);
    void showLevelUp(const Done& done);
    void showStoryMission(const Done& done);
    void openFollowPopup(const Done& done);
    void choiceScene();

    Completion _completion;
    parameter::master::Rank _rank{};
    const parameter::master::Character* _speaker = nullptr;
    Step _step = Step::CREATED;
    PopupBattleCharacterInfo* _popup = nullptr;
    FinalRankAnimation* _rankAnimation = nullptr;
    ProduceNextRankProgress* _progress = nullptr;
    ProduceCompleteScoutTextBox* _textBox = nullptr;
};

}  // namespace talvek::parts

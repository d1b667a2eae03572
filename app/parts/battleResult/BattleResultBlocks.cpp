/*
 * Fills the layouts for advice, clear time and the choice after a quest. The first two just
 * display what they are given. The choice works out the next stage in `setup`, which must run
 * before a button is tapped, since the handlers from `init` read what it stores. Each button ends
 * in `leave`, which plays the closing timeline and then opens "QuestTop" on a stage or on an
 * area's list.
 */
#include "app/parts/battleResult/BattleResultBlocks.h"

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/quest/QuestAreaInfo.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "engine/base/Variant.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/TimeText.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

constexpr Color3B ADVICE_COLOR{16, 31, 49}, ADVICE_RED{168, 0, 36};
constexpr Color4B RECORD_COLOR{0, 255, 0, 255};

}  // namespace

bool BattleResultLoseAdvice::init() { return BuilderPart::init("ccbi/parts/battle/result/BattleResultLoseAdvice.ccbi"); }

// Both keys must be present, as `at` does not tolerate a missing one.
void BattleResultLoseAdvice::setTexts(const VariantMap& advice) {
    layout()->setLabelText("_titleLabel", advice.at("t").asString());
    LabelUtil::setColoringStringDirect(layout()->getVariableAs<Label*>("_detailLabel"), advice.at("ad").asString(), ADVICE_COLOR,
                                       {{u"red", ADVICE_RED}});
}

bool BattleResultTime::init() { return BuilderPart::init("ccbi/parts/battle/result/BattleResultTime.ccbi"); }

void BattleResultTime::setup(long long clearTime, bool isNewRecord, const master::QuestStage* stage) {
    const user::QuestStage* const userStage = player().findQuestStage(stage);
    if (!ASSERTED(userStage)) return;
    // Since the clear is recorded beforehand, a new record of 75 seconds stands in both labels;
    // the "new" mark and the colour tell it from an equalled best.
    layout()->setLabelText("time", minutesAndSeconds(clearTime));
    layout()->setLabelText("best", minutesAndSeconds(userStage->clearTime));
    showMembers(layout(), isNewRecord, {"new"});
    layout()->getVariableAs<Label*>("time")->setTextColor(isNewRecord ? RECORD_COLOR : Color4B::WHITE);
    if (isNewRecord) Audio::getInstance()->playSE("se_4008");
}

bool BattleResultQuestActionSelect::init() {
    if (!BuilderPart::init("ccbi/parts/battle/result/BattleResultQuestActionSelect.ccbi")) return false;
    blockTouchEvent();
    setHandler("_closeButton", [this] { leave(_stage->questAreaId, nullptr, 0); });
    setHandler("_onceButton", [this] { leave(_stage->questAreaId, _stage, int(_stage->difficultyType)); });
    // `nextNode` is shown only with a next stage, so `_nextStage` is set when this is tapped. In
    // the same area the stage itself opens; in another area its list opens, on the next stage's
    // difficulty.
    setHandler("_nextButton", [this] {
        leave(_nextStage->questAreaId, _nextArea ? nullptr : _nextStage, _nextArea ? int(_nextStage->difficultyType) : 0);
    });
    return true;
}

void BattleResultQuestActionSelect::setup(const QuestStage* stage, const QuestArea* area, bool useQuestOut) {
    // The handlers read `_stage`, so without one the buttons are made dead.
    if (!ASSERTED(stage)) return resetHandlers();
    _stage = stage;
    _outTimeline = useQuestOut ? "out_quest" : "out";
    if (!area) area = rules().findQuestArea(stage->questAreaId);
    layout()->setLabelText("energy1", "%d", stage->getConsumeEnergy());

    // A stage the player has no record of offers no way on.
    if (player().findQuestStage(stage)) findNextStage(area);
    // Today's clears are those of the area just played, and they gate both buttons, even if the
    // next stage lies elsewhere.
    const bool isOpen = hasClearsLeftToday(*area);
    const bool canNext = isOpen && _nextStage && (!_nextArea || parameter::QuestHelper::isQuestAreaReleased(_nextArea));
    const bool canOnce = isOpen && !player().isQuestClearableCountZero(stage);
    showMembers(layout(), canNext, {"nextNode"});
    showMembers(layout(), canOnce, {"onceNode"});
    if (canNext) layout()->setLabelText("energy2", "%d", _nextStage->getConsumeEnergy());
    // A button left alone moves to the middle: at a visible width of 640 its x is 320. Two keep
    // their places from the layout.
    if (canNext != canOnce)
        getNode(canNext ? "nextNode" : "onceNode")->setPositionX(Engine::getInstance()->visibleSize().width / 2);
}

// The stage's own successor comes first; only after the last one is the next area looked up. If
// there is none either, both members stay null and the button is hidden.
void BattleResultQuestActionSelect::findNextStage(const QuestArea* area) {
    _nextStage = rules().findNextQuestStage(_stage);
    _nextArea = _nextStage ? nullptr : rules().findNextQuestArea(area);
    if (!_nextArea) return;
    // Its list opens on the same difficulty, if that is open there.
    const bool isOpen = parameter::QuestHelper::isQuestAreaReleased(_nextArea, _stage->difficultyType);
    const auto stages = rules().findQuestStagePtrList(_nextArea->questAreaId,
                                                      isOpen ? _stage->difficultyType : parameter::DifficultyType::NORMAL);
    // With an empty list `_nextArea` is set but `_nextStage` is not, which `setup` treats as no
    // next stage.
    if (!stages.empty()) _nextStage = stages.front();
}

void BattleResultQuestActionSelect::setEventDataArgument(const QuestArea* area, scene::QuestTopArgument* argument) {
    if (area->areaType != QuestArea::Type::EVENT) return;
    argument->mapType = scene::QuestTopArgument::THEME_EVENT_MAP;
    argument->themeEvent = rules().findThemeEventByEventId(area->eventId);
}

void BattleResultQuestActionSelect::leave(int areaId, const QuestStage* stage, int difficulty) {
    runAnimation(_outTimeline, [areaId, stage, difficulty] {
        auto* const argument = scene::createArgument<scene::QuestTopArgument>();
        argument->mode = stage ? scene::QuestTopArgument::STAGE : scene::QuestTopArgument::AREA;
        argument->area = rules().findQuestArea(areaId);
        argument->stage = stage;
        argument->difficultyType = difficulty;
        setEventDataArgument(argument->area, argument);
        scene::Manager::getInstance()->changeScene("QuestTop", argument);
    });
    // Runs at once, not after the timeline, so what the owner closes goes out together with this
    // choice.
    call(_closeCallback);
    // A second tap during the timeline would otherwise change the scene twice.
    resetHandlers();
}

}  // namespace talvek::parts

/*
 * Shows what happened to the main character's points, fitness and condition, and keeps the shared
 * ProduceHeader in step. Several functions start an animation, pass done on for its end and return
 * a line of marked-up text to the caller. setExp queues cells that runExpAnimation then plays one
 * by one, and runConditionInAnimation stores the condition that later calls compare with or
 * restore.
 */
#include "app/parts/produce/reward/ProduceMainCharacterReward.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/header/ProduceHeader.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr int PLAIN_EXPRESSION = 1;
// The strip's place for each condition, from the best.
constexpr float CONDITION_TYPE_POSITION_MAP[] = {-240, -180, -120, -60, 0};
// STRIP_STEP equals the distance between neighbouring places in the map, so a picture one place
// off has faded out.
constexpr float STRIP_STEP = 60, STRIP_SECONDS = 0.2f;
constexpr size_t ROW_LENGTH = 2;
// By the cells in the first row, from 1, and those in the second.
constexpr const char* ARRANGEMENTS[ROW_LENGTH][ROW_LENGTH + 1] = {{"Pt1", "Pt2B", "Pt3B"}, {"Pt2A", "Pt3A", "Pt4"}};

}  // namespace

// --- Points.

void ProduceRewardPtCell::setBgType(master::EffectStatusType type) {
    _type = type;
    setSpriteTexture("_spriteBg", gui::util::getProduceRewardPointBg(type));
}

void ProduceRewardPtCell::setPoint(int value) {
    _value = value;
    gui::util::generatePoint(getVariable("_nodePoint"), value);
}

// Needs setBgType and setPoint before it. A value of -5 plays "DOWN" and reads as 5 lost, since
// the verb carries the sign; the fast speed changes only gains, to "UP4x".
std::string ProduceRewardPtCell::show(std::function<void()> done) {
    const bool isGain = _value > 0;
    const bool isFast = thisRun::base()._speedType == parameter::ProduceBase::FAST_SPEED;
    playTimeline(this, !isGain ? "DOWN" : isFast ? "UP4x" : "UP", std::move(done));
    setVisible(true);
    playSound(isGain ? "se_3010" : "se_3011");
    const auto* const status = rules().findEffectStatusById(int(_type));
    return format("<%s:%s 포인트를 %d %s.>", isGain ? "blue" : "red", status ? status->name.c_str() : "", std::abs(_value),
                  isGain ? "획득했다" : "잃었다");
}

// --- The condition.

void ProduceRewardCondition::setConditon(parameter::ConditionType condition, bool withFightingSpirit) {
    getVariable("_baseBg")->setPositionY(CONDITION_TYPE_POSITION_MAP[condition]);
    // _effect is tested first because fightingSpiritEffect() sets it. An effect made earlier is
    // left in the state it is in.
    if (withFightingSpirit && !_effect) fightingSpiritEffect()->runAnimation("loop");
}

BuilderNode* ProduceRewardCondition::fightingSpiritEffect() {
    if (!_effect)
        _effect = addLayout(getVariable("_spNode"),
                            "ccbi/parts/produce/animation/rewardAnimation/ProduceRewardFightingFitnessEffect.ccbi");
    return _effect;
}

void ProduceRewardCondition::runInAnimation(Callback done) { playTimeline(this, "In", std::move(done)); }

void ProduceRewardCondition::runOutAniamtion(Callback done) { playTimeline(this, "Out", std::move(done)); }

void ProduceRewardCondition::runInFightingSpirit(Callback done) { playTimeline(fightingSpiritEffect(), "in", std::move(done)); }

void ProduceRewardCondition::runOutFightingSpirit(Callback done) { playTimeline(fightingSpiritEffect(), "out", std::move(done)); }

void ProduceRewardCondition::runMoveAnimation(parameter::ConditionType condition, Callback done) {
    auto* const move = MoveTo::create(STRIP_SECONDS, Vec2(0, CONDITION_TYPE_POSITION_MAP[condition]));
    getVariable("_baseBg")->runAction(Sequence::create({move, Call::create([done] { call(done); })}));
}

// The strip's pictures fade as they leave the window.
void ProduceRewardCondition::visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) {
    const SceneNode* const strip = getVariable("_baseBg");
    for (SceneNode* const picture : strip->getChildren()) {
        // With the strip at -120, a picture at 120 is 0 off and opaque, one at 150 is 30 off and
        // gets 127, and one at 180 gets 0. Farther ones would go negative, which the max prevents.
        const float distance = std::abs(strip->getPositionY() + picture->getPositionY());
        picture->setOpacity(uint8_t(255 * std::max(0.f, 1 - distance / STRIP_STEP)));
    }
    // Comes last, so that the new opacities count for this frame.
    BuilderNode::visit(renderer, parentTransform, flags);
}

// --- The whole.

bool ProduceMainCharacterReward::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/rewardAnimation/ProduceRerwardMychara.ccbi")) return false;
    _conditionPanel = layout()->getVariableAs<ProduceRewardCondition*>("_conditionAnimation");
    return true;
}

void ProduceMainCharacterReward::setCharacter(int characterId) {
    layout()->getVariableAs<CharacterAnimation*>("_mainCharacterAnimation")->setCharacter(characterId, PLAIN_EXPRESSION);
}

void ProduceMainCharacterReward::setExp(const master::ExperimentPoint* points) {
    std::vector<master::EffectStatusType> rows[2];
    for (size_t kind = 0; kind < std::size(parameter::POINT_TYPES); ++kind) {
        // Kinds 0 and 1 go to the first row, 2 and 3 to the second, and points of 0 get no cell.
        // With two rows, POINT_TYPES may hold at most four kinds.
        if (points->*parameter::POINT_FIELDS[kind] != 0) rows[kind / ROW_LENGTH].push_back(parameter::POINT_TYPES[kind]);
    }
    // A lone second row moves up. The first row must not be empty, as its size less 1 picks the
    // arrangement below.
    if (rows[0].empty()) rows[0].swap(rows[1]);
    if (rows[0].empty()) return;

    auto* const cells = layout()->getVariableAs<BuilderNode*>("_experiencePointAnimation");
    _pendingCells.clear();
    for (size_t row = 0; row < std::size(rows); ++row) {
        for (size_t place = 0; place < rows[row].size(); ++place) {
            // Each row has its own cells: one kind in each row uses _point1 and _point3.
            auto* const cell =
                cells->getVariableAs<ProduceRewardPtCell*>(format("_point%zu", row * ROW_LENGTH + place + 1).c_str());
            cell->setBgType(rows[row][place]);
            cell->setPoint(points->get(rows[row][place]));
            _pendingCells.push_back(cell);
        }
    }
    // Two cells above one give [1][1], "Pt3A"; one above two gives [0][2], "Pt3B".
    cells->runAnimation(ARRANGEMENTS[rows[0].size() - 1][rows[1].size()]);
}

void ProduceMainCharacterReward::runOutAnimation(Callback done) {
    _isShown = false;
    runAnimation("Out", [this, done] {
        // Hidden before done is called, so a done that shows this node again is not undone.
        setVisible(false);
        call(done);
    });
}

std::string ProduceMainCharacterReward::runFitnessAnimation() {
    // Taking the change also resets it, so it is told once. A change of -15 gives the red text
    // with 15.
    const int change = std::exchange(_fitnessChange, 0);
    ProduceHeader::shared()->updateFitnessBar(nullptr, true);
    return change > 0 ? format("<blue:스태미나가 %d 올랐다.>", change) : format("<red:스태미나가 %d 내려갔다.>", -change);
}

// Plays the next cell in the order of setExp. One must be left, since front() on an empty queue is
// undefined.
std::string ProduceMainCharacterReward::runExpAnimation(Callback done) {
    ProduceRewardPtCell* const cell = _pendingCells.front();
    _pendingCells.pop_front();
    return cell->show(std::move(done));
}

void ProduceMainCharacterReward::runConditionInAnimation(Callback done, bool withFightingSpirit) {
    // Kept for runConditionAnimation, which compares with it, and for
    // runCancelFightingSpiritAnimation, which puts it back in the header.
    _shownCondition = ProduceHeader::shared()->getCondition();
    _conditionPanel->setConditon(_shownCondition, withFightingSpirit);
    _conditionPanel->runInAnimation(std::move(done));
    _conditionPanel->setVisible(true);
}

std::string ProduceMainCharacterReward::runConditionAnimation(Callback done, parameter::ConditionType condition, bool move) {
    // 0 is taken as not read yet. The header is asked here, before updateCondition() below
    // refreshes it.
    if (_shownCondition == 0) _shownCondition = ProduceHeader::shared()->getCondition();
    // Lower is better: from 3 to 1 is an improvement and moves the strip from -60 to -180.
    const bool isBetter = condition < _shownCondition;
    if (move) {
        _conditionPanel->runMoveAnimation(condition, std::move(done));
        playSound(isBetter ? "se_3015" : "se_3011");
    } else {
        // done runs at once here, before the caller has the text.
        call(done);
    }
    ProduceHeader::shared()->updateCondition();
    return isBetter ? "<blue:상태가 좋아졌다.>" : "<red:상태가 나빠졌다.>";
}

void ProduceMainCharacterReward::runFightingSpiritAnimation(Callback done) {
    _conditionPanel->runInFightingSpirit(std::move(done));
    ProduceHeader::shared()->updateCondition();
}

void ProduceMainCharacterReward::runCancelFightingSpiritAnimation(Callback done) {
    _conditionPanel->runOutFightingSpirit(std::move(done));
    ProduceHeader::shared()->setForciblyCondition(_shownCondition, false);
}

// Makes the same bar update as runFitnessAnimation with the flag off, and leaves _fitnessChange as
// it is.
void ProduceMainCharacterReward::skipHeaderAnimation() { ProduceHeader::shared()->updateFitnessBar(nullptr, false); }

}  // namespace talvek::parts

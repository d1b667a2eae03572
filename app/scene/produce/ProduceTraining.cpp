/*
 * Lets the player choose a training on a 3D ground and then plays the result. Setup makes an
 * operator with its trainees for each menu, and focusing a button enables the one that belongs to
 * it. Deciding settles and saves the result at once, so what follows only shows it. The animations
 * form a chain, in which each step calls the next or skips ahead: a cut-in, the special tug, the
 * main character's training and the rewards. _chosen marks that the choice is final, and _reward
 * is filled before the chain starts and run at its end.
 */
#include "app/scene/produce/ProduceTraining.h"

#include "app/3d/BackGroundEnvironment.h"
#include "app/3d/CharacterModel.h"
#include "app/3d/ProduceBaseTrainingOperator.h"
#include "app/3d/ProduceHitTrainingOperator.h"
#include "app/3d/ProduceLegStrengthTrainingOperator.h"
#include "app/3d/ProduceMartialArtsTrainingOperator.h"
#include "app/3d/ProduceMeditationTrainingOperator.h"
#include "app/3d/ProduceMuscleTrainingOperator.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/gauge/ProduceCharacterEvaluation.h"
#include "app/parts/produce/gauge/ProduceExpInfo.h"
#include "app/parts/produce/header/ProduceHeader.h"
#include "app/parts/produce/reward/ProduceRewardAnimation.h"
#include "app/parts/produce/training/ProduceRainbow.h"
#include "app/parts/produce/training/ProduceTraining.h"
#include "app/parts/produce/training/ProduceTrainingEffect.h"
#include "app/parts/produce/training/ProduceTrainingMenuContainer.h"
#include "app/parts/produce/training/SpecialTugAnimation.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/produce/PlainStage.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

using parameter::LimitTrainingCondition;
using parts::CharacterModel;
using parts::TutorialMask;

constexpr int IDLE_CAMERA = 1, TRAINING_CAMERA = 2;
constexpr int PLACES_A_MONSTER = 2;
constexpr float REWARD_DELAY = 0.4f, REWARD_DELAY_WITH_MONSTERS = 1;
constexpr float STORM_SOUND_DELAY = 0.2f;
// Of the music, during a cut-in's sound.
constexpr float LIMIT_MUSIC_VOLUME = 0.5f, RAINBOW_MUSIC_VOLUME = 0.7f;
// The guide keeps clear of the arrow that points at the trainings, and of those that point upwards.
constexpr float HIGH_BOX_Y = 60, LOW_BOX_Y = -80;

// The operators' own create functions return different pointer types, which can't share one
// function pointer type. This wrapper gives them all the same signature for the table.
template <class Operator>
ProduceTrainingOperator* create() {
    return Operator::create();
}

// What differs between the trainings: the operator, the trainees' motion on an ordinary ground,
// and whether objects are set up when there are no monsters.
struct Kind {
    ProduceTrainingOperator* (*createOperator)();
    parts::CharacterModelAnimation motion;
    bool hasDummies;
};
// By training id, from 1.
constexpr Kind KINDS[] = {{create<ProduceBaseTrainingOperator>, parts::AnimTr01TrainingLoop, false},
                          {create<ProduceMuscleTrainingOperator>, parts::AnimTr02Idle, false},
                          {create<ProduceMartialArtsTrainingOperator>, parts::AnimTr06Idle, true},
                          {create<ProduceLegStrengthTrainingOperator>, parts::AnimTr04Idle, false},
                          {create<ProduceHitTrainingOperator>, parts::AnimTr05Idle, true},
                          {create<ProduceMeditationTrainingOperator>, parts::AnimTr03Idle, false}};

// One model is kept per character and used again, so the same character is never loaded twice
// while cached. A cached one may have been hidden by its last user and is shown again.
CharacterModel* modelOf(const parameter::master::Character* character) {
    parameter::ProduceBase& cache = thisRun::base();
    if (auto* const cached = cache.getCharacterCache<CharacterModel>(character)) {
        cached->setVisible(true);
        return cached;
    }
    CharacterModel* const model = CharacterModel::create();
    model->initWithData(character);
    cache.addCharacterCache(character, model);
    return model;
}

std::vector<const parameter::user::ProduceCharacter*> tagPartnersOf(const parameter::user::Menu& menu) {
    std::vector<const parameter::user::ProduceCharacter*> partners;
    for (const auto* const trainee : menu.trainees) {
        if (trainee->isSpecialTagEnable()) partners.push_back(trainee->character);
    }
    return partners;
}

TutorialProduceController* tutorial() { return TutorialManager::getInstance()->getProduceTutorialController(); }

}  // namespace

void ProduceTraining::onEnter() {
    Base::onEnter();
    // Entering again keeps the screen and the choice, while the header is fetched back and brought
    // up to date every time.
    if (!_screen) setup();
    auto* const header = parts::ProduceHeader::moveTo(this);
    header->runAnimationForGatePopup();
    header->updateView();
    startUpdate();
}

void ProduceTraining::update(float seconds) {
    Base::update(seconds);
    for (ProduceTrainingOperator* const training : _operators) {
        // Slots of trainings that aren't on offer stay null.
        if (training) training->update(seconds);
    }
}

bool ProduceTraining::onBackKeyEventRecieved() {
    // Once a training is chosen its result is applied, so there is no way back. The key is
    // reported as handled either way.
    if (_screen && !_chosen) _screen->goBack();
    return true;
}

// --- Setting up.

void ProduceTraining::setup() {
    // The layer and camera have to exist before setup3D() adds to them.
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    setup3D();
    const parameter::ProduceCondition& condition = thisRun::condition();
    // Remembered from before the choice, so the face during the training shows the fitness the
    // character came with.
    _fitness = condition.fitness;
    parameter::ProduceTraining& rules = thisRun::training();
    addChild(_screen = make<parts::ProduceTraining>());
    _screen->setup(rules.menus, condition.getExperiencePoint());
    if (rules.trainingMonsterInfo) _screen->setTrainingMonsterInfo(rules.trainingMonsterInfo.get());
    if (rules.limitTrainingCondition && rules.limitTrainingCondition->isFull())
        _screen->getEffect()->getExpInfo()->setLimitBurstTrainingView();
    // _rainbow stays null if there is no rainbow or it is finished, and that is what later skips
    // its animation.
    if (rules.rainbow && rules.rainbow->finished == 0) {
        _screen->getAttachment()->addChild(_rainbow = parts::ProduceRainbow::createGauge(false));
        // Nothing has been focused yet, so the gauge starts with the estimate for the left button.
        _rainbow->reflesh(_screen->getLeftBtn()->getMenu(), nullptr);
    }
    _screen->_focusCallback = [this](const Menu* menu) { focus(*menu); };
    _screen->_decideCallback = [this](parts::ProduceTrainingMenuBtn* button) { decide(*button->getMenu()); };
    if (TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE)) setupTutorial();
    _screen->runInAniamation();
    // Building the scene takes time, which would otherwise count as the first frame's step and
    // make the entrance jump.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

void ProduceTraining::setup3D() {
    const auto environment = thisRun::progress().getBackgroundEnviroment();
    // The background goes first, as the model read below comes from it.
    BackGroundEnvironment::setBackGroundByEnviroment(BackGroundEnvironment::EnviromentType(environment));
    if (ASSERTED(getBackgroundModel())) {
        const std::string& path = getBackgroundModel()->getModelPath();
        // Cuts the extension off, as the ground's other files share its name: ground.c3b leads to
        // ground_locator.c3b and ground_cam_1.c3b.
        _groundName = path.substr(0, path.rfind('.'));
        // Never added to the layer: it only serves to look up positions. Without a ground it stays
        // empty and no trainee can be placed.
        _locators = EffectSprite3D::create(_groundName + "_locator.c3b");
        film(IDLE_CAMERA, true);
    }
    for (const Menu& menu : thisRun::training().menus) addTraining(menu);
}

void ProduceTraining::addTraining(const Menu& menu) {
    const int id = menu.getTrainingId();
    // The id picks both the table row and the operator's slot, so one outside 1 to 6 would reach
    // past the table.
    if (!ASSERTED(id >= 1 && id <= int(std::size(KINDS)))) return;
    ProduceTrainingOperator* const training = _operators[id - 1] = KINDS[id - 1].createOperator();
    // Only the first training is visible until another one is focused.
    training->setVisible(id == parts::ProduceTrainingMenuContainer::FIRST_TRAINING_ID);
    get3dLayer()->addChild(training);
    if (const auto& monsters = thisRun::training().trainingMonsterInfo) {
        // Each monster takes two places, so three of them ask for kegare1_1 to kegare1_6. Places
        // the ground lacks are left out.
        for (int number = 1; number <= PLACES_A_MONSTER * parts::monsterCountOf(*monsters, &menu); ++number) {
            if (SceneNode* const locator = findLocator(format("kegare1_%d", number))) training->addKegare(locator);
        }
    } else if (KINDS[id - 1].hasDummies) {
        // Training 3 uses obj3_1 and obj3_2. With monsters about, these objects aren't set up at
        // all.
        for (const int number : {1, 2}) training->addObject(findLocator(format("obj%d_%d", id, number)));
    }
    addTrainees(menu);
}

void ProduceTraining::addTrainees(const Menu& menu) {
    const int id = menu.getTrainingId();
    // With monsters or under the rainbow the others only stand by in a battle pose, as plain
    // children that the operator doesn't train.
    const bool standsBy = thisRun::training().trainingMonsterInfo || thisRun::training().isUnderRainbow();
    int number = 1;
    for (const auto* const trainee : menu.trainees) {
        if (trainee->getRoleType() != parameter::ProduceCharacter::RoleType::PLAYABLE) continue;
        CharacterModel* const model = modelOf(trainee->getCharacterParam());
        // The number rises only for those who were placed. If chara2_3 is missing, everybody after
        // the second asks for it again and is left out too.
        if (!place(model, format("chara%d_%d", id, number))) continue;
        ++number;
        model->animateBasic(standsBy ? parts::AnimBattleDefault : KINDS[id - 1].motion);
        standsBy ? operatorOf(menu)->addChild(model) : operatorOf(menu)->addTrainingCharacter(model);
        model->setAttachCamera(getCamera());
    }
}

// The camera's path belongs to the ground: the idle one loops while the player chooses, and the
// training one runs once.
void ProduceTraining::film(int camera, bool loop) {
    getCamera()->getAnimation()->load(format("%s_cam_%d.c3b", _groundName.c_str(), camera), true);
    getCamera()->getAnimation()->play("camera", loop);
}

// Null both when the ground has no locators and when the name isn't among them, so callers can
// treat the two alike.
SceneNode* ProduceTraining::findLocator(const std::string& name) const {
    return _locators ? static_cast<EffectSprite3D*>(_locators.get())->findNode(name) : nullptr;
}

// Copies the spot's position and rotation. Without a spot the model is left untouched and the
// caller decides what to do.
bool ProduceTraining::place(SceneNode* model, const std::string& locator) const {
    const SceneNode* const spot = findLocator(locator);
    if (!spot) return false;
    model->setPosition3D(spot->getPosition3D());
    model->setRotationQuat(spot->getRotationQuat());
    return true;
}

// Needs a menu whose id addTraining() has accepted, as the index isn't checked here.
ProduceTrainingOperator* ProduceTraining::operatorOf(const Menu& menu) const { return _operators[menu.getTrainingId() - 1]; }

// --- Choosing.

void ProduceTraining::focus(const Menu& menu) {
    for (ProduceTrainingOperator* const training : _operators) {
        // Enables the chosen operator and disables the others in one pass, so at most one is
        // active.
        if (training) training->setEnabled(training == operatorOf(menu));
    }
    parts::playSound("se_3027");
    if (_rainbow) _rainbow->reflesh(&menu, nullptr);
}

void ProduceTraining::decide(const Menu& menu) {
    // Only the address is kept, so the menu has to stay in place until the last animation has used
    // it.
    _chosen = &menu;
    if (_tutorialMask) {
        _tutorialMask->removeFromParent();
        _tutorialMask = nullptr;
        tutorial()->finish();
    }
    const auto& result = thisRun::whole().chooseTraining(menu);
    // An injury has no rewards to show. It leaves before the save below, and its own step saves
    // the phase instead.
    if (result.isInjury) return ProduceSceneManager::getInstance()->changeInjuryScene();
    setReward(result);
    // Saved before any animation: a run left during them resumes after the training, without
    // choosing again.
    thisRun::localSave().save(parameter::user::SavePhase::AfterTraining);
    thisRun::whole().trackTraining();
    // At most one of these introductions is played, the storm before the limit gauge and that
    // before the rainbow. All of them lead on to the special tug.
    if (menu.stormFlag) return runRorezoCutInAnimation();
    if (thisRun::training().limitTrainingCondition) return runLimitTrainingCutInAnimation();
    runRainbowAnimation();
}

void ProduceTraining::setReward(const parameter::user::TrainingResult& result) {
    const parameter::ProduceBase& settings = thisRun::base();
    // Created and filled now, but started only when the main character is training.
    addChild(_reward = parts::ProduceRewardAnimation::create());
    _reward->_autoMode = settings._isAuto;
    _reward->setSpeed(NovelSpeedType(settings._speedType));
    _reward->_pushLog = _reward->_hasReward = true;
    _reward->setMainCharacter(thisRun::characters().getMainCharacterParam());
    _reward->setFitnessData(result.staminaChange);

    // A copy, so that the bonus isn't added to the menu itself.
    parameter::master::ExperimentPoint points = _chosen->experience;
    for (const auto kind : parameter::POINT_FIELDS) {
        const auto& bonus = _chosen->limitBonusExperience;
        // The bonus is optional and the sum is capped: 30 points with a bonus of 12 show as 42,
        // unless that exceeds MAX_POINTS.
        points.*kind = std::min(parameter::MAX_POINTS, points.*kind + (bonus ? *bonus.*kind : 0));
    }
    _reward->setExperiencePointData(&points);

    _reward->_teammateEvaluation = 1;
    parts::ProduceRewardAnimation::Evaluations bonds;
    for (const auto& [trainee, change] : result.evaluationList) {
        // Changes for other trainees are left out of the display; only event characters and the
        // judge are passed on.
        if (trainee->eventCharacterFlg || trainee == thisRun::characters().getJudge()) bonds.emplace_back(trainee, change);
    }
    _reward->addEvaluationCharacterData(bonds);
    for (const auto& [trainee, skill] : result.learnedSkills)
        _reward->addAcquaintanceCharacterGetSkillData(trainee->getCharacterParam(), skill);

    // Reads the change and resets it to 0, so a later training can't show it again. The fraction
    // is cut off: 2.7 becomes 2.
    if (const auto& gauge = thisRun::training().limitTrainingCondition)
        _reward->_limitTrainingValue = int(std::exchange(gauge->lastChangedValue, 0.f));
    if (const auto& monsters = thisRun::training().trainingMonsterInfo)
        _reward->_defeatedKegareCount = parts::monsterCountOf(*monsters, _chosen);
    // Runs after the rewards. The tutorial controller takes over in the tutorial, otherwise the
    // run goes on with the scripts after training.
    _reward->_finishedCallback = [] {
        TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE)
            ? tutorial()->start()
            : ProduceSceneManager::getInstance()->changeAfterTraining();
    };
}

// --- The chosen training.

void ProduceTraining::runCutIn(const char* name) {
    BuilderNode* const cutIn = parts::addLayout(this, format("ccbi/parts/produce/animation/%s.ccbi", name));
    // If the layout can't be loaded the chain goes straight on, as no timeline would end and call
    // the next step.
    if (!cutIn) return runSpecialTugButtonAnimation();
    parts::playTimeline(cutIn, "out", [this] { runSpecialTugButtonAnimation(); });
}

void ProduceTraining::runRorezoCutInAnimation() {
    runCutIn("TrainingRorezoCutin");
    scheduleOnce([](float) { parts::playSound("se_3043"); }, "storm", STORM_SOUND_DELAY);
}

void ProduceTraining::runLimitTrainingCutInAnimation() {
    const auto update = thisRun::training().limitTrainingCondition->lastUpdate;
    const bool isBurst = update == LimitTrainingCondition::BURST;
    // Only a burst or a use of the gauge has a cut-in; any other update moves on at once.
    if (!isBurst && update != LimitTrainingCondition::USED) return runSpecialTugButtonAnimation();
    runCutIn(isBurst ? "TrainingKiichiCutinBurstL" : "TrainingKiichiCutinL");
    Audio::getInstance()->playAccentedSE(isBurst ? "se_3047" : "se_3045", LIMIT_MUSIC_VOLUME);
}

void ProduceTraining::runRainbowAnimation() {
    if (!_rainbow) return runSpecialTugButtonAnimation();
    Audio::getInstance()->playAccentedSE(thisRun::training().isUnderRainbow() ? "se_3050" : "se_3049", RAINBOW_MUSIC_VOLUME);
    const auto& estimate = thisRun::training().rainbow->addValueList[_chosen];
    bool hasContributor = false;
    // Goes through the frames on the screen rather than the contributions, because each effect
    // starts where its trainee's frame is and takes that character's element.
    for (const auto* const frame : _screen->getEffect()->getCharacterEvaluationList()) {
        const auto* const trainee = frame->getAcquaintanceCharacter();
        if (estimate.contributions.count(trainee) == 0) continue;
        _rainbow->addUpgradeEffect(frame->getWorldPosition(), trainee->getCharacterParam()->element);
        hasContributor = true;
    }
    // With nobody contributing the gauge has nothing to raise, so its animation is skipped.
    if (!hasContributor) return runSpecialTugButtonAnimation();
    // Set before the animation starts, since the next step hangs on it.
    _rainbow->_upFinishedCallback = [this] { runSpecialTugButtonAnimation(); };
    _rainbow->runUpAnimation(estimate.result, false);
}

void ProduceTraining::runSpecialTugButtonAnimation() {
    if (!_chosen->isSpecialTagEnable()) return runMainCharacterTrainingAnimation();
    BuilderNode* const flash = parts::addLayout(this, "ccbi/parts/produce/animation/SpecialTugTrainingStart.ccbi");
    flash->setPosition(parts::screenCentre());
    parts::playTimeline(flash, "start", [this, flash] {
        // The cut-in starts while the flash is still fading out, so the two overlap.
        runSpecialTugCutinAnimation();
        flash->runAnimation("out");
    });
}

void ProduceTraining::runSpecialTugCutinAnimation() {
    auto* const cutIn = make<parts::SpecialTugAnimation>();
    addChild(cutIn);
    cutIn->setEventCharacterList(tagPartnersOf(*_chosen));
    cutIn->setMainCharacter(thisRun::characters().mainProduceCharacter);
    cutIn->runAnimation([this, cutIn] {
        // The training is set up while the cut-in still covers the scene. The removal comes last,
        // as it may free the cut-in together with this callback.
        runMainCharacterTrainingAnimation();
        cutIn->removeFromParent();
    });
}

void ProduceTraining::runMainCharacterTrainingAnimation() {
    const int id = _chosen->getTrainingId();
    const bool hasMonsters = thisRun::training().trainingMonsterInfo != nullptr;
    CharacterModel* const model = modelOf(thisRun::characters().getMainCharacterParam());
    // Training 3 uses mainchara3_1. If the ground lacks it, the model stays where it was and the
    // training goes on.
    place(model, format("mainchara%d_1", id));
    // Monsters take precedence over the rainbow, and each case has its own entry in the operator.
    if (hasMonsters)
        operatorOf(*_chosen)->addMainCharacterWithMonster(model, findLocator(format("kegare_beat%d", id)));
    else if (thisRun::training().isUnderRainbow())
        operatorOf(*_chosen)->addMainCharacterInRainbow(model);
    else
        operatorOf(*_chosen)->addMainCharacter(model);
    using Wink = CharacterModel::Wink;
    // The limits belong to the lower step: exactly MIDDLE_FITNESS gives the battle face and
    // exactly LOW_FITNESS the hurt one.
    model->setWink(_fitness > parts::ProduceHeader::MIDDLE_FITNESS ? Wink::WinkNormal
                   : _fitness > parts::ProduceHeader::LOW_FITNESS  ? Wink::WinkBattle
                                                                   : Wink::WinkDamage);
    model->freezeWink(true);

    _screen->setVisible(false);
    film(TRAINING_CAMERA, false);
    // The chain ends here: the rewards come while the training is still shown, later if monsters
    // have to be beaten first.
    scheduleOnce([this](float) { _reward->startAnimation(); }, "reward", hasMonsters ? REWARD_DELAY_WITH_MONSTERS : REWARD_DELAY);
}

// --- The tutorial.

void ProduceTraining::setupTutorial() {
    _screen->setEventIconVisible(false);
    const int step = tutorial()->_produceTutorialState;
    // The mask has to exist before the lessons below, which put their arrows and texts on it.
    addChild(_tutorialMask = TutorialMask::create());
    if (step == TutorialProduceController::FIRST_TRAINING) return teachTrainings();
    if (step == TutorialProduceController::SECOND_TRAINING) return teachInjuries();
    // The later trainings are the player's own choice.
    _tutorialMask->letOnly(_screen->getSelecter());
}

void ProduceTraining::pointAtTrainings() {
    const Rect row = _screen->getSelecter()->worldBox();
    // Points at the middle of the row's upper edge: a row from x 100 with a width of 400 gets its
    // arrow at x 300.
    _tutorialMask->showArrow({row.minX() + row.size.width / 2, row.maxY()}, TutorialMask::DOWN, "각종 특훈");
}

// Written from the last step to the first, as each lambda captures the one it leads to. The player
// sees the row of trainings, then the points, then the left button, which is finally the only one
// that can be pressed.
void ProduceTraining::teachTrainings() {
    const auto letTrain = [this] {
        _tutorialMask->letOnly(_screen->getLeftBtn());
        _tutorialMask->hideTextBox(nullptr);
    };
    const auto pointAtButton = [this, letTrain] {
        _tutorialMask->hideArrow();
        _tutorialMask->showAlert(_screen->getLeftBtn(), {});
        _tutorialMask->showTextBox(localized(Localized::GUIDE_TRAIN_ARMS), letTrain, LOW_BOX_Y);
    };
    const auto pointAtPoints = [this, pointAtButton] {
        const Rect points = _screen->getEffect()->getExpInfo()->worldBox();
        _tutorialMask->showArrow({points.minX() + points.size.width / 2, points.minY()}, TutorialMask::UP, "포인트");
        _tutorialMask->showTextBox(localized(Localized::GUIDE_TRAINING_POINTS), pointAtButton, LOW_BOX_Y);
    };
    pointAtTrainings();
    _tutorialMask->showTextBox(localized(Localized::GUIDE_SIX_TRAININGS), pointAtPoints, HIGH_BOX_Y);
}

// Also built backwards: first the risk of failing, then the advice at the row of trainings, and at
// last a free choice among them.
void ProduceTraining::teachInjuries() {
    using Texts = std::vector<TutorialMask::Text>;
    const auto letTrain = [this] {
        _tutorialMask->hideArrow();
        _tutorialMask->hideTextBox(nullptr);
        _tutorialMask->letOnly(_screen->getSelecter());
    };
    const auto advise = [this, letTrain] {
        pointAtTrainings();
        _tutorialMask->showTextBox(Texts{{localized(Localized::GUIDE_MOST_POINTS), "", 1}}, letTrain, HIGH_BOX_Y);
    };
    const Rect risk = _screen->getEffect()->getVariableAs<BuilderNode*>("_mainInfo")->getVariable("_injuryBg")->worldBox();
    _tutorialMask->showArrow({risk.minX() + risk.size.width / 2, risk.minY()}, TutorialMask::UP, "실패 확률");
    _tutorialMask->showTextBox(Texts{{localized(Localized::GUIDE_MAY_FAIL), "", 2}}, advise, LOW_BOX_Y);
}

}  // namespace talvek::scene

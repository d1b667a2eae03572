#include "app/scene/produce/ProduceHome.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "app/3d/BackGroundEnvironment.h"
#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/Voice.h"
#include "app/api/StartupFlow.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/PopupHowtoProduce.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/header/ProduceHeader.h"
#include "app/parts/produce/hub/ProduceHome.h"
#include "app/parts/produce/hub/ProduceHomeTitle.h"
#include "app/parts/produce/menu/ProduceMenuContainer.h"
#include "app/parts/produce/training/CellTrainingIcon.h"
#include "app/parts/produce/training/ProduceSpecialTrainingPopup.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/produce/HeaderManager.h"
#include "app/scene/produce/PlainStage.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/widget/CheckBox.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/LocalSave.h"
#include "lib/LocalStorage.h"
#include "lib/Localized.h"
#include "lib/cc/Listen.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parameter::ProduceProgress;
using parameter::user::SavePhase;
using parts::CharacterModel;
using parts::PopupFrame;
using parts::PopupUtil;
using parts::ProduceHeader;
using namespace thisRun;

namespace {

constexpr float CONDITION_DELAY = 0.5f;
// Of the music, during a cut-in's sound.
constexpr float CUT_IN_MUSIC_VOLUME = 0.5f;
constexpr auto COMPLETION_MUSIC = "sound/bgm/bgm_produce_03";
constexpr auto ACTION_SOUND = "talvek_produce_05";
// From when the hub hears touches until somebody can have seen it and pressed a button, which tells it 0.3 seconds later.
constexpr double SEEING_SECONDS = 0.7;
// Who has tapped on that spot since before, and goes on so long, means the button.
constexpr double INSISTING_SECONDS = 2;

// Each turn's stories need them.
constexpr const char* CACHED_LAYOUTS[] = {"ccbi/parts/novel/CharacterAnimation.ccbi", "ccbi/parts/novel/CharacterEmotion.ccbi",

                                          "ccbi/parts/produce/animation/rewardAnimation/ProduceRewardEvaluation.ccbi",
                                          "ccbi/parts/thumbnail/ThumbnailEventCharacterEvaluation.ccbi"};

// How the main character greets the player.
struct Pose {
    parts::CharacterModelAnimation motion, nextMotion;
    // Without one the motion's own stays.
    std::optional<CharacterModel::Wink::Type> wink;
    int voices[2];
};
constexpr Pose TIRED{parts::AnimTr02TireStart, parts::AnimTr02TireLoop, std::nullopt, {50, 54}};
constexpr Pose READY{parts::AnimBattleBuf, parts::AnimBattleDefault, CharacterModel::Wink::WinkBattle, {48, 47}};
constexpr Pose FRESH{parts::AnimBattleWin, parts::AnimBattleDefault, CharacterModel::Wink::WinkNormal, {42, 41}};

const Pose& poseAt(float fitness) {
    if (fitness < ProduceHeader::LOW_FITNESS) return TIRED;
    return fitness < ProduceHeader::MIDDLE_FITNESS ? READY : FRESH;
}

// A course explains its twist when that first appears, until the player has had enough of it.
struct HowTo {
    int produceId, turn;
    const char* key;
};
constexpr HowTo HOW_TOS[] = {{ProduceProgress::LIMIT_COURSE, 3, "KEY_UD_SHOW_HOW_TO_LIMIT_TRAINING"},
                             {ProduceProgress::RAINBOW_COURSE, 2, "KEY_UD_SHOW_HOW_TO_RAINBOW"}};

std::vector<parameter::user::Master*> findOwnMasters() {
    auto masters = characters().getMasterList();
    masters.erase(std::remove_if(masters.begin(), masters.end(), [](const auto* master) { return !master->masterFlag; }),
                  masters.end());
    return masters;
}

// Once a launch, and not in the story that was saved first, which goes on by itself.
void tellFullDisk(SceneNode* hub) {
    static bool isTold = false;
    if (!parameter::localsave::hasFailed() || std::exchange(isTold, true)) return;
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), api::StartupFlow::DISK_IS_FULL, nullptr, hub);
}

void refuse(const char* reason) { PopupUtil::showTextPopup(localized(Localized::CONFIRM), reason); }

}  // namespace

void ProduceHome::onEnter() {
    Base::onEnter();
    if (!isUnderWay()) return _produceHome->runAnimation(parts::ProduceHome::KEY_ANIMATION_OUT_LOOP);
    _produceHome ? _produceHome->setTouchEnabled(true) : build();
    refresh();
    Audio::getInstance()->playBGM(_mode == Argument::COMPLETION ? COMPLETION_MUSIC : progress().getBgmPath(), 0);
}

bool ProduceHome::onBackKeyEventRecieved() {
    if (_isCompleting || !isUnderWay()) return true;
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "수행을 중단합니다.\n중단하겠습니까?", [](PopupFrame*) {
        whole().clear();
        HeaderManager::release();
        parts::ProduceMenuContainer::moveHome();
    });
    return true;
}

// --- The first entry.

void ProduceHome::build() {
    // A section's scroll or a new day's sign may still cover it, and drops all touches.
    const auto noteTime = [this](float) {
        _openSince = Engine::getInstance()->seconds();
        if (!Engine::getInstance()->dispatcher()->awakeTouchListeners().empty()) unschedule("open");
    };
    schedule(noteTime, "open");
    if (const auto* const argument = getArgument<Argument>(); ASSERTED(argument)) _mode = argument->mode;
    setArgument(nullptr);
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    addMainCharacter();
    reloadEnvironment();
    addHubPart();
    setButtonCallback();
    listen(this, parts::CellTrainingIcon::KEY_PRESSED_EVENT,
           [this] { _produceHome->runFadeOutAnimation([] { Manager::getInstance()->pushScene("ProduceTraining"); }); });
    enterMode();
    if (TutorialManager::getInstance()->isEqual(TutorialManager::PRODUCE))
        addChild(_tutorialMask = parts::TutorialMask::create());
}

void ProduceHome::addMainCharacter() {
    const auto* const character = characters().getMainCharacterParam();
    _characterModel = base().getCharacterCache<CharacterModel>(character);
    if (!_characterModel) {
        _characterModel = CharacterModel::create();
        _characterModel->initWithData(character);
        base().addCharacterCache(character, _characterModel);
        for (const char* const file : CACHED_LAYOUTS) appData().addFileDataCache(file);
    }
    _characterModel->setVisible(true);
    get3dLayer()->addChild(_characterModel);
}

void ProduceHome::addHubPart() {
    _produceHome = parts::ProduceHome::create();
    _produceHome->setContentSize(Engine::getInstance()->windowSize());
    addChild(_produceHome);
    _produceHome->_powerUpCallback = [this] { setPowerUpView(); };
    _produceHome->_skillEquipCallback = [this] { setEquipSkillView(); };
    _produceHome->_trainingCallback = [this] { goToTraining(); };
    _produceHome->_completeCallback = [this] { setCompletePopup(); };
    _produceHome->_changeNameCallback = [this] { showChangeNamePopup(); };
    _produceHome->_battleCallback = [this] { setBattleCharacterSelect(); };
}

void ProduceHome::setButtonCallback() {
    _produceHome->setSleepButtonCallback([this] { rest(); });
    _produceHome->setRefreshButtonCallback([this] { takeWalk(); });
    _produceHome->setTeacherButtonCallback([this] { chooseMaster(); });
}

void ProduceHome::enterMode() {
    _produceHome->setTrainingBtnVisible(_mode == Argument::TURN);
    _produceHome->setStartBattleBtnVisible(_mode == Argument::BEFORE_MATCH);
    if (_mode == Argument::BEFORE_MATCH) {
        addTitle()->setBattleTitle(tournament().currentMatch->battleTurn);
        return localSave().save(SavePhase::BeforeBattleHome);
    }
    if (_mode == Argument::COMPLETION) {
        showCompletePanel();
        return localSave().save(SavePhase::Complete);
    }
    const auto& gauge = training().limitTrainingCondition;
    if (gauge && gauge->isFull()) playCutIn("TrainingKiichiCutinBurst", "se_3046");
    showHowToProducePopup();
    tellFullDisk(this);
}

parts::ProduceHomeTitle* ProduceHome::addTitle() {
    auto* const title = parts::ProduceHomeTitle::create();
    title->setPosition(ProduceHeader::shared()->getPosition());
    _produceHome->addChildToHeaderNode(title);
    return title;
}

void ProduceHome::showHowToProducePopup() {
    for (const HowTo& howTo : HOW_TOS) {
        if (howTo.produceId != progress().produceId || howTo.turn != progress().turn) continue;
        if (!AppData::getUserKVS()->getBoolForKey(howTo.key, true)) continue;
        auto* const popup = make<parts::PopupHowtoProduce>();
        popup->setProdcueId(howTo.produceId);
        popup->setWillCloseCallback([popup, key = howTo.key] {
            if (popup->_checkBox && popup->_checkBox->isSelected()) AppData::getUserKVS()->setBoolForKey(key, false);
        });
        popup->open(this);
    }
}

// --- Each entry.

void ProduceHome::refresh() {
    ProduceHeader* const header = ProduceHeader::moveTo(_produceHome);
    header->setDate([header] { header->updateView(); });
    header->setVisible(_mode == Argument::TURN);
    get3dLayer()->setVisible(true);
    setupView();
    _openView ? _produceHome->setVisible(false) : _produceHome->runFadeInAnimation(true);
    scheduleOnce([this](float) { showCondition(); }, "condition", CONDITION_DELAY);
}

// The run may have been left by now.
void ProduceHome::showCondition() {
    if (isUnderWay()) ProduceHeader::shared()->runAnimationForGatePopup();
}

void ProduceHome::setupView() {
    _produceHome->runAnimation(parts::ProduceHome::KEY_ANIMATION_IN, [this] { updateTutorial(); });
    _produceHome->setMainBtnEnable(true);
    updateModelPoseAndVoice(condition().fitness);
    _produceHome->setup();
    if (_tutorialMask) _produceHome->setTrickMarkVisible(false);
    _produceHome->setCampFlag(progress().isCommingStorm());
    _produceHome->setMasterFlag(!findOwnMasters().empty());
    if (const auto& gauge = training().limitTrainingCondition)
        _produceHome->showLimitTrainingInfo(gauge.get(), [this] { toggleLimitTraining(); });
    if (training().trainingMonsterInfo) _produceHome->setAppearMonsterButton();
    setRainbowView();
    _produceHome->updateSubMenuButton();
}

void ProduceHome::reloadEnvironment() {
    Audio::getInstance()->playBGM(progress().getBgmPath(), 0);
    BackGroundEnvironment::setBackGroundByEnviroment(BackGroundEnvironment::EnviromentType(progress().getBackgroundEnviroment()));
    if (!ASSERTED(getBackgroundModel())) return;
    base().addModelCache(getBackgroundModel()->getModelPath(), getBackgroundModel());

    if (!FileUtils::fileExists(getCameraPath())) return placeOnPlainStage(_characterModel, getCamera());
    MultiCamera::Animation* const film = getCamera()->getAnimation();
    film->load(getCameraPath(), true);
    film->play("camera", true);
    const SceneNode* const spot = film->getNode("mainchara");
    if (!ASSERTED(spot)) return;
    _characterModel->setPosition3D(spot->getPosition3D());
    _characterModel->setRotationQuat(spot->getRotationQuat());
}

std::string ProduceHome::getCameraPath() const {
    const std::string& ground = getBackgroundModel()->getModelPath();
    return ground.substr(0, ground.rfind('.')) + "_cam_0.c3b";
}

void ProduceHome::updateModelPoseAndVoice(float fitness) {
    const Pose& pose = _mode == Argument::TURN ? poseAt(fitness) : FRESH;
    CharacterModel* const model = _characterModel;
    model->_forceRestart = true;
    model->freezeWink(false);
    if (&pose != &TIRED) model->equipBattleDefault();
    const auto goOn = [model, &pose] {
        model->animateBasic(pose.nextMotion);
        if (pose.wink) model->setWink(*pose.wink);
    };
    model->animateBasic(pose.motion, goOn, 0);
    const int line = pose.voices[randomInt(0, std::numeric_limits<int>::max()) % 2];
    model->resume();
    if (!std::exchange(_voicePlayed, true)) voice::play(voice::Character(line), model->getCharacter());
}

// --- The actions of a turn.

void ProduceHome::goToTraining() {
    ProduceHeader::shared()->pause();
    _produceHome->setTouchEnabled(false);
    _produceHome->runAnimation(parts::ProduceHome::KEY_ANIMATION_OUT,
                               [] { Manager::getInstance()->pushScene("ProduceTraining"); });
}

bool ProduceHome::isHasty() const {
    const Engine& engine = *Engine::getInstance();
    const bool tapsOn = engine.dispatcher()->tappingSince() < _openSince;
    return engine.seconds() < _openSince + (tapsOn ? INSISTING_SECONDS : SEEING_SECONDS);
}

void ProduceHome::rest() {
    if (isHasty()) return;
    parts::playSound(ACTION_SOUND);
    if (training().isLimitTrainingDue()) return refuse("극한특훈 중에는 휴식할 수 없습니다.");
    condition().setSleepEffect();
    training().updateLimitTrainingCondition(nullptr);
    localSave().save(SavePhase::Rest);
    whole().trackSleep();
    ProduceSceneManager::getInstance()->changeRestScene();
}

void ProduceHome::takeWalk() {
    if (isHasty()) return;
    parts::playSound(ACTION_SOUND);
    if (progress().isCommingStorm()) return refuse("태풍 중에는 산책할 수 없습니다.");
    if (training().isLimitTrainingDue()) return refuse("극한특훈 중에는 산책할 수 없습니다.");
    training().updateLimitTrainingCondition(nullptr);
    ProduceSceneManager::getInstance()->changeSceneRefresh(false);
}

void ProduceHome::chooseMaster() {
    if (findOwnMasters().empty()) return refuse("스승을 동료 덱에 설정시\n스승의 제자로 들어가면\n해방됩니다.");
    if (progress().isCommingStorm()) return refuse("태풍 중에는 스승 이벤트를 할 수 없습니다.");
    if (training().isLimitTrainingDue()) return refuse("극한특훈 중에는\n스승 이벤트를 할 수 없습니다.");
    auto* const popup = parts::ProduceSpecialTrainingPopup::create();
    popup->setCharacterList(findOwnMasters());
    popup->setButtonCallback(PopupFrame::ButtonType::Right, [popup](PopupFrame*) {
        training().updateLimitTrainingCondition(nullptr);
        ProduceSceneManager::getInstance()->changeSpecialTrainingScene(popup->getFocusCharacter());
    });
    popup->open();
}

void ProduceHome::toggleLimitTraining() {
    const parameter::LimitTrainingCondition& gauge = *training().limitTrainingCondition;
    if (gauge.isFull()) return refuse("극한특훈 버스트는 해제할 수 없습니다.");
    if (!gauge.isAvailable()) return refuse("극한특훈은\n난이도가 일정치를 넘으면\n개시 가능하게 됩니다.");
    training().setActiveLimitTrainingFlag(!gauge.isActive);
    if (gauge.isActive) playCutIn("TrainingKiichiCutin", "se_3044");
    training().setRecommendMenu();
    _produceHome->updateSubMenuButton();
}

void ProduceHome::playCutIn(const char* name, const char* sound) {
    Audio::getInstance()->playAccentedSE(sound, CUT_IN_MUSIC_VOLUME);
    BuilderNode* const cutIn = parts::addLayout(this, format("ccbi/parts/produce/animation/%s.ccbi", name));
    if (!cutIn) return;
    _produceHome->setTouchEnabled(false);
    cutIn->_animationCompletedCallback = [this](const std::string&) { _produceHome->setTouchEnabled(true); };
    cutIn->autoReleaseWithAnimation();
}

}  // namespace talvek::scene

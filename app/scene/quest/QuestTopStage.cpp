// From an area to a battle: the list of its stages, the preparation, the start.

#include <utility>

#include "app/AppData.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/quest/PopupQuestStageSelect.h"
#include "app/parts/quest/QuestAreaMap.h"
#include "app/parts/quest/QuestBattle.h"
#include "app/parts/quest/QuestFinish.h"
#include "app/scene/quest/QuestTop.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/LocalStorage.h"
#include "lib/Localized.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace master = parameter::master;

namespace {

constexpr int STAGE_LIST_TAG = 10292, PREPARATION_TAG = 10293;
constexpr float HEADER_HEIGHT = 56, SIMPLE_HEADER_HEIGHT = 36;
const Vec3 CAMERA_POSITION{36.644234f, 1086.5294f, 1887.729f}, CAMERA_ROTATION{-24.954405f, 1.572354f, 0};
constexpr auto TEXT_RUNES_FULL = "곡옥 보유수가 꽉 찼습니다. 이대로 개시하면 곡옥 획득 시 자동 판매됩니다만, 개시해도 됩니까?";

// The model behind the list of stages.
std::string sceneryOf(const master::QuestArea* area) { return area->bgPath.empty() ? area->getBgPath(0, -1) : area->bgPath; }

// There the tutorial starts the battle, in its next section.
bool isGuidedStart() {
    TutorialManager* const tutorial = TutorialManager::getInstance();
    return !tutorial->isTutorialFinished() &&
           (tutorial->isEqual(TutorialManager::GO_TO_QUEST) || tutorial->isEqual(TutorialManager::QUEST_MAP));
}

// The one that was cleared last, unless it is locked again, as in an event's new season.
int getRememberedDifficulty(const master::QuestArea* area) {
    // Without a saved value the result is 1, the difficulty that is also taken when the saved one
    // is locked.
    const int last = LocalStorage::getInstance()->getIntegerForKey(parts::getStageDifficultyKey(area->questAreaId).c_str(), 1);
    return parameter::QuestHelper::isQuestAreaReleased(area, parameter::DifficultyType(last)) ? last : 1;
}

}  // namespace

// --- The list of stages.

void QuestTop::stateShowStageSelect() {
    // IDLE has to be set first: without a download openStage() shows the list at once, and a
    // preset stage may there move the state on to SHOW_CHARACTER_SELECT, which a later IDLE would
    // undo. After a cancelled preparation the list is still there, and nothing else is to be done.
    changeState(IDLE);
    if (!_stageList) openStage();
}

void QuestTop::openStage() {
    const std::string scenery = sceneryOf(_selectedArea);
    // The bundle is asked for by the folder of the model: a path a/b/c gives the prefix a/b/. A
    // path without a slash gives an empty prefix, since npos + 1 wraps to 0.
    AssetBundle* const bundle =
        appData().createSubAssetBundle(AppData::ASSET_BUNDLE_DL_PATH_MAIN, AppData::SUB_ASSET_BUNDLE_MANAGE_FILE_PATH,
                                       scenery.substr(0, scenery.rfind('/') + 1), nullptr);
    showButtons(false);
    if (!bundle) return showStageList();

    parts::TipsLoading* const loading = parts::TipsLoading::create();
    loading->correctAssetBundleError(true);
    addChild(loading);
    parts::Chat* const chat = parts::Chat::getInstance();
    // Both visibilities are captured here, before the header and the chat are hidden below, so
    // that the end of the download brings back what was there before.
    const auto goOn = [this, loading, hadHeader = _header->isVisible(), hadChat = chat->isVisible()] {
        _header->setVisible(hadHeader);
        parts::Chat::getInstance()->setVisible(hadChat);
        showStageList();
        loading->removeFromParent();
    };
    _header->setVisible(false);
    chat->setVisible(false);
    loading->setDownloadProgress(bundle, whileAlive(this, goOn));
}

void QuestTop::showStageList() {
    setBackgroundModel(sceneryOf(_selectedArea));
    // A camera animation that still runs would move the camera away from the fixed view set below.
    getCamera()->getAnimation()->stop();
    getCamera()->setPosition3D(CAMERA_POSITION);
    getCamera()->setRotation3D(CAMERA_ROTATION);
    _layout->setVisible(false);
    _header->hideTips();

    // A preset difficulty serves one opening: a 2 is used and leaves 0 behind, so the next list
    // falls back on the remembered one.
    int difficulty = std::exchange(_presetDifficulty, 0);
    if (difficulty == 0) difficulty = getRememberedDifficulty(_selectedArea);
    _stageList = parts::PopupQuestStageSelect::create();
    _stageList->setTag(STAGE_LIST_TAG);
    _stageList->setup(_selectedArea, nullptr, parameter::DifficultyType(difficulty));
    _stageList->closeCallback = [this](parts::PopupBase*) { onStageListClosed(); };
    _stageList->stageSelectedCallback = [this](const QuestStage* stage) { selectStage(stage); };
    _stageList->open(this);

    // "Again" may ask for a stage whose last clear of the day has just been used.
    const auto* const preset = _stageList->getAreaInfo().find(std::exchange(_presetStage, nullptr));
    // _stageList is set by now, which stateShowCharacterSelect() needs. A preset that is not in
    // the list, or can't be played any more, leaves the player at the list.
    if (preset && preset->isPlayable()) selectStage(preset->stage);
    showButtons(true);
}

void QuestTop::onStageListClosed() {
    // The pointer goes first, because stateShowStageSelect() takes null as the sign to build a new
    // list. _selectedArea stays, as the badge below needs it.
    _stageList = nullptr;
    _selectedStage = nullptr;
    _layout->setVisible(true);
    setBackgroundModel("");
    if (_normalMap) _normalMap->updateAreaNewBadge(_selectedArea->questAreaId);
    if (!_reopensExtraList) return openMap();
    changeState(IDLE);
    openExtraArea();
}

void QuestTop::selectStage(const QuestStage* stage) {
    // A second tap while a preparation is up must not change the stage under it, since decide()
    // reads _selectedStage.
    if (_preparation) return;
    _selectedStage = stage;
    changeState(SHOW_CHARACTER_SELECT);
}

// --- The preparation.

void QuestTop::stateShowCharacterSelect() {
    // A scene opened straight at a stage has no list yet. It goes round through SHOW_STAGE_SELECT,
    // where showStageList() selects the preset stage and so leads back here.
    if (!_stageList) return changeState(SHOW_STAGE_SELECT);
    _isWaiting = true;
    setupBattlePreparation();
}

void QuestTop::addBattlePreparation() {
    using Mode = parts::BattlePreparation::ModeType;
    const bool isExtra = _selectedArea->areaType == QuestArea::Type::EXTRA;
    _preparation = parts::BattlePreparation::createWithMode(isExtra ? Mode::EXTRA_QUEST : Mode::QUEST, _selectedStage);
    _preparation->setTag(PREPARATION_TAG);
    _preparation->_closeCallback = [this](bool) { cancelBattlePreparation(); };
    _preparation->_decideCallback = [this] { return decide(); };
    addChild(_preparation);
    // Nor after a look at a fighter, in a scene of its own.
    setChatAllowed(false);
    parts::Chat::getInstance()->setVisible(false);
}

void QuestTop::setupBattlePreparation() {
    const auto* const info = _stageList->getAreaInfo().find(_selectedStage);
    // A stage that the list doesn't know leaves the list as it is, since nothing has been hidden
    // yet.
    if (!info) return changeState(IDLE);
    setSimpleHeader(true);
    _stageList->setVisible(false);
    addBattlePreparation();

    _preparation->setTitle(info->getName());
    _preparation->setEnergy(_selectedStage->getConsumeEnergy());
    _preparation->setBattleRestrictionType(_selectedArea->battleRestrictionType);
    if (const auto* const restriction = rules().findQuestBattleCharacterRestriction(_selectedStage))
        _preparation->setQuestBattleCharacterRestriction(restriction);
    if (_themeEvent && _themeEvent->event->eventId == _selectedArea->eventId) _preparation->setThemeEvent(_themeEvent);

    const auto& shown = info->shownEnemies;
    _preparation->setupSlot(_selectedStage->slotCount, int(shown.size()), true, false, info->boss != nullptr, false);
    // One object gives the previews shown here and the enemies that startQuest() hands to the
    // battle. The scene holds it in _enemies, since addresses inside it are passed on below.
    _enemies = parts::getQuestEnemies(_selectedStage, shown);
    for (size_t slot = 0; slot < _enemies->previews.size(); ++slot)
        _preparation->addEnemyCharacter(int(slot), &_enemies->previews[slot]);
    _preparation->setDeck(parts::getQuestParty(_selectedStage));

    _preparation->open();
    if (!TutorialManager::getInstance()->isTutorialFinished()) _preparation->startTutorial();
}

void QuestTop::cancelBattlePreparation() {
    // The member is cleared before the removal, so that selectStage() accepts a stage again. The
    // lines after it undo what setupBattlePreparation() and addBattlePreparation() have hidden or
    // shrunk.
    std::exchange(_preparation, nullptr)->removeFromParent();
    setSimpleHeader(false);
    _stageList->setVisible(true);
    setChatAllowed(true);
    parts::Chat::getInstance()->show();
    parts::Chat::getInstance()->setVisible(true);
    changeState(SHOW_STAGE_SELECT);
}

void QuestTop::setSimpleHeader(bool simple) {
    const Size window = Engine::getInstance()->visibleSize();
    _header->setSimpleLayout(simple);
    // At a window height of 568 the header sits at 568 - 36 = 532 when simple and at 568 - 56 =
    // 512 otherwise.
    _header->setPosition({window.width / 2, window.height - (simple ? SIMPLE_HEADER_HEIGHT : HEADER_HEIGHT)});
}

parts::CommonEnergyHeader* QuestTop::getEnergyHeader() const {
    return _header->getVariableAs<parts::CommonEnergyHeader*>("_partsCommonEnergyHeader");
}

// --- The start.

bool QuestTop::decide() {
    if (_preparation->makePlayerDeck().empty()) {
        parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "최소 1명은 멤버로 설정해주세요.");
        return false;
    }
    // The tables may lack the stage's enemies.
    if (_enemies->waves.empty()) {
        parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "지금은 도전할 수 없는 스테이지입니다.");
        return false;
    }
    // Having exactly the cost is enough: at a cost of 10, 10 passes and 9 is refused.
    if (parameter::EnergyHelper::getCurrentFirstEnegry() < _selectedStage->getConsumeEnergy()) {
        parts::PopupUtil::showNotEnoughPopup(master::ShopType::ENERGY);
        return false;
    }
    if (int(player().runes.size()) >= configInt(master::Config::Type::MAX_RUNES)) {
        // False is returned while the question is open, and a yes then starts the quest from the
        // popup. The callback is tied to _preparation, which startQuest() uses and which may have
        // gone by then.
        const auto start = whileAlive(_preparation, [this] { startQuest(_selectedStage); });
        parts::PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), TEXT_RUNES_FULL, parts::PopupFrame::closing(start));
        return false;
    }
    startQuest(_selectedStage);
    return true;
}

void QuestTop::startQuest(const QuestStage* stage) {
    if (_selectedArea->areaType != QuestArea::Type::EVENT) appData().setLastPlayedQuestStage(stage);
    // Set before anything is started, and taken back below only by an error.
    _preparation->_isLocked = _preparation->_isDecided = true;
    if (isGuidedStart()) return _preparation->runDecideAniamtion([] { TutorialManager::getInstance()->finish(); });

    const RefPtr<parts::QuestBattle> quest(parts::QuestBattle::create());
    quest->stage = stage;
    quest->party = _preparation->makePlayerDeck();
    quest->enemies = _enemies;
    // The quest and the decision animation run side by side. readyToBattle stays false until the
    // animation has ended, and the reference in the animation's closure keeps the quest alive
    // until then.
    quest->readyToBattle = false;
    // An error unlocks the preparation for another try, and updateInfo() corrects the energy
    // display, which is animated down below before the quest has been started.
    quest->errorCallback = whileAlive(_preparation, [this](int) {
        _preparation->_isLocked = _preparation->_isDecided = false;
        _preparation->cancelDecideAniamtion();
        getEnergyHeader()->updateInfo();
    });
    getEnergyHeader()->animateFirstEnergy(-stage->getConsumeEnergy());
    _preparation->runDecideAniamtion([quest] { quest->readyToBattle = true; });
    quest->start();
}

}  // namespace talvek::scene

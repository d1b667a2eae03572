/*
 * Shows the tower of the running challenge quests and starts the battles on its floors. update()
 * calls whichever function _state points to: stateInit() waits for the packages, builds the map
 * and picks a quest, then hands over to stateIdle(), which moves the camera with the scroll.
 * changeQuest() sets _currentQuest, which the button handlers and the floor functions read. A
 * tapped floor fills _enemies and opens one preparation. Deciding it sends the start request and
 * runs an animation, and the battle begins when both have come to their end.
 */
#include "app/scene/tower/QuestChallenge.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/tower/ApiQuestChallenge.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/quest/ranking/UsageRanking.h"
#include "app/parts/tower/TowerBattle.h"
#include "app/parts/tower/TowerMap.h"
#include "app/parts/tower/TowerPopups.h"
#include "app/scene/SceneManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/cc/LayoutNodes.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace master = parameter::master;
namespace tower = parameter::tower;

namespace {

constexpr auto BACKGROUND_PACKAGE = "3d/models/bg/bg_spc01/";
constexpr auto BACKGROUND_MODEL = "3d/models/bg/bg_spc01/bg_spc01_home.c3b";
constexpr float FIELD_OF_VIEW = 58.7f;
// At the lowest floors and at the top.
const Vec3 CAMERA_NEAR(141.52202f, 771.01624f, 14249), CAMERA_FAR(141.52202f, 771.01624f, 9249);
const Vec3 CAMERA_ROTATION(-74.686218f, 0, 0);
constexpr float MUSIC_FADE_SECONDS = 0.2f;

constexpr int PARTY_SIZE = 5;
constexpr uint8_t DIMMER_OPACITY = 180;
constexpr float DIMMER_SECONDS = 0.1f;
// Has to equal the number of passStartGate() calls that one start brings: one from the server's
// answer, one from the end of the animation. With a higher count the battle would not begin, with
// a lower one it would begin too early.
constexpr int START_GATES = 2;

// The quest that was shown last, by id and difficulty: its record would not outlive a download of the tables.
using QuestKey = std::pair<int, int>;
// Starts as {0, 0}. If no running quest has the remembered key, showFirstQuest() falls back on the
// first of the list.
QuestKey lastChallengeQuest;

QuestKey keyOf(const master::ChallengeQuest* quest) { return {quest->challengeQuestId, quest->difficultyType}; }

void leave() { Manager::getInstance()->changeScene("QuestTop"); }

// Begins fully transparent and fades to 180 of 255, about 70 percent black, within a tenth of a
// second. The caller has to add it to a parent and keep the pointer, for closePreparation()
// removes it.
SceneNode* createDimmer(const Size& window) {
    auto* const dimmer = make<SpriteScaleFit>();
    dimmer->setTexture("2d/common/fullColorBG/common_fullBlack.png");
    dimmer->setMode(SpriteScaleFit::Cover);
    dimmer->setPosition(Vec2(window) / 2);
    dimmer->setOpacity(0);
    dimmer->runAction(FadeTo::create(DIMMER_SECONDS, DIMMER_OPACITY));
    return dimmer;
}

parts::CommonEnergyHeader* energyHeaderOf(const parts::TowerMap* map) {
    return map->getHeader()->getVariableAs<parts::CommonEnergyHeader*>("_partsCommonEnergyHeader");
}

}  // namespace

// Chat stays forbidden until stateInit() has built the map, so it cannot be opened over the
// loading display. The old music fades out here, and the new one begins in stateInit() too.
QuestChallenge::QuestChallenge() : _packages{BACKGROUND_PACKAGE} {
    setChatAllowed(false);
    Audio::getInstance()->stopBGM(MUSIC_FADE_SECONDS);
}

QuestChallenge::~QuestChallenge() = default;

void QuestChallenge::onEnter() {
    Base::onEnter();
    startUpdate();
}

void QuestChallenge::onExit() {
    Base::onExit();
    stopUpdate();
}

// _state is null after stateInit() has found no running quest; the scene then stands still behind
// its popup.
void QuestChallenge::update(float seconds) {
    if (_state) (this->*_state)(seconds);
}

// --- Set-up

void QuestChallenge::stateInit(float seconds) {
    // While a package is on its way this returns every frame and tries again in the next one. What
    // follows runs a single time, since both ways out of it change _state.
    if (!downloadPackages()) return;
    _quests = Quest::createRunning();
    if (_quests.empty()) {
        // Without this the next update would come back here and open a second popup.
        _state = nullptr;
        parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "새로운 데이터가 있습니다.",
                                        [] { Manager::getInstance()->changeScene("Title"); });
        return;
    }
    // The map, the 3D layer and its camera have to exist before showFirstQuest(), because
    // changeQuest() uses them all.
    initLayout();
    setChatAllowed(true);
    parts::Chat::getInstance()->show();
    showFirstQuest();
    Audio::getInstance()->playBGM("sound/bgm/bgm_quest_01", 0);
    _state = &QuestChallenge::stateIdle;
    // Called at once, so that the camera follows the map in this very frame and not one frame
    // late.
    stateIdle(seconds);
}

// Fetches the packages one after another. Each is taken out of the set before it is tried, so none
// is asked for twice, and one for which no bundle is created is passed over. The answer is true
// once the set is empty and no download is pending.
bool QuestChallenge::downloadPackages() {
    while (!_waitingDownload && !_packages.empty()) {
        const std::string directory = _packages.extract(_packages.begin()).value();
        AssetBundle* const bundle = appData().createSubAssetBundle(
            AppData::ASSET_BUNDLE_DL_PATH_MAIN, AppData::SUB_ASSET_BUNDLE_MANAGE_FILE_PATH, directory, nullptr);
        if (!bundle) continue;
        if (!_loading) {
            _loading = parts::TipsLoading::create();
            _loading->correctAssetBundleError(true);
            addChild(_loading);
        }
        // Set before the callback is handed over: if that came back at once, setting the flag
        // afterwards would leave the scene waiting for good.
        _waitingDownload = true;
        _loading->setDownloadProgress(bundle, whileAlive(this, [this] { _waitingDownload = false; }));
    }
    if (_waitingDownload) return false;
    if (_loading) std::exchange(_loading, nullptr)->removeFromParent();
    return true;
}

void QuestChallenge::initLayout() {
    activate3dLayer(FIELD_OF_VIEW, 1);
    _map = parts::TowerMap::create();
    addChild(_map);
    activateEvent();
    setBackAction(leave);
}

// The handlers read _currentQuest when they are tapped instead of capturing it, so they follow a
// change of difficulty. It is still null here; stateInit() sets it later in the same pass.
void QuestChallenge::activateEvent() {
    _map->setHandler("btnRank", [this] { make<parts::PopupTowerRanking>(*_currentQuest->master)->open(); });
    _map->setHandler("btnReward", [this] { make<parts::PopupTowerRewards>(*_currentQuest)->open(); });
    _map->setHandler("btnInfo", [this] { showUsageRanking(); });
    _map->setHandler("btnDifficulty", [this] { switchDifficulty(); });
    _map->layout()->getVariableAs<parts::ButtonReturn*>("btnReturn")->returnCallback = leave;
    _map->_floorCallback = [this](int floor) { setupBattlePreparation(floor); };
    _map->_friendsCallback = [](int floor, const parts::TowerMap::Friends& members) {
        make<parts::PopupTowerMembers>(floor, members)->open();
    };
}

// Chooses in this order: the quest that has just advanced, the one shown last, the first of the
// list. Needs at least one quest, which stateInit() has checked.
void QuestChallenge::showFirstQuest() {
    Argument* const argument = getArgument<Argument>();
    // Taken out of the argument, so that a later visit with the same argument does not play the
    // advance again.
    const master::ChallengeQuest* const advanced = argument ? std::exchange(argument->quest, nullptr) : nullptr;
    Quest* chosen = _quests.front().get();
    for (const auto& quest : _quests) {
        // Returns at once, whereas a match with the last quest is merely noted, since the advanced
        // one may still follow in the list.
        if (quest->master == advanced) return changeQuest(quest.get(), true);
        if (keyOf(quest->master) == lastChallengeQuest) chosen = quest.get();
    }
    changeQuest(chosen, false);
}

// --- The map

void QuestChallenge::stateIdle(float) {
    // A ratio of 0 puts the camera at z 14249, 0.5 at 11749 and 1 at 9249; x and y are the same at
    // both ends.
    if (_map->followScroll()) getCamera()->setPosition3D(CAMERA_NEAR + (CAMERA_FAR - CAMERA_NEAR) * _map->getScrollRatio());
}

// The order matters: collectFriends() asks for the friends of _currentQuest, and updateProgress()
// comes before the map is drawn and before nextFloor is read for the sound.
void QuestChallenge::changeQuest(Quest* quest, bool animated) {
    _currentQuest = quest;
    lastChallengeQuest = keyOf(quest->master);
    collectFriends();
    quest->updateProgress();

    _map->showQuest(*quest, animated);
    setBackgroundModel(BACKGROUND_MODEL);
    getCamera()->setPosition3D(CAMERA_NEAR);
    getCamera()->setRotation3D(CAMERA_ROTATION);
    // Silent when nextFloor lies above the top, for then there is no new floor to announce.
    if (animated && quest->nextFloor <= tower::TOP_FLOOR) Audio::getInstance()->playSE("se_2046");
}

void QuestChallenge::switchDifficulty() {
    if (_quests.size() == 1) return parts::AlertMessage::showInMiddle(" 업데이트 준비 중입니다.");
    const auto current =
        std::find_if(_quests.begin(), _quests.end(), [this](auto& quest) { return quest.get() == _currentQuest; });
    // Goes on to the next quest and from the last back to the first: of three, index 2 leads to (2
    // + 1) % 3 = 0.
    changeQuest(_quests[(current - _quests.begin() + 1) % _quests.size()].get(), false);
}

void QuestChallenge::collectFriends() {
    // Clears the marks of the quest before, which would otherwise stay until the answer comes, or
    // for good if the player has no guild.
    _map->showFriends({});
    if (player().getGuildId() == 0) return;
    auto* const request = api::QuestChallenge::create();
    request->onProgresses(whileAlive(this, [this, asked = _currentQuest](const tower::FriendsByFloor& friends) {
        // The player may have switched the difficulty while the request was under way; an answer
        // for another quest is dropped.
        if (asked == _currentQuest) _map->showFriends(friends);
    }));
    // The map does without the marks.
    request->_onFailure = [request](auto&&...) { request->_skipErrorHandler = true; };
    request->getGuildMember(_currentQuest->master->challengeQuestId, _currentQuest->master->difficultyType);
}

void QuestChallenge::showUsageRanking() {
    const master::ChallengeQuest* const quest = _currentQuest->master;
    parts::showChallengeUsageRanking(quest->challengeQuestId, parameter::DifficultyType(quest->difficultyType));
}

// --- A floor

void QuestChallenge::setupBattlePreparation(int floor) {
    // One preparation at a time: a second one would overwrite _preparation and _dimmer, and the
    // first pair could no longer be removed.
    if (_preparation) return;
    // Floors up to and including nextFloor are open, so a cleared floor can be fought again.
    const bool isOpen = floor <= _currentQuest->nextFloor && _currentQuest->getStage(floor).stage;
    // Kept in the member because startBattle() passes on the same enemies that the preparation has
    // shown.
    _enemies = isOpen ? _currentQuest->createEnemies(floor) : tower::Enemies();
    if (_enemies.isEmpty()) return parts::AlertMessage::showInMiddle("스테이지 미개방");

    Audio::getInstance()->playSE("se_1007");
    _map->setCovered(true);
    // Both lie below the header, whose energy is about to be spent.
    _map->layout()->addChild(_dimmer = createDimmer(getContentSize()));
    _preparation = parts::BattlePreparation::createWithMode(parts::BattlePreparation::ModeType::CHALLENGE_QUEST, nullptr);
    _preparation->_enterCallback = [] { parts::Chat::getInstance()->setVisible(false); };
    _preparation->_closeCallback = [this](bool) { closePreparation(); };
    _preparation->_decideCallback = [this, floor] { return decide(floor); };
    fillPreparation(floor);
    _preparation->open();
    _map->layout()->addChild(_preparation);
}

void QuestChallenge::fillPreparation(int floor) {
    // A boss is shown alone, in a single slot; without one the thumbnail targets fill as many
    // slots as there are.
    const parts::QuestParty shown = _enemies.boss ? parts::QuestParty{_enemies.boss} : _enemies.getEnemyThumbnailTargets();
    _preparation->setBattleRestrictionType(master::BattleRestrictionType::UNIQUE_CHARACTER);
    _preparation->setupSlot(PARTY_SIZE, int(shown.size()), false, false, _enemies.boss != nullptr, false);
    for (size_t slot = 0; slot < shown.size(); ++slot) _preparation->addEnemyCharacter(int(slot), shown[slot]);
    // The deck comes from what startBattle() saved last.
    _preparation->setDeck(parts::findOwnFighters(tower::loadPlayerDeck(), PARTY_SIZE));
    _preparation->setTitle(format("%s %d층", localized(Localized::ECHO_TEMPLE), floor));
    _preparation->setEnergy(_currentQuest->getStage(floor).consumeEnergy);
}

// Both pointers are emptied as their nodes are removed; a null _preparation is what lets
// setupBattlePreparation() open the next floor.
void QuestChallenge::closePreparation() {
    _map->setCovered(false);
    std::exchange(_dimmer, nullptr)->removeFromParent();
    std::exchange(_preparation, nullptr)->removeFromParent();
    parts::Chat::getInstance()->setVisible(true);
}

// Returns whether the start went ahead. With too little energy it offers the shop popup and sends
// nothing.
bool QuestChallenge::decide(int floor) {
    const int energy = _currentQuest->getStage(floor).consumeEnergy;
    if (parameter::EnergyHelper::getCurrentFirstEnegry() < energy) {
        parts::PopupUtil::showNotEnoughPopup(master::ShopType::ENERGY);
        return false;
    }

    // Filled before the request and the animation begin, as either may count it down. It also
    // wipes out a count of 1 left by an attempt that was given up after its animation had ended.
    _pendingStart = START_GATES;
    auto* const request = api::QuestChallenge::create();
    request->onStarted(whileAlive(_preparation, [this, floor] { passStartGate(floor); }));
    // Takes back what the attempt has shown: the preparation is unlocked, its animation cancelled,
    // and the header drawn anew, since the spent energy was animated before the server had agreed.
    request->_onGivenUp = whileAlive(_preparation, [this] {
        setDecided(false);
        _preparation->cancelDecideAniamtion();
        energyHeaderOf(_map)->updateInfo();
    });
    const master::ChallengeQuest* const quest = _currentQuest->master;
    request->start(quest->challengeQuestId, floor, quest->difficultyType, _preparation->makePlayerDeck());
    if (energy > 0) energyHeaderOf(_map)->animateFirstEnergy(-energy);
    _preparation->runDecideAniamtion([this, floor] { passStartGate(floor); });
    return true;
}

void QuestChallenge::setDecided(bool isDecided) { _preparation->_isLocked = _preparation->_isDecided = isDecided; }

// Counts 2, 1, 0 and starts the battle at 0, whichever of the two comes first.
void QuestChallenge::passStartGate(int floor) {
    if (--_pendingStart == 0) startBattle(floor);
}

void QuestChallenge::startBattle(int floor) {
    const parts::QuestParty party = _preparation->makePlayerDeck();
    std::vector<int64_t> ids;
    for (const auto* const member : party) ids.push_back(member->userBattleCharacterId);
    // Saved by id when the battle starts, so that fillPreparation() can offer the same party next
    // time.
    tower::savePlayerDeck(ids);
    auto* const argument = parts::createTowerBattle(_currentQuest->master, _currentQuest->getStage(floor), _enemies, party);
    Manager::getInstance()->changeScene("Battle", argument, Manager::FADE_WHITE);
}

}  // namespace talvek::scene

// How a battle gets ready: its downloads, its HUD, and the fighters of each party and wave.

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/battle/Fight.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/battle/BattleTurnCursor.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/battle/CachedLayout.h"
#include "app/parts/battle/PopupBattleMenu.h"
#include "app/scene/Arguments.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Stage.h"
#include "app/scene/home/ChangeToHome.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/CachedNode.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek::scene {

using battle::ENEMY_SIDE;
using battle::PLAYER_SIDE;

namespace {

// INIT_DOWNLOAD is entered again after each finished bundle, until no directory is left.
enum InitStep { INIT_BEGIN, INIT_CHECK, INIT_DOWNLOAD };

constexpr auto SOUND_SHEET = "sound/se/battle-se.acb";
constexpr auto OPENING_LAYOUT = "ccbi/parts/battle/animation/BattleIn.ccbi";
constexpr const char* OFTEN_BUILT_LAYOUTS[] = {"ccbi/parts/battle/BattleSelectCursor.ccbi",
                                               "ccbi/parts/battle/BattleAffinityIcon.ccbi",
                                               "ccbi/parts/commmon/CharacterRankIcon.ccbi", "ccbi/parts/PartsSkillCellAuto.ccbi"};
constexpr const char* LABEL_LAYOUTS[] = {
    "ccbi/parts/battle/animation/BattleLabelHeal.ccbi",    "ccbi/parts/battle/animation/BattleLabelDamage.ccbi",
    "ccbi/parts/battle/animation/BattleLabelDamageC.ccbi", "ccbi/parts/battle/animation/BattleLabelDamageL.ccbi",
    "ccbi/parts/battle/animation/BattleLabelDamageM.ccbi", "ccbi/parts/battle/animation/BattleLabelDamageTag.ccbi"};
constexpr int GROUPS_A_TYPE = 1000;

// Keeps the slash: "a/b/c.c3b" gives "a/b/". Without a slash rfind gives npos, which wraps to 0
// when 1 is added, so the result is empty.
std::string directoryOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

// That of the wave's last boss; empty without one.
std::string findBossScript(const Battle::Wave& wave) {
    // Searched from the back, so of two bosses the later one in the list decides.
    const auto boss = std::find_if(wave.enemies.rbegin(), wave.enemies.rend(), [](const auto& entry) { return entry->isBoss; });
    if (boss == wave.enemies.rend()) return "";
    // The id holds type and number together: 2007 splits into type 2 and number 7, and the file
    // name then ends in "007_Start.lua" after the type's string.
    const int group = (*boss)->master->characterGroup->characterGroupId;
    const std::string path = format("script/battleevent/boss/%s%03d_Start.lua",
                                    parameter::master::CharacterGroup::getTypeStr(group / GROUPS_A_TYPE), group % GROUPS_A_TYPE);
    return FileUtils::fileExists(path) ? path : "";
}

}  // namespace

// --- Before anything is seen

void Battle::stateInit(float) {
    switch (_stateStep) {
        case INIT_BEGIN: return nextStep();
        case INIT_CHECK:
            if (!checkArgument()) {
                // Leaves the INIT state first, so that the failed check is not run again on the
                // way home.
                changeState(State::OVER);
                return changeToHome();
            }
            if (!getBattleArgument()->downloadAssets) return changeState(State::SETUP);
            collectAssetDirectories();
            return nextStep();
        case INIT_DOWNLOAD: return downloadAssets();
    }
}

// False when there is nothing to fight.
bool Battle::checkArgument() {
    // A battle started without an argument gets a dummy one, so the code below can rely on having
    // it.
    if (!getBattleArgument()) {
        setArgument(createArgument<Argument>());
        getBattleArgument()->setDummy();
    }
    Argument& argument = *getBattleArgument();
    argument.dump();
    ASSERTED(argument.onBattleFinished);
    // In this mode each wave is matched with a party of its own, so both lists must have the same
    // length.
    if (argument.partyMode == Argument::PARTY_PER_WAVE) ASSERTED(argument.partyList.size() == argument.waveList.size());
    // A single party becomes a list of one. From here on the code reads partyList, as
    // collectAssetDirectories does.
    if (argument.partyList.empty()) argument.partyList.push_back(argument.party);
    const auto hasEnemies = [](const Wave& wave) { return !wave.enemies.empty(); };
    // An empty wave list must be ruled out by itself, since all_of is true for an empty range. One
    // wave without enemies is enough to refuse the battle.
    return ASSERTED(!argument.waveList.empty()) &&
           ASSERTED(std::all_of(argument.waveList.begin(), argument.waveList.end(), hasEnemies));
}

// Gathers directories, not files, in a set: fighters that share one cause a single request.
// checkArgument must have run before, as it fills partyList.
void Battle::collectAssetDirectories() {
    const auto addModels = [this](const Entries& entries) {
        for (const auto& entry : entries) _assetDirectories.insert(directoryOf(entry->master->modelPath));
    };
    for (const Wave& wave : getBattleArgument()->waveList) {
        _assetDirectories.insert(directoryOf(wave.background));
        addModels(wave.enemies);
    }
    for (const Party& party : getBattleArgument()->partyList) addModels(party.members);
}

void Battle::downloadAssets() {
    // One bundle at a time: the loop ends as soon as the counter shows one under way. Directories
    // are taken out of the set as they are tried, so none is asked for twice.
    while (_stateCounter == 0 && !_assetDirectories.empty()) {
        const std::string directory = _assetDirectories.extract(_assetDirectories.begin()).value();
        AssetBundle* const bundle = appData().createSubAssetBundle(
            AppData::ASSET_BUNDLE_DL_PATH_MAIN, AppData::SUB_ASSET_BUNDLE_MANAGE_FILE_PATH, directory, nullptr);
        // Without a bundle for this directory there is nothing to wait for, and the next one is
        // tried in the same call.
        if (!bundle) continue;
        // The view is made for the first real download only, then reused. The fade layer is hidden
        // so that it does not cover the progress.
        if (!_downloadView) {
            _downloadView = parts::TipsLoading::create();
            _downloadView->correctAssetBundleError(true);
            addChild(_downloadView);
            _fadeLayer->setVisible(false);
        }
        ++_stateCounter;
        // When the bundle is done the step is entered again for the next directory. The guard
        // keeps the callback from touching a battle that is already gone.
        _downloadView->setDownloadProgress(bundle, whileAlive(this, [this] { goToStep(INIT_DOWNLOAD); }));
    }
    // A bundle is still loading; the clean-up below must wait for the last one.
    if (_stateCounter > 0) return;
    if (_downloadView) std::exchange(_downloadView, nullptr)->removeFromParent();
    _fadeLayer->setVisible(true);
    changeState(State::SETUP);
}

// --- The set-up

void Battle::stateSetup(float) {
    ASSERTED(!_fight);
    // Comes first, because the UI callbacks and the loading of fighters below reach through
    // _fight. The fight gets this battle as its view.
    _fight = std::make_unique<battle::Fight>(*getBattleArgument(), static_cast<FightView&>(*this));
    resetDeltaRate();
    Platform::getInstance()->device()->setKeepScreenEnabled(true);
    camera().setup();

    _battleSE = AudioHandle::create();
    _battleSE->load(SOUND_SHEET);
    _battleSE->setMaxVolume(Audio::getInstance()->getSeVolume());

    if (BuilderNode* const opening = BuilderNode::createFromFile(OPENING_LAYOUT)) {
        opening->autoReleaseWithAnimation();
        addChild(opening);
        opening->runAnimation("in");
    }
    addChild(_effectLayer = SceneNode::create());
    addChild(_waveOverlay = SceneNode::create());
    // Must come before the fighters: createFighter takes the gauge layer and the post-2D layer
    // from the UI.
    setupUI();
    // replaceSide detaches the cursor of its side without a null test, so both must exist before
    // the first party and wave are loaded.
    for (const int side : {PLAYER_SIDE, ENEMY_SIDE})
        get3dLayer()->addChild(_groups[side].turnCursor = parts::BattleTurnCursor::createWithType(side));
    // Each fighter is handed the label cache when created, so it has to be there by then.
    setupCaches();

    // The party goes first, since loading the wave places both sides on the stage.
    loadCurrentParty();
    loadCurrentWave();
    listenToTouches();
    setupDebugMode();
    changeState(State::SCENE_IN);
}

void Battle::setupUI() {
    const Argument& argument = *getBattleArgument();
    _ui = parts::BattleUI::create();
    _ui->_attackTargetPrioritySlot = argument.attackTargetPrioritySlot;
    _ui->_battleType = argument.battleType;
    _ui->enabledRetire(argument.retireEnabled);
    addChild(_ui);
    _ui->setVisible(false);
    _ui->setMenuEnabled(argument.menuEnabled);

    _ui->_onSkillFocused = [this](battle::Skill* skill) { onSkillFocused(skill); };
    // The fighter whose turn it is looks at the target in focus. Between turns there may be no
    // owner, hence the test.
    _ui->_onTargetFocused = [this](Fighter* target) {
        if (Fighter* const owner = Fighter::of(_fight->turns.current.owner)) owner->watch(target);
    };
    // Used for its moment, not as a filter: it lets go of the owner's gaze and accepts whatever
    // target was decided.
    _ui->_targetDecideFilter = [this](Fighter*) {
        if (Fighter* const owner = Fighter::of(_fight->turns.current.owner)) owner->watch(nullptr);
        return true;
    };
    _ui->_onMenuPopup = [this](parts::PopupBattleMenu* menu, bool isOpened) {
        // The menu is new at each opening, so its retire button is wired each time. Closing it
        // only resumes the game.
        if (isOpened) menu->_onRetireButtonTouched = whileAlive(this, [this] { retire(false); });
        pauseGame(isOpened);
    };
    // A skill keeps pace with its camera.
    _ui->_onSpeedChanged = [this] { camera().isAnimating() ? setDeltaRate(1) : resetDeltaRate(); };
}

void Battle::setupCaches() {
    for (const char* const layout : OFTEN_BUILT_LAYOUTS) {
        appData().addFileDataCache(layout);
        _cachedLayouts.emplace_back(layout);
    }
    _labelCache = CachedNode::create();
    for (const char* const layout : LABEL_LAYOUTS) {
        _labelCache->add(layout, parts::createCachedLayout);
        _cachedLayouts.emplace_back(layout);
    }
}

void Battle::listenToTouches() {
    TouchListener* const listener = TouchListener::create();
    // Claims each touch at its start, so that its end is reported too; the fighter is picked on
    // release.
    listener->onTouchBegan = [](Touch*, Event*) { return true; };
    listener->onTouchEnded = [this](Touch* touch, Event*) { pickFighter(touch->location()); };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

// --- Parties and waves

void Battle::loadCurrentParty() {
    replaceSide(PLAYER_SIDE, _fight->getParty().members);
    // Read after the side is replaced, or it would point to the leader who has just left.
    _lastFriendPerformer = Fighter::of(_fight->groups[PLAYER_SIDE].leader);
    preloadSide(PLAYER_SIDE);
}

void Battle::loadCurrentWave() {
    Wave& wave = _fight->getWave();
    // Runs before the wave is read, so what the callback changes in it still counts for the
    // enemies, background and script below.
    call(wave.onLoad);
    replaceSide(ENEMY_SIDE, wave.enemies);
    // The stage writes the location that it chose, which must not stick to the wave.
    std::string location = wave.backgroundOption;
    stage().loadBG(wave.background, wave.enemies, location);
    // A script of the wave's own wins over the boss's. The one found is stored in the wave, so
    // later readers see it as well.
    if (wave.script.empty()) wave.script = findBossScript(wave);
    preloadSide(ENEMY_SIDE);
    const Fighters enemies = getMembers(ENEMY_SIDE);
    // Called once the enemies are placed and preloaded, with their index from 0 in the order of
    // the group.
    for (size_t i = 0; i < enemies.size(); ++i) call(_fight->argument.onEnemyCreated, enemies[i], static_cast<int>(i));
    showWaveLayout(wave.layout);
    // Loading takes time that would otherwise arrive as one long step and make the battle jump.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

void Battle::replaceSide(int side, const Entries& entries) {
    // The story holds the fighters' models.
    removeWaveNovel();
    _groups[side].turnCursor->detach();
    // Taken before the dismissal, because afterwards the group no longer lists them and their
    // nodes could not be removed.
    const Fighters leaving = getMembers(side);
    _fight->dismiss(side);
    _touchedCharacter = nullptr;
    // Refreshed before the nodes go, so that the list holds none of the leaving fighters while
    // they are removed.
    _characters = Fighter::of(_fight->getCharacters());
    for (Fighter* const fighter : leaving) fighter->removeFromParent();
    // Lets go of their voices.
    Audio::getInstance()->update(0);

    for (const auto& entry : entries) createFighter(side, *entry);
    _characters = Fighter::of(_fight->getCharacters());
    // Applied once after the loop, when the whole side has joined, so that late members are
    // covered too.
    _fight->applyLeaderSkill(side);
}

void Battle::createFighter(int side, EntryCharacter& entry) {
    const Argument& argument = _fight->argument;
    Fighter* const fighter = Fighter::create();
    _fight->join(side, *fighter, entry);
    fighter->setTag(fighter->_id);
    // A plain pointer to the entry in the party or wave: the entry must outlive the fighter and
    // stay at its address.
    fighter->setUserData(&entry);
    fighter->_post2dLayer = _ui->getPost2dLayer();
    fighter->_attachedCCBCache = _labelCache;
    fighter->_battleSE = _battleSE;
    // Gives the fighter its model, so it must come before getModel below. Enemies may be drawn
    // with shaders of the battle's choice.
    if (side == ENEMY_SIDE)
        fighter->change(&entry, argument.enemyShaderProgram1, argument.enemyShaderProgram2);
    else
        fighter->change(&entry);

    parts::CharacterModel* const model = fighter->getModel();
    model->setTag(fighter->_id);
    model->setAttachCamera(getCamera());
    model->equipBattleDefault();
    get3dLayer()->addChild(fighter);
    fighter->initGauge(fighter->_isBoss, _ui->getGaugeLayer());
    if (side == PLAYER_SIDE && entry.isRookie) fighter->asRookie();
    // Comes last, so the callback receives a fighter with its model, gauge and place in the scene.
    call(argument.onCharacterCreated, fighter);
}

void Battle::preloadSide(int side) {
    // Kept until the new ones hold what both need.
    const auto previous = std::exchange(_groups[side].preloaders, {});
    // What is preloaded lands in the group's list through preloadBMB. The old list is dropped at
    // the end of this method, so files used by both casts are not loaded twice.
    for (battle::FighterState* const fighter : _fight->groups[side].members) _fight->performances.preloadCharacterData(*fighter);
}

void Battle::preloadBMB(const PerformSkill& performance, const std::string& file) {
    // Held by the performer's side, so it is released when that side's cast is next preloaded.
    getFriendGroupFor(performance.performer()).preloaders.push_back(Bishamon::getInstance()->preload(file));
}

void Battle::showWaveLayout(const std::string& layout) {
    // The overlay's name records the layout on show. Waves in a row with the same layout keep the
    // running node instead of restarting it.
    if (layout == _waveOverlay->getName()) return;
    _waveOverlay->removeAllChildren();
    _waveOverlay->setName(layout);
    // An empty name only clears the overlay. The name was set first, so the next empty one returns
    // early.
    if (layout.empty()) return;
    if (BuilderNode* const node = BuilderNode::createFromFile(layout.c_str())) _waveOverlay->addChild(node);
}

}  // namespace talvek::scene

/*
 * Prepares the battle for one floor of the tower and handles what comes after it.
 * createTowerBattle fills an argument with party, waves and callbacks, through which the enemies
 * get mirror shaders, auras, a flash on entering and smoke on dying; on the top floor the last
 * wave switches all that off. At the end, finish sends the result, bookAndShow stores what the
 * answer brings and opens the result flow, and returnToTower changes the scene when that flow is
 * over.
 */
#include "app/parts/tower/TowerBattle.h"

#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "app/api/tower/ApiQuestChallenge.h"
#include "app/parameter/Graphics.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battleResult/BattleQuestResult.h"
#include "app/parts/quest/QuestFinish.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/tower/QuestChallenge.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace tower = parameter::tower;

namespace {

using scene::Battle;

constexpr auto TOWER_SCENE = "QuestChallenge";
constexpr auto KEY_GLARE = "glare";
constexpr float WIN_CAMERA_DEPTH = 700;
constexpr float ENTRANCE_DELAY = 0.4f, ENTRANCE_FADE_SECONDS = 0.1f;
constexpr float GLARE = 2, GLARE_SECONDS = 1.5f;
constexpr float VANISH_SECONDS = 1, FALL_BLEND = 0.1f;
constexpr float RETURN_DELAY = 0.5f;

struct Effect {
    const char* file;
    Vec3 position;
    float scale, seconds, fadeSeconds;
};
const Effect SPLASH{"ef_atk_sui_ougi_out.bmb", {0, 40, 20}, 1, 1, 0.75f};
const Effect SMOKE{"ef_bt_kinuha_skillB_in_smoke.bmb", {0, 40, 0}, 1.2f, 0.5f, 0.8f};

// --- How the enemies come and go.

void play(const Effect& effect, SceneNode* parent) {
    BishamonDrawNode* const node = BishamonDrawNode::createLoop(effect.file);
    // An effect that can't be created is left out, and the fight goes on without it.
    if (!node) return;
    node->setPosition3D(effect.position);
    node->setScale(effect.scale);
    node->setLifeTime(effect.seconds, effect.fadeSeconds);
    parent->addChild(node);
}

void vanish(CharacterModel* model) {
    // Once the fade has brought the opacity below its maximum, another call does nothing, so sound
    // and smoke don't come twice.
    if (model->getOpacity() < UINT8_MAX) return;
    Audio::getInstance()->playSE("se_4010");
    play(SMOKE, model);
    model->clearAttachModels();
    model->fadeOut(VANISH_SECONDS);
    // A model that was blown off its feet is already down and fades as it lies; the others fall
    // with their dead animation.
    const bool isLying = model->getBasicMotion() == AnimBattleDamageBlowOff;
    if (!isLying)
        model->animate(
            model->getDeadAnimationPath(), [] {}, FALL_BLEND, true);
}

void dressEnemy(BattleCharacter* fighter) {
    // The hook hears of the player's characters too, and those stay as they are.
    if (fighter->_side != battle::ENEMY_SIDE) return;
    fighter->_voiceEnabled = false;
    CharacterModel* const model = fighter->getModel();
    model->addAura("ef_aura_sp01.bmb");
    model->_deadCallback = vanish;
    if (fighter->_isBoss) model->addAura("ef_aura_sp02.bmb");
}

void setGlare(float strength) {
    const auto& toon = parameter::Graphics::getInstance()->toon;
    // The two programs hold separate uniforms, so both need the same strength; either may be null.
    for (CachedGLProgram* const program : {toon.mirrorProgram.get(), toon.skinnedMirrorProgram.get()})
        if (program) program->getCachedState()->set("u_Glare", strength);
}

// A white light that fades from all of the wave's enemies, on the clock of one of them.
void glare(CharacterModel* model) {
    setGlare(GLARE);
    // The time left sits behind a shared pointer because a lambda that isn't mutable can't change
    // its own captures, and copies of it must go on counting together.
    const auto fade = [model, left = std::make_shared<float>(GLARE_SECONDS)](float seconds) {
        *left = std::max(*left - seconds, 0.f);
        // Falls evenly: after 0.75 of the 1.5 seconds the strength is 2 * 0.75 / 1.5 = 1. The
        // clamp above makes the end exactly 0, on which the comparison below relies.
        setGlare(GLARE * *left / GLARE_SECONDS);
        if (*left == 0) model->unschedule(KEY_GLARE);
    };
    model->schedule(fade, KEY_GLARE);
}

void appear(BattleCharacter* fighter, bool isFirst) {
    CharacterModel* const model = fighter->getModel();
    // Sound and glare belong to the whole wave, so only the enemy with index 0 starts them. The
    // glare is set in programs that the enemies share, and a second clock would write over the
    // first.
    if (isFirst) Audio::getInstance()->playSE("se_4009");
    if (fighter->_isBoss) model->animateBasic(AnimBattleBuf, [model] { model->animateBasic(AnimBattleDefault); });
    model->fadeIn(ENTRANCE_FADE_SECONDS);
    if (isFirst) glare(model);
    play(SPLASH, fighter);
}

void letEnemyEnter(BattleCharacter* fighter, int index) {
    CharacterModel* const model = fighter->getModel();
    // Unseen for the 0.4 seconds of the delay, after which appear fades the model in within 0.1.
    model->setOpacity(0);
    const auto enter = [fighter, index] { appear(fighter, index == 0); };
    model->runAction(Sequence::create({Delay::create(ENTRANCE_DELAY), Call::create(enter)}));
}

// Programs and hooks are switched together, so that no enemy gets the mirror's look without its
// entrance or the other way round. The argument only borrows the programs, which Graphics holds.
void setMirrored(Battle::Argument& argument, bool isMirrored) {
    const auto& toon = parameter::Graphics::getInstance()->toon;
    argument.enemyShaderProgram1 = isMirrored ? toon.mirrorProgram.get() : nullptr;
    argument.enemyShaderProgram2 = isMirrored ? toon.skinnedMirrorProgram.get() : nullptr;
    argument.onCharacterCreated = isMirrored ? dressEnemy : nullptr;
    argument.onEnemyCreated = isMirrored ? letEnemyEnter : nullptr;
}

// --- The waves.

void addWave(Battle::Argument& argument, const std::vector<tower::Enemy>& enemies, int bgNo, int waveIndex) {
    Battle::Wave& wave = argument.waveList.emplace_back();
    wave.entryMode = Battle::ENTRY_RUN_IN;
    // The index's last digit comes first and its tens after it: bgNo 3 and index 12 give
    // bg_spc03_wave02_01.c3b.
    wave.background = format("3d/models/bg/bg_spc%02d/bg_spc%02d_wave%02d_%02d.c3b", bgNo, bgNo, waveIndex % 10, waveIndex / 10);
    bool hasBoss = false;
    for (const tower::Enemy& enemy : enemies) {
        // Each enemy gets an entry of its own, so the flags set below don't touch the floor's
        // data.
        const auto entry = wave.enemies.emplace_back(std::make_shared<Battle::EntryCharacter>(*enemy.character));
        entry->isGroupLeader = enemy.group->knockDownFlag;
        entry->isBoss = enemy.group->bossFlag;
        hasBoss = hasBoss || entry->isBoss;
    }
    // One boss anywhere in the wave is enough for the other music.
    wave.bgm = hasBoss ? "sound/bgm/bgm_bt_quest_06" : "sound/bgm/bgm_bt_quest_05";
}

void addWaves(Battle::Argument& argument, const tower::StageDef& floor, const tower::Enemies& enemies) {
    // Asked for with the empty waves counted in, so that leaving one out doesn't shift the
    // backgrounds: if wave 1 is empty, wave 2 still takes indices[2]. The hook set at the end
    // holds a reference to the argument, which therefore has to live until the last wave is
    // loaded.
    const std::vector<int> indices = getWaveIndices(floor.stage->waveIndices, enemies.waves.size());
    // A battle would stand still before a wave without enemies.
    for (size_t wave = 0; wave < enemies.waves.size(); ++wave)
        if (!enemies.waves[wave].empty()) addWave(argument, enemies.waves[wave], floor.stage->bgNo, indices[wave]);
    // At the very top the player meets the real ones.
    if (floor.floor == tower::TOP_FLOOR && !argument.waveList.empty())
        argument.waveList.back().onLoad = [&argument] { setMirrored(argument, false); };
}

// --- The end.

std::string getWinCutin(int floor) {
    // The top floor has to be tested first, since it may be a multiple of FLOORS_PER_LAYER as
    // well.
    const char* const kind = floor == tower::TOP_FLOOR              ? "_Challenge100"
                             : floor % tower::FLOORS_PER_LAYER == 0 ? "_Challenge10"
                                                                    : "";
    return format("ccbi/parts/battle/cutin/BattleWinCutin%s.ccbi", kind);
}

// With the quest whose next floor has just opened, or null.
void returnToTower(const master::ChallengeQuest* advanced) {
    // With null the scene gets no argument and so isn't told of any quest.
    auto* const argument = advanced ? scene::createArgument<scene::QuestChallenge::Argument>() : nullptr;
    if (argument) argument->quest = advanced;
    scene::Manager::getInstance()->changeScene(TOWER_SCENE, argument);
}

void bookAndShow(Battle* battle, const master::ChallengeQuest* quest, int floor, const VariantMap& answer) {
    // Has to be worked out before the quest advances, because that changes the next floor. A
    // defeat, or a win on a floor cleared before, doesn't advance anything.
    const bool isFirstClear = battle->getResult().type == BattleResultType::WIN && floor == tower::getNextFloor(quest);
    if (isFirstClear) player().advanceQuestChallenge(quest);
    api::QuestEnd end = api::readQuestEnd(answer);
    // The rewards are credited while the list is still full; setup takes it away by move further
    // down.
    const bool isAllStored = creditRewards(end.firstClearRewards);
    // Read before applyUserState brings in the new state, as the result flow is given the level
    // before and after.
    const int levelBefore = player().state.level;
    api::QuestFinish::applyUserState(end.userState);

    auto* const flow = BattleQuestResult::create();
    flow->setCustomisedResultAnimationPath(BattleResultType::WIN, getWinCutin(floor));
    flow->setup(battle, isFirstClear, levelBefore, player().state.level, nullptr, std::move(end.firstClearRewards), "", nullptr,
                !isAllStored, {}, true);
    // Only a first clear passes the quest on, so that the tower learns which one has advanced.
    flow->_finishCallback = [flow, advanced = isFirstClear ? quest : nullptr] {
        flow->runAction(Sequence::create({Delay::create(RETURN_DELAY), Call::create([advanced] { returnToTower(advanced); })}));
    };
    battle->addChild(flow);
}

void finish(Battle* battle, const master::ChallengeQuest* quest, int floor) {
    auto* const request = api::QuestChallenge::create();
    // The answer comes later and the lambda holds a bare pointer to the battle, hence the tie to
    // the battle's life.
    request->onFinished(whileAlive(battle, [=](const VariantMap& answer) { bookAndShow(battle, quest, floor, answer); }));
    // After a failure nothing has been booked here, so the way back names no quest. Both handlers
    // are in place before the request is sent.
    leaveOnFailure(request, battle, PopupFrame::ButtonSprite::Quit, [] { returnToTower(nullptr); });
    request->finish(quest->challengeQuestId, floor, quest->difficultyType, battle->getResult());
}

}  // namespace

Battle::Argument* createTowerBattle(const master::ChallengeQuest* quest, const tower::StageDef& floor,
                                    const tower::Enemies& enemies, const QuestParty& party) {
    auto* const argument = scene::createArgument<Battle::Argument>();
    argument->retireEnabled = true;
    argument->title = "ChallengeQuest";
    argument->battleType = BattleType::CHALLENGE_QUEST;
    argument->winAction = Battle::getCharacterHighlightWinAction(WIN_CAMERA_DEPTH);
    setMirrored(*argument, true);
    setSoundOnlyOutcome(*argument);
    for (const auto* const member : party) {
        (void)ASSERTED(!member->isOtherUserCharacter());
        // The battle works on entries made from the members, not on the party's own objects.
        argument->party.members.push_back(std::make_shared<Battle::EntryCharacter>(*member));
    }
    // Comes after setMirrored, whose settings the top floor's last wave takes back when it loads.
    addWaves(*argument, floor, enemies);
    // The floor is the caller's reference, so its number is copied for later. The quest is kept as
    // a pointer and has to outlive the battle.
    argument->onBattleFinished = [quest, number = floor.floor](Battle* battle) { finish(battle, quest, number); };
    return argument;
}

}  // namespace talvek::parts

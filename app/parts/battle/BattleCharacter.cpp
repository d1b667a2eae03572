// The fighter's body, gauge and sounds. What floats around it is in BattleCharacterLabels.cpp.
#include "app/parts/battle/BattleCharacter.h"

#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/battle/BattleAffinityIcon.h"
#include "app/parts/battle/BattleCharacterBossGauge.h"
#include "app/parts/battle/CachedLayout.h"
#include "app/parts/battle/Yaw.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/model/Skeleton.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/CachedNode.h"
#include "lib/cc/NodeUtil.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::parts {

using battle::StatusType;

namespace {

constexpr auto STATUS_ICON = "ccbi/parts/battle/BattleCharacterStatusIcon.ccbi";
constexpr float STATUS_COUNT_OUTLINE = 2;
constexpr float GAUGE_BELOW_FEET = 32, GAUGE_ABOVE_HEAD = 24;

constexpr float HITSTOP_FRAMES_PER_SECOND = 30;
constexpr float FLASH_SECONDS = 0.3f;
constexpr float DISSOLVE_SECONDS = 1, FUMES_SECONDS = 0.5f, FUMES_FADE_SECONDS = 0.8f;

constexpr int VOICE_PRIORITY = 10;
// The first of two lines "battle_NNN", and how late it may come.
constexpr int DAMAGE_LINE = 5, BUF_LINE = 17;
constexpr float DAMAGE_VOICE_DELAY = 0.1f, BUF_VOICE_DELAY = 0.15f;

// updateIdleState copies these pairs into the model's flags; a status that is not listed leaves
// the model's look alone.
constexpr std::pair<StatusType, CharacterModel::StatusBit> STATUS_LOOKS[] = {
    {StatusType::DAMAGE, CharacterModel::StatusPoison},   {StatusType::SLEEP, CharacterModel::StatusSleep},
    {StatusType::STUN, CharacterModel::StatusStun},       {StatusType::FREEZE, CharacterModel::StatusFreeze},
    {StatusType::SILENCE, CharacterModel::StatusSilence}, {StatusType::BURN, CharacterModel::StatusBurn},
};

// A maximum of zero gives an empty bar instead of a division by zero.
float rateOf(float value, float whole) { return whole > 0 ? value / whole : 0; }

}  // namespace

bool playCue(const AudioHandle::Shared& sheet, const std::string& cue, float volume) {
    // Returns before anything plays, so that playBattleSEDirect can fall back on the common sound
    // of the same name.
    if (!sheet || !sheet->existCue(cue)) return false;
    // The volume is changed on a clone, so the sheet shared by the whole battle keeps its own.
    const AudioHandle::Shared sound = sheet->clone();
    sound->play(cue, 0);
    sound->setMaxVolume(sound->getVolume() * volume);
    return true;
}

std::vector<BattleCharacter*> BattleCharacter::of(const battle::Fighters& states) {
    std::vector<BattleCharacter*> fighters;
    for (FighterState* const state : states) fighters.push_back(of(state));
    return fighters;
}

// This scheduler is the fighter's clock: createModel and lendClock hand it on, and update advances
// it.
BattleCharacter::BattleCharacter() { NodeUtil::setIndependentScheduler(this); }

// The gauge and the affinity icon are children of other nodes, not of the fighter, so they would
// stay on screen if they were not taken down here.
BattleCharacter::~BattleCharacter() {
    for (SceneNode* const node : std::initializer_list<SceneNode*>{_gauge, _targetCursor, _affinityIcon})
        if (node) node->removeFromParent();
}

// --- Set-up

void BattleCharacter::change(const parameter::user::BattleCharacter* record, CachedGLProgram* toonProgram,
                             CachedGLProgram* skinnedToonProgram) {
    // A second call ends here, before it could build the state again or replace the model.
    if (!ASSERTED(!_model)) return;
    build(record);
    setName(record->name);
    createModel(toonProgram, skinnedToonProgram);

    _voice = AudioHandle::create();
    _voice->load(voice::getCharacterVoicePath(record->master));
    _voice->setMaxVolume(Audio::getInstance()->getVoiceVolume());

    _affinityIcon = dynamic_cast<BattleAffinityIcon*>(createCachedLayout(BattleAffinityIcon::LAYOUT_FILE_PATH));
    // The layer must be set before change is called. The icon is drawn in that layer, while
    // attach2dNode ties it to the model.
    if (!ASSERTED(_affinityIcon && _post2dLayer)) return;
    _model->attach2dNode(_affinityIcon, {});
    _post2dLayer->addChild(_affinityIcon);
}

void BattleCharacter::createModel(CachedGLProgram* toonProgram, CachedGLProgram* skinnedToonProgram) {
    _model = CharacterModel::create();
    // With the fighter's scheduler and action manager the model stands still during a hitstop,
    // together with everything else on that clock.
    _model->setScheduler(getScheduler());
    _model->setActionManager(getActionManager());
    _model->_toonProgram = toonProgram;
    _model->_skinnedToonProgram = skinnedToonProgram;
    _model->initWithData(_data->master);
    _model->animateBasic(AnimDefault);
    addChild(_model);
    // Only monsters dissolve when dead; other fighters get no callback here.
    if (_model->isMonster()) _model->_deadCallback = [this](CharacterModel*) { dissolve(); };
}

void BattleCharacter::initGauge(bool isBoss, SceneNode* parent) {
    const bool isEnemy = _side == battle::ENEMY_SIDE;
    // Needs the model, so change comes first. An enemy whose model is 150 high has its gauge at
    // 174; a fighter of the player's side has it at -32.
    initGauge(isEnemy ? _model->getHeight() + GAUGE_ABOVE_HEAD : -GAUGE_BELOW_FEET, isBoss, parent);
    if (isEnemy && _gauge) _gauge->asEnemy();
}

void BattleCharacter::initGauge(float height, bool isBoss, SceneNode* parent) {
    _isBoss = isBoss;
    if (!_gauge) {
        _gauge = isBoss ? BattleCharacterBossGauge::create(_data) : BattleCharacterGauge::create();
        if (!ASSERTED(_gauge)) return;
        const Size window = Engine::getInstance()->windowSize();
        if (isBoss)
            _gauge->setPosition(window.width / 2, window.height);
        else
            _model->attach2dNode(_gauge, {0, height, 0}, _model->getReferenceNode());
    }
    _gauge->setElement(getElement());
    // The bars start full and empty whatever the state holds; refreshGauge brings in the real
    // values.
    _gauge->setHpRate(1, false);
    _gauge->setGaugeRate(0, false);
    const auto* const rank = rules().findProduceTotalRank(_data->rank);
    if (rank) _gauge->setRank(rank->rankInitialId);
    // A total without a rank entry hides the mark instead of showing a wrong one.
    _gauge->setRankVisible(rank);
    if (ASSERTED(parent)) parent->addChild(_gauge);
}

// Comes after initGauge, which decides the rank's visibility itself and would show the mark again.
void BattleCharacter::asRookie() {
    _isRookie = true;
    if (ASSERTED(_gauge)) _gauge->setRankVisible(false);
}

void BattleCharacter::setBasePosition(const Vec3& position) {
    _basePosition = position;
    setPosition3D(position);
}

void BattleCharacter::setBaseRotation(const Vec3& degrees) {
    _baseRotation = degrees;
    setRotation3D(degrees);
}

// --- The gauge

void BattleCharacter::refreshGauge() {
    if (!_gauge) return;
    // The rate is taken of the uncut maximum. With 1000 of it and a cut to 0.8, a fighter with 800
    // HP fills the bar to 0.8, just where the part covered by setHpMaxRate begins.
    _gauge->setHpRate(rateOf(_power.hp, _pureHpMax), false);
    onGaugeChanged(false);
}

void BattleCharacter::refreshGaugeWithParamType(int type) {
    // Other parameters have no bar, so a change of them needs no redraw.
    if (type == Power::HP_MAX || type == Power::HP || type == Power::GAUGE) refreshGauge();
}

void BattleCharacter::onHpChanged() {
    if (_gauge) _gauge->setHpRate(rateOf(_power.hp, _pureHpMax), true);
}

void BattleCharacter::onHpMaxCut(float remainingRate) {
    if (!_gauge) return;
    _gauge->setHpMaxRate(remainingRate);
    _gauge->setHpRate(rateOf(_power.hp, _pureHpMax), false);
}

void BattleCharacter::onGaugeChanged(bool animate) {
    if (_gauge) _gauge->setGaugeRate(rateOf(_power.gauge, _power.gaugeMax), animate);
}

// --- Status effects

void BattleCharacter::onStatusEffectStored(const StatusEffect& effect) {
    if (effect.master->type == StatusType::FREEZE) _model->animateBasic(AnimBattleDefault, nullptr, 0);
    BuilderNode* const icon = _gauge ? createCachedLayout(STATUS_ICON) : nullptr;
    if (!icon) return;
    icon->setSpriteTexture("icon", effect.master->iconPath);
    if (auto* const count = icon->getVariableAs<Label*>("count")) count->setOutline(Color4B::BLACK, STATUS_COUNT_OUTLINE);
    // The key is the effect's address, so the later calls must pass the same object. The entry has
    // to exist before onStatusEffectTurnsChanged, which looks the icon up to write its first
    // count.
    _statusIcons[&effect] = icon;
    onStatusEffectTurnsChanged(effect);
    _gauge->addIcon(icon);
}

void BattleCharacter::onStatusEffectTurnsChanged(const StatusEffect& effect) {
    const auto icon = _statusIcons.find(&effect);
    if (icon != _statusIcons.end()) icon->second->setLabelText("count", "%d", effect.turns);
}

void BattleCharacter::onStatusEffectRemoved(const StatusEffect& effect) {
    const auto icon = _statusIcons.find(&effect);
    // An effect stored without a gauge or layout has no entry. Where there is one there was a
    // gauge too, which is why it is used below without a check.
    if (icon == _statusIcons.end()) return;
    icon->second->removeFromParent();
    _statusIcons.erase(icon);
    // The icons behind the removed one move up to close the gap.
    _gauge->replaceIcons();
}

void BattleCharacter::updateIdleState() {
    const auto before = _model->_statusFlags;
    for (const auto& [type, bit] : STATUS_LOOKS) _model->_statusFlags[bit] = findStatusEffect(type) != nullptr;
    // The idle motion is chosen anew only if a flag really changed and the fighter is idling, so a
    // hit or a fall in progress is not cut short.
    if (_model->_statusFlags != before && _model->getBasicMotion() == AnimBattleDefault) standUpOrFall();
}

// --- Motion

void BattleCharacter::watch(BattleCharacter* other) {
    _model->watch(other ? other->_model->getAttachNode(CharacterModel::Bone_Head) : nullptr);
}

// Only the yaw is taken, so the fighter stays upright when the point is higher or lower. The base
// rotation is kept for the way back.
void BattleCharacter::faceTo(const Vec3& point) { setRotation3D({0, yawOf(point - getPosition3D()), 0}); }

void BattleCharacter::standUpOrFall() { _model->animateBasic(_power.hp > 0 ? AnimBattleDefault : AnimBattleDead); }

void BattleCharacter::onDamageMotion(HitType hitType, DamageAnimation animation) {
    if (animation == DamageAnimation::NONE) {
        // Without a damage motion nothing else would lay down a fighter whose HP ran out; a living
        // one goes on with what it was doing.
        if (_power.hp <= 0) _model->animateBasic(AnimBattleDead);
        return;
    }
    const bool isHeavy = hitType == HitType::CRITICAL || hitType == HitType::HARD;
    _model->_forceRestart = true;
    switch (animation) {
        case DamageAnimation::DEFAULT: return _model->animateBasic(isHeavy ? AnimBattleDamageImpact : AnimBattleDamage);
        case DamageAnimation::HIT_RIGHT: return _model->animateBasic(AnimBattleDamageHitRight);
        case DamageAnimation::HIT_LEFT: return _model->animateBasic(AnimBattleDamageHitLeft);
        case DamageAnimation::BLOW_OFF: return animateBlowOff();
        default: return;
    }
}

void BattleCharacter::animateBlowOff() {
    _model->animateBasic(AnimBattleDamageBlowOff, [this] { endBlowOff(); });
}

// A monster goes back to its stance and a living fighter gets up, while a dead one goes into the
// motion for lying down. HP is read at landing, and again by standUpOrFall after getting up, as it
// may have changed meanwhile.
void BattleCharacter::endBlowOff() {
    if (_model->isMonster()) return _model->animateBasic(AnimBattleDefault);
    if (_power.hp > 0)
        return _model->animate(_model->getCharacterFilePath("3d/anim/battle/%s_hitblow_ed.c3b"), [this] { standUpOrFall(); });
    // The callback is looked up when the motion calls this, so one that was set after the landing
    // counts too.
    const auto stayDown = [this] { call(_model->_deadCallback, _model.get()); };
    _model->animate(_model->getCharacterFilePath("3d/anim/battle/%s_hitblow_lp.c3b"), stayDown, CharacterModel::DEFAULT_BLEND,
                    true);
}

void BattleCharacter::flash(const Color3B& color) {
    _model->setColor(color);
    _model->tintTo(FLASH_SECONDS, Color3B::WHITE);
}

void BattleCharacter::onAbsorbed() {
    playVoice("vo_003");
    playBattleSE("se_4103", 1, 0);
    playOneShotEffect("ef_bf_shield_up.bmb");
}

void BattleCharacter::onShieldBroken() { playBattleSE("se_4202", 1, 0); }

// Monsters do not wait for the landing, since endBlowOff would put them back into their stance.
// For the others endBlowOff sees that no HP is left.
void BattleCharacter::onFallen() {
    _model->clearAttachModels();
    // Who is still flying lies down when landing.
    if (_model->isMonster() || _model->getBasicMotion() != AnimBattleDamageBlowOff) _model->animateBasic(AnimBattleDead);
    if (_gauge) _gauge->setVisible(false);
}

void BattleCharacter::dissolve() {
    // A model that is already fading is below full opacity, so a repeated callback does not start
    // the sound, the fumes and the fade again. onRevived restores the opacity, after which the
    // fighter can dissolve once more.
    if (_model->getOpacity() < UINT8_MAX) return;
    Audio::getInstance()->playSE("se_3013");
    if (BishamonDrawNode* const fumes = BishamonDrawNode::createLoop("ef_bf_poison.bmb")) {
        fumes->setLifeTime(FUMES_SECONDS, FUMES_FADE_SECONDS);
        _model->addChild(fumes);
    }
    _model->fadeOut(DISSOLVE_SECONDS);
}

void BattleCharacter::onRevived() {
    _model->animateBasic(AnimBattleDefault);
    _model->setOpacity(UINT8_MAX);
    setVisible(true);
}

void BattleCharacter::playOneShotEffect(const std::string& file) {
    if (BishamonDrawNode* const effect = BishamonDrawNode::createOneShot(file)) addChild(effect);
}

void BattleCharacter::lendClock(SceneNode* effect) {
    effect->setScheduler(getScheduler());
    effect->setActionManager(getActionManager());
    // The weak pointers do not keep an effect alive. Dropping the dead ones at each loan keeps the
    // list from growing through a long battle.
    const auto isGone = [](const WeakPtr<SceneNode>& borrower) { return !borrower; };
    _borrowers.erase(std::remove_if(_borrowers.begin(), _borrowers.end(), isGone), _borrowers.end());
    _borrowers.emplace_back(effect);
}

// --- Sound

void BattleCharacter::playVoice(const std::string& cue) {
    // Checked at the moment of speaking, so a line queued by sayLater is lost if the fighter is
    // frozen by then.
    if (_voiceEnabled && _voice && !findStatusEffect(StatusType::FREEZE)) _voice->play(cue, VOICE_PRIORITY);
}

void BattleCharacter::playVoice(voice::Character kind) { playVoice(voice::getCharacterVoiceName(kind)); }

void BattleCharacter::playBufVoice() {
    // While the flag stands further calls do nothing, so several buffs in a row give one line.
    if (_bufVoicePlayed) return;
    _bufVoicePlayed = true;
    sayLater(BUF_LINE, BUF_VOICE_DELAY);
}

void BattleCharacter::playDamageVoice() { sayLater(DAMAGE_LINE, DAMAGE_VOICE_DELAY); }

void BattleCharacter::sayLater(int firstLine, float longestDelay) {
    // Picks one of two neighbouring lines: 5 gives "battle_005" or "battle_006". There is room for
    // one pending line, so a newer one replaces it along with its delay.
    _pendingVoice = format("battle_%03d", randomInt() % 2 ? firstLine : firstLine + 1);
    _pendingVoiceDelay = randomFloat() * longestDelay;
}

void BattleCharacter::playBattleSE(const std::string& name, float volume, float delay) {
    // Without a delay the sound starts within this call; otherwise updateSounds counts it down on
    // the fighter's clock, and a hitstop holds it back.
    if (delay > 0)
        _pendingSounds.push_back({name, volume, delay});
    else
        playBattleSEDirect(name, volume);
}

void BattleCharacter::playBattleSEDirect(const std::string& name, float volume) {
    if (!playCue(_battleSE, name, volume)) Audio::getInstance()->playSE(name);
}

void BattleCharacter::updateSounds(float seconds) {
    for (PendingSound& sound : _pendingSounds) {
        sound.delay -= seconds;
        if (sound.delay <= 0) playBattleSEDirect(sound.name, sound.volume);
    }
    // Played sounds are erased in a second pass, as erasing them in the loop above would upset its
    // iteration. A delay of 0.05 at 30 updates a second is down to about 0.017 after the first and
    // plays on the second.
    const auto isPlayed = [](const PendingSound& sound) { return sound.delay <= 0; };
    _pendingSounds.erase(std::remove_if(_pendingSounds.begin(), _pendingSounds.end(), isPlayed), _pendingSounds.end());

    if (_pendingVoice.empty()) return;
    _pendingVoiceDelay -= seconds;
    // The exchange empties the pending line, so it is tried once, even if playVoice stays silent.
    if (_pendingVoiceDelay <= 0) playVoice(std::exchange(_pendingVoice, ""));
}

// --- In time

void BattleCharacter::update(float seconds) {
    _labelsThisFrame = 0;
    if (_hitstopFrames >= 1) {
        const float frames = seconds * getScheduler()->getTimeScale() * HITSTOP_FRAMES_PER_SECOND;
        _hitstopFrames = int(std::max(double(_hitstopFrames) - frames, 0.));
        // From here on no time passes for this fighter: its model, lent effects, sounds, reward
        // timer, gauge and tags all stop together. The count above uses the real time, or the stop
        // would never end.
        seconds = 0;
    }
    getScheduler()->update(seconds);
    updateSounds(seconds);
    *_rewardTimer = std::max(*_rewardTimer - seconds, 0.f);
    if (_gauge) {
        // Set anew on each update, so the gauge hidden by onFallen comes back by itself after a
        // revival.
        _gauge->setVisible(isVisible() && isAlive());
        _gauge->update(seconds);
    }
    // Waiting tags are dropped while the fighter is hidden, so they do not all come out when it
    // appears again.
    if (!isVisible()) return _tagEmitter.clear();
    if (const auto due = _tagEmitter.update(seconds)) emitTag(due->tag, due->row);
}

void BattleCharacter::onExit() {
    SceneNode::onExit();
    while (!_attachedNodes.empty()) removeAttachedNode(_attachedNodes.back());
    // Nobody would advance their clock any more.
    for (const auto& effect : std::exchange(_borrowers, {}))
        if (effect) effect->removeFromParent();
}

}  // namespace talvek::parts

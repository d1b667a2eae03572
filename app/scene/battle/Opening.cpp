// How a round opens: the party comes in, the cut-ins pass, the items are used.

#include "app/3d/CharacterModel.h"
#include "app/battle/Fight.h"
#include "app/battle/Lists.h"
#include "app/battle/Rules.h"
#include "app/parameter/master/ItemTables.h"
#include "app/parts/battle/BattleNovel.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/chat/Chat.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/battle/Camera.h"
#include "app/scene/battle/Effects.h"
#include "app/scene/battle/Motions.h"
#include "engine/action/Actions.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::scene {

using battle::ENEMY_SIDE;
using battle::PLAYER_SIDE;
using parameter::master::Item;

namespace {

// IN_STORY is only for waves with a script; beginRound jumps past it for the others.
enum SceneInStep { IN_BEGIN, IN_STORY, IN_ENTER, IN_UNCOVER };
enum ReadyStep { READY_STAND, READY_START_CUT_IN, READY_WAVE_CUT_IN, READY_GO };
enum ItemStep { ITEM_SHOW, ITEM_APPLY };

constexpr uint8_t OPAQUE = 255;
constexpr float UNCOVER_SECONDS = 0.4f, STORY_UNCOVER_SECONDS = 1;
constexpr float STAND_SPREAD = 0.4f;
constexpr int READY_VOICE = 1;
constexpr float READY_VOICE_DELAY = 0.5f;

// Longer than the picture's own sequence, which takes 0.6 + 0.35 + 0.5 = 1.45 seconds, so the item
// takes effect just after that ends.
constexpr float ITEM_SECONDS = 1.55f;
constexpr float ITEM_DELAY = 0.6f, ITEM_RISE_SECONDS = 0.35f, ITEM_FADE_SECONDS = 0.25f, ITEM_STAY_SECONDS = 0.5f;
constexpr float ITEM_RISE = 64;

// Whom an item is used on, and how that looks.
struct ItemUse {
    int side;
    const char* effect;
    float scale;
    const char* sound;
};
constexpr ItemUse ON_PARTY{PLAYER_SIDE, "particle_blink.bmb", 5, "se_test002"};
constexpr ItemUse ON_ENEMIES{ENEMY_SIDE, "11_energyball_fix.bmb", 0.5f, "se_test003"};

// Rests on the order of StatusType: everything up to and including DEBUF goes to the party,
// everything after it to the enemies.
const ItemUse& useOf(const Item& item) {
    return battle::StatusType{item.effectCategory} <= battle::StatusType::DEBUF ? ON_PARTY : ON_ENEMIES;
}

void playItemEffect(const ItemUse& use, const Battle::Fighters& fighters) {
    for (Battle::Fighter* const fighter : fighters) {
        BishamonDrawNode* const effect = BishamonDrawNode::createOneShot(use.effect);
        // A missing effect skips only its fighter. The sound below plays once for the whole group
        // in any case.
        if (!effect) continue;
        effect->setPositionY(fighter->getModel()->getHeight() / 2);
        effect->setScale(use.scale);
        fighter->addChild(effect);
    }
    Audio::getInstance()->playSE(use.sound);
}

}  // namespace

// --- The party comes in

void Battle::stateSceneIn(float) {
    switch (_stateStep) {
        // Chooses the next step itself, so nextStep must not follow here as it does after the
        // story.
        case IN_BEGIN: return beginRound();
        case IN_STORY: startWaveNovel(); return nextStep();
        case IN_ENTER:
            if (enterField()) nextStep();
            return;
        case IN_UNCOVER:
            // The party may arrive before the screen is clear, and the round is not ready until
            // that fade has ended.
            if (_fadeLayer->actionCount() > 0) return;
            fadeTo(0, UNCOVER_SECONDS, BlendMode::alpha);
            return changeState(State::READY);
    }
}

void Battle::beginRound() {
    const Wave& wave = _fight->getWave();
    _ui->setVisible(false);
    _fight->turns.startRound();
    // A copy and not read from the wave later, because startWaveNovel overrides it.
    _entryMode = wave.entryMode;
    ++_sceneInCount;
    // The novel of the round before has to go before a new one can take its place.
    removeWaveNovel();
    // A wave with a script leaves here, so the music and the uncovering below are only for waves
    // without one.
    if (!wave.script.empty()) return goToStep(IN_STORY);

    Audio::getInstance()->playBGM(wave.bgm.empty() ? _fight->argument.bgm : wave.bgm, 0);
    _fadeLayer->setOpacity(OPAQUE);
    fadeTo(0, UNCOVER_SECONDS, BlendMode::alpha);
    goToStep(IN_ENTER);
}

void Battle::startWaveNovel() {
    // Whatever the wave says, after a script the party stands in its place and does not run in.
    _entryMode = ENTRY_STAND;
    _waveNovel = parts::BattleNovel::createWithScript(_fight->getWave().script);
    // Without a novel the round still opens: the fade below runs either way.
    if (_waveNovel) {
        _waveNovel->_ownerScene = this;
        _waveNovel->_scriptFinishedCallback = [this, story = _waveNovel.get()](parts::Novel*) {
            // A script that broke off while it held the battle would hold it for ever, with the menu out of reach.
            if (!story->_isHoldingBattle) return;
            _stateHold = false;
            restoreStage();
            fadeTo(0, UNCOVER_SECONDS, BlendMode::alpha);
        };
        // Just below the fade layer, so that the fade covers the story too.
        addChild(_waveNovel, FADE_Z - 1);
        _waveNovel->start();
    }
    _fadeLayer->setOpacity(OPAQUE);
    fadeTo(0, STORY_UNCOVER_SECONDS, BlendMode::additive);
}

void Battle::removeWaveNovel() {
    if (_waveNovel) _waveNovel->removeFromParent();
    _waveNovel = nullptr;
    _waveNovelStateMask = 0;
}

// True when the party has arrived.
bool Battle::enterField() {
    const Fighters party = getMembers(PLAYER_SIDE);
    // Motions are started only in the first frame; later calls just look whether they have ended.
    const bool isFirstFrame = _stateCounter++ == 0;
    if (_entryMode == ENTRY_RUN_IN) {
        if (isFirstFrame)
            for (Fighter* const member : party) motions::runIn(*member);
        // All start together and run equally long, so the first member speaks for the rest. An
        // empty party has arrived at once.
        return party.empty() || party.front()->actionCount() == 0;
    }
    if (_entryMode != ENTRY_STAND) return true;
    if (isFirstFrame)
        for (Fighter* const member : party) member->getModel()->animateBasic(parts::AnimBattleDefault);
    // Never true in the frame that starts the motions. After that the stage's camera decides when
    // the party counts as arrived.
    return !isFirstFrame && !camera().isAnimating();
}

// --- The cut-ins

void Battle::stateReady(float) {
    // Before the check of the counter, so the player can choose an enemy while a cut-in plays.
    effects().updateTargetFocus();
    if (_stateCounter > 0) return;
    switch (_stateStep) {
        case READY_STAND:
            // A random wait of up to 0.4 seconds each, so that the members don't all fall into
            // their stance at the same moment.
            for (Fighter* const member : getMembers(PLAYER_SIDE))
                motions::after(STAND_SPREAD * randomFloat(), *member, [member] { motions::standOrLie(*member); });
            return nextStep();
        case READY_START_CUT_IN: return announceRound();
        case READY_WAVE_CUT_IN:
            _ui->setVisible(true);
            _ui->setAutoLayout();
            return awaitCutIn(_fight->argument.onWaveNode);
        case READY_GO:
            if (allowChat()) parts::Chat::getInstance()->show();
            return changeState(State::ITEM);
    }
}

void Battle::announceRound() {
    // Only the first wave is greeted with a voice; in later ones the speaker is null.
    if (Fighter* const speaker = getWaveIndex() == 0 ? battle::pickRandom(getMembers(PLAYER_SIDE)) : nullptr)
        motions::after(READY_VOICE_DELAY, *speaker, [speaker] { speaker->playBattleVoice(READY_VOICE); });
    // The hook runs before the start cut-in is asked for.
    call(_fight->argument.onReady, this);
    awaitCutIn(_fight->argument.onStartNode);
}

// --- The items

void Battle::stateItem(float) {
    effects().updateTargetFocus();
    if (!_ui->isDisplayed() && _stateStep == ITEM_SHOW) {
        _ui->setVisible(true);
        _ui->setAutoLayout();
    }
    const std::vector<const Item*>& items = _fight->argument.itemList;
    const Fighters party = getMembers(PLAYER_SIDE);
    // Ends the state without items, after the last one, or without a party to use them. With two
    // items the cursor goes from 0 to 2 and the third look leads on to the turn.
    if (!ASSERTED(!party.empty()) || _itemCursor >= items.size()) return changeState(State::WAIT_TURN);

    const Item& item = *items[_itemCursor];
    if (_stateStep == ITEM_SHOW) {
        showItem(item, *party.front());
        nextStep();
    } else if (_stateTime > ITEM_SECONDS) {
        // The first member is the one who uses the item, whichever side it works on. NO_TEST
        // leaves out the hit test.
        for (Fighter* const fighter : getMembers(useOf(item).side))
            battle::tryStatusEffect(*party.front(), *fighter, nullptr, battle::StatusType{item.effectCategory}, item.effectValue,
                                    0, battle::HitTestPolicy::NO_TEST);
        ++_itemCursor;
        goToStep(ITEM_SHOW);
    }
}

void Battle::showItem(const Item& item, Fighter& user) {
    Sprite* const picture = Sprite::create(item.getImagePath());
    // Only the show is lost without a picture; stateItem still applies the item when its time is
    // up.
    if (!picture) return;
    picture->setOpacity(0);
    // The fighters are looked up when the effect plays, not now. The reference to the use stays
    // valid because it names one of the two constants above.
    const auto takeEffect = whileAlive(this, [this, &use = useOf(item)] { playItemEffect(use, getMembers(use.side)); });
    const auto createAction = [takeEffect] {
        // After 0.6 seconds the effect starts and the picture appears, rising by 64. It is
        // invisible until then, as its opacity begins at 0.
        return Sequence::create(
            {Delay::create(ITEM_DELAY), Call::create(takeEffect),
             Together::create({MoveBy::create(ITEM_RISE_SECONDS, Vec2(0, ITEM_RISE)), FadeIn::create(ITEM_FADE_SECONDS)}),
             Delay::create(ITEM_STAY_SECONDS)});
    };
    user.addAction2dNode(picture, 0, createAction, true, nullptr);
}

}  // namespace talvek::scene

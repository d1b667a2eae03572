/*
 * Plays a story that is written as a Lua script. The script runs until it yields, usually after a
 * command has put the player into a state, and update() calls that state's function in each frame.
 * When the state is done, returnToIdle() resumes the script, and once the script no longer yields,
 * stateIdle() finishes the story. Characters and screen effects run on a private clock that
 * carries the speed setting, while layout and title have clocks of their own, all advanced by
 * update(). Pauses are counted by reason, so that several can overlap.
 */
#include "app/parts/novel/Novel.h"

#include <algorithm>
#include <utility>

#include "app/3d/CharacterModel.h"
#include "app/gui/KeywordMapping.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonSkip.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/NovelBackgraound.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/novel/NovelScreenAnimation.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/novel/commands/Commands.h"
#include "app/parts/popup/base/PopupTextChoices.h"
#include "app/parts/produce/PopupProduceLog.h"
#include "app/scene/SceneBase.h"
#include "engine/action/ActionManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/AudioHandle.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/StringUtil.h"
#include "lib/cc/Listen.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts {

namespace {

// finish() finds the button by this name.
constexpr auto SKIP_BUTTON_NAME = "Novel::skip";
constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/Novel.ccbi";
constexpr const char* STANDS[] = {"standL1", "standL2", "standR1", "standR2"};
constexpr float STAND_SCALE = 0.8f;
constexpr uint8_t DIMMED = 120;

// This applies to each speed other than X1.
constexpr float FAST_RATE = 5;
// These steps come on top of the normal one, so a frame can take up to four.
constexpr int FAST_FORWARD_STEPS = 3;
constexpr float LETTERS_PER_SECOND = 20;
constexpr float AUTO_PAUSE = 0.2f, PRESET_CHOICE_DELAY = 0.6f;
constexpr float TAP_DISTANCE = 4;
constexpr size_t LOG_LIMIT = 100;
constexpr int MOST_EXP_ROWS = 4;
// The pause runs on the player itself and the shake on the text label.
constexpr int TAG_AUTO_PAUSE = 0, TAG_SHAKE = 1;
// These reasons also stop the children, while others stop only the player itself.
constexpr unsigned FOR_ALL_IN_IT = Novel::LOG | Novel::CHAT;

// In a coloured text its angle brackets would be taken for those of a colour.
std::string playerName() {
    // A player called "<A>" is shown as "＜A＞".
    std::string name = player().name;
    StringUtil::replace(name, "<", "＜");
    StringUtil::replace(name, ">", "＞");
    return name;
}

}  // namespace

Novel::t3D::t3D() = default;

Novel::t3D::~t3D() = default;

// The handle is the model's tag. Null means that no model has it.
CharacterModel* Novel::t3D::findCharacterModel(int handle) const {
    for (const auto& model : models)
        if (model->getTag() == handle) return model;
    return nullptr;
}

// --- Set-up

Novel* Novel::createWithScript(const std::string& path) {
    Novel* const player = make<Novel>();
    // This only loads the script. It runs after start().
    if (player) player->loadScript(path);
    return player;
}

Novel::Novel() = default;

Novel::~Novel() = default;

bool Novel::init() {
    if (!SceneNode::init()) return false;
    setContentSize(Engine::getInstance()->windowSize());
    _background = make<NovelBackgraound>();
    addChild(_background, Z_BACKGROUND);
    if (!initLayout()) return false;
    _screenAnimation = make<NovelScreenAnimation>();
    addChild(_screenAnimation);
    initLua();
    initInput();
    if (!initFooter()) return false;
    // The private clock has to exist before the speed is set, as setSpeedRate() scales it. That
    // call also needs the footer, the text box and the stands.
    setNovelSpeedSchejuler();
    setSpeedRate(_footer->getSpeedType());
    return true;
}

bool Novel::initLayout() {
    _novelLayout = BuilderNode::createFromFile(LAYOUT_FILE_PATH);
    if (!ASSERTED(_novelLayout)) return false;
    addChild(_novelLayout, Z_LAYOUT);
    _textBox = _novelLayout->getVariableAs<NovelTextBox*>("textBox1");
    _leftLocator = _novelLayout->getVariable("chLocateL");
    _rightLocator = _novelLayout->getVariable("chLocateR");
    _referenceImage = _novelLayout->getVariableAs<Sprite*>("_referenceImage");
    if (!ASSERTED(_textBox && _textBox->getTextLabel() && _leftLocator && _rightLocator && _referenceImage)) return false;
    _referenceImage->setVisible(false);
    // shakeText() moves the label around this place and brings it back here.
    _textPosition = _textBox->getTextLabel()->getPosition();

    for (size_t i = 0; i < _stands.size(); ++i) {
        CharacterAnimation* const stand = _stands[i] = _novelLayout->getVariableAs<CharacterAnimation*>(STANDS[i]);
        if (!ASSERTED(stand)) return false;
        stand->setOpacity(0);
        stand->setScale(STAND_SCALE);
        stand->setType(i < 2 ? CharacterAnimation::LEFT : CharacterAnimation::RIGHT);
    }
    // Of each side's two stands, the first is the one that speaks at the beginning.
    _leftCharacter = _stands[0];
    _rightCharacter = _stands[2];
    return true;
}

void Novel::initLua() {
    if (!ASSERTED(!_lua)) return;
    _lua = make<LuaEngine>();
    _lua->setUserPointer(this);
    novel::addCommands(*_lua);
    novel::addConstants(*_lua);
}

void Novel::initInput() {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch*, Event*) {
        // While the 3D viewer is enabled the touch is declined, so it cannot turn a page.
        if (_ownerScene && _ownerScene->getCamera() && _ownerScene->getCamera()->enabledViewer()) return false;
        _advanceRequested = false;
        return true;
    };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // A finger that moved is a drag and not a tap: an offset of (3, 2) is about 3.6 long and
        // still counts, one of (4, 0) does not.
        if ((touch->previous() - touch->start()).length() < TAP_DISTANCE) advance();
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
    listen(this, event::STORY_TAPPED, [this] { advance(); });
}

bool Novel::initFooter() {
    _footer = NovelFooter::create();
    if (!ASSERTED(_footer)) return false;
    _footer->logCallback = [this] { openLog(); };
    _footer->speedCallback = [this](NovelSpeedType type) { setSpeedRate(type); };
    addChild(_footer, Z_FRONT);
    _footer->setAuto(false);
    _footer->setSpeedType(NovelSpeedType::X1);
    return true;
}

void Novel::setNovelSpeedSchejuler() {
    NodeUtil::setIndependentScheduler(_screenAnimation);
    // The screen animation's clock becomes the shared one for the stands and the reference image.
    // Its time scale is how the speed setting reaches them all.
    _scheduler = _screenAnimation->getScheduler();
    _actionManager = _screenAnimation->getActionManager();
    for (CharacterAnimation* const stand : _stands) usePrivateClock(stand);
    usePrivateClock(_referenceImage);
    // Of the layout's timelines only the title's is hurried.
    NodeUtil::setIndependentScheduler(_novelLayout);
}

void Novel::usePrivateClock(SceneNode* node) { NodeUtil::setSchedulerRecursive(node, _scheduler, _actionManager); }

// --- Running

void Novel::loadScript(const std::string& path) { _lua->loadFile(path); }

// A second call does nothing as long as _started is set.
void Novel::start() {
    if (_started) return;
    _finished = false;
    _started = true;
    resumeScript();
}

void Novel::resumeScript() {
    // What the script does may release the last outside reference to the player, so it holds
    // itself until this function ends.
    const RefPtr<Novel> kept(this);
    // One long wait may be for the player, and is no sign of a loop.
    _silence += std::min(std::exchange(_sinceResume, 0), novel::LONGEST_SECONDS);
    if (_silenceLimit > 0 && _silence > _silenceLimit) {
        _lua->reportHere("the story does not end");
        return finish();
    }
    _lua->advance();
}

void Novel::finish() {
    if (_finished) return;
    // This is set before the callbacks, so that a finish() from within them returns at once.
    _finished = true;
    // The last picture may stay, with nothing left to skip.
    if (SceneNode* const skip = _novelLayout ? _novelLayout->getChildByName(SKIP_BUTTON_NAME) : nullptr) skip->setVisible(false);
    // A script that has come to its end has left its last picture on purpose.
    if (_lua->isYield() || !_lua->lastError().empty()) removeCovers();
    // The callback may let go of the player.
    const RefPtr<Novel> kept(this);
    onScriptFinished();
    call(_scriptFinishedCallback, this);
}

void Novel::addCover(SceneNode* node, int z) {
    // The list lets removeCovers() take away all that a script has laid over the picture.
    _covers.emplace_back(node);
    addChild(node, z);
}

void Novel::removeCovers() {
    if (_choicePopup) {
        // The member is emptied before the popup closes. A preset answer still waiting in choice()
        // then finds no popup and does nothing.
        std::exchange(_choicePopup, nullptr)->close();
        restoreSpeakers();
    }
    for (const auto& cover : std::exchange(_covers, {}))
        if (cover) cover->removeFromParent();
    _fadeLayer = nullptr;
    _layerColorAnimations.clear();
    _ccbNode = nullptr;
    _screenAnimation->clear();
}

void Novel::novelPause(PauseReason reason) {
    // Each reason is one bit, so the same reason given twice still needs only one novelResume().
    _pauseReasons |= reason;
    standStill();
}

void Novel::novelResume(PauseReason reason) {
    if (!(_pauseReasons & reason)) return;
    // This has to be read before the bit is cleared: the children are woken only when the last
    // reason that stopped them goes.
    const bool wereAllHeld = _pauseReasons & FOR_ALL_IN_IT;
    _pauseReasons &= ~reason;
    resume(wereAllHeld && !(_pauseReasons & FOR_ALL_IN_IT));
    // resume() has woken the player although another reason may remain. With LOG and SKIP_QUESTION
    // set and LOG taken away, the children run again, and this stops the player itself once more.
    standStill();
}

// As long as there is a reason.
void Novel::standStill() {
    if (_pauseReasons == 0) return;
    pause(_pauseReasons & FOR_ALL_IN_IT);
    // Only closing it ends the pause.
    for (const auto& child : getChildren())
        if (dynamic_cast<PopupProduceLog*>(child.get())) child->resume(true);
}

void Novel::onEnter() {
    SceneNode::onEnter();
    // Entering has woken it.
    standStill();
    startUpdate();
}

void Novel::onExit() {
    stopUpdate();
    SceneNode::onExit();
}

void Novel::update(float seconds) {
    // A state can finish the story, and its callback may drop the player in the middle of this
    // function.
    const RefPtr<Novel> kept(this);
    SceneNode::update(seconds);
    // The plain time goes in, as the clock applies its own scale. The state functions get the
    // scaled time below.
    _scheduler->update(seconds);
    _novelLayout->getScheduler()->update(seconds);
    if (_eventTitleBanner) _eventTitleBanner->getScheduler()->update(seconds);

    _sinceResume += seconds;
    (this->*_state)(seconds * _scheduler->getTimeScale());
    // The extra steps carry no time. They only let a fast-forwarded script pass several commands
    // in one frame, and they stop as soon as a step pauses the player.
    for (int i = 0; i < FAST_FORWARD_STEPS && _fastForward && _pauseReasons == 0; ++i) (this->*_state)(0);
    // A tap that no state has used is dropped here and cannot turn a later page.
    _advanceRequested = false;
}

// --- States

void Novel::enterState(State state) {
    _state = state;
    _stateStep = 0;
    // The number tells one stay in a state from the next, even if the state is the same.
    // awaitStep() relies on it.
    ++_stateNumber;
}

void Novel::returnToIdle() {
    // The state changes before the script is resumed, because the resumed command may enter a
    // state of its own, which must not be overwritten. Callers should do nothing more with the
    // state after this.
    enterState(&Novel::stateIdle);
    if (_lua->isYield() && !_finished) resumeScript();
}

std::function<void()> Novel::awaitStep() {
    enterState(&Novel::stateAnimation);
    // The callback keeps the number of this wait. If the player has moved on by the time it is
    // called, the numbers differ and the step of the newer state is left alone.
    return whileAlive(this, [this, number = _stateNumber] {
        if (number == _stateNumber) ++_stateStep;
    });
}

void Novel::stateIdle(float seconds) {
    (void)ASSERTED(_started);
    // The time is already scaled: at the fast rate a frame of 0.02 seconds takes 0.1 off the wait.
    // Auto mode and fast-forward do not wait at all.
    _waitTime -= seconds;
    if (_waitTime > 0 && !isAuto() && !_fastForward) return;
    _waitTime = 0;
    if (_finished) return;
    if (_lua->isYield()) resumeScript();
    // The check is repeated because the resume above may have run the script to its end.
    if (!_lua->isYield()) finish();
}

void Novel::stateMessage(float seconds) {
    // A page that stays open is not a looping script, so reading time must not count towards the
    // limit in resumeScript().
    breakSilence();
    updateTyping(seconds);
    if (_textProgress.isMoving()) {
        if (!_advanceRequested && !isSkip() && !_fastForward) return;
        _textBox->runStoneTapAnimation();
        // The first tap only completes the text, and the next one turns the page. The update with
        // 0 seconds shows the remaining letters.
        _textProgress.finish();
        return updateTyping(0);
    }
    if (_advanceRequested) {
        _textBox->runStoneTapAnimation();
        // One tap turns one page, also when a frame has several steps.
        _advanceRequested = false;
        return returnToIdle();
    }
    // In auto mode the page stays until its voice has ended, but only at normal speed. Faster
    // speeds cut the voice short.
    const bool awaitsVoice = _footer->getSpeedType() == NovelSpeedType::X1 && _voice && _voice->isValid();
    if (!isAuto() || awaitsVoice) return;
    _textBox->runStoneTapAnimation();
    enterState(&Novel::stateSkip);
}

// Taps are not looked at here, so this text runs through at its own speed and the script goes on
// by itself.
void Novel::stateMessageForce(float seconds) {
    updateTyping(seconds);
    if (!_textProgress.isMoving()) returnToIdle();
}

void Novel::stateChoices(float) {
    // -1 means that no answer has come yet.
    if (_choiceResult == -1) return;
    breakSilence();
    // The popup is closed here, in a later step, and not inside its own choice callback.
    if (_choicePopup) std::exchange(_choicePopup, nullptr)->close();
    returnToIdle();
}

void Novel::stateSkip(float) {
    // This runs in each step, and the tag keeps it from starting a second pause beside the first.
    if (hasAction(TAG_AUTO_PAUSE)) return;
    // The action runs on the player and not on the private clock, so the rate is divided out by
    // hand: 0.2 seconds at normal speed, 0.04 at the fast rate.
    Action* const pause = Sequence::create({Delay::create(AUTO_PAUSE / _speedRate), Call::create([this] { returnToIdle(); })});
    pause->setTag(TAG_AUTO_PAUSE);
    runAction(pause);
}

void Novel::stateBattle(float) {
    // Something else has to raise _stateStep. This state only waits for it.
    if (_stateStep != 0) returnToIdle();
}

void Novel::stateAnimation(float) {
    if (_stateStep != 0) returnToIdle();
}

void Novel::stateShowImage(float) {
    // The step must have been raised first, so an early tap does not close the image.
    if (_stateStep == 0 || !(isAuto() || _advanceRequested)) return;
    _referenceImage->runAction(ScaleTo::create(0.1f / _speedRate, 0));
    _leftCharacter->setOpacity(255);
    _rightCharacter->setOpacity(255);
    returnToIdle();
}

void Novel::stateCharacterAnimation(float) {
    for (const CharacterAnimation* const stand : _stands)
        if (stand->_isAnimating) return;
    // What was queued and never started would be waited for for ever.
    for (CharacterAnimation* const stand : _stands)
        if (!stand->_animationQueue.empty()) return stand->runCharacterAnimation(nullptr);
    // This is reached only when all four stands are at rest and their queues are empty.
    returnToIdle();
}

// --- The player's settings

bool Novel::isAuto() const { return _footer->isAuto(); }

void Novel::setSpeedRate(NovelSpeedType type) {
    // The rate comes from the footer and the fast-forward from the argument, so the footer must
    // already hold the new type when this is called.
    _speedRate = _footer->getSpeedType() == NovelSpeedType::X1 ? 1 : FAST_RATE;
    _scheduler->setTimeScale(_speedRate);
    _fastForward = type == NovelSpeedType::X4;
    _textBox->_isShortening = _fastForward;
    for (CharacterAnimation* const stand : _stands) stand->_isShortening = _fastForward;
}

void Novel::setFooterVisible(bool visible) { _footer->setVisible(visible); }

void Novel::showSkipButton() {
    ButtonSkip* const button = ButtonSkip::create();
    if (!ASSERTED(button)) return;
    button->setDefaultPosition();
    button->pressedCallback = [this](ButtonSkip*) { novelPause(SKIP_QUESTION); };
    button->resultCallback = whileAlive(this, [this](ButtonSkip*, bool isSkipped) {
        // The pause ends with either answer, and before finish() runs its callbacks.
        novelResume(SKIP_QUESTION);
        if (!isSkipped) return;
        _textBox->setVisible(false);
        // A script that is still waiting counts as broken off here, so finish() also takes the
        // covers away.
        finish();
    });
    button->popupZOrder = Z_FRONT;
    button->setName(SKIP_BUTTON_NAME);
    _novelLayout->addChild(button);
}

void Novel::pushLog(const std::string& text) {
    // The oldest entry makes room, so the log holds the last 100 texts.
    if (_log.size() >= LOG_LIMIT) _log.pop_front();
    _log.push_back(text);
}

void Novel::openLog() {
    PopupProduceLog* const popup = PopupProduceLog::create();
    if (!popup) return;
    popup->setupListView(getLog());
    popup->open(this);
    popup->closeCallback = [this](PopupBase*) { novelResume(LOG); };
    // The pause comes after the popup has been opened in here, as standStill() looks for it among
    // the children to keep it running.
    novelPause(LOG);
}

int Novel::getRandomValue() { return randomInt(1, 100); }

// --- Text

void Novel::setText(const std::string& text, const std::vector<int>& attributes) {
    const int length = prepareText(text);
    float rate = getSpeedRate() * LETTERS_PER_SECOND;
    for (const int attribute : attributes) {
        // prepareText() has just set the label to the left, so centring has to come after it.
        if (attribute == TEXT_CENTER) _textBox->getTextLabel()->setAlignment(HorizontalAlign::Center);
        if (attribute != TEXT_SHAKE) continue;
        shakeText();
        // A shaking text appears as a whole: rate 0 gives the typing no duration.
        rate = 0;
    }
    startTyping(length, rate);
    enterState(&Novel::stateMessage);
}

void Novel::setTextWithSpeed(const std::string& text, float lettersPerSecond) {
    startTyping(prepareText(text), lettersPerSecond);
    enterState(&Novel::stateMessageForce);
}

// The text is shown as given, all at once. Unlike prepareText(), this puts in no names and writes
// nothing to the log.
void Novel::setNarrateBox(const std::string& text) {
    Label* const label = _textBox->getTextLabel();
    label->setString("");
    _textBox->setTextBoxShape(NovelTextBox::NARRATION);
    _textBox->setTextSize(NovelTextBox::TextSize(_textSize));
    label->setString(text);
    startTyping(int(label->utf16().size()), 0);
    enterState(&Novel::stateMessage);
}

int Novel::prepareText(const std::string& text) {
    Label* const label = _textBox->getTextLabel();
    _textBox->setVisible(true);
    _textBox->runAnimation("repeat");
    label->setVisible(true);
    label->setAlignment(HorizontalAlign::Left);

    std::string spoken = text;
    putWord(spoken, "name", getMainCharacterName());
    putHeroNames(spoken);
    // The player's name goes in last, so that the replacements before it do not reach into what
    // the player has called himself.
    putWord(spoken, "user", playerName());
    // The log gets the text with its names in place but before the colours are parsed.
    pushLog(spoken);
    // A size chosen by the script holds for one text and then falls back to normal.
    _textBox->setTextSize(NovelTextBox::TextSize(std::exchange(_textSize, NovelTextBox::TEXT_NORMAL)));
    _coloringText = LabelUtil::getColoringText(spoken);
    LabelUtil::setColoringString(label, _coloringText.get(), Color3B::BLACK);
    // The length is taken from the label, after the colour marks have been parsed, and counts
    // UTF-16 units. The typing needs it in the same measure as the label's letters.
    return int(label->utf16().size());
}

void Novel::startTyping(int length, float lettersPerSecond) {
    // 40 letters at 20 per second take 2 seconds. A rate of 0 or less shows them at once.
    _textProgress.start(0, length, lettersPerSecond > 0 ? length / lettersPerSecond : 0);
    // Without this the whole text would be visible until the next step.
    updateTyping(0);
}

void Novel::updateTyping(float seconds) {
    _textProgress.advance(seconds);
    LabelUtil::setVisibleCharLength(_textBox->getTextLabel(), _textProgress.value());
}

void Novel::shakeText() {
    constexpr float WAY = 20, SECONDS = 0.03f;
    ActionList moves;
    // The targets are absolute and the last one is the resting place, so a shake that cuts off
    // another leaves no offset. Five moves of 0.03 seconds take 0.15 in all.
    for (const float x : {WAY, -WAY, WAY, -WAY, 0.f})
        moves.push_back(EaseInOut::create(MoveTo::create(SECONDS, _textPosition + Vec2(x, 0)), 2));
    Action* const shake = Sequence::create(moves);
    shake->setTag(TAG_SHAKE);
    _textBox->getTextLabel()->stopAction(TAG_SHAKE);
    _textBox->getTextLabel()->runAction(shake);
}

void Novel::clearText() {
    _textBox->getTextLabel()->setString("");
    // The progress is reset too, or it would go on counting the letters of the text that is gone.
    _textProgress.start(0, 0, 0);
}

// False means that the character or its group is unknown, and the name shown before stays.
bool Novel::setTextBoxName(int characterId) {
    const auto* const character = rules().findCharacterById(characterId);
    if (!character || !character->characterGroup) return false;
    const auto& hidden = _hiddenNameCharacterIds;
    const bool isHidden = std::find(hidden.begin(), hidden.end(), characterId) != hidden.end();
    _textBox->setNameLabel(isHidden ? "???" : character->characterGroup->nickname);
    return true;
}

void Novel::outTextBox() { _textBox->runOutAnimation(nullptr); }

void Novel::choice(const std::vector<std::string>& options, std::function<void(int)> onChosen) {
    // The old answer has to go first, or stateChoices() would take it for the new one.
    _choiceResult = -1;
    // Without a popup the script goes on in the next frame.
    _choicePopup = options.empty() ? nullptr : PopupTextChoices::create();
    if (!_choicePopup) return enterState(&Novel::stateIdle);
    dimSpeakers();
    _choicePopup->setReturnButtonEnable(false);
    _choicePopup->open(this, false);
    _choicePopup->choiceCallback = [this, onChosen = std::move(onChosen)](int index) {
        // stateChoices() sees the index in its next step and then closes the popup and resumes the
        // script.
        _choiceResult = index;
        restoreSpeakers();
        call(onChosen, index);
    };
    _choicePopup->setWidgetInfo(options);
    enterState(&Novel::stateChoices);

    if (_presetChoices.empty()) return;
    // They come from a save. When one does not fit this script, the player chooses from here on.
    if (_presetChoices.front() < 0 || _presetChoices.front() >= int(options.size())) {
        _presetChoices.clear();
        return advanceAuto(false);
    }
    NodeUtil::createTouchGuard(_choicePopup);
    const auto answer = [this] {
        // Both are checked again, as the popup may have been closed during the delay.
        if (_presetChoices.empty() || !_choicePopup) return;
        _choicePopup->tapAction(_presetChoices.front());
        _presetChoices.erase(_presetChoices.begin());
        // Auto mode lasts until the final preset answer has been given.
        advanceAuto(!_presetChoices.empty());
    };
    _choicePopup->runAction(Sequence::create({Delay::create(PRESET_CHOICE_DELAY), Call::create(answer)}));
}

// --- Characters

CharacterAnimation* Novel::getCharacterAnimation(int position) const {
    // Positions other than LEFT and RIGHT give null.
    if (position == CharacterAnimation::LEFT) return _leftCharacter;
    return position == CharacterAnimation::RIGHT ? _rightCharacter : nullptr;
}

int Novel::runAnimateCharacter(int position, int animationType) {
    if (CharacterAnimation* const stand = getCharacterAnimation(position)) {
        stand->_animationQueue.push_back(CharacterAnimation::AnimationType(animationType));
        stand->runCharacterAnimation(nullptr);
    }
    // The state is entered for an unknown position too. It then passes on as soon as no stand is
    // moving.
    enterState(&Novel::stateCharacterAnimation);
    return 1;
}

// Taking the smaller value keeps a hidden speaker hidden: 255 becomes 120, and 0 stays 0.
// restoreSpeakers() skips opacity 0 for the same reason.
void Novel::dimSpeakers() {
    for (CharacterAnimation* const speaker : {_leftCharacter, _rightCharacter})
        speaker->setOpacity(std::min(speaker->getOpacity(), DIMMED));
}

void Novel::restoreSpeakers() {
    for (CharacterAnimation* const speaker : {_leftCharacter, _rightCharacter})
        if (speaker->getOpacity() != 0) speaker->setOpacity(255);
}

void Novel::hideCharacters() {
    _referenceImage->setVisible(false);
    _leftLocator->setVisible(false);
    _rightLocator->setVisible(false);
    _textBox->setVisible(false);
}

void Novel::addCustomCharacter(int id, const parameter::master::CharacterGroup* group, const std::string& name) {
    _customCharacters.emplace(id, CustomCharacter{group, name});
}

void Novel::addCharacterModel(CharacterModel* model) {
    if (ASSERTED(_3d)) _3d->models.emplace_back(model);
}

void Novel::removeCharacterModel(CharacterModel* model) {
    if (!ASSERTED(_3d)) return;
    // A model that is not in the list is ignored.
    const auto found = std::find(_3d->models.begin(), _3d->models.end(), model);
    if (found != _3d->models.end()) _3d->models.erase(found);
}

// --- The title

void Novel::startTitleAnimation() {
    const auto done = awaitStep();
    // Without a banner the step is completed at once, or the script would wait for ever.
    if (!ASSERTED(_eventTitleBanner)) return done();
    _eventTitleBanner->setBannerStatus(_bannerStatus);
    _eventTitleBanner->setVisible(true);
    // From here on it is the end of the timeline in runMoveTitle() that completes the step.
    _eventTitleBanner->runIn([this] { runMoveTitle(); });
}

void Novel::runMoveTitle() {
    if (_eventTitleBanner) _eventTitleBanner->runMove(nullptr);
    // The layout's clock is hurried for this timeline alone, and the callback sets it back to 1.
    _novelLayout->getScheduler()->setTimeScale(_speedRate);
    _novelLayout->_animationCompletedCallback = [this](const std::string&) {
        _novelLayout->getScheduler()->setTimeScale(1);
        _novelLayout->_animationCompletedCallback = nullptr;
        ++_stateStep;
    };
    _novelLayout->runAnimation("titleOut");
}

void Novel::removeEventTitleBanner(std::function<void()> done) {
    // Without a banner `done` is called at once, within this call.
    if (!_eventTitleBanner) return call(done);
    const auto afterwards = [this, done = std::move(done)] {
        // The call is put off through the scheduler, so that `done` does not run inside the
        // banner's own action and may remove the banner.
        scheduleOnce([done](float) { call(done); }, "Novel::removeEventTitleBanner", 0);
    };
    _eventTitleBanner->runAction(
        Sequence::create({ScaleTo::create(0.1f, 1.1f, 0.5f), ScaleTo::create(0.1f, 0, 0), Call::create(afterwards)}));
}

void Novel::setExpAnimation(int count) {
    // A count of 0 plays nothing, and 6 plays "Exp4" like 4 does.
    if (count != 0) _novelLayout->runAnimation(format("Exp%d", std::min(count, MOST_EXP_ROWS)).c_str());
}

}  // namespace talvek::parts

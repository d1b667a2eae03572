#pragma once

#include <array>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/NovelSpeedType.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"
#include "lib/ProgressiveNumber.h"
#include "lib/cc/LabelUtil.h"

namespace engine {
class ColorLayer;
class Sprite;
}  // namespace engine

namespace talvek {

class AudioHandle;
class BuilderNode;
class LuaEngine;

namespace parameter::master {
class CharacterGroup;
}
namespace scene {
class Base;
}

namespace parts {

class CharacterAnimation;
class CharacterModel;
class EventTitleBanner;
class NovelBackgraound;
class NovelFooter;
class NovelScreenAnimation;
class NovelTextBox;
class PopupTextChoices;

// Plays a story's script: typed text, standing characters, choices, pictures, sounds, and a 3D stage in its scene. A command
// that must wait enters a state and yields; the state lets the script go on. Battles and produce runs derive from it, and the
// commands are free functions (commands/), so what it shows and says is open to them.
//
//     auto* const player = Novel::createWithScript(path);
//     player->_scriptFinishedCallback = ...;
//     addChild(player);
//     player->start();
class Novel : public SceneNode {
public:
    using Callback = std::function<void(Novel* player)>;
    // Is given the frame's time on the player's clock.
    using State = void (Novel::*)(float seconds);
    enum TextAttribute : int { TEXT_CENTER, TEXT_SHAKE };
    // The z-orders inside the player.
    enum Depth { Z_BACKGROUND, Z_BEHIND, Z_LAYOUT, Z_FRONT };

    struct CustomCharacter {
        const parameter::master::CharacterGroup* group;
        std::string name;
    };
    // The models that the script can name, by their tags.
    struct t3D {
        t3D();
        ~t3D();
        CharacterModel* findCharacterModel(int handle) const;
        std::vector<RefPtr<CharacterModel>> models;
    };

    // --- For its owner.

    static Novel* createWithScript(const std::string& path);
    Novel();
    ~Novel() override;
    bool init() override;
    virtual void loadScript(const std::string& path);
    // In the step in which it is added to the stage.
    virtual void start();
    // Once: when the script has ended or failed, or is skipped.
    void finish();

    // Why it stands still, until the last reason ends. A reason that is told twice counts once. The log and the chat hold all
    // that is in the story, too.
    enum PauseReason : unsigned { SKIP_QUESTION = 1, SECTION_START = 2, LOG = 4, CHAT = 8 };
    void novelPause(PauseReason reason);
    void novelResume(PauseReason reason);

    void showSkipButton();
    void setFooterVisible(bool visible);
    // After the footer has been set to it.
    void setSpeedRate(NovelSpeedType type);
    // Leaves the background alone on the screen.
    void hideCharacters();

    Callback _scriptFinishedCallback;
    // For the script's first `idle`. The story goes on in the next frame unless it calls `awaitStep`.
    Callback _idleCallback;
    // Where the 3D stage is. Without one the 3D commands do nothing.
    scene::Base* _ownerScene = nullptr;
    // A script that goes on for so many seconds without a word or a choice is taken for endless and ended; 0 for never.
    float _silenceLimit = 180;

    // --- What a mode may do in its own way.

    // As a tap does.
    virtual void advance() { _advanceRequested = true; }
    virtual void startTitleAnimation();
    virtual void stateIdle(float seconds);
    virtual void stateMessage(float seconds);
    virtual void stateMessageForce(float seconds);
    virtual void stateChoices(float seconds);
    virtual void stateSkip(float seconds);
    virtual void stateBattle(float seconds);
    virtual void stateAnimation(float seconds);
    virtual void stateShowImage(float seconds);
    virtual void stateCharacterAnimation(float seconds);
    // Told after each preset choice whether more follow.
    virtual void advanceAuto(bool) {}
    virtual bool isAuto() const;
    virtual float getSpeedRate() const { return _speedRate; }
    // Oldest first.
    virtual std::vector<std::string> getLog() const { return {_log.begin(), _log.end()}; }
    virtual void pushLog(const std::string& text);
    // Texts are not typed.
    virtual bool isSkip() { return false; }
    virtual std::string getMainCharacterName() { return "zoz"; }
    virtual int getMainCharacterId() { return 100101; }
    virtual void onScriptFinished() { _presetChoices.clear(); }
    // From 1 to 100.
    virtual int getRandomValue();

    // --- For commands.

    void enterState(State state);
    // Enters `stateAnimation` and gives what ends it. That may be called at once, late, or after the player has gone.
    std::function<void()> awaitStep();
    // Of the story's time, when the script has yielded. Automatic play and the highest speed leave it out.
    void wait(float seconds) { _waitTime = seconds; }
    bool isStarted() const { return _started; }
    LuaEngine& lua() const { return *_lua; }

    // "name" stands for the main character, "user" for the player, "<red:word>" is coloured.
    void setText(const std::string& text, const std::vector<int>& attributes = {});
    // Goes on by itself.
    void setTextWithSpeed(const std::string& text, float lettersPerSecond);
    // Untyped and not logged.
    void setNarrateBox(const std::string& text);
    void clearText();
    // False, and the name stays, for an unknown character.
    bool setTextBoxName(int characterId);
    void outTextBox();
    void choice(const std::vector<std::string>& options, std::function<void(int index)> onChosen = nullptr);

    // 0 is the left speaker, 1 the right one; else null.
    CharacterAnimation* getCharacterAnimation(int position) const;
    int runAnimateCharacter(int position, int animationType);
    void dimSpeakers();
    void restoreSpeakers();
    void addCustomCharacter(int id, const parameter::master::CharacterGroup* group, const std::string& name);

    void runMoveTitle();
    void removeEventTitleBanner(std::function<void()> done);
    // Makes room for so many characters' gains.
    void setExpAnimation(int count);
    // The node and all in it follow the story's speed.
    void usePrivateClock(SceneNode* node);
    // Adds what lies over the story, and goes when the script is broken off.
    void addCover(SceneNode* node, int z);

    void addCharacterModel(CharacterModel* model);
    void removeCharacterModel(CharacterModel* model);

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    // --- What it shows. The nodes belong to its tree.

    NovelBackgraound* _background = nullptr;
    NovelScreenAnimation* _screenAnimation = nullptr;
    BuilderNode* _novelLayout = nullptr;
    NovelTextBox* _textBox = nullptr;
    // Two on the left and two on the right, so that one can leave while another comes.
    std::array<CharacterAnimation*, 4> _stands{};
    CharacterAnimation* _leftCharacter = nullptr;
    CharacterAnimation* _rightCharacter = nullptr;
    SceneNode* _leftLocator = nullptr;
    SceneNode* _rightLocator = nullptr;
    Sprite* _referenceImage = nullptr;
    NovelFooter* _footer = nullptr;
    PopupTextChoices* _choicePopup = nullptr;
    EventTitleBanner* _eventTitleBanner = nullptr;
    std::string _bannerStatus;
    ColorLayer* _fadeLayer = nullptr;
    std::vector<ColorLayer*> _layerColorAnimations;
    BuilderNode* _ccbNode = nullptr;
    std::shared_ptr<AudioHandle> _voice;
    std::unique_ptr<t3D> _3d;

    // --- What it says.

    // For the next message only.
    int _textSize = 1;
    // Their names show as "???".
    std::vector<int> _hiddenNameCharacterIds;
    std::map<int, CustomCharacter> _customCharacters;
    // From 0; -1 while there is none.
    int _choiceResult = -1;
    // Answers that the next choices take by themselves.
    std::vector<int> _presetChoices;
    // What the script's `getText` and `shortcut` give.
    std::string _text;
    bool _shortcut = false;

private:
    bool initLayout();
    void initLua();
    void initInput();
    bool initFooter();
    void setNovelSpeedSchejuler();
    void resumeScript();
    // The script goes on at once.
    void returnToIdle();
    void breakSilence() { _sinceResume = _silence = 0; }
    void openLog();
    void standStill();
    void removeCovers();

    // Shows the box with the text in it, and gives the number of its letters.
    int prepareText(const std::string& text);
    void startTyping(int length, float lettersPerSecond);
    void updateTyping(float seconds);
    void shakeText();

    RefPtr<LuaEngine> _lua;
    bool _started = false;
    bool _finished = false;
    // Of `PauseReason`.
    unsigned _pauseReasons = 0;

    State _state = &Novel::stateIdle;
    // What ends an animation adds 1.
    int _stateStep = 0;
    // Counts the states entered, to know the end of an earlier one.
    unsigned _stateNumber = 0;
    float _waitTime = 0;
    float _sinceResume = 0, _silence = 0;
    bool _advanceRequested = false;

    RefPtr<Scheduler> _scheduler;
    RefPtr<ActionManager> _actionManager;
    float _speedRate = 1;
    bool _fastForward = false;

    std::vector<WeakPtr<SceneNode>> _covers;
    std::list<std::string> _log;
    std::unique_ptr<LabelUtil::ColoringText> _coloringText;
    // In letters.
    ProgressiveNumber<int> _textProgress;
    Vec2 _textPosition;
};

}  // namespace parts

}  // namespace talvek

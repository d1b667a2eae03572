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
#include "lib/lua/Native.h"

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
// commands are free functions (commands/), so its members are open.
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
    void novelPause(bool recursive);
    void novelResume(bool recursive);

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
    float _silenceLimit = 0;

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
    virtual void advanceAuto(bool isOn) { _autoAdvance = isOn; }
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

    // --- Commands of the same names that only mean something in a produce run. One that waits enters a state and yields.

    virtual lua::Result reward(const lua::Arguments&) { return {}; }
    virtual lua::Result injure(const lua::Arguments&) { return {}; }
    virtual lua::Result sleep(const lua::Arguments&) { return {}; }
    virtual lua::Result statusChange(const lua::Arguments&) { return {}; }
    virtual lua::Result levelupTraining(const lua::Arguments&) { return {}; }
    virtual lua::Result training(const lua::Arguments&) { return {}; }
    virtual lua::Result draftResult(const lua::Arguments&) { return {}; }
    virtual lua::Result draftResultAnim(const lua::Arguments&) { return {}; }
    virtual lua::Result matchResult(const lua::Arguments&) { return {}; }
    virtual lua::Result matchExp(const lua::Arguments&) { return {}; }
    virtual lua::Result aboveEvaluationCharacterIdList(const lua::Arguments&) { return {}; }
    virtual lua::Result addCharacterBonus(const lua::Arguments&) { return {}; }
    virtual lua::Result isTrick(const lua::Arguments&) { return {}; }
    virtual lua::Result selectBattleDifficulty(const lua::Arguments&) { return {}; }
    virtual lua::Result setShinraBattleFlag(const lua::Arguments&) { return {}; }
    virtual lua::Result hasShinraBattle(const lua::Arguments&) { return {}; }
    virtual lua::Result getLevelupTraining(const lua::Arguments&) { return {}; }
    virtual lua::Result levelupAllTraining(const lua::Arguments&) { return {}; }
    virtual lua::Result levelupRandomTraining(const lua::Arguments&) { return {}; }
    virtual lua::Result setMasterFlag(const lua::Arguments&) { return {}; }
    virtual lua::Result masterCooltimeEventType(const lua::Arguments&) { return {}; }
    virtual lua::Result cancelFightingSpirit(const lua::Arguments&) { return {}; }
    virtual lua::Result getTargetEvaluation(const lua::Arguments&) { return {}; }
    virtual lua::Result addTargetEvaluation(const lua::Arguments&) { return {}; }
    virtual lua::Result isMainCharacterGroupId(const lua::Arguments&) { return {}; }
    virtual lua::Result isCharacterInParty(const lua::Arguments&) { return {}; }
    virtual lua::Result inspectionResult(const lua::Arguments&) { return {}; }
    virtual lua::Result stormTrainingResult(const lua::Arguments&) { return {}; }
    virtual lua::Result getFitnessValue(const lua::Arguments&) { return {}; }
    virtual lua::Result addSpartaValue(const lua::Arguments&) { return {}; }
    virtual lua::Result getBeatKegareCount(const lua::Arguments&) { return {}; }
    virtual lua::Result setReleasedLimitTrainingFlag(const lua::Arguments&) { return {}; }
    virtual lua::Result setAppearMonsterFlag(const lua::Arguments&) { return {}; }
    virtual lua::Result activateRainbowWeather(const lua::Arguments&) { return {}; }
    virtual lua::Result activateRainbowPointConverter(const lua::Arguments&) { return {}; }
    virtual lua::Result finishRainbowWeather(const lua::Arguments&) { return {}; }
    virtual lua::Result addWeatherValue(const lua::Arguments&) { return {}; }
    virtual lua::Result showWeatherScore(const lua::Arguments&) { return {}; }
    virtual lua::Result getRainbowTurn(const lua::Arguments&) { return {}; }
    virtual lua::Result getRainbowDrops(const lua::Arguments&) { return {}; }
    virtual lua::Result rewardRainbow(const lua::Arguments&) { return {}; }
    virtual lua::Result runRewardAnimation(const lua::Arguments&) { return {}; }
    virtual lua::Result showKegareScore(const lua::Arguments&) { return {}; }
    virtual lua::Result hideKegareScore(const lua::Arguments&) { return {}; }
    virtual lua::Result getSpecialSkillSuccessRate(const lua::Arguments&) { return {}; }
    virtual lua::Result mainCharacterElement(const lua::Arguments&) { return {}; }
    virtual lua::Result worthSpecialSkillDiscount(const lua::Arguments&) { return {}; }
    virtual lua::Result lastBattleDifficulty(const lua::Arguments&) { return {}; }
    virtual lua::Result hasSpecialSkill(const lua::Arguments&) { return {}; }
    virtual lua::Result enabledSpecialSkillLevelup(const lua::Arguments&) { return {}; }
    virtual lua::Result isMaxSkillDiscountLevel(const lua::Arguments&) { return {}; }
    virtual lua::Result hasEventCharacterGroup(const lua::Arguments&) { return {}; }
    virtual lua::Result getProdcueId(const lua::Arguments&) { return {}; }
    virtual lua::Result getRouteId(const lua::Arguments&) { return {}; }
    virtual lua::Result getPlayerTeamDeadCount(const lua::Arguments&) { return {}; }
    virtual lua::Result getEnemyLeaderCharacterId(const lua::Arguments&) { return {}; }
    virtual lua::Result getProdcueBattleType(const lua::Arguments&) { return {}; }
    virtual lua::Result getNextProdcueBattleType(const lua::Arguments&) { return {}; }
    virtual lua::Result hasSeed(const lua::Arguments&) { return {}; }

    // --- For commands.

    void enterState(State state);
    // The script goes on at once.
    void returnToIdle();
    // Enters `stateAnimation` and gives what ends it. That may be called at once, late, or after the player has gone.
    std::function<void()> awaitStep();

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

    // --- Where the story stands.

    RefPtr<LuaEngine> _lua;
    State _state = &Novel::stateIdle;
    // What ends an animation adds 1.
    int _stateStep = 0;
    float _stateTime = 0;
    float _waitTime = 0;
    bool _advanceRequested = false;
    bool _started = false;
    bool _finished = false;
    bool _paused = false;
    bool _pauseRecursive = true;
    float _speedRate = 1;
    bool _fastForward = false;
    bool _autoAdvance = false;

    // For the next message only.
    int _textSize = 1;
    std::list<std::string> _log;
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
    void openLog();

    // Shows the box with the text in it, and gives the number of its letters.
    int prepareText(const std::string& text);
    void startTyping(int length, float lettersPerSecond);
    void updateTyping(float seconds);
    void shakeText();

    RefPtr<Scheduler> _scheduler;
    RefPtr<ActionManager> _actionManager;
    std::unique_ptr<LabelUtil::ColoringText> _coloringText;
    // In letters.
    ProgressiveNumber<int> _textProgress;
    Vec2 _textPosition;
    // Counts the states entered, to know the end of an earlier one.
    unsigned _stateNumber = 0;
    float _sinceResume = 0, _silence = 0;
};

}  // namespace parts

}  // namespace talvek

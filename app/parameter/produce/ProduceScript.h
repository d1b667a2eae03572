#pragma once

#include <list>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/ProduceScriptTables.h"
#include "app/parameter/produce/AfterTraining.h"
#include "app/parameter/produce/Menu.h"

namespace talvek::parameter::user {

// A story in a queue.
struct ScriptData {
    const master::ProduceScript* script = nullptr;
    // Its rewards.
    std::vector<const master::ProduceScriptConfig*> configs;
    // Whose it is; null for those of the course and of the main character.
    AcquaintanceCharacter* character = nullptr;
    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    // 0 for any.
    int32_t routeId = 0;
    // How far a story in several parts has come, from 1.
    int32_t step = 0;
    // The theme event that it belongs to, or 0.
    int32_t eventId = 0;
    // The main character's or a companion's.
    bool isCharacterScript = false;
    bool isMasterScript = false;
    bool offersSpecialSkill = false;
    // For a story of the course that follows a training with this character.
    int32_t characterId = 0;
};

// Decides which story comes when. All stories of a run are queued at its start. At each point of a turn one `apply`
// makes one of them current, or none; whoever plays the file at `getCurrentEventScriptPath` then calls `finishScript`.
class ProduceScript {
public:
    using ScriptData = user::ScriptData;
    using Queue = std::list<ScriptData>;

    enum CampState : int32_t { IN_STORM, UNDER_RAINBOW, USUAL };

    static constexpr int32_t SHINRA_SCRIPT_ID = 400001006;
    static constexpr auto LEVELUP_SCRIPT_PATH = "script/produce/main/common/400000007.lua";

    // --- The queues, by what starts a story.
    Queue _fixedTurnScripts, _randomScripts;
    // A companion's first meeting, in the half of a turn that it prefers.
    Queue _sectionEventScripts;
    // Those that follow a training.
    Queue _characterScripts;
    Queue _refreshScripts, _masterScripts, _beforeBattleScripts, _battleWinScripts, _battleLoseScripts, _epilogueScripts;
    ScriptData _injuryScript, _restScript, _shinraScript;

    // --- Due after this turn's training.
    AfterTraining _afterTraining;
    // The training that has risen, for the story that tells it; or 0.
    int32_t _levelupScript = 0;

    // --- What has happened.
    bool _isTrickPlayed = false;
    // A master has taken the main character as a pupil.
    bool _isApprentice = false;
    std::vector<int32_t> _deletedScriptIds;
    std::vector<int32_t> _playedCharacterScriptIds;
    // Of the story under way, so that it runs the same after a restart.
    std::vector<int32_t> _choicesLogIds;
    std::vector<int32_t> _randomValues;
    // When the extra battle is announced, or 0.
    int32_t _shinraScriptTurn = 0;
    // Played before anything else in a turn.
    std::vector<std::string> _interruptScriptPaths;
    // The theme event that ran when the run was begun or taken up again, or 0.
    int32_t _themeEventId = 0;

    static std::shared_ptr<ProduceScript> create() { return std::make_shared<ProduceScript>(); }
    ProduceScript() = default;
    ProduceScript(const ProduceScript&) = delete;
    ProduceScript& operator=(const ProduceScript&) = delete;

    // --- Queuing.
    void setCommonMainScript();
    void setSectionMainStoryScript(int32_t produceId, int32_t routeId);
    void setSectionMainCharacterScript(int32_t characterId);
    void setSectionEventCharacterScript(AcquaintanceCharacter* companion);
    void setJudgeScript(AcquaintanceCharacter* judge);
    // Becomes current at once.
    void setTutorialScriptData(int32_t scriptId);

    // --- A half of a turn.
    // Takes the next from the list; "" when there is none. It stays in the save until the next call.
    std::string getInterruptScriptPath();
    const std::string& getRunningInterruptScriptPath() const { return _runningInterruptPath; }
    // The story of this very turn, else perhaps a random one. One that the sunshine helped to bring has that weather's
    // notice reserved, for the caller to show.
    void applyMustEvent(bool isFirstHalf);
    void applyRandomEvent(bool isFirstHalf);

    // --- After a training. A story that is not queued is passed over.
    void setLevelupScript(int32_t trainingId);
    void setMasterEvent(const AcquaintanceCharacter* teacher);
    void setSpecialTagEvent(const AcquaintanceCharacter* companion);
    void setTrickEventScript(std::unique_ptr<TrickParameter> trick);
    void setCharacterCoolTimeScript(const std::vector<AcquaintanceCharacter*>& trainees);
    // Makes the next one that is due current, or keeps the one that a restart interrupted. False when none is left. A trick
    // gives its points.
    bool applyAfterTrainingScript();
    // The pending trick or the last one, or null.
    const TrickParameter* getTrickResultData() const { return _trickResult.get(); }

    // --- Other points. Where there is no such story, none is current and the path is empty.
    void applyInjuryScript();
    void applyRestScript();
    void applyRefreshScript(int32_t turn);
    void applySpecialTrainingScript(int32_t characterId);
    std::string findBeforeBattleScriptPath(int32_t scriptId);
    std::string findBattleWinScriptPath(int32_t scriptId);
    std::string findBattleLoseScriptPath(int32_t scriptId);
    // Drops those that were not earned and puts the others in order.
    void readyEpilogueScript();
    bool applyEpilogueScript();

    // --- The current story.
    ScriptData* getScriptData() const { return _currentScript; }
    const std::string& getCurrentEventScriptPath() const { return _scriptPath; }
    const master::ProduceScriptConfig* getCurrentScriptConfig(int32_t internalId) const;
    // A null path is the entry's own; with neither, the path stays.
    void setCurrentScript(ScriptData* entry, const char* path);
    // A path that names no file gets the current step's number: "a.lua" becomes "a_2.lua".
    void setScriptPath(const std::string& path);
    void generateRandomValues();
    void advanceScriptData();
    // Takes it out of its queue if it is of a kind that comes once.
    void deleteScriptData();
    // Ends it, however it went, and forgets its choices and numbers. An epilogue or a level-up never comes round again,
    // even if its file is missing or has failed.
    void finishScript(bool deleteAfterPlay);

    // --- Restoring.
    void deleteScriptData(int32_t scriptId);
    // In any queue or slot; with an owner, only that one's.
    ScriptData* findScriptData(int32_t scriptId, const AcquaintanceCharacter* owner = nullptr);
    void setScriptData(int32_t scriptId, const AcquaintanceCharacter* owner = nullptr);
    void setRandomScriptSeriesId(int32_t scriptId, int32_t step);
    void setMasterScriptSeriesId(int32_t scriptId, int32_t step);
    // Every entry of all queues and slots.
    std::vector<ScriptData*> getAllScriptData();

    // --- Questions.
    static bool checkTurn(const master::ProduceScript* script);
    static bool checkPrayable(const master::ProduceScript* script, int32_t groupId);
    bool checkEvent(int32_t eventId) const { return eventId == 0 || eventId == _themeEventId; }
    bool isThemeEventScript(const ScriptData& entry) const { return _themeEventId != 0 && entry.eventId == _themeEventId; }
    static bool fulfillCharacterCondtion(const ScriptData* entry);
    static CampState getCampState();
    // What may still come: of the course; of the main character or an acquaintance.
    std::vector<const ScriptData*> getScriptDataListByProduce() const;
    std::vector<const ScriptData*> getScriptDataListByCharacterId(bool isMainCharacter, int32_t characterId) const;

private:
    // Null for a kind that has a slot or is unknown.
    Queue* queueOf(const master::ProduceScript& script);
    void enqueue(ScriptData entry, std::initializer_list<int32_t> partTypes);
    void queueMainScripts(int32_t produceId, int32_t routeId, std::initializer_list<int32_t> partTypes);
    ScriptData* findFixedTurnScript(bool isFirstHalf);
    bool goesBefore(const ScriptData& candidate, const ScriptData& best) const;
    void readyShinraScript();
    void drawUsualEvent(bool isFirstHalf);
    // Null leaves no current story and no path.
    void select(ScriptData* entry);
    std::string selectBattleScript(Queue& queue, int32_t scriptId);
    void selectIfQueued(ScriptData* entry);
    void applyStormScript();
    void applyBeatMonsterFirstTimeScript();
    void applyRainbowScript();
    // A file without an entry in any queue.
    void applyLevelupScript();
    void applySpecialTagEvent(ScriptData* entry);
    void applyTrickEvent(ScriptData* entry);
    void applyMasterEvent(ScriptData* entry);
    void applyCharacterCoolTime(ScriptData* entry);
    void applyJudgeScript();
    void remove(const ScriptData& entry);

    ScriptData* _currentScript = nullptr;
    std::string _scriptPath;
    std::string _runningInterruptPath;
    std::unique_ptr<TrickParameter> _trickResult;
};

}  // namespace talvek::parameter::user

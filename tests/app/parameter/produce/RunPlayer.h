#pragma once

#include <functional>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <string>

#include "app/parameter/produce/Produce.h"
#include "app/parameter/produce/ProduceStart.h"

struct lua_State;

// Plays whole runs of the sample world without a screen: the turn loop, the real story files and a player's decisions.
// Battles are rolled from the points gathered so far.
class RunPlayer {
public:
    using SavePhase = talvek::parameter::user::SavePhase;
    // The advised player always takes the recommended training.
    enum Style { RANDOM, SENSIBLE, ADVISED };

    // Called at each save. True says that the run was replaced by a loaded one, and goes on from its save point.
    std::function<bool()> onSave;
    // What went wrong in stories, and the files that were played.
    std::set<std::string> errors, playedPaths;

    RunPlayer();
    ~RunPlayer();
    // Gives the player one of each character that can go on a run.
    static void ownEverybody();
    // Main character and deck are drawn from the seed, like everything else.
    void start(int produceId, unsigned seed, Style style);
    // The same with this party, and the statuses that the server answers at the start.
    void start(const talvek::parameter::ProduceParty& party, const talvek::VariantMap& answer, unsigned seed, Style style);
    // To the completion; false if it goes round in circles.
    bool play(SavePhase resumeAt = SavePhase::None);
    // False when it was interrupted by a load.
    bool playStory(const std::string& path);

private:
    // A save point, and whether what is drawn for it has been drawn.
    struct Step {
        SavePhase phase;
        bool isResumed = false;
    };
    using Next = std::optional<Step>;

    // Nothing after a load.
    Next take(Step step);
    Next playThen(SavePhase phase, const std::string& path, Step next);
    Next playHalf(Step step);
    Next act();
    Next meetEnemies();
    Next afterMatch();
    Step newTurn();
    Step endOfTurn();
    bool save(SavePhase phase);
    void fight();
    const talvek::parameter::user::Menu& pickMenu();
    int pick(int count);
    void prepare(unsigned seed, Style style);
    void addCommands();
    bool pushStory(lua_State* thread, const std::string& path);

    lua_State* _lua;
    std::map<std::string, std::function<int(lua_State*)>> _commands;
    std::mt19937 _mind;
    Style _style = RANDOM;
    // Of the story under way.
    std::optional<talvek::parameter::master::ProduceScriptConfig> _reward;
    bool _deleteAfterPlay = false;
    size_t _randomIndex = 0;
    int _choice = 0;
};

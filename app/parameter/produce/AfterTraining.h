#pragma once

#include <map>
#include <optional>

namespace talvek::parameter::user {

struct ScriptData;

// The stories that are due after a turn's training. They come in the order of `Story`, each once.
class AfterTraining {
public:
    enum Story { STORM, FIRST_MONSTER, RAINBOW, LEVEL_UP, SPECIAL_TAG, TRICK, MASTER, COOL_TIME, JUDGE };
    struct Due {
        Story story;
        ScriptData* entry;
    };

    // With its entry in the queue where there are several of a kind.
    void note(Story story, ScriptData* entry = nullptr) { _due[story] = entry; }
    void forget(Story story) { _due.erase(story); }
    std::optional<Due> takeNext();

    bool isDue(Story story) const { return _due.count(story) > 0; }
    // Null when it is not due or came without one.
    ScriptData* getEntry(Story story) const;

private:
    std::map<Story, ScriptData*> _due;
};

}  // namespace talvek::parameter::user

#pragma once

#include <cstdint>

namespace talvek::parameter::user {

struct ScriptData;

// The stories that are due after a turn's training, in the order in which they come.
struct AfterTraining {
    bool _isStormPending = false;
    bool _isBeatMonsterFirstTimePending = false;
    bool _isRainbowPending = false;
    // The training that has risen, or 0.
    int32_t _levelupScript = 0;
    ScriptData* _pendingSpecialTagScript = nullptr;
    ScriptData* _pendingTrickScript = nullptr;
    ScriptData* _pendingMasterScript = nullptr;
    ScriptData* _pendingCoolTimeScript = nullptr;
    bool _isJudgePending = false;
};

}  // namespace talvek::parameter::user

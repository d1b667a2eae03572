#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine::kit::audio {

// Stands in for the sound kit, under its names: keeps the time of cues and reports their ends. A cue that names a sound
// file is heard through the speaker, where there is one. Engine thread.

struct Settings {
    int outputRate;
    int mixerRate;
    int updatesPerSecond;
};

// The library context. Without one nothing plays. The newest counts: only its destructor shuts the kit down.
class Context {
public:
    explicit Context(const Settings& settings);
    ~Context();
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    // All sounds and movies stand still in between.
    void didEnterBackground();
    void willEnterForeground();
};

void criAtomEx_StopSound_ANDROID();
void criAtomEx_StartSound_ANDROID();
void criAtomEx_RegisterAcfFile(const std::string& path);
void criAtomEx_AttachDspBusSetting(const std::string& name);

struct PoolSettings {
    int voices;
    int channels;
    int maxRate;
    bool streaming;
};
// Dropping the pool frees it.
std::shared_ptr<void> criAtomExVoicePool_AllocateStandardVoicePool(const PoolSettings& settings);
std::shared_ptr<void> criAtomExVoicePool_AllocateHcaMxVoicePool(const PoolSettings& settings);

// --- Cue sheets. Null for a missing or unreadable file. A released one leaves its running playbacks alone.
struct Acb;
Acb* criAtomExAcb_LoadAcbFile(const std::string& acbPath, const std::string& awbPath);
void criAtomExAcb_Release(Acb* acb);
int criAtomExAcb_GetNumCues(const Acb* acb);
// Ids differ from indices. -1 for an absent cue, "" for an unknown id.
int criAtomExAcb_GetCueIdByIndex(const Acb* acb, int index);
int criAtomExAcb_GetCueIdByName(const Acb* acb, const std::string& name);
std::string criAtomExAcb_GetCueNameById(const Acb* acb, int id);

// --- Players. One carries any number of playbacks at once.
struct Player;
Player* criAtomExPlayer_Create();
// Ends its playbacks.
void criAtomExPlayer_Destroy(Player* player);
// These three hold for the next start.
void criAtomExPlayer_SetVolume(Player* player, float volume);
void criAtomExPlayer_SetVoicePriority(Player* player, int priority);
void criAtomExPlayer_SetCueId(Player* player, const Acb* acb, int id);
// A playback id that is never used twice, or -1 without a cue.
int criAtomExPlayer_Start(Player* player);
// Gives this playback the player's present volume.
void criAtomExPlayer_Update(Player* player, int playback);
void criAtomExPlayer_Stop(Player* player);
void criAtomExPlayer_StopAllPlayers();

// --- Playbacks. A paused one stands still and ends only by a stop.
enum class ResumeMode { All };
enum PlaybackStatus { Running = 0, Removed = 3 };
void criAtomExPlayback_Stop(int playback);
void criAtomExPlayback_Pause(int playback, bool paused);
void criAtomExPlayback_Resume(int playback, ResumeMode mode);
bool isPaused(int playback);
// Removed: ended, stopped, unknown or -1.
int criAtomExPlayback_GetStatus(int playback);

// For tests: what runs now, by id.
struct Playback {
    int id;
    std::string sheet, cue;
    float volume;
    int priority;
    bool paused;
};
std::vector<Playback> playbacks();

}  // namespace engine::kit::audio

/*
 * Keeps account of sounds as they are loaded, started, paused and ended, logs these events, and
 * leaves the sounding itself to `speaker::Voice`. A sheet file yields cues, a player gets a copy
 * of one, and starting the player puts another copy with a voice of its own into the table of
 * running sounds. `advance` passes volumes on to the voices, adds up the time and removes what has
 * ended. A `Context` must exist before sheets are loaded or players are created or started.
 */
#include "engine/kit/Audio.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/base/Text.h"
#include "engine/kit/Kit.h"
#include "engine/kit/Movie.h"
#include "engine/kit/Speaker.h"
#include "engine/kit/StandInFile.h"

namespace engine::kit::audio {

namespace {
// Ids begin here, so that code which takes an index for an id fails at once.
constexpr int FIRST_CUE_ID = 100;
// Frames add up to a cue's length only roughly.
constexpr float ROUNDING = 1e-4f;

struct Cue {
    std::string name;
    // 0: repeats until it is stopped.
    float seconds = 0;
    speaker::Wave wave;
};

// Has its own copy of the cue and the sheet's name, so releasing the sheet or giving the player
// another cue leaves a running sound as it is. `player` is only compared, not followed.
struct Sound {
    const Player* player;
    std::string sheet;
    Cue cue;
    float volume;
    int priority;
    bool paused;
    float elapsed;
    std::unique_ptr<speaker::Voice> voice;
};

struct Kit {
    const Context* context = nullptr;
    bool silent = false;
    // Counts up and is not set back with a new context, so an old id does not come to mean a newer
    // sound.
    int lastPlayback = 0;
    std::map<int, Sound> running;
};

void advance(float seconds);

// Never destroyed: handles in other singletons let go of their players until the process ends.
Kit& theKit() {
    static auto* const kit = [] {
        // Registered once, with the first use of anything that needs the kit.
        onAdvance(advance);
        return new Kit;
    }();
    return *kit;
}

void logPlayback(const char* what, const Sound& playback) {
    log(format("audio %s %s/%s", what, playback.sheet.c_str(), playback.cue.name.c_str()));
}

template <class Condition>
void removeIf(const char* what, Condition condition) {
    auto& running = theKit().running;
    for (auto entry = running.begin(); entry != running.end();) {
        if (!condition(entry->second)) {
            ++entry;
            continue;
        }
        // Logged before the erasure, which destroys the names along with the voice.
        logPlayback(what, entry->second);
        entry = running.erase(entry);
    }
}

// Once a turn, not with each call: the game starts a sound first and gives it its volume afterwards.
void updateSpeaker() {
    Kit& kit = theKit();
    for (auto& [id, playback] : kit.running) playback.voice->follow(playback.volume, playback.paused || kit.silent);
}

bool hasEnded(const Sound& playback) {
    // A cue of 0 seconds does not end by itself, and neither does a paused one. With 0.3 seconds,
    // an elapsed time of 0.29995 is enough, so a sum that falls short by rounding costs no extra
    // turn.
    return !playback.paused && playback.cue.seconds > 0 && playback.elapsed >= playback.cue.seconds - ROUNDING;
}

void advance(float seconds) {
    Kit& kit = theKit();
    // Silence stops the clock too: sounds go on where they were when it is over.
    if (kit.silent) return;
    updateSpeaker();
    for (auto& [id, playback] : kit.running) {
        if (!playback.paused) playback.elapsed += seconds;
        // Must come before `removeIf`, which destroys the voice. Sounds that are stopped do not
        // get this call.
        if (hasEnded(playback)) playback.voice->ringOut();
    }
    removeIf("end", hasEnded);
}

// "NAME SECONDS [FILE [PITCH]]"
std::optional<Cue> readCue(const std::vector<std::string>& words) {
    if (words.size() < 2 || words.size() > 4) return std::nullopt;
    Cue cue{words[0], static_cast<float>(exactReal(words[1])), {}};
    if (words.size() > 2) cue.wave.path = words[2];
    if (words.size() > 3) cue.wave.pitch = static_cast<float>(exactReal(words[3]));
    return cue;
}

Sound* find(int id) {
    auto& running = theKit().running;
    const auto entry = running.find(id);
    return entry == running.end() ? nullptr : &entry->second;
}

std::shared_ptr<void> makePool(const char* kind, const PoolSettings& settings) {
    log(format("audio pool %s %d voices", kind, settings.voices));
    // The caller gets a copy of the settings as its handle; starting a sound does not look at any
    // pool.
    return std::make_shared<PoolSettings>(settings);
}

std::string titleOf(const std::string& path) {
    // Works without a slash or a dot as well: a missing slash gives `npos`, and adding 1 wraps it
    // to 0; a missing dot gives a length that `substr` cuts at the end. "sound/bgm.acb" becomes
    // "bgm".
    const size_t begin = path.rfind('/') + 1;
    return path.substr(begin, path.rfind('.') - begin);
}
}  // namespace

struct Acb {
    std::string title;
    std::vector<Cue> cues;

    const Cue* find(int id) const {
        // Id 100 is the first cue and 101 the second; the -1 of a failed lookup falls below the
        // range and finds nothing.
        const int index = id - FIRST_CUE_ID;
        return index >= 0 && index < static_cast<int>(cues.size()) ? &cues[index] : nullptr;
    }
};

// What the next start will use. Changes here do not reach a running sound until
// `criAtomExPlayer_Update`, which passes on the volume alone.
struct Player {
    float volume = 1;
    int priority = 0;
    std::string sheet;
    std::unique_ptr<Cue> cue;
};

Context::Context(const Settings& settings) {
    Kit& kit = theKit();
    kit.context = this;
    kit.silent = false;
    log(format("audio open %d %d %d", settings.outputRate, settings.mixerRate, settings.updatesPerSecond));
}

Context::~Context() {
    Kit& kit = theKit();
    // If a newer context has taken over, the end of the older one must not stop its sounds.
    if (kit.context != this) return;
    criAtomExPlayer_StopAllPlayers();
    kit.context = nullptr;
    log("audio close");
}

void Context::didEnterBackground() {
    criAtomEx_StopSound_ANDROID();
    movie::criMana_SetAllPauseFlag(true);
}

void Context::willEnterForeground() {
    criAtomEx_StartSound_ANDROID();
    movie::criMana_SetAllPauseFlag(false);
}

void criAtomEx_StopSound_ANDROID() {
    theKit().silent = true;
    // Needed here because `advance` returns early while silent and would not tell the voices. The
    // way back needs no such call, as the next `advance` does it.
    updateSpeaker();
    log("audio silence");
}

void criAtomEx_StartSound_ANDROID() {
    theKit().silent = false;
    log("audio sound");
}

void criAtomEx_RegisterAcfFile(const std::string& path) { log("audio project " + path); }

void criAtomEx_AttachDspBusSetting(const std::string& name) { log("audio bus " + name); }

std::shared_ptr<void> criAtomExVoicePool_AllocateStandardVoicePool(const PoolSettings& settings) {
    return makePool("standard", settings);
}

std::shared_ptr<void> criAtomExVoicePool_AllocateHcaMxVoicePool(const PoolSettings& settings) {
    return makePool("mixed", settings);
}

Acb* criAtomExAcb_LoadAcbFile(const std::string& acbPath, const std::string&) {
    log("audio load " + acbPath);
    if (!theKit().context) return nullptr;
    auto acb = std::make_unique<Acb>();
    acb->title = titleOf(acbPath);
    for (const auto& line : readStandIn(acbPath)) {
        const std::optional<Cue> cue = readCue(line);
        // One line that cannot be read discards the whole sheet, as does a file without cues.
        // Otherwise the caller owns the result and gives it back with `criAtomExAcb_Release`.
        if (!cue) return nullptr;
        acb->cues.push_back(*cue);
    }
    return acb->cues.empty() ? nullptr : acb.release();
}

void criAtomExAcb_Release(Acb* acb) { delete acb; }

int criAtomExAcb_GetNumCues(const Acb* acb) { return acb ? static_cast<int>(acb->cues.size()) : 0; }

int criAtomExAcb_GetCueIdByIndex(const Acb* acb, int index) {
    return index >= 0 && index < criAtomExAcb_GetNumCues(acb) ? index + FIRST_CUE_ID : -1;
}

int criAtomExAcb_GetCueIdByName(const Acb* acb, const std::string& name) {
    for (int i = 0; i < criAtomExAcb_GetNumCues(acb); ++i)
        if (acb->cues[i].name == name) return i + FIRST_CUE_ID;
    return -1;
}

std::string criAtomExAcb_GetCueNameById(const Acb* acb, int id) {
    const Cue* cue = acb ? acb->find(id) : nullptr;
    return cue ? cue->name : "";
}

Player* criAtomExPlayer_Create() { return theKit().context ? new Player : nullptr; }

void criAtomExPlayer_Destroy(Player* player) {
    if (!player) return;
    // No sound may keep the pointer beyond this: a later player at the same address would be taken
    // for its owner.
    criAtomExPlayer_Stop(player);
    delete player;
}

void criAtomExPlayer_SetVolume(Player* player, float volume) {
    if (player) player->volume = volume;
}

void criAtomExPlayer_SetVoicePriority(Player* player, int priority) {
    if (player) player->priority = priority;
}

void criAtomExPlayer_SetCueId(Player* player, const Acb* acb, int id) {
    if (!player) return;
    const Cue* cue = acb ? acb->find(id) : nullptr;
    // An unknown id clears the former cue, so that a start then fails with -1 instead of playing
    // the old one.
    player->cue = cue ? std::make_unique<Cue>(*cue) : nullptr;
    player->sheet = acb ? acb->title : "";
}

int criAtomExPlayer_Start(Player* player) {
    Kit& kit = theKit();
    if (!kit.context || !player || !player->cue) return -1;
    const Cue& cue = *player->cue;
    auto voice = std::make_unique<speaker::Voice>(cue.wave, cue.seconds <= 0, player->priority);
    Sound playback{player, player->sheet, cue, player->volume, player->priority, false, 0, std::move(voice)};
    // Logged before `playback` is moved into the table. Ids begin at 1, since the counter is
    // raised first.
    log(format("audio start %s/%s %.2f priority %d", playback.sheet.c_str(), playback.cue.name.c_str(), playback.volume,
               playback.priority));
    kit.running.emplace(++kit.lastPlayback, std::move(playback));
    return kit.lastPlayback;
}

void criAtomExPlayer_Update(Player* player, int playback) {
    Sound* running = find(playback);
    if (running && running->player == player) running->volume = player->volume;
}

void criAtomExPlayer_Stop(Player* player) {
    removeIf("stop", [player](const Sound& playback) { return playback.player == player; });
}

void criAtomExPlayer_StopAllPlayers() {
    removeIf("stop", [](const Sound&) { return true; });
}

void criAtomExPlayback_Stop(int playback) {
    const Sound* running = find(playback);
    if (!running) return;
    logPlayback("stop", *running);
    theKit().running.erase(playback);
}

void criAtomExPlayback_Pause(int playback, bool paused) {
    Sound* running = find(playback);
    // Asking for the state it is already in changes nothing and leaves no line in the log.
    if (!running || running->paused == paused) return;
    running->paused = paused;
    logPlayback(paused ? "pause" : "resume", *running);
}

void criAtomExPlayback_Resume(int playback, ResumeMode) { criAtomExPlayback_Pause(playback, false); }

bool isPaused(int playback) {
    const Sound* running = find(playback);
    return running && running->paused;
}

// A paused sound still counts as running; an id that was never given, such as -1, counts as
// removed.
int criAtomExPlayback_GetStatus(int playback) { return find(playback) ? Running : Removed; }

std::vector<Playback> playbacks() {
    std::vector<Playback> result;
    // The map is ordered by id, so the list comes in the order in which the sounds were started.
    for (const auto& [id, playback] : theKit().running)
        result.push_back({id, playback.sheet, playback.cue.name, playback.volume, playback.priority, playback.paused});
    return result;
}

}  // namespace engine::kit::audio

/*
 * Plays sound files through SDL_mixer, with one table of channels and decoded waves that the
 * voices share. The first unpaused `follow` of a voice decodes its wave, or finds it decoded
 * already, picks a channel and enters the voice there; later calls look the channel up by the
 * voice's address to set volume and pause. A voice whose channel went to another one finds none
 * any more and stays mute. `open` has to come before that first `follow`, since a voice tries to
 * begin just once.
 */
#include "engine/kit/Speaker.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/file/Missing.h"

namespace engine::kit::speaker {

namespace {
constexpr int RATE = 44100, SIDES = 2, BUFFER_FRAMES = 1024;
constexpr int CHANNELS = 24, NO_CHANNEL = -1, FOR_EVER = -1;
// A wave with a pitch outside this range counts as unreadable. At 0.25 the samples become four
// times as many, at 4 a quarter.
constexpr float LOWEST_PITCH = 0.25f, HIGHEST_PITCH = 4;
// Beyond this, waves that no channel holds are forgotten.
constexpr size_t KEPT_BYTES = 32 * 1024 * 1024;

using Samples = std::vector<Sint16>;

// A wave as the device takes it.
struct Decoded {
    Samples samples;
    // Its `abuf` points into `samples`, which must not change once that is set.
    Mix_Chunk chunk{};
};

struct Channel {
    // Null for a sound that rings out.
    const Voice* voice = nullptr;
    int priority = 0;
    // Holds the samples while the mixer reads them: `forgetUnusedWaves` spares a wave that has a
    // second owner.
    std::shared_ptr<Decoded> wave;
};

struct Device {
    bool isOpen = false;
    std::array<Channel, CHANNELS> channels;
    // Keyed by path and pitch, as a changed pitch needs samples of its own.
    std::map<std::pair<std::string, float>, std::shared_ptr<Decoded>> waves;
};

// Never destroyed: voices in other singletons end until the process does.
Device& theDevice() {
    static auto* const device = new Device;
    return *device;
}

// Walks the input in steps of `pitch` frames and blends the two nearest ones, side by side. At
// pitch 1.5 the output frame 1 lies at 1.5, so input frames of 100 and 200 there give 150.
Samples resampled(const Sint16* samples, size_t frames, double pitch) {
    Samples result(static_cast<size_t>(frames / pitch) * SIDES);
    for (size_t i = 0; i < result.size(); ++i) {
        const double place = static_cast<double>(i / SIDES) * pitch;
        const size_t before = std::min(static_cast<size_t>(place), frames - 1), after = std::min(before + 1, frames - 1);
        const double from = samples[before * SIDES + i % SIDES], to = samples[after * SIDES + i % SIDES];
        result[i] = static_cast<Sint16>(from + (to - from) * (place - before));
    }
    return result;
}

// Empty for a missing or unreadable file.
Samples readSamples(const Wave& wave) {
    // The range is tested as a negation so that NaN is refused too.
    if (!FileUtils::fileExists(wave.path) || !(wave.pitch >= LOWEST_PITCH && wave.pitch <= HIGHEST_PITCH)) return {};
    const ByteBuffer file = FileUtils::readData(wave.path);
    const std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> chunk(
        Mix_LoadWAV_RW(SDL_RWFromConstMem(file.bytes(), static_cast<int>(file.size())), SDL_TRUE), Mix_FreeChunk);
    if (!chunk) return {};
    // The mixer has converted the file to the device's 16-bit stereo, which makes this cast valid.
    // The samples are copied out because the chunk is freed on return.
    const auto* const samples = reinterpret_cast<const Sint16*>(chunk->abuf);
    const size_t count = chunk->alen / sizeof(Sint16);
    return wave.pitch == 1 ? Samples(samples, samples + count) : resampled(samples, count / SIDES, wave.pitch);
}

void forgetUnusedWaves() {
    auto& waves = theDevice().waves;
    size_t bytes = 0;
    for (const auto& entry : waves) bytes += entry.second->chunk.alen;
    if (bytes <= KEPT_BYTES) return;
    // A count of 1 means that just this map holds the wave, so no channel can be reading it.
    for (auto entry = waves.begin(); entry != waves.end();)
        entry = entry->second.use_count() == 1 ? waves.erase(entry) : std::next(entry);
}

std::shared_ptr<Decoded> decode(const Wave& wave) {
    auto& waves = theDevice().waves;
    const std::pair key(wave.path, wave.pitch);
    if (const auto known = waves.find(key); known != waves.end()) return known->second;
    forgetUnusedWaves();
    const auto decoded = std::make_shared<Decoded>();
    decoded->samples = readSamples(wave);
    decoded->chunk.abuf = reinterpret_cast<Uint8*>(decoded->samples.data());
    decoded->chunk.alen = static_cast<Uint32>(decoded->samples.size() * sizeof(Sint16));
    decoded->chunk.volume = MIX_MAX_VOLUME;
    if (decoded->samples.empty()) missing::note("sound", wave.path);
    // Empty results are kept too, so a missing file is not looked up and noted again at each
    // sounding.
    return waves[key] = decoded;
}

int channelFor(int priority) {
    const auto& channels = theDevice().channels;
    int lowest = 0;
    for (int i = 0; i < CHANNELS; ++i) {
        // The mixer counts a paused channel as playing, so a held sound keeps its place.
        if (!Mix_Playing(i)) return i;
        if (channels[i].priority < channels[lowest].priority) lowest = i;
    }
    // On a tie the newcomer wins: if the lowest priority is 3, a new 3 takes that channel and a 2
    // gets none.
    return channels[lowest].priority <= priority ? lowest : NO_CHANNEL;
}

void setVolume(int channel, float volume) {
    Mix_Volume(channel, static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)));
}

void clear(int channel) {
    // Halts first: the mixer's thread must be done with the samples before their holder lets go.
    // `channel` must be a real one, since -1 would halt all of them.
    Mix_HaltChannel(channel);
    theDevice().channels[channel] = {};
}
}  // namespace

bool open() {
    Device& device = theDevice();
    if (device.isOpen) return true;
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    // The 0 allows no change of format, on which `readSamples` relies.
    device.isOpen = Mix_OpenAudioDevice(RATE, AUDIO_S16SYS, SIDES, BUFFER_FRAMES, nullptr, 0) == 0;
    if (device.isOpen)
        Mix_AllocateChannels(CHANNELS);
    else
        logLine("Speaker: no sound: %s", Mix_GetError());
    return device.isOpen;
}

void close() {
    if (!theDevice().isOpen) return;
    // The mixer has to stop before the table, and with it the samples, is emptied.
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    theDevice() = {};
}

Voice::Voice(Wave wave, bool loops, int priority) : _wave(std::move(wave)), _loops(loops), _priority(priority) {}

Voice::~Voice() {
    if (const int own = channel(); own != NO_CHANNEL) clear(own);
}

int Voice::channel() const {
    for (int i = 0; i < CHANNELS; ++i)
        if (theDevice().channels[i].voice == this) return i;
    return NO_CHANNEL;
}

void Voice::begin(float volume) {
    if (_wave.path.empty()) return;
    if (!theDevice().isOpen) {
        // So that runs without sound find it too.
        if (!FileUtils::fileExists(_wave.path)) missing::note("sound", _wave.path);
        return;
    }
    const auto wave = decode(_wave);
    const int own = channelFor(_priority);
    if (wave->samples.empty() || own == NO_CHANNEL) return;
    clear(own);
    theDevice().channels[own] = {this, _priority, wave};
    // Comes before the start, as the channel still has the volume of its last sound.
    setVolume(own, volume);
    Mix_PlayChannel(own, &wave->chunk, _loops ? FOR_EVER : 0);
}

void Voice::follow(float volume, bool paused) {
    // While paused, `_hasBegun` is not touched, so a voice that is paused from the outset begins
    // at its first unpaused call.
    if (!paused && !std::exchange(_hasBegun, true)) return begin(volume);
    const int own = channel();
    if (own == NO_CHANNEL) return;
    setVolume(own, volume);
    if (paused)
        Mix_Pause(own);
    else if (Mix_Paused(own))
        Mix_Resume(own);
}

void Voice::ringOut() {
    const int own = channel();
    // Without the pointer the destructor finds no channel to clear, while the entry still holds
    // the wave. A looping sound stays tied to its voice, as it would never end by itself.
    if (own != NO_CHANNEL && !_loops) theDevice().channels[own].voice = nullptr;
}

}  // namespace engine::kit::speaker

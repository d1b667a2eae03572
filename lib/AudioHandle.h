#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/kit/Audio.h"
#include "lib/Names.h"

namespace talvek {

// A cue sheet, the cue that it plays now, and a volume that can fade. `Audio` advances all handles and holds each one
// until it is silent, so whoever starts a sound may let go of it at once.
class AudioHandle {
public:
    using Shared = std::shared_ptr<AudioHandle>;
    static Shared create();
    AudioHandle() = default;
    AudioHandle(const AudioHandle&) = delete;
    AudioHandle& operator=(const AudioHandle&) = delete;

    // Same sheet and volume; it plays beside this one.
    Shared clone();

    // By the path of the ".acb" file. The sheet that is loaded already plays on.
    void load(const std::string& path);
    // "" when nothing was loaded, or when its sound has ended.
    const std::string& loadedName() const { return _loadedName; }
    struct CueInfo {
        int index;
        int id;
        std::string name;
    };
    const std::vector<CueInfo>& cues() const { return _cues; }
    bool existCue(const std::string& name) const;

    // An empty name is the first cue. Plays nothing for a cue that the sheet lacks, while the game is mute, and at a
    // maximum volume of 0.
    void play(const std::string& cue, int priority);
    // Called when the sound has ended by itself, not by `stop`.
    std::function<void(AudioHandle*)> finishedCallback;
    void stop();
    // Clones too.
    void stopAll();
    void pause();
    void resume();
    bool isPause() const;
    // Whether it plays, paused or not.
    bool isValid() const { return _playback != NONE; }

    float getVolume() const;
    // Over the time, from the volume that was last aimed at. A sound that has faded to 0 stops; one that was set to 0 at
    // once goes on in silence.
    void setVolume(float volume, float seconds);
    bool isTurnedDown() const { return _volume.to == 0; }
    bool isFadingOut() const { return isTurnedDown() && _volume.rate > 0; }
    // Multiplies all volumes.
    void setMaxVolume(float volume);
    void applyVolume();

    void update(float seconds);

private:
    static constexpr int NONE = -1;
    static Shared add(Shared handle);

    std::shared_ptr<kit::audio::Acb> _sheet;
    std::shared_ptr<kit::audio::Player> _player;
    int _playback = NONE;
    struct Volume {
        // The rate stays when the fade is over.
        float from = 1, to = 1, progress = 1, rate = 0;
        float now() const;
    };
    Volume _volume;
    float _maxVolume = 1;
    std::string _loadedName;
    std::vector<CueInfo> _cues;
};

}  // namespace talvek

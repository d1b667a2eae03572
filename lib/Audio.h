#pragma once

#include <memory>
#include <set>
#include <string>

#include "lib/AudioHandle.h"

namespace talvek {

// Plays the game's music, effects and voices at the volumes that the player has chosen. Without `initWithAcf` everything
// stays silent.
class Audio {
public:
    static constexpr float BGM_VOLUME_MAX = 1, SE_VOLUME_MAX = 1, VOICE_VOLUME_MAX = 1;

    static Audio* getInstance();
    static void destroyInstance();
    ~Audio();
    Audio(const Audio&) = delete;
    Audio& operator=(const Audio&) = delete;

    // At the launch: the sound project, then the effects that `playSE` knows by name.
    void initWithAcf(const std::string& path);
    void loadSEPackage(const std::string& path);

    // Music by the path of its sheet; what plays already goes on. The old one fades out while the new one fades in.
    void playBGM(const std::string& path, float fadeSeconds);
    void stopBGM(float fadeSeconds);
    // Part of the player's own volume.
    void setCurrentBgmVolume(float volume, float seconds);
    // "" without music.
    std::string getBgmName() const;
    // The music pauses until it has ended.
    AudioHandle::Shared playJingle(const std::string& path);

    // An effect by its name, or by the path of a sheet with it. Never null, though perhaps silent; so are the others.
    AudioHandle::Shared playSE(const std::string& name);
    // The music goes down to the given volume until the effect has ended.
    AudioHandle::Shared playAccentedSE(const std::string& name, float bgmVolume);
    AudioHandle::Shared playVoice(const std::string& path, const std::string& cue);
    // Takes the place of the one before.
    AudioHandle::Shared playSingleVoice(const std::string& path, const std::string& cue);
    void stopAll();

    // Nothing new starts; what plays goes on.
    void setMute(bool mute) { _mute = mute; }
    bool isMute() const { return _mute; }
    // The player's choice, kept between launches. Whoever plays sounds of his own applies it to them.
    void setBgmVolume(float volume);
    void setSeVolume(float volume);
    void setVoiceVolume(float volume);
    float getBgmVolume() const { return _bgmVolume; }
    float getSeVolume() const { return _seVolume; }
    float getVoiceVolume() const { return _voiceVolume; }
    // Tunes the music against all other sounds.
    float bgmVolumeScale = 1;

    void update(float seconds);
    // Sounds and movies stand still in between.
    void applicationDidEnterBackground();
    void applicationWillEnterForeground();

private:
    friend class AudioHandle;
    template <class T>
    friend class Singleton;
    Audio();
    void add(const AudioHandle::Shared& handle) { _handles.insert(handle); }

    std::unique_ptr<kit::audio::Context> _context;
    std::shared_ptr<void> _standardVoices, _hcaMxVoices;
    // Only cloned.
    AudioHandle::Shared _voiceSheet, _sePackage;
    AudioHandle::Shared _bgm, _jingle, _singleVoice;
    // All that somebody holds or that still plays.
    std::set<AudioHandle::Shared> _handles;
    float _bgmVolume, _seVolume, _voiceVolume;
    bool _mute = false;
};

}  // namespace talvek

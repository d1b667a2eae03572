/*
 * Plays music, jingles, effects and voices through AudioHandle objects and keeps the player's
 * three volumes in UserDefaults. The play methods load or clone a handle and start it; the set in
 * _handles keeps it alive when nobody else does. The engine's scheduler drives update, which moves
 * the fades forward, lets finished sounds run their callbacks and drops silent handles that nobody
 * holds.
 */
#include "lib/Audio.h"

#include "engine/file/UserDefaults.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/FileUtil.h"
#include "lib/Singleton.h"

namespace talvek {

using namespace kit::audio;

namespace {

constexpr auto KEY_BGM_VOLUME = "Audio::BGM_VOLUME";
constexpr auto KEY_SE_VOLUME = "Audio::SE_VOLUME";
constexpr auto KEY_VOICE_VOLUME = "Audio::VOICE_VOLUME";

constexpr Settings SETTINGS{44100, 48000, 30};
constexpr PoolSettings STANDARD_VOICES{12, 2, 96000, true}, HCA_MX_VOICES{12, 2, 48000, true};
constexpr int BGM_PRIORITY = 100, VOICE_PRIORITY = 10, SE_PRIORITY = 0;
constexpr float SINGLE_VOICE_FADE = 0.1f;

Singleton<Audio> instance;

void save(const char* key, float volume) {
    UserDefaults::getInstance()->setFloatForKey(key, volume);
    UserDefaults::getInstance()->flush();
}

}  // namespace

Audio* Audio::getInstance() { return instance.get(); }
void Audio::destroyInstance() { instance.destroy(); }

Audio::Audio()
    : _bgmVolume(UserDefaults::getInstance()->getFloatForKey(KEY_BGM_VOLUME, BGM_VOLUME_MAX)),
      _seVolume(UserDefaults::getInstance()->getFloatForKey(KEY_SE_VOLUME, SE_VOLUME_MAX)),
      _voiceVolume(UserDefaults::getInstance()->getFloatForKey(KEY_VOICE_VOLUME, VOICE_VOLUME_MAX)) {
    Engine::getInstance()->scheduler()->startUpdate(this);
}

// The scheduler must not call a destroyed object. The members then go in reverse order: the
// handles first, the voice pools after them and the context last.
Audio::~Audio() { Engine::getInstance()->scheduler()->stopUpdate(this); }

void Audio::initWithAcf(const std::string& path) {
    _standardVoices = _hcaMxVoices = nullptr;
    _context = std::make_unique<Context>(SETTINGS);
    criAtomEx_RegisterAcfFile(FileUtil::applyBundleAsset(path));
    _standardVoices = criAtomExVoicePool_AllocateStandardVoicePool(STANDARD_VOICES);
    _hcaMxVoices = criAtomExVoicePool_AllocateHcaMxVoicePool(HCA_MX_VOICES);
    criAtomEx_AttachDspBusSetting("DspBusSetting_0");
}

void Audio::loadSEPackage(const std::string& path) {
    _sePackage = AudioHandle::create();
    _sePackage->load(path);
    _sePackage->setMaxVolume(_seVolume);
}

// --- Music

void Audio::playBGM(const std::string& path, float fadeSeconds) {
    if (_bgm && _bgm->isValid() && _bgm->loadedName() == path) {
        // Asked for again while it fades out or is silent.
        if (_bgm->isTurnedDown()) _bgm->setVolume(1, fadeSeconds);
        return;
    }
    // The old handle may still fade after _bgm has moved on to the new one: _handles holds it
    // until it is silent.
    stopBGM(fadeSeconds);
    _bgm = AudioHandle::create();
    _bgm->load(path);
    if (fadeSeconds > 0) {
        // A fade begins at the volume last aimed at, which is 1 on a new handle; this first call
        // makes it 0.
        _bgm->setVolume(0, 0);
        _bgm->setVolume(1, fadeSeconds);
    }
    _bgm->play("", BGM_PRIORITY);
    // After play, which refuses to start at a maximum of 0. Set earlier, music begun at volume 0
    // would stay away even when the player turns it up.
    _bgm->setMaxVolume(_bgmVolume * bgmVolumeScale);
}

void Audio::stopBGM(float fadeSeconds) {
    if (!_bgm) return;
    if (fadeSeconds > 0)
        _bgm->setVolume(0, fadeSeconds);
    else
        _bgm->stop();
}

void Audio::setCurrentBgmVolume(float volume, float seconds) {
    if (_bgm) _bgm->setVolume(volume, seconds);
}

std::string Audio::getBgmName() const { return _bgm ? _bgm->loadedName() : ""; }

AudioHandle::Shared Audio::playJingle(const std::string& path) {
    // A jingle that still plays has paused the music, and stop does not run its callback. So the
    // music stays paused until the new jingle ends, or until the last branch below resumes it
    // because the new one did not start.
    const bool isMusicPaused = _jingle && _jingle->isValid();
    if (isMusicPaused) _jingle->stop();
    _jingle = AudioHandle::create();
    _jingle->load(path);
    // Before play, unlike the music: at volume 0 the jingle does not start, and the music is not
    // paused for it.
    _jingle->setMaxVolume(_bgmVolume);
    _jingle->play("", SE_PRIORITY);
    // A jingle that does not play has no end, at which the music could go on.
    if (_jingle->isValid()) {
        if (_bgm) _bgm->pause();
        _jingle->finishedCallback = [this](AudioHandle*) {
            if (_bgm) _bgm->resume();
        };
    } else if (isMusicPaused && _bgm) {
        _bgm->resume();
    }
    return _jingle;
}

// --- Effects and voices

AudioHandle::Shared Audio::playSE(const std::string& name) {
    const bool isSheet = name.find('/') != std::string::npos;
    // The clone brings the package's volume along. Without a package this is an empty handle, on
    // which play does nothing.
    const AudioHandle::Shared effect = isSheet || !_sePackage ? AudioHandle::create() : _sePackage->clone();
    if (isSheet) effect->load(name);
    effect->play(isSheet ? "" : name, SE_PRIORITY);
    effect->setMaxVolume(_seVolume);
    return effect;
}

AudioHandle::Shared Audio::playAccentedSE(const std::string& name, float bgmVolume) {
    const AudioHandle::Shared effect = playSE(name);
    // Without a sound there would be no end at which to turn the music up again.
    if (!effect->isValid()) return effect;
    setCurrentBgmVolume(bgmVolume, 0);
    effect->finishedCallback = [this](AudioHandle*) { setCurrentBgmVolume(1, 0); };
    return effect;
}

AudioHandle::Shared Audio::playVoice(const std::string& path, const std::string& cue) {
    // Only a change of path loads a sheet. Voices of the old one play on, since their clones share
    // it.
    if (!_voiceSheet || _voiceSheet->loadedName() != path) {
        _voiceSheet = AudioHandle::create();
        _voiceSheet->load(path);
    }
    const AudioHandle::Shared voice = _voiceSheet->clone();
    voice->play(cue, VOICE_PRIORITY);
    voice->setMaxVolume(_voiceVolume);
    return voice;
}

AudioHandle::Shared Audio::playSingleVoice(const std::string& path, const std::string& cue) {
    if (_singleVoice) _singleVoice->setVolume(0, SINGLE_VOICE_FADE);
    return _singleVoice = playVoice(path, cue);
}

// The handles are not told. They find their playback gone in a later update, as if the sound had
// ended by itself, and run their callbacks.
void Audio::stopAll() { criAtomExPlayer_StopAllPlayers(); }

// --- The player's volumes

void Audio::setBgmVolume(float volume) {
    _bgmVolume = volume;
    if (_bgm) _bgm->setMaxVolume(volume * bgmVolumeScale);
    save(KEY_BGM_VOLUME, volume);
}

void Audio::setSeVolume(float volume) {
    _seVolume = volume;
    // Only later clones get the new volume; effects that already play keep theirs.
    if (_sePackage) _sePackage->setMaxVolume(volume);
    save(KEY_SE_VOLUME, volume);
}

void Audio::setVoiceVolume(float volume) {
    _voiceVolume = volume;
    save(KEY_VOICE_VOLUME, volume);
}

// --- Time

void Audio::update(float seconds) {
    // Callbacks may add handles.
    for (auto place = _handles.begin(); place != _handles.end();) {
        const AudioHandle::Shared handle = *place;
        handle->update(seconds);
        // The two owners are the set and the local copy, so nobody else is left. A handle that
        // someone keeps, such as _bgm, stays in the set and can be played again.
        const bool isOver = handle.use_count() == 2 && !handle->isValid();
        place = isOver ? _handles.erase(place) : std::next(place);
    }
}

void Audio::applicationDidEnterBackground() {
    if (_context) _context->didEnterBackground();
}

void Audio::applicationWillEnterForeground() {
    if (_context) _context->willEnterForeground();
}

}  // namespace talvek

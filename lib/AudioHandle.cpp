/*
 * Plays the cues of one sheet and fades their volume. load reads the sheet and makes the player,
 * play starts a playback, and Audio calls update, which advances the fade and notices the end.
 * Clones share sheet and player, but each has its own playback and volume. Therefore nothing may
 * rely on what was last set on the player: play and applyVolume write it anew.
 */
#include "lib/AudioHandle.h"

#include <algorithm>

#include "engine/base/RefCounted.h"
#include "engine/file/FileUtils.h"
#include "engine/file/Missing.h"
#include "lib/Audio.h"
#include "lib/FileUtil.h"

namespace talvek {

using namespace kit::audio;

// A handle that Audio does not know is never updated: it neither fades nor reports its end.
AudioHandle::Shared AudioHandle::add(Shared handle) {
    Audio::getInstance()->add(handle);
    return handle;
}

AudioHandle::Shared AudioHandle::create() { return add(std::make_shared<AudioHandle>()); }

AudioHandle::Shared AudioHandle::clone() {
    // The playback and the callback are not copied, so the copy begins silent.
    const Shared copy = std::make_shared<AudioHandle>();
    copy->_sheet = _sheet;
    copy->_player = _player;
    copy->_volume = _volume;
    copy->_maxVolume = _maxVolume;
    copy->_loadedName = _loadedName;
    return add(copy);
}

void AudioHandle::load(const std::string& path) {
    if (path == _loadedName) return;
    stop();
    // After stop, which may clear the name. It is set even if the sheet turns out to be missing,
    // so asking for the same path again does not repeat the search.
    _loadedName = path;
    _sheet = nullptr;
    const std::string base = path.substr(0, path.rfind('.')), stream = base + ".awb";
    // Only long sounds are streamed.
    const std::string streamFile = FileUtils::fileExists(stream) ? FileUtil::applyBundleAsset(stream) : "";
    Acb* const sheet = criAtomExAcb_LoadAcbFile(FileUtil::applyBundleAsset(base + ".acb"), streamFile);
    if (sheet) {
        _sheet.reset(sheet, criAtomExAcb_Release);
        _cues.clear();
        for (int i = 0; i < criAtomExAcb_GetNumCues(sheet); ++i) {
            const int id = criAtomExAcb_GetCueIdByIndex(sheet, i);
            _cues.push_back({i, id, criAtomExAcb_GetCueNameById(sheet, id)});
        }
    } else {
        missing::note("sound", base + ".acb");
    }
    if (!_player) _player.reset(criAtomExPlayer_Create(), criAtomExPlayer_Destroy);
}

bool AudioHandle::existCue(const std::string& name) const {
    return _sheet && criAtomExAcb_GetCueIdByName(_sheet.get(), name) != NONE;
}

void AudioHandle::play(const std::string& cue, int priority) {
    if (Audio::getInstance()->isMute() || !_sheet || !_player) return;
    // The sheet stays loaded, under its name.
    criAtomExPlayback_Stop(_playback);
    _playback = NONE;
    if (_maxVolume <= 0) return;
    const int id = cue.empty() ? criAtomExAcb_GetCueIdByIndex(_sheet.get(), 0) : criAtomExAcb_GetCueIdByName(_sheet.get(), cue);
    if (id == NONE) return missing::note("sound", _loadedName + " " + cue);
    criAtomExPlayer_SetVolume(_player.get(), getVolume());
    criAtomExPlayer_SetVoicePriority(_player.get(), priority);
    criAtomExPlayer_SetCueId(_player.get(), _sheet.get(), id);
    _playback = criAtomExPlayer_Start(_player.get());
}

void AudioHandle::stop() {
    if (!isValid()) return;
    criAtomExPlayback_Stop(_playback);
    _playback = NONE;
    // The sheet stays, so play still works, but without the name the next load reads the file
    // anew.
    _loadedName.clear();
}

void AudioHandle::stopAll() {
    // The playback ids stay, so each handle on this player notices the end in update and runs its
    // callback.
    if (_player) criAtomExPlayer_Stop(_player.get());
}

void AudioHandle::pause() {
    if (isValid()) criAtomExPlayback_Pause(_playback, true);
}

void AudioHandle::resume() {
    if (isValid()) criAtomExPlayback_Resume(_playback, ResumeMode::All);
}

bool AudioHandle::isPause() const { return isValid() && isPaused(_playback); }

float AudioHandle::Volume::now() const { return from + (to - from) * progress; }

float AudioHandle::getVolume() const { return _volume.now() * _maxVolume; }

void AudioHandle::setVolume(float volume, float seconds) {
    // Fading from 1 to 0 over 2 seconds gives the rate 0.5: an update of half a second brings the
    // progress to 0.25 and the volume to 0.75. Without a fade the rate is 0, which keeps
    // isFadingOut false and the silent sound going.
    if (seconds > 0)
        _volume = {_volume.to, volume, 0, 1 / seconds};
    else
        _volume = {volume, volume, 1, 0};
    applyVolume();
}

void AudioHandle::setMaxVolume(float volume) {
    _maxVolume = volume;
    applyVolume();
}

void AudioHandle::applyVolume() {
    if (!_player) return;
    criAtomExPlayer_SetVolume(_player.get(), getVolume());
    // The volume was set on the shared player; this passes it on to our own playback.
    criAtomExPlayer_Update(_player.get(), _playback);
}

void AudioHandle::update(float seconds) {
    if (!isValid()) return;
    if (criAtomExPlayback_GetStatus(_playback) == Removed) {
        _playback = NONE;
        _loadedName.clear();
        // Last, with the state already cleared, so the callback may play this handle again.
        call(finishedCallback, this);
        return;
    }
    if (_volume.progress < 1) {
        _volume.progress = std::min(_volume.progress + seconds * _volume.rate, 1.f);
        applyVolume();
    } else if (isFadingOut()) {
        // One update after the fade has arrived, so the volume of 0 was applied before the stop.
        stop();
    }
}

}  // namespace talvek

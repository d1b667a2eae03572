#pragma once

#include <string>

// What is heard of sounds and movies. It only follows the kits' clocks and never answers them, so the game runs the same
// with a speaker and without. Engine thread.
namespace engine::kit::speaker {

// Takes the system's audio device. False without one: then, as before the call, all voices are mute.
bool open();
void close();

// A sound file of the package, Ogg or WAV.
struct Wave {
    // Empty: silence.
    std::string path;
    // 2 is an octave higher and half as long.
    float pitch = 1;
};

// One sounding of a wave, which ends with this object at the latest.
class Voice {
public:
    // When all channels are taken, it gets that of the lowest priority, unless its own is lower still.
    Voice(Wave wave, bool loops, int priority);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    // The first call that is no pause begins the sound. The volume goes from 0 to 1.
    void follow(float volume, bool paused);
    // Lets the rest be heard without this object: the device is always a little behind the game's clock.
    void ringOut();

private:
    void begin(float volume);
    // -1 without one.
    int channel() const;

    Wave _wave;
    bool _loops;
    int _priority;
    bool _hasBegun = false;
};

}  // namespace engine::kit::speaker

#pragma once

#include <functional>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/event/Touch.h"
#include "engine/kit/Movie.h"
#include "engine/scene/Layer.h"
#include "lib/Names.h"

namespace talvek {

// Plays a movie over its content size, with sound at its player's volume. While it plays it keeps itself alive until it
// leaves the stage.
class MovieSprite : public kit::movie::FrameSprite {
public:
    using Callback = std::function<void(MovieSprite*)>;

    // Plays at once and fills the screen. More than one buffering second helps large files.
    static MovieSprite* create(const std::string& path, bool fromMemory, int bufferingSeconds);

    // During a movie it follows when that one has ended, which this one does at once.
    void play(const std::string& path, bool fromMemory, int bufferingSeconds);
    // Readies a movie for the `play` without arguments.
    void preload(const std::string& path);
    void play();
    // Reported as the end, in the next frame.
    void stop();
    // Called when the last movie has ended, or could not be shown.
    void setFinishedCallback(Callback callback);
    // When positive, the movie ends at this time.
    float stopTime = 0;

    void pause();
    void resume();
    bool isPaused() const;
    bool isPlaying() const;
    void setLoop(bool loop);
    // From 0 to 1.
    void setVolume(float volume);
    double getPlaybackTime() const;
    // In pixels; zero before the first frame.
    Size getMovieSize() const;

    void fullscreen();
    // Over a node that shares its parent's place.
    void fillTo(const SceneNode* node);
    // Black behind the movie, all over the screen.
    void enableLetterBox(bool enable);
    // For taps on a playing movie; no other touch gets through it then. The first callback stays.
    void setTouchedCallback(Callback callback);

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    kit::movie::Player& player();
    void begin();
    void endUpdates();
    bool isEnded() const;
    bool isTouched(const Touch* touch) const;

    bool _playing = false;
    bool _scheduled = false;
    Callback _touchedCallback, _finishedCallback;
    std::string _queuedPath;
    RefPtr<ColorLayer> _letterBox;
    // The player reads from it.
    ByteBuffer _bytes;
};

}  // namespace talvek

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

enum class TouchPhase;

// What a surface needs at least.
struct ContextAttributes {
    int red, green, blue, alpha, depth, stencil;
};

// The running program. The game derives one class and keeps one object of it at file scope.
class Application {
public:
    // Named events: the program is in front again; it has a new GL context.
    static constexpr auto CAME_TO_FOREGROUND = "event_come_to_foreground", RENDERER_RECREATED = "event_renderer_recreated";

    // Registers the object; the last one made counts.
    Application();
    virtual ~Application();
    // Null as long as there is none.
    static Application* getInstance();

    // Asked before the GL surface is made.
    virtual ContextAttributes contextAttributes() const { return {8, 8, 8, 8, 16, 0}; }
    // Makes the `GlView`, gives it to the engine and starts the first scene. False ends the program.
    virtual bool didFinishLaunching() = 0;
    virtual void didEnterBackground() {}
    virtual void willEnterForeground() {}

    // Web pages only, others are refused. Any thread.
    void openUrl(const std::string& url);
    // The present turn is the last. Any thread.
    void quit();
    // The same without a word to the game, as when the system ends it.
    void kill();

    // What typed text goes to: set by the text field that has the focus. "\b" deletes backwards, "\n" is the return key.
    std::function<void(const std::string& text)> onText;

    // Launches and makes turns until `quit` or the last step; the arguments are those of the command line. The exit code:
    // 1 when the launch fails, 2 when a step does. Off-screen the turns take no real time, and draw only for a picture.
    int run(const std::vector<std::string>& arguments);
    // One turn: sounds and movies, input, a frame, pictures. Works without a view, for tests.
    void turn(float seconds);

    // --- What comes from outside, between two turns: by the window, by steps, by tests. Input arrives in the next turn.
    void touch(TouchPhase phase, int finger, const Vec2& point);
    void key(int code, bool pressed);
    void type(const std::string& text);
    // There are no turns in the background.
    void enterBackground();
    void enterForeground();
    // Plays a lost GL context.
    void renewContext();
    // Writes the next drawn frame as PNG.
    void takePicture(const std::string& file);

private:
    struct State;
    bool isPaused() const;
    void makeTurns();
    void awaitAnswers(float turnSeconds);
    void writePictures();

    std::unique_ptr<State> _state;
};

}  // namespace engine

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// What a surface needs at least; the depth buffer gets 24 bits.
struct ContextAttributes {
    int red, green, blue, alpha, depth, stencil;
};

// The running program. The game derives one class and keeps one object of it at file scope.
class Application {
public:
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

    // What typed text goes to: set by the text field that has the focus. "\b" deletes backwards.
    std::function<void(const std::string& text)> onText;

    // Launches and makes turns until `quit` or the last of the given steps. The exit code: 1 when the launch fails.
    int run(const std::vector<std::string>& arguments);
    // One turn: sounds and movies, input, a frame, pictures. Works without a view, for tests.
    void turn(float seconds);

private:
    friend class Host;
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine

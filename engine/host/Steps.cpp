#include "engine/host/Steps.h"

#include <chrono>
#include <fstream>
#include <map>
#include <memory>
#include <optional>
#include <sstream>
#include <thread>
#include <vector>

#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/host/Jni.h"
#include "engine/kit/Kit.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;
using Progress = Steps::Progress;
using Actions = std::deque<Steps::Action>;

constexpr std::chrono::seconds LONGEST_WAIT(60);
constexpr int TAP_TURNS = 2;
constexpr int REST_TURNS = 3;
constexpr int BACK_KEY = 6;

// Behind a step's name: either text, or numbers.
struct Words {
    std::string text;
    std::vector<float> numbers;

    int count(size_t i) const { return static_cast<int>(numbers[i]); }
    Vec2 point(size_t i) const { return {numbers[i], numbers[i + 1]}; }
};

void once(Actions& actions, std::function<void(Application&)> function) {
    actions.push_back([function = std::move(function)](Application& application) {
        function(application);
        return Progress::Done;
    });
}

void pass(Actions& actions, int turns) {
    actions.push_back([turns](Application&) mutable { return turns-- > 0 ? Progress::NeedsTurn : Progress::Done; });
}

// One event a turn.
void touch(Actions& actions, TouchPhase phase, int finger, const Vec2& point) {
    once(actions, [=](Application& application) { application.touch(phase, finger, point); });
    pass(actions, 1);
}

void tap(Actions& actions, const Vec2& point) {
    touch(actions, TouchPhase::Began, 0, point);
    pass(actions, TAP_TURNS - 1);
    touch(actions, TouchPhase::Ended, 0, point);
}

void drag(Actions& actions, const Vec2& from, const Vec2& to, int moves) {
    touch(actions, TouchPhase::Began, 0, from);
    for (int i = 1; i <= moves; ++i) touch(actions, TouchPhase::Moved, 0, from + (to - from) * (float(i) / float(moves)));
    touch(actions, TouchPhase::Ended, 0, to);
}

void pressBack(Actions& actions) {
    for (const bool pressed : {true, false}) {
        once(actions, [pressed](Application& application) { application.key(BACK_KEY, pressed); });
        pass(actions, 1);
    }
}

// The turns take real time, so that servers and workers keep up.
void waitUntil(Actions& actions, const std::string& what, std::function<bool()> isThere) {
    actions.push_back([what, isThere = std::move(isThere), begin = std::optional<Clock::time_point>(),
                       next = Clock::time_point()](Application& application) mutable {
        if (isThere()) return Progress::Done;
        if (!begin) begin = next = Clock::now();
        const Engine* const engine = Engine::getInstance();
        if (Clock::now() - *begin > LONGEST_WAIT) {
            const Scene* const scene = engine->runningScene();
            logLine("Steps: the %s does not come; running: %s", what.c_str(), scene ? scene->getName().c_str() : "none");
            application.takePicture("stuck.png");
            application.quit();
            return Progress::Failed;
        }
        std::this_thread::sleep_until(next);
        next =
            Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<float>(engine->getFrameInterval()));
        return Progress::NeedsTurn;
    });
}

void waitForScene(Actions& actions, const std::string& name) {
    waitUntil(actions, "scene " + name, [name] {
        const Scene* const scene = Engine::getInstance()->runningScene();
        return scene && scene->getName() == name;
    });
}

// The one that lies on top; null if none is shown.
SceneNode* findShown(SceneNode* root, const std::string& name) {
    if (!root || !root->isVisible()) return nullptr;
    const NodeList children = root->getChildren();
    for (size_t i = children.size(); i-- > 0;)
        if (SceneNode* const found = findShown(children[i], name)) return found;
    return root->getName() == name ? root : nullptr;
}

SceneNode* findShown(const std::string& name) {
    const Engine* const engine = Engine::getInstance();
    SceneNode* const found = findShown(engine->notificationNode(), name);
    return found ? found : findShown(engine->runningScene(), name);
}

// Popups take no touches while they fly in, so the button has to have come to rest.
void press(Actions& actions, const std::string& name) {
    const auto box = std::make_shared<Rect>();
    waitUntil(actions, "button " + name, [name, box, turns = 0]() mutable {
        const SceneNode* const button = findShown(name);
        const Rect now = button && Engine::getInstance()->dispatcher()->isEnabled() ? button->worldBox() : Rect();
        turns = now == *box && !now.size.isZero() ? turns + 1 : 0;
        *box = now;
        return turns >= REST_TURNS;
    });
    actions.push_back([box, turn = 0](Application& application) mutable {
        const Vec2 middle(box->midX(), box->midY());
        if (turn == 0) application.touch(TouchPhase::Began, 0, middle);
        if (turn == TAP_TURNS) application.touch(TouchPhase::Ended, 0, middle);
        return turn++ > TAP_TURNS ? Progress::Done : Progress::NeedsTurn;
    });
}

void writeJournal(Actions& actions, const std::string& file) {
    actions.push_back([file](Application&) {
        std::ofstream out(file);
        for (const auto& line : kit::journal()) out << line << '\n';
        out.close();
        if (out) return Progress::Done;
        logLine("Steps: cannot write %s", file.c_str());
        return Progress::Failed;
    });
}

void tellJava(Actions& actions, const std::string& line) {
    actions.push_back([line](Application&) { return Jni::script(line) ? Progress::Done : Progress::Failed; });
}

constexpr int TEXT = -1;

struct Kind {
    // How many numbers, or `TEXT`.
    int takes;
    void (*add)(Actions& actions, const Words& words);
};

const std::map<std::string, Kind> KINDS = {
    {"frames", {1, [](Actions& actions, const Words& words) { pass(actions, words.count(0)); }}},
    {"scene", {TEXT, [](Actions& actions, const Words& words) { waitForScene(actions, words.text); }}},
    {"see",
     {TEXT,
      [](Actions& actions, const Words& words) {
          waitUntil(actions, "node " + words.text, [name = words.text] { return findShown(name) != nullptr; });
      }}},
    {"press", {TEXT, [](Actions& actions, const Words& words) { press(actions, words.text); }}},
    {"tap", {2, [](Actions& actions, const Words& words) { tap(actions, words.point(0)); }}},
    {"drag", {5, [](Actions& actions, const Words& words) { drag(actions, words.point(0), words.point(2), words.count(4)); }}},
    {"down",
     {3, [](Actions& actions, const Words& words) { touch(actions, TouchPhase::Began, words.count(0), words.point(1)); }}},
    {"move",
     {3, [](Actions& actions, const Words& words) { touch(actions, TouchPhase::Moved, words.count(0), words.point(1)); }}},
    {"up", {3, [](Actions& actions, const Words& words) { touch(actions, TouchPhase::Ended, words.count(0), words.point(1)); }}},
    {"back", {0, [](Actions& actions, const Words&) { pressBack(actions); }}},
    {"type",
     {TEXT,
      [](Actions& actions, const Words& words) {
          once(actions, [text = words.text](Application& application) { application.type(text); });
          pass(actions, 1);
      }}},
    {"shot",
     {TEXT,
      [](Actions& actions, const Words& words) {
          once(actions, [file = words.text](Application& application) { application.takePicture(file); });
          pass(actions, 1);
      }}},
    {"log", {TEXT, [](Actions& actions, const Words& words) { writeJournal(actions, words.text); }}},
    {"away", {0, [](Actions& actions, const Words&) { once(actions, &Application::enterBackground); }}},
    {"return", {0, [](Actions& actions, const Words&) { once(actions, &Application::enterForeground); }}},
    {"context", {0, [](Actions& actions, const Words&) { once(actions, &Application::renewContext); }}},
    {"java", {TEXT, [](Actions& actions, const Words& words) { tellJava(actions, words.text); }}},
    {"quit",
     {0,
      [](Actions& actions, const Words&) {
          once(actions, &Application::quit);
          // The steps behind it are not done.
          pass(actions, 1);
      }}},
};

std::string trim(const std::string& text) {
    constexpr auto BLANKS = " \t\r\n";
    const size_t from = text.find_first_not_of(BLANKS);
    return from == std::string::npos ? "" : text.substr(from, text.find_last_not_of(BLANKS) + 1 - from);
}

bool add(const std::string& step, Actions& actions) {
    const std::string name = step.substr(0, step.find(' '));
    const auto kind = KINDS.find(name);
    if (kind == KINDS.end()) return false;
    const int takes = kind->second.takes;
    Words words;
    words.text = trim(step.substr(name.size()));
    std::istringstream stream(words.text);
    for (float number; takes != TEXT && stream >> number;) words.numbers.push_back(number);
    const bool fits = takes == TEXT ? !words.text.empty() : stream.eof() && int(words.numbers.size()) == takes;
    if (fits) kind->second.add(actions, words);
    return fits;
}

}  // namespace

bool Steps::read(const std::string& text) {
    const bool isFile = !text.empty() && text[0] == '@';
    std::ifstream file;
    std::istringstream list(text);
    if (isFile) file.open(text.substr(1));
    if (isFile && !file) {
        logLine("Steps: cannot read %s", text.c_str() + 1);
        return false;
    }
    std::istream& source = isFile ? static_cast<std::istream&>(file) : list;
    for (std::string step; std::getline(source, step, isFile ? '\n' : ';');) {
        step = trim(step);
        if (step.empty() || add(step, _actions)) continue;
        logLine("Steps: cannot do \"%s\"", step.c_str());
        return false;
    }
    return true;
}

void Steps::advance(Application& application) {
    while (!_actions.empty()) {
        const Progress progress = _actions.front()(application);
        if (progress == Progress::NeedsTurn) return;
        _actions.pop_front();
        if (progress == Progress::Failed) {
            _failed = true;
            return;
        }
    }
}

}  // namespace engine

/*
 * Turns a written script into a queue of small actions and works through that queue, turn by turn.
 * `read` cuts the text into steps, and `add` looks each one up by its first word and appends its
 * actions at the back. `advance` then runs the front action: one that is done makes room for the
 * next within the same turn, one that needs a turn stays in front, and a failed one empties the
 * queue. Actions keep what they need in their own captures, since the `Plan` that fed them is gone
 * once reading is over.
 */
#include "engine/host/Steps.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <optional>
#include <sstream>
#include <thread>
#include <vector>

#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/host/Jni.h"
#include "engine/host/Sight.h"
#include "engine/kit/Kit.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/widget/Control.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;
using Progress = Steps::Progress;
using Action = Steps::Action;

// Of the game's time.
constexpr float USUAL_PATIENCE = 120;
constexpr float HOLD_SECONDS = 1.5f;
// What bobs or pulses never comes to rest.
constexpr float LONGEST_UNREST = 2;
// Real time: for work that does not end, and at the end of a wait for what comes unannounced, such as a line of the chat. Who
// has little patience gives less of a chance.
constexpr std::chrono::seconds LONGEST_WORK(120), LAST_CHANCE(2);
// Sets the last chance from the patience: 5 seconds give half a second, while the usual 120 would
// give 12 and are held to the 2 seconds of `LAST_CHANCE`.
constexpr float CHANCE_SHARE = 0.1f;
constexpr int TAP_TURNS = 2;
constexpr int REST_TURNS = 3;
constexpr int TURNS_BETWEEN_TAPS = 10;
// The number that `keyCode` in WindowInput.cpp gives for Escape, so the game gets the same key
// from both.
constexpr int BACK_KEY = 6;

float turnSeconds() { return Engine::getInstance()->getFrameInterval(); }

// The steps that are being read.
struct Plan {
    std::deque<Action>& actions;
    std::string controlUrl;
    // Copied into each waiting step as it is read, so a `patience` step changes just the steps
    // behind it, and a new `read` starts at the usual value again.
    float patience = USUAL_PATIENCE;

    // The present step: all of it, and what stands behind its name.
    std::string step = {}, text = {};
    std::vector<float> numbers = {};

    // Neither this nor `point` checks the range: `add` has compared the size of `numbers` with
    // what the kind takes before.
    int count(size_t i) const { return static_cast<int>(numbers[i]); }
    Vec2 point(size_t i) const { return {numbers[i], numbers[i + 1]}; }
};

// Empty unless the text is nothing but numbers.
std::vector<float> readNumbers(const std::string& text) {
    std::vector<float> numbers;
    std::istringstream stream(text);
    for (float number; stream >> number;) numbers.push_back(number);
    // Reading stops at the first thing that is no number. If that comes before the end, as in "12
    // _okButton", the numbers so far are dropped.
    return stream.eof() ? numbers : std::vector<float>();
}

// --- Time.

void once(Plan& plan, std::function<void(Application&)> function) {
    plan.actions.push_back([function = std::move(function)](Application& application) {
        function(application);
        return Progress::Done;
    });
}

// The counter lives in the queued action. With 1 it asks for a turn once and is done when asked
// again; with 0 or less it takes no turn.
void pass(Plan& plan, int turns) {
    plan.actions.push_back([turns](Application&) mutable { return turns-- > 0 ? Progress::NeedsTurn : Progress::Done; });
}

void passSeconds(Plan& plan) {
    plan.actions.push_back([left = double(plan.numbers[0])](Application&) mutable {
        left -= turnSeconds();
        // Half a turn of margin keeps rounding from adding or losing a turn. With turns of 0.1 and
        // a wait of 0.3, `left` goes 0.2, 0.1, about 0, and is done at -0.1: three turns have
        // passed.
        return left > -turnSeconds() / 2 ? Progress::NeedsTurn : Progress::Done;
    });
}

// Counts the turns of a step that waits.
class Patience {
public:
    explicit Patience(float seconds) : _left(seconds), _chance(std::min<Chance>(LAST_CHANCE, Chance(seconds * CHANCE_SHARE))) {}

    // Call it once a turn, as each call counts for one. While work is under way the game's time
    // does not count, and each such stretch may last `LONGEST_WORK` in real time. Otherwise a turn
    // is taken off the patience. When that is used up the last chance begins, and its clock starts
    // here, not when the step was read.
    bool lastsAnotherTurn() {
        const auto now = Clock::now();
        if (Work::isUnderWay()) {
            if (!_workBegin) _workBegin = now;
            return now - *_workBegin < LONGEST_WORK;
        }
        _workBegin.reset();
        _left -= turnSeconds();
        if (_left > 0) return true;
        if (!_end) _end = now + std::chrono::duration_cast<Clock::duration>(_chance);
        // The chance is measured in real time; without the sleep, fast turns would be spun through
        // in great number until it is over.
        std::this_thread::sleep_for(std::chrono::duration<float>(turnSeconds()));
        return now < *_end;
    }

private:
    using Chance = std::chrono::duration<float>;

    double _left;
    Chance _chance;
    std::optional<Clock::time_point> _workBegin, _end;
};

// Asked before each turn.
void waitUntil(Plan& plan, std::function<bool(Application&)> isDone) {
    plan.actions.push_back(
        [step = plan.step, isDone = std::move(isDone), patience = Patience(plan.patience)](Application& application) mutable {
            // Asked before the patience is touched, so a condition that holds already costs no
            // turn.
            if (isDone(application)) return Progress::Done;
            if (patience.lastsAnotherTurn()) return Progress::NeedsTurn;
            logLine("Steps: waited in vain: %s\n%s", step.c_str(), Sight::describeScreen().c_str());
            application.takePicture("stuck.png");
            return Progress::Failed;
        });
}

void waitForScene(Plan& plan) {
    waitUntil(plan, [name = plan.text](Application&) {
        const Scene* const scene = Engine::getInstance()->runningScene();
        return scene && scene->getName() == name;
    });
}

bool waitForSight(Plan& plan, bool isShown) {
    const std::optional<Sight> sight = Sight::read(plan.text);
    if (sight) waitUntil(plan, [sight, isShown](Application&) { return (sight->find() != nullptr) == isShown; });
    return sight.has_value();
}

// --- Fingers and keys.

// One event a turn.
void touch(Plan& plan, TouchPhase phase, int finger, const Vec2& point) {
    once(plan, [=](Application& application) { application.touch(phase, finger, point); });
    pass(plan, 1);
}

void drag(Plan& plan) {
    const Vec2 from = plan.point(0), to = plan.point(2);
    const int moves = plan.count(4);
    touch(plan, TouchPhase::Began, 0, from);
    // The last move lands on `to` itself: from 0 to 100 in 4 moves gives 25, 50, 75 and 100. With
    // no moves the loop and its division are skipped.
    for (int i = 1; i <= moves; ++i) touch(plan, TouchPhase::Moved, 0, from + (to - from) * (float(i) / float(moves)));
    touch(plan, TouchPhase::Ended, 0, to);
}

void tapTwice(Plan& plan) {
    // All four events are sent by one action, so that no turn can come between them, unlike with
    // `touch`.
    once(plan, [points = std::vector{plan.point(0), plan.point(2)}](Application& application) {
        for (const Vec2& point : points)
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) application.touch(phase, 0, point);
    });
    pass(plan, 1);
}

void pressBack(Plan& plan) {
    for (const bool pressed : {true, false}) {
        once(plan, [pressed](Application& application) { application.key(BACK_KEY, pressed); });
        pass(plan, 1);
    }
}

// Where a finger is to come down: on a point, or on a thing once that rests. Popups take no touches while they fly in.
class Aim {
public:
    // "AIM" or "AIM if THING".
    static std::optional<Aim> read(const std::string& whole) {
        Aim aim;
        const std::vector<std::string> halves = splitOutsideQuotes(whole, " if ");
        if (halves.size() == 2) aim._condition = Sight::read(halves[1]);
        if (halves.size() > 1 && !aim._condition) return std::nullopt;
        const std::string& text = halves[0];
        const std::vector<float> numbers = readNumbers(text);
        // Exactly two numbers make a point. "CellGift 2" is not all numbers, so it goes on to be
        // read as a thing.
        if (numbers.size() == 2) {
            aim._point = {numbers[0], numbers[1]};
            return aim;
        }
        aim._sight = Sight::read(text);
        return aim._sight ? std::optional(aim) : std::nullopt;
    }

    // Looks again; once a turn.
    bool isReady() {
        const bool isDue = !_condition || _condition->find();
        if (!_sight) return isDue;
        // While the condition fails or the dispatcher is off, the thing counts as not found, which
        // sets both counters below back to zero.
        SceneNode* const node = isDue && Engine::getInstance()->dispatcher()->isEnabled() ? _sight->findInReach() : nullptr;
        const Rect box = node ? node->worldBox() : Rect();
        _button = dynamic_cast<Control*>(node);
        // Compares with the box of the last look, so this must come before `_box` is overwritten.
        // A moving thing stays at 0 here, but `_shownSeconds` grows, which makes it ready after
        // more than `LONGEST_UNREST`.
        _restingTurns = node && box == _box ? _restingTurns + 1 : 0;
        _shownSeconds = node ? _shownSeconds + turnSeconds() : 0;
        _box = box;
        _point = {box.midX(), box.midY()};
        return _restingTurns >= REST_TURNS || _shownSeconds > LONGEST_UNREST;
    }
    const Vec2& point() const { return _point; }
    // After the finger came down.
    bool isButtonMissed() const { return _button && !_button->isPushed(); }

private:
    std::optional<Sight> _sight, _condition;
    Vec2 _point;
    Rect _box;
    WeakPtr<Control> _button;
    int _restingTurns = 0;
    float _shownSeconds = 0;
};

// Taps the first of its aims that is ready, a turn at a time.
class Finger {
public:
    enum class Manner { Press, Tap, Hold };
    Finger(std::vector<Aim> aims, Manner manner) : _aims(std::move(aims)), _manner(manner) {}

    bool isDown() const { return _turnsDown > 0; }

    // True when a tap is over.
    bool advance(Application& application) {
        if (!isDown()) return comeDown(application), false;
        const Aim& aim = _aims[_chosen];
        const int turns = _manner == Manner::Hold ? int(std::lround(HOLD_SECONDS / turnSeconds())) : TAP_TURNS;
        // Asked only up to the turn of the release. Later the button is no longer held down, and a
        // tap that went well would be taken for a miss.
        if (_manner == Manner::Press && _turnsDown <= turns && aim.isButtonMissed()) {
            application.touch(TouchPhase::Cancelled, 0, aim.point());
            lift();
            // Something lies over it, or has just opened, which may be one of the other aims.
            _next = (_chosen + 1) % _aims.size();
            return false;
        }
        if (_turnsDown == turns) application.touch(TouchPhase::Ended, 0, aim.point());
        // For a tap `turns` is 2. Coming down sets `_turnsDown` to 1, the next call makes it 2,
        // the one after sends the end and makes it 3, and the last reports the tap as over. So the
        // game has a turn to answer the release.
        if (_turnsDown++ <= turns) return false;
        lift();
        return true;
    }

private:
    void comeDown(Application& application) {
        // After a tap the pause is 10: nine calls return here, the tenth brings it to 0 and looks
        // for an aim again.
        if (_pause > 0 && --_pause > 0) return;
        std::optional<size_t> ready;
        // The loop does not stop at the first hit, because `isReady` counts turns and has to be
        // asked of each aim every time. After a miss, aims before `_next` are passed over for this
        // one look: if A was missed, B gets the touch even though A is ready too.
        for (size_t i = 0; i < _aims.size(); ++i)
            if (_aims[i].isReady() && !ready && i >= _next) ready = i;
        _next = 0;
        if (!ready) return;
        _chosen = *ready;
        _turnsDown = 1;
        application.touch(TouchPhase::Began, 0, _aims[_chosen].point());
    }

    void lift() {
        _turnsDown = 0;
        _pause = TURNS_BETWEEN_TAPS;
    }

    std::vector<Aim> _aims;
    Manner _manner;
    size_t _chosen = 0, _next = 0;
    int _turnsDown = 0, _pause = 0;
};

// "AIM, AIM" with or without " until THING" or " until gone THING".
bool useFinger(Plan& plan, Finger::Manner manner) {
    const std::vector<std::string> halves = splitOutsideQuotes(plan.text, " until ");
    std::vector<Aim> aims;
    for (const std::string& text : splitOutsideQuotes(halves[0], ",")) {
        const std::optional<Aim> aim = Aim::read(text);
        if (!aim) return false;
        aims.push_back(*aim);
    }
    const std::string gone = "gone ";
    const bool wantsGone = halves.size() == 2 && halves[1].rfind(gone, 0) == 0;
    const std::optional<Sight> goal =
        halves.size() == 2 ? Sight::read(halves[1].substr(wantsGone ? gone.size() : 0)) : std::nullopt;
    if (halves.size() > 1 && !goal) return false;
    waitUntil(plan, [finger = Finger(std::move(aims), manner), goal, wantsGone](Application& application) mutable {
        // The goal is looked at only while the finger is up, so reaching it does not cut a tap
        // short. If it is reached at the start, nothing is tapped.
        if (goal && !finger.isDown() && bool(goal->find()) != wantsGone) return true;
        // Without a goal one whole tap ends the step; with one, a finished tap merely leads to the
        // next.
        return finger.advance(application) && !goal;
    });
    return true;
}

void type(Plan& plan) {
    once(plan, [text = plan.text](Application& application) { application.type(text); });
    pass(plan, 1);
}

// --- Results.

void takePicture(Plan& plan) {
    const std::string file = plan.text + (std::filesystem::path(plan.text).extension() == ".png" ? "" : ".png");
    once(plan, [file](Application& application) { application.takePicture(file); });
    pass(plan, 1);
}

void look(Plan& plan) {
    once(plan, [](Application&) { logLine("Shown:\n%s", Sight::describeScreen().c_str()); });
}

void writeJournal(Plan& plan) {
    plan.actions.push_back([file = plan.text](Application&) {
        std::ofstream out(file);
        for (const auto& line : kit::journal()) out << line << '\n';
        // Closing writes out what is still buffered, so a failure there shows in the test below.
        out.close();
        if (out) return Progress::Done;
        logLine("Steps: cannot write %s", file.c_str());
        return Progress::Failed;
    });
}

void waitForJournal(Plan& plan) {
    waitUntil(plan, [text = plan.text](Application&) { return kit::asked(text) > 0; });
}

// --- The world outside.

void tellJava(Plan& plan) {
    plan.actions.push_back([line = plan.text](Application&) { return Jni::script(line) ? Progress::Done : Progress::Failed; });
}

void tellServer(Plan& plan) {
    // Shared by the request's callback and the action that waits for it, so it lives as long as
    // either needs it.
    const auto progress = std::make_shared<Progress>(Progress::NeedsTurn);
    once(plan, [url = plan.controlUrl, order = plan.text, progress](Application&) {
        const auto request = RefPtr<HttpRequest>::adopt(new HttpRequest);
        request->url = url;
        request->method = HttpRequest::Method::Post;
        request->body = order;
        request->inBackground = true;
        request->callback = [order, progress](HttpClient*, HttpResponse* response) {
            *progress = response->success ? Progress::Done : Progress::Failed;
            const std::string reason(response->body.begin(), response->body.end());
            if (!response->success) logLine("Steps: the server does not take \"%.80s\": %s", order.c_str(), reason.c_str());
        };
        HttpClient::getInstance()->send(request);
    });
    // Queued behind the post, it holds up the later steps until the callback has set the result. A
    // refused order fails the run.
    plan.actions.push_back([progress](Application&) { return *progress; });
}

void end(Plan& plan, void (Application::*how)()) {
    once(plan, how);
    // The steps behind it are not done.
    pass(plan, 1);
}

// --- Reading.

constexpr int TEXT = -1;

struct Kind {
    // How many numbers, or `TEXT`.
    int takes;
    void (*add)(Plan& plan);
};

// `patience` takes effect while the steps are read and queues nothing; the others append actions.
const std::map<std::string, Kind> KINDS = {
    {"scene", {TEXT, waitForScene}},
    {"patience", {1, [](Plan& plan) { plan.patience = plan.numbers[0]; }}},
    {"look", {0, look}},
    {"wait", {1, passSeconds}},
    {"frames", {1, [](Plan& plan) { pass(plan, plan.count(0)); }}},
    {"drag", {5, drag}},
    {"down", {3, [](Plan& plan) { touch(plan, TouchPhase::Began, plan.count(0), plan.point(1)); }}},
    {"move", {3, [](Plan& plan) { touch(plan, TouchPhase::Moved, plan.count(0), plan.point(1)); }}},
    {"up", {3, [](Plan& plan) { touch(plan, TouchPhase::Ended, plan.count(0), plan.point(1)); }}},
    {"taps", {4, tapTwice}},
    {"back", {0, pressBack}},
    {"type", {TEXT, type}},
    {"shot", {TEXT, takePicture}},
    {"log", {TEXT, writeJournal}},
    {"logged", {TEXT, waitForJournal}},
    {"away", {0, [](Plan& plan) { once(plan, &Application::enterBackground); }}},
    {"return", {0, [](Plan& plan) { once(plan, &Application::enterForeground); }}},
    {"context", {0, [](Plan& plan) { once(plan, &Application::renewContext); }}},
    {"java", {TEXT, tellJava}},
    {"server", {TEXT, tellServer}},
    {"quit", {0, [](Plan& plan) { end(plan, &Application::quit); }}},
    {"kill", {0, [](Plan& plan) { end(plan, &Application::kill); }}},
};

// Those that name things; false if they do it wrongly.
const std::map<std::string, bool (*)(Plan&)> KINDS_WITH_THINGS = {
    {"see", [](Plan& plan) { return waitForSight(plan, true); }},
    {"gone", [](Plan& plan) { return waitForSight(plan, false); }},
    {"press", [](Plan& plan) { return useFinger(plan, Finger::Manner::Press); }},
    {"tap", [](Plan& plan) { return useFinger(plan, Finger::Manner::Tap); }},
    {"hold", [](Plan& plan) { return useFinger(plan, Finger::Manner::Hold); }},
};

std::map<std::string, Steps::Reader> taughtKinds;

bool add(const std::string& step, Plan& plan) {
    const std::string name = step.substr(0, step.find(' '));
    const size_t rest = step.find_first_not_of(' ', name.size());
    plan.step = step;
    plan.text = rest == std::string::npos ? "" : step.substr(rest);
    plan.numbers = readNumbers(plan.text);
    // The order of the lookups matters: a taught kind hides one of the same name in `KINDS`, but
    // not one that names things. An empty action from a reader counts as a wrong step.
    if (const auto kind = KINDS_WITH_THINGS.find(name); kind != KINDS_WITH_THINGS.end()) return kind->second(plan);
    if (const auto kind = taughtKinds.find(name); kind != taughtKinds.end())
        return bool(plan.actions.emplace_back(kind->second(plan.text, plan.controlUrl)));
    const auto kind = KINDS.find(name);
    if (kind == KINDS.end()) return false;
    const int takes = kind->second.takes;
    // Kinds that take nothing want an empty text, the others a text that is not empty. So "look
    // now" is refused, and so is "wait 1 2", which has two numbers where one is taken.
    const bool fits = (takes == 0) == plan.text.empty() && (takes == TEXT || int(plan.numbers.size()) == takes);
    if (fits) kind->second.add(plan);
    return fits;
}

std::optional<std::vector<std::string>> readLines(const std::string& path) {
    std::ifstream file(path);
    if (!file) return std::nullopt;
    std::vector<std::string> steps;
    // The blank put in front lets a "#" at the very start of a line match " #" too, while a "#"
    // inside a word begins no comment.
    for (std::string line; std::getline(file, line);) steps.push_back(splitOutsideQuotes(" " + line, " #").front());
    return steps;
}

}  // namespace

void Steps::teach(const std::string& name, Reader reader) { taughtKinds[name] = std::move(reader); }

bool Steps::read(const std::string& text) {
    const bool isFile = !text.empty() && text[0] == '@';
    const auto steps = isFile ? readLines(text.substr(1)) : splitOutsideQuotes(text, ";");
    if (!steps) {
        logLine("Steps: cannot read %s", text.c_str() + 1);
        return false;
    }
    Plan plan{_actions, _controlUrl};
    for (const std::string& step : *steps) {
        if (step.empty() || add(step, plan)) continue;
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
        if (progress == Progress::Done) continue;
        // The queue is emptied as well, so `isDone` turns true after a failure too; `hasFailed`
        // tells the two endings apart.
        _failed = true;
        _actions.clear();
    }
}

}  // namespace engine

/*
 * Plays the game by itself, move by move. In each turn a Wanderer advances its steps; once they
 * are done it looks at the screen, tells its Curiosity where the last try led, and writes the next
 * move as a line of steps. Targets are drawn by weight and probed before they are used. Now and
 * then, and at the end, the player's belongings are put before the server for comparison.
 * teachSteps makes all this known to Steps, together with the steps for signing in, going home and
 * conversing.
 */
#include "tools/wander/Wanderer.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <memory>
#include <numeric>
#include <sstream>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/host/Sight.h"
#include "engine/scene/Engine.h"
#include "tools/wander/Belongings.h"
#include "tools/wander/Conversation.h"
#include "tools/wander/WayHome.h"

namespace wander {

using namespace engine;
using Progress = Steps::Progress;

namespace {

// A slow phone's: a walk gets further in the same time.
constexpr float TURN_SECONDS = 1 / 15.f;
// Serves twice: as the longest time without a reaction, and as the time that words must have been
// away to count as fresh again.
constexpr double DEAD_SECONDS = 60;
constexpr int MOVES_BETWEEN_COUNTS = 25;
// As many as the server has patience for.
constexpr int LAST_COUNTS = 4;
constexpr int TURNS_TO_SIGN_IN = 10000, LOOKS_AT_REST = 5;
// While nothing takes a touch, the finger looks again so often before it taps all the same.
constexpr int IDLE_LOOKS = 8;
// Neither 0 nor 1, with which the move for two fingers presses.
constexpr int PROBING_FINGER = 3;
constexpr int MOST_PROBES = 16;
constexpr size_t LONGEST_NAME = 120;

// How often a move is of this kind.
constexpr float DISTURBANCE = 0.025f, BACK_KEY = 0.03f, BLIND_TAP = 0.03f, HASTE = 0.15f;
constexpr float DRAG_IN_LIST = 0.5f, DRAG = 0.03f, HOLD = 0.05f, DOUBLE_TAP = 0.07f, TWO_FINGERS = 0.07f;

// Curiosity alone never sits through a run or a battle. So one stretch of moves in a few is eager, and prefers what leads on.
constexpr int STRETCH = 250, STRETCHES_TO_AN_EAGER_ONE = 3;
// Above 0, so that an eager walk still finds something to do where nothing leads on.
constexpr float WEIGHT_OF_THE_REST = 0.01f;
// After so long without a reaction the walk is ruled by curiosity again, until something reacts.
constexpr double EAGER_PATIENCE = 10;
// Parts of the keys that View makes. A slash on both sides asks for a whole name, not a piece of a
// longer one.
const char* const LEADING_ON[] = {"/decide/",
                                  "/_decideButton/",
                                  "/_completeBtn/",
                                  "/_rightButton/",
                                  "/_centerButton/",
                                  "/_startbtn/",
                                  "/_nextButton/",
                                  "/_buttonTraining/",
                                  "ProduceTrainingMenuBtn",
                                  "/_buttonSleep/",
                                  "/_buttonComplete/",
                                  "/_buttonProduce/",
                                  "/_textBtn/",
                                  "/_buttonScreen/",
                                  "DifficultyThumbnail",
                                  "/skillIcon",
                                  "/targetCharacterIcon",
                                  "/selectAll/",
                                  "/ThumbnailBattleCharacter/",
                                  "/_partsButtonNext/",
                                  "/ThumbnailQuestArea/",
                                  "/_partsHomeQuestBtn/"};

// What listens on the whole screen mostly waits for a tap to go on.
bool leadsOn(const Target& target, const Size& window) {
    // For what fills the window the key is not asked at all; only scrolling things are ruled out.
    if (target.box.size.width >= window.width && target.box.size.height >= window.height) return !target.scrolls;
    return std::any_of(std::begin(LEADING_ON), std::end(LEADING_ON),
                       [&](const char* name) { return target.key.find(name) != std::string::npos; });
}

// Drawn evenly, so an entry that stands here twice comes twice as often: "cut" in 2 of 18 draws.
const char* const FAULTS[] = {"cut",     "cut",           "garbage",       "http-404",      "http-500",      "refused",
                              "refused", "refused-retry", "refused-home",  "refused-title", "maintenance",   "notice",
                              "expired", "wrong-token",   "back-to-title", "damaged-asset", "missing-asset", "chat-dropped"};

// None of them holds a semicolon, which would end the step that the text is part of.
const std::string TEXTS[] = {
    "별빛",   "7",         "1990",        "100001001", "-1",           "99999999999999999999",  "",
    "%s%n%d", "<red:빨강", "' or 1=1 --", "../../x",   "😀👍🏽", "첫 줄\\n둘째 줄\\n\\n", std::string(3000, 'W')};

// Opened by the Wanderer's constructor. What noteInLog writes before that is lost.
std::ofstream moveLog;

// What the player types from now on.
std::string typing(const std::string& text) {
    return "java reply openKeyboard; java reply openKeyboard nativeDoneCallback|" + text;
}

std::string at(const Vec2& point) { return format("%.0f %.0f", point.x, point.y); }

// The finger comes down and is taken away again, as when the system cancels a touch.
std::vector<SceneNode*> probe(const Vec2& point) {
    EventDispatcher* const dispatcher = Engine::getInstance()->dispatcher();
    dispatcher->touch(TouchPhase::Began, PROBING_FINGER, point);
    // Copied while the finger is still down, for the cancel follows at once.
    std::vector<SceneNode*> claimants = dispatcher->claimantsOf(PROBING_FINGER);
    dispatcher->touch(TouchPhase::Cancelled, PROBING_FINGER, point);
    return claimants;
}

// What the server compares. At home nothing excuses a difference, not even a lost answer.
std::string describeForServer() {
    const std::string belongings = describeBelongings();
    // An empty text stays empty even at home, because the callers take it for nobody being signed
    // in.
    return belongings.empty() || !isHomeUsable() ? belongings : belongings + "home";
}

// As a step. A draw books its gains while it shows them.
std::string countBelongings(const View& view) {
    // While work is under way the two sides may rightly differ, so nothing is compared then. The
    // result is empty or ends with a separator, and can be put before any move.
    const bool isAtRest = view.scene != "Title" && view.scene != "GachaResult" && !Work::isUnderWay();
    const std::string belongings = isAtRest ? describeForServer() : "";
    return belongings.empty() ? "" : "server soon-holds " + belongings + "; ";
}

std::string pictureName(std::string place) {
    place.resize(std::min(place.size(), LONGEST_NAME));
    // The name becomes part of a step and of a file's name, so whatever would split either is
    // replaced: "Home-Shop -Buy" becomes "Home-Shop_-Buy".
    std::replace_if(
        place.begin(), place.end(), [](char c) { return std::string_view("/;\"\n. ").find(c) != std::string_view::npos; }, '_');
    return place;
}

// Wants the number of moves and the seed, as in "wander 500 7", and gives no action without both.
// The Wanderer is made in the action's first turn, not when the step is read, so its log is opened
// only then.
Steps::Action readWander(const std::string& text, const std::string& controlUrl) {
    std::istringstream words(text);
    int moves = 0;
    unsigned seed = 0;
    if (!(words >> moves >> seed)) return nullptr;
    return [=, wanderer = std::shared_ptr<Wanderer>()](Application& application) mutable {
        if (!wanderer) wanderer = std::make_shared<Wanderer>(moves, seed, controlUrl);
        return wanderer->advance(application);
    };
}

// Waits until the player is signed in, and what he has just done has come to its end.
Steps::Action readAgree(const std::string&, const std::string& controlUrl) {
    return [controlUrl, turnsLeft = TURNS_TO_SIGN_IN, restingLooks = 0, order = std::shared_ptr<Steps>()](Application& application) mutable {
        if (!order) {
            const bool isAtRest = !Work::isUnderWay() && Engine::getInstance()->dispatcher()->isEnabled();
            const std::string belongings = isAtRest ? describeForServer() : "";
            // The looks at rest must follow one another; a single one with work under way starts
            // the count again.
            restingLooks = belongings.empty() ? 0 : restingLooks + 1;
            // When the turns run out, a player who is signed in is compared all the same. Only
            // without one does the step fail.
            if (restingLooks < LOOKS_AT_REST && --turnsLeft > 0) return Progress::NeedsTurn;
            if (belongings.empty())
                return logLine("Steps: nobody signs in\n%s", Sight::describeScreen().c_str()), Progress::Failed;
            // From here on the order's own steps decide how this step ends.
            order = std::make_shared<Steps>();
            order->setControlUrl(controlUrl);
            order->read("server holds " + belongings);
        }
        order->advance(application);
        return order->hasFailed() ? Progress::Failed : order->isDone() ? Progress::Done : Progress::NeedsTurn;
    };
}

// A step that an object of this class does.
template <class Doer, class... Arguments>
Steps::Action doneBy(Arguments... arguments) {
    // The object is made when the step is read, and copies of the action share it.
    return [doer = std::make_shared<Doer>(arguments...)](Application& application) { return doer->advance(application); };
}

}  // namespace

// Has to run before a tour that uses these words is read.
void teachSteps() {
    Steps::teach("wander", readWander);
    Steps::teach("agree", readAgree);
    Steps::teach("home", [](const std::string&, const std::string&) { return doneBy<WayHome>(); });
    Steps::teach("converse", [](const std::string&, const std::string& controlUrl) { return doneBy<Conversation>(controlUrl); });
}

// Flushed line by line: checked_game leaves by _exit, which drops whatever a stream still buffers.
void noteInLog(const std::string& line) { moveLog << "# " << line << std::endl; }

// All draws of the walk come from this one generator, so a seed gives the same series of random
// numbers again.
Wanderer::Wanderer(int moves, unsigned seed, const std::string& controlUrl) : _moves(moves), _seed(seed), _random(seed) {
    _steps.setControlUrl(controlUrl);
    // A tour may have left anything behind.
    _steps.read("java reply purchaseProduct; java reply purchaseProduct errorCallback|");
    _steps.read("return; server calm; " + typing(TEXTS[0]));
    moveLog.open("wander.log");
    logLine("Wander: seed %u", seed);
}

bool Wanderer::chance(float rate) { return randomFloat(_random) < rate; }

Vec2 Wanderer::pointIn(const Rect& box) {
    // Keeps a tenth of the box free at each edge: in a box from 100 to 150, x lies between 105 and
    // 145.
    const auto inner = [this] { return 0.1f + 0.8f * randomFloat(_random); };
    const float x = inner(), y = inner();
    // Rounded because at() prints whole numbers, so the point that is probed is the very one that
    // the step touches.
    return {std::round(box.minX() + box.size.width * x), std::round(box.minY() + box.size.height * y)};
}

template <class List>
const auto& Wanderer::oneOf(const List& list) {
    // Both bounds can be drawn, hence the size less one. The list must not be empty.
    return list[randomInt(0, int(std::size(list)) - 1, _random)];
}

// --- The walk.

bool Wanderer::isEager() const {
    // With seed 7 the moves 0 to 249 give 7 and the next 250 give 8, neither of which 3 divides.
    // Moves 500 to 749 give 9 and are eager.
    return (_movesMade / STRETCH + _seed) % STRETCHES_TO_AN_EAGER_ONE == 0 && _seconds - _lastReaction < EAGER_PATIENCE;
}

// Fails when a step fails or nothing has reacted for too long, and is done after the last counts.
// Each of these ends writes the report first.
Progress Wanderer::advance(Application& application) {
    Engine::getInstance()->setFrameInterval(TURN_SECONDS);
    // The clock stands still while work is under way, so a slow answer is not taken for a game
    // that no longer reacts.
    if (!Work::isUnderWay()) _seconds += TURN_SECONDS;
    _steps.advance(application);
    if (_steps.hasFailed()) return report(), Progress::Failed;
    if (!_steps.isDone()) return Progress::NeedsTurn;
    if (_lastCounts == LAST_COUNTS) return report(), Progress::Done;

    const View view = View::take();
    // Comes before the choice of a move, since it brings up to date the worths by which targets
    // are chosen.
    if (!observe(view)) {
        logLine("Wander: nothing has reacted for a minute\n%s", Sight::describeScreen().c_str());
        application.takePicture("stuck.png");
        return report(), Progress::Failed;
    }
    const bool isOver = _movesMade >= _moves;
    // Adds 1 for each closing count. These turns make no more moves, and the walk ends once the
    // steps of the fourth are done.
    _lastCounts += isOver;
    const std::string move = isOver ? countBelongings(view) + "server calm; wait 4" : chooseMove(view);
    _steps.read(move);
    _steps.advance(application);
    return Progress::NeedsTurn;
}

// Words that come round again and again, as a banner's do, are no reaction.
bool Wanderer::observe(const View& view) {
    // Enters the scene even if no move is ever made in it, so that the report names it with 0.
    _movesByScene.try_emplace(view.scene);
    const auto [words, areNew] = _words.try_emplace(view.wordsHash, _seconds);
    // Each sight renews the time. Words seen at 10, 40 and 105 seconds are old at 40, after 30
    // seconds, but fresh at 105, after 65.
    const bool areFresh = areNew || _seconds - std::exchange(words->second, _seconds) > DEAD_SECONDS;
    // The exchange stands first, so that the last offer is renewed even when the words alone would
    // be enough.
    if (std::exchange(_lastOffer, view.offerHash) != view.offerHash || areFresh) _lastReaction = _seconds;
    // An empty view is not noted, because Curiosity divides by the number of things in an offer.
    // The last try then waits for the next view that has some.
    if (!view.targets.empty()) _curiosity.noteView(view, areNew);
    return _seconds - _lastReaction < DEAD_SECONDS;
}

std::string Wanderer::chooseMove(const View& view) {
    const Rect window({}, Engine::getInstance()->windowSize());
    std::string move, aim;
    Vec2 point;
    if (chance(DISTURBANCE)) {
        move = disturbance();
    } else if (!isEager() && chance(BACK_KEY)) {
        move = "back";
    } else if (const Target* const target = chance(BLIND_TAP) ? nullptr : chooseTarget(view, point)) {
        // Noted before the move is played: the next view that observe passes on is taken as what
        // this try led to.
        _curiosity.noteTried(target->key);
        aim = " " + target->key;
        move = gesture(*target, point, view);
    } else if (view.targets.empty() && ++_idleLooks < IDLE_LOOKS) {
        // Waiting is no move: it is neither counted nor logged, and leaves the count of idle looks
        // as it is.
        return "frames 3";
    } else {
        // Reached by a blind tap, when each target that was probed is covered, or when the looks
        // at an empty screen are used up.
        move = "tap " + at(pointIn(window));
    }
    _idleLooks = 0;
    ++_movesByScene[view.scene];
    if (!chance(HASTE)) move += format("; frames %d", randomInt(4, 12, _random));
    // Cut to 200 bytes, as one of the typed texts alone has 3000.
    moveLog << move.substr(0, 200) << "  # " << _movesMade << ' ' << view.place << aim << std::endl;

    // The count goes before the move, so that the server compares what the moves up to now have
    // led to.
    return ++_movesMade % MOVES_BETWEEN_COUNTS == 0 ? countBelongings(view) + move : move;
}

// Draws a target by weight, and null if none takes the touch. On success, point is where the probe
// was claimed, and the caller must use just that point.
const Target* Wanderer::chooseTarget(const View& view, Vec2& point) {
    std::map<std::string, int> alike;
    for (const Target& target : view.targets) ++alike[target.key];
    const Size window = Engine::getInstance()->windowSize();
    std::vector<float> weights;
    for (const Target& target : view.targets) {
        const float eagerness = leadsOn(target, window) ? 1 : WEIGHT_OF_THE_REST;
        // Things with one key share its weight, so ten equal rows together weigh as much as one
        // button. The cube sharpens the choice: a worth of 0.5 weighs 0.125, an eighth of what a
        // new thing weighs.
        weights.push_back((isEager() ? eagerness : std::pow(_curiosity.worthOf(target.key), 3.f)) / alike[target.key]);
    }

    for (int probes = 0; probes < MOST_PROBES; ++probes) {
        float left = std::accumulate(weights.begin(), weights.end(), 0.f) * randomFloat(_random);
        // Takes weight after weight off a random part of the sum. With weights 0.5, 0.25 and 0.25,
        // a part of 0.6 leaves 0.1 after the first and falls below 0 at the second.
        const auto chosen = std::find_if(weights.begin(), weights.end(), [&](float weight) { return (left -= weight) < 0; });
        // Once every weight is 0 nothing falls below 0, and the search is over.
        if (chosen == weights.end()) return nullptr;
        *chosen = 0;
        const Target& target = view.targets[chosen - weights.begin()];
        point = pointIn(target.box);
        const std::vector<SceneNode*> claimants = probe(point);
        // The probe is a real touch and may have removed the node, so the weak pointer is looked
        // at only after it.
        if (target.node && std::count(claimants.begin(), claimants.end(), target.node.get()) > 0) return &target;
        // Counts as a try, so a thing that stays covered is drawn less and less.
        _curiosity.noteCovered(target.key);
        // What has swallowed the touch and fills the screen covers all below it.
        const auto cover = std::find_if(view.targets.begin(), view.targets.end(), [&](const Target& each) {
            return !claimants.empty() && each.node.get() == claimants.back() && each.box.size.width >= window.width &&
                   each.box.size.height >= window.height;
        });
        // Targets are ordered from the top, so a lower address means that the cover lies above. If
        // it is the third, all from the fourth on lose their weight.
        if (cover != view.targets.end() && &*cover < &target)
            std::fill(weights.begin() + (cover - view.targets.begin()) + 1, weights.end(), 0);
    }
    return nullptr;
}

// The target must be an element of view.targets, for its place there is worked out from its
// address.
std::string Wanderer::gesture(const Target& target, const Vec2& point, const View& view) {
    const Rect window({}, Engine::getInstance()->windowSize());
    const std::string here = at(point);
    // The first move in a place is always a picture and a plain tap, so the picture shows it
    // before this move changes anything.
    if (_pictured.insert(view.place).second) return "wait 1; shot " + pictureName(view.place) + "; tap " + here;
    if (chance(target.scrolls ? DRAG_IN_LIST : DRAG)) {
        const std::string there = at(pointIn(window));
        return format("drag %s %s %d", here.c_str(), there.c_str(), randomInt(1, 6, _random));
    }
    if (chance(HOLD)) return "hold " + here;
    if (chance(DOUBLE_TAP)) return "taps " + here + " " + here;
    if (chance(TWO_FINGERS)) {
        // Mostly on something near it in the order, which is in reach too.
        const int index = int(&target - view.targets.data()) + randomInt(-3, 3, _random);
        // Clamped to the list: second in the order with a step of -3 would be -2, and becomes the
        // first. It may turn out to be the target itself.
        const std::string other = at(pointIn(view.targets[std::clamp(index, 0, int(view.targets.size()) - 1)].box));
        if (chance(0.5f)) return "taps " + here + " " + other;
        // The second finger comes down before the first is lifted, so both press at the same time.
        return "down 0 " + here + "; down 1 " + other + "; up 0 " + here + "; up 1 " + other;
    }
    return "tap " + here;
}

std::string Wanderer::disturbance() {
    // Both 0 and 9 can be drawn. Three of the ten numbers send a fault to the server, and the four
    // without a case change what the player types.
    switch (randomInt(0, 9, _random)) {
        case 0: return "away; frames 2; return";
        case 1: return chance(0.5f) ? "away; context; return" : "server forward 600; away; return";
        case 2: return chance(0.25f) ? "server forward 86400; away; return" : "wait 5";
        case 3:
        case 4:
        case 5: return std::string("server ") + oneOf(FAULTS);
        default: return typing(oneOf(TEXTS));
    }
}

// The number of places is that of the places pictured, since each gets its picture at the first
// move on a target there.
void Wanderer::report() const {
    std::string scenes;
    for (const auto& [scene, moves] : _movesByScene) scenes += format(" %s:%d", scene.c_str(), moves);
    logLine("Wander: seed %u, %d moves in %.0f minutes of the game, %d things tried in %d places. Scenes:%s", _seed, _movesMade,
            _seconds / 60, int(_curiosity.triedCount()), int(_pictured.size()), scenes.c_str());
}

}  // namespace wander

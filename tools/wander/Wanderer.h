#pragma once

#include <map>
#include <random>
#include <set>
#include <string>

#include "engine/host/Steps.h"
#include "tools/wander/Curiosity.h"
#include "tools/wander/View.h"

namespace wander {

// Adds the steps `wander MOVES SEED`, `agree`, `home` and `converse`.
void teachSteps();
// Between the moves of the walk, if one is under way.
void noteInLog(const std::string& line);

// A restless finger: it presses whatever can be pressed, the untried first, while the server misbehaves now and then. Each move
// is a few ordinary steps, which "wander.log" keeps; each place gets a picture.
class Wanderer {
public:
    Wanderer(int moves, unsigned seed, const std::string& controlUrl);

    // Once a turn. Fails on a dead screen, and when device and server disagree about what the player has.
    engine::Steps::Progress advance(engine::Application& application);

private:
    // False when nothing has reacted for too long.
    bool observe(const View& view);
    bool isEager() const;
    std::string chooseMove(const View& view);
    // Null if nothing takes a touch; `point` is where it does.
    const Target* chooseTarget(const View& view, engine::Vec2& point);
    std::string gesture(const Target& target, const engine::Vec2& point, const View& view);
    std::string disturbance();
    void report() const;

    bool chance(float rate);
    engine::Vec2 pointIn(const engine::Rect& box);
    template <class List>
    const auto& oneOf(const List& list);

    const int _moves;
    const unsigned _seed;
    std::mt19937 _random;
    engine::Steps _steps;
    Curiosity _curiosity;

    int _movesMade = 0;
    int _idleLooks = 0;
    int _lastCounts = 0;
    double _seconds = 0, _lastReaction = 0;
    size_t _lastOffer = 0;
    // When they were last read.
    std::map<size_t, double> _words;
    std::map<std::string, int> _movesByScene;
    std::set<std::string> _pictured;
};

}  // namespace wander

/*
 * Releases at most one waiting tag per update(), 0.1 seconds or more apart unless reset() steps
 * in. Rows run from 0 to 4 and start over after the fifth, or 0.3 seconds after the tag in row 0.
 */
#include "app/parts/battle/TagEmitter.h"

namespace talvek::parts {

namespace {
constexpr float EMIT_SECONDS = 0.1f, STACK_SECONDS = 0.3f;
constexpr int ROWS = 5;
}  // namespace

std::optional<TagEmitter::Due> TagEmitter::update(float seconds) {
    if (_stackTimer > 0) {
        _stackTimer -= seconds;
        if (_stackTimer <= 0) _row = 0;
    }
    if (_emitTimer > 0) _emitTimer -= seconds;
    if (_queue.empty() || _emitTimer > 0) return std::nullopt;

    Due due{std::move(_queue.front()), _row};
    _queue.pop_front();
    _emitTimer = EMIT_SECONDS;
    if (_row == 0) _stackTimer = STACK_SECONDS;
    _row = (_row + 1) % ROWS;
    if (_row == 0) _stackTimer = 0;
    return due;
}

void TagEmitter::reset() {
    _emitTimer = _stackTimer = 0;
    _row = 0;
}

void TagEmitter::clear() {
    reset();
    _queue.clear();
}

}  // namespace talvek::parts

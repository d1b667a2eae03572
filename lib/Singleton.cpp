/*
 * Keeps one list of the singleton holders that have made an object, in order of making, so that
 * all can be emptied together.
 */
#include "lib/Singleton.h"

#include <algorithm>
#include <vector>

namespace talvek {

namespace {

std::mutex holdersMutex;

// Oldest object first. Never destroyed: threads may outlive the program's statics.
std::vector<SingletonBase*>& holders() {
    static auto* const list = new std::vector<SingletonBase*>;
    return *list;
}

SingletonBase* takeYoungest() {
    const std::lock_guard lock(holdersMutex);
    if (holders().empty()) return nullptr;
    SingletonBase* const youngest = holders().back();
    holders().pop_back();
    return youngest;
}

}  // namespace

void SingletonBase::remember() {
    const std::lock_guard lock(holdersMutex);
    // A holder used again after `destroy` moves to the end instead of being listed twice.
    holders().erase(std::remove(holders().begin(), holders().end(), this), holders().end());
    holders().push_back(this);
}

// The list is unlocked during each `destroy`, because a destructor may make another singleton,
// which locks it in `remember`.
void SingletonBase::destroyAll() {
    while (SingletonBase* const holder = takeYoungest()) holder->destroy();
}

}  // namespace talvek

#pragma once

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

// What runs once a pass on behalf of many targets, in the order of adding: timers, actions. Everything may change during
// a pass: added entries wait for the next one, ended ones are passed over and swept after it.
//
// An `Entry` has the address `target`, and says with `isOver()` that it was ended or that its target is gone.
template <class Entry>
class PassList {
public:
    using Pointer = std::shared_ptr<Entry>;

    void add(const Pointer& entry) {
        // A list that nobody passes through must not grow for ever.
        if (!_inPass && _entries.size() == _entries.capacity()) sweep();
        _entries.push_back(entry);
        _byTarget[entry->target].push_back(entry);
    }

    // The target's entries that are not over, in a list of their own: ending one may change everything.
    std::vector<Pointer> of(const void* target) const {
        std::vector<Pointer> result;
        const auto found = _byTarget.find(target);
        if (found == _byTarget.end()) return result;
        for (const Pointer& entry : found->second)
            if (!entry->isOver()) result.push_back(entry);
        return result;
    }

    // The target's first entry that is not over and fits, or null.
    template <class Condition>
    Entry* find(const void* target, Condition fits) const {
        const auto found = _byTarget.find(target);
        if (found == _byTarget.end()) return nullptr;
        for (const Pointer& entry : found->second)
            if (!entry->isOver() && fits(*entry)) return entry.get();
        return nullptr;
    }

    // Hands the fitting entries over as they are. In a pass under way they count as done.
    template <class Condition>
    void move(const void* target, PassList& to, Condition fits) {
        for (const Pointer& entry : of(target)) {
            if (!fits(*entry)) continue;
            forget(entry);
            *std::find(_entries.begin(), _entries.end(), entry) = nullptr;
            to.add(entry);
        }
    }

    // A pass inside a pass does nothing.
    template <class Run>
    void pass(Run run) {
        if (_inPass) return;
        _inPass = true;
        bool anyOver = false;
        const size_t count = _entries.size();
        for (size_t i = 0; i < count; ++i) {
            const Pointer entry = _entries[i];
            if (entry && !entry->isOver()) run(*entry);
            anyOver |= !entry || entry->isOver();
        }
        _inPass = false;
        if (anyOver) sweep();
    }

private:
    void forget(const Pointer& entry) {
        const auto found = _byTarget.find(entry->target);
        auto& entries = found->second;
        entries.erase(std::find(entries.begin(), entries.end(), entry));
        if (entries.empty()) _byTarget.erase(found);
    }

    void sweep() {
        // They die last, since their ends may reach this list again.
        std::vector<Pointer> over;
        size_t kept = 0;
        for (size_t i = 0; i < _entries.size(); ++i) {
            Pointer entry = std::move(_entries[i]);
            if (!entry) continue;
            if (entry->isOver())
                over.push_back(std::move(entry));
            else
                _entries[kept++] = std::move(entry);
        }
        _entries.resize(kept);
        for (const Pointer& entry : over) forget(entry);
    }

    std::vector<Pointer> _entries;
    std::unordered_map<const void*, std::vector<Pointer>> _byTarget;
    bool _inPass = false;
};

}  // namespace engine

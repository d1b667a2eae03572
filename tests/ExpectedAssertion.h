#pragma once

#include <atomic>

// A failed assertion fails the test that meets it, unless one of these lives: for a test that feeds bad input on purpose.
//
//     const ExpectedAssertion expected;
class ExpectedAssertion {
public:
    ExpectedAssertion() { ++s_living; }
    ~ExpectedAssertion() { --s_living; }
    ExpectedAssertion(const ExpectedAssertion&) = delete;

    // How many have failed since this was made.
    int count() const { return s_excused - _excusedBefore; }

    // Whether the assertion that has just failed is an expected one. Any thread.
    static bool excuse() {
        if (s_living == 0) return false;
        ++s_excused;
        return true;
    }

private:
    static inline std::atomic<int> s_living{0}, s_excused{0};
    const int _excusedBefore = s_excused;
};

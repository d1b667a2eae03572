#pragma once

#include <memory>
#include <vector>
#include "app/parameter/master/Gacha.h"

namespace talvek::parameter::user {

// The results of a draw, which the player gets one by one as they are revealed, each exactly once.
class GachaDraw {
public:
    using Results = std::vector<std::shared_ptr<const master::GachaResultInfo>>;

    GachaDraw() = default;
    // Results of unknown characters are left out.
    explicit GachaDraw(Results results);
    // Books the price too: the balances of the answer, and so many of an item, if one was paid.
    static GachaDraw fromAnswer(const VariantMap& answer, int paidItemId, int paidItemCount);

    const Results& results() const { return _results; }
    // Something more went to the gift box.
    int giftCount() const { return _giftCount; }

    // The first that is not credited yet; null when all are.
    const master::GachaResultInfo* current() const { return _credited < _results.size() ? _results[_credited].get() : nullptr; }
    void creditCurrent();
    void creditRest();
    // Crediting counts awakenings beyond the limit, by which the list of results tells the copies that were of no use.
    static void capAwakenCounts(const Results& results);

private:
    Results _results;
    size_t _credited = 0;
    int _giftCount = 0;
};

}  // namespace talvek::parameter::user

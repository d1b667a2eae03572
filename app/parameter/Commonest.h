#pragma once

#include <algorithm>
#include <vector>

namespace talvek::parameter {

// The first item of each kind, the commonest kinds first; of equally common ones that which came first.
template <class Item, class KindOf>
std::vector<Item> pickCommonest(const std::vector<Item>& items, size_t limit, KindOf kindOf) {
    const auto countIn = [&](const std::vector<Item>& list, const Item& item) {
        return std::count_if(list.begin(), list.end(), [&](const Item& other) { return kindOf(other) == kindOf(item); });
    };
    std::vector<Item> picked;
    for (const Item& item : items)
        if (countIn(picked, item) == 0) picked.push_back(item);
    std::stable_sort(picked.begin(), picked.end(),
                     [&](const Item& a, const Item& b) { return countIn(items, a) > countIn(items, b); });
    picked.resize(std::min(picked.size(), limit));
    return picked;
}

}  // namespace talvek::parameter

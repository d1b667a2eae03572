// A downloaded table of 100,000 rows: built as dynamic values, moved and freed, beside the same cells in plain containers.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Variant.h"

namespace {

constexpr int ROWS = 100000;
constexpr const char* COLUMNS[] = {"id",    "name",  "rarity", "max_level", "attack",   "defence",
                                   "speed", "skill", "text",   "image",     "released", "weight"};

using PlainRow = std::map<std::string, std::variant<std::monostate, int64_t, double, bool, std::string>, std::less<>>;
using PlainTable = std::vector<PlainRow>;

template <class Row>
Row makeRow(int number) {
    Row row;
    int column = 0;
    for (const char* name : COLUMNS) {
        switch (column++ % 4) {
            case 0: row[name] = int64_t(number); break;
            case 1: row[name] = std::string("a text beyond the short ones"); break;
            case 2: row[name] = number * 0.5; break;
            default: row[name] = number % 2 == 0; break;
        }
    }
    return row;
}

template <class Table, class Row>
void buildMoveFree(benchmark::State& state) {
    double megabytes = 0;
    for (auto _ : state) {
        const size_t before = mallinfo2().uordblks;
        // Without a reservation, so that growing moves the rows.
        Table table;
        for (int i = 0; i < ROWS; ++i) table.push_back(makeRow<Row>(i));
        const Table moved = std::move(table);
        benchmark::DoNotOptimize(moved.data());
        megabytes = double(mallinfo2().uordblks + mallinfo2().hblkhd - before) / 1e6;
    }
    state.counters["MB"] = megabytes;
}

void lookUpCells(benchmark::State& state) {
    const engine::VariantMap row = makeRow<engine::VariantMap>(1);
    for (auto _ : state)
        for (const char* name : COLUMNS) benchmark::DoNotOptimize(row.at(name).asLong());
}

}  // namespace

BENCHMARK(buildMoveFree<engine::VariantVector, engine::VariantMap>)
    ->Name("dynamic values")
    ->MinWarmUpTime(0.5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK(buildMoveFree<PlainTable, PlainRow>)->Name("plain containers")->MinWarmUpTime(0.5)->Unit(benchmark::kMillisecond);
BENCHMARK(lookUpCells)->Name("twelve cells looked up");
BENCHMARK_MAIN();

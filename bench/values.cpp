// A downloaded table of 100,000 rows: built as dynamic values, moved and freed, beside the same cells in plain containers.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <limits>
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

// The types take turns by column, three columns of each. Row 1 begins with id 1, name as the text,
// rarity 0.5 and max_level false.
template <class Row>
Row makeRow(int number) {
    Row row;
    int column = 0;
    for (const char* name : COLUMNS) {
        switch (column++ % 4) {
            case 0: row[name] = int64_t(number); break;
            // At 28 characters the text does not fit the space inside a std::string, so each such
            // cell costs an allocation.
            case 1: row[name] = std::string("a text beyond the short ones"); break;
            case 2: row[name] = number * 0.5; break;
            default: row[name] = number % 2 == 0; break;
        }
    }
    return row;
}

// Without a reservation, so that growing moves the rows.
template <class Table, class Row>
Table makeTable() {
    Table table;
    for (int i = 0; i < ROWS; ++i) table.push_back(makeRow<Row>(i));
    return table;
}

// Adds blocks taken from the heap to those mapped on their own. A large vector may be either, so
// one figure alone could miss it.
double usedMegabytes() {
    const auto memory = mallinfo2();
    return double(memory.uordblks + memory.hblkhd) / 1e6;
}

// The table is freed at the end of the loop's body, which puts the freeing inside the measured
// time. Memory is read before that, while the moved table is alive, and the counter shows the last
// iteration.
template <class Table, class Row>
void buildMoveFree(benchmark::State& state) {
    double megabytes = 0;
    for (auto _ : state) {
        const double before = usedMegabytes();
        Table table = makeTable<Table, Row>();
        const Table moved = std::move(table);
        benchmark::DoNotOptimize(moved.data());
        megabytes = usedMegabytes() - before;
    }
    state.counters["MB"] = megabytes;
}

// One iteration looks up all twelve cells, so the reported time is for twelve and not for one.
void lookUpCells(benchmark::State& state) {
    const engine::VariantMap row = makeRow<engine::VariantMap>(1);
    for (auto _ : state)
        for (const char* name : COLUMNS) benchmark::DoNotOptimize(row.at(name).asLong());
}

}  // namespace

BENCHMARK(buildMoveFree<engine::VariantVector, engine::VariantMap>)->Name("dynamic values")->Unit(benchmark::kMillisecond);
BENCHMARK(buildMoveFree<PlainTable, PlainRow>)->Name("plain containers")->Unit(benchmark::kMillisecond);
BENCHMARK(lookUpCells)->Name("twelve cells looked up");

int main(int count, char** arguments) {
    // The system is slow to hand out memory for the first time, so both contestants find it in place.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    // The table is freed at the end of this statement. With the trim threshold raised, the heap
    // keeps that memory for the benchmarks.
    makeTable<engine::VariantVector, engine::VariantMap>();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}

// The game's tables at a grown size: the sample world's rows, copied under new ids until there are 200,000. Their build,
// beside a walk over all their cells, and lookups by id. Run from the project's root.

#include <benchmark/benchmark.h>

#include "app/parameter/Stores.h"
#include "bench/GrownTables.h"

using namespace talvek;
using namespace talvek::parameter::master;

namespace {

// Compares building the rules with the least work that touches the same data, and times lookups in
// the built rules. This walk is that least work: it adds up the kind of each cell and the length
// of its column name, and the sum gives the compiler a result it must keep. All three benchmarks
// start from grownTables() and stop with an error if it is empty.
size_t walk(const Data::Tables& tables) {
    size_t sum = 0;
    for (const auto& [key, table] : tables)
        for (const VariantValue& row : table.asVector())
            for (const auto& [column, value] : row.asMap()) sum += value.kind() + column.size();
    return sum;
}

void walkCells(benchmark::State& state) {
    const Data::Tables& tables = grownTables();
    if (tables.empty()) return state.SkipWithError("no tables in sample/tables");
    for (auto _ : state) benchmark::DoNotOptimize(walk(tables));
}

void build(benchmark::State& state) {
    if (grownTables().empty()) return state.SkipWithError("no tables in sample/tables");
    for (auto _ : state) {
        state.PauseTiming();
        // The build takes its tables by move, so each iteration needs a new copy, made while the
        // clock is stopped.
        Data::Tables tables = grownTables();
        state.ResumeTiming();
        rulesToBuild().build(std::move(tables));
    }
}

void findById(benchmark::State& state) {
    if (grownTables().empty()) return state.SkipWithError("no tables in sample/tables");
    // Builds from a copy, because the ids below are still read from grownTables().
    rulesToBuild().build(Data::Tables(grownTables()));
    std::vector<int32_t> itemIds, characterIds;
    for (const VariantValue& row : grownTables().at("mItem").asVector()) itemIds.push_back(row.asMap().at("itemId").asInt());
    for (const VariantValue& row : grownTables().at("mCharacter").asVector())
        characterIds.push_back(row.asMap().at("characterId").asInt());
    size_t i = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(rules().findItemById(itemIds[i % itemIds.size()]));
        benchmark::DoNotOptimize(rules().findCharacterById(characterIds[i % characterIds.size()]));
        // Steps over neighbours, and the modulo wraps around: with 10 ids the order would be 0, 7,
        // 4, 1.
        i += 7;
    }
}

BENCHMARK(walkCells)->Unit(benchmark::kMillisecond);
BENCHMARK(build)->Unit(benchmark::kMillisecond);
BENCHMARK(findById);

}  // namespace

BENCHMARK_MAIN();

// The game's tables at a grown size: the sample world's rows, copied under new ids until there are 200,000. Their build,
// beside a walk over all their cells, and lookups by id. Run from the project's root.

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "app/parameter/master/Data.h"
#include "lib/cc/json/Json.h"

using namespace talvek;
using namespace talvek::parameter::master;

namespace {

constexpr auto FOLDER = "sample/tables";
constexpr size_t ROWS = 200000;
// Wider than any kind of id in the sample is spread, and no round number, so that no copy's ids meet another's.
constexpr int32_t ID_STEP = 25000003;

// The row in the copy of that number. All ids move alike, so its links lead to rows of the same copy.
VariantMap copyRow(const VariantMap& row, int32_t copy) {
    VariantMap result = row;
    for (auto& [column, value] : result) {
        const bool isId = column.size() > 2 && column.compare(column.size() - 2, 2, "Id") == 0;
        if (isId && value.asLong() != 0) value = value.asLong() + int64_t(copy) * ID_STEP;
    }
    return result;
}

const Data::Tables& grownTables() {
    static const Data::Tables tables = [] {
        Data::Tables sample;
        size_t rows = 0;
        if (std::filesystem::is_directory(FOLDER)) {
            for (const auto& entry : std::filesystem::directory_iterator(FOLDER)) {
                std::ifstream file(entry.path());
                const std::string text((std::istreambuf_iterator<char>(file)), {});
                VariantValue& table = sample[entry.path().stem()];
                table = Json::valueFromStr(text.c_str());
                rows += table.asVector().size();
            }
        }
        Data::Tables grown;
        const size_t copies = rows ? (ROWS + rows - 1) / rows : 0;
        for (const auto& [key, table] : sample) {
            VariantVector& grownRows = grown[key].mutableVector();
            for (size_t copy = 0; copy < copies; ++copy)
                for (const VariantValue& row : table.asVector()) grownRows.emplace_back(copyRow(row.asMap(), int32_t(copy)));
        }
        return grown;
    }();
    return tables;
}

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
        Data::Tables tables = grownTables();
        state.ResumeTiming();
        Data::getInstance()->build(std::move(tables));
    }
}

void findById(benchmark::State& state) {
    if (grownTables().empty()) return state.SkipWithError("no tables in sample/tables");
    Data* const data = Data::getInstance();
    data->build(Data::Tables(grownTables()));
    std::vector<int32_t> itemIds, characterIds;
    for (const VariantValue& row : grownTables().at("mItem").asVector()) itemIds.push_back(row.asMap().at("itemId").asInt());
    for (const VariantValue& row : grownTables().at("mCharacter").asVector())
        characterIds.push_back(row.asMap().at("characterId").asInt());
    size_t i = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(data->findItemById(itemIds[i % itemIds.size()]));
        benchmark::DoNotOptimize(data->findCharacterById(characterIds[i % characterIds.size()]));
        i += 7;
    }
}

BENCHMARK(walkCells)->Unit(benchmark::kMillisecond);
BENCHMARK(build)->Unit(benchmark::kMillisecond);
BENCHMARK(findById);

}  // namespace

BENCHMARK_MAIN();

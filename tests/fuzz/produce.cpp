// The record of a run, as it is saved at the points of all three courses, with values replaced and removed. It is refused,
// or the run that comes of it can be played to its end. Run ./test first: it needs that build.

#include <fuzzer/FuzzedDataProvider.h>

#include <cmath>
#include <cstdlib>

#include "app/parameter/produce/ProduceRecord.h"
#include "engine/file/FileUtils.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parameter/produce/RunPlayer.h"

using namespace talvek;
using parameter::localsave::Produce;

namespace {

std::vector<VariantValue> recordRuns() {
    FileUtils::setRoots(".", "");
    FileUtils::setSearchPaths({"assets"});
    sampleRules();
    RunPlayer::ownEverybody();
    std::vector<VariantValue> records;
    RunPlayer player;
    player.onSave = [&] { return records.push_back(Produce().serialize()), false; };
    for (int course = 1; course <= 3; ++course) {
        player.start(course, 7, RunPlayer::SENSIBLE);
        player.play();
    }
    return records;
}

// Some value anywhere below.
VariantValue& pickValue(VariantValue& tree, FuzzedDataProvider& input) {
    const size_t size = tree.asMap().size() + tree.asVector().size();
    if (size == 0) return tree;
    const size_t index = input.ConsumeIntegralInRange<size_t>(0, size - 1);
    VariantValue& child =
        tree.kind() == VariantValue::Map ? std::next(tree.mutableMap().begin(), index)->second : tree.mutableVector()[index];
    return input.ConsumeIntegral<uint8_t>() < 16 ? child : pickValue(child, input);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    static const std::vector<VariantValue> records = recordRuns();
    static RunPlayer player;
    FuzzedDataProvider input(bytes, size);
    VariantValue record = records[input.ConsumeIntegralInRange<size_t>(0, records.size() - 1)];
    while (input.remaining_bytes() > 0) {
        const VariantValue replacements[] = {{},     input.ConsumeIntegral<int8_t>(), INT32_MAX, INT32_MIN, NAN,
                                             "text", pickValue(record, input)};
        pickValue(record, input) = replacements[input.ConsumeIntegralInRange<size_t>(0, std::size(replacements) - 1)];
    }

    parameter::Produce& run = *parameter::Produce::getInstance();
    run.clear();
    if (!Produce().deserialize(std::move(record))) return 0;
    // A run saved before its first point is not taken up.
    const RunPlayer::SavePhase phase = run.getProduceLocalSaveData()->_savePhase;
    if (phase != RunPlayer::SavePhase::None && !player.play(phase)) std::abort();
    return 0;
}

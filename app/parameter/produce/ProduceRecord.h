#pragma once

#include <cstdint>
#include <vector>

#include "lib/LocalSave.h"

namespace talvek::parameter::localsave {

// The run under way as a tree of values. It has no state: it reads and fills `parameter::Produce`.
class Produce final : public Serializable {
public:
    static constexpr int64_t VERSION = 0x20180111;

    // Null while there is no run.
    VariantValue serialize() const override;
    // Into a cleared run. Entries that the tables no longer know are left out. False for a record of another version, or
    // one that no run can be made of; the run then has to be cleared again.
    bool deserialize(VariantValue&& record) override;
};

VariantValue convertVector(const std::vector<int32_t>& numbers);
std::vector<int32_t> convertVector(const VariantValue& list);

}  // namespace talvek::parameter::localsave

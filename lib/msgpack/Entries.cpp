#include "lib/msgpack/Entries.h"

#include "lib/msgpack/Wire.h"

namespace talvek::MsgPack {

namespace {

const uint8_t* bytesOf(std::string_view packed) { return reinterpret_cast<const uint8_t*>(packed.data()); }

// Of the first value without what it contains, 0 if it is cut; `entries` grows by what it contains.
uint64_t ownSize(std::string_view packed, uint64_t& entries) {
    if (packed.empty()) return 0;
    const uint8_t* const head = bytesOf(packed);
    const Form& form = formOf(*head);
    uint64_t size = 1u + form.extra;
    if (size > packed.size()) return 0;
    switch (form.family) {
        case Family::String:
        case Family::Binary: size += loadUnsigned(head); break;
        case Family::Extended: size += loadUnsigned(head) + 1; break;
        case Family::Array: entries += loadUnsigned(head); break;
        case Family::Map: entries += loadUnsigned(head) * 2; break;
        default: break;
    }
    return size <= packed.size() ? size : 0;
}

// Takes the first value, with all that it contains, from the front; empty if it is cut.
std::string_view takeValue(std::string_view& packed) {
    const std::string_view all = packed;
    for (uint64_t missing = 1; missing > 0; --missing) {
        const uint64_t size = ownSize(packed, missing);
        // Each entry takes a byte at least.
        if (size == 0 || missing > all.size()) return {};
        packed.remove_prefix(size);
    }
    return all.substr(0, all.size() - packed.size());
}

std::string_view textOf(std::string_view packed) {
    const Form& form = formOf(*bytesOf(packed));
    return packed.substr(1u + form.extra);
}

}  // namespace

bool readEntries(std::string_view packed, std::vector<Entry>& out) {
    uint64_t count = 0;
    const uint64_t head = ownSize(packed, count);
    const Family family = head > 0 ? formOf(*bytesOf(packed)).family : Family::Primitive;
    if ((family != Family::Array && family != Family::Map) || count > packed.size()) return false;
    packed.remove_prefix(head);
    out.reserve(out.size() + (family == Family::Map ? count / 2 : count));
    while (count > 0) {
        Entry entry;
        bool isNamed = true;
        if (family == Family::Map) {
            const std::string_view name = takeValue(packed);
            if (name.empty()) return false;
            isNamed = formOf(*bytesOf(name)).family == Family::String;
            if (isNamed) entry.name = textOf(name);
            --count;
        }
        entry.packed = takeValue(packed);
        if (entry.packed.empty()) return false;
        if (isNamed) out.push_back(entry);
        --count;
    }
    return true;
}

}  // namespace talvek::MsgPack

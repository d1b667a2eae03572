/*
 * Builds and reads nested maps by lending the caller's function a `SerializeableValue` for each
 * inner map, so that every level is handled by the same methods.
 */
#include "lib/SerializeableValue.h"

#include "lib/Assert.h"

namespace talvek {

namespace {

VariantMap filled(const SerializeableValue::Function& fill) {
    SerializeableValue map;
    if (ASSERTED(fill)) fill(map);
    return std::move(map);
}

void visit(VariantValue& value, const SerializeableValue::Function& read) {
    if (value.kind() != VariantValue::Map) return;
    // The map is moved out for the reader and moved back afterwards, which saves a copy and keeps
    // its changes.
    SerializeableValue map(std::move(value));
    read(map);
    value = std::move(map);
}

}  // namespace

// `fill` runs even when the key is taken; its result is then dropped.
void SerializeableValue::setMap(const char* key, const Function& fill) { emplace(key, filled(fill)); }

void SerializeableValue::addMapContainer(const char* key, const Function& fill) {
    (*this)[key].mutableVector().emplace_back(filled(fill));
}

void SerializeableValue::getMap(const char* key, const Function& read) {
    const auto found = find(key);
    if (found != end()) visit(found->second, read);
}

void SerializeableValue::getMapContainer(const char* key, const Function& read) {
    const auto found = find(key);
    if (found == end() || found->second.kind() != VariantValue::Vector) return;
    for (VariantValue& entry : found->second.mutableVector()) visit(entry, read);
}

}  // namespace talvek

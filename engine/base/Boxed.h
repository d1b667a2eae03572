#pragma once

#include <string>

#include "engine/base/RefCounted.h"

namespace engine {

// Plain values that travel where a counted object is asked for; tell them apart by `dynamic_cast`.
class BoxedText : public RefCounted {
public:
    explicit BoxedText(std::string text) : value(std::move(text)) {}
    std::string value;
};

class BoxedBool : public RefCounted {
public:
    explicit BoxedBool(bool flag) : value(flag) {}
    bool value;
};

}  // namespace engine

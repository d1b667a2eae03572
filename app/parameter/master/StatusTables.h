#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class Element {
public:
    // LINK elementType | enum `Element::Type` | "elementType"
    // LINK advantage | int32 (an element type) | none
    // LINK disadvantage | int32 (an element type) | none
    std::string name;
    std::string imagePath;

    void read(const VariantMap& row, const Data& data);
};

class Style {
public:
    std::string name;
    std::string imagePath;
    // LINK styleType | enum `StyleType` | "styleType"

    void read(const VariantMap& row, const Data& data);
};

// Elements, styles and the statuses of a battle.
class StatusTables {
public:
protected:
    // The reference lists that no table brings.
    void fillStatuses();
    void fillStatusEffects();
    void setAffinities();

    std::vector<Element> _elements;
    std::vector<Style> _styles;
};

}  // namespace talvek::parameter::master

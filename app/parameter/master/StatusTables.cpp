#include "app/parameter/master/StatusTables.h"

#include "app/parameter/master/Data.h"

namespace talvek::parameter::master {

void Element::read(const VariantMap& row, const Data&) {
    name = rowText(row, "name");
    imagePath = rowText(row, "imagePath");
}

void Style::read(const VariantMap& row, const Data&) {
    name = rowText(row, "name");
    imagePath = rowText(row, "imagePath");
}

}  // namespace talvek::parameter::master

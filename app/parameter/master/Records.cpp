/*
 * Reads typed columns out of a row: the scalar readers look the column up and let the variant
 * convert it, while the list readers fetch it as text and split that at the commas.
 */
#include "app/parameter/master/Records.h"

#include "lib/StringUtil.h"

namespace talvek::parameter::master {

int32_t rowInt(const VariantMap& row, const char* column) { return row.at(column).asInt(); }
int64_t rowInt64(const VariantMap& row, const char* column) { return row.at(column).asLong(); }
double rowDouble(const VariantMap& row, const char* column) { return row.at(column).asDouble(); }
float rowFloat(const VariantMap& row, const char* column) { return row.at(column).asFloat(); }
bool rowBool(const VariantMap& row, const char* column) { return row.at(column).asBool(); }
std::string rowText(const VariantMap& row, const char* column) { return row.at(column).asString(); }

std::vector<int32_t> rowIntList(const VariantMap& row, const char* column) {
    return StringUtil::splitToInt(rowText(row, column), ',');
}

std::vector<std::string> rowTextList(const VariantMap& row, const char* column) {
    return StringUtil::split(rowText(row, column), ',');
}

// Numbers after the second are ignored: 3,7,9 appends (3, 7). What pairs already holds stays, so
// several columns can be gathered in one list.
void rowIntPairList(const VariantMap& row, const char* column, std::vector<std::pair<int32_t, int32_t>>& pairs) {
    const std::vector<int32_t> numbers = rowIntList(row, column);
    if (numbers.size() >= 2) pairs.emplace_back(numbers[0], numbers[1]);
}

}  // namespace talvek::parameter::master

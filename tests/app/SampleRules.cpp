/*
 * Fills the shared master data from the files in "sample/tables", below the working directory,
 * with one table for each file under its name without the extension. Once the store has
 * characters, later calls return it as it is.
 */
#include "tests/app/SampleRules.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "app/parameter/Stores.h"
#include "lib/cc/json/Json.h"

using namespace talvek;
using parameter::master::Data;

const Data& sampleRules() {
    if (!rules().getCharacters().empty()) return rules();
    Data::Tables tables;
    for (const auto& entry : std::filesystem::directory_iterator("sample/tables")) {
        std::ifstream file(entry.path());
        tables[entry.path().stem()] = Json::valueFromStr(std::string((std::istreambuf_iterator<char>(file)), {}).c_str());
    }
    rulesToBuild().build(std::move(tables));
    return rules();
}

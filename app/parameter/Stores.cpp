/*
 * Each call asks for the singleton afresh and keeps no reference; `rules()` is `rulesToBuild()`
 * seen as const.
 */
#include "app/parameter/Stores.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"

namespace talvek::parameter {

user::Data& player() { return *user::Data::getInstance(); }
const master::Data& rules() { return rulesToBuild(); }
master::Data& rulesToBuild() { return *master::Data::getInstance(); }

}  // namespace talvek::parameter

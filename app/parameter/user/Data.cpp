#include "app/parameter/user/Data.h"

#include "lib/Singleton.h"

namespace talvek::parameter::user {

namespace {
Singleton<Data> instance;
}

Data::Outside Data::s_outside;

Data::Data() { readAuthId(); }
Data* Data::getInstance() { return instance.get(); }
void Data::destroyInstance() { instance.destroy(); }

}  // namespace talvek::parameter::user

#include "app/parts/Tutorials.h"

namespace talvek::parts {

Tutorials tutorials;

}  // namespace talvek::parts

#pragma once

#include "app/parameter/master/Data.h"

// The master data of the sample world, for whatever should look like the game. Read once, until `Data` is destroyed.
const talvek::parameter::master::Data& sampleRules();

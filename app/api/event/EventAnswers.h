#pragma once

#include <memory>

#include "app/parameter/user/PointEvent.h"
#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::api {

// The points of an event that the answer to a battle's end names. Null for none, and for a kind that the tables lack.
std::shared_ptr<parameter::user::PointEvent> readGainedEventPoints(const VariantMap& answer);

}  // namespace talvek::api

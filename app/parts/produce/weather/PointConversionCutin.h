#pragma once

#include <vector>

#include "app/parameter/produce/PointConversion.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class ProduceRewardPtCell;

// Shows over the whole screen what a conversion changes, one kind of points after the other, until the player confirms. It
// removes itself.
class PointConversionCutin : public BuilderPart {
public:
    using BuilderPart::init;
    // With the points before the conversion.
    bool init(const parameter::PointConversion& conversion, const parameter::master::ExperimentPoint& points);

private:
    void showCells();

    std::vector<ProduceRewardPtCell*> _cells;
};

}  // namespace talvek::parts

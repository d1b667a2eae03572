#pragma once

#include <vector>

#include "app/parameter/produce/PointConversion.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Lists the ways to convert the run's points, each with what it would change, and asks before one is taken.
class PopupPointConversion : public PopupFrame {
public:
    using PointConversion = parameter::PointConversion;

    using PopupFrame::init;
    bool init(std::vector<PointConversion> conversions);

    // The popup closes itself.
    std::function<void(const PointConversion& conversion)> _convertCallback;

private:
    SceneNode* showRow(int index, SceneNode* used);
    void confirm(int index);

    std::vector<PointConversion> _conversions;
};

}  // namespace talvek::parts

#pragma once

#include "engine/model/Skeleton.h"
#include "lib/Names.h"

namespace talvek::parts {

// The attach node of no bone: what hangs on it follows the character model itself.
class RootAttachNode : public AttachNode {
public:
    Mat4 getNodeToParentTransform() const override { return {}; }
};

}  // namespace talvek::parts

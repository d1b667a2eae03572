#pragma once

#include <functional>

#include "app/parameter/master/CharacterTables.h"
#include "app/parts/thumbnail/ThumbnailBase.h"

namespace talvek::parts {

// An item that awakens characters: the fragment of one of them, or one for all.
class ThumbnailCharacterAwakening : public ThumbnailBase, public ThumbnailBaseDelegate {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailCharacterAwakening";
    using CharacterAwaken = parameter::master::CharacterAwaken;

    ThumbnailCharacterAwakening() { _delegate = this; }
    static ThumbnailCharacterAwakening* create();
    void setParameter(const CharacterAwaken* awaken);
    void setCharacterParameter(const CharacterAwaken* awaken);
    void setBasicParameter(const CharacterAwaken* awaken);

    // Without it nothing answers a touch.
    std::function<void(const CharacterAwaken* awaken)> _tapCallback;
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;

private:
    const CharacterAwaken* _awaken = nullptr;
    float _savedScale = 1;
};

}  // namespace talvek::parts

#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// The ways into a guild: lists and searches, invitations and own requests, and founding one.
class GuildSearch : public PopupFrame {
public:
    // `Wide` for those without a guild; any other size offers only the lists and searches.
    static GuildSearch* create(PopupType type) { return make<GuildSearch>(type); }
    bool init(PopupType type);
    void onEnter() override;

private:
    void requestBadge();

    PopupType _type = PopupType::Wide;
};

}  // namespace talvek::parts

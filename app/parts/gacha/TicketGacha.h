#pragma once

#include <vector>
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class TabFriend;

// The gachas for which the player holds tickets, on two tabs.
class TicketGacha : public BuilderPart {
public:
    enum TabType { CHARACTER, TICKET };

    static TicketGacha* create() { return make<TicketGacha>(); }
    static bool existAvailableItems();
    bool init() override;
    void changeTabType(TabType type);

private:
    struct Tab {
        TabType type;
        TabFriend* button;
        SceneNode* table;
        bool isEmpty;
    };
    SceneNode* addTab(TabType type);

    std::vector<Tab> _tabs;
};

}  // namespace talvek::parts

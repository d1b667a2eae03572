#pragma once

#include "app/parameter/Help.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/cc/CustomListView.h"

namespace talvek::parts {

// The topics below one topic of the help. A tap opens the next level, or the topic's page, on top of this one.
class PopupHelp : public PopupFrame {
public:
    using Help = parameter::Help;

    static PopupHelp* create(const Help* topic) { return make<PopupHelp>(topic); }
    bool init(const Help* topic);

private:
    void didOpen() override;
    void showTopics();
    static void openTopic(const Help* topic);

    const Help* _topic = nullptr;
};

}  // namespace talvek::parts

#pragma once

#include "app/parameter/master/BonusTables.h"
#include "app/parts/popup/PopupWebview.h"

namespace talvek::parts {

// The page of hints for a run. A link on it opens the tutorial's comic, and the page waits beneath until that is read.
class PopupCaptureProduce : public PopupWebview {
public:
    static PopupCaptureProduce* create() { return make<PopupCaptureProduce>(); }
    bool init() override;

private:
    void didClose() override;
    void openComic();
    void setPageVisible(bool visible);
};

}  // namespace talvek::parts

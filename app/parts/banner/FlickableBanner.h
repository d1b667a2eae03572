#pragma once

#include <string>
#include <vector>

#include "app/parameter/master/Records.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek {
class ScrollPageView;
}

namespace talvek::parts {

class PagerDot;

// Banners side by side, of which a flick shows the next. They do not turn by themselves.
class FlickableBanner : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "FlickableBanner";

    static FlickableBanner* create();
    bool init() override;
    // The title is for the popups that the banners open.
    void setup(const std::vector<const parameter::master::Banner*>& banners, const std::string& placeTitle);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void setBookmark(int size);

    ScrollPageView* _pageView = nullptr;
    PagerDot* _bookmarks = nullptr;
};

}  // namespace talvek::parts

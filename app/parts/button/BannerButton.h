#pragma once

#include <functional>
#include <string>

#include "app/parameter/master/BonusTables.h"
#include "app/parts/ControlButton.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A banner that is pressed: it opens its page, its picture or its event.
class BannerButton : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "BannerButton";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/common/btn/PartsBannerButton.ccbi";

    // What the owner does with `CUSTOM` is its own affair.
    enum BannerType { WEB_PAGE = 1, PICTURE, CUSTOM, NO_ACTION, EVENT };

    // Without its picture the button stays as it is.
    void setBannerInfo(const parameter::master::Banner* banner);
    // Of the popups that it opens.
    void setPlaceTitle(std::string title) { _placeTitle = std::move(title); }
    // In place of the banner's own action.
    void setCustomEventListener(const std::function<void()>& listener) { _customEventListener = listener; }
    void setEnableZoomInTouch(bool enabled);
    void doBannerAction();
    // Its page or its picture, if it is of such a type.
    static void openDetail(const parameter::master::Banner& banner, const std::string& title);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    ControlButton* _button = nullptr;
    const parameter::master::Banner* _banner = nullptr;
    std::string _placeTitle;
    std::function<void()> _customEventListener;
};

}  // namespace talvek::parts

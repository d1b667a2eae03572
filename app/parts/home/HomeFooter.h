#pragma once

#include <array>
#include <functional>
#include <optional>

#include "app/parts/BuilderPart.h"
#include "app/scene/Arguments.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// A tab of the home screen. It shrinks under the finger; the active one takes no touches.
class HomeFooterBase : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeFooterBase";

    std::function<void()> _buttonCallback;

    void setActive(bool active);
    void setEnbleButton(bool enabled);
    // Back to its full size, at once.
    void comeToRest();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void onControlEvent(Control::EventType event);
    void scaleTo(float scale, float seconds);

    Control* _buttonFooter = nullptr;
    ControlEventListener _eventListener;
    bool _active = false;
};

// The home screen's five tabs, with marks for what waits behind them.
class HomeFooter : public BuilderPart {
public:
    static HomeFooter* create() { return make<HomeFooter>(); }
    bool init() override;

    // A tab was tapped. The answer is `setFooter` or `releaseTab`.
    std::function<void(scene::HomeType)> _tabCallback;
    void setFooter(scene::HomeType page);
    void releaseTab(scene::HomeType page) { _tabs[page]->comeToRest(); }

    // For the tutorial. The other tabs stay off.
    void allowTouchOnlyArea(scene::HomeType page);
    SceneNode* getTouchArea(scene::HomeType page) const { return _tabs[page]; }

    // Without a value: whether any comic's reward is still to be had.
    void updateComicInfo(std::optional<bool> hasReward = std::nullopt);
    // A picture; "" for none.
    void setGachaBadge(const std::string& imagePath);
    void setGuildLocked(bool isLocked);

    void onEnter() override;

private:
    std::array<HomeFooterBase*, scene::HomeType::GUILD + 1> _tabs{};
};

}  // namespace talvek::parts

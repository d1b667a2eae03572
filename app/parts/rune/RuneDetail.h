#pragma once

#include <functional>

#include "app/parameter/user/Rune.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// A rune with its options, and two buttons for what can be done with it.
class RuneDetail : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "RuneDetail";
    enum class BadgeType { Equipped, Selected, Hidden };
    using Rune = parameter::user::Rune;

    void setUserRune(const Rune* rune);
    // The empty slot.
    void reset(int position);
    const Rune* getUserRune() const { return _userRune; }
    void setRuneName(const std::string& text) { setLabelText("runeName", text); }
    void setBadgeType(BadgeType type);

    std::function<void(RuneDetail* detail, bool isLeft)> buttonCallback;
    void setVisibleButton(bool visible, bool isLeft) { getButtonNode(isLeft)->setVisible(visible); }
    void setEnabledButton(bool enabled, bool isLeft);
    // The picture on it.
    void setButtonText(const std::string& image, bool isLeft);
    SceneNode* getButtonNode(bool isLeft) const { return getVariable(isLeft ? "_leftButtonNode" : "_rightButtonNode"); }
    // Moves the options up from their place.
    void setRightNodePositionY(float offset);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    // Whether it can be enhanced further.
    bool isLastLevel() const;
    void bindButton(bool isLeft);

    const Rune* _userRune = nullptr;
    float _optionsY = 0;
};

}  // namespace talvek::parts

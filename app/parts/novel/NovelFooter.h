/*
 * Declares a story's button bar, built from the layout at LAYOUT_FILE_PATH, together with the two
 * settings it holds. Control comes in from the owner through the setters and goes out through
 * three callbacks. As the setters stay silent, an owner can call them from inside speedCallback or
 * autoCallback without starting a loop.
 */
#pragma once

#include <functional>
#include <string>

#include "app/parameter/NovelSpeedType.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

class AlertMessage;
class ControlButton;

// The buttons under a story: its speed, going on by itself, and the log. It keeps the two settings.
class NovelFooter : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "NovelFooter";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/novel/NovelFooter.ccbi";

    static NovelFooter* create();
    // Only produce runs have it.
    void addQuadSpeedButton();

    // These two call nobody.
    void setSpeedType(NovelSpeedType type);
    void setAuto(bool isAuto);
    NovelSpeedType getSpeedType() const { return _speedType; }
    bool isAuto() const { return _isAuto; }
    void setTouchEnabled(bool enabled);

    // Empty until the owner assigns them. Calling an empty std::function throws, so test each one
    // before a direct call.
    std::function<void(NovelSpeedType type)> speedCallback;
    std::function<void(bool isAuto)> autoCallback;
    std::function<void()> logCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;

private:
    void toggleSpeed(NovelSpeedType type);
    void toggleAuto();
    void alert(const std::string& text);
    void updateTempoButton();
    void updateAutoButton();

    // Plain pointers, null from the start, that hold no reference of their own.
    ControlButton* _doubleSpeedButton = nullptr;
    ControlButton* _quadSpeedButton = nullptr;
    ControlButton* _autoButton = nullptr;
    ControlButton* _logButton = nullptr;
    AlertMessage* _alertMessage = nullptr;
    NovelSpeedType _speedType = NovelSpeedType::X1;
    bool _isAuto = false;
};

std::string getSpeedMessage(NovelSpeedType type);

}  // namespace talvek::parts

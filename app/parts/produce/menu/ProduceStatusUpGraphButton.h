#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "engine/widget/Control.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::master {
class BattleStatus;
}

namespace talvek::parts {

// The name and the value of a status, at its corner of the graph.
class ProduceStatusUpGraphButton : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceStatusUpGraphButton";

    std::function<void(ProduceStatusUpGraphButton* button, Control::EventType event)> _tapCallback;

    void setBattleStatus(const parameter::master::BattleStatus* status);
    const parameter::master::BattleStatus* getBattleStatus() const { return _status; }
    void setOrigenalStatus(int value);
    // Green while it differs from the original.
    void setChangedStatus(int value);
    void setBtnSprite(bool selected);
    SceneNode* getMarker() const { return getVariable("_marker"); }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    const parameter::master::BattleStatus* _status = nullptr;
    int _originalValue = 0;
};

// The whole part of the value; rates have a percent sign.
std::string formatStatusValue(const parameter::master::BattleStatus* status, float value);

}  // namespace talvek::parts

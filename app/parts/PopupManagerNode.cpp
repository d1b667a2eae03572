#include "app/parts/PopupManagerNode.h"

namespace talvek::parts {

void PopupManagerNode::setup(std::vector<PopupFrame*>&& popups, const std::function<void()>& done) {
    ASSERTED(_popupList.empty());
    _popupList.assign(popups.begin(), popups.end());
    _done = done;
    _isOpen = false;
    _isRunning = !_popupList.empty();
}

void PopupManagerNode::onEnter() {
    SceneNode::onEnter();
    if (_isRunning)
        startUpdate();
    else
        call(_done);
}

void PopupManagerNode::onExit() {
    SceneNode::onExit();
    stopUpdate();
}

void PopupManagerNode::update(float) {
    if (_isOpen) return;
    if (_popupList.empty()) {
        _isRunning = false;
        stopUpdate();
        call(std::exchange(_done, nullptr));
        return;
    }
    const RefPtr<PopupFrame> popup = _popupList.front();
    _popupList.pop_front();
    _isOpen = true;
    popup->open();
    popup->setCloseCallback(whileAlive(this, [this] { _isOpen = false; }));
}

}  // namespace talvek::parts

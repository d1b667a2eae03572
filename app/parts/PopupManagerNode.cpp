#include "app/parts/PopupManagerNode.h"

namespace talvek::parts {

void PopupManagerNode::setup(std::vector<PopupFrame*>&& popups, const std::function<void()>& done) {
    ASSERTED(_popupList.empty());
    _popupList.assign(popups.begin(), popups.end());
    _done = done;
    _isOpen = false;
}

void PopupManagerNode::onEnter() {
    SceneNode::onEnter();
    if (_popupList.empty() && !_isOpen)
        call(_done);
    else
        startUpdate();
}

void PopupManagerNode::onExit() {
    SceneNode::onExit();
    stopUpdate();
}

void PopupManagerNode::update(float) {
    if (_isOpen) return;
    if (_popupList.empty()) {
        stopUpdate();
        call(std::exchange(_done, nullptr));
        return;
    }
    const RefPtr<PopupFrame> popup = _popupList.front();
    _popupList.pop_front();
    _isOpen = true;
    popup->open();
    const WeakPtr<PopupManagerNode> weak(this);
    popup->setCloseCallback([weak] {
        if (weak) weak->_isOpen = false;
    });
}

}  // namespace talvek::parts

/*
 * Holds one layout as a child and connects its controls and timelines to the part's handlers. The
 * layout has to be loaded first, because binding looks members up in it and `runAnimation` plays
 * its timelines. All button handlers sit in one listener, which lets `resetHandlers` drop them
 * together. Touch blocking is separate and works through the engine's dispatcher.
 */
#include "app/parts/BuilderPart.h"

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"

namespace talvek::parts {

BuilderPart::~BuilderPart() {
    // Somebody else may hold the layout a little longer.
    if (_ccbNode) _ccbNode->_animationCompletedCallback = nullptr;
}

bool BuilderPart::init(const std::string& layoutFile) {
    if (!SceneNode::init()) return false;
    loadCCB(layoutFile);
    // `loadCCB` returns nothing; a failure shows only in the layout still being null.
    return _ccbNode;
}

void BuilderPart::loadCCB(const std::string& layoutFile) {
    // A part loads a single layout. A second call is refused and the first layout stays.
    if (!ASSERTED(!_ccbNode)) return;
    auto* const layout = BuilderNode::createFromFile(layoutFile.c_str());
    if (!ASSERTED(layout)) return;
    setLayout(layout);
    setContentSize(layout->getContentSize());
}

void BuilderPart::setLayout(BuilderNode* layout, int z) {
    _ccbNode = layout;
    addChild(layout, z);
}

SceneNode* BuilderPart::findMember(const char* name) const { return _ccbNode ? _ccbNode->getVariable(name) : nullptr; }

void BuilderPart::setHandler(const char* member, Handler handler) {
    auto* const control = dynamic_cast<Control*>(findMember(member));
    // A member that exists but is no control is reported as missing too.
    if (!control) return reportMissingMember(_ccbNode, member);
    _eventListener.set(control, whileAlive(this, [handler = std::move(handler)](Control* sender, Control::EventType event) {
                           call(handler, sender, event);
                       }));
    // `resetHandlers` leaves controls deaf.
    control->resume();
}

void BuilderPart::setHandler(const char* member, std::function<void()> handler) {
    // Drops the sender and the event, then binds through the overload above.
    setHandler(member, [handler = std::move(handler)](Control*, Control::EventType) { call(handler); });
}

void BuilderPart::setCloseHandler(const char* member, std::function<void()> onClose) {
    setHandler(member, [this, onClose = std::move(onClose)] {
        // The callback runs while the part is still in the tree. Removal may release the part, so
        // it has to be the last step.
        call(onClose);
        removeFromParent();
    });
}

void BuilderPart::resetHandlers() { _eventListener.removeAll(); }

void BuilderPart::runAnimation(const std::string& name, std::function<void()> onFinished) {
    setVisible(true);
    if (!ASSERTED(_ccbNode)) return;
    // The old callback is replaced or cleared before the new timeline starts, so the end of this
    // run can't reach a handler from an earlier one.
    if (onFinished) {
        _ccbNode->_animationCompletedCallback = [name, onFinished = std::move(onFinished)](const std::string& finished) {
            if (finished == name) onFinished();
        };
    } else {
        _ccbNode->_animationCompletedCallback = nullptr;
    }
    _ccbNode->runAnimation(name.c_str());
}

void BuilderPart::blockTouchEvent() {
    // One blocker is enough; further calls change nothing until `removeBlocker`.
    if (_blocker) return;
    _blocker = TouchListener::create();
    // Returning true claims the touch, and swallowing then keeps it from the listeners beneath.
    // Both are needed to block.
    _blocker->onTouchBegan = [](Touch*, Event*) { return true; };
    _blocker->setSwallowTouches(true);
    // Touches already under way began before the blocker existed, so they are ended here.
    Engine::getInstance()->dispatcher()->cancelTouches();
    Engine::getInstance()->dispatcher()->add(_blocker, this);
}

void BuilderPart::removeBlocker() {
    Engine::getInstance()->dispatcher()->remove(_blocker);
    _blocker = nullptr;
}

void BuilderPart::addEventListenerWithSceneGraphPriority(Listener* listener) {
    // The listener takes its priority from this extra child, which is drawn over the part and over
    // earlier children of the same z. It leaves the tree together with the part.
    SceneNode* const holder = SceneNode::create();
    addChild(holder);
    Engine::getInstance()->dispatcher()->add(listener, holder);
}

void BuilderPart::setBlackOutLine(Label* label, float width) {
    // Fractions are cut off: a size of 24.6 becomes 24, and at a content scale of 2 the line
    // height is 48.
    const int size = int(label->fontSize());
    label->setFont(Font::DEFAULT, size);
    label->setOutline(Color4B::BLACK, int(width));
    label->setLineHeight(size * Engine::getInstance()->getContentScale());
}

}  // namespace talvek::parts

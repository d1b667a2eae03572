#include "app/parts/AlertMessage.h"

#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr auto TIMELINE = "alert";
}

void AlertMessage::show(const Vec2& position, const std::string& text, SceneNode* parent) {
    auto* const message = create();
    if (!parent) parent = Engine::getInstance()->runningScene();
    if (!message || !ASSERTED(parent)) return;
    message->alert(position, text, [message] { message->removeFromParent(); });
    parent->addChild(message);
}

bool AlertMessage::init() {
    if (!SceneNode::init()) return false;
    _layout = BuilderNode::createFromFile("ccbi/parts/AlertMessage.ccbi");
    if (!ASSERTED(_layout)) return false;
    if (auto* const label = _layout->getVariableAs<Label*>("_message")) label->setOutline(Color4B::BLACK, 3);
    _layout->setVisible(false);
    addChild(_layout);
    return true;
}

void AlertMessage::alert(const Vec2& position, const std::string& text, std::function<void()> done) {
    _layout->setVisible(true);
    _layout->setPosition(position);
    _layout->setLabelText("_message", text);
    _layout->runAnimation(TIMELINE);
    if (!done) return;
    _layout->_animationCompletedCallback = [done = std::move(done)](const std::string& name) {
        if (name == TIMELINE) done();
    };
}

ApiErrorMessage* ApiErrorMessage::create(const std::string& title, const std::string& detail) {
    return make<ApiErrorMessage>(title, detail);
}

bool ApiErrorMessage::init(const std::string& title, const std::string& detail) {
    if (!BuilderPart::init("ccbi/parts/common/ApiErrorMessage.ccbi")) return false;
    layout()->setLabelText("_titleLabel", title);
    layout()->setLabelText("_detailLabel", detail);
    return true;
}

}  // namespace talvek::parts

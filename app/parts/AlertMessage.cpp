/*
 * Shows a short text over the scene by playing one timeline of a layout. The static calls create a
 * message, start it through `alert`, add it to a parent and let the timeline's end remove it. An
 * owner can instead keep a message and call `alert` on it repeatedly. `ApiErrorMessage` is
 * separate: it only fills a title and a detail text into its own layout.
 */
#include "app/parts/AlertMessage.h"

#include <algorithm>

#include "app/parts/Layers.h"
#include "app/parts/popup/base/OnTop.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr auto TIMELINE = "alert";
constexpr float SCREEN_MARGIN = 4, PLATE_MARGIN = 10;

float screenWidth() { return Engine::getInstance()->visibleSize().width; }

// The width at scale 1, taken from the text and not from the plate. `alert` divides by it to find
// the scale.
float widthOf(const BuilderNode& layout) { return layout.getVariable("_message")->getContentSize().width + 2 * SCREEN_MARGIN; }

// One near the edge moves in.
void keepOnScreen(BuilderNode& layout) {
    // The cap at the screen's width matches the shrinking in `alert`; without it the lower bound
    // of the clamp could exceed the upper. On a screen 720 wide, a layout of 200 has a half of
    // 100, so x stays between 100 and 620.
    const float half = std::min(widthOf(layout), screenWidth()) / 2;
    layout.setPositionX(std::clamp(layout.getPosition().x, half, screenWidth() - half));
}
}  // namespace

void AlertMessage::show(const Vec2& position, const std::string& text, SceneNode* parent) {
    auto* const message = create();
    const bool isOnScene = !parent;
    if (isOnScene) parent = Engine::getInstance()->runningScene();
    if (!message || !ASSERTED(parent)) return;
    // Comes before `keepOnScreen`, which needs the position and the text's size that are set here.
    message->alert(position, text, [message] { message->removeFromParent(); });
    if (isOnScene) keepOnScreen(*message->_layout);
    // Over the popup whose tap it answers.
    parent->addChild(message, zOrderOnTop(*parent, layer::NOTICE));
}

void AlertMessage::showInMiddle(const std::string& text, SceneNode* parent) {
    show(Vec2(Engine::getInstance()->visibleSize()) / 2, text, parent);
}

bool AlertMessage::init() {
    if (!SceneNode::init()) return false;
    _layout = BuilderNode::createFromFile("ccbi/parts/AlertMessage.ccbi");
    if (!ASSERTED(_layout)) return false;
    if (auto* const label = _layout->getVariableAs<Label*>("_message")) label->setOutline(Color4B::BLACK, 3);
    // Hidden until the first `alert`, so the layout's placeholder state does not show.
    _layout->setVisible(false);
    addChild(_layout);
    return true;
}

void AlertMessage::alert(const Vec2& position, const std::string& text, std::function<void()> done) {
    _layout->setVisible(true);
    _layout->setPosition(position);
    _layout->setLabelText("_message", text);
    const Size textSize = _layout->getVariable("_message")->getContentSize();
    // The plate follows the text: one of 200 by 30 gets a plate of 220 by 40.
    _layout->getVariable("_plate")->setContentSize({textSize.width + 2 * PLATE_MARGIN, textSize.height + PLATE_MARGIN});
    _layout->runAnimation(TIMELINE);
    // A long text shrinks.
    _layout->setScale(std::min(1.f, screenWidth() / widthOf(*_layout)));
    if (!done) return;
    _layout->_animationCompletedCallback = [done = std::move(done)](const std::string& name) {
        // The layout reports the end of whichever timeline ran, so others are ignored.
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

/*
 * Turns the screen into a View: the scene and popup, the things that can be touched, and hashes of
 * keys and words by which two looks can be compared. take first reads the node trees for words and
 * the popup's name, then goes through the listening nodes and keeps those that are shown, enabled
 * and within reach. Names and keys leave out what differs without meaning, so that the same offer
 * is known again later.
 */
#include "tools/wander/View.h"

#include <algorithm>
#include <cctype>
#include <set>

#include "app/parts/chat/Chat.h"
#include "app/parts/popup/base/PopupBase.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Sight.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "engine/widget/Reach.h"

namespace wander {

using namespace engine;

namespace {

// It follows every finger.
constexpr auto TAP_MARK = "AnimationTapReaction";

std::string withoutDigits(std::string text) {
    text.erase(std::remove_if(text.begin(), text.end(), [](unsigned char c) { return std::isdigit(c); }), text.end());
    return text;
}

// Of the first label that is not the title.
std::string firstWord(const SceneNode& node, const std::string& title) {
    // A label ends the search in its own branch, even if it is the title and gives nothing.
    if (const auto* const label = dynamic_cast<const Label*>(&node))
        return label->getString() == title ? "" : label->getString().substr(0, label->getString().find_first_of(" \n"));
    for (const auto& child : node.getChildren())
        if (std::string word = child->isVisible() ? firstWord(*child, title) : ""; !word.empty()) return word;
    return "";
}

// Most questions are plain frames that differ by their words.
std::string popupName(const SceneNode& node) {
    if (const auto* const frame = dynamic_cast<const talvek::parts::PopupFrame*>(&node)) {
        const std::string &name = Sight::classOf(node), title = frame->getTitle();
        // A plain frame titled "Shop 2" whose first other word is "Buy" is called "Shop -Buy".
        // With a content node of its own, the title is enough.
        return name == "PopupFrame" ? withoutDigits(title + "-" + (frame->content() ? "" : firstWord(node, title))) : name;
    }
    return dynamic_cast<const talvek::parts::PopupBase*>(&node) ? Sight::classOf(node) : "";
}

void read(const SceneNode* node, std::string& words, std::string& popup) {
    if (!node || !node->isVisible()) return;
    if (const auto* const label = dynamic_cast<const Label*>(node)) words += label->getString();
    // The last popup met wins. As the notification node is read after the scene, a popup there
    // goes before one in the scene.
    if (std::string name = popupName(*node); !name.empty()) popup = std::move(name);
    for (const auto& child : node->getChildren()) read(child, words, popup);
}

const std::string& nameOf(const SceneNode& node) { return node.getName().empty() ? Sight::classOf(node) : node.getName(); }

// Names from the node upwards, such as "/ok/bar/" and then the popup's name. It ends at the
// nearest popup, so that a popup has the same keys in whatever scene it opens.
std::string keyOf(const SceneNode* node) {
    std::string key;
    for (; node; node = node->getParent()) {
        const std::string popup = popupName(*node);
        if (!popup.empty()) return key + "/" + popup;
        // The same in every scene.
        if (dynamic_cast<const talvek::parts::Chat*>(node)) return key + "/Chat";
        key += "/" + nameOf(*node);
    }
    return key;
}

// A node without a size listens everywhere.
Rect touchableBox(const SceneNode& node) {
    const Size window = Engine::getInstance()->windowSize();
    const Rect box = node.worldBox();
    if (box.size.width <= 0 || box.size.height <= 0) return {{}, window};
    // Cut to the window. A box from 330 to 400 in a window 320 wide gets a width of -10, and take
    // drops it.
    const Vec2 from(std::max(box.minX(), 0.f), std::max(box.minY(), 0.f));
    const Vec2 to(std::min(box.maxX(), window.width), std::min(box.maxY(), window.height));
    return {from, {to.x - from.x, to.y - from.y}};
}

}  // namespace

View View::take() {
    Engine* const engine = Engine::getInstance();
    View view;
    std::string words, popup;
    read(engine->runningScene(), words, popup);
    read(engine->notificationNode(), words, popup);
    if (const Scene* const scene = engine->runningScene()) view.scene = nameOf(*scene);
    view.place = popup.empty() ? view.scene : view.scene + "-" + popup;
    view.wordsHash = std::hash<std::string>()(withoutDigits(words));

    std::set<std::string> keys;
    for (SceneNode* const node : engine->dispatcher()->listeningNodes()) {
        const auto* const control = dynamic_cast<Control*>(node);
        if (!node->isShown() || (control && !control->isEnabled()) || Sight::classOf(*node) == TAP_MARK) continue;
        const Rect box = touchableBox(*node);
        if (box.size.width <= 0 || box.size.height <= 0 || !touchReaches(node, {box.midX(), box.midY()})) continue;
        view.targets.push_back({node, keyOf(node), box, dynamic_cast<TouchWindow*>(node) != nullptr});
        // Each key counts once and the sum knows no order, so a list that grows by rows with the
        // same key, or is sorted anew, remains the same offer.
        if (keys.insert(view.targets.back().key).second) view.offerHash += std::hash<std::string>()(view.targets.back().key);
        // The popup itself is still a target, but what listens below it is not.
        if (!popupName(*node).empty()) break;
    }
    return view;
}

}  // namespace wander

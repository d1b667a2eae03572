/*
 * Reports enabled buttons that lie under an open popup or story and still hold a finger or could
 * take one. A look runs in each frame: it lists the shown nodes, finds the topmost cover and
 * examines what was drawn before it. Held buttons are checked whenever there are any, but whether
 * a button would take a touch is asked only once the same cover was met at two due looks in a row.
 * The watch keeps its turn count, the last cover and the texts already told between frames.
 */
#include "tools/CoveredButtons.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

#include "app/parts/novel/Novel.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/popup/base/PopupBase.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupTextChoices.h"
#include "app/parts/produce/AnimationCutIn.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/host/Sight.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "engine/widget/Control.h"
#include "engine/widget/Reach.h"

using namespace engine;
namespace parts = talvek::parts;

namespace {

// What opens is looked at once it rests, and then again and again.
constexpr int TURNS_BETWEEN_LOOKS = 18;
constexpr int FINGERS = 10;

using Nodes = std::vector<SceneNode*>;

// In the order of drawing.
void collectShown(SceneNode* node, Nodes& shown) {
    if (!node->isVisible()) return;
    shown.push_back(node);
    for (const auto& child : node->getChildren()) collectShown(child, shown);
}

bool isCover(const SceneNode* node) {
    const bool isPopup = dynamic_cast<const parts::PopupBase*>(node) || dynamic_cast<const parts::PopupFrame*>(node);
    // A text box can be visible and yet wholly faded out; then it covers nothing.
    return isPopup || (dynamic_cast<const parts::NovelTextBox*>(node) && node->shownOpacity() > 0);
}

// The topmost one, or null. With what a story says goes all of the story: its footer, too, can be used.
SceneNode* findCover(const Nodes& shown) {
    const auto found = std::find_if(shown.rbegin(), shown.rend(), isCover);
    if (found == shown.rend()) return nullptr;
    if (!dynamic_cast<parts::NovelTextBox*>(*found) && !dynamic_cast<parts::PopupTextChoices*>(*found)) return *found;
    for (SceneNode* above = *found; above; above = above->getParent())
        if (dynamic_cast<parts::Novel*>(above)) return above;
    return *found;
}

// Whether nothing that lies below this listener hears of a finger at this point. Only what a touch sets nothing off in is asked
// itself.
bool keepsTouch(const TouchListener& listener, const Vec2& point) {
    // Without swallowing, a touch goes on to the listeners below.
    if (!listener.isSwallowTouches()) return false;
    const SceneNode* const node = EventDispatcher::nodeOf(listener);
    const auto* const button = dynamic_cast<const Control*>(node);
    if (button || dynamic_cast<const TouchWindow*>(node))
        return (!button || button->isEnabled()) && node->worldBox().contains(point) && touchReaches(node, point);
    // While visible, these keep a touch at any point, so their box is not asked.
    if (dynamic_cast<const parts::PopupBase*>(node) || dynamic_cast<const parts::AnimationCutIn*>(node)) return node->isVisible();
    return EventDispatcher::wouldClaim(listener, point);
}

// Judged by the middle of the button alone. Listeners are gone through in the dispatcher's order:
// whichever comes first, the button itself or one that keeps the touch, settles it.
bool takesTouch(const SceneNode* button) {
    const Rect box = button->worldBox();
    const Vec2 middle(box.midX(), box.midY());
    if (!Rect({}, Engine::getInstance()->windowSize()).contains(middle) || !touchReaches(button, middle)) return false;
    for (const auto& listener : Engine::getInstance()->dispatcher()->awakeTouchListeners()) {
        if (EventDispatcher::nodeOf(*listener) == button) return true;
        if (keepsTouch(*listener, middle)) return false;
    }
    return false;
}

const std::string& nameOf(const SceneNode& node) { return node.getName().empty() ? Sight::classOf(node) : node.getName(); }

class Watch {
public:
    explicit Watch(std::function<void(const std::string&)> onFound) : _onFound(std::move(onFound)) {}

    void look() {
        const Nodes held = heldButtons();
        // Counted before any return, so that the due looks stay 18 turns apart.
        const bool isDue = ++_turns % TURNS_BETWEEN_LOOKS == 0;
        if (!Engine::getInstance()->runningScene() || (held.empty() && !isDue)) return;
        Nodes shown;
        collectShown(Engine::getInstance()->runningScene(), shown);
        SceneNode* const cover = findCover(shown);
        // A popup that opens at turn 20 is first met at turn 36 and counts as resting at turn 54.
        // In turns that are not due the left side is false, so the last cover stays as it was.
        const bool isResting = isDue && std::exchange(_lastCover, WeakPtr<SceneNode>(cover)) == cover;
        // Returns only after the exchange: a due look without a cover must forget the last one, or
        // a popup that comes back would count as resting at once.
        if (!cover) return;
        shown.erase(std::find(shown.begin(), shown.end(), cover), shown.end());
        std::string pressed, pressable;
        for (const SceneNode* const node : shown) {
            const auto* const button = dynamic_cast<const Control*>(node);
            // What a lesson lifts above the rest is meant to be touched.
            if (!button || !button->isEnabled() || node->getGlobalZOrder() > 0) continue;
            if (std::find(held.begin(), held.end(), node) != held.end()) pressed += " " + nameOf(*node);
            if (isResting && takesTouch(node)) pressable += " " + nameOf(*node);
        }
        if (!pressed.empty()) tell(*cover, "is open while a finger still presses" + pressed);
        if (!pressable.empty()) tell(*cover, "lets touches through to" + pressable);
    }

private:
    static Nodes heldButtons() {
        Nodes buttons;
        for (int finger = 0; finger < FINGERS; ++finger)
            for (SceneNode* const node : Engine::getInstance()->dispatcher()->claimantsOf(finger))
                if (dynamic_cast<Control*>(node)) buttons.push_back(node);
        return buttons;
    }

    // The whole text marks what was told, so the same cover with another set of buttons is told
    // again.
    void tell(const SceneNode& cover, const std::string& what) {
        const std::string text = Engine::getInstance()->runningScene()->getName() + ": " + Sight::classOf(cover) + " " + what;
        if (!_told.insert(text).second) return;
        // Only the first finding is pictured; later ones leave its picture alone.
        if (_told.size() == 1) Application::getInstance()->takePicture("covered.png");
        _onFound(text);
    }

    const std::function<void(const std::string&)> _onFound;
    std::set<std::string> _told;
    WeakPtr<SceneNode> _lastCover;
    int _turns = 0;
};

}  // namespace

// The watch is static because the scheduler calls it long after this function has returned. It is
// made at the first call, and the callback given then is the one that stays.
void watchCoveredButtons(std::function<void(const std::string&)> onFound) {
    static Watch watch(std::move(onFound));
    Engine::getInstance()->scheduler()->schedule([](float) { watch.look(); }, static_cast<void*>(&watch), "look");
}

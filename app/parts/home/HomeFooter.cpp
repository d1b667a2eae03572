/*
 * Runs the row of tabs and the way each one reacts to the finger. A tab turns control events into
 * scaling or into `_buttonCallback`, which the row ties to a page index and hands on through
 * `_tabCallback`. A tap doesn't switch tabs by itself: the tab stays shrunk until the owner
 * answers, and both answers end in `comeToRest`. The badges are independent of this and belong to
 * the row's layout.
 */
#include "app/parts/home/HomeFooter.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using scene::HomeType;

namespace {

constexpr float PRESSED_SCALE = 0.8f;
constexpr float PRESS_SECONDS = 0.2f, RELEASE_SECONDS = 0.06f;
// The tag by which a running scale action is found, so that a new one replaces it instead of both
// driving the scale.
constexpr int SCALE_ACTION = 1;

}  // namespace

// --- A tab.

void HomeFooterBase::onNodeLoaded(SceneNode*, NodeLoader*) {
    _buttonFooter = getVariableAs<Control*>("_buttonFooter");
    _eventListener.add(
        _buttonFooter, [this](Control*, Control::EventType event) { onControlEvent(event); },
        Control::TouchDown | Control::TouchUpInside | Control::TouchUpOutside | Control::TouchCancelled);
}

void HomeFooterBase::onControlEvent(Control::EventType event) {
    if (_active) return;
    if (event == Control::TouchDown)
        scaleTo(PRESSED_SCALE, PRESS_SECONDS);
    else if (event == Control::TouchUpInside)
        call(_buttonCallback);
    else
        scaleTo(1, RELEASE_SECONDS);
}

void HomeFooterBase::scaleTo(float scale, float seconds) {
    stopAction(SCALE_ACTION);
    runAction(ScaleTo::create(seconds, scale))->setTag(SCALE_ACTION);
}

// The action has to stop first, or a `ScaleTo` still under way would overwrite the full size in
// the next frame.
void HomeFooterBase::comeToRest() {
    stopAction(SCALE_ACTION);
    setScale(1);
}

void HomeFooterBase::setActive(bool active) {
    comeToRest();
    // A tab that stays inactive plays nothing. Going from tab 0 to tab 2, tab 0 plays "out", tab 2
    // plays "in", and the others just return to full size.
    if (active || _active) runAnimation(active ? "in" : "out");
    _active = active;
}

void HomeFooterBase::setEnbleButton(bool enabled) { _buttonFooter->setEnabled(enabled); }

// --- The row of them.

bool HomeFooter::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsHomeFooter.ccbi")) return false;
    showMembers(layout(), false, {"_comicRewardBadge", "_pvpRewardBadge", "_gachaBadge"});
    // The layout counts from one and the pages from zero, so page 0 is `_footer1`.
    for (int page = 0; page < int(_tabs.size()); ++page) {
        _tabs[page] = layout()->getVariableAs<HomeFooterBase*>(format("_footer%d", page + 1).c_str());
        _tabs[page]->_buttonCallback = [this, page] { call(_tabCallback, HomeType(page)); };
    }
    return true;
}

void HomeFooter::onEnter() {
    BuilderPart::onEnter();
    // Before the arena is released, the badge stays hidden as `init` left it.
    if (player().isReleasedPvp()) showMembers(layout(), parameter::user::Pvp::canBattleRival(), {"_pvpRewardBadge"});
}

void HomeFooter::setFooter(HomeType page) {
    for (int i = 0; i < int(_tabs.size()); ++i) _tabs[i]->setActive(i == page);
}

void HomeFooter::allowTouchOnlyArea(HomeType page) {
    for (int i = 0; i < int(_tabs.size()); ++i) _tabs[i]->setEnbleButton(i == page);
}

void HomeFooter::updateComicInfo(std::optional<bool> hasReward) {
    // Asked only when the caller hasn't worked out the answer already.
    if (!hasReward) hasReward = !player().isAllComicRewardReceived();
    showMembers(layout(), *hasReward, {"_comicRewardBadge"});
}

void HomeFooter::setGachaBadge(const std::string& imagePath) {
    const bool hasImage = !imagePath.empty() && FileUtils::fileExists(imagePath);
    if (hasImage) layout()->setSpriteTexture("_gachaBadge", imagePath);
    showMembers(layout(), hasImage, {"_gachaBadge"});
}

void HomeFooter::setGuildLocked(bool isLocked) { showMembers(layout(), isLocked, {"_rockNode"}); }

}  // namespace talvek::parts

/*
 * Finds the way back to a usable home by trial, one press at a time. Each turn first lets the
 * running press finish, then checks whether home is usable; if not, it scores what the screen
 * offers and queues the best press, followed by a short wait. Scores combine a ranking by name
 * with a count of earlier tries, so a press that leads nowhere gives way to others.
 */
#include "tools/wander/WayHome.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/host/Sight.h"
#include "engine/scene/Engine.h"
#include "tools/wander/View.h"

namespace wander {

using namespace engine;
using Progress = Steps::Progress;

namespace {

constexpr float LONGEST_WAY = 300;
constexpr int LOOKS_AT_REST = 5, LONGEST_UNREST = 10;
constexpr auto BACK_KEY = "back";

// The first is the most promising; what is not named is tried last.
const char* const LEADING_BACK[] = {"eturnButton", "loseButton",    "closeBtn",    "_centerButton",    "_leftButton",
                                    BACK_KEY,      "_retireButton", "_stopButton", "footerMenuButton", "_optionButton",
                                    "skip",        "tapToStart",    "_decideBtn",  "_rightButton"};
constexpr float WORTH_OF_THE_FIRST = 10, WORTH_OF_A_SCREEN = 6, WORTH_OF_THE_REST = 0.5f;

// Only the key's part before the first slash past its first character is matched. Worth falls by
// 0.5 per rank: 10 for the first name, 7.5 for "back" at index 5, 3.5 for the last.
float worthOf(const std::string& key) {
    const auto named = std::find_if(std::begin(LEADING_BACK), std::end(LEADING_BACK), [&](const char* name) {
        return key.substr(0, key.find('/', 1)).find(name) != std::string::npos;
    });
    return named == std::end(LEADING_BACK) ? WORTH_OF_THE_REST : WORTH_OF_THE_FIRST - 0.5f * float(named - LEADING_BACK);
}

}  // namespace

bool isHomeUsable() {
    return View::take().place == "Home" && !Sight::read("HomeStartup")->find() && !Work::isUnderWay() &&
           Engine::getInstance()->dispatcher()->isEnabled() && Sight::read("_footer3")->findInReach();
}

Progress WayHome::advance(Application& application) {
    // Time spent while work is under way does not count towards the limit.
    if (!Work::isUnderWay()) _seconds += Engine::getInstance()->getFrameInterval();
    _press.advance(application);
    if (!_press.isDone()) return Progress::NeedsTurn;
    // One unusable look starts the count again, so a home that shows only briefly does not pass.
    _restingLooks = isHomeUsable() ? _restingLooks + 1 : 0;
    if (_restingLooks == LOOKS_AT_REST) return Progress::Done;
    if (_seconds > LONGEST_WAY) {
        logLine("Steps: nothing leads home\n%s", Sight::describeScreen().c_str());
        application.takePicture("stuck.png");
        return Progress::Failed;
    }
    _press.read((_restingLooks > 0 ? "" : choosePress()) + "frames 8");
    return Progress::NeedsTurn;
}

std::string WayHome::choosePress() {
    const View view = View::take();
    // A changed offer means waiting without a press, but the tenth change without a press between
    // is acted on, so a restless screen cannot stall the walk.
    if (std::exchange(_lastOffer, view.offerHash) != view.offerHash && ++_unrest < LONGEST_UNREST) return "";
    _unrest = 0;
    const Size window = Engine::getInstance()->windowSize();
    // After one try "back" drops from 7.5 to 3.75, and an untried full screen at 6 wins. Tries
    // count per place.
    const auto freshness = [&](const std::string& key) { return 1 / (1 + float(_tries[view.place + key])); };
    std::string chosen = BACK_KEY, press = "back; ";
    float best = worthOf(BACK_KEY) * freshness(BACK_KEY);
    for (const Target& target : view.targets) {
        const bool isScreen = target.box.size.width >= window.width && target.box.size.height >= window.height;
        const float worth = (isScreen && !target.scrolls ? WORTH_OF_A_SCREEN : worthOf(target.key)) * freshness(target.key);
        if (worth <= best) continue;
        best = worth;
        chosen = target.key;
        press = format("tap %.0f %.0f; ", target.box.midX(), target.box.midY());
    }
    ++_tries[view.place + chosen];
    return press;
}

}  // namespace wander

/*
 * Shows a comic as a paged view between two bars that a tap in the centre moves away, and settles
 * the reward for a first reading. The caller's argument brings the comic, the music and the
 * callbacks; onEnter builds the layout once and reload fills it. Each reload makes a new view and
 * arms awaitEnd on it, which leads to onReadComplete and, for comics opened by pushScene, to
 * completeReading. The user's record is known just for comics opened through it, and the reward
 * depends on it.
 */
#include "app/scene/comic/Comic.h"

#include <algorithm>
#include <cctype>

#include "app/URLSelector.h"
#include "app/api/comic/ApiComic.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/BonusTables.h"
#include "app/parameter/user/Data.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ComicView.h"
#include "lib/cc/Members.h"

namespace talvek::scene {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

constexpr float FRAME_INTERVAL = 1 / 60.f;
constexpr float BGM_FADE = 2;
constexpr float BAR_WAY = 64, BAR_SECONDS = 0.3f;
// Limits the address list, whatever page count the record gives.
constexpr int MOST_PAGES = 1000;

void completeReading(Comic* scene, int characterGroupId, const Comic::Completion& onComplete) {
    const user::Comic* const comic = scene->getUserComic();
    if (!ASSERTED(comic)) return;
    // A reward that was received earlier needs no request: the caller hears at once, with group 0.
    if (comic->rewardReceivedFlag) return call(onComplete, scene, 0);
    const int comicId = comic->master->comicId;
    const auto show = whileAlive(scene, [scene, onComplete](int64_t rewardGroupId) { call(onComplete, scene, rewardGroupId); });
    auto* const request = api::Comic::create();
    // The wait for the end was used up to get here. Arming it again lets the reader retry by going
    // on from the last page once more.
    request->_onGivenUp = whileAlive(scene, [scene] { scene->awaitEnd(); });
    request->request(comicId, characterGroupId, [comicId, show](int64_t rewardGroupId) {
        // Looked up again by its id, since the record may have been replaced while the request
        // ran. This part is not tied to the scene, so the reward is booked even if the reader has
        // left; just the showing needs the scene.
        if (const user::Comic* const read = player().findComic(comicId)) player().receiveComicReward(read);
        show(rewardGroupId);
    });
}

}  // namespace

void Comic::pushScene(const user::Comic* comic, int characterGroupId, Completion onComplete) {
    if (!ASSERTED(comic)) return;
    // Marked on opening, not at the end. The reward has a flag of its own and still waits for the
    // last page.
    player().readComic(comic);
    auto* const argument = createArgument<Argument>();
    argument->userParam = comic;
    if (!comic->master->bgmPath.empty()) argument->bgmPath = "sound/bgm/" + comic->master->bgmPath;
    argument->onReadComplete = [characterGroupId, onComplete = std::move(onComplete)](Comic* scene) {
        completeReading(scene, characterGroupId, onComplete);
    };
    argument->onReturn = [](Comic*) { Manager::getInstance()->returnScene(); };
    Manager::getInstance()->pushScene("Comic", argument);
}

// --- Coming and going

void Comic::onEnter() {
    // Kept for onExit, so that the comic's 60 frames a second don't stay in force in the next
    // scene.
    _frameIntervalBefore = Engine::getInstance()->getFrameInterval();
    Engine::getInstance()->setFrameInterval(FRAME_INTERVAL);
    setChatAllowed(false);
    Base::onEnter();

    const auto* const argument = getArgument<Argument>();
    if (!ASSERTED(argument)) return;
    if (!argument->bgmPath.empty()) Audio::getInstance()->playBGM(argument->bgmPath, BGM_FADE);
    // When the reader comes back from a scene above this one, the layout is still there and the
    // comic stays on its page.
    if (_layout || !build(*argument)) return;
    if (argument->masterParam)
        reload(argument->masterParam);
    else
        reload(argument->userParam);
}

void Comic::onExit() {
    Base::onExit();
    Engine::getInstance()->setFrameInterval(_frameIntervalBefore);
}

bool Comic::build(const Argument& argument) {
    _layout = BuilderNode::createFromFile("ccbi/scene/SceneComic.ccbi");
    if (!ASSERTED(_layout)) return false;
    addChild(_layout);
    if (argument.onReturn) _layout->setHandler("btnReturn", [this, onReturn = argument.onReturn] { onReturn(this); });
    hideHintAtFirstTouch();
    return true;
}

void Comic::hideHintAtFirstTouch() {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [](Touch*, Event*) { return true; };
    listener->onTouchEnded = [this, listener](Touch*, Event*) {
        showMembers(_layout, false, {"navi"});
        // Comes last, since the listener owns the closure that is running. Once it is removed,
        // later touches don't run it.
        Engine::getInstance()->dispatcher()->remove(listener);
    };
    Engine::getInstance()->dispatcher()->add(listener, _layout->getVariable("touch"));
}

// --- The pages

void Comic::reload(const user::Comic* comic) {
    if (!ASSERTED(comic)) return;
    // Has to go first: the overload for master records clears _userComic, which is then set below.
    reload(comic->master);
    _userComic = comic;
}

void Comic::reload(const master::Comic* comic) {
    // Without a layout there is nowhere to put the pages, so a reload before onEnter has built it
    // is refused.
    if (!ASSERTED(comic && _layout)) return;
    _userComic = nullptr;
    _layout->setLabelText("page", std::string());
    _layout->setLabelText("title", comic->title);
    load(comic->url, comic->pageCount);
}

// "p_%03d.jpg" with page 7 becomes "p_007.jpg", and "p_%d.jpg" becomes "p_7.jpg". The padding is a
// 0 and a single digit; other forms are passed over.
std::string Comic::pageName(const std::string& pattern, int page) {
    // From the end, since escaped letters before it ("%20d") can look the same.
    for (size_t start = pattern.size(); start-- > 0;) {
        if (pattern[start] != '%') continue;
        // A "%" at the very end is fine: the string may be read at its size, where it gives a null
        // character, and each further index is read just when the one before it matched.
        const bool isPadded = pattern[start + 1] == '0' && std::isdigit(uint8_t(pattern[start + 2]));
        const size_t letter = start + (isPadded ? 3 : 1);
        if (pattern[letter] != 'd' && pattern[letter] != 'i' && pattern[letter] != 'u') continue;
        const int width = isPadded ? pattern[start + 2] - '0' : 0;
        return pattern.substr(0, start) + format("%0*d", width, page) + pattern.substr(letter + 1);
    }
    // No place for a number: each page then gets the same address.
    return pattern;
}

void Comic::load(const std::string& urlPattern, int pageCount) {
    auto attribute = std::make_unique<ComicView::Attribute>();
    // Pages count from 1 in the addresses. A count of 0 gives an empty list.
    for (int page = 1; page <= std::min(pageCount, MOST_PAGES); ++page)
        attribute->pageUrls.push_back(URLSelector::getInstance()->getURL(URLSelector::COMICS) + pageName(urlPattern, page));
    attribute->cacheDirectory = "Caches/comic/";
    attribute->onPageChanged = [this](ComicView* view) {
        // The view counts from 0, so its page 0 of 12 reads as 1 / 12.
        _layout->setLabelText("page", "%d / %d 페이지", view->getCurrentPage() + 1, view->getPageCount());
    };
    attribute->createLoadingNode = [] { return BuilderNode::createFromFile("ccbi/parts/animation/AnimationLoadingCore.ccbi"); };
    attribute->onTapCenter = [this](ComicView*) { toggleBars(); };

    if (_view) _view->removeFromParent();
    _view = ComicView::createWithAttribute(std::move(attribute));
    if (_view) _layout->getVariable("contents")->addChild(_view);
    // The wait belongs to the view, so the new one needs its own.
    awaitEnd();
    Manager::purgeCachedData();
}

void Comic::awaitEnd() {
    if (_view) _view->awaitEnd([this](ComicView*) { call(getArgument<Argument>()->onReadComplete, this); });
}

void Comic::toggleBars() {
    SceneNode* const header = _layout->getVariable("header");
    SceneNode* const footer = _layout->getVariable("footer");
    // A tap during the 0.3 seconds of movement is dropped; otherwise the flag would turn while the
    // bars are halfway.
    if (!ASSERTED(header && footer) || footer->actionCount() > 0) return;
    _areBarsShown = !_areBarsShown;
    // Hidden bars stand at 64 for the header and -64 for the footer, shown ones at 0. The targets
    // are absolute, so repeated taps add no drift.
    const float way = _areBarsShown ? 0 : BAR_WAY;
    header->runAction(MoveTo::create(BAR_SECONDS, Vec2(0, way)));
    footer->runAction(MoveTo::create(BAR_SECONDS, Vec2(0, -way)));
}

}  // namespace talvek::scene
